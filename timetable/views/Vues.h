#pragma once

#include "common/run/Contexte.h"
#include "common/school/Disponibilites.h"
#include "common/school/Libelles.h"
#include "common/sessions/AxeTemps.h"
#include "common/sessions/Semaine.h"
#include "common/sessions/TypesSeance.h"
#include "common/sessions/Vue.h"

// What the user chose to see of a week.
struct OptionsVue
{
    bool Vide = true;                    // places without a session stay shown
    bool Mode_Refus = false;             // teacher view: refusals are marked, else wishes
    bool Concordance_Couleurs = false;   // cells take the colour of their subject
};

// Fills a week from the stored sessions, or exams, of a class, a teacher or a room.
class Vues
{
public:
    explicit Vues(Contexte& contexte) : libelles(contexte), contexte(contexte) {}

    // The days, dates and row counts of `semaine` stand already; its cells, marks and pending writes are replaced.
    // On failure nothing changes.
    void Afficher_Emploi(const Vue& vue, const OptionsVue& options, const Grille& grille, Semaine& semaine);
    // Gives each cell the colour of its subject, when the options ask for it; needed again after an edit.
    void Colorer_Matieres(const Vue& vue, const OptionsVue& options, const Grille& grille, Semaine& semaine);

    const TypesSeance& Types();
    const Libelles libelles;

private:
    void Afficher_Seances(const Vue& vue, const OptionsVue& options, const Grille& grille, Semaine& semaine);

    Contexte& contexte;
    Fraiche<TypesSeance> types;
    DisponibilitesFraiches disponibilites;
};
