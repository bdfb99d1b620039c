#include "timetable/loads/FicheImprimee.h"

#include "platform/Traduction.h"

FicheImprimee FicheImprimee::Lire(const Contexte& contexte, const QString& enseignant)
{
    const Lignes lignes = contexte.base.Lire("SELECT * FROM `Enseignant` WHERE `Nom` = ?", {enseignant.trimmed()});
    if (lignes.Vide())
        throw Erreur(Traduit("Cet enseignant n'a plus de fiche"));
    const auto valeur = [&](const QString& colonne) { return lignes[0].Nulle(colonne) ? QVariant() : lignes[0].Valeur(colonne); };
    return {
        .titres = Titres::Lire(contexte, Libelles(contexte), {Vue::Enseignant, enseignant}),
        .Departement = valeur("Département"),
        .Grade = valeur("Grade"),
        .Cin = valeur("CIN"),
        .Tel = valeur("Tél"),
        .Email = valeur("Email"),
        .Banque = valeur("Banque"),
        .Agence = valeur("Agence"),
        .RIB = valeur("RIB"),
        .taux = {valeur("TauxHC"), valeur("TauxHTD"), valeur("TauxHTP")},
    };
}
