#include "timetable/records/Propagation.h"

#include "common/sessions/Seine.h"

namespace
{
struct Lien
{
    Propagation::Genre genre;
    QString table;
    QStringList colonnes;
};

QStringList Classes_Affectees()
{
    QStringList colonnes{"Nom"};
    for (int n = 1; n <= 19; ++n)
        colonnes << QStringLiteral("Aff%1").arg(n);
    return colonnes;
}

// Which columns hold the names of a kind.
std::vector<Lien> Lister_Liens()
{
    using namespace Propagation;
    std::vector<Lien> liens;
    for (const char* seances : {"Emplois", "Ratrap", "Abscence"}) {
        liens.push_back({Enseignant, seances, ColonnesSeance::Enseignants()});
        liens.push_back({Matiere, seances, {"Matière", "XMatière", "YMatière", "MatièreB", "XMatièreB", "YMatièreB"}});
        liens.push_back({Salle, seances, ColonnesSeance::Salles()});
        liens.push_back({Classe, seances, {"Classe"}});
    }
    liens.insert(liens.end(),
        {
            {Enseignant, "EXAMEN", {"Enseignant1", "Enseignant2", "Enseignant3"}},
            {Matiere, "EXAMEN", {"Matière"}},
            {Salle, "EXAMEN", {"Salle"}},
            {Classe, "EXAMEN", {"Classe"}},
            {Enseignant, "Pl_Etude", {"Enseignant", "Enseignant1", "Enseignant2", "Enseignant3"}},
            {Matiere, "Pl_Etude", {"Module"}},
            {Salle, "Pl_Etude", {"Salle"}},
            {Categorie, "Pl_Etude", {"Catégorie"}},
            {Categorie, "Pl_Et_Prim", {"Catégorie"}},
            {Categorie, "Classe", {"Categorie"}},
            {Enseignant, "Affectations", Classes_Affectees()},
            {Classe, "Affectations", Classes_Affectees()},
            {Enseignant, "Specialités", {"Nom"}},
            {Classe, "Specialités", {"Nom"}},
        });
    return liens;
}

// Rows that end with the record: kind, table, column that names it.
const struct
{
    Propagation::Genre genre;
    const char* table;
    const char* colonne;
} dependants[] = {
    {Propagation::Classe, "Emplois", "Classe"},
    {Propagation::Classe, "EXAMEN", "Classe"},
    {Propagation::Classe, "Ratrap", "Classe"},
    {Propagation::Classe, "Abscence", "Classe"},
    {Propagation::Enseignant, "Affectations", "Nom"},
    {Propagation::Enseignant, "Specialités", "Nom"},
};

// One statement a table, whatever the number of rows.
void Remplacer(Base& base, const Lien& lien, const QString& ancien, const QString& nouveau)
{
    QStringList changements, conditions;
    QVariantList remplacements, noms;
    for (const Colonne& colonne : base.Colonnes(lien.table)) {
        if (!lien.colonnes.contains(colonne.nom))
            continue;
        const QString nom = Base::Nom(colonne.nom), egal = nom + "=? COLLATE BINARY";
        changements << QStringLiteral("%1=CASE WHEN %2 THEN ? ELSE %1 END").arg(nom, egal);
        remplacements << ancien << nouveau;
        conditions << egal;
        noms << ancien;
    }
    if (changements.isEmpty())
        return;
    const QString sql = QStringLiteral("UPDATE %1 SET %2 WHERE %3");
    base.Ecrire(sql.arg(Base::Nom(lien.table), changements.join(", "), conditions.join(" OR ")), remplacements + noms);
}
}

void Propagation::Propager_Nom(Base& base, Genre genre, const QString& ancien, const QString& nouveau)
{
    static const std::vector<Lien> liens = Lister_Liens();
    if (genre == Aucun || ancien.isEmpty() || ancien == nouveau)
        return;
    base.Transaction([&] {
        for (const Lien& lien : liens)
            if (lien.genre == genre)
                Remplacer(base, lien, ancien, nouveau);
    });
}

void Propagation::Supprimer_Cascade(Base& base, Genre genre, const QString& nom)
{
    if (genre != Classe && genre != Enseignant)
        return Propager_Nom(base, genre, nom, "");
    base.Transaction([&] {
        for (const auto& lien : dependants)
            if (lien.genre == genre && base.Table_Existe(lien.table))
                base.Ecrire(QStringLiteral("DELETE FROM %1 WHERE %2=?").arg(Base::Nom(lien.table), Base::Nom(lien.colonne)), {nom});
    });
}
