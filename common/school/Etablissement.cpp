#include "common/school/Etablissement.h"

#include "common/run/Cles.h"
#include "platform/Nombres.h"

namespace
{
// A new file tells what belongs into these columns. On paper it would pass for the school's name.
QString Sans_Premier_Texte(const QString& colonne, const QString& texte)
{
    static const QHash<QString, QString> premiers{
        {"Université", "Université"}, {"Nom", "Etablissement"}, {"Université_Arabe", "الجامعة"}, {"Nom_Arabe", "المؤسسة"}};
    return texte.trimmed() == premiers.value(colonne) ? QString() : texte;
}
}

Etablissement Etablissement::Lire(Base& base, const Reglages& reglages)
{
    constexpr int mois_avant_rentree = 7;   // from August on, the year that begins is meant
    Etablissement e;
    e.Annee_Scolaire = QDate::currentDate().addMonths(-mois_avant_rentree).year();
    e.Duree_Seance = reglages.Lire(Cles::Seance_Typique);
    e.Debut_Apres_Midi = reglages.Lire(Cles::Seance_AM).toLower();
    e.Premier_Jour = reglages.Lire(Cles::FirstDay);

    const Lignes lignes = base.Lire(QStringLiteral("SELECT * FROM `Etablissement` ORDER BY rowid LIMIT 1"));
    if (lignes.Vide())
        return e;
    const Ligne ligne = lignes[0];
    e.Universite = Sans_Premier_Texte("Université", ligne.Texte("Université"));
    e.Nom = Sans_Premier_Texte("Nom", ligne.Texte("Nom"));
    if (!ligne.Nulle("Année"))
        e.Annee_Scolaire = ligne.Entier("Année");

    // An older file lacks some of these columns.
    const auto tient = [&](const QString& colonne) { return lignes.Contient(colonne) && !ligne.Nulle(colonne); };
    const auto entier = [&](const QString& colonne, int sinon) { return tient(colonne) ? ligne.Entier(colonne) : sinon; };
    const auto texte = [&](const QString& colonne, const QString& sinon = {}) { return tient(colonne) ? ligne.Texte(colonne) : sinon; };
    const Version premiere;
    e.version_base = {entier("Major", premiere.Major), entier("Minor", premiere.Minor), entier("version", premiere.version)};
    if (const int duree = entier("Durée", 0); duree > 0)
        e.Duree_Seance = duree;
    e.Type_Etablissement = entier("Type_Etab", e.Type_Etablissement);
    e.Debut_Apres_Midi = texte("SAM", e.Debut_Apres_Midi);
    e.Universite_Ar = Sans_Premier_Texte("Université_Arabe", texte("Université_Arabe"));
    e.Nom_Ar = Sans_Premier_Texte("Nom_Arabe", texte("Nom_Arabe"));
    if (tient("FirstDay")) {
        e.Premier_Jour = ligne.Entier("FirstDay");
    } else if (lignes.Contient("FirstDay")) {   // that of this machine holds for the file from now on
        try {
            base.Ecrire("UPDATE `Etablissement` SET `FirstDay`=?", {e.Premier_Jour});
        } catch (const Erreur&) {   // a file that cannot be written keeps none, and can be read all the same
        }
    }
    // Everything is reckoned from these: an absurd number in the file must not run away with it.
    e.Duree_Seance = std::clamp(e.Duree_Seance, 1, 24 * 60);
    e.Premier_Jour = std::clamp(e.Premier_Jour, 0, 7);
    e.Annee_Scolaire = std::clamp(e.Annee_Scolaire, 1, 9998);
    return e;
}
