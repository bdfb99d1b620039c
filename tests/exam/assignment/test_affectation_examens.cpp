#include "tests/Essai.h"
#include "tests/exam/FenetreExamens.h"
#include "tests/exam/PetiteEcole.h"

#include <QLabel>

namespace
{
struct Essai : FenetreExamens
{
    Essai() { Petite_Ecole(contexte.base); }

    void Deplier() const
    {
        Cliquer("Image7");
        QTest::qWait(150);   // the panel scrolls to it
    }
    void Presser(std::initializer_list<const char*> boutons) const
    {
        for (const char* bouton : boutons)
            ::Cliquer(Trouver("Picture9"), bouton);
    }
};
}

class TestAffectationExamens : public QObject
{
    Q_OBJECT

private slots:
    void Une_Classe_Recoit_Matieres_Surveillants_Et_Salle()
    {
        Essai e;
        e.Poser({"2B", "Lundi1", "Droit", {"S1"}, {"Haddad"}});
        e.Ouvrir();
        e.Deplier();
        e.Presser({"Command1", "Command2", "Command3"});
        QCOMPARE(e.Trouver<QLabel>("Label17")->text(), "-2");
        e.Presser({"Command5", "Command7", "Command6"});
        QCOMPARE(e.Lignes("Lundi1"), "Chimie | Mrad | ");   // Haddad, who answers for Analyse, watches class 2B
        QCOMPARE(e.Lignes("Lundi2"), "Analyse | Haddad | S1");
        QVERIFY(e.Case("Lundi2")->Montree().Dido);
        QCOMPARE(e.Trouver<QComboBox>("CbEns")->currentText(), "Haddad");
        e.Presser({"Command3"});   // what is proposed counts against the quota
        QCOMPARE(e.Trouver<QLabel>("Label17")->text(), "0");

        QVERIFY(e.Bureau().Changed());
        QCOMPARE(e.Compter("EXAMEN"), 1);
        e.Presser({"Command4"});   // takes them over, and "Annuler" still gives them up
        QCOMPARE(e.Compter("EXAMEN"), 1);
        e.Cliquer("Valider");
        QCOMPARE(e.Compter("EXAMEN", "Classe='1A'"), 3);
        QVERIFY(!e.Case("Lundi2")->Montree().Dido);
    }

    void Deux_Salles_D_Un_Nom_Arabe_Se_Distinguent()
    {
        Essai e;
        e.contexte.textes.langue = Langue::Arabe;
        e.contexte.base.Ecrire("UPDATE `Salle` SET `Nom_Ar`='قاعة'");
        e.Ouvrir();
        e.Deplier();
        e.Presser({"Command7"});
        const auto* salles = e.Trouver<QComboBox>("Cb_Salle");
        QVERIFY(salles->count() == 3 && salles->itemText(0) != salles->itemText(1));
    }

    void Le_Clavier_Deplie_Et_Replie()
    {
        Essai e;
        e.Ouvrir();
        const auto ou = [&] { return e.fenetre->focusWidget()->objectName(); };
        for (int pas = 0; pas < 40 && ou() != "Image7"; ++pas)
            e.Touche(Qt::Key_Tab);
        for (const char* fleche : {"Image7", "Image8", "Image7"}) {
            QCOMPARE(ou(), fleche);
            e.Touche(Qt::Key_Space);
        }
        QVERIFY(e.Trouver("Picture9")->isVisible());
    }

    void La_Classe_Suivante_Reprend_La_Liste_En_Haut()
    {
        Essai e;
        for (const char* place : {"Lundi1", "Mardi1"})
            e.Poser({"1A", place, "Droit"});
        for (const char* place : {"Mercredi1", "Jeudi1"})
            e.Poser({"2B", place, "Chimie"});
        e.Ouvrir();
        e.Deplier();
        const QLabel* compte = e.Trouver<QLabel>("Label17");
        QCOMPARE(compte->text(), "00");
        e.Presser({"Command3", "Command5"});
        QCOMPARE(compte->text(), "-1");
        e.Cliquer("KiFlaXP1");   // given up: Haddad owes all three again
        QCOMPARE(compte->text(), "-3");
        e.fenetre->Choisir_Nom("2B");
        e.Presser({"Command5"});
        QCOMPARE(e.Lignes("Mercredi1") + e.Lignes("Jeudi1"), "Chimie | Haddad | Chimie | Haddad | ");
    }

    void Deux_Sessions_Sont_Demandees_Une_Fois_Par_Semaine_Choisie()
    {
        for (const auto& [reponse, offertes] : {std::pair{QMessageBox::Yes, 3}, {QMessageBox::No, 2}}) {
            Essai e;
            e.Poser({.classe = "1A", .place = "Lundi1", .matiere = "Droit", .semaine = SemaineExamen::Examen2});
            e.Ouvrir();
            e.Deplier();
            QVERIFY(Message([&] { e.Presser({"Command1"}); }, reponse).contains("une autre session"));
            for (const char* classe : {"2B", "1A"})
                e.fenetre->Choisir_Nom(classe);
            e.Presser({"Command1"});
            QCOMPARE(e.Trouver<QComboBox>("CbMat")->count(), offertes);

            for (const SemaineExamen semaine : {SemaineExamen::Examen2, SemaineExamen::Examen1})   // the answer was a slip
                e.fenetre->Choisir_Semaine(semaine);
            Message([&] { e.Presser({"Command1"}); }, offertes == 3 ? QMessageBox::No : QMessageBox::Yes);
            QCOMPARE(e.Trouver<QComboBox>("CbMat")->count(), 5 - offertes);
        }
    }

    void Les_Propositions_Attendent_Valider_Ou_Annuler()
    {
        Essai e;
        e.Poser({"1A", "Lundi1", "Droit", {"S1"}, {"Haddad"}});
        e.Ouvrir();
        e.Deplier();
        e.Presser({"Cmd_Effacer"});
        QCOMPARE(e.Lignes("Lundi1"), "");
        e.fenetre->Choisir_Nom("2B");
        QCOMPARE(e.Bureau().emploi.vue.nom, "1A");
        e.Cliquer("KiFlaXP1");
        QCOMPARE(e.Lignes("Lundi1"), "Droit | Haddad | S1");

        e.Presser({"Command1"});
        e.fenetre->Choisir_Nom("2B");   // whose subjects are others
        e.Presser({"Command2"});
        QVERIFY(!e.Bureau().Changed() && e.Lignes("Lundi1").isEmpty());

        e.fenetre->Choisir(Vue::Enseignant);   // no exam is made without a class
        QVERIFY(!Controle(e.Trouver("Picture9"), "Command2")->isEnabled());
    }

    void Un_Coefficient_Illisible_Ne_Change_Rien()
    {
        Essai e;
        e.Ouvrir();
        e.Deplier();
        e.Taper("TxtCoef", "abc");
        QVERIFY(Message([&] { e.Presser({"Appli_Cof"}); }).contains("coefficient"));
        QCOMPARE(e.Compter("Grade", "Surveillance=3"), 1);
        e.Taper("TxtCoef", "0,5");
        e.Presser({"Appli_Cof"});
        QCOMPARE(e.Compter("Grade", "Surveillance=7"), 2);
        e.Ouvrir();
        QCOMPARE(Controle<QLineEdit>(e.fenetre.get(), "TxtCoef")->text(), "0,5");
    }

    void Verifier_Montre_Les_Doublons_Et_N_Ecrit_Rien()
    {
        Essai e;
        e.contexte.base.Ecrire("UPDATE Heure_Exam SET Lundi=2");   // Tuesday is longer
        for (const char* classe : {"1A", "2B"}) {
            e.Poser({classe, "Mardi4", "Droit", {"S1"}, {"Haddad"}});
            e.Poser(
                {.classe = classe, .place = "Lundi1", .matiere = "Chimie", .salles = {"S1"}, .surveillants = {"Haddad"}, .commune = true});
            e.Poser({classe, "Lundi2", "Analyse", {"S2", "S1"}});
            e.Poser({classe, "Mercredi1", "Gestion", {}, {}, {"Mrad"}});
        }
        e.Poser({"1A", "Jeudi1", "Sport", {}, {}, {"Mrad"}});
        e.Poser({"2B", "Jeudi1", "Anglais", {}, {}, {"Mrad"}});
        e.Ouvrir();
        e.fenetre->Choisir(Vue::Enseignant, "Haddad");
        e.Cliquer("VerifEns");
        QCOMPARE(e.Lignes("Mardi4"), "Droit | 1A, 2B | Attention");
        QCOMPARE(e.Lignes("Lundi1"), "Chimie | 1A, 2B | ");

        // Who answers for exams of one subject goes from room to room.
        e.Cliquer("OpResp");
        e.fenetre->Choisir_Nom("Mrad");
        e.Cliquer("VerifEns");
        QCOMPARE(e.Lignes("Mercredi1"), "Gestion | 1A, 2B | ");
        QCOMPARE(e.Lignes("Jeudi1"), "Sport/Anglais | 1A, 2B | Attention");
        e.Cliquer("OpSurveillant");

        e.fenetre->Choisir(Vue::Salle, "S1");
        e.Cliquer("VerifSalle");
        QCOMPARE(e.Lignes("Mardi4"), "2 | 1A, 2B | Attention");
        QCOMPARE(e.Lignes("Lundi2"), "2 | 1A, 2B | Attention");
        e.Cliquer("VerifSalle");
        QCOMPARE(e.Lignes("Mardi4"), "Droit | Haddad | 1A/2B");

        e.Cliquer("VerifSalle");
        e.Deplier();
        e.Presser({"Command4"});
        e.Cliquer("Valider");
        QCOMPARE(e.Compter("EXAMEN", "Classe IN ('1A', '2B') AND Matière IN ('Droit', 'Chimie', 'Analyse')"), 6);
    }
};

ESSAI(TestAffectationExamens)
#include "test_affectation_examens.moc"
