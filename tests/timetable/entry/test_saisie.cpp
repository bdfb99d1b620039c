#include "tests/Essai.h"
#include "tests/Seances.h"
#include "timetable/entry/Saisie.h"

class TestSaisie : public QObject
{
    Q_OBJECT

    static Saisie Pleine()
    {
        Saisie saisie;
        for (int bloc = 0; bloc < 6; ++bloc)
            saisie.parties[size_t(bloc)]
                = {QString("M%1 ").arg(bloc), QString("S%1").arg(bloc), {QString("E%1").arg(bloc), {}, QString("F%1").arg(bloc)}};
        saisie.duree = 90;
        saisie.debut = "08:30";
        return saisie;
    }

private slots:
    void Code_Et_Parties_data()
    {
        QTest::addColumn<bool>("toutes");
        QTest::addColumn<int>("groupes");
        QTest::addColumn<int>("groupes_B");
        QTest::addColumn<QString>("code");
        QTest::addColumn<QList<int>>("blocs");
        QTest::newRow("whole class") << true << 1 << 3 << "00" << QList{0};
        QTest::newRow("two groups") << true << 2 << 1 << "01/02" << QList{0, 1};
        QTest::newRow("three groups") << true << 3 << 1 << "01/02/03" << QList{0, 1, 2};
        QTest::newRow("alternating") << false << 3 << 1 << "10/20" << QList{0, 3};
        QTest::newRow("alternating, two groups") << false << 1 << 2 << "11/12/21/22" << QList{0, 1, 3, 4};
        QTest::newRow("alternating, three groups") << false << 1 << 3 << "11/12/13/21/22/23" << QList{0, 1, 2, 3, 4, 5};
    }

    void Code_Et_Parties()
    {
        Saisie saisie = Pleine();
        QFETCH(bool, toutes);
        QFETCH(int, groupes);
        QFETCH(int, groupes_B);
        QFETCH(QList<int>, blocs);
        saisie.toutes = toutes;
        saisie.groupes = groupes;
        saisie.groupes_B = groupes_B;
        const Seine seine = saisie.Construire_Seine();
        QTEST(seine[Seine::Code], "code");
        for (int bloc = 0; bloc < 6; ++bloc) {
            const bool remplie = blocs.contains(bloc);
            QCOMPARE(seine.Matiere(bloc), remplie ? QString("M%1").arg(bloc) : QString());
            QCOMPARE(seine.Enseignant(bloc, 2), remplie ? QString("F%1").arg(bloc) : QString());
        }
        const Saisie relue = Saisie::Lire(seine, {480, 90});
        QCOMPARE(relue.Code(), saisie.Code());
        QCOMPARE(relue.Construire_Seine(), seine);
    }

    void Une_Seance_Fusionnee_Le_Reste()
    {
        Saisie saisie = Pleine();
        Seine seine = saisie.Construire_Seine();
        seine.Set_Seine(Seine::Code, "11/12/21/22Z");
        saisie = Saisie::Lire(seine, {480, 90});
        QVERIFY(!saisie.toutes && saisie.groupes == 2 && saisie.groupes_B == 2);
        saisie.groupes_B = 3;
        QCOMPARE(saisie.Construire_Seine()[Seine::Code], "11/12/21/22Z");
    }

    // Two groups that change places: a make-up session of week B has both of them as they are in that week, and its type.
    void Garde_Une_Semaine()
    {
        for (const char* code : {"11/12/21/22", "11/12/21/22Z"})
            for (const bool seconde : {false, true}) {
                Seine seine = Pleine().Construire_Seine();
                seine.Set_Seine(Seine::Code, code);
                seine.Poser_Type(1);
                seine.Poser_Type_B(2);
                Saisie saisie = Saisie::Lire(seine, {480, 90});
                saisie.parties = Pleine().parties;
                saisie.Garder_Semaine(seconde);
                const Seine gardee = saisie.Construire_Seine();
                QCOMPARE(gardee[Seine::Code], "01/02");
                QCOMPARE(gardee.Enseignants().join(' '), seconde ? "E3 F3 E4 F4" : "E0 F0 E1 F1");
                QCOMPARE(saisie.Type_Seance, seconde ? 2 : 1);
            }
    }

    void Une_Cellule_Vide_Prend_Les_Heures_De_Sa_Rangee()
    {
        const Saisie saisie = Saisie::Lire({}, {585, 75});
        QVERIFY(saisie.toutes);
        QCOMPARE(saisie.duree, 75);
        QCOMPARE(saisie.debut, "09:45");
    }

    void Garde_Le_Type_De_La_Seconde_Semaine()
    {
        for (const auto& [code, type] :
            {std::pair("10/20", 2), {"11/12/21/22", 2}, {"11/12/13/21/22/23", 2}, {"11/12/21/22Z", 2}, {"01/02", 0}, {"00", 0}}) {
            Seine seine = Pleine().Construire_Seine();
            seine.Set_Seine(Seine::Code, code);
            seine.Poser_Type_B(2);
            const Saisie saisie = Saisie::Lire(seine, {480, 90});
            QCOMPARE(Ecrire_Seance({}, saisie, Vue()).seine.Numero_Type_B(), type);
        }
    }

    void Ecrit_La_Cellule_Selon_La_Vue()
    {
        Saisie saisie = Pleine();
        saisie.toutes = false;
        saisie.Type_Seance = 1;
        saisie.Type_SeanceB = 2;
        saisie.parties[0].matiere.clear();

        const Cellule classe = Ecrire_Seance({}, saisie, Vue());
        QCOMPARE(classe.seine[Seine::Type_B], "2");
        QCOMPARE(classe.XType, 2);               // week A has no session
        QCOMPARE(classe.seine.Matiere(), " ");   // else the session would be deleted
        QVERIFY(!classe.Vide());
        QCOMPARE(classe.Enseignant, "E0/F0");
        QCOMPARE(classe.Horaire(), (Creneau{510, 90}));
        Saisie rien = saisie;
        rien.parties = {};
        QVERIFY(Ecrire_Seance({}, rien, Vue()).Vide());

        Cellule avant;
        avant.seine = Seance_De("Droit", "Labo 1", "Triki", "08:00");
        const Cellule salle = Ecrire_Seance(avant, saisie, {Vue::Salle, {}});
        QCOMPARE(salle.seine, avant.seine);
        QCOMPARE(salle.XType, 1);

        saisie.classe = "GL2";
        const Cellule proposition = Ecrire_Seance(avant, saisie, {.genre = Vue::Enseignant, .nom = {}, .Chk_Propos = true});
        QCOMPARE(proposition.seine[Seine::Code], "00");
        QCOMPARE(proposition.Enseignant, "GL2");
    }
};

ESSAI(TestSaisie)
#include "test_saisie.moc"
