#include "controls/windows/frmLogin.h"

#include "common/run/Cles.h"
#include "controls/forms/Depart.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Aide.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "controls/forms/Controles.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QCloseEvent>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPainter>
#include <QScreen>
#include <QTabWidget>

namespace
{
const QString administrateur = QStringLiteral("Administrateur");
constexpr int largeur_etiquettes = 122;

// A red frame with an exclamation mark before its text.
class CadreRefus : public QWidget
{
public:
    CadreRefus() { setObjectName("Frame1"); }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter peintre(this);
        peintre.setRenderHint(QPainter::Antialiasing);
        peintre.setPen(QColor(Couleurs::Refus));
        peintre.setBrush(QColor(Couleurs::Refus_Pale));
        peintre.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
        const QRect disque = style()->visualRect(layoutDirection(), rect(), QRect(14, height() / 2 - 10, 20, 20));
        peintre.setBrush(QColor(Couleurs::Refus));
        peintre.drawEllipse(disque);
        peintre.setPen(Qt::white);
        peintre.setFont(Apparence::Police(14, QFont::Bold));
        peintre.drawText(disque, Qt::AlignCenter, "!");
    }
};

QLineEdit* Champ(const QString& nom, bool secret)
{
    auto* champ = Nomme<QLineEdit>(nom);
    if (secret)
        champ->setEchoMode(QLineEdit::Password);
    return champ;
}

// Label and field, one row of a page.
void Ajouter(QGridLayout* grille, const QString& nom, const QString& texte, QLineEdit* champ)
{
    auto* etiquette = Nomme<QLabel>(nom, texte);
    etiquette->setBuddy(champ);
    const int ligne = grille->rowCount();
    grille->addWidget(etiquette, ligne, 0);
    grille->addWidget(champ, ligne, 1);
}

void Montrer_Ligne(QLineEdit* champ, bool visible)
{
    champ->setVisible(visible);
    for (QLabel* etiquette : champ->parentWidget()->findChildren<QLabel*>())
        if (etiquette->buddy() == champ)
            etiquette->setVisible(visible);
}

QGridLayout* Grille(QWidget* page)
{
    auto* grille = new QGridLayout(page);
    grille->setContentsMargins(Apparence::Marge, Apparence::Marge, Apparence::Marge, Apparence::Marge);
    grille->setColumnMinimumWidth(0, largeur_etiquettes);
    grille->setColumnStretch(1, 1);
    grille->setHorizontalSpacing(Apparence::Ecart);
    grille->setVerticalSpacing(11);
    return grille;
}

void Finir(QGridLayout* grille, KiFlaXP* oui, KiFlaXP* non)
{
    auto* boutons = new QHBoxLayout;
    boutons->setSpacing(Apparence::Ecart);
    boutons->addStretch();
    for (KiFlaXP* bouton : {oui, non}) {
        bouton->setMinimumWidth(108);
        boutons->addWidget(bouton);
    }
    grille->setRowStretch(grille->rowCount(), 1);
    grille->addLayout(boutons, grille->rowCount(), 0, 1, 2);
}
}

frmLogin::frmLogin(Contexte& contexte, Motif motif, QWidget* parent, const std::vector<Utilisateur::Domaine>& domaines)
    : QDialog(parent, Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowCloseButtonHint), contexte(contexte),
      motif(motif), connexion(contexte.base, contexte.Installation_Locale)
{
    setObjectName("frmLogin");
    setWindowTitle("Connexion");
    setAttribute(Qt::WA_DeleteOnClose);
    Apparence::Hauteur_Champs(this, 30);

    choix_domaine = Nomme<QComboBox>("CmbDom");
    for (Utilisateur::Domaine d : domaines)
        choix_domaine->addItem(Traduit(QString::fromUtf16(Domaine_Connexion(d).mot)), d);
    auto* Label1 = Nomme<QLabel>("Label1", "Domaine :");
    Label1->setFont(Apparence::Police(15, QFont::ExtraBold));
    Apparence::Colorer(Label1, QPalette::WindowText, Couleurs::Refus);

    pages = Nomme<QTabWidget>("SSTab1");
    pages->addTab(Page_Connexion(), Apparence::Icone("connexion"), "Connexion");
    pages->addTab(Page_Changement(), Apparence::Icone("mot-de-passe"), "Changer Mot de Passe");

    auto* haut = new QHBoxLayout;
    haut->addWidget(Label1);
    haut->addStretch();
    choix_domaine->setFixedWidth(268);
    haut->addWidget(choix_domaine);
    auto* tout = new QVBoxLayout(this);
    tout->setContentsMargins(23, 18, 23, 20);
    tout->setSpacing(Apparence::Marge);
    tout->addLayout(haut);
    tout->addWidget(pages, 1);

    Lier_Aide(contexte, this);
    if (contexte.textes.langue != Langue::Francais) {
        Messages::Proteger(this, [&] { Strings::Traduire_Feuille(contexte, this); });
        pages->setTabText(1, Traduit("Changer Mot de Passe"));
    }
    connecter->setText(changer->text());
    setFixedSize(sizeHint().expandedTo({460, 340}));

    Relier(connecter, &KiFlaXP::clicked, this, [this] { Ouvrir_Session(); });
    Relier(changer, &KiFlaXP::clicked, this, [this] { Changer_Mot_De_Passe(); });
    connect(annuler, &KiFlaXP::clicked, this, [this] { Renoncer(); });
    connect(revenir, &KiFlaXP::clicked, this, [this] { pages->setCurrentIndex(0); });
    connect(nouveau_mot, &QLineEdit::textChanged, this, [this] { changer->setEnabled(true); });
    connect(pages, &QTabWidget::currentChanged, this, [this](int page) { (page == 0 ? connecter : changer)->setDefault(true); });
    Relier(choix_domaine, &QComboBox::currentIndexChanged, this, [this] { Proposer_Premier(); });
    Au_Depart(nom_du_changement, [this] { Proposer_Premier(); });
}

bool frmLogin::Autoriser(Contexte& contexte, QWidget* fenetre)
{
    if (contexte.utilisateur.Est_Administrateur())
        return true;
    auto* connexion = new frmLogin(contexte, Administration, fenetre);
    connect(connexion, &frmLogin::Essais_Epuises, qApp, &QApplication::closeAllWindows, Qt::QueuedConnection);
    return connexion->exec() == Accepted;
}

QWidget* frmLogin::Page_Connexion()
{
    auto* page = Nomme<QWidget>("SSTab1(0)");
    QGridLayout* grille = Grille(page);
    Ajouter(grille, "lblLabels(0)", "&Nom Utilisateur:", nom_utilisateur = Champ("txtUserName", false));
    Ajouter(grille, "lblLabels(1)", "&Mot de Passe:", mot_de_passe = Champ("txtPassword", true));

    refus = new CadreRefus;
    auto* titre = Nomme<QLabel>("lblLabels(2)", "Essayez de Nouveau :");
    titre->setFont(Apparence::Police(12, QFont::Bold));
    auto* encore = Nomme<QLabel>("lblLabels(3)", "Vous avez encore:");
    reste = Nomme<QLabel>("lblLabels(4)", "0");
    reste->setFont(Apparence::Police(15, QFont::Bold));
    auto* tentatives = Nomme<QLabel>("lblLabels(5)", "Tentatives");
    auto* cadre = new QGridLayout(refus);
    cadre->setContentsMargins(Apparence::Ecart, 8, Apparence::Ecart, 8);
    cadre->setColumnMinimumWidth(0, 34);   // the exclamation mark
    cadre->setHorizontalSpacing(Apparence::Pas);
    cadre->setVerticalSpacing(0);
    cadre->addWidget(titre, 0, 1, 1, 4);
    cadre->addWidget(encore, 1, 1);
    cadre->addWidget(reste, 1, 2);
    cadre->addWidget(tentatives, 1, 3);
    cadre->setColumnStretch(4, 1);
    Garder_Place(refus);
    refus->hide();
    grille->addWidget(refus, grille->rowCount(), 0, 1, 2);

    connecter = new KiFlaXP("cmdOK", "OK", "valider");
    connecter->Confirmer();
    annuler = new KiFlaXP("cmdCancel", "Annuler", "annuler");
    Finir(grille, connecter, annuler);
    return page;
}

QWidget* frmLogin::Page_Changement()
{
    auto* page = Nomme<QWidget>("SSTab1(1)");
    QGridLayout* grille = Grille(page);
    Ajouter(grille, "lblLabels(6)", "&Nom Utilisateur:", nom_du_changement = Champ("TxtUser2", false));
    Ajouter(grille, "lblLabels(7)", "&Mot de Passe:", ancien_mot = Champ("TxtPassWord2", true));
    Ajouter(grille, "lblLabels(8)", "Nouveau Mot\nde Passe:", nouveau_mot = Champ("TxtNewPass", true));
    Ajouter(grille, "lblLabels(10)", "Confirmation :", confirmation = Champ("TxtNewPass2", true));
    premier = Nomme<QLabel>("lblLabels(9)", "Choisissez le premier mot de passe de l'administrateur.");
    premier->setForegroundRole(Apparence::Role_Doux);
    premier->setWordWrap(true);
    grille->addWidget(premier, grille->rowCount(), 0, 1, 2);

    changer = new KiFlaXP("CmdValider", "Valider", "valider");
    changer->Confirmer();
    changer->setEnabled(false);
    revenir = new KiFlaXP("Command2", "Annuler", "annuler");
    Finir(grille, changer, revenir);
    return page;
}

Utilisateur::Domaine frmLogin::Domaine() const
{
    return Utilisateur::Domaine(choix_domaine->currentData().toInt());
}

// It has its place before it is shown. Moved while it opens, it would look for its lists in the corner of the screen.
void frmLogin::setVisible(bool visible)
{
    if (visible && !isVisible()) {
        adjustSize();
        move(screen()->geometry().center() - rect().center());
    }
    QDialog::setVisible(visible);
}

void frmLogin::showEvent(QShowEvent* evenement)
{
    QDialog::showEvent(evenement);
    if (evenement->spontaneous())
        return;
    pages->setCurrentIndex(0);
    const bool protege = motif == Administration;
    const QString nom = protege ? administrateur : contexte.reglages.Lire(Cles::User);
    const Utilisateur::Domaine dernier = Domaine_De(contexte.reglages.Lire(Cles::Domaine));
    const Utilisateur::Domaine domaine = protege ? Utilisateur::Etendu : propose != Utilisateur::Aucun ? propose : dernier;
    choix_domaine->setCurrentIndex(std::max(0, choix_domaine->findData(domaine)));
    choix_domaine->setEnabled(!protege);
    for (QLineEdit* champ : {nom_utilisateur, nom_du_changement}) {
        champ->setText(nom);
        champ->setEnabled(!protege);
    }
    (nom.isEmpty() ? nom_utilisateur : mot_de_passe)->setFocus();
    Messages::Proteger(this, [&] {
        if (protege)
            for (QLineEdit* champ : {nom_utilisateur, nom_du_changement})
                champ->setText(connexion.Administrateur());
        Proposer_Premier();
    });
}

// A new school begins here: its administrator has no password to type yet.
void frmLogin::Proposer_Premier()
{
    const bool a_choisir = connexion.Premier_Mot_De_Passe(Domaine(), nom_du_changement->text());
    premier->setVisible(a_choisir);
    ancien_mot->setEnabled(!a_choisir);
    Montrer_Ligne(ancien_mot, !a_choisir);
    if (a_choisir && motif == Administration) {
        pages->setCurrentIndex(1);
        nouveau_mot->setFocus();
    }
}

void frmLogin::Ouvrir_Session()
{
    const int personnel = choix_domaine->findData(Utilisateur::Etendu);
    const bool a_choisir = personnel >= 0 && connexion.Premier_Mot_De_Passe(Utilisateur::Etendu, nom_utilisateur->text());
    if (!a_choisir && focusWidget() == nom_utilisateur && mot_de_passe->text().isEmpty())   // Enter behind the name is no attempt
        return mot_de_passe->setFocus();
    const std::optional<Utilisateur> utilisateur = connexion.Ouvrir(Domaine(), nom_utilisateur->text(), mot_de_passe->text());
    // Whoever tries to log in before there is a password is taken to where it is chosen.
    if (!utilisateur && a_choisir) {
        choix_domaine->setCurrentIndex(personnel);
        nom_du_changement->setText(nom_utilisateur->text());
        Proposer_Premier();
        pages->setCurrentIndex(1);
        return nouveau_mot->setFocus();
    }
    Conclure(utilisateur, nom_utilisateur, mot_de_passe);
}

void frmLogin::Changer_Mot_De_Passe()
{
    if (nouveau_mot->text().trimmed().isEmpty())
        return Messages::Avertir(this, Traduit("Evitez des Mots de Passe Vides"), Traduit("Avertissement"));
    if (confirmation->text() != nouveau_mot->text()) {   // nobody sees a slip
        if (!confirmation->text().isEmpty())
            Messages::Avertir(this, Traduit("Les deux mots de passe ne sont pas les mêmes."));
        else
            QApplication::beep();
        confirmation->clear();
        return confirmation->setFocus();
    }
    Conclure(connexion.Changer_Mot_De_Passe(Domaine(), nom_du_changement->text(), ancien_mot->text(), nouveau_mot->text()),
        nom_du_changement, ancien_mot);
}

void frmLogin::Conclure(const std::optional<Utilisateur>& utilisateur, const QLineEdit* nom, QLineEdit* a_reprendre)
{
    if (utilisateur) {
        contexte.Connecter(*utilisateur);
        Retenir(nom->text().trimmed());
        done(Accepted);
        emit Connecte();
        return;
    }
    QApplication::beep();
    refus->show();
    reste->setNum(connexion.Reste());
    a_reprendre->setFocus();
    a_reprendre->selectAll();
    if (connexion.Epuisee()) {
        done(Rejected);
        emit Essais_Epuises();
    }
}

// As it was typed: a student's whole name finds his password at once, his family name tries those of all his namesakes.
void frmLogin::Retenir(const QString& nom)
{
    try {
        contexte.reglages.Ecrire(Cles::User, nom);
        contexte.reglages.Ecrire(Cles::Domaine, QString::fromUtf16(Domaine_Connexion(Domaine()).mot));
    } catch (const Erreur&) {
        // The login holds; next time the name is typed again.
    }
}

void frmLogin::Renoncer()
{
    done(Rejected);
    emit Renonce();
}

void frmLogin::done(int resultat)
{
    terminee = true;
    QDialog::done(resultat);
}

// Over another window its user answers with the buttons, not with those of the frame.
void frmLogin::closeEvent(QCloseEvent* evenement)
{
    if (motif == Entree && !terminee)
        Renoncer();
    evenement->setAccepted(terminee);
}

void frmLogin::reject()
{
    pages->setCurrentIndex(0);
}
