// Frm_SN: its controls, and the colours of its grid.

#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "controls/output/CaseFichier.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "tools/grades/Frm_SN.h"
#include "tools/grades/Parties.h"

#include <QCheckBox>
#include <QColorDialog>
#include <QComboBox>
#include <QHBoxLayout>
#include <QHeaderView>
#include <QMouseEvent>
#include <QRadioButton>
#include <QToolButton>

namespace Notes
{
namespace
{
constexpr QRgb Fond_Modifie = 0xffFFE3A8;   // of a cell that is not stored yet

// A title that answers a click.
class TitreActif : public QLabel
{
public:
    explicit TitreActif(std::function<void()> acte) : acte(std::move(acte))
    {
        setObjectName("Titre");
        setForegroundRole(Apparence::Role_Marine);
        setFont(Apparence::Police(18, QFont::Bold));
        setCursor(Qt::PointingHandCursor);
    }

protected:
    void mousePressEvent(QMouseEvent*) override { Messages::Proteger(window(), acte); }

private:
    std::function<void()> acte;
};

// A typed mark as the grid shows it. An empty text clears the cell.
std::optional<QString> Accepter_Note(int, const QString& texte)
{
    const QString tapee = Nombres::Tape('0' + texte.trimmed()).mid(1);   // a mark may begin with its comma
    const Note note = Lire_Note(tapee);
    return note || tapee.isEmpty() ? std::optional(Texte_Note(note)) : std::nullopt;
}

}

void Frm_SN::Construire()
{
    QHBoxLayout* haut = Ligne_Etablissement(contexte, new TitreActif([this] { Annuler(); }));
    KiFlaXP* bulletins = Bouton_Relie(this, "Command3", "rapports", [this] { Ouvrir_Bulletin(); });
    haut->addWidget(bulletins);

    choix = new ChoixClasse(contexte, [this] { Charger_Matieres(); });
    choix_matiere = choix->Ajouter("Cb_Matiere", Traduit("Matière"), 4);
    choix_enseignant = choix->Ajouter("Cb_Enseignant1", Traduit("Enseignant"), 4);
    choix_enseignant->setEnabled(false);
    Relier(choix_matiere, &QComboBox::activated, this, [this] { Commencer(); });   // also the one that is shown already

    Construire_Grille();
    auto* table = new QVBoxLayout;
    table->setSpacing(0);
    table->addWidget(bande_des_poids = new Bande(grille));
    table->addWidget(grille);
    QGroupBox* FHoraire = Cadres::Groupe("FHoraire", {});
    Cadres::Contenu(FHoraire)->addLayout(Construire_Ponderation());
    Cadres::Contenu(FHoraire)->addLayout(table, 1);

    auto* tout = new QVBoxLayout(this);
    tout->setContentsMargins(Apparence::Ecart, Apparence::Marge, Apparence::Ecart, Apparence::Marge);   // it fits 1024 pixels
    tout->addLayout(haut);
    tout->addWidget(choix);
    tout->addWidget(FHoraire, 1);
    tout->addLayout(Construire_Commandes());
    // By Tab, a list is chosen, typed and stored. The arrows come last: Enter would change all averages there.
    setTabOrder(choix_matiere, grille);
    setTabOrder(grille, valider);
    setTabOrder(valider, annuler);
    setTabOrder(bulletins, ponderation_precedente);
    setTabOrder(ponderation_precedente, ponderation_suivante);
    choix->setFocus();
    for (auto* bouton : findChildren<QAbstractButton*>())
        Relier_Au_Clavier(bouton);
    choix->apres = [this](QWidget* liste) { Aller_Aux_Notes(liste); };
}

// Whatever is pressed ends the open cell in one way, and the next key goes on as if nothing had been. An arrow or a box keeps its key.
void Frm_SN::Relier_Au_Clavier(QAbstractButton* bouton)
{
    bouton->setFocusPolicy(Qt::TabFocus);
    connect(bouton, &QAbstractButton::pressed, grille, &Tableau::Suspendre);
    connect(bouton, &QAbstractButton::clicked, grille, [this, bouton] {
        if (!bouton->hasFocus() || qobject_cast<QPushButton*>(bouton))
            grille->setFocus();
    });
}

void Frm_SN::Construire_Grille()
{
    std::vector<Tableau::Colonne> colonnes;
    for (int c = 0; const QString& titre : Fiche::Titres()) {
        Tableau::Colonne colonne{.titre = titre, .largeur = 64, .alignement = Qt::AlignCenter};
        if (Fiche::Est_Epreuve(c++)) {
            colonne.saisie = Tableau::Libre;
            colonne.accepter = Accepter_Note;
            colonne.enchaine = true;
        }
        colonnes.push_back(colonne);
    }
    for (const size_t lue : {Fiche::Numero, Fiche::Code, Fiche::Nom, Fiche::Moy, Fiche::Classement})
        colonnes[lue].saisie = Tableau::Libre;   // closed below: who types there is told
    colonnes[Fiche::Numero].largeur = 48;
    for (const size_t texte : {Fiche::Nom, Fiche::Appreciation}) {
        colonnes[texte].largeur = Tableau::Reste;
        colonnes[texte].alignement = Qt::AlignLeading;
    }
    colonnes[Fiche::Appreciation].saisie = Tableau::Liste;
    colonnes[Fiche::Appreciation].choix = [this](int) {
        QStringList montrees{QString()};   // takes an appreciation back
        std::ranges::transform(appreciations, std::back_inserter(montrees), Texte_Appreciation);
        return montrees;
    };

    grille = new Tableau("Grid1", colonnes);
    grille->Permettre([this](int ligne, int colonne) { return Pourquoi_Fermee(ligne, colonne).isEmpty(); });
    grille->Teinter([this](int ligne, int colonne) {
        if (refusees.contains({fiche.Eleves()[size_t(ligne)].etudiant.code, colonne}))
            return Tableau::Teinte{.fond = QColor(Couleurs::Refus_Pale)};
        return Tableau::Teinte{.fond = fiche.Modifiee(ligne, colonne) ? QColor(Fond_Modifie) : aspect.Fond(ligne)};
    });
    Relier(grille, &Tableau::Saisie_Changee, this, [this] {
        quittee = nullptr;
        if (grille->En_Saisie())   // who opens a cell again sees what stands there
            refusees.erase({fiche.Eleves()[size_t(grille->Ligne_Courante())].etudiant.code, grille->Colonne_Courante()});
        Montrer_Etat();
    });
    Relier(grille, &Tableau::Modifiee, this, [this](int ligne, int colonne) { Saisir(ligne, colonne); });
    Relier(grille, &Tableau::Refusee, this, [this](int ligne, int colonne, const QString& texte) { Refuser(ligne, colonne, texte); });
    Relier(grille, &Tableau::Fermee, this, [this](int ligne, int colonne) { Afficher_Message(Pourquoi_Fermee(ligne, colonne)); });
    Relier(grille->horizontalHeader(), &QHeaderView::sectionClicked, this, [this](int colonne) {
        if (Fiche::Est_Epreuve(colonne))
            grille->Choisir(0, colonne);   // the list begins with the first student, also in a grid that was scrolled
        grille->setFocus();
        cliquee = -1;
        Verifier_Les_Choix();
    });
    Relier(grille, &Tableau::Cliquee, this, [this](int ligne, int) {
        cliquee = ligne;
        Verifier_Les_Choix();
    });
}

QLayout* Frm_SN::Construire_Ponderation()
{
    coefficient_general = Apparence::Titre("CoefG", {});
    ponderation = Apparence::Titre("Labc", {});
    ponderation->setAlignment(Qt::AlignCenter);
    ponderation->setFixedWidth(24);
    etat = Nomme<QLabel>("Lab_Etat");
    Apparence::Colorer(etat, QPalette::WindowText, Couleurs::Fond_Orange);
    ponderation_precedente = Bouton_Icone("ImgG", "gauche");
    ponderation_suivante = Bouton_Icone("ImgD", "droite");
    Relier(ponderation_precedente, &QAbstractButton::clicked, this, [this] { Changer_Coefficient(-1); });
    Relier(ponderation_suivante, &QAbstractButton::clicked, this, [this] { Changer_Coefficient(1); });
    Relier(etat, &QLabel::linkActivated, this,
        [this](const QString& numero) { Changer_Coefficient(numero.toInt() - fiche.Poids_Courant().numero); });

    auto* ligne = new QHBoxLayout;
    ligne->setSpacing(Apparence::Pas);
    ligne->addWidget(etat);
    ligne->addStretch();
    ligne->addWidget(Apparence::Etiquette("Lbl_CoefG", {}));
    ligne->addWidget(coefficient_general);
    ligne->addSpacing(Apparence::Marge);
    ligne->addWidget(Apparence::Etiquette("Lbl_Labc", {}));
    ligne->addWidget(ponderation_precedente);
    ligne->addWidget(ponderation);
    ligne->addWidget(ponderation_suivante);
    return ligne;
}

QLayout* Frm_SN::Construire_Commandes()
{
    auto* ligne = new QHBoxLayout;
    ligne->setSpacing(Apparence::Pas);
    ligne->addWidget(Case_Couleur("Picture8", &Aspect::entetes));
    ligne->addWidget(Case_Couleur("Picture11", &Aspect::separateurs));
    ligne->addWidget(Case_Couleur("Picture7", &Aspect::alternee));
    ligne->addWidget(Case_Couleur("Picture4", &Aspect::titres));
    ligne->addSpacing(Apparence::Pas);

    auto *Grilles = Nomme<QRadioButton>("Grilles"), *Lignes = Nomme<QRadioButton>("Lignes");
    auto* LignesV = Nomme<QCheckBox>("LignesV");
    Grilles->setChecked(aspect.Fond_Alterne);
    LignesV->setChecked(aspect.Lignes_Verticales);
    Relier(Grilles, &QRadioButton::toggled, this, [this](bool alterne) {
        aspect.Fond_Alterne = alterne;
        Colorer_Grille();
    });
    connect(LignesV, &QCheckBox::toggled, this, [this](bool verticales) { aspect.Lignes_Verticales = verticales; });
    ligne->addWidget(Grilles);
    ligne->addWidget(Lignes);
    ligne->addWidget(LignesV);
    ligne->addStretch();

    const auto bouton = [this, ligne](const QString& nom, const QString& icone, const std::function<void()>& acte) {
        KiFlaXP* commande = Bouton_Relie(this, nom, icone, acte);
        ligne->addWidget(commande);
        return commande;
    };
    reclasser = bouton("Command1", "statistiques", [this] { Reclasser(); });
    imprimer = bouton("Command2", "imprimer", [this] { Imprimer(); });
    ligne->addWidget(en_fichier = new CaseFichier(contexte.reglages, Notes_Fichier));
    exporter = bouton("Command4", "exporter", [this] { Exporter(); });
    valider = bouton("CmdVal", "valider", [this] { Enregistrer_Notes(); });
    annuler = bouton("CmdAn", "annuler", [this] { Annuler(); });
    valider->Confirmer();
    return ligne;
}

QAbstractButton* Frm_SN::Case_Couleur(const QString& nom, QColor Aspect::*couleur)
{
    auto* bouton = Nomme<QToolButton>(nom);
    bouton->setIcon(Carre_De_Couleur(aspect.*couleur));
    Relier(bouton, &QToolButton::clicked, this, [this, bouton, couleur] {
        const QColor choisie = QColorDialog::getColor(aspect.*couleur, this);
        if (!choisie.isValid())
            return;
        aspect.*couleur = choisie;
        bouton->setIcon(Carre_De_Couleur(choisie));
        if (couleur == &Aspect::entetes)
            grille->Colorer_Titres(choisie);
        Colorer_Grille();
    });
    return bouton;
}

void Frm_SN::Colorer_Grille()
{
    grille->Redessiner();
    if (bulletin)
        bulletin->update();
}
}
