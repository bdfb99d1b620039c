#pragma once

#include "common/sessions/Semaine.h"
#include "common/sessions/Vue.h"
#include "timetable/attendance/PartAbsente.h"
#include "timetable/attendance/SeancePointee.h"
#include "timetable/views/Constats.h"

// What has to be asked before a mark is made, because the session has several parts.
struct QuestionsPart
{
    bool semaine = false, groupe = false;

    static QuestionsPart Absence(const Seine& seance);
    static QuestionsPart Presence(const Seine& seance);
};

// Answers to these questions. Without an answer it is the first half of the week cycle, and its main part.
PartAbsente Part_Choisie(int semaine, int groupe);   // week 1 or 2; group 1 to 3, 0 the whole class, -1 no answer

// The session as an absence row holds it: the part and its absent teachers, the rest empty. The session itself stays as it is.
Seine Restreindre_Seance(const Seine& seance, const PartAbsente& part, const std::optional<PartAbsente::Enseignants>& absents = {});

// The sessions of one cell as one, under their stored names. Each part is that of the class which has the shown teacher or room in it.
Seine Reunir(const std::vector<SeanceDeDate>& seances, const Vue& vue);

// The classes that one absence mark stands for: those of what is shown, and those that were absent with them from a common session.
QStringList Classes_Absentes(const std::vector<SeanceDeDate>& absences, const Vue& vue, const Position& place);

// Whom and what a presence or a session that nobody held is recorded for.
QString Matiere_Choisie(const Seine& seance, const PartAbsente& part);
QString Personne_Presente(const Seine& seance, const Vue& vue, const PartAbsente& part);
struct SalleVide
{
    QString salle;
    std::array<QString, 3> enseignants;
};
SalleVide Salle_Absente(const Seine& seance, const Vue& vue, const PartAbsente& part);

// The records of the attendance mode: who was there, who was absent, which session nobody held. Each call gives whether the
// record stands afterwards: the mark on the cell follows it. A second mark takes the record back, for those who may.
class Pointages
{
public:
    // `Niveau_Privilege`: 0 and 2 may take records back.
    Pointages(Base& base, int Niveau_Privilege) : base(base), corriger(Niveau_Privilege == 0 || Niveau_Privilege == 2) {}

    // A click on a cell without the mark takes nothing back: a record that is there was made at another station meanwhile.
    Pointages Retirant(bool marque_vue) const;

    enum Table { Abscence, AbsenceGlobale };
    // Records or takes back the absence of a session, for all its classes or for none. `seance` is the part that was absent,
    // `cellule` holds the whole session. Nobody who is recorded present can be absent: such teachers are left out.
    bool Nvalider_Abscence(
        const SeancePointee& ou, const Cellule& cellule, const Seine& seance, bool marquer, int Choix_Abs, Table table = Abscence);

    void Oublier_Absences(const SeancePointee& ou, const QStringList& classes, const std::vector<Table>& tables);   // of just these
    Seine Sans_Les_Presents(const SeancePointee& ou, Seine seance) const;

    // Turns the presence of each person over. Nobody who is recorded absent can be present.
    bool Set_Presence(const SeancePointee& ou, const QStringList& personnes);
    // The session was not held in its room.
    bool Set_Absence_Globale(const SeancePointee& ou, const SalleVide& vide);

    bool Presence_Existe(const QString& personne, const Position& position, const QDate& jour) const;
    bool Enseignant_Absent(const QString& enseignant, const Position& position, const QDate& jour) const;
    bool Absence_Globale_Salle_Existe(const QString& salle, const Position& position, const QDate& jour) const;
    bool Absence_Globale_Existe(const QString& salle, const Position& position, const QDate& jour, const QString& enseignant) const;

private:
    QStringList Classes(const SeancePointee& ou, const Cellule& cellule) const;
    bool Basculer(const QString& table, const QString& qui, const QString& nom, const SeancePointee& ou, const QStringList& autres,
        const QVariantList& valeurs);

    Base& base;
    bool corriger;
};
