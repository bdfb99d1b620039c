#include "common/school/Disponibilites.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Grilles.h"
#include "tests/school/Serveur.h"
#include "tests/ToutLeReste.h"
#include "tools/distribution/FrRepart.h"
#include "tools/distribution/FrmSpec.h"

#include <QClipboard>
#include <QScrollBar>

namespace
{
using namespace Distribution;

constexpr int ayari = 0, mrad = 1, zouari = 2;                        // rows of all teachers
constexpr int analyse = 0, chimie = 1, droit = 2, informatique = 3;   // columns of subjects; "TIC" has none

// Droit, the third subject, is taught by Ayari and Zouari, in GL A (3.75 hours a week), GL B (the same) and RT A (1).
// Ayari has GL B, in his last place, and MP A, whose plan has no Droit.
template <typename F>
struct Essai : FenetreEssai<F>
{
    explicit Essai(Langue langue = Langue::Francais)
    {
        this->contexte.textes.langue = langue;
        for (const char* ordre : {
                 "INSERT INTO `Matière` (`Nom`) VALUES ('Droit'), ('Droit'), ('Analyse'), ('TIC'), ('Chimie'), ('Informatique')",
                 "INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('RT A', 'RT'), ('GL B', 'GL'), ('GL A', 'GL'), ('MP A', 'MP')",
                 "UPDATE `Grade` SET `ChargeH`=17.625 WHERE `Titre`='A'",
                 "INSERT INTO `Enseignant` (`Nom`, `Nom_Ar`, `Spécialité`, `Grade`, `CIN`) VALUES ('Zouari', 'زواري', 'Droit', NULL, '4'), "
                 "('Ayari', 'عياري', 'Droit', 'A', NULL), ('Mrad', NULL, 'TIC', 'A', NULL)",
                 "INSERT INTO `Pl_Etude` (`Catégorie`, `Module`, `Durée`, `NombreSS`, `TSemaine`) VALUES ('GL', 'Droit', '90', 2, 1), "
                 "('GL', 'Droit', '90', 1, 0), ('RT', 'Droit', '60', 1, NULL), ('MP', 'Réseaux', '60', 1, 1)",
                 "INSERT INTO `Affectations` (`Nom`, `Matière`, `Aff1`, `Aff20`) VALUES ('Ayari', 'Droit', 'MP A', 'GL B')",
                 "INSERT INTO `Specialités` (`Nom`, `Spe1`, `Spe10`) VALUES ('Ayari', 'Chimie', 'TIC')",
                 "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Enseignant1`) VALUES ('GL A', 'Lundi1', 1, 'Ayari')",
             })
            Ecrire(ordre);
        Serveur::Selon_Le_Cas(this->contexte.base);
        this->Ouvrir();
    }

    void Ecrire(const QString& ordre) { this->contexte.base.Ecrire(ordre); }
    Tableau* Grille(const QString& nom = "Flex1") const { return Controle<Tableau>(this->fenetre.get(), nom); }
    QString Rangee(int ligne) const { return Grille()->Lignes().at(size_t(ligne)).join(','); }
    QStringList Noms() const { return Colonne_De(Grille("Noms"), 0); }
    void Marquer(int ligne, int colonne) const { Double_Cliquer(Grille(), ligne, colonne); }
    // Gives what the program said; a question gets OK.
    QString Coller(const QString& texte, const std::function<void()>& acte) const
    {
        QApplication::clipboard()->setText(texte);
        const Reponses reponses;
        acte();
        return reponses.dites.join('\n');
    }
};
}

class TestRepartition : public QObject
{
    Q_OBJECT

private slots:
    void Partage_Les_Classes_data() { Serveur::Les_Deux_Bases(); }
    void Partage_Les_Classes()
    {
        Essai<FrRepart> e;
        QCOMPARE(e.Noms(), QStringList({"Ayari", "Zouari"}));
        QCOMPARE(e.Rangee(0), ",✓,");
        e.Marquer(0, 2);
        QCOMPARE(e.Grille("Flex2")->Lignes(), (std::vector<QStringList>{{"4,75", "17,625"}, {"0", "0"}}));
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Affectations"), 1);
        QCOMPARE(e.Compter("Affectations", "`Aff1`='MP A' AND `Aff2`='GL B' AND `Aff3`='RT A' AND coalesce(`Aff20`, '')=''"), 1);
        QCOMPARE(PlansEtudes(e.contexte.base).Affectes("Droit", "RT A"), QStringList{"Ayari"});

        QVERIFY(Message([&] { e.Cliquer("Command1"); }).contains("2"));
        Message([&] { e.Cliquer("Command2"); }, QMessageBox::Yes);
        QCOMPARE(e.Rangee(0), ",✓,✓");
        e.Marquer(1, 0);
        Message([&] { e.Choisir("Cbcat", "Chimie"); }, QMessageBox::Cancel);
        QCOMPARE(e.Trouver<QComboBox>("Cbcat")->currentText(), "Droit");
        Message([&] { e.Cliquer("Chk_ttclasses"); }, QMessageBox::Yes);
        QCOMPARE(QStringList({e.Rangee(0), e.Rangee(1)}), QStringList({",✓,✓,✓", "✓,,,"}));

        e.Cliquer("Chk_ttclasses");
        e.Choisir("Cbcat", "Informatique");
        QCOMPARE(e.Grille()->Nb_Colonnes(), 0);
        e.Choisir("Cb_Detail", "Réseaux");
        QCOMPARE(e.Grille()->Colonnes().at(0).titre, "MP A");
    }

    // Who is marked anew takes the place of all who were stored.
    void Une_Grille_Videe_Puis_Remplie_Laisse_Une_Copie_data() { Serveur::Les_Deux_Bases(); }
    void Une_Grille_Videe_Puis_Remplie_Laisse_Une_Copie()
    {
        Essai<FrRepart> e;
        const bool serveur = e.contexte.base.Sur_Serveur();
        const QString question = Message([&] { e.Cliquer("Command1"); });
        QVERIFY2(question.endsWith(serveur ? "aucune copie d'un serveur." : "reste dans « Backup »."), qPrintable(question));
        e.Marquer(0, 0);
        e.Marquer(1, 1);
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Affectations", "`Nom`='Zouari' AND `Aff1`='GL B'"), 1);
        Competences competences(e.contexte.base);
        competences.Charger_Specialites(false);
        competences.Effacer_Grille();
        competences.Basculer(ayari, analyse);
        competences.Enregistrer_Specialites();
        QCOMPARE(e.Compter("Specialités", "'Chimie' IN (`Spe1`, `Spe2`)"), 0);
        if (serveur)
            return;
        QCOMPARE(Compter(Base::Fichier(e.banc.Chemin("Backup/Brox_000.mdb")), "Affectations WHERE `Aff20`='GL B'"), 1);
        QCOMPARE(Compter(Base::Fichier(e.banc.Chemin("Backup/Brox_001.mdb")), "Specialités WHERE `Spe1`='Chimie'"), 1);
    }

    // A lycée plans the subject itself, and gives it to teachers of other subjects.
    void Informatique_A_Ses_Classes_Et_Ses_Enseignants()
    {
        Essai<FrRepart> e;
        for (const char* ordre : {"UPDATE `Pl_Etude` SET `Module`='Informatique' WHERE `Module`='Réseaux'",
                 "UPDATE `Specialités` SET `Spe10`='Informatique'", "UPDATE `Enseignant` SET `Module2`='Informatique' WHERE `Nom`='Mrad'"})
            e.Ecrire(ordre);
        e.Choisir("Cbcat", "Informatique");
        QCOMPARE(e.Grille()->Nb_Colonnes(), 1);
        QCOMPARE(e.Noms(), QStringList({"Ayari", "Mrad"}));
        QVERIFY(Controle(e.fenetre.get(), "Cb_Detail")->isHidden());
        e.Coller("Keller\n", [&] { e.Cliquer("Cmd_Rempl"); });   // only who has it as his principal speciality is renamed
        QCOMPARE(e.Noms(), QStringList({"Keller", "Ayari", "Mrad"}));
        e.Coller("Keller Ida\n", [&] { e.Cliquer("Cmd_Rempl"); });   // he who stands in the first row
        QCOMPARE(e.Noms(), QStringList({"Keller Ida", "Ayari", "Mrad"}));

        e.Ecrire("INSERT INTO `Pl_Etude` (`Catégorie`, `Module`) VALUES ('GL', 'Réseaux')");
        e.Choisir("Cbcat", "Informatique");
        QCOMPARE(e.Grille()->Nb_Colonnes(), 1);
        e.Choisir("Cb_Detail", "Réseaux");
        QCOMPARE(e.Grille()->Nb_Colonnes(), 2);
    }

    void Dit_Qui_A_La_Classe_Aussi()
    {
        Essai<FrRepart> e;
        e.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`, `Aff1`) VALUES ('Mrad', 'Droit', 'GL B')");   // not his speciality
        e.Marquer(1, 1);
        QCOMPARE(Avis(), "Cette classe reste aussi à : Ayari, Mrad");
    }

    void Une_Rangee_Pleine_Refuse_La_Marque()
    {
        Essai<FrRepart> e;
        for (int n = 1; n <= 18; ++n)
            e.Ecrire(QString("UPDATE `Affectations` SET `Aff%1`='Autre %1'").arg(n + 1));
        e.Ouvrir();
        QVERIFY(Message([&] { e.Marquer(0, 0); }).contains("20"));
        QCOMPARE(e.Rangee(0), ",✓,");

        for (int n = 2; n <= 9; ++n)
            e.Ecrire(QString("UPDATE `Specialités` SET `Spe%1`='Autre %1'").arg(n));
        Competences competences(e.contexte.base);
        competences.Charger_Specialites(false);
        QVERIFY_THROWS_EXCEPTION(Erreur, competences.Basculer(ayari, analyse));
        QVERIFY(!competences.En_Attente());
    }

    void Ne_Remplace_Rien_Sans_Le_Dire_data() { Serveur::Les_Deux_Bases(); }
    void Ne_Remplace_Rien_Sans_Le_Dire()
    {
        Essai<FrRepart> e;
        e.Marquer(0, 0);
        e.Marquer(1, 0);
        e.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`, `Aff1`) VALUES ('Zouari', 'Droit', 'MP A')");
        QVERIFY(Message([&] { e.Cliquer("Command6"); }).contains("Zouari"));
        QCOMPARE(e.Compter("Affectations", "`Aff2`='GL A'"), 0);
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Affectations", "`Aff1`='MP A' AND `Aff2`='GL A'"), 2);

        Competences competences(e.contexte.base);
        competences.Charger_Specialites(false);
        competences.Basculer(zouari, droit);
        competences.Basculer(ayari, analyse);
        e.Ecrire("UPDATE `Specialités` SET `Spe5`='Sport'");
        QVERIFY_THROWS_EXCEPTION(Erreur, competences.Enregistrer_Specialites());
        QCOMPARE(e.Compter("Enseignant", "`Spécialité`='Droit'"), 2);
        e.Ecrire("UPDATE `Enseignant` SET `Spécialité`='Chimie' WHERE `Nom`='Zouari'");
        QVERIFY_THROWS_EXCEPTION(Erreur, competences.Enregistrer_Specialites());
        competences.Enregistrer_Specialites();
        QCOMPARE(e.Compter("Enseignant", "`Spécialité`=''"), 1);
        QCOMPARE(e.Compter("Specialités", "`Spe1`='Sport' AND `Spe2`='TIC' AND `Spe3`='Analyse' AND `Spe4`='Chimie'"), 1);
    }

    void N_Ecrit_Pas_Un_Nom_Disparu()
    {
        Essai<FrRepart> e;
        Competences competences(e.contexte.base);
        competences.Charger_Specialites(false);
        competences.Basculer(zouari, chimie);
        e.Marquer(1, 0);
        e.Ecrire("UPDATE `Classe` SET `Nom`='GL 1' WHERE `Nom`='GL A'");
        e.Ecrire("DELETE FROM `Matière` WHERE `Nom`='Chimie'");
        QVERIFY(Message([&] { e.Cliquer("Command6"); }).contains("GL A"));
        QVERIFY_THROWS_EXCEPTION(Erreur, competences.Enregistrer_Specialites());
        QCOMPARE(e.Compter("Affectations", "`Nom`='Zouari'") + e.Compter("Specialités", "`Nom`='Zouari'"), 0);
    }

    void Colle_Des_Specialistes_data() { Serveur::Les_Deux_Bases(); }
    void Colle_Des_Specialistes()
    {
        Essai<FrRepart> e;
        e.Marquer(0, 0);
        QApplication::clipboard()->setText("Ben Abdelhamid El Ouafi\nMrad\n");
        Message([&] { e.Cliquer("Cmd_Ajout"); }, QMessageBox::Cancel);
        QCOMPARE(e.Compter("Enseignant"), 3);
        e.Ecrire("INSERT INTO `Specialités` VALUES ('Mrad', 'S1', 'S2', 'S3', 'S4', 'S5', 'S6', 'S7', 'S8', 'S9', 'droit')");
        e.Grille()->Choisir(1, 0);
        const QString dit = e.Coller("Ben Abdelhamid El Ouafi\r\nxy\n\nmrad\nSassi", [&] { e.Cliquer("Cmd_Ajout"); });
        QVERIFY2(
            dit.contains("Ligne 1") && dit.contains("Ligne 2") && dit.contains("Ligne 5") && !dit.contains("Ligne 3"), qPrintable(dit));
        QCOMPARE(e.Noms(), QStringList({"Ayari", "Ben Abdelhamid El Ou", "Mrad", "Zouari"}));
        QCOMPARE(e.Grille()->Ligne_Courante(), 3);   // still Zouari's
        QCOMPARE(e.Compter("Enseignant", "`CIN`='5' AND `Grade`='PES' AND `Zone`=1 AND `Groupe_Ped`=1 AND `Nom_Ar`=`Nom`"), 1);
        QCOMPARE(e.Compter("Specialités", "`Nom`='Mrad' AND `Spe10`='TIC'"), 1);   // which he still teaches, in the place of the new one

        QCOMPARE(NomsColles("Di Gianfrancesco-Rossi A.\nDi Gianfrancesco-Rossi B.\nKeller\n").noms, QStringList({"", "", "Keller"}));

        const auto remplacer = [&] { e.Cliquer("Cmd_Rempl"); };
        QVERIFY(e.Coller("D'Almeida\nZouari\n", remplacer).contains("Ligne 2"));
        QCOMPARE(e.Compter("Emplois", "`Enseignant1`='Ayari'"), 1);
        e.Coller("D'Almeida\n\nMrad\n\nKeller\n", remplacer);
        QCOMPARE(e.Noms(), QStringList({"Ben Abdelhamid El Ou", "D'Almeida", "Keller", "Mrad", "Zouari"}));
        QCOMPARE(e.Rangee(1), "✓,✓,");
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Emplois", "`Enseignant1`='D''Almeida'"), 1);
        QCOMPARE(PlansEtudes(e.contexte.base).Affectes("Droit", "GL A"), QStringList{"D'Almeida"});
        QCOMPARE(e.Compter("Affectations"), 1);

        e.Ecrire("DELETE FROM `Grade` WHERE `Titre`='PES'");   // a faculty has no such teachers
        QCOMPARE(e.Coller("Fournier\n", [&] { e.Cliquer("Cmd_Ajout"); }).count("PES"), 0);
        QCOMPARE(e.Compter("Enseignant", "`Nom`='Fournier' AND `Grade` IS NULL"), 1);
    }

    void Marque_Les_Specialites_data() { Serveur::Les_Deux_Bases(); }
    void Marque_Les_Specialites()
    {
        Essai<FrmSpec> e;
        QCOMPARE(QStringList({e.Rangee(ayari), e.Rangee(mrad)}), QStringList({",✓,SP,", ",,,"}));
        e.Marquer(ayari, chimie);
        e.Marquer(mrad, chimie);
        for (const int colonne : {droit, informatique, analyse})
            e.Marquer(zouari, colonne);
        e.Cliquer("Chk_Mono");
        e.Cliquer("Command6");
        QCOMPARE(QStringList({e.Rangee(ayari), e.Rangee(mrad), e.Rangee(zouari)}), QStringList({",,SP,", ",✓,,", "✓,,,SP"}));
        QCOMPARE(e.Compter("Enseignant", "`Spécialité` IN ('Droit', 'TIC', 'Informatique')"), 3);
        QCOMPARE(e.Compter("Specialités", "`Nom`='Ayari' AND `Spe1`='TIC'"), 1);
        QCOMPARE(Disponibilites(e.contexte.base, 1).Specialistes("Chimie"), QStringList{"Mrad"});

        e.Cliquer("Chk_ttSpecialites");
        QCOMPARE(e.Rangee(zouari), ",,,SP");
        Message([&] { e.Marquer(zouari, chimie); });
        QTRY_VERIFY(e.fenetre->isActiveWindow());
        QTest::keyClick(e.fenetre->windowHandle(), Qt::Key_Delete);
        e.Marquer(zouari, chimie);
        Message([&] { e.Cliquer("Chk_ttSpecialites"); }, QMessageBox::Yes);
        QCOMPARE(e.Rangee(zouari), "✓,SP,,");

        QTRY_VERIFY(e.fenetre->isActiveWindow());
        e.Marquer(mrad, analyse);
        QTest::keyClick(e.fenetre->windowHandle(), Qt::Key_Delete);
        QCOMPARE(e.Compter("Specialités", "`Spe1`='Chimie'"), 1);   // it waits as all marks do
        Message([&] { e.Cliquer("Command1"); });
        Message([&] { e.fenetre->close(); }, QMessageBox::Yes);
        QCOMPARE(e.Compter("Enseignant", "`Spécialité`<>''"), 1);
        QCOMPARE(e.Compter("Specialités", "`Spe1`<>''"), 1);   // both "TIC"
    }

    void Compte_Les_Heures_D_Une_Semaine()
    {
        Essai<FrRepart> e;
        e.Ecrire("UPDATE `Pl_Etude` SET `Tranche`=1 WHERE `Catégorie`='GL' AND `NombreSS`=2");
        e.Ecrire("UPDATE `Pl_Etude` SET `Tranche`=2 WHERE `Catégorie`='GL' AND `NombreSS`=1");
        e.Ecrire("INSERT INTO `Pl_Etude` (`Catégorie`, `Module`, `Durée`, `NombreSS`, `Tranche`) VALUES ('GL', 'Droit', '60', 1, 0)");
        e.Ouvrir();
        QCOMPARE(e.Grille("Flex2")->Texte(0, 0), "4");   // 3 in the first semester, 0.75 in the second, and 1 all the year
    }

    // The names that the Arabic grid shows are not the keys.
    void Ne_Renomme_Que_Les_Lignes_Collees()
    {
        Essai<FrmSpec> e(Langue::Arabe);
        const auto coller = [&] { Double_Cliquer(e.Grille("Noms"), 0, 0); };
        const auto noms = [&] { return e.Compter("Enseignant", "`Nom` IN ('Ayari', 'Zouari') AND `Nom_Ar` IN ('عياري', 'زواري')"); };
        e.Coller("un mot copié", coller);
        QCOMPARE(noms(), 2);
        QVERIFY(e.Coller("عياري\nMansour\n\nKeller\n", coller).contains("Keller"));
        QCOMPARE(noms(), 2);
        QCOMPARE(e.Noms(), QStringList({"عياري", "Mansour", "زواري"}));
        e.Marquer(mrad, droit);
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Specialités", "`Nom`='Mansour' AND `Spe1`='Droit'"), 1);

        Essai<FrRepart> partage(Langue::Arabe);
        partage.Coller("زواري\nDr Zouari\n", [&] { partage.Cliquer("Cmd_Ajout"); });
        QCOMPARE(partage.Compter("Enseignant"), 3);

        Enseignant premier;   // of the file
        premier.nom = e.contexte.base.Lire("SELECT `Nom` FROM `Enseignant` ORDER BY rowid")[0].Texte(0);
        Renommer(e.contexte.base, {{1, premier, "Premier"}});
        QCOMPARE(e.Compter("Enseignant", "`Nom`='Premier'"), 1);
    }

    void Deux_Noms_Arabes_Pareils_Se_Distinguent()
    {
        Essai<FrRepart> e(Langue::Arabe);
        e.Ecrire("UPDATE `Enseignant` SET `Nom_Ar`='زواري'");
        e.Ecrire("UPDATE `Classe` SET `Nom_Ar`='قسم'");
        e.Ouvrir();
        QVERIFY(e.Noms().size() == 2 && e.Noms()[0] != e.Noms()[1]);
        const auto titre = [&](int classe) { return e.Grille()->model()->headerData(classe, Qt::Horizontal).toString(); };
        QVERIFY(titre(0) != titre(1));
    }

    void Les_Noms_Et_Les_Charges_Restent_En_Face_Des_Marques()
    {
        Essai<FrRepart> e;
        for (int n = 0; n < 80; ++n) {
            e.Ecrire(QString("INSERT INTO `Enseignant` (`Nom`, `Spécialité`) VALUES ('E%1', 'Droit')").arg(n));
            e.Ecrire(QString("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('Une longue classe %1', 'GL')").arg(n));
        }
        e.Choisir("Cbcat", "Droit");
        Tableau* marques = e.Grille();
        QTRY_VERIFY(marques->horizontalScrollBar()->isVisible());
        for (QScrollBar* barre : {marques->verticalScrollBar(), marques->horizontalScrollBar()})
            barre->setValue(barre->maximum());
        const auto haut = [](const Tableau* grille) { return Sur_Fenetre(grille->viewport(), {0, grille->rowViewportPosition(81)}).y(); };
        QTRY_COMPARE(haut(e.Grille("Noms")), haut(marques));
        QTRY_COMPARE(haut(e.Grille("Flex2")), haut(marques));
        QVERIFY(marques->viewport()->width() - marques->columnViewportPosition(82) > 90);   // room for the last title
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Marque()
    {
        Essai<FrRepart> e;
        e.Marquer(0, 2);
        Essayer_Tout_Le_Reste(e.fenetre.get(), {"Command6"}, [&] { return e.Grille()->Nb_Lignes() > 0 && e.Rangee(0) == ",✓,✓"; });
        Essai<FrmSpec> s;
        s.Marquer(zouari, analyse);
        Essayer_Tout_Le_Reste(s.fenetre.get(), {"Command6"}, [&] { return s.Grille()->Texte(zouari, analyse) == "✓"; });
    }
};

ESSAI(TestRepartition)
#include "test_repartition.moc"
