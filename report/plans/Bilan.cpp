#include "report/plans/Bilan.h"

#include "common/school/Bareme.h"
#include "common/school/CalculCharges.h"
#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "report/lists/Lecture.h"
#include "report/lists/Recherches.h"
#include "report/main/Cles.h"

#include <cmath>
#include <functional>

namespace Rapports
{
namespace
{
constexpr int longueur_remarque = 100;

constexpr int groupes = 3;   // that a class can have

// How many sessions of a subject each group of the class has. Where weeks share a session, the subject has its part; where the session has
// no such group, the mean of its groups counts.
std::array<double, groupes> Seances_Prevues(
    const std::vector<SeanceLue>& seances, const QString& matiere, int semaines, const std::map<int, double>& semestres)
{
    std::array<double, groupes> prevues{};
    for (const SeanceLue& seance : seances) {
        const auto semestre = semestres.find(seance.tranche);
        const double fois = semaines * (semestre == semestres.end() ? 1 : semestre->second);
        const std::span<const Partie> parties = seance.seine.Forme().Parties();
        for (int groupe = 1; groupe <= groupes; ++groupe) {
            const bool connu = std::ranges::count(parties, groupe, &Partie::groupe) > 0;
            int toutes = 0, siennes = 0;
            for (const Partie& partie : parties)
                if (partie.groupe == groupe || !connu) {
                    ++toutes;
                    siennes += Base::Egaux(seance.seine.Matiere(partie.bloc), matiere);
                }
            prevues[size_t(groupe - 1)] += fois * siennes / toutes;
        }
    }
    return prevues;
}

bool Depasse(double manquees, double prevues, double taux)
{
    return prevues > 0 && Nombres::Simple(manquees / prevues * 100) > taux;
}

QString Cle_Etudiant(const QString& nom, const QString& prenom)
{
    return Base::Plier(nom + '\t' + prenom);
}

class TabBilan2
{
public:
    TabBilan2(const Contexte& contexte, const Generales& generales, const ChoixBilan& choix) : contexte(contexte), choix(choix)
    {
        const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
        std::vector<SeanceLue> seances
            = Lecture(contexte, generales)
                  .Seances(Lecture::Emplois, Condition().Egale("Classe", choix.classe).Choisie("Tranche", generales.Tranche_Choisie));
        if (generales.Tranche_Choisie == 0) {   // Ramadan's stand in the place of a semester's
            semestres = Calendrier::Semestres(tranches);
            std::erase_if(seances, [&](const SeanceLue& seance) { return !semestres.contains(seance.tranche); });
        }
        // Subjects that its students have missed: the timetable may have lost them since, or a student has changed class.
        QStringList notees;
        Condition condition = Condition().Des_Etudiants_De(choix.classe);
        if (choix.periode)
            condition.Et("`Jour` BETWEEN ? AND ?", {choix.periode->debut, choix.periode->fin});
        // Those of Ramadan count in the semester around it. An old row without a date has the number alone.
        const auto compte = [&](const QDate& jour, int tranche) {
            const int semestre = choix.periode ? 0 : generales.Tranche_Choisie;
            return semestre == 0
                || (jour.isValid() ? Calendrier::Compte_Dans(tranches, semestre, jour, contexte.etablissement.Premier_Jour)
                                   : tranche == semestre);
        };
        for (const Ligne& ligne :
            condition.Lire(contexte.base, "`Nom`, `Prénom`, `Matière`, `Ident`, `Jour`, `HeureD`, `Tranche`", "Etud_Abs"))
            if (compte(ligne.Date("Jour"), ligne.Entier("Tranche"))) {
                const Absence absence{
                    ligne.Texte("Matière"), ligne.Texte("Ident"), ligne.Texte("Jour") + ' ' + ligne.Texte("HeureD").left(5)};
                if (Base::Egaux(ligne.Texte("Nom"), choix.classe))
                    de_la_classe.push_back(absence);
                else
                    absences[Cle_Etudiant(ligne.Texte("Nom"), ligne.Texte("Prénom"))].push_back(absence);
                if (!absence.matiere.trimmed().isEmpty())
                    notees << absence.matiere;
            }
        Colonnes_Bilan(seances, notees);
    }

    void Bilan_Un_Etudiant(const Etudiant& etudiant)
    {
        QVariantList ligne{etudiant.Nom_Entier()};
        QString remarque = etudiant.Est_Professionnel ? Traduit("Professionnel") + "  " : QString();
        int total = 0, sans_prevues = 0;   // of subjects that are no longer taught nobody knows how much was planned
        for (int k = 0; k < bilan.Matieres_Bilan.size(); ++k) {
            const int manquees = Absences_Matiere(etudiant, bilan.Matieres_Bilan[k]);
            ligne << manquees;
            const QString refus = Refus(k, manquees);
            const bool colle = !refus.isEmpty() && !refus.startsWith(' ') && !remarque.isEmpty() && !remarque.endsWith(' ');
            remarque += colle ? ' ' + refus : refus;
            total += manquees;
            sans_prevues += Seances_Bilan[size_t(k)] == 0 ? manquees : 0;
        }
        ligne << total;

        if (const int comptees = total - sans_prevues; Depasse(comptees, Total_Bilan, Taux_G)) {
            const QString verdict = ' ' + Traduit("Non Autorisé") + Sur(comptees * unite, Total_Bilan * unite);
            ligne << QString(remarque.left(longueur_remarque - verdict.size()) + verdict + ' ' + Unite_Heures());
        } else if (!remarque.isEmpty()) {
            ligne << remarque.left(longueur_remarque);
        }
        bilan.rangees.Ajouter(std::move(ligne));
    }

    Bilan bilan;

private:
    struct Absence
    {
        QString matiere, carte, moment;
    };

    int Absences_Matiere(const Etudiant& etudiant, const QString& matiere) const
    {
        QList<Absence> siennes = absences.value(Cle_Etudiant(etudiant.Nom, etudiant.Prenom));
        siennes.removeIf([&](const Absence& absence) { return etudiant.homonymes.contains(absence.carte); });
        for (const Absence& commune : de_la_classe)
            if (std::ranges::find(siennes, commune.moment, &Absence::moment) == siennes.end())
                siennes << commune;
        return int(std::ranges::count_if(siennes, [&](const Absence& absence) { return Base::Egaux(absence.matiere, matiere); }));
    }

    void Colonnes_Bilan(const std::vector<SeanceLue>& seances, QStringList notees)
    {
        QStringList matieres;
        for (const SeanceLue& seance : seances)
            for (int bloc = 0; bloc < Seine::blocs; ++bloc)
                if (seance.A_Matiere(bloc))
                    matieres << seance.seine.Matiere(bloc);
        notees.sort();
        bilan.Matieres_Bilan = Noms_Distincts(Noms_Distincts(matieres) + notees);

        std::array<double, groupes> totaux{};
        bilan.rangees.colonnes << "Nom";
        for (int k = 0; k < bilan.Matieres_Bilan.size(); ++k) {
            bilan.rangees.colonnes << Colonne(k);
            if (!choix.Noms_Matieres)   // which stand over their columns
                bilan.Note_Rapport += Colonne(k) + '=' + Nom_Matiere(k) + (k != 0 && k % 3 == 0 ? "      \n" : "      ");
            const std::array prevues = Seances_Prevues(seances, bilan.Matieres_Bilan[k], choix.Nbr_Semaines2, semestres);
            Seances_Bilan.push_back(std::ranges::max(prevues));
            std::ranges::transform(totaux, prevues, totaux.begin(), std::plus());
        }
        Total_Bilan = std::ranges::max(totaux);
        bilan.rangees.colonnes << "Total"
                               << "Autorisations";
    }

    // The remark on one subject; "" while the student may still sit it.
    QString Refus(int k, int manquees) const
    {
        const QString marque = Traduit("Refus %1").arg(choix.Noms_Matieres ? Nom_Matiere(k) : Colonne(k));
        if (!Meme_Taux(choix.Taux_PM2, Taux_PM))
            return manquees >= choix.Taux_PM2 ? ' ' + marque : QString();
        if (!Depasse(manquees, Seances_Bilan[size_t(k)], Taux_PM))
            return {};
        return (choix.Noms_Matieres ? ' ' + marque : marque) + Sur(manquees, Seances_Bilan[size_t(k)]);
    }

    static QString Sur(double manquees, double prevues)
    {
        return " : " + Nombres::Montrer(manquees) + '/' + Nombres::Montrer(std::round(prevues * 100) / 100);
    }

    QString Nom_Matiere(int k) const { return contexte.noms.Traduire_Nom(bilan.Matieres_Bilan[k], Noms::Matiere); }
    static QString Colonne(int k) { return 'M' + QString::number(k); }
    QString Unite_Heures() const { return en_heures ? Traduit("Heures") : Traduit("Séances"); }

    const Contexte& contexte;
    const ChoixBilan& choix;
    const double Taux_G = Lire_Taux(contexte.reglages, Cles::Taux_G), Taux_PM = Lire_Taux(contexte.reglages, Cles::Taux_PM);
    const bool en_heures = CalculCharges::Lire(contexte.base, contexte.reglages).En_Heures;
    const double unite
        = en_heures ? Heures_Methode(contexte.etablissement.Duree_Seance, 60) : 1;   // of a session in the verdict on all of them
    std::map<int, double> semestres;           // of the year, each period with its part of one; none where one period is told of
    std::vector<double> Seances_Bilan;         // of the group that has most of the subject: nothing tells who is in which
    double Total_Bilan = 0;                    // … most sessions
    QHash<QString, QList<Absence>> absences;   // by name and first name
    QList<Absence> de_la_classe;               // when none of its students came
};
}

Bilan Bilan_Etudiants(const Contexte& contexte, const Generales& generales, const ChoixBilan& choix)
{
    TabBilan2 table(contexte, generales, choix);
    for (const Etudiant& etudiant : Remplir_Etudiants(contexte, choix.classe))
        table.Bilan_Un_Etudiant(etudiant);
    return std::move(table.bilan);
}
}
