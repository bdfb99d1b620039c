#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Grilles.h"
#include "tests/school/Ecole.h"
#include "tests/school/Serveur.h"
#include "tests/timetable/proposals/PostePlan.h"
#include "tests/ToutLeReste.h"
#include "tools/studies/FenetreEtudes.h"
#include "tools/studies/Listes.h"
#include "tools/studies/Reconstruction.h"
#include "tools/studies/Service.h"

#include <QAction>
#include <QClipboard>
#include <QInputDialog>

namespace
{
using namespace Etudes;

// The grid opens on "GL": Algèbre in row 1, Droit, of a type that has no name, in row 2.
struct Essai : FenetreEssai<FenetreEtudes>
{
    explicit Essai(Langue langue = Langue::Francais)
    {
        contexte.textes.langue = langue;
        Base& base = contexte.base;
        base.Ecrire("INSERT INTO `CatClasse` (`Nom`) VALUES ('RT'), ('GL')");
        base.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('GL A', 'GL')");
        Ajouter_Lignes(base,
            std::vector<LigneEtude>{{.Tranche = 2, .Categorie = "GL", .Type = 6, .Module = "Droit", .Heures = 10.5},
                {.Tranche = 1, .Categorie = "GL", .Type = 2, .Module = "Algèbre", .Heures = 21},
                {.Tranche = 1, .Categorie = "RT", .Module = "Réseaux"}});
        Serveur::Selon_Le_Cas(base);
        Ouvrir();
    }

    Tableau* Grille() const { return Trouver<Tableau>("Flex1"); }
    QStringList Modules() const { return Colonne_De(Grille(), Col::Module, 1); }
    QComboBox* Editeur() const { return qobject_cast<QComboBox*>(Grille()->indexWidget(Grille()->currentIndex())); }
    void Saisir(int ligne, int colonne, const QString& texte) const
    {
        Double_Cliquer(Grille(), ligne, colonne);
        QVERIFY(Editeur());
        Ecrire(Editeur(), texte);
        QTest::keyClick(Editeur(), Qt::Key_Return);
    }
    void Coller(const QString& texte) const
    {
        QApplication::clipboard()->setText(texte);
        Trouver<QAction>("Coller")->trigger();
    }
    QString Remplir_Colonne(int colonne, const QString& valeur) const
    {
        const Reponses reponses(QMessageBox::Yes);
        QTimer guet;
        QObject::connect(&guet, &QTimer::timeout, [&] {
            if (auto* question = qobject_cast<QInputDialog*>(QApplication::activeModalWidget())) {
                question->setTextValue(valeur);
                question->accept();
            }
        });
        guet.start(20);
        Double_Cliquer(Grille(), 0, colonne);
        return reponses.dites.value(1);
    }
};

QStringList Resumes(const Reconstruction& plan, const QList<int>& colonnes)
{
    QStringList resumes;
    for (const Cellules& cellules : plan.lignes) {
        QStringList textes;
        for (const int colonne : colonnes)
            textes << cellules[colonne];
        resumes << textes.join(' ');
    }
    return resumes;
}
}

class TestEtudes : public QObject
{
    Q_OBJECT

private slots:
    void Enregistre_Ce_Qui_A_Change_data() { Serveur::Les_Deux_Bases(); }
    void Enregistre_Ce_Qui_A_Change()
    {
        Essai e;
        QCOMPARE(e.Modules(), QStringList({"Algèbre", "Droit"}));
        Double_Cliquer(e.Grille(), 1, Col::Type);   // only looked at
        e.Saisir(2, Col::Heures, "١٫٥");            // one and a half
        e.Grille()->Choisir(2, Col::Module);
        QTest::keyClick(e.Grille(), Qt::Key_H);   // a letter is told so, as a double click
        QVERIFY2(Avis().startsWith("La catégorie et le module d'une ligne ne changent pas"), qPrintable(Avis()));
        Double_Cliquer(e.Grille(), 2, Col::Module);
        QVERIFY(!e.Editeur());
        e.Cliquer("Command2");
        QVERIFY(Message([&] { e.Cliquer("Command2"); }).startsWith("Remplissez les Zones"));
        e.Saisir(3, Col::Module, "L'Éthique");
        Double_Cliquer(e.Grille(), 3, Col::Groupes);
        Ecrire(e.Editeur(), "oui");   // still being typed
        e.Cliquer("Command6");
        e.Cliquer("Command6");

        QCOMPARE(e.Compter("Pl_Etude"), 4);
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Algèbre' AND `Type`=2 AND `TSemaine`<>0"), 1);
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Droit' AND `Type`=6 AND `Heures`=1.5"), 1);
        QCOMPARE(
            e.Compter("Pl_Etude", "`Catégorie`='GL' AND `Tranche`=0 AND `Type`=1 AND `Groupes`<>0 AND `Heures`=14 AND `Durée`='90'"), 1);
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Réseaux' AND `Heures` IS NULL"), 1);

        {
            const Reponses reponses;
            e.Cliquer("Command2");   // some press it after each line, too
            e.Cliquer("Command6");
            QCOMPARE(e.Grille()->Ligne_Courante(), 4);
            e.Choisir("CbP", "Semestre 2");
            QCOMPARE(reponses.dites, QStringList());
        }
        QCOMPARE(e.Modules(), QStringList{"Droit"});
        QVERIFY(e.Trouver<QLabel>("LbDeb")->text().endsWith("01/02/2027"));
        QCOMPARE(Message([&] { e.Cliquer("Command8"); }, QMessageBox::Yes), "Supprimer cette ligne du plan ?\n\nDroit 6 (GL)");
        e.Cliquer("Check1");
        QVERIFY(Message([&] { e.Cliquer("Command8"); }, QMessageBox::No).contains("3"));
        QCOMPARE(e.Modules(), QStringList({"Algèbre", "L'Éthique", "Réseaux"}));
        QVERIFY(!e.Trouver("Command6")->isEnabled());
    }

    void Garde_Les_Lignes_Refusees()
    {
        Essai e;
        const QString dit = Message([&] { e.Coller("TD;Chimie;2\nXX\tOptique\r\nC;Sport;deux\nTP;Dessin"); });
        QVERIFY2(dit.contains("Ligne 2") && dit.contains("XX") && dit.contains("Ligne 3") && !dit.contains("Ligne 4"), qPrintable(dit));
        QVERIFY(Message([&] { e.Cliquer("Command6"); }).contains("Optique"));
        QCOMPARE(e.Modules(), QStringList({"Algèbre", "Chimie", "Dessin", "Droit", "Optique", "Sport"}));
        QCOMPARE(e.Compter("Pl_Etude"), 5);

        e.Saisir(5, Col::Type, "CI");
        for (const auto& [ligne, touche] : {std::pair(2, Qt::NoModifier), std::pair(1, Qt::ShiftModifier)})
            QTest::mouseClick(e.fenetre->windowHandle(), Qt::LeftButton, touche, Sur_Cellule(e.Grille(), ligne, Col::Module));
        QVERIFY(Message([&] { e.Cliquer("Command3"); }, QMessageBox::Yes).contains("2"));
        QCOMPARE(e.Modules(), QStringList({"Dessin", "Droit", "Optique", "Sport"}));
        QCOMPARE(e.Compter("Pl_Etude"), 3);
        QCOMPARE(Compter(Base::Fichier(e.banc.Chemin("Backup/Brox_acte_000.mdb")), "Pl_Etude"), 5);

        Message([&] { e.Choisir("CbCat", "RT"); }, QMessageBox::Cancel);
        QCOMPARE(e.Trouver<QComboBox>("CbCat")->currentText(), "GL");
        Message([&] { e.fenetre->close(); }, QMessageBox::Yes);   // "Sport" is still wrong
        QVERIFY(e.fenetre->isVisible());
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Optique' AND `Type`=5"), 1);
        Message([&] { e.fenetre->close(); }, QMessageBox::No);
        QVERIFY(!e.fenetre->isVisible());
    }

    void Un_Double_Clic_Ne_Supprime_Qu_Une_Ligne()
    {
        const Essai e;
        e.Coller("C;Chimie\nC;Sport");   // nobody asks about what is not stored yet
        QTest::mouseClick(e.fenetre->windowHandle(), Qt::LeftButton, {}, Sur_Cellule(e.Grille(), 3, Col::Module));
        QTest::mouseDClick(e.fenetre->windowHandle(), Qt::LeftButton, {}, Sur_Fenetre(e.Trouver("Command3"), {8, 8}));
        QCOMPARE(e.Modules(), QStringList({"Algèbre", "Droit", "Sport"}));
    }

    // A slip of the pen would go into the timetable with the proposals.
    void Nomme_Ce_Qui_N_A_Pas_De_Fiche()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Chimie')");
        e.Coller("Travaux pratiques;chimie;2\nTD;Chimei;2");
        e.Cliquer("Command6");
        QVERIFY2(Avis().endsWith(": Chimei"), qPrintable(Avis()));
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Chimei'"), 1);
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Chimie' COLLATE BINARY AND `Type`=3"), 1);
    }

    void Complete_Ou_Refuse_Un_Nom_Tape_En_Partie()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Histoire'), ('Physique'), ('Physique 2'), ('Droit')");
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Khélifi'), ('Sassi')");
        const auto taper = [&](int ligne, int colonne, const QString& texte, int touche) {
            e.Grille()->setFocus();
            e.Grille()->Choisir(ligne, colonne);
            QTest::keyClick(e.Grille(), Qt::Key_F2);
            Ecrire(e.Editeur(), texte);
            if (touche)
                QTest::keyClick(e.Editeur(), Qt::Key(touche));
        };
        e.Cliquer("Command2");
        taper(3, Col::Module, "hist", Qt::Key_Tab);
        taper(3, Col::Enseignant0, "khel", Qt::Key_Return);
        taper(3, Col::TSemaine, "n", Qt::Key_Return);
        taper(3, Col::PrefJ, "jeu", Qt::Key_Return);
        taper(3, Col::Enseignant0 + 1, "Sassy", Qt::Key_Return);
        QVERIFY2(Avis().contains("« Sassy » : aucune fiche"), qPrintable(Avis()));
        taper(3, Col::Enseignant0 + 1, "sas", 0);   // "Enregistrer" takes what is still being typed
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Histoire' AND `Enseignant`='Khélifi' AND `Enseignant1`='Sassi'"), 1);
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Histoire' AND `PrefJ`='Jeudi' AND `TSemaine`=0"), 1);

        e.Cliquer("Command2");
        taper(4, Col::Module, "Phys", 0);
        const QString dit = Message([&] { e.Cliquer("Command6"); });
        QVERIFY2(dit.contains("« Phys » : plusieurs noms commencent ainsi : Physique, Physique 2"), qPrintable(dit));
        QCOMPARE(e.Compter("Pl_Etude"), 4);
        e.contexte.base.Ecrire("DELETE FROM `Matière` WHERE `Nom`='Physique 2'");   // what was missing may come later
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Physique'"), 1);

        // A stored name whose record has gone can be had back.
        e.contexte.base.Ecrire("UPDATE `Pl_Etude` SET `Enseignant`='Parti' WHERE `Module`='Droit'");
        e.Choisir("CbP", "Semestre 2");
        taper(1, Col::Enseignant0, "Part", Qt::Key_Return);
        taper(1, Col::Enseignant0, "Parti", Qt::Key_Return);
        taper(1, Col::Heures, "9", Qt::Key_Return);
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Pl_Etude", "`Enseignant`='Parti' AND `Heures`=9"), 1);
    }

    void Un_Semestre_Sans_Ligne_A_Lui_N_Est_Pas_Vide()
    {
        Essai e;
        e.contexte.base.Ecrire("DELETE FROM `Pl_Etude` WHERE `Tranche`=2");
        for (const auto& [annuelles, dit] : {std::pair{0, "Ce plan est vide"}, {1, "« Toute l'Année » (1) valent déjà ici"}}) {
            e.contexte.base.Ecrire("UPDATE `Pl_Etude` SET `Tranche`=? WHERE `Module`='Algèbre'", {annuelles ? 0 : 1});
            e.Choisir("CbP", "Semestre 2");
            QVERIFY2(e.Grille()->accessibleDescription().contains(dit), qPrintable(e.Grille()->accessibleDescription()));
        }
        e.Choisir("CbP", "Semestre 1");   // its own lines don't hide them
        e.Cliquer("Command2");
        QCOMPARE(e.Trouver<QLabel>("LbAnnee")->text(), "en plus des lignes de « Toute l'Année » (1)");
    }

    void Seule_Une_Duree_Tapee_Compte_Les_Heures()
    {
        Essai e;
        e.contexte.base.Ecrire("UPDATE `Pl_Etude` SET `Durée`='2' WHERE `Module`='Algèbre'");
        e.Ouvrir();
        Double_Cliquer(e.Grille(), 1, Col::Duree);
        QTest::keyClick(e.Editeur(), Qt::Key_Return);   // only looked at
        e.Saisir(1, Col::Heures, "30");
        e.Saisir(2, Col::Duree, "2");
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Pl_Etude", "(`Module`='Algèbre' AND `Heures`=30 AND `Durée`='2') OR (`Module`='Droit' AND `Durée`='120')"), 2);
    }

    void La_Case_Courante_Reste_Sur_Sa_Ligne()
    {
        Essai e;
        e.Choisir("CbP", "Semestre 1");
        e.Cliquer("Command2");
        e.Saisir(2, Col::Module, "Acoustique");
        e.Saisir(2, Col::Duree, "1h40");
        e.Saisir(2, Col::Debut, "9h00");
        e.Cliquer("Command6");
        QCOMPARE(e.Modules(), QStringList({"Acoustique", "Algèbre"}));
        QCOMPARE(e.Compter("Pl_Etude", "`Tranche`=1 AND `Durée`='100' AND `Début`='09:00'"), 1);
        Message([&] { e.Cliquer("Command3"); }, QMessageBox::Yes);
        QCOMPARE(e.Modules(), QStringList{"Algèbre"});
        e.Coller("C;Chimie;1\n");
        e.Cliquer("Command6");
        QCOMPARE(e.Modules(), QStringList({"Algèbre", "Chimie"}));   // in the period that is shown

        e.Grille()->Choisir(2, Col::Module);
        const auto ailleurs = [&](const QStringList& ordres) {
            e.fenetre->showMinimized();
            QTRY_VERIFY(!QGuiApplication::focusWindow());
            for (const QString& ordre : ordres)
                Base("DSN=MonBrox").Ecrire(ordre);
            e.fenetre->showNormal();
            e.fenetre->activateWindow();
        };
        ailleurs({"INSERT INTO `Pl_Etude` (`Catégorie`, `Tranche`, `Module`) VALUES ('GL', 1, 'Biologie')",   // imported
            "INSERT INTO `CatClasse` (`Nom`) VALUES ('Neuve')"});
        QTRY_COMPARE(e.Modules(), QStringList({"Algèbre", "Biologie", "Chimie"}));
        QCOMPARE(e.Grille()->Ligne_Courante(), 3);
        QVERIFY(e.Trouver<QComboBox>("CbCat")->findText("Neuve") > 0);
        QCOMPARE(e.Trouver<QComboBox>("CbCat")->currentText(), "GL");

        // No new line goes under a name that its category no longer has, not even beside one that waits.
        e.Cliquer("Command2");
        e.Saisir(4, Col::Module, "Droit");
        ailleurs(
            {"UPDATE `CatClasse` SET `Nom`='GL 1' WHERE `Nom`='GL'", "UPDATE `Pl_Etude` SET `Catégorie`='GL 1' WHERE `Catégorie`='GL'"});
        QTRY_COMPARE(e.Trouver<QComboBox>("CbCat")->currentText(), "");
        e.Cliquer("Command2");
        QCOMPARE(e.Modules().size(), 4);
        e.Cliquer("Command6");
        QVERIFY2(Avis().contains("Aucune fiche ne porte ces noms : GL"), qPrintable(Avis()));
        e.Choisir("CbCat", "GL 1");
        QCOMPARE(e.Modules(), QStringList({"Algèbre", "Biologie", "Chimie"}));
    }

    // What is shown in Arabic is stored and copied in French.
    void Copie_Un_Plan_Dans_Une_Autre_Categorie()
    {
        Essai e(Langue::Arabe);
        e.contexte.base.Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Nom_Ar`) VALUES ('Haddad', 'حداد'), ('Ayari', 'العياري'), ('Ayari Sami', 'العياري'), "
            "('Larbi', 'العربي'), ('العربي', 'العربي محمد')");
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Nom_Ar`) VALUES ('Optique', 'البصريات')");
        e.Choisir("CbCat", "RT");
        e.Choisir("CbCat", "GL");   // reads the names
        e.Saisir(1, Col::Enseignant0, "حداد");
        e.Saisir(1, Col::Enseignant0 + 1, "Ayari Sami");
        QCOMPARE(e.Grille()->Texte(1, Col::Enseignant0), "حداد");
        QCOMPARE(e.Grille()->Texte(1, Col::Enseignant0 + 1), "Ayari Sami");   // two have that Arabic name
        e.Saisir(1, Col::Enseignant0 + 2, "Larbi");
        QCOMPARE(e.Grille()->Texte(1, Col::Enseignant0 + 2), "Larbi");   // his is what another one is stored by
        e.Saisir(1, Col::PrefJ, Traduire_Jour("Mardi", Langue::Arabe));
        e.Saisir(1, Col::Salle, "A;B");
        QCOMPARE(e.Grille()->Texte(1, Col::Type) + ' ' + e.Grille()->Texte(1, Col::TSemaine), "مسيرة نعم");
        e.Saisir(2, Col::Type, "تطبيقية");
        e.Cliquer("Command6");
        e.Trouver<QAction>("Copier")->trigger();
        const QString copie = QApplication::clipboard()->text();
        QVERIFY2(
            copie.startsWith("TD\tAlgèbre\t1\tOui\tNon\tNon\t21\t\t90\tMardi\t\tA;B\tHaddad\tAyari Sami\t") && copie.endsWith("\t\r\n"),
            qPrintable(copie));
        e.Choisir("CbCat", "RT");
        e.Coller(copie);
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Pl_Etude", "`Catégorie`='RT' AND `Tranche`=0 AND `PrefJ`='Mardi' AND `Salle`='A;B' AND `TSemaine`<>0"), 1);
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Réseaux' AND `Heures`=14"), 1);   // the default that the grid showed
        e.Coller("درس\tالبصريات\n");
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Optique'"), 1);
    }

    void Remplit_Une_Colonne()
    {
        Essai e;
        e.Coller("C;Chimie\n");
        for (const auto& [colonne, faux] : {std::pair(Col::NombreSS, "-1"), {Col::PrefJ, "M"}, {Col::Tranche, "5"}})   // Mardi or Mercredi
            QVERIFY(e.Remplir_Colonne(colonne, faux).startsWith("Rien n'est changé"));
        QCOMPARE(e.Remplir_Colonne(Col::Communs, "Oui"), QString());
        QVERIFY(QFile::exists(e.banc.Chemin("Backup/Brox_acte_000.mdb")));
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Pl_Etude"), 4);
        QCOMPARE(e.Compter("Pl_Etude", "`Communs`<>0 AND `Catégorie`='GL' AND `NombreSS`>=0"), 3);
        QCOMPARE(e.Compter("Pl_Etude", "`Communs`<>0"), 3);
    }

    void Ne_Remplace_Rien_Sans_Le_Dire_data() { Serveur::Les_Deux_Bases(); }
    void Ne_Remplace_Rien_Sans_Le_Dire()
    {
        Essai e;
        e.Saisir(1, Col::NombreSS, "3");
        e.Coller("C;Chimie\n");
        e.contexte.base.Ecrire("UPDATE `Pl_Etude` SET `NombreSS`=2, `Enseignant`='Renommé'");
        QVERIFY(Message([&] { e.Cliquer("Command6"); }).contains("Algèbre TD"));
        QCOMPARE(e.Compter("Pl_Etude"), 3);
        e.Cliquer("Command6");
        QCOMPARE(Colonne_De(e.Grille(), Col::NombreSS, 1), QStringList({"3", "0", "2"}));
        QCOMPARE(e.Compter("Pl_Etude", "`Module`='Algèbre' AND `Enseignant`='Renommé'"), 1);
    }

    void Reconstruit_Depuis_Le_Dido_Primaire()
    {
        Essai e;
        e.contexte.base.Ecrire(
            "INSERT INTO `Pl_Et_Prim` (`Catégorie`, `Tranche`, `Module`, `Cours`, `TD`, `TP`, `CI`, `Enseignant1`) VALUES "
            "('GL', 1, 'Analyse', 21, 10.5, NULL, 0, 'Sassi'), ('GL', 2, 'Optique', 21.5, 0.75, 56, 34, NULL), "
            "('RT', 1, 'Autre', 21, 0, 0, 0, NULL)");
        const Reconstruction plan = Depuis_Dido_Primaire(e.contexte.base, {.categorie = "GL"});
        QCOMPARE(Resumes(plan, {Col::Tranche, Col::Type, Col::NombreSS, Col::TSemaine, Col::Duree}),
            QStringList({"1 C 1 Oui 90", "1 TD 1 Non 90", "2 TD 1 Non 90", "2 TP 2 Oui 120", "2 CI 2 Oui 60"}));
        QCOMPARE(plan.ecartes, QStringList{"Optique C 21,5"});

        e.Choisir("CbP", "Semestre 1");
        const QString question = Message([&] { e.Cliquer("Command7"); }, QMessageBox::No);
        QVERIFY2(question.endsWith("reste dans « Backup »."), qPrintable(question));
        QFile::rename(e.banc.Chemin("Backup"), e.banc.Chemin("Ancien"));
        Fichiers::Ecrire(e.banc.Chemin("Backup"), "no folder");
        QVERIFY(Message([&] { e.Cliquer("Command6"); }).contains("rien n'est changé"));
        QCOMPARE(e.Compter("Pl_Etude"), 3);
        QFile::remove(e.banc.Chemin("Backup"));
        e.Cliquer("Command6");
        QCOMPARE(Compter(Base::Fichier(e.banc.Chemin("Backup/Brox_000.mdb")), "Pl_Etude"), 3);
        QCOMPARE(e.Modules(), QStringList({"Algèbre", "Analyse", "Analyse"}));
        QCOMPARE(e.Compter("Pl_Etude", "`Enseignant1`='Sassi' AND `Heures`=14"), 2);

        Dido dido(e.contexte);   // one that is given up
        dido.Charger_Dido({.categorie = "GL"});
        dido.Remplacer(plan.lignes, false);
        dido.Charger_Dido(dido.Montre());
        dido.Saisir(0, Col::NombreSS, "3");
        QCOMPARE(dido.Enregistrer().enregistrees, 1);
        QVERIFY(!QFile::exists(e.banc.Chemin("Backup/Brox_001.mdb")));
    }

    void Reconstruit_Depuis_Un_Emploi_data() { Serveur::Les_Deux_Bases(); }
    void Reconstruit_Depuis_Un_Emploi()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`) VALUES (3, 'Ramadan')");   // the same lessons, but shorter
        e.contexte.base.Ecrire(
            "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `XMatière`, `MatièreB`, `TypeS1`, `NewNature`, `Durée`) VALUES "
            "('GL A', 'Lundi1', 3, 'Analyse', '', '', 1, '00', 60), "
            "('GL A', 'Lundi1', 1, 'Analyse', '', '', 1, '00', 90), ('GL A', 'Lundi2', 1, 'Analyse', '', '', 1, '00', 90), "
            "('GL A', 'Lundi1', 2, 'Analyse', '', '', 1, '00', 90), ('GL A', 'Mardi1', 1, 'Chimie', 'Chimie', '', 3, '01/02', 180), "
            "('GL A', 'Jeudi1', 1, 'Droit', '', 'Sport', 2, '11/12/21/22', 90), ('GL A', 'Jeudi2', NULL, 'Dessin', '', '', 3, '01/02/03', 60), ('RT A', 'Lundi1', 1, 'Autre', '', '', 1, '00', 90)");
        const Reconstruction plan
            = Depuis_Emploi(e.contexte.base, "GL A", {.categorie = "GL", .periode = 2}, TypesSeance::Lire(e.contexte.base));
        QCOMPARE(Resumes(plan, {Col::Tranche, Col::Module, Col::Type, Col::TSemaine, Col::Groupes, Col::Heures, Col::Duree}),
            QStringList({"2 Analyse C Oui Non 15 90", "2 Chimie TP Oui Oui 15 180", "2 Droit TD Non Non 15 90", "2 Dessin TP Oui Oui 15 60",
                "2 Chimie TP Oui Oui 15 180", "2 Sport TD Non Non 15 90"}));
        QCOMPARE(e.fenetre->windowTitle(), "Plan d'Etudes");
        // Added to the two lines that there are, they would give every class more hours than it has.
        const auto reconstruire = [&](QMessageBox::StandardButton reponse) {
            Message([&] { e.Cliquer("Command4"); }, reponse);
            const QString montrees = e.Trouver<QLabel>("LabelTotal")->text();
            e.Cliquer("Command6");
            return montrees + ' ' + QString::number(e.Compter("Pl_Etude"));
        };
        QCOMPARE(reconstruire(QMessageBox::No), "6 9");   // with one of another category
        QCOMPARE(e.fenetre->windowTitle(), "GL A");
        QCOMPARE(reconstruire(QMessageBox::Yes), "6 7");
        QCOMPARE(reconstruire(QMessageBox::Cancel), "6 7");

        // They replace the lines also when they could not be stored at once.
        e.contexte.base.Ecrire("UPDATE `Emplois` SET `TypeS1`=NULL");
        Message([&] { e.Cliquer("Command4"); }, QMessageBox::Yes);
        Message([&] { e.Cliquer("Command6"); });
        for (int ligne = 1; ligne <= 6; ++ligne)
            e.Saisir(ligne, Col::Type, "TD");
        e.Cliquer("Command6");
        QCOMPARE(e.Compter("Pl_Etude"), 7);
    }

    void Offre_A_Chaque_Colonne_Sa_Liste_data() { Serveur::Les_Deux_Bases(); }
    void Offre_A_Chaque_Colonne_Sa_Liste()
    {
        Essai e;
        Base& base = e.contexte.base;
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Spécialité`) VALUES ('Zouari', NULL), ('Élie', 'Droit'), ('Mrad', 'Sport')");
        base.Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe10`) VALUES ('Zouari', 'Droit')");
        const auto liste = [&](int colonne, const std::optional<QString>& matiere = {}) {
            return Remplir_Liste_Edition(base, colonne, TypesSeance::Lire(base), matiere).join(',');
        };
        QCOMPARE(liste(Col::Tranche), "0,1,2");
        QCOMPARE(liste(Col::Type), "C,TD,TP,MP,CI,PFE");
        QVERIFY2(liste(Col::Debut).startsWith(",08:") && liste(Col::Debut).contains(",,08:00,08:30,"), qPrintable(liste(Col::Debut)));
        QCOMPARE(liste(Col::Enseignant0), ",Élie,Mrad,Zouari");
        QCOMPARE(liste(Col::Enseignant0 + 9, "Droit"), ",Zouari,Élie");
    }

    void Les_Propositions_Suivent_Ce_Qui_Est_Ecrit()
    {
        FenetreEssai<FenetreEtudes> e;
        Base& base = e.contexte.base;
        Ecole{}.A_Planifier().Remplir(base);
        const Ligne classe = base.Lire("SELECT `Nom`, `Categorie` FROM `Classe`")[0];
        const QString enseignant = base.Lire("SELECT `Nom` FROM `Enseignant`")[0].Texte(0);
        PostePlan poste(e.contexte);
        poste.Montrer(Vue::Classe, classe.Texte("Nom"));

        e.Ouvrir();
        e.Choisir("CbCat", classe.Texte("Categorie"));
        Message([&] { e.Cliquer("Command8"); }, QMessageBox::Yes);
        QApplication::clipboard()->setText("TD;Latin;2;Oui;Non;Non;21;;60\n");
        e.Trouver<QAction>("Coller")->trigger();
        e.Cliquer("Command6");
        Service service(base, enseignant);
        service.Charger_Affectations("Latin");
        service.classes[0] = classe.Texte("Nom");
        service.Enregistrer();

        QCOMPARE(poste.propositions.Generer(poste.emploi, classe.Texte("Nom"), {}).nouvelles, 2);
        QCOMPARE(
            base.Lire("SELECT 1 FROM `Emplois` WHERE `Matière`='Latin' AND `TypeS1`=2 AND `Durée`=60 AND `Enseignant1`=?", {enseignant})
                .Nombre(),
            2);
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Ligne()
    {
        Essai e;
        Double_Cliquer(e.Grille(), 1, Col::Heures);
        Ecrire(QApplication::focusWidget(), "77");
        Essayer_Tout_Le_Reste(e.fenetre.get(), {"Command6"}, [&] {
            return Colonne_De(e.Grille(), Col::Heures).contains("77") || e.Compter("Pl_Etude", "`Heures`=77") > 0
                || e.Grille()->En_Saisie();
        });
    }
};

ESSAI(TestEtudes)
#include "test_etudes.moc"
