#pragma once

#include "tools/grades/Choix.h"
#include "tools/grades/Tables.h"

namespace Notes
{
// The marks of one class in one subject and period, as they are being entered. Averages and ranks are never typed: they follow.
class Fiche
{
public:
    enum Colonne { Numero, Code, Nom, Test, TP, DS, Autre, EX, Moy, Classement, Appreciation, Nb_Colonnes };
    static bool Est_Epreuve(int colonne) { return colonne >= Test && colonne <= EX; }
    static size_t Epreuve(int colonne) { return size_t(colonne - Test); }
    static QStringList Titres();

    struct Eleve
    {
        Etudiant etudiant;
        Marques marques = {};   // those without a share, too
        QString appreciation = {};
        Releve lu = {};   // what was stored when the user last saw it

        bool Modifie() const { return marques != lu.marques || appreciation != lu.Apprecia; }
    };

    // Why nothing was stored; or, after a save, what could not be part of it.
    struct Bilan
    {
        QStringList partis = {};      // have left the class, with the marks that waited for them
        QStringList arrives = {};     // have come into it since the marks were read, between two others
        QStringList depasses = {};    // another station has changed these students' marks or names: saving again replaces the marks
        bool autre_poids = false;     // … or has stored another weighting set, which now holds unless the user had chosen one, too
        QStringList sans_note = {};   // an appreciation is stored only with a mark

        bool Enregistre() const { return depasses.isEmpty() && !autre_poids; }
    };

    Fiche() = default;
    // As it is stored, with the weighting set that it was stored with; without marks, with the `choisi` one if there is such a set. Without
    // a subject it only lists the students.
    Fiche(const Base& base, QString classe, Periode periode, Cours cours, int choisi = 0);

    void Charger_Coefficient(const Base& base, int numero);   // what was typed stays. Erreur when there is no such set
    // Takes over what other stations have stored, unless something typed waits: the save will then compare.
    Bilan Rafraichir(const Base& base);

    void Noter(size_t eleve, size_t epreuve, const Note& note) { eleves[eleve].marques[epreuve] = note; }
    void Apprecier(size_t eleve, const QString& phrase) { eleves[eleve].appreciation = phrase; }
    void Reclasser();   // best first, and with ranks from now on

    // All or nothing. A class that has been ranked once is ranked anew, so that stored ranks always fit stored averages.
    Bilan Enregistrer_Notes(Base& base);

    const std::vector<Eleve>& Eleves() const { return eleves; }
    QString Nommer(const Etudiant& etudiant) const;   // namesakes with their number, which the grid shows, too
    const Poids& Poids_Courant() const { return poids; }
    // Whether nobody has to choose the weighting of imported marks: most of the class has this one, or nobody has another, and no other of
    // its coefficient counts just the tests that they have.
    bool Poids_Evident(const std::map<int, Poids>& jeux) const;
    // Stored marks may count 1 only because nobody could choose the coefficient of their subject's record, or have that of the first
    // weighting that the school has added: the same weighting with the record's.
    std::optional<Poids> Poids_Propose() const;
    // What counts 0 for the whole class, because nobody has a mark in it; and the first weighting that does without, 0 for none.
    struct Vides
    {
        QStringList epreuves = {};
        int autre_poids = 0;
    };
    Vides Epreuves_Vides(const std::map<int, Poids>& jeux) const;
    bool Au_Programme(const Base& base);               // false once its subject has left the timetable; a new name is taken over
    bool Par_Moyenne() const { return par_moyenne; }   // the students stand best first, and not by name

    int Nb_Modifiees() const;    // cells that wait
    int Nb_Remplacees() const;   // stored marks that the save would change
    // Whose average it would change, though the user has neither touched his marks nor seen it: he brought it from another class.
    QStringList Repeses() const;
    bool Modifiee(int ligne, int colonne) const;
    bool A_Valider() const;         // something that is shown is not stored: a mark, the ranks or the weighting set
    bool Parts_Corrigees() const;   // the stored averages are not those of the shares: worth storing, but nobody's work

    Marques Marques_Montrees(size_t eleve) const { return poids.Retenir(eleves[eleve].marques); }
    std::vector<Note> Moyennes() const;
    std::vector<Rang> Rangs_Montres() const;   // none before Reclasser
    std::vector<QStringList> Lignes() const;   // as they are shown, by Colonne

    QString classe;
    Periode periode;
    Cours cours;

private:
    Bilan Charger_Notes(const Base& base);   // drops what was typed
    Bilan Relire(const Base& base);
    void Placer_Les_Nouveaux(const std::vector<Etudiant>& etudiants, Bilan& bilan);
    QStringList Ecrire(Base& base);                             // who has an appreciation and no mark
    void Peser(const std::map<int, Poids>& jeux, int numero);   // by this set from now on, if it still exists
    void Comparer_A_La_Fiche(const std::map<int, Poids>& jeux, int de_la_fiche);
    int Coefficient_Enregistre() const;   // 0 while no mark is stored

    std::vector<Eleve> eleves;
    QStringList fiches_matiere{"0"};   // the numbers of its subject's records
    Poids poids;
    int poids_lu = 0;                         // its number when the user last saw it: another one is his choice
    std::optional<Poids> poids_de_la_fiche;   // its coefficient, with the weighting of the marks as they were read
    bool classee = false, par_moyenne = false;
};
}
