// Reads data/tables.txt.
#include "common/school/Etablissement.h"
#include "common/tables/Schema.h"

#include <QFile>
#include <QRegularExpression>

namespace
{
struct Modele
{
    std::vector<Schema::Table> gardees, de_travail;
};

Schema::Colonne_Modele Lire_Colonne(const QString& definition)
{
    const qsizetype egal = definition.indexOf('=');
    const QStringList mots = definition.left(egal).split(' ', Qt::SkipEmptyParts);
    return {
        .nom = mots.value(0),
        .type = mots.value(1),
        .obligatoire = mots.contains("NN"),
        .unique = mots.contains("U"),
        .defaut = egal < 0 ? QString() : definition.mid(egal + 1),
    };
}

// "Lundi, Mardi", or "01..12" with as many digits as its first number.
QStringList Valeurs_De(const QString& suite)
{
    const QStringList bornes = suite.split("..");
    if (bornes.size() != 2)
        return suite.split(", ");
    QStringList valeurs;
    for (int n = bornes[0].toInt(); n <= bornes[1].toInt(); ++n)
        valeurs << QString::number(n).rightJustified(bornes[0].size(), '0');
    return valeurs;
}

QStringList Derouler(const QString& ligne)
{
    static const QRegularExpression boucle(QStringLiteral(R"(^for (\w+) in ([^:]+): (.+))"));
    const QRegularExpressionMatch trouvee = boucle.match(ligne);
    if (!trouvee.hasMatch())
        return {ligne};
    QStringList lignes;
    for (const QString& valeur : Valeurs_De(trouvee.captured(2)))
        lignes << Derouler(trouvee.captured(3).replace('{' + trouvee.captured(1) + '}', valeur));
    return lignes;
}

Modele Lire_Modele()
{
    QFile fichier(QStringLiteral(":/tables.txt"));
    if (!fichier.open(QIODevice::ReadOnly))
        throw Erreur(fichier.errorString());
    Modele modele;
    Schema::Table* table = nullptr;
    bool dans_lignes = false;
    for (const QString& brute : QString::fromUtf8(fichier.readAll()).split('\n')) {
        const QString ligne = brute.trimmed().replace("{version}", version_suite.Texte().replace('.', ','));
        if (ligne.isEmpty() || ligne.startsWith('#') || ligne == "rows") {
            dans_lignes = ligne == "rows";
        } else if (dans_lignes) {
            table->lignes << Derouler(ligne);
        } else if (ligne.startsWith("table ")) {
            const QStringList mots = ligne.section(':', 0, 0).split(' ');
            table = &(mots.contains("work") ? modele.de_travail : modele.gardees).emplace_back();
            table->nom = mots.value(1);
            table->titre = ligne.section(": ", 1);
            table->de_langue = mots.contains("language");
            table->de_mise_a_jour = mots.contains("upgrade");
        } else if (ligne.startsWith("index ")) {
            const auto indexee = std::ranges::find(modele.gardees, ligne.mid(6).section('(', 0, 0), &Schema::Table::nom);
            indexee->index << ligne.section('(', 1).chopped(1);
        } else {
            table->colonnes.push_back(Lire_Colonne(ligne));
        }
    }
    return modele;
}

const Modele& Le_Modele()
{
    static const Modele modele = Lire_Modele();
    return modele;
}
}

const std::vector<Schema::Table>& Schema::Tables()
{
    return Le_Modele().gardees;
}

const Schema::Table& Schema::Trouver(const QString& nom)
{
    for (const std::vector<Table>* tables : {&Le_Modele().gardees, &Le_Modele().de_travail})
        for (const Table& table : *tables)
            if (table.nom.compare(nom, Qt::CaseInsensitive) == 0)
                return table;
    throw Erreur(QStringLiteral("Table inconnue : %1").arg(nom));
}
