#include "timetable/entry/XSaisie.h"

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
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
    List1 = Nomme<QListWidget>("List1");
    List1->setToolTip("shift Dbl Click pour sélectionner tout le Groupe");
    Relier(List1, &QListWidget::itemDoubleClicked, this, [this](QListWidgetItem* classe) {
        if (QGuiApplication::keyboardModifiers() & Qt::ShiftModifier)
            Inverser_Categorie(classe->text());
    });

    SSTab1 = Nomme<QTabWidget>("SSTab1");
    SSTab1->addTab(Onglet_Semaine(0), {});
    SSTab1->addTab(Onglet_Semaine(1), {});
    corps = new QStackedWidget;
    corps->addWidget(SSTab1);
    corps->addWidget(List1);

    auto* colonne = new QVBoxLayout(this);
    colonne->setContentsMargins(Apparence::Marge, Apparence::Marge, Apparence::Marge, Apparence::Marge);
    colonne->setSpacing(Apparence::Ecart);
    colonne->addLayout(Ligne_Haut());
    colonne->addWidget(corps, 1);
    colonne->addLayout(Ligne_Horaire());
    colonne->addLayout(Ligne_Places());
    colonne->addWidget(Cadres::Filet());
    colonne->addLayout(Ligne_Boutons());
    KiflaXP1->Confirmer();   // only now it belongs to the dialog

    Timer1.setInterval(300);
    connect(&Timer1, &QTimer::timeout, this, [this] { Lab_Depassement->setVisible(!Lab_Depassement->isVisible()); });
}

QLayout* XSaisie::Ligne_Haut()
{
    Chk_Toutes = Nomme<QCheckBox>("Semaine", "Toutes les Semaines");
    Garder_Place(Chk_Toutes);
    Chk_Toutes->setFont(Apparence::Police(12, QFont::DemiBold));
    Chk_Toutes->setChecked(true);
    Relier(Chk_Toutes, &QCheckBox::toggled, this, [this](bool oui) { Choisir_Semaine(oui); });
    Relier(Chk_Toutes, &QCheckBox::clicked, this, [this] {
        Accorder_Groupes(0);
        Refaire_Listes();
    });

    CbCl2 = new ListeChoix("CbCl2");
    Cb_liste_Classe = new ListeChoix("Cb_liste_Classe");
    Relier(Cb_liste_Classe, &QComboBox::activated, this, [this] { CbCl2->Choisir_Valeur(Cb_liste_Classe->currentText()); });

    Chk_Com = Nomme<QCheckBox>("Chk_Com", "Séance Commune");
    Garder_Place(Chk_Com);
    Relier(Chk_Com, &QCheckBox::clicked, this, [this] { Choisir_Commune(); });

    const auto bouton = [&](const char* nom, const char* icone, const QString& aide) {
        auto* b = Bouton_Icone(nom, icone, aide);
        Garder_Place(b);
        b->setFocusPolicy(Qt::StrongFocus);
        return b;
    };
    Cmd1 = bouton("Cmd1", "classes", "les Séances Communes");
    Cmd2 = bouton("Cmd2", "valider", "les Séances Communes");
    Relier(Cmd1, &QToolButton::clicked, this, [this] { Montrer_Liste_Classes(true); });
    Relier(Cmd2, &QToolButton::clicked, this, [this] { Montrer_Liste_Classes(false); });
    auto* place = new QStackedWidget;   // one button at a time, in the same place
    place->addWidget(Cmd1);
    place->addWidget(Cmd2);
    place->setFixedSize(26, 26);

    Label24 = bouton("Label24", nullptr, "Cliquer pour sélectionner les classes de la catégorie");
    Label24->setAutoRaise(true);
    Relier(Label24, &QToolButton::clicked, this, [this] { Inverser_Categorie(CbCl2->currentText()); });
    Label23 = Nomme<QLabel>("Label23");
    Label23->setForegroundRole(Apparence::Role_Doux);
    Label18 = Nomme<QLabel>("Label18");
    Label18->setForegroundRole(Apparence::Role_Doux);
    Label25 = Nomme<QLabel>("Label25");
    Label25->setFont(Apparence::Police(12, QFont::Bold));

    return Cadres::Rang({Chk_Toutes},
        {Apparence::Etiquette("Label21", "Classe", CbCl2), CbCl2, Cb_liste_Classe, Chk_Com, place, Label24, Label23,
            Apparence::Etiquette("Label26", "N°"), Label25, Label18});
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
    ListeChoix*& type = semaine == 0 ? CbNat : CbNat2;
    type = new ListeChoix(semaine == 0 ? "CbNat" : "CbNat2");
    type->setFixedWidth(112);
    Relier(type, &QComboBox::activated, this, [this, type] { Choisir_Type(type); });
    QLabel*& numero = semaine == 0 ? Label4 : Label4B;
    numero = Nomme<QLabel>(semaine == 0 ? "Label4" : "Label4B");
    numero->setForegroundRole(Apparence::Role_Doux);
    numero->setFixedWidth(20);

    QLabel* titre_groupes = Apparence::Etiquette(semaine == 0 ? "Label2" : "Label2B", "Choix des Groupes", choix);
    Garder_Place(titre_groupes);
    Garder_Place(choix);
    if (semaine == 0)
        Label2 = titre_groupes;
    return Cadres::Rang({titre_groupes, choix}, {Apparence::Etiquette(semaine == 0 ? "Label5" : "Label5B", "Type", type), type, numero});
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
                UpDown1->setEnabled(true);
                UpDown2->setEnabled(true);
            }
        });
        Relier(partie, &PagePartie::Copie_Demandee, this, [this, bloc] { Copier_Partie(bloc > 3 ? 3 : 0, bloc); });
    }
    return onglets;
}

// Only the first group of the first week has a say in the rest of the dialog.
void XSaisie::Relier_Premiere_Partie()
{
    Relier(pages[0], &PagePartie::Matiere_Choisie, this, [this] { Choisir_Matiere(); });
    Relier(pages[0], &PagePartie::Salle_Choisie, this, [this] { Choisir_Salle(); });
    Relier(pages[0]->ChkSpecial, &QCheckBox::clicked, this, [this] { Lister_Specialistes(); });
    Relier(pages[0]->CBEnsSpec, &QComboBox::activated, this, [this] { Choisir_Specialiste(); });
    Relier(pages[0]->nombre_matieres, &QToolButton::clicked, this, [this] { Dissocier(); });
}

// The panels of the criteria take the place of this page while they are open.
QWidget* XSaisie::Avec_Filtres(QWidget* page)
{
    page_1 = new QStackedWidget;
    page->setObjectName("Picture1");
    page_1->addWidget(page);
    for (int genre = 0; genre < 3; ++genre) {
        auto* filtre = filtres[size_t(genre)] = new FiltreSaisie(FiltreSaisie::Genre(genre), offre, contexte.reglages);
        page_1->addWidget(filtre);
        Relier(pages[0]->ouvreurs[size_t(genre)], &QToolButton::clicked, this, [this, genre] { Ouvrir_Filtre(genre); });
        Relier(filtre, &FiltreSaisie::Fini, this, [this](bool change) {
            page_1->setCurrentIndex(0);
            KiflaXP1->setDefault(true);
            if (change)
                Remplir_Depuis_Cellule();
        });
    }
    Relier(filtres[FiltreSaisie::Enseignants]->option, &QCheckBox::clicked, this, [this](bool oui) { offre.Verifications().RefEns = oui; });
    Relier(filtres[FiltreSaisie::Matieres]->option, &QCheckBox::toggled, this, [this](bool oui) { celon_dido = oui; });
    return page_1;
}

QLayout* XSaisie::Ligne_Horaire()
{
    Text1 = Champ("Text1", 48, 3, "Durée");
    Text1->setReadOnly(true);
    Text1->setFocusPolicy(Qt::ClickFocus);
    UpDown1 = new UpDown("UpDown1");
    UpDown1->setAccessibleName("Durée");
    Relier(UpDown1, &UpDown::Pas, this, [this](int pas) { Changer_Duree(pas); });

    Text2 = Champ("Text2", 60, 5, "Heure Début:");
    Text2->setFocusPolicy(Qt::ClickFocus);
    Relier(Text2, &QLineEdit::textEdited, this, [this] { Suivre_Debut(); });
    UpDown2 = new UpDown("UpDown2");
    UpDown2->setAccessibleName("Heure Début:");
    Relier(UpDown2, &UpDown::Pas, this, [this](int pas) { Changer_Debut(-pas); });   // up is earlier
    QLabel* Label22 = Apparence::Etiquette("Label22", "Heure Début:", UpDown2);
    Label22->installEventFilter(this);

    TxtDur = Champ("TxtDur", 44, 3, "Début mixte");
    Relier(TxtDur, &QLineEdit::textChanged, this, [this] { Changer_Minutes(); });
    CbNatD = new ListeChoix("CbNatD");
    Garder_Place(CbNatD);
    CbNatD->setFixedWidth(76);
    Relier(CbNatD, &QComboBox::activated, this, [this] { Choisir_Type(CbNatD); });
    LabMit = Nomme<QLabel>("LabMit");
    LabMit->setFixedWidth(16);

    QHBoxLayout* ligne = Cadres::Rang({Apparence::Etiquette("Label20", "Durée", UpDown1), Text1, UpDown1}, {Label22, Text2, UpDown2});
    ligne->addStretch();
    for (QWidget* controle : std::initializer_list<QWidget*>{
             Apparence::Etiquette("Label27", "Début mixte", TxtDur), TxtDur, Apparence::Etiquette("Label28", "min"), CbNatD, LabMit})
        ligne->addWidget(controle);
    return ligne;
}

QLayout* XSaisie::Ligne_Places()
{
    Lb_Cap_Eleves = new Pastille("Lb_Cap_Eleves", Couleurs::Fond_Rouge, "Nbr d'étudiants Réel");
    Lb_cap_Classe = new Pastille("Lb_cap_Classe", Couleurs::Fond_Orange, "Nbr d'étudiants fictif");
    Lab_Cap = new Pastille("Lab_Cap", Couleurs::Fond_Vert, "Nbr de Places");
    Lab_Depassement = new Pastille("Lab_Depassement", Couleurs::Fond_Rouge, {}, "Dépassement");
    Garder_Place(Lab_Depassement);
    Lab_Depassement->hide();

    return Cadres::Rang({Apparence::Etiquette("Label29", "Etudiants"), Lb_Cap_Eleves, Apparence::Etiquette("Label30", "Capacité"),
                            Lb_cap_Classe, Apparence::Etiquette("Label31", "Places"), Lab_Cap},
        {Lab_Depassement});
}

QLayout* XSaisie::Ligne_Boutons()
{
    KiflaXP1 = new KiFlaXP("KiflaXP1", "Valider", "valider");
    auto* annuler = new KiFlaXP("KiflaXp2", "Annuler", "annuler");
    auto* effacer = new KiFlaXP("KiflaXP3", "Effacer", "supprimer");
    Relier(KiflaXP1, &KiFlaXP::clicked, this, [this] { Valider(); });
    Relier(annuler, &KiFlaXP::clicked, this, [this] { reject(); });
    Relier(effacer, &KiFlaXP::clicked, this, [this] { Effacer(); });
    Ch_kAll = Nomme<QCheckBox>("Ch_kAll", "Tous");
    Check1 = Nomme<QCheckBox>("Check1", "Ds");

    return Cadres::Rang({effacer, Ch_kAll, Check1}, {KiflaXP1, annuler});
}

void XSaisie::Charger_Textes()
{
    Strings::Traduire_Feuille(contexte, this);
    const Textes& textes = contexte.textes;
    for (QComboBox* choix : groupes)
        Remplir(
            choix, {textes.Texte(Numerote::Toute_La_Classe), textes.Texte(Numerote::Deux_Groupes), textes.Texte(Numerote::Trois_Groupes)});
    SSTab1->setTabText(1, textes.Texte(Numerote::Semaines_Paires));
    for (QTabWidget* onglets : pages_groupes) {
        onglets->setTabText(1, textes.Texte(Numerote::Groupe_2));
        onglets->setTabText(2, textes.Texte(Numerote::Groupe_3));
    }
    for (QToolButton* ouvreur : pages[0]->ouvreurs)
        ouvreur->setToolTip(textes.Texte(Numerote::Changer_Criteres));
    setWindowTitle(DialogueSeance::Titre(textes, demande.vue.genre));
}
