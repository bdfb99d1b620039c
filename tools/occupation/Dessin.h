#pragma once

#include "common/look/TableCouleurs.h"
#include "common/output/Frise.h"
#include "tools/occupation/Occupation.h"

namespace Zedara
{
// How a page of rooms is drawn.
struct Aspect
{
    const TableCouleurs* couleurs = nullptr;   // of the rows; grey without
    bool grille = true;
    bool groupees = true;     // shared and overfull rooms are marked
    bool capacites = false;   // on paper too
    bool date = false;        // the title tells it
    QString police = QStringLiteral("Inter");
};

// The place that there is, in twips.
struct Mesures
{
    static constexpr int largeur_ecran = 21500;

    bool En_Impression;
    QRect cadre;
    int Largeur_Creneau;

    static Mesures Mesures_Ecran(int hauteur);
    static Mesures Mesures_Imprimante();
};

// Where a box was drawn.
struct Zone
{
    QRect boite;
    const Case* contenu;                 // of the Planche
    QRect alerte = {}, etudiants = {};   // the marks of a shared or overfull room: its sessions, its students
};

// Rows are lowered until a whole page of them fits.
std::vector<Zone> Dessiner(Page& page, const Contexte& contexte, const Planche& planche, const Aspect& aspect, const Mesures& mesures);

QString Titre(const Contexte& contexte, const Planche& planche, const Aspect& aspect);   // "Occupation des Salles du Lundi"
QString Bulle(const Contexte& contexte, const Case& une);                                // all that a box could tell
}
