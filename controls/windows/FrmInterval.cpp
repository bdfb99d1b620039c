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
    debut = choix("DTPicker1", propose.debut);
    fin = choix("DTPicker2", propose.fin);
    auto* debut_mois = new KiFlaXP("Command3", "Début du Mois");
    auto* fin_mois = new KiFlaXP("Command2", "Fin du Mois");
    auto* ok = new KiFlaXP("Command1", "Ok", "valider");
    ok->Confirmer();
    connect(debut_mois, &KiFlaXP::clicked, this, [this] { debut->setDate(Debut_Mois(debut->date())); });
    connect(fin_mois, &KiFlaXP::clicked, this, [this] { fin->setDate(Fin_Mois(debut->date())); });
    connect(ok, &KiFlaXP::clicked, this, &QDialog::accept);

    auto* grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    grille->addWidget(Apparence::Etiquette("Label1", "De:", debut), 0, 0);
    grille->addWidget(debut, 0, 1);
    grille->addWidget(debut_mois, 0, 2);
    grille->addWidget(Apparence::Etiquette("Label2", "A:", fin), 1, 0);
    grille->addWidget(fin, 1, 1);
    grille->addWidget(fin_mois, 1, 2);
    grille->addWidget(ok, 2, 0, 1, 3, Qt::AlignTrailing);
    Apparence::Hauteur_Champs(debut_mois, 26);
    Apparence::Hauteur_Champs(fin_mois, 26);
    Strings::Traduire_Feuille(contexte, this);
}

Intervalle FrmInterval::Choisi() const
{
    return {debut->date(), fin->date()};
}

bool FrmInterval::Demander(const Contexte& contexte, QWidget* parent, const Intervalle& tranche, Intervalle& confirme)
{
    FrmInterval fenetre(contexte, confirme.Valide() ? confirme : tranche, parent);
    if (fenetre.exec() != Accepted)
        return false;
    confirme = fenetre.Choisi();
    return true;
}
