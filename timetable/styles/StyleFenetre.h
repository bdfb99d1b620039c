#pragma once

#include "common/look/FichierStyle.h"
#include "common/output/SeanceImprimee.h"
#include "common/run/Skins.h"

// Values of the colour panel: a hue and a saturation for every pixel, then gains. Black stays black.
struct Teinte
{
    int Hue = 0;                         // 0 to 600
    int Saturation = 0;                  // 0 to 100
    int Rouge = 0, Vert = 0, Bleu = 0;   // 0 to 100

    QImage Teinter_Image(const QImage& image) const;
    QImage Teinter_Image_Dido(const QImage& image) const;   // paler, for the study plan
    QRgb Teinter_Couleur(QRgb couleur) const;
    CouleursSkin Pour_Skin() const;
};

// What a style gives to the timetable window: pictures and colours of its cells, on screen and on paper, and of the window
// itself. One value for the life of the window: an element that the next style lacks stays as it is.
class StyleFenetre
{
public:
    StyleFenetre();

    // Takes the style over from its files. "Default" is the look that the suite is built with.
    void Rendre_Style(const QString& nom);

    // Gives the study-plan pictures, and with the plain styles also the labels (`PStick`), the colours of the panel.
    // Starts from the pictures of the style each time.
    void Preparer_Fonds(const Teinte& teinte, bool PStick);

    // The face of a session as a tint would make it.
    QImage Apercu(const Teinte& teinte) const { return teinte.Teinter_Image(elements[FichierStyle::Normale]); }
    // Tints the pictures as they stand, so gains add up. The face of a session becomes `apercu`, and stays when that is null.
    void Appliquer_Teinte(const Teinte& teinte, const QImage& apercu);
    void Restaurer_Images();   // as they were before the first tint

    // The colour of subjects (0), teachers or rooms on paper, until the next style.
    void Colorer_Papier(size_t rang, QRgb couleur)
    {
        seances.Couleurs_Lab[StyleSeance::Papier + rang] = seances.Couleurs_Lab[StyleSeance::Papier_Rattrapage + rang] = couleur;
    }

    const StyleSeance& Seances() const { return seances; }
    StylePapier Papier() const;                            // of a printed cell; empty for the suite's own look
    const QImage& Bandeau() const { return bandeau; }      // strip behind the day names; null for the window's own
    const QImage& Image_Fond() const { return fond; }      // picture behind the sessions; null when there is none
    const QString& Fichier_Skin() const { return peau; }   // file with the style's skin settings, "" when it has none

private:
    void Charger_Fichiers();
    void Decouper_Image_Style();
    QString Fichier(const QString& suite) const;   // of the style, "" when it is missing

    FichierStyle::Drapeaux drapeaux{};
    std::array<QImage, 10> elements;   // by FichierStyle::Drapeau
    StyleSeance seances;
    QImage seance_papier, bandeau, fond;
    QString peau;
    std::shared_ptr<const StyleFenetre> sans_teinte;   // null while nothing is tinted
};
