#include "report/chooser/Choix.h"

#include "common/output/Tirages.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/Serie.h"
#include "controls/windows/Entree.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "report/chooser/OptionsGenerales.h"
#include "report/chooser/Panneau.h"
#include "report/chooser/PanneauOptions.h"
#include "report/chooser/Repartiteur.h"
#include "report/viewer/Expedition.h"

#include <QBoxLayout>
#include <QCloseEvent>
#include <QComboBox>
#include <QDir>
#include <QFileInfo>
#include <QLabel>
#include <QScopeGuard>
#include <QTimer>

namespace Rapports
{
namespace
{
constexpr int largeur_options = 480;   // pixels
constexpr int entre_evenements = 50;   // milliseconds of long work between two looks at "Annuler"
}

Choix::Choix(Contexte& contexte)
    : contexte(contexte), generales(new OptionsGenerales(contexte)), options(new PanneauOptions(contexte, *generales)),
      choix_rapport(Nomme<QComboBox>("Combo1")), valider(new KiFlaXP("Command1", "OK", "valider")),
      annuler(new KiFlaXP("CmdAnnuler", "Annuler", "annuler")), compte(Apparence::Titre("Label9", {})), message(Nomme<QLabel>("Label10"))
{
    for (const Code code : Catalogue(contexte))
        choix_rapport->addItem(Fiche_De(code).Nom(), int(code));
    choix_rapport->setMaxVisibleItems(choix_rapport->count());
    choix_rapport->setFont(Apparence::Police(13, QFont::DemiBold));
    options->setFixedWidth(largeur_options);
    message->setTextFormat(Qt::PlainText);
    message->setWordWrap(true);
    message->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
    valider->Confirmer();
    Confirmer_Par_Entree(this, valider);
    auto* quitter = new KiFlaXP("Cmd_Quit", "Quitter", "fermer");

    auto* titre = new QHBoxLayout;
    titre->addWidget(Apparence::Titre("Label1", "Sélectionnez une liste des :"), 1);
    titre->addWidget(Apparence::Etiquette("Label8", Traduit("Version %1").arg(version_suite.Texte())));
    auto* rapport = new QHBoxLayout;
    rapport->addWidget(Apparence::Etiquette("Label2", "Liste des :", choix_rapport));
    rapport->addWidget(choix_rapport, 1);
    auto* cadres = new QHBoxLayout;
    cadres->addWidget(options);
    cadres->addWidget(generales);
    auto* barre = new QHBoxLayout;
    barre->addWidget(compte);
    barre->addWidget(message, 1);
    for (KiFlaXP* bouton : {valider, annuler, quitter}) {
        bouton->setMinimumWidth(92);
        barre->addWidget(bouton);
    }
    auto* tout = new QVBoxLayout(this);
    tout->setSizeConstraint(QLayout::SetFixedSize);
    for (QBoxLayout* partie : {titre, rapport, cadres, barre})
        tout->addLayout(partie);

    Relier(choix_rapport, &QComboBox::currentIndexChanged, this, [this] { Choisir_Rapport(); });
    Relier(generales, &OptionsGenerales::Departement_Change, this, [this] { options->Remplir_Listes(); });
    Relier(generales, &OptionsGenerales::Tranche_Changee, this, [this] { options->Fixer_Periode(); });
    Relier(valider, &KiFlaXP::clicked, this, [this] { Valider(); });
    Relier(annuler, &KiFlaXP::clicked, this, [this] { Arreter(); });
    Relier(quitter, &KiFlaXP::clicked, this, [this] { close(); });
    Choisir_Rapport();
    Regler_Boutons();
    choix_rapport->setFocus();
    Preparer(this, contexte, "Choix");
    A_Chaque_Activation(this, [this] { Relire(); });
}

// What another window or program may have changed.
void Choix::Relire()
{
    generales->Relire_Sortie();
    if (!tache.Occupee() && a_montrer.empty())
        options->Relire_Listes();
}

void Choix::Choisir_Rapport()
{
    const Code code = Code(choix_rapport->currentData().toInt());
    compte->clear();
    message->clear();
    if (!choisi || !Meme_Genre(*choisi, code)) {
        generales->Commencer(Fiche_De(code).Offre(Option::Un_Semestre));
        options->Commencer(code);
    }
    choisi = code;
    options->Choisir_Rapport(code);
}

void Choix::Valider()
{
    compte->clear();
    message->clear();
    contexte.Relire_Etablissement();   // its name or year may have been corrected since
    options->Relire_Listes();
    options->Lire_Seuils();
    Demande demande = options->Demandee();
    Verifier_Droit(contexte, demande.code);
    if (demande.code == Code::Matieres && demande.matieres.lesquelles == ChoixMatieres::Distribuees)
        Gr_Classe = demande.generales.Par_Categorie;
    demande.generales.Gr_Classe = Gr_Classe;

    const std::vector<Demande> demandes = options->Pour_Tous() ? Tournee(contexte, demande) : std::vector{demande};
    if (demandes.empty())
        throw Erreur(Traduit("La liste est vide"));
    const Acheminement& vers = demande.acheminement;
    const char* question = vers.Avec_EMail ? "Envoyer les rapports par courrier ? Nombre : %1" : "Imprimer les rapports ? Nombre : %1";
    if (vers.Auto_Impression && (vers.Avec_EMail || !vers.En_PDF) && demandes.size() > 1   // neither mail nor paper can be taken back
        && !Messages::Demander(this, Traduit(question).arg(demandes.size())))
        return;
    if (Fiche_De(demande.code).Est_Classeur()) {
        Travailler([&] { Faire_Classeurs(demande); });
    } else if (demande.acheminement.Auto_Impression) {
        Travailler([&] { Expedier_Tout(demandes); });
    } else {
        a_montrer.assign(demandes.begin(), demandes.end());
        Compteur_Auto = 0;
        Montrer_Suivante();
    }
}

void Choix::Travailler(const std::function<void()>& travail)
{
    const auto rendre = qScopeGuard([foyer = focusWidget()] {   // a locked control loses it
        if (foyer)
            foyer->setFocus();
    });
    depuis_evenements.start();
    auto echec = qScopeGuard([this] { message->clear(); });   // nothing is read any more
    tache.Faire(travail);
    echec.dismiss();
}

void Choix::Arreter()
{
    if (!a_montrer.empty())
        message->clear();   // it promises the next one
    a_montrer.clear();
    tache.Arreter();
}

void Choix::Regler_Boutons()
{
    const bool occupe = tache.Occupee() || !a_montrer.empty();
    for (QWidget* controle : std::initializer_list<QWidget*>{choix_rapport, options, generales, valider})
        controle->setEnabled(!occupe);
    annuler->setEnabled(occupe && !tache.Arret_Demande());
}

bool Choix::Avancer(int rang, int total, const QString& nom)
{
    compte->setText(QStringLiteral("%1/%2").arg(rang).arg(total));
    message->setText(nom);
    if (!depuis_evenements.hasExpired(entre_evenements))
        return !tache.Arret_Demande();
    depuis_evenements.start();
    return tache.Continuer();
}

// Nothing can be shown while another program keeps the file to itself.
void Choix::Annoncer_Lecture()
{
    message->setText(Traduit("Lecture de l'emploi… Si elle dure, un autre programme tient le fichier."));
    message->repaint();
}

void Choix::Montrer_Suivante()
{
    if (a_montrer.empty())
        return;
    const Demande demande = a_montrer.front();
    a_montrer.pop_front();
    Travailler([&] {
        auto echec = qScopeGuard([this] { a_montrer.clear(); });   // it ends the run
        if (!Fermer_Vue())
            return;
        const Sablier sablier;
        Annoncer_Lecture();
        std::optional<Rapport> rapport = Construire_Rapport(contexte, demande, std::bind_front(&Choix::Avancer, this));
        message->setText(rapport ? QString() : Traduit("Le rapport est arrêté."));
        if (!rapport)
            return;
        vue = std::make_unique<FrmData>(
            contexte, std::move(*rapport), [this, demande] { return Construire_Rapport(contexte, demande).value(); });
        echec.dismiss();
        if (++Compteur_Auto > 1 || !a_montrer.empty())
            compte->setText(QStringLiteral("%1/%2").arg(Compteur_Auto).arg(Compteur_Auto + std::ssize(a_montrer)));
        if (!a_montrer.empty())
            message->setText(Traduit("Fermez le rapport pour voir le suivant."));
        // Not at once: the viewer is still closing, and the next one takes its place.
        connect(vue.get(), &FrmData::Fermee, this,
            [this] { QTimer::singleShot(0, this, [this] { Messages::Proteger(this, [this] { Montrer_Suivante(); }); }); });
        vue->Ouvrir();
    });
}

bool Choix::Fermer_Vue()
{
    if (vue) {
        const QSignalBlocker muette(vue.get());   // its end shows the next report
        if (!vue->close())
            return false;
    }
    vue.reset();
    return true;
}

void Choix::Expedier_Tout(const std::vector<Demande>& demandes)
{
    const Acheminement& vers = demandes.front().acheminement;
    const Sortie sortie(contexte, vers.En_PDF || vers.Avec_EMail);
    QString fichier;
    int faits = 0;
    const auto attendre = [this](const QString& etat) {
        message->setText(etat);
        return !tache.Arret_Demande();
    };
    const auto expedier = [&](const Demande& demande, const Suivi& suivi) {
        std::optional<Rapport> rapport = Construire_Rapport(contexte, demande, suivi);
        if (const std::optional<QString> parti
            = rapport ? Expedier(contexte, std::move(*rapport), sortie, suivi, attendre) : std::nullopt) {
            fichier = *parti;
            ++faits;
        }
    };

    Serie::Bilan bilan;
    if (demandes.size() == 1) {
        const Sablier sablier;
        Annoncer_Lecture();
        expedier(demandes.front(), std::bind_front(&Choix::Avancer, this));
    } else {
        const auto nommer
            = Serie::Noms_De(contexte, Fiche_De(demandes.front().code).Par_Enseignant() ? Semestre::Enseignant : Semestre::Classe);
        const auto travail = [&](const QString& nom) { expedier(*std::ranges::find(demandes, nom, &Demande::nom), {}); };
        QStringList noms;
        for (const Demande& demande : demandes)
            noms << demande.nom;
        do {   // Serie::Avec_Reprises would print all reports as one, on one side of the paper
            const Serie::Bilan avant = std::exchange(bilan,
                tache.Derouler(nommer, noms, travail, [&](int n, const QString& nom) { Avancer(n, int(noms.size()), nommer(nom)); }));
            bilan.reussis += avant.reussis;
            if (avant.arretee && !std::exchange(bilan.arretee, true))
                bilan.suivant = avant.suivant;
            noms.clear();
            for (const Serie::Bilan::Echec& echec : bilan.echecs)
                noms << echec.nom;
        } while (Serie::Dire_Echecs(this, Fiche_De(demandes.front().code).Nom(), bilan));
    }
    const char* fait = vers.Avec_EMail ? "Rapports envoyés : %1" : !vers.En_PDF ? "Rapports imprimés : %1" : "Rapports écrits : %1";
    compte->clear();
    QString suite = !fichier.isEmpty() ? Montrer_Chemin(QFileInfo(fichier).path()) : faits > 0 ? sortie.Annonce({}) : QString();
    if (bilan.arretee)   // the clerk must know who has not had his report
        suite = bilan.Dire_Arret();
    else if (tache.Arret_Demande() && faits == 0)
        suite = Traduit("Le rapport est arrêté.");
    message->setText((Traduit(fait).arg(faits) + '\n' + suite).trimmed());
}

void Choix::Faire_Classeurs(const Demande& demande)
{
    const Sablier sablier;
    const auto propre = qScopeGuard([this] { compte->clear(); });
    message->setText(Traduit("Ouverture du classeur"));   // the office takes seconds to start
    tache.Continuer();
    QString en_cours;
    const Tirage tirage = Tirer_Classeurs(contexte, demande, [&](int rang, int total, const QString& chemin) {
        Avancer(rang, total, en_cours = QFileInfo(chemin).dir().dirName() + '/' + QFileInfo(chemin).fileName());
        return tache.Continuer();
    });
    if (tirage.faits == 0 && !tirage.arrete) {
        message->setText(Traduit("Aucune séance : il n'y a pas de feuille à faire."));
        return;
    }
    QDir dossier = QFileInfo(tirage.fichiers.value(0)).dir();
    if (demande.code == Code::Feuille_Presence)
        dossier.cdUp();   // one folder a class
    message->setText(Traduit("Feuilles faites : %1").arg(tirage.faits)
        + (tirage.arrete ? " · " + Traduit("Série arrêtée avant : %1").arg(en_cours) : QString())
        + (tirage.gardees == 0 ? QString() : " · " + Traduit("feuilles remplies, gardées à côté : %1").arg(tirage.gardees))
        + (tirage.fichiers.isEmpty() ? QString() : '\n' + Montrer_Chemin(dossier.path())));
}

void Choix::closeEvent(QCloseEvent*)
{
    Arreter();
    if (vue)
        vue->close();
    Messages::Proteger(this, [this] {
        generales->Enregistrer();
        options->Enregistrer();
    });
}
}
