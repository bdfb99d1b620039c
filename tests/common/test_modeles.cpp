#include "common/output/Modeles.h"
#include "common/run/Cles.h"
#include "platform/Outil.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Pdf.h"

#include <QDir>

namespace
{
constexpr char memoire[] = R"(variantes - D
si -
    soit r 5
fin
si D
    soit r 9
fin
feuille Memoire
A1:B1 joindre entete "Taux | النسبة" "Total"
pour i 2..{r-1}
    A{i} case {i}
fin
{@1+1}{r} total decimales=2 "=SUM(A2:A{r-1})*$C$2"
nom Taux C2
)";

constexpr char lettre[] = R"(document
texte "[logo]"
texte titre "Année [Année]"
tableau 40 40
rang entete sur=2 "Banque : [Banque=néant]"
pour g MP PFE
    rang case "[{g}1][{g}2]" "{g}"
fin
texte "[Resumé]"
)";
}

// From a source to the filled file, through the program that the build runs.
class TestModeles : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        banc.Ouvrir(contexte);
        QVERIFY(QDir().mkdir(banc.Chemin("sources")));
        QVERIFY(QFile::copy(SOURCES "/maison.styles", banc.Chemin("sources/maison.styles")));
        Fichiers::Ecrire(banc.Chemin("sources/Memoire.modele"), memoire);
        Fichiers::Ecrire(banc.Chemin("sources/Lettre.modele"), lettre);
        Fabriquer();
        QImage logo(60, 30, QImage::Format_RGB32);
        logo.fill(Qt::blue);
        QVERIFY(logo.save(banc.Chemin("logo.bmp")));
        bureautique = Classeur::Garder_Ouvert();
    }
    void cleanupTestCase() { bureautique.reset(); }

    void Remplit_data()
    {
        QTest::addColumn<bool>("recent");
        QTest::newRow("old formats, French") << false;
        QTest::newRow("new formats, Arabic") << true;
    }

    void Remplit()
    {
        QFETCH(bool, recent);
        contexte.reglages.Ecrire(Cles::Office2007, recent);
        contexte.textes.langue = recent ? Langue::Arabe : Langue::Francais;
        const QString x = recent ? "x" : "";

        Classeur classeur = Modeles::Ouvrir("MemoireD", contexte, Classeur::Place{.cellule = "A3", .hauteur = 20});
        classeur.Ecrire("Taux", 1.5);
        QVERIFY_THROWS_EXCEPTION(Erreur, classeur.Ecrire("Taux7", 1));
        QCOMPARE(Modeles::Enregistrer(classeur, contexte, banc.Chemin("a/b"), "Zoé"), banc.Chemin("a/b/Zoé.xls") + x);
        const Classeur relu(banc.Chemin("a/b/Zoé.xls") + x);
        QCOMPARE(relu.Lire("A1:C1"), (Classeur::Lignes{{recent ? "النسبة" : "Taux", QVariant(), "Total"}}));
        QCOMPARE(relu.Lire("B9"), (Classeur::Lignes{{52.5}}));
        QVERIFY(
            Lire_Pdf(relu.En_Pdf()).contains(QRegularExpression(recent ? "52[.,]50" : "52,50")));   // French, whatever the office speaks
        QVERIFY(Lancer_Outil("pdfimages", {"-list", "-"}, relu.En_Pdf()).contains(" 60 "));

        Document document = Modeles::Ouvrir_Document("Lettre", contexte);
        for (const auto& [signet, texte] : {std::pair{"Année", "2026"}, {"MP1", "un"}, {"MP2", "deux"}, {"Resumé", "haut\r\nbas"}})
            document.Remplir(signet, texte);
        QVERIFY_THROWS_EXCEPTION(Erreur, document.Remplir("Rib", "1"));
        QCOMPARE(Modeles::Enregistrer(document, contexte, banc.Chemin("a"), "Zoé"), banc.Chemin("a/Zoé.doc") + x);
        Document(banc.Chemin("a/Zoé.doc") + x).Enregistrer(banc.Chemin("a/Zoé.pdf"));
        const QByteArray pdf = Fichiers::Lire(banc.Chemin("a/Zoé.pdf"));
        for (const char* attendu : {"Année 2026", "Banque : néant", "undeux", "haut\nbas"})
            QVERIFY2(Lire_Pdf(pdf).contains(attendu), qPrintable(Lire_Pdf(pdf)));
        QVERIFY(Lancer_Outil("pdfimages", {"-list", "-"}, pdf).contains(" 60 "));

        QVERIFY_THROWS_EXCEPTION(Erreur, Modeles::Ouvrir("Presence", contexte));
    }

    void Ne_Refait_Que_Ce_Qui_Change()
    {
        const auto date = [&](const char* nom) { return QFileInfo(banc.Chemin(nom)).lastModified(); };
        const QDateTime court = date("Memoire.xlsx"), longue = date("MemoireD_ar.xls"), document = date("Lettre.dot");
        Fichiers::Ecrire(banc.Chemin("sources/Memoire.modele"), QByteArray(memoire).replace("soit r 9", "soit r 10"));
        Fabriquer();
        QVERIFY(date("MemoireD_ar.xls") > longue);
        QCOMPARE(date("Memoire.xlsx"), court);
        QCOMPARE(date("Lettre.dot"), document);
    }

    void Dit_La_Ligne_Fautive()
    {
        for (const QByteArray faute : {"A1 grass", "A{i} gras", "pour i 1..2", "colonnes A", "ligne 1 5"}) {
            Fichiers::Ecrire(banc.Chemin("sources/Faux.modele"), "feuille F\n" + faute);
            try {
                Fabriquer();
                QFAIL(faute.constData());
            } catch (const Erreur& erreur) {
                QVERIFY2(erreur.Texte().contains("Faux.modele:2: "), erreur.what());
            }
        }
    }

private:
    void Fabriquer() const { Lancer_Outil(FABRIQUE, {banc.Chemin("sources"), banc.Chemin("faits"), banc.Chemin("")}); }

    Banc banc;
    Contexte contexte;
    std::shared_ptr<void> bureautique;
};

ESSAI(TestModeles)
#include "test_modeles.moc"
