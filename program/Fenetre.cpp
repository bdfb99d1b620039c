#include "program/Fenetre.h"

#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "skin/Habillage.h"

namespace
{
void Legender(QWidget* fenetre, const Contexte& contexte, const QString& nom)
{
    fenetre->setObjectName(nom);
    Messages::Proteger(fenetre, [&] { Strings::Traduire_Feuille(contexte, fenetre); });
}
}

void Preparer(QWidget* fenetre, const Contexte& contexte, const QString& nom, const CouleursSkin& couleurs, bool controles)
{
    Legender(fenetre, contexte, nom);
    Habillage::Habiller(fenetre, contexte, couleurs, controles);   // last: its frame shows the title, around the final size
}

void Preparer_Dialogue(QWidget* dialogue, const Contexte& contexte, const QString& nom)
{
    Legender(dialogue, contexte, nom);
    Habillage::Habiller_Dialogue(dialogue, contexte);
}
