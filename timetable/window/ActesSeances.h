#pragma once

#include "controls/week/Seance.h"
#include "timetable/editing/AutrePeriode.h"
#include "timetable/editing/Edition.h"
#include "timetable/entry/OffreSaisie.h"

class EmploiMontre;
class GrilleSemaine;
class Pupitre;

// What the user does with the sessions of the grid: each act asks the room that knows the answer, and shows it.
class ActesSeances
{
public:
    explicit ActesSeances(Pupitre& pupitre);

    // Stores the edits; false when they could not be stored. `en_partant`: a notice would be gone with the program.
    bool Valider(bool en_partant = false);
    void Annuler();
    void Creer_Controle();                                    // attendance mode: the selected session becomes a supervised test
    void Effacer_Rattrapage(Qt::KeyboardModifiers touches);   // the selected make-up session
    bool Peut_Marquer() const;                                // refusals and wishes of the shown teacher
    void Basculer_Marques(bool fixes);                        // all marks of the shown teacher, or the late rows, which are stored at once
    void Aligner(int rangee, bool toutes);                    // sessions start with their rows

    // The whole timetable that is shown: to the clipboard and the copy file, back from there, or emptied.
    void Get_Copie();
    void Paste_Copie();
    void Effacer_Totalite_Classe();

private:
    QString Empechement() const;                     // why no session of this week can be changed, "" when they can
    bool Refuser_Consultation() const;               // true, and the user is told, while the cells are exams or counts
    bool Refuser_Retouche() const;                   // … while no session can be changed
    bool Confirmer_Toutes_Semaines() const;          // of a dated week: what these acts change holds for the whole semester
    bool Abandonner(const Cellule& delogee) const;   // asks whether a session that had to make way may be lost
    void Deposer(const std::optional<Position>& depart, const Position& arrivee);
    void Changer_Duree(const Position& place, int minutes);
    void Montrer(bool change = false);   // the week after an edit
    void Montrer_Marques(bool change);
    void Basculer_Marque(const Position& place);
    void Repondre(const std::optional<Position>& place, Seance::Demande demande);
    void Montrer_Emploi_Enseignant(const QStringList& enseignants);
    bool Saisir(const std::optional<Position>& place, bool rattrapage = false);   // true when there is something to store
    void Saisir_Rattrapage(const Position& place, const Semaine& avant, bool sur_place);
    bool Enregistrer(
        Edition& editee, const Semaine& semaine, QStringList pris, const std::function<void()>& aussi = [] {});
    void Reporter_Ailleurs(const std::vector<Report>& reports, bool en_partant);   // what was stored, in other periods
    void Oublier_Marques_Effacees();     // leaves the save for a question when a presence or a roll would go
    bool Confirmer_Annulation() const;   // one change is dropped at once, several after a question
    void Deverrouiller();
    void Creer_Rattrapage(const Position& place, bool controle);
    void Indiquer_Placements(const Position& place);   // where the held session could go

    Pupitre& pupitre;
    Contexte& contexte;
    EmploiMontre& emploi;
    QWidget& fenetre;
    GrilleSemaine& grille;
    Conflits& conflits;
    Edition edition;
    OffreSaisie offre;
    QString Categorie_Courante;   // of the class shown last
    bool marques_changees = false;
    bool semaine_remplacee = false;   // or emptied, as a whole: the timetable before it is kept
    QStringList oubliees;             // presences and rolls that the user lets go with their make-up sessions
    int retouches = 0;                // acts of the user that wait for "Valider"
};
