#pragma once

#include "common/look/AffichageSeance.h"
#include "common/school/Disponibilites.h"
#include "common/school/Listes.h"
#include "common/school/Titres.h"
#include "common/school/VueExamens.h"
#include "common/sessions/AxeTemps.h"
#include "common/sessions/Moment.h"
#include "exam/editing/Brouillon.h"
#include "exam/window/Affichage.h"

namespace Vodura
{
// The exams that the window shows: what is chosen, and the hours, dates and cells that follow from it. It knows no window, and a copy
// can be turned to another name without the window hearing of it.
class ExamensMontres
{
public:
    explicit ExamensMontres(Contexte& contexte);

    // Semesters by their place in the list. After a choice of semester or week, Relire brings what follows from it.
    const std::vector<Calendrier::Tranche>& Tranches() const { return tranches; }
    int Rang_Tranche() const { return rang; }   // -1 in a file without semesters
    void Choisir_Tranche(int nouveau);
    void Choisir_Semaine(SemaineExamen nouvelle) { vue.Semn = int(nouvelle); }
    SemaineExamen Semn() const { return SemaineExamen(vue.Semn); }
    // Below a folder for the user: a file replaces the one of its name, so each week after the first has its own.
    QString Dossier_Semaine() const { return Semn() == SemaineExamen::Examen1 ? QString() : QStringLiteral("/Examens%1").arg(vue.Semn); }

    // The date of a day (1 Monday to 6) in one of the semester's four weeks, as it stands over its column.
    QDate Date(SemaineExamen quelle, int jour) const { return Calendrier::Date_Du_Jour(dates[quelle], jour); }
    void Charger_Dates();   // those of the semester, as they are stored now
    // Stores the first days that differ from `dates`; the others stay as any station has left them. Where one of them was changed
    // elsewhere meanwhile, an Erreur says so and nothing is stored: a second try replaces it.
    void Enregistrer_NDates(const DatesExamens& nouvelles);

    // The places that the days have, day by day from Monday and row by row.
    std::vector<Position> Places() const { return semaine.Places(); }
    Moment Quand(const Examen& examen) const { return Examens::Quand(examen, grille, dates[Semn()]); }   // of the shown week

    // The exams that the cell of a place stands for, pending edits included; the cell holds the first. In the order of their classes.
    std::vector<Examen> Examens_De(const Position& place) const { return Rendu(vue).Par_Place(brouillon.Examens(place))[place]; }
    // Those of the other classes that sit an exam of this week together with its own.
    std::vector<Examen> Compagnes(const Examen& examen) const;

    // Reads what is stored for the chosen week, its hours and dates, and drops what was pending.
    void Relire();
    // Fills the cells for `vue` from `brouillon`, and takes the marks off. The floating cell stays.
    void Afficher_Examens();
    // The cell that shows one exam in this view, for one that floats.
    Cellule Cellule_De(const Examen& examen) const;

    // What the list of names offers in this view. Who does not see everything gets himself, or the classes of his duties.
    std::vector<Listes::Nom> Noms_Offerts(const std::optional<QString>& departement) const;
    Titres Lire_Titres(const Affichage& affichage) const;
    AffichageSeance Seances(const Affichage& affichage) const;   // how the cells are drawn
    const TypesSeance& Types() const { return types; }

    Vue vue;                         // view, name, semester, week and whose teachers (`OpResp`)
    Brouillon brouillon;             // the rows of all classes, and the pending writes
    Grille grille;                   // hours of the rows
    Semaine semaine;                 // cells, marks, sessions of each day, dates
    DatesExamens dates;              // first days of the semester's four weeks
    QHash<QString, Masques> refus;   // in a teacher's view: by folded name, the sessions that each refuses to supervise
    QString dossier;                 // of the semester, for what is written for the user: "Classes", "Enseignants", "Salles" …

private:
    DatesExamens Dates_Stockees() const;
    void Afficher_Dates() { Calendrier::Afficher_Dates(contexte.base, dates[Semn()], semaine); }
    QStringList Lister_Classes_Grille() const;
    VueExamens Rendu(const Vue& de) const { return {contexte, de, grille}; }
    void Typer(Cellule& cellule) const;

    Contexte& contexte;
    std::vector<Calendrier::Tranche> tranches;
    int rang = -1;
    TypesSeance types;
};

// The session type that is stored with a subject, 0 for none; nothing for a subject without a record.
std::optional<int> Type_Matiere(const Base& base, const QString& matiere);

// The four weeks in their order, in the language of the interface.
QStringList Noms_Semaines();
}
