#include "convocation/questionnaire/PagesStatistiques.h"
#include "convocation/rtf/Rtf.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

#include <QPainter>

using namespace Convocation;

namespace
{
// A digit for each subject or general question: the level that is ticked, 0 for none.
Fiche::Cases Cases(const QString& reponses)
{
    Fiche::Cases cases;
    for (const QChar reponse : reponses)
        for (int niveau = 1; niveau <= niveaux; ++niveau)
            cases.push_back(reponse.digitValue() == niveau);
    return cases;
}

struct Scolarite : Banc
{
    Scolarite()
    {
        Ouvrir(contexte);
        const std::vector<QVariantList> etudiants{
            {1, "O'Neil", "GL1", "1"}, {2, "b", "GL1", "2"}, {3, "c", "GL1", "3"}, {4, "d", "GL2", "4"}};
        contexte.base.Ecrire_Tout(Base::Insertion("Etudiant", {"Ident", "Nom", "Classe", "CIN_Passeport"}), etudiants);
    }
    Contexte contexte;
};
}

class TestReponses : public QObject
{
    Q_OBJECT

private slots:
    void Une_Fiche_Par_Etudiant_Et_Par_Semestre()
    {
        Scolarite c;
        Fiches fiches(c.contexte.base, 1);
        const Fiche fiche{
            1, {"Une matière au nom très long", "B"}, {Cases("12"), Cases("20"), Cases("30"), Cases("40")}, Cases("0004"), "bien"};
        QVERIFY(fiches.Enregistrer("GL1", fiche) && !fiches.Enregistrer("GL1", fiche) && !fiches.Enregistrer("GL1", {}));
        QVERIFY(Fiches(c.contexte.base, 2).Enregistrer("GL1", fiche));
        QCOMPARE(fiches.Nbr_Fiches(), 1);
        const Ligne rangee = fiches.De("GL1")[0];
        QCOMPARE((QStringList{rangee.Texte(1), rangee.Texte(3), rangee.Texte(4), rangee.Texte(6), rangee.Texte(43), rangee.Texte(44)}),
            (QStringList{"O'Neil", "Une matière au nom t", "-31711", "2", "-32768", "bien"}));
        QVERIFY(rangee.Nulle(7) && rangee.Nulle(8));
        QCOMPARE(Statistiques::Des_Matieres(fiches.De("GL1"), fiche.matieres, 4, false).textes.join(""), "00010000");
    }

    void Les_Reponses_Se_Comptent()
    {
        Scolarite c;
        Fiches fiches(c.contexte.base, 1);
        const auto chiffres = [&](const QStringList& matieres, bool pourcentage) {
            return Statistiques::Des_Matieres(fiches.De("GL1"), matieres, 1, pourcentage).textes.join(',');
        };
        QCOMPARE(chiffres({"B"}, true), ",,,");
        QCOMPARE(Statistiques::Generales(fiches.De("GL1"), true).textes.first(), " 0%");
        fiches.Enregistrer("GL1", {1, {"B", "C"}, {Cases("12")}, Cases("02"), "trop\nvite"});
        fiches.Enregistrer("GL1", {2, {"B", "C"}, {Cases("13")}, Cases("021")});
        fiches.Enregistrer("GL1", {3, {"B", "C"}, {Cases("13")}});
        fiches.Enregistrer("GL2", {4, {"B", "C"}, {Cases("44")}});
        QCOMPARE(chiffres({"B", "C"}, false), "3,0,0,0,0,1,2,0");
        QCOMPARE(chiffres({"B", "C"}, true), " 100%, 0%, 0%, 0%, 0%, 33%, 66%, 0%");
        QCOMPARE(chiffres({"A", "B", "C"}, false), "0,0,0,0,3,0,0,0,0,1,2,0");   // a subject has come since
        const Statistiques generales = Statistiques::Generales(fiches.De("GL1"), false);
        QCOMPARE(generales.textes.join(""), "000002001000");
        QCOMPARE(generales.observations, "trop vite");
    }

    void Les_Cases_Suivent_Le_Dessin_Du_Modele()
    {
        const QByteArray rangee = R"(\trowd\cellx3000\cellx5000\cellx6000\cellx7000\cellx8000\cellx9000\intbl )";
        const Lettre modele = Rtf::Lire(R"({\rtf1 [DTab]\par)" + rangee + R"(\cell Prof\cell Tr\'e8s Satisfait\cell\row)" + rangee
            + R"([S\'e9ance]\cell\row\pard [FTab]\par Qualit\'e9 r r\tab  r r rien\par [Comt]})");
        QStringList lignes;
        for (int i = 0; i < 4 * 22; ++i)
            lignes << "M" + QString::number(i % 22);
        const Questionnaire questionnaire("GL1", lignes, Remplir_Modele(modele, {.lignes = lignes}));
        const Feuillet questions = questionnaire.FormPreviewPage(0), generales = questionnaire.FormPreviewPage(1);
        QCOMPARE(questions.cases.size(), 4 * plus_de_matieres);
        const double colonne = double(questions.cases[0].center().x() - questions.texte.left()) / questions.texte.width() * largeur_ligne;
        QVERIFY2(colonne > 5300 && colonne < 5900, qPrintable(QString::number(colonne)));
        QVERIFY(questions.texte.bottom() < questions.page.ScaleHeight() && questions.Position_Remarque.isEmpty());
        QCOMPARE(generales.cases.size(), 4);
        QVERIFY(generales.cases[0].left() < generales.cases[1].left() && generales.Position_Remarque.top() > generales.cases[3].top());
    }

    void Chaque_Modele_De_Graphe_A_Son_Dessin()
    {
        Graphe graphe{{.libelles = {"A", "B"}, .Tableau_Stat = {{1, 7, 0, 2}, {4, 0, 3, 3}}}};
        QCOMPARE(graphe.Maximum(), 10);
        QList<int> modeles;
        QList<QImage> dessins;
        for (int i = 0; i < 12; ++i) {
            graphe.Changer_Modele();
            modeles << graphe.Modele_Actuel;
            QImage dessin(500, 250, QImage::Format_RGB32);
            QPainter peintre(&dessin);
            graphe.Dessiner(peintre, dessin.rect());
            peintre.end();
            QVERIFY(!dessins.contains(dessin));
            dessins << dessin;
        }
        QCOMPARE(modeles, (QList{2, 3, 4, 5, 6, 7, 8, 9, 14, 16, 0, 1}));
    }
};

ESSAI(TestReponses)
#include "test_reponses.moc"
