#include "common/school/Etablissement.h"

#include "platform/Nombres.h"

namespace
{
constexpr int mois_avant_rentree = 7;   // from August on, the year that begins is meant

// The first day of this machine holds for the file from now on. A file that cannot be written keeps none, and can be read all the same.
void Noter_Premier_Jour(Base& base, int jour)
{
    try {
        base.Ecrire(QStringLiteral("UPDATE `Etablissement` SET `FirstDay`=?"), {jour});
    } catch (const Erreur&) {
    }
}
}

Etablissement Etablissement::Lire(Base& base, const Reglages& reglages)
{
    Etablissement e;
    e.Annee_Scolaire = QDate::currentDate().addMonths(-mois_avant_rentree).year();
    e.Duree_Seance = reglages.Lire(Cles::Seance_Typique);
    e.Debut_Apres_Midi = reglages.Lire(Cles::Seance_AM).toLower();
    e.Premier_Jour = reglages.Lire(Cles::FirstDay);

    const Lignes lignes = base.Lire(QStringLiteral("SELECT * FROM `Etablissement` ORDER BY rowid LIMIT 1"));
    if (lignes.Vide())
        return e;
    const Ligne ligne = lignes[0];
    e.Universite = ligne.Texte(QStringLiteral("Université"));
    e.Nom = ligne.Texte(QStringLiteral("Nom"));
    if (!ligne.Nulle(QStringLiteral("Année")))
        e.Annee_Scolaire = ligne.Entier(QStringLiteral("Année"));

    // An older file lacks some of these columns.
    const auto tient = [&](const QString& colonne) { return lignes.Contient(colonne) && !ligne.Nulle(colonne); };
    const auto prendre = [&](const QString& colonne, int& valeur) {
        if (tient(colonne))
            valeur = ligne.Entier(colonne);
    };
    prendre(QStringLiteral("Major"), e.version_base.Major);
    prendre(QStringLiteral("Minor"), e.version_base.Minor);
    prendre(QStringLiteral("version"), e.version_base.version);
    if (tient(QStringLiteral("Durée")) && ligne.Entier(QStringLiteral("Durée")) > 0)
        e.Duree_Seance = ligne.Entier(QStringLiteral("Durée"));
    prendre(QStringLiteral("Type_Etab"), e.Type_Etablissement);
    if (tient(QStringLiteral("SAM")))
        e.Debut_Apres_Midi = ligne.Texte(QStringLiteral("SAM"));
    if (tient(QStringLiteral("Université_Arabe")))
        e.Universite_Ar = ligne.Texte(QStringLiteral("Université_Arabe"));
    if (tient(QStringLiteral("Nom_Arabe")))
        e.Nom_Ar = ligne.Texte(QStringLiteral("Nom_Arabe"));
    if (tient(QStringLiteral("FirstDay")))
        e.Premier_Jour = ligne.Entier(QStringLiteral("FirstDay"));
    else if (lignes.Contient(QStringLiteral("FirstDay")))
        Noter_Premier_Jour(base, e.Premier_Jour);
    return e;
}
