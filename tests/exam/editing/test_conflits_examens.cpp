// Exams of all lengths at odd hours, shared ones and weeks on the same days among them. Who is in two places at once is worked out minute
// by minute from the stored rows; dialog, lists, assignments and verification must agree with it.

#include "exam/assignment/Placement.h"
#include "exam/assignment/VerificationTotale.h"
#include "exam/entry/OffreSaisie.h"
#include "tests/Essai.h"
#include "tests/exam/editing/PosteExamens.h"

#include <random>
#include <set>

using namespace Vodura;

namespace
{
const char* const jours[] = {"Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi"};
// The first control week begins on a Wednesday, within both exam weeks.
const QDate premiers[] = {{2027, 1, 4}, {2027, 1, 11}, {2027, 1, 6}, {2026, 11, 2}};

QStringList Serie(const QString& lettre, int nombre)
{
    QStringList noms;
    for (int i = 1; i <= nombre; ++i)
        noms << lettre + QString::number(i);
    return noms;
}
const QStringList classes = Serie("C", 14), salles = Serie("R", 16), enseignants = Serie("T", 20);

struct Epreuve
{
    QString classe, matiere;
    QDate date;
    int debut, duree;
    bool commune;
    QStringList gens;   // class, supervisors and rooms, each with a letter of its own

    bool Ensemble(const Epreuve& autre) const
    {
        return commune && autre.commune && matiere == autre.matiere && date == autre.date && debut == autre.debut && classe != autre.classe;
    }
};

QDate Date_De(int semaine, int jour)
{
    QDate date = premiers[semaine - 1];
    while (date.dayOfWeek() != jour)
        date = date.addDays(1);
    return date;
}

std::vector<Epreuve> Stockees(const Base& base)
{
    std::vector<Epreuve> epreuves;
    for (const Ligne& l : base.Lire("SELECT * FROM EXAMEN")) {
        const QString debut = l.Texte("Debut");
        Epreuve e{l.Texte("Classe"), l.Texte("Matière"), Date_De(l.Entier("Semaine"), l.Entier("Jour")),
            debut.left(2).toInt() * 60 + debut.right(2).toInt(), l.Entier("Durée"), l.Vrai("Commune"), {l.Texte("Classe")}};
        for (const char* colonne : {"Enseignant1", "Enseignant2", "Enseignant3", "Salle", "Salle2", "Salle3", "Salle4"})
            if (!l.Texte(colonne).isEmpty())
                e.gens << l.Texte(colonne);
        e.gens.removeDuplicates();
        epreuves.push_back(e);
    }
    return epreuves;
}

// "T3 M12 M40" for each two exams that somebody or something is at in one minute.
std::set<QString> Doubles(const std::vector<Epreuve>& epreuves)
{
    std::map<std::tuple<QString, QDate, int>, std::vector<const Epreuve*>> minutes;
    std::set<QString> doubles;
    for (const Epreuve& e : epreuves)
        for (const QString& nom : e.gens)
            for (int minute = e.debut; minute < e.debut + e.duree; ++minute) {
                auto& presents = minutes[{nom, e.date, minute}];
                for (const Epreuve* autre : presents)
                    if (!e.Ensemble(*autre)) {
                        QStringList deux{e.matiere + '@' + e.classe, autre->matiere + '@' + autre->classe};
                        deux.sort();
                        doubles.insert(nom + ' ' + deux.join(' '));
                    }
                presents.push_back(&e);
            }
    return doubles;
}

class Ecole : public Banc, public PosteExamens
{
public:
    explicit Ecole(unsigned graine) : PosteExamens(static_cast<const Banc&>(*this)), hasard(graine)
    {
        for (const auto& [table, noms] : {std::pair{"Classe", classes}, {"Salle", salles}, {"Enseignant", enseignants}}) {
            base.Ecrire("DELETE FROM " + Base::Nom(table));
            for (const QString& nom : noms)
                base.Ecrire("INSERT INTO " + Base::Nom(table) + " (Nom) VALUES (?)", {nom});
        }
        base.Ecrire("DELETE FROM Dat_Exam");
        base.Ecrire("INSERT INTO Dat_Exam (Tranche, Semaine1, Semaine2, Controle, Controle2) VALUES (1, ?, ?, ?, ?)",
            {premiers[0], premiers[1], premiers[2], premiers[3]});
    }

    int Tirer(qsizetype nombre) { return int(hasard() % unsigned(nombre)); }
    QString Un(const QStringList& noms) { return noms[Tirer(noms.size())]; }
    ExamenEssai Epreuve_Au_Hasard(int numero)
    {
        const Position place{1 + Tirer(6), 1 + Tirer(3)};
        const int debut = 480 + 105 * (place.rangee - 1) + 5 * Tirer(12);
        return {.classe = {},
            .place = place.Code(),
            .matiere = "M" + QString::number(numero),
            .salles = {Un(salles), Tirer(4) ? "" : Un(salles)},
            .surveillants = {Un(enseignants), Tirer(3) ? "" : Un(enseignants)},
            .debut = Texte_Minutes(debut),
            .duree = 30 + 5 * Tirer(43),
            .semaine = SemaineExamen(1 + Tirer(4))};
    }
    void Planter(int nombre)
    {
        std::set<std::tuple<QString, QString, int>> pris;   // a class has one exam at a place
        for (int numero = 0; numero < nombre; ++numero) {
            ExamenEssai e = Epreuve_Au_Hasard(numero);
            const int ensemble = Tirer(5) == 0 ? 3 : 1;
            e.commune = ensemble > 1;
            for (int i = 0; i < ensemble; ++i) {
                e.classe = Un(classes);
                if (pris.insert({e.classe, e.place, int(e.semaine)}).second)
                    Poser_Examen(base, e);
            }
        }
    }

    Base& base = contexte.base;

private:
    std::mt19937 hasard;
};
}

class TestConflitsExamens : public QObject
{
    Q_OBJECT

private slots:
    void La_Verification_Trouve_Tout_Et_Rien_D_Autre()
    {
        Ecole e(1);
        e.Planter(260);
        const std::set<QString> attendus = Doubles(Stockees(e.base));
        QVERIFY2(attendus.size() > 150, qPrintable(QString::number(attendus.size())));

        e.Montrer(Vue::Classe, "C1");
        std::set<QString> trouves;
        static const QRegularExpression ligne(R"re(^(?:Enseignant|Salle|Classe :) (\w+) occupée? ?(?:par )?:(.*)  /  (.*)$)re");
        static const QRegularExpression matiere(R"re(M\d+)re"), classe(R"re(C\d+)re");
        for (const QString& texte : Verification_Totale(e.contexte, e.emploi, {}, {})) {
            const QRegularExpressionMatch lue = ligne.match(texte);
            if (!lue.hasMatch())
                continue;
            QStringList deux;
            for (const int moitie : {2, 3}) {
                const QString sienne = classe.match(lue.captured(moitie)).captured();
                deux << matiere.match(lue.captured(moitie)).captured() + '@' + (sienne.isEmpty() ? lue.captured(1) : sienne);
            }
            deux.sort();
            trouves.insert(lue.captured(1) + ' ' + deux.join(' '));
        }
        std::vector<QString> ecarts;
        std::ranges::set_symmetric_difference(trouves, attendus, std::back_inserter(ecarts));
        QVERIFY2(ecarts.empty(), qPrintable(QStringList(ecarts.begin(), ecarts.end()).join('\n')));
        QCOMPARE(QStringList(trouves.begin(), trouves.end()), QStringList(attendus.begin(), attendus.end()));
    }

    void Listes_Et_Dialogue_Savent_Qui_Est_Pris()
    {
        Ecole e(2);
        e.Planter(200);
        std::set<std::tuple<QString, QDate, int>> minutes;
        for (const Epreuve& stockee : Stockees(e.base))
            for (const QString& nom : stockee.gens)
                for (int minute = stockee.debut; minute < stockee.debut + stockee.duree; ++minute)
                    minutes.insert({nom, stockee.date, minute});
        int refuses = 0, acceptes = 0;
        for (int essai = 0; essai < 300; ++essai) {
            ExamenEssai voulu = e.Epreuve_Au_Hasard(1000 + essai);
            voulu.classe = e.Un(classes);
            const Position place = Position::De_Code(voulu.place);
            e.emploi.Choisir_Semaine(voulu.semaine);
            e.Montrer(Vue::Classe, voulu.classe);
            if (e.edition.Examen_De(place))
                continue;
            const QDate date = Date_De(int(voulu.semaine), place.jour);
            const Creneau horaire{*Minutes(voulu.debut), std::max(60, voulu.duree)};
            const auto pris = [&](const QString& nom) {
                for (int minute = horaire.debut; minute < horaire.fin(); ++minute)
                    if (minutes.contains({nom, date, minute}))
                        return true;
                return false;
            };
            if (essai % 10 == 0) {
                const OffreSaisie::Listes listes = OffreSaisie(e.contexte, e.emploi, place, false).Remplir_Listes({}, horaire);
                for (const QString& nom : enseignants + salles)
                    QCOMPARE((listes.enseignants + listes.salles).contains(nom), !pris(nom));
            }
            bool conflit = false;
            for (const QString& nom : QStringList{voulu.classe} + voulu.salles + voulu.surveillants)
                conflit |= !nom.isEmpty() && pris(nom);
            const Effet effet = e.Saisir(voulu.place, [&](Saisie& s) {
                s.matiere = voulu.matiere;
                s.salles = {voulu.salles[0], voulu.salles[1]};
                s.surveillants = {voulu.surveillants[0], voulu.surveillants[1]};
                s.debut = voulu.debut;
                s.duree = QString::number(horaire.duree);
            });
            QCOMPARE(effet.modifie, !conflit);
            ++(conflit ? refuses : acceptes);
        }
        QVERIFY2(refuses > 50 && acceptes > 10, qPrintable(QStringLiteral("%1 %2").arg(refuses).arg(acceptes)));
    }

    void Les_Affectations_Ne_Prennent_Personne_Deux_Fois()
    {
        Ecole e(3);
        e.Planter(60);
        const std::set<QString> avant = Doubles(Stockees(e.base));
        int faits = 0;
        for (const QString& classe : classes) {
            e.Montrer(Vue::Classe, classe);
            Placement placement(e.contexte, e.emploi);
            QStringList matieres = Serie("N" + classe, 9);
            placement.Placer_Matieres(matieres, false);
            std::vector<Surveillant> surveillants;
            for (const QString& nom : enseignants)
                surveillants.push_back({nom, -2});
            faits += placement.Affecter_Surveillants(surveillants, 0).faits;
            for (const QString& salle : salles)
                faits += placement.Affecter_Salle(salle).faits;
            QCOMPARE(e.Enregistrer(), "");
        }
        QVERIFY(faits > 200);
        QVERIFY(Doubles(Stockees(e.base)) == avant);
    }
};

ESSAI(TestConflitsExamens)
#include "test_conflits_examens.moc"
