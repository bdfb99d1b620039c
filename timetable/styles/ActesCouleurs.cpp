#include "timetable/styles/ActesCouleurs.h"

#include "common/output/Entete.h"
#include "common/run/Cles.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "platform/Twips.h"
#include "skin/Habillage.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/styles/ChoixTheme.h"
#include "timetable/styles/PanneauCouleurs.h"
#include "controls/week/BarreEmploi.h"
#include "timetable/window/Disposition.h"
#include "timetable/window/PanneauAffichage.h"
#include "controls/week/PanneauCommandes.h"
#include "timetable/window/Pupitre.h"

#include <QApplication>
#include <QCheckBox>
#include <QColorDialog>
#include <QLabel>
#include <QScreen>
#include <QToolButton>

namespace
{
constexpr QSize place_logo(170, 54);   // in the panel, pixels
constexpr bool Affichage::*lignes_montrees[] = {&Affichage::Montrer_Matieres, &Affichage::Montrer_Enseignants, &Affichage::Montrer_Salles};

AffichageSeance Seances_Montrees(Pupitre& p)
{
    return Disposer_Vue(p.contexte, p.affichage, p.style, p.emploi, p.emploi.vue, p.fenetre.screen()->size(), 0, false).seances;
}
}

ActesCouleurs::ActesCouleurs(Pupitre& pupitre)
    : pupitre(pupitre), panneau(new PanneauCouleurs(pupitre.fenetre, pupitre.panneau, pupitre.barre)), origine(pupitre.fenetre.palette())
{
    QWidget* const fenetre = &pupitre.fenetre;
    panneau->setLayoutDirection(pupitre.panneau.layoutDirection());
    Relier(panneau, &PanneauCouleurs::Curseur_Deplace, fenetre, [this] { Appliquer_Reglage(); });
    Relier(panneau, &PanneauCouleurs::Cible_Changee, fenetre, [this] { Changer_Cible(); });
    Relier(panneau, &PanneauCouleurs::Ok, fenetre, [this] { Appliquer_Teinte(); });
    Relier(panneau, &PanneauCouleurs::Original, fenetre, [this] { Rendre_Original(); });
    QToolButton* bouton = Bouton_Plat("Img_Couleurs", "couleurs", "Couleurs");   // not every school has a logo to click
    pupitre.vues.Ajouter(bouton);
    Relier(bouton, &QToolButton::clicked, fenetre, [this] { Ouvrir_Panneau(); });
    Ouvrir_Themes();
    Relier_Cases();
    Montrer_Logo();
}

void ActesCouleurs::Ouvrir_Themes()
{
    const std::optional<Themes> lus = Themes::Charger_Themes();
    if (!lus)
        return QApplication::beep();
    themes = new ChoixTheme(lus->Noms());
    if (pupitre.emploi.vue.Mode_Rattrapage)   // there the buttons of the week stand at the top
        panneau->Ajouter(themes);
    else
        pupitre.panneau.Ajouter(themes, PanneauCommandes::Haut);
    Relier(themes, &ChoixTheme::Choisi, &pupitre.fenetre, [this](const QString& nom) { Appliquer_Theme(nom); });
    pupitre.clavier.Lier_Toujours(Qt::Key_F4, [this](auto) {
        if (themes->isVisible() && !pupitre.statistiques.isVisible())
            themes->setFocus();
    });
}

void ActesCouleurs::Relier_Cases()
{
    const auto relier = [this](QCheckBox* boite, bool Affichage::*valeur, void (ActesCouleurs::*suite)()) {
        boite->setChecked(pupitre.affichage.*valeur);
        Relier(boite, &QCheckBox::toggled, &pupitre.fenetre, [this, valeur, suite](bool oui) {
            pupitre.affichage.*valeur = oui;
            (this->*suite)();
        });
    };
    relier(panneau->fond_imprime, &Affichage::Impression_Fond, &ActesCouleurs::Colorer_Cadres);
    relier(panneau->etiquettes, &Affichage::Impression_Stick, &ActesCouleurs::Appliquer_Fonds);
    relier(panneau->avec_type, &Affichage::Imprimante_AType, &ActesCouleurs::Appliquer_Fonds);
    for (size_t rang = 0; rang < panneau->lignes.size(); ++rang) {
        QCheckBox* boite = panneau->lignes[rang];
        relier(boite, lignes_montrees[rang], &ActesCouleurs::Appliquer_Fonds);
        Relier(boite, &QCheckBox::clicked, &pupitre.fenetre, [this, boite, rang] {
            if (QApplication::keyboardModifiers() != Qt::ShiftModifier)
                return;
            boite->setChecked(true);
            Choisir_Couleur(rang);
        });
    }
}

// A session that was picked up takes its place.
void ActesCouleurs::Montrer_Logo()
{
    const Logo logo = Logo::Charger(pupitre.contexte.Nom_Base);
    if (!logo.Existe())
        return;
    const QSize taille = (logo.Dans({{}, place_logo * Twips::par_pixel}).size() / Twips::par_pixel).expandedTo({1, 1});
    QToolButton* Img_Logo = Bouton_Plat("Img_Logo", {}, "Cliquer pour régler les couleurs", taille.height());
    Img_Logo->setIcon(QPixmap::fromImage(logo.image.scaled(taille, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)));
    Img_Logo->setIconSize(taille);
    Img_Logo->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    pupitre.panneau.Ajouter(Img_Logo, PanneauCommandes::Milieu);
    Relier(Img_Logo, &QToolButton::clicked, &pupitre.fenetre, [this] { Ouvrir_Panneau(); });
    connect(&pupitre, &Pupitre::Semaine_Montree, this, [=, this] { Img_Logo->setVisible(pupitre.emploi.semaine.SeanceTmp.Vide()); });
}

// The sliders of the ground start from what the skin shows; opening the panel changes no colour.
void ActesCouleurs::Ouvrir_Panneau()
{
    if (const auto skin = Habillage::Couleurs_Portees(&pupitre.fenetre); skin && skin->Coulorise && pupitre.contexte.skins.Skin_Actif) {
        const float teinte = skin->Hue < 0 ? skin->Hue + 6 : skin->Hue;
        cibles.fond = {Nombres::Arrondir(100 * teinte), Nombres::Arrondir(100 * skin->Saturation), skin->Red, skin->Green, skin->Blue};
        panneau->Poser(false, cibles.fond);
    }
    emit pupitre.Quitter_Dido();
    Colorer_Cadres();
    Montrer_Echantillon();
    panneau->show();
}

void ActesCouleurs::Changer_Cible()
{
    Teinte teinte = panneau->Curseurs();
    const Teinte& cible = panneau->Stick() ? cibles.stick : cibles.fond;
    teinte.Hue = cible.Hue;
    teinte.Saturation = cible.Saturation;
    panneau->Poser(panneau->Stick(), teinte);
    Colorer_Cadres();
}

void ActesCouleurs::Appliquer_Reglage()
{
    if (panneau->Stick()) {
        cibles.stick = panneau->Curseurs();
        apercu = pupitre.style.Apercu(cibles.stick);
        return panneau->Montrer_Apercu(apercu);
    }
    cibles.fond = panneau->Curseurs();
    Teinter_Fond();
}

void ActesCouleurs::Teinter_Fond()
{
    fond = cibles.fond;
    Colorer_Cadres();
    if (pupitre.contexte.skins.Skin_Actif)
        Habillage::Teinter(&pupitre.fenetre, fond->Pour_Skin());
}

// The panels and their frames take the ground of the window. A picture of the style is never tinted.
void ActesCouleurs::Colorer_Cadres()
{
    Affichage& affichage = pupitre.affichage;
    const bool uni = pupitre.style.Image_Fond().isNull();
    panneau->conseil->setVisible(uni && !panneau->Stick() && !affichage.Impression_Fond && !pupitre.contexte.skins.Skin_Actif);
    QPalette couleurs = origine;
    std::optional<QRgb> toile;
    if (fond && uni && affichage.Impression_Fond) {
        for (const auto role : {QPalette::Window, Apparence::Role_Surface, Apparence::Role_Filet})
            couleurs.setColor(role, QColor(fond->Teinter_Couleur(origine.color(role).rgb())));
        toile = couleurs.color(QPalette::Window).rgb();
    }
    if (std::exchange(affichage.Couleur_Fond, toile) == toile)
        return;
    pupitre.fenetre.setPalette(couleurs);
    emit pupitre.Fond_Change();
}

void ActesCouleurs::Appliquer_Teinte()
{
    pupitre.style.Appliquer_Teinte(panneau->Curseurs(), std::exchange(apercu, {}));
    Appliquer_Fonds();
}

void ActesCouleurs::Appliquer_Theme(const QString& nom)
{
    pupitre.affichage.Theme_Courant = nom;
    pupitre.style.Restaurer_Images();
    apercu = {};
    const std::optional<Themes> lus = nom == Themes::Defaut ? std::nullopt : Themes::Charger_Themes();
    if (!lus) {
        fond.reset();
        Colorer_Cadres();
        return Appliquer_Fonds();
    }
    cibles = lus->Trouver(nom);
    panneau->Montrer_Theme(cibles);
    panneau->Poser(true, cibles.stick);
    Teinter_Fond();
    Habillage::Rhabiller_Emploi(&pupitre.fenetre, {}, false);   // skin settings that the user saved for this window win
    apercu = pupitre.style.Apercu(cibles.stick);
    Appliquer_Teinte();
}

void ActesCouleurs::Reprendre_Theme()
{
    const QString nom = pupitre.affichage.Theme_Courant;
    apercu = {};
    if (themes && themes->Montrer(nom) && nom != Themes::Defaut)
        return Appliquer_Theme(nom);
    Colorer_Cadres();
    Appliquer_Fonds();
}

// The style without theme or tint. The colours that the user has given its texts stay.
void ActesCouleurs::Rendre_Original()
{
    pupitre.affichage.Theme_Courant = Themes::Defaut;
    cibles = {};
    fond.reset();
    panneau->Poser(panneau->Stick(), {});
    panneau->Montrer_Theme(cibles);
    Habillage::Teinter(&pupitre.fenetre, {});
    emit pupitre.Rendre_Style();
}

void ActesCouleurs::Choisir_Couleur(size_t rang)
{
    StyleSeance style = Seances_Montrees(pupitre).style;
    const QColor couleur = QColorDialog::getColor(QColor(style.Couleurs_Lab[rang]), &pupitre.fenetre);
    if (!couleur.isValid())
        return;
    style.Couleurs_Lab[rang] = couleur.rgb();
    style.Sauver_Couleurs(pupitre.contexte.reglages);
    pupitre.style.Colorer_Papier(rang, couleur.rgb());
    Appliquer_Fonds();
}

// The cells, and the sample, take their pictures and colours again.
void ActesCouleurs::Appliquer_Fonds()
{
    pupitre.style.Preparer_Fonds(panneau->Curseurs(), pupitre.affichage.Impression_Stick);
    emit pupitre.Disposer();
    if (panneau->isVisible())
        Montrer_Echantillon();
}

// A session without a type: it shows the face as it is.
void ActesCouleurs::Montrer_Echantillon()
{
    AffichageSeance affichage = Seances_Montrees(pupitre);
    affichage.vue = {};
    affichage.noms = nullptr;
    affichage.Heure = false;
    if (!apercu.isNull())
        affichage.style.ImageNor = apercu;
    Cellule cellule;
    cellule.Matiere = Traduit("Matière");
    cellule.seine.Poser_Matiere(0, cellule.Matiere);
    cellule.seine.Poser_Enseignant(0, 0, Traduit("Enseignant"));
    cellule.seine.Poser_Salle(0, Traduit("Salle"));
    panneau->Montrer_Seance(affichage, cellule);
}
