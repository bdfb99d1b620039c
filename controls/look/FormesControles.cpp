#include "controls/look/FormesControles.h"

#include "controls/look/Apparence.h"

#include <QGuiApplication>
#include <QPainterPath>

Qt::TextFlag Formes::Mnemonique()
{
    return QGuiApplication::isRightToLeft() ? Qt::TextHideMnemonic : Qt::TextShowMnemonic;
}

bool Formes::Actif(const QStyleOption* option)
{
    return option->state & QStyle::State_Enabled;
}

void Formes::Boite(QPainter* peintre, const QRectF& place, const QBrush& fond, const QColor& bord, qreal rayon, qreal trait)
{
    const qreal demi = trait / 2;
    peintre->setBrush(fond);
    peintre->setPen(bord.isValid() ? QPen(bord, trait) : QPen(Qt::NoPen));
    peintre->drawRoundedRect(place.adjusted(demi, demi, -demi, -demi), rayon - demi, rayon - demi);
}

// White to lilac, in three nested frames that tell the state.
void Formes::Bouton(QPainter* peintre, const QRect& place, const QStyleOption* option)
{
    if (!Actif(option)) {
        Boite(peintre, place, QColor(Couleurs::Surface), QColor(0xffCDD4DE), 5);
        return;
    }
    const bool enfonce = option->state & QStyle::State_Sunken;
    const bool survol = option->state & (QStyle::State_MouseOver | QStyle::State_On);
    const QColor cadres[3] = {QColor(Couleurs::Marine),
        QColor(enfonce   ? 0xffFF8080
                : survol ? Couleurs::Attention
                         : 0xff6B82EF),
        QColor(enfonce   ? 0xffFFC0C0
                : survol ? 0xffFFDB8C
                         : Couleurs::Focus)};
    QLinearGradient fond(place.topLeft(), place.bottomLeft());
    fond.setColorAt(0, enfonce ? QColor(0xffFAFAF0) : Qt::white);
    fond.setColorAt(1, enfonce ? QColor(0xffDADAE6) : QColor(0xffE0E0F4));
    for (int i = 0; i < 3; ++i)
        Boite(peintre, place.adjusted(i, i, -i, -i), i < 2 ? QBrush(cadres[i + 1]) : QBrush(fond), cadres[i], 5 - i);
}

void Formes::Champ(QPainter* peintre, const QStyleOption* option, bool lecture_seule)
{
    const bool focus = option->state & QStyle::State_HasFocus;
    const QColor bord = focus ? QColor(Couleurs::Marine) : option->palette.color(Apparence::Role_Bord);
    const bool fixe = lecture_seule && option->palette.color(QPalette::Base) == Qt::white;
    Boite(peintre, option->rect, fixe ? QColor(Couleurs::Champ_Eteint) : option->palette.color(QPalette::Base),
        fixe && !focus ? QColor(Couleurs::Filet) : bord, 4);
}

void Formes::Chevron(QPainter* peintre, const QRectF& place, int tour, const QColor& couleur)
{
    peintre->save();
    peintre->translate(place.center());
    peintre->rotate(90 * tour);
    peintre->setPen(QPen(couleur, 1.4, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    peintre->setBrush(Qt::NoBrush);
    peintre->drawPolyline(QPolygonF{{-4.5, -2}, {0, 2.5}, {4.5, -2}});
    peintre->restore();
}

QColor Formes::Couleur_Chevron(const QStyleOption* option)
{
    if (!Actif(option))
        return QColor(Couleurs::Signe_Eteint);
    const bool menu_sombre = option->type == QStyleOption::SO_MenuItem && !(option->state & QStyle::State_Selected)
        && option->palette.color(QPalette::Base).lightness() < 128;   // under a skin
    return menu_sombre ? option->palette.color(QPalette::Text) : QColor(Couleurs::Marine);
}

void Formes::Coche(QPainter* peintre, const QStyleOption* option)
{
    const bool remplie = option->state & (QStyle::State_On | QStyle::State_NoChange);
    const QColor bleu(Actif(option) ? Couleurs::Marine : Couleurs::Signe_Eteint);
    const QRectF place = option->rect;
    Boite(peintre, place,
        remplie             ? bleu
            : Actif(option) ? QColor(Qt::white)
                            : option->palette.color(QPalette::Base),
        remplie ? bleu : QColor(Actif(option) ? Couleurs::Eteint : Couleurs::Filet), 3);
    peintre->setPen(QPen(Qt::white, 1.8, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    peintre->setBrush(Qt::NoBrush);
    const QPointF o = place.topLeft();
    if (option->state & QStyle::State_On)
        peintre->drawPolyline(QPolygonF{o + QPointF(3.5, 7.3), o + QPointF(6, 9.8), o + QPointF(10.5, 4.6)});
    else if (option->state & QStyle::State_NoChange)
        peintre->drawLine(o + QPointF(4, 7), o + QPointF(10, 7));
}

void Formes::Rond(QPainter* peintre, const QStyleOption* option)
{
    const bool choisi = option->state & QStyle::State_On;
    const QColor bleu(Actif(option) ? Couleurs::Marine : Couleurs::Signe_Eteint);
    const QRectF place = option->rect;
    Boite(peintre, place, Actif(option) ? QColor(Qt::white) : option->palette.color(QPalette::Base),
        choisi ? bleu : QColor(Actif(option) ? Couleurs::Eteint : Couleurs::Filet), place.width() / 2, choisi ? 1.5 : 1);
    if (choisi)
        Boite(peintre, place.adjusted(3.5, 3.5, -3.5, -3.5), bleu, {}, 4);
}

// The lower edge is left open: the tab grows out of its page.
void Formes::Onglet(QPainter* peintre, const QStyleOption* option, const QColor& fond)
{
    const QRect place = option->rect.adjusted(0, 0, 0, 6);
    peintre->setClipRect(option->rect);
    Boite(peintre, place, fond, option->palette.color(Apparence::Role_Bord), 4);
    QPainterPath bord;
    bord.addRoundedRect(place, 4, 4);
    peintre->setClipRect(QRect(place.topLeft(), QSize(place.width(), 3)));
    peintre->fillPath(bord, QColor(Couleurs::Marine));
}
