#include "common/school/Calendrier.h"
#include "tests/Essai.h"

class TestCalendrier : public QObject
{
    Q_OBJECT

private slots:
    void Une_Date_A_Une_Periode_data()
    {
        QTest::addColumn<QDate>("date");
        QTest::addColumn<int>("premier_jour");
        QTest::addColumn<int>("periode");
        QTest::newRow("first day") << QDate(2026, 9, 16) << 0 << 1;
        QTest::newRow("the days before it in its week") << QDate(2026, 9, 14) << 0 << 1;
        QTest::newRow("the week before") << QDate(2026, 9, 12) << 0 << 0;
        QTest::newRow("eve of Ramadan") << QDate(2027, 1, 19) << 0 << 1;
        QTest::newRow("Ramadan") << QDate(2027, 1, 20) << 0 << 3;
        QTest::newRow("Ramadan, past the end of its semester") << QDate(2027, 2, 8) << 0 << 3;
        QTest::newRow("Ramadan's last day") << QDate(2027, 2, 18) << 0 << 3;
        QTest::newRow("after Ramadan") << QDate(2027, 2, 19) << 0 << 2;
        QTest::newRow("one semester ends as the next begins") << QDate(2027, 5, 12) << 0 << 4;
        QTest::newRow("the rest of the last week") << QDate(2027, 6, 30) << 0 << 4;
        QTest::newRow("holidays") << QDate(2027, 7, 5) << 0 << 0;
        const int dimanche = 1;
        QTest::newRow("the first week begins on a Sunday") << QDate(2026, 9, 13) << dimanche << 1;
        QTest::newRow("the next Sunday is another week") << QDate(2027, 7, 4) << dimanche << 0;
        const int jeudi = 5;
        QTest::newRow("a semester that opens on the day that no week shows") << QDate(2026, 9, 12) << jeudi << 0;
    }
    void Une_Date_A_Une_Periode()
    {
        QFETCH(QDate, date);
        QFETCH(int, premier_jour);
        QTEST(Calendrier::Periode_De({{1, "S1", {}, {2026, 9, 16}, {2027, 1, 30}}, {2, "S2", {}, {2027, 2, 1}, {2027, 5, 12}},
                                         {3, "Ramadan", {}, {2027, 1, 20}, {2027, 2, 18}}, {4, "S3", {}, {2027, 5, 12}, {2027, 6, 29}}},
                  date, premier_jour),
            "periode");
    }

    void Un_Semestre_Court_Jusqu_Au_Suivant()
    {
        // Licence and Master, numbered as they were added, with Ramadan within both.
        const std::vector<Calendrier::Tranche> annee{{2, "S2", {}, {2027, 2, 8}, {2027, 5, 29}},
            {3, "Ramadan", {}, {2027, 2, 8}, {2027, 3, 9}}, {4, "S1", {}, {2026, 9, 14}, {2027, 1, 2}},
            {7, "M2", {}, {2027, 2, 1}, {2027, 5, 15}}};
        const auto numero = [&](const QDate& jour, int choisie) { return Calendrier::Periode_Courante(annee, jour, 0, choisie); };
        QCOMPARE(numero({2026, 8, 20}, 2), 4);
        QCOMPARE(numero({2026, 10, 1}, 2), 4);
        QCOMPARE(numero({2027, 1, 12}, 2), 4);   // its exams
        QCOMPARE(numero({2027, 2, 20}, 2), 3);
        QCOMPARE(numero({2027, 4, 1}, 4), 2);
        QCOMPARE(numero({2027, 4, 1}, 7), 7);
        QCOMPARE(numero({2030, 1, 1}, 1), 2);
        QCOMPARE(Calendrier::Periode_Courante({{5, "Sans dates", {}, {}, {}}}, {2027, 1, 1}, 0, 2), 5);
    }

    void Une_Periode_Suit_Le_Plan_D_Un_Semestre()
    {
        const std::vector<Calendrier::Tranche> trimestres{{1, "T1", {}, {2026, 9, 14}, {2026, 12, 19}},
            {2, "T2", {}, {2027, 1, 4}, {2027, 3, 20}}, {3, "T3", {}, {2027, 4, 5}, {2027, 6, 30}},
            {4, "Ramadan", {}, {2027, 2, 8}, {2027, 3, 9}}, {5, "T1 bis", {}, {2026, 11, 9}, {2026, 12, 19}, 1}};
        std::vector<Calendrier::Tranche> semaines;
        for (int i = 0; i < 6; ++i)
            semaines.push_back({i + 1, "S", {}, QDate(2026, 9, 14).addDays(7 * i), QDate(2026, 9, 20).addDays(7 * i)});
        const std::tuple<const std::vector<Calendrier::Tranche>*, int, int> cas[] = {{&trimestres, 1, 1}, {&trimestres, 3, 3},
            {&trimestres, 4, 2}, {&trimestres, 5, 1}, {&semaines, 2, 1}, {&semaines, 3, 1}, {&semaines, 4, 2}};
        for (const auto& [tranches, numero, plan] : cas)
            QCOMPARE(Calendrier::Semestre_Du_Plan(*tranches, numero), plan);
    }

    void Des_Periodes_Font_Un_Semestre_data()
    {
        QTest::addColumn<QList<int>>("durees");   // days; a negative number is a holiday
        QTest::addColumn<QList<int>>("coupes");   // the periods that are no whole semester
        QTest::newRow("two semesters") << QList{139, -1, 60} << QList<int>{};
        QTest::newRow("three terms from one day to the next") << QList{109, 90, 76} << QList<int>{};
        QTest::newRow("a short period after the second") << QList{130, -14, 120, 40} << QList<int>{};
        QTest::newRow("weeks") << QList<int>(30, 7) + QList{-14} + QList<int>(30, 7) << QList<int>{};
        QTest::newRow("the shorter one cut") << QList{150, -1, 60, 40} << QList{2, 3};
        QTest::newRow("both cut, so that the end of one and the beginning of the other are short")
            << QList{100, 39, -1, 40, 110} << QList{1, 2, 3, 4};
        QTest::newRow("both cut near their middle") << QList{69, 70, -1, 74, 76} << QList{1, 2, 3, 4};
    }
    void Des_Periodes_Font_Un_Semestre()
    {
        QFETCH(QList<int>, durees);
        std::vector<Calendrier::Tranche> tranches;
        QDate jour(2026, 9, 14);
        for (const int duree : durees) {
            if (duree > 0)
                tranches.push_back({int(tranches.size()) + 1, "P", {}, jour, jour.addDays(duree - 1)});
            jour = jour.addDays(std::abs(duree));
        }
        QList<int> coupes;
        for (const auto& [numero, part] : Calendrier::Semestres(tranches))
            if (part != 1)
                coupes << numero;
        QTEST(coupes, "coupes");
    }

    // By the dates alone, what is left of the second term would make one with the third.
    void Une_Partie_Est_Du_Semestre_Que_L_Ecole_Dit()
    {
        const std::map<int, double> parts
            = Calendrier::Semestres({{1, "T1", {}, {2026, 9, 14}, {2026, 12, 31}}, {2, "T2", {}, {2027, 1, 4}, {2027, 2, 14}},
                {3, "T2 bis", {}, {2027, 3, 1}, {2027, 4, 3}, 2}, {4, "T3", {}, {2027, 4, 12}, {2027, 5, 21}}});
        QCOMPARE(parts.at(4), 1);
        QCOMPARE(parts.at(2) + parts.at(3), 1);
    }

    void Deux_Semestres_Ne_Sont_Pas_Des_Trimestres_data()
    {
        QTest::addColumn<QStringList>("dates");   // first and last day, then the number of the period of which it is a part
        QTest::addColumn<int>("nombre");
        const QString s1 = "2026-09-14 2026-12-19", s2 = "2027-02-01 2027-05-22", s3 = "2027-09-13 2027-12-18";
        QTest::newRow("the first alone") << QStringList{s1} << 2;
        QTest::newRow("without dates") << QStringList{" ", " ", " "} << 2;
        QTest::newRow("exams, the last until the next year's first")
            << QStringList{s1, "2027-01-04 2027-01-23", s2, "2027-05-24 2027-09-12", s3} << 2;
        QTest::newRow("a Master that begins in January") << QStringList{s1, s2, "2027-01-04 2027-04-03", "2027-04-05 2027-06-30"} << 2;
        QTest::newRow("one cut, as the school tells")
            << QStringList{"2026-09-01 2026-11-30", "2026-12-01 2027-02-28 1", "2027-03-01 2027-07-15"} << 2;
        QTest::newRow("both cut without a word")
            << QStringList{"2026-09-07 2026-11-07", "2026-11-09 2027-01-16", "2027-01-25 2027-04-03", "2027-04-05 2027-06-26"} << 2;
        QTest::newRow("terms, after last year's last and before the next year's first")
            << QStringList{"2026-03-30 2026-09-14", "2026-09-15 2026-12-19", "2027-01-04 2027-03-20", "2027-04-05 2027-09-12", s3} << 3;
    }
    void Deux_Semestres_Ne_Sont_Pas_Des_Trimestres()
    {
        QFETCH(QStringList, dates);
        std::vector<Calendrier::Tranche> tranches;
        for (const QString& periode : dates) {
            const QStringList mots = periode.split(' ');
            tranches.push_back({int(tranches.size()) + 1, "P", {}, QDate::fromString(mots[0], Qt::ISODate),
                QDate::fromString(mots[1], Qt::ISODate), mots.value(2).toInt()});
        }
        QTEST(Calendrier::Periodes_De_L_Annee(tranches, 14), "nombre");
    }

    void Un_Semestre_Est_Nomme_Dans_La_Langue_De_La_Page()
    {
        const Calendrier::Tranche propose{1, "Semestre 2", "السداسي 2", {}, {}}, propre{2, "Semestre d'été", {}, {}, {}};
        QCOMPARE(propose.Nom_Montre(Langue::Francais), "Semestre 2");
        QCOMPARE(propose.Nom_Montre(Langue::Anglais), "Semester 2");
        QCOMPARE(propose.Nom_Montre(Langue::Arabe), "السداسي 2");
        QCOMPARE(propre.Nom_Montre(Langue::Anglais), "Semestre d'été");
        QCOMPARE(propre.Nom_Montre(Langue::Arabe), "Semestre d'été");
    }
};

ESSAI(TestCalendrier)
#include "test_calendrier.moc"
