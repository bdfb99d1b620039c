#pragma once

#include <QDateEdit>

#include <utility>

// Takes a date as people type it, "1/10/2026", "01-10-2026" or "2026-10-01". By itself the control goes on to the month after the second
// digit of the day and once more at the "/" behind it, drops digits where nothing is selected, and refuses a 31st that the old month lacks.
class ChampDate : public QDateEdit
{
public:
    explicit ChampDate(const QDate& date);

    // The date that was typed into such a field, when the calendar has none like it: the field then shows another one. Otherwise "".
    static QString Impossible(const QDateEdit* champ);

    void stepBy(int pas) override;   // arrows and wheel

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;
    void focusInEvent(QFocusEvent* evenement) override;   // also from the calendar
    bool focusNextPrevChild(bool suivant) override;       // Tab and Shift + Tab
    void focusOutEvent(QFocusEvent* evenement) override;
    void keyPressEvent(QKeyEvent* evenement) override;

private:
    void Taper(QKeyEvent* chiffre);
    void Retaper(const QString& signes);
    void Passer_Apres(int section);
    void Rendre_Jour();
    QDate Mois_Ecrit() const;
    void Oublier();
    void Completer_Annee();

    QString tapee;                  // since the field was entered
    std::pair<int, QDate> depart;   // the part and the date that the field showed before it
    QString jour;                   // as it was typed
    bool jour_ouvert = false;       // a second digit may follow
    bool avance = false;            // the last digit has filled its part: the "/" behind it leads no further
    bool finie = false;             // by Enter: the next figures begin another date
};
