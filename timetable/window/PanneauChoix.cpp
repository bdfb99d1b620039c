#include "timetable/window/PanneauChoix.h"

#include "common/school/Etablissement.h"
#include "controls/look/Apparence.h"
#include "controls/forms/Controles.h"
#include "controls/week/PanneauCommandes.h"

#include <QApplication>
#include <QButtonGroup>
#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QListWidget>
#include <QRadioButton>
#include <QSignalBlocker>
#include <QToolButton>

PanneauChoix::PanneauChoix(const Contexte& contexte, bool rattrapages, QObject* parent) : QObject(parent), contexte(contexte)
{
    if (rattrapages)
        sections.push_back(Semaines());
    for (QWidget* section : {Emplois(), Periode(), Champs()})
        sections.push_back(section);
}

QWidget* PanneauChoix::Semaines()
{
    auto* section = new QWidget;
    auto* ligne = new QHBoxLayout(section);
    ligne->setContentsMargins(0, 0, 0, 0);
    ligne->setSpacing(Apparence::Pas);
    const struct
    {
        const char *nom, *icone, *bulle;
        int pas;
    } boutons[] = {{"Image3", "gauche", "Semaine Précédente", -1}, {"Image2", "droite", "Semaine Suivante", 1},
        {"Image4", "semaine-actuelle", "Semaine Actuelle", 0}};
    for (const auto& b : boutons) {
        QToolButton* bouton = Bouton_Plat(b.nom, b.icone, b.bulle, 20);
        bouton->setAutoRaise(false);
        bouton->setFixedSize(36, 28);
        connect(bouton, &QToolButton::clicked, this, [this, pas = b.pas] { emit Semaine_Demandee(pas); });
        semaines.push_back(bouton);
        ligne->addWidget(bouton);
    }
    semaine_montree = Nomme<QLabel>("Semaine_Paire");
    semaine_montree->setAlignment(Qt::AlignCenter);
    ligne->addWidget(semaine_montree, 1);
    return section;
}

QWidget* PanneauChoix::Emplois()
{
    filtrer_noms = Bouton_Plat("ImgEx", "filtrer", "Restreindre Sélection /Grade");
    garder_noms = Bouton_Plat("ImgRaz", "restaurer", "Sélectionner / Restaurer");
    QWidget* section = section_emplois = Panneau::Section("Frame2", "Emploi du Temps de", {filtrer_noms, garder_noms});
    auto* lignes = qobject_cast<QVBoxLayout*>(section->layout());

    auto* exclusifs = new QButtonGroup(this);
    const char16_t* noms[] = {u"Classe", u"Enseignant", u"Salle", u"Matière"};
    for (size_t g = 0; g < genres.size(); ++g) {
        const QString nom = QString::fromUtf16(noms[g]);
        genres[g] = Nomme<QRadioButton>(nom, nom);
        connect(genres[g], &QRadioButton::clicked, this, [this, g] { emit Genre_Choisi(Vue::Genre(g)); });
        exclusifs->addButton(genres[g]);
        lignes_genre[g] = new QWidget;
        auto* ligne = new QHBoxLayout(lignes_genre[g]);
        ligne->setContentsMargins(0, 0, 0, 0);
        ligne->addWidget(genres[g], 1);
    }
    Ajouter(Choix_Zone(), Vue::Salle);
    nombre_trouves = Apparence::Titre("Lab_Trouves", {});
    Ajouter(nombre_trouves, Vue::Enseignant);
    choix_genre = new QWidget;
    auto* places = new QGridLayout(choix_genre);
    places->setContentsMargins(0, 0, 0, 0);
    places->setVerticalSpacing(2);
    lignes->addWidget(choix_genre);
    genres[Vue::Classe]->setChecked(true);

    choix_nom = Panneau::Liste("Combo2");
    selection = Nomme<QListWidget>("ListEx");
    selection->setSelectionMode(QAbstractItemView::ExtendedSelection);
    selection->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);   // as wide as the closed list
    selection->hide();
    lignes->addWidget(choix_nom);
    lignes->addWidget(selection);
    Disposer(false);

    connect(choix_nom, &QComboBox::currentIndexChanged, this, [this] { emit Nom_Choisi(Nom()); });
    connect(filtrer_noms, &QToolButton::clicked, this, [this] { Offrir_Selection(); });
    connect(garder_noms, &QToolButton::clicked, this, &PanneauChoix::Restreindre);

    return section;
}

// Each click narrows the rooms to the next zone; 0 is all of them.
QWidget* PanneauChoix::Choix_Zone()
{
    constexpr int zones = 10;
    QToolButton* Image_locaux = Bouton_Plat("Image_locaux", "zone", "Choix de locaux", 14);
    auto* Lab_locaux = Nomme<QLabel>("Lab_locaux", "0");
    connect(Image_locaux, &QToolButton::clicked, this, [this, Lab_locaux] {
        if (!genres[Vue::Salle]->isChecked())
            return;
        numero_zone = (numero_zone + 1) % zones;
        Lab_locaux->setNum(numero_zone);
        emit Filtre_Change();
    });
    zone = new QWidget;
    auto* image_et_numero = new QHBoxLayout(zone);
    image_et_numero->setContentsMargins(0, 0, 0, 0);
    image_et_numero->addWidget(Image_locaux);
    image_et_numero->addWidget(Lab_locaux);
    return zone;
}

// The names open as a list to pick from; with Shift, teachers are chosen by their criteria.
void PanneauChoix::Offrir_Selection()
{
    if (QApplication::keyboardModifiers() == Qt::ShiftModifier && genres[Vue::Enseignant]->isChecked())
        return emit Selection_Demandee();
    if (!selection->isHidden())
        return;
    selection->clear();
    for (int i = 0; i < choix_nom->count(); ++i) {
        auto* nom = new QListWidgetItem(choix_nom->itemText(i), selection);
        nom->setData(Qt::UserRole, choix_nom->itemData(i));
    }
    Ouvrir_Selection(true);
}

// In the strip the list takes the place of the options, too.
void PanneauChoix::Ouvrir_Selection(bool oui)
{
    selection->setFixedHeight(bande ? 84 : 150);
    choix_nom->setVisible(!oui);
    choix_genre->setVisible(!oui || !bande);
    selection->setVisible(oui);
    if (oui)
        selection->setFocus();
}

// The open selection becomes the list; without one the full list comes back.
void PanneauChoix::Restreindre()
{
    if (selection->isHidden())
        return emit Noms_Restreints({});
    QStringList noms;
    for (const QListWidgetItem* nom : selection->selectedItems())
        noms << nom->data(Qt::UserRole).toString();
    Ouvrir_Selection(false);
    choix_nom->setFocus();
    if (!noms.isEmpty()) {
        if (!noms.contains(Nom()))
            noms.prepend(Nom());
        emit Noms_Restreints(noms);
    }
}

QWidget* PanneauChoix::Periode()
{
    numero_periode = Nomme<QLabel>("Label11");
    numero_periode->setForegroundRole(Apparence::Role_Marine);
    section_periode = Panneau::Section("Frame3", "Période :", {numero_periode});
    choix_periode = Panneau::Liste("Combo3");
    section_periode->layout()->addWidget(choix_periode);
    connect(choix_periode, &QComboBox::currentIndexChanged, this, &PanneauChoix::Tranche_Choisie);
    return section_periode;
}

QWidget* PanneauChoix::Champs()
{
    QWidget* section = section_champs = Panneau::Section("Frame4", "Champs d'action :");
    avec_souhaits = Nomme<QCheckBox>("RefEns", "Souhaits des Enseignants");
    avec_souhaits->setChecked(true);
    du_departement = Nomme<QCheckBox>("ElemDep", "Eléments du département");
    choix_departement = Panneau::Liste("Combo1");
    avec_neutres = Nomme<QCheckBox>("Chk_Neutre", "Neutres");
    for (QCheckBox* boite : {avec_souhaits, du_departement, avec_neutres})
        boite->setFocusPolicy(Qt::TabFocus);
    auto* departement = new QHBoxLayout;
    departement->addWidget(choix_departement, 1);
    departement->addWidget(avec_neutres);
    auto* lignes = qobject_cast<QVBoxLayout*>(section->layout());
    lignes->addWidget(avec_souhaits);
    lignes->addWidget(du_departement);
    lignes->addLayout(departement);
    choix_departement->hide();
    avec_neutres->hide();
    for (const Listes::Nom& departement : Listes::Departements(contexte))
        choix_departement->addItem(departement.montre, departement.nom);
    du_departement->setVisible(contexte.etablissement.Est_Superieur());

    connect(avec_souhaits, &QCheckBox::toggled, this, &PanneauChoix::Souhaits);
    connect(du_departement, &QCheckBox::toggled, this, [this](bool oui) {
        choix_departement->setVisible(oui);
        avec_neutres->setVisible(oui);
        emit Filtre_Change();
    });
    connect(choix_departement, &QComboBox::currentIndexChanged, this, &PanneauChoix::Filtre_Change);
    connect(avec_neutres, &QCheckBox::toggled, this, &PanneauChoix::Filtre_Change);

    if (!Listes::Completes(contexte)) {
        section->setEnabled(false);
        genres[Vue::Salle]->setEnabled(false);
        genres[Vue::Enseignant]->setEnabled(!contexte.utilisateur.Est_Etudiant());
        filtrer_noms->setEnabled(false);
        garder_noms->setEnabled(false);
    }
    return section;
}

void PanneauChoix::Ajouter(QWidget* bouton, Vue::Genre genre)
{
    lignes_genre[genre]->layout()->addWidget(bouton);
}

void PanneauChoix::Ajouter_Periode(QWidget* boite, QWidget* suite)
{
    auto* entete = static_cast<QBoxLayout*>(section_periode->layout()->itemAt(0)->layout());
    entete->setStretch(0, 0);
    entete->addStretch();
    entete->addWidget(boite);
    section_periode->layout()->addWidget(suite);
}

void PanneauChoix::Disposer(bool en_bande)
{
    bande = en_bande;
    auto* places = static_cast<QGridLayout*>(choix_genre->layout());
    while (QLayoutItem* partie = places->takeAt(0))
        delete partie;
    section_emplois->setMinimumWidth(bande ? 0 : 1);   // 0 leaves it to the layout: a full strip scrolls, and cuts no caption
    const int colonnes = bande ? 2 : 1;
    for (int g = 0; g < int(genres.size()); ++g)
        places->addWidget(lignes_genre[size_t(g)], g / colonnes, g % colonnes);
    Ouvrir_Selection(!selection->isHidden());
}

void PanneauChoix::Montrer_Genre(Vue::Genre genre)
{
    genres[genre]->setChecked(true);
    zone->setEnabled(genre == Vue::Salle);
    Montrer_Trouves({});
    Ouvrir_Selection(false);
}

void PanneauChoix::Remplir_Noms(const std::vector<Listes::Nom>& noms, const QString& choisi)
{
    Panneau::Remplir_Noms(choix_nom, noms, choisi);
}

void PanneauChoix::Remplir_Tranches(const std::vector<Calendrier::Tranche>& tranches)
{
    Panneau::Remplir_Tranches(choix_periode, tranches, contexte.textes.langue);
}

void PanneauChoix::Montrer_Tranche(int rang, int ident)
{
    const QSignalBlocker silence(choix_periode);
    choix_periode->setCurrentIndex(rang);
    numero_periode->setText(rang < 0 ? QString() : QString::number(ident));
}

void PanneauChoix::Montrer_Semaine(const QString& semaine)
{
    semaine_montree->setFont(Apparence::Police(semaine.size() > 5 ? 12 : 18, QFont::Bold));   // two of them where semesters meet
    semaine_montree->setText(semaine);
    for (QWidget* bouton : semaines)
        bouton->setEnabled(!semaine.isEmpty());
}

void PanneauChoix::Montrer_Trouves(std::optional<qsizetype> nombre)
{
    nombre_trouves->setVisible(nombre.has_value());
    nombre_trouves->setText(QStringLiteral("(%1)").arg(nombre.value_or(0)));
}

Listes::Filtre PanneauChoix::Filtre() const
{
    Listes::Filtre filtre;
    if (du_departement->isChecked() && choix_departement->currentIndex() >= 0)
        filtre.departement = choix_departement->currentData().toString();
    filtre.neutres = avec_neutres->isChecked();
    filtre.zone = numero_zone;
    return filtre;
}

void PanneauChoix::Taper_Nom(QKeyEvent* lettre)
{
    Panneau::Taper_Nom(choix_nom, lettre);
}

QString PanneauChoix::Nom() const
{
    return choix_nom->currentData().toString();
}

QStringList PanneauChoix::Noms() const
{
    emit Noms_Demandes();
    return Panneau::Noms(choix_nom);
}

void PanneauChoix::Montrer_Souhaits(bool comptent)
{
    avec_souhaits->setChecked(comptent);
}

void PanneauChoix::Montrer_Nom(const QString& nom)
{
    const QSignalBlocker silence(choix_nom);
    choix_nom->setCurrentIndex(choix_nom->findData(nom, Qt::UserRole, Qt::MatchFixedString));
}

void PanneauChoix::Verrouiller(bool verrou)
{
    for (QWidget* partie :
        std::initializer_list<QWidget*>{section_emplois, section_periode, choix_departement, du_departement, avec_neutres})
        partie->setEnabled(!verrou);
    for (QWidget* bouton : semaines)
        bouton->setEnabled(!verrou);
}
