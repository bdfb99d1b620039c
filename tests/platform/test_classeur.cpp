#include "platform/Classeur.h"
#include "platform/Fichiers.h"
#include "tests/Essai.h"
#include "tests/Pdf.h"

#include <QDate>
#include <QDir>
#include <QTemporaryDir>

namespace
{
// Two sheets and a named cell; B1 of the second one is twice A1.
constexpr char modele[] = R"(<?xml version="1.0" encoding="UTF-8"?>
<office:document xmlns:office="urn:oasis:names:tc:opendocument:xmlns:office:1.0" xmlns:table="urn:oasis:names:tc:opendocument:xmlns:table:1.0"
  xmlns:text="urn:oasis:names:tc:opendocument:xmlns:text:1.0" xmlns:of="urn:oasis:names:tc:opendocument:xmlns:of:1.2"
  office:version="1.2" office:mimetype="application/vnd.oasis.opendocument.spreadsheet"><office:body><office:spreadsheet>
<table:table table:name="Page"><table:table-row><table:table-cell/></table:table-row></table:table>
<table:table table:name="Modele"><table:table-row>
  <table:table-cell office:value-type="float" office:value="1"/><table:table-cell table:formula="of:=[.A1]*2"/>
</table:table-row></table:table>
<table:named-expressions><table:named-range table:name="Enseignant1" table:base-cell-address="$Page.$A$1" table:cell-range-address="$Page.$B$2"/>
</table:named-expressions></office:spreadsheet></office:body></office:document>)";
}

class TestClasseur : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { ouvert.emplace(); }   // the office starts once
    void cleanupTestCase() { ouvert.reset(); }

    void Ecrit_Et_Relit_data()
    {
        QTest::addColumn<QString>("nom");
        QTest::newRow("xls") << "l'été 100%.xls";
        QTest::newRow("xlsx") << "l'été 100%.xlsx";
    }

    void Ecrit_Et_Relit()
    {
        QFETCH(QString, nom);
        Fichiers::Ecrire(Chemin(nom), "ancien");
        {
            Classeur classeur;
            classeur.Ecrire("B2", {{"Nom", "Heures"}, {"=2+2", 12.5, 3}, {"جدول", QVariant(), "007"}});
            classeur.Colorer("B2:C2", qRgb(200, 220, 240));
            classeur.Enregistrer(Chemin(nom));
        }
        Classeur relu(Chemin(nom));
        QCOMPARE(relu.Lire("B2:D4"), (Classeur::Lignes{{"Nom", "Heures", QVariant()}, {"=2+2", 12.5, 3.0}, {"جدول", QVariant(), "007"}}));
        QCOMPARE(relu.Lire().size(), 4u);
        relu.Ecrire("C3", 20);   // as from a template: the file itself stays
        relu.Enregistrer(Chemin("copie.pdf"));
        QCOMPARE(Classeur(Chemin(nom)).Lire("C3"), (Classeur::Lignes{{12.5}}));
        QVERIFY(Lire_Fichier_Pdf(Chemin("copie.pdf")).contains("20"));
        Fichiers::Ecrire(Chemin("texte"), {});
        QCOMPARE(QFile::permissions(Chemin("copie.pdf")), QFile::permissions(Chemin("texte")));
    }

    // As templates are filled: parts of a second sheet go to the first, then it is taken out.
    void Remplit_Un_Modele()
    {
        Fichiers::Ecrire(Chemin("modele.fods"), modele);
        QImage logo(40, 20, QImage::Format_RGB32);
        logo.fill(Qt::blue);
        Classeur classeur(Chemin("modele.fods"));
        classeur.Copier(1, "A1:B1", "C3");
        classeur.Ecrire("C3", 5);
        classeur.Ecrire("Enseignant1", "Zoé");
        classeur.Fixer_Police("C3", {.couleur = qRgb(255, 0, 0), .gras = true});
        classeur.Placer_Image(logo, {.cellule = "A5", .gauche = 10, .hauteur = 40});
        classeur.Supprimer_Feuille(1);
        QVERIFY_THROWS_EXCEPTION(Erreur, classeur.Choisir_Feuille(1));
        classeur.Enregistrer(Chemin("rempli.xlsx"));
        classeur.Enregistrer(Chemin("rempli.pdf"));
        QCOMPARE(
            Classeur(Chemin("rempli.xlsx")).Lire("B2:D3"), (Classeur::Lignes{{"Zoé", QVariant(), QVariant()}, {QVariant(), 5.0, 10.0}}));
        QVERIFY(Lancer_Outil("pdfimages", {"-list", Chemin("rempli.pdf")}).contains(" 40 "));
    }

    void Colle_Et_Colore()
    {
        Classeur classeur;
        classeur.Coller("C10", {"03/02/2027\t1,5\t=1+1", "28/12/2026\t 2\t007"});
        classeur.Colorer("C10:E10", qRgb(255, 196, 136));
        QCOMPARE(classeur.Lire("D10:E11"), (Classeur::Lignes{{1.5, "=1+1"}, {2.0, "007"}}));
        QCOMPARE(classeur.Fond("E10"), qRgb(255, 196, 136));
        QCOMPARE(classeur.Fond("E11"), qRgb(255, 255, 255));
        classeur.Enregistrer(Chemin("colle.pdf"));
        QVERIFY(Lire_Fichier_Pdf(Chemin("colle.pdf")).contains("28/12/2026"));
    }

    // What stands below a list isn't cut at the edge of the paper.
    void Coupe_Un_Texte_A_La_Largeur_De_Cellules()
    {
        const Classeur classeur;
        const QString note = "Charge effectuée (année, moyenne des semestres) : 2,5 C + 3,75 TD + 6,75 TP";
        const QStringList etroites = classeur.Lignes_Dans("A1:C1", note);
        QVERIFY(etroites.size() > 1 && etroites.size() < 6);
        QCOMPARE(etroites.join(' '), note);
        QCOMPARE(classeur.Lignes_Dans("A1:J1", note), QStringList(note));
    }

    void Lit_Un_Texte()
    {
        Fichiers::Ecrire(Chemin("Charges.txt"), "Nom\tHeures\r\n\"Ben \"\"Ali\"\"\"\t12,5\t7-\r\nÉté\t\t03/02/2026\r\n");
        QCOMPARE(Classeur::De_Texte(Chemin("Charges.txt")).Lire(),
            (Classeur::Lignes{{"Nom", "Heures", QVariant()}, {"Ben \"Ali\"", 12.5, -7.0}, {"Été", QVariant(), 46056.0}}));
        Fichiers::Ecrire(Chemin("Ancien.txt"), "\xc9t\xe9");
        QCOMPARE(Classeur::De_Texte(Chemin("Ancien.txt")).Lire(), (Classeur::Lignes{{"Été"}}));
        Fichiers::Ecrire(Chemin("Anglais.txt"), "1.5\t03/02/2026");
        QCOMPARE(Classeur::De_Texte(Chemin("Anglais.txt"), false).Lire(), (Classeur::Lignes{{1.5, 46056.0}}));
        Fichiers::Ecrire(Chemin("Formule.txt"), "=1+1\t\"=2+2\"");
        QCOMPARE(Classeur::De_Texte(Chemin("Formule.txt")).Lire(), (Classeur::Lignes{{"=1+1", "=2+2"}}));
    }

    void Refuse_Ce_Qui_Ne_Va_Pas()
    {
        QVERIFY_THROWS_EXCEPTION(Erreur, Classeur(Chemin("absent.xls")));
        Classeur classeur;
        QVERIFY(QDir().mkdir(Chemin("dossier.xls")));
        QVERIFY_THROWS_EXCEPTION(Erreur, classeur.Enregistrer(Chemin("dossier.xls")));
        QVERIFY_THROWS_EXCEPTION(Erreur, classeur.Enregistrer(Chemin("x.doc")));
        QVERIFY_THROWS_EXCEPTION(Erreur, classeur.Lire("pas de plage"));
    }

private:
    QString Chemin(const QString& nom) const { return dossier.path() + '/' + nom; }

    QTemporaryDir dossier;
    std::optional<Classeur> ouvert;
};

ESSAI(TestClasseur)
#include "test_classeur.moc"
