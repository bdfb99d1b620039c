#include "timetable/editing/Fusion.h"

namespace
{
// Subject, room and teachers of one block.
using Bloc = std::array<QString, 5>;

Bloc Lire_Bloc(const Cellule& cellule, int bloc)
{
    Bloc lu;
    for (int i = 0; i < 5; ++i)
        lu[size_t(i)] = cellule.seine[5 * bloc + 1 + i];
    return lu;
}

void Ecrire_Bloc(Cellule& cellule, int bloc, const Bloc& valeurs)
{
    for (int i = 0; i < 5; ++i)
        cellule.seine.Set_Seine(5 * bloc + 1 + i, valeurs[size_t(i)]);
}

// In the teacher view a cell shows classes where the class view shows teachers: the joined cell is for the eye only.
Bloc Bloc_Montre(Cellule& cible, const Cellule& deplacee, Vue::Genre vue)
{
    Bloc bloc = Lire_Bloc(deplacee, 0);
    if (vue == Vue::Enseignant) {
        cible.Groupe = true;
        bloc[2] = deplacee.seine.Nom_Classe();
    }
    return bloc;
}

void Fusionner_Semaine_B(Cellule& cible, const Cellule& deplacee, Vue::Genre vue)
{
    if (vue != Vue::Classe && vue != Vue::Enseignant)
        return;
    const Bloc bloc = Bloc_Montre(cible, deplacee, vue);
    cible.seine.Set_Seine(16, bloc[0]);   // week B keeps its own room and further teachers
    cible.seine.Set_Seine(18, bloc[2]);
}

void Fusionner_Groupe_2(Cellule& cible, const Cellule& deplacee, Vue::Genre vue)
{
    if (vue != Vue::Classe && vue != Vue::Enseignant)
        return;
    const Bloc bloc = Bloc_Montre(cible, deplacee, vue);
    for (int i = 0; i < 3; ++i)
        cible.seine.Set_Seine(6 + i, bloc[size_t(i)]);
}

void Fusionner_Semaine_B_Z(Cellule& cible, const Cellule& deplacee, Vue::Genre)
{
    Ecrire_Bloc(cible, 3, Lire_Bloc(deplacee, 0));
    Ecrire_Bloc(cible, 4, {});
}

// Each week one group has the target's session and the other one the dragged session.
void Alterner_Groupes(Cellule& cible, const Cellule& deplacee, Vue::Genre)
{
    const Bloc ancien = Lire_Bloc(cible, 0);
    Ecrire_Bloc(cible, 0, Lire_Bloc(deplacee, 0));
    Ecrire_Bloc(cible, 1, ancien);
    Ecrire_Bloc(cible, 3, ancien);
    Ecrire_Bloc(cible, 4, Lire_Bloc(deplacee, 3));
}

void Remplacer_Groupe_1_Semaine_B(Cellule& cible, const Cellule& deplacee, Vue::Genre)
{
    Ecrire_Bloc(cible, 3, Lire_Bloc(deplacee, 0));
}

void Fusionner_Groupes_Semaine_B(Cellule& cible, const Cellule& deplacee, Vue::Genre)
{
    Ecrire_Bloc(cible, 1, Lire_Bloc(cible, 0));
    Ecrire_Bloc(cible, 3, Lire_Bloc(deplacee, 0));
    Ecrire_Bloc(cible, 4, {});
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
    void (*operation)(Cellule& cible, const Cellule& deplacee, Vue::Genre vue);
    const char16_t* apres;
};

// The first rule that fits is taken.
constexpr Regle regles[] = {
    {u"10/20", u"10/20", nullptr, Fusionner_Semaine_B, u"10/20"},
    {u"01/02", u"01/02", Duree_Partielle, Fusionner_Semaine_B_Z, u"11/12/21/22Z"},
    {u"01/02", u"01/02", nullptr, Fusionner_Groupe_2, u"01/02"},
    {u"01/02", u"11/12/21/22", nullptr, Alterner_Groupes, u"11/12/21/22"},
    {u"11/12/21/22", u"11/12/21/22", nullptr, Remplacer_Groupe_1_Semaine_B, nullptr},
    {u"10/20", u"11/12/21/22", nullptr, Fusionner_Groupes_Semaine_B, u"11/12/21/22"},
};
}

std::optional<Cellule> Fusionner(const Cellule& cible, const Cellule& deplacee, Vue::Genre vue)
{
    for (const Regle& regle : regles) {
        if (cible.seine[Seine::Code] != QStringView(regle.cible) || deplacee.seine[Seine::Code] != QStringView(regle.deplacee)
            || (regle.condition && !regle.condition(cible, deplacee)))
            continue;
        Cellule fusion = cible;
        regle.operation(fusion, deplacee, vue);
        if (regle.apres) {
            fusion.seine.Set_Seine(Seine::Code, QString::fromUtf16(regle.apres));
            fusion.seine.Set_Seine(Seine::Type_B, deplacee.seine[Seine::Type]);
            fusion.YCouleur = deplacee.XCouleur;
        }
        fusion.Matiere = fusion.seine.Matiere();
        if (vue == Vue::Classe) {
            fusion.Salle = fusion.seine.Salle();
            fusion.Enseignant = fusion.seine.Texte_Enseignants(0);
        }
        return fusion;
    }
    return {};
}
