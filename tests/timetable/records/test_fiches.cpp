#include "tests/Banc.h"
#include "tests/Essai.h"
#include "timetable/records/Fiches.h"

#include <QElapsedTimer>

class TestFiches : public QObject
{
    Q_OBJECT

    static Fiches Ouvrir(Contexte& contexte, const QString& legende)
    {
        Fiches fiches(contexte.base, contexte.reglages, FormesFiche::Trouver(legende));
        fiches.Lire();
        return fiches;
    }
    static void Saisir(Fiches& fiches, const QString& colonne, const QString& texte) { fiches.Saisir(fiches.Position_De(colonne), texte); }
    static int Compter(Contexte& contexte, const QString& table, const QString& condition)
    {
        return ::Compter(contexte.base, Base::Nom(table) + " WHERE " + condition);
    }

private slots:
    // Every column that the forms speak of stands in its table, and every list can be read.
    void Les_Formes_Vont_Avec_Les_Tables()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        for (const FormeFiche& forme : FormesFiche::Toutes()) {
            Fiches fiches = Ouvrir(contexte, forme.legende);
            QVERIFY(fiches.Colonnes().size() <= 32);
            QStringList colonnes = forme.verrous;
            for (const QString& colonne : {forme.tri, forme.cle, forme.nettoyee, forme.identite})
                if (!colonne.isEmpty())
                    colonnes << colonne;
            for (const Choix& choix : forme.choix) {
                colonnes << choix.colonne;
                fiches.Liste(choix);
            }
            for (const QString& colonne : colonnes)
                QVERIFY2(fiches.Position_De(colonne) >= 0, qPrintable(forme.legende + ' ' + colonne));
        }
    }

    void Les_Listes_Gardent_Le_Code()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        const Fiches matieres = Ouvrir(contexte, "Matières");
        const auto periodes = matieres.Liste(*matieres.Forme().Choix_De("Période"));
        QCOMPARE(periodes[0].texte, " 0 = Toute Annéé");
        QCOMPARE(periodes[1].texte, " 1 = Semestre 1");
        QCOMPARE(periodes[1].valeur, "1");
        QCOMPARE(FormesFiche::Garder_Code(periodes[0].texte), "0");
        const Fiches enseignants = Ouvrir(contexte, "Enseignants");
        QCOMPARE(enseignants.Liste(*enseignants.Forme().Choix_De("Grade"))[1].texte, "A = Assistant");
    }

    void Saisit_Renomme_Et_Supprime_Un_Enseignant()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Département` (`Ident`, `Nom`) VALUES ('INF', 'Informatique')");
        Fiches fiches = Ouvrir(contexte, "Enseignants");
        QCOMPARE(fiches.Rang(), -1);
        fiches.Ajouter();
        QCOMPARE(fiches.Texte("Situa"), "Mr");
        QCOMPARE(fiches.Texte("Département"), "INF");
        QCOMPARE(fiches.Texte("Zone"), "1");
        QCOMPARE(fiches.Texte("Grade"), "A");
        QVERIFY_EXCEPTION_THROWN(fiches.Valider(), ErreurChamp);   // no name yet
        Saisir(fiches, "Nom", " Z'Ghal ");
        Saisir(fiches, "motpasse", "secret");
        fiches.Valider();
        QCOMPARE(fiches.Etat_Courant(), Fiches::Parcours);
        QCOMPARE(fiches.Texte("Nom"), "ZGhal");
        QCOMPARE(fiches.Texte("Date_Entree"), QDate::currentDate().toString("dd/MM/yyyy"));   // the table's own default
        QCOMPARE(fiches.Texte("motpasse"), "");
        QVERIFY(MotDePasse::Verifier("secret", contexte.base.Lire("SELECT `motpasse` FROM `Enseignant`")[0].Texte(0)));

        fiches.Ajouter();
        Saisir(fiches, "Nom", "Ali");
        fiches.Valider();
        QCOMPARE(fiches.Rang(), 1);   // a new record stands last until the table is read again
        contexte.base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Enseignant1`, `YEnseignant3B`, `Enseignant2`) "
                             "VALUES ('GL1', 'Lundi1', 'ZGhal', 'ZGhal', 'zghal')");
        contexte.base.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`) VALUES ('ZGhal', 'Algo')");
        fiches.Lire();
        fiches.Chercher("ZGhal");
        fiches.Modifier();
        Saisir(fiches, "Nom", "ali");
        try {
            fiches.Valider();
            QFAIL("a name that exists was taken");
        } catch (const ErreurChamp& erreur) {
            QCOMPARE(erreur.colonne, "Nom");
        }
        QCOMPARE(Compter(contexte, "Emplois", "`Enseignant1`='ZGhal'"), 1);   // nothing was carried
        Saisir(fiches, "Nom", "Zouari");
        fiches.Valider();
        QCOMPARE(Compter(contexte, "Emplois", "`Enseignant1`='Zouari' AND `YEnseignant3B`='Zouari' AND `Enseignant2`='zghal'"), 1);
        QCOMPARE(Compter(contexte, "Affectations", "`Nom`='Zouari'"), 1);

        fiches.Supprimer();
        QCOMPARE(Compter(contexte, "Affectations", "1"), 0);
        QCOMPARE(Compter(contexte, "Emplois", "`Enseignant1`='Zouari'"), 1);
        QCOMPARE(fiches.Texte("Nom"), "Ali");
    }

    // What is typed while browsing is written on leaving; when it is refused, the record stays open.
    void Ecrit_En_Quittant_La_Fiche()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A1'), ('B2')");
        Fiches fiches = Ouvrir(contexte, "Salles");
        Saisir(fiches, "Places", "40");
        QVERIFY(fiches.Avancer(1));
        QCOMPARE(Compter(contexte, "Salle", "`Places`=40 AND `Nom`='A1'"), 1);
        QVERIFY(!fiches.Avancer(1));
        QCOMPARE(fiches.Rang(), 1);
        Saisir(fiches, "Places", "beaucoup");
        QVERIFY_EXCEPTION_THROWN(fiches.Avancer(-1), ErreurChamp);
        QCOMPARE(fiches.Rang(), 1);
        QCOMPARE(fiches.Etat_Courant(), Fiches::Modification);
        fiches.Annuler();
        QCOMPARE(fiches.Rang(), 0);
        QCOMPARE(Compter(contexte, "Salle", "`Places` IS NULL"), 1);
    }

    void Refuse_Ce_Qu_Un_Autre_Poste_A_Change()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A1')");
        Fiches fiches = Ouvrir(contexte, "Salles");
        Base("DSN=MonBrox").Ecrire("UPDATE `Salle` SET `Places`=30");
        fiches.Modifier();
        Saisir(fiches, "Places", "40");
        QVERIFY_EXCEPTION_THROWN(fiches.Valider(), Erreur);
        QCOMPARE(Compter(contexte, "Salle", "`Places`=30"), 1);
        QVERIFY_EXCEPTION_THROWN(fiches.Supprimer(), Erreur);
        fiches.Lire();
        QCOMPARE(fiches.Texte("Places"), "30");
    }

    void Les_Valeurs_Fausses_Sont_Refusees_data()
    {
        QTest::addColumn<QString>("type");
        QTest::addColumn<QString>("texte");
        QTest::addColumn<QVariant>("valeur");   // none: refused
        const QVariant refuse;
        // clang-format off
        QTest::newRow("entier") << "SMALLINT" << " 12 " << QVariant(12);
        QTest::newRow("entier trop grand") << "SMALLINT" << "40000" << refuse;
        QTest::newRow("pas un entier") << "INT" << "1,5" << refuse;
        QTest::newRow("virgule") << "SINGLE" << "7801,2" << QVariant(7801.2);
        QTest::newRow("pas un nombre") << "SINGLE" << "12h" << refuse;
        QTest::newRow("date") << "DATE" << "1/9/2026" << QVariant(QDate(2026, 9, 1));
        QTest::newRow("date impossible") << "DATE" << "31/02/2026" << refuse;
        QTest::newRow("trop long") << "TEXT" << "Bibliothèque" << refuse;
        QTest::newRow("texte") << "TEXT" << "L'Amphi" << QVariant("L'Amphi");
        QTest::newRow("vrai") << "BIT" << "Oui" << QVariant(1);
        // clang-format on
    }
    void Les_Valeurs_Fausses_Sont_Refusees()
    {
        QFETCH(QString, type);
        QFETCH(QString, texte);
        QFETCH(QVariant, valeur);
        Colonne colonne{"X", type, type == "TEXT" ? 10 : 0, false, false, {}};
        if (valeur.isNull())
            QVERIFY_EXCEPTION_THROWN(Champs::Valeur(colonne, texte), ErreurChamp);
        else
            QCOMPARE(Champs::Valeur(colonne, texte).toString(), valeur.toString());
    }

    void Les_Noms_Suivent_Partout()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Base& base = contexte.base;
        base.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('L''1', 'Licence')");
        base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `YMatièreB`, `Salle`) "
                    "VALUES ('L''1', 'Lundi1', 'Algo', 'A1'), ('L2', 'Lundi1', 'Algo', 'A1')");
        base.Ecrire("INSERT INTO `Pl_Etude` (`Catégorie`, `Module`) VALUES ('Licence', 'Algo')");
        base.Ecrire("INSERT INTO `Affectations` (`Nom`, `Aff19`, `Aff20`) VALUES ('Ali', 'L''1', 'L''1')");
        Propagation::Propager_Nom(base, Propagation::Classe, "L'1", "L1");
        QCOMPARE(Compter(contexte, "Emplois", "`Classe`='L1'"), 1);
        QCOMPARE(Compter(contexte, "Affectations", "`Aff19`='L1' AND `Aff20`='L''1'"), 1);
        Propagation::Propager_Nom(base, Propagation::Categorie, "Licence", "Bachelor");
        QCOMPARE(Compter(contexte, "Classe", "`Categorie`='Bachelor'") + Compter(contexte, "Pl_Etude", "`Catégorie`='Bachelor'"), 2);
        Propagation::Supprimer_Cascade(base, Propagation::Classe, "L1");
        QCOMPARE(Compter(contexte, "Emplois", "1"), 1);

        // Two subjects of one name: the sessions lose it with the last one.
        base.Ecrire("INSERT INTO `Matière` (`Nom`, `Classe`) VALUES ('Algo', 'L1'), ('Algo', 'L2')");
        Fiches matieres = Ouvrir(contexte, "Matières");
        QCOMPARE(matieres.Noms(), QStringList("Algo"));
        matieres.Supprimer();
        QCOMPARE(Compter(contexte, "Emplois", "`YMatièreB`='Algo'"), 1);
        matieres.Supprimer();
        QCOMPARE(Compter(contexte, "Emplois", "`YMatièreB`='' AND `Salle`='A1'"), 1);
        QCOMPARE(Compter(contexte, "Pl_Etude", "`Module`=''"), 1);
    }

    void Renomme_Six_Mille_Seances()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<6000) "
                             "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Enseignant1`, `XEnseignant2B`) "
                             "SELECT 'C'||(i%250), 'Lundi1', 1, 'Ali', 'Ali' FROM n");
        QElapsedTimer duree;
        duree.start();
        Propagation::Propager_Nom(contexte.base, Propagation::Enseignant, "Ali", "Salah");
        QVERIFY2(duree.elapsed() < 1000, qPrintable(QString::number(duree.elapsed())));
        QCOMPARE(Compter(contexte, "Emplois", "`Enseignant1`='Salah' AND `XEnseignant2B`='Salah'"), 6000);
    }
};

ESSAI(TestFiches)
#include "test_fiches.moc"
