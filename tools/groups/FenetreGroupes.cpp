#include "tools/groups/FenetreGroupes.h"

#include "common/run/Cles.h"
#include "controls/forms/ChoixPalette.h"
#include "controls/forms/ChoixPeriode.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/CaseFichier.h"
#include "controls/output/Sortie.h"
#include "controls/output/Toile.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "program/Fenetre.h"
#include "tools/groups/Mots.h"

#include <QApplication>
#include <QColorDialog>
#include <QComboBox>
#include <QHBoxLayout>
#include <QVBoxLayout>

namespace Quindor
{
FenetreGroupes::FenetreGroupes(Contexte& contexte)
    : contexte(contexte), periode(new ChoixPeriode(contexte)), palette(new ChoixPalette(contexte.reglages, Palette::Fichier("Pastels"))),
      toile(new Toile("Feuille", Mesures::largeur_ecran)), feuilles(contexte), entete(Entete::Lire(contexte)),
      titre(Mots::De(contexte.textes.langue).titre)
{
    auto* choix = new QVBoxLayout;
    choix->setSpacing(Apparence::Pas);
    choix->addLayout(Construire_Choix());
    choix->addLayout(Construire_Options());
    toile->Occuper(this, choix);

    toile->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);   // coming and going, it would change the scale
    toile->bulle = [this](const QPoint& point) {
        const auto dessus
            = std::find_if(zones.boites.rbegin(), zones.boites.rend(), [&](auto& boite) { return boite.first.contains(point); });
        return dessus == zones.boites.rend() ? QString() : dessus->second;
    };
    Relier(toile, &Toile::A_Redessiner, this, [this] { Peindre(); });
    Relier(toile, &Toile::Cliquee, this, [this](const QPoint& point, Qt::KeyboardModifiers) { Colorer_Jour(point); });
    Relier(palette, &ChoixPalette::Changee, this, [this] { Peindre(); });
    Relier(periode, &ChoixPeriode::Changee, this, [this] { Choisir_Periode(); });
    A_Chaque_Activation(this, [this] { Afficher_Feuille(); });

    Preparer(this, contexte, "Quindor");
    Afficher_Feuille();
}

QLayout* FenetreGroupes::Construire_Choix()
{
    auto* CbJour = Nomme<QComboBox>("CbJour");   // the categories
    CbJour->setMinimumWidth(140);
    const QStringList categories = Lire_Categories(contexte.base);
    for (const QString& categorie : categories)
        CbJour->addItem(contexte.noms.Traduire_Nom(categorie, Noms::Categorie));
    feuilles.Choisir_Categorie(categories.value(0));
    Relier(CbJour, &QComboBox::currentIndexChanged, this, [this, categories](int rang) {
        feuilles.Choisir_Categorie(categories.value(rang));
        Afficher_Feuille();
    });
    const auto tourner = [this](const QString& nom, const QString& icone, int sens) {
        return Bouton_Relie(this, nom, icone, [this, sens] {
            if (feuilles.Tourner(sens))
                Afficher_Feuille();
            else
                QApplication::beep();
        });
    };
    numero_page = Nomme<QLabel>("Lab_Page");
    numero_page->setAlignment(Qt::AlignCenter);
    numero_page->setMinimumWidth(40);
    KiFlaXP* Command1 = Bouton_Relie(this, "Command1", "imprimer", [this] { Imprimer(); });
    en_fichier = new CaseFichier(contexte.reglages);
    return Cadres::Rang(
        {CbJour, periode}, {tourner("Command2", "gauche", -1), numero_page, tourner("Command3", "droite", 1), en_fichier, Command1});
}

QLayout* FenetreGroupes::Construire_Options()
{
    const auto option = [this](const QString& nom, bool cochee) {
        auto* boite = Nomme<QCheckBox>(nom);
        boite->setChecked(cochee);
        Relier(boite, &QCheckBox::toggled, this, [this] { Afficher_Feuille(); });
        return boite;
    };
    const bool grille = contexte.reglages.Lire(Cle<bool>{Cles::Grille_Visible.nom, true});
    montrer_matieres = option("XOpCl", true);
    montrer_enseignants = option("XOpEns", false);
    montrer_salles = option("XOplSal", false);
    montrer_surveillants = option("ChkSurv", false);
    lignes_horizontales = option("ChkV", grille);
    lignes_verticales = option("ChkGrille", grille);
    colorer = option("Colorer", true);
    return Cadres::Rang({montrer_matieres, montrer_enseignants, montrer_salles, montrer_surveillants},
        {lignes_horizontales, lignes_verticales, colorer, palette});
}

Aspect FenetreGroupes::Aspect_Choisi() const
{
    Aspect aspect{.langue = contexte.textes.langue,
        .entete = entete,
        .titre = titre,
        .verticales = lignes_verticales->isChecked(),
        .horizontales = lignes_horizontales->isChecked()};
    if (colorer->isChecked())
        for (int jour = 0; QRgb & couleur : aspect.couleurs.emplace())
            couleur = palette->couleurs.De_Rangee(jour++);
    return aspect;
}

void FenetreGroupes::Choisir_Periode()
{
    const Mots& mots = Mots::De(contexte.textes.langue);
    if (periode->Periode().Mode_Examen())
        titre = mots.examens;
    else if (titre == mots.examens)
        titre = mots.enseignements;
    Afficher_Feuille();
}

// After a failure the sheet is empty: it must not pass for that of the new choice.
void FenetreGroupes::Afficher_Feuille()
{
    feuille.reset();
    zones = {};
    toile->Montrer(Page());
    const PeriodeMontree montree = periode->Periode();
    montrer_surveillants->setVisible(montree.Mode_Examen());
    feuille = feuilles.Composer(montree,
        {
            .matiere = montrer_matieres->isChecked(),
            .enseignant = montrer_enseignants->isChecked(),
            .salle = montrer_salles->isChecked(),
            .surveillant = montrer_surveillants->isChecked(),
        });
    numero_page->setText(QStringLiteral("%1/%2").arg(feuilles.Numero_Page()).arg(feuilles.Pages()));
    Peindre();
}

void FenetreGroupes::Peindre()
{
    if (!feuille)
        return;
    Mesures mesures = Mesures::Mesures_Ecran(toile->Hauteur_Visible(), *feuille);
    mesures.defilement = toile->Defiler(mesures.cadre.height() - mesures.visible);
    Page page;
    zones = Dessiner(page, *feuille, Aspect_Choisi(), mesures);
    toile->Montrer(std::move(page));
}

// A colour that was just chosen is to be seen: the sheet is coloured from then on.
void FenetreGroupes::Colorer_Jour(const QPoint& point)
{
    const int jour
        = int(std::ranges::find_if(zones.PJour, [&](const QRect& bande) { return bande.contains(point); }) - zones.PJour.begin());
    if (jour == Feuille::jours)
        return;
    const QColor choisie = QColorDialog::getColor(palette->couleurs.De_Rangee(jour), this);
    if (!choisie.isValid())
        return;
    palette->couleurs.Poser(jour, choisie.rgb());
    colorer->setChecked(true);
    Peindre();
}

void FenetreGroupes::Imprimer()
{
    const Sablier sablier;
    Afficher_Feuille();
    Afficher_Message(Sortie::Imprimer(contexte, Page_Imprimee(*feuille, Aspect_Choisi(), QDateTime::currentDateTime()),
        periode->Nom_Tirage(windowTitle() + ' ' + feuille->categorie, feuilles.Numero_Page()), en_fichier->isChecked()));
}

void FenetreGroupes::closeEvent(QCloseEvent*)
{
    Messages::Proteger(this, [this] { palette->Enregistrer(); });
}
}
