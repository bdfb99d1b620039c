#pragma once

#include "platform/Classeur.h"
#include "tools/grades/Bulletin.h"
#include "tools/grades/Fiche.h"

// Grade sheets and report cards as workbooks, from the templates Fiche_Notes and BulletinSem. Every failure throws Erreur.
namespace Notes
{
// These give the file written, which replaces an older one of its semester: one folder a class, below "Notes/Classes" for sheets, below
// "Notes/Etudiants" for cards.
QString Exporter_Fiche(const Contexte& contexte, const Fiche& fiche);
QString Exporter_Bulletin(const Contexte& contexte, const Bulletin& bulletin);

// Where these and the printed pages of the same name go, without an ending.
struct Place
{
    QString dossier, nom;
};
Place Place_Fiche(const Contexte& contexte, const Fiche& fiche);
Place Place_Bulletin(const Contexte& contexte, const Bulletin& bulletin);

Classeur Remplir_Bulletin(const Contexte& contexte, const Bulletin& bulletin);
}
