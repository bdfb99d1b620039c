#include "tests/school/Annee.h"

#include "common/school/Calendrier.h"
#include "common/sessions/Semestre.h"

#include <QSet>

#include <random>

namespace
{
class Annee
{
public:
    explicit Annee(const Base& base) : tranches(Calendrier::Tranches(base))
    {
        for (const Ligne& ligne : base.Lire("SELECT `Classe`, `Nom`, `Prénom`, `CIN_Passeport` FROM `Etudiant` ORDER BY rowid"))
            etudiants.insert(ligne.Texte(0), {ligne.Valeur(1), ligne.Valeur(2), ligne.Valeur(3)});
    }

    void Vivre(const Semestre& semestre, const Calendrier::Tranche& tranche)
    {
        for (int i = 0; i < int(semestre.Seances().size()); ++i) {
            const Semestre::Seance& seance = semestre[i];
            const Seine seine = semestre.Lire(i);
            const QDate premier = tranche.Debut.addDays((seance.position.jour - tranche.Debut.dayOfWeek() + 7) % 7);
            for (QDate jour = premier; jour < tranche.Fin; jour = jour.addDays(7)) {
                if (Calendrier::Periode_De(tranches, jour, 0) != tranche.Ident)
                    continue;   // Ramadan's
                // The classes of a common session share its fate, and the halves of a split one have their own: these are held.
                if (seine.Forme().code == CodeSemaine::Entiere && !seine.Est_Commune() && Tirer(20) == 0)
                    Manquer(seance, seine, tranche, jour);
                else
                    Tenir(seance, seine, tranche.Ident, jour);
            }
        }
    }

    void Ecrire(Base& base) const
    {
        for (const char* table : {"Abscence", "Ratrap", "Présence", "Etud_Abs"})
            base.Ecrire("DELETE FROM " + Base::Nom(table));
        base.Ecrire_Tout(ColonnesSeance::Insertion("Abscence", {"DateX", "Choix"}), absences);
        base.Ecrire_Tout(ColonnesSeance::Insertion("Ratrap", {"DateX", "ControlC"}), rattrapages);
        base.Ecrire_Tout(
            "INSERT INTO `Présence` (`Nom`, `Tranche`, `Seance`, `Jour`, `Debut`, `Durée`) VALUES (?, ?, ?, ?, ?, ?)", presences);
        base.Ecrire_Tout("INSERT INTO `Etud_Abs` (`Nom`, `Prénom`, `Ident`, `Classe`, `Jour`, `HeureD`, `Matière`, `Seance`, `Tranche`) "
                         "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
            absents);
    }

private:
    int Tirer(int nombre) { return int(hasard() % unsigned(nombre)); }

    void Manquer(const Semestre::Seance& seance, Seine seine, const Calendrier::Tranche& tranche, const QDate& jour)
    {
        absences.push_back(ColonnesSeance::Valeurs(seine, seance.classe, seance.position, tranche.Ident) << jour << 1);
        const QDate plus_tard = jour.addDays(7);
        const QStringList occupes = seine.Enseignants() << seine.Salle() << seance.classe;
        const auto pris = [&](const QString& nom) { return soirs.contains({nom, plus_tard}); };
        if (Tirer(3) == 0 || plus_tard >= tranche.Fin || std::ranges::any_of(occupes, pris))
            return;
        for (const QString& nom : occupes)
            soirs.insert({nom, plus_tard});
        seine.Poser_Debut(17 * 60);
        rattrapages.push_back(ColonnesSeance::Valeurs(seine, seance.classe, {seance.position.jour, 6}, tranche.Ident) << plus_tard << 0);
    }

    void Tenir(const Semestre::Seance& seance, const Seine& seine, int tranche, const QDate& jour)
    {
        const QString code = seance.position.Code(), debut = seine[Seine::Debut];
        for (const QString& nom : seine.Enseignants())
            if (!presents.contains({nom + code, jour})) {
                presents.insert({nom + code, jour});
                presences.push_back({nom, tranche, code, jour, debut, seance.horaire->duree});
            }
        if (Tirer(25) == 0 && etudiants.contains(seance.classe)) {
            const QList<QVariantList> classe = etudiants.values(seance.classe);
            absents.push_back(classe[Tirer(int(classe.size()))] + QVariantList{seance.classe, jour, debut, seine.Matiere(), code, tranche});
        }
    }

    const std::vector<Calendrier::Tranche> tranches;
    std::mt19937 hasard{1};
    QMultiHash<QString, QVariantList> etudiants;
    QSet<std::pair<QString, QDate>> soirs, presents;
    std::vector<QVariantList> absences, rattrapages, presences, absents;
};
}

void Vivre_Une_Annee(Base& base)
{
    Annee annee(base);
    for (const Calendrier::Tranche& tranche : Calendrier::Tranches(base))
        annee.Vivre(Semestre(base, tranche.Ident), tranche);
    base.Transaction([&] { annee.Ecrire(base); });
}
