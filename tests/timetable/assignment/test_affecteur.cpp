#include "tests/Essai.h"
#include "tests/timetable/editing/PosteEdition.h"
#include "timetable/assignment/Affecteur.h"

namespace
{
// Shows GL2, a class of two students.
struct Planificateur : Banc, PosteEdition
{
    Planificateur() : PosteEdition(static_cast<const Banc&>(*this))
    {
        Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`, `Capacite`) VALUES ('GL2', 'GL', 99), ('RT2', 'RT', 99)");
        Ecrire("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`, `Classe`) VALUES ('a', 1, 'GL2'), ('b', 2, 'GL2'), ('c', 3, 'RT2')");
    }

    Cellule& operator[](const char* place) { return semaine[Position::De_Code(place)]; }
    void Proposer(std::initializer_list<const char*> places)
    {
        for (const char* place : places)
            (*this)[place].Dido = true;
    }

    // What "Valider" leaves in a column: "GL2 Lundi1 Ali", in order.
    QString Stocker(const char* colonne)
    {
        QStringList lignes{Valider()};
        for (const Ligne& l :
            contexte.base.Lire(QStringLiteral("SELECT `Classe`, `Seance`, %1 FROM `Emplois` ORDER BY `Classe`, `TypeS3B`").arg(colonne)))
            lignes << (l.Texte(0) + ' ' + l.Texte(1) + ' ' + l.Texte(2)).trimmed();
        lignes.removeAll(QString());
        return lignes.join(", ");
    }

    Affecteur affecteur{contexte, conflits, vue, grille, semaine};
};
}

class TestAffecteur : public QObject
{
    Q_OBJECT

private slots:
    void enseignants_data()
    {
        QTest::addColumn<bool>("affectes");
        QTest::addColumn<QString>("grade");
        QTest::addColumn<QStringList>("occupes");
        QTest::addColumn<QString>("choisi");
        using L = QStringList;
        QTest::newRow("assigned, by the alphabet") << true << "" << L{} << "Émile";
        QTest::newRow("the next when one is busy") << true << "" << L{"Émile"} << "Zied";
        QTest::newRow("only assigned ones") << true << "" << L{"Émile", "Zied"} << "";
        QTest::newRow("of a grade") << true << "Assistant" << L{} << "Zied";
        QTest::newRow("the plan's teachers first") << false << "" << L{} << "Yosr";
        QTest::newRow("then by the record") << false << "" << L{"Yosr"} << "Badi";
        QTest::newRow("or by the specialities") << false << "" << L{"Yosr", "Badi"} << "Dora";
    }

    void enseignants()
    {
        QFETCH(bool, affectes);
        QFETCH(QString, grade);
        QFETCH(QStringList, occupes);
        QFETCH(QString, choisi);
        Planificateur p;
        p.Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Grade`, `Spécialité`) VALUES ('Zied', 'A', ''), ('Émile', 'PES', ''), ('Badi', 'A', 'Math'), "
            "('Yosr', 'A', '')");
        p.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`, `Aff9`, `Aff10`) VALUES ('Zied', 'Math', '', 'GL2'), "
                 "('Émile', 'Math', 'GL2', ''), ('Adel', 'Math', '', 'GL2'), ('Amor', 'Math', 'GL2', '')");
        p.Ecrire("INSERT INTO `Refus` (`Nom`, `Tranche`, `Lundi`) VALUES ('Amor', 1, 1)");
        p.Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe3`) VALUES ('Dora', 'Math')");
        p.Ecrire(
            "INSERT INTO `Pl_Etude` (`Tranche`, `Catégorie`, `Module`, `Enseignant2`) VALUES (2, 'GL', 'Math', 'Non'), (0, 'GL', 'Math', 'Yosr')");
        for (const QString& occupe : occupes)
            p.Poste::Poser("de " + occupe, "Lundi2", Seance_De("Droit", "", occupe, "09:00"));
        p.Poser("GL2", "Lundi1", {"Math", "", ""});
        p.Poser("GL2", "Mardi1", {"Math", "", "Autre"});
        p.Montrer("GL2");

        QCOMPARE(p.affecteur.Affecter_Enseignants({affectes, grade}).faits, choisi.isEmpty() ? 0 : 1);
        QCOMPARE(p["Lundi1"].Dido, !choisi.isEmpty());
        QVERIFY(!p["Mardi1"].Dido);
        QCOMPARE(Compter(p.contexte.base, "Emplois WHERE Enseignant1=''"), 1);
        QVERIFY(p.Stocker("Enseignant1").endsWith(("GL2 Lundi1 " + choisi).trimmed() + ", GL2 Mardi1 Autre"));
    }

    // A part-time teacher was taken out of the session; his colleague is still there.
    void la_place_d_un_vacataire()
    {
        Planificateur p;
        p.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Amel'), ('Zied')");
        p.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`, `Aff1`) VALUES ('Amel', 'Math', 'GL2'), ('Zied', 'Math', 'GL2')");
        Seine seance = Seance_De("Math", "", "", "08:00");
        seance.Poser_Enseignant(0, 1, "Amel");
        p.Poste::Poser("GL2", "Lundi1", seance);
        p.Montrer("GL2");
        p.affecteur.Affecter_Enseignants({});
        QCOMPARE(p["Lundi1"].Enseignant, "Zied/Amel");
    }

    void second_groupe_seul()
    {
        Planificateur p;
        p.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Zied')");
        p.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`, `Aff1`) VALUES ('Zied', 'Math', 'GL2')");
        p.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
        p.Poste::Poser("GL2", "Lundi1", Seance_De("01/02", {{" ", "", ""}, {"Math", "", ""}}, "08:00"));
        p.Montrer("GL2");
        QCOMPARE(p.affecteur.Affecter_Enseignants({}).faits + p.affecteur.Affecter_Salles().faits, 2);
        QCOMPARE(p.Stocker("Enseignant1 || Salle || '/' || XEnseignant1 || XSalle"), "GL2 Lundi1 /ZiedA");
    }

    void salles()
    {
        Planificateur p;
        p.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`, `Nature`, `Zone`) VALUES ('D', 2, 'TD', 3), ('c', 9, 'TD', 1), ('A', 1, 'TD', 3), "
                 "('B', 9, '', 3)");
        for (const char* place : {"Lundi2", "Lundi3", "Lundi4", "Mardi1", "Mardi2", "Jeudi1"})
            p.Poser("GL2", place, {"Math", "", "Ali"});
        p.Poser("GL2", "Lundi1", {"Math", "c", "Ali"});
        p.Poser("RT2", "Mardi1", {"Droit", "c", "Badi"});
        const auto proposer = [&] {
            p.Montrer("GL2");
            p.Proposer({"Lundi1", "Lundi2", "Lundi3", "Lundi4", "Mardi1", "Mardi2"});
        };

        proposer();
        QCOMPARE(p.affecteur.Affecter_Salles(3).faits, 2);
        QCOMPARE(p["Lundi2"].Salle + p["Mardi1"].Salle, "DD");
        proposer();
        const BilanPlacement bilan = p.affecteur.Affecter_Salles();
        QCOMPARE(bilan.faits, 4);
        QCOMPARE(bilan.remarques.size(), 1);
        QCOMPARE(p.Stocker("Salle"),
            "GL2 Lundi1 c, GL2 Lundi2 c, GL2 Lundi3 D, GL2 Lundi4, GL2 Mardi1 D, GL2 Mardi2 c, GL2 Jeudi1, RT2 Mardi1 c");
        proposer();
        QCOMPARE(p.affecteur.Affecter_Salles().faits, 1);   // as the remark says
    }

    // As the first list of a new school tells them.
    void salles_dont_on_ne_sait_que_le_nom()
    {
        Planificateur p;
        p.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
        p.Poser("GL2", "Lundi2", {"Math", "", "Ali"});
        p.Montrer("GL2");
        p.Proposer({"Lundi2"});
        QCOMPARE(p.affecteur.Affecter_Salles().faits, 1);
    }

    // Two groups do not get one teacher or one room; the classes of a common session do.
    void groupes_et_seances_communes()
    {
        Planificateur p;
        p.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`, `Nature`) VALUES ('A', 2, 'TD'), ('B', 2, 'TD'), ('C', 3, 'TD')");
        p.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Ali'), ('Badi')");
        p.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`, `Aff1`) VALUES ('Ali', 'Math', 'GL2'), ('Badi', 'Math', 'GL2')");
        p.Poste::Poser("GL2", "Lundi1", Seance_De("01/02", {{"Math", "", ""}, {"Math", "A", "Ali"}}, "08:00"));
        for (const char* classe : {"GL2", "RT2"})
            p.Poser(classe, "Mardi1", {"Math", "", ""}, true);
        p.Poser("GL2", "Jeudi1", {"Math", "", "Ali"}, true);   // with RT2, or nowhere
        p.Poser("RT2", "Jeudi1", {"Math", "A", "Ali"}, true);
        p.Montrer("GL2");
        p.Proposer({"Jeudi1"});
        QCOMPARE(p.affecteur.Affecter_Enseignants().faits, 2);
        QCOMPARE(p.affecteur.Affecter_Salles().faits, 2);
        QCOMPARE(p.Stocker("Enseignant1 || ifnull(Salle, '')"),
            "GL2 Lundi1 BadiB, GL2 Mardi1 AliC, GL2 Jeudi1 Ali, RT2 Mardi1 AliC, RT2 Jeudi1 AliA");
    }

    // Ali wishes the first two rows of Monday. A session is "class place subject teacher", with "*" when it is common.
    void souhaits_data()
    {
        QTest::addColumn<QStringList>("seances");
        QTest::addColumn<QString>("apres");
        using L = QStringList;
        QTest::newRow("in the order of the grid")
            << L{"GL2 Mardi1 A Ali", "GL2 Mardi2 B Ali", "GL2 Mardi3 C Ali"} << "GL2 Lundi1 A, GL2 Lundi2 B, GL2 Mardi3 C";
        QTest::newRow("to an earlier wish") << L{"GL2 Lundi2 A Ali"} << "GL2 Lundi1 A";
        QTest::newRow("exchange") << L{"GL2 Lundi1 A Badi", "GL2 Mardi1 B Ali"} << "GL2 Lundi1 B, GL2 Mardi1 A";
        QTest::newRow("busy there") << L{"GL2 Mardi1 A Ali", "RT2 Lundi1 B Ali"} << "GL2 Lundi2 A, RT2 Lundi1 B";
        QTest::newRow("the other session cannot come back")
            << L{"GL2 Lundi1 A Badi", "GL2 Mardi1 B Ali", "RT2 Mardi1 C Badi"} << "GL2 Lundi1 A, GL2 Mardi1 B, RT2 Mardi1 C";
        QTest::newRow("a common session is not pushed out")
            << L{"GL2 Lundi1 A Badi *", "RT2 Lundi1 A Badi *", "GL2 Mardi1 B Ali"} << "GL2 Lundi1 A, GL2 Mardi1 B, RT2 Lundi1 A";
        QTest::newRow("a common session moves whole") << L{"GL2 Mardi1 A Ali *", "RT2 Mardi1 A Ali *"} << "GL2 Lundi1 A, RT2 Lundi1 A";
    }

    void souhaits()
    {
        QFETCH(QStringList, seances);
        Planificateur p;
        p.Ecrire("INSERT INTO `Souhaits` (`Nom`, `Tranche`, `Lundi`) VALUES ('Ali', 1, 3)");
        for (const QString& seance : seances) {
            const QStringList mots = seance.split(' ');
            p.Poser(mots[0], qPrintable(mots[1]), {mots[2], "Salle " + mots[2], mots[3]}, mots.size() > 4);
        }
        p.Montrer("GL2");
        const int deplacees = p.affecteur.Satisfaire_Souhaits();
        QCOMPARE(deplacees > 0, p.edition.Changed());
        QVERIFY(p.semaine.SeanceTmp.Vide());
        QTEST(p.Stocker("Matière"), "apres");
    }

    // Badi would come back to where he soon makes up a session of another class.
    void souhaits_et_rattrapages_a_venir()
    {
        Planificateur p;
        Dater(p.contexte.base);
        p.Ecrire("INSERT INTO `Souhaits` (`Nom`, `Tranche`, `Lundi`) VALUES ('Ali', 1, 1)");
        p.Poser("GL2", "Lundi1", {"A", "S1", "Badi"});
        p.Poser("GL2", "Mardi1", {"B", "S2", "Ali"});
        const QDate mardi = Debut_Semaine(QDate::currentDate(), 0).addDays(8);
        p.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
            ColonnesSeance::Valeurs(Seance_De("C", "S3", "Badi", "08:00"), "RT2", {2, 1}, 1) << mardi);
        p.Montrer("GL2");
        QCOMPARE(p.affecteur.Satisfaire_Souhaits(), 0);
        p.Ecrire("DELETE FROM `Ratrap`");
        QCOMPARE(p.affecteur.Satisfaire_Souhaits(), 1);
    }

    void souhaits_dans_la_vue_de_l_enseignant()
    {
        Planificateur p;
        p.Ecrire("INSERT INTO `Souhaits` (`Nom`, `Tranche`, `Mardi`) VALUES ('Ali', 1, 1)");
        p.Poser("GL2", "Lundi1", {"A", "S1", "Ali"});
        p.Poser("RT2", "Mardi1", {"B", "S2", "Ali"});
        p.vue = {.genre = Vue::Enseignant, .nom = {}, .Chk_Dido = true};
        p.Montrer("Ali");
        QCOMPARE(p.affecteur.Satisfaire_Souhaits(), 1);
        QCOMPARE(p.Stocker("Matière || Salle || Enseignant1"), "GL2 Mardi1 AS1Ali, RT2 Lundi1 BS2Ali");
    }

    void souhaits_et_propositions()
    {
        const QStringList libre{"", "", ""};
        const auto satisfaire = [&](Planificateur& p, const Seine& en_place) {
            p.Ecrire("INSERT INTO `Souhaits` (`Nom`, `Tranche`, `Lundi`) VALUES ('Ali', 1, 1)");
            p.Poste::Poser("GL2", "Lundi1", en_place);
            p.Poste::Poser("GL2", "Mardi1", Seance_De("10/20", {{"B", "", "Ali"}, libre}, "08:00"));
            p.Montrer("GL2");
            p.Proposer({"Lundi1"});
            p.affecteur.Satisfaire_Souhaits();
            return p.Stocker("Matière || coalesce(MatièreB, '')");
        };
        {
            Planificateur p;   // the proposal that makes room stays one
            QCOMPARE(satisfaire(p, Seance_De("A", "", "", "08:00")), "GL2 Lundi1 B, GL2 Mardi1 A");
            QVERIFY(p["Mardi1"].Dido);
        }
        {
            Planificateur p;   // two sessions of every other week share the place
            QCOMPARE(satisfaire(p, Seance_De("10/20", {{"A", "", "Badi"}, libre}, "08:00")), "GL2 Lundi1 AB");
        }
        for (const auto& [autre, apres] : {std::pair("Badi", "GL2 Mardi1 TPTP"), {"Ali", "GL2 Lundi1 TP, GL2 Mardi1 TP"}}) {
            Planificateur p;   // two groups of a class do so as well, but not with one teacher
            p.Ecrire("INSERT INTO `Souhaits` (`Nom`, `Tranche`, `Mardi`) VALUES ('Ali', 1, 1)");
            p.Poste::Poser("GL2", "Lundi1", Seance_De("01/02", {{"TP", "S1", "Ali"}, libre}, "08:00"));
            p.Poste::Poser("GL2", "Mardi1", Seance_De("01/02", {libre, {"TP", "S2", autre}}, "08:00"));
            p.Montrer("GL2");
            p.Proposer({"Lundi1"});
            p.affecteur.Satisfaire_Souhaits();
            QCOMPARE(p.Stocker("trim(coalesce(Matière, '')) || coalesce(XMatière, '')"), apres);
        }
        Planificateur p;   // … unless one of them would be overwritten
        QCOMPARE(satisfaire(p, Seance_De("10/20", {{"A", "", "Badi"}, {"C", "", "Dora"}}, "08:00")), "GL2 Lundi1 AC, GL2 Mardi1 B");
    }
};

ESSAI(TestAffecteur)
#include "test_affecteur.moc"
