#include "common/run/Cles.h"
#include "common/run/Connexion.h"
#include "common/run/Droits.h"
#include "common/school/Annuaire.h"
#include "common/school/Calendrier.h"
#include "common/school/Disponibilites.h"
#include "common/school/Horaires.h"
#include "common/sessions/Semestre.h"
#include "common/sessions/TypesSeance.h"
#include "common/tables/Exportation.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/Schema.h"
#include "common/tables/TableLue.h"
#include "platform/AttenteBase.h"
#include "tests/Banc.h"
#include "tests/DisquePlein.h"
#include "tests/Essai.h"
#include "tests/school/Ecole.h"
#include "tests/school/Serveur.h"

#include <QDir>
#include <QScopeGuard>
#include <QScopedValueRollback>

#include <sys/fsuid.h>

namespace
{
QStringList Textes_De(const Base& base, const QString& sql, const QVariantList& valeurs = {})
{
    QStringList textes;
    const Lignes lignes = base.Lire(sql, valeurs);
    for (const Ligne& ligne : lignes) {
        QStringList champs;
        for (int c = 0; c < lignes.Colonnes().size(); ++c)
            champs << (ligne.Nulle(c) ? "NULL" : ligne.Texte(c));
        textes << champs.join('|');
    }
    return textes;
}

QString Refus_De(const std::function<void()>& travail)
{
    try {
        travail();
    } catch (const Erreur& erreur) {
        return erreur.Texte();
    }
    return {};
}

// The students in a table of an earlier version, whose cards had 15 characters. Number 8 has left.
void Raccourcir_Les_Cartes(Base& base, const QString& groupe = "SMALLINT", bool unique = true)
{
    Schema::Table etudiants = Schema::Trouver("Etudiant");
    const auto colonne = [&](const char* nom) { return std::ranges::find(etudiants.colonnes, nom, &Schema::Colonne_Modele::nom); };
    colonne("CIN_Passeport")->type = "TEXT(15)";
    colonne("CIN_Passeport")->unique = unique;
    colonne("Groupe")->type = groupe;
    base.Ecrire("DROP TABLE `Etudiant`");
    Schema::Creer_Table(base, etudiants);
    base.Ecrire("INSERT INTO `Etudiant` (`Ident`, `Nom`, `CIN_Passeport`) VALUES (7, 'Ali', '1'), (8, 'Mrad', '2')");
    base.Ecrire("DELETE FROM `Etudiant` WHERE `Ident`=8");
}

// Two stations on the database of the current row.
struct Stations : Banc
{
    Stations() { autre = Serveur::Selon_Le_Cas(base) ? Base::Serveur(AccesServeur::Lire("SaBrox")) : Base("DSN=MonBrox"); }

    Base base{"DSN=MonBrox"}, autre;
};
}

// A file and a server behave alike.
class TestDeuxBases : public QObject
{
    Q_OBJECT

private slots:
    void Une_Ecole_Se_Lit_De_Meme()
    {
        Banc banc;
        Contexte fichier, serveur;
        banc.Ouvrir(fichier);
        Ecole().Remplir(fichier.base);
        fichier.base.Ecrire("UPDATE `Conges` SET `Nom`='Aïd' WHERE `Jour`='15/09'");
        fichier.reglages.Ecrire(Cles::Nbr_Semaines, 15);
        QVERIFY(!serveur.Ouvrir_Serveur());
        Serveur::Recevoir(fichier.base);
        QVERIFY(serveur.Ouvrir_Serveur() && serveur.base.Sur_Serveur());

        for (const QString& table : fichier.base.Tables()) {
            const QString tout = "SELECT * FROM " + Base::Nom(table) + " ORDER BY rowid";
            QCOMPARE(Textes_De(serveur.base, tout), Textes_De(fichier.base, tout));
        }
        const auto vue = [](Contexte& c) {
            QStringList textes{
                c.etablissement.Nom_Ar, TypesSeance::Lire(c.base)[2].libelle, QString::number(c.reglages.Lire(Cles::Nbr_Semaines))};
            const auto semestre = c.semestres.Lire(c.base, 1);
            for (int ligne = 0; ligne < std::ssize(semestre->Seances()); ++ligne) {
                const Seine seine = semestre->Lire(ligne);
                for (int n = 1; n <= Seine::Debut; ++n)
                    textes << seine[n];
                textes << c.noms.Traduire_Nom(seine[1], Noms::Matiere, true) << c.noms.Categorie_Classe(seine.Nom_Classe());
                if (const auto fiche = c.annuaire.Enseignant(seine[3]))
                    textes << fiche->Prenom_Ar << c.annuaire.Nom_Vers(c.annuaire.Grade(fiche->Grade));
            }
            const Disponibilites lisibles(c.base, 1);
            Semaine semaine;
            Horaires::Charger_Grille(c.base, semaine);
            return textes << Calendrier::Tranches(c.base).back().Fin.toString() << QString::number(semaine.Nb_Seances[5]);
        };
        QVERIFY(vue(fichier).size() > 1000);
        QCOMPARE(vue(serveur), vue(fichier));
    }

    void Un_Serveur_Vide_Recoit_Les_Tables()
    {
        Banc banc;
        const Base livree("DSN=MonBrox");
        Serveur::Designer(Serveur::Base_Vide());
        Contexte contexte;
        QVERIFY(contexte.Ouvrir_Serveur());
        QCOMPARE(contexte.base.Tables().size(), livree.Tables().size());
        const auto decrire = [](const Base& base, const QString& table) {
            QStringList textes = Textes_De(base, "SELECT * FROM " + Base::Nom(table) + " ORDER BY rowid");
            for (Colonne c : base.Colonnes(table))
                textes << QStringLiteral("%1 %2 %3 %4 %5 %6")
                              .arg(c.nom, c.type.replace("DOUBLE", "SINGLE"), c.defaut)
                              .arg(c.taille)
                              .arg(c.obligatoire)
                              .arg(c.cle);
            return textes;
        };
        for (const QString& table : livree.Tables())
            QCOMPARE(decrire(contexte.base, table), decrire(livree, table));
        const QStringList jours = Textes_De(contexte.base, "SELECT `Jour` FROM `Conges` ORDER BY rowid");
        QCOMPARE(jours.size(), 372);
        QCOMPARE(jours[31], "01/02");
    }

    void Un_Acces_Refuse_Ne_Montre_Aucun_Secret()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        const AccesServeur bon = Serveur::Base_Vide();
        const struct
        {
            AccesServeur acces;
            const char* dit;
        } cas[] = {
            {{bon.hote, bon.base, bon.login, "pas le s3cret", bon.port}, "refuse le nom d'utilisateur ou le mot de passe"},
            {{bon.hote, bon.base, bon.login, bon.mot_de_passe, 1}, "127.0.0.1:1 ne répond pas"},
            {{"localhost", "autre", bon.login, bon.mot_de_passe, bon.port}, "n'a pas de base autre"},
            {{bon.hote, "", bon.login, bon.mot_de_passe, bon.port}, "$Base"},
        };
        for (const auto& [acces, dit] : cas) {
            Serveur::Designer(acces);
            const QString refus = Refus_De([&] { contexte.Ouvrir_Serveur(); });
            QVERIFY2(refus.contains(dit) && !refus.contains("s3cret") && !refus.contains(bon.login), qPrintable(refus));
        }
        AccesServeur inconnu = bon;
        inconnu.autorite = "/etc/ssl/certs/ca-certificates.crt";   // nobody there vouches for this server
        QVERIFY(Refus_De([&] { Base::Serveur(inconnu); }).startsWith("Pas de liaison sûre"));
        contexte.reglages.Ecrire(Cles::Base_Sql, "Autre");
        QVERIFY(Refus_De([&] { contexte.Ouvrir_Serveur(); }).endsWith("app_data/Autre.php"));
        QCOMPARE(contexte.base.Chemin(), banc.Chemin("Brox.mdb"));

        Fichiers::Ecrire(banc.Chemin("app_data/Autre.php"),
            "$host='a';\r\n$host='b';\r\n$hostname='c';\r\n $login='d';\r\n$base='e';\r\n$Base='f';\r\n$mot_de_passe='é';'';\r\n");
        const AccesServeur lu = AccesServeur::Lire("Autre");
        QCOMPARE(QStringList({lu.hote, lu.login, lu.base, lu.mot_de_passe}), QStringList({"b", "", "f", "é';'"}));
        QCOMPARE(lu.port, 3306);

        Fichiers::Ecrire(banc.Chemin("app_data/Autre.php"), "$Base='f';\n$mot_de_passe = \"s3cret\";\n");
        const QString refus = Refus_De([] { AccesServeur::Lire("Autre"); });
        QVERIFY2(refus.contains("$mot_de_passe") && !refus.contains("s3cret"), qPrintable(refus));
    }

    void Une_Liaison_Perdue_Se_Retablit_Hors_Transaction()
    {
        Banc banc;
        const AccesServeur acces = Serveur::Recevoir(Base("DSN=MonBrox"));
        Base base = Base::Serveur(acces), autre = Base::Serveur(acces);
        const auto ajouter = [&] { base.Ecrire("INSERT INTO `Chaire` (`Nom`) VALUES ('A')"); };
        QVERIFY(Refus_De([&] {
            base.Transaction([&] {
                ajouter();
                autre.Ecrire("KILL " + base.Lire("SELECT connection_id()")[0].Texte(0));
                Refus_De(ajouter);
                Refus_De(ajouter);
            });
        }).contains("perdue"));
        QCOMPARE(Compter(base, "Chaire"), 0);

        Droits::Proteger(base, true);   // who may only look gains nothing by it
        autre.Ecrire("KILL " + base.Lire("SELECT connection_id()")[0].Texte(0));
        // The server ends a connection in its own time.
        QVERIFY(QTest::qWaitFor([&] { return Refus_De(ajouter).contains("perdue"); }));
        QVERIFY(Refus_De(ajouter).contains("seulement le lire"));
    }

    void Ecrit_data() { Serveur::Les_Deux_Bases(); }
    void Ecrit()
    {
        Stations s;
        Base& base = s.base;
        base.Ecrire_Tout("INSERT INTO `Classe` (`Nom`, `Nom_Ar`) VALUES (?, ?)", {{"Zoé", "زوي"}, {"Zoe", "rowid \\"}, {"Ali", ""}});
        QCOMPARE(Textes_De(base, "SELECT `Nom` || '-rowid', `Nom_Ar` FROM `Classe` c ORDER BY c.rowid"),
            QStringList({"Zoé-rowid|زوي", "Zoe-rowid|rowid \\", "Ali-rowid|"}));
        QCOMPARE(base.Lire("SELECT rowid FROM `Classe` WHERE `Nom`=?", {"ZOE"})[0].Entier("rowid"), 2);
        QVERIFY(base.Lire("SELECT 1 FROM `Classe` WHERE `Nom`=? COLLATE BINARY", {"ZOE"}).Vide());
        QCOMPARE(Compter(base, "Classe WHERE Nom='Zoe '"), 0);
        QCOMPARE(base.Ecrire("UPDATE `Classe` SET `Nom`=`Nom` WHERE `Ordre` IS ?", {QVariant()}), 3);
        base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Durée`, `Commune`, `DateX`) VALUES ('A', 'B', ?, ?, ?)",
            {7801.2, true, QDate(2026, 2, 1)});
        QCOMPARE(Textes_De(base, "SELECT `Durée`, `Commune`, `DateX`, sum(`Commune`) FROM `Emplois`"), {"7801.2|1|2026-02-01|1"});

        const std::pair<const char*, const char*> refus[] = {
            {"INSERT INTO `Classe` (`Nom`) VALUES ('ALI')", "Nom : cette valeur existe déjà."},
            {"INSERT INTO `Classe` DEFAULT VALUES", "Nom : il faut une valeur."},
            {"UPDATE `Classe` SET `Département`='Mathématiques'", "Département : la valeur est trop longue"},
            {"UPDATE `Classe` SET `Année`='x'", "Année : la valeur est trop longue ou n'est pas du bon type."},
            {"SELECT `Médaille` FROM `Classe`", "colonne Médaille."},
            {"SELECT * FROM `Médailles`", "table Médailles."},
        };
        for (const auto& [sql, dit] : refus) {
            const QString texte = Refus_De([&] { base.Ecrire(sql); });
            QVERIFY2(texte.contains(dit), qPrintable(texte));
        }
    }

    void Les_Fiches_Et_Les_Comptes_data() { Serveur::Les_Deux_Bases(); }
    void Les_Fiches_Et_Les_Comptes()
    {
        Stations s;
        QVERIFY(Connexion(s.base, true).Changer_Mot_De_Passe(Utilisateur::Etendu, "Administrateur", "", "sésame"));
        QVERIFY(Connexion(s.autre).Ouvrir(Utilisateur::Etendu, "administrateur", "sésame"));

        TableLue salles(s.base, "Salle");
        QCOMPARE(salles.Enregistrer(-1, {{1, "Labo"}}).ident, 1);
        QVERIFY_EXCEPTION_THROWN(salles.Enregistrer(-1, {{1, "LABO"}}), ErreurChamp);
        s.base.Ecrire("DELETE FROM `Salle`");
        QVERIFY(salles.Enregistrer(-1, {{1, "Amphi"}}).ident > 1);   // a number is never given out twice
    }

    // A study plan or a list may write a name in another case, and the week takes it so.
    void Un_Nom_Suit_Quelle_Que_Soit_Sa_Casse_data() { Serveur::Les_Deux_Bases(); }
    void Un_Nom_Suit_Quelle_Que_Soit_Sa_Casse()
    {
        Stations s;
        for (const char* sql : {"`Enseignant` (`Nom`) VALUES ('BÉJI')", "`Refus` (`Nom`, `Lundi`) VALUES ('BÉJi', 1)",
                 "`Formation` (`Nom`) VALUES ('Master'), ('MASTER')",
                 "`Classe` (`Nom`, `Formation`) VALUES ('L1', 'Master'), ('L2', 'MASTER'), ('L3', NULL)",
                 "`Matière` (`Nom`, `Classe`) VALUES ('Algo', 'L1'), ('ALGO', 'L2')",
                 "`Emplois` (`Classe`, `Seance`, `Matière`, `Enseignant1`, `Enseignant2`) VALUES ('l1', 'Lundi1', 'ALGO', 'BÉji', 'Ali'), "
                 "('L2', 'Lundi2', 'Algo', 'BÉJI', NULL), ('L3', 'Lundi3', 'Algo', NULL, 'bÉji'), ('L3', 'Lundi4', 'ALGO', NULL, NULL)"})
            s.base.Ecrire(QStringLiteral("INSERT INTO ") + QString::fromUtf8(sql));
        s.base.Ecrire("INSERT INTO `Présence` (`Nom`, `Classe`) VALUES ('BÉJI', ?)", {"l1\\L2"});
        const auto renommer = [&](const QString& table, const QString& nom, const QString& colonnes, const QString& ou = "Emplois") {
            TableLue lue(s.base, table);
            lue.Lire();
            lue.Enregistrer(0, {{lue.Position("Nom"), nom}});
            return Textes_De(s.autre, QStringLiteral("SELECT %1 FROM `%2` ORDER BY rowid").arg(colonnes, ou)).join(' ');
        };
        const QString enseignants = "`Enseignant1`, `Enseignant2`";
        QCOMPARE(renommer("Enseignant", "Salah", enseignants), "Salah|Ali Salah|NULL NULL|Salah NULL|NULL");
        QCOMPARE(renommer("Enseignant", "SALAH", enseignants), "SALAH|Ali SALAH|NULL NULL|SALAH NULL|NULL");
        QCOMPARE(renommer("Classe", "M1", "`Classe`"), "M1 L2 L3 L3");
        QCOMPARE(Textes_De(s.autre, "SELECT `Refus`.`Nom`, `Lundi`, `Classe` FROM `Refus`, `Présence`"), {"SALAH|1|M1\\L2"});
        // Of two records the class tells which one is meant, and case only where the class does not. A shared session keeps one subject.
        s.base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Matière`, `Tranche`, `Commune`) VALUES ('M1', 'Mardi1', 'Algo', 1, 1), "
                      "('L2', 'Mardi1', 'Algo', 1, 1)");
        QCOMPARE(renommer("Matière", "Bases", "`Matière`"), "Bases Algo Bases ALGO Bases Bases");
        QCOMPARE(renommer("Formation", "Licence", "`Formation`", "Classe"), "Licence MASTER NULL");

        TableLue enseignant(s.base, "Enseignant");
        enseignant.Lire();
        s.base.Ecrire("UPDATE `Refus` SET `Nom`='salah'");
        for (int autres = 0; autres < 9; ++autres)
            s.base.Ecrire("INSERT INTO `Refus` (`Nom`) VALUES ('SALAH')");
        QCOMPARE(enseignant.Suites(0).contains("« Backup »"), !s.base.Sur_Serveur());   // nobody copies a server
        s.base.Ecrire("UPDATE `Présence` SET `Nom`='salah'");
        QVERIFY(enseignant.Suites(0).contains("Les présences déjà notées garderont ce nom."));
        enseignant.Supprimer(0);
        QCOMPARE(Compter(s.base, "Refus"), 0);
    }

    // What a user's desk can tell afterwards: the statement, but none of its values.
    void Une_Requete_Sans_Table_Laisse_Une_Trace_data() { Serveur::Les_Deux_Bases(); }
    void Une_Requete_Sans_Table_Laisse_Une_Trace()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Serveur::Selon_Le_Cas(contexte.base);
        QTest::ignoreMessage(QtWarningMsg, QRegularExpression("^[^']*: SELECT 1 FROM `Absente` WHERE `Nom`=\\? OR `Nom`='…'$"));
        QVERIFY_EXCEPTION_THROWN(contexte.base.Lire("SELECT 1 FROM `Absente` WHERE `Nom`=? OR `Nom`='Ines'", {"Amel"}), ErreurBase);
        QTest::failOnWarning(QRegularExpression("Absente"));
        QVERIFY(contexte.base.Colonnes("Absente").empty());
    }

    void La_Marque_Avance_data() { Serveur::Les_Deux_Bases(); }
    void La_Marque_Avance()
    {
        Stations s;
        Fraiche<int> fraiche;
        int lectures = 0;
        const auto salles = [&] { return fraiche.Lire(s.base, {"Salle"}, [&] { return ++lectures, Compter(s.base, "Salle"); }); };
        salles();
        Schema::Table_De_Travail(s.base, Schema::Trouver("xmatable"), {{"Analyse"}});
        s.base.Ecrire("INSERT INTO `Chaire` (`Nom`) VALUES ('Salle')");
        salles();
        QCOMPARE(lectures, 1);

        QVERIFY(!Refus_De([&] {
            s.base.Transaction([&] {
                s.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
                QCOMPARE(salles(), 1);
                throw Erreur("taken back");
            });
        }).isEmpty());
        QCOMPARE(salles(), 0);

        s.autre.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('B')");
        QCoreApplication::processEvents();   // the next act
        QCOMPARE(salles(), 1);
    }

    void Assure_Les_Tables_data() { Serveur::Les_Deux_Bases(); }
    void Assure_Les_Tables()
    {
        Stations s;
        s.base.Ecrire("DROP TABLE `Dat_Exam`");
        s.base.Ecrire("CREATE TABLE `Dat_Exam` (`Tranche` SMALLINT, `Controle` DATE)");
        s.base.Ecrire("INSERT INTO `Dat_Exam` VALUES (1, '2026-06-01')");
        QCOMPARE(Textes_De(s.autre, "SELECT * FROM `Dat_Exam`"), {"1|2026-06-01"});
        Schema::Assurer(s.base, "Dat_Exam");
        QCOMPARE(Textes_De(s.autre, "SELECT * FROM `Dat_Exam`"), {"1|NULL|NULL|2026-06-01|NULL"});

        s.base.Ecrire("DELETE FROM `Coefficient` WHERE `Id_C`=7");
        s.base.Ecrire("UPDATE `Coefficient` SET `Ex`=1");
        Schema::Remettre_Lignes(s.base, "Coefficient");
        QCOMPARE(Textes_De(s.base, "SELECT `Id_C` FROM `Coefficient` WHERE `Ex`<>1"), {"7"});
        s.autre.Transaction([&] {   // with nothing to do, nobody is waited for
            Schema::Assurer(s.base, "Coefficient");
            Schema::Remettre_Lignes(s.base, "Coefficient");
        });
    }

    void Qui_Regarde_Seulement_N_Ecrit_Pas_data() { Serveur::Les_Deux_Bases(); }
    void Qui_Regarde_Seulement_N_Ecrit_Pas()
    {
        Stations s;
        Droits::Proteger(s.base, true);
        for (const char* sql : {"INSERT INTO `Salle` (`Nom`) VALUES ('A')", "UPDATE `Zone` SET `Zone`='Nord'", "DELETE FROM `Privileges`",
                 "DROP TABLE `Salle`", "ALTER TABLE `Salle` ADD COLUMN `X` INT", "CREATE TABLE `Sienne` (`X` INT)"})
            QVERIFY2(Refus_De([&] { s.base.Ecrire(QString::fromUtf8(sql)); }).contains("seulement le lire"), sql);
        Schema::Table_De_Travail(s.base, Schema::Trouver("mamat"), {{"Zoo"}});   // which this connection alone sees
        QCOMPARE(Compter(s.base, "mamat"), 1);
        Droits::D_Office(s.base, [&] { s.base.Ecrire("CREATE TABLE `Sienne` (`X` INT)"); });   // the program's own work
        Droits::Proteger(s.base, false);
        s.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
    }

    void Un_Emploi_Recoit_Ce_Qui_Lui_Manque_data() { Serveur::Les_Deux_Bases(); }
    void Un_Emploi_Recoit_Ce_Qui_Lui_Manque()
    {
        Stations s;
        s.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('A', 30)");
        s.base.Ecrire("ALTER TABLE `Salle` DROP COLUMN `Nom_Ar`");
        s.base.Ecrire("DROP TABLE `Panier`");
        Raccourcir_Les_Cartes(s.base);
        QCOMPARE(Schema::Incompletes(s.base), QStringList({"Etudiant", "Salle", "Panier"}));
        QCOMPARE(Schema::Incompletes(s.base, false), QStringList({"Salle", "Panier"}));
        if (!s.base.Sur_Serveur()) {   // an index of an earlier version, under the name of today's
            s.base.Ecrire("DROP INDEX `ix_Emplois_Tranche`");
            s.base.Ecrire("CREATE INDEX `ix_Emplois_Tranche` ON `Emplois` (`Tranche`)");
            // Only ASCII letters are the same in both cases.
            s.base.Ecrire("ALTER TABLE `Matière` RENAME TO `MATIÈRE`");
            s.base.Ecrire("ALTER TABLE `Enseignant` RENAME COLUMN `Prénom` TO `PRÉNOM`");
            s.base.Ecrire("ALTER TABLE `Présence` DROP COLUMN `TypeS`");
            s.base.Ecrire("CREATE VIEW `Liste` AS SELECT `Nom` FROM `Etudiant`");   // of another program
        }
        // A large table is not written anew for a column that an update of the suite has added.
        const QString racines = "SELECT `rootpage` FROM sqlite_master WHERE `tbl_name`='Présence'";
        const QStringList avant = s.base.Sur_Serveur() ? QStringList() : Textes_De(s.base, racines);
        QVERIFY(FichiersBase::Completer(s.base, version_suite));
        if (!s.base.Sur_Serveur())
            QCOMPARE(Textes_De(s.base, racines), avant);
        QCOMPARE(Schema::Incompletes(s.base), QStringList());
        QCOMPARE(Textes_De(s.autre, "SELECT `Prénom` FROM `Enseignant`, `Matière` WHERE 0"), QStringList());
        QVERIFY(!FichiersBase::Completer(s.autre, version_suite));
        QCOMPARE(Textes_De(s.autre, "SELECT `Nom`, `Places`, `Nom_Ar` FROM `Salle`"), {"A|30|NULL"});
        s.autre.Ecrire("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`) VALUES ('Sassi', '2010160050120231')");
        QCOMPARE(Textes_De(s.autre, "SELECT `Ident`, `Nom`, `CIN_Passeport` FROM `Etudiant`"),
            QStringList({"7|Ali|1", "9|Sassi|2010160050120231"}));
        for (const char* carte : {"'1'", "NULL"})   // it stays the key
            QVERIFY(!Refus_De([&] {
                s.autre.Ecrire(QStringLiteral("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`) VALUES ('Zidi', %1)").arg(carte));
            }).isEmpty());
        if (!s.base.Sur_Serveur())
            QVERIFY(!Base::Fichier(s.Chemin("Brox.Bak")).Table_Existe("Panier"));
    }

    void Un_Emploi_Ancien_Sans_Place_S_Ouvre_Tel_Quel_data()
    {
        QTest::addColumn<bool>("protege");
        QTest::addColumn<int>("octets");   // that a file may have
        QTest::newRow("read-only") << true << INT_MAX;
        QTest::newRow("full disk") << false << 0;
        QTest::newRow("no room for the safety copy") << false << 100'000;
    }
    void Un_Emploi_Ancien_Sans_Place_S_Ouvre_Tel_Quel()
    {
        QFETCH(bool, protege);
        QFETCH(int, octets);
        Banc banc;
        {
            Base ancienne("DSN=MonBrox");
            ancienne.Ecrire("DROP TABLE `Panier`");
            ancienne.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
        }
        Fichiers::Ecrire(banc.Chemin("Brox.Bak"), "hier");
        const QByteArray avant = Fichiers::Lire(banc.Chemin("Brox.mdb"));
        Contexte contexte;
        {
            for (const char* fichier : {"", "Brox.mdb", "Brox.mdb-journal", "Language.mdb"})
                QFile::setPermissions(banc.Chemin(fichier), QFile::Permissions(protege ? 0x5555 : 0x7777));
            const int moi = protege ? setfsuid(65534) : 0;   // even the administrator of the machine is held to the permissions
            const auto rendre = qScopeGuard([&] { setfsuid(uid_t(moi)); });
            const DisquePlein disque{rlim_t(octets)};
            banc.Ouvrir(contexte);
            QCOMPARE(Textes_De(contexte.base, "SELECT `Nom` FROM `Salle`"), {"A"});
            // What it lacks stands beside it, where nothing can be written: it would be lost.
            QCOMPARE(Compter(contexte.base, "Panier"), 5);
            contexte.Connecter({"Administrateur", Utilisateur::Etendu, 0, {}});
            const QString refus = Refus_De([&] { contexte.base.Ecrire("DELETE FROM `Panier`"); });
            QVERIFY2(refus.contains(protege ? "seulement le lire" : "« Mise à Jour de la Base »"), qUtf8Printable(refus));
        }
        QVERIFY(Fichiers::Lire(banc.Chemin("Brox.mdb")) == avant);
        QCOMPARE(Fichiers::Lire(banc.Chemin("Brox.Bak")), "hier");
        QCOMPARE(QDir(banc.Chemin({})).entryList({"*.part"}), QStringList());
        if (!protege) {   // once there is room
            contexte.Ouvrir_Base("MonBrox");
            QCOMPARE(contexte.base.Ecrire("DELETE FROM `Panier`"), 5);
        }
    }

    // Nobody waits for more room in a column: what stands in the way leaves all else as it was.
    void Les_Cartes_S_Allongent_Si_Rien_Ne_Se_Perd_data()
    {
        QTest::addColumn<QString>("groupe");   // type of that column
        QTest::addColumn<bool>("unique");      // the cards
        QTest::addColumn<bool>("copiee");
        QTest::newRow("the same card twice") << "SMALLINT" << false << true;
        QTest::newRow("a group that is no number") << "TEXT(5)" << true << true;
        QTest::newRow("no safety copy") << "SMALLINT" << true << false;
    }
    void Les_Cartes_S_Allongent_Si_Rien_Ne_Se_Perd()
    {
        QFETCH(QString, groupe);
        QFETCH(bool, unique);
        QFETCH(bool, copiee);
        Banc banc;
        {
            Base ancienne("DSN=MonBrox");
            Raccourcir_Les_Cartes(ancienne, groupe, unique);
            ancienne.Ecrire("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`, `Groupe`) VALUES ('Zidi', ?, ?)",
                {unique ? "3" : "1", groupe == "SMALLINT" ? "2" : "A"});
        }
        if (!copiee)
            QVERIFY(QDir().mkdir(banc.Chemin("Brox.Bak")));
        Contexte contexte;
        banc.Ouvrir(contexte);
        QCOMPARE(Schema::Incompletes(contexte.base).isEmpty(), !unique);
        QCOMPARE(contexte.base.Ecrire("UPDATE `Etudiant` SET `Classe`='GL2'"), 2);
        QCOMPARE(Textes_De(contexte.base, "SELECT `Ident`, `Groupe` FROM `Etudiant`"),
            QStringList({"7|NULL", groupe == "SMALLINT" ? "9|2" : "9|A"}));
        const QString autre = banc.Chemin("Autre.mdb");
        Exportation::Exporter_Table_Base(contexte.base, autre, "Etudiant");
        QCOMPARE(Compter(Base::Fichier(autre), "Etudiant"), 2);
    }

    void Des_Cartes_Courtes_S_Ouvrent_Pendant_Qu_Un_Autre_Enregistre()
    {
        Banc banc;
        Base base("DSN=MonBrox"), autre("DSN=MonBrox");
        Raccourcir_Les_Cartes(base);
        const QScopedValueRollback patience(AttenteBase::patience, 0);
        autre.Transaction([&] {
            autre.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
            QVERIFY(!FichiersBase::Completer(base, version_suite));
            QCOMPARE(Compter(base, "Etudiant"), 1);
        });
    }

    // A file of a later version is worked with, until that says that it must not be.
    void Un_Emploi_D_Une_Autre_Version()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("DROP TABLE `Panier`");
        contexte.base.Ecrire("UPDATE `Etablissement` SET `Minor`=?", {version_suite.Minor + 1});
        contexte.Ouvrir_Base("MonBrox");
        QCOMPARE(Compter(contexte.base, "Panier"), 5);
        QCOMPARE(contexte.etablissement.version_base.Minor, version_suite.Minor + 1);
        contexte.base.Ecrire("UPDATE `Etablissement` SET `Major`=?", {version_suite.Major + 1});
        QVERIFY(Refus_De([&] { contexte.Ouvrir_Base("MonBrox"); }).startsWith("Cet emploi vient d'une version plus récente"));

        // A view without an end, in the place of a table of a received file.
        contexte.base.Ecrire("DROP TABLE `Etablissement`");
        contexte.base.Ecrire("CREATE VIEW `Etablissement` AS WITH RECURSIVE n(`Nom`) AS (SELECT 1 UNION ALL SELECT `Nom`+1 FROM n)"
                             " SELECT * FROM n ORDER BY 1");
        QVERIFY(!Refus_De([&] { contexte.Ouvrir_Base("MonBrox"); }).isEmpty());
    }

    void Une_Table_De_Travail_Ne_Gene_Personne_data() { Serveur::Les_Deux_Bases(); }
    void Une_Table_De_Travail_Ne_Gene_Personne()
    {
        Stations s;
        s.base.Ecrire("CREATE TABLE `mamat` (`Reste` INT)");   // left by an older version
        const QString longue(300, 'x');
        s.autre.Transaction([&] {
            s.autre.Ecrire("UPDATE `zone` SET `Zone`='Nord'");
            Schema::Table_De_Travail(s.base, Schema::Trouver("mamat"), {{"Perdue"}});
            Schema::Table_De_Travail(s.base, Schema::Trouver("mamat"), {{"Zoo", longue}, {"ZOO"}});
            s.base.Ecrire("INSERT INTO `mamat` (`Nom`) SELECT `Zone` FROM `zone` WHERE `ref`=1");
        });
        QCOMPARE(Textes_De(s.base, "SELECT `Nom`, `Classe` FROM `mamat` ORDER BY rowid"),
            QStringList({"Zoo|" + longue, "ZOO|NULL", "Zone 1|NULL"}));
        QCOMPARE(Compter(s.base, "mamat WHERE Nom='zoo'"), 2);
        QCOMPARE(s.autre.Lire("SELECT * FROM `mamat`").Colonnes(), {"Reste"});

        Schema::Table bilan = Schema::Trouver("TabBilan2");
        for (const int largeur : {5, 6}) {
            Schema::Table_De_Travail(s.base, bilan, {{"Mrad"}});
            QCOMPARE(s.base.Lire("SELECT * FROM `TabBilan2`").Colonnes().size(), largeur);
            bilan.colonnes.push_back({"M2", "SINGLE"});
        }
    }
};

ESSAI(TestDeuxBases)
#include "test_deux_bases.moc"
