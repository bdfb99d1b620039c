#include "tools/import/Commande.h"

#include "platform/Traduction.h"

#include <QRegularExpression>

namespace Import
{
namespace
{
struct Liste
{
    const char *mot, *table, *titre;   // as a caller names it, as the database does, and in French
};

const Liste listes[] = {
    {"Enseignants", "Enseignant", "Enseignants"},
    {"Classes", "Classe", "Classes"},
    {"Matières", "Matière", "Matières"},
    {"Salles", "Salle", "Salles"},
    {"Catclasse", "CatClasse", "Catégories"},
    {"Etudiants", "Etudiant", "Etudiants"},
    {"Dido_Etudes", "Pl_Etude", "Plan d'Etudes"},
    {"Dido_Primaire", "Pl_Et_Prim", "Plan Primaire"},
};

// A language or a skin, which every program of the suite takes.
bool Est_Mot_Commun(const QString& mot)
{
    const LigneCommande seul(mot);
    return seul.Langue() || seul.Skin().has_value();
}
}

Commande Commande::Lire(const LigneCommande& ligne)
{
    static const QRegularExpression avec_table("^Table=([^ ]+) (.*)$", QRegularExpression::DotMatchesEverythingOption);
    static const QRegularExpression alignement("^[<^>]");
    Commande commande;
    commande.libre = std::ranges::all_of(ligne.Texte().split(' ', Qt::SkipEmptyParts), Est_Mot_Commun);
    if (commande.libre)
        return commande;
    const QRegularExpressionMatch trouve = avec_table.match(ligne.Texte());
    commande.Table_Commande = trouve.captured(1);
    commande.titres = (trouve.hasMatch() ? trouve.captured(2) : ligne.Texte()).split('|', Qt::SkipEmptyParts);
    commande.titres.replaceInStrings(alignement, {});
    return commande;
}

QStringList Tables_Offertes(const Base& base)
{
    QStringList tables = base.Tables();
    tables.removeIf([](const QString& table) { return Base::Egaux(table, "Privileges"); });
    return tables;
}

QString Table_Du_Mot(const Base& base, const QString& mot)
{
    const auto* liste = std::ranges::find(listes, mot, &Liste::mot);
    const QString nom = liste == std::end(listes) ? mot : QString(liste->table);
    for (const QString& table : Tables_Offertes(base))
        if (table.compare(nom, Qt::CaseInsensitive) == 0)
            return table;
    return {};
}

QString Titre_De(const QString& table)
{
    const auto* liste = std::ranges::find_if(listes, [&](const Liste& sienne) { return Base::Egaux(table, sienne.table); });
    return liste == std::end(listes) ? table : Traduit(liste->titre);
}
}
