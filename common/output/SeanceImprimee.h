#pragma once

#include "common/look/DispositionSeance.h"
#include "platform/Page.h"

class Libelles;

// What paper adds to the look of the cells. A null picture stands for the suite's own look, which is drawn in lines.
struct StylePapier
{
    QImage fond_seance, fond_rattrapage;
    QImage trait, trait_debout;   // between the parts of a session
    bool Bordure_Fond = false;    // the colour of the type leaves the frame of the picture free
    int Epaisseur_Trait = 1;      // of outlines, in dots
};

// Prints the cells of one page, of a week or of exams: ground, colour of the type, marks, times, and the lines of every part of
// a session. Nothing leaves its cell, and no two things cover one another.
class SeanceImprimee
{
public:
    // With `libelles`, the subject of a whole-class session stands under its long label.
    SeanceImprimee(Page& page, const AffichageSeance& affichage, const StylePapier& papier, const Libelles* libelles = nullptr);

    // Gives how many letters its names lose for want of room. `heures`: the cell tells its times whatever is chosen.
    int Imprimer_Seance(const QRect& cadre, const Cellule& cellule, Icone icone = Icone::Aucune, bool heures = false);

private:
    // The share of a cell that one week, or all of them, takes.
    struct Volet
    {
        QRect cadre;
        int type = 0;
        std::vector<LignesPartie> groupes;
        bool groupes_en_rang = false;   // side by side, else one above the other
        std::vector<QRect> places;      // of the groups
    };

    std::vector<Volet> Volets(const QRect& cadre, const Cellule& cellule) const;
    bool En_Diagonale(const Cellule& cellule) const;
    QColor Couleur_Type_Impression(int type, const Cellule& cellule) const;
    QRgb Fond(const QPoint& point) const;
    QColor Preparer_Encre(QRgb couleur, const QRect& place);

    void Imprimer_Fond_Seance(const QRect& cadre, const Cellule& cellule);
    void Imprimer_Teintes(const QRect& cadre, const Cellule& cellule, const std::vector<Volet>& volets);
    void Teinter(const QRect& cadre, int rayon, int type, const QColor& couleur);
    void Imprimer_Triangle(const QRect& cadre, QRgb couleur);
    void Imprimer_Bord(const QRect& cadre, const Cellule& cellule);
    void Imprimer_Marque_Rattrapage(const QRect& cadre, const Cellule& cellule);
    void Imprimer_Heures_Seance(const QRect& cadre, const Cellule& cellule);
    void Imprimer_Types(const QRect& cadre, const Cellule& cellule, const std::vector<Volet>& volets);
    void Imprimer_Lettres_AB(const Volet& a, const Volet& b);
    void Imprimer_Trait(const QLine& ligne);
    void Imprimer_Icones(const QRect& cadre, const Cellule& cellule, Icone icone, const std::vector<Volet>& volets);
    int Imprimer_Seance_Partagee(const Volet& volet, const Cellule& cellule);

    Page& page;
    const AffichageSeance& affichage;
    const StylePapier& papier;
    const Libelles* libelles;
    std::map<std::tuple<bool, int, int>, QImage> fonds;   // by make-up, width and height: a file holds each of them once

    // Of the cell that is being printed
    bool heures = false;
    QRgb fond = 0;       // its plain ground, or the colour of its type
    QImage image_fond;   // its picture, null without one
    QRect place_fond;
    std::vector<QRect> teintes;   // where a type's colour covers the picture
    std::vector<QRect> pris;      // by its marks
};
