#include "timetable/loads/ListeCharges.h"

#include "common/output/ListeRapport.h"
#include "common/output/Tableur.h"
#include "common/run/Cles.h"
#include "common/run/Numerotes.h"
#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/school/LegendesFiche.h"
#include "common/school/Libelles.h"
#include "platform/Classeur.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "timetable/loads/TableCharges.h"
#include "timetable/loads/TextesCharge.h"

namespace
{
const QString fin_ligne = QStringLiteral("\r\n");

// Heading in Charges.txt, and column of the table. The three loads are those of the listed period.
constexpr std::pair<const char*, const char*> champs[] = {
    {"Situa", "Situa"},
    {"Qui", "Nom"},
    {"GradeL", "GradeL"},
    {"Status", "Statut"},
    {"ChargeTC", "ChargeTC"},
    {"ChargeTTD", "ChargeTTD"},
    {"ChargeTTP", "ChargeTTP"},
    {"ChargeDue", "ChargeDue"},
    {"ChargeSupC", "ChargeSupC"},
    {"ChargeSupTD", "ChargeSupTD"},
    {"ChargeSupTP", "ChargeSupTP"},
    {"Zone", "Zone"},
    {"Somme", "Somme"},
    {"Retenue", "Retenue_15"},
    {"Net", "Montant_Net"},
    {"Nom_ar", "Nom_Ar"},
    {"Etablis", "Etabli_Attach"},
    {"Departement", "Département"},
};

// Texts become workbooks by French rules, whatever the language of the interface.
QString Nombre_Exporte(const QVariant& valeur)
{
    return QString::number(valeur.toDouble(), 'g', 9).replace('.', ',');   // a large fee has as many digits
}

QString Entete_Exportee()
{
    QStringList noms;
    for (const auto& champ : champs)
        noms << QString::fromUtf8(champ.first);
    return noms.join('\t') + fin_ligne;
}

QString Ligne_Exportee(TableCharges::Rangee rangee, const Charge& charge)
{
    const Repartition heures = Arrondir_Decimales(charge.effectuee);
    rangee["ChargeTC"] = heures.C;
    rangee["ChargeTTD"] = heures.TD;
    rangee["ChargeTTP"] = heures.TP;
    QStringList valeurs;
    for (const auto& champ : champs) {
        const QVariant& valeur = rangee.at(QString::fromUtf8(champ.second));
        valeurs << (valeur.typeId() == QMetaType::QString ? valeur.toString()
                                                          : (valeur.toDouble() < 0 ? "" : " ") + Nombre_Exporte(valeur) + ' ');
    }
    return valeurs.join('\t') + fin_ligne;
}

QString Table_Exportee(const Base& base)
{
    const Lignes lignes = base.Lire("SELECT * FROM `Charges` ORDER BY rowid");
    QString texte = lignes.Colonnes().join('\t') + '\t' + fin_ligne;
    for (const Ligne& ligne : lignes) {
        for (int colonne = 0; colonne < lignes.Colonnes().size(); ++colonne) {
            const QVariant& valeur = ligne.Valeur(colonne);
            if (!ligne.Nulle(colonne))
                texte += valeur.typeId() == QMetaType::QString || valeur.typeId() == QMetaType::QDate ? valeur.toString().leftJustified(1)
                                                                                                      : Nombre_Exporte(valeur);
            texte += '\t';
        }
        texte += fin_ligne;
    }
    return texte;
}

// Departments may be computed one after the other.
void Noter_Heure(Contexte& contexte, size_t calculees)
{
    const QDateTime maintenant = QDateTime::currentDateTime();
    const QString jour = maintenant.date().toString(Qt::ISODate), heure = maintenant.toString(" HH:mm"),
                  avant = contexte.reglages.Lire(Cles::Heure_Charges);
    const Lignes du_jour = contexte.base.Lire("SELECT count(*) FROM `Charges` WHERE `Calcul`=?", {maintenant.date()});
    const bool toutes = size_t(du_jour[0].Entier(0)) <= calculees;
    contexte.reglages.Ecrire(
        Cles::Heure_Charges, toutes || !avant.startsWith(jour) ? jour + heure : avant.left((jour + heure).size()) + " -" + heure);
}

// What the table holds, in the words of the interface.
QString Montrer(const Contexte& contexte, const QString& colonne, const QString& valeur)
{
    return colonne == "Situa"      ? Traduit(valeur)
        : colonne == "Nom"         ? contexte.noms.Traduire_Nom(valeur, Noms::Enseignant)
        : colonne == "GradeL"      ? Nom_Grade(valeur, contexte.textes.Mode_Arabe())
        : colonne == "Statut"      ? Nom_Statut(valeur)
        : colonne == "Département" ? Libelles(contexte).Nom_Departement(valeur)
                                   : valeur;
}

// The texts name columns and values as other programs read them; a workbook is for people. Whoever pays from it finds each column in its
// place, filled or not.
void En_Classeur(
    const Contexte& contexte, const Classeur::Lignes& lignes, const QStringList& colonnes, const QString& classeur, const QString& epoque)
{
    const LegendesFiche legendes(contexte);
    Classeur::Lignes montrees(lignes.size() + 1);
    for (qsizetype rang = 0; rang < colonnes.size(); ++rang) {
        montrees[0] << legendes.De_Colonne("Charges", colonnes[rang]);
        for (size_t n = 0; n < lignes.size(); ++n) {
            const QVariant valeur = lignes[n].value(rang);
            montrees[n + 1] << (valeur.typeId() == QMetaType::QString ? Montrer(contexte, colonnes[rang], valeur.toString()) : valeur);
        }
    }
    Classeur c;
    c.Ecrire("A1", montrees);
    const bool arabe = contexte.textes.Mode_Arabe();
    c.Presenter_Liste((contexte.etablissement.Nom_Montre(arabe) + '\n' + Traduit("Charges des Enseignants") + "  " + epoque).trimmed(),
        Cellules::Nom(1, int(montrees[0].size())), arabe);
    c.Enregistrer(Classeur_Voisin(classeur, contexte.reglages));
}
}

ListeCharges::Liste ListeCharges::Lister_Charges(
    Contexte& contexte, Charges& charges, const QStringList& noms, int tranche, Stockage stockage)
{
    const TextesCharge textes(contexte);
    std::vector<int> tranches{tranche};
    if (stockage >= Annee)
        for (const auto& [semestre, part] : charges.Semestres())
            if (semestre <= TableCharges::tranches_gardees)
                tranches.push_back(semestre);

    const QString periode = tranche == Charge::Annee ? QString() : Calendrier::Nom_Tranche(contexte.base, tranche, contexte.textes.langue);
    Liste liste{{Contenu::Provenance::De(contexte, periode).Titre(contexte.textes.Texte(Numerote::Titre_Charges))}, Entete_Exportee(), {}};
    std::vector<TableCharges::Rangee> rangees;
    const auto ajouter = [&](const QString& nom) {
        const ChargesEnseignant enseignant = charges.Calculer(nom, tranches);
        const DossierCharge& dossier = enseignant.dossier;
        liste.lignes << QString() << textes.Lignes(dossier, enseignant[tranche]);
        liste.anomalies << charges.Anomalies(dossier, enseignant[tranche]);
        if (stockage == Aucun || !dossier.connu)
            return;
        rangees.push_back(TableCharges::Composer(contexte, enseignant, tranche));
        liste.exportee += Ligne_Exportee(rangees.back(), enseignant[tranche]);
    };
    if (stockage == Aucun) {
        std::ranges::for_each(noms, ajouter);
        return liste;
    }
    // What is stored is computed from one state of the file: no station writes between two teachers.
    contexte.base.Transaction([&] {
        std::ranges::for_each(noms, ajouter);
        TableCharges::Enregistrer_Charges(contexte.base, rangees, stockage == Remplacer);
        Noter_Heure(contexte, rangees.size());
    });
    return liste;
}

int ListeCharges::Trouver(const Contexte& contexte, const QStringList& lignes, const QString& enseignant)
{
    const QString debut = Contenu::Cle(contexte, enseignant) + "  - ";   // whole: "Ben Ali" is not "Ben Alia"
    const auto ligne = std::ranges::find_if(lignes, [&](const QString& texte) { return texte.startsWith(debut); });
    return ligne == lignes.end() ? -1 : int(ligne - lignes.begin());
}

void ListeCharges::Exporter_Charges_Annuelles(const Contexte& contexte, const Dossiers& dossiers, const QString& epoque)
{
    Fichiers::Ecrire_Texte(Fichiers::Chemin("Charges_Annuelles.txt"), Table_Exportee(contexte.base));
    const auto bureautique = Classeur::Garder_Ouvert();
    if (const QString listees = Fichiers::Trouver(Fichier); !listees.isEmpty()) {
        Classeur::Lignes lignes = Classeur::De_Texte(listees).Lire();
        if (!lignes.empty())
            lignes.erase(lignes.begin());
        QStringList colonnes;
        for (const auto& champ : champs)
            colonnes << QString::fromUtf8(champ.second).replace("ChargeT", "Charge");   // of the listed period, be it the year or not
        En_Classeur(contexte, lignes, colonnes, dossiers.Chemin_Periode + "/Charges", epoque);
    }
    const Lignes annuelles = contexte.base.Lire("SELECT * FROM `Charges` ORDER BY rowid");
    QStringList colonnes = annuelles.Colonnes();
    colonnes.removeOne("Sceau");   // it says nothing to people
    Classeur::Lignes lignes;
    for (const Ligne& ligne : annuelles) {
        QVariantList& valeurs = lignes.emplace_back();
        for (const QString& colonne : std::as_const(colonnes))
            valeurs << (colonne == "Calcul" ? QVariant(ligne.Date(colonne)) : ligne.Valeur(colonne));
    }
    En_Classeur(contexte, lignes, colonnes, dossiers.Chemin_Donnees + "/Charges_Annulles", contexte.etablissement.Annee_Universitaire());
}
