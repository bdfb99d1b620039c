#include "exam/entry/XSaisie2.h"

#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/ListeChoix.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/week/DialogueSeance.h"
#include "controls/windows/Messages.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QToolButton>

#include <span>

// How the entry dialog is built: the exam on one side, the classes that share it on the other.

namespace Vodura
{
namespace
{
constexpr int largeur_liste = 168, largeur_compte = 28, largeur_classes = 172;

QLineEdit* Champ_Court(const char* nom, int longueur)
{
    auto* champ = Nomme<QLineEdit>(nom);
    champ->setFixedWidth(60);
    champ->setMaxLength(longueur);
    champ->setAlignment(Qt::AlignCenter);
    champ->setFont(Apparence::Police(12, QFont::DemiBold));
    return champ;
}

QLabel* Compte(const char* nom)
{
    auto* compte = Nomme<QLabel>(nom);
    compte->setForegroundRole(Apparence::Role_Doux);
    compte->setFixedWidth(largeur_compte);
    return compte;
}

// Two lists a row, and a narrow column for the count.
QGridLayout* Grille_Listes(QGroupBox* cadre, std::span<ListeChoix* const> listes, QLabel* compte)
{
    auto* grille = new QGridLayout(cadre);
    grille->setSpacing(Apparence::Ecart);
    for (int rang = 0; rang < int(listes.size()); ++rang) {
        listes[size_t(rang)]->setMinimumWidth(largeur_liste);
        grille->addWidget(listes[size_t(rang)], rang / 2, rang % 2);
    }
    grille->addWidget(compte, 0, 2);
    return grille;
}
}

void XSaisie2::Construire()
{
    auto* examen = new QVBoxLayout;
    examen->addLayout(Champs_Examen());
    examen->addWidget(Cadre_Enseignants());
    examen->addWidget(Cadre_Salles());
    auto* corps = new QHBoxLayout;
    corps->setSpacing(Apparence::Marge);
    examen->setSpacing(Apparence::Ecart);
    corps->addLayout(examen);
    corps->addLayout(Colonne_Classes());

    auto* colonne = new QVBoxLayout(this);
    colonne->setContentsMargins(Apparence::Marge, Apparence::Marge, Apparence::Marge, Apparence::Marge);
    colonne->setSpacing(Apparence::Ecart + Apparence::Pas);
    colonne->addLayout(corps, 1);
    colonne->addWidget(Cadres::Filet());
    colonne->addLayout(Ligne_Boutons());
    findChild<KiFlaXP*>("KiflaXP1")->Confirmer();   // only now it belongs to the dialog
    // Tab and Enter behind the last field keep the exam.
    setTabOrder(findChild<KiFlaXP*>("KiflaXp2"), findChild<KiFlaXP*>("KiflaXP3"));
}

QLayout* XSaisie2::Champs_Examen()
{
    choix_classe = new ListeChoix("CbCl2");
    Relier(choix_classe, &QComboBox::activated, this, [this] { Choisir_Classe(); });
    toute_l_annee = Nomme<QCheckBox>("Chk_An", "Annuel");
    Relier(toute_l_annee, &QCheckBox::clicked, this, [this] { Changer_Offre(); });
    choix_matiere = new ListeChoix("CbMat");
    Relier(choix_matiere, &QComboBox::activated, this, [this] { Choisir_Matiere(); });
    compte_matieres = Compte("Label2");
    champ_responsables = Nomme<QLineEdit>("Resp");
    champ_responsables->installEventFilter(this);
    champ_duree = Champ_Court("Text1", 6);
    auto* UpDown1 = new UpDown("UpDown1");
    UpDown1->setFocusPolicy(Qt::NoFocus);   // the field can be typed into: Tab goes on to the start
    Relier(UpDown1, &UpDown::Pas, this, [this](int pas) {
        champ_duree->setText(QString::number(Saisie::Duree_Apres(Lire_Boites().duree, pas)));
        Suivre_Horaire();
    });
    champ_debut = Champ_Court("Text2", 10);
    champ_debut->setLayoutDirection(Qt::LeftToRight);

    for (QLineEdit* champ : {champ_duree, champ_debut})
        Relier(champ, &QLineEdit::textEdited, this, [this] { Suivre_Horaire(); });

    const auto ligne = [](std::initializer_list<QWidget*> controles, bool premier_large) {
        auto* rangee = new QHBoxLayout;
        for (QWidget* controle : controles)
            rangee->addWidget(controle, int(premier_large && rangee->isEmpty()));
        if (!premier_large)
            rangee->addStretch();
        return rangee;
    };
    auto* grille = new QGridLayout;
    grille->setSpacing(Apparence::Ecart);
    grille->setColumnStretch(1, 1);
    int rang = 0;
    const auto ajouter = [&](QLabel* etiquette, QLayout* champs) {
        grille->addWidget(etiquette, rang, 0);
        grille->addLayout(champs, rang++, 1);
    };
    ajouter(Apparence::Etiquette("Label5", "Classe", choix_classe), ligne({choix_classe, toute_l_annee}, true));
    ajouter(Apparence::Etiquette("Label3", "Matière", choix_matiere), ligne({choix_matiere, compte_matieres}, true));
    ajouter(Apparence::Etiquette("Label6", "Responsables", champ_responsables), ligne({champ_responsables}, true));
    ajouter(Apparence::Etiquette("Label19", "Durée de la Séance:", champ_duree),
        ligne({champ_duree, UpDown1, Apparence::Etiquette("Label21", "Min")}, false));
    ajouter(Apparence::Etiquette("Label22", "Début de la Séance:", champ_debut), ligne({champ_debut}, false));
    return grille;
}

QWidget* XSaisie2::Cadre_Enseignants()
{
    cadre_enseignants = Nomme<QGroupBox>("Frame1", "Enseignants :");
    surveillants = {new ListeChoix("CbEns1"), new ListeChoix("CbEns11"), new ListeChoix("CbEns12")};
    for (ListeChoix* boite : surveillants) {
        boite->setEnabled(boite == surveillants[0]);
        Relier(boite, &QComboBox::activated, this, [this, boite] { Colorer_Enseignant(boite); });
    }
    QToolButton* Command2 = Bouton_Icone("Command2", "enseignants-2-3", "Plus d'enseignants");
    Command2->setCheckable(true);
    DialogueSeance::Taper_Le_Suivant(Command2, surveillants[1]);
    Relier(Command2, &QToolButton::toggled, this, [this](bool plus) {
        surveillants[1]->setEnabled(plus);
        surveillants[2]->setEnabled(plus);
    });
    compte_enseignants = Compte("Nb");
    Grille_Listes(cadre_enseignants, surveillants, compte_enseignants)->addWidget(Command2, 1, 1, Qt::AlignLeading);
    return cadre_enseignants;
}

QWidget* XSaisie2::Cadre_Salles()
{
    auto* cadre = Nomme<QGroupBox>("Frame2", "Salles :");
    for (size_t rang = 0; rang < salles.size(); ++rang)
        salles[rang] = new ListeChoix(QStringLiteral("CbSalle%1").arg(rang + 1));
    compte_salles = Compte("NS");
    Grille_Listes(cadre, salles, compte_salles);
    return cadre;
}

QLayout* XSaisie2::Colonne_Classes()
{
    seance_commune = Nomme<QCheckBox>("Chk_Com", "S. Communes");
    seance_commune->setFixedHeight(choix_classe->sizeHint().height());
    Relier(seance_commune, &QCheckBox::clicked, this, [this] { Changer_Offre(); });
    conseil = Nomme<QLabel>("Conseil");
    conseil->setForegroundRole(Apparence::Role_Doux);
    conseil->setWordWrap(true);
    conseil->setMargin(2);
    conseil->setFixedWidth(largeur_classes);

    liste_classes = Nomme<QListWidget>("List1");
    liste_classes->setToolTip("shift Click pour Ajouter une Classe");
    liste_classes->setUniformItemSizes(true);
    liste_classes->setFixedWidth(largeur_classes);
    liste_classes->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Ignored);
    Garder_Place(liste_classes);
    Relier(liste_classes, &QListWidget::itemChanged, this, [this](QListWidgetItem* classe) {
        coche_suivie = true;
        Suivre_Coche(classe);
    });
    // A click on the name counts like one on the box, which changes by itself and tells no press.
    connect(liste_classes, &QListWidget::itemPressed, this, [this] { coche_suivie = false; });
    connect(liste_classes, &QListWidget::itemClicked, this, [this](QListWidgetItem* classe) {
        if (!coche_suivie)
            classe->setCheckState(classe->checkState() == Qt::Checked ? Qt::Unchecked : Qt::Checked);
    });

    auto* colonne = new QVBoxLayout;
    colonne->setSpacing(Apparence::Ecart);
    colonne->addWidget(seance_commune);
    colonne->addWidget(conseil);
    colonne->addWidget(liste_classes, 1);
    return colonne;
}

QLayout* XSaisie2::Ligne_Boutons()
{
    auto* valider = new KiFlaXP("KiflaXP1", "Valider", "valider");
    auto* effacer = new KiFlaXP("KiflaXP3", "Effacer", "supprimer");
    auto* annuler = new KiFlaXP("KiflaXp2", "Annuler", "annuler");
    Relier(valider, &KiFlaXP::clicked, this, [this] { Valider(); });
    Relier(effacer, &KiFlaXP::clicked, this, [this] { Effacer(); });
    Relier(annuler, &KiFlaXP::clicked, this, [this] { reject(); });

    auto* ligne = new QHBoxLayout;
    ligne->setSpacing(Apparence::Ecart);
    ligne->addWidget(effacer);
    ligne->addStretch();
    ligne->addWidget(valider);
    ligne->addWidget(annuler);
    return ligne;
}
}
