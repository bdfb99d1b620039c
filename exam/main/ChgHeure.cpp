#include "exam/main/ChgHeure.h"

#include "common/school/Disponibilites.h"
#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Depart.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QRegularExpressionValidator>

#include <algorithm>

namespace Vodura
{
namespace
{
constexpr int largeur_nombre = 52, largeur_heure = 72;

QLineEdit* Champ(const QString& nom, const QString& texte, int largeur)
{
    auto* champ = Nomme<QLineEdit>(nom, texte);
    champ->setAlignment(Qt::AlignCenter);
    champ->setLayoutDirection(Qt::LeftToRight);
    champ->setMaxLength(8);   // "01:30 pm" is refused, not cut
    champ->setFixedWidth(largeur);
    return champ;
}
}

ChgHeure::ChgHeure(Contexte& contexte, bool controle, QWidget* parent)
    : QDialog(parent), contexte(contexte), controle(controle), lus(HorairesExamens::Lire(contexte.base, controle))
{
    setWindowTitle("Changement des Séances");
    auto* Frame1
        = Nomme<QGroupBox>("Frame1", controle ? Traduit("Séances des Semaines de Contrôle") : Traduit("Séances des Semaines d'Examens :"));
    auto* lignes = new QVBoxLayout(Frame1);
    lignes->setSpacing(Apparence::Ecart);
    lignes->addWidget(Apparence::Titre("Label4", "Nombre des Séances par Jour"), 0, Qt::AlignHCenter);
    lignes->addLayout(Construire_Nombres());
    lignes->addSpacing(Apparence::Pas);
    lignes->addLayout(Construire_Heures());

    auto* CmdOK = new KiFlaXP("CmdOK", "Valider", "valider");
    CmdOK->Confirmer();
    auto* CmdCancel = new KiFlaXP("CmdCancel", "Annuler", "annuler");
    Relier(CmdOK, &KiFlaXP::clicked, this, [this] { Valider(); });
    connect(CmdCancel, &KiFlaXP::clicked, this, &QDialog::reject);
    auto* boutons = new QHBoxLayout;
    boutons->addStretch();
    boutons->addWidget(CmdOK);
    boutons->addWidget(CmdCancel);

    auto* tout = new QVBoxLayout(this);
    tout->setSizeConstraint(QLayout::SetFixedSize);
    tout->addWidget(Frame1);
    tout->addLayout(boutons);
    Montrer_Rangees();
    Preparer(this, contexte, "ChgHeure");
}

QLayout* ChgHeure::Construire_Nombres()
{
    auto* jours = new QGridLayout;
    jours->setVerticalSpacing(2);
    for (size_t j = 0; j < champs_nombres.size(); ++j) {
        QLineEdit* nombre = champs_nombres[j] = Champ(Nom_Element("NbrS", j), QString::number(lus.nombres[j]), largeur_nombre);
        nombre->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9]*"), nombre));
        connect(nombre, &QLineEdit::textChanged, this, [this, nombre] {
            if (nombre->text().toInt() > HorairesExamens::rangees) {   // a 4 that is typed beside the 5 takes its place
                const int tape = nombre->text().mid(nombre->cursorPosition() - 1, 1).toInt();
                nombre->setText(QString::number(std::min(tape, HorairesExamens::rangees)));
            }
            Montrer_Rangees();
        });
        const int compte = int(j) + 1 == Horaires::Jour_Absent(contexte.etablissement.Premier_Jour) ? 7 : int(j) + 1;
        QLabel* jour = Apparence::Etiquette(Nom_Element("Label6", j), Traduire_Jour(Position{compte, 1}.Jour(), contexte.textes.langue));
        jours->addWidget(jour, 0, int(j), Qt::AlignHCenter);
        jours->addWidget(nombre, 1, int(j), Qt::AlignHCenter);
    }
    return jours;
}

QLayout* ChgHeure::Construire_Heures()
{
    auto* heures = new QGridLayout;
    heures->setVerticalSpacing(Apparence::Pas);
    for (size_t r = 0; r < rangees.size(); ++r) {
        Rangee& rangee = rangees[r];
        rangee.debut = Champ(Nom_Element("Seance", r), lus.heures[r].debut, largeur_heure);
        rangee.fin = Champ(Nom_Element("XSeance", r), lus.heures[r].fin, largeur_heure);
        rangee.etiquette = Apparence::Etiquette(Nom_Element("Label5", r), Traduit("Séance %1").arg(r + 1), rangee.debut);
        // Once the user goes on to another field. The buttons speak for themselves, and a message would swallow their click.
        Au_Depart(rangee.debut, [this, debut = rangee.debut] {
            if (focusWidget() != debut && qobject_cast<QLineEdit*>(focusWidget()) && !Minutes(debut->text()))
                Messages::Dire(this, Traduit("Heure erronée : écrivez-la comme 08:30."));
        });
        int colonne = 0;
        for (QWidget* partie : std::initializer_list<QWidget*>{rangee.etiquette, rangee.debut, rangee.fin}) {
            Garder_Place(partie);
            heures->addWidget(partie, int(r), colonne++);
        }
    }
    champ_apres_midi = Champ("S_AM", lus.apres_midi, largeur_heure);
    heures->setRowMinimumHeight(HorairesExamens::rangees, Apparence::Pas);
    heures->addWidget(Apparence::Etiquette("Label5(26)", "Séance de l'Après-Midi :", champ_apres_midi), HorairesExamens::rangees + 1, 0);
    heures->addWidget(champ_apres_midi, HorairesExamens::rangees + 1, 1);
    heures->setColumnStretch(3, 1);
    return heures;
}

// Monday's sessions tell how many rows of hours there are.
void ChgHeure::Montrer_Rangees()
{
    const int nombre = champs_nombres[0]->text().toInt();
    for (int r = 0; const Rangee& rangee : rangees) {
        for (QWidget* partie : std::initializer_list<QWidget*>{rangee.etiquette, rangee.debut, rangee.fin})
            partie->setVisible(r < nombre);
        ++r;
    }
}

HorairesExamens ChgHeure::Saisis() const
{
    HorairesExamens saisis;
    for (size_t j = 0; j < champs_nombres.size(); ++j)
        saisis.nombres[j] = champs_nombres[j]->text().toInt();
    for (size_t r = 0; r < rangees.size(); ++r)
        saisis.heures[r] = {Seances::Heure_Ecrite(rangees[r].debut->text()), Seances::Heure_Ecrite(rangees[r].fin->text())};
    saisis.apres_midi = champ_apres_midi->isModified() ? Seances::Heure_Ecrite(champ_apres_midi->text()) : champ_apres_midi->text();
    return saisis;
}

void ChgHeure::Valider()
{
    HorairesExamens saisis = Saisis();
    if (const std::optional<int> fausse = saisis.Rangee_Fausse()) {
        Messages::Dire(this,
            Traduit("Erreur dans la saisie des heures") + '\n'
                + Traduit("Séance %1 : il faut un début et une fin plus tardive, comme 08h00 et 09h30.").arg(*fausse + 1));
        rangees[size_t(*fausse)].debut->setFocus();
        return;
    }
    if (champ_apres_midi->isModified() && !saisis.apres_midi.isEmpty() && !Minutes(saisis.apres_midi)) {
        Messages::Dire(this, Traduit("Heure erronée : écrivez-la comme 08:30."));
        champ_apres_midi->setFocus();
        return;
    }
    const auto chevauche = [](const HorairesExamens& horaires, size_t r) {
        return int(r) < horaires.nombres[0] && Minutes(horaires.heures[r].debut) < Minutes(horaires.heures[r - 1].fin);
    };
    for (size_t r = 1; r < rangees.size(); ++r)
        if (chevauche(saisis, r) && !chevauche(lus, r)   // what is stored so is meant
            && !Messages::Demander(
                this, Traduit("La séance %1 commence avant la fin de la précédente. L'enregistrer quand même ?").arg(r + 1)))
            return rangees[r].debut->setFocus();
    const bool decalees = saisis.heures != lus.heures;
    contexte.base.Transaction([&] {
        if (!saisis.Concilier(lus, HorairesExamens::Lire(contexte.base, controle)))
            throw Erreur(Dire_Devance(Traduit("ces horaires")));
        saisis.Enregistrer(contexte.base, controle);
    });
    QString message = Traduit("Les heures des examens sont enregistrées.");
    if (decalees && !contexte.base.Lire("SELECT 1 FROM `EXAMEN` WHERE `Matière`<>'' AND (`Semaine`>2)=? LIMIT 1", {controle}).Vide())
        message += '\n' + Traduit("Les examens déjà placés gardent la leur.");
    if (decalees && Masques::Marques(contexte.base, "Refus_Ex"))
        message += '\n' + Traduit("Les refus gardent leur numéro de séance : vérifiez ceux dont l'heure a changé.");
    Afficher_Message(message);
    accept();
}

void ChgHeure::reject()
{
    const QList<QLineEdit*> champs = findChildren<QLineEdit*>();
    const auto saisies = std::ranges::count_if(champs, &QLineEdit::isModified);
    if (saisies <= 1 || Messages::Confirmer(this, Traduit("%1 saisies pas encore validées seront perdues.").arg(saisies), true))
        QDialog::reject();
}
}
