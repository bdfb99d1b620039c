#include "tests/Banc.h"
#include "tests/Seances.h"
#include "timetable/conflicts/Conflits.h"

#include <QTest>

// GL2 is shown. Its rows start at 08:00, 09:45, 11:30, 13:30, 15:15 and 17:00.
class TestConflits : public QObject
{
    Q_OBJECT

    std::unique_ptr<Banc> banc;
    std::unique_ptr<Contexte> contexte;
    std::unique_ptr<Conflits> conflits;
    Semaine semaine;
    const Vue vue{Vue::Classe, "GL2", 1, false};

    Conflit Verifier(const Placement& placement, const Vue& autre) { return conflits->Ouvrir(autre, semaine).Verifier_Placement(placement); }
    Conflit Verifier(const Placement& placement) { return Verifier(placement, vue); }
    void Ecrire(const char* sql) { contexte->base.Ecrire(QString::fromUtf8(sql)); }

private slots:
    void init()
    {
        banc = std::make_unique<Banc>();
        contexte = std::make_unique<Contexte>();
        banc->Ouvrir(*contexte);
        conflits = std::make_unique<Conflits>(*contexte);
        semaine = {};
        semaine.Nb_Seances = {6, 6, 6, 6, 6, 3};
        const int debuts[] = {480, 585, 690, 810, 915, 1020};
        for (auto& jour : semaine.cellules)
            for (size_t r = 0; r < 6; ++r)
                jour[r].Debut = debuts[r];
    }

    void Dit_Le_Conflit_En_Mots_data()
    {
        QTest::addColumn<QString>("enseignant");
        QTest::addColumn<QString>("salle");
        QTest::addColumn<QString>("code");
        QTest::addColumn<int>("debut");
        QTest::addColumn<QString>("message");
        const QString pris = "Enseignant occupé à cette heure :\n";
        QTest::newRow("free") << "Triki" << "Labo 2" << "Lundi1" << 480 << "\n";
        QTest::newRow("teacher elsewhere, in week B") << "ben amor" << "Labo 2" << "Lundi1" << 480 << pris + "GL3\n";
        QTest::newRow("only touches") << "Ben Amor" << "Labo 1" << "Lundi1" << 570 << "\n";
        QTest::newRow("room") << "Triki" << "Labo 1" << "Lundi2" << 565 << "\nLa salle Labo 1\nest prise à cette heure par la classe\nGL3";
        QTest::newRow("refused row 10") << "Khelifi" << "Labo 2" << "Mardi10" << 1100 << pris + "Refus\n";
        QTest::newRow("pedagogical day, group 1") << "Triki" << "Labo 2" << "Mardi2" << 585 << pris + "Journées Pédagogiques\n";
        QTest::newRow("pedagogical day of the other group") << "Triki" << "Labo 2" << "Jeudi2" << 585 << "\n";
        QTest::newRow("pedagogical day, group 2") << "Mansour" << "Labo 2" << "Jeudi2" << 585 << pris + "Journées Pédagogiques\n";
        QTest::newRow("shown class, overlapping another cell") << "Triki" << "Labo 2" << "Mercredi2" << 540 << "\nLa classe GL2\nest déjà occupée à cette heure";
        QTest::newRow("shown class, session at the target") << "Triki" << "Labo 2" << "Mercredi1" << 500 << "\n";
    }

    void Dit_Le_Conflit_En_Mots()
    {
        Seine alternee = Seance_De("Analyse", "Labo 1", "", "08:00");
        alternee.Set_Seine(Seine::Code, "10/20");
        alternee.Set_Seine(18, "Ben Amor");
        Poser(contexte->base, "GL3", "Lundi1", alternee);
        Poser(contexte->base, "GL2", "Mercredi1", Seance_De("Algèbre", "", "Ben Amor", "08:00"));
        Ecrire("INSERT INTO `Enseignant` (`Nom`, `Spécialité`, `Groupe_Ped`) VALUES ('Triki', 'Réseaux', NULL), ('Mansour', NULL, 2)");
        Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe1`) VALUES ('Mansour', 'Réseaux')");
        Ecrire("INSERT INTO `Refus_Ped` (`Nom`, `Mardi`, `Jeudi`) VALUES ('Réseaux', 1023, 1023)");
        Ecrire("INSERT INTO `Refus` (`Nom`, `Mardi`, `Tranche`) VALUES ('Khelifi', 512, 1), ('Khelifi', 1, 2)");

        QFETCH(QString, enseignant);
        QFETCH(QString, salle);
        QFETCH(QString, code);
        QFETCH(int, debut);
        QTEST(Verifier({Seance_De("Réseaux", salle, enseignant, ""), Position::De_Code(code), {debut, 90}}).Texte(), "message");
    }

    void Refus_Ne_Comptent_Que_Si_Demandes()
    {
        Ecrire("INSERT INTO `Refus` (`Nom`, `Lundi`, `Tranche`) VALUES ('Triki', 1, 1)");
        const Placement placement{Seance_De("Réseaux", "", "Triki", ""), {1, 1}, {480, 90}};
        QVERIFY(Verifier(placement));
        conflits->RefEns = false;
        QVERIFY(!Verifier(placement));
    }

    // A session that three classes share moves for all of them: none may hold anything else at the target.
    void Chaque_Classe_D_Une_Seance_Commune_Compte()
    {
        Seine commune = Seance_De("Anglais", "Amphi", "Triki", "08:00", 180);
        commune.Set_Seine(Seine::Commune, "True");
        for (const char* classe : {"GL2", "GL3", "RT2"})
            Poser(contexte->base, classe, "Lundi1", commune);
        const Verification verification = conflits->Ouvrir(vue, semaine);
        Cellule cellule;
        cellule.seine = commune;
        Placement placement{commune, {1, 2}, {585, 180}, verification.Lister_Classes_Seance({1, 1}, cellule), Position{1, 1}};
        QCOMPARE(placement.classes, (QStringList{"GL2", "GL3", "RT2"}));
        QVERIFY(!verification.Verifier_Placement(placement));   // it overlaps nothing but itself

        Poser(contexte->base, "RT2", "Lundi2", Seance_De("Droit", "Labo 7", "Khelifi", "09:45"));
        QCOMPARE(Verifier(placement).Message_Conflit_Classe, "La classe RT2\nest déjà occupée à cette heure");
    }

    void Les_Ecritures_En_Attente_Comptent()
    {
        Poser(contexte->base, "GL3", "Lundi1", Seance_De("Anglais", "Amphi", "Triki", "08:00"));
        const Ecriture::Cle ancienne{Ecriture::Emplois, "GL3", 1, {1, 1}, {}}, nouvelle{Ecriture::Emplois, "GL3", 1, {2, 1}, {}};
        semaine.a_ecrire[ancienne] = {};
        semaine.a_ecrire[nouvelle] = {Seance_De("Anglais", "Amphi", "Triki", "08:00")};
        const Seine seine = Seance_De("Droit", "Amphi", "Triki", "");
        QVERIFY(!Verifier({seine, {1, 1}, {480, 90}}));
        QCOMPARE(Verifier({seine, {2, 1}, {480, 90}}).Texte(), "Enseignant occupé à cette heure :\nGL3\nLa salle Amphi\nest prise à cette heure par la classe\nGL3");
    }

    void Chaque_Vue_Verifie_Ce_Qu_Elle_Ne_Montre_Pas()
    {
        Poser(contexte->base, "GL3", "Lundi1", Seance_De("Anglais", "Amphi", "Triki", "08:00"));
        Seine seine = Seance_De("Droit", "Amphi", "Triki", "");
        seine.Set_Seine(Seine::Classe, "RT2");
        const Placement placement{seine, {1, 1}, {480, 90}};
        const auto [enseignant, salle] = std::pair(Verifier(placement, {Vue::Enseignant, "Triki"}), Verifier(placement, {Vue::Salle, "Amphi"}));
        QVERIFY(enseignant.Message_Conflit.isEmpty() && !enseignant.Message_Conflit_Classe.isEmpty());
        QVERIFY(!salle.Message_Conflit.isEmpty() && salle.Message_Conflit_Classe.isEmpty());
        QVERIFY(!Verifier(placement, {Vue::Matiere, "Droit"}));
    }

    void Rattrapage_De_La_Semaine_Occupe_L_Enseignant()
    {
        Vue presences = vue;
        presences.Mode_Rattrapage = true;
        for (int jour = 0; jour < 6; ++jour)
            semaine.dates[size_t(jour)] = QDate(2026, 10, 5).addDays(jour);
        const Placement placement{Seance_De("Droit", "Amphi", "Triki", ""), {2, 1}, {480, 90}};
        const QVariantList ligne = ColonnesSeance::Valeurs(Seance_De("Anglais", "Amphi", "Triki", "08:00"), "GL3", {2, 1}, 1);
        const QString sql = "INSERT INTO `Ratrap` (" + ColonnesSeance::Liste() + ", `DateX`) VALUES (" + QStringList(44, "?").join(',') + ')';
        contexte->base.Ecrire(sql, ligne + QVariantList{QDate(2026, 10, 13)});
        QVERIFY(!Verifier(placement, presences));
        contexte->base.Ecrire(sql, ligne + QVariantList{QDate(2026, 10, 6)});
        QCOMPARE(Verifier(placement, presences).Texte(), "Enseignant occupé à cette heure :\nGL3\n");   // rooms are not tested
        QVERIFY(!Verifier(placement));

        // The class itself makes up something else a little later.
        contexte->base.Ecrire("UPDATE `Ratrap` SET `Classe`='GL2', `Seance`='Mardi2', `Debut`='09:45'");
        QVERIFY(!Verifier(placement, presences));
        const Placement longue{placement.seine, {2, 1}, {480, 180}};
        QCOMPARE(Verifier(longue, presences).Message_Conflit_Classe, "La classe GL2\nest déjà occupée à cette heure");
    }

    void Indique_Ou_La_Seance_Pourrait_Aller()
    {
        Poser(contexte->base, "GL2", "Lundi1", Seance_De("Anglais", "Amphi", "Triki", "08:00"));
        Poser(contexte->base, "GL3", "Mardi2", Seance_De("Droit", "Labo 1", "Triki", "09:45"));
        Ecrire("INSERT INTO `Souhaits` (`Nom`, `Mardi`, `Tranche`) VALUES ('Triki', 6, 1)");
        Ecrire("INSERT INTO `Propositions` (`Classe`, `Seance`, `Tranche`, `Enseignant1`) VALUES ('GL3', 'Jeudi4', 1, 'Triki')");
        Cellule& pressee = semaine[{1, 1}];
        pressee.seine = Seance_De("Anglais", "Amphi", "Triki", "08:00");
        pressee.Matiere = "Anglais";
        semaine.Marque({6, 1}) = Icone::Refus;

        const Icones icones = conflits->Ouvrir(vue, semaine).Indiquer_Placements(semaine, {1, 1}, true);
        QCOMPARE(icones[0][0], Icone::Aucune);
        QCOMPARE(icones[1][1], Icone::Conflit);   // wished too, but taken
        QCOMPARE(icones[1][2], Icone::Souhait);
        QCOMPARE(icones[3][3], Icone::Souhait);   // a proposal
        QCOMPARE(icones[5][0], Icone::Refus);
        QCOMPARE(std::count(icones[2].begin(), icones[2].end(), Icone::Aucune), 10);

        pressee.Matiere.clear();
        QCOMPARE(conflits->Ouvrir(vue, semaine).Indiquer_Placements(semaine, {1, 1}, true), semaine.icones);
    }

    void Specialistes_D_Une_Proposition()
    {
        Poser(contexte->base, "GL3", "Lundi1", Seance_De("Droit", "Labo 1", "Khelifi", "08:00"));
        Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe3`) VALUES ('Khelifi', 'Anglais')");
        Placement placement{Seance_De("Anglais", "", "Triki", ""), {1, 1}, {480, 90}};
        QVERIFY(!Verifier(placement));
        placement.Dido = true;
        QVERIFY(Verifier(placement));
        placement.seine.Set_Seine(3, "");
        QVERIFY(!Verifier(placement));   // without a teacher it fits anywhere
    }
};

QTEST_GUILESS_MAIN(TestConflits)
#include "test_conflits.moc"
