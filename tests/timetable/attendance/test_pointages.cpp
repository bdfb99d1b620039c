#include "tests/Essai.h"
#include "timetable/attendance/PartsPointees.h"

#include "tests/Banc.h"

namespace
{
Seine Seance_De(const char* code)
{
    Seine seine;
    seine.Set_Seine(Seine::Code, code);
    seine.Set_Seine(Seine::Commune, "True");
    for (int bloc = 0; bloc < 6; ++bloc)
        for (const auto& [rang, lettre] : {std::pair(1, "M%1"), {2, "S%1"}, {3, "E%1"}, {4, "F%1"}})
            seine.Set_Seine(5 * bloc + rang, QString::fromLatin1(lettre).arg(bloc));
    return seine;
}

const SeancePointee lundi{"GL2", "M0", {1, 3}, QDate(2026, 10, 12), {480, 90}, 1};
}

class TestPointages : public QObject
{
    Q_OBJECT

private slots:
    void init()
    {
        banc = std::make_unique<Banc>();
        base = Base("DSN=MonBrox");
        stockee = Seance_De("00");
        for (const char* classe : {"GL2", "GL3", "RT1"})
            Stocker("Emplois", classe, {}, {});
    }

    void Demande_La_Part_Absente()
    {
        using Blocs = std::vector<int>;
        for (const auto& [code, en_a, en_b] :
            {std::tuple("00", Blocs{0}, Blocs{0}), {"01/02", {0, 1}, {0, 1}}, {"01/02/03", {0, 1, 2}, {0, 1, 2}}, {"10/20", {0}, {3}},
                {"11/12/21/22", {0, 1}, {3, 4}}, {"11/12/21/22Z", {0, 1}, {3, 4}}})
            QVERIFY2(Blocs_Tenus(Seance_De(code), {}, 1) == en_a && Blocs_Tenus(Seance_De(code), {}, 2) == en_b, code);
        Seine un_groupe_sur_deux = Seance_De("11/12/21/22");
        un_groupe_sur_deux.Poser_Bloc(1, {});
        un_groupe_sur_deux.Poser_Bloc(3, {" "});
        QCOMPARE(Blocs_Tenus(un_groupe_sur_deux, {}, 1), Blocs{0});
        QCOMPARE(Blocs_Tenus(un_groupe_sur_deux, {}, 2), Blocs{4});
        for (const auto& [blocs, choix] : {std::pair(Blocs{0}, 1), {{4}, 16}, {{0, 1}, 7}, {{3, 4}, 56}})
            QCOMPARE(Choix_Absence(blocs), choix);
    }

    void Garde_La_Part_Absente_Seule()
    {
        const Seine seance = Seance_De("11/12/21/22");
        const Seine reduite = Restreindre_Seance(seance, {4}, {"f4"});
        QCOMPARE(reduite.Matiere(4), "M4");
        QCOMPARE(reduite.Texte_Enseignants(4), "F4");
        for (const int bloc : {0, 1, 2, 3, 5})
            QVERIFY(reduite.Matiere(bloc).isEmpty() && reduite.Texte_Enseignants(bloc).isEmpty());
        QCOMPARE(seance, Seance_De("11/12/21/22"));
    }

    void Note_Une_Absence_Pour_Toutes_Les_Classes()
    {
        Pointages chef(base, 2), agent(base, 3);
        QVERIFY(chef.Nvalider_Abscence(lundi, stockee, false, true, 1));
        QVERIFY(chef.Nvalider_Abscence(lundi, stockee, false, true, 1));
        QCOMPARE(Nombre("Abscence"), 3);
        QVERIFY(chef.Enseignant_Absent("F0", lundi));
        QVERIFY(!chef.Set_Presence({lundi}, "f0", true));   // the teachers' list may spell a name otherwise than the session

        QVERIFY(agent.Nvalider_Abscence(lundi, stockee, false, false, 1));   // who may not take it back sees it stand
        QVERIFY(!chef.Nvalider_Abscence(lundi, stockee, false, false, 1));
        QCOMPARE(Nombre("Abscence"), 0);

        // A group that the session lacks leaves nothing to record.
        QVERIFY(!chef.Nvalider_Abscence(lundi, Seine(), false, true, 4));
        QCOMPARE(Nombre("Abscence"), 0);
    }

    // GL3 shares group 2 alone.
    void Le_Groupe_D_Un_Present_A_Sa_Seance()
    {
        const Seine seance = Seance_De("01/02");
        base.Ecrire("DELETE FROM `Emplois`");
        stockee = seance;
        Stocker("Emplois", "GL2", {}, {});
        stockee.Poser_Bloc(0, {"Droit", "Aula", {"Amri"}});
        Stocker("Emplois", "GL3", {}, {});

        Pointages pointages(base, 0);
        const auto noter = [&](const QStringList& coches) {
            pointages.Nvalider_Abscence(lundi, Restreindre_Seance(seance, {0, 1}, coches), false, true, 7);
            QString notees;
            for (const Ligne& ligne : base.Lire("SELECT `Classe`, ifnull(`Matière`, '') || ifnull(`XMatière`, '') FROM `Abscence`"))
                notees += ligne.Texte(0) + ' ' + ligne.Texte(1) + ' ';
            base.Ecrire("DELETE FROM `Abscence`");
            return notees.trimmed();
        };
        QCOMPARE(noter({}), "GL2 M0M1 GL3 M1");
        QCOMPARE(noter({"E0"}), "GL2 M0");
        for (const char* present : {"E1", "F1"})
            pointages.Set_Presence({lundi}, present, true);
        QCOMPARE(noter({}), "GL2 M0");
        pointages.Set_Presence({lundi}, "E0", true);   // at another station, after he was ticked
        QCOMPARE(noter({"E0"}), "");
    }

    // What is group 2 in GL2 is the first group of GL3, or its whole class in weeks A. GL4's two groups have the same lesson in one gym.
    void Une_Classe_Garde_Ses_Groupes()
    {
        const Seine seance = Seance_De("01/02");
        const Seine::Bloc partie = seance.Lire_Bloc(1);
        base.Ecrire("DELETE FROM `Emplois`");
        for (const auto& [classe, forme, autre, place] : {std::tuple("GL3", "01/02", Seine::Bloc{"Droit", "Aula", {"Amri"}}, 0),
                 {"GL4", "01/02", {"M1", "S1", {"Amri"}}, 1}, {"RT1", "10/20", {"Droit", "Aula", {"Amri"}}, 0}}) {
            stockee = Seance_De(forme);
            for (int bloc = 0; bloc < Seine::blocs; ++bloc)
                stockee.Poser_Bloc(bloc, {});
            stockee.Poser_Bloc(place, partie);
            stockee.Poser_Bloc(*forme == '1' ? Seine::premier_bloc_B : 1 - place, autre);
            Stocker("Emplois", classe, {}, {});
        }
        for (const auto& [semaine, attendues] : {std::pair(1, "GL2 M1 2 GL3 M1 1 GL4 M1 2 RT1 M1 1"), {2, "GL2 M1 2 GL3 M1 1 GL4 M1 2"}}) {
            SeancePointee ou = lundi;
            ou.semaine = semaine;
            Pointages(base, 0).Nvalider_Abscence(ou, Restreindre_Seance(seance, {1}), false, true, 2);
            QStringList notees;
            for (const Ligne& ligne :
                base.Lire("SELECT `Classe`, ifnull(`Matière`, '') || ifnull(`XMatière`, ''), `Choix` FROM `Abscence`"))
                notees << ligne.Texte(0) << ligne.Texte(1) << ligne.Texte(2);
            QCOMPARE(notees.join(' '), attendues);
            base.Ecrire("DELETE FROM `Abscence`");
        }
    }

    void Ne_Touche_Que_Les_Rattrapages_Du_Jour()
    {
        Stocker("Ratrap", "GL2", {"DateX"}, {lundi.jour});
        Stocker("Ratrap", "GL4", {"DateX"}, {lundi.jour});
        Stocker("Ratrap", "GL5", {"DateX"}, {lundi.jour.addDays(7)});
        Pointages(base, 0).Nvalider_Abscence(lundi, stockee, true, true, 1, Pointages::AbsenceGlobale);
        QStringList classes;
        for (const Ligne& ligne : base.Lire("SELECT `Classe` FROM `AbsenceGlobale`"))
            classes << ligne.Texte(0);
        QCOMPARE(classes, (QStringList{"GL2", "GL4"}));
    }

    void Bascule_Les_Presences()
    {
        Pointages chef(base, 0), agent(base, 3);
        for (const char* nom : {"E0", "D'Arc"})
            QVERIFY(chef.Set_Presence({lundi}, nom, true));
        QCOMPARE(Nombre("Présence"), 2);
        QVERIFY(chef.Presence_Existe("D'Arc", lundi));
        QVERIFY(chef.Set_Presence({lundi}, "E0", true));   // noted at two stations
        QVERIFY(agent.Set_Presence({lundi}, "E0", false));
        QCOMPARE(Nombre("Présence"), 2);
        QVERIFY(!chef.Set_Presence({lundi}, "E0", false));
        QCOMPARE(Nombre("Présence"), 1);
        SeancePointee amphi = lundi;   // a lecture that the whole school attends
        amphi.classe = QStringList(250, "Génie logiciel 1 A").join('\\');
        QVERIFY(chef.Set_Presence({amphi}, "E1", true));
    }

    void Bascule_Une_Seance_Non_Tenue()
    {
        Pointages chef(base, 0);
        const SalleVide vide = Salle_Absente(stockee, {}, 0);
        QVERIFY(!chef.Set_Absence_Globale({}, true));
        QVERIFY(chef.Set_Absence_Globale({{lundi, vide}}, true));
        QVERIFY(chef.Absence_Globale_Existe(lundi, vide));
        QVERIFY(chef.Absence_Globale_Existe(lundi, {"", vide.enseignants}));   // its room was taken away since
        QVERIFY(!chef.Set_Absence_Globale({{lundi, vide}}, false));
        QVERIFY(!chef.Absence_Globale_Existe(lundi, vide));
    }

    // In week B the lesson of E0 leaves its place to a make-up session of his: a presence that outlived it would pay him that lesson.
    void Un_Rattrapage_Efface_Laisse_Les_Marques_D_Une_Lecon()
    {
        Seine lecon, rattrapage = stockee;
        lecon.Poser_Forme(CodeSemaine::Semaines_AB);
        lecon.Poser_Bloc(0, rattrapage.Lire_Bloc(0));
        lecon.Poser_Horaire(lundi.horaire);
        base.Ecrire("DELETE FROM `Emplois`");
        base.Ecrire(ColonnesSeance::Insertion("Emplois"), ColonnesSeance::Valeurs(lecon, lundi.classe, lundi.position, lundi.tranche));
        rattrapage.Poser_Horaire(lundi.horaire);
        Pointages chef(base, 0);
        for (const auto& [semaine, deplace, restent] : {std::tuple(1, false, 3), {2, true, 1}, {2, false, 0}}) {
            for (const char* table : {"Présence", "AbsenceG", "Etud_Abs"})
                base.Ecrire("DELETE FROM " + Base::Nom(table));
            chef.Set_Presence({lundi}, "E0", true);
            chef.Set_Absence_Globale({{lundi, Salle_Absente(rattrapage, {}, 0)}}, true);
            chef.Noter_Classe_Entiere(lundi);
            SeancePointee mardi = lundi;
            mardi.jour = lundi.jour.addDays(1);
            chef.Oublier_Rattrapage(lundi, rattrapage, semaine, deplace ? std::optional(mardi) : std::nullopt);
            QCOMPARE(Nombre("Présence") + Nombre("AbsenceG") + Nombre("Etud_Abs"), restent);
            if (deplace)
                QCOMPARE(base.Lire("SELECT `Jour` FROM `Etud_Abs`")[0].Date(0), mardi.jour);
        }
        // A presence that was marked on the make-up session names no subject.
        SeancePointee devoir = lundi;
        devoir.matiere.clear();
        chef.Set_Presence({devoir}, "E0", true);
        chef.Oublier_Rattrapage(lundi, rattrapage, 1);
        QCOMPARE(Nombre("Présence"), 0);
        // The roll of another subject was that of the make-up session.
        rattrapage.Poser_Matiere(0, "Droit");
        SeancePointee droit = lundi;
        droit.matiere = "Droit";
        for (const SeancePointee& ou : {lundi, droit})
            chef.Noter_Etudiant(ou, "1", "Seul");
        chef.Oublier_Rattrapage(lundi, rattrapage, 1);
        QCOMPARE(Nombre("Etud_Abs"), 1);
        QCOMPARE(base.Lire("SELECT `Matière` FROM `Etud_Abs`")[0].Texte(0), lundi.matiere);

        // It began at another hour when they were noted.
        base.Ecrire("DELETE FROM `Emplois`");
        chef.Noter_Etudiant(droit, "1", "Seul");
        base.Ecrire("INSERT INTO `Retard` (`Nom`, `Jour`, `Seance`, `HeureD`, `Classe`) VALUES ('E0', ?, ?, ?, ?)",
            {lundi.jour, lundi.position.Code(), lundi.Debut(), lundi.classe});
        SeancePointee plus_tard = lundi;
        plus_tard.horaire.debut += 15;
        chef.Oublier_Rattrapage(plus_tard, rattrapage, 1);
        QCOMPARE(Nombre("Etud_Abs") + Nombre("Retard"), 1);   // what the lesson had

        base.Ecrire("UPDATE `Etud_Abs` SET `Seance`=NULL, `Matière`=NULL");   // as an older program called the roll
        chef.Oublier_Rattrapage(lundi, rattrapage, 1);
        QCOMPARE(Nombre("Etud_Abs"), 0);
    }

    // In the same cell. Its roll was called, and its teacher came late.
    void Un_Rattrapage_Efface_Laisse_Une_Lecon_D_Une_Autre_Heure()
    {
        Pointages chef(base, 0);
        SeancePointee apres = lundi;
        apres.horaire.debut = lundi.horaire.fin();
        chef.Noter_Etudiant(lundi, "1", "Seul");
        base.Ecrire("INSERT INTO `Retard` (`Nom`, `Jour`, `Seance`, `HeureD`, `Classe`) VALUES ('E0', ?, ?, ?, ?)",
            {lundi.jour, lundi.position.Code(), lundi.Debut(), lundi.classe});
        for (const char* debut : {"08:00", "07:45"}) {   // the timetable may have changed since
            base.Ecrire("UPDATE `Emplois` SET `Debut`=?, `Durée`=90", {debut});
            chef.Oublier_Rattrapage(apres, stockee, 1);
            QCOMPARE(Nombre("Etud_Abs"), 1);
            QCOMPARE(Nombre("Retard"), 1);
        }
        Seine droit = stockee;
        droit.Poser_Matiere(0, "Droit");
        chef.Oublier_Rattrapage(lundi, droit, 1);   // where the lesson stood then
        QCOMPARE(Nombre("Etud_Abs"), 1);
    }

    void Trouve_Qui_Et_Ou()
    {
        const Vue classe, enseignant{Vue::Enseignant, "F1"}, salle{Vue::Salle, "S9"};
        const Seine ab = Seance_De("10/20"), groupes = Seance_De("01/02");
        QCOMPARE(Salle_Absente(ab, classe, 3).salle, "S3");
        QCOMPARE(Salle_Absente(groupes, classe, 1).enseignants[1], "F1");
        QCOMPARE(Salle_Absente(groupes, salle, 1).salle, "S9");
        QVERIFY((Salle_Absente(groupes, enseignant, 1).enseignants == std::array<QString, 3>{"F1", "E1"}));   // whoever it was to be
    }

    // Nothing is asked about a session of one's own.
    void Connait_La_Part_De_L_Emploi_Montre()
    {
        Seine seance = Seance_De("11/12/21/22Z");
        seance.Poser_Enseignant(4, 0, "E0");
        const auto blocs = [&](Vue::Genre genre, const char* nom, int semaine) { return Blocs_Tenus(seance, {genre, nom}, semaine); };
        using Blocs = std::vector<int>;
        QCOMPARE(blocs(Vue::Enseignant, "E0", 1), Blocs{0});
        QCOMPARE(blocs(Vue::Enseignant, "E0", 2), Blocs{4});
        QCOMPARE(blocs(Vue::Enseignant, "E1", 2), Blocs());   // he has the other week
        QCOMPARE(blocs(Vue::Salle, "S3", 1), Blocs());
        seance.Poser_Salle(1, "S0");   // a gym for two groups
        QCOMPARE(blocs(Vue::Salle, "S0", 1), (Blocs{0, 1}));
        QCOMPARE(blocs(Vue::Enseignant, "E1", 1), Blocs{1});
    }

    // One class of a lecture leaves earlier: each shows its own mark.
    void Chaque_Horaire_A_Ses_Marques()
    {
        Cible cible;
        for (const auto& [classe, duree] : {std::pair("GL2", 90), {"GL3", 60}, {"RT1", 90}}) {
            cible.seances.push_back({classe, lundi.position, Seance_De("00")});
            cible.seances.back().seine.Poser_Horaire({480, duree});
        }
        cible.semaine = 1;
        QStringList separees;
        for (const Cible& une : cible.Separer({Vue::Enseignant, "E0"}))
            separees << QStringLiteral("%1 %2 %3").arg(une.ou.classe).arg(une.ou.horaire.duree).arg(une.seances.size());
        QCOMPARE(separees, (QStringList{"GL2 90 2", "GL3 60 1"}));
    }

    // In a week A: the only one that a click can mean, or both to choose from.
    void Un_Clic_Vise_Une_Semaine()
    {
        const Seine::Bloc rien, chimie{"Chimie", "S1", {"Chebbi"}}, droit{"Droit", "S2", {"Dridi"}};
        const Seine::Bloc chimie_a_deux{"Chimie", "S1", {"Amri", "Chebbi"}}, droit_a_deux{"Droit", "S2", {"Amri", "Dridi"}};
        const Vue classe, dridi{Vue::Enseignant, "Dridi"};
        const std::tuple<Seine::Bloc, Seine::Bloc, Vue, const char*, std::vector<int>> cas[]{{chimie, droit, classe, "", {1, 2}},
            {chimie, chimie, classe, "", {1}}, {chimie, rien, classe, "", {1}}, {rien, droit, classe, "", {2}},
            {chimie, droit, dridi, "", {2}}, {chimie, droit, classe, "dridi", {2}}, {chimie, droit, classe, "chebbi", {1}},
            {chimie_a_deux, droit_a_deux, classe, "amri", {1}}, {chimie_a_deux, droit_a_deux, classe, "amri dridi", {2}}};
        for (const auto& [a, b, vue, note, attendues] : cas) {
            Seine seance;
            seance.Set_Seine(Seine::Code, "10/20");
            seance.Poser_Bloc(0, a);
            seance.Poser_Bloc(Seine::premier_bloc_B, b);
            Constats::Marques marques;
            for (const QString& nom : QString(note).split(' '))
                marques.insert({nom, lundi.position.Code()}, {{}, Repere::De("GL2", {})});
            std::vector<int> visees;
            for (const Tenue& tenue : Semaines_Possibles({{"GL2", lundi.position, seance}}, vue, 1, *note ? &marques : nullptr))
                visees.push_back(tenue.semaine);
            QCOMPARE(visees, attendues);
        }
    }

private:
    void Stocker(const QString& table, const QString& classe, const QStringList& autres, const QVariantList& valeurs)
    {
        base.Ecrire(ColonnesSeance::Insertion(table, autres), ColonnesSeance::Valeurs(stockee, classe, lundi.position, 1) + valeurs);
    }
    int Nombre(const QString& table) { return base.Lire("SELECT count(*) FROM " + Base::Nom(table))[0].Entier(0); }

    std::unique_ptr<Banc> banc;
    Base base;
    Seine stockee;
};

ESSAI(TestPointages)
#include "test_pointages.moc"
