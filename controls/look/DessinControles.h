#pragma once

#include "controls/look/ClavierListes.h"

#include <QFocusFrame>
#include <QPointer>
#include <QProxyStyle>
#include <QStyleOption>

// Draws the standard controls in the suite's look. Colours come from palettes, so that a window can give a field its own ground.
class DessinControles : public QProxyStyle
{
    Q_OBJECT

public:
    // Properties that a part of a window may carry: height of its fields.
    static constexpr const char* hauteur_champs = "hauteur_champs";
    static constexpr int hauteur_champ = 26;

    static QFont Police_Titre(const QWidget* controle);   // of group boxes and the shown tab

    DessinControles();

    void polish(QWidget* controle) override;
    using QProxyStyle::polish;
    void drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* peintre, const QWidget* controle) const override;
    void drawControl(ControlElement element, const QStyleOption* option, QPainter* peintre, const QWidget* controle) const override;
    void drawComplexControl(
        ComplexControl element, const QStyleOptionComplex* option, QPainter* peintre, const QWidget* controle) const override;
    QRect subElementRect(SubElement element, const QStyleOption* option, const QWidget* controle) const override;
    QRect subControlRect(
        ComplexControl element, const QStyleOptionComplex* option, SubControl partie, const QWidget* controle) const override;
    QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contenu, const QWidget* controle) const override;
    int pixelMetric(PixelMetric mesure, const QStyleOption* option, const QWidget* controle) const override;
    int styleHint(StyleHint indice, const QStyleOption* option, const QWidget* controle, QStyleHintReturn* retour) const override;
    QIcon standardIcon(StandardPixmap image, const QStyleOption* option, const QWidget* controle) const override;
    bool eventFilter(QObject* bouton, QEvent* evenement) override;

private:
    void Montrer_Focus(QWidget* controle);
    void Legender(const QStyleOptionButton* bouton, QPainter* peintre) const;
    void Legender(const QStyleOptionComboBox* liste, QPainter* peintre, const QWidget* controle) const;

    QPointer<QFocusFrame> cadre_focus;
    ClavierListes clavier_listes;
    QObject* const lettres_de_bouton;
};
