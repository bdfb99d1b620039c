#include "report/viewer/Expedition.h"

#include "common/output/Envoi.h"
#include "common/output/NomsFichiers.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "report/loads/Charges.h"
#include "report/main/Vocabulaire.h"
#include "report/viewer/PagesRapport.h"

namespace Rapports
{
namespace
{
// What the page's heading tells, so that no list replaces another.
QString Nom_Du_Fichier(const Contexte& contexte, const Rapport& rapport)
{
    const Demande& demande = rapport.demande;
    const Fiche& fiche = Fiche_De(demande.code);
    const bool dates = fiche.Offre(Option::Dates) && demande.code != Code::Bilan_Etudiants;   // which counts by semester, too
    QStringList parties{rapport.Titre_Fichier};
    if (fiche.Offre(Option::Tournee) && !demande.nom.isEmpty()) {   // the subtitle may be a namesake's
        QStringList tous;
        for (const Destinataire& entree : Entrees(contexte, {.code = demande.code}))
            tous << entree.Nom;
        parties << Nom_Distinct(demande.nom, tous, Nettoyer_Nom_Fichier);
        if (dates)
            parties << Nom_Dates(demande.periode.debut, demande.periode.fin);
    } else {
        parties << rapport.Sous_Titre;   // with the dates of a report that has some
    }
    if (!dates)
        parties << rapport.Texte_Periode;
    parties.removeAll(QString());
    return Nettoyer_Nom_Fichier(parties.join(" - "));
}

// Such a page only tells the office what it has left undone.
bool Sans_Charge(const Rapport& rapport)
{
    return rapport.rangees.lignes.empty() && rapport.Note_Rapport.endsWith(Note_Sans_Charge({}));
}
}

QString Emettre_Rapport(
    const Contexte& contexte, const Rapport& rapport, const QByteArray& pdf, const Sortie& sortie, const QString& partie)
{
    QString nom = Nom_Du_Fichier(contexte, rapport);
    if (!partie.isEmpty())
        nom += " - " + Nettoyer_Nom_Fichier(partie);
    return sortie.Emettre_Pdf(pdf, Fichiers::Chemin("Data/Tmp"), nom, rapport.Intitule());
}

Courriel Courriel_Rapport(const Rapport& rapport, const QString& fichier)
{
    if (Sans_Charge(rapport))
        throw Erreur(Traduit("Sa charge n'est pas dans la liste exportée : le rapport n'est pas envoyé."));
    const QString adresse = rapport.demande.acheminement.adresse.trimmed();
    if (adresse.isEmpty())
        throw Erreur(Traduit("Pas d'adresse : le rapport est écrit en PDF, mais il n'est pas envoyé."));
    return {.de = {},
        .a = adresse,
        .objet = Traduit("%1 : %2").arg(rapport.Intitule(), Texte_Date(QDate::currentDate())),
        .html = rapport.Intitule().toHtmlEscaped(),
        .page = Fichiers::Trouver("Rapport_Ens.html"),
        .piece_jointe = fichier};
}

std::optional<QString> Expedier(const Contexte& contexte, Rapport rapport, const Sortie& sortie, const Suivi& suivi,
    const std::function<bool(const QString&)>& attendre)
{
    const GrilleRapport grille(contexte, std::move(rapport));
    const Rapport& source = grille.Source();
    if (Sans_Charge(source) && !source.demande.acheminement.Avec_EMail)
        throw Erreur(source.Note_Rapport.trimmed());
    const PagesRapport pages(contexte, grille, Aspect::De(source));
    const std::optional<QByteArray> pdf = pages.En_Pdf(1, pages.Nbr_Pages(), suivi);
    if (!pdf)
        return {};
    const QString fichier = Emettre_Rapport(contexte, source, *pdf, sortie);
    QString etat;
    if (source.demande.acheminement.Avec_EMail)
        Envoyer_Mail_Et_Attendre(
            contexte.reglages, Courriel_Rapport(source, fichier), Liaison::Chiffree, [&](const QString& dit) { etat = dit; },
            [&] { return !attendre(etat); });
    return fichier;
}
}
