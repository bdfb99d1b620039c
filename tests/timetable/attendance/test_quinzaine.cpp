#include "common/run/Cles.h"
#include "common/run/Numerotes.h"
#include "common/school/Pointages.h"
#include "tests/Essai.h"
#include "tests/Seances.h"
#include "tests/timetable/attendance/FenetrePointage.h"
#include "timetable/loads/Charges.h"
#include "timetable/loads/Releve.h"

#include <QMenu>
#include <QSpinBox>
#include <QTableWidget>

namespace
{
constexpr Qt::KeyboardModifiers maj = Qt::ShiftModifier, ctrl = Qt::ControlModifier;

// A school whose weeks alternate. Its semester began on the Wednesday of this week, which is a week A.
struct Secretariat : FenetrePointage
{
    Secretariat()
    {
        Base& base = contexte.base;
        for (const char* table : {"Classe", "Salle", "Enseignant"})
            base.Ecrire("DELETE FROM " + Base::Nom(table));
        for (const char* classe : {"X", "Y"})
            base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES (?)", {classe});
        for (const char* nom : {"Amri", "Baya", "Chebbi", "Dridi"})
            base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES (?)", {nom});
        for (const char* salle : {"Aula", "Labo", "S1", "S2"})
            base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES (?)", {salle});
        for (const char* nom : {"Abid", "Zouari"})
            base.Ecrire("INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Classe`) VALUES (?, ?, 'X')", {nom, nom});
        lundi = Debut_Semaine(QDate::currentDate(), contexte.etablissement.Premier_Jour);
        for (const auto& [tranche, premier, dernier] : {std::tuple(1, 2, 60), {2, 61, 150}})
            base.Ecrire(
                "UPDATE `Tranche` SET `Debut`=?, `Fin`=? WHERE `Ident`=?", {lundi.addDays(premier), lundi.addDays(dernier), tranche});
        base.Ecrire("UPDATE `Conges` SET `Nom`='Fête' WHERE `Jour`=?", {lundi.addDays(4).toString("dd/MM")});

        Seine commune = Seance_De("Analyse", "Aula", "Amri", "08:00");
        commune.Poser_Enseignant(0, 1, "Baya");
        commune.Poser_Commune(true);
        for (const char* classe : {"X", "Y"})
            Placer(classe, "Lundi1", commune);
        Placer("X", "Lundi2", Seance_De("10/20", {{"Chimie", "S1", "Chebbi"}, {"Droit", "S2", "Dridi"}}, "09:40"));
        Placer("X", "Lundi3", Seance_De("10/20", {{"Sport", "Aula", "Chebbi"}, {"", "", ""}}, "11:20"));
        Placer("X", "Mardi1", Seance_De("01/02", {{"TP", "Labo", "Amri"}, {"TD", "S2", "Baya"}}, "08:00"));
        Placer("X", "Mardi2",
            Seance_De("11/12/21/22", {{"Physique", "Labo", "Chebbi"}, {"", "", ""}, {"", "", ""}, {"Physique", "Labo", "Dridi"}}, "09:40"));
        Placer("Y", "Mercredi1", Seance_De("10/20", {{"", "", ""}, {"Grec", "S2", "Chebbi"}}, "08:00"));
        Placer("X", "Mercredi1", Seance_De("10/20", {{"Latin", "S1", "Chebbi"}, {"", "", ""}}, "08:00"));
        Placer("X", "Jeudi1", Seance_De("Musique", "S1", "Amri", "08:00"));
        Placer("X", "Vendredi1", Seance_De("Dessin", "S1", "Baya", "08:00"));
        contexte.reglages.Ecrire(Cles::Montrer_Heure, 1);
        Appliquer_Apparence(*qApp, contexte.textes.langue);
        Ouvrir(true);
        menus.callOnTimeout([this] {
            auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
            if (!menu)
                return;
            for (QAction* entree : menu->actions())
                if (entrees.contains(entree->text()))
                    menu->setActiveAction(entree);
            QTest::keyClick(menu, Qt::Key_Return);
        });
        menus.start(20);
    }

    void Placer(const char* classe, const char* place, Seine seine)
    {
        seine.Poser_Type(1);
        seine.Poser_Type_B(2);
        Poser(contexte.base, classe, place, seine);
    }
    void Toucher_Fin(const char* nom) const { Toucher(nom, {debut.x(), Trouver<Seance>(nom)->height() - debut.y()}); }
    void Appeler(const char* nom, const QString& etudiant) const
    {
        Dans(
            "Etudiant", [&] { Toucher(nom, milieu, ctrl); },
            [&](QWidget* feuille) {
                auto* liste = Controle<QTableWidget>(feuille, "List1");
                const QTableWidgetItem* ligne = liste->findItems(etudiant, Qt::MatchContains).value(0);
                QTest::mouseClick(liste->viewport(), Qt::LeftButton, {}, liste->visualItemRect(ligne).center());
                ::Cliquer(feuille, "Command1");
            });
    }
    QDate lundi;
    QStringList entrees;   // to choose from menus, instead of what they propose
    QTimer menus;
};
}

// Two weeks of attendance, as a secretary notes them from her list: what she clicks is what stands in the file.
class test_quinzaine : public QObject
{
    Q_OBJECT

private slots:
    void Ce_Qui_Est_Clique_Est_Note()
    {
        const Secretariat s;
        const auto semaine_suivante = [&] { s.fenetre->Choisir_Semaine(s.lundi.addDays(7)); };
        s.Montrer("Classe", "X");
        // Week A
        QCOMPARE(s.Cocher("Seance1(0)", debut, {}, {"Amri", "Baya"}), QStringList());
        QCOMPARE(s.Cocher("Seance1(0)", debut, {}, {"Baya"}), (QStringList{"Amri", "Baya"}));   // she wasn't there after all
        s.Toucher("Seance1(0)", milieu, maj);
        const Bulles bulles;
        s.Toucher("Seance1(1)", debut);
        QTRY_VERIFY(bulles.dites.contains("Noté : Chimie, Chebbi"));
        QTRY_VERIFY(std::ranges::none_of(QApplication::topLevelWidgets(), [](const QWidget* bulle) {   // a click reaches the session below
            return bulle->inherits("QTipLabel") && QApplication::widgetAt(bulle->geometry().center()) == bulle;
        }));
        QCOMPARE(Message([&] { s.Toucher("Seance1(1)", debut); }, QMessageBox::No), "Retirer la présence de Chebbi ?");
        QTest::mouseDClick(s.fenetre->windowHandle(), Qt::LeftButton, {}, Sur_Fenetre(s.Trouver<Seance>("Seance1(2)"), debut));
        s.Cocher("Seance2(0)", debut, {}, {"Amri"});
        QCOMPARE(s.Cocher("Seance2(0)", debut, {}, {"Baya"}), QStringList{"Amri"});
        s.Toucher("Seance2(1)", debut);
        s.Toucher("Seance3(0)", debut);
        s.Toucher("Seance4(0)", debut);
        s.Appeler("Seance4(0)", "Zouari");
        QVERIFY(Message([&] { s.Toucher("Seance5(0)", debut); }).contains("congé"));
        // Week B
        semaine_suivante();
        s.Toucher("Seance1(1)", debut);
        s.Appeler("Seance1(1)", "Abid");
        Dans(
            "Retard", [&] { s.Toucher("Seance1(1)", milieu, ctrl | maj); },
            [](QWidget* retard) {
                QCOMPARE(Controle<QComboBox>(retard, "Cb_Enseignant")->count(), 1);
                Controle<QSpinBox>(retard, "Text_R")->setValue(10);
                Cliquer(retard, "Command1");
            });
        for (const char* nom : {"Seance1(2)", "Seance3(0)"})
            for (const auto& [point, touches] :
                {std::pair(debut, Qt::KeyboardModifiers()), {milieu, maj}, {milieu, ctrl}, {milieu, ctrl | maj}})
                QVERIFY(Message([&] { s.Toucher(nom, point, touches); }, QMessageBox::No).contains("a lieu en semaine A ; le "));
        QVERIFY(Message([&] { s.Toucher_Fin("Seance1(2)"); }, QMessageBox::No).contains("Sport"));
        Message([&] { s.Toucher("Seance1(2)", debut); }, QMessageBox::Yes);   // it took place all the same
        QCOMPARE(s.Compter("Présence", "`Matière`='Sport'"), 2);
        QCOMPARE(Message([&] { s.Toucher("Seance1(2)", debut); }, QMessageBox::Yes), "Retirer la présence de Chebbi ?");   // or not
        s.Toucher_Fin("Seance2(1)");
        s.Toucher("Seance4(0)", milieu, maj);
        s.Toucher("Seance4(0)", milieu, maj);   // nobody else can be meant
        QCOMPARE(s.Compter("Abscence", "`Seance`='Jeudi1'"), 0);
        s.Toucher("Seance4(0)", milieu, maj);
        s.Montrer("Enseignant", "Chebbi");
        s.Toucher("Seance3(0)", debut);
        s.Montrer("Classe", "X");
        QVERIFY(!s.Trouver<Seance>("Seance3(0)")->Montree().Presence);   // he is with the other class
        s.Montrer("Salle", "S2");
        QVERIFY(Message([&] { s.Toucher("Seance1(1)", debut); }, QMessageBox::No).contains("Dridi"));

        const auto lire = [&](const QString& table, const char* date, const QString& texte) {
            QStringList lignes;
            for (const Ligne& ligne : s.contexte.base.Lire("SELECT CAST(julianday(" + Base::Nom(date)
                         + ") - julianday(?) AS INTEGER) AS `J`, " + texte + " FROM " + Base::Nom(table) + " ORDER BY `J`, 2",
                     {s.lundi}))
                lignes << ligne.Texte(0) + ' ' + ligne.Texte(1);
            return lignes.join(", ");
        };
        const QString place = "`Seance` || ' ' || `Classe` || ' ' || ";
        QCOMPARE(lire("Présence", "Jour", place + "`Nom` || ' ' || `Matière` || ' ' || `Salle` || ' ' || `TypeS`"),
            "0 Lundi1 X\\Y Amri Analyse Aula 1, 0 Lundi2 X Chebbi Chimie S1 1, 0 Lundi3 X Chebbi Sport Aula 1, "
            "1 Mardi1 X Amri TP Labo 1, 1 Mardi1 X Baya TD S2 1, 1 Mardi2 X Chebbi Physique Labo 1, 2 Mercredi1 X Chebbi Latin S1 1, "
            "3 Jeudi1 X Amri Musique S1 1, 4 Vendredi1 X Baya Dessin S1 1, 7 Lundi2 X Dridi Droit S2 2, 9 Mercredi1 Y Chebbi Grec S2 2");
        QCOMPARE(lire("Abscence", "DateX", place + "`Enseignant1`"), "0 Lundi1 X Baya, 0 Lundi1 Y Baya, 10 Jeudi1 X Amri");
        QCOMPARE(lire("AbsenceG", "Jour", place + "`Salle` || ' ' || `Enseignant1`"), "8 Mardi2 X Labo Dridi");
        QCOMPARE(lire("Etud_Abs", "Jour", place + "`Nom` || ' ' || `Matière`"), "3 Jeudi1 X Zouari Musique, 7 Lundi2 X Abid Droit");
        QCOMPARE(lire("Retard", "Jour", place + "`Nom` || ' ' || `Apres`"), "7 Lundi2 X Dridi 10");
    }

    // The user once chose the week himself, and a presence named the classes of both.
    void Une_Marque_De_L_Autre_Semaine_Se_Retire()
    {
        Secretariat s;
        const auto noter = [&](const char* nom, const char* place, int jour, const char* classes) {
            s.contexte.base.Ecrire("INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`, `Classe`) VALUES (?, ?, ?, ?)",
                {nom, place, s.lundi.addDays(jour), classes});
        };
        noter("Dridi", "Lundi2", 0, "X");
        noter("Chebbi", "Mercredi1", 2, "X\\Y");
        s.contexte.base.Ecrire(
            "INSERT INTO `AbsenceG` (`Salle`, `Enseignant1`, `Seance`, `Jour`, `Classe`) VALUES ('S2', 'Dridi', 'Lundi2', ?, 'X')",
            {s.lundi});
        s.Montrer("Classe", "Y");
        QVERIFY(!s.Trouver<Seance>("Seance3(0)")->Montree().Presence);
        s.Montrer("Classe", "X");
        QVERIFY(s.Trouver<Seance>("Seance3(0)")->Montree().Presence);
        QCOMPARE(Message([&] { s.Toucher("Seance1(1)", debut); }, QMessageBox::Yes), "Retirer la présence de Dridi ?");
        s.Toucher_Fin("Seance1(1)");
        QCOMPARE(s.Compter("AbsenceG"), 0);
        s.Toucher("Seance1(1)", debut);
        QCOMPARE(s.Compter("Présence", "`Seance`='Lundi2' AND `Nom`='Chebbi'"), 1);
        QCOMPARE(s.Compter("Présence"), 2);
    }

    void Un_Appel_De_L_Autre_Semaine_Se_Rouvre()
    {
        Secretariat s;
        s.Montrer("Classe", "X");
        s.Appeler("Seance1(1)", "Abid");
        s.contexte.base.Ecrire("UPDATE `Etud_Abs` SET `Matière`='Droit'");   // the semester began a week later then
        s.Appeler("Seance1(1)", "Abid");                                     // he was there
        QCOMPARE(s.Compter("Etud_Abs"), 0);
        s.Appeler("Seance1(1)", "Zouari");
        QCOMPARE(s.Compter("Etud_Abs", "`Matière`='Chimie'"), 1);
        s.contexte.base.Ecrire("UPDATE `Etud_Abs` SET `Matière`=NULL");   // an older program didn't tell it
        s.Appeler("Seance1(1)", "Abid");
        QCOMPARE(s.Compter("Etud_Abs", "`Matière`='Chimie'"), 1);
    }

    // Chebbi has this week's Monday, but Dridi came.
    void Qui_A_Echange_Sa_Semaine_Se_Note()
    {
        Secretariat s;
        const QStringList info{"Info", "S2", "Dridi"}, optique{"Optique", "Labo", "Chebbi"};
        s.Placer("X", "Mercredi2", Seance_De("11/12/21/22", {info, optique, optique, info}, "09:40"));
        s.Montrer("Classe", "X");
        s.entrees = {"Semaines Paires"};
        for (const auto& [point, touches] : {std::pair(milieu, maj), {debut, Qt::KeyboardModifiers()}}) {
            QVERIFY(Message([&] { s.Toucher("Seance1(1)", point, touches); }, QMessageBox::Yes).startsWith("Droit a lieu en semaine B"));
            QVERIFY(Message([&] { s.Toucher("Seance1(1)", point, touches); }, QMessageBox::Yes).contains("Dridi ?"));   // not meant
        }
        Message([&] { s.Toucher("Seance1(1)", milieu, maj); }, QMessageBox::Yes);
        Message([&] { s.Toucher_Fin("Seance1(1)"); }, QMessageBox::Yes);   // which tells nothing of the absence
        QVERIFY(Message([&] { s.Toucher("Seance1(1)", milieu, maj); }, QMessageBox::Yes).contains("Dridi ?"));
        s.Montrer("Enseignant", "Chebbi");
        for (const size_t non_tenues : {2, 1}) {   // his own by mistake: lists keep that of Dridi
            s.Toucher_Fin("Seance1(1)");
            QCOMPARE(Pointages::Non_Tenues(s.contexte, s.lundi, s.lundi).size(), non_tenues);
        }
        s.Montrer("Classe", "X");
        s.Toucher_Fin("Seance1(1)");
        QCOMPARE(s.Compter("Abscence") + s.Compter("Présence") + s.Compter("AbsenceG"), 0);
        Message([&] { s.Toucher("Seance1(1)", debut); }, QMessageBox::Yes);
        QCOMPARE(s.Compter("Présence", "`Nom`='Dridi' AND `Matière`='Droit' AND `TypeS`=2"), 1);
        const Reponses oui(QMessageBox::Yes);
        s.Cocher("Seance3(1)", debut, {}, {"Chebbi"});   // both are there in either week: nothing to ask
        QCOMPARE(s.Compter("Présence", "`Matière`='Optique' AND `TypeS`=1"), 1);
        s.Appeler("Seance1(1)", "Abid");
        s.entrees = {};
        s.Appeler("Seance1(1)", "Zouari");   // the same roll
        QCOMPARE(s.Compter("Etud_Abs", "`Matière`='Droit'"), 2);
    }

    // Each is with the class that the other one has this week.
    void Deux_Collegues_Echangent_Leurs_Classes()
    {
        Secretariat s;
        const QStringList optique{"Optique", "S1", "Chebbi"}, info{"Info", "S2", "Dridi"};
        s.Placer("X", "Jeudi2", Seance_De("10/20", {optique, info}, "09:40"));
        s.Placer("Y", "Jeudi2", Seance_De("10/20", {info, optique}, "09:40"));
        s.entrees = {"Semaines Paires"};
        for (const char* classe : {"X", "Y"}) {
            s.Montrer("Classe", classe);
            QVERIFY(!s.Trouver<Seance>("Seance4(1)")->Montree().Presence);
            QVERIFY(Message([&] { s.Toucher("Seance4(1)", debut); }, QMessageBox::Yes).contains("a lieu en semaine B"));
            QVERIFY(s.Trouver<Seance>("Seance4(1)")->Montree().Presence);
        }
        QCOMPARE(s.Compter("Présence", "`Classe`='X' AND `Nom`='Dridi' OR `Classe`='Y' AND `Nom`='Chebbi'"), 2);
        QCOMPARE(Message([&] { s.Toucher("Seance4(1)", debut); }, QMessageBox::Yes), "Retirer la présence de Chebbi ?");
        s.Montrer("Classe", "X");
        QCOMPARE(Message([&] { s.Toucher("Seance4(1)", debut); }, QMessageBox::Yes), "Retirer la présence de Dridi ?");
        QCOMPARE(s.Compter("Présence"), 0);
    }

    void Chaque_Groupe_De_L_Autre_Semaine_A_Son_Appel()
    {
        Secretariat s;
        s.Placer("X", "Mercredi2",
            Seance_De("11/12/21/22",
                {{"Chimie", "S1", "Chebbi"}, {"Optique", "S2", "Amri"}, {"Droit", "S1", "Dridi"}, {"Grec", "S2", "Baya"}}, "09:40"));
        s.Montrer("Classe", "X");
        const Reponses oui(QMessageBox::Yes);
        for (const auto& [groupe, absent, matiere] : {std::tuple("Groupe 1", "Abid", "Droit"), {"Groupe 2", "Zouari", "Grec"}}) {
            s.entrees = {"Semaines Paires", groupe};
            s.Appeler("Seance3(1)", absent);
            QCOMPARE(s.Compter("Etud_Abs", QStringLiteral("`Nom`='%1' AND `Matière`='%2'").arg(absent, matiere)), 1);
        }
    }

    // X and Y share its second group.
    void Un_Groupe_Manque_Son_Rattrapage_Seul()
    {
        Secretariat s;
        for (const auto& [classe, premier] : {std::pair("X", "Amri"), {"Y", "Dridi"}})
            s.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                ColonnesSeance::Valeurs(Seance_De("01/02", {{"TP", "Labo", premier}, {"TD", "S2", "Baya"}}, "11:20"), classe, {2, 3}, 1)
                    << s.lundi.addDays(1));
        s.Montrer("Classe", "X");
        s.entrees = {"Groupe 1"};
        s.Toucher("Seance2(2)", milieu, maj);
        QCOMPARE(s.Compter("Abscence", "`Classe`='X' AND `Enseignant1`='Amri'"), 1);
        QCOMPARE(s.Compter("Abscence"), 1);
    }

    void Un_Groupe_Qui_N_A_Pas_Eu_Cours_Ne_Touche_Pas_L_Autre()
    {
        Secretariat s;
        s.contexte.base.Ecrire(
            "INSERT INTO `AbsenceG` (`Salle`, `Enseignant1`, `Seance`, `Jour`, `Classe`) VALUES ('S2', 'Baya', 'Mardi1', ?, 'X')",
            {s.lundi.addDays(1)});
        s.Montrer("Classe", "X");
        QVERIFY(s.Trouver<Seance>("Seance2(0)")->Montree().Absence_Globale);
        const Reponses non(QMessageBox::No);   // to what is asked for Baya alone
        s.Cocher("Seance2(0)", debut, {}, {"Amri"});
        QCOMPARE(s.Compter("Présence", "`Nom`='Amri'"), 1);
        s.Cocher("Seance2(0)", debut, {}, {"Baya"});
        QCOMPARE(s.Compter("Présence"), 1);
    }

    void Une_Seance_Non_Tenue_Nomme_Les_Collegues_Du_Groupe()
    {
        Secretariat s;
        const auto notees = [&](const char* place, const char* collegue) {
            return s.Compter("AbsenceG",
                QStringLiteral("`Seance`='%1' AND `Enseignant1`='Amri' AND ifnull(`Enseignant2`, '')='%2'").arg(place, collegue));
        };
        s.contexte.reglages.Ecrire(Cles::Absence_Globale_Reelle, true);
        const auto payee = [&](bool reelle) {   // of Baya, who teaches with him on Monday and beside him on Tuesday
            s.contexte.reglages.Ecrire(Cles::Presence_Reelle, reelle);
            const Releves releves(s.contexte, {s.lundi, s.lundi.addDays(1)}, Charge::Annee);
            Charges charges(s.contexte);
            QStringList siennes;
            for (const SeanceTenue& seance : releves.Etablir(charges.Dossier("Baya")))
                siennes << seance.matiere + ' ' + seance.Texte_Marque();
            return siennes.join(", ");
        };
        s.Montrer("Classe", "X");
        for (const char* nom : {"Seance1(0)", "Seance2(0)"})
            s.Cocher(nom, debut, {}, {"Baya"});
        s.Montrer("Enseignant", "Amri");
        QVERIFY(Message([&] { s.Toucher_Fin("Seance1(0)"); }, QMessageBox::Yes).contains("Baya"));
        s.Toucher_Fin("Seance2(0)");
        QVERIFY(notees("Lundi1", "Baya") == 1 && notees("Mardi1", "") == 1);
        for (const bool reelle : {true, false})
            QCOMPARE(payee(reelle), "Analyse Absence Col.R, TD ");
        s.contexte.base.Ecrire("UPDATE `AbsenceG` SET `Enseignant2`=NULL");   // such a mark once named one of them
        s.Montrer("Enseignant", "Baya");
        QVERIFY(!s.Trouver<Seance>("Seance2(0)")->Montree().Absence_Globale);
        Message([&] { s.Toucher_Fin("Seance1(0)"); }, QMessageBox::Yes);
        QVERIFY(notees("Lundi1", "") == 0 && notees("Mardi1", "") == 1);
    }

    void Une_Bulle_Dit_Quel_Groupe_Est_Note()
    {
        Secretariat s;
        const QStringList info{"Info", "S2", "Dridi"}, optique{"Optique", "Labo", "Chebbi"};
        s.Placer("X", "Mercredi2", Seance_De("11/12/21/22", {info, optique, optique, info}, "09:40"));
        s.Montrer("Classe", "X");
        Bulles bulles;
        s.Cocher("Seance3(1)", debut, {}, {"Chebbi"});
        QTRY_VERIFY(bulles.dites.contains("Noté : Optique, Chebbi"));

        s.entrees = {"Groupe 2"};
        s.Toucher("Seance3(1)", milieu, maj);
        QTRY_VERIFY(!bulles.dites.filter("La présence de Chebbi est notée").isEmpty());
        bulles.dites.clear();
        Message([&] { s.Toucher_Fin("Seance3(1)"); }, QMessageBox::Yes);
        QTRY_VERIFY(bulles.dites.contains("Noté : Optique, Chebbi"));

        s.Placer("X", "Jeudi2", Seance_De("11/12/21/22", {info, optique, optique, info}, "09:40"));
        s.Montrer("Classe", "X");
        s.entrees = {"Groupe 1"};
        s.Toucher("Seance4(1)", milieu, maj);
        s.Cocher("Seance4(1)", debut, {}, {"Chebbi", "Dridi"});
        QCOMPARE(s.Compter("Présence", "`Seance`='Jeudi2'"), 1);
        const QString refus = s.contexte.textes.Texte(Numerote::Deja_Absent).replace("%1", "Dridi");
        QTRY_COMPARE(bulles.dites.value(bulles.dites.size() - 1), refus);
    }
};

ESSAI(test_quinzaine)
#include "test_quinzaine.moc"
