#include "common/school/Anomalies.h"
#include "common/look/DispositionSeance.h"
#include "tests/Essai.h"
#include "tests/school/Poste.h"
#include "timetable/verification/Occupation.h"
#include "timetable/verification/VerificationTotale.h"

namespace
{
// Knows the teacher "Ali", the subject "Math" and the room "S1".
struct Verifiant : PosteSeul
{
    Verifiant()
    {
        Ecrire("INSERT INTO `Enseignant` (`Nom`, `Situa`) VALUES ('Ali', 'Mr')");
        Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Math')");
        Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('S1')");
    }

    void Poser(const QString& classe, const QString& place, Seine seine, int type = 1)
    {
        seine.Poser_Type(type);
        PosteSeul::Poser(classe, place, seine);
    }

    // One session of Ali in S1 for each of the classes C1, C2 …: its start, then "A" or "B" for one week, "*" for a common one.
    void Empiler(const QString& place, const QStringList& seances)
    {
        const QStringList partie{"Math", "S1", "Ali"}, libre{" ", "", ""};
        for (int rang = 0; rang < seances.size(); ++rang) {
            const QString debut = seances[rang].section(' ', 0, 0), marque = seances[rang].section(' ', 1);
            Seine seine = marque == "A" ? Seance_De("10/20", {partie, libre}, debut)
                : marque == "B"         ? Seance_De("10/20", {libre, partie}, debut)
                                        : Seance_De("00", {partie}, debut);
            seine.Poser_Commune(marque == "*");
            Poser(QStringLiteral("C%1").arg(rang + 1), place, seine);
        }
    }

    RapportVerification Verifier() { return Verification_Totale(contexte, demande); }
    // What stands between the first two headings.
    QStringList Remarques()
    {
        const QStringList lignes = Verifier().lignes;
        return lignes.mid(1, lignes.size() - 6);
    }

    // The lines of a cell as the grid shows them, week A and then week B.
    QString Occupation(const Vue& vue, const char* place)
    {
        vues.Afficher_Emploi(vue, {}, grille, semaine);
        Montrer_Occupation(*contexte.semestres.Lire(contexte.base, 1), contexte.noms, vue, "Conflit", semaine);
        const Cellule& cellule = semaine[Position::De_Code(place)];
        AffichageSeance affichage;
        affichage.vue = vue;
        affichage.noms = &contexte.noms;
        QStringList lignes;
        for (int partie = 0; partie < cellule.seine.Forme().nombre; ++partie) {
            const LignesPartie lues = Lire_Partie(cellule, affichage, 3 * partie);
            lignes << (lues.matiere + ' ' + lues.enseignant + ' ' + lues.salle).simplified();
        }
        return lignes.join(" | ");
    }

    DemandeVerification demande{.salles = {"S1"}, .enseignants = {"Ali"}};
};
}

class TestVerification : public QObject
{
    Q_OBJECT

private slots:
    void doubles_emplois_data()
    {
        QTest::addColumn<QString>("place");
        QTest::addColumn<QStringList>("seances");
        QTest::addColumn<bool>("conflit");
        QTest::addColumn<QString>("enseignant");
        QTest::addColumn<QString>("salle");
        using L = QStringList;
        QTest::newRow("free") << "Lundi1" << L{} << false << ""
                              << "";
        QTest::newRow("alone") << "Lundi1" << L{"08:00"} << false << "1 C1"
                               << "1 C1";
        QTest::newRow("two") << "Lundi1" << L{"08:00", "08:00:00"} << true << "2 C1, C2 Conflit"
                             << "2 C1, C2 Conflit";
        QTest::newRow("common") << "Lundi1" << L{"08:00", "08:00 *"} << false << "2 C1, C2"
                                << "2 C1, C2";
        QTest::newRow("another start between") << "Lundi1" << L{"08:00", "10:00", "08:00"} << true << "3 C1, C2, C3 Conflit"
                                               << "3 C1, C2, C3 Conflit";
        QTest::newRow("week A, week B") << "Mardi2" << L{"09:45 A", "09:45 B"} << false << "2 C1, C2"
                                        << "1 C1 | 1 C2";
        QTest::newRow("three, one alternating") << "Mardi2" << L{"09:45", "09:45 B", "09:45"} << true << "3 C1, C2, C3 Conflit"
                                                << "2 C1, C3 Conflit | 3 C1, C2, C3 Conflit";
        QTest::newRow("twice in week B") << "Mardi2" << L{"09:45 B", "09:45 B"} << true << "2 C1, C2 Conflit"
                                         << "0 | 2 C1, C2 Conflit";
    }

    void doubles_emplois()
    {
        QFETCH(QString, place);
        QFETCH(QStringList, seances);
        QFETCH(bool, conflit);
        Verifiant poste;
        poste.Empiler(place, seances);
        QCOMPARE(poste.Verifier().Nb_Conflits, conflit ? 2 : 0);   // the room and the teacher
        QTEST(poste.Occupation({Vue::Enseignant, "Ali"}, qPrintable(place)), "enseignant");
        QTEST(poste.Occupation({Vue::Salle, "S1"}, qPrintable(place)), "salle");
    }

    void rapport()
    {
        Verifiant poste;
        poste.Ecrire("INSERT INTO `CatClasse` (`Nom`) VALUES ('GL')");
        poste.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('C1', 'GL'), ('C2', 'gl'), ('C3', NULL)");
        poste.demande.classes = QStringList{"C1", "C2", "C3", "C4"};
        poste.demande.enseignants.clear();
        for (const char* place : {"Samedi4", "Lundi2", "Mardi1", "Jeudi7"})
            poste.Empiler(place, {"08:00", "08:00"});
        for (const char* classe : {"C1", "C2"})
            Poser(poste.contexte.base, classe, "Lundi1", Seance_De("Math", "S1", "", "08:00"), 2);
        QCOMPARE(poste.Verifier().lignes,
            QStringList({"Exactitude des données", "Catégorie Erronée de la Classe C2", "Catégorie Erronée de la Classe C3",
                "Catégorie Erronée de la Classe C4", "pas d'Enseignant pour C1, Lundi1, Semestre 2",
                "pas d'Enseignant pour C2, Lundi1, Semestre 2", "Vérification des conflits de Salles",
                "Attention Conflit de salle S1 : C1, C2 à la Séance 1 de Mardi",
                "Attention Conflit de salle S1 : C1, C2 à la Séance 2 de Lundi",
                "Attention Conflit de salle S1 : C1, C2 à la Séance 4 de Samedi",
                "Attention Conflit de salle S1 : C1, C2 à la Séance 7 de Jeudi", "Vérification des conflits d'Enseignants",
                "Vérification des conflits de Classes", "Vérification des conflits d'examens",
                "Vérification Terminée : 4 conflit(s), 9 remarque(s) en tout"}));
    }

    // What two stations can store without seeing each other.
    void chevauchements()
    {
        Verifiant poste;
        poste.Poser("C1", "Lundi1", Seance_De("Math", "S1", "", "08:00", 180));
        poste.Poser("C2", "Lundi2", Seance_De("Math", "S1", "", "09:45"));
        poste.Poser("C3", "Lundi3", Seance_De("Math", "S1", "", "11:15"));   // only touches
        poste.Empiler("Mardi1", {"08:00 *", "08:00 *"});
        poste.Poser("C3", "Mardi1", Seance_De("Droit", "S2", "Ali", "08:00"));
        QCOMPARE(poste.Verifier().lignes.filter("Attention"),
            QStringList({"Attention Conflit de salle S1 : C1, C2 à la Séance 1 de Lundi",
                "Attention Conflit d'enseignant Ali : C1, C2, C3 à la Séance 1 de Mardi"}));
    }

    // Beside the common session of Ali, Math in S1 from 08:00 to 11:00, in the first row.
    void a_cote_d_une_commune_data()
    {
        QTest::addColumn<QString>("place");
        QTest::addColumn<QStringList>("partie");
        QTest::addColumn<QString>("debut");
        QTest::addColumn<int>("conflits");
        using L = QStringList;
        QTest::newRow("the same") << "Lundi1" << L{"Math", "S1", "Ali"} << "08:00" << 0;
        QTest::newRow("no room yet") << "Lundi1" << L{"Math", "", "Ali"} << "08:00" << 0;
        QTest::newRow("no teacher yet") << "Lundi1" << L{"Math", "S1", ""} << "08:00" << 0;
        QTest::newRow("another teacher in the room") << "Lundi1" << L{"Math", "S1", "Badi"} << "08:00" << 1;
        QTest::newRow("the teacher in another room") << "Lundi1" << L{"Math", "S2", "Ali"} << "08:00" << 1;
        QTest::newRow("begins half way through") << "Lundi2" << L{"Math", "S1", "Ali"} << "09:45" << 2;
        QTest::newRow("a blank after the room") << "Lundi1" << L{"Droit", "S1 ", "Badi"} << "08:00" << 1;
    }

    void a_cote_d_une_commune()
    {
        QFETCH(QString, place);
        QFETCH(QStringList, partie);
        QFETCH(QString, debut);
        Verifiant poste;
        Seine une = Seance_De("Math", "S1", "Ali", "08:00", 180), autre = Seance_De("00", {partie}, debut);
        une.Poser_Commune(true);
        autre.Poser_Commune(true);
        poste.Poser("C1", "Lundi1", une);
        poste.Poser("C2", place, autre);
        QTEST(poste.Verifier().Nb_Conflits, "conflits");
    }

    void prend_deux_fois_qui_n_a_pas_de_fiche()
    {
        Verifiant poste;
        const QStringList autre{"Math", "", "Zoé"}, libre{"Math", "", ""};
        poste.Poser("C1", "Lundi1", Seance_De("01/02/03", {libre, libre, autre}, "08:00"));
        poste.Poser("C2", "Lundi2", Seance_De("00", {autre}, "09:00"));
        QVERIFY(poste.Verifier().lignes.contains("Attention Conflit d'enseignant Zoé : C1, C2 à la Séance 1 de Lundi"));
    }

    void noms_des_seances()
    {
        Verifiant poste;
        const QStringList vide{"", "", ""};
        poste.Poser("C1", "Lundi1", Seance_De("00", {vide}, "08:00"));
        poste.Poser("C1", "Lundi2", Seance_De("01/02", {{" ", "", ""}, {"Math", "S1 ", "Ali"}}, "09:45"));
        poste.Poser("C1", "Lundi3", Seance_De("01/02/03", {{"Math", "S1", "Ali"}, vide, {"X", "S1", "Ali"}}, "11:30"), 0);
        Seine semaine_B = Seance_De("10/20", {{" ", "", ""}, {"Math", "S1", "Ali"}}, "13:30");
        semaine_B.Poser_Type_B(2);
        poste.Poser("C1", "Lundi4", semaine_B, 0);   // the week that has it has its type
        poste.Poser("C1", "Lundi10", Seance_De("10/20", {{"Math ", "s1", "Un"}, {"Math", "S1", "%1 Deux"}}, "17:00"));
        QCOMPARE(poste.Remarques(),
            QStringList({"Matière X Non Identifiée pour C1, Lundi3, Semestre 1", "Enseignant Un Non Identifié pour C1, Lundi10, Semestre 1",
                "Enseignant %1 Deux Non Identifié pour C1, Lundi10, Semestre 1",
                "Matière Math  Non Identifiée pour C1, Lundi10, Semestre 1", "Salle s1 Non Identifiée pour C1, Lundi10, Semestre 1",
                "pas d'Enseignant pour C1, Lundi1, Semestre 1", "pas de Matière pour C1, Lundi1, Semestre 1",
                "pas de Salle pour C1, Lundi1, Semestre 1",
                "pas de Type pour C1, Lundi3, Semestre 1 : la séance ne compte dans aucune charge",
                "Math : un groupe n'en a aucune séance dans la semaine : C1, Lundi2, Semestre 1",
                "Même enseignant Ali pour plusieurs groupes : C1, Lundi3, Semestre 1",
                "Même salle S1 pour plusieurs groupes : C1, Lundi3, Semestre 1",
                "Math : un groupe n'en a aucune séance dans la semaine : C1, Lundi3, Semestre 1",
                "X : un groupe n'en a aucune séance dans la semaine : C1, Lundi3, Semestre 1"}));
        poste.contexte.textes.langue = Langue::Anglais;
        poste.Ecrire("UPDATE `Tranche` SET `Tranche`='Trimestre 1' WHERE `Ident`=1");
        QCOMPARE(poste.Remarques().at(4), "Unknown room s1 for C1, Monday S10, Term 1");
    }

    void une_salle_trop_petite_pour_une_seance_commune()
    {
        Verifiant poste;
        poste.Ecrire("INSERT INTO `Classe` (`Nom`, `Capacite`) VALUES ('C1', 30), ('C2', 30)");
        poste.Ecrire("UPDATE `Salle` SET `Places`=50 WHERE `Nom`='S1'");
        Seine seance = Seance_De("Math", "S1", "Ali", "08:00");
        seance.Poser_Commune(true);
        for (const char* classe : {"C1", "C2"})
            poste.Poser(classe, "Lundi1", seance);
        QCOMPARE(poste.Remarques().filter("S1"), QStringList("Salle S1 trop petite : C1, C2, Lundi1, Semestre 1"));
    }

    // Two classes have a session in groups together; one teacher has both groups.
    void les_groupes_d_une_seance_commune_ne_sont_pas_un_conflit()
    {
        Verifiant poste;
        Seine seance = Seance_De("01/02", {{"Math", "S1", "Ali"}, {"Math", "S2", "Ali"}}, "08:00");
        seance.Poser_Type(2);
        seance.Poser_Commune(true);
        for (const char* classe : {"C1", "C2"})
            poste.Poser(classe, "Lundi1", seance);
        QCOMPARE(poste.Verifier().Nb_Conflits, 0);
        QVERIFY(poste.Remarques().contains("Même enseignant Ali pour plusieurs groupes : C1, Lundi1, Semestre 1"));
        seance.Poser_Matiere(1, "Physique");
        poste.Poser("C3", "Lundi1", seance);
        QVERIFY(poste.Verifier().Nb_Conflits > 0);
    }

    void refus_et_journee_pedagogique_sont_des_remarques()
    {
        Verifiant poste;
        poste.Ecrire("INSERT INTO `Refus` (`Nom`, `Tranche`, `Lundi`) VALUES ('Ali', 1, 3), ('Ali', 2, 4)");
        poste.Ecrire("UPDATE `Enseignant` SET `Spécialité`='Math'");
        poste.Ecrire("INSERT INTO `Refus_Ped` (`Nom`, `Mardi`) VALUES ('Math', 1)");
        poste.Empiler("Lundi1", {"08:00 *", "08:00 *"});
        poste.Empiler("Lundi3", {"11:30"});
        poste.Empiler("Mardi1", {"08:00"});
        QCOMPARE(poste.Remarques(),
            QStringList({"Ali a une séance sur une place qu'il refuse : C1, C2, Lundi1, Semestre 1",
                "Ali a une séance pendant sa journée pédagogique : C1, Mardi1, Semestre 1"}));
        QCOMPARE(poste.Verifier().Nb_Conflits, 0);
    }

    void corrections()
    {
        Verifiant poste;
        poste.Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Situa`) VALUES ('B', 'Mlle'), ('C', 'Melle'), ('D', 'السيدة'), ('E', NULL), ('F', 'Dr'), ('G', 'Ms.')");
        int rangee = 0;
        for (const char* nom : {"N'Diaye", "N'Diaye", "ALI", "Ali "}) {
            ++rangee;
            poste.Poser(
                "C1", QStringLiteral("Lundi%1").arg(rangee), Seance_De("Math", "S1", nom, QStringLiteral("%1:00").arg(8 + 2 * rangee)));
        }
        const auto enseignants = [&] {
            QStringList lus;
            for (const Ligne& l : poste.contexte.base.Lire("SELECT `Nom`, `Situa`, `Grade`, `Nature` FROM `Enseignant` ORDER BY rowid"))
                lus << QStringList{l.Texte(0), l.Texte(1), l.Texte(2), l.Texte(3)}.join(' ').trimmed();
            return lus.join(", ");
        };
        QCOMPARE(poste.Remarques().size(), 4);
        QCOMPARE(enseignants(), "Ali Mr, B Mlle, C Melle, D السيدة, E, F Dr, G Ms.");
        poste.demande.Normaliser = poste.demande.Chk_Corection = true;
        QCOMPARE(poste.Remarques().size(), 4);
        QCOMPARE(enseignants(), "Ali Mr, B Mlle, C Melle, D Mme, E, F Mr, G Ms, N'Diaye Mr A CONtractuel");
        QCOMPARE(poste.Remarques().size(), 2);
    }

    void un_echec_n_est_pas_un_succes()
    {
        Verifiant poste;
        poste.Empiler("Lundi1", {"08:00", "08:00"});
        poste.Ecrire("DROP TABLE `CatClasse`");
        const RapportVerification rapport = poste.Verifier();
        QVERIFY(rapport.lignes[1].startsWith("Echec : "));
        QCOMPARE(rapport.lignes.last(), "Vérification incomplète : 2 conflit(s), 2 remarque(s) en tout");
    }
};

ESSAI(TestVerification)
#include "test_verification.moc"
