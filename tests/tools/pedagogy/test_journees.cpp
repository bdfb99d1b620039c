#include "common/school/Etablissement.h"
#include "controls/forms/Tableau.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/school/Serveur.h"
#include "tests/ToutLeReste.h"
#include "tools/pedagogy/FenetreJournees.h"

#include <QListWidget>

namespace
{
constexpr int algebre = 0, droit = 1, mardi = 2, jeudi = 4, samedi = 6;

// "Droit" has a day that this window does not show: only some of Monday's rows.
struct Essai : FenetreEssai<Pedagogie::FenetreJournees>
{
    Essai()
    {
        Base& base = contexte.base;
        base.Ecrire("INSERT INTO `Matière` (`Nom`, `Nom_Ar`) VALUES ('Droit', NULL), ('TIC', NULL), (?, 'a'), (?, 'b')", {nom, nom});
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Spécialité`) VALUES ('Zouari', ?), ('Ayari', ?), ('Mrad', NULL), ('Sassi', 'Droit')",
            {nom, nom});
        base.Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe1`) VALUES ('Mrad', ?)", {nom});   // his record tells none
        base.Ecrire("INSERT INTO `Refus_Ped` (`Nom`, `Lundi`, `Tranche`) VALUES ('Droit', 255, 2)");
        Serveur::Selon_Le_Cas(base);
        Ouvrir();
    }

    Tableau* Grille() const { return Trouver<Tableau>("Flex1"); }
    void Marquer(int ligne, int jour) const
    {
        const QPoint point = Grille()->visualRect(Grille()->model()->index(ligne, jour)).center();
        QTest::mouseDClick(fenetre->windowHandle(), Qt::LeftButton, {}, Sur_Fenetre(Grille()->viewport(), point));
    }

    const QString nom = "Algèbre d'été";
};
}

class TestJournees : public QObject
{
    Q_OBJECT

private slots:
    void Donne_Leurs_Jours_Aux_Groupes_data() { Serveur::Les_Deux_Bases(); }
    void Donne_Leurs_Jours_Aux_Groupes()
    {
        Essai e;
        QCOMPARE(e.Grille()->Nb_Lignes(), 2);
        for (const int jour : {mardi, samedi, 7, samedi, jeudi, 1})
            e.Marquer(algebre, jour);
        e.Cliquer("Command6");

        e.Grille()->Choisir(algebre, mardi);
        QTest::keyClick(e.Grille(), Qt::Key_F1);
        QTest::keyClick(e.Trouver("Cmd"), Qt::Key_Space);
        QCOMPARE(e.Compter("Enseignant", "`Groupe_Ped`=2"), 0);   // who has no group yet is in the first

        e.Grille()->Choisir(algebre, jeudi);
        QTest::keyClick(e.Grille(), Qt::Key_F1);
        auto* liste = Trouver<QListWidget>(e.fenetre.get(), "List1");
        liste->findItems("Zouari", Qt::MatchExactly).constFirst()->setCheckState(Qt::Checked);
        QTest::keyClick(e.Trouver("Cmd"), Qt::Key_Space);
        QCOMPARE(e.Grille()->Lignes()[algebre], QStringList({e.nom, "", "2", "", "1", "", "", "3"}));

        const Disponibilites emploi(e.contexte.base, 2);
        QVERIFY(emploi.Jour_Ped("Zouari").Contient({jeudi, 10}) && !emploi.Jour_Ped("Zouari").Contient({mardi, 1}));
        QVERIFY(emploi.Jour_Ped("Ayari").Contient({mardi, 1}) && !emploi.Jour_Ped("Ayari").Contient({jeudi, 1}));
        QCOMPARE(e.Compter("Refus_Ped", "`Lundi`=255 AND `Tranche`=2"), 1);

        e.Cliquer("Command1");
        e.Cliquer("Command6");
        if (!e.contexte.base.Sur_Serveur())
            QCOMPARE(Compter(Base::Fichier(e.banc.Chemin("Backup/Brox_000.mdb")), "Refus_Ped WHERE `Jeudi`=1023"), 1);
        QCOMPARE(e.Compter("Refus_Ped"), 2);
        QCOMPARE(e.Compter("Refus_Ped", "`Lundi`+`Mardi`+`Jeudi`=0"), 2);
    }

    void Une_Semaine_Du_Dimanche_A_Son_Dimanche()
    {
        Essai e;
        e.contexte.etablissement.Premier_Jour = 1;
        e.Ouvrir();
        QCOMPARE(e.Grille()->model()->headerData(samedi, Qt::Horizontal).toString(), "Dimanche");
        e.Marquer(algebre, samedi);
        e.Cliquer("Command6");
        QVERIFY(Disponibilites(e.contexte.base, 1, samedi).Jour_Ped("Ayari").Contient({Masques::dimanche, 1}));
    }

    void Deux_Noms_Arabes_Pareils_Se_Distinguent()
    {
        Essai e;
        e.contexte.textes.langue = Langue::Arabe;
        e.contexte.base.Ecrire("UPDATE `Enseignant` SET `Nom_Ar`='علي'");
        e.contexte.base.Ecrire("UPDATE `Matière` SET `Nom_Ar`='علم'");
        e.Ouvrir();
        QVERIFY(e.Grille()->Texte(algebre, 0) != e.Grille()->Texte(droit, 0));
        for (const int jour : {mardi, jeudi})
            e.Marquer(algebre, jour);
        e.Grille()->Choisir(algebre, jeudi);
        QTest::keyClick(e.Grille(), Qt::Key_F1);
        QCOMPARE(Trouver<QListWidget>(e.fenetre.get(), "List1")->findItems("Zouari", Qt::MatchContains).size(), 1);
    }

    void Propose_D_Enregistrer_Avant_De_Fermer()
    {
        Essai e;
        e.Marquer(algebre, mardi);
        Message([&] { e.fenetre->close(); }, QMessageBox::Cancel);
        QVERIFY(e.fenetre->isVisible());
        Message([&] { e.fenetre->close(); }, QMessageBox::Yes);
        QVERIFY(!e.fenetre->isVisible());
        QCOMPARE(e.Compter("Refus_Ped", "`Mardi`=1023"), 1);
    }

    void Ne_Remplace_Rien_Sans_Le_Dire_data() { Serveur::Les_Deux_Bases(); }
    void Ne_Remplace_Rien_Sans_Le_Dire()
    {
        Essai e;
        e.Marquer(algebre, mardi);
        e.Marquer(droit, mardi);
        e.contexte.base.Ecrire("UPDATE `Refus_Ped` SET `Samedi`=1023");
        QVERIFY(Message([&] { e.Cliquer("Command6"); }).contains("Droit"));
        QCOMPARE(e.Compter("Refus_Ped", "`Mardi`=1023"), 0);
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Refus_Ped", "`Mardi`=1023 AND `Samedi`=0"), 2);
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Journee()
    {
        Essai e;
        e.Marquer(algebre, mardi);
        const QString vu = e.Grille()->Texte(algebre, mardi);
        Essayer_Tout_Le_Reste(e.fenetre.get(), {"Command1", "Command6"}, [&] { return e.Grille()->Texte(algebre, mardi) == vu; });
    }
};

ESSAI(TestJournees)
#include "test_journees.moc"
