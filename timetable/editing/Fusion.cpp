#include "timetable/editing/Fusion.h"

#include "common/sessions/Partage.h"
#include "common/sessions/SeancesDonnees.h"

#include <algorithm>

namespace
{
using Bloc = Seine::Bloc;

// The dragged session becomes one part of the target: one of its groups, or its week B.
void Ajouter_Partie(Cellule& cible, const Cellule& deplacee, Vue::Genre vue, int rang, int sienne)
{
    if (vue != Vue::Classe && vue != Vue::Enseignant)
        return;
    Bloc bloc = deplacee.seine.Lire_Bloc(sienne);
    if (vue == Vue::Enseignant) {   // its cells show classes where those of a class show teachers: the joined one is for the eye only
        cible.Groupe = true;
        cible.Classes_Jointes.resize(Seine::blocs);
        cible.Classes_Jointes[rang] = bloc.enseignants[0] = deplacee.seine.Nom_Classe();
    }
    cible.seine.Poser_Bloc(rang, bloc);
}

// It takes the second half, group 2 or week B, unless the host has only the first one free. A week keeps the type of what it has.
void Fusionner_Moitie(Cellule& cible, const Cellule& deplacee, Vue::Genre vue, const Seine& hote)
{
    const int seconde = cible.seine.Forme().parties[1].bloc, sienne = Premier_Bloc(deplacee.seine);
    const bool premiere = Premier_Bloc(hote) == seconde;
    if (seconde == Seine::premier_bloc_B) {
        const int type = Type_Du_Bloc(deplacee.seine, sienne);
        cible.seine.Poser_Type_B(premiere ? cible.seine.Type_Semaine_B() : type);
        if (premiere) {
            cible.seine.Poser_Type(type);
            cible.XType = type;
        }
    }
    Ajouter_Partie(cible, deplacee, vue, premiere ? 0 : seconde, sienne);
}

void Fusionner_Semaine_B_Z(Cellule& cible, const Cellule& deplacee, Vue::Genre, const Seine&)
{
    cible.seine.Poser_Bloc(3, deplacee.seine.Lire_Bloc(0));
    cible.seine.Poser_Bloc(4, deplacee.seine.Lire_Bloc(1));
}

// Each week one group has the target's session and the other one the dragged session.
void Alterner_Groupes(Cellule& cible, const Cellule& deplacee, Vue::Genre, const Seine&)
{
    const Bloc ancien = cible.seine.Lire_Bloc(0);
    cible.seine.Poser_Bloc(0, deplacee.seine.Lire_Bloc(0));
    cible.seine.Poser_Bloc(1, ancien);
    cible.seine.Poser_Bloc(3, ancien);
    cible.seine.Poser_Bloc(4, deplacee.seine.Lire_Bloc(3));
}

void Remplacer_Groupe_1_Semaine_B(Cellule& cible, const Cellule& deplacee, Vue::Genre, const Seine&)
{
    cible.seine.Poser_Bloc(3, deplacee.seine.Lire_Bloc(0));
}

void Fusionner_Groupes_Semaine_B(Cellule& cible, const Cellule& deplacee, Vue::Genre, const Seine&)
{
    cible.seine.Poser_Bloc(1, cible.seine.Lire_Bloc(0));
    cible.seine.Poser_Bloc(3, deplacee.seine.Lire_Bloc(0));
    cible.seine.Poser_Bloc(4, {});
}

// A dragged session that lasts three quarters or two thirds of the target's becomes its week B.
bool Duree_Partielle(const Cellule& cible, const Cellule& deplacee)
{
    return 4 * deplacee.Duree == 3 * cible.Duree || 3 * deplacee.Duree == 2 * cible.Duree;
}

struct Regle
{
    const char16_t *cible, *deplacee;
    bool (*condition)(const Cellule& cible, const Cellule& deplacee);
    void (*operation)(Cellule& cible, const Cellule& deplacee, Vue::Genre vue, const Seine& hote);
    const char16_t* apres;
};

// The first rule that fits is taken.
constexpr Regle regles[] = {
    {u"10/20", u"10/20", nullptr, Fusionner_Moitie, nullptr},
    {u"01/02", u"01/02", Duree_Partielle, Fusionner_Semaine_B_Z, u"11/12/21/22Z"},
    {u"01/02", u"01/02", nullptr, Fusionner_Moitie, nullptr},
    {u"01/02", u"11/12/21/22", nullptr, Alterner_Groupes, u"11/12/21/22"},
    {u"11/12/21/22", u"11/12/21/22", nullptr, Remplacer_Groupe_1_Semaine_B, nullptr},
    {u"10/20", u"11/12/21/22", nullptr, Fusionner_Groupes_Semaine_B, u"11/12/21/22"},
};
}

void Garder_Ligne(Seine& seine)
{
    if (seine.Vide() && !Partage::Parties(seine).empty())
        seine.Poser_Matiere(0, QStringLiteral(" "));
}

std::optional<Cellule> Fusionner(const Cellule& cible, const Cellule& deplacee, Vue::Genre vue, const Seine* hote)
{
    for (const Regle& regle : regles) {
        if (cible.seine[Seine::Code] != QStringView(regle.cible) || deplacee.seine[Seine::Code] != QStringView(regle.deplacee)
            || (regle.condition && !regle.condition(cible, deplacee)))
            continue;
        Cellule fusion = cible;
        regle.operation(fusion, deplacee, vue, hote ? *hote : cible.seine);
        if (regle.apres) {
            fusion.seine.Poser_Forme(Forme(QString::fromUtf16(regle.apres)).code);
            fusion.seine.Poser_Type_B(deplacee.seine.Numero_Type());
        }
        if (deplacee.seine.Est_Commune())
            fusion.seine.Poser_Commune(true);
        Garder_Ligne(fusion.seine);
        fusion.Matiere = fusion.seine.Matiere();
        if (vue == Vue::Classe) {
            fusion.Salle = fusion.seine.Salle();
            fusion.Enseignant = fusion.seine.Texte_Enseignants(0);
        }
        return fusion;
    }
    return {};
}

Cellule Sans_Parties(Cellule cellule)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        cellule.seine.Poser_Bloc(bloc, {});
    return cellule;
}

std::optional<Seine> Part_Fusionnee(const Cellule& cible, const Cellule& deplacee, const Seine& compagne)
{
    std::optional<Cellule> part = Fusionner(Sans_Parties(cible), deplacee, Vue::Classe, &cible.seine);
    if (!part || !Partage::Pareilles(compagne, deplacee.seine))
        return {};
    const auto perdue = [&](const Bloc& partie) { return Partage::Semaines_De(part->seine, partie) == Partage::Aucune; };
    if (std::ranges::any_of(Partage::Parties(compagne), perdue))
        return {};
    const int type = Type_Du_Bloc(compagne, Premier_Bloc(compagne));
    part->seine.Poser_Type(type);
    part->seine.Poser_Type_B(type);
    part->seine.Poser_Type_Debut(0, 0);
    part->seine.Poser_Debut(cible.Debut);
    return part->seine;
}

bool Perd_Une_Partie(const Seine& avant, const Seine& fusion)
{
    const std::vector<Bloc> parties = Partage::Parties(avant), gardees = Partage::Parties(fusion);
    return std::ranges::any_of(
        parties, [&](const Bloc& partie) { return std::ranges::count(gardees, partie) < std::ranges::count(parties, partie); });
}

Cellule Parties_Perdues(Cellule avant, const Seine& fusion)
{
    std::vector<Bloc> gardees = Partage::Parties(fusion);
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (const auto gardee = std::ranges::find(gardees, avant.seine.Lire_Bloc(bloc)); gardee != gardees.end()) {
            gardees.erase(gardee);
            avant.seine.Poser_Bloc(bloc, {});
        }
    Garder_Ligne(avant.seine);
    avant.XType = Type_Du_Bloc(avant.seine, Premier_Bloc(avant.seine));
    avant.Matiere = avant.seine.Matiere();
    avant.Salle = avant.seine.Salle();
    avant.Enseignant = avant.seine.Texte_Enseignants(0);
    return avant;
}

bool Change_De_Type(const Seine& avant, const Seine& fusion)
{
    for (const Partie& partie : avant.Forme().Parties())
        for (const Partie& place : fusion.Forme().Parties())
            if (!avant.Matiere(partie.bloc).trimmed().isEmpty() && avant.Lire_Bloc(partie.bloc) == fusion.Lire_Bloc(place.bloc)
                && Type_Du_Bloc(avant, partie.bloc) != Type_Du_Bloc(fusion, place.bloc))
                return true;
    return avant.Numero_Type_Debut() != fusion.Numero_Type_Debut();
}

bool Garde_Ses_Semaines(const Seine& avant, const Seine& fusion)
{
    return std::ranges::all_of(Partage::Parties(avant),
        [&](const Bloc& partie) { return Partage::Semaines_De(fusion, partie) == Partage::Semaines_De(avant, partie); });
}
