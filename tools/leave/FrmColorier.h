#pragma once

#include "common/run/Contexte.h"
#include "tools/leave/Aspect.h"

#include <QDialog>

class QCheckBox;
class QGridLayout;
class QLabel;
class QSlider;

namespace Conges
{
class Moi;

// "Colorier": filters for the two rows of a strip, and its five colours, tried on a sample week.
class FrmColorier : public QDialog
{
    Q_OBJECT

public:
    FrmColorier(const Contexte& contexte, const Aspect& aspect, QWidget* parent);

signals:
    void Choisi(const Aspect& aspect);   // for the strips

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    QSlider* Curseur(QGridLayout& grille, const QString& nom, int fin, int valeur);
    QLayout* Construire_Filtres();
    QLayout* Construire_Boutons();
    Aspect::Couleur Couleur_Sous(const QPoint& point) const;
    void Choisir_Couleur(Aspect::Couleur couleur);
    void Pour_Les_Cochees(const std::function<void(Aspect::Rangee)>& travail);
    void Appliquer_Teinte();
    void Appliquer_RGB();

    const Contexte& contexte;
    Aspect aspect;
    Moi* mois_essai;
    std::array<QCheckBox*, 2> cochees;   // by Aspect::Rangee
    QSlider *teinte, *saturation;
    std::array<QSlider*, 3> canaux;
    std::array<QLabel*, 3> facteurs;
    QLabel* couleur_essai;
};
}
