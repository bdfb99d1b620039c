#pragma once

#include "common/school/SeancePointee.h"
#include "common/sessions/Semaine.h"

class Contexte;

// A room in which nobody held the session, and who should have.
struct SalleVide
{
    QString salle;
    std::array<QString, 3> enseignants;

    Seine Part_De(Seine seance) const;   // just the groups that they have; without teachers those in the room
};

// One that was marked as not held, as the absence of its teachers would stand in `Abscence`: for one class, with just the groups that the
// mark is about.
struct SeanceNonTenue
{
    SeancePointee ou;
    Seine seine;
};

// The records of attendance: who was there, who was absent, which session nobody held. Each call gives whether the
// record stands afterwards: the mark on the cell follows it. Only those who may take one back.
class Pointages
{
public:
    // `Niveau_Privilege`: 0 and 2 may take records back.
    Pointages(Base& base, int Niveau_Privilege) : base(base), corriger(Niveau_Privilege == 0 || Niveau_Privilege == 2) {}

    enum Table { Abscence, AbsenceGlobale };
    // Records or takes back the absence of a session, or of this part of it, for all its classes or for none, each with its own groups.
    // Nobody who is recorded present can be absent: such teachers are left out.
    bool Nvalider_Abscence(
        const SeancePointee& ou, const Seine& seance, bool rattrapage, bool marquer, int Choix_Abs, Table table = Abscence);
    // The same for the one class of `ou`, with just this part. False when it holds nothing, or only teachers who were there.
    bool Noter_Absence(const SeancePointee& ou, const Seine& seance, int Choix_Abs, Table table = Abscence);

    // A class has one record a session, whichever of its groups had no teacher. These two leave the other groups as they are.
    // `entiere`: the session with all its groups.
    bool Noter_Absence_Groupe(const SeancePointee& ou, const Seine& entiere, const Seine& absente, int bloc);
    void Oublier_Absence_Groupes(const SeancePointee& ou, const Seine& entiere, const std::vector<int>& blocs);
    std::optional<Seine> Lire_Absence(const SeancePointee& ou, const Seine& entiere) const;
    static int Blocs_Absents(const Seine& absence);   // those that a record names, a bit each
    // The groups of a session that the class of another one attends with it, under the same teacher.
    static std::vector<int> Blocs_Communs(const Seine& seance, const Seine& autre);
    // Who isn't in that group yet takes a free place of it.
    static void Joindre(Seine& seance, int bloc, const Seine::Bloc& partie);
    // Two programs may each have recorded somebody of the same session.
    static void Joindre(Seine& absence, const Seine& autre);

    // Between two days, but for what stands among the absences already. None in a school that pays such sessions all the same.
    static std::vector<SeanceNonTenue> Non_Tenues(
        const Contexte& contexte, const QDate& premier, const QDate& dernier, const QString& enseignant = {});   // only his

    // Whether a record of absence is about this session, and not about the one that it has replaced on that date.
    static bool Vise(const Seine& absence, const Seine& seance);
    // Of just these classes; `seance`: only what is about this one.
    void Oublier_Absences(
        const SeancePointee& ou, const QStringList& classes, const std::vector<Table>& tables, const std::optional<Seine>& seance = {});
    struct Oubliees
    {
        QStringList presents;   // teachers
        int absents = 0;        // of the roll: students, or the class itself
    };
    // Takes along what was marked on a make-up session that is gone, but for what may have been marked on a lesson of that week, A (1) or
    // B (2). The roll follows a session that only moved: nobody would call it again. Gives the presences and the roll that are gone.
    Oubliees Oublier_Rattrapage(
        const SeancePointee& ou, const Seine& rattrapage, int semaine, const std::optional<SeancePointee>& vers = {});
    Seine Sans_Les_Presents(const SeancePointee& ou, const Seine& seance) const;

    // A student who was not there. `effectif`: how many the class was; others may join or leave it before it is asked whether all were
    // absent.
    void Noter_Etudiant(const SeancePointee& ou, const QString& ident, const QString& nom, const QString& prenom = {}, int effectif = 0);
    // A class that has not come stands among the students, under its own name.
    void Noter_Classe_Entiere(const SeancePointee& ou);
    void Oublier_Classe_Entiere(const SeancePointee& ou);

    // What a cell shows: several sessions, when it joins some of different hours.
    using Moments = std::vector<SeancePointee>;
    // Records presences or takes them back. Nobody who is recorded absent can be present. `classe` may join several names: "C\D".
    bool Set_Presence(const Moments& moments, const QString& personne, bool present);
    // These sessions were not held, each in its room; or this is taken back.
    using Vides = std::vector<std::pair<SeancePointee, SalleVide>>;
    bool Set_Absence_Globale(const Vides& vides, bool non_tenues);
    void Effacer(const QString& table, const QVariantList& marques);   // by their numbers

    bool Presence_Existe(const QString& personne, const SeancePointee& ou) const;
    bool Enseignant_Absent(const QString& enseignant, const SeancePointee& ou) const;
    bool Absence_Globale_Existe(const SeancePointee& ou, const SalleVide& vide) const;

private:
    std::vector<std::pair<QString, Seine>> Classes(const SeancePointee& ou, const Seine& seance, bool rattrapage) const;
    // Rows of the class of `ou`.
    QVariantList Absences_Notees(const SeancePointee& ou, Table table, const std::optional<Seine>& seance = {}) const;
    void Effacer_Absences(const SeancePointee& ou, Table table, const std::optional<Seine>& seance);
    void Remplacer_Absence(const SeancePointee& ou, const Seine& entiere, const Seine& absence);
    // The numbers of the marks that somebody, or a room, has for a session.
    QVariantList Marques(const QString& table, const QString& qui, const QString& nom, const SeancePointee& ou) const;
    struct Marque
    {
        SeancePointee ou;
        std::vector<std::pair<QString, QString>> porteurs;   // columns and names: it is written for the first one, and found by each
        QVariantList autres;
    };
    static Marque Marque_De(const SeancePointee& ou, const SalleVide& vide);
    QVariantList Notees(const QString& table, const std::vector<Marque>& marques) const;
    bool Noter(const QString& table, const std::vector<Marque>& marques, const QStringList& autres, bool voulue);

    Base& base;
    bool corriger;
};
