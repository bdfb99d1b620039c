#include "common/school/HorairesEtTypes.h"

#include "common/sessions/Temps.h"

namespace
{
QString Code(int jour, size_t ligne)
{
    return Position{jour, int(ligne) + 1}.Code();
}

const QString lecons = QStringLiteral("`Emplois` WHERE "), rattrapages = QStringLiteral("`Ratrap` WHERE `DateX`>CURRENT_DATE AND ");
const QString de_la_rangee = QStringLiteral("`Tranche`=? AND `Seance` IN (?, ?, ?, ?, ?, ?, ?) AND `Debut`");

// The places of a row in all days, and the start that its sessions had.
QVariantList Valeurs(int tranche, const Decalage& rangee)
{
    QVariantList valeurs{tranche};
    for (int jour = 1; jour <= 7; ++jour)
        valeurs << Position{jour, rangee.rangee}.Code();
    return valeurs << Texte_Minutes(rangee.avant.debut);
}

// How long a session lasts by the new hours that begins with this row and lasted so long.
int Nouvelle_Duree(const std::vector<Decalage>& rangees, size_t r, int duree)
{
    const int debut = rangees[r].apres.debut, fin = rangees[r].avant.debut + duree;
    const auto suivante = [&] { return r + 1 < rangees.size() && rangees[r + 1].avant.debut >= rangees[r].avant.fin(); };
    while (suivante() && rangees[r + 1].avant.debut < fin)
        ++r;
    const Creneau &avant = rangees[r].avant, &apres = rangees[r].apres;
    if (fin < avant.fin())
        return std::min(apres.debut + fin - avant.debut, apres.fin()) - debut;
    const int pause = suivante() ? std::max(0, rangees[r + 1].apres.debut - apres.fin()) : Creneau::minuit;
    return apres.fin() + std::min(fin - avant.fin(), pause) - debut;
}

// The lengths of the sessions that follow this row, each with its new one, and how many they are.
std::pair<QVariantList, int> Durees(const Base& base, const QString& table, int tranche, const std::vector<Decalage>& rangees, size_t r)
{
    std::pair<QVariantList, int> durees;
    for (const Ligne& ligne :
        base.Lire("SELECT `Durée`, count(*) FROM " + table + de_la_rangee + "=? GROUP BY `Durée`", Valeurs(tranche, rangees[r]))) {
        const int duree = ligne.Entier(0), nouvelle = duree > 0 ? Nouvelle_Duree(rangees, r, duree) : duree;
        if (nouvelle != duree || rangees[r].avant.debut != rangees[r].apres.debut) {
            durees.first << duree << nouvelle;
            durees.second += ligne.Entier(1);
        }
    }
    return durees;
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

Creneau Seances::Rangee_Suivante(const Creneau& derniere, const std::optional<int>& apres_midi, int duree)
{
    const int libre = derniere.fin();
    return {apres_midi && libre < *apres_midi && *apres_midi < libre + duree ? *apres_midi : libre, duree};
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
    std::vector<Decalage> rangees;
    bool autres = false;
    for (size_t l = 0; l < std::min(avant.size(), apres.size()); ++l) {
        const auto ancien = lire(avant[l]), nouveau = lire(apres[l]);
        if (!ancien || !nouveau)
            continue;
        rangees.push_back({int(l) + 1, *ancien, *nouveau});
        autres |= ancien != nouveau;
    }
    return autres ? rangees : std::vector<Decalage>();
}

void Seances::Decaler(Base& base, int tranche, const std::vector<Decalage>& rangees, Suivantes suivantes)
{
    for (const QString& table : suivantes == Lecons ? QStringList{lecons} : QStringList{lecons, rattrapages})
        for (size_t r = 0; r < rangees.size(); ++r)
            if (const QVariantList durees = Durees(base, table, tranche, rangees, r).first; !durees.isEmpty()) {
                const QString nouvelles = QStringLiteral(" WHEN ? THEN ?").repeated(durees.size() / 2);
                base.Ecrire("UPDATE "
                        + QString(table).replace("WHERE", "SET `Debut`=?, `Durée`=CASE `Durée`" + nouvelles + " ELSE `Durée` END WHERE")
                        + de_la_rangee + "=?",
                    QVariantList{Texte_Minutes(rangees[r].apres.debut)} + durees + Valeurs(tranche, rangees[r]));
            }
}

Seances::Decalees Seances::Compter_Decalees(const Base& base, int tranche, const std::vector<Decalage>& rangees)
{
    Decalees nombre;
    for (const QString& table : {lecons, rattrapages}) {
        for (size_t r = 0; r < rangees.size(); ++r) {
            nombre.suivent += Durees(base, table, tranche, rangees, r).second;
            if (rangees[r].avant != rangees[r].apres)
                nombre.restent
                    += base.Lire("SELECT count(*) FROM " + table + de_la_rangee + "<>?", Valeurs(tranche, rangees[r]))[0].Entier(0);
        }
    }
    return nombre;
}

QString Seances::Heure_Ecrite(const QString& tapee)
{
    const std::optional<int> minutes = Minutes(tapee);
    return minutes ? Texte_Heure(*minutes) : tapee;
}
