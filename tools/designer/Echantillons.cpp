#include "tools/designer/Echantillons.h"

#include "common/look/Couleurs.h"
#include "common/look/StyleSeance.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"

#include <QCheckBox>
#include <QEvent>
#include <QLabel>
#include <QPainter>

using FichierStyle::Place;

namespace Createur
{
namespace
{
struct Echantillon
{
    Element element;
    const char *nom, *case_a_cocher;
    QPoint place_case;
};

// clang-format off
constexpr Echantillon echantillons[] = {
    {FichierStyle::Trait_H,           "Image2",   "Check1", {206, 0}},
    {FichierStyle::Trait_V,           "Image3",   "Check3", {31, 72}},
    {FichierStyle::Normale,           "ImageNor", "Check2", {206, 41}},
    {FichierStyle::Enfoncee,          "Image4",   "Check4", {206, 113}},
    {FichierStyle::Rattrapage,        "ImageRat", "Check5", {206, 193}},
    {FichierStyle::Trait_H_Papier,    "Picture4", "Check6", {206, 240}},
    {FichierStyle::Trait_V_Papier,    "Picture5", "Check8", {31, 324}},
    {FichierStyle::Normale_Papier,    "Picture3", "Check7", {206, 291}},
    {FichierStyle::Rattrapage_Papier, "Picture6", "Check9", {206, 373}},
};
// clang-format on

// The colours of a style: three for each of five cells, three for the hours of a cell, two for the names of the days.
constexpr int premiere_heure = 15, premier_jour = 18;

// Where the text of a colour stands.
QRect Place_Texte(int index)
{
    constexpr Element cellules[] = {FichierStyle::Normale, FichierStyle::Enfoncee, FichierStyle::Rattrapage, FichierStyle::Normale_Papier,
        FichierStyle::Rattrapage_Papier};
    const QRect normale = Place(FichierStyle::Normale), titre = Place(FichierStyle::Titre);
    switch (index) {
    case premiere_heure: return {normale.left() + 4, normale.top() + 2, 32, 12};
    case premiere_heure + 1: return {normale.right() - 35, normale.top() + 2, 32, 12};
    case premiere_heure + 2: return {normale.left() + 4, normale.bottom() - 19, 32, 12};
    case premier_jour:
    case premier_jour + 1:
        return {titre.left() + (index - premier_jour) * titre.width() / 2, titre.top(), titre.width() / 2, titre.height()};
    }
    const QRect cellule = Place(cellules[index / 3]);
    return {cellule.left(), cellule.center().y() - 22 + 17 * (index % 3), cellule.width(), 17};
}
}

Vignette::Vignette(const QString& nom, const QSize& taille, std::function<void(QPainter&, const QRect&)> peindre, QWidget* parent)
    : QAbstractButton(parent), peindre(std::move(peindre))
{
    setObjectName(nom);
    setFixedSize(taille);
    setCursor(Qt::PointingHandCursor);
    setFocusPolicy(Qt::TabFocus);
}

void Vignette::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peindre(peintre, rect());
    if (!hasFocus() && !isChecked())
        return;
    peintre.setPen(QPen(QColor(Couleurs::Attention), 1, Qt::DashLine));
    peintre.drawRect(rect().adjusted(0, 0, -1, -1));
}

Echantillons::Echantillons(Dessin& dessin) : dessin(dessin)
{
    setObjectName("Picture30");
    setFixedSize(FichierStyle::taille_commune);
    setLayoutDirection(Qt::LeftToRight);   // as the picture in the file
    Poser_Elements();
    Poser_Textes();
}

void Echantillons::Poser_Elements()
{
    for (const Echantillon& e : echantillons) {
        const Element element = e.element;
        const auto peindre = [this, element](QPainter& peintre, const QRect& cadre) { peintre.drawImage(cadre, dessin.Image(element)); };
        auto* vignette = new Vignette(e.nom, Place(element).size(), peindre, this);
        vignette->move(Place(element).topLeft());
        vignette->setCheckable(true);
        vignette->setAutoExclusive(true);
        connect(vignette, &Vignette::clicked, this, [this, element] { Element_Choisi = element; });
        if (element != FichierStyle::Trait_H_Papier && element != FichierStyle::Trait_V_Papier)
            connect(vignette, &Vignette::Double_Clic, this, [this, element] { emit Retablissement_Demande(element); });

        QCheckBox* case_a_cocher = cases[element] = Nomme<QCheckBox>(e.case_a_cocher, this);
        case_a_cocher->setGeometry({e.place_case, QSize(18, 20)});
        connect(case_a_cocher, &QCheckBox::clicked, this, [this, element](bool oui) { dessin[element].cochee = oui; });
    }
}

void Echantillons::Poser_Textes()
{
    for (int i = 0; i < int(dessin.couleurs.size()); ++i) {
        QLabel* texte = libelles.emplace_back(Nomme<QLabel>(Nom_Element("Label1", i), this));
        const bool heure = i >= premiere_heure && i < premier_jour, gras = i >= premier_jour || i % 3 == 0;
        texte->setFont(heure ? Apparence::Police(9) : Apparence::Police(12, gras ? QFont::Bold : QFont::Medium));
        texte->setAlignment(Qt::AlignCenter);
        texte->setAttribute(Qt::WA_TransparentForMouseEvents);
        texte->setGeometry(Place_Texte(i));

        const auto peindre = [this, i](QPainter& peintre, const QRect& cadre) {
            peintre.fillRect(cadre, QColor(Couleurs::Bord));
            peintre.fillRect(cadre.adjusted(1, 1, -1, -1), QColor(dessin.couleurs[size_t(i)]));
        };
        const QRect place = FichierStyle::Place_Couleur(i).translated(Place(FichierStyle::Couleurs).topLeft());
        auto* pastille = new Vignette(Nom_Element("PicCoul", i), place.size(), peindre, this);
        pastille->move(place.topLeft());
        pastille->installEventFilter(this);
        connect(pastille, &Vignette::clicked, this, [this, i] { emit Couleur_Demandee(i); });
    }
}

// The texts are shown as the timetable will show them: a colour that does not stand out from its ground is made to.
void Echantillons::Montrer()
{
    for (const auto& [element, case_a_cocher] : cases)
        case_a_cocher->setChecked(dessin[element].cochee);
    const QImage commune = dessin.Image_Commune(Fond());
    for (size_t i = 0; i < libelles.size(); ++i) {
        const QRgb fond = StyleSeance::Fond_Sous(commune, libelles[i]->geometry().center(), Fond());
        Apparence::Colorer(libelles[i], QPalette::WindowText, Couleurs::Lisible(dessin.couleurs[i], fond));
    }
    update();
}

void Echantillons::Montrer_Libelles(bool oui)
{
    for (QLabel* texte : libelles)
        texte->setVisible(oui);
    for (const auto& [element, case_a_cocher] : cases)
        case_a_cocher->setVisible(oui);
}

void Echantillons::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peintre.fillRect(rect(), QColor(Fond()));
    if (sur_le_fond)
        peintre.fillRect(rect(), QBrush(dessin.fond));
    peintre.drawImage(Place(FichierStyle::Titre), dessin.Echantillon_Titre());
}

bool Echantillons::eventFilter(QObject*, QEvent* evenement)
{
    if (evenement->type() == QEvent::Enter || evenement->type() == QEvent::FocusIn)
        Montrer_Libelles(true);
    return false;
}
}
