#include "common/school/Refus.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

class TestRefus : public QObject
{
    Q_OBJECT

    Semaine semaine;

private slots:
    void init()
    {
        semaine = {};
        semaine.Nb_Seances = {6, 6, 6, 6, 6, 10};
    }

    void Masques_Et_Icones()
    {
        Refus::Marquer(semaine, {{0, 5, 0, 0, 0, 0, 512}}, Icone::Refus);
        QCOMPARE(semaine.icones[0][0], Icone::Refus);
        QCOMPARE(semaine.icones[0][1], Icone::Aucune);
        QCOMPARE(semaine.icones[0][2], Icone::Refus);
        QCOMPARE(semaine.icones[5][9], Icone::Refus);
        QCOMPARE(Refus::Relever(semaine, {}), (Masques{{0, 5, 0, 0, 0, 0, 512}}));
    }

    // The week may begin on another day: a mark belongs to the day's name, not to its column.
    void Semaine_Du_Samedi()
    {
        semaine.Premier = 6;
        semaine.Nb_Seances.fill(6);
        Refus::Marquer(semaine, {{0, 1, 0, 0, 0, 0, 2}}, Icone::Souhait);
        QCOMPARE(semaine.icones[0][1], Icone::Souhait);
        QCOMPARE(semaine.icones[2][0], Icone::Souhait);
        QCOMPARE(Refus::Relever(semaine, {{0, 8, 0, 0, 0, 4}}), (Masques{{0, 9, 0, 0, 0, 4, 2}}));   // Friday is not shown
    }

    // Sunday takes the column of the day that its week lacks.
    void Un_Dimanche_Est_Garde()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        for (const auto& [premier, absent] : {std::pair(7, 6), {6, 5}}) {
            semaine = {};
            semaine.Premier = premier;
            semaine.Nb_Seances.fill(6);
            QVERIFY(Refus::Basculer(semaine, {7, 2}, Icone::Refus) && Refus::Basculer(semaine, {1, 1}, Icone::Refus));
            const Vue vue{Vue::Enseignant, "Triki", premier, false};
            Refus::Sauver_Refus(base, vue, semaine, Icone::Refus);
            const Masques lus = Disponibilites(base, premier, absent).Refus("Triki");
            QVERIFY(lus.Contient({7, 2}) && lus.Contient({1, 1}) && !lus.Contient({7, 1}));
            QVERIFY(!Disponibilites(base, premier).Refus("Triki").Contient({7, 2}));   // the week of a school that begins on Monday
        }
    }

    void Enregistre_Dans_La_Table_Du_Mode()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        const Vue vue{Vue::Enseignant, " Triki ", 2, false};
        base.Ecrire("INSERT INTO `Refus` (`Nom`, `Tranche`, `Lundi`) VALUES ('Triki', 1, 7), ('Triki', 2, 131)");   // rows 1, 2 and 8
        Refus::Marquer(semaine, {{0, 1}}, Icone::Refus);
        Refus::Marquer(semaine, {{0, 2, 1}}, Icone::Journee_Ped);
        QVERIFY(!Refus::Basculer(semaine, {1, 2}, Icone::Refus));
        QVERIFY(Refus::Basculer(semaine, {3, 4}, Icone::Refus));
        Refus::Sauver_Refus(base, vue, semaine, Icone::Refus);

        const Disponibilites premier(base, 1), second(base, 2);
        QCOMPARE(premier.Refus("Triki"), (Masques{{0, 7}}));
        QCOMPARE(second.Refus("Triki"), (Masques{{0, 3, 0, 8}}));   // kept under the pedagogical day; row 8 is no longer in use

        Refus::Sauver_Refus(base, vue, semaine, Icone::Souhait);
        QCOMPARE(Disponibilites(base, 2).Souhaits("Triki"), (Masques{{0, 1, 0, 8}}));
        Refus::Sauver_Refus(base, {Vue::Enseignant, "Autre", 2, true}, semaine, Icone::Refus);
        Refus::Sauver_Refus(base, {Vue::Classe, "Autre", 2, false}, semaine, Icone::Refus);
        QCOMPARE(base.Lire("SELECT 1 FROM `Refus`").Nombre(), 2);
    }

    void Refus_Fixes()
    {
        Refus::Basculer_Refus_Fixes(semaine);
        QCOMPARE(Refus::Relever(semaine, {}), (Masques{{0, 48, 48, 48, 48, 32, 992}}));
        Refus::Basculer_Refus_Fixes(semaine);
        QCOMPARE(Refus::Relever(semaine, {}), Masques());
    }
};

ESSAI(TestRefus)
#include "test_refus.moc"
