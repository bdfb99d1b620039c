#include "common/school/Annuaire.h"
#include "common/school/Etablissement.h"
#include "common/tables/Liens.h"
#include "common/tables/Schema.h"
#include "common/tables/TableGrille.h"
#include "common/tables/TableLiee.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "timetable/records/Fiches.h"
#include "common/school/LegendesFiche.h"
#include "common/tables/TitreTable.h"

#include <QElapsedTimer>
#include <QRegularExpression>

class TestFiches : public QObject
{
    Q_OBJECT

    static Fiches Ouvrir(Contexte& contexte, const QString& legende)
    {
        Fiches fiches(contexte.base, contexte.reglages, *FormesFiche::Chercher(legende));
        fiches.Lire();
        return fiches;
    }
    static void Saisir(Fiches& fiches, const QString& colonne, const QString& texte) { fiches.Saisir(fiches.Position_De(colonne), texte); }
    static int Compter(Contexte& contexte, const QString& table, const QString& condition)
    {
        return ::Compter(contexte.base, Base::Nom(table) + " WHERE " + condition);
    }
    static void Renommer(Contexte& contexte, const QString& table, const QString& colonne, const QString& nom, int rang = 0)
    {
        TableLiee liste(contexte.base, table);
        liste.Aller(rang);
        liste.Changer(colonne, nom);
        liste.Ecrire();
    }
    static QString Joindre(Contexte& contexte, const QString& quoi, const QString& table)
    {
        return contexte.base.Lire(QString("SELECT group_concat(x) FROM (SELECT %1 x FROM %2 ORDER BY rowid)").arg(quoi, table))[0].Texte(0);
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
            for (const QString& colonne : {forme.tri, forme.cle, forme.identite})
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

    void Chaque_Etudiant_Se_Cherche_Par_Son_Nom_Entier()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `CIN_Passeport`, `Classe`) VALUES ('Ali', 'Sami', 1, 'GL1'), "
                             "('Abid', '', 2, ''), ('Ali', 'Rim', 3, 'GL1'), ('Ali', 'Sami', 4, 'GL2'), ('Ali', 'Sami', 5, 'GL2')");
        const std::map<int, QString> noms{
            {0, "Abid"}, {1, "Ali Rim, GL1"}, {2, "Ali Sami, GL1"}, {3, "Ali Sami, GL2"}, {4, "Ali Sami, GL2"}};
        QCOMPARE(Ouvrir(contexte, "Etudiants").Noms(), noms);
        contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Classe`) VALUES ('Algo', 'GL1'), ('Algo', 'GL2'), ('Droit', 'GL1')");
        QCOMPARE(Ouvrir(contexte, "Matières").Noms(), (std::map<int, QString>{{0, "Algo"}, {2, "Droit"}}));
    }

    void Les_Listes_Gardent_Le_Code()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        const Fiches matieres = Ouvrir(contexte, "Matières");
        const auto periodes = matieres.Liste(*matieres.Forme().Choix_De("Période"));
        QCOMPARE(periodes[0].texte, " 0 = Toute l'Année");
        QCOMPARE(periodes[1].texte, " 1 = Semestre 1");
        QCOMPARE(periodes[1].valeur, "1");
        QCOMPARE(periodes[0].valeur, "0");
        const Fiches enseignants = Ouvrir(contexte, "Enseignants");
        QCOMPARE(enseignants.Liste(*enseignants.Forme().Choix_De("Grade"))[1].texte, "A = Assistant");
    }

    void Un_Nouveau_Grade_Compte_Comme_Le_Premier()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Fiches grades = Ouvrir(contexte, "Divers");
        grades.Ajouter();
        Saisir(grades, "Titre", "PL");
        grades.Valider();
        const auto lu = [&](const char* titre) {
            const FicheGrade grade = contexte.annuaire.Grade(titre).value();
            QStringList valeurs{grade.Vers, grade.Conversion};
            for (const QString& type : grade.Types)
                valeurs << type;
            return valeurs;
        };
        QCOMPARE(lu("PL"), lu("A"));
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
        QCOMPARE(fiches.Texte("Nom"), "Z'Ghal");
        QCOMPARE(fiches.Texte("Date_Entree"), QDate::currentDate().toString("dd/MM/yyyy"));   // the table's own default
        QCOMPARE(fiches.Texte("motpasse"), "");
        QVERIFY(MotDePasse::Verifier("secret", contexte.base.Lire("SELECT `motpasse` FROM `Enseignant`")[0].Texte(0)));

        fiches.Ajouter();
        Saisir(fiches, "Nom", "Ali");
        fiches.Valider();
        QCOMPARE(fiches.Rang(), 1);   // a new record stands last until the table is read again
        contexte.base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Enseignant1`, `YEnseignant3B`, `Enseignant2`) "
                             "VALUES ('GL1', 'Lundi1', 'Z''Ghal', 'Z''Ghal', 'zghal')");
        contexte.base.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`) VALUES ('Z''Ghal', 'Algo')");
        fiches.Lire();
        fiches.Aller(1);
        fiches.Modifier();
        Saisir(fiches, "Nom", "ali");
        try {
            fiches.Valider();
            QFAIL("a name that exists was taken");
        } catch (const ErreurChamp& erreur) {
            QCOMPARE(erreur.colonne, "Nom");
        }
        QCOMPARE(Compter(contexte, "Emplois", "`Enseignant1`='Z''Ghal'"), 1);   // nothing was carried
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
        QVERIFY(fiches.Aller(fiches.Rang() + 1));
        QCOMPARE(Compter(contexte, "Salle", "`Places`=40 AND `Nom`='A1'"), 1);
        QVERIFY(!fiches.Aller(fiches.Rang() + 1));
        QCOMPARE(fiches.Rang(), 1);
        Saisir(fiches, "Places", "beaucoup");
        QVERIFY_EXCEPTION_THROWN(fiches.Aller(fiches.Rang() - 1), ErreurChamp);
        QCOMPARE(fiches.Rang(), 1);
        QCOMPARE(fiches.Etat_Courant(), Fiches::Modification);
        fiches.Annuler();
        QCOMPARE(fiches.Rang(), 1);   // what is typed next belongs there too
        QCOMPARE(Compter(contexte, "Salle", "`Places` IS NULL"), 1);
    }

    // A letter that is typed behind the old text is no new status.
    void Ce_Qui_Decide_De_La_Paie_Est_Dans_Sa_Liste()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Grade`, `Nature`) VALUES ('Ali', 'Doyen', 'Vactaire')");
        contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Algo')");
        for (const auto& [legende, colonne, faux, juste] : {std::tuple("Enseignants", "Nature", "VACatairep", "VACataire"),
                 {"Enseignants", "Grade", "AP", "A"}, {"Matières", "Période", "1s", "1"}, {"Enseignants", "Grade", "AP", ""}}) {
            Fiches fiches = Ouvrir(contexte, legende);
            Saisir(fiches, colonne, faux);
            QVERIFY_EXCEPTION_THROWN(fiches.Quitter(), ErreurChamp);
            Saisir(fiches, colonne, juste);
            fiches.Valider();
            QCOMPARE(fiches.Texte(colonne), juste);
        }
        Fiches fiches = Ouvrir(contexte, "Enseignants");
        Saisir(fiches, "Nature", "cont");   // an arrow is clicked before the field has completed it
        fiches.Quitter();
        QCOMPARE(fiches.Texte("Nature"), "CONtractuel");
    }

    // What is typed next belongs to the record that was shown.
    void Relire_Reste_Sur_La_Fiche()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`) VALUES ('Ali', '2'), ('Ali', '3')");
        Fiches fiches = Ouvrir(contexte, "Etudiants");
        fiches.Aller(1);
        contexte.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`) VALUES ('Abid', '1')");
        fiches.Lire();
        QCOMPARE(fiches.Texte("CIN_Passeport"), "3");
        contexte.base.Ecrire("DELETE FROM `Etudiant` WHERE `CIN_Passeport`='3'");
        fiches.Lire();
        Saisir(fiches, "Email", "a@b.tn");   // of nobody
        fiches.Quitter();
        QCOMPARE(fiches.Rang(), -1);
        QCOMPARE(Compter(contexte, "Etudiant", "`Email`='a@b.tn'"), 0);

        // A list that is replaced is numbered anew, and some tables begin again with 1.
        for (const auto& [titre, nom] : {std::pair{"Salles", "Salle"}, {"Classes", "Classe"}}) {
            const QString ajouter = QStringLiteral("INSERT INTO `%1` (`Nom`) VALUES ").arg(nom);
            contexte.base.Ecrire(ajouter + "('A1'), ('B2')");
            Fiches liste = Ouvrir(contexte, titre);
            liste.Aller(1);
            contexte.base.Ecrire(QStringLiteral("DELETE FROM `%1`").arg(nom));
            contexte.base.Ecrire(ajouter + "('A0'), ('A1'), ('B2')");
            liste.Lire();
            QCOMPARE(liste.Texte("Nom"), "B2");
        }

        // A new record has the number of one that another station has deleted: who gives up the next one comes back to it all the same.
        Fiches classes = Ouvrir(contexte, "Classes");
        contexte.base.Ecrire("DELETE FROM `Classe` WHERE `Nom`='B2'");
        classes.Ajouter();
        Saisir(classes, "Nom", "C3");
        classes.Valider();
        classes.Ajouter();
        classes.Annuler();
        QCOMPARE(classes.Texte("Nom"), "C3");
    }

    // Copies of his name stand in them, too. Forty without marks leave in one afternoon: none is worth a copy of the file.
    void Compte_Une_Fois_Ce_Qui_Reste_D_Un_Etudiant()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Etudiant` (`Ident`, `Nom`, `Prénom`, `CIN_Passeport`) VALUES (1, 'Ali', 'Zoé', '7')");
        contexte.base.Ecrire("INSERT INTO `Etud_Abs` (`Ident`, `Nom`, `Prénom`) VALUES ('7', 'Ali', 'Zoé'), ('7', 'Ali', 'Zoé')");
        contexte.base.Ecrire("INSERT INTO `Quest1` (`Ident`, `Etudiant`) VALUES (1, 'Ali')");
        Fiches etudiants = Ouvrir(contexte, "Etudiants");
        QCOMPARE(etudiants.Suites(), "Séances et autres lignes qui garderont ce nom : 3");
        contexte.base.Ecrire("ALTER TABLE `Notes` DROP COLUMN `TP`");   // an older file
        contexte.base.Ecrire("INSERT INTO `Notes` (`Id_Et`, `Test`, `DS`, `EX`) VALUES " + QStringList(4, "(1, 9, 12, 11)").join(", "));
        QVERIFY2(etudiants.Suites().contains("Notes perdues : 12"), qUtf8Printable(etudiants.Suites()));
        QVERIFY(etudiants.Suites().endsWith("« Backup »."));   // a term's marks are worth one
        contexte.base.Ecrire("DELETE FROM `Notes` WHERE rowid>1");
        QCOMPARE(etudiants.Suites().section('\n', 1), "Notes perdues : 3\nL'emploi d'avant reste dans « Backup ».");   // the first ones too
        contexte.base.Ecrire("DELETE FROM `Notes`");
        Fichiers::Ecrire(banc.Chemin("Backup"), "no folder");
        etudiants.Supprimer();
        QCOMPARE(::Compter(contexte.base, "Etudiant"), 0);
    }

    // Two classes become one in February: the hours that the one which goes has had are pay.
    void Dit_Quelles_Heures_Une_Classe_Emporte()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL1')");
        contexte.base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`) VALUES ('gl1', 'Lundi1', 1), ('GL1', 'Lundi1', 2)");
        const QString toutes = "Séances et autres lignes supprimées avec : 2",
                      donnees = "\nSéances d'un semestre déjà commencé : 1. Leurs heures quitteront les charges.",
                      copie = "\nL'emploi d'avant reste dans « Backup ».";
        const QDate aujourdhui = QDate::currentDate();
        for (const auto& [debut, suites] : {std::pair{aujourdhui, toutes + donnees}, {aujourdhui.addDays(1), toutes}}) {
            contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`=CASE `Ident` WHEN 1 THEN ? ELSE ? END", {debut, aujourdhui.addDays(9)});
            QCOMPARE(Ouvrir(contexte, "Classes").Suites(), suites);
        }
        contexte.base.Ecrire("DROP TABLE `Tranche`");   // the table editor opens any file
        QCOMPARE(Ouvrir(contexte, "Classes").Suites(), toutes);
        for (int rangee = 1; rangee < 10; ++rangee)
            contexte.base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`) VALUES ('GL1', ?)", {QStringLiteral("Mardi%1").arg(rangee)});
        Fiches classes = Ouvrir(contexte, "Classes");
        QVERIFY2(classes.Suites().endsWith(copie), qPrintable(classes.Suites()));
        classes.Supprimer();
        QCOMPARE(::Compter(Base::Fichier(banc.Chemin("Backup/Brox_acte_000.mdb")), "Emplois"), 11);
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
        fiches.Valider();   // told of the other text, the user keeps his own
        QCOMPARE(Compter(contexte, "Salle", "`Places`=40"), 1);
        Base("DSN=MonBrox").Ecrire("UPDATE `Salle` SET `Places`=50");
        QVERIFY_EXCEPTION_THROWN(fiches.Supprimer(), Erreur);
        fiches.Lire();
        QCOMPARE(fiches.Texte("Places"), "50");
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
        QTest::newRow("entier d'un tableur") << "INT" << "32.0" << QVariant(32);
        QTest::newRow("milliers") << "INT" << "1.000" << refuse;
        QTest::newRow("pas un entier") << "INT" << "1,5" << refuse;
        QTest::newRow("virgule") << "SINGLE" << "7801,2" << QVariant(7801.2);
        QTest::newRow("chiffres arabes") << "SINGLE" << "٣٫٥" << QVariant(3.5);
        QTest::newRow("virgule arabe") << "SINGLE" << "٣،٥" << QVariant(3.5);
        QTest::newRow("deux nombres") << "SINGLE" << "1 200" << refuse;
        QTest::newRow("pas un nombre") << "SINGLE" << "12h" << refuse;
        QTest::newRow("date") << "DATE" << "1/9/2026" << QVariant(QDate(2026, 9, 1));
        QTest::newRow("date à tirets") << "DATE" << "03-02-2022" << QVariant(QDate(2022, 2, 3));
        QTest::newRow("date à points") << "DATE" << "03.02.2022" << QVariant(QDate(2022, 2, 3));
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

    void Toute_Table_Et_Toute_Colonne_Ont_Leur_Nom()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.textes.langue = Langue::Arabe;
        const LegendesFiche legende(contexte);
        QStringList sans, titres;
        for (const Schema::Table& table : Schema::Tables()) {
            titres << Titre_Table(table.nom);
            if (titres.last() == table.titre)   // also when both are empty
                sans << table.nom;
            for (const Schema::Colonne_Modele& colonne : table.colonnes)
                if (legende(colonne.nom) == colonne.nom)
                    sans << table.nom + '.' + colonne.nom;
        }
        QVERIFY2(sans.isEmpty(),
            qPrintable("No title in data/tables.txt, or no line in data/langue/legendes/XEnseignant.txt, for " + sans.join(", ")));
        QCOMPARE(titres.removeDuplicates(), 0);
        QCOMPARE(legende("YEnseignant2B"), "المدرس 2، الفوج 3، الأسبوع ب");
        for (const auto& [table, nom] : {std::pair{"Etudiant", "اللقب"}, {"Enseignant", "اللقب"}, {"Salle", "الاسم"}})
            QCOMPARE(legende.De_Colonne(table, "Nom"), nom);
        QCOMPARE(legende.De_Colonne("Etudiant", "Prénom"), "الاسم");
        QCOMPARE(Nom_Grade("() ", false), "");
    }

    // A column that is added to the tables and looks like a name must be declared.
    void Toute_Colonne_Qui_Nomme_Est_Declaree()
    {
        const QRegularExpression nommante(
            "^([XY]?(Enseignant|Salle|Mati[eè]re)\\d?B?|Classe|Cat[eé]gorie|Département|Chaire|Grade|Tranche|Module\\d?|"
            "(Aff|Spe|Mat|Resp|Coordi)\\d+)$");
        QStringList declarees{"Tranche.Tranche"};   // its label
        for (const Liens::Cle& cle : Liens::Toutes()) {
            QStringList siennes;   // a column may find its record in two ways
            for (const Liens::Lien& lien : cle.liens)
                for (const QString& colonne : lien.avec.isEmpty() ? lien.colonnes : QStringList()) {   // else another column tells the kind
                    QVERIFY2(!declarees.contains(lien.table + '.' + colonne), qPrintable(colonne));    // of one kind only
                    siennes << lien.table + '.' + colonne;
                }
            siennes.removeDuplicates();
            declarees << siennes;
        }
        for (const Schema::Table& table : Schema::Tables())
            for (const Schema::Colonne_Modele& colonne : table.colonnes)
                if (const QString nom = table.nom + '.' + colonne.nom; !declarees.removeOne(nom))
                    QVERIFY2(!nommante.match(colonne.nom).hasMatch(), qPrintable(nom));
        for (const QString& reste : declarees)   // only tables of programs to come may be unknown
            QVERIFY2(std::ranges::none_of(Schema::Tables(), [&](const auto& t) { return t.nom == reste.section('.', 0, 0); }),
                qPrintable(reste));
    }

    // What is stored stays French; beside it stands what it means.
    void Les_Choix_S_Expliquent_En_Arabe()
    {
        Banc banc;
        Contexte contexte;
        contexte.reglages.Ecrire(Cles::Langue, "Arabic");
        banc.Ouvrir(contexte);
        const auto entree = [&](const char* table, const char* colonne, size_t rang) {
            const Entree lue
                = FormesFiche::Lister(table, *FormesFiche::Chercher(table)->Choix_De(colonne), contexte.base, contexte.reglages).at(rang);
            return lue.valeur + '|' + lue.texte;
        };
        QCOMPARE(entree("Matière", "Panier", 2), "3| 3 = جوهر");
        QCOMPARE(entree("Matière", "Période", 1), "1| 1 = السداسي 1");
        QCOMPARE(entree("Enseignant", "Nature", 1), "VACataire|عرضي");
        contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Nom_Ar`) VALUES ('GL1', 'قسم 1'), ('GL2', NULL)");
        QCOMPARE(entree("Etudiant", "Classe", 0), "GL1|GL1 = قسم 1");
        QCOMPARE(entree("Etudiant", "Classe", 1), "GL2|GL2");
    }

    // Everything is called "X": each kind takes its own columns along, and no others.
    void Les_Noms_Suivent_Partout()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Base& base = contexte.base;
        for (const char* sql : {"Enseignant (Nom, Grade, Département, Spécialité) VALUES ('X', 'A', 'X', 'X')", "Salle (Nom) VALUES ('X')",
                 "Classe (Nom, Categorie) VALUES ('X', 'X')", "CatClasse (Nom) VALUES ('X')", "Département (Ident) VALUES ('X')",
                 "Matière (Nom, Classe, Période) VALUES ('X', 'X', '1')", "Etudiant (Nom, CIN_Passeport, Classe) VALUES ('X', 'X', 'X')",
                 "Etud_Abs (Ident, Nom, Classe, Matière) VALUES ('X', 'X', 'X', 'X'), ('Y', 'X', 'Y', 'Y')",
                 "Etud_Abs (Ident, Nom, Classe, Matière) VALUES ('Z', 'X', 'X', 'Y')",
                 "Propositions (Classe, Seance, Tranche, YMatièreB, XSalle, Enseignant2) VALUES ('X', 'Lundi1', 1, 'X', 'X', 'X')",
                 "EXAMEN (Classe, Salle4, Resp3) VALUES ('X', 'X', 'XX\\X')", "Affectations (Nom, Matière, Aff20) VALUES ('X', 'X', 'X')",
                 "Refus (Nom, Lundi, Tranche) VALUES ('X', 1, 1), ('Ens', 2, 1)", "Refus_Ped (Nom) VALUES ('X')",
                 "Charges (Nom) VALUES ('X')", "Présence (Nom, Salle) VALUES ('X', 'X')"})
            base.Ecrire(QString("INSERT INTO ") + sql);
        for (const auto& [table, colonne, nom] : {std::tuple{"Enseignant", "Nom", "Ens"}, {"Salle", "Nom", "Sal"}, {"Classe", "Nom", "L'1"},
                 {"CatClasse", "Nom", "Cat"}, {"Département", "Ident", "Dep"}, {"Matière", "Nom", "Mat"}, {"Grade", "Titre", "Gra"},
                 {"Etudiant", "CIN_Passeport", "Cin"}, {"Etudiant", "Nom", "Etu"}, {"Tranche", "Ident", "7"}})
            Renommer(contexte, table, colonne, nom);
        QCOMPARE(Joindre(contexte, "Classe||Tranche||YMatièreB||XSalle||Enseignant2", "Propositions"), "L'17MatSalEns");
        QCOMPARE(Joindre(contexte, "Classe||Salle4||Resp3", "EXAMEN"), "L'1SalXX\\Ens");
        QCOMPARE(Joindre(contexte, "Nom||Matière||Aff20", "Affectations"), "EnsMatL'1");
        QCOMPARE(Joindre(contexte, "Grade||Département||Spécialité", "Enseignant"), "GraDepMat");
        // The third row is a class that did not come.
        QCOMPARE(Joindre(contexte, "Ident||Nom||Classe||Matière", "Etud_Abs"), "CinEtuL'1Mat,YXYY,ZL'1L'1Y");
        QCOMPARE(Joindre(contexte, "Classe||Période", "Matière") + Joindre(contexte, "Classe", "Etudiant"), "L'17L'1");
        QCOMPARE(Joindre(contexte, "Nom||Lundi", "Refus"), "Ens1");   // not what a former "Ens" left
        QCOMPARE(Joindre(contexte, "Nom", "Refus_Ped") + Joindre(contexte, "Categorie", "Classe"), "MatCat");

        // The grid takes the same road.
        TableGrille grille(base, "Enseignant");
        grille.Lire();
        QVERIFY(!grille.data({}, Qt::DisplayRole).isValid() && !grille.flags({}));   // a view asks so without a current cell
        grille.setData(grille.index(0, 1), "Ali");
        grille.Valider();
        grille.Supprimer(0);
        QCOMPARE(Compter(contexte, "Refus", "1") + Compter(contexte, "Charges", "1") + Compter(contexte, "Affectations", "1"), 0);
        QCOMPARE(Joindre(contexte, "Nom||Salle", "Présence"), "AliSal");
        Ouvrir(contexte, "Matières").Vider();
        QCOMPARE(Compter(contexte, "Refus_Ped", "1"), 0);
        QCOMPARE(Joindre(contexte, "YMatièreB", "Propositions"), "Mat");
        Ouvrir(contexte, "Classes").Supprimer();
        QCOMPARE(Compter(contexte, "Propositions", "1") + Compter(contexte, "EXAMEN", "1"), 0);
        QCOMPARE(Compter(contexte, "Etudiant", "1"), 1);
    }

    void Distingue_Les_Matieres_D_Un_Meme_Nom()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Base& base = contexte.base;
        base.Ecrire("INSERT INTO Classe (Nom, Categorie) VALUES ('L1', 'Un'), ('L2', 'Deux')");
        base.Ecrire("INSERT INTO Matière (Nom, Classe) VALUES ('Algo', 'L1'), ('Algo', 'L2'), ('Algo', 'L2')");
        base.Ecrire("INSERT INTO Emplois (Classe, Seance, Tranche, Matière, Commune) VALUES ('L1', 'Lundi1', 1, 'Algo', 0), "
                    "('L2', 'Lundi1', 1, 'Algo', 0), ('L1', 'Mardi1', 1, 'Algo', 1), ('L2', 'Mardi1', 1, 'Algo', -1)");
        base.Ecrire("INSERT INTO Pl_Etude (Catégorie, Module) VALUES ('Un', 'Algo'), ('Deux', 'Algo')");
        base.Ecrire("INSERT INTO Affectations (Nom, Matière, Aff1, Aff2) VALUES ('X', 'Algo', 'L2', NULL), ('Y', 'Algo', 'L1', ''), "
                    "('Z', 'Algo', '', NULL)");
        Renommer(contexte, "Matière", "Nom", "Algo TP", 2);   // the class has another of that name
        Renommer(contexte, "Matière", "Nom", "Bases");
        QCOMPARE(Joindre(contexte, "Matière", "Emplois"), "Bases,Algo,Algo,Algo");
        QCOMPARE(Joindre(contexte, "Module", "Pl_Etude") + Joindre(contexte, "Matière", "Affectations"), "Bases,AlgoAlgo,Bases,Algo");

        Fiches matieres = Ouvrir(contexte, "Matières");
        matieres.Aller(2);
        Saisir(matieres, "Nom", "Algo");   // pasted while browsing
        matieres.Quitter();
        QCOMPARE(matieres.Etat_Courant(), Fiches::Modification);
        QVERIFY_EXCEPTION_THROWN(matieres.Valider(), ErreurFusion);
        QCOMPARE(Compter(contexte, "Emplois", "Matière='Bases'"), 1);
        matieres.Valider({"Algo"});

        // The sessions lose the name with its last subject.
        matieres.Supprimer();
        QCOMPARE(Compter(contexte, "Emplois", "Matière='Algo'"), 4);
        matieres.Supprimer();
        QCOMPARE(Compter(contexte, "Emplois", "Matière=''"), 4);
    }

    void Une_Classe_Suit_La_Matiere_La_Plus_Proche()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Base& base = contexte.base;
        base.Ecrire("INSERT INTO Classe (Nom, Categorie) VALUES ('L1', 'Un'), ('L2', 'Un'), ('L3', 'Deux')");
        base.Ecrire("ALTER TABLE Tranche DROP COLUMN Semestre");   // an older file
        base.Ecrire("INSERT INTO Matière (Nom, Classe, Catégorie) VALUES ('Algo', '', ''), ('Algo', '', 'Un'), ('Algo', 'L1', 'Un')");
        base.Ecrire("INSERT INTO Emplois (Classe, Seance, Matière) VALUES ('L1', 'Lundi1', 'Algo'), ('L2', 'Lundi1', 'Algo'), "
                    "('L3', 'Lundi1', 'Algo')");
        for (const auto& [rang, nom] : {std::pair{0, "Bases"}, {1, "Calcul"}, {2, "Droit"}})
            Renommer(contexte, "Matière", "Nom", nom, rang);
        QCOMPARE(Joindre(contexte, "Matière", "Emplois"), "Droit,Calcul,Bases");
    }

    void Chaque_Semestre_Suit_Sa_Matiere()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Base& base = contexte.base;
        base.Ecrire("INSERT INTO Tranche (Ident, Semestre) VALUES (3, 1)");
        base.Ecrire("INSERT INTO Etudiant (Ident, Nom, Classe, CIN_Passeport) VALUES (7, 'Ali', 'L1', '7')");
        base.Ecrire("INSERT INTO Matière (Nom, Période) VALUES ('Algo', '1'), ('Algo', '2')");
        base.Ecrire("INSERT INTO Notes (Ident, Id_Et, Matiere) VALUES (1, 7, 'Algo'), (2, 7, 'Algo'), (3, 7, 'Algo')");
        Renommer(contexte, "Matière", "Nom", "Algo 1", 0);
        Renommer(contexte, "Matière", "Nom", "Algo 2", 1);
        QCOMPARE(Joindre(contexte, "Matiere", "Notes"), "Algo 1,Algo 2,Algo 1");
    }

    // Its presences, and the teacher who has all its classes, too.
    void Un_Cours_Commun_Suit_La_Derniere_De_Ses_Matieres()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Base& base = contexte.base;
        base.Ecrire("INSERT INTO Matière (Nom, Classe) VALUES ('Algo', 'L1'), ('Algo', 'L2'), ('Algo', 'L3')");
        base.Ecrire("INSERT INTO Emplois (Classe, Seance, Tranche, Matière, Commune) VALUES ('L1', 'Lundi1', 1, 'Algo', 1), "
                    "('L2', 'Lundi1', 1, 'Algo', 1), ('L3', 'Lundi1', 1, 'Algo', 0)");
        base.Ecrire("INSERT INTO Présence (Classe, Matière) VALUES ('L1\\L2', 'Algo'), ('L2\\L3', 'Algo')");
        base.Ecrire("INSERT INTO Affectations (Nom, Matière, Aff1, Aff2) VALUES ('Ali', 'Algo', 'L1', 'L2')");
        Fiches matieres = Ouvrir(contexte, "Matières");
        for (const int rang : {0, 1}) {
            matieres.Aller(rang);
            Saisir(matieres, "Nom", "Bases");
            matieres.Valider({"Bases"});
        }
        QCOMPARE(Joindre(contexte, "Matière", "Emplois"), "Bases,Bases,Algo");
        QCOMPARE(Joindre(contexte, "Matière", "Présence") + '/' + Joindre(contexte, "Matière", "Affectations"), "Bases,Algo/Bases");
    }

    // An import may bring the pupils of a class before its record.
    void Les_Eleves_De_Deux_Classes_Ne_Se_Melangent_Pas_Sans_Question()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('1C'), ('1D')");
        contexte.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Classe`, `CIN_Passeport`) VALUES ('Ali', '1B', '1'), ('Eva', '1C', '2')");
        QVERIFY_THROWS_EXCEPTION(ErreurFusion, Renommer(contexte, "Classe", "Nom", "1B"));
        QCOMPARE(Joindre(contexte, "Classe", "Etudiant"), "1B,1C");
        contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Classe`) VALUES ('Algo', '1B'), ('Algo', '1D')");
        Renommer(contexte, "Classe", "Nom", "1B", 1);   // nobody is in 1D
    }

    // Two new names in a grid need two answers.
    void Demande_Pour_Chaque_Nom_Commun()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO Matière (Nom) VALUES ('Algo'), ('Bases'), ('Chimie'), ('Droit')");
        TableGrille grille(contexte.base, "Matière");
        grille.Lire();
        grille.setData(grille.index(2, 1), "Algo");
        grille.setData(grille.index(3, 1), "Bases");
        QVERIFY_THROWS_EXCEPTION(ErreurFusion, grille.Valider());
        QVERIFY_THROWS_EXCEPTION(ErreurFusion, grille.Valider({"Algo"}));
        QCOMPARE(Joindre(contexte, "Nom", "Matière"), "Algo,Bases,Chimie,Droit");
        grille.Valider({"Algo", "Bases"});
        QCOMPARE(Joindre(contexte, "Nom", "Matière"), "Algo,Bases,Algo,Bases");
    }

    // The numbers of two session types are exchanged by way of a free one.
    void Deux_Types_De_Seances_Ne_Se_Melangent_Pas_Sans_Question()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `TypeS1`) VALUES ('L1', 'Lundi1', 1), ('L1', 'Lundi2', 2)");
        TableGrille grille(contexte.base, "TypeSeance");
        grille.Lire();
        const auto numeroter = [&](int rang, const char* numero) {
            grille.setData(grille.index(rang, 0), numero);
            grille.Valider();
        };
        QVERIFY_THROWS_EXCEPTION(ErreurFusion, numeroter(0, "2"));
        QCOMPARE(Joindre(contexte, "TypeS1", "Emplois"), "1,2");
        for (const auto& [rang, numero] : {std::pair{0, "11"}, {1, "1"}, {0, "2"}})
            numeroter(rang, numero);
        QCOMPARE(Joindre(contexte, "TypeS1", "Emplois"), "2,1");
    }

    void Le_Departement_Suit_La_Classe_D_Une_Matiere()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO Classe (Nom, Département) VALUES ('GL1', 'INF'), ('GM1', 'MEC')");
        contexte.base.Ecrire("INSERT INTO Matière (Nom, Classe, Département) VALUES ('Algo', 'GL1', 'INF')");
        Fiches matieres = Ouvrir(contexte, "Matières");
        Saisir(matieres, "Classe", "GM1");
        QCOMPARE(matieres.Texte("Département"), "MEC");
        for (const char* tape : {"GM", "G", ""})   // wiped out letter by letter
            Saisir(matieres, "Classe", tape);
        QCOMPARE(matieres.Texte("Département"), "INF");
        Saisir(matieres, "Département", "MEC");
        Saisir(matieres, "Classe", "");
        matieres.Quitter();
        QCOMPARE(Compter(contexte, "Matière", "Classe IS NULL AND Département='MEC'"), 1);
    }

    void Refuse_Avant_D_Ecrire_data()
    {
        QTest::addColumn<QString>("table");
        QTest::addColumn<QString>("colonne");
        QTest::addColumn<QString>("texte");
        // clang-format off
        QTest::newRow("université") << "Etablissement" << "Université" << "";
        QTest::newRow("année") << "Etablissement" << "Année" << " ";
        QTest::newRow("un nom que d'autres portent") << "Grade" << "Titre" << "";
        QTest::newRow("une conversion sans le troisième nombre") << "Grade" << "Type1" << "1/0";
        QTest::newRow("une conversion en lettres") << "Grade" << "Conversion" << "un/1/1";
        QTest::newRow("trop long ailleurs") << "Chaire" << "Nom" << "Génie Logiciel";
        QTest::newRow("fin avant le début") << "Tranche" << "Fin" << "01/09/2026";
        // clang-format on
    }
    void Refuse_Avant_D_Ecrire()
    {
        QFETCH(QString, table);
        QFETCH(QString, colonne);
        QFETCH(QString, texte);
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO Chaire (Nom) VALUES ('GL')");
        contexte.base.Ecrire("INSERT INTO Etudiant (Nom, CIN_Passeport, Chaire) VALUES ('Ali', '1', 'GL')");
        const QString avant = Joindre(contexte, colonne, table);
        QVERIFY_EXCEPTION_THROWN(Renommer(contexte, table, colonne, texte), ErreurChamp);
        QCOMPARE(Joindre(contexte, colonne, table), avant);
    }

    void Lit_Ce_Qu_Un_Ancien_Fichier_Garde()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("UPDATE Etablissement SET Université=NULL, Nom=NULL, Année=NULL, Durée=0");
        base.Ecrire("ALTER TABLE Enseignant DROP COLUMN Date_Sortie");
        base.Ecrire("ALTER TABLE Enseignant ADD COLUMN Date_Sortie DATE DEFAULT '2020-12-31'");
        base.Ecrire("INSERT INTO Etudiant (Nom, CIN_Passeport, Professionnel) VALUES ('Ali', '1', -1)");
        Contexte contexte;
        banc.Ouvrir(contexte);
        QCOMPARE(contexte.etablissement.Duree_Seance, 90);
        QCOMPARE(Ouvrir(contexte, "Etudiants").Texte("Professionnel"), "1");
        Fiches enseignants = Ouvrir(contexte, "Enseignants");
        enseignants.Ajouter();
        Saisir(enseignants, "Nom", "Salah");
        enseignants.Valider();
        QCOMPARE(enseignants.Texte("Date_Sortie"), "");
    }

    void Renomme_Six_Mille_Seances()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<6000) "
                             "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Enseignant1`, `XEnseignant2B`) "
                             "SELECT 'C'||(i%250), 'Lundi1', 1, 'Ali', 'Ali' FROM n");
        contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Ali')");
        QElapsedTimer duree;
        duree.start();
        Renommer(contexte, "Enseignant", "Nom", "Salah");
        QVERIFY2(duree.elapsed() < 1000, qPrintable(QString::number(duree.elapsed())));
        QCOMPARE(Compter(contexte, "Emplois", "`Enseignant1`='Salah' AND `XEnseignant2B`='Salah'"), 6000);
    }
};

ESSAI(TestFiches)
#include "test_fiches.moc"
