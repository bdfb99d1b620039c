#include "program/Demarrage.h"

#include "common/output/Tirages.h"
#include "common/run/Cles.h"
#include "common/run/Droits.h"
#include "common/run/Installation.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "controls/windows/frmLogin.h"
#include "platform/AttenteBase.h"
#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "skin/Habillage.h"

#include <QApplication>
#include <QScreen>
#include <QTemporaryDir>

#include <cstdio>

namespace
{
constexpr int largeur_minimale = 1000;   // pixels of the screen

bool Ecran_Suffit()
{
    const QScreen* ecran = QGuiApplication::primaryScreen();
    if (ecran->size().width() * ecran->devicePixelRatio() >= largeur_minimale)   // an enlarged display has room enough
        return true;
    Messages::Avertir(nullptr,
        Traduit("Trevalmora Fonctionne avec une Résolution Minimale de l'Ecran:") + "\n          1024*768\n"
            + Traduit("Veuillez Changer Cette Résolution"),
        "TREVALMORA");
    return false;
}

// A step whose failure is told, and stops nothing.
bool Tenter(bool sans_temoin, const std::function<void()>& etape)
{
    if (!sans_temoin)
        return Messages::Proteger(nullptr, etape);
    try {
        etape();
        return true;
    } catch (const std::exception& erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return false;
    }
}

// The texts as they were shipped, for a program folder whose own are lost.
QString Textes_Livres()
{
    static const QTemporaryDir dossier;
    const QString chemin = dossier.filePath("Language.mdb");
    Fichiers::Ecrire(chemin, Fichiers::Lire(":/Language.mdb"));
    return chemin;
}

// Without one the setting holds.
std::optional<Langue> Langue_Demandee(const LigneCommande& ligne)
{
    if (const std::optional<Langue> langue = ligne.Langue())
        qputenv(Demarrage::langue_demandee, Mot_Langue(*langue).toLatin1());
    const QString mot = qEnvironmentVariable(Demarrage::langue_demandee);
    return mot.isEmpty() ? std::nullopt : std::optional(Langue_De(mot));
}

void Choisir_Langue(Contexte& contexte, const LigneCommande& ligne, bool sans_temoin)
{
    const QString textes = Fichiers::Trouver("Language.mdb");
    if (textes.isEmpty() && sans_temoin)
        std::fputs("Pas de Language.mdb\n", stderr);
    else if (textes.isEmpty())
        Messages::Dire(nullptr, "Pas de Language.mdb");
    const bool siens = !textes.isEmpty() && Tenter(sans_temoin, [&] { contexte.Ouvrir_Langue(textes); });
    if (siens || Tenter(sans_temoin, [&] { contexte.Ouvrir_Langue(Textes_Livres()); }))
        contexte.textes.langue = Langue_Demandee(ligne).value_or(contexte.textes.langue);
    Appliquer_Apparence(*qApp, contexte.textes.langue);
}

void Ouvrir_Base(Contexte& contexte, Demarrage::Donnees donnees)
{
    if (donnees != Demarrage::Fichier_Ou_Serveur || !contexte.Ouvrir_Serveur())
        Ouvrir_Emplois(contexte);
}

// A login counts in the timetable where it was made. The server stands in for the file of the program folder.
bool Est_Valable(const Billet& billet, const Contexte& contexte, const Demarrage& demarrage)
{
    const bool ici
        = billet.emploi == Billet::Emploi_Ouvert(contexte) || (contexte.base.Sur_Serveur() && Installation::Est_Sien(billet.emploi));
    return ici && std::ranges::count(demarrage.domaines, billet.utilisateur.domaine) > 0;
}

bool Demander_Connexion(Contexte& contexte, const Demarrage& demarrage, const LigneCommande& ligne)
{
    auto* connexion = new frmLogin(contexte, frmLogin::Entree, nullptr, demarrage.domaines);
    if (ligne.Contient("Normal"))
        connexion->Proposer_Domaine(Utilisateur::Normal);
    Habillage::Habiller(connexion, contexte);
    return connexion->exec() == QDialog::Accepted;
}
}

bool Demarrer(Contexte& contexte, const Demarrage& demarrage, const LigneCommande& ligne, const std::optional<Billet>& billet)
{
    Appliquer_Apparence(*qApp, Langue::Francais);
    EcritureSure::Achever_Ensembles(Fichiers::Situer("Styles"));
    bool reglages_perdus = false;
    Tenter(true, [&] { reglages_perdus = Reglages::Ecarter_Abimes(); });
    contexte.skins.Skin_Actif = ligne.Skin().value_or(contexte.reglages.Lire(Cles::SKin));
    contexte.skins.Concordance = contexte.reglages.Lire(Cles::ConCordance);
    if (demarrage.principal && ligne.Contient("RAZ"))
        Messages::Proteger(nullptr, [&] { contexte.reglages.Effacer_Tout(); });
    const bool sans_temoin = demarrage.sans_temoin && demarrage.sans_temoin(ligne);
    Choisir_Langue(contexte, ligne, sans_temoin);
    if (demarrage.grand_ecran && !Ecran_Suffit())
        return false;
    AttenteBase::Annoncer(
        Traduit("Un instant : l'emploi se fait attendre. Un autre poste l'occupe, ou le réseau est lent."), Traduit("Ne plus attendre"));
    const bool setup = demarrage.principal ? ligne.Contient("Setup") : demarrage.base != Demarrage::Sans_Base && ligne.Texte() == "Setup";
    Tenter(sans_temoin, [&] { Installation::Definir_Sources(contexte.reglages, setup); });
    if (reglages_perdus)
        Tenter(sans_temoin, [] {
            throw Erreur(Traduit("Les réglages de ce poste étaient endommagés : ils reprennent leurs valeurs de départ.") + '\n'
                + Traduit("Le menu « Emplois » dit quel emploi est ouvert."));
        });

    contexte.Installation_Locale
        = Installation::Est_Locale(Fichiers::Dossier_Programme()) && !ligne.Contient("Net") && (!billet || billet->Installation_Locale);
    contexte.Connexion_Exigee = demarrage.connexion == Demarrage::Toujours || !contexte.Installation_Locale || ligne.Contient("/P");
    const bool sans_base = demarrage.base == Demarrage::Sans_Base;
    if (demarrage.principal || sans_temoin || (sans_base && !contexte.Connexion_Exigee))
        return true;

    if (sans_base)   // who changes what all share logs in there, not in a timetable of his own
        contexte.base = Base::Fichier(Fichiers::Chemin("Brox.mdb"));
    else
        Ouvrir_Base(contexte, demarrage.base);
    if (billet && Est_Valable(*billet, contexte, demarrage))
        contexte.Connecter(billet->utilisateur);
    if (contexte.Connexion_Due() && !Demander_Connexion(contexte, demarrage, ligne))
        return false;
    if (sans_base) {
        Droits::Exiger_Ecriture(contexte);
        contexte.base = Base();   // it served for the login
    }
    return true;
}

QString Expliquer_Refus(const Erreur& erreur, const QString& conseil)
{
    const auto* de_la_base = dynamic_cast<const ErreurBase*>(&erreur);
    return de_la_base && de_la_base->cause == ErreurBase::Occupee ? erreur.Texte() : conseil + "\n\n" + erreur.Texte();
}

void Ouvrir_Emplois(Contexte& contexte)
{
    try {
        contexte.Ouvrir_Base(contexte.reglages.Lire(Cles::Base));
        if (const QString& chemin = contexte.base.Chemin(); !Installation::Est_Sien(chemin))
            QGuiApplication::setApplicationDisplayName(Montrer_Chemin(chemin));   // in the title of every window: two timetables look alike
    } catch (const Erreur& erreur) {
        throw Erreur(Expliquer_Refus(erreur, Traduit("Assurez-vous que la base soit présente\n ou Changez d'Emploi")));
    }
}
