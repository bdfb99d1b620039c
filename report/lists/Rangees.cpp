#include "report/lists/Rangees.h"

#include "common/school/Alphabet.h"
#include "common/tables/Schema.h"
#include "platform/Erreur.h"
#include "platform/Nombres.h"

#include <numeric>

namespace Rapports
{
namespace
{
using Lecteur = QVariant (*)(const Ligne& ligne, int colonne);

// Reads a column by its type. Nobody gets a password.
Lecteur Lecteur_De(const Schema::Colonne_Modele& colonne)
{
    constexpr Lecteur entier = [](const Ligne& ligne, int c) { return QVariant(ligne.Entier(c)); };
    static const QHash<QString, Lecteur> lecteurs{
        {"COUNTER", entier},
        {"SMALLINT", entier},
        {"INT", entier},
        {"SINGLE", [](const Ligne& ligne, int c) { return QVariant(Nombres::Simple(ligne.Reel(c))); }},
        {"BIT", [](const Ligne& ligne, int c) { return QVariant(ligne.Vrai(c)); }},
        {"DATE", [](const Ligne& ligne, int c) { return ligne.Date(c).isValid() ? QVariant(ligne.Date(c)) : QVariant(); }},
    };
    if (Base::Egaux(colonne.nom, "motpasse"))
        return [](const Ligne&, int) { return QVariant(); };
    if (colonne.type.startsWith("TEXT"))
        return [](const Ligne& ligne, int c) { return QVariant(ligne.Texte(c)); };
    return lecteurs.value(colonne.type, [](const Ligne& ligne, int c) { return ligne.Valeur(c); });
}

// Where a value stands among those of its column: nulls, then numbers, dates and texts.
using Place = std::pair<int, double>;

std::vector<Place> Places(const std::vector<QVariantList>& lignes, int colonne)
{
    QHash<QString, int> rangs;   // few texts differ, and comparing them is what costs
    for (const QVariantList& ligne : lignes)
        if (ligne[colonne].typeId() == QMetaType::QString)
            rangs.insert(ligne[colonne].toString(), 0);
    QStringList textes = rangs.keys();
    Trier_Noms(textes);
    for (int i = 1; i < textes.size(); ++i)
        rangs[textes[i]] = Base::Egaux(textes[i - 1], textes[i]) ? rangs[textes[i - 1]] : i;

    std::vector<Place> places;
    places.reserve(lignes.size());
    for (const QVariantList& ligne : lignes) {
        const QVariant& valeur = ligne[colonne];
        places.push_back(!valeur.isValid()              ? Place{0, 0}
                : valeur.typeId() == QMetaType::QString ? Place{3, rangs.value(valeur.toString())}
                : valeur.typeId() == QMetaType::QDate   ? Place{2, double(valeur.toDate().toJulianDay())}
                                                        : Place{1, valeur.toDouble()});
    }
    return places;
}
}

Condition& Condition::Et(const QString& terme, const QVariantList& valeurs)
{
    termes << '(' + terme + ')';
    liees << valeurs;
    return *this;
}

Condition& Condition::Des_Etudiants_De(const QString& classe)
{
    return Et("`Classe`=? OR `Ident` IN (SELECT `CIN_Passeport` FROM `Etudiant` WHERE `Classe`=?)", {classe, classe});
}

// What a record lacks is stored as NULL or as "".
Condition& Condition::Egale(const QString& colonne, const QVariant& valeur)
{
    const bool absente = valeur.typeId() == QMetaType::QString && valeur.toString().isEmpty();
    return absente ? Et("coalesce(" + Base::Nom(colonne) + ", '')=''") : Et(Base::Nom(colonne) + "=?", {valeur});
}

Condition& Condition::Egale(const QString& colonne, const std::optional<QString>& valeur)
{
    return valeur ? Egale(colonne, *valeur) : *this;
}

Condition& Condition::Choisie(const QString& colonne, const QString& valeur)
{
    return valeur.isEmpty() ? *this : Egale(colonne, valeur);
}

Condition& Condition::Choisie(const QString& colonne, int valeur)
{
    return valeur == 0 ? *this : Egale(colonne, QVariant(valeur));
}

Condition& Condition::Parmi(const QStringList& colonnes, const QString& valeur)
{
    QStringList egalites;
    for (const QString& colonne : colonnes)
        egalites << Base::Nom(colonne) + "=?";
    return Et(egalites.join(" OR "), QVariantList(colonnes.size(), valeur));
}

Condition& Condition::De_Classes(const QString& colonne, const std::optional<QString>& valeur)
{
    if (!valeur)
        return *this;
    const Condition classes = Condition().Egale(colonne, *valeur);
    return Et("`Classe` IN (SELECT `Nom` FROM `Classe` WHERE " + classes.termes[0] + ')', classes.liees);
}

Lignes Condition::Lire(const Base& base, const QString& colonnes, const QString& table) const
{
    const QString source = " FROM " + Base::Nom(table), filtre = " WHERE " + termes.join(" AND ");
    // So the database sorts numbers, not whole rows.
    const QString choisies = termes.isEmpty() ? QString() : " WHERE rowid IN (SELECT rowid" + source + filtre + ')';
    return base.Lire("SELECT " + colonnes + source + choisies + " ORDER BY rowid", liees);
}

Rangees Rangees::Vides(const QString& table)
{
    Rangees rangees;
    for (const Schema::Colonne_Modele& colonne : Schema::Trouver(table).colonnes)
        rangees.colonnes << colonne.nom;
    return rangees;
}

// Layouts count on the places of the columns: those that a school has added come last.
Rangees Rangees::Lire(const Base& base, const QString& table, const Condition& condition, const QStringList& ordre)
{
    const Lignes lues = condition.Lire(base, "*", table);
    Rangees rangees = Vides(table);
    std::vector<std::pair<int, Lecteur>> sources;
    for (const Schema::Colonne_Modele& colonne : Schema::Trouver(table).colonnes)
        sources.emplace_back(lues.Position(colonne.nom), Lecteur_De(colonne));
    for (const QString& nom : lues.Colonnes())
        if (rangees.Colonne(nom) < 0) {
            rangees.colonnes << nom;
            sources.emplace_back(lues.Position(nom), Lecteur_De({nom, {}}));
        }

    rangees.lignes.reserve(size_t(lues.Nombre()));
    for (const Ligne& lue : lues) {
        QVariantList& ligne = rangees.lignes.emplace_back();
        ligne.reserve(qsizetype(sources.size()));
        for (const auto& [position, lire] : sources)
            ligne << (lue.Nulle(position) ? QVariant() : lire(lue, position));
    }
    if (!ordre.isEmpty())
        rangees.Trier(ordre);
    return rangees;
}

int Rangees::Colonne(const QString& nom) const
{
    const auto colonne = std::ranges::find_if(colonnes, [&](const QString& autre) { return Base::Egaux(autre, nom); });
    return colonne == colonnes.end() ? -1 : int(colonne - colonnes.begin());
}

int Rangees::Colonne_Exigee(const QString& nom) const
{
    const int colonne = Colonne(nom);
    if (colonne < 0)
        throw Erreur("Colonne inconnue : " + nom);
    return colonne;
}

const QVariant& Rangees::Valeur(size_t ligne, const QString& colonne) const
{
    return lignes.at(ligne)[Colonne_Exigee(colonne)];
}

QStringList Rangees::Textes(const QString& colonne) const
{
    const int position = Colonne_Exigee(colonne);
    QStringList textes;
    for (const QVariantList& ligne : lignes)
        textes << ligne[position].toString();
    return textes;
}

void Rangees::Ajouter(QVariantList ligne)
{
    ligne.resize(colonnes.size());
    lignes.push_back(std::move(ligne));
}

void Rangees::Distinguer()
{
    QSet<QString> vues;
    std::vector<QVariantList> distinctes;
    for (QVariantList& ligne : lignes) {
        QString cle;
        for (const QVariant& valeur : std::as_const(ligne))
            cle.append(valeur.toString()).append(QChar::Null);
        const qsizetype avant = vues.size();
        vues.insert(Base::Plier(cle));
        if (vues.size() > avant)
            distinctes.push_back(std::move(ligne));
    }
    lignes = std::move(distinctes);
}

void Rangees::Garder(const QString& colonne, const QSet<QString>& noms)
{
    const int position = Colonne_Exigee(colonne);
    std::erase_if(lignes, [&](const QVariantList& ligne) { return !noms.contains(Base::Plier(ligne[position].toString())); });
}

void Rangees::Trier(const QStringList& par)
{
    std::vector<std::vector<Place>> cles;
    for (const QString& nom : par)
        cles.push_back(Places(lignes, Colonne_Exigee(nom)));
    std::vector<size_t> ordre(lignes.size());
    std::iota(ordre.begin(), ordre.end(), 0);
    std::ranges::stable_sort(ordre, [&](size_t a, size_t b) {
        for (const std::vector<Place>& places : cles)
            if (places[a] != places[b])
                return places[a] < places[b];
        return false;
    });
    std::vector<QVariantList> triees;
    triees.reserve(lignes.size());
    for (const size_t rang : ordre)
        triees.push_back(std::move(lignes[rang]));
    lignes = std::move(triees);
}

void Trier_Noms(QStringList& noms)
{
    static const QCollator ordre = Dictionnaire();
    std::stable_sort(noms.begin(), noms.end(), [](const QString& a, const QString& b) { return ordre.compare(a, b) < 0; });
}

QStringList Noms_Distincts(const QStringList& noms)
{
    QSet<QString> vus{QString()};
    QStringList distincts;
    for (const QString& nom : noms)
        if (const QString plie = Base::Plier(nom); !vus.contains(plie)) {
            vus.insert(plie);
            distincts << nom;
        }
    Trier_Noms(distincts);
    return distincts;
}

QSet<QString> Noms_Plies(const QStringList& noms)
{
    QSet<QString> plies;
    for (const QString& nom : noms)
        plies.insert(Base::Plier(nom));
    return plies;
}
}
