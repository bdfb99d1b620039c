#include "timetable/window/Disposition.h"

#include "common/run/Cles.h"
#include "controls/week/PanneauCommandes.h"

namespace
{
constexpr int elargissement = 400;   // of a day column while the panel stands below, in twips

AffichageSeance Seances(const Contexte& contexte, const Affichage& affichage, const TypesSeance& types, const Vue& vue)
{
    AffichageSeance a;
    a.vue = vue;
    a.Mode_Examen = vue.Mode_Examen();
    a.noms = &contexte.noms;
    a.langue = contexte.textes.langue;
    a.types = types.Traduits();
    a.Matieres = affichage.Montrer_Matieres;
    a.Enseignants = affichage.Montrer_Enseignants;
    a.Salles = affichage.Montrer_Salles;
    a.Heure = affichage.Montrer_Heure;
    a.Type = affichage.Montrer_Type;
    a.Commune = affichage.Commun_Visible;
    a.Teinte = affichage.Imprimante_AType;
    a.Noir_Blanc = affichage.Imprimante_NB;
    a.Rectangle_Transp = affichage.Rectangle_Transp;
    a.Semaines_Superposees = affichage.Semaines_Superposees;
    a.Concordance_Couleurs = contexte.reglages.Lire(Cles::ConCordanceC);
    a.Taille_Fonte = affichage.Taille_Fonte;
    a.Style_Fonte = affichage.Police();
    return a;
}

Decor Autour(const Contexte& contexte, const Affichage& affichage)
{
    Decor decor;
    decor.langue = contexte.textes.langue;
    decor.Grille = affichage.Grille_Visible;
    decor.Style_Grille = affichage.Style_Grille;
    decor.Couleur_Grille_H = Couleurs::De_Valeur(affichage.Couleur_Grille_H);
    decor.Couleur_Grille_M = Couleurs::De_Valeur(affichage.Couleur_Grille_M);
    decor.Heures_Renforcees = affichage.Heures_Renforcees;
    return decor;
}
}

Disposition Disposer_Vue(Contexte& contexte, const Affichage& affichage, const StyleFenetre& style, EmploiMontre& emploi, const Vue& vue,
    const QSize& ecran, int cadre, bool agrandie)
{
    Disposition d;
    const int panneau = PanneauCommandes::Largeur(contexte.textes.Mode_Arabe());
    d.mesures = Mesures::Adapter_Ecran(ecran, panneau + cadre);
    d.mesures.Place = ecran.width() - cadre - (agrandie ? 0 : panneau);
    const bool pause_peinte = affichage.Grille_Visible && affichage.Style_Grille == 0;
    d.plan = Plan(emploi.grille, d.mesures, affichage.Mode_Serre, agrandie && !affichage.Mode_Horizontal ? elargissement : 0, pause_peinte);
    d.decor = Autour(contexte, affichage);
    d.seances = Seances(contexte, affichage, emploi.vues.Types(), vue);
    d.seances.style = style.Seances();
    d.seances.style.Charger_Couleurs(contexte.reglages);
    d.decor.bandeau.Regler_Image(style.Bandeau());
    d.decor.fond = style.Image_Fond();
    d.decor.bandeau.ForeColor = QColor(d.seances.style.Couleurs_Lab[StyleSeance::Jours_Ecran]);
    d.droits
        = {contexte.Locale && !vue.Mode_Examen(), contexte.utilisateur.Priviligie(), contexte.utilisateur.Pointe() && !vue.Mode_Examen()};
    return d;
}

OptionsVue Options_Vue(const Contexte& contexte, const Affichage& affichage)
{
    return {affichage.Montrer_Vide, affichage.Mode_Refus, contexte.reglages.Lire(Cles::ConCordanceC)};
}
