#include "report/loads/Realisation.h"

#include "common/school/Calendrier.h"
#include "platform/Erreur.h"
#include "platform/Nombres.h"
#include "report/loads/Charges.h"
#include "report/loads/Releve.h"

#include <set>

namespace Rapports
{
namespace
{
using Tranches = std::vector<Calendrier::Tranche>;

// A semester that only overlaps the period does not count.
Tranches Tranches_Incluses(const Base& base, const Periode& periode)
{
    Tranches tranches = Calendrier::Tranches(base);
    std::erase_if(tranches, [&](const auto& tranche) { return !periode.Contient(tranche.Debut) || !periode.Contient(tranche.Fin); });
    return tranches;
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
        for (const Constat& constat : releve.Lister(enseignant))
            if (constat.genre != Constat::Devoir) {
                const std::optional<Creneau> horaire = constat.seance->seine.Horaire();
                (constat.genre == Constat::Absence ? manquees : rattrapees)[constat.autre][{constat.seance->date, constat.horaire}]
                    = horaire ? horaire->duree / 60.0 : 0;
            }
    }

    // Equal lines of one class are its groups or its two weeks, and all count. Those of a common session are one.
    void Lire_Contenu2(const Contenu::Bloc& bloc, const Jours& jours)
    {
        std::set<std::tuple<int, QString, QString, double>> communes;
        int numero = 0;
        for (const Contenu::Bloc::Detail& detail : bloc.details) {
            if (!detail.periode.isEmpty())
                numero = Numero_Periode(detail.periode);
            const auto tranche = std::ranges::find(tranches, numero, &Calendrier::Tranche::Ident);
            const QString code = Code_Seance(detail.seance, jours);
            const double heures = Duree_Texte(detail.nature);
            if (tranche == tranches.end())
                continue;
            const QString classes = releve.Classes_Seance(numero, code, enseignant);
            if (classes.contains("/ ") && !communes.emplace(numero, code, detail.matiere, heures).second)
                continue;
            prevues[{classes.isEmpty() ? detail.classe : classes, detail.matiere}][numero] += heures * Semaines(*tranche);
        }
    }

    void Ecrire(Rangees& chargeu3, const QString& nom, const Periode& periode) const
    {
        Rangees siennes{chargeu3.colonnes};
        for (const auto& [quoi, heures] : prevues)
            siennes.Ajouter(QVariantList{nom, quoi.first, quoi.second} + Chiffres(quoi.first, heures, periode));
        siennes.Trier({"Classe", "Matière"});
        chargeu3.lignes.insert(chargeu3.lignes.end(), siennes.lignes.begin(), siennes.lignes.end());
    }

private:
    // Hours by classes, then by date and time: a session that several rows tell of counts once.
    using Heures = QHash<QString, std::map<std::pair<QDate, QString>, double>>;

    static double Somme_Heures(const Heures& heures, const QString& classes, const Periode& periode)
    {
        double somme = 0;
        if (const auto siennes = heures.find(classes); siennes != heures.end())
            for (const auto& [quand, duree] : *siennes)
                if (periode.Contient(quand.first))
                    somme += duree;
        return somme;
    }

    // The absences of a semester in which nothing is planned take nothing away.
    QVariantList Chiffres(const QString& classes, const std::map<int, double>& heures, const Periode& periode) const
    {
        QVariantList chiffres;
        double TotalP = 0, TotalR = 0;
        for (const Calendrier::Tranche& tranche : tranches) {
            const bool enseignee = heures.contains(tranche.Ident);
            const double prevu = enseignee ? heures.at(tranche.Ident) : 0;
            const double realise = enseignee ? prevu - Somme_Heures(manquees, classes, {tranche.Debut, tranche.Fin}) : 0;
            chiffres << prevu << realise;
            TotalP += prevu;
            TotalR += realise;
        }
        const double Habs = Somme_Heures(manquees, classes, periode), Hrat = Somme_Heures(rattrapees, classes, periode);
        const auto taux = [&](double faites) { return TotalP == 0 ? 100.0 : Nombres::Arrondir(Nombres::Simple(faites / TotalP * 100)); };
        return chiffres << TotalP << TotalR << taux(TotalR) << Habs << Hrat << taux(TotalR + Hrat);
    }

    Releve& releve;
    const Tranches& tranches;
    const QString enseignant;
    Heures manquees, rattrapees;
    std::map<std::pair<QString, QString>, std::map<int, double>> prevues;   // by classes and subject, then by semester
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
    bool trouve = false;
    const auto calculer = [&](const QString& enseignant) {
        const std::optional<Contenu::Bloc> bloc = liste->Bloc(enseignant);
        if (!bloc)
            return;
        trouve = true;
        Taux taux(releve, tranches, enseignant);
        taux.Lire_Contenu2(*bloc, jours);
        taux.Ecrire(realisation.rangees, lecture.Traduire_Nom(enseignant, Noms::Enseignant), choix.periode);
    };
    if (!releve.Parcourir(suivi, calculer))
        return {};
    if (!trouve)
        realisation.Note_Rapport = Note_Sans_Charge(contexte, {});
    return realisation;
}
}
