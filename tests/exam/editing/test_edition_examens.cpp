#include "exam/editing/Occupation.h"
#include "tests/Essai.h"
#include "tests/exam/editing/PosteExamens.h"

using namespace Vodura;

namespace
{
const QString gens = "Classe, Seance, `Matière`, Salle, Salle2, Enseignant1, Enseignant2";

// Classes A and B sit "Droit" together on Monday; each has another exam of its own.
struct Bureau : Banc, PosteExamens
{
    Bureau() : PosteExamens(static_cast<const Banc&>(*this))
    {
        for (const char* classe : {"B", "A"})
            Poser_Examen(base, {classe, "Lundi1", "Droit", {"R1", "R2"}, {"Ali", "N'Dour"}, {"Zoé"}, {}, 120, true});
        Poser_Examen(base, {"A", "Mardi2", "Chimie", {"R3"}, {"Sami"}, {}, "10:00"});
        Poser_Examen(base, {"B", "Jeudi1", "Anglais", {"R3", "R4"}, {"Sami", "Rym"}});
        Montrer(Vue::Classe, "A");
    }
    const Banc& banc = *this;
    Base& base = contexte.base;
    const QStringList depart{"A Lundi1 Droit", "A Mardi2 Chimie", "B Lundi1 Droit", "B Jeudi1 Anglais"};
};

auto Matiere(const QString& nom, const QString& classe = {})
{
    return [=](Saisie& saisie) {
        saisie.matiere = nom;
        saisie.classe = classe;
    };
}
}

class TestEditionExamens : public QObject
{
    Q_OBJECT

private slots:
    void Un_Examen_Saisi_Fait_Une_Ligne_Entiere()
    {
        Bureau b;
        b.Saisir("Vendredi4", [](Saisie& s) {
            s.matiere = "Syst. d'exploit.";
            s.salles = {"L'Amphi numéro 12", "R2", "", "R4"};
            s.surveillants = {"", "Rym", "Ali"};
            s.responsables = "A \\ B\\C \\ D";
            s.debut = "";
            s.commune = true;
        });
        QCOMPARE(Stockes(b.base), b.depart);
        QCOMPARE(b.Enregistrer(), "");
        QStringList ligne;
        for (int colonne = 0; colonne < 20; ++colonne)
            ligne << b.base.Lire("SELECT * FROM EXAMEN WHERE Seance='Vendredi4'")[0].Texte(colonne);
        QCOMPARE(ligne.join('|'), "A|Vendredi4|1|Syst. d'exploit.|L'Amphi numéro 12||Rym|Ali|1|90|1|13:30|A|B|C\\D|5|54|R2||R4");
    }

    // Joined cells, further rooms and responsibilities: whatever a view shows, saving it writes no exam.
    void Ce_Qui_Est_Montre_N_Est_Pas_Ecrit()
    {
        Bureau b;
        const QStringList avant = Stockes(b.base, "rowid, *");
        for (const auto& [genre, nom, responsables] : {std::tuple{Vue::Classe, "A", false}, {Vue::Enseignant, "N'Dour", false},
                 {Vue::Enseignant, "Zoé", true}, {Vue::Salle, "R2", false}}) {
            b.Montrer(genre, nom, responsables);
            b.emploi.Afficher_Examens();
            QVERIFY(b.Saisir("Lundi1", [](Saisie&) {}).modifie);
            QCOMPARE(b.Enregistrer(), "");
            QCOMPARE(Stockes(b.base, "rowid, *"), avant);
        }
    }

    // They share the hour. Rooms and supervisors are each class's own, unless one cell shows both.
    void Un_Examen_Commun_Change_Pour_Toutes_Ses_Classes()
    {
        Bureau b;
        const QString heures = "Classe, Seance, `Matière`, Salle, Salle2, Enseignant1, Enseignant2, Debut, `Durée`";
        const auto droit = [&] { return Stockes(b.base, heures).filter("Droit"); };
        b.base.Ecrire("UPDATE EXAMEN SET Salle2='R8' WHERE Classe='B' AND Seance='Lundi1'");   // it has a second room of its own
        b.Montrer(Vue::Enseignant, "N'Dour");
        b.Saisir("Lundi1", [](Saisie& s) { s.salles[0] = "R9"; });
        b.Enregistrer();
        b.Montrer(Vue::Classe, "B");
        b.Saisir("Lundi1", [](Saisie& s) { s.surveillants[0] = "Omar"; });
        QCOMPARE(
            b.edition.Changer_Duree({1, 1}, 60).objection, "L'examen « Droit » change aussi pour : A");   // asked once, not for the move
        QVERIFY(b.edition.Changer_Duree({1, 1}, 60, true).modifie);
        QVERIFY(b.Deplacer("Lundi1", "Mardi2").objection.startsWith("Classe : A occupée : Chimie"));
        QVERIFY(b.Deplacer("Jeudi1", "Lundi1").objection.startsWith("Plusieurs classes passent cet examen"));
        QVERIFY(b.Deplacer("Lundi1", "Mercredi3").modifie);
        b.Enregistrer();
        QCOMPARE(droit(), (QStringList{"A Mercredi3 Droit R9 R2 Ali N'Dour 11:30 60", "B Mercredi3 Droit R9 R8 Omar N'Dour 11:30 60"}));

        b.Montrer(Vue::Enseignant, "Omar");
        b.edition.Vider_Cellule(Position{3, 3});   // the exam stays with its classes
        b.Enregistrer();
        b.Montrer(Vue::Classe, "A");
        b.Saisir("Mercredi3", [](Saisie& s) {   // no longer shared: A parts from B
            s.commune = false;
            s.salles = {"R7"};
            s.surveillants = {"Ali"};
        });
        b.Enregistrer();
        QCOMPARE(droit(), (QStringList{"A Mercredi3 Droit R7 Ali 11:30 60", "B Mercredi3 Droit R9 R8 N'Dour 11:30 60"}));
    }

    // Two reasons at once, of which one would hide the other.
    void Un_Oui_Fait_Ce_Qui_Etait_Demande()
    {
        Bureau b;
        Poser_Examen(b.base, {"C", "Lundi2", "Gestion", {}, {}, {"Zoé"}, "10:30"});
        b.Montrer(Vue::Classe, "A");
        const Effet effet = b.edition.Changer_Duree({1, 1}, 180);
        QVERIFY(effet.surmontable && effet.objection.contains("change aussi pour : B\nZoé répond d'un examen"));
        QVERIFY(b.edition.Changer_Duree({1, 1}, 180, true).modifie);
        b.Enregistrer();
        QCOMPARE(Compter(b.base, "EXAMEN WHERE `Matière`='Droit' AND `Durée`=180"), 2);
    }

    void Une_Salle_Trop_Petite_Et_Un_Surveillant_De_Deux_Salles_Sont_Demandes()
    {
        Bureau b;
        b.base.Ecrire("INSERT INTO Classe (Nom, Capacite) VALUES ('A', 98), ('B', 1)");
        b.base.Ecrire("INSERT INTO Etudiant (Nom, Classe, CIN_Passeport) VALUES ('Un', 'B', 1), ('Deux', 'B', 2)");
        b.base.Ecrire("INSERT INTO Salle (Nom, Places) VALUES ('R1', 50), ('R2', 49), ('R7', 200)");
        const QStringList petites = OccupationExamens::Verifier_Stockes(b.contexte, 1).manques.filter("trop petite");
        QVERIFY(petites.size() == 1 && petites[0].startsWith("Salle trop petite, 99 places pour 100 étudiants : A, B, Droit, R1, Lundi"));
        b.Montrer(Vue::Classe, "A");
        const auto avec_salle = [&](const char* place, const char* salle) {
            return b.Saisir(place, [&](Saisie& s) {
                s.matiere = s.matiere.isEmpty() ? "Gestion" : s.matiere;
                s.salles = {salle};
            });
        };
        QVERIFY(avec_salle("Mardi3", "R2").objection.startsWith("Salle trop petite, 49 places pour 98 étudiants : A, Gestion, R2"));
        QVERIFY(avec_salle("Mardi3", "R7").modifie);
        b.Deplacer("Mardi3", "Mardi3");
        Seine flottant = b.edition.Examen_De({})->seine;
        flottant.Poser_Salle(0, "R2");
        b.edition.Saisir({}, flottant);
        QVERIFY(b.Deplacer("", "Mercredi3").objection.startsWith("Salle trop petite, 49 places pour 98 étudiants : A, Gestion, R2"));
        const Effet effet = avec_salle("Lundi1", "R7");   // Ali watches class B in R1
        QVERIFY2(effet.surmontable && effet.objection.startsWith("Enseignant Ali occupé par : B, Droit, R1"), qPrintable(effet.objection));
        QCOMPARE(effet.objection.count("Ali"), 1);
    }

    void Une_Classe_Peut_Partir_Sans_Les_Autres()
    {
        Bureau b;
        QCOMPARE(b.edition.Question_Deplacer(Position{1, 1}, {3, 1}), "Faut-il déplacer l'examen « Droit » aussi pour B ?");
        QVERIFY(b.edition.Deplacer(Position{1, 1}, {3, 1}, false, false).modifie);
        b.Enregistrer();
        QCOMPARE(Stockes(b.base, "Classe, Seance, Commune, `Matière`").filter("Droit"),
            (QStringList{"A Mercredi1 0 Droit", "B Lundi1 1 Droit"}));
    }

    void Un_Examen_Passe_A_L_Autre_Semaine_Avec_Ses_Classes()
    {
        Bureau b;
        b.Deplacer("Lundi1", "Lundi1");
        b.emploi.Choisir_Semaine(SemaineExamen::Examen2);
        b.Montrer(Vue::Classe, "A");
        QCOMPARE(b.edition.Question_Deplacer({}, {2, 1}),
            "L'examen « Droit » est aussi dans l'autre semaine, pour A, B. Faut-il l'en retirer ?");
        Poser_Examen(
            b.base, {.classe = "C", .place = "Mardi1", .matiere = "Gestion", .surveillants = {"Ali"}, .semaine = SemaineExamen::Examen2});
        QVERIFY(b.Deplacer("", "Mardi1").objection.startsWith("Enseignant Ali occupé par : C"));
        Seine flottant = b.edition.Examen_De({})->seine;
        flottant.Poser_Enseignant(0, 0, "Rym");
        b.edition.Saisir({}, flottant);
        QVERIFY(b.Deplacer("", "Mardi1").modifie);
        b.Deplacer("Mardi1", "Mardi1");
        QCOMPARE(b.edition.Question_Deplacer({}, {3, 1}), "");   // it leaves that week once
        QCOMPARE(Stockes(b.base).filter("Droit"), b.depart.filter("Droit"));
        b.base.Ecrire("UPDATE EXAMEN SET Debut='07:30' WHERE Classe='B' AND `Matière`='Droit'");   // another station
        QVERIFY(b.Enregistrer().startsWith("Classe B, Lundi, séance 1 : un autre poste a modifié cette place"));
        QCOMPARE(Compter(b.base, "EXAMEN WHERE Semaine=2 AND `Matière`='Droit'"), 0);
        b.base.Ecrire("UPDATE EXAMEN SET Debut='08:00' WHERE Classe='B' AND `Matière`='Droit'");
        QCOMPARE(b.Enregistrer(), "");
        QCOMPARE(Stockes(b.base, "Classe, Semaine, Seance, `Matière`, Enseignant1").filter("Droit"),
            (QStringList{"A 2 Mardi1 Droit Rym", "B 2 Mardi1 Droit Rym"}));
    }

    void De_Deux_Examens_D_Une_Matiere_Celui_Qui_Est_Pris_Change_De_Semaine()
    {
        Bureau b;
        Poser_Examen(b.base, {"A", "Jeudi2", "Chimie"});   // its practical part
        b.Montrer(Vue::Classe, "A");
        b.Deplacer("Jeudi2", "Jeudi2");
        b.emploi.Choisir_Semaine(SemaineExamen::Examen2);
        b.Montrer(Vue::Classe, "A");
        QVERIFY(b.Deplacer("", "Mardi1").modifie);
        QCOMPARE(b.Enregistrer(), "");
        QCOMPARE(Stockes(b.base, "Semaine, Seance, `Matière`").filter("Chimie"), (QStringList{"1 Mardi2 Chimie", "2 Mardi1 Chimie"}));
    }

    void Un_Examen_Partage_Depuis_Sa_Copie_Reste_Commun_Dans_L_Autre_Semaine()
    {
        Bureau b;
        b.Deplacer("Mardi2", "Mardi2");
        QVERIFY(b.edition.Dupliquer_Seance({2, 2}, "C").modifie);
        b.emploi.Choisir_Semaine(SemaineExamen::Examen2);
        b.Montrer(Vue::Classe, "A");
        QVERIFY(b.Deplacer("", "Mardi1").modifie);
        QCOMPARE(b.Enregistrer(), "");
        QCOMPARE(Stockes(b.base, "Classe, Semaine, `Matière`, Commune").filter("Chimie"), (QStringList{"A 2 Chimie 1", "C 2 Chimie 1"}));
    }

    void Partager_Un_Examen_Deplace_Celui_De_La_Classe()
    {
        Bureau b;
        Poser_Examen(b.base, {"B", "Vendredi1", "Chimie"});
        Poser_Examen(b.base, {.classe = "C", .place = "Vendredi1", .matiere = "Chimie", .semaine = SemaineExamen::Examen2});
        b.Montrer(Vue::Classe, "A");
        for (const char* classe : {"B", "C"}) {
            const Effet effet = b.edition.Dupliquer_Seance({2, 2}, classe);
            QVERIFY(effet.surmontable && effet.objection.contains("passe déjà cet examen, il quittera sa place : Vendredi"));
            QVERIFY2(effet.objection.endsWith(" 08:00"), qPrintable(effet.objection));
            QVERIFY(b.edition.Dupliquer_Seance({2, 2}, classe, true).modifie);
        }
        QCOMPARE(Stockes(b.base).filter("Chimie"), (QStringList{"A Mardi2 Chimie", "B Mardi2 Chimie", "C Mardi2 Chimie"}));

        Poser_Examen(b.base, {"D", "Vendredi2", "Gestion", {}, {"Sami"}});
        b.Montrer(Vue::Enseignant, "Sami");
        b.Saisir("Vendredi2", Matiere("Chimie", "D"));   // it waits to be stored
        QVERIFY(b.edition.Dupliquer_Seance({2, 2}, "D", true).modifie);
        QCOMPARE(Stockes(b.base).filter("D "), (QStringList{"D Mardi2 Chimie", "D Vendredi2 Gestion"}));
        b.Enregistrer();
        QCOMPARE(Stockes(b.base).filter("D "), QStringList{"D Mardi2 Chimie"});
    }

    void Un_Remplacant_Prend_La_Semaine_D_Un_Autre()
    {
        Bureau b;
        b.Montrer(Vue::Enseignant, "Sami");
        const QString copie = b.edition.Get_Copie();
        b.Montrer(Vue::Enseignant, "Ali");
        QVERIFY(b.edition.Paste_Copie(copie).modifie);   // joins Sami, and keeps what he had
        b.Enregistrer();
        b.Montrer(Vue::Enseignant, "Sami");
        b.edition.Effacer_Totalite_Classe();
        b.Enregistrer();
        QCOMPARE(Stockes(b.base, gens),
            (QStringList{"A Lundi1 Droit R1 R2 Ali N'Dour", "A Mardi2 Chimie R3 Ali", "B Lundi1 Droit R1 R2 Ali N'Dour",
                "B Jeudi1 Anglais R3 R4 Rym Ali"}));

        b.emploi.Choisir_Semaine(SemaineExamen::Examen2);   // by mistake
        b.Montrer(Vue::Enseignant, "Rym");
        QCOMPARE(b.edition.Paste_Copie(copie).objection, "Deux examens pour A : Chimie\nDeux examens pour B : Anglais");
        b.emploi.Choisir_Semaine(SemaineExamen::Examen1);

        Poser_Examen(b.base, {"C", "Jeudi1", "Gestion", {}, {}, {"Lina"}});
        b.Montrer(Vue::Enseignant, "Lina");
        const Effet effet = b.edition.Paste_Copie(copie);
        QVERIFY(effet.surmontable && effet.objection.startsWith("Lina répond d'un examen au moment où il est pris ailleurs : C, Gestion"));

        b.base.Ecrire("UPDATE EXAMEN SET Enseignant1='Un', Enseignant2='Deux', Enseignant3='Trois' WHERE Seance='Jeudi1'");
        b.Montrer(Vue::Enseignant, "Omar");
        QCOMPARE(b.edition.Paste_Copie(copie).objection, "L'examen n'a plus de place pour Omar : Anglais");
    }

    void La_Semaine_D_Un_Surveillant_Se_Copie_Avec_Toutes_Ses_Classes()
    {
        Bureau b;
        b.Montrer(Vue::Enseignant, "N'Dour");
        const QString copie = b.edition.Get_Copie();
        b.emploi.Choisir_Semaine(SemaineExamen::Examen2);
        b.Montrer(Vue::Enseignant, "N'Dour");
        QVERIFY(b.edition.Paste_Copie(copie, true).modifie && b.edition.Paste_Copie(copie, true).modifie);   // twice is once
        b.Enregistrer();
        b.Montrer(Vue::Classe, "C");
        QVERIFY(b.edition.Paste_Copie(copie, true).modifie);
        QCOMPARE(b.emploi.brouillon.Changes().size(), size_t(1));   // nothing of the other classes'
        QCOMPARE(Stockes(b.base, gens + ", Semaine, Commune").filter(" 2 1"),
            (QStringList{"A Lundi1 Droit R1 R2 Ali N'Dour 2 1", "B Lundi1 Droit R1 R2 Ali N'Dour 2 1"}));
    }

    void Une_Seconde_Session_Ne_Cache_Pas_Qui_Est_Pris_Deux_Fois()
    {
        Bureau b;
        const QString copie = b.edition.Get_Copie();
        Poser_Examen(
            b.base, {.classe = "C", .place = "Mardi2", .matiere = "Gestion", .surveillants = {"Sami"}, .semaine = SemaineExamen::Examen2});
        b.emploi.Choisir_Semaine(SemaineExamen::Examen2);
        b.Montrer(Vue::Classe, "A");
        const QStringList lignes = b.edition.Paste_Copie(copie).objection.split('\n');
        QVERIFY2(lignes[0].startsWith("Enseignant Sami occupé par : C, Gestion"), qPrintable(lignes[0]));
        QCOMPARE(lignes.mid(1), (QStringList{"Deux examens pour A : Droit", "Deux examens pour A : Chimie"}));
    }

    void Une_Classe_Ne_Passe_Pas_Deux_Fois_Une_Matiere_Sans_Question()
    {
        Bureau b;
        const auto demande = [](const Effet& effet, const char* matiere) {
            return effet.surmontable && effet.objection == QStringLiteral("Deux examens pour A : ") + matiere;
        };
        QVERIFY(demande(b.Saisir("Vendredi1", Matiere("Chimie")), "Chimie"));
        QVERIFY(b.Deplacer("Mardi2", "Vendredi1").modifie);   // moved, also out of its place and back
        QVERIFY(b.Deplacer("Lundi1", "Vendredi1").modifie && b.Deplacer("", "Mardi2").modifie);
        b.Deplacer("Mardi2", "Mardi2");
        QVERIFY(demande(b.Deplacer("", "Jeudi3"), "Chimie"));
        QVERIFY(b.edition.Deplacer({}, {4, 3}, true).modifie);
        QVERIFY(b.Deplacer("Vendredi1", "Jeudi3").modifie && b.Deplacer("", "Jeudi2").modifie);   // wanted twice, and only moved
        b.Enregistrer();

        b.emploi.Choisir_Semaine(SemaineExamen::Examen2);
        b.Montrer(Vue::Classe, "A");
        QVERIFY(b.Saisir("Mardi1", Matiere("Physique")).modifie);
        QVERIFY(demande(b.Saisir("Mardi2", Matiere("Chimie")), "Chimie"));
        QVERIFY(b.Saisir("Mardi2", Matiere("Chimie"), true).modifie);
        QVERIFY(b.Saisir("Mardi3", Matiere("Droit")).modifie);   // it is a second sitting: the user has said so
        b.Deplacer("Mardi2", "Mardi2");
        QVERIFY(b.edition.Deplacer({}, {4, 1}, false, false).surmontable);   // but once in this one

        b.edition.Vider_Cellule(Position{2, 1});
        b.edition.Vider_Cellule(Position{2, 3});
        b.Enregistrer();
        b.Montrer(Vue::Classe, "A");
        QVERIFY(b.edition.Changer_Duree({2, 2}, 60).modifie);
        QVERIFY(demande(b.Saisir("Mardi3", Matiere("Droit")), "Droit"));   // he may have forgotten the first one
    }

    void Qui_Surveille_N_Est_Pas_Appele_Ailleurs_Sans_Question()
    {
        Bureau b;
        b.Montrer(Vue::Classe, "C");
        const auto saisir = [&](bool insiste) {
            return b.Saisir(
                "Mardi2",
                [](Saisie& s) {
                    s.matiere = "Physique";
                    s.responsables = "Sami";   // he watches class A
                },
                insiste);
        };
        const Effet effet = saisir(false);
        QVERIFY(effet.surmontable && effet.objection.startsWith("Sami répond d'un examen au moment où il est pris ailleurs : A, Chimie"));
        QVERIFY(saisir(true).modifie);
        const auto repondre = [&](const char* matiere) {
            return b.Saisir("Jeudi2", [&](Saisie& s) {
                s.matiere = matiere;
                s.responsables = "Sami";
            });
        };
        QVERIFY(repondre("Gestion").modifie);
        b.Enregistrer();
        b.Montrer(Vue::Classe, "A");
        QVERIFY(repondre("Chimie").objection.startsWith("Sami répond d'un examen au moment où il est pris ailleurs : C, Gestion"));
        QVERIFY(repondre("Gestion").modifie);   // one subject in several classes
        b.Enregistrer();
        const auto verifier
            = [&] { return OccupationExamens::Verifier_Stockes(b.contexte, 1).manques.filter("Sami répond").filter("Jeudi"); };
        QCOMPARE(verifier(), QStringList());
        b.base.Ecrire("UPDATE EXAMEN SET `Matière`='Chimie' WHERE Seance='Jeudi2' AND Classe='A'");
        QVERIFY(verifier().size() == 1 && verifier()[0].contains("A, Chimie") && verifier()[0].contains("C, Gestion"));

        b.base.Ecrire("UPDATE EXAMEN SET Resp1='Lina' WHERE Classe='B' AND `Matière`='Droit'");   // which moves with class A
        Poser_Examen(b.base, {"C", "Mercredi1", "Gestion", {}, {"Lina"}});
        b.Montrer(Vue::Classe, "A");
        QVERIFY(b.Deplacer("Lundi1", "Mercredi1").objection.startsWith("Lina répond d'un examen au moment où il est pris ailleurs : C"));
    }

    void Qui_Refuse_Une_Seance_N_Y_Surveille_Pas_Sans_Question()
    {
        Bureau b;
        b.base.Ecrire("INSERT INTO Refus_Ex (Nom, Tranche, Mercredi) VALUES ('Sami', 1, 2)");
        const auto saisir = [&](const char* salle) {
            return b.Saisir("Mercredi2", [&](Saisie& s) {
                s.matiere = "Chimie";
                s.surveillants[0] = "Sami";
                s.salles[0] = salle;
            });
        };
        const QString refus = b.Deplacer("Mardi2", "Mercredi2").objection;
        QVERIFY2(refus.startsWith("Sami a une séance sur une place qu'il refuse : Mercredi "), qPrintable(refus));
        QVERIFY(saisir("R3").surmontable && saisir("R3").objection.contains(refus));
        QVERIFY(b.edition.Deplacer(Position{2, 2}, {3, 2}, true).modifie);
        QVERIFY(saisir("R7").modifie);   // the user has said yes
        b.Enregistrer();
        QCOMPARE(OccupationExamens::Verifier_Stockes(b.contexte, 1).manques.filter("refuse"), QStringList{refus});
        b.emploi.dates = {};   // a semester may have none
        QVERIFY(
            Occupation(b.contexte, b.emploi).Empechements(*b.edition.Examen_De(Position{3, 2}))[0].endsWith(" : Mercredi 09:45 - 11:15"));
    }

    void Une_Classe_N_A_Jamais_Deux_Examens_A_Une_Place()
    {
        Bureau b;
        b.Montrer(Vue::Enseignant, "Omar", true);
        QCOMPARE(b.Saisir("Mardi2", Matiere("Gestion")).objection, "Choisissez d'abord une classe");
        QVERIFY(b.Saisir("Mardi2", Matiere("Gestion", "a")).objection.startsWith("Classe : a occupée : Chimie, R3, Mardi"));
        QVERIFY(b.Saisir("Mardi2", Matiere("Gestion", "B")).modifie);
        b.Enregistrer();
        b.Enregistrer();
        QCOMPARE(Stockes(b.base, gens).filter("Mardi2"), (QStringList{"A Mardi2 Chimie R3 Sami", "B Mardi2 Gestion Omar"}));

        b.Montrer(Vue::Salle, "R3");
        b.Saisir("Jeudi1", Matiere("Anglais", "C"));
        b.Enregistrer();
        QCOMPARE(Stockes(b.base, gens).filter("Jeudi1"), QStringList{"C Jeudi1 Anglais R3 R4 Sami Rym"});
    }

    void D_Une_Ligne_Doublee_Seule_Celle_Qu_On_Voit_Change()
    {
        Bureau b;
        Poser_Examen(b.base, {"A", "Mardi2", "Double", {}, {"Omar"}});
        b.Montrer(Vue::Classe, "A");
        b.Saisir("Mardi2", Matiere("Physique"));
        b.Enregistrer();
        QCOMPARE(Stockes(b.base).filter("Mardi2"), (QStringList{"A Mardi2 Physique", "A Mardi2 Double"}));
        b.Montrer(Vue::Enseignant, "Omar");
        b.edition.Vider_Cellule(Position{2, 2});
        b.Enregistrer();
        QCOMPARE(Stockes(b.base, gens).filter("Mardi2"), (QStringList{"A Mardi2 Physique R3 Sami", "A Mardi2 Double"}));
        b.Montrer(Vue::Classe, "A");
        b.edition.Vider_Cellule(Position{2, 2});
        b.Enregistrer();
        QCOMPARE(Stockes(b.base).filter("Mardi2"), QStringList{"A Mardi2 Double"});
    }

    void Deux_Examens_S_Echangent_Par_La_Cellule_Flottante()
    {
        Bureau b;
        QVERIFY(!b.Deplacer("Mardi2", "Mardi2").modifie);
        QCOMPARE(b.emploi.semaine.SeanceTmp.Matiere, "Chimie");
        QVERIFY(b.edition.Deplacer(Position{1, 1}, {2, 2}, true).modifie);
        QVERIFY(!b.Deplacer("Jeudi2", "Jeudi2").modifie);   // an empty cell takes no exam's place
        QVERIFY(b.Deplacer("", "Lundi3").modifie);
        QVERIFY(b.emploi.semaine.SeanceTmp.Vide());
        b.Enregistrer();
        // Each keeps its length, and starts when its new cell did.
        QCOMPARE(Stockes(b.base, "Classe, Seance, `Matière`, Debut, `Durée`, TypeS3B").first(2),
            (QStringList{"A Lundi3 Chimie 11:30 90 13", "A Mardi2 Droit 10:00 120 22"}));

        b.Montrer(Vue::Enseignant, "Rym");
        b.Deplacer("Jeudi1", "Samedi1");
        b.Enregistrer();
        QCOMPARE(Stockes(b.base, gens).last(), "B Samedi1 Anglais R3 R4 Sami Rym");

        b.Montrer(Vue::Classe, "A");
        b.Deplacer("Mardi2", "Lundi3");
        QVERIFY(b.edition.Sans_Place());
        b.edition.Vider_Cellule({});
        b.Deplacer("Lundi3", "Lundi3");
        QVERIFY(!b.edition.Sans_Place());   // a copy stands somewhere
    }

    void Un_Examen_Remis_Sur_Sa_Place_N_En_Chasse_Aucun()
    {
        Bureau b;
        Poser_Examen(b.base, {.classe = "A", .place = "Mardi2", .matiere = "Chimie", .semaine = SemaineExamen::Examen2});
        b.Saisir("Mardi2", [](Saisie& s) { s.type = 2; });
        b.Deplacer("Mardi2", "Mardi2");
        b.Enregistrer();
        QCOMPARE(b.edition.Question_Deplacer({}, {2, 2}), "");
        QVERIFY(!b.Deplacer("", "Mardi2").modifie);
        QCOMPARE(b.Deplacer("", "Jeudi3").objection, "Deux examens pour A : Chimie");   // it is a copy still
        b.Deplacer("Lundi1", "Lundi1");
        QCOMPARE(b.Deplacer("", "Lundi1").objection, "");   // also one that several classes sit
    }

    // The exam of class B on Jeudi1, with rooms R3 and R4, Sami and Rym, is dragged to Samedi1, at 08:00.
    void Un_Deplacement_Est_Verifie_data()
    {
        QTest::addColumn<int>("genre");
        QTest::addColumn<QString>("nom");
        QTest::addColumn<QString>("autre");   // class, rooms, supervisors, place and hours of another exam
        QTest::addColumn<int>("semaine");
        QTest::addColumn<QString>("objection");
        const auto cas = [](const char* titre, Vue::Genre genre, const char* nom, const char* autre, const char* objection,
                             int semaine = 1) { QTest::newRow(titre) << int(genre) << nom << autre << semaine << objection; };
        cas("last supervisor", Vue::Classe, "B", "C||Sami,Rym|Samedi1|08:00|60",
            "Enseignant Sami occupé par : C\nEnseignant Rym occupé par : C");
        cas("further rooms", Vue::Classe, "B", "C|R9,R4||Samedi1|08:00|60", "Salle R4 occupée par : C");
        cas("another row, same time", Vue::Classe, "B", "C|R3||Samedi2|09:15|60", "Salle R3 occupée par : C");
        cas("same row, another time", Vue::Classe, "B", "C|R3|Sami|Samedi1|09:30|60", "");
        cas("another date", Vue::Classe, "B", "C|R3|Sami|Samedi1|08:00|60", "", 2);
        cas("another week on the same days", Vue::Classe, "B", "C|R3||Samedi1|08:00|60", "Salle R3 occupée par : C", 4);
        cas("own class is displaced", Vue::Classe, "B", "B|R3|Sami|Samedi1||90", "");
        cas("own class is still busy", Vue::Classe, "B", "B|||Samedi2|09:00|60", "Classe : B occupée : Autre");
        cas("class, for a teacher", Vue::Enseignant, "Rym", "B|||Samedi1|08:00|60", "Classe : B occupée : Autre");
        cas("he himself", Vue::Enseignant, "Rym", "C||Rym|Samedi2|09:00|60", "Enseignant Rym occupé par : C");
    }
    void Un_Deplacement_Est_Verifie()
    {
        QFETCH(int, genre);
        QFETCH(QString, nom);
        QFETCH(QString, autre);
        QFETCH(int, semaine);
        QFETCH(QString, objection);
        Bureau b;
        b.Montrer(Vue::Genre(genre), nom);
        b.emploi.Enregistrer_NDates(
            {{b.emploi.dates.debuts[0], b.emploi.dates.debuts[1], b.emploi.dates.debuts[2], b.emploi.dates.debuts[0]}});
        const QStringList parts = autre.split('|');
        Base voisin("DSN=MonBrox");   // after the week was shown
        Poser_Examen(voisin,
            {parts[0], parts[3], "Autre", parts[1].split(','), parts[2].split(','), {}, parts[4], parts[5].toInt(), false, 1,
                SemaineExamen(semaine)});
        QStringList lignes = b.Deplacer("Jeudi1", "Samedi1").objection.split('\n');
        for (QString& ligne : lignes)
            ligne = ligne.section(',', 0, 0);
        QCOMPARE(lignes.join('\n'), objection);
        QCOMPARE(b.emploi.brouillon.En_Attente(), objection.isEmpty());
    }

    // Its row is still there, but the cell looks empty.
    void Un_Examen_Sans_Matiere_Reste_En_Place_Et_N_En_Cache_Pas_D_Autre()
    {
        Bureau b;
        b.base.Ecrire("UPDATE EXAMEN SET `Matière`=NULL WHERE Classe='A' AND Seance='Lundi1'");
        b.Montrer(Vue::Classe, "A");
        QVERIFY(!b.Deplacer("Lundi1", "Mercredi1").modifie && !b.Deplacer("Samedi1", "Lundi1").modifie);
        b.Montrer(Vue::Salle, "R2");
        b.emploi.Afficher_Examens();
        QCOMPARE((b.emploi.semaine[{1, 1}].Matiere), "Droit");
        QVERIFY(b.Deplacer("Lundi1", "Mercredi1").modifie);
        QCOMPARE(b.Enregistrer(), "");
        QCOMPARE(Stockes(b.base), (QStringList{"A Lundi1", b.depart[1], "B Mercredi1 Droit", b.depart[3]}));
    }

    void La_Marque_Du_Plan_Suit_Son_Examen()
    {
        Bureau b;
        Brouillon& brouillon = b.emploi.brouillon;
        brouillon.Poser({{3, 1}, brouillon.Trouver("A", {2, 2})->seine}, true);
        b.Deplacer("Mercredi1", "Mercredi2");
        QVERIFY(brouillon.Est_Propose("A", {3, 2}) && !brouillon.Est_Propose("A", {3, 1}));
        b.Enregistrer();
        QVERIFY(!brouillon.Est_Propose("A", {3, 2}));
    }

    void Un_Echec_N_Ecrit_Rien_Et_Garde_Tout()
    {
        Bureau b;
        b.Montrer(Vue::Enseignant, "Sami");
        b.edition.Basculer_Refus({1, 1});
        b.Deplacer("Mardi2", "Lundi3");
        b.Saisir("Jeudi1", [](Saisie& s) { s.responsables = QString(30, 'x'); });
        QVERIFY(b.Enregistrer().startsWith("Classe B, Jeudi, séance 1"));
        QCOMPARE(Stockes(b.base), b.depart);
        QCOMPARE(Compter(b.base, "Refus_Ex"), 0);

        b.Saisir("Jeudi1", [](Saisie& s) { s.responsables = "Zoé"; });
        QCOMPARE(b.Enregistrer(), "");
        QVERIFY(Stockes(b.base).contains("A Lundi3 Chimie"));
        QCOMPARE(Compter(b.base, "Refus_Ex WHERE Lundi=1"), 1);
    }

    void Le_Travail_D_Un_Autre_Poste_Reste()
    {
        Bureau b;
        PosteExamens voisin(b.banc);
        b.Saisir("Jeudi2", Matiere("Gestion"));
        voisin.Saisir("Jeudi3", Matiere("Physique"));
        voisin.Enregistrer();
        QCOMPARE(b.Enregistrer(), "");
        QCOMPARE(Stockes(b.base).filter("A Jeudi"), (QStringList{"A Jeudi2 Gestion", "A Jeudi3 Physique"}));

        b.Deplacer("Mardi2", "Mardi3");
        voisin.Saisir("Mardi2", Matiere("Algèbre"));
        voisin.Enregistrer();
        b.emploi.brouillon.Relire(b.base);
        QVERIFY(b.Enregistrer().startsWith("Classe A, Mardi, séance 2 : un autre poste a modifié"));
        QCOMPARE(Stockes(b.base).filter("A Mardi"), QStringList{"A Mardi2 Algèbre"});
    }

    // The offer was made before the other station stored; and nobody is asked again what he has answered.
    void Un_Autre_Poste_A_Pris_Le_Surveillant()
    {
        Bureau b;
        PosteExamens voisin(b.banc);
        const auto avec_rym = [](Saisie& s) {
            s.matiere = "Gestion";
            s.surveillants[0] = "Rym";
        };
        voisin.Montrer(Vue::Classe, "C");
        QVERIFY(b.Saisir("Vendredi1", avec_rym).modifie && voisin.Saisir("Vendredi1", avec_rym).modifie);
        QCOMPARE(b.edition.Deja_Pris(), QStringList());
        voisin.Enregistrer();
        const QStringList pris = b.edition.Deja_Pris();
        QVERIFY2(pris.size() == 1 && pris[0].startsWith("Enseignant Rym occupé par : C, Gestion"), qPrintable(pris.join('\n')));
        QCOMPARE(b.edition.Enregistrer(), pris);   // and nothing is stored
        QCOMPARE(Stockes(b.base).filter("Gestion"), QStringList{"C Vendredi1 Gestion"});
        b.Saisir("Vendredi1", [](Saisie& s) { s.surveillants[0] = "Sami"; });
        QCOMPARE(b.edition.Deja_Pris(), QStringList());

        QVERIFY(b.Saisir("Lundi1", Matiere("Gestion")).surmontable);
        b.Saisir("Lundi1", Matiere("Gestion"), true);
        QCOMPARE(b.edition.Deja_Pris(), QStringList());
    }

    void Un_Nom_Supprime_Ne_Revient_Pas()
    {
        Bureau b;
        b.base.Ecrire("INSERT INTO Salle (Nom) VALUES ('R7'), ('R3')");
        b.Montrer(Vue::Classe, "A");
        b.Saisir("Mardi2", [](Saisie& s) { s.salles[3] = "R7"; });
        Base("DSN=MonBrox").Ecrire("DELETE FROM Salle");
        QVERIFY(b.Enregistrer().contains("« R7 » a été renommé ou supprimé"));
        b.Saisir("Mardi2", [](Saisie& s) { s.salles[3] = "R1"; });
        QCOMPARE(b.Enregistrer(), "");   // R3 has gone too, but the stored exams still name it
    }

    // "Annuler" must find it where it was, for each of its classes.
    void Un_Examen_Qui_Attend_Ailleurs_N_Est_Pas_Ecrase()
    {
        Bureau b;
        for (const char* classe : {"C", "D"})
            Poser_Examen(b.base, {classe, "Lundi1", "Droit", {}, {}, {}, {}, 120, true});
        Poser_Examen(b.base, {"A", "Samedi2", "Droit", {}, {}, {}, {}, 60});   // another part of it, which stays
        const QStringList depart = Stockes(b.base);
        b.Montrer(Vue::Classe, "A");
        const auto refuse = [&](const Position& place, const char* classe) {
            return b.edition.Dupliquer_Seance(place, classe, true).objection.startsWith("Validez ou annulez d'abord");
        };
        b.Saisir("Vendredi1", Matiere("Gestion"));
        QVERIFY(b.Deplacer("Lundi1", "Mercredi1").modifie);
        for (const char* classe : {"A", "B", "C", "D"})
            QVERIFY(refuse({1, 1}, classe));   // from the empty cell, which would delete theirs
        QVERIFY(b.Deplacer("Mardi2", "Lundi1").modifie);
        for (const char* classe : {"A", "B", "C", "D"})
            QVERIFY(refuse({1, 1}, classe));
        QVERIFY(b.Deplacer("Lundi1", "Mardi2").modifie && b.Deplacer("Vendredi1", "Mardi2").modifie);
        QVERIFY(refuse({2, 2}, "A"));   // Chimie floats
        QCOMPARE(Stockes(b.base), depart);
        QVERIFY(b.Deplacer("", "Lundi1").modifie);
        QVERIFY(b.edition.Dupliquer_Seance({1, 1}, "E").modifie);

        QCOMPARE(b.Enregistrer(), "");
        QVERIFY(b.edition.Dupliquer_Seance({1, 1}, "B").modifie);
        QCOMPARE(Stockes(b.base).filter("Lundi1"), (QStringList{"A Lundi1 Chimie", "B Lundi1 Chimie", "E Lundi1 Chimie"}));
        QCOMPARE(Stockes(b.base).filter("Mercredi1 Droit").size(), 4);
    }

    void Un_Examen_Se_Partage_Aussitot()
    {
        Bureau b;
        b.Saisir("Mardi2", Matiere("Physique"));
        QVERIFY(b.Saisir("Lundi1", Matiere("Gestion")).surmontable);   // B goes on sitting Droit there, with these people
        b.Saisir("Lundi1", Matiere("Gestion"), true);
        QVERIFY(b.edition.Dupliquer_Seance({2, 2}, "L'Autre").modifie);
        QVERIFY(b.edition.Dupliquer_Seance({1, 1}, "A").modifie);   // its own class: no conflict with itself at the save
        QVERIFY(!b.edition.Dupliquer_Seance({5, 1}, "B").modifie);
        QVERIFY(b.edition.Dupliquer_Seance({4, 1}, "B").modifie);
        QCOMPARE(Stockes(b.base), (QStringList{"A Lundi1 Gestion", "A Mardi2 Chimie", "B Lundi1 Droit", "L'Autre Mardi2 Physique"}));
        QCOMPARE(b.Enregistrer(), "");
        QCOMPARE(Stockes(b.base).filter("Physique").size(), 2);

        Base voisin("DSN=MonBrox");
        Poser_Examen(voisin, {"C", "Mardi2", "Inattendu"});
        QVERIFY_THROWS_EXCEPTION(Erreur, b.edition.Dupliquer_Seance({2, 2}, "C").modifie);
        QVERIFY(Stockes(b.base).contains("C Mardi2 Inattendu"));
    }

    void Les_Refus_S_Ajoutent_A_Ceux_Des_Autres_Postes()
    {
        Bureau b;
        const auto refus = [&] { return b.base.Lire("SELECT Nom||' '||Lundi||' '||Mercredi||' '||Samedi FROM Refus_Ex")[0].Texte(0); };
        b.Enregistrer();
        QCOMPARE(Compter(b.base, "Refus_Ex"), 0);
        b.Montrer(Vue::Enseignant, "N'Dour");
        b.Enregistrer();
        QCOMPARE(refus(), "N'Dour 0 0 0");

        for (const Position place : {Position{1, 1}, {1, 2}, {3, 3}, {3, 1}, {3, 1}})
            QVERIFY(b.edition.Basculer_Refus(place).modifie);
        Base("DSN=MonBrox").Ecrire("UPDATE Refus_Ex SET Samedi=17");
        b.Enregistrer();
        QCOMPARE(refus(), "N'Dour 3 4 17");
    }

    void Les_Refus_D_Un_Enseignant_Renomme_Ne_Se_Perdent_Pas_En_Silence()
    {
        Bureau b;
        b.base.Ecrire("INSERT INTO Enseignant (Nom) VALUES ('Omar')");
        b.Montrer(Vue::Enseignant, "Omar");
        Base("DSN=MonBrox").Ecrire("UPDATE Enseignant SET Nom='Omar B'");
        QCOMPARE(b.Enregistrer(), "");
        b.edition.Basculer_Refus({1, 1});
        QVERIFY(b.Enregistrer().contains("« Omar » a été renommé"));
        QCOMPARE(Compter(b.base, "Refus_Ex"), 0);
    }

    // One stands past Saturday's three sessions, one has lost its subject.
    void Les_Examens_Que_La_Grille_Montre_A_Part_S_Effacent_Avec_La_Classe()
    {
        Bureau b;
        Poser_Examen(b.base, {"A", "Samedi5", "Tardif"});
        b.base.Ecrire("UPDATE EXAMEN SET `Matière`=NULL WHERE Seance='Mardi2'");
        b.Montrer(Vue::Classe, "A");
        b.edition.Changer_Duree({2, 2}, 120);
        QVERIFY(!b.emploi.brouillon.En_Attente());
        b.edition.Effacer_Totalite_Classe();
        QCOMPARE(b.Enregistrer(), "");
        QCOMPARE(Stockes(b.base), b.depart.mid(2));
        QCOMPARE(Compter(Base::Fichier(b.Chemin("Backup/Brox_acte_000.mdb")), "EXAMEN"), 5);
    }

    void Sur_Le_Reseau_Un_Enseignant_Ne_Change_Que_Ses_Refus()
    {
        Bureau b;
        b.contexte.Locale = false;
        b.contexte.utilisateur.User = "Sami";
        b.Montrer(Vue::Enseignant, "Rym");
        QVERIFY(!b.edition.Basculer_Refus({1, 1}).modifie);
        b.Montrer(Vue::Enseignant, "Sami");
        QVERIFY(b.edition.Basculer_Refus({1, 1}).modifie);
        QVERIFY(!b.Deplacer("Mardi2", "Mardi3").modifie && !b.edition.Effacer_Totalite_Classe().modifie);
        QVERIFY(!b.edition.Dupliquer_Seance({2, 2}, "C").modifie);
        b.edition.Vider_Session_Actuelle();
        b.emploi.brouillon.Oter(*b.edition.Examen_De(Position{2, 2}));
        b.Enregistrer();
        QCOMPARE(Stockes(b.base), b.depart);
        QCOMPARE(Compter(b.base, "Refus_Ex WHERE Nom='Sami' AND Lundi=1"), 1);
    }

    void Vider_La_Session_Laisse_Les_Autres_Semaines()
    {
        Bureau b;
        Poser_Examen(b.base, {.classe = "A", .place = "Lundi1", .matiere = "S2", .semaine = SemaineExamen::Examen2});
        Poser_Examen(b.base, {.classe = "A", .place = "Lundi1", .matiere = "T2", .tranche = 2});
        b.Deplacer("Mardi2", "Mardi3");
        b.edition.Vider_Session_Actuelle();
        QCOMPARE(b.Enregistrer(), "");
        QCOMPARE(Stockes(b.base), (QStringList{"A Lundi1 S2", "A Lundi1 T2"}));
    }

    void Une_Copie_Se_Colle_Entiere_Ou_Pas_Du_Tout()
    {
        Bureau b;
        const QString copie = b.edition.Get_Copie();
        const QStringList lignes = copie.split("\r\n");
        QCOMPARE(lignes.size(), 28 * 41 + 1);
        QCOMPARE(lignes.first(4), (QStringList{"00", "Droit", "R1", "Ali"}));
        const auto avec = [&](int rang, const QString& texte) {
            QStringList autres = lignes;
            autres[rang] = texte;
            return autres.join("\r\n");
        };

        b.Montrer(Vue::Classe, "B");
        // None, a short one, an unknown type, and a place of the weekly timetable, which tells no number.
        for (const QString& mauvaise : {QString(), copie.chopped(2), avec(41 + 32, "12"), avec(41 + 14, "")})
            QVERIFY(b.edition.Paste_Copie(mauvaise).objection.startsWith("Erreur de Lecture\n"));
        QVERIFY(!b.emploi.brouillon.En_Attente());
        b.Montrer(Vue::Enseignant, "Ali");
        QCOMPARE(b.edition.Paste_Copie(avec(1, "Autre")).objection, "Classe : A occupée");
        QVERIFY(!b.emploi.brouillon.En_Attente());

        b.Montrer(Vue::Classe, "B");
        const Effet effet = b.edition.Paste_Copie(copie);   // Chimie would have the people and the room of class A
        QVERIFY(effet.surmontable && effet.objection.contains("Sami occupé par : A, Chimie") && !b.emploi.brouillon.En_Attente());
        QVERIFY(b.edition.Paste_Copie(copie, true).modifie);
        b.Enregistrer();
        const QStringList examens = Stockes(b.base, "Seance, `Matière`, Salle, Salle2, Enseignant2, Resp1, Debut, `Durée`, Commune");
        QCOMPARE(examens.size(), 4);
        QCOMPARE(examens.mid(2), examens.first(2));

        Poser_Examen(b.base, {"C", "Dimanche1", "Gestion", {}, {}, {}, {}, 90, false, 1, SemaineExamen::Examen2});
        b.emploi.Choisir_Semaine(SemaineExamen::Examen2);   // it shows Sunday
        b.Montrer(Vue::Classe, "B");
        QVERIFY(b.edition.Paste_Copie(copie).objection.startsWith("Rien n'est collé : la semaine copiée montre d'autres jours"));
    }
};

ESSAI(TestEditionExamens)
#include "test_edition_examens.moc"
