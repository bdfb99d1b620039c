#pragma once

#include "report/lists/Options.h"

// The workbooks that teachers fill by hand: marks sheets and attendance sheets, in one folder a class below the setting Chemin77.
namespace Rapports
{
// Saved as a workbook; with "Impression automatique" printed, with "Imprimer en PDF" too written as a PDF file.
enum class Destination { Classeur, Imprimante, PDF };

struct Tirage
{
    QStringList fichiers;   // none on paper
    int gardees = 0;        // earlier sheets that somebody has changed: they stay beside the new ones
    int faits = 0;          // 0 without a stop: there was no session to make a sheet of
    bool arrete = false;
};

// `suivi` is told the path of each file, without its ending, before it is made. The first failure ends the run; earlier files stay.
// One sheet for each subject and teacher of a class, with those of its make-up sessions on `jour`.
Tirage Notes_Classe(const Contexte& contexte, const Generales& generales, const QString& classe, const QDate& jour, Destination destination,
    const Suivi& suivi = {});
// One sheet for each class that has sessions on a day.
Tirage Feuille_Presence(
    const Contexte& contexte, const Generales& generales, const QDate& jour, Destination destination, const Suivi& suivi = {});
}
