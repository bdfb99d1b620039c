#pragma once

#include "common/school/Disponibilites.h"
#include "exam/window/ExamensMontres.h"

namespace Vodura
{
// What came of an act. One that is refused changes nothing.
struct Effet
{
    bool modifie = false;       // there is something to save or to cancel
    QString objection = {};     // why it was refused, in the language of the interface
    bool surmontable = false;   // the user may insist
};

// What the user does to the shown exam week, turned into pending writes: entries, moves, copies and refusals.
// A cell stands for the first of its exams in the order of the classes, and for those of the classes that sit it too: they move and
// change hours together, until one is no longer marked as shared. Rooms and supervisors are each class's own. Other exams of a joined cell
// are never touched through it. On a network only refusals can be changed.
class Edition
{
public:
    using Cible = std::optional<Position>;   // a cell; nothing is the floating one

    Edition(Contexte& contexte, ExamensMontres& emploi) : contexte(contexte), emploi(emploi) {}

    void Recommencer();   // the stored week was read anew
    void Decorer();       // the cells were filled: puts on them the refusals, and what only the edits know

    std::optional<Examen> Examen_De(const Cible& cible) const;
    // The usual hours of a cell, with the length that an empty one was drawn to. A class that still sits another exam then is free
    // from its end on; `sauf` does not count.
    Creneau Rangee(const Cible& cible, const std::optional<Examen>& sauf = {}) const;

    // The cell's exam becomes this one. Without a subject it leaves the shown week: a class loses it, a teacher or a room is taken off it.
    // In the class view the class is the shown one. With another subject or class it is another exam, and concerns nobody else.
    // Refused where it would bring a class, a supervisor or a room into two exams at once; for a shared one the user may insist, as he
    // may on a holiday, in a room too small, with a supervisor who refuses the session, for a second exam of the subject, and where
    // there is a `reserve`.
    Effet Saisir(const Cible& cible, const Seine& seine, bool insiste = false, const QString& reserve = {});
    Effet Vider_Cellule(const Cible& cible) { return Saisir(cible, {}); }
    // Asks once before a shared exam changes for classes that the cell does not show.
    Effet Changer_Duree(const Position& place, int minutes, bool insiste = false);
    // An exam that stood at the target then floats, and must be put somewhere. Onto itself: a copy floats, and may be put back.
    // `ensemble`: a shared exam moves for the classes that the cell does not show, too, and one that floats leaves the other week. The
    // question tells whom this concerns; "" when there is nobody.
    Effet Deplacer(const Cible& depart, const Position& arrivee, bool insiste = false, bool ensemble = true);
    QString Question_Deplacer(const Cible& depart, const Position& arrivee) const;
    // The exam that was pushed out of its place and has no other one yet: the next save deletes it.
    std::optional<Examen> Sans_Place() const;
    Effet Basculer_Refus(const Position& place);
    Effet Effacer_Totalite_Classe();
    QString Get_Copie() const;
    Effet Paste_Copie(const QString& copie, bool insiste = false);

    // Gives a class the exam of a cell, in the file and at once: it is shared from then on. An empty cell takes the class's exam away.
    // Not `modifie` when neither has one. Where another exam of the class would go for it, the user may insist.
    Effet Dupliquer_Seance(const Position& place, const QString& classe, bool insiste = false);
    // Deletes the week's exams of all classes, at once, after safety copies. The unsaved ones go with them.
    void Vider_Session_Actuelle();
    // How many stored exams of how many classes that are; "" when there is none. Classes that sit one together have one exam.
    QString Dire_Session_Actuelle() const;

    // Whom the exams that wait to be stored would book twice, because another station was faster. What the user has insisted on is not
    // told.
    QStringList Deja_Pris() const;
    // Stores exams and refusals in one transaction, in which Deja_Pris is asked: whoever it names, and the user has not accepted, is
    // given, and nothing is stored. Then, as after an Erreur, all is still pending.
    QStringList Enregistrer(const QStringList& acceptes = {});

private:
    // What arrives at a place, and what moves with it.
    struct Deplacement
    {
        Cible depart;
        Examen arrivant;
        std::vector<Examen> partent = {}, quittent = {};   // what leaves this week, or the other one: its class's first
        std::vector<Examen> suivantes = {};                // those that other classes get with it
    };

    QString Nom() const { return emploi.vue.nom.trimmed(); }
    QStringList Siens(const Examen& examen) const;   // whom it names of the shown kind: its teachers, or its rooms
    bool Poser_Siens(Examen& examen, const QStringList& noms) const;
    bool Est_Sien(const Examen& examen) const;   // the shown teacher's or room's
    QString Classe_Occupee(const QString& classe) const;
    QString Conge(const Position& place) const;   // on which holiday it falls; "" on a working day
    Masques Avec_Changes(Masques refus) const;    // refusals, as they are once saved
    void Afficher_Memoire(const std::optional<Examen>& examen);
    Seine Retirer(Examen examen) const;
    Effet Remplacer(const Position& place, const Seine& seine, bool retirer = false);             // what was there, as Retirer leaves it
    std::vector<Brouillon::Change> Changes_De(const Position& place, const Seine& seine) const;   // the shown exam's first
    Effet Verifier(const std::vector<Brouillon::Change>& changes) const;                          // before they are made
    Examen Composer(const Position& place, const Seine& seine) const;
    QString Autres_Classes(const Examen& examen, const char* phrase) const;   // names those that the cell does not
    Effet Joindre(const Examen& copie);
    QStringList Conflits_Nouveaux(const Brouillon& avant) const;   // of the shown exams that were not there before
    Seine Adapter(const Seine& seine) const;
    Seine Copier_Seance(const Seine& source, const Position& arrivee) const;
    Deplacement Preparer_Deplacement(const Examen& source, const Cible& depart, const Position& arrivee, bool ensemble) const;
    Effet Verifier_Deplacement(const Deplacement& deplacement, const std::optional<Examen>& chassee) const;   // who makes way
    // Whether the exam that this one would overwrite in the file has moved, or floats, until "Valider": "Annuler" could not bring it back.
    bool Attend_Ailleurs(const Examen& copie) const;
    bool Sur_Place(const Cible& depart, const Position& arrivee) const;   // dropped onto itself, also as the copy that floats
    std::vector<Examen> De_L_Autre_Semaine(const Seine& seine) const;
    // A line when its class sits the subject at another place, too: of this week, or of the two that count together.
    QString Deux_Examens(const Examen& examen, bool deux_semaines = true) const;
    void Oter_De_L_Autre_Semaine(const std::vector<Examen>& examens) const;
    void Enregistrer_Refus();

    Contexte& contexte;
    ExamensMontres& emploi;
    std::map<Position, int> durees_vides;
    std::vector<Examen> quittes;   // they leave the other week when this one is saved
    bool delogee = false;          // what floats stands nowhere else
    QStringList admis;             // double bookings that the user has insisted on
    QStringList deux_sessions;     // classes for which he has entered an exam that the other week has, too: he isn't asked again
    Masques refus_lus;             // the sessions that the shown teacher refuses to supervise, in any of the semester's four weeks
    std::map<Position, bool> refus_changes;   // here, and not stored yet; true: refused
};
}
