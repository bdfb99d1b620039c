#include "common/run/Cles.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/Seances.h"
#include "tests/school/Ecole.h"
#include "tests/timetable/attendance/FenetrePointage.h"
#include "timetable/attendance/PartsPointees.h"

#include <QHelpEvent>
#include <QMenu>
#include <QTableWidget>
#include <QToolTip>

namespace
{
const QString A = "GL1 A", B = "GL1 B";

// The attendance mode over a small week: on Monday a lecture of two classes and two teachers, then a lesson of one class.
struct Poste : FenetrePointage
{
    explicit Poste(const std::function<void(Contexte&)>& preparer = {})
    {
        Ecole().Remplir(contexte.base);
        for (const char* table : {"Emplois", "Ratrap", "Abscence", "AbsenceG", "AbsenceGlobale", "Présence", "Etud_Abs"})
            contexte.base.Ecrire("DELETE FROM " + Base::Nom(table));
        for (const char* nom : {"Amri", "Baya", "Chebbi"})
            contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES (?)", {nom});
        contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('Aula')");
        for (const auto& [tranche, debut, fin] : {std::tuple(1, -30, 30), {2, 31, 150}})   // it is the first semester on any day
            contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`=?, `Fin`=? WHERE `Ident`=?",
                {QDate::currentDate().addDays(debut), QDate::currentDate().addDays(fin), tranche});
        Seine commune = Seance_De("Analyse", "Aula", "Amri", "08:00");
        commune.Poser_Enseignant(0, 1, "Baya");
        commune.Poser_Commune(true);
        for (const QString& classe : {A, B})
            Poser(contexte.base, classe, "Lundi1", commune);
        Poser(contexte.base, A, "Lundi2", Seance_De("Droit", "Aula", "Chebbi", "09:40"));
        contexte.reglages.Ecrire(Cles::Montrer_Heure, 1);
        if (preparer)
            preparer(contexte);
        Appliquer_Apparence(*qApp, contexte.textes.langue);
        Ouvrir(true);
        Montrer("Classe", A);
    }

    Seance* Case(const char* nom) const { return Trouver<Seance>(nom); }
    // Also for who is marked as present.
    void Toucher_Fin(const char* nom) const
    {
        const Reponses oui(QMessageBox::Yes);
        Toucher(nom, {debut.x(), Case(nom)->height() - debut.y()});
    }
    // A click on a mark asks before it takes it back.
    QString Retirer(const char* nom, const QPoint& point, Qt::KeyboardModifiers touches = {}) const
    {
        return Message([&] { Toucher(nom, point, touches); }, QMessageBox::Yes);
    }
    QString Retirer_Fin(const char* nom, QMessageBox::StandardButton reponse = QMessageBox::Yes) const
    {
        return Message([&] { Toucher(nom, {debut.x(), Case(nom)->height() - debut.y()}); }, reponse);
    }
    // A click on the start of a session of several teachers. Gives those that were offered.
    QStringList Noter_Present(const char* nom, int rang) const
    {
        QStringList offerts;
        Dans(
            "Abs_Ens", [&] { Toucher(nom, debut); },
            [&](QWidget* choix) {
                auto* liste = Controle<QListWidget>(choix, "List1");
                for (int i = 0; i < liste->count(); ++i)
                    if (!liste->item(i)->isHidden())
                        offerts << liste->item(i)->text();
                liste->item(rang)->setCheckState(Qt::Checked);
                ::Cliquer(choix, "Command1");
            });
        return offerts;
    }
    void Rattraper() const
    {
        Dans(
            "XSaisie", [&] { Glisser(fenetre.get(), "Seance1(1)", "Seance3(1)"); }, [](QWidget* saisie) { ::Cliquer(saisie, "KiflaXP1"); });
    }
    bool Absente(const char* nom) const { return Case(nom)->Etat().icone == Icone::Absence; }
    // One word a row, its columns joined by "|".
    QString Lire(const QString& table, const QStringList& colonnes) const
    {
        QStringList lignes;
        for (const Ligne& ligne :
            contexte.base.Lire("SELECT " + colonnes.join(" || '|' || ") + " FROM " + Base::Nom(table) + " ORDER BY 1"))
            lignes << ligne.Texte(0);
        return lignes.join(", ");
    }
};
}

// The marks of the attendance mode, made in the timetable window.
class test_marques : public QObject
{
    Q_OBJECT

private slots:
    void Hors_De_Tout_Semestre_Se_Demande()
    {
        const Poste e;
        e.fenetre->Choisir_Semaine(QDate::currentDate().addYears(3));
        QVERIFY(Message([&] { e.Toucher("Seance1(1)", debut); }, QMessageBox::No).contains("aucun semestre"));
        QCOMPARE(e.Compter("Présence"), 0);
    }

    void S_Ouvre_Sur_Le_Premier_Jour_De_La_Semaine()
    {
        for (const int premier_jour : {1, 7}) {   // Sunday, Saturday
            FenetreEssai<Emploi2> e;
            Ecole().Remplir(e.contexte.base);
            e.contexte.etablissement.Premier_Jour = premier_jour;
            e.Ouvrir(true);
            QList<Seance*> choisies = e.fenetre->findChildren<Seance*>();
            choisies.removeIf([](const Seance* seance) { return !seance->Etat().selectionnee; });
            QCOMPARE(choisies.size(), 1);
            QCOMPARE(choisies[0]->objectName(), "Seance1(0)");
        }
    }

    // These views join the classes or the teachers of a common session into one text.
    void Note_Les_Noms_Stockes_data()
    {
        QTest::addColumn<QByteArray>("genre");
        QTest::addColumn<QString>("nom");
        QTest::addColumn<QString>("non_tenue");
        QTest::newRow("teacher") << QByteArray("Enseignant") << "Baya"
                                 << "Aula|Baya|Amri";   // nobody held it
        QTest::newRow("room") << QByteArray("Salle") << "Aula"
                              << "Aula|Amri|Baya";
    }
    void Note_Les_Noms_Stockes()
    {
        QFETCH(QByteArray, genre);
        QFETCH(QString, nom);
        Poste poste;
        poste.Montrer(genre, nom);
        QCOMPARE(poste.Noter_Present("Seance1(0)", 1), (QStringList{"Amri", "Baya"}));
        QCOMPARE(poste.Lire("Présence", {"Nom"}), "Baya");
        QVERIFY(poste.Case("Seance1(0)")->Montree().Presence);

        QVERIFY(
            poste.Retirer_Fin("Seance1(0)", QMessageBox::No).startsWith("Noté présent à cette séance : Baya"));   // he would not be paid
        QCOMPARE(poste.Compter("AbsenceG"), 0);
        const Bulles bulles;
        poste.Toucher_Fin("Seance1(0)");
        QTEST(poste.Lire("AbsenceG", {"Salle", "Enseignant1", "Enseignant2"}), "non_tenue");
        QTRY_VERIFY(!bulles.dites.filter("Noté : Analyse, ").filter("Amri").isEmpty());
        QCOMPARE(poste.Lire("AbsenceGlobale", {"Classe", "Enseignant1", "Enseignant2"}), "GL1 A|Amri|Baya, GL1 B|Amri|Baya");
        if (genre == "Enseignant")   // the room has changed since
            poste.contexte.base.Ecrire("UPDATE `AbsenceG` SET `Salle`='S 2'");
        poste.Montrer("Enseignant", "Chebbi");
        poste.Montrer("Classe", A);
        QVERIFY(poste.Case("Seance1(0)")->Montree().Absence_Globale);
        poste.Retirer_Fin("Seance1(0)");
        QCOMPARE(poste.Compter("AbsenceG") + poste.Compter("AbsenceGlobale"), 0);
    }

    // It stands past the last row, but is stored in the first.
    void Note_Une_Seance_Montree_A_Part()
    {
        Poste poste([](Contexte& contexte) { Poser(contexte.base, "GL2 A", "Lundi2", Seance_De("Chimie", "Aula", "Amri", "12:00")); });
        poste.Montrer("Salle", "Aula");
        const QByteArray libre = "Seance1(" + QByteArray::number(poste.fenetre->Montre().semaine.Nb_Seances[0]) + ')';
        poste.Toucher(libre, debut);
        QCOMPARE(poste.Lire("Présence", {"Nom", "Seance"}), "Amri|Lundi2");
        QVERIFY(poste.Case(libre)->Montree().Presence && !poste.Case("Seance1(1)")->Montree().Presence);
    }

    // The timetable changes, what was held does not: it can still be corrected.
    void Corrige_Ce_Qui_Fut_Note_Avant_Un_Changement()
    {
        Poste poste;
        Base& base = poste.contexte.base;
        base.Ecrire("INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Classe`) VALUES ('77', 'Zouari', ?)", {A});
        poste.Toucher("Seance1(1)", debut);
        poste.Toucher_Fin("Seance1(1)");
        QCOMPARE(poste.Lire("Présence", {"Nom", "Classe", "Matière", "Salle", "Durée"}), "Chebbi|" + A + "|Droit|Aula|90");
        const auto appeler = [&](int cochee) {
            Dans(
                "Etudiant", [&] { poste.Toucher("Seance1(1)", milieu, Qt::ControlModifier); },
                [&](QWidget* feuille) {
                    auto* liste = Controle<QTableWidget>(feuille, "List1");
                    QTableWidgetItem* zouari = liste->findItems("77 : Zouari", Qt::MatchExactly).value(0);
                    QCOMPARE(int(zouari->checkState()), cochee);
                    zouari->setCheckState(cochee ? Qt::Unchecked : Qt::Checked);
                    ::Cliquer(feuille, "Command1");
                });
        };
        appeler(Qt::Unchecked);
        const auto changer = [&](const char* sql) {
            base.Ecrire(sql);
            poste.Montrer("Classe", B);
            poste.Montrer("Classe", A);
        };
        changer("UPDATE `Emplois` SET `Matière`='Chimie' WHERE `Matière`='Droit'");
        appeler(Qt::Checked);
        changer("UPDATE `Emplois` SET `Matière`='Droit', `Debut`='10:00' WHERE `Matière`='Chimie'");
        appeler(Qt::Unchecked);
        changer("UPDATE `Emplois` SET `Debut`='09:40', `Enseignant1`='Baya' WHERE `Matière`='Droit'");
        const QString autre = Message([&] { poste.Toucher("Seance1(1)", debut); }, QMessageBox::No);   // both would be paid
        QVERIFY2(autre.contains("Chebbi") && autre.contains("Baya"), qPrintable(autre));
        changer("UPDATE `Emplois` SET `Enseignant1`='Chebbi', `Seance`='Mardi2' WHERE `Matière`='Droit'");
        const QString question = Message([&] { poste.Toucher("Seance2(1)", debut); }, QMessageBox::No);   // he would be paid twice
        QVERIFY2(question.startsWith("Chebbi est déjà noté présent"), qPrintable(question));
        QCOMPARE(poste.Compter("Présence"), 1);
        poste.Cliquer("ChK_Vide");
        changer("UPDATE `Emplois` SET `Seance`='Lundi3' WHERE `Matière`='Droit'");   // at the same time, in another row
        poste.Montrer("Enseignant", "Chebbi");
        QVERIFY(!poste.Case("Seance1(1)")->Montree().Visible && poste.Case("Seance1(2)")->Montree().Visible);
        changer("UPDATE `Emplois` SET `Seance`='Mardi2' WHERE `Matière`='Droit'");
        poste.Montrer("Enseignant", "Chebbi");
        QVERIFY(poste.Case("Seance1(1)")->Montree().Vide() && poste.Case("Seance1(1)")->Montree().Presence);
        base.Ecrire("UPDATE `Emplois` SET `Seance`='Lundi2' WHERE `Matière`='Droit'");   // brought back at another station
        poste.Toucher("Seance1(1)", debut);
        QCOMPARE(poste.Compter("Présence"), 1);
        changer("UPDATE `Emplois` SET `Seance`='Mardi2' WHERE `Matière`='Droit'");
        poste.Montrer("Enseignant", "Chebbi");
        poste.Retirer("Seance1(1)", debut);
        QCOMPARE(poste.Compter("Présence"), 0);
        QVERIFY(!poste.Case("Seance1(1)")->Montree().Presence && poste.Case("Seance1(1)")->Montree().Absence_Globale);
        poste.Retirer_Fin("Seance1(1)");
        QCOMPARE(poste.Compter("AbsenceG"), 0);
        QVERIFY(!poste.Case("Seance1(1)")->Montree().Absence_Globale);
        poste.Cliquer("ChK_Vide");
        poste.Montrer("Classe", A);
        appeler(Qt::Checked);
        QCOMPARE(poste.Compter("Etud_Abs"), 0);
        poste.Toucher("Seance2(1)", milieu, Qt::ShiftModifier);
        poste.Cliquer("ChK_Vide");
        changer("UPDATE `Emplois` SET `Seance`='Lundi2' WHERE `Matière`='Droit'");
        QVERIFY(poste.Absente("Seance2(1)"));
        poste.Retirer("Seance2(1)", place_marque.center(), Qt::ShiftModifier);
        QCOMPARE(poste.Compter("Abscence"), 0);
    }

    void Distingue_Deux_Seances_Courtes_D_Une_Rangee()
    {
        Poste poste([](Contexte& contexte) {
            Poser(contexte.base, A, "Lundi3", Seance_De("Chimie", "Aula", "Chebbi", "11:20", 45));
            Poser(contexte.base, B, "Lundi3", Seance_De("Physique", "Labo", "Chebbi", "12:05", 45));
            contexte.noms.Grouper = true;
        });
        poste.Montrer("Enseignant", "Chebbi");   // one cell joins them, and each gets its marks
        poste.Toucher("Seance1(2)", debut);
        poste.Toucher_Fin("Seance1(2)");
        QCOMPARE(poste.Lire("Présence", {"Debut", "Durée"}), "11:20|45, 12:05|45");
        QCOMPARE(poste.Lire("AbsenceG", {"Debut", "Durée", "Salle"}), "11:20|45|Aula, 12:05|45|Labo");
        poste.Retirer("Seance1(2)", debut);
        const auto noter_quand_meme = [&] { return Message([&] { poste.Toucher("Seance1(2)", debut); }, QMessageBox::Yes); };
        QVERIFY(noter_quand_meme().startsWith("Cette séance est notée comme non tenue"));

        poste.Montrer("Classe", A);
        poste.Retirer("Seance1(2)", debut);
        poste.Toucher_Fin("Seance1(2)");
        QVERIFY(!poste.Case("Seance1(2)")->Montree().Presence && !poste.Case("Seance1(2)")->Montree().Absence_Globale);
        poste.Toucher("Seance1(2)", milieu, Qt::ShiftModifier);
        QCOMPARE(poste.Lire("Abscence", {"Classe", "Enseignant1"}), "GL1 A|Chebbi");

        poste.Montrer("Classe", B);
        QVERIFY(poste.Case("Seance1(2)")->Montree().Presence && poste.Case("Seance1(2)")->Montree().Absence_Globale);
        QCOMPARE(poste.Lire("Présence", {"Debut"}) + ' ' + poste.Lire("AbsenceG", {"Debut"}), "12:05 12:05");
        poste.Retirer("Seance1(2)", debut);
        noter_quand_meme();   // his absence from the other one bars nothing
        QCOMPARE(poste.Lire("Présence", {"Debut"}), "12:05");

        // It moves away. Where he was marked present at it, he still has the other one.
        poste.contexte.base.Ecrire("UPDATE `Emplois` SET `Seance`='Mardi3' WHERE `Matière`='Physique'");
        poste.Montrer("Classe", A);
        QVERIFY(!poste.Case("Seance1(2)")->Montree().Presence);
        poste.Toucher_Fin("Seance1(2)");
        poste.Montrer("Enseignant", "Chebbi");
        QVERIFY(poste.Case("Seance1(2)")->Montree().Presence);
        poste.Retirer("Seance1(2)", debut);
        QCOMPARE(poste.Compter("Présence"), 0);
        for (const char* reste : {"12:05", ""}) {   // each click takes back one mark, that of the present lesson first
            QVERIFY(poste.Case("Seance1(2)")->Montree().Absence_Globale);
            poste.Toucher_Fin("Seance1(2)");
            QCOMPARE(poste.Lire("AbsenceG", {"Debut"}), reste);
        }
    }

    // The last free cell of the day shows it, with all its classes.
    void Un_Rattrapage_Laisse_L_Autre_Seance_De_Sa_Rangee()
    {
        Poste poste([](Contexte& contexte) {
            Poser(contexte.base, A, "Lundi3", Seance_De("Chimie", "S 2", "Chebbi", "11:50", 15));
            for (const char* classe : {"GL1 B", "RT1"})
                Poser(contexte.base, classe, "Lundi3", Seance_De("Physique", "Aula", "Chebbi", "12:05", 45));
        });
        poste.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
            ColonnesSeance::Valeurs(Seance_De("Chimie", "Aula", "Chebbi", "11:20", 30), A, {1, 3}, 1)
                << poste.fenetre->Montre().semaine.dates[0]);
        for (const auto& [genre, nom] : {std::pair("Salle", "Aula"), {"Enseignant", "Chebbi"}}) {
            poste.Montrer(genre, nom);
            QVERIFY(poste.Case("Seance1(2)")->Montree().RattrapageL);
            QCOMPARE(poste.Case("Seance1(9)")->Montree().Horaire(), (Creneau{725, 45}));
            QCOMPARE(poste.Case("Seance1(9)")->Montree().Classes_Jointes[0], "GL1 B/ RT1");
        }
        poste.Toucher("Seance1(9)", debut);
        QVERIFY(poste.Case("Seance1(9)")->Montree().Presence && !poste.Case("Seance1(2)")->Montree().Presence);
        QCOMPARE(poste.Lire("Présence", {"Seance", "Debut", "Classe", "`Matière`"}), "Lundi3|12:05|GL1 B\\RT1|Physique");
        poste.Toucher("Seance1(2)", debut);
        QVERIFY(poste.Case("Seance1(2)")->Montree().Presence);
        QVERIFY(poste.Case("Seance1(8)")->Montree().Vide());   // the lesson that it replaces stays away
    }

    void Note_Le_Groupe_De_L_Enseignant_Montre()
    {
        Poste poste([](Contexte& contexte) {
            Poser(contexte.base, A, "Lundi3",
                Seance_De("01/02/03", {{"Chimie", "Labo", "Amri"}, {"Physique", "Labo", "Baya"}, {"Droit", "Aula", "Chebbi"}}, "11:20"));
        });
        poste.Montrer("Enseignant", "Chebbi");
        poste.Toucher("Seance1(2)", debut);
        QCOMPARE(poste.Lire("Présence", {"Nom", "Seance"}), "Chebbi|Lundi3");
        poste.Toucher_Fin("Seance1(2)");
        QCOMPARE(poste.Lire("AbsenceG", {"Salle", "Enseignant1"}), "Aula|Chebbi");
    }

    void Un_Semestre_Qui_Commence_En_Semaine_A_Sa_Semaine_A()
    {
        Poste poste([](Contexte& contexte) {
            const QDate lundi = Debut_Semaine(QDate::currentDate(), contexte.etablissement.Premier_Jour);
            for (const auto& [tranche, debut, fin] : {std::tuple(1, -7, 1), {2, 2, 60}})   // the first one is in its week B
                contexte.base.Ecrire(
                    "UPDATE `Tranche` SET `Debut`=?, `Fin`=? WHERE `Ident`=?", {lundi.addDays(debut), lundi.addDays(fin), tranche});
            Poser(
                contexte.base, A, "Mercredi1", Seance_De("10/20", {{"Chimie", "Aula", "Chebbi"}, {"Droit", "Aula", "Chebbi"}}, "08:00"), 2);
        });
        poste.Montrer("Enseignant", "Chebbi");
        poste.Toucher("Seance3(0)", debut);
        QCOMPARE(poste.Lire("Présence", {"Matière"}), "Chimie");
    }

    void Sans_Enseignant_Coche_Rien_N_Est_Note()
    {
        Poste poste;
        Dans(
            "Abs_Ens", [&] { poste.Toucher("Seance1(0)", milieu, Qt::ShiftModifier); }, [](QWidget* choix) { Cliquer(choix, "Command1"); });
        QCOMPARE(poste.Compter("Abscence"), 0);
        QVERIFY(!poste.Absente("Seance1(0)"));
        QTRY_VERIFY(QToolTip::text().contains("coché"));
    }

    void Un_Menu_Ferme_Ne_Note_Rien()
    {
        Poste poste([](Contexte& contexte) {
            Poser(contexte.base, A, "Lundi3", Seance_De("01/02", {{"Chimie", "Aula", "Amri"}, {"Physique", "Aula", "Baya"}}, "11:20"));
        });
        QSet<QObject*> fermes;
        QTimer guet;
        connect(&guet, &QTimer::timeout, [&] {
            QWidget* question = QApplication::activePopupWidget();
            if (question || (question = QApplication::activeModalWidget())) {
                fermes << question;
                QTest::keyClick(question, Qt::Key_Escape);
            }
        });
        guet.start(20);
        poste.Toucher("Seance1(2)", milieu, Qt::ShiftModifier);
        poste.Toucher("Seance1(2)", milieu, Qt::ControlModifier);
        poste.Toucher("Seance1(2)", debut);
        poste.Toucher_Fin("Seance1(2)");
        QVERIFY(!fermes.isEmpty());
        QCOMPARE(poste.Compter("Abscence") + poste.Compter("Présence") + poste.Compter("AbsenceG") + poste.Compter("AbsenceGlobale"), 0);
    }

    void Une_Salle_Montre_L_Absence_D_Un_Seul_Groupe()
    {
        const Seine groupes = Seance_De("01/02", {{"Chimie", "Aula", "Amri"}, {"Physique", "Labo", "Baya"}}, "11:20");
        Poste poste([&](Contexte& contexte) {
            contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('Labo')");
            Poser(contexte.base, A, "Lundi3", groupes);
        });
        const SeancePointee ou{A, "Physique", {1, 3}, poste.fenetre->Montre().semaine.dates[0], {680, 90}, 1};
        QVERIFY(Pointages(poste.contexte.base, 0).Noter_Absence(ou, Restreindre_Seance(groupes, {1}), 2));
        poste.Montrer("Salle", "Labo");
        QVERIFY(poste.Absente("Seance1(2)"));
        poste.Montrer("Salle", "Aula");
        QVERIFY(!poste.Absente("Seance1(2)"));

        // With that of the other group it takes back its own alone.
        poste.contexte.base.Ecrire("DELETE FROM `Abscence`");
        QVERIFY(Pointages(poste.contexte.base, 0).Noter_Absence(ou, groupes, 7));
        poste.Montrer("Salle", "Labo");
        const QString question = Message([&] { emit poste.Case("Seance1(2)")->Demandee(Seance::Absence_Enseignants); }, QMessageBox::Yes);
        QVERIFY2(question.contains("Baya") && !question.contains("Amri"), qPrintable(question));
        QCOMPARE(poste.Lire("Abscence", {"Enseignant1", "Choix"}), "Amri|1");
    }

    // Lists read the copy of each group that is marked.
    void Une_Seance_Non_Tenue_Reste_Quand_Un_Collegue_Est_Oublie()
    {
        Poste poste([&](Contexte& contexte) {
            Poser(contexte.base, A, "Lundi3", Seance_De("01/02", {{"Chimie", "Aula", "Amri"}, {"Physique", "Labo", "Baya"}}, "11:20"));
        });
        for (const auto& [enseignant, copies] : {std::pair("Amri", 1), {"Baya", 2}, {"Amri", 1}, {"Baya", 0}}) {   // then taken back
            poste.Montrer("Enseignant", enseignant);
            poste.Toucher_Fin("Seance1(2)");
            QCOMPARE(poste.Compter("AbsenceGlobale"), copies);
        }
        QCOMPARE(poste.Compter("AbsenceG"), 0);
    }

    // Each class keeps its own as long, though they share a group.
    void Une_Seance_Non_Tenue_Reste_Dans_La_Classe_Qui_L_A_Encore()
    {
        for (const QString& sienne : {A, B}) {
            Poste poste([&](Contexte& contexte) {
                for (const QString& classe : {A, B}) {
                    const QString autre = classe == sienne ? "Baya" : "Chebbi", labo = classe == sienne ? "Labo" : "S1";
                    Seine seance = Seance_De("01/02", {{"Chimie", "Aula", "Amri"}, {"Physique", labo, autre}}, "11:20");
                    seance.Poser_Commune(true);
                    Poser(contexte.base, classe, "Lundi3", seance);
                }
            });
            for (const char* enseignant : {"Baya", "Amri", "Amri"}) {   // the last one is taken back
                poste.Montrer("Enseignant", enseignant);
                poste.Toucher_Fin("Seance1(2)");
            }
            QCOMPARE(poste.Lire("AbsenceG", {"Enseignant1"}), "Baya");
            QCOMPARE(poste.Lire("AbsenceGlobale", {"Classe", "XEnseignant1"}), sienne + "|Baya");
        }
    }

    // Two classes share their second group.
    void Retirer_Une_Absence_Laisse_Celle_D_Un_Autre_Groupe()
    {
        const Seine de_a = Seance_De("01/02", {{"Chimie", "Aula", "Amri"}, {"Physique", "Labo", "Baya"}}, "11:20"),
                    de_b = Seance_De("01/02", {{"Droit", "S1", "Chebbi"}, {"Physique", "Labo", "Baya"}}, "11:20");
        Poste poste([&](Contexte& contexte) {
            Poser(contexte.base, A, "Lundi3", de_a);
            Poser(contexte.base, B, "Lundi3", de_b);
        });
        const SeancePointee ou{A, {}, {1, 3}, poste.fenetre->Montre().semaine.dates[0], {680, 90}, 1};
        Pointages pointages(poste.contexte.base, 0);
        QVERIFY(pointages.Noter_Absence(ou.De(B), Restreindre_Seance(de_b, {0}), 1));
        QVERIFY(pointages.Nvalider_Abscence(ou, Restreindre_Seance(de_a, {1}), false, true, 2));
        QCOMPARE(poste.Compter("Abscence"), 3);
        const auto oublier_baya = [&] {
            poste.Montrer("Classe", A);
            QCOMPARE(poste.Cocher("Seance1(2)", milieu, Qt::ShiftModifier, {"Baya"}), QStringList{"Baya"});
            QCOMPARE(poste.Lire("Abscence", {"Classe", "Enseignant1"}), "GL1 B|Chebbi");
        };
        oublier_baya();
        poste.Montrer("Classe", B);
        QCOMPARE(poste.Cocher("Seance1(2)", milieu, Qt::ShiftModifier, {"Baya"}), QStringList{"Chebbi"});   // both, in one record
        oublier_baya();
    }

    void Une_Absence_Retiree_Dit_Qui_Est_Dans_La_Salle()
    {
        Poste poste;
        const QDate lundi = poste.fenetre->Montre().semaine.dates[0];
        poste.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
            ColonnesSeance::Valeurs(Seance_De("Chimie", "Aula", "Amri", "11:00"), B, {1, 3}, 1) << lundi);
        for (const auto& [genre, nom] : {std::pair("Classe", A), {"Salle", "Aula"}}) {
            poste.Montrer("Classe", A);
            poste.Toucher("Seance1(1)", milieu, Qt::ShiftModifier);
            QCOMPARE(poste.Compter("Abscence"), 1);
            poste.Montrer(genre, nom);
            const auto retirer = [&] { emit poste.Case("Seance1(1)")->Demandee(Seance::Absence_Enseignants); };
            QVERIFY(Message(retirer, QMessageBox::Yes).endsWith("Aula est prise à cette heure par GL1 B."));
            QCOMPARE(poste.Compter("Abscence"), 0);
        }
    }

    void Montre_L_Emploi_De_Qui_N_Enseigne_Qu_En_Semaine_B()
    {
        Poste poste([](Contexte& contexte) {
            Poser(contexte.base, A, "Lundi3", Seance_De("10/20", {{" ", "", ""}, {"Droit", "Aula", "Chebbi"}}, "11:20"));
            Poser(contexte.base, A, "Lundi4", Seance_De("Sport", "Aula", "", "14:00"));
        });
        poste.Toucher("Seance1(3)", milieu, Qt::AltModifier);
        QVERIFY(!Fenetre("Frm_Img_Ens") && QToolTip::text().contains("enseignant"));
        poste.Toucher("Seance1(2)", milieu, Qt::AltModifier);
        QVERIFY(Fenetre("Frm_Img_Ens"));
        QCOMPARE(Fenetre("Frm_Img_Ens")->windowTitle(), "Chebbi");
    }

    void Nul_N_Est_Present_Et_Absent()
    {
        Poste poste;
        poste.Noter_Present("Seance1(0)", 1);
        poste.Toucher("Seance1(0)", milieu, Qt::ShiftModifier);   // the colleague's presence bars nothing
        QCOMPARE(poste.Lire("Abscence", {"Classe", "Enseignant1", "ifnull(Enseignant2, '')"}), "GL1 A|Amri|, GL1 B|Amri|");

        poste.Montrer("Salle", "Aula");
        poste.Toucher("Seance1(0)", milieu, Qt::ShiftModifier);
        QVERIFY(poste.Absente("Seance1(0)"));
        Seance* seance = poste.Case("Seance1(0)");
        QHelpEvent repos(QEvent::ToolTip, place_marque.center(), seance->mapToGlobal(place_marque.center()));
        QApplication::sendEvent(seance, &repos);
        QVERIFY2(QToolTip::text().startsWith("Absent : Amri\n"), qPrintable(QToolTip::text()));
        QCOMPARE(poste.Retirer("Seance1(0)", place_marque.center(), Qt::ShiftModifier), "Retirer l'absence de Amri ?");
        QVERIFY(!poste.Absente("Seance1(0)"));
        QCOMPARE(poste.Compter("Abscence"), 0);

        // Another station marks the teacher present: a click that meant the same does not undo it, and the absence is refused.
        poste.Montrer("Classe", A);
        poste.contexte.base.Ecrire("INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`, `Tranche`) VALUES ('Chebbi', 'Lundi2', ?, 1)",
            {poste.fenetre->Montre().semaine.dates[0]});
        poste.Toucher("Seance1(1)", debut);
        poste.Toucher("Seance1(1)", milieu, Qt::ShiftModifier);
        QCOMPARE(poste.Compter("Abscence"), 0);
        QTRY_VERIFY(QToolTip::text().contains("Chebbi"));

        // The click that the refusal asks for is possible: a recorded presence shows its hour also while the others are hidden.
        poste.Cliquer("ChK_H");
        poste.Retirer("Seance1(1)", debut);
        QCOMPARE(Compter(poste.contexte.base, "`Présence` WHERE `Nom`='Chebbi'"), 0);
        poste.Toucher("Seance1(1)", debut);   // now it is hidden too
        QCOMPARE(Compter(poste.contexte.base, "`Présence` WHERE `Nom`='Chebbi'"), 0);
    }

    // Rooms come later; another teacher gives the same lecture to two other classes meanwhile.
    void Une_Absence_Vaut_Pour_Les_Classes_D_Un_Cours_Sans_Salle()
    {
        const auto cours = [](const char* enseignant) {
            Seine seine = Seance_De("Chimie", "", enseignant, "11:20");
            seine.Poser_Commune(true);
            return seine;
        };
        Poste poste([&](Contexte& contexte) {
            for (const auto& [classe, enseignant] : {std::pair(A, "Chebbi"), {B, "Chebbi"}, {"GL2 A", "Amri"}, {"GL2 B", "Amri"}})
                Poser(contexte.base, classe, "Lundi3", cours(enseignant));
        });
        const Reponses oui(QMessageBox::Yes);
        for (const char* enseignant : {"Chebbi", "Baya"}) {   // the second time in a make-up session that stands there
            if (QString(enseignant) == "Baya")
                for (const QString& classe : {A, B})
                    poste.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                        ColonnesSeance::Valeurs(cours(enseignant), classe, {1, 3}, 1) << poste.fenetre->Montre().semaine.dates[0]);
            for (const auto& [genre, nom] : {std::pair("Classe", A), {"Enseignant", QString(enseignant)}, {"Classe", B}}) {
                poste.Montrer(genre, nom);
                emit poste.Case("Seance1(2)")->Demandee(Seance::Absence_Enseignants);
                QCOMPARE(poste.Lire("Abscence", {"Classe", "Enseignant1"}), QString("GL1 A|%1, GL1 B|%1").arg(enseignant));
                emit poste.Case("Seance1(2)")->Demandee(Seance::Absence_Enseignants);
                QCOMPARE(poste.Compter("Abscence"), 0);
            }
        }
    }

    void Marque_Pendant_Qu_Un_Rattrapage_Attend()
    {
        Poste poste;
        poste.Rattraper();
        poste.Toucher("Seance1(1)", debut);
        QVERIFY(poste.Case("Seance1(1)")->Montree().Presence);
        poste.Retirer("Seance1(1)", debut);
        QVERIFY(!poste.Case("Seance1(1)")->Montree().Presence);
        poste.Toucher("Seance1(1)", milieu, Qt::ShiftModifier);
        QVERIFY(poste.Absente("Seance1(1)"));
        poste.Toucher("Seance1(1)", milieu, Qt::ShiftModifier);
        QVERIFY(!poste.Absente("Seance1(1)"));
        QVERIFY(poste.fenetre->Changed() && poste.Case("Seance3(1)")->Montree().RattrapageL);
    }

    void Aucune_Absence_Sans_Son_Rattrapage()
    {
        Poste poste;
        poste.Rattraper();
        poste.contexte.base.Ecrire("CREATE TEMP TRIGGER panne BEFORE INSERT ON `Ratrap` BEGIN SELECT RAISE(ABORT, 'panne'); END");
        QVERIFY(Message([&] { poste.Toucher("Seance3(1)", milieu, Qt::ShiftModifier); }).contains("GL1 A, Mercredi"));
        QCOMPARE(poste.Compter("Abscence"), 0);
        poste.contexte.base.Ecrire("DROP TRIGGER panne");
        poste.Toucher("Seance3(1)", milieu, Qt::ShiftModifier);
        QVERIFY(poste.Absente("Seance3(1)") && !poste.fenetre->Changed());
        QCOMPARE(poste.Compter("Ratrap"), 1);

        QTest::keyPress(poste.fenetre->windowHandle(), Qt::Key_Tab);
        Dans(
            "XSaisie", [&] { poste.Toucher("Seance3(1)", milieu); },
            [](QWidget* saisie) {
                QTest::keyRelease(saisie, Qt::Key_Tab);
                Cliquer(saisie, "KiflaXP3");
            });
        poste.Cliquer("Valider");
        QCOMPARE(poste.Compter("Ratrap") + poste.Compter("Abscence"), 0);
    }

    // Whatever keeps a mark from being made leaves the make-up session to "Valider" and "Annuler".
    void Sans_Marque_Un_Rattrapage_Attend_Encore()
    {
        Poste poste([](Contexte& contexte) { Poser(contexte.base, B, "Mercredi2", Seance_De("Chimie", "Aula", "Amri", "09:45")); });
        poste.Rattraper();   // without a room
        poste.Toucher_Fin("Seance3(1)");
        QTRY_VERIFY(QToolTip::text().contains("salle"));
        for (const auto& [dialogue, touches] :
            {std::pair("Etudiant", Qt::KeyboardModifiers(Qt::ControlModifier)), {"Retard", Qt::ControlModifier | Qt::ShiftModifier}})
            Dans(
                dialogue, [&] { poste.Toucher("Seance3(1)", milieu, touches); }, [](QWidget* ouvert) { ::Cliquer(ouvert, "Command1"); });
        QVERIFY(poste.fenetre->Changed());
        QCOMPARE(poste.Compter("Ratrap"), 0);
        Dans(
            "Retard", [&] { poste.Toucher("Seance3(1)", milieu, Qt::ControlModifier | Qt::ShiftModifier); },
            [](QWidget* retard) {
                QTest::keyClicks(retard->focusWidget(), "5");
                ::Cliquer(retard, "Command1");
            });
        QCOMPARE(poste.Compter("Ratrap") + poste.Compter("Retard"), 2);
        poste.Toucher("Seance3(1)", debut);
        QCOMPARE(poste.Compter("Présence"), 1);
        QVERIFY(!poste.fenetre->Changed());
    }

    void Un_Rattrapage_Ne_Prend_Pas_Une_Salle_Occupee_data()
    {
        QTest::addColumn<QByteArray>("place");
        QTest::addColumn<QString>("heure");
        QTest::addColumn<QString>("salle");
        QTest::newRow("same row") << QByteArray("Mercredi2") << "09:45"
                                  << "";
        QTest::newRow("from the row above") << QByteArray("Mercredi1") << "09:00"
                                            << "";
        QTest::newRow("free") << QByteArray("Mercredi1") << "08:00"
                              << "Aula";
    }
    void Un_Rattrapage_Ne_Prend_Pas_Une_Salle_Occupee()
    {
        QFETCH(QByteArray, place);
        QFETCH(QString, heure);
        Poste poste([&](Contexte& contexte) { Poser(contexte.base, B, place.constData(), Seance_De("Chimie", "Aula", "Amri", heure)); });
        poste.Rattraper();
        poste.Cliquer("Valider");
        QTEST(poste.Lire("Ratrap", {"ifnull(Salle, '')"}), "salle");
        QCOMPARE(poste.Compter("Ratrap"), 1);
    }

    // It may look free, where its lesson belongs to the other week.
    void Une_Place_Prise_Dit_Comment_Rattraper()
    {
        const Poste poste;
        Glisser(poste.fenetre.get(), "Seance1(1)", "Seance1(0)");
        QVERIFY2(Avis().contains("Tab + clic"), qPrintable(Avis()));
    }

    void Demande_Avant_De_Rattraper_Un_Jour_De_Conge()
    {
        Poste poste([](Contexte& contexte) { contexte.base.Ecrire("UPDATE `Conges` SET `Nom`='Fête'"); });
        const QString question = Message([&] { Glisser(poste.fenetre.get(), "Seance1(1)", "Seance3(1)"); }, QMessageBox::No);
        QVERIFY2(question.contains("congé"), qPrintable(question));
        QVERIFY(poste.Case("Seance3(1)")->Montree().Vide() && !poste.fenetre->Changed());

        // Nor is a presence paid on that day: it is said once for each date, and not when one is taken back.
        const auto presence = [&](const char* nom) {
            const Reponses reponses;
            poste.Toucher(nom, debut);
            return reponses.dites.join('\n');
        };
        QVERIFY(presence("Seance1(1)").endsWith("ne sont pas payées."));
        poste.Retirer("Seance1(1)", debut);
        QCOMPARE(poste.Compter("Présence"), 0);
        QCOMPARE(presence("Seance1(1)"), "");
        QCOMPARE(poste.Compter("Présence"), 1);
    }

    // A lesson that is dragged stays where it was; were its make-up to stay as well, both would be paid.
    void Un_Rattrapage_Se_Deplace()
    {
        Poste poste;
        poste.Rattraper();
        poste.Cliquer("Valider");
        poste.contexte.base.Ecrire("UPDATE `Ratrap` SET `ControlC`=1");
        poste.Montrer("Classe", B);
        poste.Montrer("Classe", A);
        poste.contexte.base.Ecrire("INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `HeureD`, `Seance`) "
                                   "SELECT 'Zouari', `Classe`, `DateX`, `Debut`, `Seance` FROM `Ratrap`");
        const auto deplacer = [&] { Glisser(poste.fenetre.get(), "Seance3(1)", "Seance4(2)"); };
        poste.contexte.utilisateur = {"Agent", Utilisateur::Etendu, 3, {}};
        QVERIFY(!Message(deplacer).isEmpty());
        poste.contexte.utilisateur = {};
        Dans("XSaisie", deplacer, [](QWidget* saisie) { Cliquer(saisie, "KiflaXp2"); });   // given up
        QVERIFY(poste.Case("Seance3(1)")->Montree().RattrapageL && !poste.fenetre->Changed());
        poste.Toucher("Seance3(1)", debut);
        Dans("XSaisie", deplacer, [](QWidget* saisie) { Cliquer(saisie, "KiflaXP1"); });
        const QString question = Message([&] { poste.Cliquer("Valider"); }, QMessageBox::Yes);
        QVERIFY2(question.endsWith(" : la présence de Chebbi"), qPrintable(question));   // the roll goes along
        QCOMPARE(poste.Lire("Ratrap", {"Seance", "ControlC"}), "Jeudi3|1");
        QCOMPARE(poste.Lire("Etud_Abs", {"Seance"}), "Jeudi3");

        // The same lesson is made up once more, and the first make-up erased: nobody was called to the second one yet.
        poste.Rattraper();
        poste.Toucher("Seance4(2)", milieu);
        Message([&] { QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key_Delete); }, QMessageBox::Yes);
        QCOMPARE(poste.Lire("Ratrap", {"Seance"}), "Mercredi2");
        QCOMPARE(poste.Compter("Etud_Abs"), 0);
    }

    void Garde_Un_Controle_Et_Son_Absence()
    {
        Poste poste;
        poste.Rattraper();
        poste.Cliquer("Valider");
        poste.contexte.base.Ecrire("UPDATE `Ratrap` SET `ControlC`=1");
        poste.Toucher("Seance3(1)", milieu, Qt::ShiftModifier);

        Attendre("Emploi2");   // a key that is held counts as let go when the focus leaves the program
        QTest::keyPress(poste.fenetre->windowHandle(), Qt::Key_Tab);
        Dans(
            "XSaisie", [&] { poste.Toucher("Seance3(1)", milieu); },
            [](QWidget* saisie) {
                QTest::keyRelease(saisie, Qt::Key_Tab);
                Cliquer(saisie, "KiflaXP1");
            });
        poste.Cliquer("Valider");
        QCOMPARE(poste.Compter("Ratrap", "`ControlC`"), 1);

        // Only the class's timetable can be changed; and a deletion that fails takes nothing with it.
        const auto supprimer = [&] {
            poste.Toucher("Seance3(1)", milieu);
            QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key_Delete);
        };
        poste.Montrer("Enseignant", "Chebbi");
        supprimer();
        QVERIFY(QToolTip::text().contains("Classes"));
        poste.Toucher("Seance3(1)", milieu, Qt::ShiftModifier);
        QVERIFY(QToolTip::text().contains("dans l'emploi de la classe"));
        poste.Montrer("Classe", A);
        poste.contexte.base.Ecrire("CREATE TEMP TRIGGER panne BEFORE DELETE ON `Ratrap` BEGIN SELECT RAISE(ABORT, 'panne'); END");
        Message(supprimer);
        QCOMPARE(poste.Compter("Ratrap") + poste.Compter("Abscence"), 2);
    }

    void Le_Remplacant_N_Est_Pas_L_Absent()
    {
        Poste poste;
        poste.Toucher("Seance1(1)", milieu, Qt::ShiftModifier);
        QVERIFY(poste.Absente("Seance1(1)"));
        poste.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
            ColonnesSeance::Valeurs(Seance_De("Droit", "Aula", "Amri", "09:40"), A, {1, 2}, 1) << poste.fenetre->Montre().semaine.dates[0]);
        poste.Montrer("Classe", B);
        poste.Montrer("Classe", A);
        for (const auto& [genre, nom] : {std::pair("Enseignant", "Amri"), {"Salle", "Aula"}, {"Classe", "GL1 A"}}) {
            poste.Montrer(genre, nom);
            QVERIFY2(poste.Case("Seance1(1)")->Montree().RattrapageL && !poste.Absente("Seance1(1)"), genre);
        }
        poste.Toucher("Seance1(1)", milieu, Qt::ShiftModifier);
        QCOMPARE(poste.Lire("Abscence", {"Enseignant1"}), "Amri, Chebbi");
        poste.Montrer("Salle", "Aula");
        poste.Retirer("Seance1(1)", place_marque.center(), Qt::ShiftModifier);
        QCOMPARE(poste.Lire("Abscence", {"Enseignant1"}), "Chebbi");
        poste.Montrer("Classe", A);
        poste.Toucher("Seance1(1)", debut);
        QCOMPARE(poste.Lire("Présence", {"Nom"}), "Amri");
        poste.Toucher("Seance1(1)", milieu);
        Message([&] { QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key_Delete); }, QMessageBox::Yes);
        QCOMPARE(poste.Compter("Ratrap") + poste.Compter("Présence"), 0);
        QVERIFY(poste.Absente("Seance1(1)"));   // from the lesson that is back
    }

    void Un_Autre_Poste_A_Remplace_L_Enseignant()
    {
        Poste poste;
        Base autre("DSN=MonBrox");
        const auto toucher = [&] { return Message([&] { poste.Toucher("Seance1(1)", debut); }); };
        const auto noter = [&](const char* sql) { autre.Ecrire(sql, {poste.fenetre->Montre().semaine.dates[0]}); };
        for (const char* sql : {"UPDATE `Emplois` SET `Enseignant1`='Baya' WHERE `Seance`='Lundi2' AND ?<>''",
                 "INSERT INTO `Ratrap` (`Classe`, `Seance`, `Tranche`, `Matière`, `Enseignant1`, `Debut`, `Durée`, `DateX`) "
                 "VALUES ('GL1 A', 'Lundi2', 1, 'Droit', 'Amri', '09:40', 90, ?)",
                 "UPDATE `Ratrap` SET `Enseignant1`='Chebbi' WHERE `DateX`=?", "DELETE FROM `Ratrap` WHERE `DateX`=?"}) {
            noter(sql);
            QVERIFY2(toucher().contains("un autre poste"), sql);
            QCOMPARE(poste.Compter("Présence"), 0);
        }
        poste.Toucher("Seance1(1)", debut);
        QCOMPARE(poste.Lire("Présence", {"Nom"}), "Baya");
    }

    // While a question waits for its answer: nothing is stored, and the sheet stays open with its ticks.
    void Un_Autre_Poste_Deplace_La_Seance_Pendant_La_Question()
    {
        for (const char* table : {"Emplois", "Ratrap"}) {
            Poste poste;
            Base autre("DSN=MonBrox");
            if (Base::Egaux(table, "Ratrap")) {
                autre.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                    ColonnesSeance::Valeurs(Seance_De("Droit", "Aula", "Amri", "08:00"), A, {1, 1}, 1)
                        << poste.fenetre->Montre().semaine.dates[0]);
                autre.Ecrire("UPDATE `Ratrap` SET `Enseignant2`='Baya'");
                poste.Montrer("Classe", B);
                poste.Montrer("Classe", A);
            }
            const QString deplacer = "UPDATE " + Base::Nom(table) + " SET `Seance`='Mardi3' WHERE `Seance`='Lundi1'";
            const QString rendre = "UPDATE " + Base::Nom(table) + " SET `Seance`='Lundi1' WHERE `Seance`='Mardi3'";
            const auto noter = [&](const char* dialogue, const QPoint& point, Qt::KeyboardModifiers touches, const auto& cocher) {
                const QString dit = Message([&] {
                    Dans(
                        dialogue, [&] { poste.Toucher("Seance1(0)", point, touches); },
                        [&](QWidget* ouvert) {
                            cocher(ouvert);
                            autre.Ecrire(deplacer);
                            Cliquer(ouvert, "Command1");
                            Laisser_Finir();   // the message has been read
                            if (ouvert->isVisible())
                                static_cast<QDialog*>(ouvert)->done(0);
                        });
                });
                QVERIFY2(dit.contains("un autre poste"), dialogue);
                autre.Ecrire(rendre);
                poste.Montrer("Classe", B);
                poste.Montrer("Classe", A);
            };
            const auto tous = [](QWidget* feuille) { Cliquer(feuille, "Label_Cl"); };
            const auto premier = [](QWidget* choix) { Controle<QListWidget>(choix, "List1")->item(0)->setCheckState(Qt::Checked); };
            noter("Etudiant", milieu, Qt::ControlModifier, tous);
            noter("Retard", milieu, Qt::ControlModifier | Qt::ShiftModifier,
                [](QWidget* retard) { QTest::keyClicks(retard->focusWidget(), "5"); });
            noter("Abs_Ens", debut, {}, premier);
            noter("Abs_Ens", milieu, Qt::ShiftModifier, premier);
            for (const char* marques : {"Etud_Abs", "Retard", "Présence", "Abscence"})
                QCOMPARE(poste.Compter(marques), 0);
        }
    }

    void Un_Autre_Poste_Note_La_Seance_Non_Tenue_Pendant_La_Question()
    {
        Poste poste;
        const Reponses non(QMessageBox::No);
        Dans(
            "Abs_Ens", [&] { poste.Toucher("Seance1(0)", debut); },
            [&](QWidget* choix) {
                Controle<QListWidget>(choix, "List1")->item(0)->setCheckState(Qt::Checked);
                const SeancePointee ou{A, "Analyse", {1, 1}, poste.fenetre->Montre().semaine.dates[0], {480, 90}};
                Pointages(poste.contexte.base, 0).Set_Absence_Globale({{ou, {"Aula", {"Amri", "Baya"}}}}, true);
                ::Cliquer(choix, "Command1");
            });
        QVERIFY(non.dites.join('\n').contains("non tenue"));
        QCOMPARE(poste.Compter("Présence"), 0);
    }

    // Its lessons are shorter. The window has been open since before, and stays in front.
    void Un_Autre_Poste_Ajoute_Le_Ramadan()
    {
        Poste poste;
        Base autre("DSN=MonBrox");
        const QDate lundi = poste.fenetre->Montre().semaine.dates[0];
        const auto ajouter = [&] {
            autre.Ecrire(
                "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', ?, ?)", {lundi, lundi.addDays(27)});
        };
        Poser(autre, A, "Lundi2", Seance_De("Droit", "Aula", "Chebbi", "09:00", 60), 3);

        poste.Montrer("Enseignant", "Chebbi");
        ajouter();
        QVERIFY(Message([&] { poste.Toucher("Seance1(1)", debut); }).contains("les horaires"));
        QCOMPARE(poste.Compter("Présence"), 0);
        poste.Toucher("Seance1(1)", debut);
        QCOMPARE(poste.Lire("Présence", {"Debut", "Durée"}), "09:00|60");

        poste.Montrer("Classe", A);
        for (const char* change :
            {"DELETE FROM `Tranche` WHERE `Ident`=3", "UPDATE `Seances` SET `Horaire1`='08h05' WHERE `Seance` LIKE '%1'",
                "UPDATE `Tranche` SET `Debut`=date(`Debut`, '-7 days') WHERE `Ident`=1"}) {   // the last one: week A is B
            poste.Rattraper();
            autre.Ecrire(change);
            QVERIFY2(Message([&] { poste.Toucher("Seance1(1)", milieu, Qt::ShiftModifier); }).contains("les horaires"), change);
            QVERIFY2(Message([&] { poste.Cliquer("Valider"); }).contains("les horaires"), change);
            QCOMPARE(poste.Compter("Abscence") + poste.Compter("Ratrap"), 0);
            poste.Cliquer("KiFlaXP1");
            QCOMPARE(poste.fenetre->Montre().semaine.dates[0], lundi);
        }
        // What doesn't touch this week is in nobody's way.
        poste.Rattraper();
        autre.Ecrire("UPDATE `Tranche` SET `Tranche`=`Tranche` || ' bis', `Fin`=date(`Fin`, '+7 days')");
        poste.Cliquer("Valider");
        QCOMPARE(poste.Compter("Ratrap"), 1);
    }

    void Un_Rattrapage_Efface_Emporte_Ses_Marques()
    {
        Poste poste;
        poste.Rattraper();
        poste.Cliquer("Valider");
        const auto marquer = [&](const char* nom) {
            poste.Toucher(nom, debut);
            poste.Toucher_Fin(nom);
            Dans(
                "Etudiant", [&] { poste.Toucher(nom, milieu, Qt::ControlModifier); },
                [](QWidget* feuille) {
                    Cliquer(feuille, "Label_Cl");
                    Cliquer(feuille, "Command1");
                });
        };
        marquer("Seance1(1)");
        const auto marques = [&] { return poste.Compter("Présence") + poste.Compter("AbsenceG") + poste.Compter("Etud_Abs"); };
        const int de_la_lecon = marques();
        marquer("Seance3(1)");
        QVERIFY(marques() > de_la_lecon + 2);
        const auto avec_le_rattrapage = marques();
        const auto supprimer = [&] {
            poste.Toucher("Seance3(1)", milieu);
            QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key_Delete);
        };
        const auto vider = [&] {
            Attendre("Emploi2");
            QTest::keyPress(poste.fenetre->windowHandle(), Qt::Key_Tab);
            Dans(
                "XSaisie", [&] { poste.Toucher("Seance3(1)", milieu); },
                [](QWidget* saisie) {
                    QTest::keyRelease(saisie, Qt::Key_Tab);
                    Cliquer(saisie, "KiflaXP3");
                });
            poste.Cliquer("Valider");
        };
        for (const std::function<void()>& chemin : std::initializer_list<std::function<void()>>{supprimer, vider}) {
            const QString question = Message(chemin, QMessageBox::No);
            QVERIFY2(question.contains("la présence de Chebbi"), qPrintable(question));
            QCOMPARE(poste.Compter("Ratrap", "Seance='Mercredi2'"), 1);
            QCOMPARE(marques(), avec_le_rattrapage);
            if (poste.fenetre->Changed())
                poste.Cliquer("KiFlaXP1");
            QVERIFY(poste.Case("Seance3(1)")->Montree().RattrapageL && !poste.fenetre->Changed());
        }
        const QString question = Message(supprimer, QMessageBox::Yes);
        QVERIFY2(question.contains("l'appel (absents : "), qPrintable(question));
        QCOMPARE(poste.Compter("Ratrap"), 0);
        QCOMPARE(marques(), de_la_lecon);
    }

    void Ne_Retire_Que_Ce_Que_La_Question_Nomme()
    {
        Poste poste;
        poste.Toucher("Seance1(1)", milieu, Qt::ShiftModifier);
        poste.Montrer("Salle", "Aula");
        QTimer autre_poste;
        connect(&autre_poste, &QTimer::timeout, [&] {
            if (QApplication::activeModalWidget())
                poste.contexte.base.Ecrire("UPDATE `Abscence` SET `Enseignant2`='Amri'");
        });
        autre_poste.start(1);
        QVERIFY(poste.Retirer("Seance1(1)", place_marque.center(), Qt::ShiftModifier).startsWith("Retirer l'absence de Chebbi ?\n"));
        QCOMPARE(poste.Lire("Abscence", {"Enseignant1", "Enseignant2"}), "Chebbi|Amri");
    }

    // He sees who is recorded, and may add a colleague.
    void Un_Agent_Ajoute_Sans_Retirer()
    {
        Poste poste([](Contexte& contexte) { contexte.utilisateur = {"Agent", Utilisateur::Etendu, 3, {}}; });
        const Qt::KeyboardModifiers maj = Qt::ShiftModifier;
        QCOMPARE(poste.Cocher("Seance1(0)", debut, {}, {"Amri"}), QStringList());
        QCOMPARE(poste.Cocher("Seance1(0)", debut, {}, {"Amri", "Baya"}), QStringList{"Amri"});
        QCOMPARE(poste.Lire("Présence", {"Nom"}), "Amri, Baya");
        poste.contexte.base.Ecrire("DELETE FROM `Présence`");
        QCOMPARE(poste.Cocher("Seance1(0)", milieu, maj, {"Baya"}), QStringList());
        QCOMPARE(poste.Cocher("Seance1(0)", milieu, maj, {"Amri", "Baya"}), QStringList{"Baya"});
        QCOMPARE(poste.Lire("Abscence", {"Classe", "Enseignant1", "Enseignant2"}), "GL1 A|Amri|Baya, GL1 B|Amri|Baya");
        poste.Toucher("Seance1(1)", debut);
        poste.Toucher("Seance1(1)", debut);
        QTRY_VERIFY(QToolTip::text().contains("peuvent retirer"));
        QCOMPARE(poste.Lire("Présence", {"Nom"}), "Chebbi");
    }

    void Dit_Au_Directeur_Pourquoi_Rien_N_Est_Note()
    {
        Poste poste([](Contexte& contexte) { contexte.utilisateur = {"Directeur", Utilisateur::Etendu, 1, {}}; });
        for (const auto& [point, touches] : {std::pair(milieu, Qt::ShiftModifier), {debut, Qt::NoModifier}}) {
            QToolTip::hideText();
            QTRY_VERIFY(!QToolTip::isVisible());
            poste.Toucher("Seance1(1)", point, touches);
            QVERIFY(QToolTip::text().startsWith("Votre privilège ne permet pas"));
        }
        QCOMPARE(poste.Compter("Abscence") + poste.Compter("Présence"), 0);
    }

    void Dit_Les_Gestes_Et_La_Seance_Concernee()
    {
        Poste poste([](Contexte& contexte) { contexte.textes.langue = Langue::Anglais; });
        for (const auto& [nom, point, mot] :
            {std::tuple("Seance1(1)", milieu, "roll call"), {"Seance1(1)", debut, "was there"}, {"Seance2(1)", milieu, "drag a session"}}) {
            QHelpEvent aide(QEvent::ToolTip, point, poste.Case(nom)->mapToGlobal(point));
            QApplication::sendEvent(poste.Case(nom), &aide);
            QVERIFY2(QToolTip::text().contains(mot), mot);
        }
        const Qt::KeyboardModifiers ctrl = Qt::ControlModifier;
        for (const auto& [dialogue, nom, touches] :
            {std::tuple("Etudiant", "Lab_Abs", ctrl), {"Retard", "Lab_Retard", ctrl | Qt::ShiftModifier}}) {
            bool dessus = false;
            Dans(
                dialogue, [&] { poste.Toucher("Seance1(1)", milieu, touches); },
                [&](QWidget* ouvert) {
                    dessus = poste.Case("Seance1(1)")->geometry().contains(Trouver(poste.fenetre.get(), nom)->geometry().center());
                    ouvert->close();
                });
            QVERIFY(dessus && !poste.fenetre->findChild<QLabel*>(nom));
        }
    }
};

ESSAI(test_marques)
#include "test_marques.moc"
