#include "report/loads/Realisation.h"

#include "common/school/CalculCharges.h"
#include "common/school/Calendrier.h"
#include "platform/Erreur.h"
#include "platform/Nombres.h"
#include "report/loads/Charges.h"
#include "report/loads/Releve.h"

namespace Rapports
{
namespace
{
using Tranches = std::vector<Calendrier::Tranche>;

// A semester that only overlaps the period does not count. The period "Semestre" of one that opens on a Sunday begins on the Monday.
Tranches Tranches_Incluses(const Base& base, const Periode& periode)
{
    Tranches tranches = Calendrier::Tranches(base);
    std::erase_if(tranches, [&](const Calendrier::Tranche& tranche) {
        const QDate debut = tranche.Debut.addDays(tranche.Debut.dayOfWeek() == Qt::Sunday ? 1 : 0);
        return !periode.Contient(debut) || !periode.Contient(tranche.Fin);
    });
    return tranches;
}

// The hours that one unit of a load stands for: loads are counted in hours or in standard sessions.
double Heures_Par_Unite(const Contexte& contexte)
{
    const int minutes = contexte.etablissement.Duree_Seance;
    return !CalculCharges::Lire(contexte.base, contexte.reglages).En_Heures && minutes > 0 ? minutes / 60.0 : 1;
}

int Semaines(const Calendrier::Tranche& tranche)
{
    return int(std::abs(tranche.Debut.daysTo(tranche.Fin)) / 7) + 1;
}

// "Période: 2". The words before the number differ from one language to the other.
int Numero_Periode(const QString& texte)
{
    return Nombres::Entier(texte.trimmed().section(' ', -1));
}

// "1,5 TD"
double Duree_Texte(const QString& texte)
{
    return texte.contains(' ') ? Nombres::Valeur(texte.section(' ', 0, 0)) : 0;
}

// The French names of the days, by their names in the language of a list.
using Jours = QHash<QString, QString>;

Jours Jours_En(Langue langue)
{
    Jours jours;
    for (int numero = Qt::Monday; numero <= Qt::Sunday; ++numero) {
        const QString francais = Position{numero, 1}.Jour();
        jours.insert(Traduire_Jour(francais, langue), francais);
    }
    return jours;
}

// "Lundi S3" and "Monday S3" give "Lundi3".
QString Code_Seance(const QString& texte, const Jours& jours)
{
    const qsizetype blanc = texte.lastIndexOf(' ');
    if (blanc < 0)
        return texte;
    const QString jour = texte.left(blanc);
    return jours.value(jour, jour) + texte.mid(blanc + 2, 2);
}

// The rows of one teacher.
class Taux
{
public:
    Taux(Releve& releve, const Tranches& tranches, const QString& enseignant) : releve(releve), tranches(tranches), enseignant(enseignant)
    {
    }

    // Every line counts: the list tells a common session once, and equal lines are the groups or the two weeks of one session.
    void Lire_Contenu2(const Contenu::Bloc& bloc, const Jours& jours, double unite)
    {
        int numero = 0;
        for (const Contenu::Bloc::Detail& detail : bloc.details) {
            if (!detail.periode.isEmpty())
                numero = Numero_Periode(detail.periode);
            const auto tranche = std::ranges::find(tranches, numero, &Calendrier::Tranche::Ident);
            if (tranche == tranches.end())
                continue;
            const QString classes = releve.Classes_Seance(numero, Code_Seance(detail.seance, jours), enseignant);
            enseignements[{classes.isEmpty() ? detail.classe : classes, detail.matiere}].prevues[numero]
                += Duree_Texte(detail.nature) * unite * Semaines(*tranche);
        }
    }

    // A session counts in the row of its subject, or in the first of its classes when he does not teach them that subject every week.
    void Lire_Absences()
    {
        for (const Constat& constat : releve.Lister(enseignant)) {
            auto sien = enseignements.find({constat.autre, constat.matiere});
            if (sien == enseignements.end())
                sien = enseignements.lower_bound({constat.autre, {}});
            if (constat.genre == Constat::Devoir || sien == enseignements.end() || sien->first.first != constat.autre)
                continue;
            const std::optional<Creneau> horaire = constat.seance->seine.Horaire();
            Heures& heures = constat.genre == Constat::Absence ? sien->second.manquees : sien->second.rattrapees;
            heures[{constat.seance->date, constat.horaire}] = horaire ? horaire->duree / 60.0 : 0;
        }
    }

    void Ecrire(Rangees& chargeu3, const QString& nom, const Periode& periode) const
    {
        Rangees siennes{chargeu3.colonnes};
        for (const auto& [quoi, enseignement] : enseignements)
            siennes.Ajouter(QVariantList{nom, quoi.first, quoi.second} + Chiffres(enseignement, periode));
        siennes.Trier({"Classe", "Matière"});
        chargeu3.lignes.insert(chargeu3.lignes.end(), siennes.lignes.begin(), siennes.lignes.end());
    }

private:
    // By date and time: a session that several rows tell of counts once.
    using Heures = std::map<std::pair<QDate, QString>, double>;

    struct Enseignement
    {
        std::map<int, double> prevues;   // by semester
        Heures manquees, rattrapees;
    };

    static double Somme_Heures(const Heures& heures, const Periode& periode)
    {
        double somme = 0;
        for (const auto& [quand, duree] : heures)
            if (periode.Contient(quand.first))
                somme += duree;
        return somme;
    }

    // The absences of a semester in which nothing is planned take nothing away.
    QVariantList Chiffres(const Enseignement& enseignement, const Periode& periode) const
    {
        const auto& [prevues, manquees, rattrapees] = enseignement;
        QVariantList chiffres;
        double TotalP = 0, TotalR = 0;
        for (const Calendrier::Tranche& tranche : tranches) {
            const bool enseignee = prevues.contains(tranche.Ident);
            const double prevu = enseignee ? prevues.at(tranche.Ident) : 0;
            const double realise = enseignee ? prevu - Somme_Heures(manquees, {tranche.Debut, tranche.Fin}) : 0;
            chiffres << prevu << realise;
            TotalP += prevu;
            TotalR += realise;
        }
        const double Habs = Somme_Heures(manquees, periode), Hrat = Somme_Heures(rattrapees, periode);
        const auto taux = [&](double faites) { return TotalP == 0 ? 100.0 : Nombres::Arrondir(Nombres::Simple(faites / TotalP * 100)); };
        return chiffres << TotalP << TotalR << taux(TotalR) << Habs << Hrat << taux(TotalR + Hrat);
    }

    Releve& releve;
    const Tranches& tranches;
    const QString enseignant;
    std::map<std::pair<QString, QString>, Enseignement> enseignements;   // by classes and subject
};

Realisation Creer_Chargeu3(const Tranches& tranches)
{
    QStringList paires;
    for (const Calendrier::Tranche& tranche : tranches)
        paires << QStringLiteral("S%1P").arg(tranche.Ident) << QStringLiteral("S%1R").arg(tranche.Ident);
    const QStringList cles{"Enseignant", "Classe", "Matière"}, totaux{"TotalP", "TotalR", "Taux_Realisation", "Habs", "Hrat", "Total_Taux"};
    return {.rangees = {cles + paires + totaux}, .Entete_Taux = paires.isEmpty() ? QString() : '|' + paires.join('|'), .Note_Rapport = {}};
}
}

std::optional<Realisation> Calculer_Taux_Realisation(
    const Contexte& contexte, const Generales& generales, const ChoixAbsences& choix, const Suivi& suivi)
{
    const Tranches tranches = Tranches_Incluses(contexte.base, choix.periode);
    Realisation realisation = Creer_Chargeu3(tranches);
    if (tranches.empty()) {
        realisation.Note_Rapport = contexte.textes.Traduire_Mot("Aucun semestre n'est compris en entier dans la période choisie.");
        return realisation;
    }
    std::optional<ListeExportee> liste;
    try {
        liste.emplace(contexte);
    } catch (const Erreur& erreur) {
        realisation.Note_Rapport = Note_Sans_Charge(contexte, erreur.Texte());
        return realisation;
    }

    ChoixAbsences des_enseignants = choix;
    des_enseignants.qui = ChoixAbsences::Enseignants;
    Lecture lecture(contexte, generales);
    Releve releve(lecture, des_enseignants, true);
    const Jours jours = Jours_En(contexte.textes.langue);
    const double unite = Heures_Par_Unite(contexte);
    bool trouve = false;
    QStringList confondus;
    const auto calculer = [&](const QString& enseignant) {
        if (liste->Confondu(enseignant))
            confondus << enseignant;
        const std::optional<Contenu::Bloc> bloc = liste->Bloc(enseignant);
        if (!bloc)
            return;
        trouve = true;
        Taux taux(releve, tranches, enseignant);
        taux.Lire_Contenu2(*bloc, jours, unite);
        taux.Lire_Absences();
        taux.Ecrire(realisation.rangees, lecture.Traduire_Nom(enseignant, Noms::Enseignant), choix.periode);
    };
    if (!releve.Parcourir(suivi, calculer))
        return {};
    if (!confondus.isEmpty())
        realisation.Note_Rapport = Note_Confondus(contexte, confondus);
    else if (!trouve)
        realisation.Note_Rapport = Note_Sans_Charge(contexte, {});
    return realisation;
}
}
