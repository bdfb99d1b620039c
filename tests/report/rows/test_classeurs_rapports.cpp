#include "common/run/Cles.h"
#include "platform/Classeur.h"
#include "report/chooser/Repartiteur.h"
#include "tests/Essai.h"
#include "tests/Imprimerie.h"
#include "tests/Modeles.h"
#include "tests/report/PetiteEcole.h"
#include "tests/school/Serveur.h"

using namespace Rapports;

namespace
{
const Periode le_19{{2026, 10, 19}, {2026, 10, 19}};

Demande Notes(const QString& classe)
{
    return {.code = Code::Notes_Classe, .generales = {.Tranche_Choisie = 1}, .nom = classe, .periode = le_19};
}

Demande Presences(const std::optional<QString>& departement)
{
    return {.code = Code::Feuille_Presence,
        .generales = {.Tranche_Choisie = 1, .departement = departement, .Gr_Classe = true},
        .periode = le_19};
}

struct Bureau : PetiteEcole
{
    Bureau() { Installer_Modeles(); }

    // The files made, from the program folder on.
    QStringList Tirer(const Demande& demande, const Suivi& suivi = {})
    {
        return Tirer_Classeurs(contexte, demande, suivi).fichiers.replaceInStrings(banc.Chemin(""), "");
    }

    // "|" stands between the cells of a row, "/" between rows and between ranges.
    QString Lire(const QString& fichier, const QStringList& plages) const
    {
        const Classeur classeur(banc.Chemin(fichier));
        QStringList lignes;
        for (const QString& plage : plages)
            for (const QVariantList& ligne : classeur.Lire(plage))
                lignes << QVariant(ligne).toStringList().join('|');
        return lignes.join(" / ");
    }
};
}

class TestClasseursRapports : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { bureautique = Classeur::Garder_Ouvert(); }
    void cleanupTestCase() { bureautique.reset(); }

    void Each_Sheet_Has_Its_Cells_data() { Serveur::Les_Deux_Bases(); }
    void Each_Sheet_Has_Its_Cells()
    {
        Bureau b;
        Poser(b.contexte.base, "GI1", "Vendredi1", Seance_De("Algo", "S1", "Zied", "08:00"));
        Poser(b.contexte.base, "GI1", "Vendredi2", Seance_De("Math: Algèbre/Géo", "S1", "=1+1", "09:45"));
        Seine a_deux = Seance_De("Algo", "S1", "Zied", "11:30");
        a_deux.Poser_Enseignant(0, 1, "Ben");
        Poser(b.contexte.base, "GI1", "Vendredi3", a_deux);
        b.Ecrire("INSERT INTO Matière (Nom, Catégorie, Classe, Coefficient) VALUES ('Math: Algèbre/Géo', 'GC', NULL, 2), "
                 "('Math: Algèbre/Géo', 'GI', NULL, 3), ('Math: Algèbre/Géo', 'GI', 'GI1', 4)");
        Serveur::Selon_Le_Cas(b.contexte.base);
        const QByteArray avant = Fichiers::Lire(b.banc.Chemin("Brox.mdb"));

        QCOMPARE(b.Tirer(Notes("GI1")),
            QStringList({"Data/GI1/Algo - Élise.xlsx", "Data/GI1/Algo - Zied.xlsx", "Data/GI1/Algo - Zied, Ben.xlsx",
                "Data/GI1/Analyse.xlsx", "Data/GI1/Math Algèbre_Géo.xlsx", "Data/GI1/Réseaux.xlsx"}));
        QCOMPARE(b.Lire("Data/GI1/Analyse.xlsx", {"C1:C2", "J6:J7", "C7:C10", "I9", "A14:C17"}),
            QString(" / Institut des Essais /  2026/2027 / Semestre 1 / GI1 / GI / Analyse / 1.5 / Ben / "
                    "1|3|Ali Rim / 2|2|Ali Sami / 3|1|Zouari  / ||"));
        QCOMPARE(b.Lire("Data/GI1/Math Algèbre_Géo.xlsx", {"C9:C10", "I9"}), QString("Math: Algèbre/Géo / 4 / =1+1"));

        QCOMPARE(b.Tirer(Presences({})),
            QStringList({"Data/GC1/Lundi.xlsx", "Data/GI1/Lundi.xlsx", "Data/GI2/Lundi.xlsx", "Data/LAtelier/Lundi.xlsx"}));
        QCOMPARE(b.Lire("Data/GI1/Lundi.xlsx", {"B6", "B11:B12", "D7:H8", "Enseignant1", "Enseignant3", "A15:C18"}),
            QString("19/10/2026 / GI1 / GI / 08:00 - 09:30|09:45 - 11:15|09:45 - 11:15|15:15 - 16:45| / Analyse|Algo|Réseaux|Analyse| / "
                    "Ben / Ben Amor / 002|Ali|Rim / 001|Ali|Sami / 003|Zouari| / ||"));
        // The office that keeps the rolls sees the identity numbers, a guest doesn't.
        for (const auto& [niveau, ligne] : {std::pair{3, "002|Ali|Rim"}, {4, "|Ali|Rim"}}) {
            b.contexte.Connecter({"Qui", Utilisateur::Etendu, niveau, {}});
            QCOMPARE(b.Lire(b.Tirer(Presences({})).filter("GI1/").value(0), {"A15:C15"}), ligne);
        }
        QVERIFY(Fichiers::Lire(b.banc.Chemin("Brox.mdb")) == avant);
    }

    void A_Large_Class_And_A_Long_Day_Lose_Nothing()
    {
        Bureau b;
        for (int i = 10; i < 50; ++i)
            b.contexte.base.Ecrire("INSERT INTO Etudiant (Nom, Classe, CIN_Passeport) VALUES (?, 'GC1', ?)", {QString("E%1").arg(i), i});
        const std::vector<QStringList> parties{
            {"M1", "", "T1"}, {"M2", "", "T2"}, {"M3", "", "T3"}, {"M4", "", "T4"}, {"M5", "", "T5"}, {"M6", "", "T6"}};
        Poser(b.contexte.base, "GC1", "Lundi4", Seance_De("01/02/03", {parties.begin() + 3, parties.end()}, "08:15"));
        Poser(b.contexte.base, "GC1", "Lundi2", Seance_De("11/12/13/21/22/23", parties, "09:45"));   // three parts in one week
        Poser(b.contexte.base, "GC1", "Lundi3", Seance_De("01/02/03", {parties.begin(), parties.begin() + 3}, "11:30"));
        b.contexte.reglages.Ecrire(Cles::Office2007, false);
        b.contexte.reglages.Ecrire(Cles::Chemin77, b.banc.Chemin("Feuilles"));
        b.contexte.textes.langue = Langue::Arabe;

        const QStringList fichiers = b.Tirer(Presences("CIV"));
        QCOMPARE(fichiers, QStringList({"Feuilles/GC1/الإثنين.xls", "Feuilles/GC1/الإثنين (2).xls", "Feuilles/LAtelier/الإثنين.xls"}));
        QCOMPARE(b.Lire(fichiers[0], {"C4", "M7:M9", "B54", "A55"}), QString("ورقة الحضور / 11:30 - 13:00 / M3 / T3 / E49 / إمضاء المدرس"));
        QCOMPARE(b.Lire(fichiers[1], {"D8:E8", "B15"}), QString("Sport| / E10"));
    }

    void A_Sheet_That_Was_Filled_In_Stays()
    {
        Bureau b;
        const auto faire = [&] {
            b.Tirer(Notes("L'Atelier"));
            return QDir(b.banc.Chemin("Data/LAtelier")).entryList(QDir::Files).size();
        };
        QCOMPARE(faire(), 1);
        QCOMPARE(faire(), 1);
        const QString feuille = b.banc.Chemin("Data/LAtelier/Béton.xlsx");
        {
            Classeur remplie(feuille);
            remplie.Ecrire("E14", 17);
            remplie.Enregistrer(feuille);
        }
        QCOMPARE(faire(), 2);
        QCOMPARE(b.Lire("Data/LAtelier/" + QDir(b.banc.Chemin("Data/LAtelier")).entryList({"* (*"}).value(0), {"E14"}), "17");
        QCOMPARE(b.Lire("Data/LAtelier/Béton.xlsx", {"E14"}), "");
        QCOMPARE(faire(), 2);
    }

    void Sheets_Are_Printed_Or_Written_As_Pdf()
    {
        const Imprimerie imprimerie;
        imprimerie.Ajouter("secretariat", true);
        Bureau b;
        Demande demande = Notes("L'Atelier");
        demande.acheminement.Auto_Impression = true;
        QCOMPARE(b.Tirer(demande), QStringList());
        QCOMPARE(imprimerie.Travaux("secretariat"), 1);
        QVERIFY(imprimerie.Texte(1).contains("Béton"));
        QCOMPARE(imprimerie.Texte(1).count('\f'), 1);   // an ordinary class fits one page

        demande.acheminement.En_PDF = true;
        QCOMPARE(b.Tirer(demande), QStringList{"Data/LAtelier/Béton.pdf"});
        QCOMPARE(QDir(b.banc.Chemin("Data/LAtelier")).entryList(QDir::Files), QStringList{"Béton.pdf"});
        QCOMPARE(imprimerie.Travaux("secretariat"), 1);
    }

    void A_Stop_Or_A_Failure_Keeps_What_Was_Made()
    {
        Bureau b;
        const Tirage arrete = Tirer_Classeurs(b.contexte, Presences({}), [](int rang, int, const QString&) { return rang < 2; });
        QVERIFY(arrete.arrete);
        QCOMPARE(arrete.fichiers, QStringList{b.banc.Chemin("Data/GC1/Lundi.xlsx")});
        QVERIFY(!Fichiers::Existe(b.banc.Chemin("Data/GI1")));

        Fichiers::Ecrire(b.banc.Chemin("Data/GI2"), "a file where the folder should be");
        QVERIFY_THROWS_EXCEPTION(Erreur, b.Tirer(Presences({})));
        QVERIFY(Fichiers::Existe(b.banc.Chemin("Data/GI1/Lundi.xlsx")) && !Fichiers::Existe(b.banc.Chemin("Data/LAtelier")));

        Poser(b.contexte.base, "..", "Lundi1", Seance_De("..", "", "", "08:00"));
        QCOMPARE(b.Tirer(Notes("..")), QStringList{"Data/_/_.xlsx"});
        QFile::remove(b.banc.Chemin("Notes_Mat.xlsx"));
        QVERIFY_THROWS_EXCEPTION(Erreur, b.Tirer(Notes("GI1")));
    }

private:
    std::shared_ptr<void> bureautique;
};

ESSAI(TestClasseursRapports)
#include "test_classeurs_rapports.moc"
