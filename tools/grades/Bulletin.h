#pragma once

#include "tools/grades/Choix.h"
#include "tools/grades/Tables.h"

#include <set>

namespace Notes
{
// The report card of one student for one period, made of what the entry window has stored, or would store of imported marks.
struct Bulletin
{
    enum Colonne { Co, Matiere, Test, TP, DS, Autre, Exa, Moy, Classement, MinC, MoyC, MaxC, Appreciation, Nb_Colonnes };
    static constexpr int lignes_minimales = 19;   // of the grid and of the template
    static QStringList Titres();

    struct Resultat
    {
        double coefficient = 1;
        Releve releve = {};
        std::array<Note, 3> classe = {};   // the lowest, mean and highest average of the class in this subject
    };

    static Bulletin Lire(const Base& base, const QString& classe, const Periode& periode, const Etudiant& etudiant);

    std::vector<QStringList> Lignes(const Noms& noms) const;   // as they are shown, by Colonne

    QString classe = {};
    Periode periode = {};
    Etudiant etudiant = {};
    std::vector<Resultat> resultats = {};
    Note moyenne = {};      // a subject without an average counts 0 with its whole coefficient; none without a subject
    Rang rang = {};         // of that average in the class
    QString conseil = {};   // what the class council says, as it was typed

    QStringList sans_moyenne = {};      // subjects of the class whose imported marks wait for a weighting
    QStringList anciennes_parts = {};   // those with averages of old shares, or of the class that somebody has left
    // By which each subject of the class counts, also for who has come from another.
    std::map<QString, std::set<double>> coefficients = {};
    // By subject, for how many students each test counts 0, because its mark is missing.
    std::map<QString, std::array<int, epreuves>> manquantes = {};
    // By subject that nearly all have, how many have marks in others only: it isn't on their cards, and their rank may rise.
    std::map<QString, int> sans_note = {};
};
}
