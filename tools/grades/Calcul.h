#pragma once

#include <QString>
#include <QVariant>

#include <array>
#include <map>
#include <optional>
#include <vector>

namespace Notes
{
// A mark or an average out of 20, in hundredths: two that read the same are the same, and tie. Empty while there is none.
using Note = std::optional<int>;
using Rang = std::optional<int>;

inline constexpr size_t epreuves = 5;   // Test, TP, DS, Autre, EX, always in this order
inline constexpr int note_maximale = 2000;
using Marques = std::array<Note, epreuves>;

// A weighting set: a row of `Coefficient`.
struct Poids
{
    static constexpr int premier = 1;

    int numero = premier;
    bool dernier = false;                                    // no set follows it
    double Coef = 1;                                         // of the subject in the general average
    std::array<double, epreuves> parts{20, 20, 20, 0, 40};   // per cent of the subject's average

    bool Compte(size_t epreuve) const { return parts[epreuve] != 0; }
    Marques Retenir(Marques marques) const;                              // those that count: the others are stored, and shown nowhere
    bool Compte_Juste(const std::array<bool, epreuves>& notees) const;   // these and no others
    QString Part(size_t epreuve) const;                                  // "20%"
};

int En_Centiemes(double valeur);        // halves go up
QString Texte_Note(const Note& note);   // "05.0", "12.25", as a reader sees it; "" for none
QVariant Valeur_De(const Note& note);   // as a table or a workbook takes it: a number out of 20, null for none
QString Texte_Rang(const Rang& rang);
QVariant Valeur_Rang(const Rang& rang);
Note Lire_Note(const QString& texte);   // with a decimal point or comma; none for what is no number from 0 to 20

// A missing mark counts 0. There is no average while all marks that count are missing.
Note Calculer_Moyenne(const Marques& marques, const Poids& poids);

// The weighting set that most students have, of how many have each; 0 without any. Who has come from another class brings marks that weigh
// as they did there.
int Poids_Commun(const std::map<int, int>& porteurs);

// The rank of each average: 1, 2, 2, 4. An average of 0 has none.
std::vector<Rang> Rangs(const std::vector<Note>& moyennes);
}
