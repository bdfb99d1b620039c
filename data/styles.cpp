// Writes the styles that the suite ships beside its built-in look: styles <folder>

#include "common/look/FichierStyle.h"
#include "common/look/StyleSeance.h"
#include "platform/Fichiers.h"

#include <QPainter>

using namespace FichierStyle;

namespace
{
constexpr QRgb transparent = qRgb(255, 0, 255), blanc = qRgb(255, 255, 255);
constexpr QRgb fond = qRgb(0xD3, 0xD8, 0xDF), trait = qRgb(0x34, 0x34, 0x34), bandeau = qRgb(0x0A, 0x4A, 0x86);

struct Modele
{
    const char* nom;
    int rayon;     // of the corners
    bool relief;   // a light edge above, a strong line below
};

constexpr Modele modeles[] = {{"Arrondi", 7, true}, {"Aucun", 0, false}, {"Simple", 0, false}};

// A rounded box without half-tones, because one colour is the transparent one.
void Remplir(QPainter& peintre, const QRect& cadre, int rayon, QRgb couleur)
{
    peintre.setPen(QColor(couleur));
    peintre.setBrush(QColor(couleur));
    peintre.drawRoundedRect(cadre.adjusted(0, 0, -1, -1), rayon, rayon);
}

QImage Vierge(const QSize& taille)
{
    QImage image(taille, QImage::Format_RGB32);
    image.fill(transparent);
    return image;
}

QImage Visage(const Modele& modele, Drapeau element)
{
    const bool rattrapage = element == Rattrapage || element == Rattrapage_Papier;
    QImage image = Vierge(Place(element).size());
    const QRect tout = image.rect();
    QPainter peintre(&image);
    if (element == Titre) {
        Remplir(peintre, tout, modele.rayon, bandeau);
    } else if (element == Enfoncee) {
        Remplir(peintre, tout, modele.rayon, qRgb(0, 0, 0));
        Remplir(peintre, tout.adjusted(2, 2, -2, -2), modele.rayon - 1, blanc);
        Remplir(peintre, tout.adjusted(3, 3, -3, -3), modele.rayon - 1, fond);
    } else if (rattrapage) {
        Remplir(peintre, tout, modele.rayon, trait);
        Remplir(peintre, tout.adjusted(3, 3, -3, -3), modele.rayon - 2, fond);
    } else if (modele.relief) {
        Remplir(peintre, tout, modele.rayon, trait);
        Remplir(peintre, tout.adjusted(0, 0, 0, -1), modele.rayon, blanc);
        Remplir(peintre, tout.adjusted(1, 1, 0, -1), modele.rayon, fond);
    } else {
        Remplir(peintre, tout, 0, fond);
    }
    peintre.end();
    image.setPixel(0, 0, transparent);   // or a square one would be of the transparent colour as a whole
    return image;
}

QImage Regle(Drapeau element)
{
    QImage image = Vierge(Place(element).size());
    const QPoint milieu = image.rect().center();
    const bool debout = image.height() > image.width();
    QPainter(&image).fillRect(debout ? QRect(milieu.x(), 0, 1, image.height()) : QRect(0, milieu.y(), image.width(), 1), QColor(trait));
    return image;
}

QImage Element(const Modele& modele, Drapeau element)
{
    switch (element) {
    case Couleurs: {
        auto couleurs = StyleSeance::Defaut().Couleurs_Lab;
        couleurs[StyleSeance::Papier] = couleurs[StyleSeance::Papier_Rattrapage] = couleurs[StyleSeance::Ecran];
        return Dessiner_Couleurs(couleurs);
    }
    case Trait_H:
    case Trait_V:
    case Trait_H_Papier:
    case Trait_V_Papier: return Regle(element);
    default: return Visage(modele, element);
    }
}

}

int main(int, char** argv)
{
    const QString dossier = QString::fromLocal8Bit(argv[1]) + '/';
    for (const Modele& modele : modeles) {
        QImage commune = Vierge(taille_commune);
        QPainter peintre(&commune);
        for (const Drapeau element : {Normale, Trait_H, Trait_V, Enfoncee, Rattrapage, Trait_H_Papier, Trait_V_Papier, Normale_Papier,
                 Rattrapage_Papier, Couleurs, Titre}) {
            const QImage image = Element(modele, element);
            peintre.drawImage(Place(element).topLeft(), image);
            Fichiers::Ecrire_Image(
                dossier + modele.nom + (element == Titre ? QStringLiteral("y") : QString::number(element)) + ".bmp", image, "BMP");
        }
        peintre.end();
        Fichiers::Ecrire_Image(dossier + modele.nom + "x.bmp", commune, "BMP");
        Drapeaux drapeaux;
        drapeaux.fill(1);
        drapeaux[Fond] = drapeaux[Peau] = 0;
        Fichiers::Ecrire(dossier + modele.nom + ".qzv", Texte(drapeaux));
    }
}
