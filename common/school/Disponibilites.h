#pragma once

#include "common/sessions/Semaine.h"

#include <QSet>

// Rows of the week that are refused, wished or reserved: for each day a number whose bit r-1 stands for row r.
struct Masques
{
    static constexpr int dimanche = 7;

    std::array<int, dimanche + 1> jours{};   // by day number

    bool Contient(const Position& p) const { return p.Valide() && (jours[size_t(p.jour)] >> (p.rangee - 1) & 1) != 0; }
    void Mettre(const Position& p, bool oui);

    static QString Colonnes();   // "`Lundi`, … `Samedi`"
    // As a row holds them. A week with a Sunday lacks another day (`Horaires::Jour_Absent`): Sunday is stored in the column of that one.
    static Masques Lire(const Ligne& ligne, int premiere_colonne, int jour_absent = dimanche);
    QVariantList Valeurs(int jour_absent = dimanche) const;
    bool operator==(const Masques&) const = default;

    // Of a table that has a row for each name, or one for each semester: by folded name. Of several, the first counts.
    static QHash<QString, Masques> Lire_Tous(const Base& base, const QString& table, std::optional<int> tranche, int jour_absent);
    static bool Marques(const Base& base, const QString& table);   // whether anybody has marked anything there
    // Changes a teacher's row, which he has afterwards in any case.
    static void Changer(Base& base, const QString& table, const QString& enseignant, int tranche, int jour_absent,
        const std::function<Masques(const Masques& stockes)>& changer);
};

// When teachers cannot or would rather teach, and what they teach: read once for a semester.
class Disponibilites
{
public:
    Disponibilites(const Base& base, int tranche, int jour_absent = Masques::dimanche);

    Masques Refus(const QString& enseignant) const { return refus.value(Base::Plier(enseignant)); }
    Masques Souhaits(const QString& enseignant) const { return souhaits.value(Base::Plier(enseignant)); }
    bool Est_Propose(const QString& enseignant, const Position& position) const;   // he proposes a session there
    // Whether a program may plan him there: where he wishes or proposes to teach. Who has told neither takes any place but those that he
    // refuses.
    bool Accepte(const QString& enseignant, const Position& position) const;

    // Pedagogical days: those of a subject, and the one that a teacher keeps of them. Group 2 keeps the second one,
    // everybody else the first.
    Masques Jours_Ped_Matiere(const QString& matiere) const { return jours_ped.value(Base::Plier(matiere)); }
    Masques Jour_Ped(const QString& enseignant) const;

    // The subject of a teacher's record, or else the first of the list of specialities.
    QString Obtenir_Specialite(const QString& enseignant) const;
    QString Specialite_Enseignant(const QString& enseignant) const { return enseignants.value(Base::Plier(enseignant)).specialite; }
    // By either of them.
    QStringList Specialistes(const QString& matiere) const { return specialistes.value(Base::Plier(matiere)); }

private:
    struct Enseignant
    {
        QString specialite;
        int groupe = 1;
    };

    // By folded name.
    QHash<QString, Masques> refus, souhaits, jours_ped;
    QHash<QString, Enseignant> enseignants;
    QHash<QString, QString> premieres_specialites;
    QHash<QString, QStringList> specialistes;
    QSet<std::pair<QString, QString>> propositions;   // teacher, position code
    QSet<QString> exprimes;                           // teachers who have told where they would like to teach
    const int jour_absent;
};

// The semesters in use, each read again only after somebody has written one of these tables.
class DisponibilitesFraiches
{
public:
    std::shared_ptr<const Disponibilites> Lire(const Base& base, int tranche, int jour_absent);

private:
    std::map<int, Fraiche<std::shared_ptr<const Disponibilites>>> fraiches;
};
