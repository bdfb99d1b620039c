#include "tools/designer/FenetreStyle.h"

#include "common/look/Couleurs.h"
#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/TexteLong.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "skin/SKin.h"
#include "tools/designer/Echantillons.h"

#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QHBoxLayout>
#include <QLabel>
#include <QMenuBar>
#include <QMouseEvent>
#include <QPainter>
#include <QPlainTextEdit>
#include <QRadioButton>
#include <QSpinBox>
#include <QToolButton>
#include <QVBoxLayout>

namespace Createur
{
namespace
{
constexpr QSize taille_apercu(139, 77), taille_pastille(33, 26);

// What the samples lie on: the style's ground picture, or the transparent colour.
class Scene : public QWidget
{
public:
    Scene(const Dessin& dessin, Echantillons* echantillons) : dessin(dessin), echantillons(echantillons) {}

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter(this).fillRect(rect(), dessin.fond.isNull() ? QBrush(QColor(dessin.transparente)) : QBrush(dessin.fond));
    }
    void mousePressEvent(QMouseEvent* evenement) override
    {
        if (evenement->button() == Qt::LeftButton)
            emit echantillons->Fond_Demande();
    }

private:
    const Dessin& dessin;
    Echantillons* echantillons;
};

// Two a row.
QGroupBox* Groupe(const char* nom, const QList<QWidget*>& parties)
{
    auto* groupe = Nomme<QGroupBox>(nom);
    auto* grille = new QGridLayout(groupe);
    for (int i = 0; i < parties.size(); ++i)
        grille->addWidget(parties[i], i / 2, i % 2);
    grille->setColumnStretch(0, 1);
    grille->setColumnStretch(1, 1);
    return groupe;
}
}

// Every act of the user changes the drawing, which is then shown.
template <typename Emetteur, typename Signal, typename F>
void FenetreStyle::Au_Changement(Emetteur* emetteur, Signal signal, F changement)
{
    Relier(emetteur, signal, this, changement);
    Relier(emetteur, signal, this, [this] { Montrer(); });
}

KiFlaXP* FenetreStyle::Bouton(const char* nom, const char* icone, const std::function<void()>& acte)
{
    auto* bouton = new KiFlaXP(nom, {}, icone);
    Au_Changement(bouton, &KiFlaXP::clicked, acte);
    return bouton;
}

void FenetreStyle::Construire_Menus()
{
    const auto entree = [this](QMenu* menu, const char* nom, const std::function<void()>& acte) {
        menu->addAction(Nomme<QAction>(nom, this));
        Au_Changement(menu->actions().constLast(), &QAction::triggered, acte);
    };
    auto* menu = Nomme<QMenu>("Style", this);
    menuBar()->addMenu(menu);
    entree(menu, "New", [this] {
        if (attente->Regler())
            Nouveau();
    });
    entree(menu, "Open", [this] {
        if (const auto autre = Demander_Style(false); autre && attente->Regler())
            Ouvrir(*autre);
    });
    entree(menu, "Save", [this] { Enregistrer_Style(style); });
    entree(menu, "SaveAs", [this] {
        if (const auto autre = Demander_Style(true))
            Enregistrer_Style(*autre);
    });
    entree(menu, "Quit", [this] { close(); });

    menu_fond = Nomme<QMenu>("Contexte", this);
    entree(menu_fond, "Back", [this] { Choisir_Fond(); });
    entree(menu_fond, "NOBack", [this] { dessin.fond = {}; });
}

// The samples, and beside them what they are made from: the skin's frame, the rule templates, the built-in printed cell.
QWidget* FenetreStyle::Construire_Scene()
{
    using namespace FichierStyle;
    echantillons = new Echantillons(dessin);
    Au_Changement(echantillons, &Echantillons::Couleur_Demandee, [this](int i) { Choisir_Couleur(dessin.couleurs[size_t(i)]); });
    Au_Changement(echantillons, &Echantillons::Retablissement_Demande, [this](Element element) {
        if (Peut_Retablir({element}))
            Retablir(element);
    });
    Au_Changement(echantillons, &Echantillons::Fond_Demande, [this] {
        echantillons->couleur_essayee.reset();
        Choisir_Couleur(dessin.transparente);
    });

    auto* Picture2
        = new Vignette("Picture2", taille_apercu, [this](QPainter& p, const QRect& r) { p.drawImage(r, dessin.Cadre(r.size())); });
    Au_Changement(Picture2, &Vignette::clicked, [this] { echantillons->couleur_essayee = dessin.Cadre(taille_apercu).pixel(50, 50); });
    const auto modele = [](const char* nom, Element element) {
        return new Vignette(
            nom, Place(element).size(), [element](QPainter& p, const QRect& r) { p.drawImage(r, Dessin::Image_Defaut(element)); });
    };
    Vignette *Trait1 = modele("Trait1", Trait_H_Papier), *Trait2 = modele("Trait2", Trait_V_Papier),
             *Picture1 = modele("Picture1", Normale_Papier);
    Trait1->setEnabled(false);
    Trait2->setEnabled(false);
    auto* Label20 = Nomme<QLabel>("Label20", Picture1);
    Label20->setGeometry(Picture1->rect().adjusted(6, 2, -6, -2));
    Label20->setAlignment(Qt::AlignCenter);
    Label20->setWordWrap(true);
    Apparence::Colorer(Label20, QPalette::WindowText, ::Couleurs::Encre);
    Au_Changement(Picture1, &Vignette::clicked, [this] {
        if (!Peut_Retablir({Trait_H_Papier, Trait_V_Papier, Normale_Papier, Rattrapage_Papier}))
            return;
        style.Supprimer_Fichier(Trait_H_Papier);
        style.Supprimer_Fichier(Trait_V_Papier);
        Retablir(Normale_Papier);
        Retablir(Rattrapage_Papier);
    });

    auto* scene = new Scene(dessin, echantillons);
    auto* grille = new QGridLayout(scene);
    grille->addWidget(echantillons, 0, 0, 4, 1, Qt::AlignTop);
    grille->addWidget(Picture2, 0, 2, Qt::AlignCenter);
    grille->addWidget(Trait1, 1, 2, Qt::AlignCenter);
    grille->addWidget(Trait2, 2, 1);
    grille->addWidget(Picture1, 2, 2);
    grille->setRowStretch(3, 1);
    return scene;
}

QWidget* FenetreStyle::Construire_Commandes()
{
    poser_icone = Nomme<QCheckBox>("Check10");
    poser_icone->setIcon(Apparence::Icone("marque-souhait"));
    const auto dupliquer = [this] {
        dessin.Dupliquer(poser_icone->isChecked() ? poser_icone->icon().pixmap({32, 32}, 1).toImage() : QImage());
    };
    const auto creer = [this] {
        dessin.Creer();
        echantillons->Montrer_Libelles(false);
        Construire_Texte_Style();
    };
    auto* Command12 = new KiFlaXP("Command12", {}, "visibilite");
    Au_Changement(Command12, &KiFlaXP::pressed, [this] { echantillons->sur_le_fond = true; });
    Au_Changement(Command12, &KiFlaXP::released, [this] { echantillons->sur_le_fond = false; });

    auto* commandes = new QWidget;
    auto* colonne = new QVBoxLayout(commandes);
    colonne->setContentsMargins({});
    colonne->addWidget(Groupe("Frame_Dessin",
        {Bouton("Command11", "parametres", [this] { skin->Montrer_Fen_Run(); }),
            Bouton("Command1", "haut", [this] { dessin.Copier_Titre(); }), Bouton("Command2", "dupliquer", dupliquer), poser_icone,
            Bouton("Command4", "actualiser", [this] { dessin.Rafraichir_Traits(); }), Bouton("Command9", "valider", creer)}));
    colonne->addWidget(Construire_Hachures());
    colonne->addWidget(Groupe("Frame_Element",
        {Bouton("Command7", "exporter", [this] { Copier_Element(); }), Bouton("Command8", "coller", [this] { Coller_Element(); })}));
    colonne->addWidget(
        Groupe("Frame_Fond", {Bouton("Command5", "restaurer", [this] { echantillons->couleur_essayee.reset(); }), Command12}));
    colonne->addStretch();
    return commandes;
}

QWidget* FenetreStyle::Construire_Hachures()
{
    auto* groupe = Nomme<QGroupBox>("Frame_Hachures");
    auto* grille = new QGridLayout(groupe);
    const auto rangee = [&](int rang, Hachure* hachure) {
        const auto peindre = [hachure](QPainter& peintre, const QRect& cadre) {
            peintre.fillRect(cadre, QColor(hachure->couleur));
            peintre.fillRect(cadre.adjusted(3, 3, -3, -3), Qt::white);
            Hachure{hachure->motif, hachure->couleur, 0}.Peindre(peintre, cadre);
        };
        auto* couleur = new Vignette(QStringLiteral("Picture%1").arg(8 + rang), taille_pastille, peindre);
        Au_Changement(couleur, &Vignette::clicked, [this, hachure] { Choisir_Couleur(hachure->couleur); });
        auto* motif = Nomme<QComboBox>(QStringLiteral("Combo%1").arg(1 + rang));
        for (int i = 0; i < Hachure::motifs; ++i)
            motif->addItem(QString::number(i));
        Au_Changement(motif, &QComboBox::activated, [hachure](int choisi) { hachure->motif = choisi; });
        auto* retrait = Nomme<QSpinBox>(QStringLiteral("Text%1").arg(1 + rang));
        retrait->setRange(0, 200);
        retrait->setValue(hachure->retrait);
        Au_Changement(retrait, &QSpinBox::valueChanged, [hachure](int twips) { hachure->retrait = twips; });
        grille->addWidget(Apparence::Etiquette(Nom_Element("Label_Hachure", rang), {}, motif), rang, 0);
        grille->addWidget(couleur, rang, 1);
        grille->addWidget(motif, rang, 2);
        grille->addWidget(retrait, rang, 3);
        return motif;
    };
    motif_ecran = rangee(0, &dessin.ecran);
    motif_papier = rangee(1, &dessin.papier);
    return groupe;
}

QWidget* FenetreStyle::Construire_Fichiers()
{
    QGroupBox* groupe = Cadres::Groupe("Frame_Fichiers", {});
    plusieurs_fichiers = Nomme<QRadioButton>("Option2");
    un_seul_fichier = Nomme<QRadioButton>("Option1");
    avec_transparence = Nomme<QCheckBox>("Transp");
    teinter_skin = Nomme<QCheckBox>("Modif");
    for (QRadioButton* option : {un_seul_fichier, plusieurs_fichiers})
        Au_Changement(option, &QRadioButton::clicked, [this] { dessin.Plusieurs_Fichiers = plusieurs_fichiers->isChecked(); });
    Au_Changement(avec_transparence, &QCheckBox::clicked, [this](bool oui) { dessin.Transp = oui; });
    Au_Changement(teinter_skin, &QCheckBox::clicked, [this](bool oui) { dessin.Modif = oui; });
    texte_style = Nomme<TexteLong>("Text3");
    texte_style->setLineWrapMode(QPlainTextEdit::NoWrap);
    texte_style->setLayoutDirection(Qt::LeftToRight);
    texte_style->setMinimumWidth(220);
    for (QWidget* partie : std::initializer_list<QWidget*>{plusieurs_fichiers, un_seul_fichier, avec_transparence, teinter_skin})
        Cadres::Contenu(groupe)->addWidget(partie);
    Cadres::Contenu(groupe)->addWidget(texte_style, 1);
    return groupe;
}

QLayout* FenetreStyle::Construire_Boutons()
{
    auto* Label2 = Nomme<QToolButton>("Label2");
    Label2->setText(Traduit("Version %1").arg(version_suite.Texte()));
    Label2->setAutoRaise(true);
    Au_Changement(Label2, &QToolButton::clicked, [this] { dessin.fond = {}; });
    KiFlaXP* Command3 = Bouton("Command3", "valider", [this] { Enregistrer_Style(style); });
    Command3->Confirmer();

    auto* boutons = new QHBoxLayout;
    boutons->addWidget(Bouton("Command10", "supprimer", [this] { Supprimer_Images(); }));
    boutons->addWidget(Label2);
    boutons->addStretch();
    boutons->addWidget(Command3);
    boutons->addWidget(Bouton("Command6", "fermer", [this] { close(); }));
    return boutons;
}
}
