#include "timetable/parameters/ListesReference.h"

#include "controls/forms/Navigateur.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "controls/forms/Controles.h"

#include <QComboBox>
#include <QHBoxLayout>
#include <QIntValidator>
#include <QLabel>

using Cadres::Champ;
using Cadres::Champ_Arabe;

namespace
{
QComboBox* Liste(const QString& nom, int largeur = 0)
{
    auto* liste = Nomme<QComboBox>(nom);
    if (largeur > 0) {
        liste->setFixedWidth(largeur);
    } else {
        liste->setMinimumWidth(60);
        liste->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);   // as wide as its column, whatever its entries
    }
    return liste;
}
}

ListesReference::ListesReference(Contexte& contexte) : base(contexte.base)
{
    auto* gauche = new QVBoxLayout;
    gauche->setSpacing(Apparence::Ecart);
    gauche->addWidget(Departements());
    gauche->addWidget(Tranches());
    gauche->addStretch();
    auto* droite = new QVBoxLayout;
    droite->addWidget(Categories());
    droite->addStretch();
    auto* colonnes = Sans_Marges<QHBoxLayout>(this, Cadres::ecart_colonnes);
    colonnes->addLayout(gauche, 236);
    colonnes->addLayout(droite, 256);

    departements->Entrainer({classes, categories, chaires});
    chaires->Entrainer({classes, categories});
    categories->Entrainer({classes});
    for (Fiche* fiche : {departements, chaires, categories})   // a name is offered as soon as it is typed
        connect(fiche, &Fiche::Tapee, this, &ListesReference::Actualiser_Listes);
    for (Fiche* fiche : {departements, chaires, categories, tranches})
        connect(fiche, &Fiche::Changee, this, &ListesReference::Actualiser_Listes);
    Actualiser_Listes();
}

// "Ajouter", "Supprimer" and what else the list has.
QWidget* ListesReference::Boutons(
    Fiche* fiche, const QString& ajouter, const QString& supprimer, const std::function<void()>& ajout, KiFlaXP* autre)
{
    auto *plus = Cadres::Bouton(ajouter, "Ajouter", "ajouter"), *moins = Cadres::Bouton(supprimer, "Supprimer", "supprimer");
    Relier(plus, &KiFlaXP::clicked, this, [fiche, ajout] {
        ajout ? ajout() : fiche->Ajouter();
        fiche->Commencer();   // blanks typed on the buttons would press them: "Supprimer" is the next one
    });
    Relier(moins, &KiFlaXP::clicked, this, [this, fiche] { Supprimer(fiche); });
    return Cadres::Rangee(autre ? QList<QWidget*>{plus, moins, autre} : QList<QWidget*>{plus, moins});
}

QWidget* ListesReference::Departements()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Departements", "Départements : ");
    QVBoxLayout* contenu = Cadres::Contenu(cadre);

    auto* navigateur_departements = new Navigateur("Adodc3", "Département n° :");
    departements = new Fiche(base, "Département", this, navigateur_departements);
    contenu->addWidget(navigateur_departements);
    Cadres::Formulaire departement(contenu, departements);
    departement.Ajouter("Ident :", Champ("Text2", 70, 6), "Ident");
    departement.Ajouter("Nom :", Champ("Text3"), "Nom");
    departement.Ajouter("En arabe :", Champ_Arabe("Text22"), "Nom_Ar");
    contenu->addWidget(Boutons(departements, "cmdAdd", "cmdDelete"));
    contenu->addWidget(Cadres::Filet());

    contenu->addWidget(Apparence::Titre("Frame_Chaires", "Chaires :"));
    auto* navigateur_chaires = new Navigateur("Adodc4", "Chaire n° :");
    chaires = new Fiche(base, "Chaire", this, navigateur_chaires);
    contenu->addWidget(navigateur_chaires);
    Cadres::Formulaire chaire(contenu, chaires);
    chaire.Ajouter("Département :", departement_chaire = Liste("DataCombo1"), "Département");
    chaire.Ajouter("Nom:", Champ("Text4"), "Nom");
    contenu->addWidget(Boutons(chaires, "CmdAdd2", "CmdDelete2"));
    return cadre;
}

QWidget* ListesReference::Tranches()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Tranches", "Tranches");
    QVBoxLayout* contenu = Cadres::Contenu(cadre);
    auto* navigateur_tranches = new Navigateur("Adodc7", "Tranche n° :");
    tranches = new Fiche(base, "Tranche", this, navigateur_tranches);
    numero_tranche = Liste("DataCombo6", 56);
    numero_tranche->setEditable(true);
    numero_tranche->setValidator(new QIntValidator(1, 32767, numero_tranche));
    QLineEdit* nom_tranche = Champ("Text12");
    contenu->addWidget(navigateur_tranches);
    Cadres::Formulaire tranche(contenu, tranches);
    tranche.Ajouter("Tranche :", numero_tranche, "Ident", {nom_tranche});
    tranche.Ajouter("En arabe :", Champ_Arabe("Text35"), "Tranche_Ar");
    tranche.Ajouter("Début:", Champ("Text13", 90), "Debut");
    tranche.Ajouter("fin:", Champ("Text14", 90), "Fin");
    tranche.Ajouter("Partie du n° :", Champ("Text45", 56, 5), "Semestre");
    tranches->Lier(nom_tranche, "Tranche");

    // A semester is known by its number. A new one takes the first that is free: one deleted by mistake comes back with its sessions.
    contenu->addWidget(Boutons(tranches, "CmdAdd7", "CmdDelete7", [this] {
        tranches->Ajouter();
        const QStringList pris = tranches->Table().Textes("Ident") + tranches->Table().Textes("Semestre");
        int numero = 1;
        while (pris.contains(QString::number(numero)))
            ++numero;
        tranches->Poser("Ident", QString::number(numero));
        tranches->Poser("Tranche", QStringLiteral("Semestre %1").arg(numero));
        tranches->Poser("Tranche_Ar", QStringLiteral("السداسي %1").arg(numero));
    }));
    auto* creer_semaines = Cadres::Bouton("Command4", "Création /Semaine", "semaine-actuelle");
    connect(creer_semaines, &KiFlaXP::clicked, this, &ListesReference::Semaines_Demandees);
    contenu->addWidget(Cadres::Rangee({creer_semaines}));
    return cadre;
}

QWidget* ListesReference::Categories()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Categories", "Catégories de Classes: ");
    QVBoxLayout* contenu = Cadres::Contenu(cadre);
    auto* navigateur_categories = new Navigateur("Adodc5", "Catégorie n° :");
    categories = new Fiche(base, "CatClasse", this, navigateur_categories);
    annee_categorie = Liste("Combo1", 60);
    annee_categorie->addItems({"1", "2", "3", "4", "5"});
    contenu->addWidget(navigateur_categories);
    Cadres::Formulaire categorie(contenu, categories);
    categorie.Ajouter("Département:", departement_categorie = Liste("DataCombo3"), "Département");
    categorie.Ajouter("Chaire:", chaire_categorie = Liste("DataCombo4"), "Chaire");
    categorie.Ajouter("Année:", annee_categorie, "Année");
    categorie.Ajouter("Nom:", Champ("Text6"), "Nom");
    categorie.Ajouter("En arabe :", Champ_Arabe("Text28"), "Nom_Ar");
    const auto ouvrir = [this](bool oui) {
        for (QComboBox* liste : {departement_categorie, chaire_categorie, annee_categorie})
            liste->setEnabled(oui);
    };
    ouvrir(false);
    auto* modifier = Cadres::Bouton("CmdModif", "Modifier", "modifier");
    connect(modifier, &KiFlaXP::clicked, this, [ouvrir] { ouvrir(true); });
    contenu->addWidget(Boutons(
        categories, "CmdAdd3", "CmdDelete3",
        [this, ouvrir] {
            categories->Ajouter();
            ouvrir(true);
        },
        modifier));
    contenu->addWidget(Cadres::Filet());
    contenu->addWidget(Apparence::Titre("Frame_Classes", "Classes:"));
    Ajouter_Classes(contenu);
    return cadre;
}

void ListesReference::Ajouter_Classes(QVBoxLayout* contenu)
{
    auto* navigateur_classes = new Navigateur("Adodc6", "Classe n° :");
    classes = new Fiche(base, "Classe", this, navigateur_classes);
    categorie_classe = Liste("DataCombo2");
    QLineEdit *champ_departement = Champ("Text17"), *champ_chaire = Champ("Text18"), *champ_annee = Champ("Text19", 60),
              *champ_groupes = Champ("Text20", 60);
    auto *nommer = Cadres::Bouton("Command1", "+>"), *ajouter_suivante = Cadres::Bouton("Command2", "++>");
    nommer->setToolTip("Incrémenter");
    ajouter_suivante->setToolTip("Ajout automatique");
    contenu->addWidget(navigateur_classes);
    Cadres::Formulaire classe(contenu, classes);
    classe.Ajouter("Catégorie:", categorie_classe, "Categorie");
    classe.Ajouter("Département :", champ_departement, "Département");
    classe.Ajouter("Chaire:", champ_chaire, "Chaire");
    classe.Ajouter("Année:", champ_annee, "Année");
    classe.Ajouter("Nbre Groupes:", champ_groupes, "NGroupe");
    classe.Ajouter("Nom:", nom_classe = Champ("Text5", 0, 20), "Nom", {nommer, ajouter_suivante});
    QLineEdit* nom_arabe = Champ_Arabe("Text23");
    classe.Ajouter("En arabe :", nom_arabe, "Nom_Ar");
    // Tab leads from one name to the other: a blank that is typed would press the buttons, which write another name.
    for (const auto& [avant, apres] :
        {std::pair<QWidget*, QWidget*>(nom_classe, nom_arabe), {nom_arabe, nommer}, {nommer, ajouter_suivante}})
        setTabOrder(avant, apres);
    contenu->addWidget(Boutons(classes, "CmdAdd4", "CmdDelete4"));
    for (QWidget* ferme : {champ_departement, champ_chaire, champ_annee})   // the category tells them
        ferme->setEnabled(false);
    // A stored class keeps its name: its sessions and students stand under it.
    const auto nommable = [this, nommer] { nommer->setEnabled(!classes->Table().Stockee()); };
    connect(classes, &Fiche::Changee, this, nommable);
    connect(classes, &Fiche::Tapee, this, nommable);
    nommable();

    Relier(categorie_classe, &QComboBox::textActivated, this, [this](const QString& nom) { Choisir_Categorie(nom); });
    Relier(nommer, &KiFlaXP::clicked, this, [this] { Nommer_Classe(); });
    Relier(ajouter_suivante, &KiFlaXP::clicked, this, [this] { Ajouter_Classe_Suivante(); });
}

// The next class of the category, without its chair.
void ListesReference::Ajouter_Classe_Suivante()
{
    if (classes->Texte("Categorie").trimmed().isEmpty())
        return;
    std::vector<std::pair<QString, QString>> gardes;
    for (const char* colonne : {"Categorie", "Département", "Année", "NGroupe"})
        gardes.emplace_back(colonne, classes->Texte(colonne));
    classes->Ajouter();
    for (const auto& [colonne, texte] : gardes)
        classes->Poser(colonne, texte);
    Nommer_Classe();
    classes->Ecrire();
}

// One that was only begun is given up unasked.
void ListesReference::Supprimer(Fiche* fiche)
{
    const TableLiee& table = fiche->Table();
    if (!table.Stockee() || Confirmer_Suppression(this, table.Nom_Courant(), table.Suites()))
        fiche->Supprimer();
}

void ListesReference::Choisir_Categorie(const QString& nom)
{
    if (nom.isEmpty())   // one that has just been added has no name yet
        return;
    // What another station has changed counts, and what is being typed here.
    const bool en_cours = categories->Table().En_Saisie() && categories->Texte("Nom") == nom;
    const Lignes stockee = base.Lire("SELECT `Département`, `Chaire`, `Année` FROM `CatClasse` WHERE `Nom`=?", {nom});
    if (!en_cours && stockee.Vide())
        return;
    int rang = 0;
    for (const char* colonne : {"Département", "Chaire", "Année"})
        classes->Poser(colonne, en_cours ? categories->Texte(colonne) : stockee[0].Texte(rang++));
    if (classes->Texte("NGroupe").isEmpty())
        classes->Poser("NGroupe", "2");
    if (!classes->Table().Stockee() && (nom_classe->text().isEmpty() || !nom_classe->isModified()))   // a name that was typed stays
        classes->Poser("Nom", nom);
    if (en_cours && !categories->Table().Renomme())
        categories->Ecrire();   // no class is stored before its category
}

// After its category: "1GE" has "1GE01", "1GE02" … Names in use are passed over.
void ListesReference::Nommer_Classe()
{
    const QString categorie = classes->Texte("Categorie").trimmed();
    int numero = categorie.isEmpty()
        ? 0
        : base.Lire(QStringLiteral("SELECT count(*) FROM `Classe` WHERE `Categorie`=?"), {categorie})[0].Entier(0);
    QString nom;
    do
        nom = categorie + QStringLiteral("%1").arg(++numero, 2, 10, QChar('0'));
    while (!base.Lire(QStringLiteral("SELECT 1 FROM `Classe` WHERE `Nom`=?"), {nom}).Vide());
    classes->Poser("Nom", nom);
    classes->Poser("Nom_Ar", nom);
}

void ListesReference::Actualiser_Listes()
{
    Fiche::Offrir(departement_chaire, departements->Table().Textes("Ident"));
    Fiche::Offrir(departement_categorie, departements->Table().Textes("Ident"));
    Fiche::Offrir(chaire_categorie, chaires->Table().Textes("Nom"));
    Fiche::Offrir(categorie_classe, categories->Table().Textes("Nom"));
    Fiche::Offrir(numero_tranche, tranches->Table().Textes("Ident"));
}

void ListesReference::Ecrire()
{
    for (Fiche* fiche : {departements, chaires, categories, classes, tranches})
        fiche->Ecrire();
}

void ListesReference::Relire_Tranches()
{
    tranches->Relire();
}
