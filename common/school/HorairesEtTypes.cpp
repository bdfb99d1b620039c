#include "common/school/HorairesEtTypes.h"

#include "common/sessions/Temps.h"

namespace
{
QString Code(int jour, size_t ligne)
{
    return Position{jour, int(ligne) + 1}.Code();
}

// The places of a row in all days, and the start that its sessions had.
const QString de_la_rangee = QStringLiteral("`Emplois` WHERE `Tranche`=? AND `Debut`=? AND `Seance` IN (?, ?, ?, ?, ?, ?, ?)");

QVariantList Valeurs(int tranche, const Decalage& decalage)
{
    QVariantList valeurs{tranche, Texte_Minutes(decalage.avant.debut)};
    for (int jour = 1; jour <= 7; ++jour)
        valeurs << Position{jour, decalage.rangee}.Code();
    return valeurs;
}
}

void Seances::Lire_Horaires(const Base& base, int jour, std::vector<Horaire>& horaires)
{
    QHash<QString, Horaire> lus;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT `Seance`, `Horaire1`, `Horaire2` FROM `Seances`")))
        lus[ligne.Texte(0)] = {ligne.Texte(1), ligne.Texte(2)};
    for (size_t l = 0; l < horaires.size(); ++l)
        horaires[l] = lus.value(Code(jour, l), horaires[l]);
}

void Seances::Enregistrer_Horaires(Base& base, int jour, const std::vector<Horaire>& horaires)
{
    base.Transaction([&] {
        for (size_t l = 0; l < horaires.size(); ++l) {
            const QVariantList valeurs{horaires[l].debut, horaires[l].fin, Code(jour, l)};
            if (base.Ecrire(QStringLiteral("UPDATE `Seances` SET `Horaire1`=?, `Horaire2`=? WHERE `Seance`=?"), valeurs) == 0)
                base.Ecrire(QStringLiteral("INSERT INTO `Seances` (`Horaire1`, `Horaire2`, `Seance`) VALUES (?, ?, ?)"), valeurs);
        }
    });
}

int Seances::Horaire_Du_Semestre(int tranche)
{
    return tranche >= 1 && tranche <= 6 ? tranche : 1;
}

std::vector<Decalage> Seances::Comparer(const std::vector<Horaire>& avant, const std::vector<Horaire>& apres)
{
    const auto lire = [](const Horaire& horaire) {
        const auto debut = Minutes(horaire.debut), fin = Minutes(horaire.fin);
        return debut && fin && *fin > *debut ? std::optional(Creneau::Entre(*debut, *fin)) : std::nullopt;
    };
    std::vector<Decalage> decalages;
    for (size_t l = 0; l < std::min(avant.size(), apres.size()); ++l) {
        const auto ancien = lire(avant[l]), nouveau = lire(apres[l]);
        if (ancien && nouveau && ancien != nouveau)
            decalages.push_back({int(l) + 1, *ancien, *nouveau});
    }
    return decalages;
}

int Seances::Compter_Decalees(const Base& base, int tranche, const std::vector<Decalage>& decalages)
{
    int nombre = 0;
    for (const Decalage& decalage : decalages)
        nombre += base.Lire("SELECT count(*) FROM " + de_la_rangee, Valeurs(tranche, decalage))[0].Entier(0);
    return nombre;
}

void Seances::Decaler(Base& base, int tranche, const std::vector<Decalage>& decalages)
{
    for (const Decalage& decalage : decalages)
        base.Ecrire(
            "UPDATE " + QString(de_la_rangee).replace("WHERE", "SET `Debut`=?, `Durée`=CASE `Durée` WHEN ? THEN ? ELSE `Durée` END WHERE"),
            QVariantList{Texte_Minutes(decalage.apres.debut), decalage.avant.duree, decalage.apres.duree} + Valeurs(tranche, decalage));
}

QString Seances::Heure_Ecrite(const QString& tapee)
{
    const std::optional<int> minutes = Minutes(tapee);
    return minutes ? Texte_Heure(*minutes) : tapee;
}
