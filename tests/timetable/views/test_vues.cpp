#include "common/look/DispositionSeance.h"
#include "common/look/Palette.h"
#include "tests/Essai.h"
#include "tests/school/Ecole.h"
#include "tests/school/Poste.h"

namespace
{
struct Scene : PosteSeul
{
    Scene() { Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('MP1A', 'MP1'), ('MP1B', 'MP1'), ('GC2', 'GC2')"); }

    void Poser(const QString& classe, const QString& place, const QString& code, const QString& debut, int duree,
        const std::vector<QStringList>& parties)
    {
        Seine seine = Seance_De(code, parties, debut, duree);
        seine.Set_Seine(Seine::Type, "2");
        Poste::Poser(classe, place, seine);
    }

    const Cellule& Montrer(Vue::Genre genre, const QString& nom, const QString& place, const OptionsVue& options = {})
    {
        vues.Afficher_Emploi({genre, nom}, options, grille, semaine);
        return semaine[Position::De_Code(place)];
    }
};
}

class TestVues : public QObject
{
    Q_OBJECT

private slots:
    void Montre_Une_Classe()
    {
        Scene scene;
        scene.Poser("GC2", "Mardi2", "00", "09:30", 150, {{"Analyse", "S 1", "N'Diaye"}});
        const Cellule& cellule = scene.Montrer(Vue::Classe, "gc2", "Mardi2");
        QCOMPARE(cellule.Matiere, "Analyse");
        QCOMPARE(cellule.Enseignant, "N'Diaye");
        QCOMPARE(cellule.Horaire(), (Creneau{570, 150}));
        QCOMPARE(cellule.XType, 2);
        // The places that the long session runs over are hidden, the others stay.
        const auto visible = [&](const char* place) { return scene.semaine[Position::De_Code(place)].Visible; };
        QVERIFY(visible("Mardi1") && !visible("Mardi3") && visible("Mardi4") && visible("Lundi1"));
        QVERIFY(!visible("Samedi4"));
        QVERIFY(!scene.Montrer(Vue::Classe, "GC2", "Lundi1", {.Vide = false}).Visible);
    }

    void Une_Cellule_A_Le_Type_Et_La_Couleur_De_Ce_Qu_Elle_Montre()
    {
        Scene scene;
        scene.Ecrire("INSERT INTO `Matière` (`Nom`, `Ident`) VALUES ('Analyse', 1), ('Droit', 2)");
        scene.contexte.palette.Charger_Palette(Banc::Suite() + "Styles/Pastels.mpl");
        Seine seine = Seance_De("10/20", {{"Analyse", "S 1", "Haddad"}, {"Droit", "S 2", "Mrad"}}, "08:00");
        seine.Poser_Type(1);
        seine.Poser_Type_B(2);
        scene.Poste::Poser("GC2", "Lundi1", seine);
        for (const auto& [genre, nom, matiere, type] : {std::tuple{Vue::Classe, "GC2", "Analyse", 1}, {Vue::Enseignant, "Mrad", "Droit", 2},
                 {Vue::Salle, "S 2", "Droit", 2}, {Vue::Matiere, "Droit", "Droit", 2}}) {
            const Cellule& cellule = scene.Montrer(genre, nom, "Lundi1", {.Concordance_Couleurs = true});
            QCOMPARE(cellule.XType, type);
            QCOMPARE(cellule.Zcouleur, scene.vues.libelles.Couleur_Matiere(matiere));
        }
        scene.Poste::Poser(
            "GC2", "Mardi1", Seance_De("11/12/21/22", {{"Analyse", "", ""}, {"", "", ""}, {"", "", ""}, {"Droit", "", ""}}, "08:00"));
        QCOMPARE(scene.Montrer(Vue::Classe, "GC2", "Mardi1", {.Concordance_Couleurs = true}).ZZcouleur,
            scene.vues.libelles.Couleur_Matiere("Droit"));
        scene.semaine[Position::De_Code("Mardi1")].seine.Poser_Matiere(4, {});   // as an edit clears it
        scene.vues.Colorer_Matieres({Vue::Classe, "GC2"}, {.Concordance_Couleurs = true}, scene.grille, scene.semaine);
        QCOMPARE(scene.semaine[Position::De_Code("Mardi1")].ZZcouleur, QRgb(0));
    }

    void Supporte_Des_Valeurs_Etranges()
    {
        Scene scene;
        scene.Ecrire("INSERT INTO `Matière` (`Nom`, `Ident`) VALUES ('Analyse', -70)");
        scene.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('Droit'), ('Lettres')");
        for (const char* classe : {"Droit", "Lettres"})
            scene.Poser(classe, "Lundi1", "00", "08:00", 1000000, {{"Analyse", "S 1", "Ayari"}});
        QCOMPARE(scene.Montrer(Vue::Classe, "Droit", "Lundi1").Horaire().fin(), 24 * 60);
        QVERIFY(scene.vues.libelles.Ident_Matiere("Analyse") > 0);
        scene.contexte.noms.Grouper = true;   // these classes have no category
        const Cellule& commune = scene.Montrer(Vue::Enseignant, "Ayari", "Lundi1");
        QCOMPARE(commune.Enseignant, "Droit/ Lettres");
        QCOMPARE(commune.Horaire().fin(), 24 * 60);

        scene.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `NewNature`, `MatièreB`, `Enseignant1B`) "
                     "VALUES ('GC2', 'Mardi1', 1, '10/20', 'Chimie', 'Mrad')");
        QVERIFY(scene.Montrer(Vue::Enseignant, "Mrad", "Mardi1", {.Vide = false}).Visible);
    }

    void Montre_Ou_Une_Matiere_S_Enseigne()
    {
        Scene scene;
        scene.Poser("GC2", "Lundi1", "01/02", "08:00", 90, {{"Chimie", "L 1", "Zouari"}, {"Analyse", "S 1", "Haddad"}});
        scene.Poser("MP1A", "Lundi1", "00", "08:00", 90, {{"Analyse", "S 2", "Keller"}});
        scene.contexte.base.Ecrire("INSERT INTO `Refus_Ped` (`Nom`, `Tranche`, `Mardi`) VALUES ('Analyse', 1, 5)");
        const Cellule& cellule = scene.Montrer(Vue::Matiere, "analyse", "Lundi1");
        QCOMPARE(cellule.seine.Matiere(), "GC2/ MP1A");
        QCOMPARE(cellule.seine.Enseignant() + ' ' + cellule.seine.Salle(), "Haddad/ Keller S 1/ S 2");
        QCOMPARE(cellule.seine[Seine::Code], "00");
        QCOMPARE(scene.semaine.Marque({2, 3}), Icone::Journee_Ped);
        QCOMPARE(scene.semaine.Marque({2, 2}), Icone::Aucune);

        // What comes every other week says so; a subject that the groups have in turn comes every week.
        const QStringList sienne{"Analyse", "S 1", "Haddad"}, autre{"Chimie", "L 1", "Zouari"};
        scene.Poser("GC2", "Mercredi1", "10/20", "09:00", 90, {autre, {"Analyse", "S 2", "Keller"}});
        scene.Poser("MP1A", "Mercredi1", "10/20", "08:00", 60, {sienne, autre});
        scene.Poser("MP1B", "Mercredi2", "11/12/21/22", "09:45", 90, {sienne, autre, autre, sienne});
        scene.Poser("GC1", "Mercredi1", "10/20", "08:00", 60, {sienne, autre});
        const Cellule& alternee = scene.Montrer(Vue::Matiere, "Analyse", "Mercredi1");
        QCOMPARE(alternee.Matiere, "MP1A (A)/ GC1 (A)/ GC2 (B)");
        QCOMPARE(alternee.Enseignant + ' ' + alternee.Salle, "Haddad/ Keller S 1/ S 2");
        QCOMPARE(alternee.Horaire(), (Creneau{480, 150}));
        const Cellule& en_alternance = scene.semaine[Position::De_Code("Mercredi2")];
        QCOMPARE(en_alternance.Matiere, "MP1B");
        QVERIFY(alternee.Alternee && !en_alternance.Alternee);
    }

    void Joint_Les_Classes_D_Un_Enseignant()
    {
        Scene scene;
        scene.Poser("MP1B", "Lundi1", "00", "08:00", 90, {{"Analyse", "Amphi", "Haddad"}});
        scene.Poser("MP1A", "Lundi1", "00", "08:00", 120, {{"Analyse", "Amphi", "Haddad"}});
        const Cellule& cellule = scene.Montrer(Vue::Enseignant, "Haddad", "Lundi1");
        QCOMPARE(cellule.Enseignant, "MP1A/ B");
        QCOMPARE(cellule.Matiere, "Analyse");
        QCOMPARE(cellule.Duree, 120);
        QVERIFY(cellule.Groupe);
        scene.contexte.base.Ecrire("UPDATE `Classe` SET `Nom_Ar`='قسم ' || `Nom`");
        scene.contexte.textes.langue = Langue::Arabe;
        QCOMPARE(scene.Montrer(Vue::Enseignant, "Haddad", "Lundi1").Enseignant, "قسم MP1A/ قسم MP1B");
        scene.contexte.textes.langue = Langue::Francais;
        for (const char* classe : {"GL1", "GL12"}) {   // no short form may be another class
            scene.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES (?, 'GL1')", {classe});
            scene.Poser(classe, "Mardi1", "00", "08:00", 90, {{"Analyse", "Amphi", "Haddad"}});
        }
        QCOMPARE(scene.Montrer(Vue::Enseignant, "Haddad", "Mardi1").Enseignant, "GL1/ GL12");
        scene.contexte.noms.Grouper = true;
        QCOMPARE(scene.Montrer(Vue::Enseignant, "Haddad", "Lundi1").Enseignant, "MP1");
        scene.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('MP1C', 'MP1'), ('MP2A', 'MP2')");   // MP1C has another lesson
        scene.Poser("MP2A", "Lundi1", "00", "08:00", 90, {{"Analyse", "Amphi", "Haddad"}});
        AffichageSeance affichage;
        affichage.vue = {Vue::Enseignant, "Haddad"};
        affichage.noms = &scene.contexte.noms;
        QCOMPARE(Lire_Partie(scene.Montrer(Vue::Enseignant, "Haddad", "Lundi1"), affichage, 0).enseignant, "MP1A/ B/ MP2");
    }

    void Nomme_Chaque_Categorie_Une_Fois()
    {
        Scene scene;
        for (const char* categorie : {"GL10", "GL12", "GL1", "GL2", "GL3"}) {
            for (const char* classe : {"A", "B"}) {
                const QString nom = QString(categorie) + classe;
                scene.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES (?, ?)", {nom, categorie});
                scene.Poser(nom, "Lundi1", "00", "08:00", 90, {{"Analyse", "Amphi", "Haddad"}});
            }
        }
        scene.contexte.noms.Grouper = true;
        QCOMPARE(scene.Montrer(Vue::Salle, "Amphi", "Lundi1").Salle, "GL10/ 12/ 1/ 2/ 3");
        // No word is cut, and no end stands alone that would be another category's.
        for (const QStringList& categories :
            {QStringList{"Info", "Informatique"}, {"L1 Info", "L1 Info Gestion"}, {"الأولى علوم", "الثانية علوم"}}) {
            scene.Ecrire("DELETE FROM `Classe`");
            scene.Ecrire("DELETE FROM `Emplois`");
            for (const QString& categorie : categories) {
                const QString nom = QString::number(categories.indexOf(categorie));
                scene.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES (?, ?)", {nom, categorie});
                scene.Poser(nom, "Lundi1", "00", "08:00", 90, {{"Analyse", "Amphi", "Haddad"}});
            }
            QCOMPARE(scene.Montrer(Vue::Salle, "Amphi", "Lundi1").Salle, categories.join("/ "));
        }
    }

    // The second of two sessions that start apart stands in the spare cell of its day, and nothing takes it away.
    void Separe_Ce_Qui_Commence_Autrement()
    {
        Scene scene;
        scene.Poser("MP1A", "Samedi1", "00", "08:00", 60, {{"Analyse", "S 1", "Haddad"}});
        scene.Poser("GC2", "Samedi1", "00", "09:00", 60, {{"Algèbre", "S 1", "Haddad"}});
        for (const auto genre : {Vue::Enseignant, Vue::Salle}) {
            const QString nom = genre == Vue::Salle ? "S 1" : "Haddad";
            const QStringList matieres{scene.Montrer(genre, nom, "Samedi1").Matiere, scene.Montrer(genre, nom, "Samedi4").Matiere};
            QCOMPARE(QSet(matieres.begin(), matieres.end()), (QSet<QString>{"Analyse", "Algèbre"}));
            QVERIFY(scene.semaine[Position::De_Code("Samedi4")].Visible);
        }
        scene.Poser("MP1A", "Samedi4", "00", "13:30", 60, {{"Chimie", "S 1", "Haddad"}});   // Saturday was longer once
        for (const auto& [genre, nom] : {std::pair(Vue::Enseignant, "Haddad"), {Vue::Salle, "S 1"}}) {
            QCOMPARE(scene.Montrer(genre, nom, "Samedi4").Matiere, "Chimie");
            QCOMPARE(scene.Montrer(genre, nom, "Samedi1").Duree, 120);   // both of them
        }
    }

    // Of four parts the teacher has one: the cell names him there and nowhere else.
    void Garde_La_Part_De_L_Enseignant()
    {
        Scene scene;
        const std::vector<QStringList> parties{
            {"Physique", "L 1", "Baccar"}, {"Chimie", "L 2", "Zouari"}, {"Chimie", "L 2", "Haddad"}, {"Physique", "L 1", "Baccar"}};
        scene.Poser("MP1A", "Lundi1", "11/12/21/22", "08:00", 90, parties);
        scene.Poser("MP1B", "Lundi1", "11/12/21/22", "08:00", 90, parties);
        const Cellule& cellule = scene.Montrer(Vue::Enseignant, "Haddad", "Lundi1");
        QCOMPARE(cellule.seine.Enseignant(3), "Haddad");
        QCOMPARE(cellule.seine.Enseignant(0) + cellule.seine.Enseignant(1) + cellule.seine.Enseignant(4), "");
        QCOMPARE(cellule.seine.Nom_Classe(), "MP1A/ B");
        QVERIFY(!cellule.Vide());
    }

    void Reunit_Les_Occupants_D_Une_Salle()
    {
        Scene scene;
        scene.Poser("MP1A", "Lundi1", "01/02", "08:00", 90, {{"Anglais", "L 1", "Haddad"}, {"Français", "L 2", "Ayari"}});
        scene.Poser("GC2", "Lundi1", "00", "08:00", 90, {{"Anglais", "L 1", "Keller"}});
        const Cellule& cellule = scene.Montrer(Vue::Salle, "L 1", "Lundi1");
        QCOMPARE(cellule.Matiere, "Anglais");
        QCOMPARE(cellule.Enseignant, "Haddad/ Keller");
        QCOMPARE(cellule.Salle, "MP1A/ GC2");
        scene.Poser("MP1B", "Lundi1", "00", "08:00", 90, {{"Anglais", "L 1", "Keller"}});
        QCOMPARE(scene.Montrer(Vue::Salle, "L 1", "Lundi1").Salle, "MP1A/ GC2/ MP1B");   // "B" would be one of GC2's
    }

    // Haddad teaches in L 1; the other parts are somebody else's, somewhere else.
    void Ne_Perd_Aucune_Partie_Jointe_data()
    {
        QTest::addColumn<QStringList>("seances");   // class, code, the part that is his, start
        QTest::addColumn<QString>("parties");       // the classes that each part of the cell names
        const auto cas
            = [](const char* nom, const QStringList& seances, const QString& parties) { QTest::newRow(nom) << seances << parties; };
        cas("third group", {"MP1A 01/02/03 2 08:00", "MP1B 01/02/03 2 08:00"}, "||MP1A/ B");
        cas("third groups of two weeks", {"GC2 11/12/13/21/22/23 2 08:00", "MP1A 11/12/13/21/22/23 5 08:00"}, "||GC2|||MP1A");
        cas("merged", {"GC2 11/12/21/22Z 0 08:00", "MP1A 11/12/21/22Z 3 08:00"}, "GC2|||MP1A");
        cas("a class each week", {"GC2 10/20 1 08:00", "MP1A 10/20 0 08:00"}, "MP1A|GC2");
        cas("a group, then a class", {"GC2 11/12/21/22 1 08:00", "MP1A 10/20 1 08:00"}, "|GC2|MP1A|");
        cas("a class and a group", {"GC2 00 0 08:00", "MP1A 01/02 1 08:00"}, "GC2|MP1A");
        cas("every week and week B", {"GC2 00 0 08:00", "MP1A 10/20 1 08:00"}, "GC2|GC2/ MP1A");
        cas("apart", {"GC2 10/20 0 08:00", "MP1A 00 0 09:00"}, "GC2|");
        cas("three, at two times", {"GC2 00 0 08:00", "MP1A 00 0 08:00", "MP1B 00 0 09:00"}, "GC2/ MP1A/ MP1B");
        cas("a name within another", {"11A 00 0 08:00", "1A 00 0 08:00"}, "11A/ 1A");
        cas("names unlike their category", {"L1A 00 0 08:00", "L1B 00 0 08:00"}, "L1A/ L1B");
    }
    void Ne_Perd_Aucune_Partie_Jointe()
    {
        QFETCH(QStringList, seances);
        Scene scene;
        scene.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('11A', '11'), ('1A', '1'), ('L1A', 'Licence'), ('L1B', 'Licence')");
        for (const QString& seance : seances) {
            const QStringList mots = seance.split(' ');
            std::vector<QStringList> parties(size_t(Forme(mots[1]).nombre), QStringList{"Droit", "S 9", "Zouari"});
            parties[mots[2].toUInt()] = QStringList{"Chimie", "L 1", "Haddad"};
            scene.Poser(mots[0], "Lundi1", mots[1], mots[3], 60, parties);
        }
        for (const Vue& vue : {Vue{Vue::Enseignant, "Haddad"}, Vue{Vue::Salle, "L 1"}}) {
            AffichageSeance affichage;
            affichage.vue = vue;
            const Cellule& cellule = scene.Montrer(vue.genre, vue.nom, "Lundi1");
            const bool salle = vue.genre == Vue::Salle;
            QStringList classes;
            for (int rang = 0; rang < cellule.seine.Forme().nombre; ++rang) {
                const LignesPartie lignes = Lire_Partie(cellule, affichage, cellule.seine.Forme().parties[size_t(rang)].bloc);
                classes << (salle ? lignes.salle : lignes.enseignant);
                if (!lignes.Vide())
                    QCOMPARE(lignes.matiere + ' ' + (salle ? lignes.enseignant : lignes.salle), salle ? "Chimie Haddad" : "Chimie L 1");
            }
            QTEST(classes.join('|'), "parties");
        }
    }

    void Une_Absence_Est_Celle_D_Un_Groupe()
    {
        Scene scene;
        const QStringList presente{"Analyse", "S 1", "Haddad"}, absente{"Chimie", "L 1", "Zouari"};
        scene.Poser("GC2", "Lundi1", "01/02", "08:00", 90, {presente, absente});
        for (int jour = 0; jour < 6; ++jour)
            scene.semaine.dates[size_t(jour)] = Debut_Semaine(QDate::currentDate(), 0).addDays(jour);
        scene.contexte.base.Ecrire(ColonnesSeance::Insertion("Abscence", {"DateX"}),
            ColonnesSeance::Valeurs(Seance_De("01/02", {{"", "", ""}, absente}, "08:00"), "GC2", {1, 1}, 1) << scene.semaine.dates[0]);
        for (const auto& [genre, nom, blocs] : {std::tuple(Vue::Classe, "GC2", 2), {Vue::Enseignant, "Zouari", 2}, {Vue::Salle, "L 1", 2},
                 {Vue::Enseignant, "Haddad", 0}, {Vue::Salle, "S 1", 0}}) {
            scene.vues.Afficher_Emploi({genre, nom, 1, true}, {}, scene.grille, scene.semaine);
            QCOMPARE((scene.semaine[{1, 1}].Blocs_Absents), blocs);
            QCOMPARE(scene.semaine.Marque({1, 1}), blocs ? Icone::Absence : Icone::Aucune);
        }
    }

    // Every session of a school stands in the week of its class, its teachers and its rooms.
    void Ne_Perd_Aucune_Seance()
    {
        Scene scene;
        Ecole().Remplir(scene.contexte.base);
        const auto semestre = scene.contexte.semestres.Lire(scene.contexte.base, 1);
        for (int rang = 0; rang < int(semestre->Seances().size()); ++rang) {
            const Seine seine = semestre->Lire(rang);
            const QString place = (*semestre)[rang].position.Code();
            QCOMPARE(scene.Montrer(Vue::Classe, seine.Nom_Classe(), place).seine, seine);
            QVERIFY(!scene.Montrer(Vue::Enseignant, seine.Enseignant(), place).Vide());
            QVERIFY(!scene.Montrer(Vue::Salle, seine.Salle(), place).Vide());
        }
    }

    void Montre_Ce_Qui_S_Est_Passe()
    {
        Scene scene;
        Ecole().Remplir(scene.contexte.base);
        const Ligne rattrapage = scene.contexte.base.Lire("SELECT * FROM `Ratrap` WHERE `Tranche`=1 LIMIT 1")[0];
        const QDate lundi = Debut_Semaine(rattrapage.Date("DateX"), 0);
        for (int jour = 0; jour < 6; ++jour)
            scene.semaine.dates[size_t(jour)] = lundi.addDays(jour);
        const Vue vue{Vue::Classe, rattrapage.Texte("Classe"), 1, true};
        scene.contexte.base.Ecrire("UPDATE `Ratrap` SET `Enseignant1B`='Second'");
        scene.contexte.base.Ecrire("INSERT INTO `Présence` (`Nom`, `Tranche`, `Seance`, `Jour`) VALUES ('Second', 1, ?, ?)",
            {rattrapage.Texte("Seance"), rattrapage.Date("DateX")});
        scene.vues.Afficher_Emploi(vue, {}, scene.grille, scene.semaine);
        QVERIFY(scene.semaine[Position::De_Code(rattrapage.Texte("Seance"))].RattrapageL);
        QVERIFY(scene.semaine[Position::De_Code(rattrapage.Texte("Seance"))].Presence);

        const Ligne absence = scene.contexte.base.Lire("SELECT * FROM `Abscence` WHERE `Tranche`=1 LIMIT 1")[0];
        const Position place = Position::De_Code(absence.Texte("Seance"));
        scene.contexte.base.Ecrire("INSERT INTO `Présence` (`Nom`, `Tranche`, `Seance`, `Jour`) VALUES (?, 1, ?, ?)",
            {absence.Texte("Enseignant1"), place.Code(), absence.Date("DateX")});
        scene.vues.Afficher_Emploi({Vue::Enseignant, absence.Texte("Enseignant1"), 1, true}, {}, scene.grille, scene.semaine);
        QCOMPARE(scene.semaine.Marque(place), Icone::Absence);
        QVERIFY(scene.semaine[place].Presence);
    }

    // Another teacher has one of its two classes on that date.
    void Une_Lecon_Remplacee_N_A_Pas_Lieu()
    {
        Scene scene;
        for (const char* classe : {"MP1A", "MP1B"})
            scene.Poser(classe, "Lundi1", "00", "08:00", 90, {{"Droit", "S1", "Amri"}});
        const QDate lundi(2026, 11, 2);
        for (int jour = 0; jour < 6; ++jour)
            scene.semaine.dates[size_t(jour)] = lundi.addDays(jour);
        const auto remplacer = [&](const char* classe) {
            scene.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                ColonnesSeance::Valeurs(Seance_De("Chimie", "S2", "Baya", "08:00"), classe, {1, 1}, 1) << lundi);
        };
        const auto classes = [&](Vue::Genre genre, const QString& nom) {
            scene.vues.Afficher_Emploi({genre, nom, 1, true}, {}, scene.grille, scene.semaine);
            return scene.semaine[{1, 1}].seine.Vide() ? QString() : scene.semaine[{1, 1}].seine.Nom_Classe();
        };
        for (const char* attendue : {"MP1B", ""}) {
            remplacer(*attendue ? "MP1A" : "MP1B");
            QCOMPARE(classes(Vue::Enseignant, "Amri"), attendue);
            QCOMPARE(classes(Vue::Salle, "S1"), attendue);
            QCOMPARE(classes(Vue::Matiere, "Droit"), attendue);
        }
        scene.contexte.base.Ecrire(
            "INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`, `Classe`) VALUES ('Amri', 'Lundi1', ?, 'MP1B')", {lundi});
        QCOMPARE(classes(Vue::Enseignant, "Amri"), "MP1B");   // noted before: it can be taken back
    }
};

ESSAI(TestVues)
#include "test_vues.moc"
