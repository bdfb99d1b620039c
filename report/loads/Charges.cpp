#include "report/loads/Charges.h"

#include "common/output/ListeRapport.h"
#include "common/run/Cles.h"
#include "common/run/Numerotes.h"
#include "common/school/CalculCharges.h"
#include "common/school/SceauCharge.h"
#include "platform/Erreur.h"
#include "platform/Traduction.h"
#include "report/lists/Enseignants.h"
#include "report/lists/Lecture.h"
#include "report/lists/Recherches.h"
#include "report/main/Vocabulaire.h"

#include <set>

namespace Rapports
{
namespace
{
// A teacher must not be shown, or sent, what another timetable, or an earlier one, says of him.
Contenu::Provenance Verifier_Provenance(const Contexte& contexte, const QStringList& lignes)
{
    const Textes& textes = contexte.textes;
    const std::optional<Contenu::Provenance> provenance = Contenu::Lire_Provenance(lignes);
    if (!provenance)
        throw Erreur(Traduit("Le fichier exporté n'est pas une liste de charges, ou il vient d'une version antérieure."));
    if (!Base::Egaux(provenance->emploi, Contenu::Provenance::De(contexte).emploi))
        throw Erreur(Traduit("La liste exportée est celle d'un autre emploi : %1").arg(provenance->emploi));
    if (lignes.first() != provenance->Titre(textes.Texte(Numerote::Titre_Charges)))
        throw Erreur(Traduit("La liste exportée est dans une autre langue."));
    return *provenance;
}

// Whether its due load, overtime and fee are those of the year.
bool Est_De_L_Annee(const Rangees& charges, const QVariantList& ligne)
{
    return ligne[charges.Colonne("Periode")].toInt() == 0;
}

// The list cannot tell apart who has the same title and the same Arabic name: neither gets the fees of the other.
bool A_Un_Homonyme(const Contexte& contexte, const QString& enseignant)
{
    const QString cle = Contenu::Cle(contexte, enseignant);
    return std::ranges::any_of(Noms_Distincts(Lecture(contexte, {}).Colonne("Enseignant", "Nom")),
        [&](const QString& autre) { return !Base::Egaux(autre, enseignant) && Contenu::Cle(contexte, autre) == cle; });
}
}

Rangees Liste_Charges(const Contexte& contexte, const Generales& generales, const ChoixCharges& choix)
{
    Condition condition = Condition().Egale("Département", generales.departement).Choisie("Statut", choix.statut);
    if (choix.Supplementaires)
        condition.Et("`Somme`>0");
    Rangees charges = Rangees::Lire(contexte.base, "Charges", condition, {"Nom"});
    // By its code: the title behind it is the one that the grade had when the loads were computed.
    if (!choix.grade.isEmpty())
        std::erase_if(charges.lignes, [&, grade = charges.Colonne("GradeL")](const QVariantList& ligne) {
            return !ligne[grade].toString().startsWith('(' + choix.grade + ')', Qt::CaseInsensitive);
        });
    // What is missing from a year that has no sessions yet is nobody's shortfall.
    if (!Semestres_Vides(contexte.base).empty())
        for (QVariantList& ligne : charges.lignes)
            for (const char* colonne : {"ChargeSupC", "ChargeSupTD", "ChargeSupTP"})
                if (QVariant& heures = ligne[charges.Colonne(colonne)]; Est_De_L_Annee(charges, ligne) && heures.toDouble() < 0)
                    heures = QVariant();
    if (choix.statut == Statuts::Vacataire)
        charges.Garder("Nom", Construire_Xmatable(contexte, generales.Tranche_Choisie));
    return charges;
}

QString Periodes_Calcul(const Contexte& contexte, const Rangees& charges)
{
    const QStringList listees = charges.Textes("Nom");
    // Stored, or changed since, by an earlier version. The last one wrote the day, and no control value.
    for (const Ligne& etrangere :
        contexte.base.Lire("SELECT `Nom` FROM `Charges` WHERE `Calcul` IS NULL OR abs(`Sceau`-(" + Sceau_Charge() + "))>0.01"))
        if (listees.contains(etrangere.Texte("Nom")))
            return {};
    std::set<int> periodes;
    for (const QVariantList& ligne : charges.lignes)
        periodes.insert(ligne[charges.Colonne("Periode")].toInt());
    QStringList noms;
    for (const int numero : periodes)
        noms << (numero == 0 ? Traduit("Toute l'Année") : Calendrier::Nom_Tranche(contexte.base, numero, contexte.textes.langue));
    return noms.join(", ");
}

QString Note_Calcul(const Contexte& contexte, const Rangees& charges)
{
    if (charges.lignes.empty())
        return {};
    const QString periodes = Periodes_Calcul(contexte, charges);
    if (periodes.isEmpty())
        return Traduit("Certaines charges datent d'une version antérieure : refaites la liste des charges.");
    std::set<QDate> jours;
    for (const QVariantList& ligne : charges.lignes)
        jours.insert(ligne[charges.Colonne("Calcul")].toDate());
    const auto dater = [heure = contexte.reglages.Lire(Cles::Heure_Charges)](const QDate& jour) {
        const QString debut = jour.toString(Qt::ISODate);
        return Texte_Date(jour) + (heure.startsWith(debut) ? heure.mid(debut.size()) : QString());
    };
    const QString quand = jours.size() == 1 ? dater(*jours.begin()) : dater(*jours.begin()) + " - " + dater(*jours.rbegin());
    QString note = Traduit("Charges calculées le : %1 (%2)").arg(quand, periodes);
    if (std::ranges::any_of(charges.lignes, std::bind_front(Est_De_L_Annee, std::cref(charges))))
        if (const QString vides = Dire_Annee_Incomplete(Semestres_Vides(contexte.base), contexte.textes.langue); !vides.isEmpty())
            note += " - " + vides;
    return note;
}

QStringList Sans_Grade(const Contexte& contexte, const Rangees& charges)
{
    QStringList noms;
    for (const QVariantList& ligne : charges.lignes)
        if (ligne[charges.Colonne("GradeL")].toString().startsWith("()"))
            noms << contexte.noms.Traduire_Nom(ligne[charges.Colonne("Nom")].toString(), Noms::Enseignant);
    return noms;
}

ChargeIndividuelle Lire_Contenu(const Contexte& contexte, const QString& enseignant)
{
    const QString cle = Contenu::Cle(contexte, enseignant);
    ChargeIndividuelle charge{Rangees::Vides("chargeu"), cle, {}, {}};
    try {
        const QStringList lignes = Contenu::Lire_Charges();
        const Contenu::Provenance provenance = Verifier_Provenance(contexte, lignes);
        if (A_Un_Homonyme(contexte, enseignant))
            throw Erreur(Traduit("Sans charge, car un collègue porte le même nom dans la liste exportée : %1").arg(enseignant));
        const std::optional<Contenu::Bloc> bloc = Contenu::Trouver_Bloc(lignes, cle);
        if (!bloc)
            throw Erreur(Traduit("La liste exportée le %1 n'a pas cet enseignant.").arg(Texte_Date(provenance.date)));
        charge.Sous_Titre = bloc->entete;
        charge.periode = provenance.periode;
        QString periode;   // written where it changes
        for (const Contenu::Bloc::Detail& detail : bloc->details)
            charge.rangees.Ajouter({periode = detail.periode.isEmpty() ? periode : detail.periode, detail.seance, detail.classe,
                detail.nature, detail.matiere});
        charge.Note_Rapport = '\n' + bloc->resume.join('\n') + '\n'
            + Traduit("Charges calculées le : %1 (%2)").arg(Texte_Date(provenance.date), provenance.emploi);
    } catch (const Erreur& erreur) {
        charge.Note_Rapport = Note_Sans_Charge(erreur.Texte());
    }
    return charge;
}

QString Note_Sans_Charge(const QString& raison)
{
    return raison + '\n' + Traduit("Dressez la liste des charges des enseignants, puis exportez-la sous") + "\n "
        + Traduit("Contenu.txt Par Trevalmora") + '\n';
}
}
