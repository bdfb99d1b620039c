#include "report/main/Catalogue.h"

#include "common/run/Droits.h"
#include "platform/Traduction.h"
#include "report/lists/Options.h"

namespace Rapports
{
namespace
{
const std::vector<Fiche>& Fiches()
{
    using namespace Option;
    using namespace Statuts;
    // clang-format off
    static const std::vector<Fiche> fiches = {
        {Code::Tous_Enseignants, "Tous les Enseignants", Acces::Tous, {}, Liste::Sans_Liste, Filtres_Enseignants | Grade},
        {Code::Permanents, "Enseignants Permanents", Acces::Tous, Permanent, Liste::Sans_Liste, Filtres_Enseignants | Grade},
        {Code::Vacataires, "Enseignants Vacataires", Acces::Tous, Vacataire, Liste::Sans_Liste, Filtres_Enseignants | Grade},
        {Code::Contractuels, "Enseignants Contractuels", Acces::Tous, Contractuel, Liste::Sans_Liste, Filtres_Enseignants | Grade},
        {Code::Classes, "Classes", Acces::Tous, {}, Liste::Sans_Liste, 0},
        {Code::Matieres, "Matières", Acces::Tous, {}, Liste::Sans_Liste, Choix_Matieres | Type | Noms_Seuls},
        {Code::Salles, "Salles", Acces::Tous, {}, Liste::Sans_Liste, 0},
        {Code::Charges, "Charges des Enseignants", Acces::Direction, {}, Liste::Sans_Liste, Grade | Supplementaires},
        {Code::Charges_Vacataires, "Charges des Enseignants Vacataires", Acces::Direction, Vacataire, Liste::Sans_Liste, Grade | Supplementaires},
        {Code::Charges_Permanents, "Charges des Enseignants Permanents", Acces::Direction, Permanent, Liste::Sans_Liste, Grade | Supplementaires},
        {Code::Charges_Contractuels, "Charges des Enseignants Contractuels", Acces::Direction, Contractuel, Liste::Sans_Liste, Grade | Supplementaires},
        {Code::Charge_Enseignant, "Charges d'un Enseignant", Acces::Direction, {}, Liste::Enseignants, Tournee},
        {Code::Charge_Vacataire, "Charges d'un Enseignant Vacataire", Acces::Direction, Vacataire, Liste::Enseignants, Tournee},
        {Code::Charge_Permanent, "Charges d'un Enseignant Permanent", Acces::Direction, Permanent, Liste::Enseignants, Tournee},
        {Code::Charge_Contractuel, "Charges d'un Enseignant Contractuel", Acces::Direction, Contractuel, Liste::Enseignants, Tournee},
        {Code::Absences_Classe, "Abs./Rattrapages/DS de la Classe", Acces::Etendu, {}, Liste::Classes_Ou_Toutes, Cases_Absences | Condense | Dates},
        {Code::Absences_Enseignant, "Abs./Rattrapages/DS de l'Enseignant(e)", Acces::Etendu, {}, Liste::Enseignants_Ou_Tous, Cases_Absences | Condense | Dates | Tournee},
        {Code::Paires_Classe, "Abs./Rattrapages de la Classe 2C", Acces::Etendu, {}, Liste::Classes_Ou_Toutes, Condense | Dates},
        {Code::Paires_Enseignant, "Abs./Rattrapages de l'Enseignant(e) 2C", Acces::Etendu, {}, Liste::Enseignants_Ou_Tous, Condense | Dates | Tournee},
        {Code::Plan_Jour, "Plan du Jour", Acces::Tous, {}, Liste::Sans_Liste, Jour | Filtres_Jour | Un_Semestre},
        {Code::Plan_Total, "Plan Total", Acces::Tous, {}, Liste::Plans, Un_Semestre},
        {Code::Etudiants, "Liste des Etudiants", Acces::Tous, {}, Liste::Classes, Un_Semestre},
        {Code::Absences_Etudiants, "Absences des Etudiants", Acces::Tous, {}, Liste::Classes_Ou_Toutes, Condense | Dates},
        {Code::Absences_Etudiant, "Absences d'un Etudiant", Acces::Tous, {}, Liste::Classes, Etudiant | Dates},
        {Code::Bilan_Etudiants, "Bilan Absence Etudiant", Acces::Tous, {}, Liste::Classes, Seuils | Dates | Tournee | Un_Semestre},
        {Code::Notes_Classe, "Notes de Classe", Acces::Tous, {}, Liste::Classes, Un_Semestre},
        {Code::Feuille_Presence, "Feuille de Présence", Acces::Tous, {}, Liste::Sans_Liste, Jour | Un_Semestre},
        {Code::Bilan_Enseignant, "Bilan Absence Enseignant", Acces::Tous, {}, Liste::Enseignants_Ou_Tous, Cases_Absences | Dates | Tournee},
    };
    // clang-format on
    return fiches;
}

bool Est_Liste(const Utilisateur& qui, const Fiche& fiche)
{
    return qui.Priviligie() || (qui.domaine == Utilisateur::Normal && fiche.acces == Acces::Tous);
}
}

QString Fiche::Nom() const
{
    return Traduit(francais);
}

const Fiche& Fiche_De(Code code)
{
    return Fiches().at(size_t(code));
}

std::vector<Code> Catalogue(const Contexte& contexte)
{
    std::vector<Code> codes;
    for (const Fiche& fiche : Fiches())
        if (Est_Liste(contexte.utilisateur, fiche))
            codes.push_back(fiche.code);
    return codes;
}

void Verifier_Droit(const Contexte& contexte, Code code)
{
    const Fiche& fiche = Fiche_De(code);
    if (!Est_Liste(contexte.utilisateur, fiche) || (fiche.acces == Acces::Direction && !Droits::Voit_Les_Charges(contexte)))
        throw Erreur(Traduit("Pas Assez de Privilèges!"));
}
}
