#pragma once

#include "common/output/Entete.h"
#include "common/output/MiseEnPage.h"
#include "common/sessions/AxeTemps.h"

#include <QDateTime>

// All that a printed timetable says around its grid, in the language of the interface. An empty text is not printed.
struct TextesPage
{
    Langue langue = Langue::Francais;
    QStringList institution;   // ministry and university, establishment, direction and department
    Logo logo;
    QString annee, periode, imprime_le;
    QStringList validite;   // from, to
    QString departement, annonce, titre, detail, message;

    // Of a teacher
    QStringList charge;       // the eleven boxes, or none
    QStringList signatures;   // in the order of reading
    QString charge_pedagogique;

    QString notice;
    std::vector<std::pair<Icone, QString>> signes;   // what they mean; Icone::Aucune is the square of common sessions
    QStringList legende;                             // … and what the short words in the cells mean
};

QString Legende_Examens(const Vue& vue);                       // whose names stand in exams, or what the teacher does there
QStringList Signatures_Enseignant(const Contexte& contexte);   // who signs a teacher's page, in the institution's own words

// A week of sessions or of exams on one landscape sheet. It is a function of these values alone: no window takes part, and nothing
// is changed. With `libelles`, subjects stand under their long labels.
Page Imprimer_Emploi(
    const TextesPage& textes, const Grille& grille, const Semaine& semaine, const MiseEnPage& mise, const Libelles* libelles);

QString Date_Imprimee(const QDate& date, Langue langue);           // "14 septembre", with the month in each of the three languages
QString Date_Impression(const QDateTime& moment, Langue langue);   // when a page was printed: "14/septembre/2026 09:30:00"
