#include "tools/studies/Cellules.h"

#include "common/run/Lettres.h"
#include "common/tables/TableLue.h"
#include "controls/forms/Collage.h"
#include "platform/Nombres.h"

namespace Etudes
{
namespace
{
const QString oui = QStringLiteral("Oui"), non = QStringLiteral("Non");
constexpr int cellules_copiees = Col::Nombre - Col::Type;

std::vector<FormeColonne> Declarer_Formes()
{
    using enum FormeColonne::Genre;
    // clang-format off
    std::vector<FormeColonne> formes = {
        // title           width  kind          length  words, whose names
        {"Numéro",          48,   Entier},
        {"Tranche",         56,   Entier},
        {"Catégorie",       96,   Texte,        20,     {},  Noms::Categorie},
        {"Type",            56,   Type_Seance},
        {"Module",         150,   Texte,        20,     {},  Noms::Matiere},
        {"Séances",         56,   Entier},
        {"Chaque semaine",  56,   Oui_Non,       0,     {non, oui}},
        {"Groupes",         56,   Oui_Non,       0,     {non, oui}},
        {"Communes",        56,   Oui_Non,       0,     {non, oui}},
        {"Heures",          56,   Reel},
        {"Début",           64,   Texte,        10},
        {"Durée",           56,   Entier},
        {"Jour",            80,   Texte,        15,     {"Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi", "Dimanche"}},
        {"Demi-journée",    72,   Texte,        10,     {"Matin", "A. midi"}},
        {"Salle",           96,   Texte,        20,     {},  Noms::Salle},
    };
    // clang-format on
    for (int n = 0; n < Col::Regime_Ex - Col::Enseignant0; ++n)
        formes.push_back({n == 0 ? "Enseignant" : "Enseignant " + QString::number(n), 130, Texte, 20, {}, Noms::Enseignant});
    formes.push_back({"Régime d'examen", 80, Texte, 10});
    return formes;
}

QString Nom_Type(int type, const TypesSeance& types)
{
    return types[type].nom.isEmpty() ? QString::number(type) : types[type].nom;
}

// The checks of the record editors, in their words.
QString Defaut_Champ(const QString& type, int longueur, const QString& texte)
{
    try {
        const QVariant valeur = Champs::Valeur({.nom = {}, .type = type, .taille = longueur, .defaut = {}}, texte);
        return type != "TEXT" && valeur.toDouble() < 0 ? Traduit("un nombre positif est attendu.") : QString();
    } catch (const ErreurChamp& erreur) {
        return erreur.raison;
    }
}

// As the window writes it, whatever digits and decimal sign it was typed with. What is no number stays, to be refused.
QString En_Nombre(const QString& type, const QString& texte)
{
    const Colonne colonne{.nom = {}, .type = type, .defaut = {}};
    try {
        return Nombres::Montrer(Champs::Texte(colonne, Champs::Valeur(colonne, texte)));
    } catch (const ErreurChamp&) {
        return texte;
    }
}
}

const FormeColonne& Forme_De(int colonne)
{
    static const std::vector<FormeColonne> formes = Declarer_Formes();
    return formes[size_t(colonne)];
}

QString Titre(int colonne)
{
    if (colonne > Col::Enseignant0 && colonne < Col::Regime_Ex)
        return Traduit("Enseignant %1").arg(colonne - Col::Enseignant0);
    return Traduit(Forme_De(colonne).titre);
}

QString Montrer(int colonne, const QString& texte, Langue langue)
{
    if (langue == Langue::Francais || !Forme_De(colonne).mots.contains(texte))
        return texte;
    return colonne == Col::PrefJ ? Traduire_Jour(texte, langue) : Traduit(texte);
}

QString Comprendre(int colonne, const QString& montre, Langue langue)
{
    const QString net = montre.trimmed();
    const QStringList designes   // by "jeu", too
        = Designes(net, Forme_De(colonne).mots, [&](const QString& mot) {
              return QStringList{mot, Montrer(colonne, mot, langue)};
          });
    if (designes.size() == 1)
        return designes.first();
    if (const std::optional<int> minutes = colonne == Col::Duree ? Duree_Tapee(net) : std::nullopt)
        return QString::number(*minutes);
    if (const std::optional<int> minutes = colonne == Col::Debut ? Minutes(net) : std::nullopt)
        return Texte_Minutes(*minutes);
    switch (Forme_De(colonne).genre) {
    case FormeColonne::Entier: return En_Nombre("SMALLINT", net);
    case FormeColonne::Reel: return En_Nombre("SINGLE", net);
    default: return net;
    }
}

Cellules En_Cellules(const LigneEtude& ligne, const TypesSeance& types)
{
    const auto mot = [](bool vrai) { return vrai ? oui : non; };
    Cellules cellules{QString::number(ligne.Ident), QString::number(ligne.Tranche), ligne.Categorie, Nom_Type(ligne.Type, types),
        ligne.Module, QString::number(ligne.NombreSS), mot(ligne.TSemaine), mot(ligne.Groupes), mot(ligne.Communs),
        ligne.Heures ? Nombres::Montrer(*ligne.Heures) : QString(), ligne.Debut, ligne.Duree, ligne.PrefJ, ligne.PrefDJ, ligne.Salle};
    cellules.reserve(Col::Nombre);
    for (const QString& enseignant : ligne.Enseignants)
        cellules << enseignant;
    return cellules << ligne.Regime_Ex;
}

QString Defaut(int colonne, const QString& texte, const TypesSeance& types)
{
    const FormeColonne& forme = Forme_De(colonne);
    if (texte.isEmpty())
        return colonne == Col::Categorie || colonne == Col::Type || colonne == Col::Module ? Traduit("ce champ est obligatoire.")
                                                                                           : QString();
    if (colonne == Col::Debut && !Minutes(texte))
        return Traduit("une heure est attendue, comme 08:30.");
    if (colonne == Col::PrefJ && !forme.mots.contains(texte))   // no place of the week would suit it
        return Traduit("choisissez un jour de la semaine.");
    switch (forme.genre) {
    case FormeColonne::Entier: return Defaut_Champ("SMALLINT", 0, texte);
    case FormeColonne::Reel: return Defaut_Champ("SINGLE", 0, texte);
    case FormeColonne::Oui_Non: return forme.mots.contains(texte) ? QString() : Traduit("choisissez Oui ou Non.");
    case FormeColonne::Type_Seance: return types.Numero(texte) > 0 ? QString() : Traduit("ce type de séance n'existe pas.");
    case FormeColonne::Texte: break;
    }
    return Defaut_Champ("TEXT", forme.longueur, texte);
}

LigneEtude En_Ligne(const Cellules& cellules, const LigneEtude& lue, const TypesSeance& types)
{
    const Cellules avant = En_Cellules(lue, types);
    LigneEtude ligne{
        .Ident = lue.Ident,
        .Tranche = cellules[Col::Tranche].toInt(),
        .Categorie = cellules[Col::Categorie],
        .Type = cellules[Col::Type] == avant[Col::Type] ? lue.Type : types.Numero(cellules[Col::Type]),
        .Module = cellules[Col::Module],
        .NombreSS = cellules[Col::NombreSS].toInt(),
        .TSemaine = cellules[Col::TSemaine] == oui,
        .Groupes = cellules[Col::Groupes] == oui,
        .Communs = cellules[Col::Communs] == oui,
        .Heures = lue.Heures,
        .Debut = cellules[Col::Debut],
        .Duree = cellules[Col::Duree],
        .PrefJ = cellules[Col::PrefJ],
        .PrefDJ = cellules[Col::PrefDJ],
        .Salle = cellules[Col::Salle],
        .Regime_Ex = cellules[Col::Regime_Ex],
    };
    if (const QString& heures = cellules[Col::Heures]; heures != avant[Col::Heures])
        ligne.Heures = heures.isEmpty() ? std::nullopt : std::optional(Nombres::Simple(Nombres::Valeur(heures)));
    std::copy_n(cellules.begin() + qsizetype(Col::Enseignant0), ligne.Enseignants.size(), ligne.Enseignants.begin());
    return ligne;
}

std::vector<Cellules> Lignes_Collees(const QString& texte, const QString& categorie, int periode)
{
    std::vector<Cellules> lignes;
    for (const QStringList& collee : Collage::Lire(texte, {})) {
        const QString ligne = collee.value(0);
        const bool copiee_ici = ligne.count('\t') == cellules_copiees;   // then a ";" belongs to its cell
        Cellules cellules
            = Cellules{"0", QString::number(periode), categorie} + (copiee_ici ? ligne : QString(ligne).replace(';', '\t')).split('\t');
        cellules.resize(Col::Nombre);
        lignes.push_back(cellules);
    }
    return lignes;
}

QString Ligne_Importation()
{
    QString ligne = QStringLiteral("Table=Dido_Etudes ");
    for (int colonne = 0; colonne < Col::Nombre; ++colonne)
        ligne += '^' + Forme_De(colonne).titre + '|';
    return ligne;
}
}
