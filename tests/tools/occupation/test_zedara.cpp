#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "controls/output/Toile.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Imprimerie.h"
#include "tests/Seances.h"
#include "tests/school/Epreuves.h"
#include "tools/occupation/FenetreOccupation.h"

#include <QCheckBox>
#include <QDateEdit>
#include <QFontDatabase>
#include <QFontDialog>
#include <QProcess>
#include <QSpinBox>
#include <QTabWidget>

namespace
{
// 21 rooms; two classes share the first one, which is too small for them, on Tuesdays.
struct Essai : FenetreEssai<Zedara::FenetreOccupation>
{
    Essai()
    {
        Base& base = contexte.base;
        for (int i = 10; i <= 30; ++i)
            base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES (?, 30)", {QStringLiteral("S%1").arg(i)});
        base.Ecrire("INSERT INTO `Classe` (`Nom`, `Capacite`) VALUES ('G1', 20), ('G2', 25)");
        base.Ecrire("UPDATE `Tranche` SET `Debut`=?, `Fin`=?", {QDate::currentDate().addDays(-30), QDate::currentDate().addDays(30)});
        for (const char* classe : {"G1", "G2"})
            Poser(base, classe, "Mardi1", Seance_De("Analyse", "S10", "Haddad", "08:00"));
        Ouvrir();
        Choisir("CbJour", "Mardi");
    }

    void Cliquer_Sur(const QRect& place, Qt::KeyboardModifiers touches = {}) const
    {
        auto* toile = Trouver<Toile>("Grille");
        ::Cliquer(toile->viewport(), toile->Sur_Ecran(place.center()), touches);
    }
    void Double_Cliquer_Sur(const QRect& place, Qt::KeyboardModifiers touches) const
    {
        auto* toile = Trouver<Toile>("Grille");
        const QPoint point = toile->viewport()->mapTo(fenetre.get(), toile->Sur_Ecran(place.center()));
        QTest::mouseDClick(fenetre->windowHandle(), Qt::LeftButton, touches, point);
    }
    const Zedara::Zone& Zone() const { return fenetre->Zones().at(0); }
    bool Ecrit(QStringView cle) const { return !contexte.reglages.Lire(u"Settings", cle).isEmpty(); }
};
}

class TestZedara : public QObject
{
    Q_OBJECT

private slots:
    void Note_Les_Absences_A_La_Date_Montree()
    {
        Essai e;
        const QDate mardi = Debut_Semaine(QDate::currentDate(), 0).addDays(1);
        QCOMPARE(Message([&] { e.Cliquer_Sur(e.Zone().alerte); }).simplified(), "G1 Haddad G2 Haddad");
        e.Cliquer_Sur(e.Zone().boite);
        QCOMPARE(e.Compter("Abscence") + e.Compter("Etud_Abs"), 0);
        e.Double_Cliquer_Sur(e.Zone().boite, Qt::ShiftModifier);   // does not take it back at once
        QCOMPARE(e.Compter("Abscence", "`DateX`='" + mardi.toString(Qt::ISODate) + "'"), 2);
        const auto retirer = [&](QMessageBox::StandardButton reponse) {
            return Message([&] { e.Cliquer_Sur(e.Zone().boite, Qt::ShiftModifier | Qt::ControlModifier); }, reponse);
        };
        QCOMPARE(retirer(QMessageBox::No), "Retirer l'absence de Haddad ?");
        QVERIFY(e.Compter("Abscence") == 2 && e.Compter("Etud_Abs") == 0);
        retirer(QMessageBox::Yes);
        QVERIFY(e.Compter("Abscence") == 0 && e.Compter("Etud_Abs") == 2);

        e.Cliquer("Check2");
        e.Trouver<QDateEdit>("DTPicker1")->setDate(mardi.addDays(71));
        QCOMPARE(e.Trouver<QComboBox>("CbJour")->currentText(), "Mercredi");
        e.Choisir("CbJour", "Mardi");
        QVERIFY(Message([&] { e.Cliquer_Sur(e.Zone().boite, Qt::ShiftModifier); }, QMessageBox::No).contains("hors de la période"));
        QCOMPARE(e.Compter("Abscence"), 0);

        e.Cliquer("OpExam");
        QVERIFY(e.fenetre->Zones().empty() && e.Trouver("xOpExam")->isVisible() && !e.Trouver("Chk_Type")->isVisible());
        e.Cliquer("OpEns");
        QCOMPARE(e.Trouver<QComboBox>("CbJour")->currentText(), "Lundi");
    }

    void Note_Ce_Qui_A_Lieu_Cette_Semaine()
    {
        Essai e;
        Base& base = e.contexte.base;
        Poser(base, "G1", "Mercredi1", Seance_De("10/20", {{"Chimie", "S10", "Haddad"}, {"Droit", "S10", "Sassi"}}, "08:00"));
        Poser(base, "G1", "Jeudi1", Seance_De("10/20", {{"Sport", "S10", "Mrad"}, {"", "", ""}}, "08:00"));
        const QDate lundi = Debut_Semaine(QDate::currentDate(), 0);
        for (const auto& [premier, absent] : {std::pair(lundi, "Haddad"), {lundi.addDays(-7), "Sassi"}}) {   // a week A, then B
            base.Ecrire("UPDATE `Tranche` SET `Debut`=?", {premier});
            e.Choisir("CbJour", "Mercredi");
            e.Cliquer_Sur(e.Zone().boite, Qt::ShiftModifier);
            QCOMPARE(e.Compter("Abscence", "ifnull(`Enseignant1`, '') || ifnull(`Enseignant1B`, '')='" + QString(absent) + "'"), 1);
            const auto retirer = [&] { e.Cliquer_Sur(e.Zone().boite, Qt::ShiftModifier); };
            QCOMPARE(Message(retirer, QMessageBox::Yes), "Retirer l'absence de " + QString(absent) + " ?");
            QCOMPARE(e.Compter("Abscence"), 0);
        }
        e.Choisir("CbJour", "Jeudi");
        const auto noter = [&] { e.Cliquer_Sur(e.Zone().boite, Qt::ShiftModifier); };
        QVERIFY(Message(noter, QMessageBox::No).startsWith("Sport a lieu en semaine A ; "));
        QCOMPARE(e.Compter("Abscence"), 0);
    }

    // Who prepares the next semester looks for a room that is free this week.
    void Une_Date_Montre_Son_Semestre()
    {
        Essai e;
        e.contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`=?, `Fin`=? WHERE `Ident`=2",
            {QDate::currentDate().addDays(31), QDate::currentDate().addDays(90)});
        e.Ouvrir();
        e.Choisir("CbJour", "Mardi");
        const size_t prises = e.fenetre->Zones().size();
        e.Choisir("CbTranche", "Semestre 2");
        QVERIFY(e.fenetre->Zones().empty());
        e.Cliquer("Check2");
        QCOMPARE(e.Trouver<QComboBox>("CbTranche")->currentText(), "Semestre 1");
        QVERIFY(prises > 0 && e.fenetre->Zones().size() == prises);
        e.Choisir("CbTranche", "Semestre 2");   // no sheet has its sessions under a date of the first one
        QVERIFY(!e.Trouver<QCheckBox>("Check2")->isChecked() && e.fenetre->Zones().empty());
        e.Cliquer("Check2");

        e.Cliquer("OpExam");
        e.Choisir("CbTranche", "Semestre 2");
        e.Cliquer("OpEns");
        QCOMPARE(e.Trouver<QComboBox>("CbTranche")->currentText(), "Semestre 1");

        const QDate dimanche = Debut_Semaine(QDate::currentDate().addDays(50), 0).addDays(6);   // without lessons
        auto* date = e.Trouver<QDateEdit>("DTPicker1");
        date->setDate(dimanche);
        QCOMPARE(date->date(), dimanche);
        QCOMPARE(e.Trouver<QComboBox>("CbTranche")->currentText(), "Semestre 2");
    }

    // Another station has given the session away since it was drawn; then a make-up session takes its place, which only "Date" shows.
    void Ne_Note_Que_Qui_Est_Attendu()
    {
        Essai e;
        Base& base = e.contexte.base;
        const QDate mardi = Debut_Semaine(QDate::currentDate(), 0).addDays(1);
        const std::function<void()> changements[] = {[&] { base.Ecrire("UPDATE `Emplois` SET `Enseignant1`='Sassi' WHERE `Classe`='G2'"); },
            [&] {
                base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                    ColonnesSeance::Valeurs(Seance_De("Analyse", "S10", "Mrad", "08:00"), "G1", {2, 1}, 1) << mardi);
            }};
        for (const auto& changer : changements) {
            changer();
            QVERIFY(Message([&] { e.Cliquer_Sur(e.Zone().boite, Qt::ShiftModifier); }).contains("Date"));
            QCOMPARE(e.Compter("Abscence"), 0);
            e.Choisir("CbJour", "Lundi");
            e.Choisir("CbJour", "Mardi");
        }
        e.Cliquer("Check2");
        e.Cliquer_Sur(e.Zone().boite, Qt::ShiftModifier);
        QCOMPARE(e.Compter("Abscence"), 1);
    }

    // Left open over the weekend, behind another window: a click on last week's session must not mark this week's.
    void Le_Clic_Du_Retour_Ne_Marque_Pas_La_Nouvelle_Semaine()
    {
        Essai e;
        const auto devant = std::exchange(
            e.fenetre, std::make_unique<Zedara::FenetreOccupation>(e.contexte, LigneCommande(), QDate::currentDate().addDays(-7)));
        e.fenetre->setAttribute(Qt::WA_ShowWithoutActivating);
        e.fenetre->show();
        QVERIFY(QTest::qWaitForWindowExposed(e.fenetre.get()));
        e.Trouver<QComboBox>("CbJour")->setCurrentText("Mardi");
        const Reponses reponses;
        const auto* toile = e.Trouver<Toile>("Grille");
        const QPoint ou = toile->viewport()->mapToGlobal(toile->Sur_Ecran(e.Zone().boite.center()));
        QVERIFY(!e.fenetre->isActiveWindow());
        for (const int notees : {0, 2}) {
            // Not every desktop activates a window by a click with Shift held.
            QCOMPARE(QProcess::execute("xdotool",
                         {"mousemove", QString::number(ou.x()), QString::number(ou.y()), "windowactivate", "--sync",
                             QString::number(e.fenetre->winId()), "keydown", "shift", "click", "1", "keyup", "shift"}),
                0);
            QTRY_VERIFY(e.fenetre->isActiveWindow() && !QApplication::activeModalWidget());
            QTRY_COMPARE(e.Compter("Abscence"), notees);
            QCOMPARE(reponses.dites.size(), 1);
        }
    }

    void Une_Semaine_Du_Samedi_A_Son_Dimanche()
    {
        FenetreEssai<Zedara::FenetreOccupation> e;
        e.contexte.etablissement.Premier_Jour = 7;
        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('S10', 30)");
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Capacite`) VALUES ('G1', 20)");
        Poser(e.contexte.base, "G1", "Dimanche1", Seance_De("Analyse", "S10", "Haddad", "08:00"));
        e.Ouvrir();
        QVERIFY(e.fenetre->Zones().empty());
        e.Choisir("CbJour", "Dimanche");
        QCOMPARE(e.fenetre->Zones().size(), 1u);
        QCOMPARE(e.Trouver<QComboBox>("CbJour")->currentText(), "Dimanche");
    }

    void Ouverte_Des_Examens_Elle_Montre_Leur_Semaine()
    {
        FenetreEssai<Zedara::FenetreOccupation> e;
        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('S10', 30)");
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Capacite`) VALUES ('G1', 20)");
        Poser_Examen(e.contexte.base,
            {.classe = "G1", .place = "Lundi1", .matiere = "Analyse", .salles = {"S10"}, .tranche = 2, .semaine = SemaineExamen::Examen2});
        for (const auto& [semaine, nom, montres] : {std::tuple(2, "2ème Sem. d'Examens", 1u), {4, "2ème Sem. de Contrôle", 0u}}) {
            e.Ouvrir(LigneCommande(QStringLiteral("Semestre=2 Examens=%1").arg(semaine)));
            QCOMPARE(e.fenetre->Zones().size(), montres);
            QCOMPARE(e.Trouver<QComboBox>("Combo10")->currentText(), nom);
        }
    }

    // The school's week begins on Monday, but an exam stands on Sunday.
    void Les_Examens_Du_Dimanche_Ont_Leur_Jour()
    {
        FenetreEssai<Zedara::FenetreOccupation> e;
        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('S10', 30)");
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Capacite`) VALUES ('G1', 20)");
        Poser_Examen(e.contexte.base, {"G1", "Dimanche1", "Analyse", {"S10"}});
        const Calendrier::Tranche tranche = Calendrier::Tranches(e.contexte.base).at(0);
        const PeriodeMontree semaine = PeriodeMontree::Lire(e.contexte, tranche, SemaineExamen::Examen1);
        QCOMPARE(semaine.au, Calendrier::Date_Du_Jour(semaine.du, 7));
        e.Ouvrir();
        QCOMPARE(e.Trouver<QComboBox>("CbJour")->findText("Dimanche"), -1);
        e.Cliquer("OpExam");
        e.Choisir("CbJour", "Dimanche");
        QCOMPARE(e.fenetre->Zones().size(), 1u);
    }

    void Prend_La_Fonte_Choisie()
    {
        Essai e;
        e.Trouver<QTabWidget>("SSTab1")->setCurrentIndex(1);
        QString famille;
        Dans(
            {}, [&] { e.Cliquer("Label20"); },
            [&](QWidget* dialogue) {
                auto* choix = qobject_cast<QFontDialog*>(dialogue);
                choix->setCurrentFont(QFont(QFontDatabase::families().last()));
                famille = choix->currentFont().family();
                choix->accept();
            });
        QCOMPARE(e.fenetre->font().family(), famille);
        QCOMPARE(e.Trouver("CbJour")->font().family(), famille);
    }

    void Ne_Garde_Que_Ce_Qui_A_Change()
    {
        Essai e;
        QVERIFY(!e.Trouver("Command2")->isEnabled());
        e.Cliquer("Command3");
        QVERIFY(e.fenetre->Zones().empty() && !e.Trouver("Command3")->isEnabled());
        e.fenetre->close();
        QVERIFY(!e.Ecrit(u"Total_L_P") && !e.Ecrit(u"ChkClasse") && !e.Ecrit(u"Palette"));

        e.Ouvrir();
        e.Cliquer("XOpCl");
        auto* lignes = e.Trouver<QSpinBox>("Total_L_P");
        lignes->selectAll();
        QTest::keyClicks(lignes, "35");
        QCOMPARE(lignes->value(), 29);
        e.fenetre->close();
        QVERIFY(!e.Ecrit(u"ChkMatiere"));
        e.Ouvrir();
        QVERIFY(!e.Trouver<QAbstractButton>("XOpCl")->isChecked() && e.Trouver<QSpinBox>("Total_L_P")->value() == 29);
    }

    void Prend_La_Palette_Des_Reglages()
    {
        Essai e;
        const QString chemin = e.banc.Chemin("Essai.mpl");
        Fichiers::Ecrire(chemin, "0\t\t255\t255\t255\n1\t\t1\t1\t1\n2\t\t200\t250\t220\n");
        e.contexte.reglages.Ecrire(Cles::Palette, chemin);
        e.Ouvrir();
        QCOMPARE(e.Trouver<QLabel>("Label5")->text(), "Essai");
        e.Choisir("CbJour", "Mardi");
        const auto fond = [&] {
            auto* toile = e.Trouver<Toile>("Grille");
            return toile->viewport()->grab().toImage().pixel(toile->Sur_Ecran({250, e.Zone().boite.center().y()}));
        };
        QTest::keyClick(e.fenetre.get(), Qt::Key_F2);
        QCOMPARE(fond(), qRgb(200, 250, 220));
        e.Cliquer("Colorer");
        QCOMPARE(fond(), qRgb(215, 215, 215));

        Fichiers::Ecrire(chemin, QByteArray("255\n").repeated(100));
        e.Ouvrir();
        QCOMPARE(e.Trouver<QLabel>("Label5")->text(), "Défaut");
        e.fenetre->close();
        QVERIFY(!e.Ecrit(u"Palette"));
    }

    void Imprime_La_Page_Montree()
    {
        const Imprimerie imprimerie;
        imprimerie.Ajouter("loge", true);
        Essai e;
        e.Cliquer("Command1");
        e.Cliquer("Opt_Cap");
        e.Cliquer("Command1");
        QVERIFY(imprimerie.A_Pour_Titre(1, "Occupation des Salles du Mardi - Semestre 1"));
        const QString texte = imprimerie.Texte(1);
        QVERIFY(texte.contains("Haddad") && texte.contains("S29") && !texte.contains("S30") && !texte.contains("Dépassement"));
        QVERIFY(imprimerie.Texte(2).contains("Dépassement 45/30"));
        e.Cliquer("OpExam");
        e.Cliquer("xOpExam");
        e.Cliquer("Command1");
        QVERIFY(imprimerie.A_Pour_Titre(3, "Examens Surveillant Responsable"));
    }
};

ESSAI(TestZedara)
#include "test_zedara.moc"
