#include "common/run/Droits.h"
#include "common/school/Tranches.h"
#include "common/tables/Schema.h"
#include "common/tables/TableLue.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/school/Serveur.h"
#include "tests/tools/grades/Promotion.h"
#include "tools/grades/Bulletin.h"

#include <QTest>

using namespace Notes;
using Promotion::algebre, Promotion::droit, Promotion::Ouvrir, Promotion::Stockees, Promotion::Taper;

namespace
{
struct Essai : Banc
{
    Essai()
    {
        Ouvrir(contexte);
        Promotion::Remplir(base);
        Serveur::Selon_Le_Cas(base);
    }

    Contexte contexte;
    Base& base = contexte.base;
};

QStringList Montrees(const Fiche& fiche, int colonne)
{
    QStringList textes;
    for (const QStringList& ligne : fiche.Lignes())
        textes << ligne[colonne];
    return textes;
}
}

class TestNotesCalculs : public QObject
{
    Q_OBJECT

private slots:
    void Calcule_Comme_A_La_Main()
    {
        const struct
        {
            int poids;
            const char *notes, *moyenne;
        } cas[] = {
            {1, "10;12;14;;15", "13,2"},          // 2 + 2.4 + 2.8 + 6
            {1, "10;12;14;20;15", "13,2"},        // "Autre" has no share
            {1, ";;;;12,5", "05,0"},              // missing marks count 0
            {1, ";;;20;", ""},                    // no mark that counts
            {1, "0;0;0;;0", "00,0"},              //
            {2, ";10,02;10;;10", "10,01"},        // 10.005 goes up
            {3, ";8.5;11,25;16;9.75", "11,05"},   // 1.7 + 2.25 + 3.2 + 3.9
            {4, ";;7,75;13;,5", "05,44"},         // 1.9375 + 3.25 + 0.25
            {5, "1;2;3;4;9,995", "10,0"},         // the mark itself is rounded
            {6, "12.25;9;17,5;3;10,1", "10,3"},   // 6.2625 + 4.04
            {18, "20;20;20;20;20", "20,0"},       //
            {17, ";;;;20,01", ""},                // no marks: too high,
            {17, ";;;;1e1", ""},                  // no plain number
        };
        Essai e;
        Fiche fiche = Ouvrir(e.base);
        for (const auto& [poids, notes, moyenne] : cas) {
            fiche.Charger_Coefficient(e.base, poids);
            Taper(fiche, {notes});
            QVERIFY2(fiche.Lignes()[0][Fiche::Moy] == moyenne, qPrintable(notes + QString(" gives ") + fiche.Lignes()[0][Fiche::Moy]));
        }
    }

    void Dit_Ce_Qui_Compte_Zero_Sans_Aucune_Note()
    {
        const std::tuple<int, QStringList, QString, int> cas[] = {
            {1, {"12;;;;8"}, "TP DS", 0},           // no weighting has the test and the exam only
            {7, {";12;;;8", ";;9;;"}, "Test", 8},   // two students together have all of weighting 8
            {1, {";;;;8"}, "Test TP DS", 5},        //
            {5, {"12;;;;8"}, "", 0},                // the test is closed
            {1, {";;;12;"}, "", 0},                 // nothing that counts
        };
        Essai e;
        for (const auto& [poids, notes, vides, autre] : cas) {
            Fiche fiche = Ouvrir(e.base);
            fiche.Charger_Coefficient(e.base, poids);
            Taper(fiche, notes);
            const auto [epreuves, autre_poids] = fiche.Epreuves_Vides(Lire_Coefficients(e.base));
            QCOMPARE(epreuves.join(' ') + QString::number(autre_poids), vides + QString::number(autre));
        }
    }

    void Remet_Un_Jeu_De_Coefficients_data() { Serveur::Les_Deux_Bases(); }
    void Remet_Un_Jeu_De_Coefficients()
    {
        Essai e;
        e.base.Ecrire("DELETE FROM `Coefficient` WHERE `Id_C`=7");
        e.base.Ecrire("UPDATE `Coefficient` SET `Coef`=1.5 WHERE `Id_C`=8");
        QVERIFY_THROWS_EXCEPTION(Erreur, Ouvrir(e.base).Charger_Coefficient(e.base, 7));
        Schema::Remettre_Lignes(e.base, "Coefficient");
        const std::map<int, Poids> jeux = Lire_Coefficients(e.base);
        QCOMPARE(jeux.size(), size_t(18));
        QVERIFY(jeux.at(7).Coef == 2 && jeux.at(7).parts == Poids().parts && jeux.at(8).Coef == 1.5);
    }

    // Algebra: 7, 9, 6 and 9 in the exam give 1.4 + 1.8 + 1.2 + 3.6 = 8. Law: 2.4 + 2.6 + 2.5 + 5 = 12.5.
    void Un_Coefficient_Sans_Ponderation_Recoit_Les_Siennes_data() { Serveur::Les_Deux_Bases(); }
    void Un_Coefficient_Sans_Ponderation_Recoit_Les_Siennes()
    {
        Essai e;
        e.base.Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Coefficient`) VALUES (?, 4), (?, 1.2), ('Sport', 0), ('Dessin', NULL)", {algebre, droit});
        Droits::Proteger(e.base, true);
        Completer_Coefficients(e.base);   // who only looks needs none
        Droits::Proteger(e.base, false);
        QCOMPARE(Lire_Coefficients(e.base).size(), 18u);
        for (int fois = 0; fois < 2; ++fois)
            Completer_Coefficients(e.base);
        const std::map<int, Poids> jeux = Lire_Coefficients(e.base);
        QCOMPARE(jeux.size(), 30u);
        QVERIFY(jeux.at(30).Coef == 4 && jeux.at(30).parts == jeux.at(6).parts && jeux.at(30).dernier && !jeux.at(29).dernier);

        for (const auto& [matiere, notes] : {std::pair{algebre, "7;9;6;;9"}, {droit, "12;13;12,5;;12,5"}}) {
            Fiche fiche = Ouvrir(e.base, matiere);
            Taper(fiche, {notes});
            fiche.Enregistrer_Notes(e.base);
        }
        const Bulletin carte = Bulletin::Lire(e.base, Promotion::classe, {1}, {1});
        QCOMPARE(Texte_Note(carte.moyenne), "09,04");   // (4 * 8 + 1.2 * 12.5) / 5.2
        QCOMPARE(carte.Lignes(e.contexte.noms)[0].mid(0, 2), QStringList({"4", algebre}));
    }

    void Offre_Chaque_Matiere_Et_Chaque_Classe_data() { Serveur::Les_Deux_Bases(); }
    void Offre_Chaque_Matiere_Et_Chaque_Classe()
    {
        Essai e;
        e.base.Ecrire("UPDATE `Emplois` SET `XMatière`='Allemand', `YMatièreB`='Latin' WHERE `Seance`='Lundi2'");
        e.base.Ecrire("UPDATE `Emplois` SET `MatièreB`=`Matière`, `Enseignant1B`=`Enseignant1` WHERE `Seance`='Lundi1'");
        QStringList matieres;
        for (const Cours& cours : Lire_Matieres(e.base, Promotion::classe, {.numero = 1}))
            matieres << cours.matiere;
        QCOMPARE(matieres, QStringList({algebre, "Allemand", droit, "Latin"}));
        e.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Département`) VALUES ('3A', NULL), ('3B', 'XX')");
        QCOMPARE(Lire_Classes(e.base, {}), QStringList({"3A", "3B"}));
        QCOMPARE(Lire_Classes(e.base, "GE").size(), 2);

        // Ramadan lies in a semester, whose marks count.
        e.base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`) VALUES (3, 'Ramadan')");
        QCOMPARE(Lire_Periodes(e.contexte).size(), 2u);
    }

    // The semester was cut, and its end once more: each part has subjects of its own, and the report card has all of them.
    void Un_Semestre_Coupe_A_Un_Seul_Bulletin_data() { Serveur::Les_Deux_Bases(); }
    void Un_Semestre_Coupe_A_Un_Seul_Bulletin()
    {
        Essai e;
        e.base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Semestre`) VALUES (3, 'Fin', 1), (4, 'Examens', 3)");
        e.base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `Enseignant1`) VALUES "
                      "(?, 'Lundi1', 3, 'Allemand', 'Mrad'), (?, 'Lundi1', 4, 'Latin', 'Mrad'), (?, 'Lundi2', 4, ?, 'Zouari')",
            {Promotion::classe, Promotion::classe, Promotion::classe, algebre});
        const auto periodes = [&] {
            QList<int> numeros;
            for (const Periode& periode : Lire_Periodes(e.contexte))
                numeros << periode.numero;
            return numeros;
        };
        QCOMPARE(periodes(), QList<int>({1, 2}));
        QStringList matieres;
        for (const Cours& cours : Lire_Matieres(e.base, Promotion::classe, {.numero = 1}))
            matieres << cours.matiere;
        QCOMPARE(matieres, QStringList({algebre, "Allemand", "Latin", droit}));
        Promotion::Noter(e.base, droit, 5, {";;;;9"});
        Promotion::Noter(e.base, "Latin", 11, {";;;;12"});
        QCOMPARE(Texte_Note(Bulletin::Lire(e.base, Promotion::classe, {1}, {1}).moyenne), "11,0");

        e.base.Ecrire("INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`) VALUES (4, 1, 'Latin')");   // from before: they can be seen
        QCOMPARE(periodes(), QList<int>({1, 2, 4}));
        e.base.Ecrire("DELETE FROM `Tranche` WHERE `Ident`=1");   // its parts stay
        QCOMPARE(periodes(), QList<int>({2, 3, 4}));
    }

    void Les_Rangs_Suivent_Les_Moyennes_data() { Serveur::Les_Deux_Bases(); }
    void Les_Rangs_Suivent_Les_Moyennes()
    {
        Essai e;
        Fiche fiche = Ouvrir(e.base);
        Taper(fiche, {"10;10;10;;10", "12;12;12;;12", "0;;;;0", "11,1;12,2;12,7;;12", "15;15;15;;15"});
        QVERIFY(fiche.Enregistrer_Notes(e.base).Enregistre());
        QCOMPARE(Stockees(e.base, "`Moy`, `Rang`"), QStringList({"10 -", "12 -", "0 -", "12 -", "15 -"}));
        QList<Rang> cartes;   // which need no "Reclasser"
        for (int code = 1; code <= 5; ++code)
            cartes << Bulletin::Lire(e.base, Promotion::classe, {1}, {code}).resultats.at(0).releve.rang;
        QCOMPARE(cartes, (QList<Rang>{4, 2, {}, 2, 1}));

        fiche.Reclasser();
        QCOMPARE(Montrees(fiche, Fiche::Code), QStringList({"5", "2", "4", "1", "3"}));
        QCOMPARE(Montrees(fiche, Fiche::Classement), QStringList({"1", "2", "2", "4", ""}));
        QVERIFY(fiche.A_Valider());
        fiche.Enregistrer_Notes(e.base);
        QCOMPARE(Stockees(e.base, "`Rang`"), QStringList({"4", "2", "-", "2", "1"}));

        // Another day a mark is corrected, and nobody thinks of the ranks.
        fiche = Ouvrir(e.base);
        Taper(fiche, {"10;10;10;;20"});
        fiche.Enregistrer_Notes(e.base);
        QCOMPARE(Stockees(e.base, "`Moy`, `Rang`"), QStringList({"14 2", "12 3", "0 -", "12 3", "15 1"}));
    }

    void Garde_La_Ponderation_Et_Oublie_L_Efface_data() { Serveur::Les_Deux_Bases(); }
    void Garde_La_Ponderation_Et_Oublie_L_Efface()
    {
        Essai e;
        Promotion::Noter(e.base, algebre, 12, {"", "1;2;3;4;10", ";;;;8"});   // the first student has no mark
        Fiche fiche = Ouvrir(e.base);
        QCOMPARE(fiche.Poids_Courant().numero, 12);
        QCOMPARE(Ouvrir(e.base, droit).Poids_Courant().numero, 1);
        e.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Catégorie`, `Coefficient`) VALUES (?, 'GM1', 2), (?, 'GE1', 3), (?, 'GE1', 1)",
            {droit, droit, algebre});
        QCOMPARE(Ouvrir(e.base, droit).Poids_Courant().Coef, 3.0);   // that of its record in this category
        QCOMPARE(Ouvrir(e.base).Poids_Courant().numero, 12);
        e.base.Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Catégorie`, `Classe`, `Période`, `Coefficient`) VALUES (?, 'GE1', 'GE1/B', '1', 2)", {droit});
        QCOMPARE(Ouvrir(e.base, droit).Poids_Courant().Coef, 3.0);   // the exception is for another class
        e.base.Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Classe`, `Période`, `Coefficient`) VALUES (?, 'GE2', '1', 3), (?, ?, '2', 1), (?, ?, '1', NULL), "
            "(?, ?, '1', 2)",
            {droit, droit, Promotion::classe, droit, Promotion::classe, droit, Promotion::classe});
        QCOMPARE(Ouvrir(e.base, droit).Poids_Courant().Coef, 2.0);   // of the class and semester

        fiche.Charger_Coefficient(e.base, 2);
        QCOMPARE(fiche.Lignes()[1].mid(Fiche::Test, 6), QStringList({"", "02,0", "03,0", "", "10,0", "06,25"}));
        fiche.Noter(1, 1, {});
        fiche.Noter(2, 4, {});
        fiche.Apprecier(0, "Bien");
        fiche.Apprecier(1, "Passable");
        QCOMPARE(fiche.Enregistrer_Notes(e.base).sans_note, QStringList{"Abid Ali"});
        QCOMPARE(Stockees(e.base, "`Id_Et`, `Ident`, `Id_Coeff`, `Test`, `TP`, `DS`, `Autre`, `EX`, `Moy`, `Apprecia`"),
            QStringList{"2 1 2 1 - 3 4 10 5.75 Passable"});
        QVERIFY(!fiche.A_Valider());
    }

    void Deux_Postes_Ne_S_Ecrasent_Pas_data() { Serveur::Les_Deux_Bases(); }
    void Deux_Postes_Ne_S_Ecrasent_Pas()
    {
        Essai e;
        Fiche travaux = Ouvrir(e.base), examen = Ouvrir(e.base), tardif = Ouvrir(e.base);
        Taper(travaux, {";10;;;", ";15;;;"});
        Taper(examen, {";;;;20"});
        Taper(tardif, {";;;;5", "", "5;;;;"});
        QVERIFY(travaux.Enregistrer_Notes(e.base).Enregistre() && examen.Enregistrer_Notes(e.base).Enregistre());
        QCOMPARE(Stockees(e.base, "`Moy`"), QStringList({"10", "3"}));

        Promotion::Inscrire(e.base, "Aouadi", "Ali");
        QCOMPARE(tardif.Enregistrer_Notes(e.base).depasses, QStringList{"Abid Ali"});
        QCOMPARE(Stockees(e.base, "`Moy`"), QStringList({"10", "3"}));
        QVERIFY(tardif.Enregistrer_Notes(e.base).Enregistre());
        QCOMPARE(Stockees(e.base, "`Moy`"), QStringList({"4", "3", "1"}));
        QCOMPARE(tardif.Lignes()[1][Fiche::Nom], "Aouadi Ali");   // as on the next list

        Promotion::Noter(e.base, algebre, 5, {});
        Taper(travaux, {"", "", "", "1;;;;"});
        QVERIFY(travaux.Enregistrer_Notes(e.base).autre_poids);
        for (const char* renommage : {"UPDATE `Emplois` SET `Matière`='Algèbre'", "UPDATE `Notes` SET `Matiere`='Algèbre'"})
            e.base.Ecrire(renommage);
        QVERIFY_THROWS_EXCEPTION(Erreur, travaux.Enregistrer_Notes(e.base));
        QCOMPARE(Stockees(e.base, "`Id_Coeff`"), QStringList({"5", "5", "5"}));
    }

    // Who types beside somebody and chooses no weighting doesn't take his away.
    void La_Ponderation_Choisie_Vaut_Pour_Les_Deux_Postes()
    {
        Essai e;
        Fiche travaux = Ouvrir(e.base), examen = Ouvrir(e.base);
        Taper(examen, {";;;;20"});
        QVERIFY(examen.Enregistrer_Notes(e.base).Enregistre());
        travaux.Charger_Coefficient(e.base, 3);
        Taper(travaux, {";10;;;"});
        QVERIFY(travaux.Enregistrer_Notes(e.base).autre_poids && travaux.Enregistrer_Notes(e.base).Enregistre());

        Taper(examen, {"", ";;;;15"});
        QVERIFY(examen.Enregistrer_Notes(e.base).autre_poids);   // he sees the other averages before they are his
        QCOMPARE(examen.Poids_Courant().numero, 3);
        QVERIFY(examen.Enregistrer_Notes(e.base).Enregistre());
        QCOMPARE(Stockees(e.base, "`Id_Coeff`, `TP`, `EX`"), QStringList({"3 10 20", "3 - 15"}));

        examen.Charger_Coefficient(e.base, 5);
        travaux.Charger_Coefficient(e.base, 2);
        QVERIFY(examen.Enregistrer_Notes(e.base).Enregistre() && travaux.Enregistrer_Notes(e.base).autre_poids);
        QCOMPARE(travaux.Poids_Courant().numero, 2);
    }

    void Des_Notes_Tapees_Ne_Vont_Pas_Sans_Question_A_Qui_A_Pris_Le_Numero()
    {
        Essai e;
        Fiche fiche = Ouvrir(e.base);
        Taper(fiche, {"", ";;;;18"});
        e.base.Ecrire("UPDATE `Etudiant` SET `Nom`='ABID' WHERE `Nom`='Abid'");
        e.base.Ecrire("UPDATE `Etudiant` SET `Nom`='Zouari', `Prénom`='Hela' WHERE `Nom` IN ('Baccar', 'Dridi')");
        QCOMPARE(fiche.Enregistrer_Notes(e.base).depasses, QStringList{"Baccar Ali / Zouari Hela"});   // nothing of Dridi's waits
        QCOMPARE(Stockees(e.base, "`EX`"), QStringList());
        QVERIFY(fiche.Enregistrer_Notes(e.base).Enregistre());   // it was a corrected name
        QCOMPARE(Stockees(e.base, "`EX`"), QStringList{"18"});
    }

    // His teacher has to type them in the other class.
    void Qui_Quitte_La_Classe_Est_Dit_Avec_Ses_Notes_Tapees()
    {
        Essai e;
        Promotion::Noter(e.base, algebre, 5, {";;;;10"});
        Fiche fiche = Ouvrir(e.base);
        Taper(fiche, {"12,5;;;;10", ";;;;18"});
        e.base.Ecrire("UPDATE `Etudiant` SET `Classe`='GE2' WHERE `Nom` IN ('Abid', 'Dridi')");
        const Fiche::Bilan bilan = fiche.Enregistrer_Notes(e.base);
        QVERIFY(!bilan.Enregistre());
        QCOMPARE(bilan.partis, QStringList({"Abid Ali : Test 12,5", "Dridi Ali"}));
    }

    void Une_Matiere_Qui_A_Quitte_L_Emploi_Garde_Ses_Notes()
    {
        Essai e;
        Promotion::Noter(e.base, droit, 1, {";;;;10"});
        e.base.Ecrire("UPDATE `Emplois` SET `MatièreB`=NULL");
        QCOMPARE(Lire_Matieres(e.base, Promotion::classe, {.numero = 1}).back().matiere, droit);
        Promotion::Noter(e.base, droit, 1, {";;;;20"});
        QCOMPARE(Stockees(e.base, "`Moy`"), QStringList{"8"});
    }

    void Un_Echec_Ne_Garde_Rien_Et_Ne_Perd_Rien()
    {
        Essai e;
        e.base.Ecrire("CREATE TEMP TRIGGER panne BEFORE INSERT ON `Notes` WHEN NEW.`Id_Et`=2 BEGIN SELECT RAISE(ABORT, 'panne'); END");
        Fiche fiche = Ouvrir(e.base);
        Taper(fiche, {";;;;10", ";;;;20"});
        QVERIFY_THROWS_EXCEPTION(Erreur, fiche.Enregistrer_Notes(e.base));
        QCOMPARE(Compter(e.base, "`Notes`"), 0);
        e.base.Ecrire("DROP TRIGGER panne");
        fiche.Enregistrer_Notes(e.base);
        QCOMPARE(Stockees(e.base, "`Moy`"), QStringList({"4", "8"}));
    }

    void Le_Bulletin_Pese_Les_Matieres_data() { Serveur::Les_Deux_Bases(); }
    void Le_Bulletin_Pese_Les_Matieres()
    {
        Essai e;
        Promotion::Noter(e.base, algebre, 11, {";;;;12,5", ";;;;10", ";;;;14", ";;;;18"});   // coefficient 2
        Promotion::Noter(e.base, droit, 5, {";;;;9", ";;;;14", ";;;;7", ";;;;6"});
        e.base.Ecrire("UPDATE `Notes` SET `Moy`=NULL WHERE `Id_Et`=3 AND `Matiere`=?", {droit});
        e.base.Ecrire("UPDATE `Notes` SET `Id_Coeff`=99 WHERE `Id_Et`=4");
        const auto lire = [&](int code, int periode = 1) { return Bulletin::Lire(e.base, Promotion::classe, {periode}, {code}); };
        QStringList resultats;
        for (int code = 1; code <= 5; ++code)
            resultats << Texte_Note(lire(code).moyenne) + ' ' + Texte_Rang(lire(code).rang);
        // 34/3, 34/3, 28/3, 24/2, no subject
        QCOMPARE(resultats, QStringList({"11,33 2", "11,33 2", "09,33 4", "12,0 1", " "}));
        QCOMPARE(lire(1).Lignes(e.contexte.noms)[0],
            QStringList({"2", algebre, "", "", "", "", "12,5", "12,5", "3", "10,0", "13,63", "18,0", ""}));
        QVERIFY(lire(1, 2).resultats.empty());
    }

    // Another weighting was chosen when the tests were stored. What no longer counts is kept, and shown nowhere: its exam is still missing.
    void Le_Bulletin_A_Les_Notes_De_La_Grille()
    {
        Essai e;
        Promotion::Noter(e.base, algebre, 1, {"2;;20;;12,5", "8;;7;;9"});
        Promotion::Noter(e.base, droit, 1, {"12,25"});
        for (const QString& matiere : {algebre, droit})
            Promotion::Noter(e.base, matiere, 5, {});
        QCOMPARE(Montrees(Ouvrir(e.base, droit), Fiche::Test).join(""), "");
        const Bulletin carte = Bulletin::Lire(e.base, Promotion::classe, {1}, {1});
        QCOMPARE(carte.Lignes(e.contexte.noms),
            (std::vector<QStringList>{{"1", algebre, "", "", "", "", "12,5", "12,5", "1", "09,0", "10,75", "12,5", ""},
                {"1", droit, "", "", "", "", "", "", "", "", "", "", ""}}));
        QCOMPARE(Texte_Note(carte.moyenne) + ' ' + Texte_Rang(carte.rang), "06,25 2");
        QCOMPARE(carte.manquantes.at(droit).back(), 1);
    }

    void Des_Notes_Importees_Comptent_Comme_Enregistrees_data() { Serveur::Les_Deux_Bases(); }
    void Des_Notes_Importees_Comptent_Comme_Enregistrees()
    {
        Essai e;
        Promotion::Noter(e.base, algebre, 11, {";;;;12,5", ";;;;10", ";;;;14", ";;;;18"});
        e.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Coefficient`) VALUES (?, 3)", {droit});
        const QVariant sans;
        e.base.Ecrire_Tout(Base::Insertion("Notes", {"Ident", "Id_Et", "Matiere", "Test", "TP", "DS", "EX"}),
            {{1, 1, droit, 10, 12, 14, 15}, {1, 2, droit, 9, sans, 8, 7}, {1, 3, droit, sans, sans, sans, sans}});
        // Came from a class whose marks were saved.
        e.base.Ecrire("INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`, `EX`, `Moy`, `Id_Coeff`) VALUES (1, 4, ?, 10, 4, 13)", {droit});
        const auto cartes = [&] {
            QStringList textes;
            for (int code = 1; code <= 4; ++code) {
                const Bulletin carte = Bulletin::Lire(e.base, Promotion::classe, {1}, {code});
                for (const QStringList& ligne : carte.Lignes(e.contexte.noms))
                    textes << ligne.join('|');
                textes << Texte_Note(carte.moyenne) + ' ' + Texte_Rang(carte.rang) + ' ' + carte.sans_moyenne.join(',');
            }
            return textes;
        };
        const QStringList importees = cartes();
        QCOMPARE(importees[2], "12,92 2 ");   // 13.2 counts 3, 12.5 counts 2
        Ouvrir(e.base, droit).Enregistrer_Notes(e.base);
        QCOMPARE(cartes(), importees);

        // Somebody has to choose where the school has another weighting for the same tests, or the exam is still to come.
        e.base.Ecrire("UPDATE `Notes` SET `Moy`=NULL, `Id_Coeff`=NULL WHERE `Matiere`=? AND `Id_Et`<4", {droit});
        e.base.Ecrire("INSERT INTO `Coefficient` (`Coef`, `TEST`, `TP`, `DS`, `Autre`, `Ex`) VALUES (3, 10, 10, 30, 0, 50)");
        QVERIFY(cartes()[2].endsWith(droit));
        e.base.Ecrire("DELETE FROM `Coefficient` WHERE `TEST`=10");
        QCOMPARE(cartes(), importees);
        e.base.Ecrire("UPDATE `Notes` SET `EX`=NULL WHERE `Matiere`=? AND `Id_Et`<4", {droit});
        QVERIFY(cartes()[2].endsWith(droit));
    }

    // The old program's list had no single marks. The entry window shows none either, and its "Valider" deleted the averages.
    void Des_Moyennes_Importees_Seules_Restent()
    {
        Essai e;
        Promotion::Noter(e.base, algebre, 5, {";;;;9"});
        e.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Coefficient`) VALUES (?, 2)", {droit});
        e.base.Ecrire_Tout(Base::Insertion("Notes", {"Ident", "Id_Et", "Matiere", "Moy", "Apprecia"}),
            {{1, 1, droit, 15, "Bien"}, {1, 2, droit, 12, ""}, {1, 3, droit, 0, ""}});   // the last as a formula without marks gives it
        Promotion::Noter(e.base, droit, 8, {"", ";;;;20"});
        const Bulletin carte = Bulletin::Lire(e.base, Promotion::classe, {1}, {1});
        QCOMPARE(Texte_Note(carte.moyenne) + carte.sans_moyenne.join(','), "13,0");   // (2 * 15 + 9) / 3
        QCOMPARE(carte.manquantes.at(droit), (std::array<int, epreuves>{0, 1, 1, 0, 0}));
        QCOMPARE(Stockees(e.base, "`Moy`"), QStringList({"9", "15", "10"}));
        Fiche fiche = Ouvrir(e.base, droit);
        QCOMPARE(fiche.Poids_Courant().numero, 8);
        QVERIFY(!fiche.A_Valider() && !fiche.Parts_Corrigees() && fiche.Enregistrer_Notes(e.base).sans_note.isEmpty());
        // With some of its marks, such an average lacks none of the others.
        e.base.Ecrire("UPDATE `Notes` SET `DS`=11, `Id_Coeff`=NULL WHERE `Id_Et`=1 AND `Matiere`=?", {droit});
        QCOMPARE(Bulletin::Lire(e.base, Promotion::classe, {1}, {1}).manquantes.at(droit), carte.manquantes.at(droit));
    }

    // Report cards keep what was stored, those of last term too, until a subject is saved again.
    void Des_Parts_Corrigees_S_Enregistrent_De_Nouveau()
    {
        Essai e;
        Promotion::Noter(e.base, algebre, 1, {"10;;;;15"});
        e.base.Ecrire("UPDATE `Notes` SET `Moy`=8.01");   // as an older version may have rounded it
        Fiche fiche = Ouvrir(e.base);
        QVERIFY(!fiche.Parts_Corrigees());
        e.base.Ecrire("UPDATE `Coefficient` SET `TEST`=40, `TP`=0, `DS`=0, `Ex`=60 WHERE `Id_C`=1");
        const auto carte = [&] { return Bulletin::Lire(e.base, Promotion::classe, {1}, {1}); };
        QCOMPARE(Texte_Note(carte().moyenne) + carte().anciennes_parts.join(','), "08,01" + algebre);
        Fiche revue = fiche;
        revue.Rafraichir(e.base);
        QVERIFY(revue.Parts_Corrigees());
        fiche.Enregistrer_Notes(e.base);
        QCOMPARE(Texte_Note(carte().moyenne) + carte().anciennes_parts.join(','), "13,0");
    }

    void Les_Noms_Suivent_L_Alphabet()
    {
        Essai e;
        for (const char* nom : {"Zouari", "Élloumi", "ben Salah", "Farhat"})
            Promotion::Inscrire(e.base, nom, "Ali", "GE3");
        QStringList noms;
        for (const Etudiant& etudiant : Lire_Etudiants(e.base, "GE3"))
            noms << etudiant.nom;
        QCOMPARE(noms, QStringList({"ben Salah Ali", "Élloumi Ali", "Farhat Ali", "Zouari Ali"}));
    }

    // Student 1 leaves for a class whose marks weigh otherwise, and is the first of its list.
    void Un_Etudiant_Change_De_Classe()
    {
        Essai e;
        const auto ailleurs = [&] { return Fiche(e.base, "GE2", {1, "Semestre 1"}, {droit, "Zouari"}); };
        e.base.Ecrire("UPDATE `Emplois` SET `Classe`='GE2' WHERE `Seance`='Lundi2'");
        for (const char* nom : {"Gharbi", "Hamdi"})
            Promotion::Inscrire(e.base, nom, "Ali", "GE2");
        Fiche fiche = ailleurs();
        fiche.Charger_Coefficient(e.base, 5);
        Taper(fiche, {";;;;12", ";;;;14", ";;;;8"});
        fiche.Reclasser();
        fiche.Enregistrer_Notes(e.base);
        e.base.Ecrire("UPDATE `Emplois` SET `Classe`=? WHERE `Seance`='Lundi2'", {Promotion::classe});
        Promotion::Noter(e.base, droit, 8, {"16;16;16;;16", "18;18;18;;18"});

        e.base.Ecrire("UPDATE `Etudiant` SET `Classe`='GE2' WHERE `Ident`=1");
        QCOMPARE(ailleurs().Poids_Courant().numero, 5);
        // His new class counts the exam alone, and writes the subject in its own way. He keeps his average until it is saved there.
        e.base.Ecrire("UPDATE `Notes` SET `EX`=18, `Moy`=16.8, `Matiere`='DROIT' WHERE `Id_Et`=1");
        const auto carte = [&] { return Bulletin::Lire(e.base, "GE2", {1}, {1}); };
        QCOMPARE(Texte_Note(carte().resultats.at(0).releve.Moy) + carte().anciennes_parts.join(','), "16,8" + droit);
        QCOMPARE(carte().coefficients.at(droit), std::set({1.0, 2.0}));   // his doesn't hide theirs, which may not be the record's
        for (const int poids : {5, 11, 3}) {   // the class's own, with coefficient 2, and another one: his average was never shown there
            Fiche choisie = ailleurs();
            choisie.Charger_Coefficient(e.base, poids);
            QCOMPARE(choisie.Repeses(), QStringList{"Abid Ali"});
        }
        const auto rang
            = [&](const QString& classe, int code) { return Bulletin::Lire(e.base, classe, {1}, {code}).resultats.at(0).releve.rang; };
        QCOMPARE((QList<Rang>{rang("GE2", 1), rang("GE2", 7), rang("GE2", 6), rang(Promotion::classe, 2)}), (QList<Rang>{1, 2, 3, 1}));
        e.base.Ecrire("UPDATE `Emplois` SET `Classe`='GE2' WHERE `Seance`='Lundi2'");
        ailleurs().Enregistrer_Notes(e.base);
        QCOMPARE(Texte_Note(carte().resultats.at(0).releve.Moy) + carte().anciennes_parts.join(','), "18,0");
        e.base.Ecrire("UPDATE `Notes` SET `EX`=NULL WHERE `Id_Et`=1");
        ailleurs().Enregistrer_Notes(e.base);   // he keeps no rank of his old class
        QCOMPARE((QList<Rang>{rang("GE2", 1), rang("GE2", 7)}), (QList<Rang>{{}, 1}));
    }

    // The lessons of a class had two spellings, and each teacher has noted under his.
    void Deux_Matieres_Deviennent_Une_data() { Serveur::Les_Deux_Bases(); }
    void Deux_Matieres_Deviennent_Une()
    {
        Essai e;
        e.base.Ecrire("INSERT INTO `Matière` (`Nom`) VALUES (?)", {droit});
        Promotion::Noter(e.base, algebre, 1, {"12"});
        Promotion::Noter(e.base, droit, 1, {";;;;10", ";;;;11"});
        TableLue matieres(e.base, "Matière");
        matieres.Lire();
        matieres.Enregistrer(0, {{matieres.Position("Nom"), algebre}});
        QCOMPARE(Stockees(e.base, "`Id_Et`, `Matiere`, `Test`, `EX`"),
            QStringList({"1 " + algebre + " 12 -", "1 " + droit + " - 10", "2 " + algebre + " - 11"}));
    }

    void Les_Notes_Restent_A_Leur_Semestre()
    {
        Essai e;
        const auto premiere = [&] { return Lire_Periodes(e.contexte).front(); };
        const auto moyenne = [&] { return Texte_Note(Bulletin::Lire(e.base, Promotion::classe, premiere(), {1}).moyenne); };
        Promotion::Noter(e.base, droit, 5, {";;;;8"});
        Fiche seconde(e.base, Promotion::classe, Lire_Periodes(e.contexte).at(1), {droit, "Mrad"});
        Taper(seconde, {"15;15;15;;15"});
        seconde.Enregistrer_Notes(e.base);
        QCOMPARE(moyenne(), "08,0");

        Tranches::Supprimer_Tranche(e.base, 1);
        QCOMPARE(moyenne(), "15,0");

        TableLue semestres(e.base, "Tranche");
        semestres.Lire();
        const auto numeroter = [&](const QString& numero) { semestres.Enregistrer(0, {{semestres.Position("Ident"), numero}}); };
        QVERIFY_THROWS_EXCEPTION(ErreurChamp, numeroter("1"));
        numeroter("7");
        QCOMPARE(premiere().numero, 7);
        QCOMPARE(moyenne(), "15,0");
        QCOMPARE(Lire_Matieres(e.base, Promotion::classe, premiere()).at(0).enseignant, "Mrad");
    }
};

ESSAI(TestNotesCalculs)
#include "test_notes_calculs.moc"
