// A whole exam period, placed by the program's own means and then changed as a study office changes it. What comes of it is counted from
// the stored rows alone.

#include "exam/assignment/Placement.h"
#include "exam/main/TablesExamens.h"
#include "tests/Essai.h"
#include "tests/exam/editing/PosteExamens.h"
#include "tests/school/Ecole.h"

#include <set>

using namespace Vodura;
using enum SemaineExamen;

namespace
{
struct Periode : Banc
{
    Periode()
    {
        Base base("DSN=MonBrox");
        Ecole{.classes = 60, .salles = 90, .enseignants = 150, .seances_par_classe = 20, .etudiants_par_classe = 1, .tranches = 1}.Remplir(
            base);
        base.Ecrire("UPDATE `Heure_Exam` SET `Lundi`=2, `Mardi`=2, `Mercredi`=1, `Jeudi`=1, `Vendredi`=1, `Samedi`=1");
        Mettre_A_Jour_Examen(base);
        for (const Ligne& salle : base.Lire("SELECT `Nom` FROM `Salle` WHERE `Places`>=30 ORDER BY `Places`"))
            salles << salle.Texte(0);
        poste.emplace(static_cast<const Banc&>(*this));
    }

    QStringList Noms(const char* table) const
    {
        QStringList noms;
        for (const Ligne& ligne : poste->contexte.base.Lire(QStringLiteral("SELECT `Nom` FROM `%1` ORDER BY rowid").arg(table)))
            noms << ligne.Texte(0);
        return noms;
    }
    void Montrer(Vue::Genre genre, const QString& nom, SemaineExamen semaine)
    {
        poste->emploi.Choisir_Semaine(semaine);
        poste->Montrer(genre, nom);
    }
    void Enregistrer() { QCOMPARE(poste->edition.Enregistrer(), QStringList()); }   // nobody is booked twice

    // "Matières", "Affectation Matières", then invigilators and rooms.
    void Placer(const QString& classe, SemaineExamen semaine)
    {
        Montrer(Vue::Classe, classe, semaine);
        Placement placement(poste->contexte, poste->emploi);
        QStringList matieres = placement.Lister_Matieres(false);
        placement.Placer_Matieres(matieres, false);
        Pourvoir(placement);
        Enregistrer();
    }
    void Pourvoir(Placement& placement)
    {
        std::vector<Surveillant> surveillants = Compter_Surveillances(poste->contexte.base, poste->emploi.brouillon.Examens());
        QCOMPARE(placement.Affecter_Surveillants(surveillants, 0).restent, QStringList());
        for (const QString& salle : salles)
            if (placement.Affecter_Salle(salle).restent.isEmpty())
                return;
        QFAIL("not enough rooms");
    }

    std::optional<PosteExamens> poste;
    QStringList salles;   // those that hold a class
};

struct Epreuve
{
    QString classe, matiere, jour;
    int debut, fin;
    QStringList salles, surveillants;
};

std::vector<Epreuve> Stockees(const Base& base)
{
    std::vector<Epreuve> epreuves;
    for (const Ligne& l : base.Lire("SELECT * FROM `EXAMEN`")) {
        const QString debut = l.Texte("Debut");
        const int minute = debut.left(2).toInt() * 60 + debut.right(2).toInt();
        Epreuve e{l.Texte("Classe"), l.Texte("Matière"), l.Texte("Semaine") + l.Texte("Jour"), minute, minute + l.Entier("Durée"), {}, {}};
        for (const char* colonne : {"Salle", "Salle2", "Salle3", "Salle4"})
            e.salles << l.Texte(colonne);
        for (const char* colonne : {"Enseignant1", "Enseignant2", "Enseignant3"})
            e.surveillants << l.Texte(colonne);
        for (QStringList* noms : {&e.salles, &e.surveillants})
            noms->removeAll(QString());
        epreuves.push_back(e);
    }
    return epreuves;
}

// What is wrong, in words. A room too small is not, if the program names it.
QStringList Fautes(Contexte& contexte)
{
    const Base& base = contexte.base;
    const QStringList petites = OccupationExamens::Verifier_Stockes(contexte, 1).manques.filter("Salle trop petite");
    QStringList fautes;
    const std::vector<Epreuve> epreuves = Stockees(base);
    std::map<std::pair<QString, QString>, int> passees;
    for (const Epreuve& e : epreuves)
        ++passees[{e.classe, e.matiere}];
    for (const char* colonne : {"Matière", "XMatière", "YMatière", "MatièreB", "XMatièreB", "YMatièreB"})
        for (const Ligne& l : base.Lire(QStringLiteral("SELECT DISTINCT `Classe`, `%1` FROM `Emplois` WHERE trim(`%1`)<>''").arg(colonne)))
            if (const int nombre = passees[{l.Texte(0), l.Texte(1)}]; nombre != 1)
                fautes << QStringLiteral("%1 sits %2 %3 times").arg(l.Texte(0), l.Texte(1)).arg(nombre);

    std::map<QString, int> places, effectifs;
    for (const Ligne& l : base.Lire("SELECT `Nom`, `Places` FROM `Salle`"))
        places[l.Texte(0)] = l.Entier(1);
    for (const Ligne& l : base.Lire("SELECT `Classe`, count(*) FROM `Etudiant` GROUP BY `Classe`"))
        effectifs[l.Texte(0)] = l.Entier(1);
    for (const Epreuve& e : epreuves) {
        if (e.salles.isEmpty() || e.surveillants.isEmpty())
            fautes << e.classe + ' ' + e.matiere + " has no room or nobody to watch it";
        int assises = 0, presents = 0;
        for (const QString& salle : e.salles)
            assises += places[salle];
        for (const Epreuve& autre : epreuves) {
            if (autre.jour != e.jour || autre.debut >= e.fin || e.debut >= autre.fin)
                continue;
            const auto commun = [](const QStringList& un, const QStringList& deux) {
                return std::ranges::any_of(un, [&](const QString& nom) { return deux.contains(nom); });
            };
            const bool memes_salles = commun(e.salles, autre.salles);
            if (memes_salles)
                presents += effectifs[autre.classe];
            if ((memes_salles && autre.matiere != e.matiere) || (!memes_salles && commun(e.surveillants, autre.surveillants)))
                fautes << e.classe + ' ' + e.matiere + " and " + autre.classe + ' ' + autre.matiere + " have a room or somebody at once";
        }
        if (presents > assises && petites.filter(e.matiere + ", " + e.salles.value(0)).isEmpty())
            fautes << QStringLiteral("%1 sits %2 among %3 on %4 seats").arg(e.classe, e.matiere).arg(presents).arg(assises);
    }
    return fautes;
}
}

class TestPeriodeExamens : public QObject
{
    Q_OBJECT

private slots:
    void Chaque_Classe_Passe_Chaque_Matiere_Une_Fois()
    {
        Periode p;
        PosteExamens& poste = *p.poste;
        Base& base = poste.contexte.base;
        const QStringList classes = p.Noms("Classe");
        for (const SemaineExamen semaine : {Examen1, Examen2})
            for (qsizetype c = 0; c < classes.size(); ++c) {
                std::ranges::rotate(p.salles, p.salles.begin() + 1);   // each class has its own, mostly
                p.Placer(classes[c], semaine);
                if (semaine == Examen1 && c % 5 == 0)   // the next class sits the first exam with it
                    poste.edition.Dupliquer_Seance(poste.emploi.Places().front(), classes[c + 1], true);
            }
        QCOMPARE(Fautes(poste.contexte), QStringList());

        // Tuesday is lost: its exams go to the second week, which gets more sessions.
        base.Ecrire("UPDATE `Heure_Exam` SET `Mercredi`=2, `Jeudi`=2, `Vendredi`=2, `Samedi`=2");
        for (const QString& classe : classes)
            for (const Position perdue : {Position{2, 1}, {2, 2}}) {
                p.Montrer(Vue::Classe, classe, Examen1);
                if (!poste.edition.Examen_De(perdue))   // it went with the class that shares it
                    continue;
                poste.edition.Deplacer(perdue, perdue);
                p.Montrer(Vue::Classe, classe, Examen2);
                QVERIFY(std::ranges::any_of(poste.emploi.Places(), [&](const Position& place) {
                    return !poste.edition.Examen_De(place) && poste.edition.Deplacer({}, place, true).modifie;
                }));
                p.Enregistrer();
            }
        QCOMPARE(Compter(base, "EXAMEN WHERE Semaine=1 AND Jour=2"), 0);
        QCOMPARE(Fautes(poste.contexte), QStringList());

        // A room is closed, and an invigilator ill: another one takes over what each had.
        for (const auto& [genre, colonne, table] :
            {std::tuple{Vue::Salle, "Salle", "Salle"}, {Vue::Enseignant, "Enseignant1", "Enseignant"}})
            for (const SemaineExamen semaine : {Examen1, Examen2}) {
                const QString absent
                    = base.Lire(QStringLiteral("SELECT `%1` FROM `EXAMEN` WHERE `Semaine`=?").arg(colonne), {int(semaine)})[0].Texte(0);
                p.Montrer(genre, absent, semaine);
                const QString copie = poste.edition.Get_Copie();
                QVERIFY(std::ranges::any_of(p.Noms(table), [&](const QString& remplacant) {
                    p.Montrer(genre, remplacant, semaine);
                    return remplacant != absent && poste.edition.Paste_Copie(copie).modifie;
                }));
                p.Enregistrer();
                p.Montrer(genre, absent, semaine);
                poste.edition.Effacer_Totalite_Classe();
                p.Enregistrer();
            }
        QCOMPARE(Fautes(poste.contexte), QStringList());

        // Two classes are to sit together what each sat alone. What the second one had at that hour is placed anew.
        for (qsizetype c = 2; c + 1 < classes.size(); c += 5) {
            p.Montrer(Vue::Classe, classes[c], Examen1);
            for (const Position& place : poste.emploi.Places())
                if (poste.edition.Examen_De(place) && poste.edition.Dupliquer_Seance(place, classes[c + 1], true).modifie)
                    break;
            for (const SemaineExamen semaine : {Examen1, Examen2})
                p.Placer(classes[c + 1], semaine);
        }
        QVERIFY(Compter(base, "EXAMEN WHERE Commune=1") > 40);
        QCOMPARE(Fautes(poste.contexte), QStringList());
    }
};

ESSAI(TestPeriodeExamens)
#include "test_periode_examens.moc"
