#pragma once

#include "report/lists/Enseignants.h"
#include "report/lists/Matieres.h"
#include "report/lists/Recherches.h"
#include "report/main/Catalogue.h"
#include "report/plans/Bilan.h"
#include "report/plans/Plans.h"

namespace Rapports
{
// How the pages of a report look.
struct Presentation
{
    bool Embleme = false;   // "Logo Repub."
    bool Entete_Francais = true, Entete_Arabe = true;
    bool Double_Hauteur = true;
    bool Par_Defaut = true;   // the report's own columns; else every field under its name
};

// Where printing goes.
struct Acheminement
{
    bool Auto_Impression = false;   // at once, without the viewer
    bool En_PDF = false;
    bool Avec_EMail = false;   // as a PDF, to `adresse`
    QString adresse = {};
    bool De_La_Fiche = false;   // that address is the teacher's own: the one that his record has when the report is made
};

// All that the chooser knows when "OK" is pressed. A report reads its own options and no others.
struct Demande
{
    Code code = Code::Tous_Enseignants;
    Generales generales = {};
    Presentation presentation = {};
    Acheminement acheminement = {};

    QString nom = {};       // the class or teacher chosen in the report's list; "" for the entry that stands for all
    QString grade = {};     // its code, "" for all
    Periode periode = {};   // the reports of one day take its first
    SortePeriode sorte = SortePeriode::Semaine;
    // The semester that stands in its list, also while the whole year is chosen. Two semesters may have one label.
    int Numero_Tranche = 0;
    QString tranche = {};
    bool Supplementaires = false;
    bool Absences = true, Rattrapages = true, DS = true;
    bool Condense = true;
    Etudiant etudiant = {};

    // The options of single reports. Status, grade, class, day and period are taken from the catalogue and from above.
    ChoixEnseignants enseignants = {};
    ChoixMatieres matieres = {};
    ChoixJour jour = {};
    ChoixSemaine semaine = {};
    ChoixBilan bilan = {};
};

// The classes or teachers of the report's list, without the entries that stand for several. Classes have no address.
std::vector<Destinataire> Entrees(const Contexte& contexte, const Demande& demande);
}
