#pragma once

#include "common/look/Couleurs.h"
#include "common/output/Entete.h"
#include "platform/Abreviation.h"
#include "platform/Page.h"

// Sheets on which a day runs from left to right and every session is a box: the occupation of the rooms, the week of a category.
// Screen and paper get the same drawing at another width.

// The hours across such a sheet, in twips.
struct Frise
{
    static constexpr int sur_ecran = 2400, sur_papier = 1700;   // 90 minutes
    static constexpr int hauteur_heures = 260;

    int gauche = 0;
    int Largeur_Creneau = sur_ecran;
    int debut = 8 * 60, fin = 20 * 60;
    int somme_des_bords = 0;   // of the sheet, where it reads from the right: the day then runs that way too

    // Where a place that is counted as on a French sheet stands.
    QRect Tourner(const QRect& place) const
    {
        return somme_des_bords ? QRect(somme_des_bords - place.x() - place.width(), place.y(), place.width(), place.height()) : place;
    }

    // Takes in the whole hours of a session that lies outside the usual day. The axis keeps its length.
    void Couvrir(const Creneau& creneau);

    int Longueur() const { return Largeur_Creneau * 8; }
    int Droite() const { return gauche + Longueur(); }
    int Position_Heure(int minutes) const;
    QRect Boite(const Creneau& creneau, int haut, int hauteur) const;

    void Placer_Heures(Page& page, int haut, QString (*texte)(int minutes)) const;
    // A line for each hour, from its label down, and for each quarter, from below the labels.
    void Tracer_Grille(Page& page, int haut, int bas, bool en_couleurs) const;
    void Tracer_Rangee(Page& page, int y, QRgb couleur) const;
};

// What stands above the hours. In Arabic it is mirrored.
struct TeteFrise
{
    static constexpr int hauteur = 640;

    QStringList etablissement;   // one or two lines
    QString titre, sujet;        // "Enseignement de :", "GL1"
    QString du, au;              // with their captions
    Logo logo = {};
    bool arabe = false;

    static QString Date(const QDate& date, Langue langue);   // "14/DÉCEMBRE/2026"
    void Imprimer_Entetes(Page& page, const QRect& cadre) const;
};

struct EcritureBoite
{
    double taille = 9;   // points, where there is room
    bool gras = false;
    Qt::Alignment alignement = Qt::AlignCenter;   // or Qt::AlignLeft | Qt::AlignTop
    bool joindre = false;                         // in a low place its lines may run together
    QRgb couleur = Couleurs::Encre;
};

// A text of one or more lines in a place: it gets smaller, is broken between words, its words are cut, and only at last it ends in dots.
void Ecrire_Ajuste(Page& page, const QRect& place, const QString& texte, const EcritureBoite& ecriture = {});
// Whether it fits in letters that can be read, when its words are cut to no fewer than so many.
bool Texte_Tient(const Page& page, const QSize& place, const QString& texte, int lettres = lettres_entieres + 1);

// The colour itself when small black letters can be read on it, else thinned with white.
QRgb Fond_De_Boite(QRgb couleur);
void Dessiner_Boite(Page& page, const QRect& cadre, QRgb fond, bool hachuree = false);   // of a session, with a dark edge
void Dessiner_Case(Page& page, const QRect& cadre, QRgb fond, const QString& texte);     // the name at the head of a row
