#include "common/school/Etablissement.h"
#include "controls/week/TitreEmploi.h"
#include "exam/window/PanneauChoix.h"
#include "tests/Essai.h"
#include "tests/exam/FenetreExamens.h"
#include "tests/ToutLeReste.h"

#include <QCheckBox>
#include <QFontDialog>
#include <QInputDialog>
#include <QScreen>

namespace
{
// Two classes share an exam on Monday; the first has a long one on Tuesday, and a test in the second semester.
struct Session : FenetreExamens
{
    Session()
    {
        Poser({.classe = "GL1 B", .place = "Lundi2", .matiere = "Analyse", .salles = {"S 3"}, .surveillants = {"Haddad"}, .commune = true});
        Poser({.classe = "GL1 A",
            .place = "Lundi2",
            .matiere = "Analyse",
            .salles = {"S 2", "", "S 3"},
            .surveillants = {"N'Diaye", "Haddad"},
            .responsables = {"Gharbi", "Jaziri", "Khelifi\\Trabelsi"},
            .commune = true});
        Poser({.classe = "GL1 A", .place = "Mardi1", .matiere = "Droit", .debut = "08h30", .duree = 120});
        Poser({.classe = "GL1 A", .place = "Jeudi3", .matiere = "Chimie", .tranche = 2, .semaine = SemaineExamen::Controle2});
    }

    void Montrer(const QString& vue, const QString& nom) const
    {
        Cliquer(vue);
        Choisir("Combo2", nom);
    }
    QString Texte(const QString& etiquette) const { return Trouver<QLabel>(etiquette)->text(); }
    QStringList Noms() const { return Bureau().choix.Noms(); }
    void Deplacer() const { Glisser("Mardi1", "Vendredi1"); }
    // The user comes back from another program, and somebody has changed the timetable.
    void Revenir_Apres(const char* changement) const
    {
        fenetre->showMinimized();
        QTRY_VERIFY(!QGuiApplication::focusWindow());
        Base("DSN=MonBrox").Ecrire(changement);
        fenetre->showMaximized();
        fenetre->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(fenetre.get()));
    }
};

// Does what asks for a text; no answer cancels.
void Repondre(const std::function<void()>& acte, const std::optional<QString>& reponse)
{
    Dans({}, acte, [&](QWidget* dialogue) {
        auto* question = qobject_cast<QInputDialog*>(dialogue);
        question->setTextValue(reponse.value_or("ignored"));
        question->done(reponse ? QDialog::Accepted : QDialog::Rejected);
    });
}
}

class TestExamen2 : public QObject
{
    Q_OBJECT

private slots:
    // Where the school's week begins on Sunday, so do its exam weeks.
    void Un_Dimanche_A_Ses_Examens()
    {
        FenetreExamens e;
        e.contexte.base.Ecrire("UPDATE `Etablissement` SET `FirstDay`=1");
        e.contexte.etablissement.Premier_Jour = 1;
        e.Ouvrir();
        QCOMPARE(e.Bureau().emploi.semaine.dates[0], QDate(2027, 1, 31));
        QCOMPARE(e.Bureau().emploi.Date(SemaineExamen::Examen1, 1), QDate(2027, 2, 1));
        e.Poser({.classe = "GL1 A", .place = "Mardi1", .matiere = "Droit"});
        e.fenetre->Choisir_Nom("GL1 B");
        e.fenetre->Choisir_Nom("GL1 A");
        e.Glisser("Mardi1", "Dimanche1");
        e.Cliquer("Valider");
        QCOMPARE(e.Compter("EXAMEN", "`Seance`='Dimanche1' AND `Jour`=7 AND `Matière`='Droit'"), 1);
        QCOMPARE(e.Lignes("Dimanche1"), "Droit |  | ");
    }

    // An older file has exams on the Saturday that a week from Sunday lacks. They are shown, as they were, until that day is free.
    void Le_Jour_Qui_Manque_Reste_Montre_Tant_Qu_Il_A_Des_Examens()
    {
        Session e;
        e.Poser({.classe = "GL1 A", .place = "Samedi2", .matiere = "Chimie"});
        e.contexte.base.Ecrire("UPDATE `Etablissement` SET `FirstDay`=1");
        e.contexte.etablissement.Premier_Jour = 1;
        e.Ouvrir();
        QCOMPARE(e.Lignes("Samedi2"), "Chimie |  | ");
        QCOMPARE(e.Bureau().emploi.dates[SemaineExamen::Examen1], QDate(2027, 2, 1));   // a Monday, as it was announced
        e.Glisser("Samedi2", "Vendredi2");
        e.Cliquer("Valider");
        e.Choisir("Combo2", "GL1 B");
        e.Choisir("Combo2", "GL1 A");
        QCOMPARE(e.Bureau().emploi.semaine.Jour(0), 7);
        QCOMPARE(e.Lignes("Vendredi2"), "Chimie |  | ");
    }

    // The user hears of the classes that he doesn't see. It is one act all the same, and taken back at one press.
    void Un_Examen_Commun_Se_Deplace_Apres_Une_Question()
    {
        Session e;
        e.Ouvrir();
        QVERIFY(Message([&] { e.Glisser("Lundi2", "Vendredi2"); }, QMessageBox::Yes).contains("« Analyse » aussi pour GL1 B"));
        QCOMPARE(e.Bureau().emploi.brouillon.Nombre_En_Attente(), 2);
        e.Cliquer("KiFlaXP1");
        QVERIFY(!e.Bureau().Changed());
        QCOMPARE(e.Lignes("Lundi2"), "Analyse | N'Diaye/Haddad | S 2/S 3");
    }

    void Chaque_Vue_Montre_Ses_Lignes()
    {
        Session e;
        e.Ouvrir();
        const QByteArray fichier = Fichiers::Lire(e.banc.Chemin("Brox.mdb"));
        QCOMPARE(e.Texte("Label2") + e.Texte("Label4"), "Epreuves de la Classe :GL1 A");
        QCOMPARE(e.Lignes("Lundi2"), "Analyse | N'Diaye/Haddad | S 2/S 3");
        QVERIFY(!e.Case("Lundi2")->Disposition().commune.isNull() && e.Case("Mardi1")->Disposition().commune.isNull());
        QVERIFY(e.Case("Samedi3")->isVisible() && !e.Case("Samedi4")->isVisible());

        e.Montrer("Salle", "S 3");
        e.Cliquer("Salle");   // once more: it is no other choice
        QCOMPARE(e.Texte("Label2") + e.Texte("Label4"), "Examens à la Salle :S 3");
        QCOMPARE(e.Lignes("Lundi2"), "Analyse | N'Diaye/Haddad | GL1 A/GL1 B");
        QCOMPARE(e.Lignes("Mardi1"), "");

        e.Montrer("Enseignant", "Haddad");
        QCOMPARE(e.Texte("Label2") + e.Texte("Label4"), "Surveillances de :Mr Haddad Amel");
        QCOMPARE(e.Texte("Label13"), "Assistant ( contractuel )");
        QCOMPARE(e.Lignes("Lundi2"), "Analyse | GL1 A/GL1 B | S 2/S 3");
        QCOMPARE(e.Case("Lundi2")->Montree().seine.Enseignant(), "N'Diaye");   // the record is as it is stored
        QVERIFY(e.Case("Lundi2")->Disposition().type.isNull());
        e.Cliquer("TSeance");
        QVERIFY(!e.Case("Lundi2")->Disposition().type.isNull());

        e.Cliquer("OpResp");
        QCOMPARE(e.Texte("Label2"), "Examens de:");
        QCOMPARE(e.Lignes("Lundi2"), "");
        e.Choisir("Combo2", "Trabelsi");
        QCOMPARE(e.Lignes("Lundi2"), "Analyse | GL1 A | S 2/S 3");
        e.Cliquer("Classe");
        QCOMPARE(e.Lignes("Lundi2"), "Analyse | Gharbi/Jaziri/Khelifi/Trabelsi | S 2/S 3");
        QVERIFY(Fichiers::Lire(e.banc.Chemin("Brox.mdb")) == fichier);
    }

    void Un_Nom_Se_Tape_Sur_La_Semaine()
    {
        Appliquer_Apparence(*qApp, Langue::Francais);   // lists take the blank of a name
        Session e;
        e.Ouvrir();
        const auto taper = [](const char* nom) {
            for (; *nom; ++nom)
                QTest::keyClick(QApplication::focusWidget(), *nom);
        };
        const auto montre = [&] { return e.Bureau().choix.Nom(); };
        e.Case("Lundi2")->setFocus();
        taper("gl1 b");
        QCOMPARE(montre(), "GL1 B");
        e.Cliquer("Enseignant");
        taper("had");
        QCOMPARE(montre(), "Haddad");
        e.Montrer("Classe", "GL1 A");
        e.Deplacer();
        QVERIFY(Message([&] { taper("g"); }).startsWith("Validez ou annulez d'abord"));
        QCOMPARE(montre(), "GL1 A");
        QTest::keyClick(e.fenetre->windowHandle(), Qt::Key_L, Qt::AltModifier);
        QTRY_COMPARE(e.Compter("EXAMEN", "`Classe`='GL1 A' AND `Seance`='Vendredi1'"), 1);
    }

    // After a look at a supervisor, the next change goes to the class that the user was working on.
    void Revient_A_Qui_Etait_Montre()
    {
        Session e;
        e.Ouvrir();
        QStringList montres;
        for (const int tour : {1, 2})
            for (const char* genre : {"Classe", "Enseignant", "Salle"}) {
                e.Cliquer(genre);
                if (tour == 1)
                    e.Choisir("Combo2", e.Noms().last());
                montres << e.Texte("Label4");
            }
        QCOMPARE(montres.mid(3), montres.mid(0, 3));
    }

    void Le_Departement_Restreint_Classes_Et_Enseignants()
    {
        Session e;
        e.contexte.base.Ecrire("UPDATE `Classe` SET `Département`='MAT' WHERE `Nom`='RT1 B'");
        e.Ouvrir();
        e.Cliquer("ElemDep");
        QTRY_VERIFY(e.Trouver("Combo1")->isVisible());
        e.Choisir("Combo1", "MAT - Mathématiques");
        QCOMPARE(e.Noms(), QStringList{"RT1 B"});
        e.Cliquer("Enseignant");
        QVERIFY(e.Noms().contains("Haddad") && !e.Noms().contains("Gharbi"));
        e.Cliquer("Salle");
        QCOMPARE(e.Noms().size(), e.Compter("Salle"));

        e.Cliquer("Classe");
        e.Choisir("Combo1", "LAN - Langues");
        Cliquer(e.Case("Lundi1")->parentWidget(), e.Case("Lundi1")->geometry().center());
        QVERIFY(e.Noms().isEmpty() && !e.Case("Lundi1")->isVisible());   // nothing can be entered for nobody
    }

    void Une_Epreuve_Se_Tient_A_Son_Heure()
    {
        Session e;
        e.Ouvrir();
        const auto place = [&](const char* code) { return e.Case(code)->Place(); };
        const int seance = place("Lundi2").top() - place("Lundi1").top();   // 105 minutes
        QVERIFY(qAbs(place("Mardi1").top() - place("Lundi1").top() - seance * 30 / 105) <= 2);

        e.Cliquer("Chk_Fixe");
        QCOMPARE(place("Mardi1").top(), place("Lundi1").top());
        QVERIFY(qAbs(place("Lundi2").top() - place("Lundi1").bottom()) <= 2);
        QVERIFY(qAbs(place("Lundi4").top() - place("Lundi3").bottom() - place("Lundi1").height() / 6) <= 3);
    }

    void Une_Longue_Epreuve_Laisse_Le_Reste_De_La_Place_Suivante()
    {
        Session e;
        e.Poser({.classe = "GL1 A", .place = "Jeudi1", .matiere = "Chimie", .debut = "08h00", .duree = 195});
        e.Poser({.classe = "GL1 A", .place = "Samedi2", .matiere = "Physique", .debut = "09h00", .duree = 60});
        e.Ouvrir();
        const auto place = [&](const char* code) { return e.Case(code)->Place(); };
        QVERIFY(!e.Case("Jeudi2")->isVisible() && place("Jeudi3").size() == place("Lundi3").size());
        QVERIFY(e.Case("Samedi1")->isVisible() && place("Samedi1").bottom() + 1 == place("Samedi2").top());
        for (int espacement = 0; espacement < 2; ++espacement) {
            QVERIFY(e.Case("Mardi2")->isVisible());
            QCOMPARE(place("Mardi2").top(), place("Mardi1").bottom() + 1);
            QCOMPARE(place("Mardi2").bottom(), place("Mercredi2").bottom());
            e.Cliquer("Chk_Fixe");
        }
        e.Glisser("Samedi2", "Mardi2");
        QVERIFY(e.Lignes("Mardi2").startsWith("Physique"));
    }

    void Periode_Et_Affichage_Se_Retrouvent()
    {
        Session e;
        e.contexte.base.Ecrire("UPDATE `Tranche` SET `Tranche`='Automne' WHERE `Ident`=2");   // before the first by its name
        e.Ouvrir();
        e.Choisir("Combo3", "Automne");
        e.Choisir("Combo10", "2ème Sem. de Contrôle");
        QCOMPARE(e.Lignes("Lundi2") + e.Lignes("Jeudi3"), "Chimie |  | ");
        QVERIFY(e.Bureau().emploi.dossier.endsWith("/P2/Examens"));
        for (const char* boite : {"ChK_E", "ChK_S", "ChK_Vide", "ChK_C", "ChK_H", "Chk_AfGr"})
            e.Cliquer(boite);
        QCOMPARE(e.Lignes("Jeudi3"), "Chimie");
        QVERIFY(!e.Case("Lundi1")->isVisible());
        QCOMPARE(e.Texte("Label4"), "GL1");

        e.fenetre->close();
        e.Ouvrir();
        QCOMPARE(e.Texte("Label11") + e.Texte("Semn"), "21");
        const auto cochee = [&](const char* nom) { return e.Trouver<QCheckBox>(nom)->isChecked(); };
        QVERIFY(cochee("ChK_H") && !cochee("ChK_C") && cochee("ChK_E") && !cochee("ChK_Vide"));
    }

    void Un_Enseignant_Ne_Voit_Que_Ce_Qui_Le_Concerne()
    {
        Session e;
        e.En_Reseau({"Haddad", Utilisateur::Normal, 4, {}});
        e.Ouvrir();
        QCOMPARE(e.Noms(), QStringList{"Haddad"});
        QCOMPARE(e.Lignes("Lundi2"), "Analyse | GL1 A/GL1 B | S 2/S 3");
        QVERIFY(!e.Trouver("Salle")->isEnabled() && !e.Trouver("ElemDep")->isEnabled());
        e.Cliquer("Label8");   // a dialog would never return
        e.Cliquer("Classe");
        QCOMPARE(e.Noms(), (QStringList{"GL1 A", "GL1 B"}));
        e.Revenir_Apres("UPDATE EXAMEN SET Enseignant1='Mrad' WHERE Classe='GL1 B'");
        QCOMPARE(e.Noms(), QStringList{"GL1 A"});
        e.Choisir("Combo10", "2ème Sem. d'Examens");
        QCOMPARE(e.Noms(), QStringList());
    }

    void Les_Changements_Ne_Se_Perdent_Pas_Sans_Question()
    {
        Session e;
        e.Poser({.classe = "GL1 A", .place = "Jeudi1", .matiere = "Gestion"});
        e.Ouvrir();
        const auto semaine
            = [&](const char* nom, QMessageBox::StandardButton reponse) { Message([&] { e.Choisir("Combo10", nom); }, reponse); };
        e.Deplacer();
        QCOMPARE(e.fenetre->windowTitle(), "Examens *");
        for (const char* nom : {"Combo2", "Combo3", "Salle", "OpResp", "ElemDep", "TSeance"})
            QVERIFY2(!e.Trouver(nom)->isEnabled(), nom);
        e.Cliquer("ChK_H");
        semaine("2ème Sem. d'Examens", QMessageBox::Cancel);
        QCOMPARE(Message([&] { e.fenetre->close(); }, QMessageBox::Cancel), "L'emploi du temps a changé. Faut-il le sauvegarder ?");
        QVERIFY(e.fenetre->isVisible() && e.Lignes("Vendredi1").startsWith("Droit"));
        QCOMPARE(e.Trouver<QComboBox>("Combo10")->currentIndex(), 0);

        QVERIFY(Message([&] { e.Glisser("Vendredi1", "Lundi2"); }).startsWith("Plusieurs classes passent cet examen ensemble"));
        e.Glisser("Vendredi1", "Jeudi1");
        QVERIFY(e.Bureau().grille.Seance_Flottante()->isVisible());
        semaine("2ème Sem. d'Examens", QMessageBox::No);
        QVERIFY(!e.Bureau().grille.Seance_Flottante()->isVisible());   // it is still stored: a drop would double it
        e.Choisir("Combo10", "1ère Sem. d'Examens");
        QVERIFY(e.Lignes("Mardi1").startsWith("Droit") && e.Lignes("Vendredi1").isEmpty());

        e.Deplacer();
        e.contexte.base.Ecrire("CREATE TEMP TRIGGER panne BEFORE DELETE ON `EXAMEN` BEGIN SELECT RAISE(ABORT, 'panne'); END");
        Message([&] { e.fenetre->close(); }, QMessageBox::Yes);
        QVERIFY(e.fenetre->isVisible() && e.Bureau().Changed());
        e.contexte.base.Ecrire("DROP TRIGGER panne");
        semaine("2ème Sem. d'Examens", QMessageBox::Yes);
        QCOMPARE(e.Compter("EXAMEN", "`Matière`='Droit' AND `Seance`='Vendredi1' AND `Semaine`=1"), 1);
        QCOMPARE(e.Texte("Semn"), "2");
    }

    void Une_Semaine_Illisible_Ne_Montre_Pas_La_Precedente()
    {
        Session e;
        e.Ouvrir();
        e.contexte.base.Ecrire("ALTER TABLE `EXAMEN` RENAME COLUMN `Semaine` TO `Perdue`");
        Message([&] { e.Choisir("Combo10", "2ème Sem. d'Examens"); });
        e.Cliquer("ChK_H");
        QVERIFY(!e.Case("Lundi2")->isVisible() && !e.Case("Lundi1")->isVisible());
        e.Revenir_Apres("ALTER TABLE `EXAMEN` RENAME COLUMN `Perdue` TO `Semaine`");
        QVERIFY(e.Case("Lundi1")->isVisible());
        e.Choisir("Combo10", "1ère Sem. d'Examens");
        QVERIFY(e.Lignes("Lundi2").startsWith("Analyse"));
    }

    void Titre_Et_Message_Se_Retapent()
    {
        Session e;
        e.Ouvrir();
        const auto titre = [&] { e.Cliquer("Label4"); };
        const auto message = [&] { Cliquer(e.Trouver("Label14")->parentWidget(), {5, 5}); };
        Repondre(titre, "Licence 1");
        Repondre(titre, {});
        Repondre(message, "Session de rattrapage");
        e.Cliquer("Classe");   // the same one is shown again
        e.Choisir("Combo10", "2ème Sem. d'Examens");
        QCOMPARE(e.Texte("Label4") + '/' + e.Texte("Label14"), "Licence 1/Session de rattrapage");
        e.Choisir("Combo2", "GL1 B");
        Repondre(message, {});
        QCOMPARE(e.Texte("Label4") + '/' + e.Texte("Label14"), "GL1 B/");

        const QString long_message = QString("<b>Munissez-vous de votre carte. ").repeated(20);
        Repondre(message, long_message);
        QCoreApplication::processEvents();
        QVERIFY(e.fenetre->minimumSizeHint().width() <= e.fenetre->screen()->size().width());
        QCOMPARE(e.Bureau().titre.Message(), long_message);   // the page gets it whole
    }

    void Le_Zoom_Est_Un_Nombre_Positif()
    {
        Session e;
        e.Ouvrir();
        const auto zoom = [&] { emit e.Bureau().Zoom_Demande(); };
        const int hauteur = e.Case("Lundi1")->height();
        for (const char* faux : {"abc", "0", "-2", "2x", "nan"})
            Repondre(zoom, faux);
        QCOMPARE(e.Case("Lundi1")->height(), hauteur);
        Repondre(zoom, "1,5");
        QTRY_VERIFY(qAbs(e.Case("Lundi1")->height() - hauteur * 3 / 2) <= 2);
    }

    void Les_Touches_Servent_A_Tous()
    {
        Session e;
        e.En_Reseau({"Haddad", Utilisateur::Normal, 4, {}});
        e.Ouvrir();
        const Vodura::Affichage& affichage = e.Bureau().affichage;
        const QImage normale = e.Case("Lundi2")->grab().toImage();
        e.Touche(Qt::Key_F2);
        QVERIFY(e.Case("Lundi2")->grab().toImage() != normale);
        e.Touche(Qt::Key_F4);
        QVERIFY(e.Case("Lundi2")->grab().toImage() == normale);

        const auto decalage = [&](const char* code) { return e.Case(code)->Place().left() - e.Case("Lundi1")->Place().left(); };
        for (int repetition = 0; repetition < 3; ++repetition)
            QTest::keyPress(e.fenetre->windowHandle(), Qt::Key_F10);
        QVERIFY(decalage("Lundi2") == 180 && decalage("Lundi3") == 0);
        QTest::keyRelease(e.fenetre->windowHandle(), Qt::Key_F10);
        QCOMPARE(decalage("Lundi2"), 0);

        Dans(
            {}, [&] { e.Touche(Qt::Key_F8); },
            [](QWidget* dialogue) {
                qobject_cast<QFontDialog*>(dialogue)->setCurrentFont(QFont("Noto Sans Arabic UI"));
                qobject_cast<QFontDialog*>(dialogue)->accept();
            });
        QCOMPARE(e.Trouver("Label4")->font().families().first(), "Noto Sans Arabic UI");
        Attendre("Examen2");
        e.Touche(Qt::Key_F8, Qt::ShiftModifier);
        QCOMPARE(affichage.Style_Fonte, "");
    }

    void Aucune_Autre_Commande_Ne_Perd_Un_Examen()
    {
        Session e;
        e.Ouvrir();
        e.Deplacer();
        Essayer_Tout_Le_Reste(e.fenetre.get(), {"Valider", "KiFlaXP1"}, [&] { return e.Bureau().Changed(); });
    }

    // Changed by others, while the exams stay open.
    void Au_Retour_Les_Noms_Et_Les_Examens_Sont_Ceux_Du_Jour()
    {
        Session e;
        e.Ouvrir();
        Repondre([&] { e.Cliquer("Label4"); }, "Session de rattrapage");
        const Reponses reponses(QMessageBox::Yes);
        Controle<QAbstractButton>(e.fenetre.get(), "Command1")->click();
        const auto* a_placer = Controle<QComboBox>(e.fenetre.get(), "CbMat");
        const int matieres = a_placer->count();
        QVERIFY(matieres > 0);
        e.Revenir_Apres("UPDATE `Enseignant` SET `Email`='jaziri@ecole.tn' WHERE `Nom`='Jaziri'");
        QCOMPARE(a_placer->count(), matieres);
        e.Revenir_Apres("UPDATE EXAMEN SET `Matière`='Chimie' WHERE Seance='Mardi1'");
        QTRY_COMPARE(e.Lignes("Mardi1"), "Chimie |  | ");
        QCOMPARE(a_placer->count(), 0);   // or a subject that has its exam by now would get a second one
        e.Revenir_Apres("UPDATE `Conges` SET `Nom`='Fête'");
        QTRY_COMPARE(e.Bureau().emploi.semaine.feries[0], "Fête");
        QCOMPARE(e.Texte("Label4"), "Session de rattrapage");
        e.Deplacer();
        e.Revenir_Apres("UPDATE `Conges` SET `Nom`='Aïd'");
        QTRY_COMPARE(e.Bureau().emploi.semaine.feries[0], "Aïd");
        QVERIFY(e.Bureau().Changed() && e.Lignes("Vendredi1").startsWith("Chimie"));
        const QWidget* mot = e.Trouver("Ferie(0)");   // what lies below it can be taken away from there
        QVERIFY(mot->isVisible() && mot->parentWidget()->childAt(mot->pos() + mot->mask().begin()->center()) != mot);
        e.Cliquer("KiFlaXP1");

        e.Montrer("Enseignant", "Jaziri");
        e.Cliquer("VerifEns");
        e.Revenir_Apres("UPDATE `Enseignant` SET `Email`='j@ecole.tn' WHERE `Nom`='Jaziri'");
        QTRY_COMPARE(e.Texte("Lab_Email"), "j@ecole.tn");
        QVERIFY(e.Trouver<QAbstractButton>("VerifEns")->isChecked());
        e.Revenir_Apres("INSERT INTO `Refus_Ex` (`Nom`, `Jeudi`, `Tranche`) VALUES ('Jaziri', 1, 1)");
        QTRY_COMPARE(e.Bureau().emploi.semaine.Marque({4, 1}), Icone::Refus);
        e.Revenir_Apres("UPDATE `Enseignant` SET `Nom`='Bouazizi' WHERE `Nom`='Haddad'");
        QTRY_VERIFY(e.Noms().contains("Bouazizi") && !e.Noms().contains("Haddad"));
    }

    void Un_Etudiant_Voit_Les_Examens_De_Sa_Classe()
    {
        Session e;
        e.En_Reseau({"Haddad", Utilisateur::Etudiant, 4, "GL1 A"});
        e.Ouvrir();
        QCOMPARE(e.Noms(), QStringList{"GL1 A"});
        QVERIFY(e.Lignes("Lundi2").startsWith("Analyse") && e.Lignes("Mardi1").startsWith("Droit"));
        e.Glisser("Mardi1", "Vendredi1");
        QVERIFY(!e.Bureau().Changed());
        e.Cliquer("Enseignant");
        QCOMPARE(e.Noms(), QStringList());
    }
};

ESSAI(TestExamen2)
#include "test_examen2.moc"
