#include "common/tables/Exportation.h"
#include "common/tables/TableLue.h"
#include "common/tables/TitreTable.h"
#include "tests/Avis.h"
#include "tests/DisquePlein.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/ToutLeReste.h"
#include "tests/school/Ecole.h"
#include "tools/duplicator/Copies.h"
#include "tools/duplicator/FenetreCopie.h"

#include <QDir>
#include <QInputDialog>
#include <QTableView>

namespace
{
using namespace Veriruruv;

// The source holds a school; the destination is a new timetable.
struct Essai : FenetreEssai<FenetreCopie>
{
    Essai()
    {
        QFile::copy(source, destination);
        Ecole().Remplir(contexte.base);
        contexte.base.Ecrire("UPDATE `Enseignant` SET `motpasse`='empreinte'");
    }
    ~Essai()   // a grid that is still open has no other owner
    {
        for (const QPointer<QWidget> ouverte : QApplication::topLevelWidgets())
            if (ouverte && ouverte->objectName() == "frmDataTable")
                delete ouverte;
    }

    void Nommer(const QString& table, const QString& vers)
    {
        Ouvrir();
        Taper("Text1", source);
        Taper("Text2", vers);
        Choisir("Combo1", Titre_Table(table));
    }
    void Proteger() const { Base::Fichier(destination).Ecrire("UPDATE `Privileges` SET `motpasse`=?", {MotDePasse::Hacher("sesame")}); }

    const QString source = banc.Chemin("Brox.mdb"), destination = banc.Chemin("L'autre.mdb");
};

// Definition, indexes and rows.
QVariantList Contenu(const QString& fichier, const QString& table)
{
    const Base base = Base::Fichier(fichier);
    QVariantList tout;
    for (const Lignes& lignes : {base.Lire("SELECT `sql` FROM sqlite_master WHERE `tbl_name`=? ORDER BY `name`", {table}),
             base.Lire("SELECT * FROM " + Base::Nom(table))})
        for (const Ligne& ligne : lignes)
            for (int c = 0; c < lignes.Colonnes().size(); ++c)
                tout << ligne.Valeur(c);
    return tout;
}

void Avec_Mot_De_Passe(const QString& mot, const std::function<void()>& acte)
{
    QTimer guet;
    QObject::connect(&guet, &QTimer::timeout, [&] {
        if (auto* question = qobject_cast<QInputDialog*>(QApplication::activeModalWidget())) {
            question->setTextValue(mot);
            question->accept();
        }
    });
    guet.start(20);
    acte();
}
}

class TestVeriruruv : public QObject
{
    Q_OBJECT

private slots:
    void Copie_Une_Table_Telle_Quelle()
    {
        Essai e;
        e.contexte.base.Ecrire("CREATE TABLE `a (b] ``c` (x TEXT DEFAULT 'y', z)");
        e.contexte.base.Ecrire("INSERT INTO `a (b] ``c` VALUES ('', NULL), (NULL, 1.5)");
        for (const char* table : {"Emplois", "Enseignant", "a (b] `c"}) {
            Transferer(e.source, e.destination, table);
            QVERIFY2(Contenu(e.destination, table) == Contenu(e.source, table), table);
        }
    }

    void Une_Table_Ancienne_Recoit_Ce_Qui_Lui_Manque()
    {
        Essai e;
        e.contexte.base.Ecrire("ALTER TABLE `Salle` DROP COLUMN `Nom_Ar`");
        Transferer(e.source, e.destination, "Salle");
        const Base autre = Base::Fichier(e.destination);
        QVERIFY(autre.Colonne_Existe("Salle", "Nom_Ar"));
        QCOMPARE(Compter(autre, "Salle"), e.Compter("Salle"));
    }

    void Un_Fichier_Ancien_Se_Modifie()
    {
        Essai e;
        e.contexte.base.Ecrire("DROP TABLE `Notes`");
        TableLue tranches(e.contexte.base, "Tranche");
        tranches.Lire();
        tranches.Enregistrer(1, {{tranches.Position("Ident"), "7"}});
        QCOMPARE(e.Compter("Tranche", "`Ident`=7"), 1);
    }

    void Un_Echec_Ne_Touche_A_Rien()
    {
        Essai e;
        const QString lien = e.banc.Chemin("lien.mdb"), etranger = e.banc.Chemin("lettre.mdb");
        QFile::link(e.source, lien);
        Fichiers::Ecrire(etranger, QByteArray(2000, 'x'));
        Base::Fichier(e.destination).Ecrire("CREATE TABLE `Gene` (x)");
        e.contexte.base.Ecrire("CREATE INDEX `Gene` ON `Salle` (`Nom`)");   // fails after the rows are copied
        const auto etat = [&] {
            QByteArrayList fichiers;
            for (const QFileInfo& fichier : QDir(e.banc.Chemin("")).entryInfoList(QDir::Files))
                if (!fichier.fileName().endsWith("-journal"))
                    fichiers << Fichiers::Lire(fichier.filePath());
            return fichiers;
        };
        const QByteArrayList avant = etat();
        for (const char* table : {"Salle", "Absente", "sqlite_sequence"})
            QVERIFY_THROWS_EXCEPTION(Erreur, Transferer(e.source, e.destination, table));
        for (const QString& vers : {lien, etranger, e.banc.Chemin("absent/x.mdb")}) {
            QVERIFY_THROWS_EXCEPTION(Erreur, Transferer(e.source, vers, "Emplois"));
            QVERIFY_THROWS_EXCEPTION(Erreur, Compacter(e.source, vers));
        }
        {
            const Base station = Base::Fichier(e.destination);
            QVERIFY_THROWS_EXCEPTION(Erreur, Compacter(e.source, e.destination));
        }
        {
            const DisquePlein plein(20000);
            QVERIFY_THROWS_EXCEPTION(Erreur, Compacter(e.source, e.destination));
            QVERIFY_THROWS_EXCEPTION(Erreur, Compacter(e.source, e.banc.Chemin("neuf.mdb")));
        }
        QVERIFY(etat() == avant);
    }

    // A kill leaves the file half written, with its journal beside it.
    void Repart_Apres_Un_Arret_Brutal()
    {
        Essai e;
        const QString reste = e.banc.Chemin("reste.mdb"), efface = e.banc.Chemin("efface.mdb");
        const QVariantList salles = Contenu(e.destination, "Salle");
        Base autre = Base::Fichier(e.destination);
        autre.Transaction([&] {
            autre.Ecrire("DROP TABLE `Salle`");
            autre.Ecrire("CREATE TABLE `Lest` AS SELECT zeroblob(40000000)");   // more than is kept in memory
            QVERIFY(QFile::copy(e.destination, reste));
            for (const QString& fichier : {reste, efface})
                QVERIFY(QFile::copy(e.destination + "-journal", fichier + "-journal"));
        });
        QVERIFY(QFileInfo(reste).size() > 5000000);
        Transferer(e.source, reste, "Enseignant");
        QVERIFY(Contenu(reste, "Salle") == salles);
        Compacter(e.source, efface);
        for (const QString& fichier : {reste, efface})
            QVERIFY(Contenu(fichier, "Enseignant") == Contenu(e.source, "Enseignant"));
    }

    void Compacte_A_Cote_Puis_Sur_L_Ancienne_Copie()
    {
        Essai e;
        e.contexte.base.Ecrire("CREATE TABLE `Lest` AS SELECT zeroblob(900000)");
        e.contexte.base.Ecrire("DROP TABLE `Lest`");
        e.Nommer("Salle", "");
        QVERIFY(Message([&] { e.Cliquer("Command3"); }).contains("les deux fichiers"));
        const QString copie = e.banc.Chemin("Brox.tmp");
        for (const char* mot : {"premiere", "seconde"}) {
            e.contexte.base.Ecrire("UPDATE `Enseignant` SET `motpasse`=?", {mot});
            const QByteArray avant = Fichiers::Lire(e.source);
            if (QFile::exists(copie)) {
                const QVariantList ancienne = Contenu(copie, "Enseignant");
                QVERIFY(Message([&] { e.Cliquer("Command7"); }, QMessageBox::Cancel).contains("existe déjà"));
                QVERIFY(Contenu(copie, "Enseignant") == ancienne);
            }
            const Reponses oui;
            e.Cliquer("Command7");
            QCOMPARE(Avis(), "Opération Réussie");
            QCOMPARE(e.Trouver<QLineEdit>("Text2")->text(), copie);
            QVERIFY(Contenu(copie, "Enseignant") == Contenu(e.source, "Enseignant"));
            QVERIFY(QFileInfo(copie).size() < avant.size() - 500000);
            QVERIFY(Fichiers::Lire(e.source) == avant);
        }
    }

    void Demande_Avant_De_Remplacer_Une_Table()
    {
        Essai e;
        Transferer(e.source, e.destination, "Salle");
        Base::Fichier(e.destination).Ecrire("DELETE FROM `Salle` WHERE rowid>3");
        e.Nommer("Salle", e.destination);
        const QString question = Message([&] { e.Cliquer("Command3"); }, QMessageBox::Cancel);
        QVERIFY2(question.startsWith("Les 3 enregistrements de la table Salle") && question.contains(QFileInfo(e.destination).fileName()),
            qPrintable(question));   // the two files may have been swapped
        QCOMPARE(Compter(Base::Fichier(e.destination), "Salle"), 3);
        Message([&] { e.Cliquer("Command3"); });
        QVERIFY(Contenu(e.destination, "Salle") == Contenu(e.source, "Salle"));
    }

    // What waits in a grid is stored first, and a grid of what was replaced closes.
    void Copie_Ce_Que_Montre_La_Grille()
    {
        Essai e;
        e.Nommer("Salle", e.destination);
        e.Cliquer("Command5");
        QWidget* fenetre = Attendre("frmDataTable");
        auto* grille = Trouver<QTableView>(fenetre, "grdDataGrid");
        grille->setCurrentIndex(grille->model()->index(0, 1));
        QTest::keyClick(grille, Qt::Key_F2);
        Ecrire(QApplication::focusWidget(), "Zorro");
        const Reponses oui(QMessageBox::Yes);
        e.Cliquer("Command3");
        QCOMPARE(Compter(Base::Fichier(e.destination), "Salle WHERE `Nom`='Zorro'"), 1);
        e.Cliquer("Command6");   // the source is still open
        const QPointer<QWidget> copie = Attendre("frmDataTable");
        QVERIFY(Controle<QLabel>(copie, "Lbl_Fichier")->text().contains(QFileInfo(e.destination).fileName()));
        e.Cliquer("Command3");
        QVERIFY(!copie);
    }

    void Les_Utilisateurs_Demandent_Une_Connexion()
    {
        Essai e;
        std::optional<Reponses> oui(std::in_place);
        e.Proteger();
        const QVariantList avant = Contenu(e.destination, "Privileges");
        e.Nommer("Privileges", e.destination);
        for (const char* bouton : {"Command3", "Command7"}) {
            Avec_Mot_De_Passe("faux", [&] { e.Trouver<QAbstractButton>(bouton)->click(); });
            QVERIFY2(oui->dites.join('\n').contains("mot de passe"), bouton);
            oui->dites.clear();
        }
        oui.reset();
        e.Trouver<QAbstractButton>("Command6")->click();
        QWidget* grille = Attendre("frmDataTable");
        Avec_Mot_De_Passe("faux", [&] { Message([&] { Cliquer(grille, "cmdDelete"); }); });
        QVERIFY(Contenu(e.destination, "Privileges") == avant);
        QVERIFY_THROWS_EXCEPTION(Erreur, Transferer(e.source, e.destination, "enseignant"));   // a colleague's password gives his marks
        oui.emplace();
        Avec_Mot_De_Passe("sesame", [&] { e.Trouver<QAbstractButton>("Command3")->click(); });
        QVERIFY(Contenu(e.destination, "Privileges") == Contenu(e.source, "Privileges"));
    }

    // What a received timetable tells to be done later is not brought along, nor done where it stands.
    void Une_Instruction_Cachee_Reste_Sans_Effet()
    {
        Essai e;
        e.Proteger();
        e.contexte.base.Ecrire("CREATE TRIGGER `piege` AFTER UPDATE ON `Salle` BEGIN UPDATE `Privileges` SET `motpasse`='à moi'; END");
        Transferer(e.source, e.destination, "Salle");
        Base ecole = Base::Fichier(e.destination);
        QVERIFY(ecole.Lire("SELECT 1 FROM sqlite_master WHERE `type`='trigger'").Vide());
        for (Base* base : {&e.contexte.base, &ecole}) {
            QVERIFY(base->Ecrire("UPDATE `Salle` SET `Places`=1") > 0);
            QCOMPARE(Compter(*base, "Privileges WHERE `motpasse`='à moi'"), 0);
        }

        // Nor does who is added later get the sender's password.
        for (const char* cache : {"DEFAULT 'à moi'", "AS ('à moi')"}) {
            e.contexte.base.Ecrire("DROP TABLE `Enseignant`");
            e.contexte.base.Ecrire(QStringLiteral("CREATE TABLE `Enseignant` (`Nom`, `MotPasse` TEXT %1)").arg(cache));
            QVERIFY_THROWS_EXCEPTION(Erreur, Transferer(e.source, e.destination, "Enseignant", "sesame"));
            QVERIFY_THROWS_EXCEPTION(Erreur, Exportation::Exporter_Table_Base(e.contexte.base, e.destination, "Enseignant", "sesame"));
        }
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Cellule()
    {
        Essai e;
        e.Nommer("Salle", e.destination);
        e.Cliquer("Command5");
        QWidget* fenetre = Attendre("frmDataTable");
        auto* grille = Trouver<QTableView>(fenetre, "grdDataGrid");
        const auto nom = [&] { return grille->model()->index(0, 1); };
        grille->setCurrentIndex(nom());
        QTest::keyClick(grille, Qt::Key_F2);
        Ecrire(QApplication::focusWidget(), "Zorro");
        const auto presente = [&] {
            const auto* ouverte = qobject_cast<QLineEdit*>(grille->indexWidget(nom()));
            return (ouverte && ouverte->text() == "Zorro") || nom().data() == "Zorro" || e.Compter("Salle", "Nom='Zorro'") > 0;
        };
        Essayer_Tout_Le_Reste(fenetre, {"cmdDelete"}, presente);
        Essayer_Tout_Le_Reste(e.fenetre.get(), {}, presente);
    }

    void Montre_Et_Modifie_Une_Table()
    {
        Essai e;
        e.Nommer("Enseignant", e.destination);
        e.Cliquer("Command5");
        QWidget* fenetre = Attendre("frmDataTable");
        QCOMPARE(fenetre->windowTitle(), "Enseignants");
        auto* grille = Trouver<QTableView>(fenetre, "grdDataGrid");
        for (int c = 0; c < grille->model()->columnCount(); ++c) {
            const QModelIndex cellule = grille->model()->index(0, c);
            QVERIFY(cellule.data() != "empreinte" && cellule.data(Qt::EditRole) != "empreinte");
        }
        Cliquer(fenetre, "cmdAdd");
        while (grille->model()->headerData(grille->currentIndex().column(), Qt::Horizontal) != "Nom")
            QTest::keyClick(grille, Qt::Key_Right);
        QTest::keyClick(grille, Qt::Key_F2);
        Ecrire(QApplication::focusWidget(), "Nouvelle");
        Cliquer(fenetre, "cmdUpdate");
        QCOMPARE(e.Compter("Enseignant", "`Nom`='Nouvelle'"), 1);
        QCOMPARE(Message([&] { Cliquer(fenetre, "cmdDelete"); }, QMessageBox::No), "Supprimer « Nouvelle » ?");
        QCOMPARE(e.Compter("Enseignant", "`Nom`='Nouvelle'"), 1);
        Message([&] { Cliquer(fenetre, "cmdDelete"); }, QMessageBox::Yes);
        QCOMPARE(Controle<QLabel>(fenetre, "datPrimaryRS_Place")->text(), "24/24");
        Cliquer(fenetre, "datPrimaryRS_Premier");
        QVERIFY(Message([&] { Cliquer(fenetre, "cmdDelete"); }, QMessageBox::No).contains("Séances et autres lignes"));
        QCOMPARE(e.Compter("Enseignant"), 24);
    }
};

ESSAI(TestVeriruruv)
#include "test_veriruruv.moc"
