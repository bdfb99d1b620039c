#include "common/run/Cles.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Modeles.h"
#include "tests/tools/grades/Promotion.h"
#include "tools/grades/Classeurs.h"
#include "tools/grades/Impression.h"
#include "tests/Pdf.h"

#include <QTest>

using namespace Notes;
using Promotion::algebre, Promotion::classe;

namespace
{
struct Essai : Banc
{
    Essai()
    {
        Ouvrir(contexte);
        Installer_Modeles();
        Promotion::Remplir(base);
        Promotion::Noter(base, algebre, 7, {"10;12;14;;15", "20;20;20;;19,5"});
    }

    void Grossir(int etudiants)
    {
        base.Transaction([&] {
            for (int n = 6; n <= etudiants; ++n)
                Promotion::Inscrire(base, "Eleve" + QString::number(n), "X");
        });
    }

    Contexte contexte;
    Base& base = contexte.base;
};

QString Cellules_De(const Classeur& classeur, const QString& plage)
{
    QStringList textes;
    for (const QVariantList& ligne : classeur.Lire(plage))
        for (const QVariant& valeur : ligne)
            textes << valeur.toString();
    return textes.join('|');
}

QString Texte_De(const QByteArray& pdf)
{
    return Lire_Pdf(pdf, "-layout").simplified();
}
}

class TestNotesSorties : public QObject
{
    Q_OBJECT

    std::shared_ptr<void> bureautique;

private slots:
    void Lit_Les_Appreciations_Livrees()
    {
        const Banc banc;
        QFile::copy(Banc::Suite() + "Appreciations.txt", banc.Chemin("Appreciations.txt"));
        QCOMPARE(Lire_Appreciations().value(1), "Très bien");
    }

    void initTestCase() { bureautique = Classeur::Garder_Ouvert(); }
    void cleanupTestCase() { bureautique.reset(); }

    void La_Fiche_Est_Un_Classeur()
    {
        Essai e;
        e.Grossir(35);
        Fiche fiche = Promotion::Ouvrir(e.base);
        fiche.Apprecier(0, "=1+1");
        fiche.Reclasser();
        e.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Classe`) VALUES (?, 'GE3')", {algebre.toUpper()});   // another class's
        const QString chemin = Exporter_Fiche(e.contexte, fiche);
        QCOMPARE(chemin, e.Chemin("Data/Brox/P1/Emplois/Notes/Classes/GE1_A/" + algebre + ".xlsx"));
        const Classeur relu(chemin);
        QCOMPARE(Cellules_De(relu, "C7:C10"), "GE1|GE1/A|" + algebre + "|2");
        QCOMPARE(Cellules_De(relu, "L6:L9"), Annee_Scolaire(e.contexte) + "|Semestre 1||Zouari");
        QCOMPARE(Cellules_De(relu, "E13:I13"), "20%|20%|20%|0%|40%");
        QCOMPARE(Cellules_De(relu, "A16:L16"), "2|1|Abid Ali||10|12|14||15|13.2|2|=1+1");
        const QString pages = Texte_De(relu.En_Pdf());
        QVERIFY2(pages.contains(QRegularExpression("34 36 Eleve35 X .*Signature")), qPrintable(pages));

        fiche.cours.matiere = "../TP/TD";
        QCOMPARE(Place_Fiche(e.contexte, fiche).nom, ".._TP_TD");
    }

    void Le_Bulletin_Est_Un_Classeur()
    {
        Essai e;
        for (int n = 2; n <= 21; ++n)
            Ecrire_Releve(e.base, 1, {.Id_Et = 1, .Matiere = "M" + QString::number(n), .Id_Coeff = 1, .Moy = 1000});
        Bulletin bulletin = Bulletin::Lire(e.base, classe, Lire_Periodes(e.contexte).front(), {1, "Abid Ali"});
        bulletin.conseil = "Doit participer davantage";
        QCOMPARE(Exporter_Bulletin(e.contexte, bulletin), e.Chemin("Data/Brox/P1/Emplois/Notes/Etudiants/GE1_A/Abid Ali.xlsx"));
        const Classeur relu(e.Chemin("Data/Brox/P1/Emplois/Notes/Etudiants/GE1_A/Abid Ali.xlsx"));
        QCOMPARE(Cellules_De(relu, "B3"), "Bulletin de : Abid Ali");
        QCOMPARE(Cellules_De(relu, "A6"), "Université");
        QCOMPARE(Cellules_De(relu, "J6:J7"), "Abid Ali|1");
        QCOMPARE(Cellules_De(relu, "A15:N15"), "2|" + algebre + "||10|12|14||15|13.2|2|13.2|16.5|19.8|");
        QCOMPARE(Cellules_De(relu, "B35"), "M21");
        QVERIFY(Texte_De(relu.En_Pdf()).contains(bulletin.conseil));
        QCOMPARE(Cellules_De(relu, "I37:I38"), "10.29|2");   // 226.4/22

        // The older format, in Arabic, with a namesake in the class. A school has no university.
        e.base.Ecrire("UPDATE `Etablissement` SET `Type_Etab`=2, `Université_Arabe`='المندوبية'");
        e.contexte.Relire_Etablissement();
        e.contexte.reglages.Ecrire(Cles::Office2007, false);
        e.contexte.textes.langue = Langue::Arabe;
        Promotion::Inscrire(e.base, "ABID", "Ali?");
        const QString arabe = Exporter_Bulletin(e.contexte, bulletin);
        QCOMPARE(arabe, e.Chemin("Data/Brox/P1/Emplois/Notes/Etudiants/GE1_A/Abid Ali (1).xls"));
        QCOMPARE(Cellules_De(Classeur(arabe), "A6:C6"), "||المندوبية");
        QCOMPARE(Cellules_De(Classeur(arabe), "A8:C8"), "القسم||GE1/A");
    }

    // A subject and its pupils have the same names in both, and the main program may show either, or its make-ups.
    void Chaque_Semestre_A_Son_Dossier()
    {
        Essai e;
        Dossiers::Creer_Chemin("MonBrox", 2, true, e.contexte.reglages);
        for (const Periode& periode : Lire_Periodes(e.contexte)) {
            const QString notes = e.Chemin(QStringLiteral("Data/Brox/P%1/Emplois/Notes").arg(periode.numero));
            QCOMPARE(Place_Fiche(e.contexte, Fiche(e.base, classe, periode, {algebre})).dossier, notes + "/Classes/GE1_A");
            QCOMPARE(
                Place_Bulletin(e.contexte, Bulletin::Lire(e.base, classe, periode, {1, "Abid Ali"})).dossier, notes + "/Etudiants/GE1_A");
        }
    }

    void Une_Longue_Classe_Est_Imprimee_Entiere()
    {
        Essai pleine;   // to the last line of its only page
        pleine.Grossir(43);
        QCOMPARE(Imprimer_Fiche(pleine.contexte, Promotion::Ouvrir(pleine.base), {}).Nombre(), 1);

        Essai e;
        e.Grossir(50);
        const Page page = Imprimer_Fiche(e.contexte, Promotion::Ouvrir(e.base), {});
        QCOMPARE(page.Nombre(), 2);
        const QString texte = Texte_De(page.En_Pdf({}));
        QVERIFY2(texte.contains("1 1 Abid Ali 10 12 14 15 13,2") && texte.contains("49 51 Eleve50 X"), qPrintable(texte));
        QCOMPARE(texte.count("20% 20% 20% 0% 40%"), 2);
        QCOMPARE(texte.count(algebre), 2);
    }
};

ESSAI(TestNotesSorties)
#include "test_notes_sorties.moc"
