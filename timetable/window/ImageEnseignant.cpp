#include "timetable/window/ImageEnseignant.h"

void ImageEnseignant::Montrer(const Vue& vue, const OptionsVue& options, EmploiMontre& emploi, const Disposition& disposition)
{
    enseignant = vue.nom;
    Semaine semaine = emploi.semaine;
    semaine.SeanceTmp = {};
    emploi.vues.Afficher_Emploi(vue, options, emploi.grille, semaine);
    GrilleSemaine grille;
    grille.Disposer(disposition);
    grille.Montrer(semaine);
    grille.resize(grille.Taille());
    fenetre.Montrer(contexte.noms.Traduire_Nom(enseignant, Noms::Enseignant), grille.grab());
}
