#pragma once

#include "report/lists/Rangees.h"
#include "report/main/Demande.h"

namespace Rapports
{
// A report that was built: what the viewer shows, prints and exports. It no longer depends on the chooser.
struct Rapport
{
    Demande demande;
    Rangees rangees = {};
    QString Titre = {}, Sous_Titre = {};
    QString Titre_Fichier = {};   // what its file is called: as its title, which stands on the page of a list in capitals
    QString Texte_Periode = {};   // the semester or the dates, and what the amounts are for if it is another period; "" for the whole year
    QString Calcul = {};          // when its amounts were computed; it stands under the title
    QString Note_Rapport = {};
    bool Numeroter_Lignes = true;
    bool Intertitres = false;    // a row of one value is the heading of those below it
    bool Avec_Classes = false;   // the columns `Classe` and `Type` are shown after the others
    bool Paysage = false;
    QStringList Entetes_Taux = {};     // of the teachers' summary: "S1 Prévu", "S1 Réalisé"
    QStringList Matieres_Bilan = {};   // of the students' summary

    QString Intitule() const { return (Titre + ' ' + Sous_Titre).trimmed(); }   // of its PDF, and in the printer's queue
};
}
