#include "controls/forms/Controles.h"

#include "controls/forms/ChampDate.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

#include <QComboBox>
#include <QGuiApplication>
#include <QPainter>
#include <QToolButton>
#include <QBoxLayout>
#include <QDateEdit>
#include <QLabel>
#include <QLineEdit>
#include <QToolTip>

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
    Compter_Un_Clic(bouton, icone);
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

void Dire_Le_Plein(QLineEdit* champ)
{
    QObject::connect(champ, &QLineEdit::inputRejected, champ, [champ] {
        if (champ->text().size() >= champ->maxLength())   // not a letter where figures belong
            QToolTip::showText(
                champ->mapToGlobal(QPoint(0, champ->height())), Traduit("%1 caractères au plus.").arg(champ->maxLength()), champ);
    });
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
