#include "timetable/loads/TableCharges.h"

#include "common/school/SceauCharge.h"
#include "common/school/Libelles.h"
#include "platform/Nombres.h"

namespace
{
using TableCharges::Rangee;

void Poser_Heures(Rangee& rangee, const QString& debut, const Repartition& heures, const QString& fin = {})
{
    const Repartition arrondies = Arrondir_Decimales(heures);
    rangee[debut + "C" + fin] = Nombres::Simple(arrondies.C);
    rangee[debut + "TD" + fin] = Nombres::Simple(arrondies.TD);
    rangee[debut + "TP" + fin] = Nombres::Simple(arrondies.TP);
}

std::vector<Colonne> Colonnes(const Base& base)
{
    std::vector<Colonne> colonnes = base.Colonnes("Charges");
    if (colonnes.empty())
        base.Lire("SELECT `Nom` FROM `Charges`");   // throws, with the words for a missing table
    return colonnes;
}
}

Rangee TableCharges::Composer(const Contexte& contexte, const ChargesEnseignant& enseignant, int tranche)
{
    const DossierCharge& dossier = enseignant.dossier;
    const FicheEnseignant& fiche = dossier.fiche;
    const Charge& charge = enseignant[tranche];
    const QString nom_arabe = contexte.noms.Traduire_Nom(dossier.nom, Noms::Enseignant, true);
    Rangee rangee{
        {"Nom", dossier.nom},
        {"Situa", fiche.Situa},
        {"GradeL", QString('(' + fiche.Grade + ") " + dossier.grade.Titre_Long)},
        {"Statut", fiche.Nature},
        {"ChargeDue", Nombres::Simple(charge.sup.Due)},
        {"Somme", Nombres::Simple(charge.Montant)},
        {"Etabli_Attach", fiche.Etablissement_Attache},
        {"Zone", fiche.Zone},
        {"Département", fiche.Departement},
        {"Retenue_15", Nombres::Simple(charge.Retenue())},
        {"Montant_Net", Nombres::Simple(charge.Net())},
        {"Calcul", QDate::currentDate()},
        {"Periode", tranche},
        {"Nom_Ar", QString(nom_arabe + ' ' + Prenom_A_Part(fiche, nom_arabe, true)).trimmed()},
    };
    Poser_Heures(rangee, "ChargeSup", charge.sup.genres);
    for (const auto& [numero, calculee] : enseignant.charges)
        if (numero == Charge::Annee) {
            Poser_Heures(rangee, "ChargeT", calculee.effectuee);
            Poser_Heures(rangee, "ChargeA", dossier.complementaire.value_or(Repartition()));
        } else if (numero <= tranches_gardees && dossier.A_Semestre(numero)) {
            Poser_Heures(rangee, "Charge", calculee.effectuee, QString::number(numero));
        }
    return rangee;
}

// `Charges` has columns for some semesters only, and an older file may have narrower ones.
void TableCharges::Enregistrer_Charges(Base& base, const std::vector<Rangee>& rangees, bool vider)
{
    std::vector<Colonne> colonnes = Colonnes(base);
    std::erase_if(colonnes, [&](const Colonne& colonne) { return rangees.empty() || !rangees.front().contains(colonne.nom); });
    QStringList noms;
    for (const Colonne& colonne : colonnes)
        noms << colonne.nom;
    const QString insertion = Base::Insertion("Charges", noms), modification = Base::Modification("Charges", noms);
    base.Transaction([&] {
        if (vider)
            base.Ecrire("DELETE FROM `Charges`");
        for (const Rangee& rangee : rangees) {
            QVariantList valeurs;
            for (const Colonne& colonne : colonnes) {
                const QVariant& valeur = rangee.at(colonne.nom);
                valeurs << (colonne.taille > 0 ? QVariant(valeur.toString().left(colonne.taille)) : valeur);
            }
            const Lignes anciennes
                = vider ? Lignes() : base.Lire("SELECT rowid FROM `Charges` WHERE `Nom`=?", {valeurs[noms.indexOf("Nom")]});
            if (anciennes.Vide())
                base.Ecrire(insertion, valeurs);
            for (const Ligne& ancienne : anciennes)
                base.Ecrire(modification, valeurs + QVariantList{ancienne.Entier(0)});
            base.Ecrire("UPDATE `Charges` SET `Sceau`=" + Sceau_Charge() + " WHERE `Nom`=?", {valeurs[noms.indexOf("Nom")]});
        }
    });
}
