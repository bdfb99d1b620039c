#pragma once

#include "tools/designer/Dessin.h"

#include <QAbstractButton>

class QCheckBox;
class QLabel;

namespace Createur
{
// A small picture that can be pressed. It is painted by a function, from the drawing as it is now.
class Vignette : public QAbstractButton
{
    Q_OBJECT

public:
    Vignette(const QString& nom, const QSize& taille, std::function<void(QPainter&, const QRect&)> peindre, QWidget* parent = nullptr);

signals:
    void Double_Clic();

protected:
    void paintEvent(QPaintEvent*) override;
    void mouseDoubleClickEvent(QMouseEvent*) override { emit Double_Clic(); }

private:
    std::function<void(QPainter&, const QRect&)> peindre;
};

// The sample panel: every element at its place in the combined picture, with its tick box, its texts and their colours.
class Echantillons : public QWidget
{
    Q_OBJECT

public:
    explicit Echantillons(Dessin& dessin);

    void Montrer();   // after the drawing has changed
    void Montrer_Libelles(bool oui);

    std::optional<Element> Element_Choisi;
    std::optional<QRgb> couleur_essayee;   // as its ground, in place of the transparent colour
    bool sur_le_fond = false;              // it shows the style's ground picture

signals:
    void Couleur_Demandee(int index);
    void Fond_Demande();   // by a click on the ground, beside the samples too
    void Retablissement_Demande(Createur::Element element);

protected:
    void paintEvent(QPaintEvent*) override;
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    void Poser_Elements();
    void Poser_Textes();
    QRgb Fond() const { return couleur_essayee.value_or(dessin.transparente); }

    Dessin& dessin;
    std::map<Element, QCheckBox*> cases;
    std::vector<QLabel*> libelles;
};
}
