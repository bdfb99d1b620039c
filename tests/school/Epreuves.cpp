#include "tests/school/Epreuves.h"

#include "common/sessions/Semestre.h"
#include "common/sessions/Temps.h"

#include <algorithm>
#include <random>
#include <set>

namespace
{
constexpr int debuts[] = {480, 585, 690, 810, 915, 1020, 1125};   // 08:00 09:45 11:30 13:30 15:15 17:00 18:45

void Inserer(Base& base, const std::vector<ExamenEssai>& examens)
{
    std::vector<QVariantList> lignes;
    for (const ExamenEssai& e : examens) {
        const Position p = Position::De_Code(e.place);
        const auto nom = [](const QStringList& noms, int rang) { return noms.value(rang, QStringLiteral("")); };
        lignes.push_back({e.classe, e.place, e.tranche, e.matiere, nom(e.salles, 0), nom(e.surveillants, 0), nom(e.surveillants, 1),
            nom(e.surveillants, 2), int(e.semaine), e.duree, int(e.commune),
            e.debut.isEmpty() ? Texte_Minutes(debuts[std::clamp(p.rangee, 1, 7) - 1]) : e.debut, nom(e.responsables, 0),
            nom(e.responsables, 1), nom(e.responsables, 2), p.jour, p.Numero(), nom(e.salles, 1), nom(e.salles, 2), nom(e.salles, 3)});
    }
    base.Ecrire_Tout(
        "INSERT INTO `EXAMEN` (`Classe`, `Seance`, `Tranche`, `Matière`, `Salle`, `Enseignant1`, `Enseignant2`, `Enseignant3`, `Semaine`, "
        "`Durée`, `Commune`, `Debut`, `Resp1`, `Resp2`, `Resp3`, `Jour`, `TypeS3B`, `Salle2`, `Salle3`, `Salle4`) "
        "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
        lignes);
}

QStringList Noms_De(const Base& base, const QString& table)
{
    QStringList noms;
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM " + Base::Nom(table) + " ORDER BY rowid"))
        noms << ligne.Texte(0);
    return noms;
}

// Subject and teacher, in the order of the class's week.
std::vector<std::pair<QString, QString>> Matieres_De(const Semestre& semestre, const QString& classe)
{
    std::vector<std::pair<QString, QString>> matieres;
    for (const int ligne : semestre.De(Semestre::Classe, classe)) {
        const Seine seine = semestre.Lire(ligne);
        if (std::ranges::none_of(matieres, [&](const auto& connue) { return connue.first == seine.Matiere(); }))
            matieres.emplace_back(seine.Matiere(), seine.Enseignant());
    }
    return matieres;
}

// One week being filled: who and what is taken at each place.
class Session
{
public:
    Session(const Base& base, int tranche, SemaineExamen semaine)
        : classes(Noms_De(base, "Classe")), salles(Noms_De(base, "Salle")), enseignants(Noms_De(base, "Enseignant")), tranche(tranche),
          semaine(semaine), hasard(unsigned(10 * tranche + int(semaine)))
    {
    }

    std::vector<ExamenEssai> Faire(const Semestre& semestre, int par_classe)
    {
        for (int c = 0; c < classes.size(); ++c)
            for (const auto& [matiere, responsable] : Matieres_De(semestre, classes[c])) {
                QStringList& passees = matieres[classes[c]];
                if (passees.size() >= par_classe || passees.contains(matiere))
                    continue;
                const bool commune = c % 5 == 0 && c + 1 < classes.size() && passees.isEmpty();
                Poser(classes.mid(c, commune ? 2 : 1), matiere, responsable);
            }
        return examens;
    }

    // The first place at which a teacher supervises nothing.
    Position Place_Libre(const QString& enseignant) const
    {
        for (int jour = 1; jour <= 6; ++jour)
            for (int rangee = 1; rangee <= 3; ++rangee)
                if (!pris.contains({enseignant, {jour, rangee}}))
                    return {jour, rangee};
        return {};
    }

    const QStringList classes, salles, enseignants;

private:
    int Tirer(qsizetype nombre) { return int(hasard() % unsigned(nombre)); }

    // Fewer when not so many are free.
    QStringList Prendre(const QStringList& noms, int nombre, const Position& p)
    {
        QStringList libres;
        const int depart = noms.isEmpty() ? 0 : Tirer(noms.size());
        for (int i = 0; i < noms.size() && libres.size() < nombre; ++i)
            if (const QString& nom = noms[(depart + i) % noms.size()]; pris.insert({nom, p}).second)
                libres << nom;
        return libres;
    }

    void Poser(const QStringList& pour, const QString& matiere, const QString& responsable)
    {
        Position p;
        do {
            const int place = Tirer(28);
            p = {1 + place / 5, 1 + place % 5};
        } while (std::ranges::any_of(pour, [&](const QString& classe) { return pris.contains({classe, p}); }));
        const QStringList lieux = Prendre(salles, Tirer(6) == 0 ? 2 : 1, p);
        const QStringList surveillants = Prendre(enseignants, 1 + Tirer(2), p);
        for (const QString& classe : pour) {
            pris.insert({classe, p});
            matieres[classe] << matiere;
            examens.push_back({classe, p.Code(), matiere, lieux, surveillants, {responsable}, {}, Est_Controle(semaine) ? 60 : 90,
                pour.size() > 1, tranche, semaine});
        }
    }

    int tranche;
    SemaineExamen semaine;
    std::mt19937 hasard;
    std::set<std::pair<QString, Position>> pris;
    std::map<QString, QStringList> matieres;   // by class
    std::vector<ExamenEssai> examens;
};

void Refuser(Base& base, const Session& session, int tranche)
{
    for (int e = 0; e < session.enseignants.size(); e += 7) {
        const Position p = session.Place_Libre(session.enseignants[e]);
        QVariantList valeurs{session.enseignants[e], tranche};
        for (int jour = 1; jour <= 6; ++jour)
            valeurs << (jour == p.jour ? 1 << (p.rangee - 1) : 0);
        base.Ecrire(
            "INSERT INTO `Refus_Ex` (`Nom`, `Tranche`, `Lundi`, `Mardi`, `Mercredi`, `Jeudi`, `Vendredi`, `Samedi`) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
            valeurs);
    }
}
}

void Examiner_Ecole(Base& base, int par_classe)
{
    base.Transaction([&] {
        for (const Ligne& ligne : base.Lire("SELECT DISTINCT `Tranche` FROM `Emplois` ORDER BY `Tranche`")) {
            const int tranche = ligne.Entier(0);
            const Semestre semestre(base, tranche);
            Session examens(base, tranche, SemaineExamen::Examen1);
            Inserer(base, examens.Faire(semestre, par_classe));
            Inserer(base, Session(base, tranche, SemaineExamen::Controle1).Faire(semestre, par_classe / 3));
            Refuser(base, examens, tranche);
        }
    });
}

void Poser_Examen(Base& base, const ExamenEssai& examen)
{
    Inserer(base, {examen});
}
