#include "controls/forms/Controles.h"

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"

#include <QComboBox>
#include <QGuiApplication>
#include <QPainter>
#include <QToolButton>
#include <QBoxLayout>
#include <QDateEdit>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>

namespace
{
// Takes a date as people type it, "1/10/2026" or "01-10-2026". By itself the control goes on to the month after the second digit of
// the day and once more at the "/" behind it, drops digits where nothing is selected, and refuses a 31st that the old month lacks.
class ChampDate : public QDateEdit
{
public:
    explicit ChampDate(const QDate& date) : QDateEdit(date) { lineEdit()->installEventFilter(this); }

    void stepBy(int pas) override   // arrows and wheel
    {
        jour.clear();
        QDateEdit::stepBy(pas);
    }

protected:
    void focusInEvent(QFocusEvent* evenement) override   // also from the calendar
    {
        jour.clear();
        jour_ouvert = avance = false;
        QDateEdit::focusInEvent(evenement);
    }

    bool eventFilter(QObject* objet, QEvent* evenement) override
    {
        if (evenement->type() == QEvent::MouseButtonRelease) {
            jour.clear();
            if (!lineEdit()->hasSelectedText())
                setSelectedSection(currentSection());
        }
        return QDateEdit::eventFilter(objet, evenement);
    }

    void keyPressEvent(QKeyEvent* evenement) override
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

private:
    void Taper(QKeyEvent* chiffre)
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

    void Passer_Apres(int section)
    {
        Rendre_Jour();
        setSelectedSection(sectionAt(std::min(section + 1, sectionCount() - 1)));
    }

    // The day that was typed, as far as the month has it.
    void Rendre_Jour()
    {
        const int voulu = std::min(jour.toInt(), date().daysInMonth());
        if (voulu > 0 && voulu != date().day())
            setDate({date().year(), date().month(), voulu});
    }

    QString jour;               // as it was typed
    bool jour_ouvert = false;   // a second digit may follow
    bool avance = false;        // the last digit has filled its part: the "/" behind it leads no further
};
}

QString Nom_Element(const QString& tableau, qsizetype rang)
{
    return tableau + '(' + QString::number(rang) + ')';
}

KiFlaXP* Bouton_Relie(QWidget* fenetre, const QString& nom, const QString& icone, const std::function<void()>& acte)
{
    auto* bouton = new KiFlaXP(nom, {}, icone);
    Relier(bouton, &KiFlaXP::clicked, fenetre, acte);
    return bouton;
}

QToolButton* Bouton_Icone(const QString& nom, const QString& icone, const QString& bulle)
{
    auto* bouton = Nomme<QToolButton>(nom);
    if (!icone.isEmpty())
        bouton->setIcon(Apparence::Icone(icone));
    bouton->setToolTip(bulle);
    bouton->setAccessibleName(bulle);
    return bouton;
}

QToolButton* Bouton_Plat(const QString& nom, const QString& icone, const QString& bulle, int cote)
{
    auto* bouton = Bouton_Icone(nom, icone, bulle);
    bouton->setIconSize({cote, cote});
    bouton->setAutoRaise(true);
    bouton->setFixedHeight(cote + 4);
    bouton->setFocusPolicy(Qt::NoFocus);
    return bouton;
}

QIcon Carre_De_Couleur(const QColor& couleur)
{
    QPixmap carre(18, 18);
    carre.fill(couleur);
    QPainter peintre(&carre);
    peintre.setPen(QColor(Couleurs::Bord));
    peintre.drawRect(carre.rect().adjusted(0, 0, -1, -1));
    peintre.end();
    return carre;
}

QDateEdit* Champ_Date(const QString& nom, const QDate& date)
{
    auto* champ = Nomme<ChampDate>(nom, date);
    champ->setLayoutDirection(Qt::LeftToRight);   // mirrored, it would show the year first
    champ->setDisplayFormat("dd/MM/yyyy");
    champ->setCalendarPopup(true);
    champ->setFixedWidth(130);
    return champ;
}

QLabel* Image_Base(bool serveur)
{
    auto* image = Nomme<QLabel>(serveur ? "ImgSql" : "ImgAccess");
    image->setPixmap(Apparence::Icone(serveur ? "base-serveur" : "base-fichier").pixmap(18));
    return image;
}

QHBoxLayout* Cote_A_Cote(std::initializer_list<QWidget*> controles, int large)
{
    auto* rangee = new QHBoxLayout;
    rangee->setSpacing(Apparence::Pas);
    for (QWidget* controle : controles)
        rangee->addWidget(controle, rangee->count() == large);
    return rangee;
}

void Garder_Place(QWidget* controle)
{
    QSizePolicy taille = controle->sizePolicy();
    taille.setRetainSizeWhenHidden(true);
    controle->setSizePolicy(taille);
}

void Mettre_Devant(QWidget* fenetre)
{
    fenetre->setWindowState(fenetre->windowState() & ~Qt::WindowMinimized);
    fenetre->show();
    fenetre->raise();
    fenetre->activateWindow();
}

void Remplir(QComboBox* liste, const QStringList& noms, const QString& choisi)
{
    const QSignalBlocker silence(liste);
    liste->clear();
    liste->addItems(noms);
    liste->setCurrentIndex(std::max(0, int(noms.indexOf(choisi))));
}

Sablier::Sablier()
{
    QGuiApplication::setOverrideCursor(Qt::WaitCursor);
}

Sablier::~Sablier()
{
    QGuiApplication::restoreOverrideCursor();
}
