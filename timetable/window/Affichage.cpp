#include "timetable/window/Affichage.h"

#include "common/run/Cles.h"

namespace
{
// Every setting with its place, so that reading and writing cannot differ.
template <typename F>
void Parcourir(F f)
{
    f(Cles::Montrer_Vide, &Affichage::Montrer_Vide);
    f(Cles::Montrer_Type, &Affichage::Montrer_Type);
    f(Cles::Montrer_Groupe, &Affichage::Montrer_Groupe);
    f(Cles::Grille_Visible, &Affichage::Grille_Visible);
    f(Cles::Montrer_Heure, &Affichage::Montrer_Heure);
    f(Cles::Commun_Visible, &Affichage::Commun_Visible);
    f(Cles::Imprimante_NB, &Affichage::Imprimante_NB);
    f(Cles::Imprimante_ATYPE, &Affichage::Imprimante_AType);
    f(Cles::Horizontal, &Affichage::Mode_Horizontal);
    f(Cles::Renforce, &Affichage::Heures_Renforcees);
    f(Cles::Mode, &Affichage::Espace_Fixe);
    f(Cles::Taille_Fonte, &Affichage::Taille_Fonte);
    f(Cles::Style_Grille, &Affichage::Style_Grille);
    f(Cles::Style_Fonte, &Affichage::Style_Fonte);
    f(Cles::Afficher_Monsieur, &Affichage::Montrer_Titre);
    f(Cles::Serre, &Affichage::Mode_Serre);
    f(Cles::Refus, &Affichage::Mode_Refus);
    f(Cles::Visibilite_Dates, &Affichage::Visibilite_Dates);
    f(Cles::Rectangle_Transp, &Affichage::Rectangle_Transp);
    f(Cles::GrilleH, &Affichage::Couleur_Grille_H);
    f(Cles::GrilleM, &Affichage::Couleur_Grille_M);
    f(Cles::GrilleV, &Affichage::Couleur_Grille_V);
    f(Cle<bool>{u"Printer_Back_Color", false}, &Affichage::Impression_Fond);
    f(Cle<bool>{u"Printer_Stick_Color", false}, &Affichage::Impression_Stick);
    f(Cles::Color_Themes, &Affichage::Theme_Courant);
    f(Cles::Tranche, &Affichage::Tranche);
}
}

Affichage Affichage::Lire(const Reglages& reglages)
{
    Affichage affichage;
    Parcourir([&](const auto& cle, auto membre) { affichage.*membre = reglages.Lire(cle); });
    affichage.Style_Grille = std::clamp(affichage.Style_Grille, 0, 9);
    affichage.Taille_Fonte = std::clamp(affichage.Taille_Fonte, 0, 72);
    affichage.Tranche = std::clamp(affichage.Tranche, 0, 9999);
    return affichage;
}

void Affichage::Ecrire(Reglages& reglages, const Affichage& lu) const
{
    Parcourir([&](const auto& cle, auto membre) {
        if (this->*membre != lu.*membre)
            reglages.Ecrire(cle, this->*membre);
    });
}
