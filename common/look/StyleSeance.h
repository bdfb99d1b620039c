#pragma once

#include "platform/Reglages.h"

#include <QImage>
#include <QString>

#include <array>

class QPainter;

// The look of the session cells: pictures of their faces and rules, and the colours of their texts.
struct StyleSeance
{
    enum Visage { Normal, Enfonce, Rattrapage, Dido, Dido_Enfonce };

    QString nom = QStringLiteral("Default");

    QImage ImageNor, ImageEnf, ImageRat;   // faces: normal, selected, make-up session
    QImage ImageDido, ImageEnf_Dido;       // the same for a session of the study plan
    QImage ImageTH, ImageTV;               // rules between the parts of a cell: across, down
    QImage ImageTHDido, ImageTVDido;

    // The first five each begin three colours: subject, teacher, room.
    enum Encre_De {
        Ecran = 0,
        Ecran_Choisie = 3,
        Ecran_Rattrapage = 6,
        Papier = 9,
        Papier_Rattrapage = 12,
        Debut = 15,
        Duree,
        Fin,
        Jours_Ecran,
        Jours_Papier
    };
    std::array<QRgb, 20> Couleurs_Lab{};

    // The user's own colours of subject, teacher and room, in place of the style's. Paper follows, but for "Default".
    void Charger_Couleurs(const Reglages& reglages);
    void Sauver_Couleurs(Reglages& reglages) const;

    // The look that the suite is built with.
    static const StyleSeance& Defaut();
    static QImage Dessiner_Visage(Visage visage, const QSize& taille);
    static void Dessiner_Bord(QPainter& peintre, Visage visage, const QSize& taille);

    // The colour of a picture's top left pixel lets the window show through.
    static QImage Detourer(const QImage& image);

    // A picture at another size: its corners as they are, its edges drawn out, its middle in both directions.
    static QImage Peindre_Neuf_Parties(const QImage& image, const QSize& taille);
    static QImage En_Gris(const QImage& image);   // what is transparent stays so

    // What a text at this point of a picture stands on; `dessous` where the picture is transparent.
    static QRgb Fond_Sous(const QImage& image, const QPoint& point, QRgb dessous);

    const QImage& Image(Visage visage) const;

    bool Est_Simple() const { return nom == QLatin1String("Simple"); }
    bool Est_Uni() const { return Est_Simple() || nom == QLatin1String("Aucun"); }   // flat faces
};
