#include "common/school/Tranches.h"
#include "tests/Essai.h"
#include "tests/school/Ecole.h"
#include "tests/timetable/loads/Faculte.h"
#include "timetable/loads/TableCharges.h"
#include "timetable/loads/TextesCharge.h"

namespace
{
QString Texte(const Repartition& heures)
{
    const Repartition h = Arrondir_Decimales(heures);
    return QStringLiteral("%1/%2/%3").arg(h.C).arg(h.TD).arg(h.TP);
}
}

class TestCharge : public QObject
{
    Q_OBJECT

private slots:
    void Durees()
    {
        for (const auto& [minutes, heures] :
            {std::pair{0, 1.0}, {74, 1}, {75, 1.5}, {104, 1.5}, {105, 2}, {254, 4}, {255, 4.25}, {270, 4.5}})
            QCOMPARE(Heures_Methode(minutes, 60), heures);
        QCOMPARE(Heures_Methode(180, 90), 2.0);
        QCOMPARE(Heures_Methode(60, 90), 1.0);
    }

    void Compte_Communes_Alternees_Et_Groupes()
    {
        Faculte f;
        Charges charges(f.contexte);
        f.contexte.base.Ecrire("UPDATE `Emplois` SET `Enseignant1`='TRIKI' WHERE `Seance`='Mardi1' AND `Enseignant1`='Triki'");
        const ChargesEnseignant triki = charges.Calculer(" Triki ");
        QCOMPARE(Texte(triki[1].effectuee), "4/2.5/6");
        QCOMPARE(Texte(triki[2].effectuee), "4/4.5/0");
        QCOMPARE(Texte(triki[Charge::Annee].effectuee), "4/3.5/3");
        // 4 + 2.5 × 2/3 + 6 / 2 = 8.667 units; a semester is paid half.
        QCOMPARE(triki[1].Montant, 2.667 * 2800 / 2 * 1.5);

        charges.Choisir_Option("Difference_Ens", 1);
        QCOMPARE(Texte(Charges(f.contexte).Calculer("Triki")[1].effectuee), "5/5/6");
        charges.Choisir_Option("Difference_Ens", 0);
        charges.Choisir_Option("MethodeH", 0);
        QCOMPARE(Texte(Charges(f.contexte).Calculer("Triki")[1].effectuee), "2.75/1.75/4");
    }

    // Who stands before two groups gives one session. `siens`: a T for each part of the code that is his, or a t in a row that
    // begins later; "|" begins another class's row.
    void Une_Seance_Compte_Une_Fois_data()
    {
        QTest::addColumn<QString>("code");
        QTest::addColumn<QString>("siens");
        QTest::addColumn<double>("heures");      // of 90 minutes
        QTest::addColumn<double>("en_entier");   // with "Dif"
        QTest::newRow("common") << "00"
                                << "T|T" << 1.5 << 1.5;
        QTest::newRow("one after the other") << "00"
                                             << "T|t" << 3.0 << 3.0;
        QTest::newRow("both groups") << "01/02"
                                     << "TT" << 1.5 << 1.5;
        QTest::newRow("two of three") << "01/02/03"
                                      << "-TT" << 1.5 << 1.5;
        QTest::newRow("week B") << "10/20"
                                << "-T" << 0.75 << 1.5;
        QTest::newRow("both weeks") << "10/20"
                                    << "TT" << 1.5 << 3.0;
        QTest::newRow("classes take turns") << "10/20"
                                            << "T-|-T" << 1.5 << 3.0;
        QTest::newRow("one group in one week") << "11/12/21/22"
                                               << "T---" << 0.75 << 1.5;
        QTest::newRow("the groups take turns") << "11/12/21/22"
                                               << "T--T" << 1.5 << 3.0;
        QTest::newRow("all four") << "11/12/21/22"
                                  << "TTTT" << 1.5 << 3.0;
        QTest::newRow("three groups take turns") << "11/12/13/21/22/23"
                                                 << "T---T-" << 1.5 << 3.0;
        QTest::newRow("merged, week A") << "11/12/21/22Z"
                                        << "TT--" << 0.75 << 1.5;
    }
    void Une_Seance_Compte_Une_Fois()
    {
        QFETCH(QString, code);
        QFETCH(double, heures);
        QFETCH(double, en_entier);
        Faculte f;
        f.contexte.base.Ecrire("DELETE FROM `Emplois`");
        QFETCH(QString, siens);
        int classe = 0;
        for (const QString& parts : siens.split('|')) {
            std::vector<QStringList> parties;
            for (const QChar part : parts)
                parties.push_back({"Droit", "", part.toUpper() == 'T' ? "Triki" : "Autre"});
            Seine seine = Seance_De(code, parties, parts.contains('t') ? "09:30" : "08:00");
            seine.Poser_Type(1);
            Poser(f.contexte.base, QString::number(++classe), "Lundi1", seine);
        }
        Charges charges(f.contexte);
        QCOMPARE(charges.Calculer("Triki")[1].effectuee.C, heures);
        charges.Choisir_Option("Difference_Ens", 1);
        QCOMPARE(charges.Calculer("Triki")[1].effectuee.C, en_entier);
    }

    // Triki's year, 4 C + 3.5 TD + 3 TP, weighs 4 + 2.333 + 1.5 = 7.833: 1.833 over his due load.
    void Six_Methodes_data()
    {
        QTest::addColumn<int>("methode");
        QTest::addColumn<QString>("payees");
        QTest::addColumn<double>("somme");   // before the zone
        QTest::newRow("the grade's kind") << 1 << "1.833/0/0" << 5132.4;
        QTest::newRow("most taught") << 2 << "1.833/0/0" << 5132.4;
        QTest::newRow("shares of 4, 2.333, 1.5") << 3 << "0.936/0.546/0.351" << 3630.9;
        QTest::newRow("C, then 3 TD, serve the due load") << 4 << "0/0.5/3" << 2800.0;
        QTest::newRow("heaviest") << 5 << "1.833/0/0" << 5132.4;
        QTest::newRow("all counted as C") << 6 << "1.833/0/0" << 5132.4;
    }
    void Six_Methodes()
    {
        QFETCH(int, methode);
        QFETCH(double, somme);
        Faculte f;
        Charges charges(f.contexte);
        charges.Choisir_Option("Methode", methode);
        const Charge annee = charges.Calculer("Triki")[Charge::Annee];
        QTEST(Texte(annee.sup.genres), "payees");
        QCOMPARE(annee.Montant, somme * 1.5);
        QCOMPARE(annee.Net(), annee.Montant - std::round(somme * 1.5 * 150) / 1000);
        // Who is paid by the hour is paid for all, whatever the method.
        const ChargesEnseignant vacataire = charges.Calculer("N'Diaye");
        QCOMPARE(vacataire[Charge::Annee].Montant, 0.375 * 1400);
        const TextesCharge textes(f.contexte);
        QCOMPARE(textes.Cadre(vacataire, Charge::Annee).Due, "0 / 0 / 0");
        QVERIFY(textes.Resume(vacataire.dossier, vacataire[Charge::Annee]).contains("Charge due : 0/0/0"));
    }

    void Heures_Sup_data()
    {
        QTest::addColumn<int>("methode");
        QTest::addColumn<QString>("vers");
        QTest::addColumn<QString>("facteurs");
        QTest::addColumn<QString>("effectuee");   // the due load is 6
        QTest::addColumn<QString>("attendu");
        const QString cours = "1/0.66/0.5", td = "1.5/1/0.5";
        QTest::newRow("just due") << 4 << "1" << cours << "4/3/0"
                                  << "0/0/0";
        // 2 + 3.333 + 3 = 8.333 units: TP is taught most, TD weighs most.
        QTest::newRow("1") << 1 << "1" << cours << "2/5/6"
                           << "2.333/0/0";
        QTest::newRow("2") << 2 << "1" << cours << "2/5/6"
                           << "0/0/4.666";
        QTest::newRow("3") << 3 << "1" << cours << "2/5/6"
                           << "0.56/0.933/0.84";
        QTest::newRow("4") << 4 << "1" << cours << "2/5/6"
                           << "0/0/4.667";
        QTest::newRow("5") << 5 << "1" << cours << "2/5/6"
                           << "0/3.5/0";
        QTest::newRow("6") << 6 << "1" << cours << "2/5/6"
                           << "2.333/0/0";
        QTest::newRow("2, a tie goes to the later kind") << 2 << "1" << cours << "6/6/0"
                                                         << "0/6/0";
        QTest::newRow("4, the other kinds stay whole") << 4 << "1" << cours << "7/3/0"
                                                       << "1/3/0";
        QTest::newRow("4, lectures fill the due load exactly") << 4 << "1" << cours << "6/3/0"
                                                               << "0/3/0";
        QTest::newRow("4, TD then C") << 4 << "2" << td << "4/3/2"
                                      << "2/0/2";
        QTest::newRow("4, TD, C, then TP") << 4 << "2" << td << "1/3/5"
                                           << "0/0/2";
        QTest::newRow("6, TP count with TD") << 6 << "2" << td << "1/6/2"
                                             << "1/1/0";
        QTest::newRow("6, the rest from C") << 6 << "2" << td << "4/2/2"
                                            << "2/0/0";
        QTest::newRow("no kind of its own: hours are hours") << 4 << "0" << cours << "1/7/0"
                                                             << "0/2/0";
        QTest::newRow("the same by the kind taught most") << 2 << "0" << cours << "0/0/8"
                                                          << "0/0/2";
        QTest::newRow("4, due in practicals") << 4 << "3"
                                              << "2/1.5/1"
                                              << "0/0/7"
                                              << "0/0/1";
        QTest::newRow("6, practicals and then lectures") << 6 << "3"
                                                         << "2/1.5/1"
                                                         << "2/1/4"
                                                         << "1/1/0";
        QTest::newRow("no kind is named: the overtime alone is paid") << 1 << "" << cours << "7/3/0"
                                                                      << "3/0/0";
        QTest::newRow("the same after a deduction") << 4 << "TD" << cours << "7/3/0"
                                                    << "3/0/0";
        QTest::newRow("shortfall") << 3 << "2" << td << "1/2/0"
                                   << "0/-2.5/0";
        QTest::newRow("shortfall in thirds") << 1 << "0" << cours << "1/1/1"
                                             << "-1/-1/-1";
        QTest::newRow("a factor of 0") << 2 << "1"
                                       << "1/1/0"
                                       << "4/4/9"
                                       << "0/0/2";
    }
    void Heures_Sup()
    {
        QFETCH(int, methode);
        QFETCH(QString, effectuee);
        QFETCH(QString, vers);
        QFETCH(QString, facteurs);
        FicheGrade grade;
        grade.Vers = vers;
        grade.Charge_Due = 6;
        grade.Conversion = facteurs;
        QTEST(Texte(HeuresSup::Evaluer(Repartition::Lire(effectuee), grade, Bareme(grade, {}), false, methode).genres), "attendu");
    }

    void Supplements_Et_Complement()
    {
        Faculte f;
        Base& base = f.contexte.base;
        base.Ecrire(
            "INSERT INTO `Pédagogie` (`Enseignant`, `Tranche`, `Charge`, `TypeS`, `Coordi1`, `Coordi2`) VALUES "
            "('Triki', 0, 3, 4, NULL, NULL), ('Triki', 0, 3, 7, 'X', 'Y'), ('Triki', 2, 4, 1, 'X', ''), ('Triki', 1, 9, NULL, NULL, NULL)");
        Charges charges(f.contexte);
        const ChargesEnseignant triki = charges.Calculer("Triki");
        QCOMPARE(Texte(triki[1].pedagogique), "0/0/0");
        QCOMPARE(Texte(triki[2].effectuee), "6/4.5/0");
        // 3 MP are 1 C and 1.5 TP; a third of 3 PFE is 1 TD; half of 4 C in one semester of two is 1 C.
        QCOMPARE(Texte(triki[Charge::Annee].pedagogique), "2/1/1.5");
        QCOMPARE(TextesCharge(f.contexte).Cadre(triki, Charge::Annee).Pedagogique, "2 /1 /1,5");

        const QString autre = f.banc.Chemin("Autre.mdb");
        base.Copier_Vers(autre);
        Base::Fichier(autre).Ecrire("INSERT INTO `Charges` (`Nom`, `ChargeTC`, `ChargeTTP`) VALUES ('Triki Sami', 1, 2)");
        charges.Choisir_Complement(autre);
        QCOMPARE(Texte(charges.Calculer("Triki")[Charge::Annee].effectuee), "7/4.5/6.5");
        Base::Fichier(autre).Ecrire("UPDATE `Charges` SET `ChargeAC`=1");   // which it took from here
        QCOMPARE(Texte(charges.Calculer("Triki")[Charge::Annee].effectuee), "6/4.5/6.5");
        // The other file's own program stores him under his surname.
        Base::Fichier(autre).Ecrire("INSERT INTO `Charges` (`Nom`, `ChargeTC`) VALUES ('Triki', 3)");
        QCOMPARE(Texte(charges.Calculer("Triki")[Charge::Annee].effectuee), "6/4.5/6.5");
        Base::Fichier(autre).Ecrire("DELETE FROM `Charges` WHERE `Nom`='Triki Sami'");
        QCOMPARE(Texte(charges.Calculer("Triki")[Charge::Annee].effectuee), "9/4.5/4.5");
        Base::Fichier(autre).Ecrire("UPDATE `Enseignant` SET `Prénom`='Salma' WHERE `Nom`='Triki'");   // somebody else
        QCOMPARE(Texte(charges.Calculer("Triki")[Charge::Annee].effectuee), "6/4.5/4.5");
        QVERIFY_EXCEPTION_THROWN(charges.Choisir_Complement(base.Chemin()), Erreur);
        QCOMPARE(Texte(charges.Calculer("Triki")[Charge::Annee].effectuee), "6/4.5/4.5");
        Base::Fichier(autre).Ecrire("ALTER TABLE `Charges` DROP COLUMN `ChargeTC`");   // a file of the first version
        QVERIFY_EXCEPTION_THROWN(charges.Choisir_Complement(autre), ErreurBase);
        QCOMPARE(Nom_Complet_Enseignant("Triki S.", "Sami"), "Triki Sami");
        QCOMPARE(Nom_Complet_Enseignant("Triki S", "Sami"), "Triki Sami");
        QCOMPARE(Nom_Complet_Enseignant("Triki Sa.", "Sami"), "Triki Sami");   // beside "Triki S."
        QCOMPARE(Nom_Complet_Enseignant("Triki S.", {}), "Triki S.");          // not the hours of "Triki M."
    }

    void Un_Supplement_Est_De_Tout_Le_Semestre_data()
    {
        QTest::addColumn<QString>("periodes");   // beside the semesters 1 and 2
        QTest::addColumn<QVariantList>("saisis");
        QTest::addColumn<QString>("comptes");   // in each period
        QTest::addColumn<QString>("gardes");    // under which numbers, once they have been saved again: Ramadan may be deleted
        const QString ramadan = "(3, 'Ramadan', '2027-02-08', '2027-03-09', NULL)";
        QTest::newRow("entered in Ramadan") << ramadan << QVariantList{3} << "1: 0, 2: 1, 3: 1"
                                            << "2";
        QTest::newRow("entered again") << ramadan << QVariantList{3, 2} << "1: 0, 2: 2, 3: 2"
                                       << "2,2";
        QTest::newRow("entered after a cut") << ramadan + ", (4, 'Fin', '2027-05-01', '2027-05-30', 2)" << QVariantList{4}
                                             << "1: 0, 2: 1, 3: 1, 4: 1"
                                             << "2";
        QTest::newRow("next year's first semester")
            << "(3, 'S1', '2027-09-13', '2028-01-29', NULL)" << QVariantList{1, 3} << "1: 1, 2: 0, 3: 1"
            << "1,3";
    }
    void Un_Supplement_Est_De_Tout_Le_Semestre()
    {
        QFETCH(QString, periodes);
        QFETCH(QVariantList, saisis);
        Faculte f;
        Base& base = f.contexte.base;
        base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`, `Semestre`) VALUES " + periodes);
        for (const QVariant& tranche : saisis)
            base.Ecrire("INSERT INTO `Pédagogie` (`Enseignant`, `Tranche`, `Charge`, `TypeS`) VALUES ('Triki', ?, 1, 1)", {tranche});
        Charges charges(f.contexte);
        QStringList comptes;
        for (const Ligne& ligne : base.Lire("SELECT `Ident` FROM `Tranche` ORDER BY `Ident`")) {
            const int tranche = ligne.Entier(0);
            const Pedagogie::Choix choix{"Triki", 1, tranche};
            const Supplements lus = Pedagogie::Lire(base, choix);
            QCOMPARE(charges.Calculer("Triki", {tranche})[tranche].supplements.size(), lus.size());
            comptes << QStringLiteral("%1: %2").arg(tranche).arg(lus.size());
            Pedagogie::Enregistrer_Pedagogie(base, choix, lus, lus);
        }
        QTEST(comptes.join(", "), "comptes");
        QTEST(
            base.Lire("SELECT group_concat(`Tranche`) FROM (SELECT `Tranche` FROM `Pédagogie` ORDER BY `Tranche`)")[0].Texte(0), "gardes");
    }

    void Dit_Quel_Grade_Ne_Se_Lit_Pas()
    {
        Faculte f;
        Charges charges(f.contexte);
        const auto dit = [&](const char* colonne, const char* conversion) {
            f.contexte.base.Ecrire("UPDATE `Grade` SET " + Base::Nom(colonne) + "=? WHERE `Titre`='A'", {conversion});
            const ChargesEnseignant triki = charges.Calculer("Triki");
            return !charges.Anomalie(triki.dossier, triki[Charge::Annee]).isEmpty();
        };
        QVERIFY(!dit("Type5", "0.5"));   // he gives none of these
        QVERIFY(dit("Type3", "0/0,5"));
        QVERIFY(!dit("Type3", "0/0,5/1"));
        QVERIFY(dit("Conversion", "1/0.66"));
        QVERIFY(!dit("Conversion", "1/0.66/0.5"));
        QVERIFY(dit("Vers", ""));
    }

    void Lignes_De_La_Liste()
    {
        Faculte f;
        const ChargesEnseignant triki = Charges(f.contexte).Calculer("Triki");
        const QStringList lignes = TextesCharge(f.contexte).Lignes(triki.dossier, triki[Charge::Annee]);
        QCOMPARE(lignes.first(3),
            QStringList({"Mr Triki  - Assistant   permanent", "Période: 1\tLundi S1\t\tGL1\t3 C\tAlgèbre",
                "\t\tMardi S1\t\tGL1 A\t0,75 TD\tLogique"}));
        QCOMPARE(
            lignes.mid(7, 2), QStringList({"Période: 2\tLundi S1\t\tGL1 A\t4 C\tAlgèbre", "\t\tVendredi S10\tGL1 A\t4,5 TD\tLogique"}));
        QCOMPARE(lignes.last(2),
            QStringList(
                {"Charge supplémentaire (méthode 1, en heures) : 1,833 C + 0 TD + 0 TP     :     1,833/0/0", "Montant : 7698,600 (brut)"}));
    }

    void Ramadan_N_Est_Pas_Un_Semestre()
    {
        Faculte f;
        Base& base = f.contexte.base;
        base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', '2026-09-20', '2026-10-01')");
        Seine courte = Seance_De("Algèbre", "Amphi", "Triki", "09:00", 60);
        courte.Poser_Type(1);
        Poser(base, "GL1 A", "Lundi1", courte, 3);
        base.Ecrire("DELETE FROM `zone` WHERE `ref`=1");   // not his
        const ChargesEnseignant triki = Charges(f.contexte).Calculer("Triki", {1, 2, 3, Charge::Annee});
        QCOMPARE(Texte(triki[3].effectuee), "1/0/0");
        QCOMPARE(Texte(triki[Charge::Annee].effectuee), "4/3.5/3");
        QCOMPARE(triki[Charge::Annee].Montant, 1.833 * 2800 * 1.5);
        QCOMPARE(Charges(f.contexte).Calculer("N'Diaye")[Charge::Annee].Montant, 0.375 * 1400);   // who has none
    }

    // From one date on a semester is another period, with the same sessions.
    void Un_Semestre_Coupe_En_Reste_Un_data()
    {
        QTest::addColumn<QStringList>("coupures");
        QTest::addColumn<QString>("fin");   // of a year whose dates don't tell the cut: the school does
        QTest::newRow("the first, in its middle") << QStringList{"2026-11-16"} << "";
        QTest::newRow("the first, after two weeks") << QStringList{"2026-09-28"} << "";
        QTest::newRow("the second, at its beginning") << QStringList{"2027-02-08"} << "";
        QTest::newRow("the second, twice") << QStringList{"2027-03-22", "2027-06-07"} << "";
        QTest::newRow("both, after two weeks") << QStringList{"2026-09-28", "2027-02-15"} << "";
        QTest::newRow("both, near their middle") << QStringList{"2026-11-16", "2027-03-29"} << "";
        QTest::newRow("the longer one, twice, first where a short period lies inside it")
            << QStringList{"2026-11-16", "2026-12-14"} << "2027-05-15";
    }
    void Un_Semestre_Coupe_En_Reste_Un()
    {
        QFETCH(QStringList, coupures);
        QFETCH(QString, fin);
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Base& base = contexte.base;
        Ecole{}.Remplir(base);
        if (!fin.isEmpty()) {
            base.Ecrire("UPDATE `Tranche` SET `Fin`=? WHERE `Ident`=2", {fin});
            base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (9, 'Stage', '2026-11-09', '2026-11-20')");
        }
        base.Ecrire("UPDATE `Grade` SET `ChargeH`=6, `TauxHC`=2800, `TauxHTD`=1400, `TauxHTP`=700");
        base.Ecrire(
            "INSERT INTO `Pédagogie` (`Enseignant`, `Tranche`, `Charge`, `TypeS`) SELECT `Nom`, 1 + rowid % 2, 1.5, 7 FROM `Enseignant`");
        const auto annee = [&] {
            Charges charges(contexte);
            QStringList lignes;
            for (const Ligne& enseignant : base.Lire("SELECT `Nom` FROM `Enseignant`")) {
                const Charge charge = charges.Calculer(enseignant.Texte(0))[Charge::Annee];
                lignes << enseignant.Texte(0) + ' ' + Texte(charge.effectuee) + ' ' + Texte(charge.sup.genres) + ' '
                        + QString::number(charge.Montant, 'f', 3);
            }
            return lignes;
        };
        const QStringList entiers = annee();
        QVERIFY(entiers.filter(QRegularExpression(" [1-9]\\d+\\.\\d{3}$")).size() > 10);
        for (int nouvelle = 3; const QString& coupure : coupures) {
            const int coupee = base.Lire("SELECT `Ident` FROM `Tranche` WHERE ? BETWEEN `Debut` AND `Fin`", {coupure})[0].Entier(0);
            base.Ecrire(
                "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`, `Semestre`) SELECT ?, 'Suite', ?, `Fin`, ? FROM `Tranche` WHERE `Ident`=?",
                {nouvelle, coupure, fin.isEmpty() ? QVariant() : coupee, coupee});
            base.Ecrire("UPDATE `Tranche` SET `Fin`=date(?, '-1 day') WHERE `Ident`=?", {coupure, coupee});
            Tranches::Dupliquer_Sub_Semestre(base, coupee, nouvelle++);
        }
        QCOMPARE(annee(), entiers);
    }

    void Stocke_Une_Ligne_Par_Enseignant()
    {
        Faculte f;
        Base& base = f.contexte.base;
        Charges charges(f.contexte);
        const auto stocker = [&] {
            TableCharges::Enregistrer_Charges(base, {TableCharges::Composer(f.contexte, charges.Calculer("Triki"), Charge::Annee)}, false);
        };
        stocker();
        QCOMPARE(
            Compter(base,
                "Charges WHERE Nom='Triki' AND GradeL='(A) Assistant' AND ChargeTTD=3.5 AND ChargeTP1=6 AND ChargeTD2=4.5 AND ChargeDue=6 "
                "AND ChargeSupC=1.833 AND Somme=7698.6 AND Retenue_15=1154.79 AND Montant_Net=6543.81 AND Nom_Ar='التريكي سامي'"),
            1);
        QCOMPARE(Compter(base, "Charges WHERE Calcul=date('now', 'localtime') AND Periode=0"), 1);
        base.Ecrire("UPDATE `Enseignant` SET `Zone`=1");
        stocker();
        QCOMPARE(Compter(base, "Charges"), 1);
        QCOMPARE(Compter(base, "Charges WHERE Somme=5132.4"), 1);
    }
};

ESSAI(TestCharge)
#include "test_charge.moc"
