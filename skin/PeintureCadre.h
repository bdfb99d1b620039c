#pragma once

#include <QFont>
#include <QGuiApplication>
#include <QImage>
#include <QRegion>
#include <QString>

// The frame of a skinned window as a picture: borders, title bar with its buttons, menu strip. In Arabic its parts change sides.
struct CadreSkin
{
    static constexpr int titre = 30, menu = 20, bord = 9;   // pixels around the content

    enum Bouton { Aucun, Reduire, Agrandir, Fermer, Outil };   // Outil opens the settings of the skin

    QImage image;    // the skin picture, coloured already: ImageSkin::Raffiner
    QSize taille;    // of the whole window
    QString texte;   // its title
    QImage icone;
    QStringList menus;   // entries of the menu strip; without one there is no strip
    int menu_survole = -1;
    Bouton survole = Aucun, enfonce = Aucun;
    bool actif = true, maximise = false, reductible = true, agrandissable = true;
    bool fermable = true, outil = false;   // without the first there is neither of the three usual buttons
    bool barre = true;                     // the title bar; the menu strip hangs on it
    bool MenuBorder = false;               // no borders of the skin
    bool droite_a_gauche = false;
    QFont police = QGuiApplication::font();

    QImage Peindre() const;
    QRegion Construire_Region() const;   // the outline of the window

    // Where a button or an entry of the menu strip stands, empty when it is not shown; and what stands at a point.
    QRect Place(Bouton bouton) const;
    QRect Place_Menu(int element) const;
    Bouton Bouton_A(const QPoint& point) const;
    int Element_Menu(const QPoint& point) const;   // -1: none
};
