#include "controls/week/Traits.h"

namespace
{
// Lines at whole hours and quarters. They are evenly spaced from the start of the axis, whatever the midday gap takes.
void Ajouter_Heures(const Plan& plan, int style, int gauche, int droite, int bas, std::vector<Traits::Trait>& traits)
{
    const int debut = plan.Bouts().front().minutes;
    for (int minute = debut; minute < Creneau::minuit; minute = (minute / 15 + 1) * 15) {
        const int y = Plan::haut_seances + plan.Axe().Largeur_Seance * (minute - debut) / 90;
        if (y >= bas)
            break;
        const bool heure = minute % 60 == 0;
        if (heure || style == 1)
            traits.push_back({heure ? Traits::Heure : Traits::Quart, {gauche, y, droite, y}});
    }
}

void Ajouter_Rangees(const Plan& plan, int style, int gauche, int droite, std::vector<Traits::Trait>& traits)
{
    const bool fins = style == 4 || style == 7 || style == 9;
    const int ecart = style > 5 ? 40 : 0;
    for (const Plan::Heure& heure : plan.Heures()) {
        if (heure.fin && !fins)
            continue;
        const int y = heure.position + (heure.fin ? ecart : -ecart);
        traits.push_back({Traits::Heure, {gauche, y, droite, y}});
    }
}

Traits Dessiner_Vertical(const Plan& plan, int style)
{
    Traits dessin;
    const QRect bandeau = plan.Bandeau();
    const Plan::Heure& fin = plan.Bouts().back();
    int gauche = plan.Gauche(), droite = bandeau.left() + bandeau.width() - 80 + (plan.Mode_Serre() ? 60 : 0);
    if (style > 7) {
        gauche -= 40;
        droite += 50;
    }
    if (style >= 4)
        Ajouter_Rangees(plan, style, gauche, droite, dessin.traits);
    else if (style > 0)
        Ajouter_Heures(plan, style, gauche, droite, fin.position - plan.Hauteur_Heure() / 2, dessin.traits);

    const int haut = bandeau.bottom(), bas = fin.position;
    dessin.traits.push_back({Traits::Jour, {bandeau.left(), bas, bandeau.right(), bas}});
    for (int c = 0; c < 6; ++c) {
        const int x = plan.Jour(c).left() - (plan.Mode_Serre() ? 10 : 50);
        dessin.traits.push_back({Traits::Jour, {x, haut, x, bas}});
    }
    dessin.traits.push_back({Traits::Jour, {bandeau.right(), haut, bandeau.right(), bas}});

    const size_t reprise = size_t(std::max(0, plan.Axe().Ligne_Apres_Midi)) * 2;
    if (style == 0 && reprise > 0 && reprise < plan.Heures().size()) {
        const Plan::Heure &midi = plan.Heures()[reprise - 1], &apres = plan.Heures()[reprise];
        if (midi.minutes != apres.minutes)
            dessin.Pause = {bandeau.left(), midi.position, bandeau.width(), apres.position - plan.Hauteur_Heure() / 2 + 10 - midi.position};
    }
    return dessin;
}

Traits Dessiner_Horizontal(const Plan& plan, int style)
{
    Traits dessin;
    const QRect premier = plan.Jour(0), dernier = plan.Jour(5);
    const int gauche = premier.left(), droite = premier.left() + premier.width();
    for (int c = 0; c <= 6; ++c) {
        const int y = c == 0 ? premier.top() : plan.Jour(c - 1).bottom() - 15;
        dessin.traits.push_back({Traits::Jour, {gauche, y, droite, y}});
    }
    if (style == 0)
        for (int x : {gauche, droite})
            dessin.traits.push_back({Traits::Jour, {x, premier.top(), x, dernier.bottom() - 15}});
    return dessin;
}
}

Traits Traits::Dessiner_Grille(const Plan& plan, int style)
{
    if (plan.Heures().empty())
        return {};
    return plan.Axe().Mode_Horizontal ? Dessiner_Horizontal(plan, style) : Dessiner_Vertical(plan, style);
}
