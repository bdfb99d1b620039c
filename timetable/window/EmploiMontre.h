#pragma once

#include "common/run/Contexte.h"
#include "common/school/Calendrier.h"
#include "common/sessions/Vue.h"
#include "timetable/views/Vues.h"

// The timetable that the window shows: what is chosen, and the hours, dates and sessions that follow from it.
class EmploiMontre
{
public:
    EmploiMontre(Contexte& contexte, bool rattrapages);

    // Semesters by their place in the list. The hours and, in the attendance mode, the week follow.
    const std::vector<Calendrier::Tranche>& Tranches() const { return tranches; }
    int Rang_Tranche() const { return rang; }
    int Rang_De(int numero) const;   // one that is gone, like Ramadan, makes way for the running one; -1 without any
    Calendrier::Tranche Tranche() const { return rang < 0 ? Calendrier::Tranche() : tranches[size_t(rang)]; }   // the shown one
    void Choisir_Tranche(int nouveau);

    // The timetable is valid for the week that holds a date. The attendance mode shows this week, and the semester that holds it.
    void Choisir_Semaine(const QDate& date);
    QDate Date_Semaine() const { return semaine.dates[0]; }
    bool Est_Passee(const QDate& aujourdhui);   // this week was the present one when it was asked last
    int Alternance(const QDate& date) const;    // 1 week A, 2 week B: the shown week may hold the end of one semester and the next one
    QString Texte_Semaine() const;              // "15 A"; "16 B · 1 A" where two semesters meet, "–" outside every one

    // An exam week, 1 to 4, with its rows, hours and dates; 0 brings back the week that was shown before.
    void Choisir_Examens(int Semn);

    // Another set of hours, 1 to 6.
    void Charger_Horaires(int numero);
    int Horaire() const { return horaire; }
    // False when no row starts with the afternoon.
    bool Apres_Midi_Existe() const;

    // Whether the shown week goes by periods or hours that another station has changed since.
    bool Perime() const;
    void Relire_Periodes();   // the shown week stays

    // Fills the week from the stored sessions.
    void Afficher_Emploi(const OptionsVue& options);

    // The cells hold no sessions of the timetable, but exams or counts: nothing can be edited.
    bool Consultation() const { return vue.Mode_Examen() || Occupation; }

    bool Occupation = false;   // "Vérifier" has put its counts into the cells, until they are filled again
    Vue vue;
    Grille grille;
    Semaine semaine;
    Vues vues;
    QDate Debut_Validite, Fin_Validite;   // shown over the grid

private:
    void Charger_Jours();    // which ones the week has, and how many sessions
    void Afficher_Dates();   // of the week from `Debut_Validite` on, and whose sessions they have
    void Afficher_Dates_Examen();

    Contexte& contexte;
    std::vector<Calendrier::Tranche> tranches;
    int rang = -1, horaire = 1;
    QDate dernier_jour = QDate::currentDate();
    QDate semaine_choisie;   // none until the user leaves the first week of the semester
};
