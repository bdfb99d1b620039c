#include "timetable/window/PanneauAffichage.h"

#include "controls/look/Apparence.h"
#include "controls/forms/Controles.h"
#include "platform/Traduction.h"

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
    bool Affichage::*valeur;
};

// First what the sessions show, then the grid.
constexpr Boite boites_affichage[] = {
    {"ChK_Vide", u"Vide", &Affichage::Montrer_Vide},
    {"TSeance", u"Type", &Affichage::Montrer_Type},
    {"ChK_H", u"Heure", &Affichage::Montrer_Heure},
    {"ChK_C", u"Commune", &Affichage::Commun_Visible},
    {"Grille", u"Grille", &Affichage::Grille_Visible},
    {"ChKGroupe", u"Grouper", &Affichage::Montrer_Groupe},
    {"Chk_Color", u"N && B", &Affichage::Imprimante_NB},
    {"Chk_Fixe", u"Espace F.", &Affichage::Espace_Fixe},
};
}

PanneauAffichage::PanneauAffichage()
{
    lignes = new QGridLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setVerticalSpacing(2);
    titre = new QWidget;
    auto* entete = new QHBoxLayout(titre);
    entete->setContentsMargins(0, 0, 0, 0);
    entete->addWidget(Apparence::Titre("Frame1", "Affichage"), 1);
    sous_titre = Nomme<QLabel>("Frame11", "Séance :", this);
    sous_titre->setForegroundRole(Apparence::Role_Doux);
    for (const Boite& b : boites_affichage) {
        auto* boite = Nomme<QCheckBox>(b.nom, QString::fromUtf16(b.texte));
        boite->setFocusPolicy(Qt::TabFocus);
        connect(boite, &QCheckBox::toggled, this, &PanneauAffichage::Change);
        boites.emplace_back(boite, b.valeur);
    }

    avec_marques = Nomme<QCheckBox>("Chk_Ref", "Choix");
    avec_marques->setFocusPolicy(Qt::TabFocus);
    avec_marques->setChecked(true);
    connect(avec_marques, &QCheckBox::toggled, this, &PanneauAffichage::Change);
    changer_marques = Nomme<QToolButton>("Image1");
    changer_marques->setAutoRaise(true);
    changer_marques->setIconSize({16, 16});
    changer_marques->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);   // who clicks the word means it, too
    changer_marques->setFocusPolicy(Qt::NoFocus);
    connect(changer_marques, &QToolButton::clicked, this, &PanneauAffichage::Refus_Change);
    Disposer(false);
}

void PanneauAffichage::Disposer(bool bande)
{
    while (QLayoutItem* partie = lignes->takeAt(0))
        delete partie;
    const int colonnes = bande ? 5 : 2;
    lignes->addWidget(titre, 0, 0, 1, colonnes);
    sous_titre->setVisible(!bande);
    if (bande) {
        for (size_t i = 0; i < boites.size(); ++i)
            lignes->addWidget(boites[i].first, 1 + int(i) / 4, int(i) % 4);
        lignes->addWidget(avec_marques, 1, 4);
        lignes->addWidget(changer_marques, 2, 4);
        setMinimumWidth(lignes->minimumSize().width());   // a full strip scrolls; it cuts no caption
        return;
    }
    setMinimumWidth(0);
    lignes->addWidget(sous_titre, 1, 0, 1, 2);
    for (size_t i = 0; i < boites.size(); ++i)
        lignes->addWidget(boites[i].first, 2 + int(i) / 2 + (i < 4 ? 0 : 1), int(i) % 2);
    lignes->setRowMinimumHeight(4, 6);   // between what the sessions and what the grid shows
    lignes->addWidget(avec_marques, 7, 0);
    lignes->addWidget(changer_marques, 7, 1);
}

void PanneauAffichage::Ajouter(QWidget* bouton)
{
    titre->layout()->addWidget(bouton);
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
    changer_marques->setIcon(Apparence::Icone(icone));
    changer_marques->setText(mot);
    changer_marques->setEnabled(a_choisir);
    changer_marques->setToolTip(a_choisir ? Traduit("Refus/Souhaits") : QString());
    avec_marques->setEnabled(masquables);
}

bool PanneauAffichage::Choix() const
{
    return avec_marques->isChecked();
}

void PanneauAffichage::Verrouiller(bool verrou)
{
    for (const auto& [boite, valeur] : boites)
        if (valeur == &Affichage::Montrer_Type || valeur == &Affichage::Commun_Visible)
            boite->setEnabled(!verrou);
}
