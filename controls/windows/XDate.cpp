#include "controls/windows/XDate.h"

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Traduction.h"

#include <QBoxLayout>
#include <QCalendarWidget>
#include <QPainter>
#include <QTextCharFormat>

namespace
{
constexpr QRgb noir = Couleurs::Encre;

// White figures on black; the chosen week is one band.
class Mois : public QCalendarWidget
{
public:
    explicit Mois(int premier_jour) : premier_jour(premier_jour)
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

protected:
    void paintCell(QPainter* peintre, const QRect& place, QDate jour) const override
    {
        const QDate debut = Debut_Semaine(selectedDate(), premier_jour);
        const bool choisie = jour >= debut && jour < debut.addDays(7);
        peintre->save();
        peintre->fillRect(place, QColor(noir));
        if (choisie)
            peintre->fillRect(place.adjusted(0, 3, 0, -3), QColor(0xff0A4A86));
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

private:
    int premier_jour;
};
}

XDate::XDate(const Contexte& contexte, const QDate& date_semaine, QWidget* parent) : QDialog(parent, Qt::Dialog), date(date_semaine)
{
    setObjectName("XDate");
    setWindowTitle("Semaine Actuelle");
    const int premier_jour = contexte.etablissement.Premier_Jour;
    MonthView1 = new Mois(premier_jour);
    MonthView1->setObjectName("MonthView1");
    MonthView1->setMinimumSize(280, 220);
    if (date_semaine.isValid())
        MonthView1->setSelectedDate(date_semaine);
    connect(MonthView1, &QCalendarWidget::selectionChanged, this,
        [this, premier_jour] { date = Debut_Semaine(MonthView1->selectedDate(), premier_jour); });
    connect(MonthView1, &QCalendarWidget::activated, this, &QDialog::accept);

    auto* ok = new KiFlaXP("CmdOK", "OK", "valider");
    ok->Confirmer();
    connect(ok, &KiFlaXP::clicked, this, &QDialog::accept);
    auto* annuler = new KiFlaXP("CmdCancel", "Annuler", "annuler");
    connect(annuler, &KiFlaXP::clicked, this, &QDialog::reject);

    auto* tout = new QVBoxLayout(this);
    tout->setContentsMargins(8, 8, 8, 8);
    tout->setSizeConstraint(QLayout::SetFixedSize);
    tout->addWidget(MonthView1);
    auto* boutons = new QHBoxLayout;
    boutons->addWidget(ok);
    boutons->addWidget(annuler);
    tout->addLayout(boutons);

    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Window, QColor(noir));
    setPalette(couleurs);
    Strings::Traduire_Feuille(contexte, this);
    MonthView1->setFocus();
}
