#include "timetable/entry/XSaisie.h"

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "timetable/attendance/FrappeNoms.h"
#include "timetable/entry/FiltreSaisie.h"
#include "timetable/entry/PagePartie.h"
#include "common/run/Numerotes.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/week/DialogueSeance.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QGuiApplication>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QPainter>
#include <QStackedWidget>
#include <QTabWidget>
#include <QToolButton>

// How the entry dialog is built: its rows from top to bottom, and its texts.

namespace
{
QLineEdit* Champ(const char* nom, int largeur, int longueur, const QString& titre)
{
    auto* champ = Nomme<QLineEdit>(nom);
    champ->setFixedWidth(largeur);
    champ->setMaxLength(longueur);
    champ->setAccessibleName(titre);
    champ->setFont(Apparence::Police(12, QFont::DemiBold));
    return champ;
}

// A figure on its own ground.
class Pastille : public QLabel
{
public:
    Pastille(const char* nom, QRgb fond, const QString& aide, const QString& texte = "000") : QLabel(texte), fond(fond)
    {
        setObjectName(nom);
        setToolTip(aide);
        setFont(Apparence::Police(12, QFont::Bold));
        setMargin(4);
        setMinimumWidth(32);
        setAlignment(Qt::AlignCenter);
        Apparence::Colorer(this, QPalette::WindowText, Qt::white);
    }

protected:
    void paintEvent(QPaintEvent* evenement) override
    {
        QPainter peintre(this);
        peintre.setRenderHint(QPainter::Antialiasing);
        peintre.setPen(Qt::NoPen);
        peintre.setBrush(QColor(fond));
        peintre.drawRoundedRect(rect(), 4, 4);
        QLabel::paintEvent(evenement);
    }

private:
    QRgb fond;
};
}

void XSaisie::Construire()
{
    liste_classes = Nomme<QListWidget>("List1");
    new FrappeNoms(liste_classes, true);
    liste_classes->setToolTip("shift Dbl Click pour sélectionner tout le Groupe");
    Relier(liste_classes, &QListWidget::itemDoubleClicked, this, [this](QListWidgetItem* classe) {
        if (QGuiApplication::keyboardModifiers() & Qt::ShiftModifier)
            Inverser_Categorie(classe->text());
    });

    onglets_semaines = Nomme<QTabWidget>("SSTab1");
    onglets_semaines->addTab(Onglet_Semaine(0), {});
    onglets_semaines->addTab(Onglet_Semaine(1), {});
    // Who opens a tab goes on typing there. A click on another place of the bar leaves the keyboard where it is.
    for (QTabWidget* onglets : {onglets_semaines, pages_groupes[0], pages_groupes[1]}) {
        connect(onglets, &QTabWidget::tabBarClicked, this, [this, onglets](int onglet) {
            if (onglet == onglets->currentIndex() || !onglets->isTabEnabled(onglet))
                return;
            onglets->setCurrentIndex(onglet);
            Commencer_Par_La_Matiere();
        });
        Relier(onglets, &QTabWidget::currentChanged, this, [this] { Verifier_Places(); });
    }
    corps = new QStackedWidget;
    corps->addWidget(onglets_semaines);
    corps->addWidget(liste_classes);

    auto* colonne = new QVBoxLayout(this);
    colonne->setContentsMargins(Apparence::Marge, Apparence::Marge, Apparence::Marge, Apparence::Marge);
    colonne->setSpacing(Apparence::Ecart);
    colonne->addLayout(Ligne_Haut());
    colonne->addWidget(corps, 1);
    colonne->addLayout(Ligne_Horaire());
    colonne->addLayout(Ligne_Places());
    colonne->addWidget(Cadres::Filet());
    colonne->addLayout(Ligne_Boutons());
    valider->Confirmer();   // only now it belongs to the dialog
    // Tab and Enter behind the last field keep the session.
    setTabOrder(findChild<KiFlaXP*>("KiflaXp2"), findChild<KiFlaXP*>("KiflaXP3"));

    clignotement.setInterval(300);
    connect(&clignotement, &QTimer::timeout, this, [this] { depassement->setVisible(!depassement->isVisible()); });
}

QLayout* XSaisie::Ligne_Haut()
{
    toutes_les_semaines = Nomme<QCheckBox>("Semaine", "Toutes les Semaines");
    Garder_Place(toutes_les_semaines);
    toutes_les_semaines->setFont(Apparence::Police(12, QFont::DemiBold));
    toutes_les_semaines->setChecked(true);
    Relier(toutes_les_semaines, &QCheckBox::toggled, this, [this](bool oui) { Choisir_Semaine(oui); });
    Relier(toutes_les_semaines, &QCheckBox::clicked, this, [this] {
        Accorder_Groupes(0);
        Refaire_Listes();
    });

    choix_classe = new ListeChoix("CbCl2");
    classe_proposee = new ListeChoix("Cb_liste_Classe");
    Relier(classe_proposee, &QComboBox::activated, this, [this] { choix_classe->Choisir_Valeur(classe_proposee->currentText()); });

    seance_commune = Nomme<QCheckBox>("Chk_Com", "Séance Commune");
    Garder_Place(seance_commune);
    Relier(seance_commune, &QCheckBox::clicked, this, [this] { Choisir_Commune(); });
    for (QCheckBox* option : {toutes_les_semaines, seance_commune})   // a click leaves the keyboard in the field that is being typed
        option->setFocusPolicy(Qt::TabFocus);

    const auto bouton = [&](const char* nom, const char* icone, const QString& aide) {
        auto* b = Bouton_Icone(nom, icone, aide);
        Garder_Place(b);
        b->setFocusPolicy(Qt::StrongFocus);
        return b;
    };
    ouvrir_classes = bouton("Cmd1", "classes", "les Séances Communes");
    fermer_classes = bouton("Cmd2", "valider", "les Séances Communes");
    Relier(ouvrir_classes, &QToolButton::clicked, this, [this] { Montrer_Liste_Classes(true); });
    Relier(fermer_classes, &QToolButton::clicked, this, [this] { Montrer_Liste_Classes(false); });
    auto* place = new QStackedWidget;   // one button at a time, in the same place
    place->addWidget(ouvrir_classes);
    place->addWidget(fermer_classes);
    place->setFixedSize(26, 26);

    nombre_communes = bouton("Label24", nullptr, "Cliquer pour sélectionner les classes de la catégorie");
    nombre_communes->setAutoRaise(true);
    Relier(nombre_communes, &QToolButton::clicked, this, [this] { Inverser_Categorie(choix_classe->currentText()); });
    nombre_listees = Nomme<QLabel>("Label23");
    nombre_listees->setForegroundRole(Apparence::Role_Doux);
    nombre_listees->setFixedWidth(nombre_listees->fontMetrics().horizontalAdvance("/ 000"));   // the button stays under the mouse
    secondes = Nomme<QLabel>("Label18");
    secondes->setForegroundRole(Apparence::Role_Doux);
    numero_seance = Nomme<QLabel>("Label25");
    numero_seance->setFont(Apparence::Police(12, QFont::Bold));

    return Cadres::Rang({toutes_les_semaines},
        {Apparence::Etiquette("Label21", "Classe", choix_classe), choix_classe, classe_proposee, seance_commune, place, nombre_communes,
            nombre_listees, Apparence::Etiquette("Label26", "N°"), numero_seance, secondes});
}

QWidget* XSaisie::Onglet_Semaine(int semaine)
{
    auto* page = new QWidget;
    auto* colonne = new QVBoxLayout(page);
    colonne->setSpacing(Apparence::Ecart);
    colonne->addLayout(Ligne_Groupes(semaine));
    colonne->addWidget(Onglets_Groupes(semaine), 1);
    Relier(pages[size_t(semaine * Seine::premier_bloc_B)]->nombre_salles, &QToolButton::clicked, this, [this] { Refaire_Listes(); });
    if (semaine == 1)
        return page;
    Relier_Premiere_Partie();
    return Avec_Filtres(page);
}

// How many groups a week has, and its type of session.
QLayout* XSaisie::Ligne_Groupes(int semaine)
{
    QComboBox*& choix = groupes[size_t(semaine)];
    choix = Nomme<QComboBox>(semaine == 0 ? "Combo1" : "Combo20");
    Relier(choix, &QComboBox::currentIndexChanged, this, [this, semaine] { Choisir_Groupes(semaine); });
    Relier(choix, &QComboBox::activated, this, [this, semaine] { Accorder_Groupes(semaine); });
    ListeChoix*& type = semaine == 0 ? type_a : type_b;
    type = new ListeChoix(semaine == 0 ? "CbNat" : "CbNat2");
    type->setFixedWidth(112);
    Relier(type, &QComboBox::activated, this, [this, type] { Choisir_Type(type); });
    QLabel*& numero = semaine == 0 ? numero_type_a : numero_type_b;
    numero = Nomme<QLabel>(semaine == 0 ? "Label4" : "Label4B");
    numero->setForegroundRole(Apparence::Role_Doux);
    numero->setFixedWidth(20);

    QLabel* titre = Apparence::Etiquette(semaine == 0 ? "Label2" : "Label2B", "Choix des Groupes", choix);
    Garder_Place(titre);
    Garder_Place(choix);
    if (semaine == 0)
        titre_groupes = titre;
    return Cadres::Rang({titre, choix}, {Apparence::Etiquette(semaine == 0 ? "Label5" : "Label5B", "Type", type), type, numero});
}

QWidget* XSaisie::Onglets_Groupes(int semaine)
{
    QTabWidget*& onglets = pages_groupes[size_t(semaine)];
    onglets = Nomme<QTabWidget>(semaine == 0 ? "SSTab2" : "SSTab3");
    for (int groupe = 0; groupe < 3; ++groupe) {
        const int bloc = 3 * semaine + groupe;
        auto* partie = pages[size_t(bloc)] = new PagePartie(bloc);
        onglets->addTab(partie, {});
        Relier(partie, &PagePartie::Enseignant_Choisi, this, [this, partie](int rang) {
            Marquer_Charge(partie->enseignants[size_t(rang)]);
            if (partie == pages[0] && rang == 0) {
                pas_duree->setEnabled(true);
                pas_debut->setEnabled(true);
            }
        });
        Relier(partie, &PagePartie::Salle_Choisie, this, [this] { Verifier_Places(); });
        Relier(partie, &PagePartie::Copie_Demandee, this, [this, bloc] { Copier_Partie(bloc > 3 ? 3 : 0, bloc); });
    }
    return onglets;
}

// Only the first group of the first week has a say in the rest of the dialog.
void XSaisie::Relier_Premiere_Partie()
{
    Relier(pages[0], &PagePartie::Matiere_Choisie, this, [this] { Passer_A_La_Matiere(); });
    Relier(pages[0], &PagePartie::Salle_Choisie, this, [this] { Choisir_Salle(); });
    Relier(pages[0]->avec_specialistes, &QCheckBox::clicked, this, [this] { Lister_Specialistes(); });
    Relier(pages[0]->choix_specialiste, &QComboBox::activated, this, [this] { Choisir_Specialiste(); });
    Relier(pages[0]->nombre_matieres, &QToolButton::clicked, this, [this] { Dissocier(); });
}

// The panels of the criteria take the place of this page while they are open.
QWidget* XSaisie::Avec_Filtres(QWidget* page)
{
    page_semaine_a = new QStackedWidget;
    page->setObjectName("Picture1");
    page_semaine_a->addWidget(page);
    for (int genre = 0; genre < 3; ++genre) {
        auto* filtre = filtres[size_t(genre)] = new FiltreSaisie(FiltreSaisie::Genre(genre), offre, contexte.reglages);
        page_semaine_a->addWidget(filtre);
        Relier(pages[0]->ouvreurs[size_t(genre)], &QToolButton::clicked, this, [this, genre] { Ouvrir_Filtre(genre); });
        Relier(filtre, &FiltreSaisie::Fini, this, [this, genre](bool change) {
            page_semaine_a->setCurrentIndex(0);
            const std::array listes{pages[0]->matiere, pages[0]->salle, pages[0]->enseignants[0]};
            listes[size_t(genre)]->setFocus();   // the name that was looked for is typed next
            valider->setDefault(true);
            if (change)   // what is already entered stays, offered or not
                Refaire_Listes();
        });
    }
    Relier(filtres[FiltreSaisie::Enseignants]->option, &QCheckBox::clicked, this, [this](bool oui) { offre.Verifications().RefEns = oui; });
    Relier(filtres[FiltreSaisie::Matieres]->option, &QCheckBox::toggled, this, [this](bool oui) { celon_dido = oui; });
    return page_semaine_a;
}

QLayout* XSaisie::Ligne_Horaire()
{
    champ_duree = Champ("Text1", 48, 3, "Durée");
    champ_duree->setReadOnly(true);
    champ_duree->setFocusPolicy(Qt::ClickFocus);
    pas_duree = new UpDown("UpDown1");
    pas_duree->setAccessibleName("Durée");
    Relier(pas_duree, &UpDown::Pas, this, [this](int pas) { Changer_Duree(pas); });

    champ_debut = Champ("Text2", 60, 8, "Heure Début:");   // "01:30 pm" is refused, not cut
    champ_debut->setFocusPolicy(Qt::ClickFocus);
    Relier(champ_debut, &QLineEdit::textEdited, this, [this] { Suivre_Debut(); });
    pas_debut = new UpDown("UpDown2");
    pas_debut->setAccessibleName("Heure Début:");
    Relier(pas_debut, &UpDown::Pas, this, [this](int pas) { Changer_Debut(-pas); });   // up is earlier
    QLabel* titre_debut = Apparence::Etiquette("Label22", "Heure Début:", pas_debut);
    titre_debut->installEventFilter(this);

    champ_minutes = Champ("TxtDur", 44, 3, "Début mixte");
    Relier(champ_minutes, &QLineEdit::textChanged, this, [this] { Changer_Minutes(); });
    type_debut = new ListeChoix("CbNatD");
    Garder_Place(type_debut);
    type_debut->setFixedWidth(76);
    Relier(type_debut, &QComboBox::activated, this, [this] { Choisir_Type(type_debut); });
    numero_type_debut = Nomme<QLabel>("LabMit");
    numero_type_debut->setFixedWidth(16);

    QHBoxLayout* ligne = Cadres::Rang(
        {Apparence::Etiquette("Label20", "Durée", pas_duree), champ_duree, pas_duree}, {titre_debut, champ_debut, pas_debut});
    ligne->addStretch();
    for (QWidget* controle : std::initializer_list<QWidget*>{Apparence::Etiquette("Label27", "Début mixte", champ_minutes), champ_minutes,
             Apparence::Etiquette("Label28", "min"), type_debut, numero_type_debut})
        ligne->addWidget(controle);
    return ligne;
}

QLayout* XSaisie::Ligne_Places()
{
    nombre_etudiants = new Pastille("Lb_Cap_Eleves", Couleurs::Fond_Rouge, "Nbr d'étudiants Réel");
    capacite_classes = new Pastille("Lb_cap_Classe", Couleurs::Fond_Orange, "Nbr d'étudiants fictif");
    places_salle = new Pastille("Lab_Cap", Couleurs::Fond_Vert, "Nbr de Places");
    depassement = new Pastille("Lab_Depassement", Couleurs::Fond_Rouge, {}, "Dépassement");
    Garder_Place(depassement);
    depassement->hide();

    return Cadres::Rang({Apparence::Etiquette("Label29", "Etudiants"), nombre_etudiants, Apparence::Etiquette("Label30", "Capacité"),
                            capacite_classes, Apparence::Etiquette("Label31", "Places"), places_salle},
        {depassement});
}

QLayout* XSaisie::Ligne_Boutons()
{
    valider = new KiFlaXP("KiflaXP1", "Valider", "valider");
    auto* annuler = new KiFlaXP("KiflaXp2", "Annuler", "annuler");
    auto* effacer = new KiFlaXP("KiflaXP3", "Effacer", "supprimer");
    Relier(valider, &KiFlaXP::clicked, this, [this] { Valider(); });
    Relier(annuler, &KiFlaXP::clicked, this, [this] { reject(); });
    Relier(effacer, &KiFlaXP::clicked, this, [this] { Effacer(); });
    toutes_les_classes = Nomme<QCheckBox>("Ch_kAll", "Tous");
    devoir_surveille = Nomme<QCheckBox>("Check1", "Ds");

    return Cadres::Rang({effacer, toutes_les_classes, devoir_surveille}, {valider, annuler});
}

void XSaisie::Charger_Textes()
{
    Strings::Traduire_Feuille(contexte, this);
    const Textes& textes = contexte.textes;
    for (QComboBox* choix : groupes)
        Remplir(
            choix, {textes.Texte(Numerote::Toute_La_Classe), textes.Texte(Numerote::Deux_Groupes), textes.Texte(Numerote::Trois_Groupes)});
    onglets_semaines->setTabText(1, textes.Texte(Numerote::Semaines_Paires));
    for (QTabWidget* onglets : pages_groupes) {
        onglets->setTabText(1, textes.Texte(Numerote::Groupe_2));
        onglets->setTabText(2, textes.Texte(Numerote::Groupe_3));
    }
    for (QToolButton* ouvreur : pages[0]->ouvreurs)
        ouvreur->setToolTip(textes.Texte(Numerote::Changer_Criteres));
    setWindowTitle(DialogueSeance::Titre(textes, demande.vue.genre));
}
