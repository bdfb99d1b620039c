#include "common/run/Connexion.h"
#include "common/tables/Propagation.h"
#include "common/tables/TableGrille.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

#include <QElapsedTimer>
#include <QSignalSpy>

class TestTableGrille : public QObject
{
    Q_OBJECT

private slots:
    void Garde_Les_Saisies_Quand_La_Relecture_Echoue()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        TableGrille grille(base, "Salle");
        grille.Lire();
        QVERIFY(grille.setData(grille.index(0, 1), "Atelier"));
        const QSignalSpy debuts(&grille, &TableGrille::modelAboutToBeReset), fins(&grille, &TableGrille::modelReset);
        base.Ecrire("DROP TABLE `Salle`");
        QVERIFY_THROWS_EXCEPTION(ErreurBase, grille.Lire());
        QCOMPARE(fins.size(), debuts.size());
        QCOMPARE(grille.index(0, 1).data().toString(), "Atelier");
    }

    void Un_Statut_Se_Lit_Comme_Il_Se_Dit()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Nature`) VALUES ('A', 'CONtractuel')");
        TableGrille grille(contexte.base, "Enseignant");
        grille.Lire();
        const auto nature = std::ranges::find(grille.Colonnes(), QString("Nature"), &Colonne::nom) - grille.Colonnes().begin();
        const QModelIndex cellule = grille.index(0, int(nature));
        QCOMPARE(cellule.data().toString(), "Contractuel");
        QVERIFY(grille.setData(cellule, "Contractuel") && !grille.En_Saisie());
        for (const auto& [tape, statut] : {std::pair("permanent", "PERmanent"), {"vac", "VACataire"}, {"", ""}}) {
            QVERIFY(grille.setData(cellule, tape));
            grille.Valider();
            QCOMPARE(contexte.base.Lire("SELECT `Nature` FROM `Enseignant`")[0].Texte(0), statut);
        }
        QVERIFY(grille.setData(cellule, "Vacatairep"));   // would be paid as "Permanent"
        QVERIFY_THROWS_EXCEPTION(ErreurChamp, grille.Valider());
        grille.Lire();
        const auto civilite = std::ranges::find(grille.Colonnes(), QString("Situa"), &Colonne::nom) - grille.Colonnes().begin();
        QVERIFY(grille.setData(grille.index(0, int(civilite)), "M"));
        QCOMPARE(grille.index(0, int(civilite)).data().toString(), "Mr");
        grille.Valider();
        contexte.base.Ecrire("UPDATE `Enseignant` SET `Nature`='vac'");
        grille.Lire();
        QVERIFY(grille.setData(cellule, "vac") && !grille.En_Saisie());   // opened and left
    }

    void Garde_Les_Saisies_Jusqu_A_Mettre_A_Jour()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('Élan', 9), ('Zoo', 80), ('eau', 100)");
        TableGrille grille(contexte.base, "Salle", "Nom");
        grille.Lire();
        const auto texte = [&](int ligne, int colonne) { return grille.index(ligne, colonne).data().toString(); };
        QCOMPARE(QStringList({texte(0, 1), texte(1, 1), texte(2, 1)}), QStringList({"eau", "Élan", "Zoo"}));
        grille.Trier("Places");
        QCOMPARE(texte(0, 1), "Élan");

        QSignalSpy refus(&grille, &TableGrille::Valeur_Refusee);
        QVERIFY(!grille.setData(grille.index(0, 2), "beaucoup"));
        QCOMPARE(refus.size(), 1);
        QVERIFY(grille.setData(grille.index(0, 2), "10"));
        QVERIFY(grille.setData(grille.index(3, 2), "7"));   // the empty line becomes a row
        QCOMPARE(grille.rowCount(), 5);
        QVERIFY_EXCEPTION_THROWN(grille.Valider(), ErreurChamp);
        QCOMPARE(grille.Refusee(), grille.index(3, 1));
        QCOMPARE(contexte.base.Lire("SELECT * FROM `Salle` WHERE `Places`=10").Nombre(), 0);   // all or nothing
        grille.setData(grille.index(3, 1), "L'Atelier");
        grille.Valider();
        QCOMPARE(grille.Nombre(), 4);
        for (const auto& [places, attend] : {std::pair{"11", true}, {"10", false}})   // typed back
            QVERIFY(grille.setData(grille.index(0, 2), places) && grille.En_Saisie() == attend);
        QCOMPARE(contexte.base.Lire("SELECT * FROM `Salle` WHERE `Places`=10 OR `Nom`='L''Atelier'").Nombre(), 2);

        grille.setData(grille.index(3, 2), "8");
        grille.Supprimer(0);
        QCOMPARE(texte(2, 2), "8");   // the edit stays with its row
        grille.Valider();
        QCOMPARE(contexte.base.Lire("SELECT `Nom` FROM `Salle` WHERE `Places`=8")[0].Texte(0), "L'Atelier");
    }

    void Les_Parts_D_Une_Ponderation_Font_100()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        TableGrille grille(contexte.base, "Coefficient");
        grille.Lire();
        for (const auto& [ligne, parts] : {std::pair(0, QStringList{"10", "20", "20", "0", "60"}), {18, {"30", "", "", "", "80"}}}) {
            for (int n = 0; n < parts.size(); ++n)
                grille.setData(grille.index(ligne, 2 + n), parts[n]);
            QVERIFY_THROWS_EXCEPTION(ErreurChamp, grille.Valider());
            QCOMPARE(Compter(contexte.base, "`Coefficient` WHERE `TEST`+`Ex`>100 OR `TEST`=10"), 0);
            grille.setData(grille.index(ligne, 2), "20");
            grille.setData(grille.index(ligne, 6), ligne ? "80" : "40");
            grille.Valider();
        }
        QCOMPARE(Compter(contexte.base, "`Coefficient` WHERE `TEST`=20 AND `Ex`=80"), 1);
        contexte.base.Ecrire("UPDATE `Coefficient` SET `Ex`=0 WHERE `Id_C`=2");   // stored before they were counted
        grille.Lire();
        grille.setData(grille.index(1, 1), "1,5");
        grille.Valider();
    }

    void Ne_Montre_Jamais_Un_Mot_De_Passe()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        TableGrille grille(contexte.base, "Privileges", "Ident");
        grille.Lire();
        const QModelIndex secret = grille.index(0, 2);
        QCOMPARE(secret.data().toString(), "");
        grille.setData(secret, "ouvre-toi");
        grille.Valider();
        for (int role : {Qt::DisplayRole, Qt::EditRole, Qt::ToolTipRole})
            QVERIFY(!secret.data(role).toString().contains(QRegularExpression("[a-z]")));
        grille.setData(secret, secret.data());   // copied and pasted
        QVERIFY(!grille.En_Saisie());
        QVERIFY(MotDePasse::Verifier("ouvre-toi", contexte.base.Lire("SELECT `motpasse` FROM `Privileges`")[0].Texte(0)));
    }

    // Else whoever comes next chooses the administrator's password.
    void Un_Administrateur_Reste()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("UPDATE `Privileges` SET `motpasse`='sésame'");
        TableLue table(contexte.base, "Privileges");
        table.Lire();
        QVERIFY_THROWS_EXCEPTION(Erreur, table.Supprimer(0));
        QVERIFY_THROWS_EXCEPTION(Erreur, table.Enregistrer(0, {{table.Position("Privilège"), "3"}}));
        QVERIFY_THROWS_EXCEPTION(Erreur, Propagation::Vider(contexte.base, "Privileges"));
        QCOMPARE(Compter(contexte.base, "Privileges WHERE `Privilège`=0 AND `motpasse`<>''"), 1);

        contexte.base.Ecrire("INSERT INTO `Privileges` (`Nom`, `motpasse`, `Privilège`) VALUES ('Zoé', 'autre', 0)");
        table.Supprimer(0);
        QVERIFY(!Connexion(contexte.base, true).Premier_Mot_De_Passe(Utilisateur::Etendu, "Administrateur"));
    }

    void Douze_Mille_Lignes_Sans_Retenir_La_Base()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<12000) "
                             "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `Enseignant1`) "
                             "SELECT 'C'||(i%250), 'Lundi1', 1, 'M'||i, 'E'||(i%600) FROM n");
        TableGrille grille(contexte.base, "Emplois");
        QElapsedTimer duree;
        duree.start();
        grille.Lire();
        grille.Trier("Classe");
        QVERIFY2(duree.elapsed() < 5000, qPrintable(QString::number(duree.elapsed())));
        QCOMPARE(grille.Nombre(), 12000);
        Base("DSN=MonBrox").Ecrire("DELETE FROM `Emplois`");   // another station is not locked out
    }
};

ESSAI(TestTableGrille)
#include "test_table_grille.moc"
