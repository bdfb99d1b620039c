#include "tools/leave/PlanConges.h"

#include "platform/Traduction.h"

namespace Conges
{
namespace
{
constexpr int annee_bissextile = 2000;

QString Nom_Du(const std::map<Jour, QString>& noms, const Jour& jour)
{
    const auto trouve = noms.find(jour);
    return trouve == noms.end() ? QString() : trouve->second;
}
}

std::optional<Jour> Jour::De_Texte(const QString& texte)
{
    const Jour lu{.mois = texte.section('/', 1, 1).toInt(), .jour = texte.section('/', 0, 0).toInt()};
    return QDate::isValid(annee_bissextile, lu.mois, lu.jour) ? std::optional(lu) : std::nullopt;
}

QString Jour::Texte() const
{
    return QString::asprintf("%02d/%02d", jour, mois);
}

PlanConges::PlanConges(Base& base, const QDate& aujourdhui) : base(base), aujourdhui(Jour::De(aujourdhui))
{
    Charger_Conges();
}

QString PlanConges::Lire_Rentree() const
{
    const Lignes lignes = base.Lire("SELECT `Jour` FROM `Rentree` ORDER BY rowid");
    return lignes.Vide() ? QString() : lignes[0].Texte("Jour");
}

PlanConges::Noms PlanConges::Lire_Noms() const
{
    Noms noms;
    for (const Ligne& ligne : base.Lire("SELECT `Jour`, `Nom` FROM `Conges` WHERE `Nom` <> ''"))
        if (const std::optional<Jour> jour = Jour::De_Texte(ligne.Texte("Jour")))
            noms[*jour] = ligne.Texte("Nom");
    return noms;
}

void PlanConges::Charger_Conges()
{
    const Noms noms = Lire_Noms();
    texte_rentree = Lire_Rentree();
    Conges_Texte = Conges_Texte_Lu = noms;
    Date_Rentree = rentree_lue = Jour::De_Texte(texte_rentree).value_or(aujourdhui);
}

QString PlanConges::Texte(const Jour& jour) const
{
    return Nom_Du(Conges_Texte, jour);
}

PlanConges::Noms PlanConges::Changements() const
{
    Noms changes = Conges_Texte;
    std::erase_if(changes, [this](const auto& nom) { return nom.second == Nom_Du(Conges_Texte_Lu, nom.first); });
    return changes;
}

bool PlanConges::Modifie() const
{
    return Date_Rentree != rentree_lue || !Changements().empty();
}

QStringList PlanConges::Sauver_Dido()
{
    const Noms changes = Changements();
    const bool deplacee = Date_Rentree != rentree_lue;
    QStringList depasses;
    Noms stockes;
    QString rentree;
    base.Transaction([&] {
        stockes = Lire_Noms();
        rentree = Lire_Rentree();
        if (deplacee && rentree != texte_rentree && rentree != Date_Rentree.Texte())
            depasses << rentree;
        for (const auto& [jour, nom] : changes)
            if (const QString stocke = Nom_Du(stockes, jour); stocke != nom && stocke != Nom_Du(Conges_Texte_Lu, jour))
                depasses << jour.Texte();
        if (!depasses.isEmpty())
            return;
        if (deplacee || !Jour::De_Texte(rentree)) {
            rentree = Date_Rentree.Texte();
            if (base.Ecrire("UPDATE `Rentree` SET `Jour` = ?", {rentree}) == 0)
                base.Ecrire("INSERT INTO `Rentree` (`Jour`) VALUES (?)", {rentree});
        }
        for (const auto& [jour, nom] : changes) {
            const QVariantList valeurs{nom.isNull() ? QStringLiteral("") : nom, jour.Texte()};
            if (base.Ecrire("UPDATE `Conges` SET `Nom` = ? WHERE `Jour` = ?", valeurs) == 0)
                base.Ecrire("INSERT INTO `Conges` (`Nom`, `Jour`) VALUES (?, ?)", valeurs);
            stockes[jour] = nom;
        }
    });

    // What the other stations stored meanwhile is shown from now on, under the changes that still wait.
    Conges_Texte = Conges_Texte_Lu = stockes;
    for (const auto& [jour, nom] : changes)
        Conges_Texte[jour] = nom;
    texte_rentree = rentree;
    rentree_lue = Jour::De_Texte(rentree).value_or(rentree_lue);
    if (!deplacee)
        Date_Rentree = rentree_lue;
    return depasses;
}

QString Montrer_Conge(const QString& nom)
{
    return nom == QString::fromUtf8(non_precise) ? Traduit("Congé non précisé") : nom;
}

std::vector<TypeConge> Charger_Types(const Base& base)
{
    std::vector<TypeConge> types;
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Ferie` FROM `TConges` WHERE `Nom` <> '' ORDER BY `Nom`"))
        types.push_back({.Nom = ligne.Texte("Nom"), .Ferie = ligne.Vrai("Ferie")});
    return types;
}

void Ajouter_Type(Base& base, const TypeConge& type)
{
    base.Transaction([&] {
        if (base.Lire("SELECT 1 FROM `TConges` WHERE `Nom` = ?", {type.Nom}).Vide())
            base.Ecrire("INSERT INTO `TConges` (`Nom`, `Ferie`) VALUES (?, ?)", {type.Nom, type.Ferie});
    });
}
}
