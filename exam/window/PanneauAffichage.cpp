#include "exam/window/PanneauAffichage.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"

#include <QGridLayout>
#include <QLabel>

namespace Vodura
{
namespace
{
struct Option
{
    const char* nom;
    const char16_t* texte;
    bool Affichage::*valeur;
};

// Two to a line: on one side the lines of a cell, on the other its marks; then the grid.
constexpr Option options[] = {
    {"ChK_M", u"Matière", &Affichage::Matieres},
    {"ChK_H", u"Heure", &Affichage::Heure},
    {"ChK_E", u"Enseignant", &Affichage::Enseignants},
    {"ChK_C", u"Commune", &Affichage::Commune},
    {"ChK_S", u"Salle", &Affichage::Salles},
    {"TSeance", u"Type", &Affichage::Type},
    {"Grille", u"Grille", &Affichage::Grille_Visible},
    {"ChK_Vide", u"Vide", &Affichage::Masquer_Vides},
    {"Chk_Fixe", u"Espace F.", &Affichage::Espace_Fixe},
    {"Chk_AfGr", u"Groupe", &Affichage::Montrer_Groupe},
    {"Chk_Color", u"N && B", &Affichage::Noir_Blanc},
    {"Chk_Ref", u"Choix", &Affichage::Montrer_Refus},
};
}

PanneauAffichage::PanneauAffichage(Affichage& affichage) : affichage(affichage)
{
    auto* lignes = new QGridLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(0);
    lignes->addWidget(Apparence::Titre("Frame1", "Affichage"), 0, 0, 1, 2);
    for (int rang = 0; const Option& option : options) {
        auto* boite = Nomme<QCheckBox>(option.nom, QString::fromUtf16(option.texte));
        boite->setFocusPolicy(Qt::TabFocus);
        boite->setChecked(affichage.*option.valeur);
        connect(boite, &QCheckBox::clicked, this, [this, valeur = option.valeur](bool cochee) {
            this->affichage.*valeur = cochee;
            if (valeur == &Affichage::Montrer_Groupe)
                emit Titre_Change();
            else
                emit Change();
        });
        lignes->addWidget(boite, 1 + rang / 2, rang % 2);
        ++rang;
    }
}

void PanneauAffichage::Montrer_Genre(Vue::Genre genre)
{
    affichage.Montrer_Refus = true;
    Boite("Chk_Ref")->setChecked(true);
    Boite("Chk_Ref")->setEnabled(genre == Vue::Enseignant);
}

void PanneauAffichage::Regler(bool Affichage::*valeur, bool oui)
{
    if (affichage.*valeur != oui)
        Boite(std::ranges::find(options, valeur, &Option::valeur)->nom)->click();
}

void PanneauAffichage::Verrouiller(bool verrou)
{
    for (const char* nom : {"TSeance", "ChK_C"})
        Boite(nom)->setEnabled(!verrou);
}
}
