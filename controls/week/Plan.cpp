#include "controls/week/Plan.h"

#include "platform/Nombres.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr int intervalle = 80;       // between two day columns
constexpr int bord_miroir = 20220;   // right end of the mirrored time axis, as Grille counts it
constexpr int pixels_heure = 14;     // height of an hour label
constexpr int fin_axe = 300;         // after its last hour
constexpr int largeur_lisible = 1500;
constexpr double plus_etire = 1.6;   // a short day does not fill a high window at any price

int Largeur_Colonne_Ecran(int largeur)
{
    constexpr std::pair<int, int> colonnes[] = {{1440, 2900}, {1360, 2740}, {1280, 2500}, {1152, 2200}};
    for (const auto& [des, colonne] : colonnes)   // a scaled desktop has any width
        if (largeur >= des)
            return colonne;
    return 1920;
}

// 90 minutes sideways: the day fills the place, and is wholly in sight as long as its sessions can be read.
int Largeur_Seance_H(const Creneau& journee, const Mesures& mesures)
{
    if (mesures.Place <= 0 || journee.duree == 0)
        return mesures.Largeur_Seance_H;
    const int possible = int(mesures.Twips(mesures.Place) - Plan::gauche_h - fin_axe) * 90 / std::max(90, journee.duree);
    return std::clamp(possible, std::min(largeur_lisible, mesures.Largeur_Seance_H), int(plus_etire * mesures.Largeur_Seance_H));
}

// A wider column where all six still fit.
int Largeur_Colonne(const Mesures& mesures, int elargir)
{
    if (elargir == 0 || mesures.Place <= 0)
        return mesures.Largeur_Colonne + elargir;
    const int possible = int(mesures.Twips(mesures.Place) - Plan::gauche) / 6 - intervalle;
    return std::clamp(possible, mesures.Largeur_Colonne, mesures.Largeur_Colonne + elargir);
}

// Height of 90 minutes in pixels.
double Hauteur_Seance_Ecran(int hauteur)
{
    switch (hauteur) {
    case 900: return 1320 / 15.0;
    case 864: return 1160 / 15.0;
    case 720: return 946 / 15.0;
    default: return 70 * std::max(1.0, hauteur / 768.0);
    }
}
}

Mesures Mesures::Adapter_Ecran(const QSize& ecran, int reserve)
{
    Mesures m;
    m.Largeur_Colonne = Largeur_Colonne_Ecran(ecran.width());
    const double largeur = Plan::gauche + 6 * (m.Largeur_Colonne + intervalle);
    const double place = std::max(1, ecran.width() - reserve);
    m.Twips_Par_Pixel = std::min(15.0, std::max(largeur / place, 15 * 768.0 / ecran.height()));
    if (largeur > place * m.Twips_Par_Pixel)
        m.Largeur_Colonne = std::max(1500, int((place * m.Twips_Par_Pixel - Plan::gauche) / 6) - intervalle);
    m.Largeur_Seance = Nombres::Arrondir(Hauteur_Seance_Ecran(ecran.height()) * m.Twips_Par_Pixel);
    m.Largeur_Seance_H = m.Largeur_Colonne;
    return m;
}

int Mesures::Pixels(double twips) const
{
    return int(std::lround(twips / Twips_Par_Pixel));
}

Plan::Plan(const Grille& axe, const Mesures& mesures, bool serre, int elargir, bool pause_peinte)
    : grille(axe), mesures(mesures), largeur_colonne(Largeur_Colonne(mesures, elargir)),
      hauteur_heure(Nombres::Arrondir(mesures.Twips(pixels_heure))), serre(serre), pause_peinte(pause_peinte)
{
    grille.Largeur_Seance = mesures.Largeur_Seance;
    if (!grille.lignes.empty())
        journee = Creneau::Entre(grille.lignes.front().debut, grille.lignes.back().fin());
    Placer_Heures();
}

Plan Plan::Ajuster(const std::optional<Creneau>& seances, int hauteur) const
{
    Plan plan = *this;
    if (seances && !grille.lignes.empty())
        plan.journee = Creneau::Entre(std::min(journee.debut, seances->debut), std::max(journee.fin(), seances->fin()));
    const int pris = plan.Taille().height() - haut_seances;
    int& mesure = grille.Mode_Horizontal ? plan.hauteur_jour : plan.grille.Largeur_Seance;
    mesure = int(mesure * std::clamp(double(hauteur - haut_seances) / pris, 1.0, plus_etire) * mesures.Zoom);
    plan.Placer_Heures();
    return plan;
}

void Plan::Placer_Heures()
{
    grille.Largeur_Seance_H = Largeur_Seance_H(journee, mesures);
    heures.clear();
    for (const Creneau& ligne : grille.lignes) {
        heures.push_back({ligne.debut, false, true, Position(ligne.debut)});
        heures.push_back({ligne.fin(), true, !grille.Mode_Horizontal, Position(ligne.fin())});
    }
    const size_t reprise = size_t(std::max(0, grille.Ligne_Apres_Midi)) * 2;
    for (size_t i = 1; i < heures.size(); i += 2) {
        if (grille.Mode_Horizontal)
            continue;
        if (!(pause_peinte && i + 1 == reprise))
            heures[i].position -= 20;
        if (i + 1 == heures.size())
            break;
        const int suivante = heures[i + 1].position;
        heures[i].visible = heures[i].position <= suivante - hauteur_heure / 2;
        if (heures[i].visible)   // clear of the next one, also after a pause of five minutes
            heures[i].position = std::min(heures[i].position, suivante - hauteur_heure * 3 / 4);
    }
    if (heures.empty())
        return;
    heures.back().visible = true;
    const auto bout = [&](int minutes, const Heure& voisine) {
        const int position = minutes == voisine.minutes ? voisine.position : Position(minutes);
        return Heure{
            minutes, voisine.fin, std::abs(position - voisine.position) >= hauteur_heure * (grille.Mode_Horizontal ? 3 : 1), position};
    };
    bouts = {bout(journee.debut, heures.front()), bout(journee.fin(), heures.back())};
    if (grille.Mode_Horizontal && grille.Espace_Fixe && reprise > 0 && reprise < heures.size())
        heures[reprise - 1].visible = std::abs(heures[reprise].position - heures[reprise - 1].position) > 200;
}

// Grille counts from the first row: the room that earlier sessions take.
int Plan::Avance() const
{
    const int minutes = grille.lignes.empty() ? 0 : grille.lignes.front().debut - journee.debut;
    return minutes * (grille.Mode_Horizontal ? grille.Largeur_Seance_H : grille.Largeur_Seance) / 90;
}

int Plan::Fin_Axe() const
{
    if (grille.lignes.empty())
        return grille.Mode_Horizontal ? gauche_h : haut_seances;
    Grille droite = grille;
    droite.Mode_Arabe = false;
    return droite.Position_Heure(journee.fin()) + Avance();
}

// Grille counts the mirrored axis from a fixed right end; here it ends where the strips of the days begin.
int Plan::Position(int minutes) const
{
    const int place = grille.Position_Heure(minutes);
    return grille.Mode_Horizontal && grille.Mode_Arabe ? place - Avance() - (bord_miroir + 1 - Taille().width()) : place + Avance();
}

QSize Plan::Taille() const
{
    if (grille.Mode_Horizontal)
        return {Fin_Axe() + fin_axe, Jour(5).bottom() + 60};
    return {Bandeau().right() + 15 + gauche - Gauche(), Fin_Axe() + 30};
}

QRect Plan::Bandeau() const
{
    if (!grille.Mode_Horizontal)
        return {Gauche() - 40, haut_bandeau, 6 * (largeur_colonne + intervalle), hauteur_bandeau};
    const int haut = haut_seances, bas = Jour(5).bottom();
    return {grille.Mode_Arabe ? Taille().width() - 75 - hauteur_bandeau : 75, haut, hauteur_bandeau, bas - haut};
}

QRect Plan::Jour(int colonne) const
{
    const int duree = Fin_Axe() - (grille.Mode_Horizontal ? gauche_h : haut_seances);
    if (grille.Mode_Horizontal) {
        const int haut = haut_seances + colonne * (hauteur_jour + (serre ? -15 : 60));
        return {grille.Mode_Arabe ? Fin_Axe() + fin_axe - gauche_h - duree : gauche_h, haut, duree, hauteur_jour};
    }
    const int rang = grille.Mode_Arabe ? 5 - colonne : colonne;
    return {Gauche() + rang * (largeur_colonne + intervalle), haut_seances, largeur_colonne + (serre ? 65 : 0), duree};
}

QRect Plan::Seance(int colonne, const Creneau& horaire) const
{
    const QRect jour = Jour(colonne);
    const int debut = Position(horaire.debut), etendue = grille.Etendue(horaire.duree);
    if (!grille.Mode_Horizontal)
        return {jour.left(), debut, jour.width(), etendue};
    return {grille.Mode_Arabe ? debut - etendue : debut, jour.top(), etendue, jour.height()};
}
