#include "timetable/loads/TextesCharge.h"

#include "common/output/ListeRapport.h"
#include "common/run/Numerotes.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <QStringBuilder>

#include <algorithm>
#include <numeric>
#include <ranges>

namespace
{
QString Avec_Virgule(QString texte, Langue langue)
{
    return langue == Langue::Francais ? texte.replace('.', ',') : texte;
}
}

QString Texte_Nombre(double valeur, Langue langue)
{
    return Avec_Virgule(Nombres::Texte(valeur), langue);
}

QString Ecourter_Classes(const QString& classes)
{
    constexpr qsizetype lettres = 20;
    QStringList noms = classes.split("/ ");
    if (classes.size() <= lettres || noms.size() < 2)
        return classes;
    // "GL1 A/ GL1 B" is "GL1 A/ B": a word that begins every name is said once.
    const QString mot = noms[0].section(' ', 0, 0) + ' ';
    if (std::ranges::all_of(noms, [&](const QString& nom) { return nom.startsWith(mot); }))
        for (QString& nom : noms | std::views::drop(1))
            nom.remove(0, mot.size());
    const QString courtes = noms.join("/ ");
    return courtes.size() > lettres && noms.size() > 2 ? noms[0] + "/ " + noms[1] + "/ …" : courtes;
}

QString TextesCharge::Heures(const Repartition& heures, const QString& entre) const
{
    return Nombre(heures.C) + entre + Nombre(heures.TD) + entre + Nombre(heures.TP);
}

ChargeImprimee TextesCharge::Cadre(const ChargesEnseignant& enseignant, int pedagogie) const
{
    const auto heures = [this](const Repartition& exactes) { return Heures(Arrondir_Decimales(Arrondir_Decimales(exactes), 2), " / "); };
    const DossierCharge& dossier = enseignant.dossier;
    const auto semestre = [&](int tranche) { return heures(dossier.A_Semestre(tranche) ? enseignant[tranche].effectuee : Repartition()); };
    ChargeImprimee cadre{
        .Due = dossier.Sans_Grade() ? heures({})
                                    : Avec_Virgule(dossier.grade.Texte_Charge_Due(enseignant[Charge::Annee].sup.Due), textes.langue),
        .Semestre1 = semestre(1),
        .Semestre2 = semestre(2),
        .Annuelle = dossier.vides.empty() ? heures(enseignant[Charge::Annee].effectuee) : QStringLiteral("–"),
        .Annuelle_Supplementaire = dossier.vides.empty() ? heures(enseignant[Charge::Annee].sup.genres) : QStringLiteral("–"),
        .Toute_Annee = pedagogie == Charge::Annee,
        .note = Dire_Annee_Incomplete(dossier.vides, textes.langue),
    };
    if (const Charge& charge = enseignant[pedagogie]; !charge.supplements.empty()) {
        Repartition montree = Arrondir_Decimales(charge.pedagogique, 2);
        montree.C = charge.pedagogique.C;
        cadre.Pedagogique = Heures(montree, " /");
    }
    return cadre;
}

QString TextesCharge::Matiere(const SeanceComptee& seance) const
{
    const QString traduite = contexte.noms.Traduire_Nom(seance.matiere, Noms::Matiere);
    return traduite.isEmpty() ? seance.matiere : traduite;
}

QString TextesCharge::Entete(const DossierCharge& dossier) const
{
    return Contenu::Cle(contexte, dossier.nom) + "  - " + Traduit(dossier.grade.Titre_Long)
        + (textes.langue == Langue::Anglais ? ", " : "   ")   // an adjective that does not follow its noun
        + Traduit(dossier.fiche.Nature).toLower();
}

const QString& TextesCharge::Place(const Position& position) const
{
    QString& place = places[position];
    if (place.isEmpty())
        place = Traduire_Jour(position.Jour(), textes.langue) + textes.Texte(Numerote::Semestre_Abrege) + QString::number(position.rangee);
    return place;
}

QStringList TextesCharge::Seances(const DossierCharge& dossier, const Charge& charge) const
{
    QStringList lignes;
    std::array<QString, TypesSeance::nombre + 1> types;
    for (const SeanceComptee& seance : charge.seances)
        if (QString& type = types[size_t(seance.type)]; type.isNull())
            type = Type(dossier, seance.type);
    std::optional<int> annoncee;
    for (const SeanceComptee& seance : charge.seances) {
        const bool premiere = std::exchange(annoncee, seance.tranche) != seance.tranche;
        const QString periode = premiere ? textes.Texte(Numerote::Periode) + QString::number(seance.tranche) : QStringLiteral("\t");
        const QString& place = Place(seance.position);
        lignes << periode % '\t' % place % Aligner_Tab(Classe(seance), place) % '\t' % Nombre(seance.heures) % ' '
                % types[size_t(seance.type)] % '\t' % Matiere(seance);
    }
    return lignes;
}

QString TextesCharge::Par_Genre(const Repartition& heures) const
{
    return Nombre(heures.C) + textes.Texte(Numerote::Apres_C) + Nombre(heures.TD) + textes.Texte(Numerote::Apres_TD) + Nombre(heures.TP)
        + textes.Texte(Numerote::Apres_TP);
}

QString TextesCharge::Par_Type(const DossierCharge& dossier, const Charge& charge) const
{
    QStringList comptees, ponderees;
    double total_pondere = 0;
    for (int type = 1; type <= TypesSeance::nombre; ++type) {
        const double heures = charge.Heures_Type[size_t(type)], poids = heures * dossier.types[type].coefficient;
        if (heures == 0)
            continue;
        comptees << Nombre(heures) + textes.Texte(Numerote::Heures_De) + ' ' + Type(dossier, type);
        ponderees << Nombre(poids) + textes.Texte(Numerote::Equivalent) + Type(dossier, type);
        total_pondere += poids;
    }
    const double total = std::accumulate(charge.Heures_Type.begin(), charge.Heures_Type.end(), 0.0);
    if (comptees.isEmpty())
        return Nombre(total);
    const QString virgule = textes.Mode_Arabe() ? QStringLiteral("، ") : QStringLiteral(", ");   // decimals have one, too
    return Nombre(total) + textes.Texte(Numerote::Dont) + ' ' + comptees.join(virgule) + " = " + ponderees.join(virgule) + "     :       "
        + Nombre(total_pondere) + textes.Texte(Numerote::Ponderees);
}

QStringList TextesCharge::Resume(const DossierCharge& dossier, const Charge& charge) const
{
    QStringList lignes;
    for (const Supplement& supplement : charge.supplements) {
        const double annuelle
            = supplement.charge / supplement.Parts() / (supplement.tranche == Charge::Annee ? 1 : dossier.Nombre_Semestres());
        lignes << Traduit("Charge Pédagogique Supplémentaire Annuelle :%1 Séance(s) de %2")
                      .arg(Nombre(annuelle), Type(dossier, supplement.type));
    }

    const bool annee = charge.tranche == Charge::Annee;
    const QString periode = Traduit(annee ? "année, moyenne des semestres" : "période %1");
    const QString quand = annee ? periode : periode.arg(charge.tranche);
    lignes << Traduit("Charge par type (%1) : ").arg(annee ? Traduit("somme des semestres") : quand) + Par_Type(dossier, charge);
    if (dossier.complementaire)
        lignes << Traduit("Charge Normale = %1").arg(Par_Genre(charge.normale))
               << Traduit("Charge Complémentaire:%1").arg(Par_Genre(*dossier.complementaire));
    const QString effectuee = Par_Genre(charge.effectuee) + "     :       " + Heures(charge.effectuee, "/");
    lignes << Traduit("Charge effectuée (%1) : ").arg(quand) + effectuee
           << Traduit("Charge due : ") + Avec_Virgule(dossier.grade.Texte_Charge_Due(charge.sup.Due), textes.langue).remove(' ');
    if (!dossier.Vacataire() && dossier.grade.Vers != "0") {
        const QString genre = dossier.Sans_Grade() ? QString() : Traduit(contexte.annuaire.Nom_Vers(dossier.grade));
        lignes << Traduit("Charge effectuée, en unités de la charge due : ") + Nombre(charge.sup.Total) + textes.Texte(Numerote::Equivalent)
                + genre;
    }
    if (annee && !dossier.vides.empty())   // a mean that halves what he gives
        lignes << Dire_Annee_Incomplete(dossier.vides, textes.langue);
    if (charge.sup.Heures <= 0)
        return lignes;

    const Repartition& payees = charge.sup.genres;
    const QString montant = Avec_Virgule(QString::number(charge.Montant, 'f', 3), textes.langue);
    const QString regle = Traduit("Charge supplémentaire (méthode %1, en %2) : ")
                              .arg(charge.options.Methode)
                              .arg(Traduit(charge.options.En_Heures ? "heures" : "séances"));
    return lignes << (dossier.Vacataire() ? textes.Texte(Numerote::Charge_Supplementaire) : regle)
        + (dossier.Vacataire() ? effectuee : Par_Genre(payees) + "     :     " + Heures(payees, "/"))
                  << textes.Texte(Numerote::Montant) + montant + textes.Texte(Numerote::Apres_Montant);
}

QStringList TextesCharge::Lignes(const DossierCharge& dossier, const Charge& charge) const
{
    return QStringList{Entete(dossier)} + Seances(dossier, charge) + Resume(dossier, charge);
}
