#include "controls/windows/FrmInterval.h"

#include "controls/forms/ChampDate.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "controls/forms/Controles.h"
#include "platform/Traduction.h"

#include <QGridLayout>
#include <QLabel>

FrmInterval::FrmInterval(const Contexte& contexte, const Intervalle& propose, QWidget* parent) : QDialog(parent)
{
    setObjectName("FrmInterval");
    setWindowTitle("Intervalle");
    debut = Champ_Date("DTPicker1", propose.debut.isValid() ? propose.debut : QDate::currentDate());
    fin = Champ_Date("DTPicker2", propose.fin.isValid() ? propose.fin : QDate::currentDate());
    auto* debut_mois = new KiFlaXP("Command3", "Début du Mois");
    auto* fin_mois = new KiFlaXP("Command2", "Fin du Mois");
    auto* ok = new KiFlaXP("Command1", "Ok", "valider");
    ok->Confirmer();
    const auto poser = [](QDateEdit* champ, const QDate& date) {
        champ->stepBy(0);   // an impossible date that was typed there counts no more
        champ->setDate(date);
    };
    connect(debut_mois, &KiFlaXP::clicked, this, [=, this] { poser(debut, Debut_Mois(debut->date())); });
    connect(fin_mois, &KiFlaXP::clicked, this, [=, this] { poser(fin, Fin_Mois(fin->date())); });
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
    setTabOrder(debut, fin);   // the dates are typed one after the other
    Apparence::Hauteur_Champs(debut_mois, 26);
    Apparence::Hauteur_Champs(fin_mois, 26);
    Strings::Traduire_Feuille(contexte, this);
}

Intervalle FrmInterval::Choisi() const
{
    return {debut->date(), fin->date()};
}

void FrmInterval::accept()
{
    const auto refuser = [this](QDateEdit* champ, const QString& raison) {
        Messages::Avertir(this, raison);
        champ->setFocus();
        champ->selectAll();   // the next figures begin another date
    };
    for (QDateEdit* champ : {debut, fin})
        if (const QString fausse = ChampDate::Impossible(champ); !fausse.isEmpty())
            return refuser(champ, Traduit("Le %1 n'existe pas.").arg(fausse));
    if (fin->date() < debut->date())
        return refuser(fin, Traduit("La seconde date précède la première."));
    QDialog::accept();
}

bool FrmInterval::Demander(const Contexte& contexte, QWidget* parent, const Intervalle& tranche, Intervalle& confirme)
{
    FrmInterval fenetre(contexte, confirme.Valide() ? confirme : tranche, parent);
    if (fenetre.exec() != Accepted)
        return false;
    confirme = fenetre.Choisi();
    return true;
}
