#pragma once

#include "common/run/Contexte.h"
#include "platform/Classeur.h"
#include "platform/Document.h"

// The templates of the program folder, which the build makes from data/modeles/ and a school may edit. "Presence" is Presence.xls,
// with "_ar" in the Arabic interface where there is such a file, and "x" at its end under the setting Office2007.
// A template that is missing, and every other failure, throws Erreur.
namespace Modeles
{
// There are French and Arabic ones: with an English interface the whole page is French.
inline Langue Langue_Page(const Contexte& contexte)
{
    return contexte.textes.Mode_Arabe() ? Langue::Arabe : Langue::Francais;
}

// With a place, the institution's logo is put there when it has one.
Classeur Ouvrir(const QString& nom, const Contexte& contexte, const std::optional<Classeur::Place>& logo = {});
// The logo takes the place of the first picture.
Document Ouvrir_Document(const QString& nom, const Contexte& contexte);

// The ending that the setting asks for: "xls" becomes "xlsx".
QString Extension(const Contexte& contexte, const QString& ancienne);

// Saves as `dossier`/`nom`, with the ending that the setting asks for, and gives that path. The folder is made when it is missing.
QString Enregistrer(const Classeur& classeur, const Contexte& contexte, const QString& dossier, const QString& nom);
QString Enregistrer(const Document& document, const Contexte& contexte, const QString& dossier, const QString& nom);
}
