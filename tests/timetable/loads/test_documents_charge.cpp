#include "common/output/ListeRapport.h"
#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "common/school/Pointages.h"
#include "platform/Document.h"
#include "platform/Fichiers.h"
#include "tests/Essai.h"
#include "tests/Modeles.h"
#include "tests/timetable/loads/Faculte.h"
#include "timetable/loads/Honoraires.h"
#include "timetable/loads/ListeCharges.h"
#include "timetable/loads/TextesCharge.h"
#include "timetable/loads/TirageCharges.h"
#include "tests/Pdf.h"

#include <set>

namespace
{
const Intervalle semestre{{2026, 9, 1}, {2026, 12, 31}};

struct Bureau : Faculte
{
    Bureau() { Installer_Modeles(); }

    QString Fichier(const QString& nom) const { return banc.Chemin("Data/Brox/" + nom); }
    // MIRVATE_PAGES names a folder that keeps the pages, to be looked at.
    template <typename Pages>
    QString Texte(const Pages& pages, const QString& nom) const
    {
        const QString pdf = qEnvironmentVariable("MIRVATE_PAGES", banc.Chemin("")) + '/' + nom + ".pdf";
        pages.Enregistrer(pdf);
        return Lire_Fichier_Pdf(pdf, "-layout").simplified();
    }

    Charges charges{contexte};
};

QString Cellules_De(const Classeur& classeur, const QString& plage)
{
    QStringList textes;
    for (const QVariantList& ligne : classeur.Lire(plage))
        for (const QVariant& valeur : ligne)
            if (valeur.isValid())
                textes << (valeur.typeId() == QMetaType::Double ? QString::number(valeur.toDouble(), 'g', 9) : valeur.toString());
    return textes.join(';');
}

// Tuesday 22 September is a holiday. On Monday 28 Triki comes late and leaves early, on Monday 5 October his session is not held;
// the one student of GL1 A misses it, and a make-up session too.
void Vivre(Base& base)
{
    base.Ecrire("UPDATE `Conges` SET `Nom`='Fête' WHERE `Jour`='22/09'");
    base.Ecrire("INSERT INTO `Retard` (`Nom`, `Seance`, `Jour`, `Apres`, `Avant`) VALUES ('Triki', 'Lundi1', '2026-09-28', 10, 20)");
    base.Ecrire(
        "INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`) VALUES ('triki', 'Lundi1', '2026-09-14'), ('Triki', 'Mardi2', '2026-09-22'), "
        "('Triki', 'Lundi1', '2026-09-28'), ('Triki', 'Lundi1', '2026-10-05'), ('Triki', 'Jeudi1', '2026-10-15'), ('Triki', 'Lundi1', '2026-10-19')");
    base.Ecrire("INSERT INTO `AbsenceG` (`Seance`, `Salle`, `Jour`, `Enseignant2`) VALUES ('Lundi1', 'Amphi', '2026-10-05', 'Triki')");
    base.Ecrire("INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Classe`) VALUES ('1', 'Seul', 'GL1 A')");
    base.Ecrire(
        "INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `HeureD`) VALUES ('Seul', 'GL1 A', '2026-10-05', '08:00'), ('GL1 B', 'GL1 B', '2026-10-05', '08:00'), ('Seul', 'GL1 A', '2026-10-03', '10:00')");
    Seine seine = Seance_De("Réseaux", "S1", "Triki", "10:00");
    seine.Poser_Type(3);
    for (const auto& [classe, date] :
        {std::pair{"GL1 A", QDate(2026, 10, 3)}, {"GL1 A", QDate(2026, 9, 26)}, {"GL1 B", QDate(2026, 9, 26)}})
        base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}), ColonnesSeance::Valeurs(seine, classe, {6, 2}, 1) << date);
}
}

class TestDocumentsCharge : public QObject
{
    Q_OBJECT

    std::shared_ptr<void> bureautique;

private slots:
    void initTestCase() { bureautique = Classeur::Garder_Ouvert(); }
    void cleanupTestCase() { bureautique.reset(); }

    void Liste_Stocke_Et_Exporte()
    {
        Bureau b;
        Base& base = b.contexte.base;
        base.Ecrire("INSERT INTO `Charges` (`Nom`) VALUES ('Parti')");
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Situa`) VALUES ('Triki B', 'Mr')");
        const QStringList noms{"N'Diaye", "Triki", "Triki B"};
        ListeCharges::Lister_Charges(b.contexte, b.charges, noms, 2, ListeCharges::Periode);
        QCOMPARE(Compter(base, "Charges WHERE Nom='Parti' OR (Nom='Triki' AND ChargeTD2=4.5 AND ChargeTC IS NULL AND Somme=2100)"), 2);

        const ListeCharges::Liste liste = ListeCharges::Lister_Charges(b.contexte, b.charges, noms, Charge::Annee, ListeCharges::Remplacer);
        QCOMPARE(Compter(base, "Charges WHERE ChargeC1 >= 0 AND ChargeC2 >= 0 AND ChargeTC >= 0"), 3);
        QCOMPARE(Compter(base, "Charges"), 3);
        QCOMPARE(liste.anomalies, QStringList("Triki B : Enseignant sans Grade?"));
        QCOMPARE(liste.lignes[ListeCharges::Trouver(b.contexte, liste.lignes, "Triki")], "Mr Triki  - Assistant   permanent");
        QCOMPARE(liste.exportee.split("\r\n")[2],
            "Mr\tTriki\t(A) Assistant\tPERmanent\t 4 \t 3,5 \t 3 \t 6 \t 1,833 \t 0 \t 0 \t 2 \t 7698,6 \t 1154,79 \t 6543,81 \tالتريكي سامي\t\tINF");

        Fichiers::Ecrire_Texte(Fichiers::Chemin(ListeCharges::Fichier), liste.exportee);
        ListeCharges::Exporter_Charges_Annuelles(b.contexte, Dossiers::Creer_Chemin("MonBrox", 1, false, b.contexte.reglages), {});
        QCOMPARE(Cellules_De(Classeur(b.Fichier("P1/Charges.xlsx")), "M3:P3"), "7698.6;1154.79;6543.81;التريكي سامي");
        QCOMPARE(
            Cellules_De(Classeur(b.Fichier("P1/Charges.xlsx")), "A1:D2"), "Civilité;Nom;Grade;Statut;Mme;N'Diaye;(A) Assistant;Vacataire");
        QCOMPARE(Cellules_De(Classeur(b.Fichier("Charges_Annulles.xlsx")), "E3:L3"), "4;3.5;3;6;1.833;0;0;7698.6");
        QCOMPARE(Cellules_De(Classeur(b.Fichier("Charges_Annulles.xlsx")), "Q3:Q3"), "6543.81");   // behind a column that nobody fills
        QVERIFY(Cellules_De(Classeur(b.Fichier("Charges_Annulles.xlsx")), "A1:AZ1").endsWith(";Calculée le;Période"));

        base.Ecrire("UPDATE `Grade` SET `TauxHC`=7002");   // a fee of eight digits
        QVERIFY(ListeCharges::Lister_Charges(b.contexte, b.charges, {"Triki"}, Charge::Annee, ListeCharges::Remplacer)
                    .exportee.contains(" 19251,999 \t 2887,8 \t 16364,199 "));
        QCOMPARE(Compter(base, "Charges WHERE Somme=19251.999 AND Montant_Net=16364.199"), 1);

        // The common one is a single session; 0 and nothing are no type.
        base.Ecrire(
            "UPDATE `Emplois` SET `TypeS1`=CASE `Seance` WHEN 'Lundi1' THEN NULL ELSE 0 END WHERE `Tranche`=1 AND `Seance` IN ('Lundi1', 'Mardi2')");
        for (const auto& [tranche, sans_type] : {std::pair(1, 2), {2, 0}, {Charge::Annee, 2}}) {
            const QStringList dites
                = ListeCharges::Lister_Charges(b.contexte, b.charges, {"Triki"}, tranche, ListeCharges::Aucun).anomalies;
            QCOMPARE(dites, sans_type ? QStringList("Triki : séances sans type, qu'aucune charge ne compte : 2") : QStringList());
        }
    }

    void Le_Programme_Des_Rapports_Lit_La_Liste()
    {
        Bureau b;
        b.contexte.base.Ecrire("INSERT INTO `Pédagogie` (`Enseignant`, `Tranche`, `Charge`, `TypeS`) VALUES ('Triki', 0, 1, 4)");
        for (const Langue langue : {Langue::Francais, Langue::Anglais, Langue::Arabe}) {
            b.contexte.textes.langue = langue;
            Contenu::Ecrire(
                ListeCharges::Lister_Charges(b.contexte, b.charges, {"Triki", "N'Diaye"}, Charge::Annee, ListeCharges::Aucun).lignes);
            const std::optional<Contenu::Bloc> bloc = Contenu::Trouver_Bloc(Contenu::Lire_Charges(), Contenu::Cle(b.contexte, "Triki"));
            QVERIFY(bloc);
            QCOMPARE(bloc->details.size(), 8u);
            QCOMPARE(bloc->details[1].classe + bloc->details[1].matiere, "GL1 ALogique");
            QCOMPARE(bloc->resume.size(), 7);
        }
    }

    void Document_Et_Classeur_data()
    {
        QTest::addColumn<bool>("recent");
        QTest::newRow("docx") << true;
        QTest::newRow("doc") << false;
    }
    void Document_Et_Classeur()
    {
        QFETCH(bool, recent);
        const QString x = recent ? "x" : "";
        Bureau b;
        b.contexte.reglages.Ecrire(Cles::Office2007, recent);
        b.contexte.base.Ecrire("INSERT INTO `Pédagogie` (`Enseignant`, `Tranche`, `Charge`, `TypeS`, `Classe`, `Titre`, `Coordi1`) VALUES "
                               "('Triki', 2, 2, 7, 'GL1', 'Un compilateur', 'N''Diaye')");
        TirageCharges tirage(b.contexte, b.charges, {.details = true, .pdf = true});
        tirage.Tirer("Triki");
        const QString page = b.Texte(Document(b.Fichier("P1/Emplois/Charges/Triki.doc" + x)), "document" + x);
        for (const char* attendu : {"Mr Triki Sami", "0|1|2|3|4|5|6|7|8|9|0", "4 2,5 6 4 5,5 0 4 4 3", "GL1 02 Algèbre 3 0 0 0 0 0",
                 "GL1 A 02 Logique 0 0 0 0 4,5 0", "Semestre 2 : 1", "GL1 Un compilateur N'Diaye", "Montant : 9101,400",
                 "Mr Triki Sami 1 / 1"})
            QVERIFY2(page.contains(attendu), attendu);

        const Classeur classeur(b.Fichier("P1/Emplois/Charges/Excel/Triki.xls" + x));
        QCOMPARE(Cellules_De(classeur, "I6:N6"), "x;Contractuel;Vacataire");
        QCOMPARE(Cellules_De(classeur, "B16:N16"), "GL1 A;Logique;14;0;0.75;0;0;0;0");
        QCOMPARE(Cellules_De(classeur, "I35:N35"), "4;2.5;6;4;4.5;0");
        QCOMPARE(Cellules_De(classeur, "Q38:AD38"), "4;2.5;6;4;5.5;0;4;4;3");
        QVERIFY(b.Texte(classeur, "classeur" + x).contains("9101,400"));
        QVERIFY(QFile::exists(b.Fichier("P1/Emplois/Charges/Excel/Triki.pdf")));

        // The sheet of a semester leaves that of the year.
        TirageCharges(b.contexte, b.charges, {.toute_annee = false}).Tirer("Triki");
        QVERIFY(b.Texte(Document(b.Fichier("P1/Emplois/Charges/Triki.doc" + x)), "annee" + x) == page);
        QVERIFY(!Cellules_De(Classeur(b.Fichier("P1/Emplois/Charges/Excel/Periode/Triki.xls" + x)), "A1:N50").isEmpty());

        // No workbook without a department; the document is made, and holds nothing of the teacher before.
        tirage.Tirer("N'Diaye");
        QCOMPARE(tirage.sans_classeur, QStringList("N'Diaye"));
        const QString suivante = b.Texte(Document(b.Fichier("P1/Emplois/Charges/N'Diaye.doc" + x)), "suivante");
        QVERIFY(suivante.contains("GL1 A 02 Droit 0 0,75") && !suivante.contains("Banque du Sud") && !suivante.contains("compilateur"));
    }

    void Chaque_Seance_A_Sa_Ligne()
    {
        Bureau b;
        for (int rang = 0; rang < 24; ++rang) {
            Seine seine = Seance_De(rang == 23 ? "Dernière" : "Chimie", "S1", "Triki", Texte_Minutes(660 + 95 * (rang / 5)));
            seine.Poser_Type(1);
            Poser(b.contexte.base, "GL1 B", Position{std::array{1, 3, 4, 5, 6}[size_t(rang % 5)], 2 + rang / 5}.Code(), seine);
        }
        TirageCharges(b.contexte, b.charges, {}).Tirer("Triki");
        const QString page = b.Texte(Document(b.Fichier("P1/Emplois/Charges/Triki.docx")), "longue");
        QVERIFY2(page.contains("GL1 B 02 Dernière 1,5 0 0") && page.contains("Mr Triki Sami 2 / 2"), qPrintable(page));
        const Classeur classeur(b.Fichier("P1/Emplois/Charges/Excel/Triki.xlsx"));
        const QString numeros = Cellules_De(classeur, "A15:A46");
        QVERIFY2(numeros.startsWith("1;2;") && numeros.endsWith(";31;32"), qPrintable(numeros));
        QCOMPARE(Cellules_De(classeur, "I47:N47"), "40;2.5;6;4;4.5;0");   // the sums hold the added rows
        b.Texte(classeur, "longue_classeur");
    }

    void Releve_Des_Seances()
    {
        Bureau b;
        Vivre(b.contexte.base);
        const auto lignes = [&](const Intervalle& intervalle) {
            return Lignes_Releve(Releves(b.contexte, intervalle, 1).Etablir(b.charges.Dossier("Triki")), b.contexte).mid(2);
        };
        // Of another semester only the make-up sessions: a mark on a lesson of the same row is none of theirs.
        b.contexte.base.Ecrire(
            "INSERT INTO `Emplois` (`Tranche`, `Classe`, `Seance`, `Enseignant1`, `Debut`, `Durée`) VALUES (1, 'GL2', 'Samedi2', 'Triki', '09:00', 45)");
        b.contexte.base.Ecrire(
            "INSERT INTO `Abscence` (`Classe`, `Seance`, `Enseignant1`, `DateX`, `Debut`, `Durée`) VALUES ('GL2', 'Samedi2', 'Triki', '2026-09-26', '09:00', 45)");
        const Releve autre = Releves(b.contexte, semestre, 2).Etablir(b.charges.Dossier("Triki"));
        QVERIFY(autre.size() == 2 && autre[0].marque == SeanceTenue::Rattrapage);
        b.contexte.base.Ecrire("DELETE FROM `Emplois` WHERE `Classe`='GL2'");
        b.contexte.base.Ecrire("DELETE FROM `Abscence`");
        // The semester runs from a Wednesday to a Wednesday: its first and last weeks count whole.
        QCOMPARE(lignes(semestre),
            QStringList({
                "14 septembre 2026\tAlgèbre\tGL1\t08:00\t11:00\t3\t1\t0\t0\t",
                "28 septembre 2026\tAlgèbre\tGL1\t08:10\t10:40\t2,5\t1\t0\t0\t",
                "05 octobre 2026\tAlgèbre\tGL1\t08:00\t11:00\t0\t1\t0\t0\tAbsence Col.R",
                "15 octobre 2026\tWeb\tGL1 B\t08:00\t09:30\t1,5\t0\t1\t0\t",
                "26 septembre 2026\tRéseaux\tGL1\t10:00\t11:30\t1,5\t0\t0\t1\tRattrapage",
                "03 octobre 2026\tRéseaux\tGL1 A\t10:00\t11:30\t0\t0\t0\t1\tAbsence Col. Rt.",
            }));
        b.contexte.reglages.Ecrire(Cles::Presence_Reelle, false);
        b.contexte.reglages.Ecrire(Cles::Absence_Globale_Reelle, false);
        const QStringList deux_jours = lignes({{2026, 10, 5}, {2026, 10, 6}});
        QCOMPARE(deux_jours.size(), 2);   // Tuesday's first session is that of week A
        QVERIFY(deux_jours[0].endsWith("\t0\t1\t0\t0\tAbsence Col."));
    }

    void Ce_Que_Le_Releve_Paie_data()
    {
        QTest::addColumn<QString>("sql");
        QTest::addColumn<QDate>("lundi");
        QTest::addColumn<QString>("attendu");   // from Monday to Wednesday
        const QDate a(2026, 9, 28), b(2026, 10, 5);
        const QString mardi_a = "29 Logique 1.5 TD, 29 Réseaux 6 TP", mercredi_a = ", 30 Analyse 2 C";
        const QString semaine_a = mardi_a + mercredi_a, semaine_b = "05 Algèbre 3 C, 06 Réseaux 6 TP, 07 Analyse 2 TD";
        const QString rattrapage
            = "INSERT INTO `Ratrap` (`Classe`, `Seance`, `Matière`, `Enseignant1`, `Debut`, `Durée`, `TypeS1`, `DateX`) VALUES ";
        QTest::newRow("week A") << "" << a << "28 Algèbre 3 C, " + semaine_a;
        QTest::newRow("week B: its subject and its type") << "" << b << semaine_b;
        QTest::newRow("he missed it, and made it up")
            << "INSERT INTO `Abscence` (`Classe`, `Seance`, `Enseignant1`, `DateX`) VALUES ('GL1 A', 'Lundi1', 'Triki', '2026-09-28');"
                + rattrapage + "('GL1 A', 'Mercredi5', 'Algèbre', 'Triki', '17:00', 180, 1, '2026-09-30')"
            << a << "28 Algèbre 0 C Absent, " + semaine_a + ", 30 Algèbre 3 C Rattrapage";
        QTest::newRow("a test in its place is one session") << rattrapage
                + "('GL1 A', 'Lundi1', 'Algèbre', 'Triki', '08:00', 120, 1, '2026-09-28'), "
                  "('GL1 B', 'Lundi1', 'Algèbre', 'Triki', '08:00', 120, 1, '2026-09-28')"
                                                            << a << semaine_a + ", 28 Algèbre 2 C Rattrapage";
        QTest::newRow("two short ones in one row of the grid")
            << rattrapage
                + "('GL1 A', 'Mercredi5', 'Algèbre', 'Triki', '17:00', 45, 1, '2026-09-30'), "
                  "('GL1 B', 'Mercredi5', 'Algèbre', 'Triki', '17:45', 45, 1, '2026-09-30')"
            << a << "28 Algèbre 3 C, " + semaine_a + ", 30 Algèbre 0.75 C Rattrapage, 30 Algèbre 0.75 C Rattrapage";
        QTest::newRow("one of the two classes of a make-up has come")
            << rattrapage
                + "('GL1 A', 'Mercredi5', 'Algèbre', 'Triki', '17:00', 60, 1, '2026-09-30'), "
                  "('GL1 B', 'Mercredi5', 'Algèbre', 'Triki', '17:00', 60, 1, '2026-09-30');"
                  "INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `HeureD`) VALUES ('GL1 A', 'GL1 A', '2026-09-30', '17:00')"
            << a << "28 Algèbre 3 C, " + semaine_a + ", 30 Algèbre 1 C Rattrapage";
        const QString courtes
            = "INSERT INTO `Emplois` (`Tranche`, `Classe`, `Seance`, `Matière`, `Salle`, `Enseignant1`, `Debut`, `Durée`, `TypeS1`) VALUES "
              "(1, 'GL1 A', 'Lundi5', 'Droit', 'S1', 'Triki', '17:00', 45, 1), (1, 'GL1 B', 'Lundi5', 'Droit', 'S1', 'Triki', '17:45', 45, 1);";
        const QString presence = "INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`, `Debut`, `Durée`) VALUES ('Triki', ";
        const QString absence = "INSERT INTO `Abscence` (`Classe`, `Seance`, `Enseignant1`, `DateX`, `Debut`, `Durée`) VALUES ";
        QTest::newRow("present at one of two short ones")
            << "presence;" + courtes + presence + "'Lundi5', '2026-09-28', '17:45', 45)" << a << "28 Droit 0.75 C";
        QTest::newRow("present at both, seen as one")
            << "presence;" + courtes + presence + "'Lundi5', '2026-09-28', '17:00', 90)" << a << "28 Droit 0.75 C, 28 Droit 0.75 C";
        QTest::newRow("late, then absent, then not held, each from one of them")
            << "presence;" + courtes + presence + "'Lundi5', '2026-09-28', '17:00', 45);"
                + "INSERT INTO `Retard` (`Nom`, `Seance`, `Jour`, `HeureD`, `Apres`) VALUES ('Triki', 'Lundi5', '2026-09-28', '17:00', 15);"
                + absence + "('GL1 B', 'Lundi5', 'Triki', '2026-09-28', '17:45', 45)"
            << a << "28 Droit 0.5 C, 28 Droit 0 C Absent";
        QTest::newRow("not held, the other was") << courtes
                + "INSERT INTO `AbsenceG` (`Salle`, `Seance`, `Jour`, `Debut`, `Durée`, `Enseignant1`) VALUES "
                  "('S1', 'Lundi5', '2026-09-28', '17:00', 45, 'Triki')"
                                                 << a << "28 Algèbre 3 C, 28 Droit 0 C Absence Col.R, 28 Droit 0.75 C, " + semaine_a;
        QTest::newRow("not held, where nobody is noted present")
            << "presence;INSERT INTO `AbsenceG` (`Salle`, `Seance`, `Jour`, `Enseignant1`) VALUES ('S1', 'Lundi1', '2026-09-28', 'Triki')"
            << a << "28 Algèbre 0 C Absence Col.R";
        QTest::newRow("not held, in the room that it had then")
            << "INSERT INTO `AbsenceG` (`Salle`, `Seance`, `Jour`, `Enseignant1`) VALUES ('S9', 'Lundi1', '2026-09-28', 'Triki')" << a
            << "28 Algèbre 0 C Absence Col.R, " + semaine_a;
        const QString non_tenue = "INSERT INTO `AbsenceG` (`Salle`, `Seance`, `Jour`, `Debut`, `Durée`, `Classe`, `Enseignant1`) VALUES ";
        QTest::newRow("not held, and its hours are those of the other one since")
            << courtes + non_tenue + "('S1', 'Lundi5', '2026-09-28', '17:45', 45, 'GL1 A', 'Triki')" << a
            << "28 Algèbre 3 C, 28 Droit 0 C Absence Col.R, 28 Droit 0.75 C, " + semaine_a;
        QTest::newRow("not held, and it has left its place since") << non_tenue
                + "('S1', 'Lundi5', '2026-09-28', '17:00', 45, 'GL1 A', 'Triki');INSERT INTO `AbsenceGlobale` (`Classe`, `Seance`, "
                  "`Matière`, `Salle`, `Enseignant1`, `Debut`, `Durée`, `DateX`, `Choix`) VALUES ('GL1 A', 'Lundi5', 'Droit', 'S1', "
                  "'Triki', '17:00', 45, '2026-09-28', 1)" << a << "28 Algèbre 3 C, " + semaine_a;
        QTest::newRow("not held, in both classes and in the second group; another teacher had a test in place of the third")
            << non_tenue
                + "('S1', 'Lundi1', '2026-09-28', '08:00', 180, 'GL1 B', 'Triki'), ('S1', 'Mardi1', '2026-09-29', NULL, NULL, NULL, 'Triki'), "
                  "('S1', 'Mercredi1', '2026-09-30', NULL, NULL, NULL, 'Triki');"
                + "INSERT INTO `Ratrap` (`Classe`, `Seance`, `Matière`, `Enseignant1`, `Debut`, `Durée`, `TypeS1`, `DateX`) "
                  "SELECT `Classe`, `Seance`, 'Droit', 'Autre', '08:00', 60, 1, '2026-09-30' FROM `Emplois` WHERE `Seance`='Mercredi1'"
            << a << "28 Algèbre 0 C Absence Col.R, 29 Logique 0 TD Absence Col.R, 29 Réseaux 6 TP";
        QTest::newRow("its hours have changed since")
            << "presence;" + presence + "'Lundi1', '2026-09-28', '13:00', 60)" << a << "28 Algèbre 3 C";
        const QString notee
            = "INSERT INTO `Présence` (`Tranche`, `Nom`, `Seance`, `Jour`, `Debut`, `Durée`, `Classe`, `Matière`, `TypeS`) VALUES (1, 'Triki', ";
        QTest::newRow("sessions that the timetable no longer has, and one that another has replaced") << "presence;" + notee
                + "'Mercredi8', '2026-09-30', '17:00', 60, 'GL1 A\\GL1 B', 'Chimie', 3);" + notee
                + "'Lundi1', '2026-09-28', '08:00', 90, 'GL1 A', 'Chimie', 2);" + notee   // then the same once more, in another row
                + "'Lundi2', '2026-09-28', '08:30', 90, 'GL1 A', 'Chimie', 2)" << a << "28 Chimie 1.5 TD, 30 Chimie 1 TP";
        QTest::newRow("its length, its type and its classes have changed since, and he came late")
            << "presence;" + notee + "'Lundi1', '2026-09-28', '08:00', 120, 'GL1 B', 'Algèbre', 2);"
                + "INSERT INTO `Retard` (`Nom`, `Seance`, `Jour`, `HeureD`, `Apres`) VALUES ('Triki', 'Lundi1', '2026-09-28', '08:00', 30)"
            << a << "28 Algèbre 1.5 TD";
        QTest::newRow("a make-up in week B, where week A has a session of his")
            << "presence;" + presence + "'Mardi1', '2026-10-06', '08:00', 90);" + rattrapage
                + "('GL1 B', 'Mardi1', 'Algèbre', 'Triki', '08:00', 90, 1, '2026-10-06')"
            << b << "06 Algèbre 1.5 C Rattrapage";
        QTest::newRow("late at a make-up, and another that was not held")
            << rattrapage
                + "('GL1 A', 'Mercredi5', 'Algèbre', 'Triki', '17:00', 60, 1, '2026-09-30'), "
                  "('GL1 A', 'Mercredi6', 'Algèbre', 'Triki', '18:00', 60, 1, '2026-09-30');"
                  "UPDATE `Ratrap` SET `Salle`='S1';"
                  "INSERT INTO `Retard` (`Nom`, `Seance`, `Jour`, `Apres`) VALUES ('Triki', 'Mercredi5', '2026-09-30', 30);"
                  "INSERT INTO `AbsenceG` (`Salle`, `Seance`, `Jour`, `Enseignant1`) VALUES ('S1', 'Mercredi6', '2026-09-30', 'Triki')"
            << a << "28 Algèbre 3 C, " + semaine_a + ", 30 Algèbre 0.5 C Rattrapage, 30 Algèbre 0 C Absence Col. Rt.";
        QTest::newRow("make-ups without a presence on a later holiday, and one that he missed")
            << "presence;UPDATE `Conges` SET `Nom`='Fête' WHERE `Jour`='30/09';" + rattrapage
                + "('GL1 A', 'Mercredi5', 'Algèbre', 'Triki', '17:00', 60, 1, '2026-09-30'), "
                  "('GL1 A', 'Mercredi6', 'Algèbre', 'Triki', '18:00', 60, 1, '2026-09-30');"
                  "INSERT INTO `Abscence` (`Classe`, `Seance`, `Enseignant1`, `DateX`, `Debut`, `Durée`) VALUES "
                  "('GL1 A', 'Mercredi6', 'Triki', '2026-09-30', '18:00', 60)"
            << a << "30 Algèbre 1 C Rattrapage, 30 Algèbre 0 C Absent";
        QTest::newRow("Ramadan takes its days")
            << "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', '2026-09-29', '2026-10-08');"
               "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `Enseignant1`, `Debut`, `Durée`, `TypeS1`) VALUES "
               "('GL1 A', 'Mardi1', 3, 'Droit', 'Triki', '09:00', 60, 1)"
            << a << "28 Algèbre 3 C, 29 Droit 1 C";
        const QString ramadan
            = "presence;INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', '2026-09-28', '2026-10-08');"
              "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `NewNature`, `Matière`, `Enseignant1`, `XMatière`, `XEnseignant1`, `Debut`, "
              "`Durée`, `TypeS1`) VALUES ";
        QTest::newRow("Ramadan was added after its first days were marked: the second group, and one of two classes") << ramadan
                + "('GL1 A', 'Mardi1', 3, '01/02', 'Droit', 'N''Diaye', 'Logique', 'Triki', '09:00', 60, 2), "
                  "('GL1 A', 'Lundi1', 3, '00', 'Algèbre', 'Triki', NULL, NULL, '10:00', 120, 1), "
                  "('GL1 B', 'Lundi1', 3, '00', 'Algèbre', 'Triki', NULL, NULL, '10:00', 120, 1);"
                + notee + "'Mardi1', '2026-09-29', '08:00', 90, 'GL1 A', 'Logique', 2);" + notee
                + "'Lundi1', '2026-09-28', '08:00', 180, 'GL1 A\\GL1 B', 'Algèbre', 1)" << a << "28 Algèbre 2 C, 29 Logique 1 TD";
        QTest::newRow("… and the next session, which it no longer has, began when it now begins") << ramadan
                + "('GL1 A', 'Mardi1', 3, '00', 'Algèbre', 'Triki', NULL, NULL, '08:45', 30, 1);" + notee
                + "'Mardi1', '2026-09-29', '08:00', 45, 'GL1 A', 'Algèbre', 1);" + notee
                + "'Mardi1', '2026-09-29', '08:45', 45, 'GL1 B', 'Droit', 1)" << a << "29 Algèbre 0.5 C, 29 Droit 0.75 C";
        QTest::newRow("… and has another subject there, or was there when the session was marked")
            << ramadan
                + "('GL1 A', 'Mardi1', 3, '00', 'Droit', 'Triki', NULL, NULL, '09:00', 60, 1), "
                  "('GL1 A', 'Mercredi1', 3, '00', 'Analyse', 'Triki', NULL, NULL, '09:00', 60, 1);"
                + notee + "'Mardi1', '2026-09-29', '08:00', 90, 'GL1 A', 'Logique', 2);" + notee
                + "'Mercredi1', '2026-09-30', '09:00', 75, 'GL1 A', 'Analyse', 1);UPDATE `Présence` SET `Tranche`=3 WHERE `Seance`='Mercredi1'"
            << a << "29 Logique 1.5 TD, 30 Analyse 1.25 C";
        QTest::newRow("the semester was cut after two presences in one place, and has another session there since")
            << "presence;INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'S1 bis', '2026-09-29', '2026-10-14');"
               "UPDATE `Tranche` SET `Fin`='2026-09-28' WHERE `Ident`=1;"
               "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `Enseignant1`, `Debut`, `Durée`, `TypeS1`) VALUES "
               "('GL1 A', 'Mardi1', 3, 'Droit', 'Triki', '08:00', 60, 1);"
                + notee + "'Mardi1', '2026-09-29', '08:00', 45, 'GL1 A', 'Logique', 2);" + notee
                + "'Mardi1', '2026-09-29', '08:45', 45, 'GL1 B', 'Logique', 2)"
            << a << "29 Logique 0.75 TD, 29 Logique 0.75 TD";
        QTest::newRow("two that meet for some minutes")
            << "presence;" + notee + "'Mercredi8', '2026-09-30', '17:00', 75, 'GL1 A', 'Chimie', 3);" + notee
                + "'Mercredi9', '2026-09-30', '18:00', 60, 'GL1 B', 'Droit', 1)"
            << a << "30 Chimie 1.25 TP, 30 Droit 1 C";
        QTest::newRow("a common session that is longer for one class, marked once for each length") << "presence;" + notee
                + "'Mercredi8', '2026-09-30', '17:00', 90, 'GL1 A', 'Chimie', 3);" + notee
                + "'Mercredi8', '2026-09-30', '17:00', 60, 'GL1 B', 'Chimie', 3)" << a << "30 Chimie 1.5 TP";
        QTest::newRow("present at a make-up, in whose place he has a lesson since")
            << "presence;" + presence + "'Lundi5', '2026-09-28', '17:00', 45);" + courtes + rattrapage
                + "('GL2', 'Lundi5', 'Algèbre', 'Triki', '17:00', 45, 1, '2026-09-28')"
            << a << "28 Algèbre 0.75 C Rattrapage";
        QTest::newRow("what he missed has left its place since, or has another subject there")
            << "INSERT INTO `Abscence` (`Classe`, `Seance`, `Matière`, `Enseignant1`, `DateX`, `Debut`, `Durée`, `TypeS1`) VALUES "
               "('GL1 A', 'Mardi8', 'Chimie', 'Triki', '2026-09-29', '17:00', 60, 3), "
               "('GL1 B', 'Mardi8', 'Chimie', 'Triki', '2026-09-29', '17:00', 60, 3), "
               "('GL1 A', 'Lundi1', 'Droit', 'Triki', '2026-09-28', '08:00', 60, 2)"
            << a << "28 Droit 0 TD Absent, " + mardi_a + ", 29 Chimie 0 TP Absent" + mercredi_a;
        QTest::newRow("he missed one of two in a row of the grid, and has neither any more") << "presence;" + presence
                + "'Lundi5', '2026-09-28', '17:00', 45);"
                + "INSERT INTO `Abscence` (`Classe`, `Seance`, `Matière`, `Enseignant1`, `DateX`, `Debut`, `Durée`, `TypeS1`) VALUES "
                  "('GL1 B', 'Lundi5', 'Droit', 'Triki', '2026-09-28', '17:45', 45, 1)" << a << "28 Droit 0 C Absent";
        QTest::newRow("he missed one of two in a row of the grid, was present at the other, and that one has moved away")
            << courtes + presence + "'Lundi5', '2026-09-28', '17:45', 45);DELETE FROM `Emplois` WHERE `Debut`='17:45';"
                + "INSERT INTO `Abscence` (`Classe`, `Seance`, `Matière`, `Enseignant1`, `DateX`, `Debut`, `Durée`, `TypeS1`) VALUES "
                  "('GL1 A', 'Lundi5', 'Droit', 'Triki', '2026-09-28', '17:00', 45, 1)"
            << a << "28 Algèbre 3 C, 28 Droit 0 C Absent, " + semaine_a;
        QTest::newRow("he missed both of two short ones, and one has moved away")
            << courtes + absence
                + "('GL1 A', 'Lundi5', 'Triki', '2026-09-28', '17:00', 45), ('GL1 B', 'Lundi5', 'Triki', '2026-09-28', '17:45', 45);"
                + "UPDATE `Abscence` SET `Matière`='Droit', `TypeS1`=1;DELETE FROM `Emplois` WHERE `Debut`='17:45'"
            << a << "28 Algèbre 3 C, 28 Droit 0 C Absent, 28 Droit 0 C Absent, " + semaine_a;
        QTest::newRow("the semester begins on Wednesday") << "" << QDate(2026, 9, 14) << "16 Analyse 2 C";
        QTest::newRow("one of two classes has come")
            << "INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `HeureD`) VALUES ('GL1 A', 'GL1 A', '2026-09-28', '08:00')" << a
            << "28 Algèbre 3 C, " + semaine_a;
        QTest::newRow("neither has")
            << "INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `HeureD`) VALUES ('GL1 A', 'GL1 A', '2026-09-28', '08:00'), "
               "('GL1 B', 'GL1 B', '2026-09-28', '08:00')"
            << a << "28 Algèbre 0 C Absence Col., " + semaine_a;
        QTest::newRow("… when it began half an hour earlier")
            << "INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `HeureD`, `Seance`, `Matière`) VALUES "
               "('GL1 A', 'GL1 A', '2026-09-28', '07:30', 'Lundi1', 'Algèbre'), ('GL1 B', 'GL1 B', '2026-09-28', '07:30', 'Lundi1', 'Algèbre')"
            << a << "28 Algèbre 0 C Absence Col., " + semaine_a;
        QTest::newRow("… but it was another session that had no class")
            << "INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `HeureD`, `Seance`, `Matière`) VALUES "
               "('GL1 A', 'GL1 A', '2026-09-28', '07:30', 'Lundi1', 'Droit'), ('GL1 B', 'GL1 B', '2026-09-28', '07:30', 'Lundi1', 'Droit')"
            << a << "28 Algèbre 3 C, " + semaine_a;
        QTest::newRow("all their students were absent, and others have joined them since")
            << "INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Classe`) VALUES ('1', 'Seul', 'GL1 A'), ('2', 'Seule', 'GL1 B'), "
               "('3', 'Nouveau', 'GL1 A');"
               "INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `HeureD`, `Effectif`) VALUES ('Seul', 'GL1 A', '2026-09-28', '08:00', 1), "
               "('Seule', 'GL1 B', '2026-09-28', '08:00', NULL)"
            << a << "28 Algèbre 0 C Absence Col., " + semaine_a;
        QTest::newRow("one of two students was absent, and is noted in the rolls of both groups")
            << "INSERT INTO `Etud_Abs` (`Ident`, `Nom`, `Classe`, `Jour`, `HeureD`, `Matière`, `Effectif`) VALUES "
               "('1', 'Seul', 'GL1 A', '2026-09-29', '09:45', 'Réseaux', 2), ('1', 'Seul', 'GL1 A', '2026-09-29', '09:45', 'Systèmes', 2)"
            << a << "28 Algèbre 3 C, " + semaine_a;
    }
    void Ce_Que_Le_Releve_Paie()
    {
        QFETCH(QString, sql);
        QFETCH(QDate, lundi);
        Bureau b;
        b.contexte.reglages.Ecrire(Cles::Presence_Reelle, sql.startsWith("presence;"));
        b.contexte.reglages.Ecrire(Cles::Absence_Globale_Reelle, sql.contains("AbsenceG"));
        for (const QString& ordre : sql.split(';', Qt::SkipEmptyParts))
            if (ordre != "presence")
                b.contexte.base.Ecrire(ordre);
        QStringList lignes;
        std::set<std::pair<QDate, int>> perdues, listees;   // those that all lists say weren't held are those that aren't paid
        for (const SeanceNonTenue& s : Pointages::Non_Tenues(b.contexte, lundi, lundi.addDays(2), "Triki"))
            listees.emplace(s.ou.jour, s.ou.horaire.debut);
        for (const SeanceTenue& s : Releves(b.contexte, {lundi, lundi.addDays(2)}, Charge::Annee).Etablir(b.charges.Dossier("Triki"))) {
            if (sql.contains("AbsenceG") && (s.marque == SeanceTenue::Non_Tenue || s.marque == SeanceTenue::Rattrapage_Sans_Classe))
                perdues.emplace(s.date, s.horaire.debut);
            lignes << QStringLiteral("%1 %2 %3 %4 %5")
                          .arg(s.date.toString("dd"), s.matiere)
                          .arg(s.Heures())
                          .arg(s.conversion.C > 0       ? "C"
                                  : s.conversion.TD > 0 ? "TD"
                                                        : "TP",
                              s.Texte_Marque())
                          .trimmed();
        }
        QTEST(lignes.join(", "), "attendu");
        if (sql.contains("AbsenceGlobale"))   // a fee is reckoned from today's timetable; lists keep what was noted
            perdues.emplace(lundi, 17 * 60);
        QVERIFY(listees == perdues);
    }

    // On Mondays he has one lecture, for two classes.
    void Sait_Quand_Il_Manque_Des_Presences()
    {
        Bureau b;
        Base& base = b.contexte.base;
        const QDate lundi(2026, 9, 21), suivant = lundi.addDays(7);
        const auto manquent = [&](const QDate& debut, const QDate& fin) {
            return Releves(b.contexte, {debut, fin}, Charge::Annee).Sans_Presence(b.charges.Dossier("Triki"));
        };
        QVERIFY(manquent(lundi, lundi));
        QVERIFY(!manquent(lundi.addDays(-7), lundi.addDays(-7)));   // the semester began on Wednesday
        base.Ecrire("INSERT INTO `AbsenceG` (`Seance`, `Salle`, `Jour`, `Enseignant1`) VALUES ('Lundi1', 'Amphi', ?, 'Triki')", {lundi});
        QVERIFY(!manquent(lundi, lundi));   // it was not held: a presence would not pay it either
        base.Ecrire("DELETE FROM `AbsenceG`");
        QVERIFY(!manquent({2026, 11, 1}, {2026, 11, 30}));
        base.Ecrire("INSERT INTO `Abscence` (`Classe`, `Seance`, `Enseignant1`, `DateX`) VALUES ('GL1 A', 'Lundi1', 'Triki', ?)", {lundi});
        QVERIFY(!manquent(lundi, lundi));
        QVERIFY(manquent(lundi, suivant));
        base.Ecrire("INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`) VALUES ('Triki', 'Lundi1', ?)", {suivant});
        QVERIFY(!manquent(lundi, suivant.addDays(7)));
        b.contexte.reglages.Ecrire(Cles::Presence_Reelle, false);
        QVERIFY(!manquent(lundi, lundi));
    }

    // On Monday 12 October he has a lecture for both classes, who sit an exam.
    void Sait_Quand_Il_Est_Paye_Pendant_Un_Examen_data()
    {
        QTest::addColumn<QString>("sql");
        QTest::addColumn<QDate>("date");
        QTest::newRow("an exam") << "" << QDate(2026, 10, 12);
        QTest::newRow("the file's second year: exams follow the semester")
            << "UPDATE `Dat_Exam` SET `Semaine1`='2025-10-13'" << QDate(2026, 10, 19);
        QTest::newRow("only one of the classes sits it") << "DELETE FROM `EXAMEN` WHERE `Classe`='GL1 B'" << QDate();
        QTest::newRow("before his lesson") << "UPDATE `EXAMEN` SET `Debut`='06:00'" << QDate();
        QTest::newRow("he watches it") << "UPDATE `EXAMEN` SET `Enseignant2`='triki'" << QDate();
        QTest::newRow("of his own subject") << "UPDATE `EXAMEN` SET `Matière`='Algèbre'" << QDate();
        QTest::newRow("in the second week") << "UPDATE `EXAMEN` SET `Semaine`=2" << QDate();
        QTest::newRow("he was marked absent")
            << "INSERT INTO `Abscence` (`Classe`, `Seance`, `Enseignant1`, `DateX`) VALUES ('GL1 A', 'Lundi1', 'Triki', '2026-10-12')"
            << QDate();
        QTest::newRow("only what he was marked present at is paid")
            << "INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`) VALUES ('Triki', 'Lundi1', '2026-10-12')" << QDate();
    }
    void Sait_Quand_Il_Est_Paye_Pendant_Un_Examen()
    {
        QFETCH(QString, sql);
        Faculte f;
        f.contexte.reglages.Ecrire(Cles::Presence_Reelle, sql.contains("Présence"));
        f.contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`='2026-10-19' WHERE `Ident`=2");
        f.contexte.base.Ecrire("INSERT INTO `Dat_Exam` (`Tranche`, `Semaine1`, `Semaine2`) VALUES (1, '2026-10-12', '2026-10-12')");
        f.contexte.base.Ecrire("INSERT INTO `EXAMEN` (`Classe`, `Seance`, `Tranche`, `Semaine`, `Matière`, `Debut`, `Durée`) VALUES "
                               "('GL1 A', 'Lundi1', 1, 1, 'Droit', '09:00', 120), ('GL1 B', 'Lundi1', 1, 1, 'Droit', '09:00', 120)");
        if (!sql.isEmpty())
            f.contexte.base.Ecrire(sql);
        const Releves releves(f.contexte, {{2026, 9, 16}, {2027, 5, 30}}, Charge::Annee);
        QTEST(releves.Paye_Pendant_Un_Examen(releves.Etablir(Charges(f.contexte).Dossier("Triki")), "Triki"), "date");
    }

    void Memoire_D_Honoraires()
    {
        Bureau b;
        Vivre(b.contexte.base);
        b.contexte.base.Ecrire("UPDATE `Enseignant` SET `TauxHTP`=10");
        TirageCharges(b.contexte, b.charges, {.toute_annee = false, .bilan = semestre, .details = true}).Tirer("Triki");
        const Classeur memoire(b.Fichier("P1/Emplois/Enseignants/Honoraires/2026-09-01 2026-12-31/Triki.xlsx"));
        QCOMPARE(Cellules_De(memoire, "F5:F5"), "00123456");
        QCOMPARE(Cellules_De(memoire, "D45:F47"), "5.5;1.5;1.5;100;50;10;550;75;15");
        QCOMPARE(Cellules_De(memoire, "L45:L47"), "640;96;544");
        QCOMPARE(Cellules_De(memoire, "L11:L11"), "Rattrapage");   // by date, with its colour
        QCOMPARE(memoire.Fond("C11"), qRgb(200, 200, 200));
        QCOMPARE(memoire.Fond("L13"), qRgb(247, 235, 155));
        QVERIFY(b.Texte(memoire, "memoire").contains("26/09/2026 Réseaux"));
        const Classeur releve(b.Fichier("P1/Emplois/Enseignants/Presences/2026-09-01 2026-12-31/Triki.xlsx"));
        QCOMPARE(Cellules_De(releve, "D5:D5") + ' ' + Cellules_De(releve, "H12:I12"), "Mr Triki Sami 2.5;1");
        QVERIFY(b.Texte(releve, "releve").contains("Total 8,5") || b.Texte(releve, "releve").contains("Total 8.5"));

        b.contexte.base.Ecrire("UPDATE `Grade` SET `TauxHC`=0, `TauxHTD`=0, `TauxHTP`=0");
        b.contexte.base.Ecrire("UPDATE `Enseignant` SET `TauxHC`=NULL, `TauxHTD`=NULL, `TauxHTP`=NULL");
        b.contexte.base.Ecrire("INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`, `Debut`, `Durée`, `Classe`, `Matière`, `TypeS`) VALUES "
                               "('Triki', 'Jeudi8', '2026-10-08', '17:00', 60, 'GL1 A', 'Chimie', 3), "
                               "('Triki', 'Jeudi9', '2026-10-08', '17:30', 60, 'GL1 B', 'Chimie', 3)");
        // What was made beside an earlier memo must not go on telling its amounts.
        const QStringList anciens{"Honoraires/2026-09-01 2026-12-31/Triki.pdf", "Presences/2026-09-01 2026-12-31/Triki.xlsx"};
        for (const QString& ancien : anciens) {
            QDir().mkpath(QFileInfo(b.Fichier(ancien)).path());
            Fichiers::Ecrire(b.Fichier(ancien), "ancien");
        }
        TirageCharges sans_taux(b.contexte, b.charges, {.bilan = semestre});
        sans_taux.Tirer("Triki");
        for (const QString& ancien : anciens)
            QVERIFY2(Fichiers::Lire(b.Fichier(ancien)) != "ancien", qPrintable(ancien));
        QCOMPARE(sans_taux.sans_taux, QStringList("Triki"));
        QVERIFY(sans_taux.anomalies.value(0).endsWith("à la même heure, le 08 octobre 2026"));

        // Many lists have one rate. His grade's fill in for the others.
        b.contexte.base.Ecrire("UPDATE `Enseignant` SET `TauxHC`=30");
        for (const int du_grade : {2800, 0}) {
            b.contexte.base.Ecrire("UPDATE `Grade` SET `TauxHTD`=?, `TauxHTP`=?", {du_grade, du_grade});
            TirageCharges un_taux(b.contexte, b.charges, {.bilan = semestre});
            un_taux.Tirer("Triki");
            QCOMPARE(un_taux.anomalies.filter("les taux horaires").size(), du_grade ? 0 : 1);
        }
        b.contexte.base.Ecrire("UPDATE `Enseignant` SET `TauxHC`=NULL");

        b.contexte.base.Ecrire("UPDATE `Emplois` SET `TypeS1`=NULL");
        TirageCharges sans_type(b.contexte, b.charges, {.bilan = semestre});
        sans_type.Tirer("Triki");
        QVERIFY2(sans_type.anomalies.value(1).contains("leur type"), qPrintable(sans_type.anomalies.join('\n')));
        const TirageCharges du_mois(b.contexte, b.charges, {.bilan = Intervalle{{2026, 9, 1}, {2026, 9, 30}}});
        QVERIFY(du_mois.Dossier().endsWith("/Honoraires/2026-09"));
    }

    // An hour a week is paid by the memos of a year as by its load, 2800, however the year is divided.
    void Memoires_Et_Charge_De_L_Annee_data()
    {
        QTest::addColumn<int>("semaines");
        QTest::addColumn<QStringList>("periodes");   // name, first Monday, last Saturday
        QTest::newRow("two semesters, one of them cut, the other with Ramadan")
            << 14
            << QStringList{
                   "S1 2026-09-14 2026-10-24", "S1b 2026-10-26 2026-12-19", "S2 2027-02-01 2027-05-08", "Ramadan 2027-02-08 2027-03-06"};
        QTest::newRow("a Master beside the first semester of a Licence")
            << 14 << QStringList{"L1 2026-09-14 2026-12-19", "L2 2027-02-01 2027-05-08", "M1 2026-09-14 2026-12-19"};
        QTest::newRow("the next year's first semester is there already")
            << 14 << QStringList{"S1 2026-09-14 2026-12-19", "S2 2027-02-01 2027-05-08", "S3 2027-09-13 2027-12-18"};
        QTest::newRow("three terms") << 12
                                     << QStringList{"T1 2026-09-14 2026-12-05", "T2 2027-01-04 2027-03-27", "T3 2027-04-12 2027-07-03"};
        QTest::newRow("four") << 9
                              << QStringList{"P1 2026-09-07 2026-11-07", "P2 2026-11-16 2027-01-16", "P3 2027-02-01 2027-04-03",
                                     "P4 2027-04-19 2027-06-19"};
    }
    void Memoires_Et_Charge_De_L_Annee()
    {
        QFETCH(int, semaines);
        QFETCH(QStringList, periodes);
        Bureau b;
        Base& base = b.contexte.base;
        for (const char* table : {"Emplois", "Tranche", "Conges"})
            base.Ecrire("DELETE FROM " + Base::Nom(table));
        Seine seance = Seance_De("Algèbre", "S1", "N'Diaye", "08:00", 60);
        seance.Poser_Type(1);
        for (int numero = 1; numero <= periodes.size(); ++numero) {
            const QStringList periode = periodes[numero - 1].split(' ');
            base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (?, ?, ?, ?)",
                {numero, periode[0], periode[1], periode[2]});
            Poser(base, "GL1 A", "Lundi1", seance, numero);
        }
        b.contexte.reglages.Ecrire(Cles::Presence_Reelle, false);
        b.contexte.reglages.Ecrire(Cles::Nbr_Semaines, semaines);
        const Intervalle annee{{2026, 9, 1}, {2027, 7, 31}};
        const ChargesEnseignant sienne = b.charges.Calculer("N'Diaye");
        QCOMPARE(sienne[Charge::Annee].Montant, 2800.0);
        const Releve releve = Releves(b.contexte, annee, Charge::Annee).Etablir(sienne.dossier);
        const Classeur memoire = Generer_Memoire_Honoraire(b.contexte, sienne.dossier, releve, annee);
        const char* taux = releve.size() > 28 ? "D119:D119" : "D46:D46";
        QCOMPARE(std::round(double(releve.size()) * memoire.Lire(taux)[0][0].toDouble()), 2800.0);
    }

    // The second semester has two sessions a week: 4 hours of lecture at 100, and 4.5 of tutorial at 50.
    void Un_Long_Releve_Reste_Dans_Les_Sommes()
    {
        Bureau b;
        b.contexte.reglages.Ecrire(Cles::Presence_Reelle, false);
        b.contexte.base.Ecrire("UPDATE `Tranche` SET `Fin`='2028-12-31' WHERE `Ident`=2");
        const QDate lundi(2027, 2, 1);
        for (const auto& [semaines, brut] : {std::pair{14, "L45"}, {15, "L118"}, {60, "L137"}}) {
            TirageCharges tirage(b.contexte, b.charges, {.bilan = Intervalle{lundi, lundi.addDays(7 * semaines - 1)}});
            tirage.Tirer("Triki");
            const Classeur memoire(tirage.Dossier() + "/Triki.xlsx");
            QCOMPARE(memoire.Lire(brut)[0][0].toDouble(), semaines * 625.0);
            const QString imprime = b.Texte(memoire, "memoire" + QString::number(semaines));
            QCOMPARE(imprime.count("Logique"), semaines);
            QVERIFY(imprime.contains("Le directeur"));                         // what is printed grows with the added rows
            QVERIFY(!imprime.section("Logique", -1).contains("Enseignant"));   // no page begins between the amounts and the signatures
        }
    }

    void Le_Classeur_D_Un_Lycee_N_Attend_Pas_De_Departement()
    {
        Bureau b;
        const auto sans_classeur = [&](int type) {
            b.contexte.etablissement.Type_Etablissement = type;
            TirageCharges tirage(b.contexte, b.charges, {});
            tirage.Tirer("N'Diaye");
            return tirage.sans_classeur.size();
        };
        QCOMPARE(sans_classeur(0), 1);
        QCOMPARE(sans_classeur(2), 0);
        QVERIFY(Cellules_De(Classeur(b.Fichier("P1/Emplois/Charges/Excel/N'Diaye.xlsx")), "D4:D4").contains("N'Diaye"));
    }

    void En_Arabe()
    {
        Bureau b;
        Vivre(b.contexte.base);
        b.contexte.base.Ecrire("INSERT INTO `Département` (`Ident`, `Nom`, `Nom_Ar`) VALUES ('INF', 'Informatique', 'الإعلامية')");
        b.contexte.textes.langue = Langue::Arabe;
        TirageCharges(b.contexte, b.charges, {.details = true}).Tirer("Triki");
        TirageCharges(b.contexte, b.charges, {.bilan = semestre}).Tirer("Triki");
        const Classeur classeur(b.Fichier("P1/Emplois/Charges/Excel/Triki.xlsx"));
        QVERIFY(Cellules_De(classeur, "D4:D4").endsWith("التريكي سامي"));
        QCOMPARE(Cellules_De(classeur, "D5:D5"), "الإعلامية");
        QVERIFY(b.Texte(classeur, "classeur_ar").contains("7698.600"));
        const QString page = b.Texte(Document(b.Fichier("P1/Emplois/Charges/Triki.docx")), "document_ar");
        QVERIFY(page.contains("7698.600"));
        QVERIFY(page.contains("0|1|2|3|4|5|6|7|8|9|0"));   // an account number runs from the left
        QVERIFY(b.Texte(Classeur(b.Fichier("Honoraires/2026-09-01 2026-12-31/Triki.xlsx")), "memoire_ar").contains("26/09/2026"));
    }
};

ESSAI(TestDocumentsCharge)
#include "test_documents_charge.moc"
