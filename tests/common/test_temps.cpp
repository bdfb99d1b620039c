#include "common/sessions/AxeTemps.h"
#include "common/sessions/Temps.h"
#include "tests/Essai.h"

class TestTemps : public QObject
{
    Q_OBJECT

private slots:
    void Convertit_Les_Heures()
    {
        QCOMPARE(Heure_Texte("08h30"), "08:30");
        QCOMPARE(Heure_Texte("12h"), "12");
        QCOMPARE(Heure_Texte(""), "");
        QCOMPARE(Minutes("14H30"), std::optional(870));
        QCOMPARE(Minutes("8:05:00"), std::optional(485));
        QCOMPARE(Minutes("12"), std::optional(720));
        for (const char* faux : {"", "midi", "25h00", "08h75", "8:x"})
            QVERIFY2(!Minutes(faux), faux);
        QCOMPARE(Texte_Minutes(1410 + 60), "00:30");
    }

    void Numerote_Les_Seances()
    {
        const std::pair<const char*, int> cas[]
            = {{"Lundi1", 11}, {"Lundi9", 19}, {"Lundi10", 10}, {"Mardi10", 20}, {"Samedi4", 64}, {"Dimanche10", 70}};
        for (const auto& [code, numero] : cas)
            QCOMPARE(Position::De_Code(code).Numero(), numero);
        QCOMPARE(Position::De_Code("Mardi10"), (Position{2, 10}));
        QCOMPARE((Position{6, 3}.Code()), "Samedi3");
        QVERIFY(!Position::De_Code("Monday3").Valide());
    }

    void Trouve_Le_Debut_De_La_Semaine()
    {
        const QDate dimanche(2026, 12, 27);
        QCOMPARE(Debut_Semaine(dimanche, 0), QDate(2026, 12, 21));
        QCOMPARE(Debut_Semaine(dimanche, 2), QDate(2026, 12, 21));
        QCOMPARE(Debut_Semaine(dimanche, 1), dimanche);
        QCOMPARE(Debut_Semaine(dimanche, 7), QDate(2026, 12, 26));
    }

    void Compare_Les_Creneaux()
    {
        const Creneau huit_heures{480, 90};
        QVERIFY(!huit_heures.Chevauche({570, 90}));   // they only touch
        QVERIFY(huit_heures.Chevauche({560, 10}));
        QVERIFY(huit_heures.Chevauche({480, 30}));
    }

    void Place_Les_Heures_Sur_La_Grille()
    {
        Grille grille;
        grille.lignes = {{480, 90}, {680, 90}, {870, 90}};   // 08:00, 11:20, 14:30
        grille.Ligne_Apres_Midi = 2;
        QCOMPARE(grille.Position_Heure(570), 2400);
        QCOMPARE(grille.Position_Heure(490), 1467);
        grille.Espace_Fixe = true;
        QCOMPARE(grille.Position_Heure(870), 4908);
        QCOMPARE(grille.Position_Heure(660), 3450);
        grille.Mode_Horizontal = true;
        QCOMPARE(grille.Position_Heure(870), 7306);
        grille.Mode_Arabe = true;
        QCOMPARE(grille.Position_Heure(870), 12914);
        QCOMPARE(grille.Duree_Montree(200), 180);
    }
};

ESSAI(TestTemps)
#include "test_temps.moc"
