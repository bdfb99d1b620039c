#include "tools/mail/frmMain.h"

#include "common/output/Envoi.h"
#include "common/output/Manuel.h"
#include "common/output/Tirages.h"
#include "common/run/Cles.h"
#include "common/run/Droits.h"
#include "common/school/Listes.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/output/Sortie.h"
#include "controls/windows/Aide.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "platform/Twips.h"
#include "program/Fenetre.h"
#include "tools/mail/Editeur.h"

#include <QCheckBox>
#include <QCloseEvent>
#include <QComboBox>
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QMenuBar>
#include <QPushButton>

namespace Ostrevy
{
namespace
{
constexpr int noms_dans_etat = 8;   // more would not fit the status bar; the box has them all
constexpr Cle<int> MainLeft{u"MainLeft", 1000}, MainTop{u"MainTop", 1000}, MainWidth{u"MainWidth", 6500}, MainHeight{u"MainHeight", 6500};

// The page that the main program sends with a timetable too.
QString Page_Usuelle()
{
    return Fichiers::Situer("emploi_ens.html");
}
}

frmMain::frmMain(Contexte& contexte)
    : contexte(contexte), Nom_Html(Page_Usuelle()), Dossier_Enseignants(Trouver_Dossier_Enseignants(contexte.reglages.Lire(Cles::Chemin7)))
{
    Construire();
    Preparer(this, contexte, "Ostrevy");
    resize(QSize(propres.Lire(MainWidth), propres.Lire(MainHeight)) / Twips::par_pixel);
    Apparence::Placer(this, QPoint(propres.Lire(MainLeft), propres.Lire(MainTop)) / Twips::par_pixel);
    if (Fichiers::Existe(Nom_Html))
        Messages::Proteger(this, [this] { message->Ouvrir(Nom_Html); });
    page.Relever({Nom_Html});
    Titrer();
    Charger_Departements();
    message->setFocus();
    A_Chaque_Activation(this, [this] { Relire(); });
    // A text that everybody has got has served its purpose. One that was sent never takes the place of the usual page: it gets a name of
    // its own.
    attente = new Attente(this,
        {.present
            = [this] { return !envoi.Occupee() && message->document()->isModified() && !(texte_servi && Nom_Html == Page_Usuelle()); },
            .enregistrer = [this] { return texte_parti && Nom_Html == Page_Usuelle() ? Enregistrer_Sous() : Enregistrer(); },
            .mise_en_garde =
                [this] {
                    return texte_parti || Nom_Html != Page_Usuelle()
                        ? QString()
                        : Traduit("« Oui » : ce texte sera désormais celui de tous les courriers qui portent un emploi du temps.\n"
                                  "« Non » : il est perdu.");
                },
            .prudente = true});
}

void frmMain::Charger_Departements()
{
    choix_departement->addItem(Traduit("Tous"));
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Ident`, `Nom`, `Nom_Ar` FROM `Département` ORDER BY `Nom`")) {
        const QString code = ligne.Texte(0), nom = ligne.Texte(contexte.textes.Mode_Arabe() && !ligne.Texte(2).isEmpty() ? 2 : 1);
        choix_departement->addItem(nom.isEmpty() ? code : nom, code);
    }
    Charger_Enseignants();
}

void frmMain::Charger_Enseignants()
{
    lus = contexte.base.Marque({"Enseignant"});
    enseignants = Lire_Enseignants(contexte.base);
    tous_les_noms = Noms_De(enseignants);
    if (choix_departement->currentIndex() > 0)
        std::erase_if(enseignants, [code = choix_departement->currentData().toString()](const Destinataire& enseignant) {
            return !Base::Egaux(enseignant.departement, code);
        });
    Listes::Ranger(contexte, enseignants, Noms::Enseignant, &Destinataire::nom);
    QStringList adresses, montres;
    for (const Destinataire& enseignant : enseignants) {
        adresses << enseignant.adresse;
        montres << contexte.noms.Traduire_Nom(enseignant.nom, Noms::Enseignant);
    }
    Remplir(choix_enseignant, montres);
    Remplir(choix_adresse, adresses);
    Choisir_Enseignant(enseignants.empty() ? -1 : 0);
}

bool frmMain::Relire()
{
    if (envoi.Occupee())
        return true;
    const int rang = choix_enseignant->currentIndex();
    const QString choisi = rang < 0 ? QString() : enseignants[size_t(rang)].nom, montre = choix_enseignant->currentText(),
                  pieces = fichiers_joints->text(), emploi = emploi_joint;
    if (!(lus == contexte.base.Marque({"Enseignant"})))
        Charger_Enseignants();
    const auto present = std::ranges::find(enseignants, choisi, &Destinataire::nom);
    Choisir_Enseignant(present == enseignants.end() ? -1 : int(present - enseignants.begin()));
    if (emploi_joint == emploi)
        fichiers_joints->setText(pieces);   // from which the user may have taken it
    if (present != enseignants.end() || rang < 0)
        return true;
    Dire_Etat(Traduit("%1 n'est plus dans la liste : choisissez de nouveau.").arg(montre));
    return false;
}

void frmMain::Choisir_Enseignant(int rang)
{
    choix_enseignant->setCurrentIndex(rang);
    choix_adresse->setCurrentIndex(rang);
    // The files that the user has attached stay.
    QStringList pieces = Pieces_Jointes(fichiers_joints->text());
    pieces.removeOne(emploi_joint);
    emploi_joint = joindre_emploi->isChecked() && rang >= 0 ? Emploi_De(enseignants[size_t(rang)].nom, tous_les_noms, Dossier_Enseignants)
                                                            : QString();
    if (!emploi_joint.isEmpty())
        pieces.prepend(emploi_joint);
    fichiers_joints->setText(pieces.join(';'));
    Dater_Emploi();
}

void frmMain::Dater_Emploi()
{
    const int rang = choix_enseignant->currentIndex();
    const QString age = emploi_joint.isEmpty() || rang < 0 ? QString() : Age_Emploi(contexte, enseignants[size_t(rang)].nom, emploi_joint);
    age_emploi->setText(
        age.isEmpty() ? age : Traduit("Emploi du temps joint : %1. Imprimez-le de nouveau pour envoyer l'actuel.").arg(age));
    age_emploi->setHidden(age.isEmpty());
}

void frmMain::Titrer()
{
    setWindowTitle(Traduit("Courrier") + ' ' + Montrer_Chemin(Nom_Html));
}

void frmMain::Ouvrir()
{
    const QString chemin = QFileDialog::getOpenFileName(this, {}, Nom_Html, Traduit("Fichiers html (*.html)"));
    if (chemin.isEmpty() || !attente->Regler())
        return;
    message->Ouvrir(chemin);
    Nom_Html = chemin;
    page.Relever({Nom_Html});
    Titrer();
}

// It goes out with everybody's timetables.
void frmMain::Verifier_Page(const QString& chemin) const
{
    if (QFileInfo(chemin) == QFileInfo(Page_Usuelle()))
        Droits::Exiger_Le_Dossier(contexte);
}

bool frmMain::Enregistrer()
{
    Verifier_Page(Nom_Html);
    if (message->document()->isModified() && !page.Peut_Remplacer(this))
        return false;
    message->Enregistrer(Nom_Html);
    page.Relever({Nom_Html});
    if (Nom_Html == Page_Usuelle())
        Dire_Etat(Traduit("Enregistré : ce texte est désormais celui de tous les courriers qui portent un emploi du temps."));
    return true;
}

bool frmMain::Enregistrer_Sous()
{
    const bool autre_nom = texte_parti && Nom_Html == Page_Usuelle();   // or two presses of Enter would make it everybody's text
    QFileDialog dialogue(this, {}, autre_nom ? QFileInfo(Nom_Html).path() : Nom_Html, Traduit("Fichiers html (*.html)"));
    dialogue.setAcceptMode(QFileDialog::AcceptSave);
    dialogue.setDefaultSuffix("html");
    if (dialogue.exec() != QDialog::Accepted)
        return false;
    const QString chemin = dialogue.selectedFiles().constFirst();
    Verifier_Page(chemin);
    message->Enregistrer_Sous(chemin);
    Nom_Html = chemin;
    page.Relever({Nom_Html});
    Titrer();
    return true;
}

void frmMain::Imprimer()
{
    const Sortie sortie(contexte, en_fichier->isChecked());
    const QFileInfo page(Nom_Html);
    Dire_Etat(sortie.Annonce(
        sortie.Emettre_Pdf(message->En_Pdf(orientation), Fichiers::Chemin("Data/Tmp"), page.completeBaseName(), page.fileName())));
}

void frmMain::Inserer_Image()
{
    const QString chemin
        = QFileDialog::getOpenFileName(this, {}, QFileInfo(Nom_Html).path(), Traduit("Images") + " (*.png *.jpg *.jpeg *.gif *.bmp)");
    if (!chemin.isEmpty())
        message->Inserer_Image(chemin);
}

void frmMain::Joindre()
{
    const QString chemin = QFileDialog::getOpenFileName(this, {}, Nom_Html, Traduit("Tous les fichiers (*.*)"));
    if (!chemin.isEmpty())
        fichiers_joints->setText(fichiers_joints->text().isEmpty() ? chemin : fichiers_joints->text() + ';' + chemin);
}

void frmMain::Aider(bool recherche)
{
    if (Fichiers::Trouver("Manuel").isEmpty() && Fichiers::Trouver(Manuel::Fichier_Pdf(contexte.textes.langue)).isEmpty())
        Messages::Dire(
            this, Traduit("Impossible d'afficher le sommaire de l'Aide. Aucune Aide n'est associée à ce projet."), windowTitle());
    else
        Ouvrir_Chapitre(contexte, this, recherche ? "" : "courrier");
}

void frmMain::Dire_Etat(const QString& texte)
{
    etat->setText(texte);
    etat->setToolTip(texte);
}

// Events run until the message has left. A failure is shown, then thrown on.
void frmMain::Envoyer_Au_Choisi()
{
    if (choix_enseignant->currentIndex() < 0)
        return;
    // The record may have been corrected since the lists were filled.
    const Lignes fiche
        = contexte.base.Lire("SELECT `Email` FROM `Enseignant` WHERE `Nom`=?", {enseignants[size_t(choix_enseignant->currentIndex())].nom});
    const QString qui = choix_enseignant->currentText(), adresse = fiche.Vide() ? QString() : fiche[0].Texte(0).trimmed();
    choix_adresse->setItemText(choix_adresse->currentIndex(), adresse);
    if (adresse.isEmpty()) {
        Dire_Etat(Traduit("La fiche de l'enseignant n'a pas d'adresse."));
        throw Erreur(etat->text());
    }
    Courriel courriel;
    courriel.a = adresse;
    courriel.objet = sujet->text();
    courriel.html = message->Html();
    courriel.dossier_images = QFileInfo(Nom_Html).path();
    courriel.autres_pieces = Pieces_Jointes(fichiers_joints->text());
    const Sablier sablier;
    try {
        const auto dire = [this](const QString& texte) { Dire_Etat(texte); };
        Envoyer_Mail_Et_Attendre(contexte.reglages, courriel, Liaison::Chiffree, dire, [this] { return envoi.Arret_Demande(); });
    } catch (const Erreur& erreur) {
        Dire_Etat(Traduit("Mail pour : %1 a échoué : %2").arg(qui, erreur.Texte()));
        throw;
    }
    texte_parti = true;
    Dire_Etat(Traduit("Mail pour : %1 a été envoyé avec succès").arg(qui));
}

// Nothing that a message is made of can change meanwhile, and closing waits for the message on its way.
void frmMain::Pendant_Envoi(const Acte& travail)
{
    // The status bar alone tells how a message fared, and holds the button that stops.
    if (barre_etat->isHidden())
        findChild<QAction*>("mnuViewStatusBar")->trigger();
    message->setFocus();
    envoi.Faire([&] { Messages::Proteger(this, travail); });
    arret->hide();
}

void frmMain::Regler_Envoi()
{
    for (QWidget* partie : std::initializer_list<QWidget*>{menus, barre_edition, barre_envoi, barre_objet})
        partie->setDisabled(envoi.Occupee());
    message->setReadOnly(envoi.Occupee());
}

void frmMain::Envoyer_A_Un()
{
    Droits::Exiger_Ecriture(contexte);
    if (!Relire())
        return;
    const bool sans_emploi = joindre_emploi->isChecked() && emploi_joint.isEmpty() && !choix_adresse->currentText().isEmpty();
    if (sans_emploi
        && !Messages::Demander(this,
            Traduit("Aucun emploi du temps n'est enregistré pour %1. Envoyer le message quand même ?")
                .arg(choix_enseignant->currentText())))
        return;
    compte->clear();
    Pendant_Envoi([this] {
        arret->show();
        try {
            Envoyer_Au_Choisi();
        } catch (const Erreur&) {
            envoi.Rester();   // the status bar tells why, and must be seen
        }
    });
}

bool frmMain::Confirmer_Envoi_A_Tous()
{
    QStringList sans_emploi, anciens;
    for (const Destinataire& enseignant : joindre_emploi->isChecked() ? enseignants : std::vector<Destinataire>()) {
        const QString montre = contexte.noms.Traduire_Nom(enseignant.nom, Noms::Enseignant),
                      emploi = Emploi_De(enseignant.nom, tous_les_noms, Dossier_Enseignants);
        if (emploi.isEmpty())
            sans_emploi << montre;
        else if (const QString age = Age_Emploi(contexte, enseignant.nom, emploi); !age.isEmpty())
            anciens << Traduit("%1 : %2").arg(montre, age);
    }
    QString question = Traduit("Envoyer ce message à %1 enseignants ?").arg(enseignants.size());
    if (!anciens.isEmpty())
        question = Messages::Avec_Liste(
            question + "\n\n" + Traduit("Emplois du temps joints qui ne valent peut-être plus : %1").arg(anciens.size()), anciens);
    if (!sans_emploi.isEmpty())
        question = Messages::Avec_Liste(
            question + "\n\n" + Traduit("Sans emploi du temps joint, car aucun n'est enregistré pour eux : %1").arg(sans_emploi.size()),
            sans_emploi);
    return Messages::Demander(this, question);
}

void frmMain::Envoyer_A_Tous()
{
    Droits::Exiger_Ecriture(contexte);
    Relire();
    if (enseignants.empty() || !Confirmer_Envoi_A_Tous())
        return;
    Pendant_Envoi([this] {
        const QStringList tous = Noms_De(enseignants);
        const Serie::Bilan bilan = Serie::Avec_Reprises(this, Traduit("Courrier"), tous, [&](const QStringList& noms) {
            const auto annoncer = [&](int rang, const QString& nom) {
                Choisir_Enseignant(int(tous.indexOf(nom)));
                compte->setText(QStringLiteral(" %1/ %2").arg(rang).arg(noms.size()));
            };
            arret->show();
            const Serie::Bilan passe = envoi.Derouler(
                Serie::Noms_De(contexte, Semestre::Enseignant), noms, [this](const QString&) { Envoyer_Au_Choisi(); }, annoncer);
            arret->hide();
            Rendre_Compte(passe);
            return passe;
        });
        texte_servi = bilan.Complet();
        if (texte_servi)
            Dire_Etat(Traduit("Messages envoyés : %1").arg(bilan.reussis));
        if (bilan.arretee && bilan.echecs.empty())
            Messages::Dire(this, bilan.Dire_Arret());
    });
}

// The last message may have left well after others have not: its words must not be the last ones.
void frmMain::Rendre_Compte(const Serie::Bilan& bilan)
{
    QStringList manques;
    for (const Serie::Bilan::Echec& echec : bilan.echecs)
        manques << bilan.Montrer(echec.nom);
    const QString premiers = manques.mid(0, noms_dans_etat).join(", ") + (manques.size() > noms_dans_etat ? ", …" : "");
    if (!manques.isEmpty())
        Dire_Etat(Traduit("Échecs : %1 sur %2").arg(manques.size()).arg(manques.size() + bilan.reussis) + " (" + premiers + ')');
}

void frmMain::closeEvent(QCloseEvent*)
{
    for (QWidget* autre : findChildren<QWidget*>(Qt::FindDirectChildrenOnly))
        if (autre->isWindow())
            autre->close();
    if (isMinimized())
        return;
    Messages::Proteger(this, [this] {
        propres.Ecrire(MainLeft, x() * Twips::par_pixel);
        propres.Ecrire(MainTop, y() * Twips::par_pixel);
        propres.Ecrire(MainWidth, width() * Twips::par_pixel);
        propres.Ecrire(MainHeight, height() * Twips::par_pixel);
    });
}
}
