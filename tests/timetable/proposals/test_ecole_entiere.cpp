#include "tests/Essai.h"
#include "tests/school/Ecole.h"
#include "tests/timetable/proposals/PostePlan.h"
#include "timetable/assignment/Affecteur.h"

// A whole school is planned and stored; then its rows are checked by plain queries that share nothing with the planning.
namespace
{
const char* const seances
    = "WITH s AS (SELECT rowid AS n, Classe, coalesce(XMatière, Matière) AS Matière, coalesce(XSalle, Salle) AS Salle, "   // of its group
      "  coalesce(XEnseignant1, Enseignant1) AS qui, TypeS1, rtrim(Seance, '0123456789') AS jour, "
      "  CAST(substr(Seance, length(rtrim(Seance, '0123456789')) + 1) AS INT) AS rangee, "
      "  substr(Debut, 1, 2) * 60 + substr(Debut, 4, 2) AS debut, Durée AS duree FROM Emplois WHERE Tranche = 1), "
      "prevu AS (SELECT c.Nom AS Classe, Module, Type, SUM(NombreSS) AS nombre FROM Classe c JOIN Pl_Etude p ON p.Catégorie = c.Categorie "
      "  WHERE p.Tranche IN (0, 1) GROUP BY 1, 2, 3) ";

QString Marquees(const QString& table)
{
    return "SELECT s.n FROM s JOIN " + table
        + " m ON m.Nom = s.qui AND m.Tranche = 1 WHERE (CASE jour WHEN 'Lundi' THEN Lundi WHEN 'Mardi' THEN Mardi WHEN 'Mercredi' THEN "
          "Mercredi WHEN 'Jeudi' THEN Jeudi WHEN 'Vendredi' THEN Vendredi ELSE Samedi END >> (rangee - 1)) & 1";
}

QString Deux_Fois(const QString& colonne)
{
    return QStringLiteral("SELECT a.n FROM s a JOIN s b ON a.n < b.n AND a.%1 = b.%1 AND a.%1 <> '' AND a.jour = b.jour "
                          "AND a.debut < b.debut + b.duree AND b.debut < a.debut + a.duree")
        .arg(colonne);
}

int Nombre(const Base& base, const QString& requete)
{
    return base.Lire(QString::fromUtf8(seances) + requete).Nombre();
}
}

class TestEcoleEntiere : public QObject
{
    Q_OBJECT

private slots:
    void Se_Planifie_Sans_Conflit_data()
    {
        QTest::addColumn<bool>("par_classe");
        QTest::addColumn<int>("type_etablissement");
        QTest::addColumn<int>("pour_cent");   // of the planned sessions, at least
        QTest::newRow("classes") << true << 0 << 90;
        QTest::newRow("classes of a school") << true << 2 << 80;
        QTest::newRow("teachers") << false << 0 << 80;
    }
    void Se_Planifie_Sans_Conflit()
    {
        QFETCH(bool, par_classe);
        QFETCH(int, type_etablissement);
        QFETCH(int, pour_cent);
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Base& base = contexte.base;
        Ecole{.classes = 25, .salles = 40, .enseignants = 70, .tranches = 1}.A_Planifier().Remplir(base);
        base.Ecrire("UPDATE Pl_Etude SET Durée = '180' WHERE Module = 'Chimie'");   // over two rows, in a laboratory that classes share
        contexte.etablissement.Type_Etablissement = type_etablissement;

        PostePlan poste(contexte);
        Affecteur affecteur(contexte, poste.conflits, poste.emploi.vue, poste.emploi.grille, poste.emploi.semaine);
        const Vue::Genre genre = par_classe ? Vue::Classe : Vue::Enseignant;
        const Lignes noms = base.Lire(par_classe ? "SELECT Nom FROM Classe" : "SELECT Nom FROM Enseignant");
        for (const Ligne& nom : noms) {
            poste.Montrer(genre, nom.Texte(0));
            if (par_classe) {
                affecteur.Affecter_Enseignants();
                affecteur.Affecter_Salles();
            }
            poste.edition.Valider();
        }
        for (const Ligne& nom : noms)   // a second run finds the first one's sessions
            poste.propositions.Generer(poste.emploi, nom.Texte(0), {});

        const int placees = Nombre(base, "SELECT n FROM s");
        const int prevues = base.Lire(QString::fromUtf8(seances) + "SELECT SUM(nombre) FROM prevu")[0].Entier(0);
        QVERIFY2(prevues > 300 && placees * 100 >= prevues * pour_cent, qPrintable(QStringLiteral("%1/%2").arg(placees).arg(prevues)));
        if (par_classe)
            QVERIFY(Nombre(base, "SELECT n FROM s WHERE Salle <> ''") * 10 >= placees * 9);
        QCOMPARE(Nombre(base, Deux_Fois("Classe")), 0);
        QCOMPARE(Nombre(base, Deux_Fois("qui")), 0);
        QCOMPARE(Nombre(base, Deux_Fois("Salle")), 0);
        QCOMPARE(Nombre(base, Marquees("Refus")), 0);
        QCOMPARE(Nombre(base, Marquees("Souhaits")), placees);
        QCOMPARE(Nombre(base,
                     "SELECT n FROM s JOIN Enseignant e ON e.Nom = qui JOIN Refus_Ped p ON p.Nom = e.Spécialité "
                     "WHERE jour = CASE Groupe_Ped WHEN 2 THEN 'Vendredi' ELSE 'Mercredi' END"),
            0);
        QCOMPARE(Nombre(base,
                     "SELECT 1 FROM s LEFT JOIN prevu p ON p.Classe = s.Classe AND Module = Matière AND Type = TypeS1 "
                     "GROUP BY s.Classe, Matière, TypeS1 HAVING COUNT(*) > coalesce(MAX(nombre), 0)"),
            0);
    }
};

ESSAI(TestEcoleEntiere)
#include "test_ecole_entiere.moc"
