#include "timetable/attendance/RetardDialog.h"

#include "common/run/Numerotes.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "platform/Traduction.h"
#include "timetable/attendance/EnteteSeance.h"

#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QSpinBox>

RetardDialog::RetardDialog(Contexte& contexte, const SeancePointee& seance, const QStringList& enseignants, QWidget* parent)
    : QDialog(parent), contexte(contexte), seance(seance)
{
    setObjectName("Retard");
    setWindowTitle("Retard");
    Apparence::Fond_Gris(this, true);

    Cb_Enseignant = Nomme<QComboBox>("Cb_Enseignant");
    Cb_Enseignant->setEditable(true);   // for who stood in
    Cb_Enseignant->setInsertPolicy(QComboBox::NoInsert);
    Cb_Enseignant->setCompleter(nullptr);   // "Ali" must not become "Ali Ben Salah"
    for (const QString& nom : enseignants)
        Cb_Enseignant->addItem(contexte.noms.Traduire_Nom(nom, Noms::Enseignant), nom);
    const auto minutes = [&](const QString& nom) {
        auto* champ = Nomme<QSpinBox>(nom);
        champ->setRange(0, seance.horaire.duree);
        champ->setSingleStep(5);
        champ->setSuffix(' ' + Traduit("min"));
        return champ;
    };
    Text_R = minutes("Text_R");
    Text_A = minutes("Text_A");

    auto* valider = new KiFlaXP("Command1", "Valider", "valider");
    valider->Confirmer();
    auto* effacer = new KiFlaXP("Command3", "Effacer", "supprimer");
    auto* annuler = new KiFlaXP("Command2", "Annuler", "annuler");
    Relier(valider, &KiFlaXP::clicked, this, [this] { Enregistrer({Text_R->value(), Text_A->value()}); });
    Relier(effacer, &KiFlaXP::clicked, this, [this] { Enregistrer({}); });
    connect(annuler, &KiFlaXP::clicked, this, &QDialog::reject);
    Command1 = valider;
    Command3 = effacer;

    auto* grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    grille->addWidget(Apparence::Titre("Label_Cl", contexte.noms.Traduire_Nom(seance.classe, Noms::Classe)), 0, 0, Qt::AlignLeading);
    grille->addWidget(Apparence::Etiquette("Label1", QString::number(seance.tranche)), 0, 1, Qt::AlignTrailing);
    int ligne = Poser_Entete(grille, 1, seance, contexte);
    grille->addWidget(Cb_Enseignant, ligne++, 0, 1, 2);
    grille->addWidget(Apparence::Etiquette("Label2", "Retard", Text_R), ligne, 0);
    grille->addWidget(Text_R, ligne++, 1);
    grille->addWidget(Apparence::Etiquette("Label3", "S.Avant Heure", Text_A), ligne, 0);
    grille->addWidget(Text_A, ligne++, 1);
    auto* boutons = new QHBoxLayout;
    boutons->addWidget(effacer);
    boutons->addSpacing(Apparence::Marge);
    boutons->addWidget(valider);
    boutons->addWidget(annuler);
    grille->addLayout(boutons, ligne, 0, 1, 2);

    Relier(Cb_Enseignant, &QComboBox::currentTextChanged, this, [this] { Choisir_Enseignant(); });
    Relier(Cb_Enseignant, &QComboBox::currentIndexChanged, this, [this] { Choisir_Enseignant(); });   // two may read alike in Arabic
    Choisir_Enseignant();
    Strings::Traduire_Feuille(contexte, this);
    Cb_Enseignant->setFocus();
}

void RetardDialog::Ouvrir(
    Contexte& contexte, const SeancePointee& seance, const QStringList& enseignants, QWidget* parent, const std::function<void()>& verifier)
{
    RetardDialog fenetre(contexte, seance, enseignants, parent);
    fenetre.verifier = verifier;
    Apparence::Placer(&fenetre, QCursor::pos());
    fenetre.exec();
}

void RetardDialog::Choisir_Enseignant()
{
    const QString texte = Cb_Enseignant->currentText();
    const bool choisi = Cb_Enseignant->currentIndex() >= 0 && texte == Cb_Enseignant->itemText(Cb_Enseignant->currentIndex());
    enseignant = choisi ? Cb_Enseignant->currentData().toString() : RetardEnseignant::Nom_Stocke(contexte.base, texte);
    const RetardEnseignant entre{Text_R->value(), Text_A->value()}, avant = connu;
    Relire();
    if (!choisi && entre != avant && connu == RetardEnseignant{})   // minutes that were entered before a name is typed are meant for it
        Montrer(entre);
    Command1->setEnabled(!enseignant.isEmpty());
    Command3->setEnabled(!enseignant.isEmpty());
}

void RetardDialog::Relire()
{
    connu = RetardEnseignant::Lire(contexte.base, enseignant, seance);
    Montrer(connu);
}

void RetardDialog::Montrer(const RetardEnseignant& retard)
{
    Text_R->setValue(retard.apres);
    Text_A->setValue(retard.avant);
}

// Minutes that another station has entered meanwhile are shown before anything replaces them.
void RetardDialog::Enregistrer(const RetardEnseignant& retard)
{
    bool change = false;
    contexte.base.Transaction([&] {
        verifier();
        change = RetardEnseignant::Lire(contexte.base, enseignant, seance) != connu;
        if (!change)
            retard.Enregistrer(contexte.base, enseignant, seance);
    });
    if (!change)
        return accept();
    Relire();
    Messages::Avertir(this, contexte.textes.Texte(Numerote::Retard_Change));
}
