#pragma once

#include "platform/Erreur.h"

// A failure of a database, in words for the user. Code that can do better than to show it asks for the cause.
class ErreurBase : public Erreur
{
public:
    enum Cause {
        Autre,
        Table_Absente,
        Colonne_Absente,
        Doublon,
        Valeur_Requise,
        Valeur_Refusee,   // too long, or not of the column's type
        Protegee,
        Occupee,
        Disque_Plein,
        Endommagee,
        Etrangere,
    };

    ErreurBase(Cause cause, const QString& objet, const QString& texte) : Erreur(texte), cause(cause), objet(objet) {}
    // With the words that are usual for this cause.
    explicit ErreurBase(Cause cause, const QString& objet = {});

    Cause cause;
    QString objet;   // the table or column that is meant
};
