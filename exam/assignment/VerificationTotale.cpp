#include "exam/assignment/VerificationTotale.h"

#include "common/school/Anomalies.h"

namespace Vodura
{
namespace
{
constexpr int titres = 3;

QString Texte_Anomalie(const Textes& textes, const Anomalie& anomalie)
{
    const Position position = Position::De_Code(anomalie.code);
    const QString code = textes.langue == Langue::Francais || !position.Valide()
        ? anomalie.code
        : Traduire_Jour(position.Jour(), textes.langue) + ' ' + QString::number(position.rangee);
    const QString place = textes.Traduire_Mot("%1  %2  En Semestre  %3").arg(anomalie.classe, code, QString::number(anomalie.tranche));
    return ' ' + anomalie.Texte(textes, place);
}

QStringList Textes_Conflits(const Textes& textes, const QString& phrase, const std::vector<DoubleEmploi>& conflits)
{
    QStringList lignes;
    for (const auto& [nom, position, classes] : conflits)
        lignes << textes.Traduire_Mot(phrase).arg(
            nom, classes.join(' '), QString::number(position.rangee), Traduire_Jour(position.Jour(), textes.langue));
    return lignes;
}
}

QStringList Verification_Totale(
    Contexte& contexte, int tranche, const QStringList& salles, const QStringList& enseignants, int seances_du_samedi)
{
    const Textes& textes = contexte.textes;
    QStringList lignes{textes.Traduire_Mot("Exactitude des données")};
    for (const Anomalie& anomalie : Anomalies::Verifier_Seances(contexte.base))
        lignes << Texte_Anomalie(textes, anomalie);

    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, tranche);
    const auto doubles = [&](Semestre::Qui qui, const QStringList& noms) {
        return Anomalies::Chercher_Doubles(*semestre, qui, noms, {1, 2, 3, 4, 5, 6}, seances_du_samedi);
    };
    const QStringList de_salles
        = Textes_Conflits(textes, "Attention Conflit de salle %1 : %2 à la Seance S%3 de %4", doubles(Semestre::Salle, salles));
    const QStringList d_enseignants = Textes_Conflits(
        textes, "Attention Conflit d'enseignant %1 : %2 à la Seance S%3 de %4", doubles(Semestre::Enseignant, enseignants));
    lignes << textes.Traduire_Mot("Vérification des conflits de Salles") << de_salles;
    lignes << textes.Traduire_Mot("Vérification des conflits d'Enseignants") << d_enseignants;

    const QString bilan = textes.Traduire_Mot("Vérification Terminée :  %1 Erreurs &  %2 : Avertissements");
    return lignes << "     " + bilan.arg(de_salles.size() + d_enseignants.size()).arg(lignes.size() - titres);
}
}
