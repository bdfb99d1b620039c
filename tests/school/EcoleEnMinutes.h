#pragma once

#include "common/school/Calendrier.h"
#include "tests/school/MinutesPrises.h"

#include <set>

// Who is in two places at once in a school, worked out from the plain rows of its file.

struct Rangee
{
    struct Prise
    {
        QString qui, semaines, chose, matiere;   // "E:" a teacher, "S:" a room, "C:" a class
        QString cours = {};                      // what a common session would be
    };

    QString classe, code;
    int jour = 0, debut = 0, duree = 0;
    QString date = {};
    bool commune = false;
    std::vector<Prise> prises = {};

    QString Nom() const { return (classe + ' ' + code + ' ' + date).trimmed(); }
};

namespace Rangees
{
// The parts of each week code: how their columns begin and end, and their weeks.
struct Part
{
    const char *debut, *fin, *semaines;
};
inline const std::map<QString, std::vector<Part>> codes = {
    {"00", {{"", "", "AB"}}},
    {"01/02", {{"", "", "AB"}, {"X", "", "AB"}}},
    {"01/02/03", {{"", "", "AB"}, {"X", "", "AB"}, {"Y", "", "AB"}}},
    {"10/20", {{"", "", "A"}, {"", "B", "B"}}},
    {"11/12/21/22", {{"", "", "A"}, {"X", "", "A"}, {"", "B", "B"}, {"X", "B", "B"}}},
    {"11/12/13/21/22/23", {{"", "", "A"}, {"X", "", "A"}, {"Y", "", "A"}, {"", "B", "B"}, {"X", "B", "B"}, {"Y", "B", "B"}}},
    {"11/12/21/22Z", {{"", "", "A"}, {"X", "", "A"}, {"", "B", "B"}, {"X", "B", "B"}}},
};
inline const QStringList jours{"", "Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi"};

inline std::vector<Rangee> Lire(const Base& base, const QString& table)
{
    std::vector<Rangee> rangees;
    for (const Ligne& ligne : base.Lire("SELECT * FROM " + table + " WHERE Tranche=1 ORDER BY rowid")) {
        const auto texte = [&](const QString& colonne) { return ligne.Texte(colonne); };
        Rangee rangee{texte("Classe"), texte("Seance")};
        while (!rangee.code.startsWith(jours[++rangee.jour])) {}
        rangee.debut = texte("Debut").left(2).toInt() * 60 + texte("Debut").mid(3, 2).toInt();
        rangee.duree = texte("Durée").toInt();
        if (table != "Emplois")
            rangee.date = ligne.Date("DateX").toString(Qt::ISODate);
        rangee.commune = texte("Commune") == "1" || texte("Commune") == "True";
        const QString elle = table + ' ' + rangee.Nom();
        for (const Part& part : codes.at(texte("NewNature"))) {
            const auto nom = [&](const char* colonne) { return texte(part.debut + QString(colonne) + part.fin); };
            const QString cours = QStringList{nom("Matière"), nom("Salle"), nom("Enseignant1"), texte("Debut")}.join('|');
            const QString chose = rangee.commune ? cours : elle;
            const auto prendre = [&](const char* genre, const QString& qui, const QString& quoi) {
                if (!qui.isEmpty())
                    rangee.prises.push_back({genre + qui, part.semaines, quoi, nom("Matière"), cours});
            };
            prendre("S:", nom("Salle"), chose);
            for (const char* rang : {"Enseignant1", "Enseignant2", "Enseignant3"})
                prendre("E:", nom(rang), chose);
            if (!nom("Matière").trimmed().isEmpty())
                prendre("C:", rangee.classe, elle);
        }
        rangees.push_back(rangee);
    }
    return rangees;
}

// Exams of the four weeks that Dat_Exam dates, each from any day on.
inline std::vector<Rangee> Lire_Examens(const Base& base)
{
    const Ligne dates = base.Lire("SELECT Semaine1, Semaine2, Controle, Controle2 FROM Dat_Exam WHERE Tranche=1")[0];
    std::vector<Rangee> examens;
    for (const Ligne& ligne : base.Lire("SELECT * FROM EXAMEN WHERE Tranche=1 ORDER BY rowid")) {
        const auto texte = [&](const char* colonne) { return ligne.Texte(QString(colonne)); };
        QDate date = dates.Date(ligne.Entier(QString("Semaine")) - 1);
        while (date.dayOfWeek() != ligne.Entier(QString("Jour")))
            date = date.addDays(1);
        Rangee examen{texte("Classe"), texte("Seance"), date.dayOfWeek(),
            texte("Debut").left(2).toInt() * 60 + texte("Debut").mid(3).toInt(), texte("Durée").toInt(), date.toString(Qt::ISODate)};
        const QString sien = "EXAMEN " + examen.classe + ' ' + texte("Matière");
        const QString commun = texte("Commune") == "1" ? "EXAMEN " + texte("Matière") + texte("Debut") : sien;
        examen.prises.push_back({"C:" + examen.classe, "AB", sien, texte("Matière")});
        for (const char* colonne : {"Salle", "Salle2", "Salle3", "Salle4", "Enseignant1", "Enseignant2", "Enseignant3"})
            if (!texte(colonne).isEmpty())
                examen.prises.push_back({(colonne[0] == 'S' ? "S:" : "E:") + texte(colonne), "AB", commun, texte("Matière")});
        examens.push_back(examen);
    }
    return examens;
}

}

// The rows of the school and the minutes that they take.
class Ecole_En_Minutes
{
public:
    explicit Ecole_En_Minutes(const Base& base)
        : lecons(Rangees::Lire(base, "Emplois")), rattrapages(Rangees::Lire(base, "Ratrap")), absences(Rangees::Lire(base, "Abscence")),
          examens(Rangees::Lire_Examens(base)), lundi(Debut_Semaine(base.Lire("SELECT Debut FROM Tranche WHERE Ident=1")[0].Date(0), 0))
    {
        for (int l = 0; l < int(lecons.size()); ++l)
            for (const Rangee::Prise& prise : lecons[size_t(l)].prises)
                for (const QChar semaine : prise.semaines)
                    Prendre(lecons[size_t(l)], l, prise, Jour(lecons[size_t(l)].jour, semaine));
        std::set<QString> dates;
        for (int r = 0; r < int(rattrapages.size()); ++r) {
            dates.insert(rattrapages[size_t(r)].date);
            for (const Rangee::Prise& prise : rattrapages[size_t(r)].prises)
                if (prise.semaines.contains(Semaine_De(rattrapages[size_t(r)].date)))
                    Prendre(rattrapages[size_t(r)], int(lecons.size()) + r, prise, rattrapages[size_t(r)].date);
        }
        for (const QString& date : dates)
            Prendre_Lecons(date);
        for (int e = 0; e < int(examens.size()); ++e)
            for (const Rangee::Prise& prise : examens[size_t(e)].prises)
                Prendre(examens[size_t(e)], Premier_Examen() + e, prise, examens[size_t(e)].date);
    }

    // Those who are taken in one kind of week or on a date.
    std::set<int> Genants(const QString& qui, const QString& jour, int debut, int duree, const QString& chose = {}) const
    {
        return minutes.Genants(qui, jour, debut, duree, chose);
    }
    static QString Jour(int jour, QChar semaine) { return Rangees::jours[jour] + ' ' + semaine; }
    QChar Semaine_De(const QString& date) const { return lundi.daysTo(QDate::fromString(date, Qt::ISODate)) / 7 % 2 == 0 ? 'A' : 'B'; }

    // A date on which no make-up session has been stored so far.
    void Prendre_Lecons(const QString& date)
    {
        const int jour = QDate::fromString(date, Qt::ISODate).dayOfWeek();
        const auto est_la = [&](const Rangee& datee, const Rangee& lecon) {
            return datee.date == date && datee.classe == lecon.classe && datee.code == lecon.code;
        };
        for (int l = 0; l < int(lecons.size()); ++l) {
            const Rangee& lecon = lecons[size_t(l)];
            if (lecon.jour != jour || std::ranges::any_of(rattrapages, [&](const Rangee& rattrapage) { return est_la(rattrapage, lecon); }))
                continue;
            std::set<QString> absents;
            for (const Rangee& absence : absences)
                if (est_la(absence, lecon))
                    for (const Rangee::Prise& prise : absence.prises)
                        absents.insert(prise.qui);
            // A room is free when everybody who teaches there is absent.
            const auto libre = [&](const Rangee::Prise& salle) {
                const auto present = [&](const Rangee::Prise& autre) {
                    return autre.qui.startsWith("E:") && autre.semaines == salle.semaines && autre.cours == salle.cours
                        && !absents.contains(autre.qui);
                };
                return salle.qui.startsWith("S:") && !absents.empty() && std::ranges::none_of(lecon.prises, present);
            };
            for (const Rangee::Prise& prise : lecon.prises)
                if (prise.semaines.contains(Semaine_De(date)) && !libre(prise))
                    Prendre(lecon, l, prise, date);
        }
    }

    // "E:Haddad Lundi: GL1 A Lundi1, P3 Lundi2": everybody who is in two places, with the rows.
    std::set<QString> Chocs() const
    {
        std::map<QString, std::set<QString>> rangees;
        Chercher([&](const QString& qui, const QString& jour, const Rangee& une, const Rangee& autre) {
            rangees[qui + ' ' + jour].insert({une.Nom(), autre.Nom()});
        });
        std::set<QString> textes;
        for (const auto& [qui, noms] : rangees)
            textes.insert(qui + ": " + QStringList(noms.begin(), noms.end()).join(", "));
        return textes;
    }

    // Who is in two places, when, and the two rows: {"E:Haddad", "Lundi", "GL1 A Lundi1", "P3 Lundi2"}. Exams count, too.
    using Rencontre = std::array<QString, 4>;
    std::set<Rencontre> Rencontres() const
    {
        std::set<Rencontre> rencontres;
        const auto noter = [&](const QString& qui, const QString& jour, const Rangee& une, const Rangee& autre) {
            QStringList deux{une.classe + ' ' + une.code, autre.classe + ' ' + autre.code};
            deux.sort();
            rencontres.insert({qui, jour, deux[0], deux[1]});
        };
        Chercher(noter);
        for (const Rangee& examen : examens)
            for (const Rangee::Prise& prise : examen.prises)
                for (const int autre : minutes.Genants(prise.qui, examen.date, examen.debut, examen.duree, prise.chose))
                    if (autre >= int(lecons.size()))
                        noter(prise.qui, examen.date, examen, De(autre));
        return rencontres;
    }

    // "Haddad M12@GL1 A X4@P3": everybody who is wanted by an exam and by another one, or by a make-up session.
    std::set<QString> Chocs_Examens() const
    {
        std::set<QString> chocs;
        for (const Rangee& examen : examens)
            for (const Rangee::Prise& prise : examen.prises)
                for (const int autre : minutes.Genants(prise.qui, examen.date, examen.debut, examen.duree, prise.chose))
                    for (const Rangee::Prise& sienne : autre < int(lecons.size()) ? std::vector<Rangee::Prise>() : De(autre).prises)
                        if (sienne.qui == prise.qui && sienne.semaines.contains(Semaine_De(examen.date))) {
                            QStringList deux{prise.matiere + '@' + examen.classe, sienne.matiere + '@' + De(autre).classe};
                            deux.sort();
                            chocs.insert(prise.qui.mid(2) + ' ' + deux.join(' '));
                        }
        return chocs;
    }

    const std::vector<Rangee> lecons, rattrapages, absences, examens;
    const QDate lundi;

private:
    template <typename F>
    void Chercher(F trouver) const
    {
        // A class may have a common session for itself alone, and still sit with the others. Two groups of one may have the same teacher.
        const auto part = [](const Rangee::Prise& prise) { return prise.semaines + prise.cours; };
        const auto ensemble = [&](const Rangee& une, const Rangee::Prise& prise, const Rangee& autre, QChar semaine) {
            if (une.classe != autre.classe && une.commune && autre.commune && std::ranges::equal(une.prises, autre.prises, {}, part, part))
                return true;
            return (une.commune || autre.commune) && !prise.qui.startsWith("C:") && std::ranges::all_of(autre.prises, [&](const auto& p) {
                return p.qui != prise.qui || !p.semaines.contains(semaine) || p.cours == prise.cours;
            });
        };
        const auto noter = [&](int ligne, const QString& jour, QChar semaine, const QString& cle, const Rangee::Prise& prise, bool datees) {
            const Rangee& r = De(ligne);
            for (const int autre : minutes.Genants(prise.qui, jour, r.debut, r.duree, prise.chose))
                if (autre != ligne && autre < Premier_Examen() && !ensemble(r, prise, De(autre), semaine)
                    && (!datees || ligne >= int(lecons.size()) || autre >= int(lecons.size())))
                    trouver(prise.qui, cle, r, De(autre));
        };
        for (int l = 0; l < int(lecons.size() + rattrapages.size()); ++l)
            for (const Rangee::Prise& prise : De(l).prises)
                if (!De(l).date.isEmpty() && prise.semaines.contains(Semaine_De(De(l).date)))
                    noter(l, De(l).date, Semaine_De(De(l).date), De(l).date, prise, true);
                else if (De(l).date.isEmpty())
                    for (const QChar semaine : prise.semaines)
                        noter(l, Jour(De(l).jour, semaine), semaine, Rangees::jours[De(l).jour], prise, false);
    }

    const Rangee& De(int ligne) const
    {
        return ligne < int(lecons.size()) ? lecons[size_t(ligne)]
            : ligne < Premier_Examen()    ? rattrapages[size_t(ligne) - lecons.size()]
                                          : examens[size_t(ligne - Premier_Examen())];
    }
    int Premier_Examen() const { return int(lecons.size() + rattrapages.size()); }
    void Prendre(const Rangee& rangee, int ligne, const Rangee::Prise& prise, const QString& jour)
    {
        minutes.Prendre(prise.qui, jour, rangee.debut, rangee.duree, prise.chose, ligne);
    }

    MinutesPrises minutes;
};
