#include "tools/import/Commande.h"

#include <QRegularExpression>

namespace Import
{
namespace
{
// As a caller names the table.
const QHash<QString, QString> tables_des_mots{
    {"Enseignants", "Enseignant"},
    {"Classes", "Classe"},
    {"Matières", "Matière"},
    {"Salles", "Salle"},
    {"Etudiants", "Etudiant"},
    {"Dido_Etudes", "Pl_Etude"},
    {"Dido_Primaire", "Pl_Et_Prim"},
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
    const QString nom = tables_des_mots.value(mot, mot);
    for (const QString& table : Tables_Offertes(base))
        if (table.compare(nom, Qt::CaseInsensitive) == 0)
            return table;
    return {};
}
}
