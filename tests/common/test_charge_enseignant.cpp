#include "common/school/ChargeEnseignant.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Seances.h"

class TestChargeEnseignant : public QObject
{
    Q_OBJECT

private slots:
    void Lit_Une_Repartition_data()
    {
        QTest::addColumn<QString>("texte");
        QTest::addColumn<double>("c");
        QTest::addColumn<double>("td");
        QTest::addColumn<double>("tp");
        QTest::newRow("plain") << "1.5/0/0" << 1.5 << 0.0 << 0.0;
        QTest::newRow("blanks") << "1.5 / 1 / 0.75" << 1.5 << 1.0 << 0.75;
        QTest::newRow("comma") << "1,5/0/0" << 1.5 << 0.0 << 0.0;
        QTest::newRow("thirds") << "1 / 0.66 / 0.33" << 1.0 << 2.0 / 3 << 1.0 / 3;
        QTest::newRow("Arabic") << "1/٠٫٦٦/0و5" << 1.0 << 2.0 / 3 << 0.5;   // was 1/0/0, and paid less
        QTest::newRow("no decimals") << "1;1;0" << 1.0 << 0.0 << 0.0;
        QTest::newRow("too short") << "2" << 2.0 << 0.0 << 0.0;
    }

    void Lit_Une_Repartition()
    {
        QFETCH(QString, texte);
        const Repartition lue = Repartition::Lire_Avec_Tiers(texte);
        QTEST(lue.C, "c");
        QTEST(lue.TD, "td");
        QTEST(lue.TP, "tp");
    }

    void Annuaire_Par_Nom()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Situa`, `Grade`, `Zone`) VALUES ('Ben Amor', 'Mr', 'A', 5), ('N''Diaye ', NULL, NULL, NULL)");
        const Annuaire annuaire(base);
        QCOMPARE(annuaire.Enseignant(" ben amor ")->Situa, "Mr");
        QCOMPARE(annuaire.Enseignant("Ben Amor")->Zone, 3);
        QCOMPARE(annuaire.Enseignant("N'Diaye")->Groupe_Ped, 1);
        QVERIFY(!annuaire.Enseignant("Inconnu"));
        QCOMPARE(annuaire.Grade("A")->Texte_Charge_Due(annuaire.Grade("A")->Charge_Due), "12 / 0 / 0");
        QCOMPARE(annuaire.Obtenir_Titre_Grade("A"), "Assistant");
        QCOMPARE(annuaire.Nom_Vers(annuaire.Grade("A")), "C");
        QVERIFY_EXCEPTION_THROWN(annuaire.Nom_Vers(annuaire.Grade("")), Erreur);
        base.Ecrire("UPDATE `Enseignant` SET `Situa`='Mme', `Nature`='عرضي'");
        QCOMPARE(annuaire.Enseignant("Ben Amor")->Situa, "Mme");
        QCOMPARE(annuaire.Enseignant("Ben Amor")->Nature, "VACataire");   // as an imported list had it
    }

    void Depassement_data()
    {
        QTest::addColumn<QString>("nature");
        QTest::addColumn<int>("premier");   // lectures of an hour a week in semester 1, and 2
        QTest::addColumn<int>("second");
        QTest::addColumn<QString>("code");
        QTest::addColumn<int>("parts");     // of the session that are his
        QTest::addColumn<int>("attendu");   // seen from semester 1
        QTest::newRow("none") << "VACataire" << 0 << 0 << "00" << 1 << int(ChargeEnseignant::Aucun);
        QTest::newRow("just due") << "PERmanent" << 10 << 10 << "00" << 1 << int(ChargeEnseignant::Aucun);
        QTest::newRow("semester only") << "PERmanent" << 12 << 6 << "00" << 1 << int(ChargeEnseignant::Semestriel);
        QTest::newRow("other semester only") << "PERmanent" << 6 << 12 << "00" << 1 << int(ChargeEnseignant::Aucun);
        QTest::newRow("year") << "PERmanent" << 12 << 10 << "00" << 1 << int(ChargeEnseignant::Annuel);
        QTest::newRow("paid by the hour") << "VACataire" << 1 << 0 << "00" << 1 << int(ChargeEnseignant::Annuel);
        QTest::newRow("every other week") << "PERmanent" << 20 << 20 << "10/20" << 1 << int(ChargeEnseignant::Aucun);
        QTest::newRow("both groups at once") << "PERmanent" << 10 << 10 << "01/02" << 2 << int(ChargeEnseignant::Aucun);
        QTest::newRow("groups in both weeks") << "PERmanent" << 11 << 11 << "11/12/21/22" << 4 << int(ChargeEnseignant::Annuel);
    }

    void Depassement()
    {
        QFETCH(QString, nature);
        QFETCH(int, premier);
        QFETCH(int, second);
        QFETCH(QString, code);
        QFETCH(int, parts);
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Base& base = contexte.base;
        base.Ecrire("UPDATE `Grade` SET `Vers`='0', `ChargeH`=10 WHERE `Titre`='A'");
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Grade`, `Nature`) VALUES ('Triki', 'A', ?)", {nature});
        for (int tranche = 1; tranche <= 2; ++tranche)
            for (int s = 0; s < (tranche == 1 ? premier : second); ++s) {
                const Position place{1 + s % 6, 1 + s / 6};
                Seine seine = Seance_De(
                    code, std::vector<QStringList>(size_t(parts), {"Droit", "", "Triki"}), Texte_Minutes(420 + 60 * place.rangee), 60);
                seine.Set_Seine(Seine::Type, "1");
                for (const char* classe : {"GL1 A", "GL1 B"})   // which attend it together
                    Poser(base, classe, place.Code(), seine, tranche);
            }

        const ChargeEnseignant charge(contexte, TypesSeance::Lire(base));
        QTEST(int(charge.Depasse_Charge("Triki", 1)), "attendu");
    }
};

ESSAI(TestChargeEnseignant)
#include "test_charge_enseignant.moc"
