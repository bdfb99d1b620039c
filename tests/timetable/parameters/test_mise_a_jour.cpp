#include "common/school/Etablissement.h"
#include "common/school/Examens.h"
#include "common/sessions/Semestre.h"
#include "common/tables/Exportation.h"
#include "common/tables/Schema.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "timetable/parameters/MiseAJour.h"

#include <QElapsedTimer>

namespace
{
// A file as the first version left it: no hours in the sessions, no Arabic names, no version, rooms of 10 characters.
const char* const premiere_version[] = {
    "CREATE TABLE Etablissement (Université TEXT(100), Nom TEXT(100), Lundi SMALLINT, Mardi SMALLINT, Mercredi SMALLINT,"
    " Jeudi SMALLINT, Vendredi SMALLINT, Samedi SMALLINT, Année INT)",
    "INSERT INTO Etablissement VALUES ('Université du Centre', 'Institut d''Informatique', 5, 5, 5, 5, 5, 3, 2012)",
    "CREATE TABLE Tranche (Ident SMALLINT, Tranche TEXT(20), Debut DATETIME, Fin DATETIME)",
    "INSERT INTO Tranche VALUES (1, 'S1', '15/09/2012', '2013-01-31 00:00:00'), (2, 'S2', 'bientôt', NULL)",
    "CREATE TABLE Enseignant (Ident INTEGER PRIMARY KEY, Nom TEXT(20), Prénom TEXT(10), motpasse TEXT(20), Grade TEXT(20), Surnom TEXT(5),"
    " Nature TEXT(15))",
    "INSERT INTO Enseignant VALUES (4, 'Ben Amor', 'Sami', 'sami', 'A', 'BA', 'عرضي'), (9, 'Trabelsi', NULL, NULL, 'A', NULL, NULL)",
    "CREATE TABLE Matière (Ident INT, Nom TEXT(20), Libellélong TEXT(30), Coefficient TEXT(5))",
    "INSERT INTO Matière VALUES (1, 'Analyse', 'Analyse Numérique', '1,5'), (1, 'Réseaux', '', NULL)",
    "CREATE TABLE Classe (Nom TEXT(20), Chaire TEXT(20), Année SMALLINT, NGroupe SMALLINT, Département TEXT(10), Categorie TEXT(20))",
    "INSERT INTO Classe VALUES ('GL2', NULL, 2, 2, 'INF', 'GL')",
    "CREATE TABLE CatClasse (Nom TEXT(10), Année SMALLINT, Département TEXT(10), Chaire TEXT(20))",
    "INSERT INTO CatClasse VALUES ('GL', 2, 'INF', NULL), ('gl', 3, 'INF', NULL)",
    "CREATE TABLE Salle (Nom TEXT(10), Places INT, Nature TEXT(10))",
    "INSERT INTO Salle VALUES ('Labo 1', 30, '3')",
    "CREATE TABLE Département (Ident TEXT(10), Nom TEXT(20))",
    "CREATE TABLE TypeSeance (Ref SMALLINT, NomCourt TEXT(6), Libellelong TEXT(20), Couleur INT, coefficient SINGLE)",
    "CREATE TABLE Seances (Seance TEXT(10), Horaire1 TEXT(5), Horaire2 TEXT(5))",
    "INSERT INTO Seances VALUES ('Lundi1', '08h30', '10h00'), ('Lundi2', '10h15', '11h45'), ('Mardi1', '09h00', '10h00')",
    "CREATE TABLE Charges (Nom TEXT(20), Situa TEXT(10))",
    "CREATE TABLE Vodura (Classe TEXT(20), Seance TEXT(20), Salle TEXT(10))",
    "INSERT INTO Vodura VALUES ('GL2', 'Lundi1', 'Labo 1')",
    // Made by hand in an older study-plan program, out of order.
    "CREATE TABLE Pl_Etude (Catégorie TEXT(20), Ident INTEGER PRIMARY KEY, Module TEXT(20))",
    "INSERT INTO Pl_Etude VALUES ('GL', 7, 'Analyse')",
};

class Ancienne
{
public:
    Ancienne(const QString& chemin) : base(Base_Neuve(chemin))
    {
        for (const char* sql : premiere_version)
            base.Ecrire(QString::fromUtf8(sql));
        QStringList colonnes;
        for (int c = 0; c < 40; ++c)
            colonnes << Schema::Trouver("Emplois").colonnes[size_t(c)].nom + (c < 34 ? " TEXT(10)" : " SMALLINT");
        base.Ecrire("CREATE TABLE Emplois (" + colonnes.join(',') + ')');
        Poser("Lundi1", 1, "00", 0);
        Poser("Mardi2", 1, "10/20", 0);
        Poser("Lundi1", 2, "00", 0);
        Poser("Lune7", 1, "00", 0);
    }

    Base base;

private:
    void Poser(const QString& seance, int tranche, const QString& code, int type_b)
    {
        base.Ecrire("INSERT INTO Emplois (Classe, Seance, Tranche, Matière, Salle, NewNature, TypeS1, TypeS1B) VALUES ('GL2', ?, ?, "
                    "'Analyse', 'Labo 1', ?, 2, ?)",
            {seance, tranche, code, type_b});
    }
};

// Every table with its columns and rows.
QStringList Contenu(const Base& base)
{
    QStringList lignes;
    for (const Ligne& table : base.Lire("SELECT name, substr(sql, instr(sql, '(')) FROM sqlite_master ORDER BY type, name")) {
        lignes << table.Texte(0) + table.Texte(1);
        if (!base.Table_Existe(table.Texte(0)))
            continue;
        for (const Ligne& ligne : base.Lire("SELECT * FROM " + Base::Nom(table.Texte(0)) + " ORDER BY rowid"))
            for (int c = 0; c < int(base.Colonnes(table.Texte(0)).size()); ++c)
                lignes << ligne.Texte(c);
    }
    return lignes;
}
}

class TestMiseAJour : public QObject
{
    Q_OBJECT

private slots:
    void Amene_La_Premiere_Version_A_La_Courante()
    {
        Banc banc;
        Ancienne ancienne(banc.Chemin("Vieux.mdb"));
        Base& base = ancienne.base;
        const QStringList restes = MiseAJour::Mettre_A_Jour_Base(base);

        // The columns of every table stand where a new file has them; what the old file had besides comes after.
        for (const Schema::Table& table : Schema::Tables()) {
            if (table.de_langue)
                continue;
            const std::vector<Colonne> colonnes = base.Colonnes(table.nom);
            QVERIFY2(colonnes.size() >= table.colonnes.size(), qPrintable(table.nom));
            for (size_t c = 0; c < table.colonnes.size(); ++c)
                QCOMPARE(colonnes[c].nom, table.colonnes[c].nom);
        }
        QCOMPARE(base.Colonnes("Enseignant").back().nom, "Surnom");
        QCOMPARE(base.Lire("SELECT count(*) FROM SCategorieM")[0].Entier(0), 16);
        QCOMPARE(base.Lire("SELECT min(Ident) FROM Type_Etab")[0].Texte(0), "0");

        // Sessions got the hours of their row, by the scheme of their semester.
        const Lignes seances = base.Lire("SELECT Seance, Debut, Durée, TypeS3B, TypeS1B FROM Emplois ORDER BY rowid");
        const QStringList attendues = {"Lundi1 08:30 90 11 0", "Mardi2 10:15 90 22 2", "Lundi1 09:00 60 11 0", "Lune7    0"};
        for (const Ligne& s : seances)
            QCOMPARE(QStringList({s.Texte(0), s.Texte(1), s.Texte(2), s.Texte(3), s.Texte(4)}).join(' '), attendues[s.Rang()]);
        base.Ecrire("UPDATE Emplois SET Salle='Laboratoire de Chimie' WHERE 0");
        QCOMPARE(Semestre(base, 2).Occupations(Semestre::Salle, "labo 1", 1, {570, 60}).size(), size_t(1));

        const Lignes enseignants = base.Lire("SELECT * FROM Enseignant");
        const Ligne premier = enseignants[0];
        QCOMPARE(premier.Texte("Nom_Ar") + premier.Texte("Prénom_Ar") + premier.Texte("Surnom") + premier.Texte("motpasse")
                + premier.Texte("Nature"),
            "Ben AmorSamiBAsamiVACataire");
        QVERIFY(premier.Nulle("Date_Entree"));
        QVERIFY(base.Lire("SELECT motpasse FROM Enseignant WHERE Nom='Trabelsi'")[0].Nulle(0));   // no password, no login
        QCOMPARE(base.Lire("SELECT Libellélong || Libellélong_Ar FROM Matière WHERE Nom='Réseaux'")[0].Texte(0), "RéseauxRéseaux");
        QCOMPARE(base.Lire("SELECT Coefficient FROM Matière WHERE Nom='Analyse'")[0].Texte(0), "1.5");
        QCOMPARE(base.Lire("SELECT Debut || Fin FROM Tranche")[0].Texte(0), "2012-09-152013-01-31");
        QCOMPARE(base.Lire("SELECT Zone FROM Salle")[0].Texte(0), "1");
        QCOMPARE(base.Lire("SELECT Salle FROM EXAMEN")[0].Texte(0), "Labo 1");
        QCOMPARE(base.Lire("SELECT Ident, Module FROM Pl_Etude")[0].Texte(0), "7");
        QCOMPARE(Etablissement::Lire(base, Reglages()).version_base, version_suite);

        const QString rapport = restes.join('\n');
        for (const char* mot : {"Semestres, colonne Debut", "Matières, colonne Ident", "Catégories, colonne Nom", "Lune7"})
            QVERIFY2(rapport.contains(QString::fromUtf8(mot)), qPrintable(rapport));
        QCOMPARE(restes.size(), 4);
    }

    void Se_Repete_Sans_Rien_Changer()
    {
        Banc banc;
        Ancienne ancienne(banc.Chemin("Vieux.mdb"));
        MiseAJour::Mettre_A_Jour_Base(ancienne.base);
        const QStringList contenu = Contenu(ancienne.base);
        MiseAJour::Mettre_A_Jour_Base(ancienne.base);
        QCOMPARE(Contenu(ancienne.base), contenu);

        Base courante("DSN=MonBrox");
        const QStringList livree = Contenu(courante);
        QCOMPARE(MiseAJour::Mettre_A_Jour_Base(courante), QStringList());
        QCOMPARE(Contenu(courante), livree);
    }

    // Until then it is only read, and whoever reads it finds every table and column.
    void Un_Fichier_De_Premiere_Version_Se_Lit_En_Entier()
    {
        Banc banc;
        {
            const Ancienne ancienne(banc.Chemin("Vieux.mdb"));
        }
        const QByteArray avant = Fichiers::Lire(banc.Chemin("Vieux.mdb"));
        Sources::Definir("MonVieux", banc.Chemin("Vieux.mdb"));
        Contexte contexte;
        contexte.Installation_Locale = true;
        contexte.Ouvrir_Base("MonVieux");
        for (const Schema::Table& table : Schema::Tables())
            for (const Schema::Colonne_Modele& colonne : table.colonnes)
                QVERIFY2(table.de_langue || contexte.base.Colonne_Existe(table.nom, colonne.nom), qPrintable(table.nom + colonne.nom));
        QCOMPARE(Examens::Lire(contexte.base, 0, SemaineExamen::Examen1).size(), size_t(0));
        QCOMPARE(contexte.base.Lire("SELECT Salle FROM EXAMEN")[0].Texte(0), "Labo 1");
        QCOMPARE(Semestre(contexte.base, 1).De(Semestre::Salle, "Labo 1").size(), size_t(3));
        QCOMPARE(Compter(contexte.base, "CatClasse"), 2);
        try {
            contexte.base.Ecrire("DELETE FROM Emplois");
            QFAIL("it was written");
        } catch (const ErreurBase& erreur) {
            QVERIFY2(erreur.Texte().contains("« Mise à Jour de la Base »"), qUtf8Printable(erreur.Texte()));
        }
        // Where its tables are copied, other stations still find every column.
        Exportation::Exporter_Table_Base(contexte.base, banc.Chemin("Brox.mdb"), "Salle", {});
        Base courante = Base::Fichier(banc.Chemin("Brox.mdb"));
        QCOMPARE(Schema::Incompletes(courante), QStringList());
        QCOMPARE(courante.Lire("SELECT Nom FROM Salle")[0].Texte(0), "Labo 1");
        Exportation::Exporter_Table_Base(contexte.base, banc.Chemin("Brox.mdb"), "Etablissement", {});
        const Etablissement recue = Etablissement::Lire(courante, Reglages());
        QCOMPARE(recue.Nom, "Institut d'Informatique");
        QCOMPARE(recue.version_base, version_suite);   // or this year's timetable would pass for an old one
        QVERIFY(Fichiers::Lire(banc.Chemin("Vieux.mdb")) == avant);

        Base fichier = Base::Fichier(banc.Chemin("Vieux.mdb"));
        MiseAJour::Mettre_A_Jour_Base(fichier);
        contexte.Ouvrir_Base("MonVieux");
        QCOMPARE(contexte.base.Ecrire("DELETE FROM Emplois"), 4);
    }

    // A file between the versions: hours with an h, a missing column, a reference row deleted by hand.
    void Complete_Une_Version_Intermediaire()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        for (const char* sql :
            {"ALTER TABLE Classe DROP COLUMN Formation", "DELETE FROM Panier WHERE Ident=3", "UPDATE Etablissement SET Major=2",
                "INSERT INTO Emplois (Classe, Seance, Debut) VALUES ('A', 'Lundi1', NULL), ('A', 'Lundi2', '08h30'), ('A', 'Lundi3', "
                "'09:30')",
                "INSERT INTO Classe (Nom, Nom_Ar) VALUES ('GL2', 'ه ب 2')"})
            base.Ecrire(QString::fromUtf8(sql));
        QCOMPARE(MiseAJour::Mettre_A_Jour_Base(base), QStringList());
        QCOMPARE(base.Colonnes("Classe").back().nom, "Formation");
        QCOMPARE(base.Lire("SELECT Nom_Ar FROM Classe")[0].Texte(0), "ه ب 2");
        QCOMPARE(base.Lire("SELECT count(*) FROM Panier")[0].Entier(0), 5);
        QCOMPARE(base.Lire("SELECT group_concat(coalesce(Debut, '-')) FROM Emplois")[0].Texte(0), "-,08:30,09:30");
    }

    void Laisse_Tout_Quand_Elle_Echoue()
    {
        Banc banc;
        Ancienne ancienne(banc.Chemin("Vieux.mdb"));
        ancienne.base.Ecrire("CREATE TABLE Refonte (a)");   // in the way of the rebuilding
        const QStringList contenu = Contenu(ancienne.base);
        QVERIFY_EXCEPTION_THROWN(MiseAJour::Mettre_A_Jour_Base(ancienne.base), Erreur);
        QCOMPARE(Contenu(ancienne.base), contenu);

        Base recente("DSN=MonBrox");
        recente.Ecrire("UPDATE Etablissement SET version=8");
        QVERIFY_EXCEPTION_THROWN(MiseAJour::Mettre_A_Jour_Base(recente), Erreur);
        QCOMPARE(recente.Lire("SELECT version FROM Etablissement")[0].Entier(0), 8);
    }

    // The next student must not inherit the marks of a deleted one.
    void Ne_Redonne_Aucun_Numero()
    {
        Banc banc;
        Ancienne ancienne(banc.Chemin("Vieux.mdb"));
        Base& base = ancienne.base;
        base.Ecrire("CREATE TABLE Etudiant (Ident INTEGER PRIMARY KEY, Nom TEXT(20), CIN_Passeport TEXT(15))");
        base.Ecrire("INSERT INTO Etudiant VALUES (1, 'Mrad', '1')");
        base.Ecrire("CREATE TABLE Notes (Id_Et INT)");
        base.Ecrire("INSERT INTO Notes (Id_Et) VALUES (1), (2)");
        for (const int numero : {3, 4}) {
            MiseAJour::Mettre_A_Jour_Base(base);
            base.Ecrire("INSERT INTO Etudiant (Nom, CIN_Passeport) VALUES ('Sassi', '2')");
            QCOMPARE(base.Dernier_Ident(), numero);
            base.Ecrire("DELETE FROM Etudiant WHERE Nom='Sassi'");
            base.Ecrire("ALTER TABLE Etudiant DROP COLUMN Boursier");   // to be rebuilt again
            base.Compacter(banc.Chemin("Vieux.tmp"));
        }
        QCOMPARE(base.Tables().filter("sqlite"), QStringList());
    }
};

ESSAI(TestMiseAJour)
#include "test_mise_a_jour.moc"
