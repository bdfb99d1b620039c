#include "timetable/entry/CriteresSaisie.h"

#include "common/run/Cles.h"

CriteresSaisie CriteresSaisie::Lire(const Reglages& r)
{
    return {{r.Lire(Cles::Selection_Enseignant), r.Lire(Cles::Select_Ens_Dep), r.Lire(Cles::Select_Ens_Grd), r.Lire(Cles::Select_Ens_Natu)},
        {r.Lire(Cles::Selection_Matiere), r.Lire(Cles::Select_Mat_Dep), r.Lire(Cles::Select_Mat_Cla), r.Lire(Cles::Select_Mat_Per),
            r.Lire(Cles::Select_Mat_Pan), r.Lire(Cles::Select_Mat_Dido) != 0},
        {r.Lire(Cles::Selection_Salle), r.Lire(Cles::Select_Salle_Cap), r.Lire(Cles::Select_Salle_Nat), r.Lire(Cles::Select_Salle_Zone)}};
}

void CriteresSaisie::Ecrire(Reglages& reglages, const Enseignants& nouveaux)
{
    enseignants = nouveaux;
    reglages.Ecrire(Cles::Selection_Enseignant, nouveaux.actif);
    reglages.Ecrire(Cles::Select_Ens_Dep, nouveaux.departement);
    reglages.Ecrire(Cles::Select_Ens_Grd, nouveaux.grade);
    reglages.Ecrire(Cles::Select_Ens_Natu, nouveaux.nature);
}

void CriteresSaisie::Ecrire(Reglages& reglages, const Matieres& nouvelles)
{
    matieres = nouvelles;
    reglages.Ecrire(Cles::Selection_Matiere, nouvelles.actif);
    reglages.Ecrire(Cles::Select_Mat_Dep, nouvelles.departement);
    reglages.Ecrire(Cles::Select_Mat_Cla, nouvelles.categorie);
    reglages.Ecrire(Cles::Select_Mat_Per, nouvelles.periode);
    reglages.Ecrire(Cles::Select_Mat_Pan, nouvelles.panier);
    reglages.Ecrire(Cles::Select_Mat_Dido, int(nouvelles.dido));
}

void CriteresSaisie::Ecrire(Reglages& reglages, const Salles& nouvelles)
{
    salles = nouvelles;
    reglages.Ecrire(Cles::Selection_Salle, nouvelles.actif);
    reglages.Ecrire(Cles::Select_Salle_Cap, nouvelles.capacite);
    reglages.Ecrire(Cles::Select_Salle_Nat, nouvelles.nature);
    reglages.Ecrire(Cles::Select_Salle_Zone, nouvelles.zone);
}
