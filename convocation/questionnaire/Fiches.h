#pragma once

#include "platform/Base.h"

#include <array>

namespace Convocation
{
inline constexpr int questions_par_matiere = 4;   // a hand-off lists the subjects once for each
inline constexpr int niveaux = 4;                 // of satisfaction: the boxes of one question
inline constexpr int plus_de_matieres = 20, plus_de_cases_generales = 16, lettres_matiere = 20;   // what a stored sheet has room for

// One student's answers. Boxes 4g to 4g + 3 are those of one subject, or of one general question.
struct Fiche
{
    using Cases = std::vector<bool>;

    int etudiant = 0;   // his `Ident`
    QStringList matieres = {};
    std::array<Cases, questions_par_matiere> blocs = {};   // one for each question
    Cases generales = {};
    QString remarque = {};

    // The stored patterns: bit 4q + a for level a of question q, as a signed 16-bit number.
    qint16 Code_Reponses(int groupe) const;   // of the subject whose first box this is
    qint16 Code_Generales() const;

    bool Complete() const;   // every subject has an answer to the first question
};

int Bit_Actif(int valeur, int bit);                          // 1 or 0
int Reponse_Cochee(int valeur, int question, int reponse);   // both counted from 1

QStringList Lister_Classes(const Base& base);   // in stored order

// The sheets of one semester, or of the one around Ramadan, in the table Quest1, which is made when it is missing.
class Fiches
{
public:
    struct Etudiant
    {
        int ident;
        QString nom;   // surname and first name
    };

    Fiches(Base& base, int tranche);

    std::vector<Etudiant> Etudiants_Sans_Fiche(const QString& classe) const;
    int Nbr_Etudiants_Classe(const QString& classe) const;
    int Nbr_Etudiants() const;
    int Nbr_Fiches() const;
    Lignes De(const QString& classe) const;

    // False when it is of no student of the class, or of one who has a sheet in this semester.
    bool Enregistrer(const QString& classe, const Fiche& fiche);

private:
    Base& base;
    int tranche;
};
}
