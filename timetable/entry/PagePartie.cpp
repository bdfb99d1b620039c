#include "timetable/entry/PagePartie.h"

#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "controls/forms/Controles.h"
#include "controls/week/DialogueSeance.h"
#include "platform/Traduction.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QToolButton>

namespace
{
struct NomsPage
{
    const char *matiere, *salle;
    std::array<const char*, 3> enseignants;
    const char *cadre, *autres, *copie;
};

constexpr NomsPage pages[] = {
    {"CbMat", "CbSalle1", {"CbEns1", "CbEns11", "CbEns12"}, "Frame1", "Command2", nullptr},
    {"XcbMat", "XCbSalle1", {"XcbEns1", "XcbEns11", "XcbEns12"}, "Frame2", "Command3", "Command10"},
    {"YcbMat", "YcbSalle1", {"YcbEns1", "YcbEns11", "YcbEns12"}, "Frame3", "Command4", "Command11"},
    {"CbMatB", "CbSalle1B", {"CbEns1B", "CbEns11B", "CbEns12B"}, "Frame6", "Command7", "Command1"},
    {"XCbMatB", "XCbSalle1B", {"XCbEns1B", "XCbEns11B", "XCbEns12B"}, "Frame7", "Command8", "Command13"},
    {"YCbMatB", "YcbSalle1B", {"YCbEns1B", "YCbEns11B", "YCbEns12B"}, "Frame8", "Command9", "Command12"},
};

constexpr const char* titres[] = {"Matière", "Salle", "Enseignants"};
constexpr const char* ouvreurs_noms[] = {"Label3", "Label44", "Frame1"};

QToolButton* Bouton(const char* nom, const char* icone, const QString& aide)
{
    auto* bouton = Bouton_Icone(nom, icone, aide);
    bouton->setFocusPolicy(Qt::StrongFocus);
    return bouton;
}
}

PagePartie::PagePartie(int bloc) : bloc(bloc)
{
    const NomsPage& noms = pages[bloc];
    matiere = new ListeChoix(noms.matiere);
    salle = new ListeChoix(noms.salle);
    for (size_t rang = 0; rang < 3; ++rang) {
        enseignants[rang] = new ListeChoix(noms.enseignants[rang]);
        Relier(enseignants[rang], &QComboBox::activated, this, [this, rang] { emit Enseignant_Choisi(int(rang)); });
    }
    Relier(matiere, &QComboBox::activated, this, [this] { emit Matiere_Choisie(); });
    Relier(salle, &QComboBox::activated, this, [this] { emit Salle_Choisie(); });

    auto* grille = new QGridLayout(this);
    grille->setContentsMargins(Apparence::Ecart, Apparence::Ecart, Apparence::Ecart, Apparence::Ecart);
    grille->setSpacing(Apparence::Ecart);
    for (int ligne = 0; ligne < 3; ++ligne)
        grille->addWidget(Etiquette(Liste(ligne)), ligne, 0);
    grille->addWidget(matiere, 0, 1, 1, 2);
    grille->addWidget(salle, 1, 1, 1, 2);
    grille->addWidget(enseignants[0], 2, 1, 1, 2);
    grille->addWidget(enseignants[1], 3, 1);
    grille->addWidget(enseignants[2], 3, 2);

    autres_enseignants = Bouton(noms.autres, "enseignants-2-3", Traduit("Deuxième et troisième enseignants"));
    Relier(autres_enseignants, &QToolButton::clicked, this, [this] { Permettre_Autres(!autres); });
    grille->addWidget(autres_enseignants, 3, 3);
    DialogueSeance::Taper_Le_Suivant(autres_enseignants, enseignants[1]);

    if (noms.copie) {
        auto* copie = Bouton(noms.copie, "dupliquer", Traduit("Reprendre les choix du premier groupe"));
        copie->setText("Dup");
        copie->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
        Relier(copie, &QToolButton::clicked, this, [this] { emit Copie_Demandee(); });
        grille->addWidget(copie, 3, 0);
    }
    if (bloc == 0)
        Completer_Premiere(grille);
    if (bloc == 0 || bloc == 3) {
        nombre_salles = Nombre(bloc == 0 ? "NS" : "NS2");
        nombre_salles->setToolTip("Cliquer pour afficher les séances alternées");
        grille->addWidget(nombre_salles, 1, 3);
    }
    grille->setColumnStretch(1, 1);
    grille->setColumnStretch(2, 1);
    grille->setRowStretch(4, 1);
    Permettre_Autres(false);
}

// The first page also counts subjects and teachers, and offers the specialists.
void PagePartie::Completer_Premiere(QGridLayout* grille)
{
    nombre_matieres = Nombre("NM");
    nombre_enseignants = Nombre("Nb");
    grille->addWidget(nombre_matieres, 0, 3);
    grille->addWidget(nombre_enseignants, 2, 3);

    avec_specialistes = Nomme<QCheckBox>("ChkSpecial", "Spécialistes");
    avec_specialistes->setToolTip("Enseignants Spécialisés");
    grille->addWidget(avec_specialistes, 3, 0);
    choix_specialiste = new ListeChoix("CBEnsSpec");
    choix_specialiste->hide();
    grille->addWidget(choix_specialiste, 3, 2);
    Relier(avec_specialistes, &QCheckBox::toggled, this, [this](bool oui) {
        choix_specialiste->setVisible(oui);
        enseignants[2]->setVisible(!oui);
    });
}

QWidget* PagePartie::Etiquette(Liste liste)
{
    if (bloc != 0) {
        auto* champ = liste == Matieres ? matiere : liste == Salles ? salle : enseignants[0];
        return Apparence::Etiquette(
            liste == Enseignants ? pages[bloc].cadre : Nom_Element(ouvreurs_noms[liste], bloc), titres[liste], champ);
    }
    auto* ouvreur = Bouton(ouvreurs_noms[liste], "filtrer", {});
    ouvreur->setText(titres[liste]);
    ouvreur->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
    ouvreur->setAutoRaise(true);
    QFont police = Apparence::Police(12, QFont::DemiBold);
    police.setUnderline(true);
    ouvreur->setFont(police);
    Apparence::Colorer(ouvreur, QPalette::ButtonText, Couleurs::Marine);
    ouvreurs[liste] = ouvreur;
    return ouvreur;
}

QToolButton* PagePartie::Nombre(const char* nom)
{
    auto* nombre = Nomme<QToolButton>(nom);
    nombre->setAutoRaise(true);
    nombre->setFocusPolicy(Qt::TabFocus);
    nombre->setFixedWidth(38);
    return nombre;
}

void PagePartie::Aligner(std::span<PagePartie* const> toutes)
{
    const auto grille = [](const PagePartie* page) { return static_cast<QGridLayout*>(page->layout()); };
    for (int ligne = 0; ligne < 4; ++ligne)
        for (const int colonne : {0, 3}) {   // beside the lists
            QSize place(0, 0);
            for (const PagePartie* page : toutes)
                if (const QLayoutItem* element = grille(page)->itemAtPosition(ligne, colonne))
                    place = place.expandedTo(element->widget()->sizeHint().boundedTo(element->widget()->maximumSize()));
            for (const PagePartie* page : toutes) {
                grille(page)->setColumnMinimumWidth(colonne, std::max(place.width(), grille(page)->columnMinimumWidth(colonne)));
                grille(page)->setRowMinimumHeight(ligne, std::max(place.height(), grille(page)->rowMinimumHeight(ligne)));
            }
        }
}

void PagePartie::Permettre_Autres(bool oui)
{
    autres = oui;
    enseignants[1]->setEnabled(oui);
    enseignants[2]->setEnabled(oui);
}

void PagePartie::Interdire_Enseignants()
{
    for (ListeChoix* enseignant : enseignants)
        enseignant->setEnabled(false);
    autres_enseignants->setEnabled(false);
}

void PagePartie::Remplir(const Offre& offre)
{
    offerte = offre;
    matiere->Remplir(offre.matieres);
    salle->Remplir(offre.salles);
    for (ListeChoix* enseignant : enseignants)
        enseignant->Remplir(offre.enseignants);
    if (nombre_matieres)
        nombre_matieres->setText(QString::number(matiere->Nombre()));
    if (nombre_enseignants)
        nombre_enseignants->setText(QString::number(enseignants[0]->Nombre()));
    if (nombre_salles)
        nombre_salles->setText(QString::number(salle->Nombre()));
}

void PagePartie::Montrer(const Seine::Bloc& partie)
{
    matiere->Choisir_Valeur(partie.matiere);
    salle->Choisir_Valeur(partie.salle);
    for (size_t rang = 0; rang < 3; ++rang)
        enseignants[rang]->Choisir_Valeur(partie.enseignants[rang]);
    Permettre_Autres(autres || !partie.enseignants[1].isEmpty() || !partie.enseignants[2].isEmpty());
}

Seine::Bloc PagePartie::Lire() const
{
    return {matiere->currentText(), salle->currentText(),
        {enseignants[0]->currentText(), enseignants[1]->currentText(), enseignants[2]->currentText()}};
}
