#include "controls/PeintureSeance.h"

#include "common/Couleurs.h"

#include <QPainter>

void Peindre(QPainter& peintre, const QRectF& place, const Cellule& cellule, const AffichageSeance& affichage, const EtatSeance& etat)
{
    if (!cellule.Visible)
        return;
    const QRect boite = place.toRect();
    const QRgb fond = cellule.XType && affichage.Teinte && !affichage.Noir_Blanc ? affichage.types[cellule.XType].couleur2 : qRgb(0xD3, 0xD8, 0xDF);
    peintre.save();
    if (etat.glissee)
        peintre.setOpacity(0.5);
    peintre.fillRect(boite, QColor(fond));
    peintre.setPen(etat.selectionnee ? QPen(Qt::black, 4) : QPen(QColor(0x34, 0x34, 0x34)));
    peintre.drawRect(boite.adjusted(0, 0, -1, -1));
    const QString lignes[] = {cellule.Matiere, cellule.Enseignant, cellule.Salle};
    const bool montrees[] = {affichage.Matieres, affichage.Enseignants, affichage.Salles};
    const int hauteur = boite.height() / 4;
    for (int i = 0; i < 3; ++i) {
        peintre.setPen(QColor(Couleurs::Lisible(affichage.style.Couleurs_Lab[size_t(i)], fond)));
        if (montrees[i])
            peintre.drawText(QRect(boite.left() + 3, boite.top() + hauteur * i + hauteur / 2, boite.width() - 6, hauteur), Qt::AlignCenter, lignes[i]);
    }
    peintre.restore();
}
