#include "tests/Essai.h"
#include "tests/school/Poste.h"

// GL2 is shown.
class TestConflits : public QObject
{
    Q_OBJECT

    std::unique_ptr<PosteSeul> poste;
    const Vue vue{Vue::Classe, "GL2", 1, false};

    Conflit Verifier(const Placement& placement, const Vue& autre)
    {
        return poste->conflits.Ouvrir(autre, poste->semaine).Verifier_Placement(placement);
    }
    Conflit Verifier(const Placement& placement) { return Verifier(placement, vue); }

private slots:
    void init() { poste = std::make_unique<PosteSeul>(); }

    void Dit_Le_Conflit_En_Mots_data()
    {
        QTest::addColumn<QString>("enseignant");
        QTest::addColumn<QString>("salle");
        QTest::addColumn<QString>("code");
        QTest::addColumn<int>("debut");
        QTest::addColumn<QString>("message");
        // clang-format off
        QTest::newRow("free") << "Triki" << "Labo 2" << "Lundi1" << 480 << "";
        QTest::newRow("teacher elsewhere, in week B") << "ben amor" << "Labo 2" << "Lundi1" << 480 << "ben amor a déjà GL3 à cette heure.";
        QTest::newRow("only touches") << "Ben Amor" << "Labo 1" << "Lundi1" << 570 << "";
        QTest::newRow("room") << "Triki" << "Labo 1" << "Lundi2" << 565 << "Labo 1 est prise à cette heure par GL3.";
        QTest::newRow("refused row 10") << "Khelifi" << "Labo 2" << "Mardi10" << 1100 << "Khelifi refuse cette heure.";
        QTest::newRow("pedagogical day, group 1") << "Triki" << "Labo 2" << "Mardi2" << 585 << "Triki a sa journée pédagogique à cette heure.";
        QTest::newRow("pedagogical day of the other group") << "Triki" << "Labo 2" << "Jeudi2" << 585 << "";
        QTest::newRow("pedagogical day, group 2") << "Mansour" << "Labo 2" << "Jeudi2" << 585 << "Mansour a sa journée pédagogique à cette heure.";
        QTest::newRow("the only pedagogical day of a subject, group 2") << "Sassi" << "Labo 2" << "Vendredi2" << 585 << "Sassi a sa journée pédagogique à cette heure.";
        QTest::newRow("shown class, overlapping another cell") << "Triki" << "Labo 2" << "Mercredi2" << 540 << "GL2 est déjà occupée à cette heure.";
        QTest::newRow("shown class, another row that starts with it") << "Triki" << "Labo 2" << "Mercredi2" << 480 << "GL2 est déjà occupée à cette heure.";
        QTest::newRow("shown class, session at the target") << "Triki" << "Labo 2" << "Mercredi1" << 500 << "";
        // clang-format on
    }

    void Dit_Le_Conflit_En_Mots()
    {
        Seine alternee = Seance_De("Analyse", "Labo 1", "", "08:00");
        alternee.Set_Seine(Seine::Code, "10/20");
        alternee.Set_Seine(18, "Ben Amor");
        poste->Poser("GL3", "Lundi1", alternee);
        poste->Poser("GL2", "Mercredi1", Seance_De("Algèbre", "", "Ben Amor", "08:00"));
        poste->Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Spécialité`, `Groupe_Ped`) VALUES ('Triki', 'Réseaux', NULL), ('Mansour', NULL, 2), "
            "('Sassi', 'Droit', 2)");
        poste->Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe1`) VALUES ('Mansour', 'Réseaux')");
        poste->Ecrire(
            "INSERT INTO `Refus_Ped` (`Nom`, `Mardi`, `Jeudi`, `Vendredi`) VALUES ('Réseaux', 1023, 1023, 0), ('Droit', 0, 0, 1023)");
        poste->Ecrire("INSERT INTO `Refus` (`Nom`, `Mardi`, `Tranche`) VALUES ('Khelifi', 512, 1), ('Khelifi', 1, 2)");

        QFETCH(QString, enseignant);
        QFETCH(QString, salle);
        QFETCH(QString, code);
        QFETCH(int, debut);
        QTEST(Verifier({Seance_De("Réseaux", salle, enseignant, ""), Position::De_Code(code), {debut, 90}}).Texte(), "message");
    }

    void Nomme_En_Arabe_Ceux_Qui_Se_Genent()
    {
        poste->Poser("GL3", "Lundi1", Seance_De("Anglais", "Amphi", "Triki", "08:00"));
        poste->Ecrire("INSERT INTO `Enseignant` (`Nom`, `Nom_Ar`) VALUES ('Triki', 'التريكي')");
        poste->Ecrire("INSERT INTO `Salle` (`Nom`, `Nom_Ar`) VALUES ('Amphi', 'المدرج')");
        poste->Ecrire("INSERT INTO `Classe` (`Nom`, `Nom_Ar`) VALUES ('GL3', 'القسم الثالث')");
        poste->contexte.textes.langue = Langue::Arabe;
        const QString texte = Verifier({Seance_De("Droit", "Amphi", "Triki", ""), {1, 1}, {480, 90}}).Texte();
        QVERIFY2(texte.contains("التريكي") && texte.contains("المدرج") && texte.count("القسم الثالث") == 2, qPrintable(texte));
    }

    void Refus_Ne_Comptent_Que_Si_Demandes()
    {
        poste->Ecrire("INSERT INTO `Refus` (`Nom`, `Lundi`, `Tranche`) VALUES ('Triki', 1, 1)");
        const Placement placement{Seance_De("Réseaux", "", "Triki", ""), {1, 1}, {480, 90}};
        QVERIFY(Verifier(placement));
        poste->conflits.RefEns = false;
        QVERIFY(!Verifier(placement));
    }

    // Entered by hand, a session may stand on a pedagogical day while the wishes are off; nothing else may.
    void Une_Saisie_Passe_Outre_Quand_Les_Souhaits_Ne_Comptent_Pas()
    {
        poste->Ecrire("INSERT INTO `Enseignant` (`Nom`, `Spécialité`) VALUES ('Triki', 'Réseaux'), ('Sassi', 'Réseaux')");
        poste->Ecrire("INSERT INTO `Refus_Ped` (`Nom`, `Lundi`) VALUES ('Réseaux', 1)");
        Cellule cellule = Cellule::Libre({480, 90});
        const Cellule vide = cellule;
        cellule.seine = Seance_De("Réseaux", "", "Triki", "08:00");
        for (const bool comptent : {true, false}) {
            poste->conflits.RefEns = comptent;
            const Verification verification = poste->conflits.Ouvrir(vue, poste->semaine);
            QCOMPARE(bool(verification.Verifier_Placement(verification.Preparer_Saisie({1, 1}, vide, cellule, {}))), comptent);
            QVERIFY(verification.Verifier_Placement({cellule.seine, {1, 1}, {480, 90}}));
        }

        // Who teaches there every week may hold a supervised test there, whatever he refuses since.
        poste->conflits.RefEns = true;
        poste->Poser("GL2", "Lundi1", cellule.seine);
        Vue presences = vue;
        presences.Mode_Rattrapage = true;
        const Verification verification = poste->conflits.Ouvrir(presences, poste->semaine);
        QVERIFY(!verification.Verifier_Placement(verification.Preparer_Saisie({1, 1}, cellule, cellule, {})));
        cellule.seine.Poser_Enseignant(0, 0, "Sassi");
        QVERIFY(verification.Verifier_Placement(verification.Preparer_Saisie({1, 1}, cellule, cellule, {})));
    }

    // A session that three classes share moves for all of them: none may hold anything else at the target.
    void Chaque_Classe_D_Une_Seance_Commune_Compte()
    {
        Seine commune = Seance_De("Anglais", "Amphi", "Triki", "08:00", 180);
        commune.Set_Seine(Seine::Commune, "True");
        for (const char* classe : {"GL2", "GL3", "RT2"})
            poste->Poser(classe, "Lundi1", commune);
        const Verification verification = poste->conflits.Ouvrir(vue, poste->semaine);
        Cellule cellule;
        cellule.seine = commune;
        Placement placement{commune, {1, 2}, {585, 180}, verification.Lister_Classes_Seance({1, 1}, cellule), Position{1, 1}};
        QCOMPARE(placement.classes, (QStringList{"GL2", "GL3", "RT2"}));
        QVERIFY(!verification.Verifier_Placement(placement));   // it overlaps nothing but itself

        poste->Poser("RT2", "Lundi2", Seance_De("Droit", "Labo 7", "Khelifi", "09:45"));
        QCOMPARE(Verifier(placement).Message_Conflit_Classe, "RT2 est déjà occupée à cette heure.");
    }

    void Les_Ecritures_En_Attente_Comptent()
    {
        poste->Poser("GL3", "Lundi1", Seance_De("Anglais", "Amphi", "Triki", "08:00"));
        const Ecriture::Cle ancienne{Ecriture::Emplois, "GL3", 1, {1, 1}, {}}, nouvelle{Ecriture::Emplois, "GL3", 1, {2, 1}, {}};
        poste->semaine.a_ecrire[ancienne] = {};
        poste->semaine.a_ecrire[nouvelle] = {Seance_De("Anglais", "Amphi", "Triki", "08:00")};
        const Seine seine = Seance_De("Droit", "Amphi", "Triki", "");
        QVERIFY(!Verifier({seine, {1, 1}, {480, 90}}));
        QCOMPARE(Verifier({seine, {2, 1}, {480, 90}}).Texte(), "Triki a déjà GL3 à cette heure.\nAmphi est prise à cette heure par GL3.");
    }

    void Chaque_Vue_Verifie_Ce_Qu_Elle_Ne_Montre_Pas()
    {
        poste->Poser("GL3", "Lundi1", Seance_De("Anglais", "Amphi", "Triki", "08:00"));
        Seine seine = Seance_De("Droit", "Amphi", "Triki", "");
        seine.Set_Seine(Seine::Classe, "RT2");
        const Placement placement{seine, {1, 1}, {480, 90}};
        const auto [enseignant, salle]
            = std::pair(Verifier(placement, {Vue::Enseignant, "Triki"}), Verifier(placement, {Vue::Salle, "Amphi"}));
        QVERIFY(enseignant.Message_Conflit.isEmpty() && !enseignant.Message_Conflit_Classe.isEmpty());
        QVERIFY(!salle.Message_Conflit.isEmpty() && salle.Message_Conflit_Classe.isEmpty());
        QVERIFY(!Verifier(placement, {Vue::Matiere, "Droit"}));
    }

    void Rattrapage_De_La_Semaine_Occupe_L_Enseignant()
    {
        Vue presences = vue;
        presences.Mode_Rattrapage = true;
        for (int jour = 0; jour < 6; ++jour)
            poste->semaine.dates[size_t(jour)] = QDate(2026, 10, 5).addDays(jour);
        const Placement placement{Seance_De("Droit", "Amphi", "Triki", ""), {2, 1}, {480, 90}};
        const QVariantList ligne = ColonnesSeance::Valeurs(Seance_De("Anglais", "Amphi", "Triki", "08:00"), "GL3", {2, 1}, 1);
        const QString sql = ColonnesSeance::Insertion("Ratrap", {"DateX"});
        poste->contexte.base.Ecrire(sql, ligne + QVariantList{QDate(2026, 10, 13)});
        QVERIFY(!Verifier(placement, presences));
        poste->contexte.base.Ecrire(sql, ligne + QVariantList{QDate(2026, 10, 6)});
        QCOMPARE(Verifier(placement, presences).Texte(), "Triki a déjà GL3 à cette heure.");   // rooms are not tested
        QVERIFY(!Verifier(placement));

        // The class itself makes up something else a little later.
        poste->contexte.base.Ecrire("UPDATE `Ratrap` SET `Classe`='GL2', `Seance`='Mardi2', `Debut`='09:45'");
        QVERIFY(!Verifier(placement, presences));
        const Placement longue{placement.seine, {2, 1}, {480, 180}};
        QCOMPARE(Verifier(longue, presences).Message_Conflit_Classe, "GL2 est déjà occupée à cette heure.");

        // Or has a lesson then that is held every other week.
        poste->Ecrire("DELETE FROM `Ratrap`");
        poste->Poser("GL2", "Mardi2", Seance_De("10/20", {{"", "", ""}, {"Chimie", "L 2", "Zouari"}}, "09:45"));
        const bool cette_semaine = bool(Verifier(longue, presences));
        for (QDate& date : poste->semaine.dates)
            date = date.addDays(7);
        QCOMPARE(bool(Verifier(longue, presences)), !cette_semaine);
    }

    void Indique_Ou_La_Seance_Pourrait_Aller()
    {
        poste->Poser("GL2", "Lundi1", Seance_De("Anglais", "Amphi", "Triki", "08:00"));
        poste->Poser("GL3", "Mardi2", Seance_De("Droit", "Labo 1", "Triki", "09:45"));
        poste->Ecrire("INSERT INTO `Souhaits` (`Nom`, `Mardi`, `Tranche`) VALUES ('Triki', 6, 1)");
        poste->Ecrire("INSERT INTO `Propositions` (`Classe`, `Seance`, `Tranche`, `Enseignant1`) VALUES ('GL3', 'Jeudi4', 1, 'Triki')");
        Cellule& pressee = poste->semaine[{1, 1}];
        pressee.seine = Seance_De("Anglais", "Amphi", "Triki", "08:00");
        pressee.Matiere = "Anglais";
        poste->semaine.Marque({6, 1}) = Icone::Refus;

        const Icones icones = poste->conflits.Ouvrir(vue, poste->semaine).Indiquer_Placements(poste->semaine, {1, 1});
        QCOMPARE(icones[0][0], Icone::Aucune);
        QCOMPARE(icones[1][1], Icone::Conflit);   // wished too, but taken
        QCOMPARE(icones[1][2], Icone::Souhait);
        QCOMPARE(icones[3][3], Icone::Souhait);   // a proposal
        QCOMPARE(icones[5][0], Icone::Refus);
        QCOMPARE(std::count(icones[2].begin(), icones[2].end(), Icone::Aucune), 10);

        pressee.Matiere.clear();
        QCOMPARE(poste->conflits.Ouvrir(vue, poste->semaine).Indiquer_Placements(poste->semaine, {1, 1}), poste->semaine.icones);
    }

    // GL3 has Triki in S1 in week A from 08:00 on, and the common lecture of Mansour in the Amphi in every one.
    void Le_Temps_Decide_data()
    {
        QTest::addColumn<QString>("code");
        QTest::addColumn<QStringList>("partie");   // of the first week that the code has
        QTest::addColumn<int>("debut");
        QTest::addColumn<bool>("commune");
        QTest::addColumn<bool>("conflit");
        using L = QStringList;
        QTest::newRow("every week") << "00" << L{"Droit", "", "Triki"} << 480 << false << true;
        QTest::newRow("the same week") << "10/20" << L{"Droit", "", "Triki"} << 480 << false << true;
        QTest::newRow("the same week, in groups") << "11/12/21/22" << L{"Droit", "S1", ""} << 500 << false << true;
        QTest::newRow("the other week") << "10/20 B" << L{"Droit", "S1", "Triki"} << 480 << false << false;
        QTest::newRow("the common lecture") << "00" << L{"Algèbre", "Amphi", "Mansour"} << 585 << true << false;
        QTest::newRow("the same, for this class alone") << "00" << L{"Algèbre", "Amphi", "Mansour"} << 585 << false << false;
        QTest::newRow("another lecture there") << "00" << L{"Droit", "Amphi", "Khelifi"} << 585 << true << true;
        QTest::newRow("half way through") << "00" << L{"Algèbre", "Amphi", "Mansour"} << 600 << true << true;
    }

    void Le_Temps_Decide()
    {
        const QStringList vide{"", "", ""};
        poste->Poser("GL3", "Lundi1", Seance_De("10/20", {{"Chimie", "S1", "Triki"}, vide}, "08:00"));
        Seine cours = Seance_De("Algèbre", "Amphi", "Mansour", "09:45");
        cours.Poser_Commune(true);
        poste->Poser("GL3", "Lundi2", cours);

        QFETCH(QString, code);
        QFETCH(QStringList, partie);
        QFETCH(int, debut);
        QFETCH(bool, commune);
        std::vector<QStringList> parties(size_t(Forme(code.section(' ', 0, 0)).nombre), vide);
        (code.endsWith('B') ? parties.back() : parties.front()) = partie;
        Seine seine = Seance_De(code.section(' ', 0, 0), parties, "");
        seine.Poser_Commune(commune);
        QTEST(bool(Verifier({seine, debut < 585 ? Position{1, 1} : Position{1, 2}, {debut, 90}})), "conflit");
    }
};

ESSAI(TestConflits)
#include "test_conflits.moc"
