#include "exam/reports/Statistiques.h"

#include "common/run/Numerotes.h"
#include "common/run/Billet.h"
#include "common/run/Suite.h"
#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "controls/week/BarreEmploi.h"
#include "controls/week/GrilleSemaine.h"
#include "controls/windows/Messages.h"
#include "exam/assignment/VerificationTotale.h"
#include "exam/reports/OccupationSalles.h"
#include "exam/reports/PanneauConvocations.h"
#include "exam/reports/PanneauStatistiques.h"
#include "exam/window/PanneauChoix.h"
#include "exam/window/Pupitre.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDir>
#include <QElapsedTimer>

namespace Vodura
{
Statistiques::Statistiques(Pupitre& pupitre, const PanneauImpression& impression)
    : pupitre(pupitre), contexte(pupitre.contexte), panneau(new PanneauStatistiques(pupitre)), choix(new PanneauConvocations),
      convocations(pupitre, *choix, *panneau, impression)
{
    auto* Statis = new KiFlaXP("Statis", "Statistiques", "statistiques");
    Statis->setEnabled(pupitre.Voit_Tout());
    pupitre.barre.Ajouter(Statis, BarreEmploi::Avant_Valider);

    QWidget* fenetre = &pupitre.fenetre;
    connect(&pupitre, &Pupitre::Semaine_Montree, panneau, &PanneauStatistiques::Offrir_Jours);
    Relier(Statis, &KiFlaXP::clicked, fenetre, [this] { Ouvrir(); });
    Relier(panneau->verifier, &KiFlaXP::clicked, fenetre, [this] { Verifier(); });
    Relier(panneau->lister_charges, &KiFlaXP::clicked, fenetre, [this] { Lister_Charges(); });
    Relier(panneau->lister_occupation, &KiFlaXP::clicked, fenetre, [this] { Lister_Occupation(panneau->avec_classeur->isChecked()); });
    Relier(panneau->ouvrir_planning, &KiFlaXP::clicked, fenetre, [this] { Lancer_Planning(); });
    Relier(panneau->choix_enseignant, &QComboBox::activated, fenetre, [this] { Chercher_Enseignant(); });
    const auto suivre = [this] {
        if (panneau->choix_jour->isVisible())   // with this list, and no other
            Lister_Occupation(false);
    };
    for (const QComboBox* liste : {panneau->choix_jour, panneau->choix_seance})
        Relier(liste, &QComboBox::activated, fenetre, suivre);
    for (const QCheckBox* boite : {panneau->toutes_les_semaines, panneau->seance_unique})
        Relier(boite, &QCheckBox::toggled, fenetre, suivre);
    if (pupitre.Voit_Tout())
        pupitre.clavier.Lier_Toujours(Qt::Key_F1, [this](auto) { Lister_Jour_Choisi(); });
}

void Statistiques::Ouvrir()
{
    panneau->Montrer(PanneauStatistiques::Aucun, contexte.textes.Texte(Numerote::Statistiques));
    panneau->setFocus();   // or Return would open the cell that it hides
}

void Statistiques::Rappeler_Attente()
{
    if (pupitre.emploi.brouillon.En_Attente())
        panneau->Avancement(Traduit("Sans les modifications non enregistrées"));
}

void Statistiques::Verifier()
{
    const Sablier sablier;
    QElapsedTimer chrono;
    chrono.start();
    const ExamensMontres& emploi = pupitre.emploi;
    panneau->Montrer(PanneauStatistiques::Verification, Traduit("Vérification Totale"), {}, pupitre.choix.Nom_Tranche());
    panneau->Remplacer_Lignes(
        Verification_Totale(contexte, emploi, Listes::Tous(contexte, Vue::Salle, {}), Listes::Tous(contexte, Vue::Enseignant, {})));
    panneau->Avancement(QTime(0, 0).addMSecs(int(chrono.elapsed())).toString("hh:mm:ss"));
}

// The list is there even when its file cannot be written.
void Statistiques::Lister_Charges()
{
    const Sablier sablier;
    const QStringList enseignants = Listes::Tous(contexte, Vue::Enseignant, {});
    const ChargesExamens charges
        = ChargesExamens::Generer_Charges_Examens(contexte.textes, Devoirs(contexte, choix->Choix(panneau->Tranche())), enseignants);
    QStringList montres;
    for (const QString& nom : enseignants)
        montres << contexte.noms.Traduire_Nom(nom, Noms::Enseignant);
    Remplir(panneau->choix_enseignant, montres);
    titres = charges.titres;
    panneau->Montrer(PanneauStatistiques::Charges, contexte.textes.Texte(Numerote::Titre_Charges), charges.liste,
        Traduit("Examens") + ' ' + contexte.etablissement.Annee_Universitaire()
            + (panneau->toute_l_annee->isChecked() ? ' ' + panneau->toute_l_annee->text() : QString()) + choix->Restriction());
    panneau->Aller_A(0);
    Rappeler_Attente();
    charges.Ecrire();
    panneau->Signaler_Fichier(ChargesExamens::Fichier);
}

void Statistiques::Chercher_Enseignant()
{
    panneau->Aller_A(titres.value(panneau->choix_enseignant->currentIndex()));
}

void Statistiques::Lister_Occupation(bool classeur)
{
    const Sablier sablier;
    const ExamensMontres& emploi = pupitre.emploi;
    const int jour = panneau->choix_jour->currentData().toInt();
    const OccupationSalles occupation{
        .tranche = emploi.vue.tranche,
        .semaine = emploi.Semn(),
        .ChkDeuxS = panneau->toutes_les_semaines->isChecked(),
        .jour = jour,
        .derniere = emploi.semaine.Nb_Seances[size_t(emploi.semaine.Colonne(jour))],
        .seule = panneau->seance_unique->isChecked() ? panneau->choix_seance->currentIndex() + 1 : 0,
        .Chk_Sur = choix->surveillants->isChecked(),
        .Chk_Res = choix->responsables->isChecked(),
    };
    const QStringList lignes = occupation.Occupation_Salles(contexte, emploi.grille);
    const QString semaine = Noms_Semaines().value(emploi.vue.Semn - 1);
    const QDate date = emploi.Date(emploi.Semn(), jour);
    panneau->Montrer(PanneauStatistiques::Occupation, occupation.Titre(contexte.textes), lignes,
        (occupation.ChkDeuxS ? pupitre.choix.Nom_Tranche() : Traduit("%1 : %2").arg(semaine, date.toString("dd/MM/yyyy")))
            + occupation.Qui());
    Rappeler_Attente();
    if (!classeur)
        return;

    panneau->repaint();   // the office keeps the window waiting for seconds
    const OccupationSalles::Tete tete{
        .periode = pupitre.choix.Nom_Tranche(),
        .semaine = occupation.ChkDeuxS ? panneau->toutes_les_semaines->text() : semaine,
        .date = occupation.ChkDeuxS ? QDate() : date,
    };
    const QDir calendriers(emploi.dossier + "/Tmp/Dido");
    const QString fichier = occupation.Dido_Occupation_Excel(
        contexte, lignes, tete, calendriers.path() + (occupation.ChkDeuxS ? "/Toutes" : emploi.Dossier_Semaine()));
    panneau->Signaler_Fichier(calendriers.relativeFilePath(fichier));   // the first week has one of that name, too
}

// The day of the selected cell; without one, the day that was listed last.
void Statistiques::Lister_Jour_Choisi()
{
    if (const std::optional<Position> place = pupitre.grille.Choisie())
        panneau->choix_jour->setCurrentIndex(panneau->choix_jour->findData(place->jour));
    Lister_Occupation(false);
    panneau->setFocus();
}

void Statistiques::Lancer_Planning()
{
    const Vue& vue = pupitre.emploi.vue;
    Programmes::Exiger(Suite::Occupation_Salles, QStringLiteral("Semestre=%1 Examens=%2").arg(vue.tranche).arg(vue.Semn),
        Billet::Emettre(pupitre.contexte));
}
}
