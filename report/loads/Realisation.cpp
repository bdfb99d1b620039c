#include "report/loads/Realisation.h"

#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/sessions/SeancesDonnees.h"
#include "common/sessions/Semestre.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "report/loads/Releve.h"

#include <algorithm>

namespace Rapports
{
namespace
{
// The semesters that lie wholly in the period, and how often each day of the week comes in them.
class Semestres
{
public:
    struct Semestre
    {
        Calendrier::Tranche tranche;
        std::array<int, 8> jours = {};   // from 1, Monday
    };

    // One that opens on the day that the week does not show begins with the next week.
    Semestres(const Contexte& contexte, const Periode& periode)
        : tranches(Calendrier::Tranches(contexte.base)), premier_jour(contexte.etablissement.Premier_Jour)
    {
        for (const Calendrier::Tranche& tranche : tranches) {
            if (!periode.Contient(std::max(tranche.Debut, Calendrier::Premiere_Semaine(tranche.Debut, premier_jour)))
                || !periode.Contient(tranche.Fin))
                continue;
            Semestre& semestre = inclus.emplace_back(tranche);
            for (QDate jour = tranche.Debut.addDays(-6); jour <= tranche.Fin.addDays(6); jour = jour.addDays(1))
                semestre.jours[size_t(jour.dayOfWeek())] += De(jour) == tranche.Ident;   // its first and last weeks count whole
        }
    }

    int De(const QDate& jour) const { return Calendrier::Periode_De(tranches, jour, premier_jour); }
    const Semestre* Inclus(int numero) const
    {
        const auto semestre = std::ranges::find(inclus, numero, [](const Semestre& s) { return s.tranche.Ident; });
        return semestre == inclus.end() ? nullptr : &*semestre;
    }

    std::vector<Semestre> inclus;

private:
    std::vector<Calendrier::Tranche> tranches;
    int premier_jour;
};

// The rows of one teacher.
class Taux
{
public:
    Taux(Lecture& lecture, Releve& releve, const Semestres& semestres, const QString& enseignant)
        : lecture(lecture), releve(releve), semestres(semestres), enseignant(enseignant)
    {
    }

    void Prevoir()
    {
        SeancesDonnees donnees(enseignant);
        for (const SeanceLue* seance : releve.Emplois_De(enseignant)) {
            const Seine& seine = seance->seine;
            const Semestres::Semestre* semestre = semestres.Inclus(seance->tranche);
            const std::optional<Creneau> horaire = seine.Horaire();
            const Position position = Position::De_Code(seance->code);
            if (!semestre || !horaire || position.jour < 1 || position.jour > 7)
                continue;
            for (const SeancesDonnees::Part& part : donnees.Ajouter(seance->tranche, position, seine)) {
                const QStringList classes = releve.Classes_Prevues(*seance, enseignant);
                const double fois = semestre->jours[size_t(position.jour)] * part.Fois();
                Enseignement& sien = enseignements[{releve.Joindre(classes), seine.Matiere(part.bloc)}];
                sien.prevues[seance->tranche] += horaire->duree / 60.0 * fois;
                for (const QString& classe : classes)
                    sien.classes.insert(Base::Plier(classe));
            }
        }
    }

    void Lire_Absences(const Periode& periode)
    {
        for (const Constat& constat : releve.Lister(enseignant)) {
            if (constat.genre == Constat::Devoir)
                continue;
            Enseignement* sien = Trouver(constat);
            if (!sien && periode.Contient(constat.seance->date))
                sien = &enseignements[{constat.autre, constat.matiere}];   // in a class that is not his, or no longer
            if (!sien)
                continue;
            const Seine& seine = constat.seance->seine;   // an old one may have a length without a start
            Heures& heures = constat.genre == Constat::Absence ? sien->manquees : sien->rattrapees;
            heures[{constat.seance->date, seine.Horaire() ? constat.horaire : constat.seance->code}]
                = Nombres::Entier(seine[Seine::Duree]) / 60.0;
        }
    }

    void Ecrire(Rangees& chargeu3, const QString& nom, const Periode& periode) const
    {
        Rangees siennes{chargeu3.colonnes};
        for (const auto& [quoi, enseignement] : enseignements)
            siennes.Ajouter(
                QVariantList{nom, quoi.first, lecture.Traduire_Nom(quoi.second, Noms::Matiere)} + Chiffres(enseignement, periode));
        siennes.Trier({"Classe", "Matière"});
        chargeu3.lignes.insert(chargeu3.lignes.end(), siennes.lignes.begin(), siennes.lignes.end());
    }

private:
    // By date and time: a session that several rows tell of counts once.
    using Heures = std::map<std::pair<QDate, QString>, double>;

    struct Enseignement
    {
        QSet<QString> classes;           // folded
        std::map<int, double> prevues;   // by semester
        Heures manquees, rattrapees;
    };

    // Of the rows of its classes, that of its subject; but rather another one than one of which its semester has nothing. A session that
    // classes share may be made up for each of them, and some may have left it since.
    Enseignement* Trouver(const Constat& constat)
    {
        const int tranche = semestres.De(constat.seance->date);
        const QStringList classes = releve.Classes_Notees(constat.genre, *constat.seance, enseignant);
        Enseignement* trouve = nullptr;
        std::tuple<bool, bool, bool> meilleur;
        for (auto& [quoi, enseignement] : enseignements) {
            const bool autre_classe = quoi.first != constat.autre, autre_matiere = quoi.second != constat.matiere;
            if (autre_classe && autre_matiere)
                continue;
            const std::tuple ecart(!enseignement.prevues.contains(tranche), autre_matiere, autre_classe);
            const bool part = ecart == std::tuple(false, false, true)
                && std::ranges::any_of(classes, [&](const QString& classe) { return enseignement.classes.contains(Base::Plier(classe)); });
            if ((!autre_classe || part) && (!trouve || ecart < meilleur)) {
                trouve = &enseignement;
                meilleur = ecart;
            }
        }
        return trouve;
    }

    static double Somme_Heures(const Heures& heures, const std::function<bool(const QDate&)>& compte)
    {
        double somme = 0;
        for (const auto& [quand, duree] : heures)
            if (compte(quand.first))
                somme += duree;
        return somme;
    }

    // The absences of a semester in which nothing is planned take nothing away.
    QVariantList Chiffres(const Enseignement& enseignement, const Periode& periode) const
    {
        const auto& [classes, prevues, manquees, rattrapees] = enseignement;
        QVariantList chiffres;
        double TotalP = 0, TotalR = 0;
        for (const auto& [tranche, jours] : semestres.inclus) {
            const bool enseignee = prevues.contains(tranche.Ident);
            const double prevu = enseignee ? prevues.at(tranche.Ident) : 0;
            const auto dedans = [&](const QDate& jour) { return semestres.De(jour) == tranche.Ident; };
            const double realise = enseignee ? prevu - Somme_Heures(manquees, dedans) : 0;
            chiffres << prevu << realise;
            TotalP += prevu;
            TotalR += realise;
        }
        const auto choisi = [&](const QDate& jour) { return periode.Contient(jour); };
        const double Habs = Somme_Heures(manquees, choisi), Hrat = Somme_Heures(rattrapees, choisi);
        const auto taux = [&](double faites) { return TotalP == 0 ? 100.0 : Nombres::Arrondir(Nombres::Simple(faites / TotalP * 100)); };
        return chiffres << TotalP << TotalR << taux(TotalR) << Habs << Hrat << taux(TotalR + Hrat);
    }

    Lecture& lecture;
    Releve& releve;
    const Semestres& semestres;
    const QString enseignant;
    std::map<std::pair<QString, QString>, Enseignement> enseignements;   // by classes and subject
};

Realisation Creer_Chargeu3(const Semestres& semestres, Langue langue)
{
    Realisation realisation{.rangees = {{"Enseignant", "Classe", "Matière"}}, .Entetes_Taux = {}, .Note_Rapport = {}};
    for (const auto& [tranche, jours] : semestres.inclus) {
        const QString numero = QString::number(tranche.Ident),
                      nom = tranche.Est_Ramadan() ? tranche.Nom_Montre(langue) : Traduit("S%1").arg(numero);
        realisation.rangees.colonnes << 'S' + numero + 'P' << 'S' + numero + 'R';
        realisation.Entetes_Taux << Traduit("%1 Prévu").arg(nom) << Traduit("%1 Réalisé").arg(nom);
    }
    realisation.rangees.colonnes << QStringList{"TotalP", "TotalR", "Taux_Realisation", "Habs", "Hrat", "Total_Taux"};
    return realisation;
}
}

std::optional<Realisation> Calculer_Taux_Realisation(
    const Contexte& contexte, const Generales& generales, const ChoixAbsences& choix, const Suivi& suivi)
{
    const Semestres semestres(contexte, choix.periode);
    Realisation realisation = Creer_Chargeu3(semestres, contexte.textes.langue);
    if (semestres.inclus.empty()) {
        realisation.Note_Rapport = Traduit("Aucun semestre n'est compris en entier dans la période choisie.");
        return realisation;
    }

    ChoixAbsences des_enseignants = choix;
    des_enseignants.qui = ChoixAbsences::Enseignants;
    des_enseignants.periode = {choix.periode.debut.addDays(-6), choix.periode.fin.addDays(6)};   // as the sessions, of whole weeks
    Lecture lecture(contexte, generales);
    Releve releve(lecture, des_enseignants, true);
    const auto calculer = [&](const QString& enseignant) {
        Taux taux(lecture, releve, semestres, enseignant);
        taux.Prevoir();
        taux.Lire_Absences(choix.periode);
        taux.Ecrire(realisation.rangees, lecture.Traduire_Nom(enseignant, Noms::Enseignant), choix.periode);
    };
    if (!releve.Parcourir(suivi, calculer))
        return {};
    return realisation;
}
}
