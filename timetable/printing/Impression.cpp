#include "timetable/printing/Impression.h"

#include "common/output/Tirages.h"
#include "common/run/Cles.h"
#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/EnvoiSuivi.h"
#include "controls/output/Serie.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "timetable/printing/CaptureEmploi.h"
#include "timetable/printing/ClasseurEmploi.h"
#include "timetable/printing/PanneauImpression.h"
#include "timetable/printing/Tirage.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "controls/week/BarreEmploi.h"
#include "timetable/window/Disposition.h"
#include "timetable/window/PanneauAffichage.h"
#include "timetable/window/PanneauChoix.h"
#include "controls/week/PanneauCommandes.h"
#include "timetable/window/Pupitre.h"
#include "controls/week/TitreEmploi.h"

#include <QApplication>
#include <QCheckBox>
#include <QScreen>
#include <QToolButton>

namespace
{
constexpr const char* mots_vues[] = {"Classes", "Enseignants", "Salles", "Matières"};   // by Vue::Genre

// With "PBack": the picture of the style, else the tint of the window.
QImage Fond_Imprime(const Affichage& affichage, const QImage& image)
{
    if (!affichage.Couleur_Fond)
        return affichage.Impression_Fond ? image : QImage();
    QImage uni(8, 8, QImage::Format_RGB32);
    uni.fill(*affichage.Couleur_Fond);
    return uni;
}
}

Impression::Impression(Pupitre& pupitre)
    : pupitre(pupitre), contexte(pupitre.contexte), bouton_imprimer(new KiFlaXP("KiFlaXP3", "Imprimer", "imprimer")),
      panneau(new PanneauImpression(pupitre.contexte))
{
    pupitre.barre.Ajouter(bouton_imprimer, BarreEmploi::Apres_Annuler);
    Relier(bouton_imprimer, &KiFlaXP::clicked, &pupitre.fenetre, [this] { Imprimer(); });
    pupitre.clavier.Lier(Qt::SHIFT | Qt::Key_F10, [this] { Imprimer_Totalite(); });
    connect(&pupitre, &Pupitre::Verrou_Change, this, &Impression::Permettre);
    connect(&pupitre, &Pupitre::Semaine_Montree, this, &Impression::Permettre);
    connect(&pupitre.statistiques, &PanneauRapport::Pas_Imprime, this, &Impression::Montrer_Panneau);
    Permettre();
    Creer_Panneau();
}

void Impression::Creer_Panneau()
{
    pupitre.panneau.Ajouter(panneau, PanneauCommandes::Bas);
    panneau->hide();
    QToolButton* etendre = Bouton_Plat("Image7", "imprimer", "Etendre Impression");
    pupitre.vues.Ajouter(etendre);
    connect(etendre, &QToolButton::clicked, this, &Impression::Montrer_Panneau);
}

void Impression::Montrer_Panneau()
{
    panneau->show();
    QTimer::singleShot(50, this, [this] { pupitre.panneau.ensureWidgetVisible(panneau, 0, 0); });   // once it has its place
}

// What is not stored is not handed out.
void Impression::Permettre()
{
    bouton_imprimer->setEnabled(!pupitre.Changed() && !pupitre.emploi.Occupation && !pupitre.emploi.vue.nom.isEmpty());
}

MiseEnPage Impression::Mettre_En_Page()
{
    const Affichage& affichage = pupitre.affichage;
    const Vue& vue = pupitre.emploi.vue;
    const Disposition ecran
        = Disposer_Vue(contexte, affichage, pupitre.style, pupitre.emploi, vue, pupitre.fenetre.screen()->size(), 0, false);
    StylePapier papier = pupitre.style.Papier();
    papier.Bordure_Fond = contexte.reglages.Lire(Cles::WBordure);
    papier.Epaisseur_Trait = contexte.reglages.Lire(Cles::WPrinter);
    return {
        .seances = ecran.seances,
        .papier = papier,
        .bandeau = ecran.decor.bandeau.Picture(),
        .fond = Fond_Imprime(affichage, ecran.decor.fond),
        .Grille = ecran.decor.Grille,
        .Style_Grille = ecran.decor.Style_Grille,
        .Couleur_Grille_H = ecran.decor.Couleur_Grille_H,
        .Couleur_Grille_M = ecran.decor.Couleur_Grille_M,
        .Couleur_Conge = pupitre.grille.Couleur_Conge().rgb(),
        .Mode_Serre = affichage.Mode_Serre,
        .Heures_Renforcees = affichage.Heures_Renforcees,
        .Marques = pupitre.vues.Marques_Montrees(vue),
        .Dates_Visibles = affichage.Visibilite_Dates,
        .message = pupitre.titre.Message(),
        .departement = pupitre.choix.Filtre().departement,
    };
}

QString Impression::Tirer(const Tirage& tirage, const Entete& entete, const MiseEnPage& mise, const EmploiMontre& emploi)
{
    const Vue& vue = emploi.vue;
    // A student may bear the name of a teacher.
    const bool avec_charge = charges && vue.genre == Vue::Enseignant && !vue.Mode_Examen() && !contexte.utilisateur.Est_Etudiant();
    const auto charge = avec_charge ? charges(vue.nom, vue.tranche) : std::nullopt;
    if (panneau->En_Classeur())
        return tirage.Emettre(Exporter_Emploi_Excel(contexte, entete, emploi, mise, charge), vue.nom);
    try {
        return tirage.Emettre(Imprimer_Emploi(contexte, entete, emploi, mise, charge), vue.nom);
    } catch (const PasImprime&) {
        Montrer_Panneau();
        throw;
    }
}

bool Impression::En_Fichier() const
{
    return panneau->En_Fichier();
}

bool Impression::Avec_Mail() const
{
    return panneau->Avec_Mail() && pupitre.emploi.vue.genre == Vue::Enseignant;
}

void Impression::Imprimer()
{
    const EmploiMontre& emploi = pupitre.emploi;
    if (!emploi.vue.Chk_Dido)   // another station may have changed what has been shown for hours
        pupitre.Relire();
    if (!emploi.semaine.Lue)
        throw Erreur(Traduit("Cet emploi n'a pas pu être lu"));
    const bool proposees = !emploi.semaine.a_ecrire.empty();   // the plan's proposals wait without the edit lock
    if (proposees && Avec_Mail())
        throw Erreur(Traduit("Des propositions non enregistrées ne s'envoient pas : décochez « Plan d'Etudes » ou « avec eMail »."));
    const Sablier sablier;
    const Tirage tirage(contexte, emploi, panneau->En_Fichier(), proposees);
    MiseEnPage mise = Mettre_En_Page();
    mise.titre = pupitre.titre.Titre();
    const QString fichier = Tirer(tirage, Entete::Lire(contexte), mise, emploi);
    if (panneau->En_Classeur())
        QApplication::beep();
    else if (!fichier.isEmpty())
        tirage.Garder_Image(Capturer_Fenetre(pupitre), emploi.vue.nom, panneau->Avec_Bmp());
    if (fichier.isEmpty() || !Avec_Mail())
        return Afficher_Message(tirage.sortie.Annonce(fichier));
    Envoyer_Et_Dire(contexte.reglages, tirage.Courriel_Emploi(emploi.vue.nom, fichier));
}

// What keeps the pages of a series from being of use, "" for nothing.
QString Impression::Manques() const
{
    const Vue& vue = pupitre.emploi.vue;
    if (vue.Mode_Examen() || vue.Chk_Dido || vue.Montre_Propositions())
        return {};
    if (contexte.semestres.Lire(contexte.base, vue.tranche)->Seances().empty())
        return Traduit("Ce semestre n'a aucune séance.");
    return vue.genre == Vue::Enseignant && contexte.reglages.Lire(Cles::CVisible) ? manques(pupitre.choix.Noms()) : QString();
}

void Impression::Imprimer_Totalite()
{
    if (!Listes::Completes(contexte))
        return;
    if (pupitre.Changed())
        return Messages::Dire(&pupitre.fenetre, Traduit("Validez ou annulez d'abord les modifications de cet emploi."));
    const QString mot = QString::fromUtf8(mots_vues[pupitre.emploi.vue.genre]);
    const QString courrier = Avec_Mail() ? '\n' + Traduit("Chacun recevra le sien par courrier.") : QString();
    const QString manque = Manques();
    if (!Messages::Demander(&pupitre.fenetre,
            Traduit("Est-ce qu'il faut imprimer la Totalité des " + mot + " ?") + courrier + (manque.isEmpty() ? "" : "\n\n" + manque)))
        return;

    if (pupitre.emploi.Perime())
        emit pupitre.Raf_Memoire();
    EmploiMontre emploi = pupitre.emploi;
    const Tirage tirage(contexte, emploi, panneau->En_Fichier());
    const Entete entete = Entete::Lire(contexte);
    const MiseEnPage mise = Mettre_En_Page();
    const OptionsVue options = Options_Vue(contexte, pupitre.affichage);
    const bool mail = Avec_Mail(), bmp = panneau->Avec_Bmp();
    const bool classeurs = panneau->En_Classeur();
    std::shared_ptr<void> bureautique;
    CaptureEmploi capture(pupitre);
    const auto imprimer = [&](const QString& nom) {
        if (classeurs)
            bureautique = Classeur::Garder_Ouvert();
        emploi.vue.nom = nom;
        emploi.Afficher_Emploi(options);
        const QString fichier = Tirer(tirage, entete, mise, emploi);
        if (fichier.isEmpty() || classeurs)
            return;
        tirage.Garder_Image(capture.Capturer(emploi), nom, bmp);
        if (mail)
            Envoyer_Mail_Et_Attendre(contexte.reglages, tirage.Courriel_Emploi(nom, fichier));
    };
    const QString titre = Traduit("Impression des: " + mot);
    const Serie::Bilan bilan
        = Serie::Pour_Chacun(contexte, &pupitre.fenetre, titre, Semestre::Qui(emploi.vue.genre), pupitre.choix.Noms(), imprimer);
    Serie::Dire_Imprimes(&pupitre.fenetre, bilan, tirage.sortie.Mode_PDF() || classeurs ? tirage.Dossier() : QString());
}
