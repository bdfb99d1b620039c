#include "timetable/parameters/ListesReference.h"

#include "controls/Apparence.h"
#include "controls/KiFlaXP.h"
#include "controls/Messages.h"
#include "timetable/parameters/Classes.h"
#include "timetable/parameters/Navigateur.h"

#include <QComboBox>
#include <QHBoxLayout>
#include <QIntValidator>

using Cadres::Champ;
using Cadres::Champ_Arabe;

namespace
{
QComboBox* Liste(const QString& nom, int largeur = 0)
{
    auto* liste = new QComboBox;
    liste->setObjectName(nom);
    if (largeur > 0) {
        liste->setFixedWidth(largeur);
    } else {
        liste->setMinimumWidth(60);
        liste->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed); // as wide as its column, whatever its entries
    }
    return liste;
}
}

ListesReference::ListesReference(Base& base) : base(base)
{
    auto* gauche = new QVBoxLayout;
    gauche->setSpacing(Apparence::Ecart);
    gauche->addWidget(Departements());
    gauche->addWidget(Tranches());
    gauche->addStretch();
    auto* droite = new QVBoxLayout;
    droite->addWidget(Categories());
    droite->addStretch();
    auto* colonnes = new QHBoxLayout(this);
    colonnes->setContentsMargins(0, 0, 0, 0);
    colonnes->setSpacing(Cadres::ecart_colonnes);
    colonnes->addLayout(gauche, 236);
    colonnes->addLayout(droite, 256);

    for (Fiche* fiche : { departements, chaires, categories, tranches })
        connect(fiche, &Fiche::Changee, this, &ListesReference::Actualiser_Listes);
    Actualiser_Listes();
}

QWidget* ListesReference::Boutons(Fiche* fiche, const QString& ajouter, const QString& supprimer, KiFlaXP* autre)
{
    auto* plus = Cadres::Bouton(ajouter, "Ajouter", "ajouter");
    auto* moins = Cadres::Bouton(supprimer, "Supprimer", "supprimer");
    Relier(plus, &KiFlaXP::clicked, this, [fiche] { fiche->Ajouter(); });
    Relier(moins, &KiFlaXP::clicked, this, [fiche] { fiche->Supprimer(); });
    return Cadres::Rangee(autre ? QList<QWidget*>{ plus, moins, autre } : QList<QWidget*>{ plus, moins });
}

QWidget* ListesReference::Departements()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Departements", "Départements : ");
    QVBoxLayout* contenu = Cadres::Contenu(cadre);

    auto* Adodc3 = new Navigateur("Adodc3", "Département n° :");
    departements = new Fiche(base, "Département", this, Adodc3);
    QLineEdit *Text2 = Champ("Text2", 70), *Text3 = Champ("Text3"), *Text22 = Champ_Arabe("Text22");
    contenu->addWidget(Adodc3);
    Cadres::Formulaire fiche(contenu);
    fiche.Ajouter("Ident :", Text2);
    fiche.Ajouter("Nom :", Text3);
    fiche.Ajouter("Nom_Ar :", Text22);
    departements->Lier(Text2, "Ident", 6);
    departements->Lier(Text3, "Nom");
    departements->Lier(Text22, "Nom_Ar");
    contenu->addWidget(Boutons(departements, "cmdAdd", "cmdDelete"));
    contenu->addWidget(Cadres::Filet());

    contenu->addWidget(Apparence::Titre("Frame_Chaires", "Chaires :"));
    auto* Adodc4 = new Navigateur("Adodc4", "Chaire n° :");
    chaires = new Fiche(base, "Chaire", this, Adodc4);
    DataCombo1 = Liste("DataCombo1");
    QLineEdit* Text4 = Champ("Text4");
    contenu->addWidget(Adodc4);
    Cadres::Formulaire chaire(contenu);
    chaire.Ajouter("Département :", DataCombo1);
    chaire.Ajouter("Nom:", Text4);
    chaires->Lier(DataCombo1, "Département");
    chaires->Lier(Text4, "Nom");
    contenu->addWidget(Boutons(chaires, "CmdAdd2", "CmdDelete2"));
    return cadre;
}

QWidget* ListesReference::Tranches()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Tranches", "Tranches");
    QVBoxLayout* contenu = Cadres::Contenu(cadre);
    auto* Adodc7 = new Navigateur("Adodc7", "Tranche n° :");
    tranches = new Fiche(base, "Tranche", this, Adodc7);
    DataCombo6 = Liste("DataCombo6", 56);
    DataCombo6->setEditable(true);
    DataCombo6->setValidator(new QIntValidator(1, 32767, DataCombo6));
    QLineEdit *Text12 = Champ("Text12"), *Text35 = Champ_Arabe("Text35"), *Text13 = Champ("Text13", 90), *Text14 = Champ("Text14", 90);
    contenu->addWidget(Adodc7);
    Cadres::Formulaire fiche(contenu);
    fiche.Ajouter("Tranche :", DataCombo6, { Text12 });
    fiche.Ajouter("Tranche_Ar :", Text35);
    fiche.Ajouter("Début:", Text13);
    fiche.Ajouter("fin:", Text14);
    tranches->Lier(DataCombo6, "Ident");
    tranches->Lier(Text12, "Tranche");
    tranches->Lier(Text35, "Tranche_Ar");
    tranches->Lier(Text13, "Debut", 10);
    tranches->Lier(Text14, "Fin", 10);

    auto *plus = Cadres::Bouton("CmdAdd7", "Ajouter", "ajouter"), *moins = Cadres::Bouton("CmdDelete7", "Supprimer", "supprimer");
    auto* Command4 = Cadres::Bouton("Command4", "Création /Semaine", "semaine-actuelle");
    // A semester is known by its number: a new one takes the next and is stored at once.
    Relier(plus, &KiFlaXP::clicked, this, [this] {
        int numero = 0;
        for (const QString& ident : tranches->Table().Textes("Ident"))
            numero = std::max(numero, ident.toInt());
        tranches->Ajouter();
        tranches->Poser("Ident", QString::number(numero + 1));
        tranches->Ecrire();
    });
    Relier(moins, &KiFlaXP::clicked, this, [this] { tranches->Supprimer(); });
    connect(Command4, &KiFlaXP::clicked, this, &ListesReference::Semaines_Demandees);
    contenu->addWidget(Cadres::Rangee({ plus, moins }));
    contenu->addWidget(Cadres::Rangee({ Command4 }));
    return cadre;
}

QWidget* ListesReference::Categories()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Categories", "Catégories de Classes: ");
    QVBoxLayout* contenu = Cadres::Contenu(cadre);
    auto* Adodc5 = new Navigateur("Adodc5", "Catégorie n° :");
    categories = new Fiche(base, "CatClasse", this, Adodc5);
    DataCombo3 = Liste("DataCombo3");
    DataCombo4 = Liste("DataCombo4");
    Combo1 = Liste("Combo1", 60);
    Combo1->addItems({ "1", "2", "3", "4", "5" });
    QLineEdit *Text6 = Champ("Text6"), *Text28 = Champ_Arabe("Text28");
    contenu->addWidget(Adodc5);
    Cadres::Formulaire categorie(contenu);
    categorie.Ajouter("Département:", DataCombo3);
    categorie.Ajouter("Chaire:", DataCombo4);
    categorie.Ajouter("Année:", Combo1);
    categorie.Ajouter("Nom:", Text6);
    categorie.Ajouter("Nom_Arabe :", Text28);
    categories->Lier(DataCombo3, "Département");
    categories->Lier(DataCombo4, "Chaire");
    categories->Lier(Combo1, "Année");
    categories->Lier(Text6, "Nom", 20);
    categories->Lier(Text28, "Nom_Ar");
    auto* CmdModif = Cadres::Bouton("CmdModif", "Modifer", "modifier");
    Relier(CmdModif, &KiFlaXP::clicked, this, [this] {
        for (QComboBox* liste : { DataCombo3, DataCombo4, Combo1 })
            liste->setEnabled(true);
    });
    contenu->addWidget(Boutons(categories, "CmdAdd3", "CmdDelete3", CmdModif));
    contenu->addWidget(Cadres::Filet());

    contenu->addWidget(Apparence::Titre("Frame_Classes", "Classes:"));
    auto* Adodc6 = new Navigateur("Adodc6", "Classe n° :");
    classes = new Fiche(base, "Classe", this, Adodc6);
    DataCombo2 = Liste("DataCombo2");
    QLineEdit *Text17 = Champ("Text17"), *Text18 = Champ("Text18"), *Text19 = Champ("Text19", 60), *Text5 = Champ("Text5"),
              *Text23 = Champ_Arabe("Text23");
    Text20 = Champ("Text20", 60);
    auto *Command1 = Cadres::Bouton("Command1", "+>"), *Command2 = Cadres::Bouton("Command2", "++>");
    Command1->setToolTip("Incrementer");
    Command2->setToolTip("Ajout automatique");
    contenu->addWidget(Adodc6);
    Cadres::Formulaire classe(contenu);
    classe.Ajouter("Categorie:", DataCombo2);
    classe.Ajouter("Département :", Text17);
    classe.Ajouter("Chaire:", Text18);
    classe.Ajouter("Année:", Text19);
    classe.Ajouter("Nbre Groupes:", Text20);
    classe.Ajouter("Nom:", Text5, { Command1, Command2 });
    classe.Ajouter("Nom_Arabe:", Text23);
    classes->Lier(DataCombo2, "Categorie");
    classes->Lier(Text17, "Département");
    classes->Lier(Text18, "Chaire");
    classes->Lier(Text19, "Année");
    classes->Lier(Text20, "NGroupe");
    classes->Lier(Text5, "Nom", 20);
    classes->Lier(Text23, "Nom_Ar");

    auto *CmdAdd4 = Cadres::Bouton("CmdAdd4", "Ajouter", "ajouter"), *CmdDelete4 = Cadres::Bouton("CmdDelete4", "Supprimer", "supprimer");
    Relier(CmdAdd4, &KiFlaXP::clicked, this, [this] { Ajouter_Classe(); });
    Relier(CmdDelete4, &KiFlaXP::clicked, this, [this] { classes->Supprimer(); });
    Relier(DataCombo2, &QComboBox::textActivated, this, [this](const QString& nom) { Choisir_Categorie(nom); });
    Relier(Command1, &KiFlaXP::clicked, this, [this] { Nommer_Classe(); });
    Relier(Command2, &KiFlaXP::clicked, this, [this] {
        if (DataCombo2->currentText().trimmed().isEmpty())
            return;
        // The next class of the category, without its chair.
        QHash<QString, QString> gardes;
        for (const char* colonne : { "Categorie", "Département", "Année", "NGroupe" })
            gardes[QString::fromUtf8(colonne)] = classes->Texte(QString::fromUtf8(colonne));
        Ajouter_Classe();
        for (auto garde = gardes.cbegin(); garde != gardes.cend(); ++garde)
            classes->Poser(garde.key(), garde.value());
        Nommer_Classe();
        classes->Ecrire();
    });
    contenu->addWidget(Cadres::Rangee({ CmdAdd4, CmdDelete4 }));

    for (QWidget* ferme : QList<QWidget*>{ DataCombo2, DataCombo3, DataCombo4, Combo1, Text17, Text18, Text19, Text20 })
        ferme->setEnabled(false);
    return cadre;
}

void ListesReference::Ajouter_Classe()
{
    DataCombo2->setEnabled(true);
    Text20->setEnabled(true);
    classes->Ajouter();
}

void ListesReference::Choisir_Categorie(const QString& nom)
{
    const auto categorie = Classes::Lire_Categorie(base, nom);
    if (!categorie)
        return;
    classes->Poser("Département", categorie->Departement);
    classes->Poser("Chaire", categorie->Chaire);
    classes->Poser("Année", categorie->Annee);
    if (classes->Texte("NGroupe").isEmpty())
        classes->Poser("NGroupe", "2");
    classes->Poser("Nom", nom);
}

void ListesReference::Nommer_Classe()
{
    const QString nom = Classes::Nom_Suivant(base, classes->Texte("Categorie"));
    classes->Poser("Nom", nom);
    classes->Poser("Nom_Ar", nom);
}

void ListesReference::Actualiser_Listes()
{
    Fiche::Offrir(DataCombo1, departements->Table().Textes("Ident"));
    Fiche::Offrir(DataCombo3, departements->Table().Textes("Ident"));
    Fiche::Offrir(DataCombo4, chaires->Table().Textes("Nom"));
    Fiche::Offrir(DataCombo2, categories->Table().Textes("Nom"));
    Fiche::Offrir(DataCombo6, tranches->Table().Textes("Ident"));
}

void ListesReference::Ecrire()
{
    for (Fiche* fiche : { departements, chaires, categories, classes, tranches })
        fiche->Ecrire();
}

void ListesReference::Relire_Tranches()
{
    tranches->Relire();
}
