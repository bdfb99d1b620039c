#include "common/tables/Schema.h"

#include <QFile>

namespace
{
Schema::Colonne_Modele Lire_Colonne(const QString& ligne)
{
    const QString definition = ligne.trimmed();
    const qsizetype egal = definition.indexOf('=');
    const QStringList mots = definition.left(egal).split(' ', Qt::SkipEmptyParts);
    Schema::Colonne_Modele colonne;
    colonne.nom = mots.value(0);
    colonne.type = mots.value(1);
    colonne.obligatoire = mots.contains("NN");
    colonne.unique = mots.contains("U");
    colonne.defaut = egal < 0 ? QString() : definition.mid(egal + 1);
    return colonne;
}

std::vector<Schema::Table> Lire_Modele()
{
    QFile fichier(QStringLiteral(":/tables.txt"));
    if (!fichier.open(QIODevice::ReadOnly))
        throw Erreur(fichier.errorString());
    std::vector<Schema::Table> tables;
    bool dans_lignes = false;
    for (const QString& ligne : QString::fromUtf8(fichier.readAll()).split('\n')) {
        if (dans_lignes && !ligne.isEmpty()) {
            tables.back().lignes += '\n' + ligne;
            continue;
        }
        dans_lignes = false;
        if (ligne.isEmpty() || ligne.startsWith('#'))
            continue;
        if (ligne.startsWith("table ")) {
            const QStringList mots = ligne.split(' ');
            Schema::Table table;
            table.nom = mots.value(1);
            table.de_langue = mots.contains("language");
            table.de_mise_a_jour = mots.contains("upgrade");
            table.de_programme = mots.contains("program");
            tables.push_back(table);
        } else if (ligne.startsWith("rows ")) {
            tables.back().lignes = ligne.mid(5);
            dans_lignes = true;
        } else if (ligne.startsWith("index ")) {
            const QString nom = ligne.mid(6).section('(', 0, 0);
            const auto table = std::find_if(tables.begin(), tables.end(), [&](const Schema::Table& t) { return t.nom == nom; });
            table->index << ligne.section('(', 1).chopped(1);
        } else {
            tables.back().colonnes.push_back(Lire_Colonne(ligne));
        }
    }
    return tables;
}

QString Definir(const Schema::Colonne_Modele& colonne)
{
    const QString nom = Base::Nom(colonne.nom);
    if (colonne.type == "COUNTER")
        return nom + " INTEGER PRIMARY KEY";
    QString sql = nom + ' ' + colonne.type;
    if (colonne.type.startsWith("TEXT"))
        sql += QStringLiteral(" COLLATE NOCASE CHECK(length(%1) <= %2)").arg(nom, colonne.type.section('(', 1).chopped(1));
    else if (colonne.type == "DATE")
        sql += QStringLiteral(" CHECK(%1 GLOB '[0-9][0-9][0-9][0-9]-[0-9][0-9]-[0-9][0-9]')").arg(nom);
    else
        sql += QStringLiteral(" CHECK(typeof(%1) <> 'text')").arg(nom);
    if (colonne.obligatoire)
        sql += " NOT NULL";
    if (colonne.unique)
        sql += " UNIQUE";
    if (!colonne.defaut.isEmpty())
        sql += " DEFAULT " + colonne.defaut;
    return sql;
}

void Creer(const QString& chemin, bool de_langue)
{
    Base base = Base::Creer(chemin);
    base.Transaction([&] {
        for (const Schema::Table& table : Schema::Tables()) {
            if (table.de_langue != de_langue || table.de_programme)
                continue;
            Schema::Creer_Table(base, table);
            Schema::Creer_Index(base, table);
            Schema::Remplir(base, table);
        }
    });
}
}

const std::vector<Schema::Table>& Schema::Tables()
{
    static const std::vector<Table> tables = Lire_Modele();
    return tables;
}

const Schema::Table& Schema::Trouver(const QString& nom)
{
    for (const Table& table : Tables())
        if (table.nom.compare(nom, Qt::CaseInsensitive) == 0)
            return table;
    throw Erreur(QStringLiteral("Table inconnue : %1").arg(nom));
}

QString Schema::Definition(const Table& table)
{
    QStringList colonnes;
    for (const Colonne_Modele& colonne : table.colonnes)
        colonnes << Definir(colonne);
    return colonnes.join(", ");
}

void Schema::Creer_Table(Base& base, const Table& table, const QString& nom)
{
    base.Ecrire(QStringLiteral("CREATE TABLE %1 (%2)").arg(Base::Nom(nom.isEmpty() ? table.nom : nom), Definition(table)));
}

void Schema::Creer_Index(Base& base, const Table& table)
{
    for (const QString& index : table.index) {
        QStringList colonnes;
        for (const QString& colonne : index.split(", "))
            colonnes << Base::Nom(colonne);
        base.Ecrire(QStringLiteral("CREATE INDEX IF NOT EXISTS %1 ON %2 (%3)")
                        .arg(Base::Nom("ix_" + table.nom + '_' + index.section(',', 0, 0)), Base::Nom(table.nom), colonnes.join(", ")));
    }
}

void Schema::Remplir(Base& base, const Table& table, const QString& verbe)
{
    if (!table.lignes.isEmpty())
        base.Ecrire(QStringLiteral("%1 INTO %2 %3").arg(verbe, Base::Nom(table.nom), table.lignes));
}

void Schema::Creer_Emplois(const QString& chemin)
{
    Creer(chemin, false);
}

void Schema::Creer_Langue(const QString& chemin)
{
    Creer(chemin, true);
}
