#include "tests/Essai.h"
#include "tests/school/Ecole.h"
#include "tests/school/Poste.h"
#include "timetable/editing/CopieEmploi.h"
#include "timetable/editing/Edition.h"
#include "timetable/editing/Fusion.h"

namespace
{
// A workstation that edits the timetable of a class.
struct PosteEdition : Poste
{
    using Poste::Poste;

    void Montrer(const QString& classe)
    {
        vue.nom = classe;
        vues.Afficher_Emploi(vue, {}, grille, semaine);
    }

    void Poser(const QString& classe, const char* place, const QStringList& partie, bool commune = false)
    {
        Seine seine = Seance_De("00", {partie}, Texte_Minutes(grille.Rangee(Position::De_Code(place).rangee).debut));
        seine.Set_Seine(Seine::Type, "1");
        seine.Set_Seine(Seine::Commune, commune ? "True" : "False");
        Poste::Poser(classe, place, seine);
    }

    Depot Deposer(const char* source, const char* cible, bool fusionner = false)
    {
        return edition.Deposer_Seance(Position::De_Code(source), Position::De_Code(cible), fusionner);
    }

    // "GL2 Lundi1 Analyse", in order.
    QStringList Stockees() const
    {
        QStringList lignes;
        for (const Ligne& l : contexte.base.Lire("SELECT `Classe`, `Seance`, `Matière` FROM `Emplois` ORDER BY `Classe`, `Seance`"))
            lignes << l.Texte(0) + ' ' + l.Texte(1) + ' ' + l.Texte(2);
        return lignes;
    }

    Vue vue{Vue::Classe, "GL2"};
    Edition edition{contexte, conflits, vue, grille, semaine};
};
}

class TestEdition : public QObject
{
    Q_OBJECT

private slots:
    void Deplace_Et_Echange()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Poser("GL2", "Lundi2", {"Algèbre", "S 1", "Haddad"});
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Lundi1").suite, Depot::Ramassee);
        QVERIFY(!poste.edition.Changed());

        QCOMPARE(poste.Deposer("Lundi1", "Lundi2").suite, Depot::Placee);
        QCOMPARE(poste.semaine.SeanceTmp.Matiere, "Algèbre");
        QCOMPARE(poste.edition.Deposer_Seance({}, Position::De_Code("Mardi4"), false).suite, Depot::Placee);
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Lundi1 Analyse", "GL2 Lundi2 Algèbre"}));

        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Lundi2 Analyse", "GL2 Mardi4 Algèbre"}));
        poste.Montrer("GL2");
        QCOMPARE(poste.semaine[Position::De_Code("Mardi4")].Horaire(), (Creneau{810, 90}));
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
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Mardi2 Analyse", "GL3 Mardi1 Chimie", "GL3 Mardi2 Analyse"}));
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

    // A common session is moved, then given up for the shown class alone: the other one keeps it where it was.
    void Une_Classe_Seule_Quitte_Une_Seance_Deplacee()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL3", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::Placee);
        poste.edition.Garder_Communes({2, 2}, {});
        poste.edition.Effacer({2, 2});
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), QStringList{"GL3 Lundi1 Analyse"});
    }

    // The shown class joins a common session to one of its own; the others attend the common one only.
    void Une_Fusion_Reste_Dans_Sa_Classe()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL3", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL2", "Lundi2", {"Chimie", "L 2", "Zouari"});
        poste.contexte.base.Ecrire("UPDATE `Emplois` SET `NewNature`='10/20'");
        poste.Montrer("GL2");
        QCOMPARE(poste.Deposer("Lundi1", "Lundi2", true).suite, Depot::Placee);
        poste.edition.Valider();
        QCOMPARE(poste.Stockees(), (QStringList{"GL2 Lundi2 Chimie", "GL3 Lundi2 Analyse"}));
        QCOMPARE(poste.contexte.base.Lire("SELECT `MatièreB` FROM `Emplois` ORDER BY `Classe`")[0].Texte(0), "Analyse");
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
        QVERIFY_EXCEPTION_THROWN(poste.edition.Valider(), Erreur);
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
        poste.vue.Mode_Rattrapage = true;
        for (int jour = 0; jour < 6; ++jour)
            poste.semaine.dates[size_t(jour)] = QDate(2026, 9, 21).addDays(jour);
        poste.Montrer("GL2");
        poste.contexte.Locale = false;   // on a network, for privileged users only
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::Rien);
        poste.contexte.utilisateur.domaine = Utilisateur::Etendu;
        QCOMPARE(poste.Deposer("Lundi1", "Mardi2").suite, Depot::A_Saisir);
        poste.edition.Valider();
        const Lignes rattrapages = poste.contexte.base.Lire("SELECT * FROM `Ratrap`");
        QCOMPARE(rattrapages.Nombre(), 1);
        QCOMPARE(rattrapages[0].Date("DateX"), QDate(2026, 9, 22));
        QCOMPARE(poste.Stockees(), QStringList{"GL2 Lundi1 Analyse"});

        poste.Montrer("GL2");
        poste.edition.Effacer(Position::De_Code("Mardi2"));
        poste.edition.Valider();
        QVERIFY(poste.contexte.base.Lire("SELECT * FROM `Ratrap`").Vide());
        QCOMPARE(poste.Stockees(), QStringList{"GL2 Lundi1 Analyse"});
    }

    // A make-up session is made up, kept free and erased for all classes of a common session.
    void Rattrape_Une_Seance_Commune()
    {
        Banc banc;
        PosteEdition poste(banc), autre(banc);
        for (PosteEdition* p : {&poste, &autre}) {
            p->vue.Mode_Rattrapage = true;
            for (int jour = 0; jour < 6; ++jour)
                p->semaine.dates[size_t(jour)] = QDate(2026, 9, 21).addDays(jour);
        }
        poste.Poser("GL2", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
        poste.Poser("GL3", "Lundi1", {"Analyse", "Amphi", "Haddad"}, true);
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

        poste.Montrer("GL2");
        poste.edition.Effacer(Position::De_Code("Mardi2"), true);
        poste.edition.Valider();
        QCOMPARE(rattrapages(), QStringList{"GL3 Mardi4 Chimie"});
        QCOMPARE(poste.Stockees().size(), 3);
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
            const auto fusion = Fusionner(cellule(c.cible, 90, {"Analyse", "S 1", "Haddad", "Mrad"}),
                cellule(c.deplacee, c.duree, {"Chimie", "L 2", "Zouari", "Sassi"}), Vue::Classe);
            QCOMPARE(bool(fusion), bool(c.apres));
            if (!fusion)
                continue;
            QCOMPARE(fusion->seine[Seine::Code], c.apres);
            QCOMPARE(fusion->seine[c.case_], "Chimie");
            QCOMPARE(fusion->seine[c.case_ + 2], "Zouari");   // a name, never several joined for display
        }
    }

    // Entered for three classes, then for one of the others only, before anything was stored.
    void Une_Classe_Retiree_D_Une_Seance_Commune()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("RT2", "Lundi2", {"Chimie", "S 3", "Khelifi"});
        poste.Montrer("GL2");
        const Position place{1, 2};
        const auto cle = [&](const char* classe) { return Ecriture::Cle{Ecriture::Emplois, classe, 1, place, {}}; };
        poste.semaine.a_ecrire[cle("RT2")].avant = Seine();   // its own session was moved away
        Cellule anglais = poste.semaine[place];
        anglais.Matiere = "Anglais";
        anglais.seine.Set_Seine(1, "Anglais");
        anglais.seine.Set_Seine(Seine::Commune, "True");
        poste.edition.Modifier(place, anglais, {"GL3", "RT2", "MP1"});
        QVERIFY(poste.semaine.a_ecrire.contains(cle("GL3")));

        poste.edition.Garder_Communes(place, {"MP1"});
        QVERIFY(!poste.semaine.a_ecrire.contains(cle("GL3")));
        QVERIFY(!poste.semaine.a_ecrire.at(cle("RT2")).seine);
        QCOMPARE(poste.semaine.a_ecrire.at(cle("MP1")).seine->Matiere(), "Anglais");
    }

    // A class's timetable goes to another class without its rooms and teachers, but for common sessions.
    void Copie_Une_Classe()
    {
        Banc banc;
        PosteEdition poste(banc);
        poste.Poser("GL2", "Lundi1", {"Analyse", "S 1", "Haddad"});
        poste.Poser("GL2", "Samedi3", {"Anglais", "Amphi", "Mrad"}, true);
        poste.Montrer("GL2");
        const QString copie = CopieEmploi::Ecrire(poste.semaine, 40);
        QCOMPARE(copie.count("\r\n"), 28 * 41);
        const auto seances = CopieEmploi::Lire(copie + "\r\n", poste.semaine, 40);
        QVERIFY(seances);
        QCOMPARE(seances->front().second.Matiere(), "Analyse");
        QCOMPARE(seances->front().second.Enseignant() + seances->front().second.Salle(), "");
        QCOMPARE(seances->front().second[Seine::Debut], "08:00");
        QCOMPARE(seances->back().first, (Position{6, 3}));
        QCOMPARE(seances->back().second.Enseignant(), "Mrad");

        QVERIFY(!CopieEmploi::Lire(copie + "\r\n", poste.semaine, 37));
        poste.semaine.Nb_Seances[0] = 4;
        QVERIFY(!CopieEmploi::Lire(copie + "\r\n", poste.semaine, 40));
        QVERIFY(!CopieEmploi::Lire({}, poste.semaine, 40));
    }
};

ESSAI(TestEdition)
#include "test_edition.moc"
