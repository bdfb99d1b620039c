#pragma once

#include "common/sessions/AxeTemps.h"
#include "timetable/conflicts/Conflits.h"

// What became of a dropped session.
struct Depot
{
    enum Suite {
        Rien,       // refused
        Question,   // `message` asks it; the drop waits for the answer
        Ramassee,   // it floats over the grid now; nothing has changed
        Conflit,    // refused, `message` says why
        Placee,
        A_Saisir,     // a make-up session was made: its entry dialog opens
        En_Parties,   // groups or weeks differ: Rattraper waits for the part that is meant
    };

    Suite suite = Rien;
    QString message = {};
};

// The edits of the shown week. Each one changes the week and its pending writes; the database changes at Valider.
class Edition
{
public:
    Edition(Contexte& contexte, Conflits& conflits, const Vue& vue, const Grille& grille, Semaine& semaine)
        : contexte(contexte), conflits(conflits), vue(vue), grille(grille), semaine(semaine)
    {
    }

    // Drops the session of a cell, or the floating one, on a cell. `fusionner`: joined with the session there when it can be. A joined
    // session has one length and type: others give a question first, unless the user `insiste`. So does one that other classes have there.
    Depot Deposer_Seance(const std::optional<Position>& source, const Position& cible, bool fusionner, bool insiste = false);

    // Makes a session up at a free place: all of it, or just this part, and its people only.
    Depot Rattraper(const Position& source, const Position& cible, const std::optional<std::vector<int>>& blocs = {});

    // A cell that a key or a paste has changed, for the shown class alone.
    void Modifier(const Position& position, const Cellule& cellule);
    // What the entry dialog made of a cell, an empty one included, for the shown class and `communes`. Classes that shared the
    // session and are not among them go back to what they have stored. Gives a message when they can't: they keep the session here.
    // `quittent` leave it for good; those that an edit has brought here go back all the same.
    QString Saisir(const Position& position, const Cellule& cellule, const QStringList& communes, const QStringList& quittent = {});
    // Empties a cell. A session of several classes goes for all of them when `toutes` says so.
    void Effacer(const Position& position, bool toutes = false);
    // Their sessions start with their rows, with all their classes. Gives the conflicts that keep some where they are: those of the shown
    // class. Who has other classes, which may still have the old hours, is asked about when the edits are stored.
    QStringList Aligner(const std::vector<Position>& places);
    // A paste does not ask first: whose refusals and pedagogical days the edits pass over, and which rooms are too small for a common
    // session that one more class joins. Who was there already is no news.
    QStringList Objections_En_Attente() const;
    // Whom the sessions that wait to be stored would book twice, with one that another station may have stored meanwhile: a line for each
    // of these. Lessons meet lessons and make-up sessions to come; make-up sessions meet all of their date, exams too. Who met already
    // is no news.
    QStringList Deja_Pris() const;
    // A weekly session gets this length, with all its classes; an empty cell only shows it. Gives the conflict that forbids it.
    QString Changer_Duree(const Position& position, int minutes);

    // A session from the study plan for a free place, which `verification` has let through.
    void Proposer(const Verification& verification, const Position& position, Cellule cellule);
    // In a teacher's week: one more class for the common session of a place, whose cell stays as it is.
    void Joindre(const Verification& verification, const Position& position, const Seine& seine);

    // Stores the pending writes, and with them what `aussi` writes; Erreur when it could not, and everything stays as it was.
    // It stays so, too, when Deja_Pris names others by then than the user has `admis`: these lines are given back, to be asked about.
    QStringList Valider(
        const std::function<void()>& aussi = [] {}, const std::optional<QStringList>& admis = {});

    bool Changed() const;   // the user has changed something; proposals wait without that
    // The floating session had to make way for another one: it has no other place.
    bool Delogee() const { return delogee && !semaine.SeanceTmp.Vide(); }
    void Fixer_Delogee(bool oui) { delogee = oui; }
    Cellule Cellule_Vide(const Position& position) const;

private:
    // What a drop leaves at its target.
    struct Arrivee
    {
        Cellule cellule;
        Placement placement;          // whether it could stand there, and the rows of the other classes
        QString refus = {};           // why it can't be joined
        bool fusionnee = false;       // it holds all that stood there
        bool autre_type = false;      // a part of it counted as another type before
        Cellule chassee = {};         // what floats now of the session that stood there
        QStringList rejointes = {};   // classes that have the same session there: it is common with them
    };

    QString Annoncer_Commune(const QString& salle, const QStringList& rejointes, QStringList classes) const;
    QString Dire_Trop_Petite(const QString& salle) const;
    QString Changer_Horaire(const Position& position, const Creneau& horaire, const Cellule& verifiee);
    QString Dire_Conflit(const QString& classe, const Position& position, const QString& conflit) const;
    QString Decrire(const Engagement& seance) const;
    void Ramasser(const Cellule& cellule);
    void Deloger(const Cellule& cellule, bool reste);
    Arrivee Preparer_Arrivee(
        const Verification& verification, const std::optional<Position>& source, const Position& cible, bool reunies) const;
    Arrivee Fusionner_Arrivee(const Verification& verification, const Cellule& deplacee, Arrivee arrivee) const;
    // What speaks against it: a conflict, a question or nothing. `duree` is what the dropped session lasted.
    Depot Verifier_Arrivee(const Verification& verification, const Arrivee& arrivee, int duree) const;
    Depot Deplacer_Rattrapage(const Position& source, const Position& cible);
    void Deplacer(const Verification& verification, const std::optional<Position>& source, const Position& cible, const Arrivee& arrivee);
    QString Renvoyer(const Position& position, bool rattrapage, const QStringList& classes);

    bool Figee(const Position& position) const;
    const Cellule* Montree_A_Part(const Position& position) const;
    Cellule Retoucher(const Position& position, const Cellule& saisie) const;
    void Sauver_Emploi_Enseignant(const Verification& verification, const Position& position, const Cellule& cellule);

    bool Stockable(const Cellule& cellule) const;
    Ecriture::Cle Cle(const QString& classe, const Position& position, bool rattrapage = false) const;
    std::optional<Ecriture::Origine> Origine(const Verification& verification, const Ecriture::Cle& cle) const;
    void Noter(const Verification& verification, const Position& position, const Cellule& cellule, const QStringList& communes = {});
    void Prevoir(const Verification& verification, const Ecriture::Cle& cle, const Ecriture& nouvelle);

    Contexte& contexte;
    Conflits& conflits;
    const Vue& vue;
    const Grille& grille;
    Semaine& semaine;
    bool delogee = false;
};
