#pragma once

#include "common/school/JourTenu.h"
#include "common/school/Pointages.h"
#include "common/sessions/Engagement.h"
#include "controls/windows/Intervalle.h"
#include "timetable/loads/Charges.h"

#include <QSet>

class Libelles;

// A session that a teacher held on a date.
struct SeanceTenue
{
    enum Marque { Aucune, Absent, Classe_Absente, Non_Tenue, Rattrapage, Rattrapage_Sans_Classe };

    QDate date;
    QString matiere;
    QStringList classes;      // several attend a common session
    Creneau horaire;          // without the minutes that he came late or left early
    Repartition conversion;   // what an hour of it counts for in his grade
    Marque marque = Aucune;

    double Heures() const { return marque == Aucune || marque == Rattrapage ? horaire.duree / 60.0 : 0; }
    QString Texte_Marque() const;
    QString Matiere(const Noms& noms) const { return noms.Traduire_Nom(matiere, Noms::Matiere); }   // as it is printed
    QString Classe(const Libelles& libelles) const;
};

// The statement of a teacher: the sessions of the timetable, week by week, then the make-up sessions.
using Releve = std::vector<SeanceTenue>;

// The statement as lines with tabs: column titles, an empty line, a line a session.
QStringList Lignes_Releve(const Releve& releve, const Contexte& contexte);

// What was recorded between two dates, read once for the statements of many teachers.
class Releves
{
public:
    // `tranche` is a semester's number or Charge::Annee; make-up sessions count whatever their semester.
    Releves(const Contexte& contexte, const Intervalle& intervalle, int tranche);

    Releve Etablir(const DossierCharge& dossier) const;
    // He is paid for no session of the timetable, only because no presence is marked.
    bool Sans_Presence(const DossierCharge& dossier) const;
    // The first date on which he is paid for a lesson while its classes sit an exam, neither of its subject nor watched by him: a semester
    // holds exam weeks.
    QDate Paye_Pendant_Un_Examen(const Releve& releve, const QString& enseignant) const;

private:
    using Seances = std::vector<const DossierCharge::Seance*>;

    // A day of teaching.
    struct Jour : JourTenu
    {
        bool cours;     // the semester has begun, and isn't over: its first and last weeks need not be whole
        bool demande;   // else it only tells to which session a mark belongs
        bool ramadan;
    };
    // One session of a teacher on a date, as it is stored for each of its classes.
    struct Prevue
    {
        QDate date;
        Creneau horaire;
        int semaine;    // in which he has it; in the other one, only a mark tells that he gave it all the same
        bool comptee;   // without a mark
        bool rattrapage;
        bool demandee;
        Seances seances;
        bool pointee = false;   // he was marked present at this very session
        bool manquee = false;   // likewise absent, where he has nothing any more

        bool Est_Dans(const QDate& jour, const Position& rangee) const;
        Repere Reperer() const;
    };
    struct Marque
    {
        Repere seance;              // for which it was made
        int apres = 0, avant = 0;   // minutes that he came after its start, and left before its end
    };
    using Marques = QHash<QString, std::vector<Marque>>;   // by date, row of the grid and name
    // A make-up session, or one as it was when he was marked present or absent, for each of its classes.
    struct Datee
    {
        QDate date;
        std::vector<DossierCharge::Seance> seances;

        Seances Toutes() const
        {
            Seances toutes;
            for (const DossierCharge::Seance& seance : seances)
                toutes.push_back(&seance);
            return toutes;
        }
    };
    using Datees = QHash<QString, std::vector<Datee>>;   // by folded name of a teacher

    void Lire_Jours(const Contexte& contexte, int tranche);
    const Jour* Jour_De(const QDate& date) const;   // none on a holiday, and outside all periods
    void Lire_Pointages(const Base& base);
    bool Est_D_Un_Rattrapage(const Ligne& presence) const;
    std::optional<Datee> Lire_Pointee(const Ligne& presence) const;
    void Lire_Classes_Absentes(const Base& base);
    Datees Lire_Datees(const Base& base, const QString& table) const;
    static void Dater(Datees& datees, const QDate& date, const DossierCharge::Seance& seance);   // behind those of earlier dates
    // What he has in a row of the grid on that date.
    static std::vector<Repere> Rangee(const std::vector<Prevue>& prevues, const QDate& jour, const Position& rangee);
    std::vector<Prevue> Prevoir(const DossierCharge& dossier) const;
    void Reprendre_Pointees(std::vector<Prevue>& prevues, const QString& enseignant) const;
    void Reprendre_Manquees(std::vector<Prevue>& prevues, const QString& enseignant) const;
    Creneau Heures_Du_Ramadan(
        const SeanceTenue& tenue, const DossierCharge::Seance& notee, const QString& enseignant, const std::vector<Prevue>& prevues) const;
    std::optional<SeanceTenue> Tenir(const DossierCharge& dossier, const Prevue& prevue, const std::vector<Prevue>& prevues) const;
    bool Absence_Collective(const DossierCharge::Seance& seance, const QString& matiere, const Prevue& prevue) const;

    Intervalle intervalle;
    bool Presence_Reelle;          // only sessions with a recorded presence count
    bool Absence_Globale_Reelle;   // a session is lost when it is marked as not held, else when all its students were absent
    std::vector<Jour> jours;       // in order
    Marques presences, absences, non_tenues, retards;
    QSet<QString> classes_absentes;
    Datees rattrapages, pointees, manquees;
    QHash<QString, std::vector<Engagement>> examens;   // by date and class; none where only recorded presences count
};
