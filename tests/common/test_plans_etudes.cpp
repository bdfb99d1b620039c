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
            std::vector{pleine, LigneEtude{.Categorie = "GL", .Module = "Réseaux"},
                LigneEtude{.Module = "Orphelin", .Duree = "1h30", .PrefJ = "LUNDI"}});
        Affectation tardive{.Nom = "B", .Matiere = "Réseaux"};
        tardive.Classes[9] = "GL1";
        Ajouter_Lignes(base, std::vector{tardive, Affectation{"Z", "Réseaux", {"GL1", "gl1"}}, Affectation{"A", "Réseaux", {"", "GL1"}}});

        QVERIFY(LigneEtude::Lire(base).front() == pleine);
        QCOMPARE(LigneEtude::Lire(base).back().Duree, "90");      // it would be taken for one minute
        QCOMPARE(LigneEtude::Lire(base).back().PrefJ, "Lundi");   // or no place of the week has that day
        const PlansEtudes plans(base);
        QCOMPARE(plans.Plan(" gl", 1).size(), size_t(1));
        QCOMPARE(plans.Plan("GL", 2).size(), size_t(2));
        QVERIFY(plans.Plan("", 1).empty());   // a class without a category
        QCOMPARE(plans.Enseignants_Du_Plan("GL", 2, "Réseaux"), QStringList({"A", "C"}));
        QCOMPARE(plans.Affectes("Réseaux", "GL1"), QStringList({"B", "Z", "A"}));
        QVERIFY(plans.Affectations("B") == std::vector{tardive});
    }

    void Une_Duree_Se_Tape_En_Heures_Ou_En_Minutes()
    {
        for (const auto& [tapee, minutes] :
            {std::pair{"90", 90}, {" 1h30", 90}, {"01:30", 90}, {"2", 120}, {"2h", 120}, {"45", 45}, {"0", 0}})
            QCOMPARE(Duree_Tapee(tapee), std::optional(minutes));
        for (const char* tapee : {"", "-60", "1,5", "long"})
            QCOMPARE(Duree_Tapee(tapee), std::nullopt);
        QCOMPARE(Minutes_Duree("2"), std::optional(2));   // what is stored counts as it always did
    }

    // For GL1, of category GL, in semester 1. A record is "whose semester coefficient", with "-" for none.
    void Le_Coefficient_Est_Celui_De_La_Classe_Et_Du_Semestre_data() { Serveur::Les_Deux_Bases(); }
    void Le_Coefficient_Est_Celui_De_La_Classe_Et_Du_Semestre()
    {
        const struct
        {
            const char *fiches, *coefficient;
        } cas[] = {
            {"GL1 - 4; GL 1 3; - 1 2", "4"},            // its own, its category's, the general one
            {"GL 0 3; - 1 2; GM 1 5", "3"},             //
            {"GL1 1 5; GL1 - 4; GL1 2 3", "5"},         // of the semester, of the year
            {"GL1 - 4; GL1 2 3", "4"},                  //
            {"GL1 2 4; GL - 3", "3"},                   // another semester's hides none
            {"GL1 2 4; - 1 2", "2"},                    //
            {"GL 2 3; - 0 2", "2"},                     //
            {"GL 3 3; - 0 2", "3"},                     // a part of the semester is no other one
            {"GL1 2 4; GL 2 3; - 2 2", "4"},            // but serves where there is no other
            {"GL1 2 4; GL 1 -; - - 0", "4"},            //
            {"GL1 1 -; GL 1 3", "3"},                   // nor does one that tells none
            {"GL1 1 0; GL 1 -; - - 2", "2"},            //
            {"- - 2; GM 1 5; GL2 1 6; GM1 1 7", "2"},   // those of others are not for it
            {"- 2 2; GM 1 5; GL2 1 6", "2"},            //
            {"GL - -; GL2 1 6; GM - 5", ""},            //
            {"GL2 2 6; GM 1 5; GM1 1 7", "6"},          // unless there is no other
            {"GM - 5", "5"},                            //
            {"GL1 1 -", ""},                            //
        };
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Serveur::Selon_Le_Cas(contexte.base);
        Base& base = contexte.base;
        base.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('GL1', 'GL'), ('GL2', 'GL'), ('GM1', 'GM'), ('X', NULL)");
        base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Semestre`) VALUES (3, 'Fin', 1)");
        const auto lu = [](const QString& mot) { return mot == "-" ? QVariant() : QVariant(mot); };
        for (const auto& [fiches, coefficient] : cas) {
            QStringList entrees = QString(fiches).split("; ");
            for (int fois = 0; fois < 2; ++fois) {   // whichever was entered first
                base.Ecrire("DELETE FROM `Matière`");
                for (const QString& entree : std::as_const(entrees)) {
                    const QStringList mots = entree.split(' ');
                    const bool classe = mots[0].size() == 3;
                    base.Ecrire(
                        "INSERT INTO `Matière` (`Nom`, `Catégorie`, `Classe`, `Période`, `Coefficient`) VALUES ('Droit', ?, ?, ?, ?)",
                        {lu(mots[0].left(2)), classe ? mots[0] : QVariant(), lu(mots[1]), lu(mots[2])});
                }
                for (const int periode : {1, 3}) {   // the end of semester 1 is a part of it
                    const double trouve = Coefficient_Matiere(base, "Droit", "GL1", periode).toDouble();
                    QVERIFY2(
                        trouve == QString(coefficient).toDouble(), qPrintable(entrees.join("; ") + " gives " + QString::number(trouve)));
                }
                std::ranges::reverse(entrees);
            }
        }
        base.Ecrire("INSERT INTO `Matière` (`Nom`, `Catégorie`, `Coefficient`) VALUES ('Sport', 'GM', 5), ('Sport', NULL, 2)");
        QCOMPARE(Coefficient_Matiere(base, "Sport", "X", 1).toInt(), 2);   // a class without a category
        base.Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Catégorie`, `Période`, `Coefficient`) VALUES ('Chimie', 'GL', '1', 4), ('Chimie', NULL, '0', 2)");
        QCOMPARE(Coefficient_Matiere(base, "Chimie", "GL1", 0).toInt(), 4);   // the year has all semesters
    }
};

ESSAI(TestPlansEtudes)
#include "test_plans_etudes.moc"
