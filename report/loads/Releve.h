#pragma once

#include "common/school/Libelles.h"
#include "common/school/Rattrapages.h"
#include "report/lists/Lecture.h"
#include "report/loads/Absences.h"

namespace Rapports
{
// One group of an absence, of a make-up session or of a supervised test.
struct Constat
{
    enum Genre { Absence, Remplacement, Devoir };

    Genre genre;
    const SeanceLue* seance;
    QString horaire;
    QString matiere;   // as it is stored; what follows is as pages show it
    QString salle;
    QString autre;   // the teacher in the listing of a class, the classes in that of a teacher
};

// In two columns: without the supervised tests.
std::vector<Rattrapee<Constat>> Associer_Rattrapages(const std::vector<Constat>& constats);

// What the absence reports list, read once for all the classes or teachers of a choice.
class Releve
{
public:
    // `comme_prevu`: every line of a teacher names its classes as his planned hours do, be the session common or not.
    Releve(Lecture& lecture, const ChoixAbsences& choix, bool comme_prevu = false);

    // The absences of a class or a teacher, then the other sessions, each by date and hour.
    std::vector<Constat> Lister(const QString& nom);

    // The weekly sessions of a teacher, by hour.
    const std::vector<const SeanceLue*>& Emplois_De(const QString& enseignant);
    // The classes that the timetable gives him at the place of this session.
    QStringList Classes_Prevues(const SeanceLue& seance, const QString& enseignant);
    // Those for which it is recorded as missed, or as made up.
    QStringList Classes_Notees(Constat::Genre genre, const SeanceLue& seance, const QString& enseignant) const;
    QString Joindre(const QStringList& classes);   // "GI1/ 2/ 3"; "" when there is none

    // Gives each name of the choice to `travail`. False when it was stopped.
    bool Parcourir(const Suivi& suivi, const std::function<void(const QString& nom)>& travail) const;

private:
    // Rows, and those that name each class or teacher, by date and hour.
    struct Table
    {
        std::vector<SeanceLue> seances;
        QHash<QString, std::vector<const SeanceLue*>> par_nom;

        const std::vector<const SeanceLue*>& De(const QString& nom) const;
    };

    Condition Condition_Nom() const;
    Table Lire(Lecture::Table table) const;
    std::optional<Constat::Genre> Genre_Rattrapage(const SeanceLue& seance) const;
    Constat Ligne(Constat::Genre genre, const SeanceLue& seance, int bloc, const QString& nom);
    QString Classe_Ligne(Constat::Genre genre, const SeanceLue& seance, const QString& enseignant);
    const SeanceLue& Place_Actuelle(const SeanceLue& absence, const QString& enseignant);

    Lecture& lecture;
    const Libelles libelles{lecture.contexte};
    const ChoixAbsences choix;
    const bool comme_prevu;
    Table absences, rattrapages;
    std::optional<Table> emplois;   // read when first asked for
};
}
