#include "common/school/Calendrier.h"
#include "common/school/Horaires.h"
#include "controls/week/Traits.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

namespace
{
Grille Axe()
{
    Grille grille;
    grille.lignes = {{480, 90}, {585, 90}, {690, 90}, {810, 90}, {900, 60}};   // 08:00 … 13:30, 15:00 without a break
    grille.Ligne_Apres_Midi = 3;
    return grille;
}

int Nombre(const Traits& traits, Traits::Genre genre)
{
    return int(std::count_if(traits.traits.begin(), traits.traits.end(), [=](const Traits::Trait& t) { return t.genre == genre; }));
}
}

class TestGrille : public QObject
{
    Q_OBJECT

private slots:
    void Suit_L_Ecran_data()
    {
        QTest::addColumn<QSize>("ecran");
        QTest::addColumn<int>("colonne");
        QTest::newRow("768 lines") << QSize(1366, 768) << 2720;
        QTest::newRow("full HD") << QSize(1920, 1080) << 2900;
        QTest::newRow("scaled to 125 %") << QSize(1344, 840) << 2500;
        QTest::newRow("high and narrow") << QSize(1280, 1024) << 2500;
        QTest::newRow("too narrow for the designed columns") << QSize(1024, 768) << 1865;
    }

    // Six columns fit beside the panel, and a session is never smaller than on a screen of 768 lines.
    void Suit_L_Ecran()
    {
        QFETCH(QSize, ecran);
        QFETCH(int, colonne);
        const Mesures mesures = Mesures::Adapter_Ecran(ecran, 198);
        const Plan plan(Axe(), mesures, false);
        QVERIFY2(std::abs(mesures.Largeur_Colonne - colonne) <= 20, qPrintable(QString::number(mesures.Largeur_Colonne)));
        QVERIFY(mesures.Twips_Par_Pixel <= 15);
        QVERIFY(mesures.Pixels(plan.Seance(5, {480, 90}).right()) <= ecran.width() - 198);
        QVERIFY(mesures.Pixels(mesures.Largeur_Seance) >= 70);
    }

    void Place_Les_Seances()
    {
        const Plan vertical(Axe(), {}, false), serre(Axe(), {}, true);
        QCOMPARE(vertical.Seance(0, {480, 90}), QRect(720, 1350, 1920, 1070));
        QCOMPARE(vertical.Seance(2, {585, 45}), QRect(4720, 2575, 1920, 545));
        QCOMPARE(serre.Seance(1, {480, 90}).width(), 1985);

        Grille arabe = Axe();
        arabe.Mode_Arabe = true;
        // The hours stand on the right, beside the first day.
        const Plan miroir(arabe, {}, false);
        QCOMPARE(miroir.Taille(), vertical.Taille());
        QCOMPARE(miroir.Seance(0, {480, 90}), vertical.Seance(5, {480, 90}).translated(miroir.Gauche() - Plan::gauche, 0));
        QVERIFY(miroir.Taille().width() - miroir.Bandeau().right() > 600);

        // Sideways, the mirrored week has its first hour where the other one has it, seen from the other end.
        Grille droite = Axe(), gauche = arabe;
        droite.Mode_Horizontal = gauche.Mode_Horizontal = true;
        const Plan d(droite, {}, false), g(gauche, {}, false);
        for (const Creneau& horaire : {Creneau{480, 90}, Creneau{900, 60}}) {
            const QRect a = d.Seance(3, horaire), b = g.Seance(3, horaire);
            QCOMPARE(b.size(), a.size());
            QVERIFY(std::abs(g.Taille().width() - (b.x() + b.width()) - a.x()) <= 2);
            QVERIFY(g.Jour(3).adjusted(-20, 0, 20, 0).contains(b));
        }
    }

    // A long day stays in sight as long as it can be read.
    void Serre_Le_Jour_Horizontal()
    {
        Grille grille = Axe();
        grille.Mode_Horizontal = true;
        Mesures mesures;
        mesures.Largeur_Seance_H = 2740;
        mesures.Place = 1168;
        QVERIFY(
            std::abs(mesures.Pixels(Plan(grille, mesures, false).Taille().width()) - mesures.Place) <= 1);   // a short day fills the place
        grille.lignes.push_back({1020, 90});
        const Plan plan(grille, mesures, false);
        QVERIFY(plan.Axe().Largeur_Seance_H < 2740);
        QVERIFY(mesures.Pixels(plan.Taille().width()) <= 1168);
        grille.lignes.push_back({1380, 90});
        QCOMPARE(Plan(grille, mesures, false).Axe().Largeur_Seance_H, 1500);
    }

    void Montre_Les_Heures()
    {
        const auto visibles = [](const Plan& plan) {
            QStringList heures;
            for (const Plan::Heure& heure : plan.Heures())
                if (heure.visible)
                    heures << Texte_Minutes(heure.minutes);
            return heures.join(' ');
        };
        // Rows that follow at once show their start only.
        QCOMPARE(visibles(Plan(Axe(), {}, false)), "08:00 09:30 09:45 11:15 11:30 13:00 13:30 15:00 16:00");
        Grille horizontale = Axe();
        horizontale.Mode_Horizontal = true;
        QCOMPARE(visibles(Plan(horizontale, {}, false)), "08:00 09:45 11:30 13:30 15:00 16:00");
        horizontale.Espace_Fixe = true;
        QCOMPARE(visibles(Plan(horizontale, {}, false)), "08:00 09:45 11:30 13:00 13:30 15:00 16:00");

        Grille courtes = Axe();
        courtes.lignes = {{480, 55}, {540, 55}};
        const Plan etire = Plan(courtes, {}, false).Ajuster({}, 9999);
        QCOMPARE(visibles(etire), "08:00 08:55 09:00 09:55");
        QVERIFY(etire.Heures()[2].position - etire.Heures()[1].position > etire.Hauteur_Heure() / 2 + 40);   // neither lies on the other
    }

    void Trace_Les_Lignes()
    {
        const Plan plan(Axe(), {}, false);
        QCOMPARE(Nombre(Traits::Dessiner_Grille(plan, 1), Traits::Heure), 8);   // 08:00 to 15:00; 16:00 is the end
        QCOMPARE(Nombre(Traits::Dessiner_Grille(plan, 1), Traits::Quart), 24);
        QCOMPARE(Nombre(Traits::Dessiner_Grille(plan, 2), Traits::Quart), 0);
        QCOMPARE(Nombre(Traits::Dessiner_Grille(plan, 4), Traits::Heure), 10);   // starts and ends of the rows
        QCOMPARE(Nombre(Traits::Dessiner_Grille(plan, 5), Traits::Heure), 5);
        QVERIFY(Traits::Dessiner_Grille(plan, 1).Pause.isEmpty());
        const QRect pause = Traits::Dessiner_Grille(plan, 0).Pause;
        QVERIFY(pause.top() >= plan.Seance(0, {690, 90}).bottom() - 60 && pause.bottom() <= plan.Seance(0, {810, 90}).top());
        QVERIFY(Traits::Dessiner_Grille(Plan(Grille(), {}, false), 1).traits.empty());
    }

    void Lit_Les_Horaires()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Semaine semaine;
        Horaires::Charger_Grille(base, semaine);
        QCOMPARE(semaine.Nb_Seances, (std::array<int, 6>{5, 5, 5, 5, 5, 3}));

        base.Ecrire("UPDATE `Seances` SET `Horaire1`='08H15' WHERE `Seance`='Mardi1'");
        base.Ecrire("DELETE FROM `Seances` WHERE `Seance` IN ('Mardi4', 'Mardi5')");
        Grille grille;
        Horaires::Charger_Horaires(base, semaine, 2, "13h30", grille);
        QCOMPARE(grille.lignes[0], Creneau::Entre(495, 570));
        QCOMPARE(grille.lignes[4], Creneau::Entre(915, 1005));   // what Tuesday lacks comes from Monday
        QCOMPARE(grille.Ligne_Apres_Midi, 3);

        // Nobody has given hours: every row still has its place.
        base.Ecrire("DELETE FROM `Seances`");
        Horaires::Charger_Horaires(base, semaine, 7, "13h30", grille);
        QCOMPARE(grille.lignes.back(), (Creneau{810 + 90, 90}));   // three rows from 08h00, two from 13h30

        // A week that starts on Sunday: days keep their own counts.
        base.Ecrire("UPDATE `Etablissement` SET `Lundi`=6, `Samedi`=2");
        semaine.Premier = Horaires::Premiere_Colonne(1);
        Horaires::Charger_Grille(base, semaine);
        QCOMPARE(semaine.Nb_Seances, (std::array<int, 6>{2, 6, 5, 5, 5, 5}));

        // … and the first set of hours is still Monday's. What is stored past Monday's rows was never shown to anybody.
        base.Ecrire(
            "INSERT INTO `Seances` VALUES ('Lundi1', '09h00', '11h00'), ('Lundi2', '09h45', '11h15'), ('Mardi1', '07h00', '08h00')");
        base.Ecrire("UPDATE `Etablissement` SET `Lundi`=1");
        Horaires::Charger_Horaires(base, semaine, 1, "13h30", grille);
        QCOMPARE(grille.lignes[0], (Creneau{540, 120}));
        QCOMPARE(grille.lignes[1], (Creneau{660, 90}));
        QCOMPARE(grille.lignes[2], (Creneau{810, 90}));   // not from 12h30 into the afternoon
        Horaires::Charger_Horaires(base, semaine, 2, "13h30", grille);
        QCOMPARE(grille.lignes[0], (Creneau{420, 60}));
    }

    void Couvre_Toutes_Les_Seances()
    {
        for (const auto& [horizontal, arabe] : {std::pair(false, false), {true, false}, {true, true}}) {
            Grille axe = Axe();
            axe.Mode_Horizontal = horizontal;
            axe.Mode_Arabe = arabe;
            const Plan plan = Plan(axe, {}, false).Ajuster(Creneau::Entre(360, 1260), 0);
            for (const Creneau& horaire : {Creneau{360, 60}, Creneau{1170, 90}})
                QVERIFY(plan.Jour(2).adjusted(-25, 0, 25, 25).contains(plan.Seance(2, horaire)));
            QVERIFY(plan.Bouts().front().visible && plan.Bouts().back().visible);
            QVERIFY(std::abs(Plan(axe, {}, false).Ajuster({}, 9000).Taille().height() - 9000) < 100);   // a high window is filled
        }
    }

    void Compte_Les_Semaines()
    {
        using namespace Calendrier;
        const QDate lundi(2026, 9, 14);
        QCOMPARE(Premiere_Semaine(QDate(2026, 9, 16), 0), lundi);
        QCOMPARE(Premiere_Semaine(QDate(2026, 9, 13), 0), lundi);   // a Sunday belongs to the week that follows
        QCOMPARE(Premiere_Semaine(QDate(2026, 9, 16), 1), QDate(2026, 9, 13));
        for (const int premier_jour : {0, 1, 7})
            for (int jour = 0; jour < 7; ++jour) {
                const QDate debut = lundi.addDays(jour), premiere = Premiere_Semaine(debut, premier_jour);
                QVERIFY(premiere.addDays(5) >= debut);
                const std::vector<Tranche> seul{{1, "S1", {}, debut, debut.addDays(90)}};
                for (const QDate& date : {debut, premiere})
                    QCOMPARE(Numero_Semaine(seul, date, premier_jour), 1);
                QCOMPARE(Ajuster_Periode(seul, -1, premiere, premier_jour), 0);
            }

        const std::vector<Tranche> tranches{{1, "S1", {}, lundi, QDate(2027, 1, 30)}, {2, "S2", {}, QDate(2027, 2, 1), QDate(2027, 6, 30)},
            {3, "Ramadan", {}, QDate(2027, 2, 10), QDate(2027, 3, 10)}};
        QCOMPARE(Numero_Semaine(tranches, lundi.addDays(7 * 17), 0), 18);   // over the new year
        for (int semaine = 0; semaine < 8; ++semaine)                       // and through Ramadan
            QCOMPARE(Numero_Semaine(tranches, QDate(2027, 2, 1).addDays(7 * semaine), 0), semaine + 1);
        QCOMPARE(Numero_Semaine(tranches, QDate(2027, 8, 2), 0), 0);

        // … and where the timetable changes in the middle of a semester: nobody has week A twice running. Ramadan may lie between two
        // parts, the last one have kept the number of the whole, another semester begin a week later.
        const QDate fevrier(2027, 2, 1), juin(2027, 6, 30);
        std::vector<Tranche> coupe{{1, "Fin", {}, QDate(2027, 5, 3), juin}, {2, "Février", {}, fevrier, QDate(2027, 2, 9), 1}, tranches[2],
            {4, "Avril", {}, QDate(2027, 3, 11), QDate(2027, 4, 30), 2}, {5, "L'an passé", {}, QDate(2026, 4, 1), QDate(2026, 6, 30), 1}};
        for (const QDate& debut : {fevrier, fevrier.addDays(7)}) {
            for (QDate date = debut; date <= juin; date = date.addDays(1))
                QCOMPARE(Numero_Semaine(coupe, date, 0), debut.daysTo(date) / 7 + 1);
            coupe.push_back({6, "Master", {}, fevrier.addDays(7), juin});
        }
        QCOMPARE(Numero_Semaine(coupe, juin.addDays(14), 0), 0);
        // The second part of a whole year still has its old dates.
        const std::vector<Tranche> rentree{
            {1, "Automne", {}, lundi, fevrier}, {2, "Printemps", {}, fevrier.addYears(-1), juin.addYears(-1), 1}};
        QCOMPARE(Numero_Semaine(rentree, lundi, 0), 1);

        const std::vector<Tranche> ensemble{
            {1, "Licence", {}, lundi, QDate(2027, 1, 30)}, {2, "Master", {}, lundi.addDays(14), QDate(2027, 1, 30)}};
        for (const int choisie : {1, 2})
            QCOMPARE(Periode_De(ensemble, lundi.addDays(21), 0, choisie), choisie);
        QCOMPARE(Periode_De(tranches, QDate(2027, 2, 10), 0, 2), 3);   // Ramadan's days are its own
        QCOMPARE(Ajuster_Periode(tranches, 1, QDate(2027, 2, 8), 0), 1);
        QCOMPARE(Ajuster_Periode(tranches, 1, QDate(2027, 2, 15), 0), 2);   // the shown semester gives way
        QCOMPARE(Ajuster_Periode(tranches, 2, QDate(2027, 3, 15), 0), 1);
        QCOMPARE(Ajuster_Periode(tranches, 0, QDate(2027, 2, 1), 0), 1);
        QCOMPARE(Ajuster_Periode(tranches, 0, lundi.addDays(-7), 0), -1);
        QCOMPARE(Date_Longue(QDate(2026, 8, 1), Langue::Arabe), "01 أوت 2026");
        QCOMPARE(Date_Longue(QDate(2026, 8, 1), Langue::Anglais), "01 August 2026");

        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("UPDATE `Conges` SET `Nom`='Fête de l''Evacuation' WHERE `Jour`='15/10'");
        Semaine semaine;
        Afficher_Dates(base, QDate(2026, 10, 12), semaine);
        QCOMPARE(semaine.feries, (std::array<QString, 6>{"", "", "", "Fête de l'Evacuation", "", ""}));
    }
};

ESSAI(TestGrille)
#include "test_grille.moc"
