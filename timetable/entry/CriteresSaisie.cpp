#include "timetable/entry/CriteresSaisie.h"

#include "common/run/Cles.h"

namespace
{
// Every setting with its place, so that reading and writing cannot differ.
template <typename F>
void Parcourir(F f)
{
    f(Cles::Selection_Enseignant, &CriteresSaisie::Selection_Enseignant);
    f(Cles::Select_Ens_Dep, &CriteresSaisie::Ens_Dep);
    f(Cles::Select_Ens_Grd, &CriteresSaisie::Ens_Grd);
    f(Cles::Select_Ens_Natu, &CriteresSaisie::Ens_Natu);
    f(Cles::Selection_Matiere, &CriteresSaisie::Selection_Matiere);
    f(Cles::Select_Mat_Dep, &CriteresSaisie::Mat_Dep);
    f(Cles::Select_Mat_Cla, &CriteresSaisie::Mat_Cla);
    f(Cles::Select_Mat_Per, &CriteresSaisie::Mat_Per);
    f(Cles::Select_Mat_Pan, &CriteresSaisie::Mat_Pan);
    f(Cles::Select_Mat_Dido, &CriteresSaisie::Mat_Dido);
    f(Cles::Selection_Salle, &CriteresSaisie::Selection_Salle);
    f(Cles::Select_Salle_Cap, &CriteresSaisie::Salle_Cap);
    f(Cles::Select_Salle_Nat, &CriteresSaisie::Salle_Nat);
    f(Cles::Select_Salle_Zone, &CriteresSaisie::Salle_Zone);
}
}

CriteresSaisie CriteresSaisie::Lire(const Reglages& reglages)
{
    CriteresSaisie criteres;
    Parcourir([&](const auto& cle, auto membre) { criteres.*membre = reglages.Lire(cle); });
    return criteres;
}

void CriteresSaisie::Ecrire(Reglages& reglages) const
{
    Parcourir([&](const auto& cle, auto membre) {
        if (this->*membre != reglages.Lire(cle))
            reglages.Ecrire(cle, this->*membre);
    });
}
