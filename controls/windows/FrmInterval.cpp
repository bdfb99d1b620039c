#include "controls/windows/FrmInterval.h"

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Traduction.h"
#include "controls/forms/Controles.h"

#include <QDateEdit>
#include <QGridLayout>
#include <QLabel>

FrmInterval::FrmInterval(const Contexte& contexte, const Intervalle& propose, QWidget* parent) : QDialog(parent)
{
    setObjectName("FrmInterval");
    setWindowTitle("Intervalle");
    const auto choix = [](const QString& nom, const QDate& date) {
        auto* champ = Nomme<QDateEdit>(nom, date.isValid() ? date : QDate::currentDate());
        champ->setCalendarPopup(true);
        // Mirrored, the picker turns its sections round, and Arabic would read the year first.
        champ->setDisplayFormat(champ->isRightToLeft() ? "yyyy MMMM d dddd" : "dddd d MMMM yyyy");
        champ->setMinimumWidth(200);
        return champ;
    };
    DTPicker1 = choix("DTPicker1", propose.debut);
    DTPicker2 = choix("DTPicker2", propose.fin);
    auto* debut_mois = new KiFlaXP("Command3", "Début du Mois");
    auto* fin_mois = new KiFlaXP("Command2", "Fin du Mois");
    auto* ok = new KiFlaXP("Command1", "Ok", "valider");
    ok->Confirmer();
    connect(debut_mois, &KiFlaXP::clicked, this, [this] { DTPicker1->setDate(Debut_Mois(DTPicker1->date())); });
    connect(fin_mois, &KiFlaXP::clicked, this, [this] { DTPicker2->setDate(Fin_Mois(DTPicker1->date())); });
    connect(ok, &KiFlaXP::clicked, this, &QDialog::accept);

    auto* grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    grille->addWidget(Apparence::Etiquette("Label1", "De:", DTPicker1), 0, 0);
    grille->addWidget(DTPicker1, 0, 1);
    grille->addWidget(debut_mois, 0, 2);
    grille->addWidget(Apparence::Etiquette("Label2", "A:", DTPicker2), 1, 0);
    grille->addWidget(DTPicker2, 1, 1);
    grille->addWidget(fin_mois, 1, 2);
    grille->addWidget(ok, 2, 0, 1, 3, Qt::AlignTrailing);
    Apparence::Hauteur_Champs(debut_mois, 26);
    Apparence::Hauteur_Champs(fin_mois, 26);
    Strings::Traduire_Feuille(contexte, this);
}

Intervalle FrmInterval::Choisi() const
{
    return {DTPicker1->date(), DTPicker2->date()};
}

bool FrmInterval::Demander(const Contexte& contexte, QWidget* parent, const Intervalle& tranche, Intervalle& confirme)
{
    FrmInterval fenetre(contexte, confirme.Valide() ? confirme : tranche, parent);
    if (fenetre.exec() != Accepted)
        return false;
    confirme = fenetre.Choisi();
    return true;
}
