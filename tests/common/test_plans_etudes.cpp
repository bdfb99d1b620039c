#include "common/run/Contexte.h"
#include "common/school/PlansEtudes.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/school/Serveur.h"

class TestPlansEtudes : public QObject
{
    Q_OBJECT

private slots:
    void Relit_Et_Cherche_data() { Serveur::Les_Deux_Bases(); }
    void Relit_Et_Cherche()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Serveur::Selon_Le_Cas(contexte.base);
        Base& base = contexte.base;
        const LigneEtude pleine{1, 2, "GL", 3, "Réseaux", 4, false, true, true, 1.5, "08:00", "180", "Jeudi", "Matin", "L'Amphi",
            {"Parti", "A", "", "C"}, "CC"};
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('A'), ('B'), ('C'), ('Z')");
        Ajouter_Lignes(base,
            std::vector{pleine, LigneEtude{.Categorie = "GL", .Module = "Réseaux"}, LigneEtude{.Module = "Orphelin", .Duree = "1h30"}});
        Affectation tardive{.Nom = "B", .Matiere = "Réseaux"};
        tardive.Classes[9] = "GL1";
        Ajouter_Lignes(base, std::vector{tardive, Affectation{"Z", "Réseaux", {"GL1", "gl1"}}, Affectation{"A", "Réseaux", {"", "GL1"}}});

        QVERIFY(LigneEtude::Lire(base).front() == pleine);
        QCOMPARE(LigneEtude::Lire(base).back().Duree, "90");   // it would be taken for one minute
        const PlansEtudes plans(base);
        QCOMPARE(plans.Plan(" gl", 1).size(), size_t(1));
        QCOMPARE(plans.Plan("GL", 2).size(), size_t(2));
        QVERIFY(plans.Plan("", 1).empty());   // a class without a category
        QCOMPARE(plans.Enseignants_Du_Plan("GL", 2, "Réseaux"), QStringList({"A", "C"}));
        QCOMPARE(plans.Affectes("Réseaux", "GL1"), QStringList({"Z", "A"}));
        QVERIFY(plans.Affectations("B") == std::vector{tardive});
    }
};

ESSAI(TestPlansEtudes)
#include "test_plans_etudes.moc"
