#include "convocation/main/Convo.h"

#include "common/output/Filigrane.h"
#include "common/output/Tirages.h"
#include "common/run/Cles.h"
#include "common/run/Droits.h"
#include "common/school/Etablissement.h"
#include "common/sessions/Semestre.h"
#include "controls/forms/Controles.h"
#include "controls/forms/TexteLong.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Attente.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "convocation/main/Modele.h"
#include "convocation/main/Tirage.h"
#include "convocation/questionnaire/FrmShow.h"
#include "convocation/rtf/Composition.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"

#include <QCheckBox>
#include <QClipboard>
#include <QCloseEvent>
#include <QComboBox>
#include <QFileDialog>
#include <QGridLayout>
#include <QGuiApplication>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QScreen>
#include <QScrollBar>
#include <QShortcut>
#include <QTextBlock>
#include <QTextEdit>
#include <QTimer>

namespace Convocation
{
namespace
{
constexpr int plus_etroite = 791;    // pixels
constexpr int place_du_cadre = 33;   // of the screen's height, for the title bar

// The letter as a sheet: its text keeps the margins that paper has.
class Feuille : public TexteMisEnForme
{
public:
    Feuille()
    {
        setLayoutDirection(Qt::LeftToRight);   // each paragraph has its own direction
        setAutoFillBackground(true);
        setBackgroundRole(QPalette::Base);
        setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    }

protected:
    bool event(QEvent* evenement) override
    {
        if (evenement->type() == QEvent::Resize) {
            const int libre
                = width() - 2 * frameWidth() - verticalScrollBar()->sizeHint().width() - qRound(largeur_ligne / Twips_Par_Pixel());
            const int marge = std::max(Apparence::Ecart, libre / 2 - 1);
            setViewportMargins(marge, Apparence::Ecart, marge, 0);
        }
        return QTextEdit::event(evenement);
    }
};
}

Convo::Convo(Contexte& contexte, const Remise& recue)
    : contexte(contexte), remise(recue), Taille_Tableau(contexte.reglages.Lire(Remise::Taille_Tableau)),
      tranche(contexte.reglages.Lire(Cles::Tranche))
{
    remise.voir |= !Droits::Change_Le_Dossier(contexte);
    feuille = Nomme<Feuille>("RichTextBox1");
    feuille->setReadOnly(remise.voir);
    auto* tout = new QVBoxLayout(this);
    tout->addLayout(Construire_Commandes());
    tout->addWidget(feuille, 1);
    tout->addLayout(Construire_Etat());
    Relier(feuille, &QTextEdit::cursorPositionChanged, this, [this] { Afficher_Position(); });
    Oter_Tabulations();
    Preparer(this, contexte, "Convo");

    try {
        setWindowTitle(Traduit("Lettres") + ' ' + Montrer_Chemin(Chemin_Modele(remise)));
        if (Est_Questionnaire(remise) && (contexte.Locale || contexte.utilisateur.Priviligie()))   // what students say of their teachers
            Offrir_Questionnaire();
        Remplir(remise);
    } catch (const Erreur& erreur) {   // told over the window, which stays open
        QTimer::singleShot(0, this, [this, texte = erreur.Texte()] { Messages::Avertir(this, texte); });
    }

    // Once all its controls are there: a window that grows while it is shown loses its title bar above the screen.
    const QRect ecran = screen()->availableGeometry();
    resize(std::max(plus_etroite, sizeHint().width()), ecran.height() - place_du_cadre);
    move(ecran.center().x() - width() / 2, ecran.top());
}

QLayout* Convo::Construire_Commandes()
{
    auto* commandes = new QGridLayout;
    commandes->setSpacing(Apparence::Pas);
    const auto bouton = [&](const char* nom, const char* icone, int rang, int colonne, auto acte) {
        KiFlaXP* fait = Bouton_Relie(this, nom, icone, acte);
        commandes->addWidget(fait, rang, colonne);
        commandes->setColumnStretch(colonne, 1);
        if (rang == 0)
            fait->setFixedHeight(26);
        return fait;
    };
    bouton("Command3", "modifier", 1, 0, [this] { Modifier_Modele(); })->setEnabled(!remise.voir);
    enregistrer = bouton("Command4", "valider", 1, 1, [this] {
        if (Sauvegarder_Modele())
            Remplir(remise);   // the letter, made with it
    });
    enregistrer->setEnabled(false);
    bouton("Command2", "couleurs", 1, 2, [this] { Inserer_Logo(); })->setEnabled(!remise.voir);
    bouton("Command5", "importer", 1, 3, [this] { Inserer_Fichier(); })->setEnabled(!remise.voir);
    bouton("Command6", "emplois", 1, 4, [this] { Inserer_Emploi(); })->setEnabled(!remise.voir);
    imprimer = bouton("Command1", "imprimer", 1, 5, [this] { Imprimer(); });
    imprimer->setEnabled(false);
    auto* Opt_File = Nomme<QCheckBox>("Opt_File", Traduit("en Fichier"));
    Opt_File->setChecked(remise.en_fichier);
    Opt_File->setDisabled(remise.courriel.has_value());   // a mail carries the file
    connect(Opt_File, &QCheckBox::toggled, this, [this](bool oui) {
        remise.en_fichier = oui;
        Offrir_Impression();
    });
    commandes->addWidget(Opt_File, 0, 5);
    bouton("Command88", "", 0, 1, [this] { Cibler_Imprimante(); });

    saisir_questionnaire = bouton("Command7", "", 0, 2, [this] { Ouvrir_Questionnaire(false); });
    montrer_statistiques = bouton("Stat", "", 0, 3, [this] { Ouvrir_Questionnaire(true); });
    choix_classe = Nomme<QComboBox>("CbClasse");
    commandes->addWidget(choix_classe, 0, 4);
    Relier(choix_classe, &QComboBox::activated, this, [this](int rang) { Choisir_Classe(choix_classe->itemData(rang).toString()); });
    for (QWidget* controle : std::initializer_list<QWidget*>{saisir_questionnaire, montrer_statistiques, choix_classe})
        controle->hide();

    lignes_tableau = Nomme<QLineEdit>("Text1", QString::number(Taille_Tableau));
    lignes_tableau->setValidator(new QRegularExpressionValidator(QRegularExpression("[1-9][0-9]{0,2}"), lignes_tableau));
    lignes_tableau->setFixedWidth(44);
    auto* lignes = new QHBoxLayout;
    lignes->addWidget(Apparence::Etiquette("Label1", {}, lignes_tableau), 1);
    lignes->addWidget(lignes_tableau);
    commandes->addLayout(lignes, 0, 0);
    return commandes;
}

QLayout* Convo::Construire_Etat()
{
    nom_destinataire = Apparence::Titre("Lab_Qui_Court", remise.Nom_Destinataire(contexte));
    etat_position = Nomme<QLabel>("lblPosition");
    const QString version = Traduit("Version %1").arg(version_suite.Texte());
    auto* etat = new QHBoxLayout;
    etat->setSpacing(Apparence::Marge);
    for (QLabel* label : {nom_destinataire, Nomme<QLabel>("Lab_Mail", remise.courriel.value_or(QString())), etat_position,
             Nomme<QLabel>("Lab_Version", version)}) {
        label->setTextFormat(Qt::PlainText);
        if (label == etat_position)
            etat->addStretch();
        if (label != nom_destinataire)
            label->setForegroundRole(Apparence::Role_Doux);
        etat->addWidget(label);
    }
    return etat;
}

// A hand-off writes the blanks of a name as "_", and gives the name itself as the title.
void Convo::Offrir_Questionnaire()
{
    const QStringList classes = Lister_Classes(contexte.base);
    classe = remise.destinataire;
    for (const QString& nom : classes)
        if (nom.simplified().replace(' ', '_') == remise.destinataire)
            classe = nom;
    if (classes.contains(remise.titre))
        classe = remise.titre;
    for (const QString& nom : classes)
        choix_classe->addItem(contexte.noms.Traduire_Nom(nom, Noms::Classe), nom);
    Montrer_Classe();
    for (QWidget* controle : std::initializer_list<QWidget*>{saisir_questionnaire, montrer_statistiques, choix_classe})
        controle->show();
    saisir_questionnaire->setEnabled(false);
    montrer_statistiques->setEnabled(false);
}

// Tab belongs to the letter, and a click on a button leaves the caret where it is: F6 goes from the letter to the buttons and back.
void Convo::Oter_Tabulations()
{
    for (QPushButton* bouton : findChildren<QPushButton*>())
        bouton->setFocusPolicy(Qt::TabFocus);
    auto* bascule = new QShortcut(Qt::Key_F6, this);
    connect(bascule, &QShortcut::activated, this, [this] {
        if (feuille->hasFocus()) {
            setAttribute(Qt::WA_KeyboardFocusChange);   // or Enter would press nothing there
            focusNextChild();
        } else
            feuille->setFocus();
    });
    feuille->setFocus();
}

void Convo::Remplir(const Remise& nouvelle)
{
    LettreRemplie faite = Faire_Lettre(contexte, nouvelle);
    modele_montre = false;
    Montrer(faite.lettre);
    remplie = std::move(faite);
    remise = nouvelle;
    saisir_questionnaire->setEnabled(remplie.Nbr_Tableaux() > 0);
    montrer_statistiques->setEnabled(remplie.Nbr_Tableaux() > 0);
    enregistrer->setEnabled(false);
    etat_position->setNum(remplie.Ligne_Derniere_Seance());
}

void Convo::Montrer(const Lettre& lettre)
{
    QTextDocument* document = Composer(lettre).release();
    const QPointer<QTextDocument> ancien = feuille->document();
    document->setParent(feuille);
    feuille->setDocument(document);
    delete ancien;
    Offrir_Impression();
}

// A bare template is for the pen: it neither takes the place of somebody's letter nor reaches him.
void Convo::Offrir_Impression()
{
    imprimer->setEnabled(envoi == Aucun && !(modele_montre && (remise.en_fichier || remise.courriel)));
}

// Line and column of the caret, from 1.
void Convo::Afficher_Position()
{
    const QTextCursor curseur = feuille->textCursor();
    const QTextBlock bloc = feuille->document()->findBlock(curseur.selectionStart());
    const int place = curseur.selectionStart() - bloc.position();
    const QTextLine ligne = bloc.layout()->lineForTextPosition(place);
    int rang = ligne.isValid() ? ligne.lineNumber() : 0;
    for (QTextBlock avant = bloc.previous(); avant.isValid(); avant = avant.previous())
        rang += avant.layout()->lineCount();
    etat_position->setText(QStringLiteral("(%1, %2)").arg(rang + 1).arg(place - (ligne.isValid() ? ligne.textStart() : 0) + 1));
}

void Convo::Cibler_Imprimante()
{
    feuille->setLineWrapColumnOrWidth(qRound(largeur_ligne / Twips_Par_Pixel()));
    feuille->setLineWrapMode(QTextEdit::FixedPixelWidth);
}

void Convo::Imprimer()
{
    const Sablier sablier;
    const bool retouchee = feuille->document()->isModified();
    if (retouchee && !remise.filigrane.isEmpty() && !remise.filigrane.startsWith(Filigrane::Retouchee))
        remise.filigrane.prepend(Filigrane::Retouchee);
    const Tirage tirage = Imprimer_Document(contexte, remise, Relever(*feuille->document()));
    if (!modele_montre)
        feuille->document()->setModified(false);
    const auto partir = [this](const QString& ou) {
        if (Partie && !modele_montre)
            Partie(ou);
    };
    if (const QString ou = Dire_Tirage(tirage); !remise.courriel) {
        partir(ou);
        return Afficher_Message(ou);
    }
    const auto etat = std::make_shared<QString>();
    const auto dire = [etat](const QString& texte) { Afficher_Message(*etat = texte); };
    const auto finir = [this, etat, retouchee, partir](bool reussi) {
        if (reussi)
            partir(*etat);
        unsetCursor();
        const bool fermer = std::exchange(envoi, Aucun) == Puis_Fermer;
        Offrir_Impression();
        if (!reussi) {
            if (retouchee)   // or else it is as it was typed meanwhile
                feuille->document()->setModified(true);
            Messages::Avertir(this, *etat);
        } else if (fermer)
            close();
    };
    Envoyer_Lettre(contexte, remise, tirage, this, dire, finir, [this] { return envoi == Puis_Fermer; });
    envoi = En_Cours;
    setCursor(Qt::BusyCursor);
    Offrir_Impression();
}

// Pressed again, it brings the letter back.
void Convo::Modifier_Modele()
{
    if (!Peut_Laisser())
        return;
    if (modele_montre)
        return Remplir(remise);
    fichier_modele.Relever({Chemin_Modele(remise)});
    const Lettre modele = Charger_Modele(remise);
    modele_montre = true;
    Montrer(modele);
    enregistrer->setEnabled(true);
}

bool Convo::Sauvegarder_Modele()
{
    const Lettre modele = Relever(*feuille->document());
    if (!Est_Un_Modele(modele)) {
        Messages::Dire(this, Traduit("Pas de champs Enseignant ou Seance dans le fichier proposé"));
        return false;
    }
    if (!fichier_modele.Peut_Remplacer(this))
        return false;
    Enregistrer_Modele(remise, modele);
    fichier_modele.Relever({Chemin_Modele(remise)});
    feuille->document()->setModified(false);
    enregistrer->setEnabled(false);
    QStringList dit{Traduit("Modèle sauvegardé")};
    if (const QStringList inconnus = Champs_Inconnus(modele); !inconnus.isEmpty())
        dit << Traduit("Imprimé tel quel, car ce n'est pas un champ : %1").arg(inconnus.join(", "));
    Afficher_Message(dit.join('\n'));
    return true;
}

bool Convo::Peut_Laisser()
{
    if (!feuille->document()->isModified())
        return true;
    if (!modele_montre)   // what was written into a letter is kept nowhere
        return Messages::Demander(this, Traduit("La lettre a été retouchée et n'est pas partie. Faut-il l'abandonner ?"));
    return Messages::Peut_Quitter(
        this, [this] { return Sauvegarder_Modele(); }, Traduit("Le modèle a changé. Faut-il le sauvegarder ?"));
}

void Convo::Inserer_A_La_Marque(const QString& marque, const std::shared_ptr<const Objet>& objet)
{
    QTextCursor curseur = feuille->textCursor();
    if (const qsizetype place = marque.isEmpty() ? -1 : Chercher_Mot(feuille->document()->toRawText(), marque); place >= 0) {
        curseur.setPosition(int(place));
        curseur.setPosition(int(place + marque.size()), QTextCursor::KeepAnchor);
    } else {
        curseur.clearSelection();
    }
    Inserer(curseur, objet);
    feuille->setTextCursor(curseur);
}

void Convo::Inserer_Logo()
{
    const auto logo = Objet_Logo(contexte);
    if (!logo)
        return Messages::Dire(this, Traduit("Pas de logo dans le dossier du programme") + " (logo.bmp, logo.jpg, logo.gif)");
    Inserer_A_La_Marque(Marque::Logo, logo);
}

void Convo::Inserer_Emploi()
{
    const QImage emploi = QGuiApplication::clipboard()->image();
    if (emploi.isNull())
        return Messages::Dire(this, Traduit("Le presse-papiers ne contient pas d'image d'un emploi"));
    Inserer_A_La_Marque(Marque::Emplois, Objet::De_Image(emploi));
}

void Convo::Inserer_Fichier()
{
    QFileDialog CDlg1(this, {}, Fichiers::Dossier_Programme(), Traduit("Tous les fichiers (*.*)"));
    CDlg1.setObjectName("CDlg1");
    CDlg1.setFileMode(QFileDialog::ExistingFile);
    if (CDlg1.exec() == QDialog::Accepted)
        Inserer_A_La_Marque({}, Objet_Fichier(CDlg1.selectedFiles().constFirst()));
}

void Convo::Montrer_Classe()
{
    choix_classe->setCurrentIndex(choix_classe->findData(classe));
    nom_destinataire->setText(contexte.noms.Traduire_Nom(classe, Noms::Classe));
}

// The title and the name of the file follow the class, like its subjects.
bool Convo::Choisir_Classe(QString nouvelle)
{
    Montrer_Classe();   // until the other one's letter is there
    if (!Peut_Laisser() || !Attente::Tout_Regler())
        return false;
    const QStringList matieres = Matieres_Questionnaire(*contexte.semestres.Lire(contexte.base, tranche), nouvelle);
    Remise autre = remise;
    autre.destinataire = nouvelle;
    autre.titre = contexte.noms.Traduire_Nom(nouvelle, Noms::Classe);
    autre.lignes.clear();
    for (int question = 0; question < questions_par_matiere; ++question)
        autre.lignes += matieres;
    Remplir(autre);

    classe = nouvelle;
    Montrer_Classe();
    QGuiApplication::clipboard()->setText(remise.Texte());
    if (saisies)
        saisies->Poser({classe, remise.lignes, remplie}, remise.Texte());
    return true;
}

// A sheet that is being entered is not given up for a second click.
void Convo::Ouvrir_Questionnaire(bool Mode_Stat)
{
    if (saisies && saisies->Mode_Stat == Mode_Stat && saisies->isVisible())
        return Mettre_Devant(saisies);
    if (saisies && !saisies->close())
        return;
    // Started by hand, the program may have been told no class, or none of its subjects.
    const bool incomplete = classe.isEmpty() || remise.lignes.isEmpty();
    if (incomplete && choix_classe->count() > 0 && !Choisir_Classe(classe.isEmpty() ? choix_classe->itemData(0).toString() : classe))
        return;
    saisies = new FrmShow(contexte, tranche, {classe, remise.lignes, remplie}, remise.Texte(), Mode_Stat, remise.en_fichier, this);
    Relier(saisies.data(), &FrmShow::Classe_Choisie, saisies, [this](const QString& choisie) { Choisir_Classe(choisie); });
    saisies->Ouvrir_Sur(this);
}

void Convo::closeEvent(QCloseEvent* evenement)
{
    if (envoi != Aucun) {   // nobody would hear of a mail that fails
        envoi = Puis_Fermer;
        return evenement->ignore();
    }
    bool libre = false;
    Messages::Proteger(this, [&] { libre = Peut_Laisser() && (!saisies || saisies->close()); });
    evenement->setAccepted(libre);
    if (const int lignes = Nombres::Entier(lignes_tableau->text()); libre && lignes > 0 && lignes != Taille_Tableau)
        Messages::Proteger(this, [&] { contexte.reglages.Ecrire(Remise::Taille_Tableau, lignes); });
}
}
