#include "report/main/Catalogue.h"

#include "report/lists/Options.h"
#include "report/main/Vocabulaire.h"
#include "platform/Traduction.h"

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
        {Code::Tous_Enseignants, "Tous les Enseignants", "كل الأساتذة",
            Acces::Tous, {}, Liste::Sans_Liste, Filtres_Enseignants | Grade},
        {Code::Permanents, "Enseignants Permanents", "الأساتذة القارين",
            Acces::Tous, Permanent, Liste::Sans_Liste, Filtres_Enseignants | Grade},
        {Code::Vacataires, "Enseignants Vacataires", "الأساتذة العرضيين",
            Acces::Tous, Vacataire, Liste::Sans_Liste, Filtres_Enseignants | Grade},
        {Code::Contractuels, "Enseignants Contractuels", "الأساتذة المتعاقدين",
            Acces::Tous, Contractuel, Liste::Sans_Liste, Filtres_Enseignants | Grade},
        {Code::Classes, "Classes", "الأقسام",
            Acces::Tous, {}, Liste::Sans_Liste, 0},
        {Code::Matieres, "Matières", "المواد",
            Acces::Tous, {}, Liste::Sans_Liste, Choix_Matieres | Type | Noms_Seuls},
        {Code::Salles, "Salles", "قاعات",
            Acces::Tous, {}, Liste::Sans_Liste, 0},
        {Code::Charges, "Charges des Enseignants", "كلفة الأساتذة",
            Acces::Direction, {}, Liste::Sans_Liste, Grade | Supplementaires},
        {Code::Charges_Vacataires, "Charges des Enseignants Vacataires", "كلفة الأساتذة العرضيين",
            Acces::Direction, Vacataire, Liste::Sans_Liste, Grade | Supplementaires},
        {Code::Charges_Permanents, "Charges des Enseignants Permanents", "كلفة الأساتذة القاريين ",
            Acces::Direction, Permanent, Liste::Sans_Liste, Grade | Supplementaires},
        {Code::Charges_Contractuels, "Charges des Enseignants Contractuels", "كلفة الأساتذة المتعاقدين",
            Acces::Direction, Contractuel, Liste::Sans_Liste, Grade | Supplementaires},
        {Code::Charge_Enseignant, "Charges d'un Enseignant", "كلفة أستاذ واحد",
            Acces::Direction, {}, Liste::Enseignants, Tournee},
        {Code::Charge_Vacataire, "Charges d'un Enseignant Vacataire", "كلفة أستاذ عرضي",
            Acces::Direction, Vacataire, Liste::Enseignants, Tournee},
        {Code::Charge_Permanent, "Charges d'un Enseignant Permanent", "كلفة أستاذ قار",
            Acces::Direction, Permanent, Liste::Enseignants, Tournee},
        {Code::Charge_Contractuel, "Charges d'un Enseignant Contractuel", "كلفة أستاذ متعاقد",
            Acces::Direction, Contractuel, Liste::Enseignants, Tournee},
        {Code::Absences_Classe, "Abs./Rattrapages/DS de la Classe", "غيابات و تعويضات أو فرض القسم",
            Acces::Etendu, {}, Liste::Classes_Ou_Toutes, Cases_Absences | Condense | Dates},
        {Code::Absences_Enseignant, "Abs./Rattrapages/DS de l'Enseignant(e)", "غيابات و تعويضات  أو فرض الأستاذ (ة)",
            Acces::Etendu, {}, Liste::Enseignants_Ou_Tous, Cases_Absences | Condense | Dates | Tournee},
        {Code::Paires_Classe, "Abs./Rattrapages de la Classe 2C", "غيابات و تعويضات قسم  ع2",
            Acces::Etendu, {}, Liste::Classes_Ou_Toutes, Condense | Dates},
        {Code::Paires_Enseignant, "Abs./Rattrapages de l'Enseignant(e) 2C", "غيابات و تعويضات أستاذ (ة)  ع2",
            Acces::Etendu, {}, Liste::Enseignants_Ou_Tous, Condense | Dates | Tournee},
        {Code::Plan_Jour, "Plan du Jour", "خطة اليوم",
            Acces::Tous, {}, Liste::Sans_Liste, Jour | Filtres_Jour | Un_Semestre},
        {Code::Plan_Total, "Plan Total", "تخطيط شامل",
            Acces::Tous, {}, Liste::Plans, Un_Semestre},
        {Code::Etudiants, "Liste des Etudiants", "قائمة الطلبة",
            Acces::Tous, {}, Liste::Classes, Un_Semestre},
        {Code::Absences_Etudiants, "Absences des Etudiants", "غيابات الطلبة",
            Acces::Tous, {}, Liste::Classes_Ou_Toutes, Condense | Dates},
        {Code::Absences_Etudiant, "Absences d'un Etudiant", "غيابات طالب واحد",
            Acces::Tous, {}, Liste::Classes, Etudiant | Dates},
        {Code::Bilan_Etudiants, "Bilan Absence Etudiant", "حصيلة غيابات طالب واحد",
            Acces::Tous, {}, Liste::Classes, Seuils | Dates | Tournee | Un_Semestre},
        {Code::Notes_Classe, "Notes de Classe", "أعداد قسم",
            Acces::Tous, {}, Liste::Classes, Un_Semestre},
        {Code::Feuille_Presence, "Feuille de Présence", "ورقة حضور",
            Acces::Tous, {}, Liste::Sans_Liste, Jour | Un_Semestre},
        {Code::Bilan_Enseignant, "Bilan Absence Enseignant", "حصيلة غيابات أستاذ واحد",
            Acces::Tous, {}, Liste::Enseignants_Ou_Tous, Cases_Absences | Dates | Tournee},
    };
    // clang-format on
    return fiches;
}

bool Est_Liste(const Utilisateur& qui, const Fiche& fiche)
{
    return qui.Priviligie() || (qui.domaine == Utilisateur::Normal && fiche.acces == Acces::Tous);
}
}

QString Fiche::Nom(const Contexte& contexte) const
{
    return En_Langue(contexte, francais, arabe);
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
    if (!Est_Liste(contexte.utilisateur, fiche) || (fiche.acces == Acces::Direction && contexte.utilisateur.Niveau_Privilege > 1))
        throw Erreur(Traduit("Pas Assez de Privilèges!"));
}
}
