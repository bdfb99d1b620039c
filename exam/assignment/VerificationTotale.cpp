#include "exam/assignment/VerificationTotale.h"

#include "common/school/Anomalies.h"
#include "common/school/Etablissement.h"
#include "common/school/OccupationExamens.h"
#include "platform/Traduction.h"

namespace Vodura
{
namespace
{
constexpr int titres = 5;

QString Texte_Anomalie(const Contexte& contexte, const Anomalie& anomalie)
{
    const Langue langue = contexte.textes.langue;
    const Position position = Position::De_Code(anomalie.code);
    const QString code = langue == Langue::Francais || !position.Valide()
        ? anomalie.code
        : Traduire_Jour(position.Jour(), langue) + ' ' + QString::number(position.rangee);
    const QString place = Traduit("%1  %2  En Semestre  %3").arg(anomalie.Classes(contexte), code, QString::number(anomalie.tranche));
    return ' ' + anomalie.Texte(contexte, place);
}

}

QStringList Verification_Totale(Contexte& contexte, const ExamensMontres& emploi, const QStringList& salles, const QStringList& enseignants)
{
    const Textes& textes = contexte.textes;
    QStringList lignes{Traduit("Exactitude des données")};
    for (const Anomalie& anomalie : Anomalies::Verifier_Seances(contexte))
        lignes << Texte_Anomalie(contexte, anomalie);

    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, emploi.vue.tranche);
    const int premier_jour = contexte.etablissement.Premier_Jour;
    const SeancesDatees datees = SeancesDatees::Lire(contexte.base, emploi.vue.tranche, premier_jour);
    int conflits = 0;
    const auto chercher = [&](const char* titre, Semestre::Qui qui, const QStringList& noms, const char* phrase) {
        lignes << Traduit(titre);
        const QStringList tous = Anomalies::Avec_Inconnus(contexte.base, *semestre, qui, noms);
        for (const Chevauchement& trouve : Anomalies::Chercher_Chevauchements(*semestre, datees, qui, tous, premier_jour)) {
            const Position& position = trouve.position;
            const QString jour = Traduire_Jour(position.Jour(), textes.langue) + trouve.date.toString(" dd/MM/yyyy");
            lignes << Traduit(phrase).arg(
                Nom_Montre(contexte, qui, trouve.nom), trouve.Decrire(contexte, qui).join(", "), QString::number(position.rangee), jour);
            ++conflits;
        }
    };
    chercher("Vérification des conflits de Salles", Semestre::Salle, salles, "Attention Conflit de salle %1 : %2 à la Séance S%3 de %4");
    chercher("Vérification des conflits d'Enseignants", Semestre::Enseignant, enseignants,
        "Attention Conflit d'enseignant %1 : %2 à la Séance S%3 de %4");
    chercher("Vérification des conflits de Classes", Semestre::Classe, Listes::Tous(contexte, Vue::Classe, {}),
        "Attention Conflit de classe %1 : %2 à la Séance %3 de %4");
    const OccupationExamens::Defauts examens = OccupationExamens::Verifier_Stockes(contexte, emploi.vue.tranche);
    lignes << Traduit("Vérification des conflits d'examens") << examens.conflits << examens.manques;

    const QString bilan = Traduit("Vérification Terminée : %1 conflit(s), %2 remarque(s) en tout");
    return lignes << "     " + bilan.arg(conflits + examens.conflits.size()).arg(lignes.size() - titres);
}
}
