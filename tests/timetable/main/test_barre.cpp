#include "tests/Banc.h"
#include "tests/Essai.h"
#include "timetable/main/Barre.h"

class TestBarre : public QObject
{
    Q_OBJECT

private slots:
    void Tient_L_Etat_De_La_Barre()
    {
        const auto actifs = [](const EtatBarre& etat) {
            QStringList noms;
            for (const BoutonBarre& b : boutons_barre)
                if (etat.Active(b.nom) && etat.Visible(b.nom))
                    noms << b.nom;
            return noms.join(' ');
        };
        EtatBarre etat;
        QCOMPARE(actifs(etat), "KiFlaXP6 KiFlaXP12 KiFlaXP7 KiFlaXP11");
        QVERIFY(etat.Active("Open") && !etat.Active("Compact") && !etat.Visible("Image1"));

        etat.Masquer(true);
        etat.Masquer2(false);   // a school
        QCOMPARE(actifs(etat),
            "KiFlaXP1 KiFlaXP13 KiFlaXP3 KiFlaXP4 KiFlaXP6 KiFlaXP12 KiFlaXP7 KiFlaXP10 KiFlaXP11 KiFlaXP5 "
            "KiFlaXP2 KiFlaXP9");
        QVERIFY(etat.Visible("sNote") && etat.Visible("Image1"));
        etat.Masquer2(true);
        QCOMPARE(actifs(etat).count(' '), 16);
        QVERIFY(!etat.Visible("sNote"));

        const Banc banc;
        Contexte contexte;
        contexte.Connecter({"Sassi", Utilisateur::Etendu, 1, {}});
        etat.Suivre(contexte);
        QCOMPARE(actifs(etat), "KiFlaXP11");   // no timetable could be read
        banc.Ouvrir(contexte);
        const auto apres = [&](bool locale, Utilisateur::Domaine domaine) {
            contexte.Installation_Locale = locale;
            contexte.Connexion_Exigee = true;
            contexte.Connecter({"Sassi", domaine, 1, {}});
            etat.Suivre(contexte);
            return actifs(etat);
        };
        QCOMPARE(apres(true, Utilisateur::Aucun), "KiFlaXP11");
        QCOMPARE(apres(true, Utilisateur::Normal), "KiFlaXP6 KiFlaXP12 KiFlaXP7 KiFlaXP11");
        QCOMPARE(apres(false, Utilisateur::Etendu), "KiFlaXP6 KiFlaXP12 KiFlaXP7 KiFlaXP10 KiFlaXP11 KiFlaXP17 KiFlaXP14");
        QVERIFY(etat.Active("Dido_Cong") && !etat.Active("Compact"));   // the staff opens the other programs
        QCOMPARE(apres(true, Utilisateur::Etendu).count(' '), 16);
        QVERIFY(etat.Active("Compact"));
    }

    // Whole buttons only; together the two positions show them all.
    void Place_Les_Boutons()
    {
        const std::vector<int> largeurs(17, 100);
        PositionBarre p = PositionBarre::Calculer(largeurs, 4, 2000, 24, true);
        QVERIFY(!p.fleche);
        QCOMPARE(p.dernier, 16);
        p = PositionBarre::Calculer(largeurs, 4, 1000, 24, false);
        QVERIFY(p.fleche);
        QCOMPARE(p.premier, 0);
        QCOMPARE(p.dernier, 8);
        p = PositionBarre::Calculer(largeurs, 4, 1000, 24, true);
        QCOMPARE(p.premier, 8);
        QCOMPARE(p.dernier, 16);
    }
};

ESSAI(TestBarre)
#include "test_barre.moc"
