#include "common/school/Examens.h"
#include "common/sessions/CopieSemaine.h"
#include "tests/Essai.h"
#include "tests/school/Epreuves.h"
#include "tests/timetable/editing/Hasard.h"
#include "timetable/editing/CopieEmploi.h"

class TestEdition : public QObject
{
    Q_OBJECT

private slots:
    void Deplace_Et_Echange()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Poser("GL2", "Lundi2", {"L''Algèbre", "S 1", "Haddad"});
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Lundi1").suite, Depot::Ramassee);
        QCOMPARE(poste.edition.Deposer_Seance({}, {1, 1}, false).suite, Depot::Ramassee);   // and put back
        QVERIFY(!poste.edition.Changed());

        QCOMPARE(poste.Deposer("Lundi1", "Lundi2").suite, Depot::Placee);
        QCOMPARE(poste.semaine.SeanceTmp.Matiere, "L''Algèbre");
        QCOMPARE(poste.edition.Deposer_Seance({}, Position::De_Code("Mardi4"), false).suite, Depot::Placee);
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Lundi1 Analyse", "GL2 Lundi2 L''Algèbre"}));

        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Lundi2 Analyse", "GL2 Mardi4 L''Algèbre"}));
        poste.Montrer("GL2");
        QCOMPARE(poste.semaine[Position::De_Code("Mardi4")].Horaire(), (Creneau{810, 90}));

        // The first group has lost its subject, and nobody gives that of the second one yet.
        poste.Poste::Poser("GL2", "Jeudi1", Seance_De("01/02", {{"", "L 1", ""}, {"Optique", "L 2", ""}}, "08:00"));
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi2", "Jeudi1").suite, Depot::Placee);
        QCOMPARE(poste.semaine.SeanceTmp.seine.Matiere(1), "Optique");
    }

    void Emmene_Les_Classes_D_Une_Seance_Commune()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL3", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL3", "Mardi1", {"Chimie", "L 2", "Zouari"});
        poste.Montrer("GL2");
        // The other class has something there.
        const Depot refus = poste.Deposer("Lundi1", "Mardi1");
        QCOMPARE(refus.suite, Depot::Conflit);
        QVERIFY2(refus.message.contains("GL3"), qPrintable(refus.message));
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::Placee);
        QCOMPARE(poste.Deposer("Mardi2", "Mardi2").suite, Depot::Ramassee);
        QCOMPARE(poste.edition.Deposer_Seance({}, {2, 2}, false).message, "");
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Mardi2 Analyse", "GL3 Mardi1 Chimie", "GL3 Mardi2 Analyse"}));
        poste.Montrer("GL2");
        QCOMPARE(poste.edition.Deposer_Seance({}, {2, 2}, false).suite, Depot::Ramassee);
    }

    void Une_Seance_Rejointe_Est_Commune_Meme_Allongee()
    {
        Banc banc;
        PosteEdition poste(banc);
        for (const char* classe : {"GL2", "GL3"})
            poste.Poser(classe, "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL4", "Mardi2", {"Analyse", "Amphi", "Haddad"});
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2", false, true).suite, Depot::Placee);
        QCOMPARE(poste.edition.Changer_Duree({2, 2}, 100), "");
        QCOMPARE(poste.Valider(), "");
        QCOMPARE(Compter(poste.contexte.base, "Emplois WHERE `Commune`=1 AND `Durée`=100"), 3);
    }

    // Of an older file, whose rows may lack a type: 0 would take the hour from the load of its teacher.
    void Une_Classe_Rejointe_Ne_Recoit_Que_La_Marque()
    {
        const std::pair<std::function<void(PosteEdition&)>, int> avant_valider[]{{[](PosteEdition&) {}, 1},
            {[](PosteEdition& p) { p.Saisir("Mardi2", {}); }, 0},   // parted again
            {[](PosteEdition& p) { p.Ecrire("UPDATE `Emplois` SET `Matière`='Chimie' WHERE `Classe`='GL5'"); }, 0}};
        for (const auto& [acte, commune] : avant_valider) {
            Banc banc;
            PosteEdition poste(banc);
            for (const char* classe : {"GL2", "GL3"})
                poste.Poser(classe, "Lundi1", {"Analyse", "", "Zamri"}, true);
            poste.Poser("GL5", "Mardi2", {"Analyse", "", "Zamri"});
            poste.Ecrire("UPDATE `Emplois` SET `TypeS1`=NULL WHERE `Classe`='GL5'");
            poste.Montrer("GL2");
            QCOMPARE(poste.Deposer("Lundi1", "Mardi2", false, true).suite, Depot::Placee);
            acte(poste);
            QCOMPARE(poste.Valider(), "");
            QCOMPARE(Compter(poste.contexte.base, "`Emplois` WHERE `Classe`='GL5' AND `TypeS1` IS NULL AND `Commune`"), commune);
        }
    }

    void Change_La_Duree_Pour_Toutes_Les_Classes()
    {
        Banc banc;
        PosteEdition poste(banc);
        for (const char* classe : {"GL2", "GL3"})
            poste.Poser(classe, "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL3", "Lundi3", {"Chimie", "L 2", "Zouari"});
        poste.Montrer("GL2");
        const Position place = Position::De_Code("Lundi1");
        QVERIFY(poste.edition.Changer_Duree(place, 240).contains("GL3"));
        QCOMPARE(poste.semaine[place].Duree, 90);
        QCOMPARE(poste.edition.Changer_Duree(place, 120), "");
        QCOMPARE(poste.Valider(), "");
        QCOMPARE(Compter(poste.contexte.base, "Emplois WHERE `Durée`=120"), 2);

        // What can't be stored is not shown either.
        poste.vue.genre = Vue::Salle;
        poste.Montrer("L 2");
        poste.edition.Changer_Duree(Position::De_Code("Lundi3"), 120);
        QCOMPARE(poste.semaine[Position::De_Code("Lundi3")].Duree, 90);

        // GL3 has it for an hour only, and another session right after.
        poste.Ecrire("UPDATE `Emplois` SET `Durée`=60 WHERE `Classe`='GL3' AND `Seance`='Lundi1'");
        poste.Ecrire("UPDATE `Emplois` SET `Seance`='Lundi2', `Debut`='09:00' WHERE `Seance`='Lundi3'");
        poste.vue.genre = Vue::Classe;
        poste.Montrer("GL2");
        QVERIFY(poste.edition.Changer_Duree(place, 150).contains("GL3"));
    }

    // A common session goes with all its classes. One that would run into another of its class stays, and one may wait for its neighbour.
    // Other classes may still have the old hours: "Valider" asks about these.
    void S_Aligne_Sur_Les_Heures_De_La_Grille()
    {
        Banc banc;
        PosteEdition poste(banc);
        const auto a = [](const char* matiere, const char* enseignant, const char* debut, int duree, bool commune = false) {
            Seine seine = Seance_De(matiere, matiere, enseignant, debut, duree);
            seine.Poser_Commune(commune);
            return seine;
        };
        for (const char* classe : {"GL2", "GL3"})
            static_cast<Poste&>(poste).Poser(classe, "Lundi1", a("Cours", "X", "08:10", 90, true));
        static_cast<Poste&>(poste).Poser("GL2", "Mardi1", a("TD", "Y", "07:30", 90));   // moves once the next one has
        static_cast<Poste&>(poste).Poser("GL2", "Mardi2", a("TP", "Z", "09:00", 90));
        static_cast<Poste&>(poste).Poser("GL2", "Jeudi1", a("Droit", "W", "07:00", 60));
        static_cast<Poste&>(poste).Poser("GL4", "Jeudi1", a("Gestion", "W", "08:00", 60));
        static_cast<Poste&>(poste).Poser("GL3", "Lundi2", a("Algo", "V", "07:30", 40));
        static_cast<Poste&>(poste).Poser("GL2", "Samedi1", a("Projet", "U", "07:00", 150));
        static_cast<Poste&>(poste).Poser("GL2", "Samedi2", a("Sport", "T", "09:45", 90));
        poste.Montrer("GL2");
        const QStringList restees = poste.edition.Aligner(poste.semaine.Places());
        QCOMPARE(restees.size(), 1);
        QVERIFY2(restees[0].contains("Samedi") && restees[0].contains("GL2"), qPrintable(restees[0]));
        const QStringList pris = poste.edition.Deja_Pris();
        QVERIFY2(pris.size() == 2 && pris[0].startsWith("GL3 : GL3, Lundi") && pris[1].startsWith("W : GL4, Jeudi"),
            qPrintable(pris.join('\n')));
        QCOMPARE(poste.Valider(), "");
        QStringList debuts;
        for (const Ligne& l : poste.contexte.base.Lire("SELECT `Classe`, `Matière`, `Debut` FROM `Emplois` ORDER BY `Classe`, `Seance`"))
            debuts << l.Texte(0) + ' ' + l.Texte(1) + ' ' + l.Texte(2);
        QCOMPARE(debuts.join(", "),
            "GL2 Droit 08:00, GL2 Cours 08:00, GL2 TD 08:00, GL2 TP 09:45, GL2 Projet 07:00, GL2 Sport 09:45, "
            "GL3 Cours 08:00, GL3 Algo 07:30, GL4 Gestion 08:00");
    }

    // One class after the other takes the new hours. Who is still taken twice in the last one is told, though they met before.
    void Dit_Qui_Se_Gene_Encore_A_La_Nouvelle_Heure()
    {
        Banc banc;
        PosteEdition poste(banc);
        static_cast<Poste&>(poste).Poser("GL2", "Lundi1", Seance_De("Analyse", "S 1", "Haddad", "08:00", 120));
        static_cast<Poste&>(poste).Poser("GL3", "Lundi2", Seance_De("Droit", "S 2", "Haddad", "09:30"));
        static_cast<Poste&>(poste).Poser("GL4", "Lundi2", Seance_De("Chimie", "S 2", "Zouari", "08:00"));
        poste.Montrer("GL3");
        QCOMPARE(poste.edition.Aligner(poste.semaine.Places()), QStringList());
        const QStringList pris = poste.edition.Deja_Pris();
        QVERIFY2(pris.size() == 1 && pris[0].startsWith("Haddad : GL2, Lundi"), qPrintable(pris.join('\n')));
    }

    // A paste changes cells without a question: whom it would book twice is told.
    void Dit_Qui_Serait_Pris_Deux_Fois()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL3", "Lundi1", {"Chimie", "Labo 1", "Haddad"});
        poste.Montrer("GL2");
        for (const char* place : {"Lundi1", "Lundi2"}) {
            Cellule cellule = poste.semaine[Position::De_Code(place)];
            cellule.Matiere = "Analyse";
            cellule.seine = Seance_De("Analyse", "", "Haddad", Texte_Minutes(cellule.Debut));
            poste.edition.Modifier(Position::De_Code(place), cellule);
        }
        const QStringList genes = poste.edition.Deja_Pris();
        QCOMPARE(genes.size(), 1);
        QVERIFY2(genes[0].contains("Haddad") && genes[0].contains("GL3"), qPrintable(genes[0]));
        poste.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Spécialité`) VALUES ('Haddad', 'Analyse')");
        poste.Ecrire("INSERT INTO `Refus_Ped` (`Nom`, `Lundi`) VALUES ('Analyse', 1)");
        QVERIFY(poste.edition.Objections_En_Attente().join('\n').contains("Haddad"));
        poste.vue.genre = Vue::Enseignant;
        poste.vue.nom = "Haddad";   // his own week names the class
        QVERIFY(poste.edition.Objections_En_Attente()[0].startsWith("Classe GL2"));
        poste.vue.genre = Vue::Classe;

        poste.Montrer("GL3");   // he teaches there already
        Cellule cellule = poste.semaine[{1, 1}];
        cellule.seine.Poser_Matiere(0, "Optique");
        poste.edition.Modifier({1, 1}, cellule);
        QVERIFY(poste.edition.Changed());
        QCOMPARE(poste.edition.Objections_En_Attente(), QStringList());
    }

    // A copied lecture keeps its room.
    void Une_Classe_Collee_Dans_Un_Cours_Commun_Doit_Y_Tenir()
    {
        for (const int places : {60, 90}) {
            Banc banc;
            PosteEdition poste(banc);
            poste.Ecrire("INSERT INTO `Classe` (`Nom`, `Capacite`) VALUES ('GL2', 30), ('GL3', 30), ('GL4', 30)");
            poste.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Classe`, `CIN_Passeport`) VALUES ('Un', 'GL2', 1)");   // the only one so far
            poste.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('Amphi', ?)", {places});
            for (const char* classe : {"GL2", "GL3"})
                poste.Poser(classe, "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
            poste.Montrer("GL2");
            const Cellule cours = poste.semaine[{1, 1}];
            poste.Montrer("GL4");
            poste.edition.Modifier({1, 1}, cours);
            QCOMPARE(poste.edition.Deja_Pris(), QStringList());
            QCOMPARE(poste.edition.Objections_En_Attente().join('\n').contains("Amphi : salle trop petite"), places == 60);
        }
    }

    // What was free at the drop may have been taken meanwhile. A session in the way of the old one already is no news.
    void Dit_Avant_D_Enregistrer_Qui_Est_Pris_Entre_Temps()
    {
        Banc banc;
        PosteEdition poste(banc), autre(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Poser("GL4", "Lundi1", {"Droit", "S 1", "Zouari"});
        poste.Montrer("GL2");
        Cellule retouchee = poste.semaine[Position::De_Code("Lundi1")];
        retouchee.seine.Poser_Matiere(0, "Gestion");
        poste.edition.Modifier(Position::De_Code("Lundi1"), retouchee);
        QVERIFY(poste.edition.Changed());
        QCOMPARE(poste.edition.Deja_Pris(), QStringList());
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::Placee);
        // A class that makes up something else at that hour is in nobody's way.
        autre.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
            ColonnesSeance::Valeurs(Seance_De("Optique", "S 9", "Zouari", "09:45"), "GL9", {2, 2}, 1)
                << Debut_Semaine(QDate::currentDate(), 0).addDays(8));
        QCOMPARE(poste.edition.Deja_Pris(), QStringList());
        autre.Poser("GL3", "Mardi2", {"Chimie", "L 2", "Haddad"});
        const QStringList stockees = poste.Stockees(), pris = poste.edition.Valider([] {}, QStringList("another question"));
        QCOMPARE(pris.size(), 1);
        QVERIFY2(pris[0].startsWith("Haddad : GL3, Mardi, "), qPrintable(pris[0]));
        QVERIFY(poste.edition.Changed() && poste.Stockees() == stockees);
        QCOMPARE(poste.edition.Valider([] {}, pris), QStringList());
        QVERIFY(poste.Stockees().contains("GL2 Mardi2 Gestion"));
    }

    // Both rows change: that the old one of a class differs from the new one of the other is no clash of old.
    void Une_Seance_Commune_Qui_Se_Separe_Se_Dit()
    {
        Banc banc;
        PosteEdition poste(banc);
        for (const char* classe : {"GL2", "GL3"})
            poste.Poser(classe, "Lundi1", {"Analyse", "S 1", "Haddad"}, true);
        poste.Montrer("GL2");
        Cellule cellule = poste.semaine[{1, 1}];
        cellule.seine.Poser_Salle(0, "S 2");
        QCOMPARE(poste.edition.Saisir({1, 1}, cellule, {"GL3"}), QString());
        QCOMPARE(poste.edition.Deja_Pris(), QStringList());
        cellule.seine.Poser_Salle(0, "S 3");
        poste.edition.Modifier({1, 1}, cellule);
        QVERIFY(poste.edition.Deja_Pris().join('\n').contains("Haddad : GL3"));
    }

    // A make-up session, too: by one of that date, a lesson, or an exam.
    void Dit_Qui_Est_Pris_Avant_Un_Rattrapage()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Dater();
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::A_Saisir);
        QCOMPARE(poste.edition.Deja_Pris(), QStringList());

        PosteEdition autre(banc);
        autre.Poser("GL3", "Mardi2", {"Chimie", "L 2", "Haddad"});
        autre.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
            ColonnesSeance::Valeurs(Seance_De("Droit", "S 1", "Zouari", "10:00"), "GL4", {2, 3}, 1) << QDate(2026, 9, 22));
        autre.contexte.base.Ecrire("INSERT INTO `Dat_Exam` (`Tranche`, `Semaine1`) VALUES (1, '2026-09-21')");
        Poser_Examen(autre.contexte.base,
            {.classe = "GL5", .place = "Mardi2", .matiere = "Physique", .salles = {"S 1"}, .surveillants = {"Mrad"}, .debut = "09:45"});
        const QString pris = poste.edition.Deja_Pris().join('\n');
        QVERIFY2(pris.count('\n') == 2 && pris.contains("Haddad : GL3") && pris.contains("S 1 : GL4") && pris.contains("S 1 : GL5"),
            qPrintable(pris));
    }

    // In an exam week its lesson doesn't take place: whom that would meet is no excuse, and no clash once the make-up session is erased.
    void Un_Rattrapage_Ne_Cede_Pas_Aux_Examens()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Ecrire("INSERT INTO `Dat_Exam` (`Tranche`, `Semaine1`) VALUES (1, '2026-09-21')");
        Poser_Examen(poste.contexte.base,
            {.classe = "GL5", .place = "Lundi1", .matiere = "Physique", .salles = {"S 2"}, .surveillants = {"Haddad"}, .debut = "08:00"});
        poste.Dater();
        poste.Montrer("GL2");
        Cellule cellule = poste.semaine[{1, 1}];
        cellule.RattrapageL = true;
        poste.edition.Modifier({1, 1}, cellule);
        QVERIFY(poste.edition.Deja_Pris().join('\n').startsWith("Haddad : GL5"));
        cellule.seine.Poser_Enseignant(0, 0, "Amri");
        poste.edition.Modifier({1, 1}, cellule);
        QCOMPARE(poste.Valider(), QString());
        poste.Montrer("GL2");
        poste.edition.Effacer({1, 1});
        QCOMPARE(poste.edition.Deja_Pris(), QStringList());
    }

    // The semester ends on Tuesday of a week B, and the next one begins with a week A.
    void Un_Rattrapage_Suit_La_Semaine_De_Son_Jour()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Ecrire("UPDATE `Tranche` SET `Fin`='2026-09-22' WHERE `Ident`=1");
        poste.Ecrire("UPDATE `Tranche` SET `Debut`='2026-09-23' WHERE `Ident`=2");
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        for (const char* place : {"Mardi2", "Jeudi2"})   // in weeks A alone
            poste.Poste::Poser("GL3", place, Seance_De("10/20", {{"Chimie", "L 2", "Haddad"}}, "09:45"));
        poste.Dater();
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Jeudi2").suite, Depot::Conflit);
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::A_Saisir);
    }

    // A teacher who has two classes at once every week has them on the day of a test, too.
    void Un_Controle_Se_Tient_Comme_Sa_Lecon()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Poser("GL3", "Lundi1", {"Chimie", "S 1", "Haddad"});
        poste.Poser("GL4", "Lundi1", {"Droit", "S 2", "Zouari"});
        poste.Dater();
        poste.Montrer("GL2");
        const Cellule avant = poste.semaine[{1, 1}];
        for (const char* salle : {"S 1", "S 2"}) {
            Cellule controle = avant;
            controle.RattrapageL = controle.Controlc = true;
            controle.seine.Poser_Salle(0, salle);
            const Verification verification = poste.conflits.Ouvrir(poste.vue, poste.semaine);
            const Conflit conflit = verification.Verifier_Placement(verification.Preparer_Saisie({1, 1}, avant, controle, {}));
            poste.edition.Modifier({1, 1}, controle);
            const bool libre = salle == QString("S 1");
            QVERIFY2(bool(conflit) != libre, qPrintable(conflit.Texte()));
            QCOMPARE(poste.edition.Deja_Pris().join('\n').section(',', 0, 0), libre ? "" : "S 2 : GL4");
        }
    }

    // Haddad's lesson is made up by another one; he helps out elsewhere meanwhile, in his room.
    void Dit_Qui_Est_Pris_Quand_Un_Rattrapage_S_Efface()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Poser("GL4", "Lundi1", {"Droit", "S 1", "Zouari"});   // as every week
        const auto rattraper = [&](const char* classe, const QString& salle, const QString& enseignant) {
            poste.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                ColonnesSeance::Valeurs(Seance_De("Chimie", salle, enseignant, "08:00"), classe, {1, 1}, 1) << QDate(2026, 9, 21));
        };
        rattraper("GL2", "S 2", "Amri");
        poste.Dater();
        for (const bool pris : {false, true}) {
            if (pris)
                rattraper("GL3", "S 1", "Haddad");
            poste.Montrer("GL2");
            poste.edition.Effacer({1, 1});
            QCOMPARE(poste.edition.Deja_Pris().join('\n').contains("Haddad, S 1 : GL3"), pris);
            QCOMPARE(poste.edition.Deja_Pris().size(), int(pris));
        }
        poste.contexte.base.Ecrire(ColonnesSeance::Insertion("Abscence", {"DateX"}),
            ColonnesSeance::Valeurs(Seance_De("Analyse", "S 1", "Haddad", "08:00"), "GL2", {1, 1}, 1) << QDate(2026, 9, 21));
        QVERIFY(poste.edition.Deja_Pris().join('\n').startsWith("Haddad : GL3"));   // a lesson that was missed frees its room

        // Made up where it stands, it needs the room again.
        poste.Ecrire("DELETE FROM `Ratrap` WHERE `Classe`='GL2'");
        poste.semaine.a_ecrire.clear();
        poste.Montrer("GL2");
        Cellule cellule = poste.semaine[{1, 1}];
        cellule.RattrapageL = true;
        cellule.seine.Poser_Enseignant(0, 0, "Amri");
        poste.edition.Modifier({1, 1}, cellule);
        QVERIFY(poste.edition.Deja_Pris().join('\n').contains("S 1 : GL3"));
    }

    // The drop says with whom, and that the room is too small; what is common then moves as one.
    void Annonce_Avec_Qui_Une_Seance_Devient_Commune()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Ecrire("INSERT INTO `Classe` (`Nom`, `Capacite`) VALUES ('GL2', 30), ('GL3', 30), ('RT2', 30)");
        poste.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('Amphi', 80)");
        poste.Poser("GL3", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("RT2", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL2", "Mardi1", {"Analyse", "Amphi", "Haddad"});
        poste.Montrer("GL2");
        const Depot depot = poste.Deposer("Mardi1", "Lundi1");
        QCOMPARE(depot.suite, Depot::Question);
        QVERIFY2(depot.message.contains("GL3, RT2") && depot.message.contains("Amphi : salle trop petite"), qPrintable(depot.message));
        poste.Ecrire("UPDATE `Salle` SET `Places`=90");
        QVERIFY(!poste.Deposer("Mardi1", "Lundi1").message.contains("trop petite"));
        QCOMPARE(poste.Deposer("Mardi1", "Lundi1", false, true).suite, Depot::Placee);
        QCOMPARE(poste.Deposer("Lundi1", "Jeudi1").suite, Depot::Placee);
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Jeudi1 Analyse", "GL3 Jeudi1 Analyse", "RT2 Jeudi1 Analyse"}));

        // The class alone has it twice a week: one of them takes the place of the other.
        for (const char* place : {"Lundi2", "Mardi2"})
            poste.Poser("GL4", place, {"Droit", "Amphi", "Zouari"}, true);
        poste.Montrer("GL4");
        QCOMPARE(poste.Deposer("Lundi2", "Mercredi2").suite, Depot::Placee);
        QCOMPARE(poste.Deposer("Mardi2", "Mercredi2").suite, Depot::Placee);
    }

    void En_Reseau_Rien_Ne_S_Aligne()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "Amphi", "Haddad"});
        poste.contexte.base.Ecrire("UPDATE `Emplois` SET `Debut`='08:15'");
        poste.Montrer("GL2");
        for (const bool locale : {false, true}) {
            poste.contexte.Locale = locale;
            poste.edition.Aligner({{1, 1}});
            QCOMPARE(poste.edition.Changed(), locale);
        }
    }

    // Moving a session that is not common leaves alike sessions of other classes where they are.
    void Laisse_Les_Autres_Classes()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "Amphi", "Haddad"});
        poste.Poser("GL3", "Lundi1", {"Analyse", "Amphi", "Haddad"});
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::Placee);
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Mardi2 Analyse", "GL3 Lundi1 Analyse"}));
    }

    void Deux_Postes_Gardent_Leur_Travail()
    {
        Banc banc;
        PosteEdition poste(banc), autre(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Poser("GL2", "Mardi1", {"Chimie", "L 2", "Zouari"});
        poste.Montrer("GL2");
        autre.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Lundi3").suite, Depot::Placee);
        QCOMPARE(autre.Deposer("Mardi1", "Mardi3").suite, Depot::Placee);
        poste.edition.Valider();
        autre.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Lundi3 Analyse", "GL2 Mardi3 Chimie"}));
    }

    // While a common session is being moved, another station fills the new place of one of its classes.
    void N_Ecrase_Pas_Ce_Qu_Un_Autre_Poste_A_Place()
    {
        Banc banc;
        PosteEdition poste(banc), autre(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL3", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::Placee);
        autre.Poser("GL3", "Mardi2", {"Chimie", "L 2", "Zouari"});
        const QStringList avant = poste.Stockees();
        QVERIFY_EXCEPTION_THROWN(poste.edition.Valider(), Erreur);
        QCOMPARE(poste.Stockees(), avant);
        QVERIFY(poste.edition.Changed());
        // Moved on, it is in nobody's way.
        QCOMPARE(poste.Deposer("Mardi2", "Mardi3").suite, Depot::Placee);
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Mardi3 Analyse", "GL3 Mardi2 Chimie", "GL3 Mardi3 Analyse"}));
    }

    // Two stations show GL2. One stores something; the other one, which has not seen it, edits before or after that.
    void N_Ecrase_Pas_La_Classe_Montree()
    {
        using Acte = std::function<void(PosteEdition&)>;
        const auto sql = [](const char* texte) -> Acte {
            return [texte](PosteEdition& p) {
                for (const QString& ordre : QString(texte).split(';'))
                    p.contexte.base.Ecrire(ordre);
            };
        };
        const Acte deplacer = [](PosteEdition& p) { p.Deposer("Lundi1", "Jeudi2"); };
        const Acte saisir = [](PosteEdition& p) { p.Saisir("Jeudi2", {}, "Droit"); };
        const Acte copier = [](PosteEdition& p) {
            p.Deposer("Lundi1", "Lundi1");
            p.edition.Deposer_Seance({}, {4, 2}, false);
        };
        const struct
        {
            Acte premier, second;
            const char* dit;
        } cas[] = {
            {[](PosteEdition& p) { p.Deposer("Mardi1", "Jeudi2"); }, deplacer, "Classe GL2, Jeudi, séance 2"},
            {[](PosteEdition& p) { p.Deposer("Lundi1", "Jeudi4"); }, deplacer, "Classe GL2, Lundi, séance 1"},
            {sql("UPDATE `Emplois` SET `Seance`='Jeudi1', `Durée`=180 WHERE `Seance`='Mardi1'"), saisir, "occupé la classe"},
            {sql("UPDATE `Enseignant` SET `Nom`='Hadad';UPDATE `Emplois` SET `Enseignant1`='Hadad' WHERE `Seance`='Lundi1'"), copier,
                "« Haddad »"},
            {sql("DELETE FROM `Classe`;DELETE FROM `Emplois`"), saisir, "« GL2 »"},
        };
        for (const auto& [premier, second, dit] : cas)
            for (const bool edite_avant : {true, false}) {
                Banc banc;
                PosteEdition poste(banc), autre(banc);
                poste.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2')");
                poste.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Haddad')");
                poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
                poste.Poser("GL2", "Mardi1", {"Chimie", "L 2", "Zouari"});
                poste.Montrer("GL2");
                autre.Montrer("GL2");
                if (edite_avant)
                    second(poste);
                premier(autre);
                QCOMPARE(autre.Valider(), "");
                if (!edite_avant)
                    second(poste);
                const QStringList stockees = poste.Stockees();
                const QString refus = poste.Valider();
                QVERIFY2(refus.contains(dit), qPrintable(dit + (" / " + refus)));
                QCOMPARE(poste.Stockees(), stockees);
                QVERIFY(poste.edition.Changed());
            }
    }

    // GL2 is shown. It shares "Analyse" with GL3 and RT2 twice a week, and "Droit", without a room, with both.
    void Une_Classe_Quitte_Une_Seance_Commune()
    {
        using Acte = std::function<QString(PosteEdition&)>;
        const QString effacer = "";
        const struct
        {
            const char* nom;
            Acte acte;
            QString GL3, RT2;   // what they have afterwards
            bool avertie = false;
        } cas[] = {
            {"moved, erased for one", [&](PosteEdition& p) { return p.Deposer("Lundi1", "Mardi2"), p.Saisir("Mardi2", {}, effacer); },
                "Jeudi1 Lundi1 Samedi1", "Jeudi1 Lundi1 Samedi1"},
            {"both moved, one parted from GL3",
                [](PosteEdition& p) { return p.Deposer("Lundi1", "Mardi2"), p.Deposer("Jeudi1", "Jeudi3"), p.Saisir("Mardi2", {"RT2"}); },
                "Jeudi3 Lundi1 Samedi1", "Jeudi3 Mardi2 Samedi1"},
            {"the other one took its place",
                [](PosteEdition& p) { return p.Deposer("Lundi1", "Mardi2"), p.Deposer("Jeudi1", "Lundi1"), p.Saisir("Mardi2", {}); },
                "Lundi1 Mardi2 Samedi1", "Lundi1 Mardi2 Samedi1", true},
            {"its teacher is taken there",
                [](PosteEdition& p) { return p.Deposer("Lundi1", "Mardi2"), p.Deposer("Mardi4", "Lundi1"), p.Saisir("Mardi2", {}); },
                "Jeudi1 Mardi2 Samedi1", "Jeudi1 Mardi2 Samedi1", true},
            {"entered, moved, parted from GL3",
                [](PosteEdition& p) {
                    return p.Saisir("Mardi4", {"GL3", "RT2"}), p.Deposer("Mardi4", "Mardi5"), p.Saisir("Mardi5", {"RT2"});
                },
                "Jeudi1 Lundi1 Samedi1", "Jeudi1 Lundi1 Mardi5 Samedi1"},
            {"picked up, put back, then moved",
                [](PosteEdition& p) {
                    p.Deposer("Lundi1", "Lundi1");
                    p.edition.Deposer_Seance({}, {1, 1}, false);
                    return p.Deposer("Lundi1", "Mardi2").message;
                },
                "Jeudi1 Mardi2 Samedi1", "Jeudi1 Mardi2 Samedi1"},
            {"erased for the ticked", [&](PosteEdition& p) { return p.Saisir("Lundi1", {"RT2"}, effacer); }, "Jeudi1 Lundi1 Samedi1",
                "Jeudi1 Samedi1"},
            {"GL3 unticked, entered anew",
                [](PosteEdition& p) {
                    return p.Saisir("Lundi1", {"GL3", "RT2"}, "Droit"), p.Saisir("Lundi1", {"RT2"}, {}, {"GL3"});
                },
                "Jeudi1 Samedi1", "Jeudi1 Lundi1 Samedi1"},
            {"moved, GL3 unticked", [](PosteEdition& p) { return p.Deposer("Lundi1", "Mardi2"), p.Saisir("Mardi2", {"RT2"}, {}, {"GL3"}); },
                "Jeudi1 Lundi1 Samedi1", "Jeudi1 Mardi2 Samedi1"},
            {"erased without a room",
                [&](PosteEdition& p) {
                    return p.Saisir("Samedi1", {"GL3", "RT2"}, effacer);
                },
                "Jeudi1 Lundi1", "Jeudi1 Lundi1"},
        };
        for (const auto& c : cas) {
            Banc banc;
            PosteEdition poste(banc);
            for (const char* classe : {"GL2", "GL3", "RT2"}) {
                poste.Poser(classe, "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
                poste.Poser(classe, "Jeudi1", {"Analyse", "Amphi", "Haddad"}, true);
                poste.Poser(classe, "Samedi1", {"Droit", "", "Mrad"}, true);
            }
            poste.Poser("GL2", "Mardi4", {"Algèbre", "S 1", "Haddad"});
            poste.Montrer("GL2");
            QVERIFY2(c.acte(poste).contains("GL3") == c.avertie, c.nom);
            QCOMPARE(poste.Valider(), "");
            const auto places = [&](const char* classe) {
                QStringList codes;
                for (const QString& ligne : poste.Stockees().filter(classe))
                    codes << ligne.section(' ', 1, 1);
                return c.nom + (": " + codes.join(' '));
            };
            QCOMPARE(places("GL3"), c.nom + (": " + c.GL3));
            QCOMPARE(places("RT2"), c.nom + (": " + c.RT2));
        }
    }

    // GL2 is shown. All have the subject on Monday and no room yet: their teachers tell two lectures apart.
    void Un_Cours_Commun_Sans_Salle_Est_Une_Seance()
    {
        const auto saisir = [](PosteEdition& p, const char* salle, const char* enseignant, const QStringList& autres) {
            Cellule cellule = p.semaine[{1, 1}];
            const Seine seine = Seance_De("Analyse", salle, enseignant, "08:00");
            const QStringList cochees   // by the dialog
                = p.conflits.Ouvrir(p.vue, p.semaine).Tenantes({1, 1}, cellule.Vide() ? seine : cellule.seine);
            cellule.Matiere = "Analyse";
            cellule.seine = seine;
            cellule.seine.Poser_Commune(true);
            p.edition.Saisir({1, 1}, cellule, cochees + autres);
        };
        const auto deplacer = [](PosteEdition& p) { p.Deposer("Lundi1", "Mardi2"); };
        const QStringList deux{"Zamri", "Zamri", "Cherif", "Cherif"}, personne{"", "", "", ""};
        const struct
        {
            const char* nom;
            QStringList enseignants;   // of GL2, GL3, GL4, GL5; "-": it has nothing
            bool commune;
            std::function<void(PosteEdition&)> acte;
            const char* apres;
        } cas[] = {
            {"moved", deux, true, deplacer, "Mardi2 Zamri, Mardi2 Zamri, Lundi1 Cherif, Lundi1 Cherif"},
            {"moved, no teachers yet", personne, true, deplacer, "Mardi2 , Mardi2 , Mardi2 , Mardi2 "},
            {"moved onto the other lecture of its teacher", {"Zamri", "Zamri", "Cherif", "-"}, true,
                [](PosteEdition& p) {
                    p.Poser("GL5", "Mardi2", {"Analyse", "", "Zamri"}, true);
                    QVERIFY(p.Deposer("Lundi1", "Mardi2").message.contains("GL5"));
                    QCOMPARE(p.Deposer("Lundi1", "Mardi2", false, true).suite, Depot::Placee);
                },
                "Mardi2 Zamri, Mardi2 Zamri, Lundi1 Cherif, Mardi2 Zamri"},
            {"moved to where its teacher has one class alone", {"Zamri", "Zamri", "Cherif", "-"}, true,
                [](PosteEdition& p) {
                    p.Poser("GL5", "Mardi2", {"Analyse", "", "Zamri"});
                    QVERIFY(p.Deposer("Lundi1", "Mardi2").message.contains("GL5"));
                },
                "Lundi1 Zamri, Lundi1 Zamri, Lundi1 Cherif, Mardi2 Zamri"},
            {"joins what its teacher had alone, then moves with it", {"Zamri", "Zamri", "Cherif", "-"}, true,
                [](PosteEdition& p) {
                    p.Poser("GL5", "Mardi2", {"Analyse", "", "Zamri"});
                    p.Deposer("Lundi1", "Mardi2", false, true);
                    QCOMPARE(p.Valider(), "");
                    p.Deposer("Mardi2", "Jeudi1");
                },
                "Jeudi1 Zamri, Jeudi1 Zamri, Lundi1 Cherif, Jeudi1 Zamri"},
            {"joins it, can't be stored, and moves on without it", {"Zamri", "Zamri", "Cherif", "-"}, true,
                [](PosteEdition& p) {
                    p.Poser("GL5", "Mardi2", {"Analyse", "", "Zamri"});
                    p.Deposer("Lundi1", "Mardi2", false, true);
                    QVERIFY_THROWS_EXCEPTION(Erreur, p.edition.Valider([] { throw Erreur("disk full"); }));
                    p.Deposer("Mardi2", "Jeudi1");
                },
                "Jeudi1 Zamri, Jeudi1 Zamri, Lundi1 Cherif, Mardi2 Zamri"},
            {"dropped from the floating cell onto the other lecture of its teacher", {"Zamri", "Zamri", "Cherif", "-"}, true,
                [](PosteEdition& p) {
                    p.Poser("GL5", "Mardi2", {"Analyse", "", "Zamri"}, true);
                    const Position cible{2, 2};
                    p.Deposer("Lundi1", "Lundi1");
                    QVERIFY(p.edition.Deposer_Seance({}, cible, false).message.contains("GL5"));
                    QCOMPARE(p.edition.Deposer_Seance({}, cible, false, true).suite, Depot::Placee);
                    QVERIFY(p.semaine[cible].seine.Est_Commune());
                    p.edition.Effacer({1, 1}, false);
                },
                "Mardi2 Zamri, Lundi1 Zamri, Lundi1 Cherif, Mardi2 Zamri"},
            {"longer", deux, true,
                [](PosteEdition& p) {
                    p.edition.Changer_Duree({1, 1}, 60);
                },
                "Lundi1 Zamri 60, Lundi1 Zamri 60, Lundi1 Cherif, Lundi1 Cherif"},
            {"gets its room", deux, true, [&](PosteEdition& p) { saisir(p, "Amphi", "Zamri", {}); },
                "Lundi1 Zamri Amphi, Lundi1 Zamri Amphi, Lundi1 Cherif, Lundi1 Cherif"},
            {"erased for all", deux, true,
                [](PosteEdition& p) {
                    p.edition.Effacer({1, 1}, true);
                },
                "Lundi1 Cherif, Lundi1 Cherif"},
            {"erased for all, but for the next lesson in its row", {"Zamri", "Zamri", "Zamri", "-"}, true,
                [](PosteEdition& p) {
                    p.Ecrire("UPDATE `Emplois` SET `Debut`='09:30' WHERE `Classe`='GL4'");
                    p.edition.Effacer({1, 1}, true);
                },
                "Lundi1 Zamri"},
            {"another lecture is entered", {"-", "Zamri", "Zamri", "-"}, true, [&](PosteEdition& p) { saisir(p, "", "Cherif", {"GL5"}); },
                "Lundi1 Cherif, Lundi1 Zamri, Lundi1 Zamri, Lundi1 Cherif"},
            {"lessons of three teachers, one is shared", {"Zamri", "Cherif", "Mrad", "-"}, false,
                [&](PosteEdition& p) { saisir(p, "", "Zamri", {"GL5"}); }, "Lundi1 Zamri, Lundi1 Cherif, Lundi1 Mrad, Lundi1 Zamri"},
            {"lessons of nobody yet, one is shared", {"", "", "", "-"}, false, [&](PosteEdition& p) { saisir(p, "", "Zamri", {"GL5"}); },
                "Lundi1 Zamri, Lundi1 , Lundi1 , Lundi1 Zamri"},
        };
        QStringList fautes;
        for (const auto& c : cas) {
            Banc banc;
            PosteEdition poste(banc);
            for (int rang = 0; rang < 4; ++rang)
                if (c.enseignants[rang] != "-")
                    poste.Poser(QStringLiteral("GL%1").arg(rang + 2), "Lundi1", {"Analyse", "", c.enseignants[rang]}, c.commune);
            poste.Montrer("GL2");
            c.acte(poste);
            QCOMPARE(poste.Valider(), QString());
            QStringList seances;
            for (const Ligne& l :
                poste.contexte.base.Lire("SELECT `Seance`, `Enseignant1`, `Salle`, `Durée` FROM `Emplois` ORDER BY `Classe`"))
                seances << l.Texte(0) + ' ' + l.Texte(1) + (l.Texte(2).isEmpty() ? "" : ' ' + l.Texte(2))
                        + (l.Entier(3) == 90 ? "" : ' ' + l.Texte(3));
            if (seances.join(", ") != c.apres)
                fautes << c.nom + (": " + seances.join(", "));
        }
        QVERIFY2(fautes.isEmpty(), qPrintable(fautes.join("\n")));
    }

    // The shown class joins a common session to one of its own: all have it in week B, and it still moves as one.
    void Une_Fusion_Vaut_Pour_Toutes_Les_Classes()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL3", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL2", "Lundi2", {"Chimie", "L 2", "Zouari"});
        poste.Ecrire("UPDATE `Emplois` SET `NewNature`='10/20', `MatièreB`=iif(`Commune`, 'Droit', NULL)");
        poste.Montrer("GL2");
        QVERIFY(poste.Deposer("Lundi1", "Lundi2", true).message.contains("GL3 perdrait"));

        poste.Ecrire("UPDATE `Emplois` SET `MatièreB`=NULL");
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Lundi2", true).suite, Depot::Placee);
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Lundi2 Chimie", "GL3 Lundi2  "}));
        QCOMPARE(Compter(poste.contexte.base, "`Emplois` WHERE `MatièreB`='Analyse' AND `SalleB`='Amphi' AND `Commune`"), 2);

        poste.Poser("RT2", "Mardi1", {"Optique", "S 4", "Zouari"});
        poste.Montrer("GL3");
        QVERIFY(poste.Deposer("Lundi2", "Mardi1").message.contains("Zouari"));
        QCOMPARE(poste.Deposer("Lundi2", "Mardi2").suite, Depot::Placee);
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Mardi2 Chimie", "GL3 Mardi2  ", "RT2 Mardi1 Optique"}));
    }

    // GL2 has "Chimie" in week A, and with GL3 "Analyse" in week B.
    void Une_Part_Commune_Se_Saisit_Et_S_Efface_Pour_Toutes()
    {
        for (const bool effacer : {false, true}) {
            Banc banc;
            PosteEdition poste(banc);
            Seine une = Seance_De("10/20", {{"Chimie", "L 2", "Zouari"}, {"Analyse", "Amphi", "Haddad"}}, "08:00"), autre = une;
            autre.Poser_Bloc(0, {.matiere = " "});
            for (const auto& [classe, seine] : {std::pair("GL2", &une), {"GL3", &autre}}) {
                seine->Poser_Commune(true);
                static_cast<Poste&>(poste).Poser(classe, "Lundi1", *seine);
            }
            poste.Montrer("GL2");
            Cellule cellule = poste.semaine[{1, 1}];
            cellule.seine.Poser_Salle(3, "Amphi 2");
            if (effacer)
                poste.edition.Effacer({1, 1}, true);
            else
                QCOMPARE(poste.edition.Saisir({1, 1}, cellule, {"GL3"}), QString());
            QCOMPARE(poste.edition.Deja_Pris(), QStringList());
            QCOMPARE(poste.Valider(), QString());
            QCOMPARE(poste.Stockees(), effacer ? QStringList() : QStringList({"GL2 Lundi1 Chimie", "GL3 Lundi1  "}));
            QCOMPARE(Compter(poste.contexte.base, "`Emplois` WHERE `SalleB`='Amphi 2'"), effacer ? 0 : 2);
        }
    }

    // GL2 has "Analyse" each week now; GL3 keeps what it has in the other one.
    void Une_Part_Commune_Ne_Prend_Pas_La_Semaine_Des_Autres()
    {
        Banc banc;
        PosteEdition poste(banc);
        for (const auto& [classe, matiere] : {std::pair("GL2", "Chimie"), {"GL3", "Droit"}}) {
            Seine seine = Seance_De("10/20", {{matiere, "L 2", "Zouari"}, {"Analyse", "Amphi", "Haddad"}}, "08:00");
            seine.Poser_Salle(0, classe);
            seine.Poser_Enseignant(0, 0, classe);
            seine.Poser_Commune(true);
            static_cast<Poste&>(poste).Poser(classe, "Lundi1", seine);
        }
        poste.Montrer("GL2");
        Cellule cellule = poste.semaine[{1, 1}];
        cellule.seine = Seance_De("00", {{"Analyse", "Amphi", "Haddad"}}, "08:00");
        cellule.seine.Poser_Commune(true);
        QCOMPARE(poste.edition.Saisir({1, 1}, cellule, {"GL3"}), QString());
        QCOMPARE(poste.Valider(), QString());
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Lundi1 Analyse", "GL3 Lundi1 Droit"}));
    }

    // Groups that join others come with all that they have, or not at all.
    void Une_Fusion_Ne_Perd_Aucun_Groupe()
    {
        Banc banc;
        PosteEdition poste(banc);
        const auto groupes = [&](const char* place, const QStringList& matieres, int duree) {
            const QString heure = Texte_Minutes(poste.grille.Rangee(Position::De_Code(place).rangee).debut);
            poste.Poste::Poser("GL2", place, Seance_De("01/02", {{matieres[0], "", "Haddad"}, {matieres[1], "", "Mrad"}}, heure, duree));
        };
        groupes("Lundi1", {"Chimie", "Optique"}, 60);
        groupes("Lundi2", {"Analyse", "Droit"}, 90);
        groupes("Mardi1", {"Anglais", "Sport"}, 90);
        groupes("Mardi2", {"Dessin", ""}, 90);
        poste.Montrer("GL2");
        QVERIFY(poste.Deposer("Mardi1", "Lundi2", true).message.contains("perdrait"));
        QVERIFY(poste.Deposer("Lundi1", "Lundi2", true).message.startsWith("La séance de 60 minutes en comptera 90"));
        QCOMPARE(poste.Deposer("Lundi1", "Lundi2", true, true).suite, Depot::Placee);
        QVERIFY(!poste.edition.Delogee());
        QCOMPARE(poste.Deposer("Mardi2", "Mardi1", true).suite, Depot::Placee);
        QVERIFY(poste.edition.Delogee());   // "Sport" has no place yet: "Valider" asks
        poste.edition.Valider();
        const Ligne lundi = poste.contexte.base.Lire("SELECT * FROM `Emplois` WHERE `Seance`='Lundi2'")[0];
        for (const auto& [colonne, matiere] :
            {std::pair("Matière", "Analyse"), {"XMatière", "Droit"}, {"MatièreB", "Chimie"}, {"XMatièreB", "Optique"}})
            QCOMPARE(lundi.Texte(colonne), matiere);
    }

    // The same lesson in both: one of the two would be gone.
    void Une_Fusion_Ne_Prend_Pas_Une_Lecon_Pour_L_Autre()
    {
        const QStringList algebre{"Algèbre", "S 1", "Keller"}, physique{"Physique", "L 2", "Zouari"}, libre{"", "", ""};
        Banc banc;
        PosteEdition poste(banc);
        poste.Poste::Poser("GL2", "Lundi1", Seance_De("01/02", {algebre, libre}, "08:00"));
        poste.Poste::Poser("GL2", "Mardi1", Seance_De("01/02", {physique, algebre}, "08:00"));
        poste.Montrer("GL2");
        QVERIFY(poste.Deposer("Mardi1", "Lundi1", true).message.contains("perdrait"));
        QCOMPARE(poste.Deposer("Lundi1", "Mardi1", true).suite, Depot::Placee);
        QVERIFY(poste.edition.Delogee());
    }

    // Half the class, or every other week, is free at both places. The lesson of GL2 that moves is GL3's, too.
    void Une_Moitie_Rejoint_Celle_Qui_Est_Libre()
    {
        const QStringList svt{"SVT", "L 1", "Haddad"}, physique{"Physique", "L 2", "Zouari"}, libre{"", "", ""};
        const struct
        {
            std::vector<QStringList> cible, deplacee;
            const char *apres, *autre;   // of GL2 and GL3
        } cas[] = {{{libre, physique}, {svt, libre}, "SVT/Physique", "SVT/"}, {{physique, libre}, {libre, svt}, "Physique/SVT", " /SVT"},
            {{physique, libre}, {svt, libre}, "Physique/SVT", " /SVT"}, {{libre, physique}, {libre, svt}, "SVT/Physique", "SVT/"}};
        for (const char* code : {"01/02", "10/20"})
            for (const auto& c : cas) {
                Banc banc;
                PosteEdition poste(banc);
                const bool semaines = Forme(code).parties[0].semaine != 0;
                Seine commune = Seance_De(code, c.deplacee, "08:00"), cible = Seance_De(code, c.cible, "08:00");
                commune.Poser_Commune(true);
                commune.Poser_Type(2);
                cible.Poser_Type(semaines ? 3 : 2);   // each week has its own
                poste.Poste::Poser("GL2", "Mardi1", commune);
                poste.Poste::Poser("GL3", "Mardi1", commune);
                poste.Poste::Poser("GL2", "Lundi1", cible);
                poste.Montrer("GL2");
                QCOMPARE(poste.Deposer("Mardi1", "Lundi1", true).suite, Depot::Placee);
                QVERIFY(!poste.edition.Delogee());
                poste.edition.Valider();
                const int seconde = Forme(code).parties[1].bloc;
                for (const auto& [classe, attendu] : {std::pair("GL2", c.apres), {"GL3", c.autre}}) {
                    poste.Montrer(classe);
                    const Seine& seine = poste.semaine[{1, 1}].seine;
                    QCOMPARE(seine.Matiere(0) + '/' + seine.Matiere(seconde), attendu);
                    for (const int bloc : {0, seconde})
                        if (const QString matiere = seine.Matiere(bloc).trimmed(); !matiere.isEmpty())
                            QCOMPARE(Type_Du_Bloc(seine, bloc), matiere == "SVT" || !semaines ? 2 : 3);
                }
            }
    }

    // The subjects of the groups were deleted before they had teachers: their place looks free, but its row is still there.
    void Une_Fusion_Se_Verifie_Et_Se_Garde_Sans_Premiere_Matiere()
    {
        const QStringList libre{"", "", ""};
        Banc banc;
        PosteEdition poste(banc);
        poste.Poste::Poser("GL2", "Lundi1", Seance_De("01/02", {libre, libre}, "08:00"));
        poste.Poste::Poser("GL2", "Mardi1", Seance_De("01/02", {{"Chimie", "L 2", "Zouari"}, libre}, "08:00"));
        poste.Poser("GL3", "Lundi1", {"Optique", "S 4", "Zouari"});
        poste.Montrer("GL2");
        QVERIFY(poste.Deposer("Mardi1", "Lundi1", true).message.contains("Zouari"));
        poste.Ecrire("DELETE FROM `Emplois` WHERE `Classe`='GL3'");
        QCOMPARE(poste.Deposer("Mardi1", "Lundi1", true).suite, Depot::Placee);
        poste.edition.Valider();
        QCOMPARE(Compter(poste.contexte.base, "`Emplois` WHERE `Seance`='Lundi1' AND `XMatière`='Chimie'"), 1);
    }

    void Demande_Avant_De_Reunir_Deux_Types()
    {
        Banc banc;
        PosteEdition poste(banc);
        for (const auto& [place, code, matiere, type] : std::initializer_list<std::tuple<const char*, const char*, const char*, int>>{
                 {"Lundi1", "01/02", "Analyse", 2}, {"Mardi1", "01/02", "Chimie", 3}, {"Mercredi1", "10/20", "Droit", 2},
                 {"Jeudi1", "10/20", "Optique", 3}, {"Vendredi1", "10/20", "Sport", 1}}) {
            Seine seine = Seance_De(code, {{matiere, "", matiere}, {"", "", ""}}, "08:00");
            seine.Poser_Type(type);
            poste.Poste::Poser("GL2", place, seine);
        }
        poste.Montrer("GL2");
        const Depot depot = poste.Deposer("Mardi1", "Lundi1", true);
        QVERIFY2(depot.suite == Depot::Question && depot.message.contains("types"), qPrintable(depot.message));
        QCOMPARE(poste.Deposer("Mardi1", "Lundi1", true, true).suite, Depot::Placee);
        QCOMPARE(poste.Deposer("Jeudi1", "Mercredi1", true).suite, Depot::Placee);   // week B has a type of its own
        QVERIFY(poste.semaine[Position::De_Code("Mercredi1")].seine.Type_Semaine_B() == 3);
        QCOMPARE(poste.Deposer("Vendredi1", "Mercredi1", true).suite, Depot::Placee);
        QCOMPARE(poste.semaine.SeanceTmp.XType, 3);   // what had to leave week B keeps it
    }

    // What the plan proposes, it proposes again. A stored session that bears its mark was entered by somebody.
    void Une_Seance_Sur_Une_Proposition_N_En_Est_Pas_Une()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Poser("GL2", "Lundi2", {"Chimie", "L 2", "Zouari"});
        poste.Poser("GL2", "Lundi3", {"Droit", "S 3", "Mrad"});
        poste.Montrer("GL2");
        Cellule proposee = poste.edition.Cellule_Vide({2, 1});
        proposee.Matiere = "Optique";
        proposee.seine = Seance_De("Optique", "", "", "08:00");
        proposee.seine.Poser_Classe("GL2");
        poste.edition.Proposer(poste.conflits.Ouvrir(poste.vue, poste.semaine), {2, 1}, proposee);
        QCOMPARE(poste.Deposer("Lundi1", "Mardi1").suite, Depot::Placee);
        QVERIFY(!poste.edition.Delogee());
        QCOMPARE(poste.Deposer("Lundi2", "Mardi1").suite, Depot::Placee);
        QVERIFY(poste.edition.Delogee() && poste.semaine.SeanceTmp.Matiere == "Analyse");
        QCOMPARE(poste.edition.Deposer_Seance({}, {1, 1}, false).suite, Depot::Placee);

        Cellule completee = poste.semaine[{1, 3}];   // as when the stored one is given its teacher
        completee.Dido = true;
        completee.seine.Poser_Enseignant(0, 0, "Sassi");
        poste.edition.Modifier({1, 3}, completee);
        QCOMPARE(poste.Deposer("Lundi1", "Lundi3").suite, Depot::Placee);
        QVERIFY(poste.edition.Delogee());
    }

    // "Valider" in the dialog without a change, and once more: the other class would be left alone with a session that is gone.
    void Une_Seance_Confirmee_Deux_Fois_Doit_Encore_Exister()
    {
        Banc banc;
        PosteEdition poste(banc), autre(banc);
        for (const char* classe : {"GL2", "GL3"})
            poste.Poser(classe, "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        for (PosteEdition* p : {&poste, &autre})
            p->Montrer("GL2");
        poste.Saisir("Lundi1", {"GL3", "GL4"});
        poste.Saisir("Lundi1", {"GL3", "GL4"});
        autre.edition.Effacer({1, 1}, true);
        QCOMPARE(autre.Valider(), "");
        QVERIFY2(poste.Valider().contains("un autre poste"), qPrintable(poste.Stockees().join(", ")));
    }

    void Rien_N_Est_Perdu_Double_Ni_Superpose_data()
    {
        QTest::addColumn<int>("graine");
        QTest::addColumn<int>("postes");
        const int graines = std::max(6, qEnvironmentVariableIntValue("GRAINES"));
        for (int graine = 1; graine <= graines; ++graine)
            QTest::addRow("%d", graine) << graine << 1 + graine % 2;
    }

    void Rien_N_Est_Perdu_Double_Ni_Superpose()
    {
        QFETCH(int, graine);
        QFETCH(int, postes);
        Hasard hasard(unsigned(graine), postes);
        for (int acte = 0; acte < 600; ++acte)
            if (const QString faute = hasard.Agir(); !faute.isEmpty())
                QFAIL(qPrintable(faute + '\n' + hasard.journal.mid(hasard.journal.size() - 25).join('\n')));
        QVERIFY(hasard.journal.filter("stored").size() > 20);
    }

    // Ramadan has a copy with hours of its own: it takes over what changes in the semester, all of it or nothing.
    void Ramadan_Reprend_Un_Changement_A_Ses_Heures()
    {
        const auto deplacer = [](const char* de, const char* vers) { return [=](PosteEdition& poste) { poste.Deposer(de, vers); }; };
        struct Cas
        {
            const char* la_bas;   // what differs there already
            std::function<void(PosteEdition&)> acte;
            const char* attendu;
        };
        for (const Cas& cas :
            std::initializer_list<Cas>{
                {"", deplacer("Lundi1", "Mercredi2"),
                    "GL2 Lundi1 –, GL3 Lundi1 –, GL2 Mercredi2 Analyse 09:40 60, GL3 Mercredi2 Analyse 09:40 60"},
                {"UPDATE `Emplois` SET `Enseignant1`='Haddad' WHERE `Tranche`=2 AND `Seance`='Mardi1'",
                    [](PosteEdition& poste) {
                        poste.Saisir("Mardi1", {});   // confirmed as it is
                        poste.Deposer("Mardi2", "Mercredi1");
                    },
                    "GL2 Mardi2 –, GL2 Mercredi1 Droit 08:30 60"},
                {"INSERT INTO `Emplois` (`Tranche`, `Classe`, `Seance`, `Matière`, `Salle`, `Debut`, `Commune`) "
                 "VALUES (2, 'GL4', 'Lundi1', 'Analyse', 'Amphi', '08:30', 1)",
                    deplacer("Lundi1", "Mercredi2"), "no"},
                {"UPDATE `Emplois` SET `Enseignant1`='Zouari' WHERE `Tranche`=2 AND `Classe`='GL3'", deplacer("Lundi1", "Mercredi2"), "no"},
                {"UPDATE `Emplois` SET `Durée`=45 WHERE `Tranche`=2 AND `Matière`='Droit'",
                    [](PosteEdition& poste) {
                        poste.Deposer("Mardi2", "Mardi1");
                        poste.edition.Deposer_Seance({}, Position::De_Code("Mardi2"), false);
                    },
                    "GL2 Mardi1 Droit 08:30 45, GL2 Mardi2 Chimie 09:40 60"},
                {"UPDATE `Emplois` SET `Seance`='Jeudi1' WHERE `Tranche`=2 AND `Matière`='Droit'", deplacer("Mardi2", "Mercredi1"), "no"},
                {"", deplacer("Mardi1", "Mardi4"), "no"},   // no session tells when the afternoon begins there
                {"", [](PosteEdition& poste) { poste.edition.Changer_Duree(Position::De_Code("Mardi1"), 100); }, "no"},
                {"UPDATE `Emplois` SET `Durée`=105 WHERE `Tranche`=1 AND `Matière`='Chimie'",   // here alone
                    [](PosteEdition& poste) { poste.edition.Changer_Duree(Position::De_Code("Mardi2"), 105); }, "no"},
                {"INSERT INTO `Emplois` (`Tranche`, `Classe`, `Seance`, `Matière`, `Salle`, `Enseignant1`, `Debut`, `Durée`) "
                 "SELECT `Tranche`, 'GL4', 'Mercredi2', 'Analyse', 'Amphi', 'Haddad', `Debut`, `Durée` FROM `Emplois` WHERE `Matière`='Physique'",
                    [](PosteEdition& poste) { poste.Deposer("Lundi1", "Mercredi2", false, true); },   // joins GL4 there, too
                    "GL2 Lundi1 –, GL3 Lundi1 –, GL2 Mercredi2 Analyse 09:40 60 GL4, GL3 Mercredi2 Analyse 09:40 60"},
                {"DELETE FROM `Emplois` WHERE `Tranche`=2 AND `Seance`='Mardi1'",
                    [](PosteEdition& poste) {
                        poste.edition.Effacer({2, 1});
                    },
                    ""},
            }) {
            Banc banc;
            PosteEdition poste(banc);
            const QDate jour = QDate::currentDate();
            Base& base = poste.contexte.base;
            base.Ecrire("DELETE FROM `Tranche`");
            base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (1, 'S1', ?, ?), (2, 'Ramadan', ?, ?)",
                {jour.addDays(-30), jour.addDays(60), jour.addDays(10), jour.addDays(40)});
            for (const char* classe : {"GL2", "GL3"})
                poste.Poser(classe, "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
            poste.Poser("GL2", "Mardi1", {"Chimie", "L 1", "Zouari"});
            poste.Poser("GL2", "Mardi2", {"Droit", "S 1", "Ayadi"});
            poste.Poser("GL3", "Mardi2", {"Physique", "S 2", "Haddad"});
            Tranches::Dupliquer_Sub_Semestre(base, 1, 2);
            base.Ecrire(
                "UPDATE `Emplois` SET `Durée`=60, `Debut`=CASE `Debut` WHEN '08:00' THEN '08:30' ELSE '09:40' END WHERE `Tranche`=2");
            if (*cas.la_bas)
                poste.Ecrire(cas.la_bas);
            poste.Montrer("GL2");
            cas.acte(poste);
            QVERIFY(poste.edition.Changed());
            QStringList trouve;
            for (const Report& report : Reporter(poste.contexte, poste.conflits, poste.semaine)) {
                if (!report.ecritures)
                    trouve << "no";
                for (const auto& [cle, ecriture] : report.ecritures.value_or(std::map<Ecriture::Cle, Ecriture>()))
                    trouve << cle.classe + ' ' + cle.position.Code() + ' '
                            + (ecriture.seine ? (
                                   QStringList{ecriture.seine->Matiere(), (*ecriture.seine)[Seine::Debut], (*ecriture.seine)[Seine::Duree]}
                                   + ecriture.rejointes)
                                                    .join(' ')
                                              : "–");
            }
            QCOMPARE(trouve.join(", "), cas.attendu);
        }
    }

    void Une_Case_Vide_Se_Depose_Aussi()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Mardi2", "Lundi1").suite, Depot::Placee);
        QCOMPARE(poste.semaine.SeanceTmp.Matiere, "Analyse");
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), QStringList());
    }

    void Une_Erreur_Ne_Laisse_Rien_A_Moitie()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Lundi3").suite, Depot::Placee);
        Cellule trop_longue = poste.semaine[Position::De_Code("Lundi3")];
        trop_longue.seine.Set_Seine(1, QString(21, 'x'));
        poste.edition.Modifier(Position::De_Code("Samedi1"), trop_longue);
        QVERIFY(poste.Valider().startsWith("Classe GL2, Samedi, séance 1\n"));
        QCOMPARE(poste.Stockees(), QStringList{"GL2 Lundi1 Analyse"});
        poste.edition.Effacer(Position::De_Code("Samedi1"));
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), QStringList{"GL2 Lundi3 Analyse"});
    }

    void Cree_Et_Efface_Un_Rattrapage()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Dater();
        poste.Montrer("GL2");
        poste.contexte.Locale = false;   // on a network, for privileged users only
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::Rien);
        poste.contexte.utilisateur.domaine = Utilisateur::Etendu;
        poste.contexte.utilisateur.Niveau_Privilege = 4;   // "Invité"
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::Rien);
        poste.contexte.utilisateur.Niveau_Privilege = 3;
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::A_Saisir);
        poste.edition.Valider();
        const Lignes rattrapages = poste.contexte.base.Lire("SELECT * FROM `Ratrap`");
        QCOMPARE(rattrapages.Nombre(), 1);
        QCOMPARE(rattrapages[0].Date("DateX"), QDate(2026, 9, 22));
        QCOMPARE(poste.Stockees(), QStringList{"GL2 Lundi1 Analyse"});

        // What is made up of a supervised test that was missed is a session like any other, until the user says more.
        poste.contexte.base.Ecrire("UPDATE `Ratrap` SET `ControlC`=1");
        poste.Montrer("GL2");
        poste.semaine.Marque(Position::De_Code("Mardi2")) = Icone::Absence;
        QCOMPARE(poste.Deposer("Mardi2", "Jeudi3").suite, Depot::A_Saisir);
        QVERIFY(poste.semaine[Position::De_Code("Mardi2")].Controlc && !poste.semaine[Position::De_Code("Jeudi3")].Controlc);

        poste.Montrer("GL2");
        poste.edition.Effacer(Position::De_Code("Mardi2"));
        poste.edition.Valider();
        QVERIFY(poste.contexte.base.Lire("SELECT * FROM `Ratrap`").Vide());
        QCOMPARE(poste.Stockees(), QStringList{"GL2 Lundi1 Analyse"});
    }

    // A make-up session is made up, kept free and erased for all classes of a common session.
    void Rattrape_Une_Seance_Commune_data()
    {
        QTest::addColumn<QString>("salle");
        QTest::newRow("in its room") << "Amphi";
        QTest::newRow("without a room yet") << "";
    }
    void Rattrape_Une_Seance_Commune()
    {
        QFETCH(QString, salle);
        Banc banc;
        PosteEdition poste(banc), autre(banc);
        for (PosteEdition* p : {&poste, &autre})
            p->Dater();
        poste.Poser("GL2", "Lundi1", {"Analyse", salle, "Haddad"}, true);
        poste.Poser("GL3", "Lundi1", {"Analyse", salle, "Haddad"}, true);
        poste.Poser("GL3", "Lundi3", {"Chimie", "L 2", "Zouari"});
        const auto rattrapages = [&] {
            QStringList lignes;
            for (const Ligne& l : poste.contexte.base.Lire("SELECT `Classe`, `Seance`, `Matière` FROM `Ratrap` ORDER BY `Classe`"))
                lignes << l.Texte(0) + ' ' + l.Texte(1) + ' ' + l.Texte(2);
            return lignes;
        };
        autre.Montrer("GL3");
        QCOMPARE(autre.Deposer("Lundi3", "Mardi4").suite, Depot::A_Saisir);
        autre.edition.Valider();

        poste.Montrer("GL2");
        const Depot refus = poste.Deposer("Lundi1", "Mardi4");
        QVERIFY2(refus.suite == Depot::Conflit && refus.message.contains("GL3"), qPrintable(refus.message));
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::A_Saisir);
        poste.edition.Valider();
        QCOMPARE(rattrapages(), (QStringList{"GL2 Mardi2 Analyse", "GL3 Mardi4 Chimie", "GL3 Mardi2 Analyse"}));

        for (const auto& [de, vers] : {std::pair("Mardi2", "Jeudi1"), {"Jeudi1", "Jeudi2"}}) {   // it moves for both
            poste.Montrer("GL2");
            QCOMPARE(poste.Deposer(de, vers).suite, Depot::A_Saisir);
            poste.edition.Valider();
            poste.contexte.base.Ecrire("UPDATE `Ratrap` SET `Durée`=180 WHERE `Matière`='Analyse'");   // long: it is not in its own way
        }
        QStringList deplaces = rattrapages();
        deplaces.sort();
        QCOMPARE(deplaces, (QStringList{"GL2 Jeudi2 Analyse", "GL3 Jeudi2 Analyse", "GL3 Mardi4 Chimie"}));

        poste.Montrer("GL2");
        poste.edition.Effacer(Position::De_Code("Jeudi2"), true);
        poste.edition.Valider();
        QCOMPARE(rattrapages(), QStringList{"GL3 Mardi4 Chimie"});

        for (const QStringList& quittent : {QStringList(), QStringList("GL3")}) {   // GL3 does not move along: it stays, or leaves
            poste.contexte.base.Ecrire("DELETE FROM `Ratrap` WHERE `Matière`='Analyse'");
            for (const auto& [de, vers] : {std::pair("Lundi1", "Mardi2"), {"Mardi2", "Jeudi2"}}) {
                poste.Montrer("GL2");
                QCOMPARE(poste.Deposer(de, vers).suite, Depot::A_Saisir);
                if (QString(vers) == "Jeudi2")
                    QCOMPARE(poste.Saisir(vers, {}, {}, quittent), QString());
                poste.edition.Valider();
            }
            QCOMPARE(rattrapages().contains("GL3 Mardi2 Analyse"), quittent.isEmpty());
            QVERIFY(rattrapages().contains("GL2 Jeudi2 Analyse") && !rattrapages().contains("GL3 Jeudi2 Analyse"));
        }
        poste.contexte.base.Ecrire("DELETE FROM `Ratrap` WHERE `Matière`='Analyse'");
        QCOMPARE(poste.Stockees().size(), 3);

        poste.Poser("GL4", "Lundi4", {"Analyse", salle, "Haddad"});   // made up beside them, by itself
        for (const auto& [classe, de, vers] :
            {std::tuple("GL2", "Lundi1", "Mardi2"), {"GL4", "Lundi4", "Mardi2"}, {"GL2", "Mardi2", "Jeudi2"}}) {
            poste.Montrer(classe);
            QCOMPARE(poste.Deposer(de, vers).suite, Depot::A_Saisir);
            poste.edition.Valider();
        }
        QCOMPARE(rattrapages().filter("GL4"), QStringList(salle.isEmpty() ? "GL4 Mardi2 Analyse" : "GL4 Jeudi2 Analyse"));
    }

    // Who has the other groups isn't needed: Haddad is busy then. Type 3 in week A, 2 in week B.
    void Rattrape_Un_Groupe_data()
    {
        QTest::addColumn<std::vector<int>>("blocs");
        QTest::addColumn<QString>("attendu");
        QTest::newRow("week A, group 1") << std::vector{0} << "01/02 3 Chimie Zouari, ";
        QTest::newRow("week B, group 2") << std::vector{4} << "01/02 2 , Chimie Zouari";
        QTest::newRow("Haddad's group") << std::vector{1} << "";
        QTest::newRow("the whole class") << std::vector{3, 4} << "";
    }
    void Rattrape_Un_Groupe()
    {
        QFETCH(std::vector<int>, blocs);
        QFETCH(QString, attendu);
        Banc banc;
        PosteEdition poste(banc);
        const QStringList chimie{"Chimie", "", "Zouari"}, droit{"Droit", "Amphi", "Haddad"}, libre{"", "", ""};   // no laboratory yet
        Seine alternee = Seance_De("11/12/21/22", {chimie, droit, droit, chimie}, "08:00");
        alternee.Poser_Type(3);
        alternee.Poser_Type_B(2);
        alternee.Poser_Commune(true);
        for (const char* classe : {"GL2", "GL3"})
            static_cast<Poste&>(poste).Poser(classe, "Lundi1", alternee);
        poste.Poser("GL4", "Mardi2", {"Analyse", "S 1", "Haddad"});
        static_cast<Poste&>(poste).Poser("GL2", "Lundi3", Seance_De("11/12/21/22", {chimie, libre, libre, chimie}, "11:30"));
        poste.Dater();
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi3", "Mardi2").suite, Depot::En_Parties);   // each in its week
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::En_Parties);
        const Depot depot = poste.edition.Rattraper({1, 1}, {2, 2}, blocs);
        if (attendu.isEmpty()) {
            QVERIFY2(depot.suite == Depot::Conflit && depot.message.contains("Haddad"), qPrintable(depot.message));
            return;
        }
        for (const char* place : {"Mardi2", "Jeudi1"}) {   // made up, then moved
            if (place == QLatin1String("Jeudi1"))
                QCOMPARE(poste.Deposer("Mardi2", place).suite, Depot::A_Saisir);
            QCOMPARE(poste.Valider(), QString());
            poste.Montrer("GL2");
            const Lignes rattrapages = poste.contexte.base.Lire("SELECT * FROM `Ratrap` WHERE `Seance`=?", {place});
            QCOMPARE(rattrapages.Nombre(), 2);
            for (const Ligne& l : rattrapages)
                QCOMPARE(l.Texte("NewNature") + ' ' + l.Texte("TypeS1") + ' '
                        + (l.Texte("Matière") + ' ' + l.Texte("Enseignant1")).trimmed() + ", "
                        + (l.Texte("XMatière") + ' ' + l.Texte("XEnseignant1")).trimmed(),
                    attendu);
        }
        QCOMPARE(poste.contexte.base.Lire("SELECT count(*) FROM `Ratrap`")[0].Entier(0), 2);
    }

    // What was missed in week A may be made up in a week B: its teacher is needed, not the one of that week.
    void Rattrape_L_Autre_Semaine()
    {
        for (const int semaine : {1, 2}) {
            Banc banc;
            PosteEdition poste(banc);
            const QStringList parties[] = {{"Chimie", "S 1", "Zouari"}, {"Droit", "S 2", "Haddad"}};
            Seine alternee = Seance_De("10/20", {parties[0], parties[1]}, "08:00");
            alternee.Poser_Commune(true);
            for (const char* classe : {"GL2", "GL3"})
                static_cast<Poste&>(poste).Poser(classe, "Lundi1", alternee);
            poste.Poser("GL4", "Mardi2", {"Analyse", "Amphi", parties[2 - semaine][2]});
            poste.Dater();
            poste.Montrer("GL2");
            QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::En_Parties);
            QCOMPARE(poste.edition.Rattraper({1, 1}, {2, 2}, std::vector{semaine == 1 ? 0 : Seine::premier_bloc_B}).suite, Depot::A_Saisir);
            QCOMPARE(poste.Valider(), QString());
            const Lignes rattrapages
                = poste.contexte.base.Lire("SELECT `NewNature`, `Matière`, `Enseignant1`, `Enseignant1B` FROM `Ratrap`");
            QCOMPARE(rattrapages.Nombre(), 2);
            for (const Ligne& l : rattrapages)
                QCOMPARE(l.Texte(0) + l.Texte(1) + l.Texte(2) + l.Texte(3), "00" + parties[semaine - 1][0] + parties[semaine - 1][2]);
        }
    }

    void Fusionne_Selon_Les_Codes()
    {
        const auto cellule = [](const char* code, int duree, const QStringList& textes) {
            Cellule c;
            c.Duree = duree;
            c.seine.Set_Seine(Seine::Code, code);
            for (int i = 0; i < textes.size(); ++i)
                c.seine.Set_Seine(i + 1, textes[i]);
            c.Matiere = textes[0];
            return c;
        };
        struct Cas
        {
            const char *cible, *deplacee;
            int duree;
            const char* apres;   // nullptr: nothing is joined
            int case_;           // where the dragged subject ends
        } cas[] = {{"10/20", "10/20", 90, "10/20", 16}, {"01/02", "01/02", 60, "11/12/21/22Z", 16}, {"01/02", "01/02", 67, "01/02", 6},
            {"01/02", "11/12/21/22", 90, "11/12/21/22", 1}, {"11/12/21/22", "11/12/21/22", 90, "11/12/21/22", 16},
            {"10/20", "11/12/21/22", 90, "11/12/21/22", 16}, {"11/12/21/22", "01/02", 90, nullptr, 0}, {"00", "00", 90, nullptr, 0}};
        for (const Cas& c : cas) {
            Cellule cible = cellule(c.cible, 90, {"Analyse", "S 1", "Haddad", "Mrad"});
            for (const int bloc : {1, 3})   // left over from parts that were there once
                cible.seine.Poser_Bloc(bloc, {"", "S 9", {"", "Ferjani"}});
            const Cellule deplacee = cellule(c.deplacee, c.duree, {"Chimie", "L 2", "Zouari", "Sassi"});
            const auto fusion = Fusionner(cible, deplacee, Vue::Classe);
            QCOMPARE(bool(fusion), bool(c.apres));
            if (!fusion)
                continue;
            QCOMPARE(fusion->seine[Seine::Code], c.apres);
            QVERIFY2(fusion->seine.Lire_Bloc(c.case_ / 5) == deplacee.seine.Lire_Bloc(0), c.deplacee);
        }
    }

    // A class's timetable goes to another class without its rooms and teachers, but for common sessions.
    void Copie_Une_Classe()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Poser("GL2", "Samedi3", {"Anglais", "Amphi", "Mrad"}, true);
        poste.Montrer("GL2");
        const QString copie = CopieEmploi::Ecrire(poste.semaine);
        QCOMPARE(copie.count("\r\n"), 28 * 41);
        const auto seances = CopieEmploi::Lire(copie, poste.semaine);
        QVERIFY(seances);
        QCOMPARE(seances->front().second.Matiere(), "Analyse");
        QCOMPARE(seances->front().second.Enseignant() + seances->front().second.Salle(), "");
        QCOMPARE(seances->front().second[Seine::Debut], "08:00");
        QCOMPARE(seances->back().first, (Position{6, 3}));
        QCOMPARE(seances->back().second.Enseignant(), "Mrad");

        // Exams are no lessons, though their copy has as many lines: nor on longer days, nor in a week that has none yet.
        std::vector<Seine> examens(28);
        for (const Seine& seine : {poste.semaine[{1, 1}].seine, Seine()}) {
            examens[0] = Examens::Comme_Lu({{5, 6}, seine}, SemaineExamen::Examen1);
            QVERIFY(!CopieEmploi::Lire(CopieSemaine::Ecrire(examens), poste.semaine));
        }

        poste.semaine.Nb_Seances[0] = 4;
        QVERIFY(!CopieEmploi::Lire(copie, poste.semaine));
        QVERIFY(!CopieEmploi::Lire({}, poste.semaine));
    }
};

ESSAI(TestEdition)
#include "test_edition.moc"
