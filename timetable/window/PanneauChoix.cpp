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
    Semaine_Paire = Nomme<QLabel>("Semaine_Paire");
    Semaine_Paire->setAlignment(Qt::AlignCenter);
    ligne->addWidget(Semaine_Paire, 1);
    return section;
}

QWidget* PanneauChoix::Emplois()
{
    ImgEx = Bouton_Plat("ImgEx", "filtrer", "Restreindre Sélection /Grade");
    ImgRaz = Bouton_Plat("ImgRaz", "restaurer", "Sélectionner / Restaurer");
    QWidget* section = Frame2 = Panneau::Section("Frame2", "Emploi du Temps de", {ImgEx, ImgRaz});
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
    Lab_Trouves = Apparence::Titre("Lab_Trouves", {});
    Ajouter(Lab_Trouves, Vue::Enseignant);
    choix_genre = new QWidget;
    auto* places = new QGridLayout(choix_genre);
    places->setContentsMargins(0, 0, 0, 0);
    places->setVerticalSpacing(2);
    lignes->addWidget(choix_genre);
    genres[Vue::Classe]->setChecked(true);

    Combo2 = Panneau::Liste("Combo2");
    ListEx = Nomme<QListWidget>("ListEx");
    ListEx->setSelectionMode(QAbstractItemView::ExtendedSelection);
    ListEx->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);   // as wide as the closed list
    ListEx->hide();
    lignes->addWidget(Combo2);
    lignes->addWidget(ListEx);
    Disposer(false);

    connect(Combo2, &QComboBox::currentIndexChanged, this, [this] { emit Nom_Choisi(Nom()); });
    connect(ImgEx, &QToolButton::clicked, this, [this] { Offrir_Selection(); });
    connect(ImgRaz, &QToolButton::clicked, this, &PanneauChoix::Restreindre);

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
    if (!ListEx->isHidden())
        return;
    ListEx->clear();
    for (int i = 0; i < Combo2->count(); ++i) {
        auto* nom = new QListWidgetItem(Combo2->itemText(i), ListEx);
        nom->setData(Qt::UserRole, Combo2->itemData(i));
    }
    Ouvrir_Selection(true);
}

// In the strip the list takes the place of the options, too.
void PanneauChoix::Ouvrir_Selection(bool oui)
{
    ListEx->setFixedHeight(bande ? 84 : 150);
    Combo2->setVisible(!oui);
    choix_genre->setVisible(!oui || !bande);
    ListEx->setVisible(oui);
    if (oui)
        ListEx->setFocus();
}

// The open selection becomes the list; without one the full list comes back.
void PanneauChoix::Restreindre()
{
    if (ListEx->isHidden())
        return emit Noms_Restreints({});
    QStringList noms;
    for (const QListWidgetItem* nom : ListEx->selectedItems())
        noms << nom->data(Qt::UserRole).toString();
    Ouvrir_Selection(false);
    if (!noms.isEmpty()) {
        if (!noms.contains(Nom()))
            noms.prepend(Nom());
        emit Noms_Restreints(noms);
    }
}

QWidget* PanneauChoix::Periode()
{
    Label11 = Nomme<QLabel>("Label11");
    Label11->setForegroundRole(Apparence::Role_Marine);
    Frame3 = Panneau::Section("Frame3", "Période :", {Label11});
    Combo3 = Panneau::Liste("Combo3");
    Frame3->layout()->addWidget(Combo3);
    connect(Combo3, &QComboBox::currentIndexChanged, this, &PanneauChoix::Tranche_Choisie);
    return Frame3;
}

QWidget* PanneauChoix::Champs()
{
    QWidget* section = Frame4 = Panneau::Section("Frame4", "Champs d'action :");
    RefEns = Nomme<QCheckBox>("RefEns", "Souhaits des Enseignants");
    RefEns->setChecked(true);
    ElemDep = Nomme<QCheckBox>("ElemDep", "Eléments du département");
    Combo1 = Panneau::Liste("Combo1");
    Chk_Neutre = Nomme<QCheckBox>("Chk_Neutre", "Neutres");
    for (QCheckBox* boite : {RefEns, ElemDep, Chk_Neutre})
        boite->setFocusPolicy(Qt::TabFocus);
    auto* departement = new QHBoxLayout;
    departement->addWidget(Combo1, 1);
    departement->addWidget(Chk_Neutre);
    auto* lignes = qobject_cast<QVBoxLayout*>(section->layout());
    lignes->addWidget(RefEns);
    lignes->addWidget(ElemDep);
    lignes->addLayout(departement);
    Combo1->hide();
    Chk_Neutre->hide();
    for (const Listes::Nom& departement : Listes::Departements(contexte))
        Combo1->addItem(departement.montre, departement.nom);
    ElemDep->setVisible(contexte.etablissement.Est_Superieur());

    connect(RefEns, &QCheckBox::toggled, this, &PanneauChoix::Souhaits);
    connect(ElemDep, &QCheckBox::toggled, this, [this](bool oui) {
        Combo1->setVisible(oui);
        Chk_Neutre->setVisible(oui);
        emit Filtre_Change();
    });
    connect(Combo1, &QComboBox::currentIndexChanged, this, &PanneauChoix::Filtre_Change);
    connect(Chk_Neutre, &QCheckBox::toggled, this, &PanneauChoix::Filtre_Change);

    if (!Listes::Completes(contexte)) {
        section->setEnabled(false);
        genres[Vue::Salle]->setEnabled(false);
        genres[Vue::Enseignant]->setEnabled(!contexte.utilisateur.Est_Etudiant());
        ImgEx->setEnabled(false);
        ImgRaz->setEnabled(false);
    }
    return section;
}

void PanneauChoix::Ajouter(QWidget* bouton, Vue::Genre genre)
{
    lignes_genre[genre]->layout()->addWidget(bouton);
}

void PanneauChoix::Ajouter_Periode(QWidget* boite, QWidget* suite)
{
    auto* entete = static_cast<QBoxLayout*>(Frame3->layout()->itemAt(0)->layout());
    entete->setStretch(0, 0);
    entete->addStretch();
    entete->addWidget(boite);
    Frame3->layout()->addWidget(suite);
}

void PanneauChoix::Disposer(bool en_bande)
{
    bande = en_bande;
    auto* places = static_cast<QGridLayout*>(choix_genre->layout());
    while (QLayoutItem* partie = places->takeAt(0))
        delete partie;
    Frame2->setMinimumWidth(bande ? 0 : 1);   // 0 leaves it to the layout: a full strip scrolls, and cuts no caption
    const int colonnes = bande ? 2 : 1;
    for (int g = 0; g < int(genres.size()); ++g)
        places->addWidget(lignes_genre[size_t(g)], g / colonnes, g % colonnes);
    Ouvrir_Selection(!ListEx->isHidden());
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
    Panneau::Remplir_Noms(Combo2, noms, choisi);
}

void PanneauChoix::Remplir_Tranches(const std::vector<Calendrier::Tranche>& tranches)
{
    Panneau::Remplir_Tranches(Combo3, tranches, contexte.textes.langue);
}

void PanneauChoix::Montrer_Tranche(int rang, int ident)
{
    const QSignalBlocker silence(Combo3);
    Combo3->setCurrentIndex(rang);
    Label11->setText(rang < 0 ? QString() : QString::number(ident));
}

void PanneauChoix::Montrer_Semaine(const QString& semaine)
{
    Semaine_Paire->setFont(Apparence::Police(semaine.size() > 5 ? 12 : 18, QFont::Bold));   // two of them where semesters meet
    Semaine_Paire->setText(semaine);
    for (QWidget* bouton : semaines)
        bouton->setEnabled(!semaine.isEmpty());
}

void PanneauChoix::Montrer_Trouves(std::optional<qsizetype> nombre)
{
    Lab_Trouves->setVisible(nombre.has_value());
    Lab_Trouves->setText(QStringLiteral("(%1)").arg(nombre.value_or(0)));
}

Listes::Filtre PanneauChoix::Filtre() const
{
    Listes::Filtre filtre;
    if (ElemDep->isChecked() && Combo1->currentIndex() >= 0)
        filtre.departement = Combo1->currentData().toString();
    filtre.neutres = Chk_Neutre->isChecked();
    filtre.zone = numero_zone;
    return filtre;
}

void PanneauChoix::Prendre_Focus()
{
    Combo2->setFocus();
}

QString PanneauChoix::Nom() const
{
    return Combo2->currentData().toString();
}

QStringList PanneauChoix::Noms() const
{
    emit Noms_Demandes();
    return Panneau::Noms(Combo2);
}

void PanneauChoix::Montrer_Souhaits(bool comptent)
{
    RefEns->setChecked(comptent);
}

void PanneauChoix::Montrer_Nom(const QString& nom)
{
    const QSignalBlocker silence(Combo2);
    Combo2->setCurrentIndex(Combo2->findData(nom, Qt::UserRole, Qt::MatchFixedString));
}

void PanneauChoix::Verrouiller(bool verrou)
{
    for (QWidget* partie : std::initializer_list<QWidget*>{Frame2, Frame3, Combo1, ElemDep, Chk_Neutre})
        partie->setEnabled(!verrou);
    for (QWidget* bouton : semaines)
        bouton->setEnabled(!verrou);
}
