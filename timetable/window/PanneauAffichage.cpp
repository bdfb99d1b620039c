#include "timetable/window/PanneauAffichage.h"

#include "controls/Apparence.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QSignalBlocker>
#include <QToolButton>

namespace
{
struct Boite
{
    const char* nom;
    const char16_t* texte;
    bool Affichage::* valeur;
};

// Two in a line.
constexpr Boite seances[] = {
    {"ChK_Vide", u"Vide", &Affichage::Montrer_Vide},
    {"TSeance", u"Type", &Affichage::Montrer_Type},
    {"ChK_H", u"Heure", &Affichage::Montrer_Heure},
    {"ChK_C", u"Commune", &Affichage::Commun_Visible},
};
constexpr Boite grille[] = {
    {"Grille", u"Grille", &Affichage::Grille_Visible},
    {"ChKGroupe", u"Grouper", &Affichage::Montrer_Groupe},
    {"Chk_Color", u"N && B", &Affichage::Imprimante_NB},
    {"Chk_Fixe", u"Espace F.", &Affichage::Espace_Fixe},
};
}

PanneauAffichage::PanneauAffichage()
{
    setObjectName("Frame1");
    auto* lignes = new QGridLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setVerticalSpacing(2);
    lignes->setColumnStretch(0, 1);
    lignes->setColumnStretch(1, 1);
    lignes->addWidget(Apparence::Titre("Frame1_Titre", "Affichage"), 0, 0, 1, 2);
    auto* Seance = new QLabel("Seance :");
    Seance->setObjectName("Frame11");
    Seance->setForegroundRole(Apparence::Role_Doux);
    lignes->addWidget(Seance, 1, 0, 1, 2);

    int rang = 4;   // cells of the layout, two a line
    const auto ajouter = [&](const Boite& b) {
        auto* boite = new QCheckBox(QString::fromUtf16(b.texte));
        boite->setObjectName(b.nom);
        boite->setFocusPolicy(Qt::TabFocus);
        connect(boite, &QCheckBox::toggled, this, &PanneauAffichage::Change);
        boites.emplace_back(boite, b.valeur);
        lignes->addWidget(boite, rang / 2, rang % 2);
        ++rang;
    };
    for (const Boite& boite : seances)
        ajouter(boite);
    lignes->setRowMinimumHeight(rang / 2, 6);
    rang += 2;
    for (const Boite& boite : grille)
        ajouter(boite);

    Chk_Ref = new QCheckBox("Choix");
    Chk_Ref->setObjectName("Chk_Ref");
    Chk_Ref->setChecked(true);
    Chk_Ref->setEnabled(false);
    connect(Chk_Ref, &QCheckBox::toggled, this, &PanneauAffichage::Change);
    lignes->addWidget(Chk_Ref, rang / 2, 0);
    Image1 = new QToolButton;
    Image1->setObjectName("Image1");
    Image1->setAutoRaise(true);
    Image1->setIconSize({16, 16});
    Image1->setFocusPolicy(Qt::NoFocus);
    connect(Image1, &QToolButton::clicked, this, &PanneauAffichage::Refus_Change);
    LabRef = new QLabel;
    LabRef->setObjectName("LabRef");
    auto* marque = new QHBoxLayout;
    marque->setSpacing(2);
    marque->addWidget(Image1);
    marque->addWidget(LabRef, 1);
    lignes->addLayout(marque, rang / 2, 1);
}

void PanneauAffichage::Montrer(const Affichage& affichage)
{
    for (const auto& [boite, valeur] : boites) {
        const QSignalBlocker silence(boite);
        boite->setChecked(affichage.*valeur);
        if (valeur == &Affichage::Grille_Visible) {   // its caption ends with the number of the grid style
            QString texte = boite->text();
            while (!texte.isEmpty() && texte.back().isDigit())
                texte.chop(1);
            boite->setText(texte + QString::number(affichage.Style_Grille));
        }
    }
}

void PanneauAffichage::Lire(Affichage& affichage) const
{
    for (const auto& [boite, valeur] : boites)
        affichage.*valeur = boite->isChecked();
}

void PanneauAffichage::Montrer_Marques(const QString& icone, const QString& mot, bool masquables, bool a_choisir)
{
    Image1->setIcon(Apparence::Icone(icone));
    Image1->setEnabled(a_choisir);
    Image1->setToolTip(a_choisir ? "Refus/Souhaits" : "");
    LabRef->setText(mot);
    LabRef->setEnabled(masquables);
    Chk_Ref->setEnabled(masquables);
}

bool PanneauAffichage::Choix() const
{
    return Chk_Ref->isChecked();
}

void PanneauAffichage::Verrouiller(bool verrou)
{
    for (const auto& [boite, valeur] : boites)
        if (valeur == &Affichage::Montrer_Type || valeur == &Affichage::Commun_Visible)
            boite->setEnabled(!verrou);
}
