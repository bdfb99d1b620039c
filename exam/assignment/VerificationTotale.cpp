#include "exam/assignment/VerificationTotale.h"

#include "common/school/Anomalies.h"
#include "exam/editing/Occupation.h"

namespace Vodura
{
namespace
{
constexpr int titres = 4;

QString Texte_Anomalie(const Textes& textes, const Anomalie& anomalie)
{
    const Position position = Position::De_Code(anomalie.code);
    const QString code = textes.langue == Langue::Francais || !position.Valide()
        ? anomalie.code
        : Traduire_Jour(position.Jour(), textes.langue) + ' ' + QString::number(position.rangee);
    const QString place = textes.Traduire_Mot("%1  %2  En Semestre  %3").arg(anomalie.classe, code, QString::number(anomalie.tranche));
    return ' ' + anomalie.Texte(textes, place);
}

QStringList Textes_Conflits(const Textes& textes, const QString& phrase, const std::vector<Chevauchement>& conflits)
{
    QStringList lignes;
    for (const Chevauchement& conflit : conflits) {
        const Position& position = conflit.position;
        const QString jour = Traduire_Jour(position.Jour(), textes.langue) + conflit.date.toString(" dd/MM/yyyy");
        lignes << textes.Traduire_Mot(phrase).arg(conflit.nom, conflit.Classes().join(' '), QString::number(position.rangee), jour);
    }
    return lignes;
}

QStringList Conflits_Examens(const Contexte& contexte, const ExamensMontres& emploi)
{
    QStringList lignes;
    for (const SemaineExamen semaine : semaines_examens) {
        const ExamensMontres stockes = emploi.Autre_Semaine(emploi.Rang_Tranche(), semaine);
        const Occupation occupation(contexte, stockes);
        for (const Semestre::Qui qui : {Semestre::Classe, Semestre::Enseignant, Semestre::Salle})
            lignes += occupation.Conflits(qui);
    }
    lignes.removeDuplicates();   // of two weeks on the same days each tells the other's
    return lignes;
}
}

QStringList Verification_Totale(Contexte& contexte, const ExamensMontres& emploi, const QStringList& salles, const QStringList& enseignants)
{
    const Textes& textes = contexte.textes;
    QStringList lignes{textes.Traduire_Mot("Exactitude des données")};
    for (const Anomalie& anomalie : Anomalies::Verifier_Seances(contexte.base))
        lignes << Texte_Anomalie(textes, anomalie);

    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, emploi.vue.tranche);
    const SeancesDatees datees = SeancesDatees::Lire(contexte.base, emploi.vue.tranche, contexte.etablissement.Premier_Jour);
    const auto doubles = [&](Semestre::Qui qui, const QStringList& noms) {
        return Anomalies::Chercher_Chevauchements(*semestre, datees, qui, noms, {1, 2, 3, 4, 5, 6});
    };
    const QStringList de_salles
        = Textes_Conflits(textes, "Attention Conflit de salle %1 : %2 à la Seance S%3 de %4", doubles(Semestre::Salle, salles));
    const QStringList d_enseignants = Textes_Conflits(
        textes, "Attention Conflit d'enseignant %1 : %2 à la Seance S%3 de %4", doubles(Semestre::Enseignant, enseignants));
    lignes << textes.Traduire_Mot("Vérification des conflits de Salles") << de_salles;
    lignes << textes.Traduire_Mot("Vérification des conflits d'Enseignants") << d_enseignants;
    const QStringList d_examens = Conflits_Examens(contexte, emploi);
    lignes << textes.Traduire_Mot("Vérification des conflits d'examens") << d_examens;

    const QString bilan = textes.Traduire_Mot("Vérification Terminée :  %1 Erreurs &  %2 : Avertissements");
    return lignes << "     " + bilan.arg(de_salles.size() + d_enseignants.size() + d_examens.size()).arg(lignes.size() - titres);
}
}
