#include "timetable/styles/PanneauCouleurs.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "platform/Nombres.h"
#include "controls/week/PeintureSeance.h"
#include "controls/week/PanneauCommandes.h"

#include <QCheckBox>
#include <QEvent>
#include <QGridLayout>
#include <QLabel>
#include <QPainter>
#include <QRadioButton>
#include <QSlider>

// The sample cell.
class Echantillon : public QAbstractButton
{
public:
    AffichageSeance affichage;
    Cellule cellule;

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter peintre(this);
        peintre.setLayoutDirection(Qt::LeftToRight);
        Peindre(peintre, rect(), cellule, affichage);
    }
};

namespace
{
constexpr int plus_haut_controle = 32;   // higher widgets only hold others

struct Curseur
{
    const char *nom, *titre, *valeur;
    int Teinte::*membre;
    int fin, pas;
};

constexpr Curseur table_curseurs[] = {
    {"Hue", "Teinte", "Label14", &Teinte::Hue, 600, 10},
    {"Saturation", "Sat", "Label15", &Teinte::Saturation, 100, 10},
    {"Rouge", "Rouge", "Label22", &Teinte::Rouge, 100, 1},
    {"Vert", "Vert", "Label23", &Teinte::Vert, 100, 1},
    {"Bleu", "Bleu", "Label25", &Teinte::Bleu, 100, 1},
};

QLayout* Cote_A_Cote(QWidget* premier, QWidget* second)
{
    auto* ligne = new QHBoxLayout;
    ligne->addWidget(premier, 1);
    ligne->addWidget(second, 1);
    return ligne;
}
}

PanneauCouleurs::PanneauCouleurs(QWidget& fenetre, const QScrollArea& commandes, const QWidget& barre)
    : QFrame(&fenetre), lignes{Nomme<QCheckBox>("ChK_M"), Nomme<QCheckBox>("ChK_E"), Nomme<QCheckBox>("ChK_S")},
      avec_type(Nomme<QCheckBox>("chk_AType")), fond_imprime(Nomme<QCheckBox>("Ch_KPBC", "Fond impr.")),
      etiquettes(Nomme<QCheckBox>("Ch_kPS", "Etiquettes")),
      conseil(Nomme<QLabel>("Lab_PBack", "Cochez « Fond impr. » pour teinter le fond.")), commandes(commandes), barre(barre),
      colonne(new QVBoxLayout(this)), echantillon(Nomme<Echantillon>("ImageNor")), cible_fond(Nomme<QRadioButton>("Op_B", "Fond")),
      cible_seances(Nomme<QRadioButton>("Op_S", "Séances"))
{
    setObjectName("Frame10");
    setFrameShape(QFrame::StyledPanel);
    setBackgroundRole(Apparence::Role_Surface);
    setForegroundRole(QPalette::WindowText);
    setAutoFillBackground(true);
    setAttribute(Qt::WA_NoMousePropagation);
    setFixedWidth(PanneauCommandes::largeur - Apparence::Pas);
    hide();
    fenetre.installEventFilter(this);
    commandes.widget()->installEventFilter(this);   // sections come and go with the view, and scroll

    cible_fond->setChecked(true);
    connect(cible_seances, &QRadioButton::toggled, this, &PanneauCouleurs::Cible_Changee);
    conseil->setForegroundRole(Apparence::Role_Doux);
    conseil->setWordWrap(true);
    conseil->setFixedHeight(2 * fontMetrics().height());
    Garder_Place(conseil);

    colonne->setContentsMargins(Apparence::Ecart, Apparence::Ecart, Apparence::Ecart, Apparence::Ecart);
    colonne->setSpacing(Apparence::Pas);
    colonne->addWidget(Apparence::Titre("Lab_Couleurs", "Couleurs"));
    colonne->addLayout(Construire_Echantillon());
    colonne->addLayout(Cote_A_Cote(cible_fond, cible_seances));
    colonne->addLayout(Construire_Curseurs());
    colonne->addLayout(Cote_A_Cote(fond_imprime, etiquettes));
    colonne->addWidget(conseil);
    colonne->addLayout(Construire_Boutons());
}

QLayout* PanneauCouleurs::Construire_Echantillon()
{
    echantillon->setFixedHeight(78);
    echantillon->setFocusPolicy(Qt::NoFocus);
    echantillon->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    connect(echantillon, &QAbstractButton::clicked, this, &QWidget::hide);
    auto* coins = new QGridLayout(echantillon);
    coins->setContentsMargins(4, 2, 4, 2);
    for (int i = 0; i < int(valeurs_theme.size()); ++i) {
        auto* valeur = valeurs_theme[size_t(i)] = Nomme<QLabel>(Nom_Element("Label26", i));
        valeur->setFont(Apparence::Police(9));
        valeur->setBackgroundRole(Apparence::Role_Surface);
        valeur->setForegroundRole(QPalette::WindowText);
        coins->addWidget(valeur, i / 2, i % 2, (i / 2 ? Qt::AlignBottom : Qt::AlignTop) | (i % 2 ? Qt::AlignTrailing : Qt::AlignLeading));
    }

    auto* grille = new QGridLayout;
    grille->setVerticalSpacing(2);
    grille->addWidget(echantillon, 0, 0, 4, 1);
    int rangee = 0;
    for (QCheckBox* boite : {lignes[0], lignes[1], lignes[2], avec_type}) {
        boite->setFixedSize(34, 18);   // its colour shows beside the tick
        boite->setAutoFillBackground(boite != avec_type);
        boite->setBackgroundRole(QPalette::Window);
        grille->addWidget(boite, rangee++, 1);
    }
    return grille;
}

QLayout* PanneauCouleurs::Construire_Curseurs()
{
    auto* grille = new QGridLayout;
    grille->setVerticalSpacing(2);
    for (size_t i = 0; i < curseurs.size(); ++i) {
        const Curseur& c = table_curseurs[i];
        auto* curseur = curseurs[i] = Nomme<QSlider>(c.nom, Qt::Horizontal);
        curseur->setRange(0, c.fin);
        curseur->setSingleStep(c.pas);
        curseur->setPageStep(c.pas);
        connect(curseur, &QSlider::valueChanged, this, [this] {
            Montrer_Valeurs();
            emit Curseur_Deplace();
        });
        valeurs[i] = Apparence::Etiquette(c.valeur, "0");
        valeurs[i]->setFixedWidth(32);
        grille->addWidget(Apparence::Etiquette(QStringLiteral("Lab_") + c.nom, c.titre, curseur), int(i), 0);
        grille->addWidget(curseur, int(i), 1);
        grille->addWidget(valeurs[i], int(i), 2);
    }
    return grille;
}

QLayout* PanneauCouleurs::Construire_Boutons()
{
    auto* ok = new KiFlaXP("Command3", "Ok", "valider");
    auto* fermer = new KiFlaXP("Command4", "Fermer", "annuler");
    auto* original = new KiFlaXP("Command5", "Origine", "restaurer");
    connect(ok, &KiFlaXP::clicked, this, &PanneauCouleurs::Ok);
    connect(fermer, &KiFlaXP::clicked, this, &QWidget::hide);
    connect(original, &KiFlaXP::clicked, this, &PanneauCouleurs::Original);
    for (KiFlaXP* bouton : {ok, fermer, original})
        bouton->setFixedHeight(26);
    auto* boutons = new QVBoxLayout;
    boutons->addLayout(Cote_A_Cote(ok, fermer));
    boutons->addWidget(original);
    return boutons;
}

void PanneauCouleurs::Ajouter(QWidget* ligne)
{
    colonne->insertWidget(1, ligne);
}

bool PanneauCouleurs::Stick() const
{
    return cible_seances->isChecked();
}

Teinte PanneauCouleurs::Curseurs() const
{
    Teinte teinte;
    for (size_t i = 0; i < curseurs.size(); ++i)
        teinte.*table_curseurs[i].membre = curseurs[i]->value();
    return teinte;
}

void PanneauCouleurs::Poser(bool stick, const Teinte& teinte)
{
    const QSignalBlocker silence(this);
    (stick ? cible_seances : cible_fond)->setChecked(true);
    for (size_t i = 0; i < curseurs.size(); ++i)
        curseurs[i]->setValue(teinte.*table_curseurs[i].membre);
}

void PanneauCouleurs::Montrer_Valeurs()
{
    for (size_t i = 0; i < curseurs.size(); ++i) {
        const int centiemes = curseurs[i]->value() - (table_curseurs[i].membre == &Teinte::Hue ? 1 : 0);
        valeurs[i]->setText(Nombres::Montrer(centiemes / 100.0));
    }
}

void PanneauCouleurs::Montrer_Theme(const Themes::Theme& theme)
{
    const int nombres[] = {theme.fond.Hue, theme.fond.Saturation, theme.stick.Hue, theme.stick.Saturation};
    for (size_t i = 0; i < valeurs_theme.size(); ++i) {
        valeurs_theme[i]->setNum(nombres[i]);
        valeurs_theme[i]->setAutoFillBackground(true);   // the face under it may be dark
    }
}

void PanneauCouleurs::Montrer_Seance(const AffichageSeance& affichage, const Cellule& cellule)
{
    echantillon->affichage = affichage;
    echantillon->cellule = cellule;
    echantillon->update();
    for (size_t i = 0; i < lignes.size(); ++i) {
        QPalette couleur;
        couleur.setColor(QPalette::Window, QColor(affichage.style.Couleurs_Lab[i]));
        lignes[i]->setPalette(couleur);
    }
}

void PanneauCouleurs::Montrer_Apercu(const QImage& face)
{
    echantillon->affichage.style.ImageNor = face;
    echantillon->update();
}

// At the side of the window where the commands are, over its bottom bar.
void PanneauCouleurs::Placer()
{
    const QRect place = parentWidget()->contentsRect().adjusted(2, 0, -2, 0);
    const bool a_gauche = commandes.geometry().right() < place.center().x();
    const int bas = place.bottom() - barre.height() + 1;
    int haut = bas - sizeHint().height();
    // A control under the upper edge is covered whole.
    for (const QWidget* controle : commandes.findChildren<QWidget*>()) {
        if (controle->window() != window())   // a list's pop-up
            continue;
        const int dessus = controle->mapTo(parentWidget(), QPoint()).y();
        if (controle->isVisible() && controle->height() <= plus_haut_controle && dessus < haut && haut < dessus + controle->height())
            haut = dessus - 1;
    }
    haut = std::max(place.top(), haut);
    setGeometry(a_gauche ? place.left() : place.right() + 1 - width(), haut, width(), std::max(bas - haut, sizeHint().height()));
    raise();
}

void PanneauCouleurs::showEvent(QShowEvent* evenement)
{
    QFrame::showEvent(evenement);
    Placer();
}

bool PanneauCouleurs::eventFilter(QObject* objet, QEvent* evenement)
{
    const QEvent::Type type = evenement->type();
    const bool deplacees = objet != parent() && (type == QEvent::LayoutRequest || type == QEvent::Move);
    if (isVisible() && (deplacees || type == QEvent::Resize || type == QEvent::ContentsRectChange))
        QMetaObject::invokeMethod(this, &PanneauCouleurs::Placer, Qt::QueuedConnection);   // once the commands have their place
    return QFrame::eventFilter(objet, evenement);
}
