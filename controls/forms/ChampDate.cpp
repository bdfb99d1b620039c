#include "controls/forms/ChampDate.h"

#include "controls/look/Touche.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QRegularExpression>

#include <algorithm>

static const QRegularExpression annee_d_abord(R"(^(\d{4})[-/. ](\d{1,2})[-/. ](\d{1,2})$)");   // "2026-12-01"

// What was typed, as "d/M/yyyy"; "" while parts are missing. `annee`: how many figures the year has.
static QString Entiere(QString date, int annee = 4)
{
    static const QRegularExpression separateur("[-. ]"), entiere(R"(^\d{1,2}/\d{1,2}/\d+$)");
    date.replace(annee_d_abord, R"(\3/\2/\1)").replace(separateur, "/");
    if (date.size() == 4 + annee && !date.contains('/'))
        date.insert(4, '/').insert(2, '/');
    return entiere.match(date).hasMatch() && date.section('/', 2).size() == annee ? date : QString();
}

ChampDate::ChampDate(const QDate& date) : QDateEdit(date)
{
    lineEdit()->installEventFilter(this);
}

QString ChampDate::Impossible(const QDateEdit* champ)
{
    const auto* tape = dynamic_cast<const ChampDate*>(champ);
    QString date = tape ? Entiere(tape->tapee) : QString();
    for (const int annee : {1, 3})   // a figure is missing: the control would put back the year that it had
        if (tape && tape->depart.first == 0 && date.isEmpty())
            date = Entiere(tape->tapee, annee);
    return date.isEmpty() || QDate::fromString(date, "d/M/yyyy").isValid() ? QString() : date;
}

void ChampDate::Oublier()
{
    tapee.clear();
    jour.clear();
    jour_ouvert = avance = finie = false;
}

void ChampDate::stepBy(int pas)
{
    Oublier();
    QDateEdit::stepBy(pas);
}

// By itself the control would put the year back that it had.
void ChampDate::Completer_Annee()
{
    const QString annee = sectionText(YearSection);
    if (annee.size() != 2)
        return;
    if (const QString entiere = Entiere(tapee, 2); !entiere.isEmpty())
        tapee = QString(entiere).insert(entiere.size() - 2, "20");
    const QDate mois(2000 + annee.toInt(), Mois_Ecrit().month(), 1);
    setDate(mois.addDays(std::clamp(sectionText(DaySection).toInt(), 1, mois.daysInMonth()) - 1));
    Rendre_Jour();
}

void ChampDate::focusOutEvent(QFocusEvent* evenement)
{
    const QString commencee = tapee;
    Completer_Annee();
    if (evenement->reason() == Qt::ActiveWindowFocusReason)   // its last figures may follow
        tapee = commencee;
    QDateEdit::focusOutEvent(evenement);
}

// Who was called away by another window types on.
void ChampDate::focusInEvent(QFocusEvent* evenement)
{
    const bool interrompue = evenement->reason() == Qt::ActiveWindowFocusReason && !finie && Entiere(tapee).isEmpty();
    const QString commencee = interrompue ? tapee : QString();
    Oublier();
    QDateEdit::focusInEvent(evenement);
    if (evenement->reason() == Qt::BacktabFocusReason)
        setSelectedSection(sectionAt(0));
    if (!commencee.isEmpty())
        Retaper(commencee);
}

// By itself the control goes from the day to the month: the date that is typed then was meant for the next field.
bool ChampDate::focusNextPrevChild(bool suivant)
{
    return QWidget::focusNextPrevChild(suivant);
}

bool ChampDate::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::MouseButtonRelease) {
        Oublier();
        if (!lineEdit()->hasSelectedText())
            setSelectedSection(currentSection());
    }
    return QDateEdit::eventFilter(objet, evenement);
}

void ChampDate::keyPressEvent(QKeyEvent* evenement)
{
    const int touche = evenement->key();
    if (Lire_Touche(evenement) == Touche::Avant_Lettre)   // French keyboards have the figures behind Shift
        return QDateEdit::keyPressEvent(evenement);
    if (touche == Qt::Key_Backspace && !tapee.isEmpty())
        return Retaper(tapee.chopped(1));
    const QString texte = evenement->text();
    const bool deja_avance = std::exchange(avance, false), dans_le_jour = std::exchange(jour_ouvert, false);
    if (texte.size() == 1 && QStringView(u"/-. 0123456789").contains(texte[0])) {
        if (std::exchange(finie, false) || (!Entiere(tapee).isEmpty() && Entiere(tapee + texte).isEmpty()))
            tapee.clear();
        if (tapee.isEmpty())
            depart = {lineEdit()->selectedText() == text() ? 0 : currentSectionIndex(), dateTimeFromText(text()).date()};
        tapee += texte;
        const QRegularExpressionMatch lue = annee_d_abord.match(tapee);
        if (const QDate mois(lue.captured(1).toInt(), lue.captured(2).toInt(), 1); mois.isValid()) {
            jour = lue.captured(3);
            return setDate(mois.addDays(std::clamp(jour.toInt(), 1, mois.daysInMonth()) - 1));
        }
    } else {
        if (touche != Qt::Key_Backspace && touche != Qt::Key_Delete)
            Completer_Annee();
        finie = touche == Qt::Key_Return || touche == Qt::Key_Enter;
        if (!finie)
            tapee.clear();
    }
    if (touche == Qt::Key_Home || touche == Qt::Key_End) {
        jour.clear();
        setSelectedSection(sectionAt(touche == Qt::Key_Home ? 0 : sectionCount() - 1));
    } else if (texte.size() == 1 && QStringView(u"/-. ").contains(texte[0])) {
        if (!deja_avance)
            Passer_Apres(currentSectionIndex());
    } else if (texte.size() != 1 || !texte[0].isDigit()) {
        jour.clear();
        QDateEdit::keyPressEvent(evenement);
        if (touche == Qt::Key_Return || touche == Qt::Key_Enter)
            setSelectedSection(sectionAt(0));
    } else if (const int deux = (jour + texte).toInt(); dans_le_jour && deux > 0 && deux <= 31) {
        jour += texte;
        Passer_Apres(0);
        avance = true;
    } else {
        Taper(evenement);
    }
}

// From the date that the field showed before: the parts that it has made of them since are forgotten.
void ChampDate::Retaper(const QString& signes)
{
    const auto [section, avant] = depart;
    Oublier();
    setDate(avant);
    setSelectedSection(sectionAt(section));
    for (const QChar signe : signes) {
        QKeyEvent frappe(QEvent::KeyPress, signe.unicode(), Qt::NoModifier, signe);
        keyPressEvent(&frappe);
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

// The first day of the month that the text shows. A field that tells its date only once it is left knows the old one until then.
QDate ChampDate::Mois_Ecrit() const
{
    const QString annee = sectionText(YearSection);
    const QDate ecrit(annee.size() == 4 ? annee.toInt() : date().year(), sectionText(MonthSection).toInt(), 1);
    return ecrit.isValid() ? ecrit : QDate(date().year(), date().month(), 1);
}

// The day that was typed, as far as the month has it.
void ChampDate::Rendre_Jour()
{
    const QDate mois = Mois_Ecrit();
    const int voulu = std::min(jour.toInt(), mois.daysInMonth());
    if (voulu > 0 && voulu != sectionText(DaySection).toInt())
        setDate({mois.year(), mois.month(), voulu});
}
