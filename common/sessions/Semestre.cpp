#include "common/sessions/Semestre.h"

#include "common/sessions/Temps.h"
#include "common/sessions/Vue.h"
#include "platform/Nombres.h"

#include <algorithm>
#include <utility>

namespace
{
// Places in a row of ColonnesSeance::Liste. Each block has a subject, a room and three teachers.
constexpr int colonne_classe = 0, colonne_seance = 1, premier_bloc = 3, colonnes_par_bloc = 5, colonne_duree = 40, colonne_debut = 42;

// Places of the names in a row, by what they name.
const std::vector<std::pair<int, Semestre::Qui>>& Colonnes_De_Noms()
{
    static const auto colonnes = [] {
        std::vector<std::pair<int, Semestre::Qui>> noms{{colonne_classe, Semestre::Classe}};
        for (int c = 0; c < Seine::blocs * colonnes_par_bloc; ++c) {
            const int rang = c % colonnes_par_bloc;
            noms.emplace_back(premier_bloc + c, rang == 0 ? Semestre::Matiere : rang == 1 ? Semestre::Salle : Semestre::Enseignant);
        }
        return noms;
    }();
    return colonnes;
}

// Hands over each name of a row, folded.
template <typename F>
void Pour_Chaque_Nom(const Ligne& ligne, F noter)
{
    for (const auto& [colonne, qui] : Colonnes_De_Noms())
        if (const QVariant& valeur = ligne.Valeur(colonne); !valeur.isNull())
            if (const QString nom = valeur.toString(); !nom.isEmpty())
                noter(qui, Base::Plier(nom));
}

Semestre::Seance Lire_Seance(const Ligne& ligne)
{
    Semestre::Seance seance{ligne.Texte(colonne_classe), Position::De_Code(ligne.Texte(colonne_seance)), {}};
    if (const std::optional<int> debut = Minutes(ligne.Texte(colonne_debut)))
        seance.horaire = Creneau{*debut, std::clamp(Nombres::Arrondir(ligne.Reel(colonne_duree)), 0, Creneau::minuit - *debut)};
    return seance;
}

QString Selection(const QString& condition)
{
    return QStringLiteral("SELECT %1 FROM `Emplois` WHERE %2 ORDER BY rowid").arg(ColonnesSeance::Liste(), condition);
}

Empreinte Marque(const Base& base)
{
    return base.Marque({"Emplois"});
}
}

Semestre::Semestre(const Base& base, int tranche) : tranche(tranche)
{
    // So the database sorts numbers, not whole rows.
    const Lignes lues = base.Lire(Selection("rowid IN (SELECT rowid FROM `Emplois` WHERE `Tranche`=?)"), {tranche});
    lignes.reserve(size_t(lues.Nombre()));
    seances.reserve(size_t(lues.Nombre()));
    for (const Ligne& ligne : lues)
        Ajouter(ligne);
}

Semestre::Retouches Semestre::Relire(const Base& base, const std::vector<Place>& places) const
{
    const QString selection = Selection("`Tranche`=? AND `Classe`=? AND `Seance`=?");
    Retouches retouches;
    for (const Place& place : places)
        if (place.tranche == tranche)
            retouches.emplace_back(place, base.Lire(selection, {tranche, place.classe, place.position.Code()}));
    return retouches;
}

void Semestre::Reporter(const Retouches& retouches)
{
    std::vector<int> disparues;
    for (const auto& [place, lues] : retouches) {
        std::vector<int> rangs = De(Classe, place.classe);
        std::erase_if(rangs, [this, position = place.position](int rang) { return seances[size_t(rang)].position != position; });
        // Of several rows at one place, the first one is written or deleted.
        const int effacees = std::max(0, int(rangs.size()) - lues.Nombre());
        disparues.insert(disparues.end(), rangs.begin(), rangs.begin() + effacees);
        for (const Ligne& ligne : lues) {
            const size_t ancienne = size_t(effacees + ligne.Rang());
            ancienne < rangs.size() ? Remplacer(rangs[ancienne], ligne) : Ajouter(ligne);
        }
    }
    Retirer(disparues);
}

void Semestre::Ajouter(const Ligne& ligne)
{
    const int rang = int(lignes.size());
    lignes.push_back(ligne);
    seances.push_back(Lire_Seance(ligne));
    Pour_Chaque_Nom(ligne, [&](Qui qui, const QString& nom) {
        std::vector<int>& rangs = index[qui][nom];
        if (rangs.empty() || rangs.back() != rang)
            rangs.push_back(rang);
    });
}

void Semestre::Remplacer(int rang, const Ligne& ligne)
{
    Pour_Chaque_Nom(lignes[size_t(rang)], [&](Qui qui, const QString& nom) { std::erase(index[qui][nom], rang); });
    lignes[size_t(rang)] = ligne;
    seances[size_t(rang)] = Lire_Seance(ligne);
    Pour_Chaque_Nom(ligne, [&](Qui qui, const QString& nom) {
        std::vector<int>& rangs = index[qui][nom];
        if (const auto place = std::ranges::lower_bound(rangs, rang); place == rangs.end() || *place != rang)
            rangs.insert(place, rang);
    });
}

// The rows behind them move up.
void Semestre::Retirer(const std::vector<int>& rangs)
{
    if (rangs.empty())
        return;
    constexpr int retiree = -1;
    std::vector<int> nouveaux(lignes.size());
    for (const int rang : rangs)
        nouveaux[size_t(rang)] = retiree;
    size_t gardees = 0;
    for (size_t rang = 0; rang < nouveaux.size(); ++rang) {
        if (nouveaux[rang] == retiree)
            continue;
        std::swap(lignes[gardees], lignes[rang]);
        std::swap(seances[gardees], seances[rang]);
        nouveaux[rang] = int(gardees++);
    }
    lignes.erase(lignes.begin() + qsizetype(gardees), lignes.end());
    seances.resize(gardees);
    for (auto& noms : index)
        for (std::vector<int>& du_nom : noms) {
            for (int& rang : du_nom)
                rang = nouveaux[size_t(rang)];
            std::erase(du_nom, retiree);
        }
}

const std::vector<int>& Semestre::De(Qui qui, const QString& nom) const
{
    static const std::vector<int> aucune;
    const auto rangs = index[qui].constFind(Base::Plier(nom));
    return rangs == index[qui].constEnd() ? aucune : *rangs;
}

std::vector<int> Semestre::Occupations(Qui qui, const QString& nom, int jour, const Creneau& creneau) const
{
    std::vector<int> prises;
    for (const int rang : De(qui, nom)) {
        const Seance& seance = seances[size_t(rang)];
        if (seance.position.jour == jour && seance.horaire && creneau.Chevauche(*seance.horaire))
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
    const Empreinte marque = Marque(base);
    const auto trouve = lus.find(tranche);
    if (trouve == lus.end() || trouve->second.marque != marque)
        return lus.insert_or_assign(tranche, Lu{std::make_shared<Semestre>(base, tranche), marque}).first->second.semestre;

    // A snapshot never changes under its holder. By now the save has let go of its own, so there is seldom one to copy.
    Lu& lu = trouve->second;
    if (!lu.a_reporter.empty() && lu.semestre.use_count() > 1)
        lu.semestre = std::make_shared<Semestre>(*lu.semestre);
    for (const Semestre::Retouches& retouches : std::exchange(lu.a_reporter, {}))
        lu.semestre->Reporter(retouches);
    return lu.semestre;
}

std::shared_ptr<const Semestre> Semestres::Lire(const Base& base, const Vue& vue)
{
    const std::shared_ptr<const Semestre> montre = Lire(base, vue.tranche);
    QMap<int, int> autres;
    for (int jour = 1; jour <= 7; ++jour)
        if (vue.Tranche_Du(jour) != vue.tranche)
            autres.insert(jour, vue.Tranche_Du(jour));
    if (autres.isEmpty())
        return montre;
    const auto semaine = std::make_shared<Semestre>(*montre);
    semaine->du_jour = autres;
    std::vector<int> ailleurs;
    for (int rang = 0; rang < int(semaine->seances.size()); ++rang)
        if (autres.contains((*semaine)[rang].position.jour))
            ailleurs.push_back(rang);
    semaine->Retirer(ailleurs);
    for (const auto& [jour, tranche] : autres.asKeyValueRange()) {
        const std::shared_ptr<const Semestre> autre = Lire(base, tranche);
        for (int rang = 0; rang < int(autre->seances.size()); ++rang)
            if ((*autre)[rang].position.jour == jour)
                semaine->Ajouter(autre->lignes[size_t(rang)]);
    }
    return semaine;
}

// Both marks are taken inside the transaction: what lies between them is our own work.
void Semestres::Ecrire(Base& base, const std::vector<Semestre::Place>& places, const std::function<void()>& ecrire)
{
    std::map<int, Lu> suivants;
    base.Transaction([&] {
        const Empreinte avant = Marque(base);
        ecrire();
        const Empreinte apres = Marque(base);
        for (const auto& [tranche, lu] : lus) {
            if (lu.marque != avant)
                continue;
            Lu& suivant = suivants[tranche] = lu;
            suivant.marque = apres;
            if (Semestre::Retouches retouches = lu.semestre->Relire(base, places); !retouches.empty())
                suivant.a_reporter.push_back(std::move(retouches));
        }
    });
    lus = std::move(suivants);
}
