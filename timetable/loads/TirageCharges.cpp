#include "timetable/loads/TirageCharges.h"

#include "common/output/ListeRapport.h"
#include "common/output/Modeles.h"
#include "common/output/NomsFichiers.h"
#include "common/run/Cles.h"
#include "controls/output/Sortie.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "timetable/loads/DocumentsCharge.h"
#include "timetable/loads/Honoraires.h"
#include "timetable/loads/TableCharges.h"
#include "timetable/loads/TextesCharge.h"

#include <QDir>
#include <QScopedValueRollback>
#include <QSet>

TirageCharges::TirageCharges(Contexte& contexte, Charges& charges, const Choix& choix)
    : contexte(contexte), charges(charges), choix(choix),
      dossiers(Dossiers::Creer_Chemin(contexte.Nom_Base, choix.tranche, choix.rattrapages, contexte.reglages))
{
    if (!choix.toute_annee)   // the year's sheets stay
        for (QString* dossier : {&dossiers.Chemin_Charges, &dossiers.Chemin_Excel})
            *dossier += "/Periode";
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Nom` FROM `Enseignant`"))
        tous << ligne.Texte("Nom").trimmed();
    if (choix.bilan)
        releves.emplace(contexte, *choix.bilan, Periode());
}

// One for each month, whichever semester is shown: two may meet within it, and a memo that was corrected must not lie beside the old one.
// What is told of one semester only stays with it.
QString TirageCharges::Dossier_Des_Dates(const QString& nom) const
{
    return (choix.toute_annee ? dossiers.Chemin_Donnees : dossiers.Chemin_Enseignants) + '/' + nom + '/'
        + Nom_Dates(choix.bilan->debut, choix.bilan->fin);
}

QString TirageCharges::Dossier() const
{
    return choix.bilan ? Dossier_Des_Dates("Honoraires") : dossiers.Chemin_Charges;
}

QStringList TirageCharges::Autres_Fichiers() const
{
    QSet<QString> siens;
    for (const QString& nom : tous)
        siens << Nom_Distinct(nom, tous);
    QStringList fichiers = QDir(Dossier()).entryList({"[!~]*.xls", "[!~]*.xlsx"}, QDir::Files);   // "~$…": one is open
    fichiers.removeIf([&](const QString& fichier) { return siens.contains(QFileInfo(fichier).completeBaseName()); });
    return fichiers;
}

void TirageCharges::Tirer(const QString& nom)
{
    bureautique = Classeur::Garder_Ouvert();   // it takes seconds to start: not before the progress window is there
    const ChargesEnseignant enseignant = charges.Calculer(nom, {1, 2, Charge::Annee, choix.tranche});
    const DossierCharge& dossier = enseignant.dossier;
    if (!choix.bilan) {
        anomalies << charges.Anomalies(dossier, enseignant[Periode()]);
    } else if (const QString anomalie = charges.Anomalie(dossier, enseignant[Periode()]); !anomalie.isEmpty()) {
        anomalies << Traduit("%1 : %2").arg(contexte.noms.Traduire_Nom(dossier.nom, Noms::Enseignant), anomalie);
    }
    QStringList echecs;
    const auto tenter = [&](const std::function<void()>& travail, Langue parlee) {
        const QScopedValueRollback langue(contexte.textes.langue, parlee);
        try {
            travail();
        } catch (const Erreur& erreur) {
            return erreur.Texte();
        }
        return QString();
    };
    // A failure is told in the words of the window.
    const Langue parlee = contexte.textes.langue, ecrite = Modeles::Langue_Page(contexte);
    for (const auto& travail : choix.bilan ? Exporter_Details_Charge(dossier) : Documents(enseignant))
        if (const QString echec = tenter(travail, ecrite); !echec.isEmpty()) {
            const QString dit = parlee == ecrite ? QString() : tenter(travail, parlee);
            echecs << (dit.isEmpty() ? echec : dit);
        }
    echecs.removeDuplicates();
    if (!echecs.isEmpty())
        throw Erreur(echecs.join('\n'));
}

TirageCharges::Travaux TirageCharges::Documents(const ChargesEnseignant& enseignant)
{
    const QString nom = enseignant.dossier.nom, fichier = Nom_Distinct(nom, tous, Corriger_Nom_Examen);
    lignes = TextesCharge(contexte).Lignes(enseignant.dossier, enseignant[Periode()]);
    return {
        [this, &enseignant] {
            if (!enseignant.dossier.connu)
                return;
            try {
                TableCharges::Enregistrer_Charges(contexte.base, {TableCharges::Composer(contexte, enseignant, Charge::Annee)}, false);
            } catch (const ErreurBase& erreur) {   // the documents don't need it
                if (erreur.cause != ErreurBase::Protegee)
                    throw;
            }
        },
        [=, this, &enseignant] {
            Modeles::Enregistrer(Generer_Charge_Word(contexte, enseignant, Periode()), contexte, Dossier(), fichier);
        },
        [=, this, &enseignant] {
            try {
                Enregistrer(Generer_Charge_Excel(contexte, enseignant, Periode(), choix.details), dossiers.Chemin_Excel, fichier, nom);
            } catch (const FicheIncomplete&) {   // his document is right
                sans_classeur << contexte.noms.Traduire_Nom(nom, Noms::Enseignant);
            }
        },
    };
}

TirageCharges::Travaux TirageCharges::Exporter_Details_Charge(const DossierCharge& dossier)
{
    const Releve releve = releves->Etablir(dossier);
    if (const QDate date = releves->Paye_Pendant_Un_Examen(releve, dossier.nom); date.isValid() && !std::exchange(examen_dit, true))
        anomalies.prepend(
            Traduit("Cours payés pendant les examens (par exemple %1, le %2) : vérifiez les dates des semestres.")
                .arg(contexte.noms.Traduire_Nom(dossier.nom, Noms::Enseignant), Calendrier::Date_Longue(date, contexte.textes.langue)));
    const auto deux = std::ranges::adjacent_find(releve, [](const SeanceTenue& une, const SeanceTenue& suivante) {
        return une.date == suivante.date && une.Heures() > 0 && suivante.Heures() > 0 && une.horaire.Chevauche(suivante.horaire);
    });
    if (deux != releve.end())
        anomalies << Traduit("%1 : deux séances payées à la même heure, le %2")
                         .arg(contexte.noms.Traduire_Nom(dossier.nom, Noms::Enseignant),
                             Calendrier::Date_Longue(deux->date, contexte.textes.langue));
    Repartition taux = dossier.connu ? Taux_Payes(contexte, dossier) : Repartition();
    const QString lui = contexte.noms.Nom_Offert(dossier.nom, Noms::Enseignant);
    if (releves->Sans_Presence(dossier))
        (taux == Repartition() ? sans_rien : sans_presence) << lui;
    else if (taux == Repartition() && std::ranges::any_of(releve, [](const SeanceTenue& s) { return s.Heures() > 0; }))
        sans_taux << lui;
    if (taux == Repartition())   // that is told already
        taux = {1, 1, 1};
    const auto impayee = [&](const SeanceTenue& s) {
        const auto& [C, TD, TP] = s.conversion;
        return s.Heures() > 0
            && (s.conversion == Repartition() || (C > 0 && taux.C == 0) || (TD > 0 && taux.TD == 0) || (TP > 0 && taux.TP == 0));
    };
    if (const auto impayees = std::ranges::count_if(releve, impayee))
        anomalies << Traduit("%1 : %2").arg(contexte.noms.Traduire_Nom(dossier.nom, Noms::Enseignant),
            Traduit("séances pas entièrement payées (vérifiez leur type et les taux horaires) : %1").arg(impayees));
    for (const SeanceTenue& seance : releve)
        if (seance.Heures() > 0 && seance.date > QDate::currentDate())
            a_venir = std::max(a_venir, seance.date);
    const QStringList tableau = Lignes_Releve(releve, contexte);
    const QString fichier = Nom_Distinct(dossier.nom, tous);
    lignes = QStringList{TextesCharge(contexte).Entete(dossier), QString()} + tableau;
    return {
        [=, this, &dossier] {
            Contenu::Ecrire(tableau);
            const QString presences = Dossier_Des_Dates("Presences");
            if (choix.details || Fichiers::Existe(presences + '/' + fichier + '.' + Modeles::Extension(contexte, "xls")))
                Modeles::Enregistrer(Generer_Releve(contexte, dossier.nom, releve, *choix.bilan), contexte, presences, fichier);
        },
        [=, this, &dossier] {
            const std::optional<Intervalle> dates = choix.dates_visibles ? choix.bilan : std::nullopt;
            Enregistrer(Generer_Memoire_Honoraire(contexte, dossier, releve, dates), Dossier(), fichier, dossier.nom);
        },
    };
}

void TirageCharges::Enregistrer(const Classeur& classeur, const QString& dossier, const QString& fichier, const QString& enseignant) const
{
    Modeles::Enregistrer(classeur, contexte, dossier, fichier);
    const Sortie sortie(contexte, true, contexte.reglages.Lire(Cles::Type_Fichier));
    const QString nom = Nom_Distinct(enseignant, tous);
    if (choix.pdf || Fichiers::Existe(dossier + '/' + nom + '.' + sortie.Extension()))
        sortie.Emettre(classeur, dossier, nom);
}
