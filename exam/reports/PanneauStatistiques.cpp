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
      verifier(new KiFlaXP("KiFlaXP5", "Vérification Totale", "rechercher")),
      lister_charges(new KiFlaXP("KiFlaXP6", "Charge des Enseignants", "enseignants")),
      lister_occupation(new KiFlaXP("KiFlaXP7", "Occupation des Salles", "salles")),
      ouvrir_planning(new KiFlaXP("KiFlaXP9", "Planning", "emplois")), choix_enseignant(Nomme<QComboBox>("Combo5")),
      choix_jour(Nomme<QComboBox>("Combo6")), choix_seance(Nomme<QComboBox>("Combo9")),
      toute_l_annee(Nomme<QCheckBox>("TAnnée", "Toute l'Année")), toutes_les_semaines(Nomme<QCheckBox>("ChkDeuxS", "Toutes les Semaines")),
      seance_unique(Nomme<QCheckBox>("S_Unic", "Séance Unique")), avec_classeur(Nomme<QCheckBox>("Chk_excell", "Excel")), pupitre(pupitre)
{
    setProperty("sujet", "examens-sorties");
    Offrir_Jours();
    for (int rangee = 1; rangee <= seances; ++rangee)
        choix_seance->addItem(QString::number(rangee));
    choix_seance->setEnabled(false);
    connect(seance_unique, &QCheckBox::toggled, choix_seance, &QWidget::setEnabled);
    choix_enseignant->setMinimumContentsLength(lettres_enseignant);
    choix_jour->setSizeAdjustPolicy(QComboBox::AdjustToContents);   // its days change with the shown week
    for (QComboBox* liste : {choix_enseignant, choix_jour}) {
        choix->insertWidget(0, liste);
        liste->hide();
    }

    auto* seule = new QHBoxLayout;
    seule->addWidget(seance_unique, 1);
    seule->addWidget(choix_seance);
    auto* colonne = new QVBoxLayout;
    colonne->setSpacing(Apparence::Pas);
    colonne->addWidget(verifier);
    colonne->addSpacing(Apparence::Marge);
    colonne->addWidget(lister_charges);
    colonne->addWidget(toute_l_annee);
    colonne->addSpacing(Apparence::Marge);
    colonne->addWidget(lister_occupation);
    colonne->addWidget(toutes_les_semaines);
    colonne->addLayout(seule);
    colonne->addSpacing(Apparence::Marge);
    colonne->addWidget(ouvrir_planning);
    commandes->insertLayout(0, colonne);
    options->addWidget(avec_classeur);
}

void PanneauStatistiques::Montrer(Rapport rapport, const QString& titre, const QStringList& lignes, const QString& sous_titre)
{
    choix_enseignant->setVisible(rapport == Charges);
    choix_jour->setVisible(rapport == Occupation);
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
    if (choix_jour->itemData(0).toInt() == semaine.Jour(0))
        return;
    const QVariant choisi = choix_jour->currentData();
    choix_jour->clear();
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        choix_jour->addItem(Traduire_Jour(Position{semaine.Jour(colonne), 1}.Jour(), contexte.textes.langue), semaine.Jour(colonne));
    choix_jour->setCurrentIndex(std::max(0, choix_jour->findData(choisi)));
}

int PanneauStatistiques::Tranche() const
{
    return toute_l_annee->isChecked() ? 0 : pupitre.emploi.vue.tranche;
}

QString PanneauStatistiques::Dossier_Fichiers() const
{
    return pupitre.emploi.dossier;
}

QString PanneauStatistiques::Exporter()
{
    return Ecrire_Contenu(false, avec_classeur->isChecked() ? Texte_Vers_Excel : nullptr);
}
}
