#include "controls/week/BarreEmploi.h"

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Tabulation.h"

#include <QEvent>
#include <QHBoxLayout>
#include <QLabel>
#include <QPainter>

namespace
{
constexpr int hauteur = 52, bord = 10;
constexpr int interne = 6;   // between a colour and its name

QPixmap Carre(QRgb couleur)
{
    QPixmap image(14, 12);
    image.fill(Qt::transparent);
    QPainter peintre(&image);
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(QColor(Couleurs::Encre));
    peintre.setBrush(QColor(couleur));
    peintre.drawRoundedRect(QRectF(0.5, 0.5, 13, 11), 2, 2);
    return image;
}
}

BarreEmploi::BarreEmploi()
{
    setFixedHeight(hauteur);
    // The bar never widens the window: the margin before the colours gives way first, then the colours themselves.
    marge = new QWidget;
    couleurs = new QWidget;
    for (QWidget* souple : {marge, couleurs})
        souple->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    legende = new QHBoxLayout(couleurs);
    legende->setContentsMargins(0, 0, 0, 0);
    legende->setSpacing(Apparence::Ecart + 2 * interne);
    couleurs->installEventFilter(this);
    valider = new KiFlaXP("Valider", "Valider", "valider");
    annuler = new KiFlaXP("KiFlaXP1", "Annuler", "annuler");
    parties = new QHBoxLayout(this);
    parties->setSpacing(Apparence::Ecart);
    parties->addWidget(marge, 100);
    parties->addWidget(couleurs, 10000);
    duree_chargement = Nomme<QLabel>("Label27");
    duree_chargement->setFont(Apparence::Police(9));
    duree_chargement->setForegroundRole(Apparence::Role_Doux);
    duree_chargement->setAlignment(Qt::AlignTrailing | Qt::AlignVCenter);
    parties->addStretch(1);
    parties->addWidget(duree_chargement);
    Ajouter(valider, Apres_Annuler);
    Ajouter(annuler, Apres_Annuler);
    connect(valider, &KiFlaXP::clicked, this, &BarreEmploi::Valider);
    connect(annuler, &KiFlaXP::clicked, this, &BarreEmploi::Annuler);
    Verrouiller(false, this);
}

void BarreEmploi::Ajouter(KiFlaXP* bouton, Place place)
{
    bouton->setMinimumSize(94, 33);
    bouton->setFocusPolicy(Qt::TabFocus);
    parties->insertWidget(place == Avant_Valider ? parties->indexOf(valider) : -1, bouton);
    Ordonner_Tabulation(this);
}

void BarreEmploi::Ajouter_Cadre(QWidget* cadre)
{
    parties->insertWidget(parties->indexOf(duree_chargement) + 1, cadre);
    Ordonner_Tabulation(this);
}

void BarreEmploi::Ajouter_Enseigne(QWidget* enseigne)
{
    parties->insertWidget(parties->indexOf(marge) + 1, enseigne);
}

void BarreEmploi::Montrer_Duree(qint64 millisecondes)
{
    duree_chargement->setText(QString::number(millisecondes) + " ms");
}

void BarreEmploi::Montrer_Types(const TypesSeance& types)
{
    while (QLayoutItem* ancien = legende->takeAt(0)) {
        delete ancien->widget();
        delete ancien;
    }
    for (int t = 1; t <= TypesSeance::nombre; ++t) {
        if (types[t].nom.isEmpty())
            continue;
        auto* couleur = Nomme<QLabel>(Nom_Element("Shape1", t));
        couleur->setPixmap(Carre(types[t].couleur));
        auto* nom = Nomme<QLabel>(Nom_Element("XNat", t), types[t].nom);
        nom->setToolTip(types[t].libelle);
        auto* paire = new QWidget;
        auto* ligne = new QHBoxLayout(paire);
        ligne->setContentsMargins(0, 0, 0, 0);
        ligne->setSpacing(interne);
        ligne->addWidget(couleur);
        ligne->addWidget(nom);
        legende->addWidget(paire);
        paire->show();   // or the layout would not count it yet
    }
    legende->addStretch();
    couleurs->setMaximumWidth(legende->sizeHint().width());
}

// Where the bar is narrow, as many types as can be read.
bool BarreEmploi::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet == couleurs && evenement->type() == QEvent::Resize) {
        int fin = 0;
        for (int i = 0; i < legende->count() - 1; ++i) {   // a stretch ends them
            QWidget* paire = legende->itemAt(i)->widget();
            fin += paire->sizeHint().width();
            paire->setVisible(fin <= couleurs->width());
            fin += legende->spacing();
        }
    }
    return QWidget::eventFilter(objet, evenement);
}

void BarreEmploi::Aligner(int debut)
{
    const int avant = bord - Apparence::Ecart;
    const bool miroir = isRightToLeft();
    layout()->setContentsMargins(miroir ? bord : avant, 0, miroir ? avant : bord, 0);
    marge->setMaximumWidth(std::max(0, debut - bord));
}

void BarreEmploi::Offrir_Valider(bool oui)
{
    valider->setEnabled(oui);
}

void BarreEmploi::Verrouiller(bool verrou, QWidget* grille)
{
    const QWidget* focus = window()->focusWidget();
    if (!verrou && focus && (focus == valider || focus == annuler))   // or the next Enter would print
        grille->setFocus();
    valider->setEnabled(verrou);
    annuler->setEnabled(verrou);
    QFont police = valider->font();
    police.setWeight(verrou ? QFont::Bold : QFont::Medium);
    valider->setFont(police);
}

void BarreEmploi::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peintre.fillRect(rect(), palette().color(Apparence::Role_Surface));
    peintre.fillRect(0, 0, width(), 1, palette().color(Apparence::Role_Filet));
}
