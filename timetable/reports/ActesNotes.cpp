#include "timetable/reports/ActesNotes.h"

#include "common/output/NomsFichiers.h"
#include "common/run/Cles.h"
#include "common/run/Numerotes.h"
#include "common/school/Annuaire.h"
#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/frmLogin.h"
#include "platform/Traduction.h"
#include "timetable/printing/CaptureEmploi.h"
#include "timetable/reports/Bilans.h"
#include "timetable/reports/Lettres.h"
#include "timetable/reports/NotesAbsences.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/window/PanneauChoix.h"
#include "controls/week/PanneauCommandes.h"
#include "timetable/window/Pupitre.h"
#include "common/school/Titres.h"

#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QScopedValueRollback>

namespace
{
constexpr int questionnaires_par_page = 4;
const std::vector<Rapport> par_pages{Rapport::Notes, Rapport::Presences, Rapport::Absences_Etudiants};
}

ActesNotes::ActesNotes(Pupitre& pupitre, std::function<Destination()> destination)
    : pupitre(pupitre), panneau(pupitre.statistiques), destination(std::move(destination))
{
    if (pupitre.emploi.vue.Mode_Rattrapage)
        Offrir_Notes();
    Offrir_Lettres();
}

void ActesNotes::Offrir_Notes()
{
    choix_periode = Nomme<QComboBox>("CbNotes");
    for (const char* mot : {"Semaine", "Mois", "Semestre", "Année", "Tout Temps"})   // by PeriodeNotes::Etendue
        choix_periode->addItem(Traduit(mot));
    choix_periode->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);   // it takes what the button leaves
    auto* generer = new KiFlaXP("KiFlaXP10", "Générer");
    auto* cadre = Nomme<QWidget>("Cadre_Notes");
    cadre->setToolTip("Ctrl/Maj : taux d'absence");
    auto* parties = Sans_Marges<QGridLayout>(cadre, Apparence::Pas);
    parties->addWidget(Apparence::Titre("PicNotes", "Notes :"), 0, 0, 1, 2);
    parties->addWidget(choix_periode, 1, 0);
    parties->addWidget(generer, 1, 1);
    parties->setColumnStretch(0, 1);
    pupitre.panneau.Ajouter(cadre, PanneauCommandes::Milieu);

    toutes_les_classes = Nomme<QCheckBox>("Chk_TCL", "Toutes les Classes");
    panneau.Ajouter_Choix(toutes_les_classes, {Rapport::Notes});
    panneau.Ajouter_Choix(Legende_Presences = Nomme<QLabel>("Legende_Presences"), {Rapport::Presences});
    panneau.Ajouter_Choix(Legende_Etudiants = Nomme<QLabel>("Legende_Etudiants"), {Rapport::Absences_Etudiants});
    auto* remettre = new KiFlaXP("KiFlaXP11", "Lettre", "courrier");
    panneau.Ajouter_Option(remettre, par_pages);

    QWidget* fenetre = &pupitre.fenetre;
    Relier(&pupitre, &Pupitre::Emploi_Affiche, fenetre, [this] { montree = Marque(); });
    Relier(generer, &KiFlaXP::clicked, fenetre, [this] { Generer_Notes(QApplication::keyboardModifiers()); });
    Relier(choix_periode, &QComboBox::activated, fenetre, [this] { Generer_Notes(); });
    Relier(remettre, &KiFlaXP::clicked, fenetre, [this] { Remettre_Page(); });
    for (QCheckBox* boite : {toutes_les_classes, panneau.deux_colonnes})
        Relier(boite, &QCheckBox::toggled, fenetre, [this] {
            if (panneau.Genre() == Rapport::Notes)   // with another list, "2 Colonnes" only tells how it is printed
                Lister_Notes();
        });
}

void ActesNotes::Offrir_Lettres()
{
    auto* options = new KiFlaXP("Image11", "Cours Optionnels", "matieres");
    auto* questions = new KiFlaXP("KiFlaXP15", "Questions", "question");
    modifier_lettre = Nomme<QCheckBox>("Chk_Modif", "Modifier la Lettre");
    for (QWidget* commande : std::initializer_list<QWidget*>{options, questions, modifier_lettre})
        panneau.Ajouter(commande, PanneauStatistiques::Lettres);
    Relier(options, &KiFlaXP::clicked, &pupitre.fenetre, [this] { Cours_Optionnels(); });
    Relier(questions, &KiFlaXP::clicked, &pupitre.fenetre, [this] { Questionnaire(); });
}

Empreinte ActesNotes::Marque() const
{
    return pupitre.contexte.base.Marque({"Emplois", "Abscence", "AbsenceG", "Ratrap"});
}

void ActesNotes::Generer_Notes(Qt::KeyboardModifiers touches)
{
    const Contexte& contexte = pupitre.contexte;
    const EmploiMontre& emploi = pupitre.emploi;
    const bool bilan = touches.testAnyFlags(Qt::ShiftModifier | Qt::ControlModifier);
    if (emploi.vue.Mode_Examen())   // its dates and rows are not those of the sessions
        return Afficher_Message(Traduit("Quittez d'abord la vue des examens"));
    const Sablier sablier;
    if (Marque() != montree)
        emit pupitre.Raf_Memoire();   // the grid and its picture tell what the list will
    Capturer_Fenetre(pupitre);
    if (emploi.vue.genre == Vue::Salle || (emploi.vue.genre == Vue::Matiere && !bilan))
        return Afficher_Message(Traduit("Choisissez d'abord une classe ou un enseignant"));
    if (!contexte.Locale && !panneau.isVisible())
        panneau.Permettre(false);
    notee = emploi.vue;
    pages_remises = 0;
    if (!bilan)
        return Lister_Notes();
    if (touches & Qt::ShiftModifier)
        return Rapport_Presences();
    const QStringList lignes = Bilans::Bilan_Absences_Etudiants(contexte, emploi.semaine);
    panneau.Montrer(Rapport::Absences_Etudiants, lignes[0].simplified(), lignes, {}, Legende_Etudiants->text());
}

void ActesNotes::Lister_Notes()
{
    const Contexte& contexte = pupitre.contexte;
    const EmploiMontre& emploi = pupitre.emploi;
    periode = PeriodeNotes::Periode_Notes(PeriodeNotes::Etendue(choix_periode->currentIndex()), emploi.Date_Semaine(), emploi.Tranche(),
        contexte.etablissement.Annee_Scolaire);
    const NotesAbsences notes{
        .periode = periode,
        .deux_colonnes = panneau.deux_colonnes->isChecked(),
        .grouper = pupitre.affichage.Montrer_Groupe,
        .titres = pupitre.affichage.Montrer_Titre,
    };
    const bool classe = notee.genre == Vue::Classe;
    panneau.Vider();   // should the notes fail, no older ones stay under the new name
    pages_remises = 0;
    toutes_les_classes->setEnabled(classe);
    const QStringList lignes = classe
        ? notes.Notes_Classe(contexte, toutes_les_classes->isChecked() ? std::nullopt : std::optional(notee.nom))
        : notes.Notes_Enseignant(contexte, notee.nom, Titres::Lire(contexte, emploi.vues.libelles, notee).Titre);
    panneau.Montrer(Rapport::Notes, lignes[0].simplified(), lignes);
}

// The list comes first: it can be read even where the file cannot be written.
void ActesNotes::Rapport_Presences()
{
    Contexte& contexte = pupitre.contexte;
    const EmploiMontre& emploi = pupitre.emploi;
    const auto semestre = contexte.semestres.Lire(contexte.base, emploi.vue);
    const auto alternances = Calendrier::Alternances(emploi.Tranches(), emploi.semaine, contexte.etablissement.Premier_Jour);
    const auto [premier, dernier] = std::ranges::minmax(emploi.semaine.dates);
    const auto taux = Bilans::Compter_Presences(
        contexte.base, *semestre, emploi.semaine, alternances, Pointages::Non_Tenues(contexte, premier, dernier));
    const QStringList lignes = Bilans::Rapport_Presences(contexte.textes, emploi.semaine, taux);
    panneau.Montrer(Rapport::Presences, lignes[0].simplified(), lignes, {}, Legende_Presences->text());
    Bilans::Enregistrer_Taux(contexte.base, taux);
}

Remise ActesNotes::Preparer(const Vue& vue, const QString& modele) const
{
    const Contexte& contexte = pupitre.contexte;
    const Dossiers& dossiers = contexte.dossiers;
    return {
        .dossier = vue.genre == Vue::Enseignant ? dossiers.Chemin_Notes_Enseignants : dossiers.Chemin_Notes_Classes,
        .destinataire = vue.nom,
        .modele = modele + (panneau.deux_colonnes->isChecked() ? "2" : "") + (contexte.textes.Mode_Arabe() ? "_ar" : "") + ".rtf",
        .en_fichier = destination().en_fichier,
        .voir = !contexte.Locale,
        .imprimer = !modifier_lettre->isChecked(),
    };
}

QString ActesNotes::Envoyer(const Remise& remise) const
{
    try {
        return remise.Envoyer(pupitre.contexte);
    } catch (const Erreur&) {
        emit panneau.Pas_Imprime();
        throw;
    }
}

QString ActesNotes::Titre_Notes() const
{
    const Contexte& contexte = pupitre.contexte;
    const Libelles& libelles = pupitre.emploi.vues.libelles;
    const bool classe = notee.genre == Vue::Classe;
    if (classe && toutes_les_classes->isChecked())
        return Traduit("Toutes les Classes ");   // of every department
    QString titre = Titres::Lire(contexte, libelles, notee).Titre;
    if (pupitre.choix.Filtre().departement)
        titre += "\r\n(" + libelles.Obtenir_Departement(notee.nom, classe ? "Classe" : "Enseignant") + ')';
    return titre;
}

// The templates are French or Arabic: English words would stand alone in them.
void ActesNotes::Parler_Francais(Remise& remise, bool presences) const
{
    Textes& textes = pupitre.contexte.textes;
    const Semaine& semaine = pupitre.emploi.semaine;
    const bool affichee = remise.titre == Bilans::Titre(textes, presences, semaine);
    const QString rangee = textes.Texte(Numerote::Seance);
    const QScopedValueRollback langue(textes.langue, Langue::Francais);
    if (affichee)
        remise.titre = Bilans::Titre(textes, presences, semaine);
    for (QString& ligne : remise.lignes)
        if (ligne.startsWith(rangee))
            ligne.replace(0, rangee.size(), textes.Texte(Numerote::Seance));
}

// The lines leave the list only once the letter program has them.
void ActesNotes::Remettre_Page()
{
    const Contexte& contexte = pupitre.contexte;
    const QStringList lignes = panneau.Lignes();
    const bool notes = panneau.Genre() == Rapport::Notes, presences = panneau.Genre() == Rapport::Presences;
    const bool enseignant = notee.genre == Vue::Enseignant;
    const auto extraire = [&](const QStringList& de) {
        return notes ? Lettres::Extraire_Page_Rapport(de, contexte.reglages.Lire(Remise::Taille_Tableau))
                     : Lettres::Extraire_Page_Bilan(de, pupitre.emploi.semaine.Nb_Lignes(), presences, contexte.textes.Mode_Arabe());
    };
    const Lettres::Extrait extrait = extraire(lignes);
    if (extrait.page.isEmpty())
        return panneau.Signaler(Traduit("Il ne reste aucune ligne à envoyer"));

    Remise remise = Preparer(notee, !notes ? (presences ? "Bilan_Abs_Ens" : "Bilan_Abs_Etu") : enseignant ? "Abscence" : "Notes");
    remise.lignes = extrait.page;
    remise.titre = notes ? Titre_Notes() : lignes[0];
    if (notes)
        remise.dossier += '/' + Nom_Dates(periode.premier, periode.dernier);
    // What is about nobody alone bears its title. Shares of a Windows server take no ":".
    if (!notes || (!enseignant && toutes_les_classes->isChecked()))
        remise.destinataire = Nettoyer_Nom_Fichier(remise.titre.simplified());
    if (!notes && contexte.textes.langue == Langue::Anglais)
        Parler_Francais(remise, presences);
    if (notes && enseignant && destination().avec_mail)
        remise.courriel = contexte.annuaire.Enseignant(notee.nom).value_or(FicheEnseignant()).Email;
    if (pages_remises > 0)   // or its file, which may be chosen in the letter's window, would replace that of the page before
        remise.destinataire += QStringLiteral(" (%1)").arg(pages_remises + 1);
    const QString suite
        = extraire(extrait.reste).page.isEmpty() ? QString() : Traduit("Il reste des lignes : pressez encore pour la lettre suivante");
    Afficher_Message((Envoyer(remise) + '\n' + suite).trimmed());   // which stays, unlike the signal
    ++pages_remises;
    panneau.Remplacer_Lignes(suite.isEmpty() ? QStringList() : extrait.reste);   // a title alone would tell of no absence
    panneau.Intituler(QStringLiteral("%1 (%2)").arg(lignes[0].simplified()).arg(pages_remises + 1));   // the whole list keeps its file
    if (!suite.isEmpty())
        panneau.Signaler(suite);
}

bool ActesNotes::Classe_Montree()
{
    const bool classe = pupitre.emploi.vue.genre == Vue::Classe;
    if (!classe)
        panneau.Signaler(Traduit("Choisissez d'abord une classe"));
    return classe;
}

void ActesNotes::Cours_Optionnels()
{
    if (!Classe_Montree())
        return;
    Contexte& contexte = pupitre.contexte;
    const Vue& vue = pupitre.emploi.vue;
    const QString categorie = contexte.noms.Categorie_Classe(vue.nom);
    Remise remise = Preparer(vue, "Options");
    remise.titre = contexte.textes.Mode_Arabe() ? pupitre.emploi.vues.libelles.Obtenir_Libelle_Ar(categorie, "CatClasse") : categorie;
    remise.lignes = Lettres::Cours_Optionnels(contexte, *contexte.semestres.Lire(contexte.base, vue.tranche), categorie);
    panneau.Montrer(Rapport::Options, Traduit("%1 : %2").arg(Traduit("Cours Optionnels"), remise.titre), remise.lignes);
    if (remise.lignes.isEmpty())
        return panneau.Signaler(Traduit("La liste est vide"));
    Afficher_Message(Envoyer(remise));
}

void ActesNotes::Questionnaire()
{
    Contexte& contexte = pupitre.contexte;
    if (!Classe_Montree() || (!contexte.utilisateur.Priviligie() && !frmLogin::Autoriser(contexte, &pupitre.fenetre)))
        return;
    const Vue& vue = pupitre.emploi.vue;
    const QStringList matieres = Matieres_Questionnaire(*contexte.semestres.Lire(contexte.base, vue.tranche), vue.nom);
    QStringList montrees;   // the letter program translates the names itself: it keeps the answers under the stored ones
    for (const QString& matiere : matieres)
        montrees << contexte.noms.Traduire_Nom(matiere, Noms::Matiere);
    const QString classe = contexte.noms.Traduire_Nom(vue.nom, Noms::Classe);
    panneau.Montrer(Rapport::Questionnaire, Traduit("%1 : %2").arg(Traduit("Questionnaire"), classe), montrees);
    if (matieres.isEmpty())
        return panneau.Signaler(Traduit("La liste est vide"));
    Remise remise = Preparer(vue, "Questionnaire");
    remise.titre = vue.nom;
    for (int copie = 0; copie < questionnaires_par_page; ++copie)
        remise.lignes += matieres;
    contexte.reglages.Ecrire(Cles::Tranche, vue.tranche);   // the letter program files the answers under the semester of the settings
    Afficher_Message(Envoyer(remise));
}
