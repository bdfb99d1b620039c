#include "report/loads/Charges.h"

#include "platform/Erreur.h"
#include "report/lists/Enseignants.h"
#include "report/lists/Lecture.h"

namespace Rapports
{
namespace
{
const QString avant_grade = QStringLiteral("  - ");   // in the heading of a block
}

Rangees Liste_Charges(const Contexte& contexte, const Generales& generales, const ChoixCharges& choix)
{
    Condition condition = Condition().Egale("Département", generales.departement);
    if (!choix.statut.isEmpty())
        condition.Egale("Statut", choix.statut);
    if (choix.Supplementaires)
        condition.Et("`Somme`>0");
    Rangees charges = Rangees::Lire(contexte.base, "Charges", condition);
    charges.Trier({"Nom"});   // a teacher whose load was first seen later stands at the end of the table

    const int nom = charges.Colonne("Nom"), grade = charges.Colonne("GradeL");
    // By its code: the title behind it is the one that the grade had when the loads were computed.
    if (!choix.grade.isEmpty())
        std::erase_if(charges.lignes,
            [&](const QVariantList& ligne) { return !ligne[grade].toString().startsWith('(' + choix.grade + ')', Qt::CaseInsensitive); });
    if (choix.statut == Statuts::Vacataire) {
        const QSet<QString> actifs = Construire_Xmatable(contexte, generales.Tranche_Choisie);
        std::erase_if(charges.lignes, [&](const QVariantList& ligne) { return !actifs.contains(Base::Plier(ligne[nom].toString())); });
    }
    return charges;
}

ChargeIndividuelle Lire_Contenu(const Contexte& contexte, const QString& enseignant)
{
    ChargeIndividuelle charge{Rangees::Vides("chargeu"), Contenu::Cle(contexte, enseignant), Note_Sans_Charge(contexte, {})};
    std::optional<Contenu::Bloc> bloc;
    try {
        const ListeExportee liste(contexte);
        bloc = liste.Bloc(enseignant);
        if (liste.Confondu(enseignant))
            charge.Note_Rapport = Note_Confondus(contexte, {enseignant});
    } catch (const Erreur& erreur) {
        charge.Note_Rapport = Note_Sans_Charge(contexte, erreur.Texte());
    }
    if (!bloc)
        return charge;

    charge.Sous_Titre = bloc->entete;
    for (const Contenu::Bloc::Detail& detail : bloc->details)
        charge.rangees.Ajouter({detail.periode, detail.seance, detail.classe, detail.nature, detail.matiere});
    if (!bloc->resume.isEmpty())
        charge.Note_Rapport = '\n' + bloc->resume.join('\n') + '\n';
    return charge;
}

ListeExportee::ListeExportee(const Contexte& contexte) : contexte(contexte), lignes(Contenu::Lire())
{
    for (qsizetype i = lignes.size() - 1; i >= 0; --i)
        if (const qsizetype fin = lignes[i].indexOf(avant_grade); fin > 0)
            entetes.insert(lignes[i].left(fin), i);   // the first block of a name stays
    for (const QString& nom : Noms_Distincts(Lecture(contexte, {}).Colonne("Enseignant", "Nom")))
        ++porteurs[Contenu::Cle(contexte, nom)];
}

bool ListeExportee::Confondu(const QString& enseignant) const
{
    return porteurs.value(Contenu::Cle(contexte, enseignant)) > 1;
}

std::optional<Contenu::Bloc> ListeExportee::Bloc(const QString& enseignant) const
{
    if (Confondu(enseignant))
        return {};
    const QString cle = Contenu::Cle(contexte, enseignant);
    if (const qsizetype debut = entetes.value(cle, -1); debut >= 0) {
        const auto premiere = lignes.begin() + debut;
        return Contenu::Trouver_Bloc(QStringList(premiere, std::find(premiere, lignes.end(), QString())), cle, contexte.textes.langue);
    }
    // A heading may lack the grade. But where the list lacks "Mr Ben", he must not be shown, or sent, the fees of "Mr Ben Amor".
    const std::optional<Contenu::Bloc> bloc = Contenu::Trouver_Bloc(lignes, cle, contexte.textes.langue);
    return bloc && !bloc->entete.contains(avant_grade) ? bloc : std::nullopt;
}

QString Note_Confondus(const Contexte& contexte, const QStringList& enseignants)
{
    const QString raison = contexte.textes.Traduire_Mot("Sans charge, car un collègue porte le même nom dans la liste exportée : %1");
    return Note_Sans_Charge(contexte, raison.arg(enseignants.join(", ")));
}

QString Note_Sans_Charge(const Contexte& contexte, const QString& raison)
{
    const Textes& textes = contexte.textes;
    return raison + '\n' + textes.Traduire_Mot("Proceder à Générer la charge des Enseignants") + "\n "
        + textes.Traduire_Mot("Contenu.txt Par Trevalmora") + '\n';
}
}
