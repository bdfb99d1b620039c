#pragma once

#include "platform/Reglages.h"

// What the user narrows the lists of the entry dialog to. Each group counts only while it is switched on; an empty text
// sets no condition. Kept from one use to the next.
struct CriteresSaisie
{
    struct Enseignants
    {
        bool actif = false;
        QString departement, grade, nature;
    } enseignants;

    struct Matieres
    {
        bool actif = false;
        QString departement, categorie, periode, panier;
        bool dido = false;   // from the study plan
    } matieres;

    struct Salles
    {
        bool actif = false;
        QString capacite, nature, zone;   // at least so many places
    } salles;

    static CriteresSaisie Lire(const Reglages& reglages);
    void Ecrire(Reglages& reglages, const Enseignants& nouveaux);
    void Ecrire(Reglages& reglages, const Matieres& nouvelles);
    void Ecrire(Reglages& reglages, const Salles& nouvelles);
};
