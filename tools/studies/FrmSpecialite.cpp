#include "tools/studies/FrmSpecialite.h"

#include "common/look/Couleurs.h"
#include "common/school/Listes.h"
#include "common/school/RetouchesPlans.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Depart.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QButtonGroup>
#include <QCloseEvent>
#include <QComboBox>
#include <QGridLayout>
#include <QHBoxLayout>
#include <QLabel>
#include <QRadioButton>
#include <QScreen>
#include <QTimer>
#include <QToolButton>
#include <QVBoxLayout>

namespace Etudes
{
namespace
{
constexpr int longueur_nom = 20;
constexpr int rangees_reduites = 5, classes_par_rangee = 2;
constexpr int haut_fenetre = 109;   // pixels of the screen: just under the main bar

// Columns of the boxes
enum { Etiquette_Matiere, Case_Matiere, Icone_Matiere, Option_Matiere, Filet, Premiere_Classe };

// Lies over a box for as long as it is open.
class ListeSurCase : public QComboBox
{
public:
    explicit ListeSurCase(QWidget* parent) : QComboBox(parent) { view()->window()->installEventFilter(this); }

    // Not by hidePopup(): the desktop closes a list without it when another window is chosen.
    bool eventFilter(QObject* objet, QEvent* evenement) override
    {
        if (evenement->type() == QEvent::Hide)
            hide();
        return QComboBox::eventFilter(objet, evenement);
    }
};

// A longer text that is stored already stays whole.
void Montrer_Texte(QLineEdit* champ, const QString& texte)
{
    champ->setMaxLength(std::max(longueur_nom, int(texte.size())));
    if (champ->text() != texte)
        champ->setText(texte);
}
}

FrmSpecialite::FrmSpecialite(Contexte& contexte, const QString& enseignant, QWidget* parent)
    : QWidget(parent, Qt::Dialog), contexte(contexte)
{
    QLabel* Label5 = Cadres::Entete("Label5");
    auto* tout = new QVBoxLayout(this);
    tout->setSizeConstraint(QLayout::SetFixedSize);
    tout->addWidget(Label5);
    tout->addLayout(Construire_Choix());
    cases = Nomme<QWidget>("Cases");
    cases->setLayout(Construire_Cases());
    tout->addWidget(cases);
    tout->addLayout(Construire_Commandes());
    Construire_Listes();
    Etendre(false);
    Remplir_Enseignants(enseignant);
    if (!choix_enseignant->isEnabled())
        champs_matieres[0]->setFocus();
    Preparer(this, contexte, "FrmSpecialite");
    move(screen()->availableGeometry().center().x() - sizeHint().width() / 2, screen()->geometry().top() + haut_fenetre);
}

QLayout* FrmSpecialite::Construire_Choix()
{
    choix_enseignant = Nomme<QComboBox>("Combo1");
    choix_enseignant->setFixedWidth(200);
    choix_enseignant->setMaxVisibleItems(20);
    Relier(choix_enseignant, &QComboBox::activated, this, [this](int rang) { Choisir_Enseignant(rang); });
    champ_prenom = Cadres::Champ("Combo3", 130);
    champ_prenom->setEnabled(false);

    const TypesSeance types = TypesSeance::Lire(contexte.base).Traduits();
    auto* CbNat = Nomme<QComboBox>("CbNat");
    CbNat->setFocusPolicy(Qt::ClickFocus);   // it shows colours: Tab leads from the teacher to his first subject
    for (int type = 0; type <= types.Nombre_Lus(); ++type)
        CbNat->addItem(types[type].nom);
    Relier(CbNat, &QComboBox::activated, this, [CbNat, types](int type) {
        CbNat->setPalette({});
        if (type == 0)   // no type has no colour
            return;
        Apparence::Colorer(CbNat, QPalette::Base, types[type].couleur);
        Apparence::Colorer(CbNat, QPalette::Text, Couleurs::Lisible(Couleurs::Encre, types[type].couleur));
    });

    classes_libres = Apparence::Titre("Total", {});
    classes_libres->setMinimumWidth(28);
    auto* rangee = new QHBoxLayout;
    rangee->addWidget(Apparence::Etiquette("Label1", {}, choix_enseignant));
    rangee->addWidget(choix_enseignant);
    rangee->addWidget(champ_prenom);
    rangee->addStretch();
    rangee->addWidget(Apparence::Etiquette("Label6", {}));
    rangee->addWidget(classes_libres);
    rangee->addWidget(CbNat);
    return rangee;
}

QLayout* FrmSpecialite::Construire_Cases()
{
    choix_matiere = new QButtonGroup(this);
    Relier(choix_matiere, &QButtonGroup::idClicked, this, [this](int place) { Choisir_Matiere(place); });
    specialite_actuelle = Nomme<QLabel>("Old_Spec");
    specialite_actuelle->setTextFormat(Qt::PlainText);
    specialite_actuelle->setForegroundRole(Apparence::Role_Doux);

    auto* grille = new QGridLayout;
    grille->setContentsMargins(0, Apparence::Ecart, 0, Apparence::Ecart);
    grille->setSpacing(Apparence::Pas);
    grille->addWidget(Cadres::Rangee({Apparence::Titre("Label3", {}), specialite_actuelle}), 0, Case_Matiere, 1, 3);
    matiere_des_classes = Apparence::Titre("Matiere_Classes", {});
    matiere_des_classes->setTextFormat(Qt::PlainText);
    grille->addWidget(Cadres::Rangee({Apparence::Titre("Label4", {}), matiere_des_classes}), 0, Premiere_Classe, 1, 2 * classes_par_rangee);
    grille->setColumnMinimumWidth(Filet, Apparence::Marge);
    for (int place = 0; place < int(std::tuple_size_v<Service::Matieres>); ++place)
        Construire_Matiere(grille, place);
    for (int place = 0; place < int(std::tuple_size_v<Service::Classes>); ++place)
        Construire_Classe(grille, place);
    return grille;
}

void FrmSpecialite::Construire_Matiere(QGridLayout* grille, int place)
{
    QLineEdit* champ = champs_matieres.emplace_back(Cadres::Champ(Nom_Element("Text1", place), 200));
    QLabel* etiquette = Apparence::Etiquette(Nom_Element("Label2", place), Traduit("Matière%1:").arg(place + 1), champ);
    QToolButton* icone = Bouton_Icone(Nom_Element("Image7", place), "bas", Traduit("Choisir une matière"));
    auto* option = Nomme<QRadioButton>(Nom_Element("chkMat", place));
    option->setToolTip(Traduit("Montrer les classes de cette matière"));
    choix_matiere->addButton(option, place);
    Au_Depart(champ, [this, champ] {
        if (champ->isModified())
            Enregistrer();
    });
    Relier(icone, &QToolButton::clicked, this, [this, place] { Remplir_Matieres(place); });
    const QWidgetList parties{etiquette, champ, icone, option};
    for (int colonne = Etiquette_Matiere; QWidget * partie : parties)
        grille->addWidget(partie, place + 1, colonne++);
    if (place >= rangees_reduites)
        du_bas << parties;
}

void FrmSpecialite::Construire_Classe(QGridLayout* grille, int place)
{
    QLineEdit* champ = champs_classes.emplace_back(Cadres::Champ(Nom_Element("Text2", place), 150));
    QToolButton* icone = Bouton_Icone(Nom_Element("Image8", place), "bas", Traduit("Choisir une classe non affectée"));
    Au_Depart(champ, [this, champ] {
        if (champ->isModified())
            Enregistrer();
    });
    Relier(icone, &QToolButton::clicked, this, [this, place] { Remplir_Classes(place); });
    const int rangee = place / classes_par_rangee, colonne = Premiere_Classe + 2 * (place % classes_par_rangee);
    grille->addWidget(champ, rangee + 1, colonne);
    grille->addWidget(icone, rangee + 1, colonne + 1);
    des_classes << champ << icone;
    if (rangee >= rangees_reduites)
        du_bas << champ << icone;
}

QLayout* FrmSpecialite::Construire_Commandes()
{
    KiFlaXP* Command3 = Bouton_Relie(this, "Command3", "supprimer", [this] {
        if (!service || !Peut_Enlever(service->Affectations_Stockees()))
            return;
        service->Effacer_Affectations();
        Montrer();
        Compter_Libres();
    });
    KiFlaXP* Command2 = Bouton_Relie(this, "Command2", "annuler", [this] {
        if (!Peut_Enlever({{.Matiere = service->Matiere(), .Classes = service->classes}}))
            return;
        service->classes = {};
        if (Enregistrer())
            QApplication::beep();
    });
    des_classes << Command2;
    QToolButton *etendre = Bouton_Icone("ImageD", "taille-maximale"), *reduire = Bouton_Icone("ImupU", "taille-reduite");
    Relier(etendre, &QToolButton::clicked, this, [this] { Etendre(true); });
    Relier(reduire, &QToolButton::clicked, this, [this] { Etendre(false); });
    bouton_etendre = etendre;
    bouton_reduire = reduire;

    auto* barre = new QHBoxLayout;
    for (QWidget* bouton : QWidgetList{bouton_etendre, bouton_reduire, Command3, Command2})
        barre->addWidget(bouton);
    barre->addStretch();
    barre->addWidget(Bouton_Relie(this, "Command1", "fermer", [this] { close(); }));
    return barre;
}

bool FrmSpecialite::Peut_Enlever(const std::vector<Affectation>& affectations)
{
    QStringList lignes;
    for (const Affectation& affectation : affectations) {
        QStringList classes(affectation.Classes.begin(), affectation.Classes.end());
        classes.removeAll(QString());
        if (!classes.isEmpty())
            lignes << Traduit("%1 : %2").arg(
                noms.Montrer(affectation.Matiere, Noms::Matiere), noms.Montrer(classes, Noms::Classe).join(", "));
    }
    const QString question = Traduit("Enlever ces classes à %1 ?").arg(choix_enseignant->currentText());
    return lignes.isEmpty()
        || Messages::Demander(this, Messages::Avec_Liste(question, lignes) + (lignes.size() > 1 ? Et_Copie(contexte.base) : QString()));
}

void FrmSpecialite::Construire_Listes()
{
    liste_matieres = Nomme<ListeSurCase>("Combo2", cases);
    liste_classes = Nomme<ListeSurCase>("Combo4", cases);
    for (QComboBox* liste : {liste_matieres, liste_classes}) {
        liste->setMaxVisibleItems(20);
        liste->hide();
    }
    Relier(liste_matieres, &QComboBox::activated, this, [this] {
        service->Appliquer_Specialite(size_t(Indice_Courant), noms.Comprendre(liste_matieres->currentText(), Noms::Matiere));
        champs_matieres[size_t(Indice_Courant)]->setFocus();
        Enregistrer();
    });
    Relier(liste_classes, &QComboBox::activated, this, [this] {
        service->classes[size_t(Indice_Courant)] = noms.Comprendre(liste_classes->currentText(), Noms::Classe);
        champs_classes[size_t(Indice_Courant)]->setFocus();
        Enregistrer();
    });
}

void FrmSpecialite::Remplir_Enseignants(const QString& impose)
{
    noms.Lire(contexte);
    enseignants = Noms_De(contexte.base, "Enseignant");
    Listes::Ranger(contexte, enseignants, Noms::Enseignant);
    Remplir(choix_enseignant, noms.Montrer(enseignants, Noms::Enseignant));
    const auto nomme = std::ranges::find(enseignants, Cle_Enseignant(impose), Cle_Enseignant);
    choix_enseignant->setEnabled(nomme == enseignants.end());
    if (nomme == enseignants.end() && !impose.trimmed().isEmpty())
        QTimer::singleShot(0, this, [this, impose] { Messages::Avertir(this, Traduit("L'enseignant « %1 » n'existe pas.").arg(impose)); });
    if (enseignants.isEmpty())
        return Montrer();
    Choisir_Enseignant(nomme == enseignants.end() ? 0 : int(nomme - enseignants.begin()));
}

void FrmSpecialite::Etendre(bool etendue)
{
    for (QWidget* partie : du_bas)
        partie->setVisible(etendue);
    bouton_etendre->setVisible(!etendue);
    bouton_reduire->setVisible(etendue);
}

void FrmSpecialite::changeEvent(QEvent* evenement)
{
    if (evenement->type() == QEvent::ActivationChange && isActiveWindow())
        move(x(), screen()->geometry().top() + haut_fenetre);
    QWidget::changeEvent(evenement);
}

// A refused name keeps the user once: its box has the old text again. A file that takes nothing must not keep him in the window.
void FrmSpecialite::closeEvent(QCloseEvent* evenement)
{
    if (service && !Messages::Proteger(this, [this] { Prendre_Saisies(); })) {
        Montrer();
        return evenement->ignore();
    }
    evenement->setAccepted(Enregistrer() || Messages::Confirmer(this, Traduit("Fermer sans enregistrer ?"), true));
}

void FrmSpecialite::Choisir_Enseignant(int rang)
{
    const QString& nom = enseignants[rang];
    choix_enseignant->setCurrentIndex(enseignant_montre);
    if (!Enregistrer())
        return;
    Service lu(contexte.base, nom);
    lu.Charger_Affectations(lu.matieres[0]);
    const Lignes prenom = contexte.base.Lire("SELECT `Prénom`, `Prénom_Ar` FROM `Enseignant` WHERE `Nom`=?", {nom});
    service.emplace(std::move(lu));
    enseignant_montre = rang;
    matiere_montree = 0;
    choix_enseignant->setCurrentIndex(rang);
    const bool arabe = contexte.textes.Mode_Arabe() && !prenom.Vide() && !prenom[0].Texte(1).isEmpty();
    champ_prenom->setText(prenom.Vide() ? QString() : prenom[0].Texte(arabe ? 1 : 0));
    specialite_actuelle->clear();
    Montrer();
    Compter_Libres();
}

void FrmSpecialite::Choisir_Matiere(int place)
{
    if (!Enregistrer())
        return;
    service->Charger_Affectations(service->matieres[size_t(place)]);
    matiere_montree = place;
    Montrer();
    Compter_Libres();
}

// A typed subject that the list lacks stays among the choices.
void FrmSpecialite::Remplir_Matieres(int place)
{
    Choisir_Matiere(place);
    if (matiere_montree != place)
        return;
    const QString& actuelle = service->matieres[size_t(place)];
    QStringList matieres = QStringList{QString()} + Noms_De(contexte.base, "Matière");
    if (!matieres.contains(actuelle))
        matieres << actuelle;
    Listes::Ranger(contexte, matieres, Noms::Matiere);
    Remplir(liste_matieres, noms.Montrer(matieres, Noms::Matiere), noms.Montrer(actuelle, Noms::Matiere));
    specialite_actuelle->setText(noms.Montrer(actuelle, Noms::Matiere));
    Indice_Courant = place;
    Ouvrir_Liste(liste_matieres, champs_matieres[size_t(place)]);
}

// The box's own class comes last, so that it can be kept although it is assigned.
void FrmSpecialite::Remplir_Classes(int place)
{
    if (!Enregistrer())
        return;
    const QString& actuelle = service->classes[size_t(place)];
    QStringList classes = service->Remplir_Classes_Non_Affectees();
    Listes::Ranger(contexte, classes, Noms::Classe);
    if (!actuelle.isEmpty())
        classes << actuelle;
    Remplir(liste_classes, QStringList{QString()} + noms.Montrer(classes, Noms::Classe), noms.Montrer(actuelle, Noms::Classe));
    Indice_Courant = place;
    Ouvrir_Liste(liste_classes, champs_classes[size_t(place)]);
}

void FrmSpecialite::Ouvrir_Liste(QComboBox* liste, QLineEdit* sur)
{
    setTabOrder(sur, liste);   // Escape gives the keyboard back to the arrow beside the box
    liste->setGeometry(sur->geometry());
    liste->show();
    liste->raise();
    liste->setFocus();
    liste->showPopup();
}

void FrmSpecialite::Prendre_Saisies()
{
    QStringList refuses, autres;   // the list offers free classes only, but two teachers may share one
    const auto prendre = [&](const std::vector<QLineEdit*>& champs, auto& valeurs, Noms::Genre genre) {
        const Domaine domaine(contexte.base, "Affectations", genre == Noms::Classe ? "Aff1" : "Matière");
        for (size_t place = 0; place < champs.size(); ++place)
            if (champs[place]->isModified()) {
                champs[place]->setModified(false);
                const NomTape tape = Completer_Nom(contexte, champs[place]->text(), domaine, genre);
                if (tape.refus.isEmpty()) {
                    valeurs[place] = tape.nom;
                    if (genre == Noms::Classe && !tape.nom.isEmpty())
                        autres << service->Autres_Enseignants(tape.nom);
                } else
                    refuses << Traduit("« %1 » : %2").arg(tape.nom, tape.refus);
            }
    };
    prendre(champs_matieres, service->matieres, Noms::Matiere);
    prendre(champs_classes, service->classes, Noms::Classe);
    if (!autres.isEmpty())
        Afficher_Message(Traduit("Cette classe reste aussi à : %1").arg(noms.Montrer(autres, Noms::Enseignant).join(", ")));
    if (!refuses.isEmpty())
        throw Erreur(refuses.join('\n'));
}

// When the selected slot has got another subject, the boxes show the classes of that one.
bool FrmSpecialite::Enregistrer()
{
    if (!service)
        return true;
    const bool ecrit = Messages::Proteger(this, [this] {
        Prendre_Saisies();
        service->Enregistrer();
        if (const QString choisie = service->matieres[size_t(matiere_montree)].trimmed(); choisie != service->Matiere())
            service->Charger_Affectations(choisie);
        Compter_Libres();
    });
    Montrer();
    return ecrit;
}

void FrmSpecialite::Compter_Libres()
{
    const bool choisie = service && !service->Matiere().isEmpty();
    classes_libres->setText(choisie ? QString::number(service->Remplir_Classes_Non_Affectees().size()) : QString());
}

void FrmSpecialite::Montrer()
{
    cases->setEnabled(service.has_value());
    matiere_des_classes->setText(service ? noms.Montrer(service->Matiere(), Noms::Matiere) : QString());
    for (QWidget* partie : des_classes)
        partie->setEnabled(service && !service->Matiere().isEmpty());
    choix_matiere->button(matiere_montree)->setChecked(true);
    if (!service)
        return;
    for (size_t place = 0; place < champs_matieres.size(); ++place) {
        Montrer_Texte(champs_matieres[place], noms.Montrer(service->matieres[place], Noms::Matiere));
        QFont police = champs_matieres[place]->font();
        police.setItalic(service->Empruntee(place));
        champs_matieres[place]->setFont(police);
        champs_matieres[place]->setToolTip(
            service->Empruntee(place) ? Traduit("Vient de la fiche de l'enseignant ou de ses affectations") : QString());
    }
    for (size_t place = 0; place < champs_classes.size(); ++place)
        Montrer_Texte(champs_classes[place], noms.Montrer(service->classes[place], Noms::Classe));
}
}
