#include "timetable/window/Pupitre.h"

#include "controls/week/GrilleSemaine.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "controls/week/BarreEmploi.h"
#include "timetable/window/PanneauAffichage.h"
#include "timetable/window/PanneauChoix.h"
#include "controls/week/PanneauCommandes.h"
#include "controls/week/TitreEmploi.h"
#include "platform/Traduction.h"

// The window lays the parts out, and owns them from then on.
Pupitre::Pupitre(Contexte& contexte, bool rattrapages, QWidget& fenetre)
    : contexte(contexte), emploi(contexte, rattrapages), affichage(Affichage::Lire(contexte.reglages)), conflits(contexte),
      fenetre(fenetre), grille(*new GrilleSemaine), choix(*new PanneauChoix(contexte, rattrapages, &fenetre)),
      panneau(*new PanneauCommandes), barre(*new BarreEmploi), titre(*new TitreEmploi(contexte)), vues(*new PanneauAffichage),
      statistiques(*new PanneauStatistiques(contexte, fenetre, grille)), clavier(fenetre)
{
}

void Pupitre::Relire()
{
    emit Raf_Memoire();
    if (!emploi.semaine.Lue)   // the user knows why
        return;
    emit choix.Noms_Demandes();
    const auto qui = Semestre::Qui(emploi.vue.genre);
    if (!conflits.repertoire.Disparu(qui, emploi.vue.nom)
        || !contexte.semestres.Lire(contexte.base, emploi.vue)->De(qui, emploi.vue.nom).empty())
        return;   // a deleted teacher's lessons stay until somebody else gets them
    constexpr const char* mots[] = {"Classes", "Enseignants", "Salles", "Matières"};
    throw Erreur(Dire_Nom_Disparu(Traduit(mots[qui]), Nom_Montre(contexte, qui, emploi.vue.nom)));
}

void Pupitre::Verrouiller(bool oui)
{
    if (std::exchange(verrou, oui) != oui)
        emit Verrou_Change(oui);
}
