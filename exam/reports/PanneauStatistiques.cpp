#include "exam/reports/PanneauStatistiques.h"

#include "common/output/NomsFichiers.h"
#include "common/output/Tableur.h"
#include "common/run/Numerotes.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/Sortie.h"
#include "controls/week/GrilleSemaine.h"
#include "exam/reports/OccupationSalles.h"
#include "exam/window/Pupitre.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>

namespace Vodura
{
namespace
{
constexpr int seances = 7, lettres_enseignant = 24;
}

PanneauStatistiques::PanneauStatistiques(Pupitre& pupitre)
    : PanneauRapport(pupitre.contexte, pupitre.fenetre, pupitre.grille),
      KiFlaXP5(new KiFlaXP("KiFlaXP5", "Vérification Totale", "rechercher")),
      KiFlaXP6(new KiFlaXP("KiFlaXP6", "Charge des Enseignants", "enseignants")),
      KiFlaXP7(new KiFlaXP("KiFlaXP7", "Occupation des Salles", "salles")), KiFlaXP9(new KiFlaXP("KiFlaXP9", "Planning", "emplois")),
      Combo5(Nomme<QComboBox>("Combo5")), Combo6(Nomme<QComboBox>("Combo6")), Combo9(Nomme<QComboBox>("Combo9")),
      TAnnee(Nomme<QCheckBox>("TAnnée", "Toute l'Année")), ChkDeuxS(Nomme<QCheckBox>("ChkDeuxS", "Toutes les Semaines")),
      S_Unic(Nomme<QCheckBox>("S_Unic", "Séance Unique")), Chk_excell(Nomme<QCheckBox>("Chk_excell", "Excel")), pupitre(pupitre)
{
    Offrir_Jours();
    for (int rangee = 1; rangee <= seances; ++rangee)
        Combo9->addItem(QString::number(rangee));
    Combo9->setEnabled(false);
    connect(S_Unic, &QCheckBox::toggled, Combo9, &QWidget::setEnabled);
    Combo5->setMinimumContentsLength(lettres_enseignant);
    Combo6->setSizeAdjustPolicy(QComboBox::AdjustToContents);   // its days change with the shown week
    for (QComboBox* liste : {Combo5, Combo6}) {
        choix->insertWidget(0, liste);
        liste->hide();
    }

    auto* seule = new QHBoxLayout;
    seule->addWidget(S_Unic, 1);
    seule->addWidget(Combo9);
    auto* colonne = new QVBoxLayout;
    colonne->setSpacing(Apparence::Pas);
    colonne->addWidget(KiFlaXP5);
    colonne->addSpacing(Apparence::Marge);
    colonne->addWidget(KiFlaXP6);
    colonne->addWidget(TAnnee);
    colonne->addSpacing(Apparence::Marge);
    colonne->addWidget(KiFlaXP7);
    colonne->addWidget(ChkDeuxS);
    colonne->addLayout(seule);
    colonne->addSpacing(Apparence::Marge);
    colonne->addWidget(KiFlaXP9);
    commandes->insertLayout(0, colonne);
    options->addWidget(Chk_excell);
}

void PanneauStatistiques::Montrer(Rapport rapport, const QString& titre, const QStringList& lignes, const QString& sous_titre)
{
    Combo5->setVisible(rapport == Charges);
    Combo6->setVisible(rapport == Occupation);
    Montrer_Liste({
        .titre = titre,
        .lignes = lignes,
        .sous_titre = sous_titre,
        .charges = rapport == Charges,
        .mot_seance = OccupationSalles::Mot_Seance(),
        .mot_charge = contexte.textes.Texte(Numerote::Charge),
    });
}

void PanneauStatistiques::Offrir_Jours()
{
    const Semaine& semaine = pupitre.emploi.semaine;
    if (Combo6->itemData(0).toInt() == semaine.Jour(0))
        return;
    const QVariant choisi = Combo6->currentData();
    Combo6->clear();
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        Combo6->addItem(Traduire_Jour(Position{semaine.Jour(colonne), 1}.Jour(), contexte.textes.langue), semaine.Jour(colonne));
    Combo6->setCurrentIndex(std::max(0, Combo6->findData(choisi)));
}

int PanneauStatistiques::Tranche() const
{
    return TAnnee->isChecked() ? 0 : pupitre.emploi.vue.tranche;
}

QString PanneauStatistiques::Dossier_Fichiers() const
{
    return pupitre.emploi.dossier;
}

QString PanneauStatistiques::Exporter()
{
    return Ecrire_Contenu(false, Chk_excell->isChecked() ? Texte_Vers_Excel : nullptr);
}
}
