#pragma once

#include <QImage>
#include <QString>

// The frame of a skinned window as a picture: borders, title bar with its buttons, menu strip.
struct CadreSkin
{
    static constexpr int titre = 30, menu = 20, bord = 9;   // pixels around the content

    enum Bouton { Aucun, Reduire, Agrandir, Fermer };

    QImage image;            // the skin picture, coloured already
    QSize taille;            // of the whole window
    QString texte;           // its title
    QImage icone;
    QStringList menus;       // entries of the menu strip; without one there is no strip
    int menu_survole = -1;
    Bouton survole = Aucun, enfonce = Aucun;
    bool actif = true, maximise = false, reductible = true, agrandissable = true;

    QImage Peindre() const;
};
