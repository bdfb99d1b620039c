#include "tests/Essai.h"
#include "tests/exam/FenetreExamens.h"

class TestExamen2 : public QObject
{
    Q_OBJECT

private slots:
    void s_ouvre_sur_la_premiere_classe()
    {
        FenetreExamens e;
        e.Poser({"GL1 A", "Lundi2", "Analyse", {"S 2", "", "S 3"}, {"Haddad", "Mrad"}});
        e.Ouvrir();
        e.Choisir("Combo2", "GL1 A");
        QCOMPARE(e.Lignes("Lundi2"), "Analyse | Haddad/Mrad | S 2/S 3");
        QVERIFY(e.Case("Samedi3")->isVisible() && !e.Case("Samedi4")->isVisible());
    }
};

ESSAI(TestExamen2)
#include "test_examen2.moc"
