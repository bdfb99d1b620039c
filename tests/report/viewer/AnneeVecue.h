#pragma once

#include "common/output/ListeRapport.h"
#include "report/chooser/Panneau.h"
#include "tests/Banc.h"
#include "tests/school/Annee.h"
#include "tests/school/Ecole.h"
#include "timetable/loads/ListeCharges.h"

// The main program lists the loads of the year and exports them; then the administrator logs in.
inline void Preparer_Rapports(Contexte& contexte)
{
    QStringList noms;
    for (const Rapports::Destinataire& enseignant : Rapports::Remplir_Enseignants(contexte, {}, {}))
        noms << enseignant.Nom;
    Charges charges(contexte);
    Contenu::Ecrire(ListeCharges::Lister_Charges(contexte, charges, noms, Charge::Annee, ListeCharges::Remplacer).lignes);
    contexte.Connecter({"Administrateur", Utilisateur::Etendu, 0, {}});
}

// Over the whole year; about all entries of the report's list where it offers that, else about the first.
inline Rapports::Demande Demande_Annuelle(const Contexte& contexte, Rapports::Code code)
{
    using namespace Rapports;
    Demande demande{.code = code, .sorte = SortePeriode::Annee};
    demande.periode = Dates_Periode(contexte, demande.sorte, {}, {});
    if (const Liste liste = Fiche_De(code).liste; liste == Liste::Classes || liste == Liste::Enseignants)
        demande.nom = Entrees(contexte, demande).at(0).Nom;
    if (code == Code::Plan_Jour) {
        demande.generales.Tranche_Choisie = 1;
        demande.periode.debut = demande.periode.debut.addDays(30 - demande.periode.debut.dayOfWeek());   // a Tuesday
    }
    if (code == Code::Absences_Etudiant) {
        const Ligne absent = contexte.base.Lire("SELECT `Classe`, `Nom`, `Prénom` FROM `Etud_Abs`")[0];
        demande.nom = absent.Texte("Classe");
        demande.etudiant = {0, absent.Texte("Nom"), absent.Texte("Prénom"), {}};
    }
    return demande;
}

// A school that has lived its year, so that every report has rows.
struct AnneeVecue : Banc
{
    explicit AnneeVecue(Langue langue = Langue::Francais, const Ecole& ecole = {}, const std::function<void(Base&)>& changer = {})
    {
        Ouvrir(contexte);
        contexte.textes.langue = langue;
        contexte.base.Transaction([&] {
            ecole.Remplir(contexte.base);
            if (changer)
                changer(contexte.base);
            Vivre_Une_Annee(contexte.base);
        });
        contexte.Relire_Etablissement();
        Preparer_Rapports(contexte);
    }

    Rapports::Demande Demande(Rapports::Code code) const { return Demande_Annuelle(contexte, code); }

    Contexte contexte;
};
