#include "timetable/records/CoteFiche.h"

#include "common/school/Alphabet.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"

#include <QComboBox>
#include <QLabel>
#include <QPainter>
#include <QStylePainter>
#include <QToolButton>
#include <QVBoxLayout>

namespace
{
constexpr int largeur = 404, largeur_minimale = 210, cote_photo = 132;
const QColor vert(0, 128, 0), vert_clair(192, 255, 192);

// The names to search in, with their sign.
class ListeNoms : public QComboBox
{
protected:
    void paintEvent(QPaintEvent*) override
    {
        QStylePainter peintre(this);
        QStyleOptionComboBox option;
        initStyleOption(&option);
        option.currentIcon = Apparence::Icone("rechercher");
        option.iconSize = QSize(16, 16);
        peintre.drawComplexControl(QStyle::CC_ComboBox, option);
        peintre.drawControl(QStyle::CE_ComboBoxLabel, option);
    }
};

// Dark green ground of the department filter.
class PanneauDepartement : public QWidget
{
protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter peintre(this);
        peintre.setRenderHint(QPainter::Antialiasing);
        peintre.setPen(Qt::NoPen);
        peintre.setBrush(vert);
        peintre.drawRoundedRect(rect(), 4, 4);
    }
};

// A person without a photo.
QPixmap Silhouette()
{
    QPixmap image(cote_photo, cote_photo);
    QPainter peintre(&image);
    peintre.setRenderHint(QPainter::Antialiasing);
    QLinearGradient ciel(0, 0, 0, cote_photo);
    ciel.setColorAt(0, QColor(0xdd, 0xe9, 0xf7));
    ciel.setColorAt(1, QColor(0xb9, 0xcf, 0xe8));
    peintre.fillRect(image.rect(), ciel);
    peintre.setPen(Qt::NoPen);
    peintre.setBrush(QColor(0x7e, 0x98, 0xb8));
    peintre.drawEllipse(QRect(40, 32, 52, 52));
    peintre.drawRoundedRect(QRect(18, 92, 96, 80), 40, 40);
    return image;
}

void Habiller(QWidget* controle, int pixels, QPalette::ColorRole role, const QColor& couleur)
{
    controle->setFont(Apparence::Police(pixels, QFont::DemiBold));
    Apparence::Colorer(controle, role, couleur);
}
}

CoteFiche::CoteFiche(const Fiches& fiches, const NomMontre& montre) : montre(montre)
{
    setMinimumWidth(largeur_minimale);
    setMaximumWidth(largeur);
    setFocusPolicy(Qt::ClickFocus);   // what is typed behind a click on a greyed list isn't meant for a field
    auto* colonne = Sans_Marges<QVBoxLayout>(this, Apparence::Marge);
    if (fiches.Forme().recherche)
        Placer_Recherche();
    if (!fiches.Forme().identite.isEmpty())
        Placer_Photo();
    if (fiches.Position_De("Département") >= 0)
        Placer_Departement();
    colonne->addStretch();
    Placer_Presse_Papiers();
}

// On a small screen the fields come first.
QSize CoteFiche::sizeHint() const
{
    return {largeur, QWidget::sizeHint().height()};
}

void CoteFiche::Placer_Recherche()
{
    choix_nom = new ListeNoms;
    choix_nom->setObjectName("List1");
    choix_nom->setFixedHeight(30);
    choix_nom->setMaxVisibleItems(20);
    Habiller(choix_nom, 13, QPalette::Base, vert_clair);
    connect(choix_nom, &QComboBox::activated, this, [this] { emit Fiche_Choisie(choix_nom->currentData().toInt()); });
    layout()->addWidget(choix_nom);
}

void CoteFiche::Placer_Photo()
{
    bouton_photo = Bouton_Icone("ImgMec", "enseignants", "Cliquer pour acquérir une photo");
    bouton_photo->setFixedSize(cote_photo + 2, cote_photo + 2);
    bouton_photo->setIconSize({cote_photo, cote_photo});
    bouton_photo->setCursor(Qt::PointingHandCursor);
    connect(bouton_photo, &QToolButton::clicked, this, &CoteFiche::Photo_Demandee);
    layout()->addWidget(bouton_photo);
}

void CoteFiche::Placer_Departement()
{
    auto* panneau = Nomme<PanneauDepartement>("Picture2");
    auto* rangee = new QHBoxLayout(panneau);
    rangee->setContentsMargins(10, 7, 10, 7);
    auto* titre = Nomme<QLabel>("Label1", "Eléments du Département :");
    titre->setWordWrap(true);
    Habiller(titre, 12, QPalette::WindowText, Qt::white);
    choix_departement = Nomme<QComboBox>("CbDep");
    choix_departement->setMinimumWidth(100);
    Habiller(choix_departement, 12, QPalette::Text, vert);
    connect(choix_departement, &QComboBox::activated, this, &CoteFiche::Departement_Choisi);
    rangee->addWidget(titre, 1);
    rangee->addWidget(choix_departement);
    layout()->addWidget(panneau);
}

void CoteFiche::Placer_Presse_Papiers()
{
    auto* rangee = new QHBoxLayout;
    rangee->setSpacing(Apparence::Ecart);
    rangee->addStretch();
    QToolButton* copier = Bouton_Icone("Image2", "dupliquer", "Copier");
    QToolButton* coller = Bouton_Icone("Image3", "coller", "Coller");
    connect(copier, &QToolButton::clicked, this, &CoteFiche::Copie_Demandee);
    connect(coller, &QToolButton::clicked, this, &CoteFiche::Collage_Demande);
    rangee->addWidget(copier);
    rangee->addWidget(coller);
    static_cast<QVBoxLayout*>(layout())->addLayout(rangee);
}

void CoteFiche::Lister_Departements(const QStringList& departements)
{
    if (choix_departement)
        Remplir(choix_departement, QStringList{QString()} + departements, choix_departement->currentText());
}

QString CoteFiche::Departement() const
{
    return choix_departement ? choix_departement->currentText() : QString();
}

void CoteFiche::Montrer_Departement(const QString& departement)
{
    if (choix_departement)
        choix_departement->setCurrentText(departement);
}

void CoteFiche::Montrer(const std::map<int, QString>& noms, int rang)
{
    if (!choix_nom)
        return;
    if (noms != noms_listes) {
        choix_nom->clear();
        std::vector<std::pair<int, QString>> lignes;
        for (const auto& [fiche, nom] : noms)
            lignes.emplace_back(fiche, montre ? montre(nom) : nom);
        if (montre && isRightToLeft())
            Ranger_Par(lignes, [](const auto& ligne) { return ligne.second; });
        for (const auto& [fiche, nom] : lignes)
            choix_nom->addItem(nom, fiche);
        noms_listes = noms;
    }
    const auto suivante = noms.upper_bound(rang);   // a subject is at the first of its name
    choix_nom->setCurrentIndex(suivante == noms.begin() ? -1 : choix_nom->findData(std::prev(suivante)->first));
}

void CoteFiche::Montrer_Photo(const QString& fichier)
{
    if (!bouton_photo)
        return;
    const QPixmap photo = fichier.isEmpty() ? QPixmap() : QPixmap(fichier);
    bouton_photo->setIcon(
        photo.isNull() ? Silhouette() : photo.scaled(cote_photo, cote_photo, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}

void CoteFiche::Ouvrir(bool parcours)
{
    for (QComboBox* choix : {choix_nom, choix_departement})
        if (choix)
            choix->setEnabled(parcours);
}
