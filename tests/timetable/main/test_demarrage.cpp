#include "tests/Banc.h"
#include "tests/Essai.h"
#include "timetable/main/Barre.h"
#include "timetable/main/Demarrage.h"

class TestDemarrage : public QObject
{
    Q_OBJECT

private slots:
    void Lit_La_Ligne_De_Commande()
    {
        const auto lire = [](const char* ligne) { return Commande::Lire(QString::fromUtf8(ligne)); };
        QCOMPARE(lire("skin").Skin, std::optional(true));
        QCOMPARE(lire("/NoSkin Skin").Skin, std::optional(false));
        QVERIFY(!lire("Skinny").Skin);
        QCOMPARE(lire("Client planet").Client, "planet");
        QVERIFY(!lire("Client planet").Net);
        QVERIFY(!lire("Client server1").Server);
        QVERIFY(!lire("Client Net").Net);
        QCOMPARE(lire("server CLIENT poste2").Client, "");
        const Commande plusieurs = lire(" raz  NET setup /p Client Poste2");
        QVERIFY(plusieurs.RAZ && plusieurs.Net && plusieurs.Setup && plusieurs.P && !plusieurs.Server);
        QCOMPARE(plusieurs.Client, "Poste2");
    }

    void Definit_Les_Sources()
    {
        Banc banc;
        Reglages reglages;
        QFile::rename(banc.Chemin("Language.mdb"), banc.Chemin("ailleurs"));
        QVERIFY(!Demarrage::Definir_Sources({}, reglages));
        QCOMPARE(reglages.Lire(Cles::Path), banc.Chemin("Brox.mdb"));

        // Later starts open what was open last; "Setup" comes back to the file of the program folder.
        QFile::rename(banc.Chemin("ailleurs"), banc.Chemin("language.MDB"));
        reglages.Ecrire(Cles::Base, "MonAutre");
        QVERIFY(Demarrage::Definir_Sources({}, reglages));
        QCOMPARE(reglages.Lire(Cles::Base), "MonAutre");
        Demarrage::Definir_Sources(Commande::Lire("Setup"), reglages);
        QCOMPARE(reglages.Lire(Cles::Base), "MonBrox");

        // Without a timetable file the next start tries again.
        reglages.Effacer_Tout();
        QFile::remove(banc.Chemin("Brox.mdb"));
        Demarrage::Definir_Sources({}, reglages);
        QVERIFY(!reglages.Lire(Cles::Setup));

        QVERIFY(Demarrage::Installation_Locale({}, banc.Chemin("")));
        QVERIFY(!Demarrage::Installation_Locale(Commande::Lire("Net"), banc.Chemin("")));
    }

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
        QCOMPARE(actifs(etat), "KiFlaXP1 KiFlaXP13 KiFlaXP3 KiFlaXP4 KiFlaXP6 KiFlaXP12 KiFlaXP7 KiFlaXP10 KiFlaXP11");
        QVERIFY(etat.Visible("sNote") && etat.Visible("Image1"));
        etat.Masquer2(true);
        QCOMPARE(actifs(etat).count(' '), 16);
        QVERIFY(!etat.Visible("sNote"));

        Utilisateur enseignant, directeur;
        enseignant.domaine = Utilisateur::Normal;
        directeur.domaine = Utilisateur::Etendu;
        etat.Connecter(enseignant, true);
        QCOMPARE(actifs(etat), "KiFlaXP6 KiFlaXP12 KiFlaXP7 KiFlaXP11");
        etat.Connecter(directeur, false);
        QCOMPARE(actifs(etat), "KiFlaXP6 KiFlaXP12 KiFlaXP7 KiFlaXP10 KiFlaXP11");
        etat.Connecter(directeur, true);
        QVERIFY(etat.Active("KiFlaXP5") && etat.Active("Compact"));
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

ESSAI(TestDemarrage)
#include "test_demarrage.moc"
