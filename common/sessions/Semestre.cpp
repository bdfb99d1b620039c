#include "common/sessions/Semestre.h"

#include "common/sessions/Temps.h"
#include "platform/Nombres.h"

namespace
{
// Places of the names in a row, by what they name.
const std::vector<std::pair<int, Semestre::Qui>>& Colonnes_De_Noms()
{
    static const auto colonnes = [] {
        std::vector<std::pair<int, Semestre::Qui>> noms{{0, Semestre::Classe}};
        for (int c = 3; c <= 32; ++c) {
            const int rang = (c - 3) % 5;
            noms.emplace_back(c, rang == 0 ? Semestre::Matiere : rang == 1 ? Semestre::Salle : Semestre::Enseignant);
        }
        return noms;
    }();
    return colonnes;
}

constexpr int colonne_seance = 1, colonne_duree = 40, colonne_debut = 42;
}

Semestre::Semestre(const Base& base, int tranche)
    : tranche(tranche), lignes(base.Lire(QStringLiteral("SELECT %1 FROM `Emplois` WHERE `Tranche`=? ORDER BY rowid")
                                             .arg(ColonnesSeance::Liste(base, QStringLiteral("Emplois"))),
                            {tranche}))
{
    seances.reserve(size_t(lignes.Nombre()));
    for (const Ligne& ligne : lignes) {
        Seance seance{ligne.Texte(0), Position::De_Code(ligne.Texte(colonne_seance)), {}};
        if (const std::optional<int> debut = Minutes(ligne.Texte(colonne_debut)))
            seance.horaire = Creneau{*debut, Nombres::Arrondir(ligne.Reel(colonne_duree))};
        seances.push_back(std::move(seance));

        for (const auto& [colonne, qui] : Colonnes_De_Noms()) {
            const QVariant& valeur = ligne.Valeur(colonne);
            if (valeur.isNull())
                continue;
            const QString nom = valeur.toString();
            if (nom.isEmpty())
                continue;
            std::vector<int>& rangs = index[qui][Base::Plier(nom)];
            if (rangs.empty() || rangs.back() != ligne.Rang())
                rangs.push_back(ligne.Rang());
        }
    }
}

const std::vector<int>& Semestre::De(Qui qui, const QString& nom) const
{
    static const std::vector<int> aucune;
    const auto rangs = index[qui].constFind(Base::Plier(nom));
    return rangs == index[qui].constEnd() ? aucune : *rangs;
}

std::vector<int> Semestre::Occupations(Qui qui, const QString& nom, int jour, const Creneau& creneau, bool strictement) const
{
    std::vector<int> prises;
    for (const int rang : De(qui, nom)) {
        const Seance& seance = seances[size_t(rang)];
        if (seance.position.jour != jour || !seance.horaire)
            continue;
        if (strictement ? creneau.Chevauche_Strictement(*seance.horaire) : creneau.Chevauche(*seance.horaire))
            prises.push_back(rang);
    }
    return prises;
}

int Semestre::Trouver(const QString& classe, const Position& position) const
{
    for (const int rang : De(Classe, classe))
        if (seances[size_t(rang)].position == position)
            return rang;
    return -1;
}

std::shared_ptr<const Semestre> Semestres::Lire(const Base& base, int tranche)
{
    return fraiches[tranche].Lire(base, {"Emplois"}, [&] { return std::make_shared<const Semestre>(base, tranche); });
}
