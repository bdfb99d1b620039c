#include "timetable/main/BarreBoutons.h"

#include "controls/look/Apparence.h"
#include "controls/forms/Controles.h"

#include <QFocusEvent>
#include <QHBoxLayout>
#include <QLabel>
#include <QPainter>
#include <QStyle>

namespace
{
constexpr int hauteur = 33, haut = 6, marge = 8, ecart = 4, plaque = 24;
constexpr int serrage = 7;                   // buttons stand closer together here than in a dialog
constexpr int cachee = -1000;                // where the buttons of the other position wait: there the keyboard still finds them
constexpr int languette = 22, voyant = 20;   // widths of the arrow that opens the tables, and of the lamp of the link
}

BarreBoutons::BarreBoutons()
{
    setObjectName("Barre");
    for (const BoutonBarre& b : boutons_barre) {
        auto* bouton = new KiFlaXP(b.nom, QString::fromUtf16(b.legende), b.icone, this);
        connect(bouton, &KiFlaXP::clicked, this, [this, bouton] { emit Clic(bouton->objectName()); });
        bouton->installEventFilter(this);
        boutons.push_back(bouton);
    }

    ouvrir_tables = Nomme<QToolButton>("Image1", this);
    ouvrir_tables->setIcon(Apparence::Icone("bas"));
    ouvrir_tables->setIconSize({16, 16});
    connect(ouvrir_tables, &QToolButton::clicked, this, [this] { emit Clic("Image1"); });
    lampe = Nomme<QLabel>("Shape1", this);
    lampe->hide();

    tables = new QWidget(this);
    choix_table = Nomme<QComboBox>("Combo1");
    choix_table->setMinimumContentsLength(12);
    auto* ligne = Sans_Marges<QHBoxLayout>(tables, ecart);
    ligne->addWidget(choix_table);
    ligne->addWidget(Mot("Label3", "T Tables", Couleurs::Marine));
    ligne->addWidget(Mot("Label2", "EXP", Couleurs::Refus));
    tables->hide();

    fleche_debut = Fleche("Image_Left", "gauche", false);
    fleche_fin = Fleche("Image_Right", "droite", true);
}

QToolButton* BarreBoutons::Fleche(const QString& nom, const QString& icone, bool vers_fin)
{
    auto* fleche = Nomme<QToolButton>(nom, this);
    fleche->setIcon(Apparence::Icone(icone));
    fleche->setAutoRaise(true);
    fleche->setFocusPolicy(Qt::NoFocus);   // once hidden it would hand the focus to a button, which would bring the bar back
    connect(fleche, &QToolButton::clicked, this, [this, vers_fin] {
        fin = vers_fin;
        Disposer();
    });
    return fleche;
}

QToolButton* BarreBoutons::Mot(const QString& nom, const QString& texte, QRgb couleur)
{
    auto* mot = Nomme<QToolButton>(nom);
    mot->setText(texte);
    mot->setAutoRaise(true);
    mot->setCursor(Qt::PointingHandCursor);
    Apparence::Colorer(mot, QPalette::ButtonText, couleur);
    connect(mot, &QToolButton::clicked, this, [this, nom] { emit Clic(nom); });
    return mot;
}

KiFlaXP* BarreBoutons::Bouton(const QString& nom) const
{
    return findChild<KiFlaXP*>(nom);
}

void BarreBoutons::Appliquer(const EtatBarre& nouvel_etat)
{
    etat = nouvel_etat;
    for (KiFlaXP* bouton : boutons)
        bouton->setEnabled(etat.Active(bouton->objectName()));
    if (!etat.Visible("Image1"))
        tables->hide();
    Disposer();
}

void BarreBoutons::Inverser_Barre()
{
    fin = false;
    Disposer();
}

void BarreBoutons::Montrer_Tables(bool quoi)
{
    tables->setVisible(quoi);
    Disposer();
}

void BarreBoutons::Marquer(const QString& nom)
{
    for (KiFlaXP* bouton : boutons) {
        bouton->setProperty("ouvert", bouton->objectName() == nom);
        bouton->update();
    }
}

void BarreBoutons::Colorer_Lien(const QColor& couleur)
{
    lampe->setPixmap(Apparence::Pastille(couleur.rgb()));
    lampe->show();
    Disposer();
}

// The arrow that opens the list of all tables follows "Rapports", or the list in its place.
int BarreBoutons::Place_Languette(const QWidget* partie) const
{
    return (partie == tables || partie->objectName() == "KiFlaXP10") && etat.Visible("Image1") ? languette : 0;
}

// Places the shown buttons side by side at their natural width, from the start of the line or up to its end.
void BarreBoutons::Disposer()
{
    std::vector<QWidget*> montres;
    std::vector<int> largeurs;
    for (KiFlaXP* bouton : boutons) {
        const bool remplace = bouton->objectName() == "KiFlaXP10" && !tables->isHidden();
        const bool visible = etat.Visible(bouton->objectName()) && !remplace;
        bouton->setVisible(visible);
        if (!visible && !remplace)
            continue;
        montres.push_back(remplace ? tables : bouton);
        largeurs.push_back(montres.back()->sizeHint().width() - (remplace ? 0 : serrage) + Place_Languette(montres.back()));
    }
    const int debut = marge + (lampe->isHidden() ? 0 : voyant);
    const PositionBarre position = PositionBarre::Calculer(largeurs, ecart, width() - debut - marge, plaque, fin);
    const auto poser = [this](QWidget* partie, int gauche, int largeur, int dessus = haut, int h = hauteur) {
        partie->setGeometry(QStyle::visualRect(layoutDirection(), rect(), QRect(gauche, dessus, largeur, h)));
    };
    fleche_debut->setVisible(position.fleche && fin);
    fleche_fin->setVisible(position.fleche && !fin);
    poser(fleche_debut, 0, plaque, 0, height());
    poser(fleche_fin, width() - plaque, plaque, 0, height());
    bool avec_languette = false;   // hidden and shown again it would ask for a new layout each time
    int gauche = debut + (position.fleche && fin ? plaque : 0);
    poser(lampe, gauche - voyant, voyant);
    for (int i = 0; i < int(montres.size()); ++i) {
        QWidget* partie = montres[size_t(i)];
        if (i < position.premier || i > position.dernier) {
            partie->move(cachee, haut);
            continue;
        }
        const int largeur = largeurs[size_t(i)], a_cote = Place_Languette(partie);
        poser(partie, gauche, largeur - a_cote);
        if (a_cote > 0)
            poser(ouvrir_tables, gauche + largeur - a_cote, a_cote, haut + 2, hauteur - 4);
        avec_languette |= a_cote > 0;
        gauche += largeur + ecart;
    }
    ouvrir_tables->setVisible(avec_languette);
}

bool BarreBoutons::event(QEvent* evenement)
{
    switch (evenement->type()) {
    case QEvent::Resize:
    case QEvent::LayoutRequest:
    case QEvent::LayoutDirectionChange:
    case QEvent::FontChange: Disposer(); break;
    default: break;
    }
    return QWidget::event(evenement);
}

// The keyboard leads to every button: one that waits behind the arrow comes into view. Not when the focus only returns to the
// window: the bar would move under the click that brings it back.
bool BarreBoutons::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() != QEvent::FocusIn || static_cast<QWidget*>(objet)->x() != cachee)
        return false;
    const Qt::FocusReason raison = static_cast<QFocusEvent*>(evenement)->reason();
    if (raison != Qt::ActiveWindowFocusReason && raison != Qt::PopupFocusReason && raison != Qt::MenuBarFocusReason) {
        fin = !fin;
        Disposer();
    }
    return false;
}

void BarreBoutons::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    for (const QToolButton* fleche : {fleche_debut, fleche_fin}) {
        if (fleche->isHidden())
            continue;
        const QRect place = fleche->geometry();
        peintre.fillRect(place, palette().brush(Apparence::Role_Surface));
        peintre.fillRect(QRect(place.x() == 0 ? place.right() : place.x(), 0, 1, height()), QColor(Couleurs::Filet));
    }
    peintre.fillRect(0, height() - 1, width(), 1, QColor(Couleurs::Filet));
}
