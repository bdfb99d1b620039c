#include "program/Fenetre.h"

#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "skin/Habillage.h"

void Preparer(QWidget* fenetre, const Contexte& contexte, const QString& nom, const CouleursSkin& couleurs, bool controles)
{
    fenetre->setObjectName(nom);
    Messages::Proteger(fenetre, [&] { Strings::Traduire_Feuille(contexte, fenetre); });
    Habillage::Habiller(fenetre, contexte, couleurs, controles);   // last: its frame shows the title, around the final size
}
