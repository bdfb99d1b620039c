#pragma once

#include "common/sessions/Position.h"
#include "platform/Base.h"

#include <QString>

#include <array>
#include <functional>

// Whether a name is among these, as the database compares.
bool Contient(const QStringList& noms, const QString& nom);

// One session: the 41 texts that a row of `Emplois` and a cell of the grid hold.
// Six blocks of subject, room and three teachers, then what the session says as a whole.
class Seine
{
public:
    static constexpr int nombre = 41;
    enum Case {
        Code = 0,
        Classe = 31,
        Type = 32,
        Type_Debut = 33,
        Duree_Debut = 34,
        Type_B = 35,
        Type_2B = 36,
        Numero = 37,
        Duree = 38,
        Commune = 39,
        Debut = 40
    };

    // What one group has in one half of the week cycle. Blocks 0 to 2 are the groups of week A or of every week, 3 to 5 of week B.
    struct Bloc
    {
        QString matiere = {}, salle = {};
        std::array<QString, 3> enseignants = {};

        bool operator==(const Bloc&) const = default;
    };
    static constexpr int blocs = 6, premier_bloc_B = 3;

    // Slot by number, for what stores or copies all slots in order; one outside 0 to 40 is an Erreur.
    const QString& Get_Seine(int index) const;
    void Set_Seine(int index, const QString& texte);
    const QString& operator[](int index) const { return Get_Seine(index); }

    const FormeSemaine& Forme() const { return ::Forme(cases[Code]); }
    const QString& Matiere(int bloc = 0) const { return cases[Case_Matiere(bloc)]; }
    const QString& Salle(int bloc = 0) const { return cases[Case_Salle(bloc)]; }
    const QString& Enseignant(int bloc = 0, int rang = 0) const { return cases[Case_Enseignant(bloc, rang)]; }
    const QString& Responsable(int rang) const { return cases[Case_Responsable(rang)]; }   // of an exam, 0 to 2
    Bloc Lire_Bloc(int bloc) const;
    const QString& Nom_Classe() const { return cases[Classe]; }
    int Numero_Type() const { return Nombre(Type); }
    int Numero_Type_B() const { return Nombre(Type_B); }
    int Type_Semaine_B() const { return Numero_Type_B() != 0 ? Numero_Type_B() : Numero_Type(); }   // its own, or else that of week A
    // A mixed session starts as another type for some minutes. Type 0: it does not; 0 minutes: for half of its length.
    int Numero_Type_Debut() const { return Nombre(Type_Debut); }
    int Minutes_Debut() const { return Nombre(Duree_Debut); }
    bool Est_Commune() const;
    bool Vide() const { return Matiere().isEmpty(); }
    // Start and length; nothing when no start is stored.
    std::optional<Creneau> Horaire() const;

    void Poser_Matiere(int bloc, const QString& nom) { cases.at(Case_Matiere(bloc)) = nom; }
    void Poser_Salle(int bloc, const QString& nom) { cases.at(Case_Salle(bloc)) = nom; }
    void Poser_Enseignant(int bloc, int rang, const QString& nom) { cases.at(Case_Enseignant(bloc, rang)) = nom; }
    void Poser_Responsable(int rang, const QString& nom) { cases.at(Case_Responsable(rang)) = nom; }
    void Poser_Bloc(int bloc, const Bloc& contenu);   // {} empties it
    void Poser_Forme(CodeSemaine code) { cases[Code] = QString::fromUtf16(::Forme(code).texte); }
    void Poser_Classe(const QString& nom) { cases[Classe] = nom; }
    void Poser_Type(int type) { cases[Type] = QString::number(type); }
    void Poser_Type_B(int type) { cases[Type_B] = QString::number(type); }
    void Poser_Type_Debut(int type, int minutes);
    void Poser_Debut(int minutes);   // since midnight
    void Poser_Duree(int minutes) { cases[Duree] = QString::number(minutes); }
    void Poser_Horaire(const Creneau& horaire);
    void Poser_Commune(bool commune);

    bool Enseignant_Du_Bloc(int bloc, const QString& nom) const;                               // as the database compares
    bool Nomme_Enseignant(const QString& nom) const { return Contient(Enseignants(), nom); }   // in any block
    bool Nomme_Salle(const QString& nom) const { return Contient(Salles(), nom); }
    QStringList Enseignants() const;    // of all blocks, in order; one may stand there twice
    QStringList Responsables() const;   // of an exam: the third place keeps all further names, joined
    QStringList Salles() const;
    // Several classes attend a part of both together: one subject, at the same start and in a week of both, in one room. Where two common
    // sessions have no room yet, their teachers tell.
    bool Partage(const Seine& autre) const;
    // Joined by "/", each as `montrer` shows it.
    QString Texte_Enseignants(int bloc, const std::function<QString(const QString&)>& montrer = {}) const;

    bool operator==(const Seine&) const = default;

private:
    int Nombre(Case index) const;
    static constexpr size_t Case_Matiere(int bloc) { return size_t(5 * bloc + 1); }
    static constexpr size_t Case_Salle(int bloc) { return Case_Matiere(bloc) + 1; }
    static constexpr size_t Case_Enseignant(int bloc, int rang) { return Case_Salle(bloc) + 1 + size_t(rang); }
    // An exam has no third group: those who answer for it stand from the last teacher of the second on.
    static constexpr size_t Case_Responsable(int rang) { return Case_Enseignant(1, 2) + size_t(rang); }

    std::array<QString, nombre> cases;
};

// How a session stands in a row of `Emplois`, `Ratrap`, `Abscence`, `AbsenceGlobale` and `Propositions`.
namespace ColonnesSeance
{
struct Colonne
{
    const char16_t* nom;
    int index;   // slot, -1 for none
};

// In table order. Rows are read and written by these names.
extern const std::array<Colonne, 43> colonnes;

const QStringList& Noms();
QString Liste();   // "`Classe`, `Seance`, …", for SELECT and INSERT

// The row must hold the columns of Liste, in that order, from its first column on.
Seine Lire(const Ligne& ligne);

// What a row stores for this session, in the order of Liste.
QVariantList Valeurs(const Seine& seine, const QString& classe, const Position& position, int tranche);

// "INSERT INTO … VALUES (…)" for the values of Valeurs, followed by those of further columns.
QString Insertion(const QString& table, const QStringList& autres = {});

const QStringList& Enseignants();   // the 18 teacher columns
const QStringList& Salles();        // the 6 room columns
}
