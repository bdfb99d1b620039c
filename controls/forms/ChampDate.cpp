#include "controls/forms/ChampDate.h"

#include <QKeyEvent>
#include <QLineEdit>

ChampDate::ChampDate(const QDate& date) : QDateEdit(date)
{
    lineEdit()->installEventFilter(this);
}

void ChampDate::stepBy(int pas)
{
    jour.clear();
    QDateEdit::stepBy(pas);
}

void ChampDate::focusInEvent(QFocusEvent* evenement)
{
    jour.clear();
    jour_ouvert = avance = false;
    QDateEdit::focusInEvent(evenement);
}

bool ChampDate::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::MouseButtonRelease) {
        jour.clear();
        if (!lineEdit()->hasSelectedText())
            setSelectedSection(currentSection());
    }
    return QDateEdit::eventFilter(objet, evenement);
}

void ChampDate::keyPressEvent(QKeyEvent* evenement)
{
    const QString texte = evenement->text();
    const bool deja_avance = std::exchange(avance, false), dans_le_jour = std::exchange(jour_ouvert, false);
    if (texte.size() == 1 && QStringView(u"/-. ").contains(texte[0])) {
        if (!deja_avance)
            Passer_Apres(currentSectionIndex());
    } else if (texte.size() != 1 || !texte[0].isDigit()) {
        jour.clear();
        QDateEdit::keyPressEvent(evenement);
    } else if (const int deux = (jour + texte).toInt(); dans_le_jour && deux > 0 && deux <= 31) {
        jour += texte;
        Passer_Apres(0);
        avance = true;
    } else {
        Taper(evenement);
    }
}

void ChampDate::Taper(QKeyEvent* chiffre)
{
    if (lineEdit()->selectedText() == lineEdit()->text())
        setSelectedSection(sectionAt(0));
    const int section = currentSectionIndex();
    jour_ouvert = section == 0;
    QDateEdit::keyPressEvent(chiffre);
    if (jour_ouvert)
        jour = sectionText(DaySection);   // a figure of the old day may have stayed beside it
    avance = currentSectionIndex() != section;
    if (avance && !jour_ouvert)
        Passer_Apres(section);
    else if (section == 2 && sectionText(YearSection).size() == 4)
        Rendre_Jour();
}

void ChampDate::Passer_Apres(int section)
{
    Rendre_Jour();
    setSelectedSection(sectionAt(std::min(section + 1, sectionCount() - 1)));
}

// The day that was typed, as far as the month has it.
void ChampDate::Rendre_Jour()
{
    const int voulu = std::min(jour.toInt(), date().daysInMonth());
    if (voulu > 0 && voulu != date().day())
        setDate({date().year(), date().month(), voulu});
}
