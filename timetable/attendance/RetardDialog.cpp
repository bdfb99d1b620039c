#include "timetable/attendance/RetardDialog.h"

#include "common/run/Lettres.h"
#include "common/run/Numerotes.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/look/Touche.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "platform/Traduction.h"
#include "timetable/attendance/EnteteSeance.h"

#include <QApplication>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QSpinBox>

#include <algorithm>

namespace
{
// What is typed takes the place of the minutes, wherever the click went: behind "min", where it mostly goes, Qt refuses figures unsaid.
class ChampMinutes : public QSpinBox
{
public:
    ChampMinutes() { lineEdit()->installEventFilter(this); }

private:
    bool eventFilter(QObject*, QEvent* evenement) override
    {
        if (evenement->type() == QEvent::MouseButtonRelease)
            selectAll();
        return false;
    }
};
}

RetardDialog::RetardDialog(Contexte& contexte, const SeancePointee& seance, const QStringList& enseignants, QWidget* parent)
    : QDialog(parent), contexte(contexte), seance(seance)
{
    setObjectName("Retard");
    setWindowTitle("Retard");
    Apparence::Fond_Gris(this, true);

    choix_enseignant = Nomme<QComboBox>("Cb_Enseignant");
    choix_enseignant->setEditable(true);   // for who stood in
    choix_enseignant->setInsertPolicy(QComboBox::NoInsert);
    choix_enseignant->setCompleter(nullptr);   // "Ali" must not become "Ali Ben Salah"
    for (const QString& nom : enseignants)
        choix_enseignant->addItem(contexte.noms.Traduire_Nom(nom, Noms::Enseignant), nom);
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Nom`, `Nom_Ar` FROM `Enseignant`"))
        noms << ligne.Texte(0) << ligne.Texte(1);
    const auto minutes = [&](const QString& nom) {
        auto* champ = Nomme<ChampMinutes>(nom);
        champ->setRange(0, seance.horaire.duree);
        champ->setSingleStep(5);
        champ->setSuffix(' ' + Traduit("min"));
        return champ;
    };
    minutes_retard = minutes("Text_R");
    minutes_avant = minutes("Text_A");

    valider = new KiFlaXP("Command1", "Valider", "valider");
    valider->Confirmer();
    effacer = new KiFlaXP("Command3", "Effacer", "supprimer");
    auto* annuler = new KiFlaXP("Command2", "Annuler", "annuler");
    Relier(valider, &KiFlaXP::clicked, this, [this] { Valider({minutes_retard->value(), minutes_avant->value()}); });
    Relier(effacer, &KiFlaXP::clicked, this, [this] { Valider({}); });
    connect(annuler, &KiFlaXP::clicked, this, &QDialog::reject);

    auto* grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    grille->addWidget(Apparence::Titre("Label_Cl", contexte.noms.Traduire_Nom(seance.classe, Noms::Classe)), 0, 0, Qt::AlignLeading);
    grille->addWidget(Apparence::Etiquette("Label1", QString::number(seance.tranche)), 0, 1, Qt::AlignTrailing);
    int ligne = Poser_Entete(grille, 1, seance, contexte);
    grille->addWidget(choix_enseignant, ligne++, 0, 1, 2);
    grille->addWidget(Apparence::Etiquette("Label2", "Retard", minutes_retard), ligne, 0);
    grille->addWidget(minutes_retard, ligne++, 1);
    grille->addWidget(Apparence::Etiquette("Label3", "S.Avant Heure", minutes_avant), ligne, 0);
    grille->addWidget(minutes_avant, ligne++, 1);
    auto* boutons = new QHBoxLayout;
    boutons->addWidget(effacer);
    boutons->addSpacing(Apparence::Marge);
    boutons->addWidget(valider);
    boutons->addWidget(annuler);
    grille->addLayout(boutons, ligne, 0, 1, 2);
    setTabOrder(annuler, effacer);   // Tab and Enter behind the last field keep the minutes

    Relier(choix_enseignant, &QComboBox::currentTextChanged, this, [this] { Choisir_Enseignant(); });
    Relier(choix_enseignant, &QComboBox::currentIndexChanged, this, [this] { Choisir_Enseignant(); });   // two may read alike in Arabic
    Choisir_Enseignant();
    Strings::Traduire_Feuille(contexte, this);
    choix_enseignant->installEventFilter(this);
    choix_enseignant->setFocus();
}

void RetardDialog::Ouvrir(
    Contexte& contexte, const SeancePointee& seance, const QStringList& enseignants, QWidget* parent, const Enregistreur& enregistrer)
{
    RetardDialog fenetre(contexte, seance, enseignants, parent);
    fenetre.enregistrer = enregistrer;
    Apparence::Placer(&fenetre, QCursor::pos());
    fenetre.exec();
}

// The keyboard stands on the name when the window opens. A figure that goes on with no teacher's name belongs to the minutes.
bool RetardDialog::eventFilter(QObject*, QEvent* evenement)
{
    if (evenement->type() != QEvent::KeyPress)
        return false;
    const auto* touche = static_cast<QKeyEvent*>(evenement);
    const QString chiffre = touche->text();
    if (Lire_Touche(touche) != Touche::Lettre || !chiffre[0].isDigit())
        return false;
    const QLineEdit* champ = choix_enseignant->lineEdit();
    const QString tape = champ->text().left(champ->hasSelectedText() ? champ->selectionStart() : champ->cursorPosition());
    if (std::ranges::any_of(noms, [&](const QString& nom) { return Lettres(nom).startsWith(Lettres(tape + chiffre)); }))
        return false;
    minutes_retard->setFocus();
    minutes_retard->selectAll();
    return QApplication::sendEvent(minutes_retard, evenement);
}

void RetardDialog::Choisir_Enseignant()
{
    const QString texte = choix_enseignant->currentText();
    const bool choisi = choix_enseignant->currentIndex() >= 0 && texte == choix_enseignant->itemText(choix_enseignant->currentIndex());
    const QString connu_ainsi = choisi ? choix_enseignant->currentData().toString() : connus.Trouver(texte);
    const QString nouveau = connu_ainsi.isEmpty() ? texte.trimmed() : connu_ainsi;
    if (!nouveau.isEmpty() && nouveau == enseignant)
        return;
    const RetardEnseignant entre{minutes_retard->value(), minutes_avant->value()};
    bool pour_lui = entre != connu;   // minutes that were entered before the right name are meant for it
    if (choisi && pour_lui && choix_enseignant->findData(enseignant) >= 0) {   // two may be late
        pour_lui = !Messages::Demander(
            this, Traduit("Enregistrer d'abord ce retard pour %1 ?").arg(contexte.noms.Traduire_Nom(enseignant, Noms::Enseignant)));
        if (!pour_lui)
            Messages::Proteger(this, [&] { Enregistrer(entre); });
    }
    enseignant = nouveau;
    Relire();
    if (pour_lui && connu == RetardEnseignant{})
        Montrer(entre);
    valider->setEnabled(!enseignant.isEmpty());
    effacer->setEnabled(!enseignant.isEmpty());
}

void RetardDialog::Relire()
{
    connu = RetardEnseignant::Lire(contexte.base, enseignant, seance);
    Montrer(connu);
}

void RetardDialog::Montrer(const RetardEnseignant& retard)
{
    minutes_retard->setValue(retard.apres);
    minutes_avant->setValue(retard.avant);
}

void RetardDialog::Valider(const RetardEnseignant& retard)
{
    const bool attendu = choix_enseignant->findData(enseignant) >= 0 || connu != RetardEnseignant{};
    if (!attendu && retard != RetardEnseignant{} && connus.Trouver(enseignant).isEmpty()
        && !Messages::Demander(this, Traduit("Aucun enseignant ne s'appelle « %1 ». Noter ce retard quand même ?").arg(enseignant)))
        return;
    if (Enregistrer(retard))
        accept();
}

// Minutes that another station has entered meanwhile are shown before anything replaces them.
bool RetardDialog::Enregistrer(const RetardEnseignant& retard)
{
    bool change = false;
    const bool enregistre = retard == connu || enregistrer([&] {
        change = RetardEnseignant::Lire(contexte.base, enseignant, seance) != connu;
        if (!change)
            retard.Enregistrer(contexte.base, enseignant, seance);
    });
    if (!change)
        return enregistre;
    Relire();
    Messages::Avertir(this, contexte.textes.Texte(Numerote::Retard_Change));
    return false;
}
