#pragma once

#include "common/run/Contexte.h"
#include "common/school/PeriodeMontree.h"
#include "tools/occupation/Contenu.h"
#include "tools/occupation/Salles.h"

#include <set>

namespace Zedara
{
// How high rows are and how their texts stand, by the number of details and of lines a page.
struct RegleLignes
{
    int hauteur = 300;           // twips, where the page has room for it
    QString Separateur_Lignes;   // between the details
    bool une_ligne = true;       // centred on one line, else line under line from the top left

    static RegleLignes Regler_Lignes(int Nombre_Details, int Total_L_P);
};

struct Rangee
{
    QString nom;   // as shown
    std::optional<int> places;
    std::vector<Case> cases;
};

// The rooms that are in use in one row of the timetable's day.
struct Total
{
    Creneau creneau;
    int Places_Creneau = 0;
    std::optional<int> Enseignants_Creneau = {};   // while boxes show nothing but teachers

    QString Texte() const;   // "70" or "70/3"
};

// One page of rooms on one day, as values.
struct Planche
{
    PeriodeMontree periode;
    QDate date;
    RegleLignes regle;
    int par_page = 1;
    std::vector<Rangee> rangees = {};
    std::vector<Total> totaux = {};   // without those of nothing
    Details details = {};
    bool ferie = false;   // the date is a holiday

    bool Contient(const Case& une) const;   // with the same sessions, whoever is marked absent from them
};

// What the user has chosen to see, and the page that it gives.
class Occupation
{
public:
    Occupation(Contexte& contexte, const PeriodeMontree& periode, const QDate& aujourdhui = QDate::currentDate());

    Details details;
    bool rattrapages = false;      // free rooms show the make-up sessions of the date
    bool Comptage_Actif = false;   // totals are made, over the pages that were seen since the day or the list changed

    const PeriodeMontree& Periode() const { return periode; }
    const QDate& Date() const { return date; }
    // Number of the period whose sessions are held on the date: the chosen one, or Ramadan within it. 0 when the date lies in another.
    int Tranche_Du_Jour() const;
    int Semaine_Du_Jour() const;   // 1 week A, 2 week B; 0 outside all periods
    const Pagination& Pages() const { return pages; }

    // An exam week keeps the day of the week; back in the teaching, the day is the Monday of this week.
    void Choisir_Periode(const PeriodeMontree& nouvelle);
    void Choisir_Jour(int jour);   // 1 Monday … in the shown week
    void Choisir_Date(const QDate& voulue);
    void Suivre(const QDate& jour);   // the present week goes on with the calendar, another one stays
    void Filtrer(const FiltreSalles& nouveau);
    void Poser_Lignes(int Total_L_P);
    void Tourner(int nombre) { pages.Tourner(nombre); }

    Planche Composer() { return Composer(rattrapages); }
    Planche Composer(bool avec_rattrapages);   // whatever is shown

private:
    class Journee;

    QDate Debut(const QDate& jour) const;   // of the school's week around it
    QDate Lundi_Present() const;
    void Initialiser_Comptage() { pages_comptees.clear(); }
    std::vector<Salle> Remplir_Salles(std::vector<Salle> toutes);   // those that the filter keeps
    std::vector<Total> Totaux_Vides(int tranche) const;

    Contexte& contexte;
    const Libelles libelles{contexte};
    PeriodeMontree periode;
    QDate aujourdhui, date;
    FiltreSalles filtre;
    Pagination pages;
    std::set<int> pages_comptees;

    Fraiche<std::vector<Salle>> salles;
    Fraiche<QHash<QString, int>> etudiants, capacites;   // by folded class
    ExamensLus examens;
};
}
