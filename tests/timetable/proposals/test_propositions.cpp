#include "tests/Essai.h"
#include "tests/Seances.h"
#include "tests/timetable/proposals/PostePlan.h"
#include "timetable/assignment/Affecteur.h"
#include "timetable/proposals/Regles.h"

namespace
{
struct Fichier
{
    Fichier() { banc.Ouvrir(ouvert); }
    Banc banc;
    Contexte ouvert;
};

// The classes A and B of the category GL. Rows last 90 minutes and start every 100 from 08:00; five a day.
struct Scene : Fichier, PostePlan
{
    Scene() : PostePlan(ouvert)
    {
        emploi.grille.lignes.clear();
        for (int rang = 0; rang < 10; ++rang)
            emploi.grille.lignes.push_back({480 + 100 * rang, 90});
        emploi.semaine.Nb_Seances.fill(5);
        conflits.RefEns = false;
        Ecrire("INSERT INTO Classe (Nom, Categorie) VALUES ('A', 'GL'), ('B', 'GL')");
    }

    void Ecrire(const QString& sql) { contexte.base.Ecrire(sql); }
    void Prevoir(std::vector<LigneEtude> lignes)
    {
        for (LigneEtude& ligne : lignes) {
            ligne.Categorie = "GL";
            for (const QString& nom : ligne.Nommes())
                Embaucher(nom);
        }
        Ajouter_Lignes(contexte.base, lignes);
    }
    void Affecter(const std::vector<Affectation>& lignes)
    {
        for (const Affectation& ligne : lignes)
            Embaucher(ligne.Nom);
        Ajouter_Lignes(contexte.base, lignes);
    }
    void Embaucher(const QString& nom)
    {
        contexte.base.Ecrire("INSERT INTO Enseignant (Nom) SELECT ? WHERE ? NOT IN (SELECT Nom FROM Enseignant)", {nom, nom});
    }
    void Marquer(const QString& table, const QString& nom, int lundi, int mardi = 0)
    {
        contexte.base.Ecrire("INSERT INTO " + table + " (Nom, Tranche, Lundi, Mardi) VALUES (?, 1, ?, ?)", {nom, lundi, mardi});
    }
    void Poser(const QString& classe, const QString& place, const QStringList& partie, int duree = 90, int type = 1)
    {
        Seine seine = Seance_De("00", {partie}, Texte_Minutes(emploi.grille.Rangee(Position::De_Code(place).rangee).debut), duree);
        seine.Poser_Type(type);
        ::Poser(contexte.base, classe, place, seine);
    }
    Cellule& operator[](const char* place) { return emploi.semaine[Position::De_Code(place)]; }
    Depot Deposer(const char* source, const char* cible)
    {
        return edition.Deposer_Seance(source ? std::optional(Position::De_Code(source)) : std::nullopt, Position::De_Code(cible), false);
    }

    // "Lundi1 Analyse Haddad, …": with the teacher in a class's week, with the class in a teacher's.
    QString Proposees() const
    {
        QStringList textes;
        for (int jour = 1; jour <= 6; ++jour)
            for (Position p{jour, 1}; p.rangee <= Semaine::rangees; ++p.rangee)
                if (const Cellule& c = emploi.semaine[p]; c.Dido)
                    textes << (p.Code() + ' ' + c.Matiere + ' ' + c.Enseignant).trimmed();
        return textes.join(", ");
    }
    QString Stockees(const QString& table = "Emplois", const QString& colonnes = "Classe, Seance, Matière, Enseignant1") const
    {
        QStringList textes;
        const Lignes lignes = contexte.base.Lire("SELECT " + colonnes + " FROM " + table + " ORDER BY Classe, Seance, rowid");
        for (const Ligne& ligne : lignes) {
            QStringList champs;
            for (int c = 0; c < lignes.Colonnes().size(); ++c)
                champs << ligne.Texte(c);
            textes << champs.join(' ').simplified();
        }
        return textes.join(", ");
    }
};

QString Restes(const PlanDido& plan)
{
    QStringList textes;
    for (const LigneDido& ligne : plan.Lignes())
        textes << QStringLiteral("%1:%2*%3").arg(ligne.Ordre).arg(ligne.etude.Module).arg(ligne.reste);
    return textes.join(' ');
}
}

class TestPropositions : public QObject
{
    Q_OBJECT

private slots:
    void Charge_Dans_L_Ordre_Et_Scinde_A_L_Ecole()
    {
        Scene s;
        s.Prevoir({{.Module = "Long", .NombreSS = 2, .Duree = "180", .Enseignants = {"Prevu"}},
            {.Tranche = 1, .Type = 12, .Module = "Court", .NombreSS = 3, .Enseignants = {"Prevu"}}, {.Tranche = 2, .Module = "Ailleurs"},
            {.Module = "Matin", .NombreSS = -4, .Duree = "", .PrefDJ = "M"}});
        s.Affecter({Affectation{"Affecte", "Long", {"B", "A"}}, Affectation{"Affecte", "Court", {"B"}}});
        const PlansEtudes plans(s.contexte.base);

        const PlanDido plan = PlanDido::Charger_Dido_Classe(plans, {}, "A", "GL");
        QCOMPARE(Restes(plan), "1:Matin*0 2:Court*3 3:Long*2");
        QCOMPARE(plan.Lignes()[1].etude.Type, 0);
        QCOMPARE(plan.Lignes()[1].etude.Enseignants[0] + ' ' + plan.Lignes()[2].etude.Enseignants[0], "Prevu Affecte");
        QCOMPARE(Restes(PlanDido::Charger_Dido_Classe(plans, {.scolaire = true}, "A", "GL")),
            "1:Matin*0 2:Court*1 3:Long*1 2:Court*1 3:Long*1 2:Court*1");

        const PlanDido sien
            = PlanDido::Charger_Dido_Enseignant(plans, {}, "Affecte", [](const QString& c) { return c.isEmpty() ? "" : "GL"; });
        QCOMPARE(Restes(sien), "1:Long*2 2:Long*2");   // the first assignment only
        QCOMPARE(sien.Lignes()[0].classe + sien.Lignes()[1].classe, "BA");
    }

    void Ferme_Des_Rangees_data()
    {
        QTest::addColumn<bool>("chaque_semaine");
        QTest::addColumn<int>("duree");
        QTest::addColumn<QString>("matiere");
        QTest::addColumn<QString>("jeudi");   // closed rows, 0 for the tenth
        QTest::addColumn<QString>("vendredi");
        QTest::newRow("plain") << true << 90 << "EDU_PHYSIQUE"
                               << ""
                               << "";
        QTest::newRow("every other week") << false << 90 << "Analyse"
                                          << "238"
                                          << "234";
        QTest::newRow("double") << true << 180 << "Analyse"
                                << "49"
                                << "459";
        QTest::newRow("longer") << true << 181 << "Analyse"
                                << "3489"
                                << "34589";
        QTest::newRow("sport") << true << 90 << "Edu_physique"
                               << "890"
                               << "890";
    }
    void Ferme_Des_Rangees()
    {
        QFETCH(bool, chaque_semaine);
        QFETCH(int, duree);
        QFETCH(QString, matiere);
        const LigneDido ligne{.classe = "A", .etude = {.Module = matiere, .TSemaine = chaque_semaine, .Duree = QString::number(duree)}};
        for (const auto& [jour, colonne] : {std::pair{4, "jeudi"}, {5, "vendredi"}}) {
            QString fermees;
            for (int rangee = 1; rangee <= 10; ++rangee)
                if (Regles::Creneau_Interdit({jour, rangee}, ligne, 90))
                    fermees += QString::number(rangee % 10);
            QTEST(fermees, colonne);
        }
    }

    // Six sessions make a quota of four a day; the one that prefers Monday comes first and is free of it.
    void Suit_Le_Quota_Et_Les_Jours_Preferes()
    {
        Scene s;
        s.emploi.semaine.Nb_Seances.fill(7);
        s.Prevoir({{.Module = "a", .NombreSS = 2}, {.Module = "b"}, {.Module = "c"}, {.Module = "d"}, {.Module = "e"},
            {.Module = "lu", .PrefJ = "Lundi"}, {.Module = "me", .NombreSS = 2, .PrefJ = "Mercredi"}});
        const PlanDido plan = s.Montrer(Vue::Classe, "A");
        QCOMPARE(s.Proposees(), "Lundi1 lu, Lundi2 a, Lundi3 b, Lundi4 c, Lundi5 d, Mardi1 a, Mardi2 e, Mercredi1 me");
        QCOMPARE(plan.Texte_Compte(), "8/9");
        QCOMPARE(s.emploi.semaine.SeanceTmp.Matiere, "me");
        QVERIFY(!s.edition.Changed());

        s.contexte.etablissement.Type_Etablissement = 2;
        s.Montrer(Vue::Classe, "A");
        QVERIFY(s["Lundi5"].Vide() && s["Lundi6"].Vide() && s["Lundi7"].Dido);

        s.emploi.grille.lignes[6].debut += 60;   // a pause in the evening leaves noon as it is
        s.Montrer(Vue::Classe, "A");
        QVERIFY(s["Lundi5"].Vide() && s["Lundi6"].Vide() && s["Lundi7"].Dido);

        for (size_t rang = 3; rang < s.emploi.grille.lignes.size(); ++rang)   // its hours leave noon free: no other pause
            s.emploi.grille.lignes[rang].debut += 60;
        s.Montrer(Vue::Classe, "A");
        QVERIFY(s["Lundi5"].Dido && s["Lundi6"].Vide() && s["Lundi7"].Vide());
    }

    void Une_Longue_Seance_D_Ecole_Finit_Avant_Midi_Et_Le_Soir()
    {
        Grille grille;
        const auto debordent = [&grille] {   // sessions of two hours
            QString rangees;
            for (int rangee = 1; rangee <= 8; ++rangee)
                if (Regles::Deborde({1, rangee}, {grille.Rangee(rangee).debut, 120}, grille, 8))
                    rangees += QString::number(rangee);
            return rangees;
        };
        for (const int heure : {8, 9, 10, 11, 14, 15, 16, 17})
            grille.lignes.push_back({60 * heure, 60});
        QCOMPARE(debordent(), "48");
        for (size_t rang = 4; rang < 8; ++rang)
            grille.lignes[rang].debut -= 120;
        QCOMPARE(debordent(), "");   // the fifth and sixth rows are its pause
    }

    // The second teacher is free at eight, and again at three: he comes on another day, not after a hole.
    void Une_Ecole_Fermee_A_Midi_Ne_Laisse_Pas_De_Trou()
    {
        for (const int type : {0, 2}) {
            Scene s;
            s.contexte.etablissement.Type_Etablissement = type;
            s.emploi.semaine.Nb_Seances.fill(4);
            s.emploi.grille.lignes = {{480, 60}, {540, 60}, {840, 60}, {900, 60}};
            s.Prevoir({{.Module = "a", .Duree = "60"}, {.Module = "b", .Duree = "60", .Enseignants = {"X"}}});
            for (const auto& [place, heure] : {std::pair{"Lundi2", "09:00"}, {"Lundi3", "14:00"}})
                ::Poser(s.contexte.base, "B", place, Seance_De("Droit", "", "X", heure, 60));
            s.Montrer(Vue::Classe, "A");
            QCOMPARE(s.Proposees(), type == 0 ? "Lundi1 a, Lundi4 b X" : "Lundi1 a, Mardi1 b X");
        }
    }

    void Compte_Ce_Qui_Est_Stocke_Et_Ne_Le_Recouvre_Pas()
    {
        Scene s;
        s.Prevoir({{.Module = "Analyse", .NombreSS = 2}, {.Type = 3, .Module = "TP", .Groupes = true, .Communs = true, .Duree = "180"}});
        s.Poser("A", "Lundi1", {"Analyse", "", ""}, 270);     // over two more rows
        s.Poser("A", "Mardi3", {"Analyse", "", ""}, 90, 2);   // of another type: not one of the plan's
        for (int fois = 0; fois < 2; ++fois) {
            QCOMPARE(s.Montrer(Vue::Classe, "A").Texte_Compte(), "3/3");
            QCOMPARE(s.Proposees(), "Lundi5 TP, Mercredi1 Analyse");
        }
        s.edition.Valider();
        QCOMPARE(s.Stockees("Emplois WHERE Matière='TP'", "NewNature, TypeS1, Durée, Commune, Debut"), "01/02 3 180 1 14:40");
        QCOMPARE(s.Montrer(Vue::Classe, "A").Texte_Compte(), "3/3");
        QCOMPARE(s.Proposees(), "");
        QVERIFY(s.emploi.semaine.SeanceTmp.Vide());
    }

    void Chaque_Groupe_A_Sa_Seance()
    {
        Scene s;
        s.Prevoir({{.Type = 3, .Module = "TP", .NombreSS = 3, .Groupes = true}, {.Type = 3, .Module = "TP"}});
        s.emploi.vue.genre = Vue::Classe;
        QCOMPARE(s.propositions.Generer(s.emploi, "A", {}).sans_enseignant, 4);
        QCOMPARE(s.Stockees("Emplois", "Seance, Matière, '/', XMatière"), "Jeudi1 TP /, Lundi1 TP /, Mardi1 / TP, Mercredi1 TP /");
        s.Prevoir({{.Type = 3, .Module = "TP", .Groupes = true, .PrefJ = "Lundi"}});   // there is one on that day
        s.Montrer(Vue::Classe, "A");
        QCOMPARE(s.emploi.semaine.SeanceTmp.seine.Matiere(1), "TP");

        Scene deux;   // a teacher for each group
        deux.Prevoir({{.Type = 3, .Module = "TP", .NombreSS = 1, .Groupes = true}});
        deux.Affecter({Affectation{"T1", "TP", {"A"}}, Affectation{"T2", "TP", {"A"}}});
        deux.emploi.vue.genre = Vue::Enseignant;
        deux.propositions.Generer(deux.emploi, "T1", {});
        deux.emploi.vue.Chk_Propos = true;
        deux.Montrer(Vue::Enseignant, "T2");
        QCOMPARE(deux.Deposer(nullptr, "Mardi1").suite, Depot::Placee);
        deux.edition.Valider();
        QVERIFY(deux.conflits.Enseignants(1)->Est_Propose("T2", {2, 1}));   // the place counts as his wish
        deux.emploi.vue.Chk_Propos = false;
        deux.propositions.Generer(deux.emploi, "T2", {});
        QCOMPARE(deux.Stockees("Emplois", "Enseignant1, '/', XEnseignant1"), "T1 /, / T2");
    }

    void Un_Enseignant_Parti_N_Est_Plus_Propose()
    {
        Scene s;
        s.Prevoir({{.Module = "Analyse", .Enseignants = {"Parti", "Present"}}});
        s.Ecrire("DELETE FROM Enseignant WHERE Nom = 'Parti'");
        s.Montrer(Vue::Classe, "A");
        QCOMPARE(s.Proposees(), "Lundi1 Analyse Present");
    }

    // While the timetable of A is made, another station gives its teacher to B.
    void Un_Enseignant_Pris_Entre_Temps_N_Est_Pas_Pris_Deux_Fois()
    {
        Scene s;
        s.Prevoir({{.Module = "Analyse", .Enseignants = {"X"}}});
        s.emploi.vue.genre = Vue::Classe;
        Contexte autre;
        s.banc.Ouvrir(autre);
        const auto prendre = [&] { Poser(autre.base, "B", "Lundi1", Seance_De("Droit", "", "X", "08:00")); };
        QVERIFY_THROWS_EXCEPTION(Erreur, s.propositions.Generer(s.emploi, "A", {}, prendre));
        QCOMPARE(s.Stockees("Emplois", "Classe, Seance"), "B Lundi1");
        s.propositions.Generer(s.emploi, "A", {});
        QCOMPARE(s.Stockees("Emplois", "Classe, Seance"), "A Lundi2, B Lundi1");
    }

    // B has the lecture at the hour when A is busy, and another one later.
    void Rejoint_La_Seance_Commune_D_Une_Autre_Classe()
    {
        Scene s;
        s.Prevoir({{.Module = "Analyse", .NombreSS = 2, .Communs = true, .Enseignants = {"X"}}});
        for (const char* place : {"Lundi1", "Mardi3"}) {
            Seine cours = Seance_De("Analyse", "S1", "X", place == QString("Lundi1") ? "08:00" : "11:20");
            cours.Poser_Type(1);
            cours.Poser_Commune(true);
            ::Poser(s.contexte.base, "B", place, cours);
        }
        s.Poser("A", "Lundi1", {"Droit", "S2", "Y"});
        const Propositions::Bilan bilan = s.propositions.Generer(s.emploi, "A", {});
        QCOMPARE(bilan.placees, 2);
        const QString stockees = s.Stockees("Emplois WHERE Classe='A' AND Matière='Analyse'", "Seance, Salle, Enseignant1");
        QVERIFY2(stockees.contains("Mardi3 S1 X") && !stockees.contains("Lundi1"), qPrintable(stockees));

        s.conflits.RefEns = true;
        s.Affecter({Affectation{"Z", "Droit", {"A", "B"}}});
        s.Prevoir({{.Module = "Droit", .Communs = true}});
        s.Marquer("Souhaits", "Z", 0b11100);   // A is free again
        s.Montrer(Vue::Enseignant, "Z");
        s.edition.Valider();
        QCOMPARE(s.Stockees("Emplois WHERE Enseignant1='Z'", "Classe, Seance"), "A Lundi3, B Lundi3");   // once, for both
    }

    // Three classes of two students: the smaller hall is large enough for two of them. A master's class has lectures of its own.
    void Un_Cours_Commun_Tient_Dans_Sa_Salle()
    {
        for (const int places : {4, 6}) {
            Scene s;
            s.Ecrire("INSERT INTO Classe (Nom, Categorie) VALUES ('C', 'GL'), ('M', 'MA')");
            for (const QString etudiant : {"A1", "A2", "B1", "B2", "C1", "C2", "M1"})
                s.contexte.base.Ecrire(
                    "INSERT INTO Etudiant (Nom, CIN_Passeport, Classe) VALUES (?, ?, ?)", {etudiant, etudiant, etudiant.left(1)});
            s.contexte.base.Ecrire("INSERT INTO Salle (Nom, Places) VALUES ('Amphi', ?), ('B12', 2)", {places});
            for (const char* categorie : {"GL", "MA"})
                Ajouter_Lignes(s.contexte.base, std::vector{LigneEtude{.Categorie = categorie, .Module = "Anglais", .Communs = true}});
            Affecteur affecteur(s.contexte, s.conflits, s.emploi.vue, s.emploi.grille, s.emploi.semaine);
            for (const char* classe : {"A", "B", "C", "M"})
                s.propositions.Generer(s.emploi, classe, {}, [&] { affecteur.Affecter_Salles(); });
            QCOMPARE(s.Stockees("Emplois WHERE Salle='Amphi'", "Classe, Seance"),
                places == 6 ? "A Lundi1, B Lundi1, C Lundi1" : "A Lundi1, B Lundi1");
            QCOMPARE(Compter(s.contexte.base, "Emplois"), 4);
        }
    }

    // One hall for two categories, and a lecture more than a day has hours: each is given once, unless all of them want the same day.
    // Long ones don't run into each other.
    void Un_Cours_Commun_Va_Ou_Un_Amphi_Est_Libre()
    {
        Scene s;
        s.Ecrire("INSERT INTO Classe (Nom, Categorie) VALUES ('M', 'MA'), ('N', 'MA')");
        s.Ecrire("UPDATE Classe SET Capacite=2");   // no student is recorded yet
        s.Ecrire("INSERT INTO Salle (Nom, Places) VALUES ('Amphi', 4), ('B12', 2), ('B13', 2)");
        for (const char* categorie : {"GL", "MA"})
            for (const char* matiere : {"Algèbre", "Analyse", "Droit"})
                Ajouter_Lignes(s.contexte.base, std::vector{LigneEtude{.Categorie = categorie, .Module = matiere, .Communs = true}});
        Affecteur affecteur(s.contexte, s.conflits, s.emploi.vue, s.emploi.grille, s.emploi.semaine);
        const auto generer = [&] {
            s.Ecrire("DELETE FROM Emplois");
            for (const char* classe : {"A", "B", "M", "N"})
                s.propositions.Generer(s.emploi, classe, {}, [&] { affecteur.Affecter_Salles(0, true); });
            return s.Stockees("Emplois WHERE Classe IN ('A', 'M')", "Classe, Seance, Salle");
        };
        QCOMPARE(generer(), "A Lundi1 Amphi, A Lundi2 Amphi, A Lundi3 Amphi, M Lundi4 Amphi, M Lundi5 Amphi, M Mardi1 Amphi");
        QCOMPARE(Compter(s.contexte.base, "Emplois WHERE Salle='Amphi'"), 12);
        s.Ecrire("UPDATE Pl_Etude SET PrefJ='Lundi'");
        QCOMPARE(generer(), "A Lundi1 Amphi, A Lundi2 Amphi, A Lundi3 Amphi, M Lundi2 B12, M Lundi4 Amphi, M Lundi5 Amphi");
        s.Ecrire("UPDATE Pl_Etude SET PrefJ='', Durée='180'");
        QCOMPARE(generer(), "A Lundi1 Amphi, A Lundi3 Amphi, A Lundi5 Amphi, M Mardi1 Amphi, M Mardi3 Amphi, M Mardi5 Amphi");

        // Classes have their own lessons elsewhere, though the hall is the first room of the alphabet, and the laboratory the next one.
        s.Ecrire("UPDATE Pl_Etude SET Durée='90'");
        Ajouter_Lignes(s.contexte.base,
            std::vector{LigneEtude{.Categorie = "GL", .Type = 2, .Module = "Anglais"},
                LigneEtude{.Categorie = "MA", .Type = 3, .Module = "Chimie", .Salle = "B12"}});
        QCOMPARE(generer(),
            "A Lundi1 Amphi, A Lundi2 Amphi, A Lundi3 Amphi, A Mardi1 B13, M Lundi1 B12, M Lundi4 Amphi, M Lundi5 Amphi, M Mardi1 Amphi");

        s.Ecrire("UPDATE Pl_Etude SET Salle='Amphi', Tranche=2 WHERE Catégorie='MA'");
        s.Ecrire("INSERT INTO Salle (Nom, Places) VALUES ('Agora', 300)");   // larger categories need it
        QCOMPARE(TablesSaisie(s.contexte.base).Amphis("GL", 1, 0), QStringList({"Amphi", "Agora"}));
        QCOMPARE(TablesSaisie(s.contexte.base).Amphis("GL", 2, 0), QStringList("Agora"));

        // Where the plan names each hall for some lecture, another one still takes a free one: it isn't given to each class apart.
        s.Ecrire("UPDATE Pl_Etude SET Salle='Amphi' WHERE Module='Algèbre'");
        s.Ecrire("UPDATE Pl_Etude SET Salle='Agora' WHERE Module='Droit'");
        QCOMPARE(generer(), "A Lundi1 Amphi, A Lundi2 Agora, A Lundi3 Agora, A Mardi1 B12");

        // Where no class tells its size, the smallest room is no hall for all of them.
        s.Ecrire("UPDATE Classe SET Capacite=0");
        s.Ecrire("UPDATE Pl_Etude SET Salle=''");
        QCOMPARE(generer(), "A Lundi1 Agora, A Lundi2 Agora, A Lundi3 Agora, A Mardi1 Agora");
    }

    // Three hours don't fit before the common session that the class has joined.
    void Une_Longue_Seance_Laisse_La_Place_Du_Cours_Commun()
    {
        Scene s;
        s.Prevoir({{.Module = "Analyse", .Communs = true}, {.Module = "TP", .Duree = "180"}});
        Seine cours = Seance_De("Analyse", "S1", "", "09:40");
        cours.Poser_Type(1);
        cours.Poser_Commune(true);
        ::Poser(s.contexte.base, "B", "Lundi2", cours);
        s.Montrer(Vue::Classe, "A");
        QCOMPARE(s.Proposees(), "Lundi2 Analyse, Lundi3 TP");
    }

    // The proposal has the same subject and no room yet: it is another session all the same.
    void Un_Cours_Commun_Occupe_Son_Enseignant()
    {
        for (const auto& [communs, matiere, salle] :
            {std::tuple{false, "Analyse", "S1"}, {true, "Analyse", "S1"}, {true, "Analyse", ""}, {true, "", ""}}) {   // a deleted subject
            Scene s;
            s.Prevoir({{.Type = 2, .Module = "Analyse", .Communs = communs, .Enseignants = {"X"}}});
            Seine cours = Seance_De(matiere, salle, "X", "08:00");
            cours.Poser_Type(1);
            cours.Poser_Commune(true);
            ::Poser(s.contexte.base, "B", "Lundi1", cours);
            s.Montrer(Vue::Classe, "A");
            QCOMPARE(s.Proposees(), "Lundi2 Analyse X");
        }
    }

    void Compte_La_Semaine_B_Sous_Son_Type()
    {
        Scene s;
        s.Prevoir({{.Type = 1, .Module = "Analyse", .TSemaine = false}, {.Type = 2, .Module = "Droit", .TSemaine = false}});
        Seine seine = Seance_De("10/20", {{"Analyse", "", ""}, {"Droit", "", ""}}, "08:00");
        seine.Poser_Type(1);
        seine.Poser_Type_B(2);
        Poser(s.contexte.base, "A", "Lundi1", seine);
        QCOMPARE(s.Montrer(Vue::Classe, "A").Texte_Compte(), "2/2");
        QCOMPARE(s.Proposees(), "");
    }

    void Choisit_Un_Enseignant_Libre_Et_Dispose()
    {
        Scene s;
        s.Prevoir({{.Module = "Analyse", .Salle = "S1", .Enseignants = {"Premier", "", "Second"}}});
        s.Poser("B", "Lundi1", {"Droit", "S2", "Premier"});
        s.Montrer(Vue::Classe, "A");
        QCOMPARE(s.Proposees(), "Lundi1 Analyse Second");

        s.conflits.RefEns = true;
        s.Marquer("Refus", "Second", 0b00001);
        s.Montrer(Vue::Classe, "A");
        QCOMPARE(s.Proposees(), "Lundi2 Analyse Premier");   // who tells no wishes takes what he doesn't refuse
        s.Marquer("Souhaits", "Premier", 0b00111);
        s.Marquer("Refus", "Premier", 0b00010);
        s.Poser("B", "Lundi3", {"Droit", "S1", "Autre"});
        s.Ecrire("INSERT INTO Propositions (Classe, Seance, Tranche, Enseignant1) VALUES ('B', 'Jeudi2', 1, 'Second')");
        s.Montrer(Vue::Classe, "A");
        QCOMPARE(s.Proposees(), "Jeudi2 Analyse Second");   // busy, refused, the room taken; a stored proposal is a wish
    }

    void Une_Ligne_Sans_Enseignant_Ne_Depend_D_Aucun_Souhait()
    {
        Scene s;
        s.conflits.RefEns = true;
        s.Prevoir({{.Module = "Analyse"}});
        s.Montrer(Vue::Classe, "A");
        QCOMPARE(s.Proposees(), "Lundi1 Analyse");
    }

    void Stocke_Les_Propositions_Avec_Ce_Qui_Est_Glisse()
    {
        Scene s;
        s.Prevoir({{.Module = "Analyse", .Enseignants = {"X"}}, {.Module = "Droit", .PrefJ = "Dimanche", .Enseignants = {"Y"}}});
        s.Poser("B", "Jeudi1", {"Droit", "", "Y"});
        s.Montrer(Vue::Classe, "A");
        QCOMPARE(s.Deposer(nullptr, "Jeudi1").suite, Depot::Conflit);
        QCOMPARE(s.Deposer(nullptr, "Jeudi2").suite, Depot::Placee);
        QVERIFY(s.edition.Changed());
        QCOMPARE(s.Deposer("Lundi1", "Mardi2").suite, Depot::Placee);
        QCOMPARE(s.Proposees(), "Mardi2 Analyse X");

        s.Poser("A", "Mardi2", {"Autre poste", "", ""});
        QVERIFY_THROWS_EXCEPTION(Erreur, s.edition.Valider());
        s.Ecrire("DELETE FROM Emplois WHERE Classe='A'");
        s.edition.Valider();
        QCOMPARE(s.Stockees(), "A Jeudi2 Droit Y, A Mardi2 Analyse X, B Jeudi1 Droit Y");
    }

    void Propose_A_L_Enseignant_Dans_Ses_Souhaits()
    {
        Scene s;
        s.conflits.RefEns = true;
        s.Prevoir({{.Module = "Analyse", .NombreSS = 2, .Duree = "180", .Salle = "S1"}});
        s.Affecter({Affectation{"X", "Analyse", {"A", "B"}}});
        s.Marquer("Souhaits", "X", 0b10101, 0b10101);
        s.Poser("C", "Lundi2", {"Droit", "S2", "X"});       // a session in Lundi1 would run into it
        s.Poser("C", "Lundi4", {"Droit", "S1", "Autre"});   // and one in Lundi3 would find its room taken
        for (const char* classe : {"A", "B"})               // shown joined, counted for both
            s.Poser(classe, "Jeudi1", {"Analyse", "S1", "X"});
        QCOMPARE(s.Montrer(Vue::Enseignant, "X").Texte_Compte(), "4/4");
        QCOMPARE(s.Proposees(), "Lundi5 Analyse A, Mardi1 Analyse B");

        QCOMPARE(s.Deposer("Mardi1", "Jeudi1").suite, Depot::Conflit);
        s.edition.Effacer({4, 1});
        QCOMPARE(s.Deposer("Lundi2", "Vendredi1").suite, Depot::Placee);
        s.edition.Valider();
        QCOMPARE(s.Stockees(),
            "A Jeudi1 Analyse X, A Lundi5 Analyse X, B Jeudi1 Analyse X, B Mardi1 Analyse X, C Lundi4 Droit Autre, C Vendredi1 Droit X");
    }

    void Propose_A_L_Enseignant_Qui_N_A_Que_Des_Refus()
    {
        Scene s;
        s.conflits.RefEns = true;
        s.Prevoir({{.Module = "Analyse"}});
        s.Affecter({Affectation{"X", "Analyse", {"A"}}});
        s.Marquer("Refus", "X", 0b00011);
        s.Montrer(Vue::Enseignant, "X");
        QCOMPARE(s.Proposees(), "Lundi3 Analyse A");
    }

    void Un_Depot_Chez_L_Enseignant_Ne_Prend_Personne_Deux_Fois()
    {
        Scene s;
        Seine duo = Seance_De("Analyse", "", "X", "08:00", 180);
        duo.Poser_Enseignant(0, 1, "Collègue");
        Poser(s.contexte.base, "A", "Lundi1", duo);
        s.Poser("B", "Mardi1", {"Droit", "", "Collègue"});
        s.Poser("B", "Jeudi2", {"Droit", "", "X"});
        s.Montrer(Vue::Enseignant, "X");
        QVERIFY(s.Deposer("Lundi1", "Mardi1").message.contains("Collègue"));
        QCOMPARE(s.Deposer("Lundi1", "Jeudi1").suite, Depot::Conflit);   // it would run into his next session
        QCOMPARE(s.Deposer("Lundi1", "Jeudi2").suite, Depot::Placee);    // which it may displace
    }

    void De_Deux_Lignes_Montrees_A_Part_La_Premiere_Se_Modifie()
    {
        Scene s;
        s.contexte.noms.Grouper = false;
        Poser(s.contexte.base, "A", "Lundi1", Seance_De("Analyse", "", "X", "08:00", 45));
        Poser(s.contexte.base, "B", "Lundi1", Seance_De("Droit", "", "X", "08:45", 45));
        s.Poser("C", "Mardi1", {"Gestion", "", "X"});
        s.Montrer(Vue::Enseignant, "X");
        QVERIFY(s.Deposer("Mardi1", "Lundi1").message.contains("B"));   // it would run into the second
        s.edition.Effacer({1, 6});
        QCOMPARE(s.Deposer("Lundi1", "Jeudi1").suite, Depot::Placee);
        s.edition.Valider();
        QCOMPARE(s.Stockees(), "A Jeudi1 Analyse X, B Lundi1 Droit X, C Mardi1 Gestion X");
    }

    void Limite_Les_Heures_D_Une_Matiere()
    {
        Semaine semaine;
        semaine.Nb_Seances.fill(3);
        semaine[{1, 3}].Matiere = "Analyse";
        semaine[{1, 3}].Duree = 240;
        QVERIFY(!Regles::Heures_Matiere_Journee(semaine, 1, "Analyse", 120) && Regles::Heures_Matiere_Journee(semaine, 1, "Analyse", 150));
        QVERIFY(!Regles::Matiere_Dans_Journee(semaine, 1, "Analyse"));   // the last row does not count
    }

    void Chaque_Enseignant_A_Ses_Propositions()
    {
        Scene s;
        s.emploi.vue.Chk_Dido = false;
        s.emploi.vue.Chk_Propos = true;
        s.Poser("C", "Lundi1", {"Droit", "", "Y"});
        const auto saisir = [&](const QString& enseignant, const QString& classe, const QString& matiere, int duree) {
            s.Montrer(Vue::Enseignant, enseignant);
            Cellule cellule = s["Lundi1"];
            cellule.seine = Seance_De(matiere, "", "", "08:00", duree);
            cellule.seine.Poser_Classe(classe);
            cellule.Matiere = matiere;
            s.edition.Saisir({1, 1}, cellule, {});
            s.edition.Valider();
        };
        const auto stockees = [&] { return s.Stockees("Propositions", "Classe, Matière, Enseignant1, Durée"); };
        saisir("X", "A", "Analyse", 90);
        saisir("Y", "A", "Droit", 60);
        QCOMPARE(stockees(), "A Analyse X 90, A Droit Y 60");
        saisir("Y", "B", "Gestion", 120);
        QCOMPARE(stockees(), "A Analyse X 90, B Gestion Y 60");

        s.Montrer(Vue::Enseignant, "Y");
        QVERIFY(s["Lundi1"].Reserve);
        s.Montrer(Vue::Enseignant, "X");
        QVERIFY(!s["Lundi1"].Reserve);
        saisir("X", "A", "", 90);
        QCOMPARE(stockees(), "B Gestion Y 60");
        QCOMPARE(s.Stockees(), "C Lundi1 Droit Y");

        QString refus;
        try {
            saisir("X", "", "Analyse", 90);
        } catch (const Erreur& erreur) {
            refus = erreur.Texte();
        }
        QCOMPARE(refus.section('\n', 0, 0), "Lundi, séance 1 : choisissez la classe.");
        QCOMPARE(stockees(), "B Gestion Y 60");
    }
};

ESSAI(TestPropositions)
#include "test_propositions.moc"
