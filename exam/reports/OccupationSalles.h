#pragma once

#include "common/run/Contexte.h"
#include "common/school/Examens.h"
#include "common/sessions/AxeTemps.h"

class Classeur;

namespace Vodura
{
// Which rooms hold which stored exams on one day, session by session: as lines of a report, and as the exam calendar of that day.
struct OccupationSalles
{
    int tranche = 1;
    SemaineExamen semaine = SemaineExamen::Examen1;
    bool ChkDeuxS = false;   // the exams of all four weeks
    int jour = 1;
    int derniere = 1;                      // session of the day; one past it is listed where it holds exams
    int seule = 0;                         // only this one
    bool Chk_Sur = true, Chk_Res = true;   // the teachers that a line names

    // What the head of the calendar says.
    struct Tete
    {
        QString periode, semaine;
        QDate date;
    };

    static QString Mot_Seance();   // with which the heading of a session begins
    QString Titre(const Textes& textes) const;
    QString Qui() const;   // whose names end the lines, for behind a subtitle

    // For each session an empty line, a heading, and its exams in the order of their rooms.
    QStringList Occupation_Salles(const Contexte& contexte, const Grille& grille) const;

    // Fills the template with these lines and saves it in `dossier`. Gives the path. Throws Erreur, and an older file stays.
    QString Dido_Occupation_Excel(const Contexte& contexte, const QStringList& lignes, const Tete& tete, const QString& dossier) const;

private:
    QString Nom_Jour(Langue langue) const { return Traduire_Jour(Position{jour, 1}.Jour(), langue); }
    std::vector<Examen> Lire_Examens(const Base& base) const;   // once for each room
    QString Ligne_Examen(const Contexte& contexte, const Examen& examen, int debut_seance) const;
    void Ecrire_Tete(Classeur& classeur, const Contexte& contexte, const Tete& tete) const;
};
}
