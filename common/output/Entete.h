#pragma once

#include "common/run/Contexte.h"

#include <QImage>

// The institution's logo: a picture in the program folder, named after the timetable file or "logo".
struct Logo
{
    static constexpr QSize cadre{1905, 1005};   // its place in a window, twips

    QImage image;   // null when there is none; a photograph is reduced to what paper can show
    QSize taille;   // twips: its own size, or its proportions at the height of `cadre` when it is higher

    // The first that can be read of Brox.bmp, Brox.jpg, Brox.gif, logo.jpg, logo.gif and logo.bmp, for the data source "MonBrox".
    static Logo Charger(const QString& nom_base);

    bool Existe() const { return !image.isNull(); }
    // Where it stands in a place: in its proportions, and never enlarged. Empty without a logo.
    QRect Dans(const QRect& place, Qt::Alignment alignement = Qt::AlignCenter) const;
};

// What stands at the head of the institution's pages, in one language. Each page places these itself.
struct Entete
{
    QString Ministere, Universite, Etablissement;   // an Arabic name that nobody has entered gives way to the French one
    QString Direction_Etudes;                       // "Direction des Etudes"
    QString Annee;                                  // "Année Universitaire : 2026-2027"
    Logo logo;

    static Entete Lire(const Contexte& contexte) { return Lire(contexte, contexte.textes.langue); }
    static Entete Lire(const Contexte& contexte, Langue langue);
    // `Ministere` alone. The first text is that of the faculties: a lycée has none until it has typed its own.
    static QString Texte_Ministere(const Contexte& contexte, Langue langue);
    static QString Texte_Annee(const Contexte& contexte, Langue langue);   // `Annee` alone
};
