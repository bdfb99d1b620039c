#include "tools/import/Listes.h"

#include "common/school/Annuaire.h"

#include <QLocale>

namespace Import
{
QStringList ListeReference::Entrees(const Base& base) const
{
    if (table.isEmpty())
        return fixes;
    QStringList entrees{QString()};
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT %1 FROM %2 ORDER BY rowid").arg(Base::Nom(colonne), Base::Nom(table))))
        entrees << ligne.Texte(0);
    return entrees;
}

const std::vector<ListeReference>& Listes_Reference()
{
    static const QString demi = QLocale::system().decimalPoint() + '5';
    static const std::vector<ListeReference> listes{
        {.menu = "Classe", .nom = "Classe", .table = "Classe", .colonne = "Nom"},
        {.menu = "CatClasse", .nom = "Catégorie", .table = "CatClasse", .colonne = "Nom"},
        {.menu = "Département", .nom = "Département", .table = "Département", .colonne = "Ident"},
        {.menu = "Enseignant", .nom = "Enseignant", .table = "Enseignant", .colonne = "Nom"},
        {.menu = "Nature", .nom = "Nature", .fixes = statuts_enseignant},
        {.menu = "Type", .nom = "Type de séance", .table = "TypeSeance", .colonne = "NomCourt"},
        {.menu = "Grade", .nom = "Grade", .table = "Grade", .colonne = "Titre"},
        {.menu = "Civilité", .nom = "Civilité", .fixes = {"Mr", "Mme", "Melle"}},
        {.menu = "Période", .nom = "Période", .fixes = {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9"}},
        {.menu = "Nbr_Heure", .nom = "Heures", .fixes = {"0", "10" + demi, "21", "31" + demi, "42"}},
    };
    return listes;
}
}
