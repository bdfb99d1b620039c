#pragma once

#include "timetable/views/Constats.h"
#include "timetable/views/Vues.h"

// One redraw: fills places of the week from the rows that fall on them.
class RenduVue
{
public:
    RenduVue(const Contexte& contexte, const Libelles& libelles, const Vue& vue, const OptionsVue& options, const Grille& grille,
        Semaine& semaine)
        : contexte(contexte), libelles(libelles), vue(vue), options(options), grille(grille), semaine(semaine)
    {
    }

    void Vider_Semaine();

    // The sessions of one place, in the order of the view; at least one.
    void Afficher_Seance_Classe(const Position& position, const std::vector<Seine>& seances);
    void Afficher_Seance_Enseignant(const Position& position, const std::vector<Seine>& seances);
    void Afficher_Seance_Salle(const Position& position, const std::vector<Seine>& seances);
    void Afficher_Seance_Matiere(const Position& position, const std::vector<Seine>& seances);

    Cellule Cellule_De(const Seine& seine, int rangee) const;   // a session that stands alone

    void Marquer_Enseignant(const Disponibilites& disponibilites);   // refusals or wishes, and pedagogical days
    void Marquer_Reservees(const Semestre& semestre);                // stored proposals at a time when the teacher has a session
    void Montrer_Rattrapages(const Constats& constats);              // over the sessions of every week
    void Colorer_Matieres();

private:
    void Etendre(Cellule& cellule, const std::vector<Seine>& seances) const;
    bool Charger_Premiere(const Position& position, const std::vector<Seine>& seances);
    bool Montrer_A_Part(const Position& position, const std::vector<Seine>& seances);
    void Grouper_Types(Cellule& cellule, const std::vector<Seine>& seances) const;
    QString Lister(QStringList noms, Noms::Genre genre) const;
    void Grouper(Cellule& cellule, const std::vector<Seine>& seances) const;

    const Contexte& contexte;
    const Libelles& libelles;
    const Vue& vue;
    const OptionsVue options;
    const Grille& grille;
    Semaine& semaine;
};
