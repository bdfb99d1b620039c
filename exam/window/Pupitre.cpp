#include "exam/window/Pupitre.h"

#include "controls/week/BarreEmploi.h"
#include "controls/week/GrilleSemaine.h"
#include "controls/week/PanneauCommandes.h"
#include "controls/week/TitreEmploi.h"
#include "exam/window/PanneauAffichage.h"
#include "exam/window/PanneauChoix.h"
#include "platform/Traduction.h"

namespace Vodura
{
// The window lays the parts out, and owns them from then on.
Pupitre::Pupitre(Contexte& contexte, QWidget& fenetre)
    : contexte(contexte), emploi(contexte), affichage(Affichage::Lire(contexte.reglages)), fenetre(fenetre), grille(*new GrilleSemaine),
      choix(*new PanneauChoix(contexte, &fenetre)), panneau(*new PanneauCommandes), barre(*new BarreEmploi),
      titre(*new TitreEmploi(contexte, TitreEmploi::Examens)), vues(*new PanneauAffichage(affichage)), clavier(fenetre)
{
}

void Pupitre::Exiger_Enregistre()
{
    if (!verrou && !emploi.brouillon.En_Attente())
        return;
    fLock();
    throw Erreur(Traduit("Validez ou annulez d'abord les modifications de cet emploi."));
}

void Pupitre::Verrouiller(bool oui)
{
    if (std::exchange(verrou, oui) != oui)
        emit Verrou_Change(oui);
}
}
