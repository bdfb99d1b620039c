#pragma once

#include "platform/Base.h"

#include <array>

// What is to be taught, and by whom: the rows of `Pl_Etude`, `Specialités` and `Affectations` as values.
// Each kind of row tells its table and columns, reads itself from them and gives their values back, so that a writer needs no second list.

// One line of a study plan: a subject that the classes of a category have so many times a week.
struct LigneEtude
{
    int Ident = 0;     // given by the database; not among the columns below
    int Tranche = 0;   // period of the plan, 0 for the whole year
    QString Categorie = {};
    int Type = 1;
    QString Module = {};
    int NombreSS = 1;       // sessions a week
    bool TSemaine = true;   // every week, else every other one
    bool Groupes = false;   // the class is split in two
    bool Communs = false;
    std::optional<double> Heures = {};
    QString Debut = {};
    QString Duree = QStringLiteral("90");   // minutes, stored as text
    QString PrefJ = {}, PrefDJ = {};        // preferred day and half-day
    QString Salle = {};
    std::array<QString, 10> Enseignants = {};   // the main teacher, then those who can stand in; some are empty
    QString Regime_Ex = {};

    static constexpr char table[] = "Pl_Etude";
    static const QStringList& Colonnes();
    static std::vector<LigneEtude> Lire(const Base& base);   // all, by `Ident`
    QVariantList Valeurs() const;

    QStringList Nommes() const;   // the teachers, without the empty places
    bool Vaut_Pour(int periode) const { return Tranche == 0 || Tranche == periode; }
    bool operator==(const LigneEtude&) const = default;
};

// The subjects that a teacher can teach.
struct Specialites
{
    QString Nom = {};
    std::array<QString, 10> Matieres = {};

    static constexpr char table[] = "Specialités";
    static const QStringList& Colonnes();
    static std::vector<Specialites> Lire(const Base& base);   // all, in stored order
    QVariantList Valeurs() const;

    bool operator==(const Specialites&) const = default;
};

// The classes in which a teacher teaches one subject.
struct Affectation
{
    QString Nom = {}, Matiere = {};
    std::array<QString, 20> Classes = {};

    static constexpr char table[] = "Affectations";
    static const QStringList& Colonnes();
    static std::vector<Affectation> Lire(const Base& base);   // all, in stored order
    QVariantList Valeurs() const;

    bool operator==(const Affectation&) const = default;
};

// What a subject counts for a class, from its records; null where they tell nothing. The class's own comes first, then that of its
// category, then the general one. One that tells nothing, or is for another semester, hides none of them. Those of other classes and
// categories count only for a subject that has no other.
QVariant Coefficient_Matiere(const Base& base, const QString& matiere, const QString& classe, int periode);

std::optional<int> Minutes_Duree(const QString& texte);   // "90", "1h30" and "01:30" give 90; nothing for what is no length
std::optional<int> Duree_Tapee(const QString& texte);     // the same, but "2" typed is two hours; what is stored in the file stays minutes

// Adds rows, all or none.
template <typename T>
void Ajouter_Lignes(Base& base, const std::vector<T>& lignes)
{
    std::vector<QVariantList> valeurs;
    for (const T& ligne : lignes)
        valeurs.push_back(ligne.Valeurs());
    base.Ecrire_Tout(Base::Insertion(T::table, T::Colonnes()), valeurs);
}

// Study plans and assignments, read once and indexed. Names are compared as the database does; answers are in stored order.
// Who is a specialist of what is asked of Disponibilites. Teachers who have left the list are named by none.
class PlansEtudes
{
public:
    explicit PlansEtudes(const Base& base);

    // The lines of a category that hold in a period of the plan.
    std::vector<LigneEtude> Plan(const QString& categorie, int periode) const;
    // The teachers that the first of these lines with this subject names.
    QStringList Enseignants_Du_Plan(const QString& categorie, int periode, const QString& matiere) const;

    // The teachers to whom a subject is assigned for a class.
    QStringList Affectes(const QString& matiere, const QString& classe) const;
    std::vector<Affectation> Affectations(const QString& enseignant) const;

private:
    // By folded names.
    QHash<QString, std::vector<LigneEtude>> plans;
    QHash<QString, std::vector<Affectation>> affectations;
    QHash<std::pair<QString, QString>, QStringList> affectes;   // subject, class
};
