#include "tests/Essai.h"
#include "tests/school/Poste.h"
#include "timetable/entry/OffreSaisie.h"

// The cell is the second one of Monday of class GL2, 09:45 to 11:15.
class TestOffreSaisie : public QObject
{
    Q_OBJECT

    std::unique_ptr<PosteSeul> poste;
    std::unique_ptr<OffreSaisie> offre;
    DemandeSaisie demande;

    Offre Chercher(int alternance = 0) { return offre->Chercher(demande, poste->semaine, alternance, false); }

private slots:
    void init()
    {
        poste = std::make_unique<PosteSeul>();
        offre = std::make_unique<OffreSaisie>(poste->contexte, poste->conflits);
        demande = {};
        demande.vue = {Vue::Classe, "GL2"};
        demande.position = Position{1, 2};
        poste->Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Département`, `Grade`, `Nature`, `Spécialité`) VALUES ('Zouari', 'INF', 'A', 'PERmanent', NULL), "
            "('Élloumi', 'INF', 'A', 'VACataire', NULL), ('Triki', 'MAT', 'A', 'PERmanent', 'Analyse'), ('D''Almeida', NULL, 'PES', 'PERmanent', NULL)");
        poste->Ecrire(
            "INSERT INTO `Salle` (`Nom`, `Places`, `Zone`, `Nature`) VALUES ('Amphi', 200, 1, '1'), ('Labo 1', 24, 2, '3'), ('Labo 2', 30, 2, '3')");
        poste->Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Département`, `Catégorie`, `Panier`) VALUES ('Analyse', 'MAT', 'GL', '1'), ('Droit', 'GES', 'GL', '2'), ('Droit', 'GES', 'RT', '2')");
        poste->Ecrire(
            "INSERT INTO `Classe` (`Nom`, `Categorie`, `Capacite`) VALUES ('GL2', 'GL', 30), ('GL3', 'GL', 25), ('RT2', 'RT', 20)");
    }

    void Tous_Ceux_Qui_Sont_Libres()
    {
        Seine alternee = Seance_De("Analyse", "Labo 1", "Triki", "09:00", 60);
        alternee.Set_Seine(Seine::Code, "10/20");
        alternee.Set_Seine(18, "Zouari");
        poste->Poser("GL3", "Lundi1", alternee);
        poste->Poser("RT2", "Lundi3", Seance_De("Analyse", "Labo 2", "D'Almeida", "11:15"));   // begins when the cell ends

        const Offre libres = Chercher();
        QCOMPARE(libres.enseignants, (QStringList{"D'Almeida", "Élloumi"}));
        QCOMPARE(libres.salles, (QStringList{"Amphi", "Labo 2"}));
        QCOMPARE(libres.matieres, (QStringList{"Analyse", "Droit"}));
        QCOMPARE(Chercher(1).enseignants, (QStringList{"D'Almeida", "Élloumi", "Zouari"}));
        QCOMPARE(Chercher(2).enseignants, (QStringList{"D'Almeida", "Élloumi", "Triki"}));

        poste->Poser("GL2", "Lundi2", Seance_De("Droit", "Amphi", "Élloumi", "09:45"));   // its people may take another of its parts
        QCOMPARE(Chercher().enseignants, libres.enseignants);
        QCOMPARE(Chercher().salles, libres.salles);

        demande.position.reset();   // the floating cell has no time yet
        QCOMPARE(Chercher().enseignants.size(), 4);
    }

    void Sans_Ceux_Qui_Refusent()
    {
        poste->Ecrire("INSERT INTO `Refus` (`Nom`, `Lundi`, `Tranche`) VALUES ('Zouari', 2, 1), ('Élloumi', 1, 1)");
        poste->Ecrire("INSERT INTO `Refus_Ped` (`Nom`, `Mardi`, `Lundi`) VALUES ('Analyse', 1023, 1023)");
        QCOMPARE(Chercher().enseignants, (QStringList{"D'Almeida", "Élloumi"}));
        poste->Ecrire("UPDATE `Enseignant` SET `Groupe_Ped`=2");   // Triki keeps Tuesday free
        QCOMPARE(Chercher().enseignants, (QStringList{"D'Almeida", "Élloumi", "Triki"}));
        poste->conflits.RefEns = false;
        QCOMPARE(Chercher().enseignants.size(), 4);
    }

    void Criteres_Et_Departement()
    {
        poste->Poser("GL3", "Lundi2", Seance_De("Analyse", "Labo 2", "Zouari", "09:45"));
        CriteresSaisie& choix = offre->choix;
        choix.Selection_Enseignant = choix.Selection_Salle = choix.Selection_Matiere = true;
        choix.Ens_Dep = "INF";
        choix.Salle_Cap = "25";
        choix.Mat_Cla = "RT";
        choix.Ecrire(poste->contexte.reglages);
        const Offre choisis = Chercher();
        QCOMPARE(choisis.enseignants, (QStringList{"Élloumi"}));
        QCOMPARE(choisis.salles, (QStringList{"Amphi"}));
        QCOMPARE(choisis.matieres, (QStringList{"Analyse", "Droit"}));   // the category of the shown class counts
        QCOMPARE(CriteresSaisie::Lire(poste->contexte.reglages).Salle_Cap, "25");

        poste->Ecrire("UPDATE `Matière` SET `Période`='1' WHERE `Nom`='Droit'");
        poste->Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Semestre`) VALUES (3, 'Suite', 1)");
        demande.vue.tranche = 3;
        choix.Mat_Per = "2";
        QCOMPARE(Chercher().matieres, QStringList{"Droit"});   // a part of semester 1 has its subjects
        poste->Ecrire("UPDATE `Matière` SET `Période`='3' WHERE `Nom`='Analyse'");
        QCOMPARE(Chercher().matieres, (QStringList{"Analyse", "Droit"}));   // … and its own
        demande.vue.tranche = 1;

        choix.Salle_Cap = "beaucoup";
        QCOMPARE(Chercher().salles, QStringList());

        demande.filtre.departement = "INF";   // everybody of the department who is free
        QCOMPARE(Chercher().enseignants, (QStringList{"Élloumi"}));
        demande.filtre.neutres = true;
        QCOMPARE(Chercher().enseignants, (QStringList{"D'Almeida", "Élloumi"}));
    }

    void Matieres_Du_Plan()
    {
        poste->Ecrire(
            "INSERT INTO `Pl_Etude` (`Tranche`, `Catégorie`, `Module`, `Enseignant`, `Enseignant2`) VALUES (0, 'GL', 'Droit', 'Zouari', 'Triki'), (2, 'GL', 'Chimie', '', ''), (1, 'RT', 'Optique', '', '')");
        poste->Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe2`) VALUES ('Élloumi', 'Droit')");
        poste->Ecrire("UPDATE `Enseignant` SET `Spécialité`='Droit' WHERE `Nom`='D''Almeida'");
        demande.vue.Chk_Dido = true;
        demande.Categorie_Courante = "GL";
        QCOMPARE(Chercher().matieres, QStringList{"Droit"});
        QCOMPARE(offre->Specialistes(demande, "Droit"), (QStringList{"Zouari", "Triki", "Élloumi", "D'Almeida"}));
    }

    void Salles_De_La_Semaine_Montree()
    {
        demande.vue.Mode_Rattrapage = true;
        poste->semaine.dates[0] = QDate(2026, 10, 5);
        for (size_t jour = 1; jour < 6; ++jour)
            poste->semaine.dates[jour] = poste->semaine.dates[0].addDays(int(jour));
        const Seine absente = Seance_De("Analyse", "Labo 1", "Triki", "09:45"),
                    rattrapage = Seance_De("Droit", "Labo 2", "Zouari", "09:45");
        poste->Poser("GL3", "Lundi2", absente);
        for (const auto& [table, seine] : {std::pair{"Abscence", absente}, {"Ratrap", rattrapage}})
            poste->contexte.base.Ecrire(ColonnesSeance::Insertion(table, {"DateX"}),
                ColonnesSeance::Valeurs(seine, "GL3", {1, 2}, 1) + QVariantList{poste->semaine.dates[0]});
        QCOMPARE(Chercher().salles, (QStringList{"Amphi", "Labo 1"}));
        QVERIFY(!Chercher().enseignants.contains("Zouari"));   // he makes up a session
        const auto prise_par = [&](const char* salle, const char* classe) {
            Vue vue = demande.vue;
            vue.nom = classe;
            const Verification verification = poste->conflits.Ouvrir(vue, poste->semaine);
            Cellule cellule = Cellule::Libre({585, 90});
            cellule.seine = Seance_De("Droit", salle, "", "09:45");
            return verification.Prise_Par(Semestre::Salle, salle, verification.Preparer_Saisie({1, 2}, cellule, cellule, {}));
        };
        QCOMPARE(prise_par("Labo 2", "GL2") + prise_par("Amphi", "GL2"), "GL3");
        QCOMPARE(prise_par("Labo 2", "GL3"), "");   // by the make-up session itself

        // The make-up session is shared by those who have it on that day, not by those who have the week's session.
        Saisie saisie = Saisie::Lire(rattrapage, {585, 90});
        saisie.classe = "GL2";
        const ClassesCommunes communes = offre->Chercher_Communes(demande, poste->semaine, saisie);
        QCOMPARE(communes.partagent, QStringList{"GL3"});
        QCOMPARE(communes.libres, (QStringList{"GL2", "RT2"}));

        // Of two groups, only the one whose teachers are all away leaves its room.
        Seine groupes = absente;
        groupes.Poser_Forme(CodeSemaine::Deux_Groupes);
        groupes.Poser_Bloc(0, {"Analyse", "Labo 1", {"Triki", "Mejri"}});
        groupes.Poser_Bloc(1, {"Droit", "Amphi", {"D'Almeida"}});
        poste->Poser("RT2", "Lundi2", groupes);
        for (const auto& [absent, libres] : {std::pair{"Triki", QStringList()}, {"Mejri", QStringList{"Labo 1"}}}) {
            Seine sienne = groupes;
            sienne.Poser_Bloc(0, {"Analyse", "Labo 1", {absent}});
            sienne.Poser_Bloc(1, {});
            poste->contexte.base.Ecrire(ColonnesSeance::Insertion("Abscence", {"DateX"}),
                ColonnesSeance::Valeurs(sienne, "RT2", {1, 2}, 1) + QVariantList{poste->semaine.dates[0]});
            QCOMPARE(Chercher().salles, libres);
        }

        // A class that has its own lesson again can come back, but is not ticked.
        poste->Poser("GL2", "Lundi2", Seance_De("Droit", "Labo 2", "Triki", "09:45"));
        demande.vue.nom = saisie.classe = "GL3";
        poste->semaine.lues[{Ecriture::Ratrap, "GL3", 1, {1, 2}, poste->semaine.dates[0]}] = rattrapage;
        const ClassesCommunes restantes = offre->Chercher_Communes(demande, poste->semaine, saisie);
        QCOMPARE(restantes.partagent, QStringList());
        QCOMPARE(restantes.libres, QStringList{"GL2"});
    }

    void Classes_Communes_Et_Effectifs()
    {
        const Seine anglais = Seance_De("Anglais", "Amphi", "Triki", "09:45");
        poste->Poser("GL2", "Lundi2", anglais);
        poste->Poser("RT2", "Lundi2", anglais);
        poste->Ecrire(
            "INSERT INTO `Etudiant` (`Nom`, `Classe`, `CIN_Passeport`) VALUES ('A', 'RT2', '1'), ('B', 'RT2', '2'), ('C', 'GL2', '3')");
        Saisie saisie = Saisie::Lire(anglais, {585, 90});
        saisie.classe = "GL2";
        const ClassesCommunes communes = offre->Chercher_Communes(demande, poste->semaine, saisie);
        QCOMPARE(communes.partagent, QStringList{"RT2"});
        QCOMPARE(communes.libres, QStringList{"GL3"});
        const Effectif effectif = offre->Tables().Compter({"GL2", "RT2"});
        QCOMPARE(effectif.etudiants, 3);
        QCOMPARE(effectif.capacite, 50);
        QVERIFY(effectif.Depasse(40) && !effectif.Depasse(50) && !effectif.Depasse(0));
    }
};

ESSAI(TestOffreSaisie)
#include "test_offre_saisie.moc"
