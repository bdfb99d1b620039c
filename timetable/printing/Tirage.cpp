#include "timetable/printing/Tirage.h"

#include "common/output/Filigrane.h"
#include "common/output/Modeles.h"
#include "common/output/NomsFichiers.h"
#include "common/output/Tirages.h"
#include "common/run/Cles.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QDateTime>
#include <QFileInfo>

namespace
{
constexpr const char* tables[] = {"Classe", "Enseignant", "Salle", "Matière"};   // by Vue::Genre

// Not the folders of the context: they follow whichever window chose a semester last.
QString Dossier_Vue(Contexte& contexte, const Vue& vue)
{
    const Dossiers dossiers = Dossiers::Creer_Chemin(contexte.Nom_Base, vue.tranche, vue.Mode_Rattrapage, contexte.reglages);
    switch (vue.genre) {
    case Vue::Classe: return dossiers.Chemin_Classes;
    case Vue::Enseignant: return dossiers.Chemin_Enseignants;
    case Vue::Salle: return dossiers.Chemin_Salles;
    case Vue::Matiere: break;
    }
    return QFileInfo(dossiers.Chemin_Classes).path() + "/Matieres";
}
}

Tirage::Tirage(Contexte& contexte, const EmploiMontre& emploi, bool en_fichier, bool brouillon)
    : sortie(contexte, en_fichier, contexte.reglages.Lire(Cles::Type_Fichier)), contexte(contexte),
      dossier(Dossier_Vue(contexte, emploi.vue))
{
    // A file replaces only an older print of the same: what is no weekly timetable has a folder for its week. That of a teacher is
    // mailed from there.
    const Vue& vue = emploi.vue;
    const bool datee = vue.Mode_Examen() || vue.Mode_Rattrapage;
    if (vue.Mode_Examen())
        dossier += QStringLiteral("/Examens%1").arg(vue.Semn) + vue.Dossier_Role();
    else if (datee)
        dossier += '/' + Nom_Dates(emploi.semaine.dates.front(), emploi.semaine.dates.back());
    if (brouillon || vue.Montre_Propositions())
        dossier += "/Propositions";
    else if (!datee && vue.genre == Vue::Enseignant && en_fichier)
        semestre = contexte.semestres.Lire(contexte.base, vue.tranche);
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Nom` FROM " + Base::Nom(QString::fromUtf8(tables[vue.genre]))))
        tous << ligne.Texte("Nom");
}

QString Tirage::Nom_Fichier(const QString& nom) const
{
    return Nom_Distinct(nom, tous);
}

QString Tirage::Emettre(const Page& page, const QString& nom) const
{
    const QString fichier = sortie.Emettre(page, dossier, Nom_Fichier(nom), Titre(nom));
    Noter(fichier, nom);
    return fichier;
}

void Tirage::Noter(const QString& fichier, const QString& nom) const
{
    if (semestre)
        Filigrane::Noter(fichier, Filigrane::De_L_Emploi(*semestre, nom));
}

QString Tirage::Emettre(const Classeur& classeur, const QString& nom) const
{
    const QString fichier = Modeles::Enregistrer(classeur, contexte, dossier, Nom_Fichier(nom));
    try {
        Noter(sortie.Emettre(classeur, dossier, Nom_Fichier(nom), Titre(nom)), nom);
    } catch (const Erreur& erreur) {
        throw Erreur(erreur.Texte() + '\n' + Traduit("Le classeur est enregistré dans %1").arg(Montrer_Chemin(dossier)));
    }
    return fichier;
}

QString Tirage::Titre(const QString& nom) const
{
    return Traduit("%1 : %2").arg(Traduit("Emploi du Temps"), nom);
}

void Tirage::Garder_Image(const QImage& image, const QString& nom, bool bmp) const
{
    Garder_Capture(image, dossier + "/Images", Nom_Fichier(nom), bmp);
}

Courriel Tirage::Courriel_Emploi(const QString& enseignant, const QString& fichier) const
{
    const QDateTime maintenant = QDateTime::currentDateTime();
    Courriel courriel = Courriel_Pour(contexte, enseignant, fichier);
    courriel.objet = Traduit("Emploi du Temps : %1 à %2").arg(maintenant.toString("dd/MM/yyyy"), maintenant.toString("hh:mm:ss"));
    courriel.html = Traduit("Voici Votre Nouvel Emploi du Temps");
    courriel.page = Fichiers::Trouver("Emploi_Ens.html");
    return courriel;
}
