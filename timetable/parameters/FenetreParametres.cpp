#include "timetable/parameters/FenetreParametres.h"

#include "common/output/Envoi.h"
#include "common/run/Cles.h"
#include "common/school/Calendrier.h"
#include "common/school/Disponibilites.h"
#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "common/school/Tranches.h"
#include "controls/forms/ChampsLies.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Entree.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "skin/Habillage.h"
#include "timetable/parameters/GrilleHoraires.h"
#include "timetable/parameters/GrilleTypes.h"
#include "timetable/parameters/ListesReference.h"
#include "timetable/parameters/ReglagesCommuns.h"
#include "controls/forms/Controles.h"

#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QRadioButton>
#include <QRegularExpressionValidator>
#include <QScopedValueRollback>
#include <QScrollArea>

using Cadres::Champ;
using Cadres::Champ_Arabe;

namespace
{
constexpr int hauteur_champs = 23;
constexpr int longueur_noms = 100;
constexpr int minutes_d_ecart = 30;   // less is an hour of 55 minutes

// Columns from left to right, as wide as their content; they grow by a third at most.
constexpr int largeurs[] = {300, 500, 276, 250};

QWidget* Empiler(const QList<QWidget*>& cadres, int largeur)
{
    auto* colonne = new QWidget;
    auto* pile = Sans_Marges<QVBoxLayout>(colonne, Apparence::Ecart);
    for (QWidget* cadre : cadres)
        pile->addWidget(cadre);
    pile->addStretch();
    colonne->setMaximumWidth(largeur * 13 / 10);
    return colonne;
}
}

FenetreParametres::FenetreParametres(Contexte& contexte)
    : contexte(contexte), etablissement(new Fiche(contexte.base, "Etablissement", this)), rentree(new Fiche(contexte.base, "Rentree", this))
{
    setObjectName("Emploi");
    setWindowTitle("Paramétrages");
    Messages::Proteger(this, [&] { Partager_Reglages(contexte); });
    Construire();
    const bool francais = contexte.textes.langue == Langue::Francais;
    Messages::Proteger(this, [&] { francais ? Strings::Poser_Bulles(contexte, this) : Strings::Traduire_Feuille(contexte, this); });
    Habillage::Habiller(this, contexte, {}, false);
    new Attente(this,
        {.present = [this] { return En_Saisie(); },
            .enregistrer =
                [this] {
                    Valider();
                    return true;
                },
            .mise_en_garde = [this] { return Dire_Stockees(); }});
    for (const Fiche* fiche : findChildren<Fiche*>())
        connect(fiche, &Fiche::Stockee, this,
            [=, this](const QString& ancien, const QString& nouveau) { Retenir_Ligne(fiche, ancien, nouveau); });
}

void FenetreParametres::Construire()
{
    auto* champs = new QWidget;
    Apparence::Hauteur_Champs(champs, hauteur_champs);
    auto* colonnes = new QHBoxLayout(champs);
    colonnes->setContentsMargins(Cadres::ecart_colonnes, Apparence::Ecart, Cadres::ecart_colonnes, Apparence::Ecart);
    colonnes->setSpacing(Cadres::ecart_colonnes);
    listes = new ListesReference(contexte);
    types = new GrilleTypes(contexte.base);
    horaires = new GrilleHoraires(contexte, etablissement);
    const QList<QWidget*> cadres[] = {{Institution(), Titres(), Taux()}, {listes}, {types, Options()}, {horaires, Mail()}};
    for (int c = 0; c < 4; ++c)
        colonnes->addWidget(Empiler(cadres[c], largeurs[c]), largeurs[c]);
    colonnes->addStretch(1);

    auto* defilement = new QScrollArea;
    defilement->setFrameShape(QFrame::NoFrame);
    defilement->setWidgetResizable(true);
    defilement->setWidget(champs);

    auto* valider = new KiFlaXP("Command3", "Valider", "valider");
    valider->Confirmer();
    valider->setMinimumWidth(150);
    auto* bas = new QHBoxLayout;
    bas->setContentsMargins(Apparence::Ecart, Apparence::Pas, Apparence::Ecart, Apparence::Ecart);
    bas->setSpacing(2 * Apparence::Marge);
    bas->addWidget(Ministere(), 1);
    bas->addWidget(valider);
    auto* tout = Sans_Marges<QVBoxLayout>(this, 0);
    tout->addWidget(defilement, 1);
    tout->addLayout(bas);

    Relier(valider, &KiFlaXP::clicked, this, [this] { Valider(); });
    Confirmer_Par_Entree(this, valider);
    Relier(listes, &ListesReference::Semaines_Demandees, this, [this] { Creer_Semaines(); });
    Retenir_Reglages();
}

QWidget* FenetreParametres::Institution()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Etablissement", {});
    Cadres::Formulaire noms(Cadres::Contenu(cadre), etablissement);
    noms.Ajouter("Université : ", Champ("Université", 0, longueur_noms), "Université");
    noms.Ajouter("En arabe :", Champ_Arabe("Université_Ar", longueur_noms), "Université_Arabe");
    noms.Ajouter("Etablissement :", Champ("Nom", 0, longueur_noms), "Nom");
    noms.Ajouter("En arabe :", Champ_Arabe("Nom_Arabe", longueur_noms), "Nom_Arabe");

    jour_rentree = Champ("Text1", 60);
    noms.Ajouter("Jour de la Rentrée :", jour_rentree);
    rentree->Lier(jour_rentree, "Jour");
    annee_emploi = Champ("Text21", 52, 4);
    auto* annee_suivante = Nomme<QLabel>("Label13");
    const auto suivante = [annee_suivante](const QString& annee) {
        annee_suivante->setText(annee.isEmpty() ? QString() : QStringLiteral("/%1").arg(Nombres::Entier(annee) + 1));
    };
    connect(annee_emploi, &QLineEdit::textChanged, this, suivante);
    noms.Ajouter("Année de l'Emploi \ndu Temps :", annee_emploi, "Année", {annee_suivante});
    if (isRightToLeft())   // "2026 /2027" is read from the left in every language
        static_cast<QBoxLayout*>(annee_emploi->parentWidget()->layout())->insertWidget(0, annee_suivante);
    suivante(annee_emploi->text());

    noms.Ajouter("Type d'établissement :", Types_Etablissement());

    premier_jour = Champ("TxtFirstD", 34, 1);
    premier_jour->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-7]"), premier_jour));
    noms.Ajouter("Premier Jour de \nla Semaine:", premier_jour);
    etablissement->Lier(premier_jour, "FirstDay");
    return cadre;
}

// A school has other buttons and menus than higher education.
QComboBox* FenetreParametres::Types_Etablissement()
{
    auto* liste = Nomme<QComboBox>("Type_Etab");
    liste->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    constexpr ParLangue noms("Nom", "Nom_Ar", "Nom_En");
    for (const Ligne& type : contexte.base.Lire("SELECT * FROM `Type_Etab` ORDER BY `Ident`")) {
        const QString traduit = Traduit(type.Texte("Nom"));   // a school's own kind has the names of its row
        liste->addItem(traduit != type.Texte("Nom") ? traduit : type.Texte(noms[contexte.textes.langue]).trimmed(), type.Texte("Ident"));
    }
    liste->setEnabled(liste->count() > 0);
    liste->setCurrentIndex(liste->findData(QString::number(contexte.etablissement.Type_Etablissement)));
    Relier(liste, &QComboBox::activated, this, [this, liste] { etablissement->Poser("Type_Etab", liste->currentData().toString()); });
    return liste;
}

QWidget* FenetreParametres::Titres()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Titres", "Titres des impressions :");
    Cadres::Formulaire titres(Cadres::Contenu(cadre));
    const Langue langue = contexte.textes.langue;
    Ajouter(titres, "Signature :", Champ("Text25"), Cles::Titre(Cles::Signature, langue));
    Ajouter(titres, "Secrétaire :", Champ("Text26"), Cles::Titre(Cles::Secretaire, langue));
    Ajouter(titres, "Directeur :", Champ("Text27"), Cles::Titre(Cles::Directeur, langue));
    Ajouter(titres, "Année :", Champ("Text29"), Cles::Titre(Cles::Annee_Univ, langue));
    Ajouter(titres, "Etudes :", Champ("Text30"), Cles::Titre(Cles::Direc_Etudes, langue));
    Ajouter(titres, "Département :", Champ("Text41"), Cles::Titre(Cles::Chef_Departement, langue));
    return cadre;
}

// Its names are too long for a column.
QWidget* FenetreParametres::Ministere()
{
    QLineEdit *ministere = Champ("Text37", 0, longueur_noms), *ministere_arabe = Champ_Arabe("Text36", longueur_noms);
    Lier(ministere, Cles::Ministere);
    Lier(ministere_arabe, Cles::Ministere_Ar);
    QWidget* rangee = Cadres::Rangee({Apparence::Etiquette("Lbl_Text37", "Ministère :", ministere), ministere,
        Apparence::Etiquette("Lbl_Text36", "En arabe :", ministere_arabe), ministere_arabe});
    rangee->layout()->setSpacing(Apparence::Ecart);
    return rangee;
}

QWidget* FenetreParametres::Taux()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Taux", "Taux d'élimination :");
    QLineEdit *TauxPM = Champ("TauxPM", 38), *TauxG = Champ("TauxG", 38);
    nombre_semaines = Champ("Nbr_SemainesT", 38);
    const auto etiquette
        = [](QLineEdit* champ, const QString& texte) { return Apparence::Etiquette("Lbl_" + champ->objectName(), texte, champ); };
    Cadres::Contenu(cadre)->addWidget(Cadres::Rangee(
        {etiquette(TauxPM, "Taux Par Module:"), TauxPM, new QLabel("%"), etiquette(TauxG, "Taux Global:"), TauxG, new QLabel("%")}));
    Cadres::Contenu(cadre)->addWidget(Cadres::Rangee({etiquette(nombre_semaines, "Nbre des Semaines:"), nombre_semaines}));
    Lier(TauxPM, Cles::Taux_PM);
    Lier(TauxG, Cles::Taux_G);
    for (QLineEdit* taux : {TauxPM, TauxG})
        taux->setText(Nombres::Montrer(taux->text()));
    Lier(nombre_semaines, Cles::Nbr_Semaines);
    return cadre;
}

QWidget* FenetreParametres::Options()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Options", "Options:");
    auto* grille = new QGridLayout;
    grille->setVerticalSpacing(0);
    grille->setHorizontalSpacing(Apparence::Pas);
    Cadres::Contenu(cadre)->addLayout(grille);
    auto *OpOffice93 = Nomme<QRadioButton>("OpOffice93", "Office 93-97"), *OpOffice = Nomme<QRadioButton>("OpOffice", "Office 2007");
    OpOffice93->setChecked(true);
    grille->addWidget(OpOffice93, 0, 0);
    grille->addWidget(OpOffice, 0, 1);
    Lier(OpOffice, Cles::Office2007, true);

    struct Option
    {
        const char *nom, *texte;
        Cle<bool> cle;
        bool aussitot = false;
    };
    int place = 2;
    for (const Option& option : {Option{"Chk_ODBC", "Base Réseau", Cles::ODBC_Sys}, {"Chk_Bordure", "Bordure Ar. plan", Cles::WBordure},
             {"Chk_TPV", "TP Visible", Cles::TPVisible, true}, {"Chk_CV", "Charge Visible", Cles::CVisible, true},
             {"Chk_Presence_R", "Présence Réelle", Cles::Presence_Reelle},
             {"Chk_AbsCR", "Abs. Col. Réelle", Cles::Absence_Globale_Reelle}}) {
        auto* choix = Nomme<QCheckBox>(option.nom, option.texte);
        Lier(choix, option.cle, option.aussitot);
        grille->addWidget(choix, place / 2, place % 2);
        ++place;
    }

    QLineEdit* epaisseur_trait = Champ("Text31", 40);
    Cadres::Formulaire fiche(Cadres::Contenu(cadre));
    fiche.Ajouter("Ep. Trait Imprimante:", epaisseur_trait);
    Ajouter(fiche, "Proxy:", Champ("Text40"), Cles::Mail_Proxxy);
    epaisseur_trait->setText(QString::number(contexte.reglages.Lire(Cles::WPrinter)));
    reglages.push_back({[epaisseur_trait] { return epaisseur_trait->text(); },
        [this, epaisseur_trait] { contexte.reglages.Ecrire(Cles::WPrinter, std::max(1, int(Nombres::Valeur(epaisseur_trait->text())))); }});
    return cadre;
}

QWidget* FenetreParametres::Mail()
{
    QGroupBox* cadre = Cadres::Groupe("Frame_Mail", "Mail");
    Cadres::Formulaire fiche(Cadres::Contenu(cadre));
    QLineEdit *expediteur = Champ("Text32"), *serveur = Champ("Text33"), *mot_de_passe = Champ("Text39");
    Ajouter(fiche, "De :", expediteur, Cles::Mail_From);
    Ajouter(fiche, "Serveur SMTP :", serveur, Cles::Mail_Smtp);
    fiche.Ajouter("Mot de passe :", mot_de_passe);
    Ajouter(fiche, "Port:", Champ("Text38", 60), Cles::Mail_Port);
    Ajouter(fiche, "CC:", Champ("Text34"), Cles::Mail_Cc);
    mot_de_passe->setEchoMode(QLineEdit::Password);
    mot_de_passe->setText(contexte.reglages.Lire_Secret(Cles::Mail_Pw));
    // The password is for what stands beside it.
    const auto montre = [=] { return QStringList{expediteur->text(), serveur->text(), mot_de_passe->text()}.join('\n'); };
    reglages.push_back(
        {montre, [=, this] { Garder_Mot_De_Passe(contexte.reglages, mot_de_passe->text(), expediteur->text(), serveur->text()); }});
    return cadre;
}

void FenetreParametres::Ajouter(Cadres::Formulaire& fiche, const QString& texte, QLineEdit* champ, const Cles::Texte& cle)
{
    fiche.Ajouter(texte, champ);
    Lier(champ, cle);
}

void FenetreParametres::Lier(QLineEdit* champ, const Cles::Texte& cle)
{
    champ->setText(contexte.reglages.Lire(cle));
    champ->setCursorPosition(0);
    Lier(champ, cle.section, cle.nom, [=, this] { contexte.reglages.Ecrire(cle, champ->text()); });
}

void FenetreParametres::Lier(QLineEdit* champ, const Cle<int>& cle)
{
    champ->setText(QString::number(contexte.reglages.Lire(cle)));
    Lier(champ, cle.section, cle.nom, [=, this] { contexte.reglages.Ecrire(cle, Nombres::Entier(champ->text())); });
}

void FenetreParametres::Lier(QAbstractButton* choix, const Cle<bool>& cle, bool aussitot)
{
    choix->setChecked(contexte.reglages.Lire(cle));
    const auto ecrire = [=, this] { contexte.reglages.Ecrire(cle, choix->isChecked()); };
    if (aussitot) {
        Relier(choix, &QAbstractButton::toggled, this, ecrire);
        immediats.emplace_back(choix, choix->isChecked());
    } else {
        reglages.push_back({[=] { return QString::number(choix->isChecked()); }, ecrire});
    }
}

// What another station has stored there meanwhile is told before it is replaced.
void FenetreParametres::Lier(const QLineEdit* champ, const char16_t* section, const char16_t* nom, const std::function<void()>& ecrire)
{
    const auto stocke = [=, this] { return contexte.reglages.Lire(section, nom); };
    const auto verifier = [=, vu = stocke()](const QString& lu) mutable {
        const QString autre = stocke();
        if (std::exchange(vu, autre) != autre && autre != lu && autre != champ->text())
            throw ErreurChamp(Nom_Du_Champ(champ, QString::fromUtf16(nom)),
                Traduit("un autre poste y a mis « %1 ». Enregistrez encore pour garder votre texte.").arg(autre));
    };
    reglages.push_back({[=] { return champ->text(); }, ecrire, {}, verifier});
}

bool FenetreParametres::En_Saisie() const
{
    return types->En_Saisie() || horaires->En_Saisie()
        || std::ranges::any_of(reglages, [](const Reglage& reglage) { return reglage.montre() != reglage.lu; })
        || std::ranges::any_of(findChildren<Fiche*>(), [](const Fiche* fiche) { return fiche->Table().En_Saisie(); });
}

// What was wrong in an older file and was not touched does not bar the rest.
void FenetreParametres::Verifier() const
{
    horaires->Comprendre();
    if (horaires->Duree_Seance() < 1)
        throw Erreur(Traduit("La durée des séances doit être d'une minute au moins."));
    // From the third semester on, the study plan is found by it: without it no session could be entered there.
    if (const int semaines = Nombres::Entier(nombre_semaines->text()); semaines < 1 || semaines > 53)
        throw Erreur(Traduit("Le nombre de semaines doit être entre 1 et 53."));
    if (jour_rentree->isModified() || annee_emploi->isModified())
        if (Rentree().year() < 1900)
            throw Erreur(Traduit("Le jour de la rentrée et l'année ne forment pas une date."));
    Colonne nombre;
    nombre.type = "SINGLE";
    for (const char* taux : {"TauxPM", "TauxG"}) {
        nombre.nom = findChild<QLabel*>(QStringLiteral("Lbl_") + taux)->text().remove(':').simplified();
        auto* champ = findChild<QLineEdit*>(taux);
        champ->setText(Nombres::Montrer(Champs::Texte(nombre, Champs::Valeur(nombre, champ->text()))));   // as the reports read it
    }
    horaires->Verifier_Horaires();
    horaires->Verifier_Apres_Midi();
}

// The year alone, while no day is told.
QDate FenetreParametres::Rentree() const
{
    const QString jour = jour_rentree->text().trimmed();
    return QDate::fromString((jour.isEmpty() ? "1/9" : jour) + '/' + annee_emploi->text().trimmed(), "d/M/yyyy");
}

void FenetreParametres::Valider()
{
    Verifier();
    const int avant = Horaires::Jour_Absent(contexte.etablissement.Premier_Jour);
    const bool autres_heures = horaires->En_Saisie();
    QScopedValueRollback garde(stockees);   // of a save that fails nothing is stored
    // The settings of the station are written once the file has taken the rest. When they can't be, nothing of the window is stored.
    contexte.reglages.Ecrire_Ensemble([this] {
        Fiche::Ensemble(contexte.base, findChildren<Fiche*>(), [this] {
            etablissement->Ecrire();
            rentree->Ecrire();
            listes->Ecrire();
            horaires->Ecrire();
            types->Ecrire();
            Ecrire_Reglages();
        });
    });
    stockees.clear();
    garde.commit();
    horaires->Lire_Horaires();
    types->Relire();
    Retenir_Reglages();
    contexte.Relire_Etablissement();
    emit Enregistre();
    QString dit = Traduit("Paramètres enregistrés");
    if (autres_heures && !contexte.base.Lire("SELECT 1 FROM `Emplois` LIMIT 1").Vide())
        dit += '\n' + Traduit("Les séances déjà placées gardent leurs heures.");
    if (autres_heures && (Masques::Marques(contexte.base, "Refus") || Masques::Marques(contexte.base, "Souhaits")))
        dit += '\n' + Traduit("Refus et souhaits gardent leur numéro de séance : vérifiez ceux dont l'heure a changé.");
    if (const int duree = horaires->Duree_Des_Lignes(); duree > 0 && std::abs(duree - horaires->Duree_Seance()) >= minutes_d_ecart)
        dit += '\n'
            + Traduit("Vos séances durent %1 minutes, et « Durée des Séances » en dit %2 : corrigez-la.")
                  .arg(duree)
                  .arg(horaires->Duree_Seance());
    if (const auto parties = Calendrier::Parties_Melees(Calendrier::Tranches(contexte.base))) {
        const Langue langue = contexte.textes.langue;
        dit += '\n'
            + Traduit("« %1 » finit après le début de « %2 ». Corrigez cette fin si c'est un oubli, sinon voyez le manuel.")
                  .arg(parties->first.Nom_Montre(langue), parties->second.Nom_Montre(langue));
    }
    Afficher_Message(dit);
    if (const int absent = Horaires::Jour_Absent(contexte.etablissement.Premier_Jour); absent != avant)
        Annoncer_Jour_Absent(absent);
}

void FenetreParametres::Retenir_Ligne(const Fiche* fiche, const QString& ancien, const QString& nouveau)
{
    const auto connue
        = std::ranges::find_if(stockees, [&](const Stockee& une) { return une.fiche == fiche && !ancien.isEmpty() && une.nom == ancien; });
    if (connue == stockees.end())
        stockees.push_back({fiche, ancien, nouveau});
    else if (connue->avant.isEmpty() && nouveau.isEmpty())   // added, and gone again
        stockees.erase(connue);
    else
        connue->nom = nouveau;
}

QString FenetreParametres::Dire_Stockees() const
{
    QStringList gardees;
    for (const auto& [fiche, avant, nom] : stockees)
        gardees << (nom.isEmpty()                 ? Traduit("%1 (n'existe plus)").arg(avant)
                : avant.isEmpty() || avant == nom ? nom
                                                  : Traduit("%1 (avant : %2)").arg(nom, avant));
    for (const auto& [choix, avant] : immediats)
        if (choix->isChecked() != avant)
            gardees << Traduit("%1 : %2").arg(choix->text(), Traduit(avant ? "Non" : "Oui"));
    return gardees.isEmpty() ? QString() : Messages::Avec_Liste(Traduit("« Non » garde ce qui est déjà enregistré :"), gardees);
}

void FenetreParametres::Retenir_Reglages()
{
    for (Reglage& reglage : reglages)
        reglage.lu = reglage.montre();
    for (auto& [choix, avant] : immediats)
        avant = choix->isChecked();
}

void FenetreParametres::Ecrire_Reglages()
{
    contexte.reglages.Ecrire(Cles::Seance_Typique, horaires->Duree_Seance());
    if (!horaires->Debut_Apres_Midi().isEmpty())
        contexte.reglages.Ecrire(Cles::Seance_AM, horaires->Debut_Apres_Midi());
    contexte.reglages.Ecrire(Cles::FirstDay, Nombres::Entier(premier_jour->text()));
    for (const Reglage& reglage : reglages)
        if (reglage.montre() != reglage.lu) {   // what another station has chosen since stays
            if (reglage.verifier)
                reglage.verifier(reglage.lu);
            reglage.ecrire();
        }
}

// The sessions of that day are out of sight from now on.
void FenetreParametres::Annoncer_Jour_Absent(int jour)
{
    const QString nom = Position{jour, 1}.Jour();
    const int seances = contexte.base.Lire("SELECT COUNT(*) FROM `Emplois` WHERE `Seance` LIKE ?", {nom + '%'})[0].Entier(0);
    if (seances > 0)
        Messages::Dire(this,
            Traduit("La semaine ne montre plus ce jour : %1. Ses %2 séances restent enregistrées et comptent.")
                .arg(Traduire_Jour(nom, contexte.textes.langue), QString::number(seances)));
}

void FenetreParametres::Creer_Semaines()
{
    if (!Attente::Tout_Regler())
        return;
    if (!Messages::Demander(this,
            Traduit("Remplacer tous les semestres par une période pour chaque semaine ?") + '\n'
                + Traduit("L'emploi d'avant reste dans « Backup ».")))
        return;
    Tranches::Creer_Semaines(
        contexte.base, jour_rentree->text().trimmed().isEmpty() ? QDate() : Rentree(), Nombres::Entier(nombre_semaines->text()));
    listes->Relire_Tranches();
    Afficher_Message(Traduit("Tranches Horaires Générées"));
}
