#include "timetable/reports/Statistiques.h"

#include "common/run/Billet.h"
#include "common/run/Numerotes.h"
#include "common/run/Suite.h"
#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/frmLogin.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "timetable/reports/Occupation.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "controls/week/BarreEmploi.h"
#include "common/school/Listes.h"
#include "timetable/window/Pupitre.h"

#include <QCheckBox>
#include <QComboBox>

Statistiques::Statistiques(Pupitre& pupitre) : pupitre(pupitre), panneau(pupitre.statistiques)
{
    auto* ouvrir = new KiFlaXP("Statis", "Statistiques", "statistiques");
    ouvrir->setEnabled(Listes::Completes(pupitre.contexte));
    pupitre.barre.Ajouter(ouvrir, BarreEmploi::Avant_Valider);
    Relier(ouvrir, &KiFlaXP::clicked, &pupitre.fenetre, [this] { Ouvrir(); });
    Offrir_Occupation();

    auto* planning = new KiFlaXP("KiFlaXP9", "Planning", "emplois");
    panneau.Ajouter(planning, PanneauStatistiques::Salles);
    Relier(planning, &KiFlaXP::clicked, &pupitre.fenetre, [&contexte = pupitre.contexte, &vue = pupitre.emploi.vue] {
        Programmes::Exiger(
            Suite::Occupation_Salles, QStringLiteral("Semestre=%1 Examens=%2").arg(vue.tranche).arg(vue.Semn), Billet::Emettre(contexte));
    });
}

// Without the login the panel opens all the same: only loads and fees stay closed.
void Statistiques::Ouvrir()
{
    if (pupitre.contexte.utilisateur.domaine == Utilisateur::Aucun)
        frmLogin::Autoriser(pupitre.contexte, &pupitre.fenetre);
    panneau.Ouvrir();
}

void Statistiques::Offrir_Occupation()
{
    choix_jour = Nomme<QComboBox>("Combo6");
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        choix_jour->addItem(Traduire_Jour(Position{pupitre.emploi.semaine.Jour(colonne), 1}.Jour(), pupitre.contexte.textes.langue));
    seance_unique = Nomme<QCheckBox>("S_Unic", "Séance Unique");
    choix_seance = Nomme<QComboBox>("Combo9");
    for (int rangee = 1; rangee <= std::max(7, pupitre.emploi.semaine.Nb_Lignes()); ++rangee)
        choix_seance->addItem(QString::number(rangee));
    choix_seance->setEnabled(false);
    for (QWidget* controle : std::initializer_list<QWidget*>{choix_jour, seance_unique, choix_seance})
        panneau.Ajouter_Choix(controle, {Rapport::Occupation});
    auto* bouton = new KiFlaXP("KiFlaXP7", "Occupation des Salles", "salles");
    panneau.Ajouter(bouton, PanneauStatistiques::Salles);

    const auto lister = [this] { Occupation_Salles(); };
    connect(seance_unique, &QCheckBox::toggled, choix_seance, &QWidget::setEnabled);
    Relier(bouton, &KiFlaXP::clicked, &pupitre.fenetre, lister);
    Relier(choix_jour, &QComboBox::activated, &pupitre.fenetre, lister);
    Relier(choix_seance, &QComboBox::activated, &pupitre.fenetre, lister);
    Relier(seance_unique, &QCheckBox::toggled, &pupitre.fenetre, lister);
}

void Statistiques::Occupation_Salles()
{
    Contexte& contexte = pupitre.contexte;
    const EmploiMontre& emploi = pupitre.emploi;
    if (emploi.vue.Mode_Examen())   // its hours are not those of the sessions
        return panneau.Signaler(Traduit("Quittez d'abord la vue des examens"));
    const int colonne = choix_jour->currentIndex(), jour = emploi.semaine.Jour(colonne), seule = choix_seance->currentIndex() + 1;
    const auto semestre = contexte.semestres.Lire(contexte.base, emploi.vue);
    int derniere = emploi.semaine.Nb_Seances[size_t(colonne)];
    for (const Semestre::Seance& seance : semestre->Seances())   // some may be left of a day that was longer once
        if (seance.position.jour == jour)
            derniere = std::max(derniere, seance.position.rangee);
    const Occupation occupation{
        .jour = jour,
        .premiere = seance_unique->isChecked() ? seule : 1,
        .derniere = seance_unique->isChecked() ? seule : derniere,
        .grouper = pupitre.affichage.Montrer_Groupe,
    };
    const QString seance
        = seance_unique->isChecked() ? contexte.textes.Texte(Numerote::Seance) + QStringLiteral(" %1, ").arg(seule) : QString();
    panneau.Montrer(Rapport::Occupation, occupation.Titre(contexte.textes),
        occupation.Occupation_Salles(contexte, *semestre, emploi.grille),
        seance + emploi.Tranche().Nom_Montre(contexte.textes.langue) + ' ' + contexte.etablissement.Annee_Universitaire());
}
