#include "controls/windows/Mois.h"

#include <QPainter>
#include <QTextCharFormat>

Mois::Mois(int premier_jour, Bande bande) : premier_jour(premier_jour), bande(bande)
{
    const int jour = Debut_Semaine(QDate(2024, 1, 3), premier_jour).dayOfWeek();
    setFirstDayOfWeek(Qt::DayOfWeek(jour));
    setVerticalHeaderFormat(NoVerticalHeader);
    setHorizontalHeaderFormat(ShortDayNames);
    QPalette couleurs = palette();
    for (auto role : {QPalette::Base, QPalette::AlternateBase, QPalette::Window, QPalette::Highlight, QPalette::Button})
        couleurs.setColor(role, QColor(noir));
    for (auto role : {QPalette::Text, QPalette::WindowText, QPalette::ButtonText, QPalette::HighlightedText})
        couleurs.setColor(role, Qt::white);
    setPalette(couleurs);
    QTextCharFormat noms;
    noms.setForeground(QColor(Couleurs::Focus));
    noms.setBackground(QColor(noir));
    setHeaderTextFormat(noms);
    for (int j = Qt::Monday; j <= Qt::Sunday; ++j)
        setWeekdayTextFormat(Qt::DayOfWeek(j), noms);
    connect(this, &QCalendarWidget::selectionChanged, this, [this] { updateCells(); });
}

void Mois::paintCell(QPainter* peintre, const QRect& place, QDate jour) const
{
    const QDate debut = bande == Depuis_Le_Jour ? selectedDate() : Debut_Semaine(selectedDate(), premier_jour);
    const bool choisie = jour >= debut && jour < debut.addDays(7);
    peintre->save();
    peintre->fillRect(place, QColor(noir));
    if (choisie)
        peintre->fillRect(place.adjusted(0, 3, 0, -3), QColor(Couleurs::Marine_Clair));
    peintre->setRenderHint(QPainter::Antialiasing);
    if (jour == selectedDate()) {
        peintre->setPen(Qt::NoPen);
        peintre->setBrush(Qt::white);
        peintre->drawRoundedRect(QRectF(place).adjusted(2, 3, -2, -3), 4, 4);
    } else if (jour == QDate::currentDate()) {
        peintre->setPen(QPen(QColor(Couleurs::Attention), 1.5));
        peintre->setBrush(Qt::NoBrush);
        peintre->drawRoundedRect(QRectF(place).adjusted(3, 4, -3, -4), 4, 4);
    }
    peintre->setPen(jour == selectedDate() ? QColor(noir) : jour.month() == monthShown() ? Qt::white : QColor(Couleurs::Bord));
    peintre->drawText(place, Qt::AlignCenter, QString::number(jour.day()));
    peintre->restore();
}
