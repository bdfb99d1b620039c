#pragma once

#include "common/run/Contexte.h"
#include "common/school/Disponibilites.h"
#include "common/school/Examens.h"
#include "common/sessions/Engagement.h"

#include <deque>

// One exam week of a semester as it is stored.
struct SessionExamens
{
    int tranche = 0;
    SemaineExamen semaine = SemaineExamen::Examen1;
    QDate debut;
    Grille grille = {};
    std::vector<Examen> examens = {};   // those of a subject

    static SessionExamens Lire(const Contexte& contexte, const Calendrier::Tranche& tranche, SemaineExamen semaine);
    // Those of any semester that share a day with the week that begins on `debut`, but for one.
    static std::vector<SessionExamens> Simultanees(
        const Contexte& contexte, const QDate& debut, const std::pair<int, SemaineExamen>& sauf = {});

    // Whom and what the exams take, as sessions that stand in no row of the weekly grid. One with several rooms comes once for each.
    std::vector<Engagement> Engagements() const;
};

// Which classes, supervisors and rooms are taken on the days of an exam week, and when: by its exams, by those of other weeks that stand
// on these days, and by make-up sessions. Lessons make way in these weeks. The rows of one shared exam are one exam.
class OccupationExamens
{
public:
    struct Montree
    {
        int tranche;
        SemaineExamen semaine;
        QDate debut;
        const Grille& grille;
        int jour_absent;   // that its grid lacks
    };

    // The exams of the week itself are still to be told.
    OccupationExamens(const Contexte& contexte, const Montree& montree);
    OccupationExamens(const OccupationExamens&) = delete;

    // What is wrong with the stored exams of a semester, a line each.
    struct Defauts
    {
        QStringList conflits;   // what two exams, or an exam and a make-up session, have at one moment
        // Exams that nobody watches, or somebody without a record, without a room or in one too small, or on a holiday; subjects that a
        // class sits twice, or not at all though it has exams; classes that have none while others do.
        QStringList manques;
    };
    static Defauts Verifier_Stockes(Contexte& contexte, int tranche);

    // The week is given one more, or lets go what a class has at a place.
    void Ajouter(const Examen& examen);
    void Oter(const QString& classe, const Position& place);

    // Another exam has this class, supervisor or room at the time of this one.
    bool Pris(Semestre::Qui qui, const QString& nom, const Examen& pour) const { return !Rivaux(qui, nom, pour).empty(); }
    QSet<QString> Pris(Semestre::Qui qui, const Moment& quand) const;   // all that are, by folded names
    // Who watches this exam, or answers for it, answers for another one at its time: his letter would call him to both.
    bool Repond_Ailleurs(const QString& enseignant, const Examen& pour, bool surveille = true) const
    {
        return !Repondus_Ailleurs(enseignant, pour, surveille).empty();
    }
    // He watches none at its place.
    bool Refuse(const QString& nom, const Examen& pour) const { return refus.value(Base::Plier(nom)).Contient(pour.position); }
    // A line for each of its supervisors who refuses its place, and for each other exam for which they answer, or to which those who
    // answer for it are called. That names the other exam, or `les_deux`.
    QStringList Empechements(const Examen& examen, bool les_deux = false) const;

    // A line when its rooms have fewer seats than the classes that sit there have students.
    QString Salle_Trop_Petite(const Examen& examen) const;

    // Whom and what an exam of the week shares with others at its time: a line each, with the class, the place and the hour.
    QStringList Conflits(const Examen& examen) const;
    QStringList Conflits(Semestre::Qui qui, const Examen& examen) const;
    QStringList Conflits(Semestre::Qui qui) const;   // all of the week, each pair of exams once

protected:
    void Retenir(const std::vector<Examen>& examens);   // of the week; they stay where they are

private:
    struct Cadre
    {
        QDate debut;
        const Grille& grille;
    };
    struct Prise
    {
        const Examen* examen;
        const Cadre* cadre;
        bool otee = false;
    };
    // Who has which exam, as far as they are read: a list of who is free needs none of it.
    struct Index
    {
        size_t lues = 0;
        QHash<QString, std::vector<size_t>> rangs;   // by folded name
    };

    void Retenir(const Examen& examen, const Cadre& cadre);
    void Retenir_Rattrapages();
    Moment Quand(const Examen& examen, const Cadre& cadre) const;
    Moment Quand(const Prise& prise) const { return Quand(*prise.examen, *prise.cadre); }
    std::vector<const Prise*> Au_Moment(const Examen& pour, Semestre::Qui qui, const QString& nom, bool OpResp = false) const;
    // One exam of several classes: none of them is in the way of the other, but nobody watches two rooms.
    bool Partagent(Semestre::Qui qui, const Examen& examen, const Prise& prise) const;
    std::vector<const Prise*> Rivaux(Semestre::Qui qui, const QString& nom, const Examen& pour) const;
    // Who doesn't watch it, but answers for it, goes from room to room: several exams of one subject are one duty.
    std::vector<const Prise*> Repondus_Ailleurs(const QString& enseignant, const Examen& pour, bool surveille) const;
    QStringList Les_Jours_Feries() const;
    QStringList Manques(Semestre::Qui qui, const char* phrase) const;   // exams of the week without any supervisor or room
    QString Dire(Semestre::Qui qui, const QString& nom, const QString& rivale) const;
    QString Decrire(Semestre::Qui qui, const Prise& prise) const;   // without the room or the class that it is about
    QString Dire(const Moment& quand) const;

    const Contexte& contexte;
    const Cadre montree;
    const QHash<QString, Masques> refus;   // by folded name
    const std::vector<SessionExamens> simultanees;
    std::deque<Cadre> cadres;
    std::deque<Examen> ajoutes;
    std::vector<Prise> prises;
    mutable std::optional<QHash<QString, int>> places;   // of the rooms, and the students of the classes, by folded name
    mutable QHash<QString, int> effectifs;
    mutable std::map<std::pair<Semestre::Qui, bool>, Index> par_nom;   // with `OpResp`
};
