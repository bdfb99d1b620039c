#include "common/run/Cles.h"
#include "controls/look/Apparence.h"
#include "controls/look/ClavierListes.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/Gestes.h"
#include "tests/school/Poste.h"
#include "timetable/editing/Edition.h"
#include "timetable/entry/XSaisie.h"

#include <QCheckBox>
#include <QListWidget>
#include <QPushButton>
#include <QScopeGuard>
#include <QStyledItemDelegate>
#include <QTabBar>
#include <QTabWidget>
#include <QToolButton>
#include <QToolTip>

class TestXSaisie : public QObject
{
    Q_OBJECT

    std::unique_ptr<PosteSeul> poste;
    std::unique_ptr<OffreSaisie> offre;
    std::unique_ptr<XSaisie> dialogue;
    DemandeSaisie demande;

    void Ouvrir()
    {
        dialogue = std::make_unique<XSaisie>(poste->contexte, *offre, demande, poste->semaine);
        dialogue->show();
        QVERIFY(QTest::qWaitForWindowActive(dialogue.get()));
    }
    template <typename T>
    T* Trouver(const char* nom)
    {
        return Controle<T>(dialogue.get(), nom);
    }
    void Cliquer(const char* nom) { ::Cliquer(dialogue.get(), nom); }
    // Types the beginning of a name, as somebody who keeps the hands on the keyboard.
    void Taper(const char* nom, const char* texte)
    {
        auto* liste = Trouver<QWidget>(nom);
        liste->clearFocus();   // or it would go on with the letters that were typed there before
        liste->setFocus();
        QTest::keyClicks(liste, texte);
    }
    void Pas(const char* nom, Qt::Key fleche) { QTest::keyClick(Trouver<QWidget>(nom), fleche); }
    void Taper_Debut(const char* heure)
    {
        QTest::mouseDClick(Trouver<QWidget>("Label22"), Qt::LeftButton);
        Remplir(dialogue.get(), "Text2", heure);
    }
    bool Offre_T_Il(const char* liste, const char* nom) { return Trouver<QComboBox>(liste)->findText(nom) >= 0; }
    const Seine& Saisie() { return dialogue->Resultat().seine; }

private slots:
    void initTestCase() { Appliquer_Apparence(*qApp, Langue::Francais); }

    void init()
    {
        dialogue.reset();
        poste = std::make_unique<PosteSeul>();
        offre = std::make_unique<OffreSaisie>(poste->contexte, poste->conflits);
        demande = {};
        demande.vue = {Vue::Classe, "GL2"};
        demande.position = Position{1, 2};
        demande.grille = poste->grille;
        poste->Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Situa`, `Grade`, `Nature`) VALUES ('Khelifi', 'Mr', 'A', 'PERmanent'), ('N''Diaye', 'Mme', 'A', 'VACataire')");
        poste->Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('Amphi', 200), ('Labo 1', 24)");
        poste->Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Type`, `Libellélong`) VALUES ('Analyse', 1, 'Analyse mathématique'), ('Chimie', 3, 'Chimie générale')");
        poste->Ecrire(
            "INSERT INTO `Classe` (`Nom`, `Categorie`, `Capacite`) VALUES ('GL2', 'GL', 30), ('GL3', 'GL', 25), ('RT2', 'RT', 20)");
    }

    void Au_Clavier_Seul()
    {
        Ouvrir();
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("CbMat"));
        Taper("CbMat", "chi");
        QCOMPARE(Trouver<QLabel>("Label4")->text(), "3");   // the subject's usual type
        Taper("CbSalle1", "lab");
        Taper("CbEns1", "n'd");
        Trouver<QWidget>("UpDown1")->setFocus();
        QTest::keyClick(Trouver<QWidget>("UpDown1"), Qt::Key_Up);
        QTest::keyClick(Trouver<QWidget>("CbEns1"), Qt::Key_Return);
        QCOMPARE(dialogue->result(), int(QDialog::Accepted));

        const Seine& seine = Saisie();
        QCOMPARE(seine.Matiere(), "Chimie");
        QCOMPARE(seine.Salle(), "Labo 1");
        QCOMPARE(seine.Enseignant(), "N'Diaye");
        QCOMPARE(seine[Seine::Duree], "95");
        QCOMPARE(seine[Seine::Debut], "09:45");
        QCOMPARE(Avis(), "");
    }

    void Dit_Qu_Aucune_Charge_Ne_Compte_Une_Seance_Sans_Type()
    {
        poste->Ecrire("UPDATE `Matière` SET `Type`=0");
        Ouvrir();
        Taper("CbMat", "chi");
        Cliquer("KiflaXP1");
        QVERIFY(Avis().contains("pas de type"));

        // In week B only, with the type of that week.
        poste->semaine[{1, 2}].seine = Seance_De("10/20", {{" ", "", ""}, {"Chimie", "Amphi", "Khelifi"}}, "09:45");
        poste->semaine[{1, 2}].seine.Poser_Type_B(3);
        Afficher_Message("rien");
        Ouvrir();
        Cliquer("KiflaXP1");
        QCOMPARE(Avis(), "rien");
    }

    // "Chimie" is a TP by itself; "Droit" was imported without a type.
    void Une_Autre_Matiere_Laisse_Le_Type_Choisi()
    {
        poste->Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Droit')");
        const struct
        {
            const char *matiere, *type, *choisie, *apres;
        } cas[] = {{"Analyse", "3", "chi", "3"}, {"Analyse", "2", "chi", "2"}, {"Chimie", "3", "ana", "1"}, {"Chimie", "0", "ana", "1"},
            {"Chimie", "3", "dro", "3"}, {"Chimie", "0", "dro", "1"}, {"Droit", "2", "chi", "2"}};
        for (const auto& c : cas) {
            Seine& seine = poste->semaine[{1, 2}].seine = Seance_De(c.matiere, "", "", "09:45");
            seine.Set_Seine(Seine::Type, c.type);
            Ouvrir();
            Taper("CbMat", c.choisie);
            QCOMPARE(Trouver<QLabel>("Label4")->text(), c.apres);
        }
        poste->semaine[{1, 2}] = {};
        Ouvrir();
        Taper("CbNat", "td");
        Taper("CbMat", "chi");
        QCOMPARE(Trouver<QLabel>("Label4")->text(), "2");
    }

    void Une_Matiere_Sans_Type_Laisse_Le_Type_Choisi()
    {
        poste->Ecrire("UPDATE `Matière` SET `Type`=NULL");
        Ouvrir();
        Taper("CbMat", "chi");
        QCOMPARE(Trouver<QLabel>("Label4")->text(), "1");   // a load counts no session without a type
        Taper("CbNat", "td");
        Taper("CbMat", "ana");
        QCOMPARE(Trouver<QLabel>("Label4")->text(), "2");
    }

    // The first letters lead to "Chimie".
    void Une_Matiere_Depassee_Ne_Laisse_Rien()
    {
        poste->Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Chimie organique')");
        poste->Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe1`) VALUES ('Khelifi', 'Chimie')");
        Ouvrir();
        Taper("CbNat", "td");
        Cliquer("ChkSpecial");
        Taper("CbMat", "chimie organique");
        QCOMPARE(Trouver<QLabel>("Label4")->text(), "2");
        QCOMPARE(Trouver<QComboBox>("CbEns1")->currentText(), "");
    }

    void Les_Specialistes_Laissent_Le_Type_Choisi()
    {
        poste->Ecrire("UPDATE `Matière` SET `Type`=1");
        poste->Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe1`) VALUES ('Khelifi', 'Chimie')");
        Ouvrir();
        Taper("CbMat", "chi");
        Taper("CbNat", "td");
        Cliquer("ChkSpecial");
        QCOMPARE(Trouver<QComboBox>("CbEns1")->currentText(), "Khelifi");
        QCOMPARE(Trouver<QLabel>("Label4")->text(), "2");
    }

    // Chosen by its Arabic letters, stored under its name.
    void Montre_Et_Cherche_Les_Noms_Arabes()
    {
        poste->Ecrire("UPDATE `Matière` SET `Nom_Ar`='الكيمياء' WHERE `Nom`='Chimie'");
        poste->Ecrire("UPDATE `Matière` SET `Nom_Ar`='نحو' WHERE `Nom`='Analyse'");
        poste->Ecrire("UPDATE `Enseignant` SET `Nom_Ar`='القاسمي' WHERE `Nom` IN ('Khelifi', 'N''Diaye')");
        poste->Ecrire("UPDATE `Salle` SET `Nom_Ar`='مخبر' WHERE `Nom`='Labo 1'");
        poste->Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('مخبر')");
        poste->contexte.textes.langue = Langue::Arabe;
        Appliquer_Apparence(*qApp, Langue::Arabe);
        const auto francais = qScopeGuard([] { Appliquer_Apparence(*qApp, Langue::Francais); });
        Ouvrir();
        auto* matieres = Trouver<QComboBox>("CbMat");
        Ecrire(matieres, "الك");
        QCOMPARE(matieres->currentText(), "Chimie");
        QVERIFY(matieres->findText("Chimie") < matieres->findText("Analyse"));
        QCOMPARE(qobject_cast<QStyledItemDelegate*>(matieres->itemDelegate())->displayText("Chimie", {}), "الكيمياء");
        auto* enseignants = Trouver<QComboBox>("CbEns1");   // two are called so
        enseignants->showPopup();
        enseignants->hidePopup();
        const QString montre = qobject_cast<QStyledItemDelegate*>(enseignants->itemDelegate())->displayText("Khelifi", {});
        QVERIFY2(montre.startsWith("القاسمي – Khelifi"), qPrintable(montre));
        QVERIFY(poste->contexte.noms.Nom_Offert("Labo 1", Noms::Salle).startsWith("مخبر – Labo 1"));   // another is stored so
        Cliquer("KiflaXP1");
        QCOMPARE(Saisie().Matiere(), "Chimie");
        dialogue.reset();
    }

    void Deux_Groupes_Et_Semaines_Alternees()
    {
        poste->semaine[{1, 2}].seine = Seance_De("Analyse", "Labo 1", "Khelifi", "09:45");
        poste->Poser("GL2", "Lundi2", poste->semaine[{1, 2}].seine);
        Ouvrir();
        QCOMPARE(Trouver<QComboBox>("CbEns1")->currentText(), "Khelifi");   // busy by this very session
        QVERIFY(!Trouver<QTabWidget>("SSTab1")->isTabEnabled(1));
        Cliquer("Semaine");
        QVERIFY(Trouver<QTabWidget>("SSTab1")->isTabEnabled(1));
        Trouver<QTabWidget>("SSTab1")->setCurrentIndex(1);
        Trouver<QComboBox>("Combo20")->setCurrentIndex(1);
        Cliquer("Command1");
        QCOMPARE(Trouver<QComboBox>("CbMatB")->currentText(), "Analyse");
        Cliquer("KiflaXP1");
        QCOMPARE(Saisie()[Seine::Code], "11/12/21/22");
        QCOMPARE(Saisie().Enseignant(3), "Khelifi");
    }

    // What is typed corrects it, and makes no second session beside it.
    void Une_Seance_S_Ouvre_Sur_Ce_Qu_Elle_A()
    {
        const QStringList rien{" ", "", ""}, chimie{"Chimie", "", ""};
        for (const Seine& seine : {Seance_De("10/20", {rien, chimie}, "09:45"), Seance_De("01/02", {rien, chimie}, "09:45"),
                 Seance_De("11/12/21/22", {rien, rien, rien, chimie}, "09:45")}) {
            poste->semaine[{1, 2}].seine = seine;
            Ouvrir();
            QCOMPARE(qobject_cast<QComboBox*>(dialogue->focusWidget())->currentText(), "Chimie");
        }
    }

    // Both weeks have the same groups, and the tab of the other one need not be opened for it.
    void Des_Groupes_Qui_Alternent_Restent_Des_Groupes()
    {
        const Seine groupes = Seance_De("01/02", {{"Analyse", "Labo 1", "Khelifi"}, {"Chimie", "Amphi", "N'Diaye"}}, "09:45");
        poste->semaine[{1, 2}].seine = groupes;
        poste->Poser("GL2", "Lundi2", groupes);
        Ouvrir();
        Cliquer("Semaine");
        Cliquer("KiflaXP1");
        QCOMPARE(Saisie()[Seine::Code] + Saisie().Matiere(1), "11/12/21/22Chimie");

        for (const auto& [en_semaine_b, apres] : {std::pair("", "10/20"), {"Chimie", "11/12/21/22"}}) {
            poste->semaine[{1, 2}].seine
                = Seance_De("11/12/21/22", {{"Analyse", "Labo 1", "Khelifi"}, {"", "", ""}, {"", "", ""}, {en_semaine_b, "", ""}}, "09:45");
            Ouvrir();
            Choisir(dialogue.get(), "Combo1", "Trois Groupes");
            Choisir(dialogue.get(), "Combo1", "Toute la Classe");
            Cliquer("KiflaXP1");
            QCOMPARE(Saisie()[Seine::Code], apres);
        }

        poste->semaine[{1, 2}].seine = groupes;
        Ouvrir();
        Cliquer("Semaine");
        Trouver<QTabWidget>("SSTab1")->setCurrentIndex(1);
        Choisir(dialogue.get(), "Combo20", "Toute la Classe");   // week A has two
        QVERIFY(Avis().contains("groupe 2"));
        Afficher_Message("rien");
        Taper("Combo20", "t");
        QVERIFY(ClavierListes::Explication(Trouver<QComboBox>("Combo20")).contains("groupe 2"));
        QTest::keyClicks(dialogue->focusWidget(), "rois");
        QCOMPARE(ClavierListes::Explication(Trouver<QComboBox>("Combo20")) + Avis(), "rien");
        Taper("Combo20", "deux");
        Cliquer("KiflaXP1");
        QCOMPARE(Saisie()[Seine::Code] + Saisie().Matiere(1), "11/12/21/22Chimie");
    }

    void Garde_Un_Type_Que_La_Table_N_A_Pas()
    {
        poste->Ecrire("DELETE FROM `TypeSeance` WHERE `Ref`>3");
        for (const char* type : {"7", "12"}) {
            Seine& seine = poste->semaine[{1, 2}].seine = Seance_De("Analyse", "Labo 1", "Khelifi", "09:45");
            seine.Set_Seine(Seine::Type, type);
            Ouvrir();
            Cliquer("KiflaXP1");
            QCOMPARE(Saisie()[Seine::Type], type);
        }
    }

    void Les_Champs_Restent_En_Place_D_Un_Onglet_A_L_Autre()
    {
        Ouvrir();
        const auto place = [&](const char* nom) {
            QApplication::processEvents();
            const QWidget* liste = Trouver<QWidget>(nom);
            return QRect(liste->mapTo(dialogue.get(), QPoint()), liste->size());
        };
        const QRect premiere = place("CbMat");
        Cliquer("Semaine");
        Trouver<QTabWidget>("SSTab1")->setCurrentIndex(1);
        QCOMPARE(place("CbMatB"), premiere);
    }

    // The hand goes to the mouse and back. A blank in a name ticked another box, and its letters chose among the groups.
    void Apres_Un_Clic_Les_Lettres_Vont_A_La_Matiere()
    {
        Ouvrir();
        Cliquer("Semaine");
        QTest::keyClicks(dialogue->focusWidget(), "ana");
        const auto ouvrir = [&](const char* nom, int onglet) {
            QTabBar* barre = Trouver<QTabWidget>(nom)->tabBar();
            ::Cliquer(barre, barre->tabRect(onglet).center());
        };
        ouvrir("SSTab1", 1);
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("CbMatB"));
        Choisir(dialogue.get(), "Combo20", "Deux Groupes");
        ouvrir("SSTab3", 1);
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("XCbMatB"));
        QTest::keyClicks(dialogue->focusWidget(), "chi");
        ouvrir("SSTab1", 0);
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("CbMat"));

        Taper("CbSalle1", "lab");
        ouvrir("SSTab1", 0);   // open already
        ouvrir("SSTab2", 2);   // there is no third group
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("CbSalle1"));
        Cliquer("Label44");   // the criteria cover the lists, whose names must not change unseen
        ouvrir("SSTab1", 1);
        ouvrir("SSTab1", 0);
        QVERIFY(dialogue->focusWidget()->isVisible());
        Cliquer("Chk_Com");
        Cliquer("Cmd1");
        Cliquer("Cmd2");
        QVERIFY(dialogue->focusWidget()->isVisible());
        QCOMPARE(Trouver<QComboBox>("CbMat")->currentText() + Trouver<QComboBox>("XCbMatB")->currentText(), "AnalyseChimie");

        Cliquer("Command19");
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("CbSalle1"));
        ouvrir("SSTab1", 1);
        Cliquer("Semaine");   // week B is gone, with the field that was being typed
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("CbMat"));
        Cliquer("Chk_Com");
        Cliquer("UpDown1");
        Cliquer("Chk_Com");   // a shared session has no arrows
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("CbMat"));
    }

    // The count of the list pushed it aside, and a second click at its edge turned the ticks of the whole category round.
    void Le_Bouton_Des_Classes_Reste_Sous_La_Souris()
    {
        Ouvrir();
        Cliquer("Chk_Com");
        auto* bouton = Trouver<QWidget>("Cmd1");
        const QPoint bord = Sur_Fenetre(bouton, {bouton->width() - 2, bouton->height() / 2});
        for (const bool ouverte : {true, false}) {
            QTest::mouseClick(dialogue->windowHandle(), Qt::LeftButton, {}, bord);
            QTest::qWait(50);
            QCOMPARE(Trouver<QWidget>("List1")->isVisible(), ouverte);
        }
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("CbMat"));   // a blank would press the button again
        QCOMPARE(Trouver<QToolButton>("Label24")->text(), "1");
    }

    void Un_Pas_Qui_Gene_Est_Refuse()
    {
        poste->semaine[{1, 2}].seine = Seance_De("Analyse", "Labo 1", "Khelifi", "09:45");
        poste->Poser("RT2", "Lundi3", Seance_De("Chimie", "Amphi", "Khelifi", "11:15"));
        Ouvrir();
        QCOMPARE(Message([&] { QTest::keyClick(Trouver<QWidget>("UpDown1"), Qt::Key_Up); }), "Khelifi a déjà RT2 à cette heure.");
        QCOMPARE(Trouver<QLineEdit>("Text1")->text(), "90");
        QTest::keyClick(Trouver<QWidget>("UpDown2"), Qt::Key_Up);
        QCOMPARE(Trouver<QLineEdit>("Text2")->text(), "09:40");
        Cliquer("KiflaXP1");
        QCOMPARE(Saisie()[Seine::Debut], "09:40");
    }

    // The lower limit holds on the way down, the upper one on the way up: a drawn or imported length doesn't jump.
    void La_Duree_Va_De_Cinq_En_Cinq()
    {
        for (const auto& [duree, fleche, apres] : std::initializer_list<std::tuple<int, Qt::Key, const char*>>{
                 {34, Qt::Key_Down, "30"}, {478, Qt::Key_Up, "480"}, {15, Qt::Key_Up, "20"}, {600, Qt::Key_Down, "595"}}) {
            poste->semaine[{1, 2}].seine = Seance_De("Analyse", "", "", "09:45", duree);
            Ouvrir();
            Pas("UpDown1", fleche);
            QCOMPARE(Trouver<QLineEdit>("Text1")->text(), apres);
        }
    }

    // Type and minutes of a mixed start: stored, typed, stored again. A type without minutes holds for half of the session.
    void Un_Debut_Mixte_S_Enleve()
    {
        for (const auto& [type, minutes, tapees, apres] : std::initializer_list<std::tuple<int, int, const char*, const char*>>{
                 {2, 30, "0", "0 0"}, {2, 30, "45", "2 45"}, {2, 0, "0", "2 0"}}) {
            poste->semaine[{1, 2}].seine = Seance_De("Analyse", "", "", "09:45");
            poste->semaine[{1, 2}].seine.Poser_Type_Debut(type, minutes);
            Ouvrir();
            Remplir(dialogue.get(), "TxtDur", tapees);
            Cliquer("KiflaXP1");
            QCOMPARE(Saisie()[Seine::Type_Debut] + ' ' + Saisie()[Seine::Duree_Debut], apres);
        }
    }

    void Un_Debut_Tape_Doit_Etre_Une_Heure()
    {
        for (const char* faux : {"8:x", "25:00", "1:30 pm", "23:50"}) {   // the last one would run past midnight
            Ouvrir();
            Choisir(dialogue.get(), "CbMat", "Analyse");
            Taper_Debut(faux);
            QVERIFY(!Message([&] { Cliquer("KiflaXP1"); }).isEmpty());
            QVERIFY(dialogue->isVisible());
        }
        Taper_Debut("8:30");
        Cliquer("KiflaXP1");
        QCOMPARE(dialogue->Resultat().Debut, 510);
    }

    // GL3 has the Amphi with Khelifi in week B.
    void Chaque_Semaine_A_Ses_Listes()
    {
        poste->Poser("GL3", "Lundi2", Seance_De("10/20", {{" ", "", ""}, {"Chimie", "Amphi", "Khelifi"}}, "09:45"));
        Ouvrir();
        Choisir(dialogue.get(), "CbMat", "Analyse");
        QVERIFY(!Offre_T_Il("CbEns1", "Khelifi"));
        Cliquer("Semaine");
        QVERIFY(!Offre_T_Il("CbEns1B", "Khelifi") && !Offre_T_Il("CbSalle1B", "Amphi"));
        Choisir(dialogue.get(), "CbEns1", "Khelifi");
        Cliquer("Semaine");
        QVERIFY(Message([&] { Cliquer("KiflaXP1"); }).contains("GL3"));
        Cliquer("Semaine");
        Cliquer("KiflaXP1");
        QCOMPARE(Saisie()[Seine::Code] + Saisie().Enseignant(), "10/20Khelifi");
    }

    // A first letter may show somebody whose record is incomplete: the next ones must still find their way.
    void Taper_Un_Nom_Ne_S_Interrompt_Pas()
    {
        poste->Ecrire("INSERT INTO `Enseignant` (`Nom`, `Situa`) VALUES ('Baccar', 'Mr')");
        poste->Ecrire("INSERT INTO `Enseignant` (`Nom`, `Situa`, `Grade`, `Nature`) VALUES ('Ben Salah', 'Mr', 'A', 'PERmanent')");
        poste->Ecrire("INSERT INTO `Enseignant` (`Nom`, `Grade`, `Nature`) VALUES ('Chebbi', 'A', 'VACataire')");
        poste->Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Enseignant1`, `TypeS1`, `Durée`, `Commune`) "
                      "VALUES ('GL9', 'Samedi6', 1, 'Chebbi', '1', '90', 0)");
        poste->Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('Labo 12')");
        Ouvrir();
        Taper("CbEns1", "chebbi");
        QCOMPARE(QToolTip::text(), "Charge due dépassée sur l'année\nIl manque à la fiche de Chebbi : civilité");
        Taper("CbEns1", "b");
        QCOMPARE(Trouver<QComboBox>("CbEns1")->toolTip(), "Il manque à la fiche de Baccar : grade, nature");
        Taper("CbEns1", "ben salah");
        QCOMPARE(Trouver<QComboBox>("CbEns1")->currentText() + Trouver<QComboBox>("CbEns1")->toolTip(), "Ben Salah");
        Taper("CbSalle1", "labo 12");   // the blank alone would open the list
        QCOMPARE(Trouver<QComboBox>("CbSalle1")->currentText(), "Labo 12");
    }

    // Trabelsi and Salle 04 are taken by RT2: nobody is better than their neighbours.
    void Les_Lettres_Menent_Au_Nom_Ou_A_Personne()
    {
        poste->Ecrire("INSERT INTO `Enseignant` (`Nom`, `Situa`, `Grade`, `Nature`) VALUES ('Toumi', 'Mr', 'A', 'PERmanent'), "
                      "('Trabelsi', 'Mr', 'A', 'PERmanent'), ('Touati', 'Mr', 'A', 'PERmanent'), ('Élie', 'Mr', 'A', 'PERmanent')");
        poste->Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('Salle 01'), ('Salle 02'), ('Salle 04')");
        poste->Poser("RT2", "Lundi2", Seance_De("Chimie", "Salle 04", "Trabelsi", "09:45"));
        Ouvrir();
        for (const auto& [liste, lettres, choisi, dit] :
            std::initializer_list<std::tuple<const char*, const char*, const char*, const char*>>{{"CbEns1", "toumi ", "Toumi", ""},
                {"CbEns1", "toumi ali", "", "Rien dans cette liste ne commence par « toumi ali »."},
                {"CbEns1", "trabelsi", "", "Trabelsi n'est pas libre à cette heure"}, {"CbEns1", "elie", "Élie", ""},
                {"CbEns1", "toux\bmi", "Toumi", ""}, {"CbEns1", "tra\b\b\b", "Toumi", ""}, {"CbEns1", "toumi x\b", "Toumi", ""},
                {"CbEns1", "t", "Touati", ""}, {"CbEns1", "tt", "Toumi", ""}, {"CbEns1", "ttt", "Touati", ""},
                {"CbSalle1", "salle 02", "Salle 02", ""}, {"CbSalle1", "salle 04", "", "Salle 04 n'est pas libre à cette heure"},
                {"CbMat", "xy", "", "Rien dans cette liste ne commence par « xy »."}, {"CbNat", "td", "TD", ""},
                {"CbNat", "tx", "TD", "Rien dans cette liste ne commence par « tx »."}}) {   // a session has a type
            Taper(liste, lettres);
            QCOMPARE(Trouver<QComboBox>(liste)->currentText(), choisi);
            QCOMPARE(ClavierListes::Explication(Trouver<QComboBox>(liste)), dit);
        }
        Taper("CbEns1", "to");
        QTest::qWait(1100);   // looking for the key
        QTest::keyClicks(dialogue->focusWidget(), "um");
        QCOMPARE(Trouver<QComboBox>("CbEns1")->currentText(), "Toumi");
        QTest::qWait(1700);   // reading the next name
        QTest::keyClicks(dialogue->focusWidget(), "elie");
        QCOMPARE(Trouver<QComboBox>("CbEns1")->currentText(), "Élie");
        Taper("CbMat", "ana");
        const auto valider = [this] { QTest::keyClick(dialogue->focusWidget(), Qt::Key_Return); };
        Cliquer("Semaine");
        Trouver<QTabWidget>("SSTab1")->setCurrentIndex(1);   // who types without looking is at the other week already
        Trouver<QWidget>("CbMatB")->setFocus();
        QCOMPARE(Message(valider), "Salle 04 n'est pas libre à cette heure");
        QVERIFY(dialogue->isVisible() && Trouver<QWidget>("CbSalle1")->hasFocus());
        Taper("CbEns1", "trabelsi");
        QTest::keyClick(dialogue->focusWidget(), Qt::Key_Home);   // nobody, then
        valider();
        QVERIFY(!dialogue->isVisible());
    }

    void Une_Explication_Laisse_Voir_Le_Champ_Suivant()
    {
        Ouvrir();
        Taper("CbSalle1", "xyz");
        QTest::keyClick(dialogue->focusWidget(), Qt::Key_Tab);
        const QWidget* suivant = dialogue->focusWidget();
        QCOMPARE(suivant->objectName(), "CbEns1");
        QTest::qWait(200);   // it comes back once the focus has gone
        QVERIFY(QToolTip::text().contains("xyz"));
        for (const QWidget* bulle : QApplication::topLevelWidgets())
            QVERIFY(!bulle->inherits("QTipLabel") || !bulle->geometry().intersects({suivant->mapToGlobal(QPoint()), suivant->size()}));

        auto* salles = Trouver<QWidget>("CbSalle1");   // it lies there now, and a click on it is one on the list
        QTRY_COMPARE(QApplication::widgetAt(salles->mapToGlobal(QPoint(20, salles->height() / 2))), salles);
    }

    void Une_Liste_Ouverte_Se_Quitte_Par_Tab()
    {
        Ouvrir();
        auto* salles = Trouver<QComboBox>("CbSalle1");
        for (const auto& [touche, suivant] : {std::pair(Qt::Key_Tab, "CbEns1"), {Qt::Key_Backtab, "CbMat"}}) {
            salles->setCurrentIndex(0);
            salles->setFocus();
            QTest::keyClick(salles, Qt::Key_F4);
            QVERIFY(QTest::qWaitForWindowExposed(salles->view()->window()));
            QTest::keyClicks(salles->view(), "labo");
            QTest::keyClick(salles->view(), touche);
            QVERIFY(!salles->view()->isVisible());
            QCOMPARE(salles->currentText(), "Labo 1");
            QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>(suivant));
        }
    }

    void Un_Deuxieme_Enseignant_Se_Tape_Apres_Le_Premier()
    {
        Ouvrir();
        Trouver<QWidget>("CbEns1")->setFocus();
        QTest::keyClick(dialogue->focusWidget(), Qt::Key_Tab);
        for (const char lettre : QByteArray("khelifi"))
            QTest::keyClick(dialogue->focusWidget(), lettre);
        for (const char lettre : QByteArray("n n"))   // Tab has passed him; the blank closes his list
            QTest::keyClick(Trouver<QWidget>("Command2"), lettre);
        QCOMPARE(Trouver<QComboBox>("CbEns11")->currentText(), "Khelifi");
    }

    void Entree_Presse_Le_Bouton_Qui_A_Le_Clavier()
    {
        Ouvrir();
        Trouver<QWidget>("Command2")->setFocus();
        for (const Qt::Key touche : {Qt::Key_Backtab, Qt::Key_Tab, Qt::Key_Return})
            QTest::keyClick(dialogue->focusWidget(), touche);
        QVERIFY(dialogue->isVisible() && Trouver<QWidget>("CbEns11")->isEnabled());
        Trouver<QWidget>("TxtDur")->setFocus();
        while (!qobject_cast<QPushButton*>(dialogue->focusWidget()))
            QTest::keyClick(dialogue->focusWidget(), Qt::Key_Tab);
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("KiflaXP1"));   // not "Effacer"
    }

    // What stands in the cell, what is entered in its place, and whether "Valider" asks for the subject. A group may be free.
    void Sans_Matiere_Rien_Ne_Se_Perd()
    {
        const Seine libre, cours = Seance_De("Analyse", "Labo 1", "Khelifi", "09:45"),
                           groupes = Seance_De("01/02", {{"Analyse", "Labo 1", "Khelifi"}, {"Chimie", "Amphi", "N'Diaye"}}, "09:45");
        for (const auto& [avant, vides, remplie, manque] :
            std::initializer_list<std::tuple<Seine, QStringList, const char*, bool>>{{libre, {}, "", false}, {libre, {}, "CbEns1", true},
                {cours, {"CbMat"}, "", true}, {cours, {"CbMat", "CbSalle1", "CbEns1"}, "", true}, {groupes, {"CbMat"}, "", true},
                {groupes, {"CbMat", "CbSalle1", "CbEns1"}, "", false}, {groupes, {"XcbMat"}, "", true}}) {
            poste->semaine[{1, 2}].seine = avant;
            Ouvrir();
            for (const QString& liste : vides)
                Controle<QComboBox>(dialogue.get(), liste)->setCurrentIndex(0);
            if (*remplie)
                Choisir(dialogue.get(), remplie, "Khelifi");
            if (manque)
                QCOMPARE(Message([&] { Cliquer("KiflaXP1"); }), "Choisissez la matière, ou pressez « Effacer »");
            else
                Cliquer("KiflaXP1");
            QCOMPARE(dialogue->isVisible(), manque);
            if (manque)
                QVERIFY(dialogue->focusWidget()->isVisible() && dialogue->focusWidget()->objectName().endsWith("bMat"));
        }
    }

    void Un_Specialiste_Pris_N_Est_Pas_Remplace()
    {
        poste->Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe1`) VALUES ('N''Diaye', 'Chimie'), ('Khelifi', 'Chimie')");
        poste->Poser("RT2", "Lundi2", Seance_De("Analyse", "Amphi", "Khelifi", "09:45"));
        Ouvrir();
        Taper("CbMat", "chi");
        Cliquer("ChkSpecial");
        QCOMPARE(Trouver<QComboBox>("CbEns1")->currentText(), "N'Diaye");
        Choisir(dialogue.get(), "CBEnsSpec", "Khelifi");
        QCOMPARE(Trouver<QComboBox>("CbEns1")->currentText(), "");
        QCOMPARE(Message([&] { Cliquer("KiflaXP1"); }), "Khelifi n'est pas libre à cette heure");
    }

    void Une_Seance_Inchangee_Laisse_La_Semaine()
    {
        poste->Poser("GL2", "Lundi2", Seance_De("Analyse", "Labo 1", "Khelifi", "09:45"));
        poste->Ecrire("UPDATE `Emplois` SET `TypeS1`=3");
        poste->Ecrire("UPDATE `Matière` SET `Type`=1");
        poste->vues.Afficher_Emploi(demande.vue, {}, poste->grille, poste->semaine);
        Edition edition(poste->contexte, poste->conflits, demande.vue, poste->grille, poste->semaine);
        for (const bool changee : {false, true}) {
            bool a_valider = false;
            Dans(
                "XSaisie", [&] { a_valider = XSaisie::Ouvrir(poste->contexte, *offre, edition, demande, poste->semaine, nullptr); },
                [&](QWidget* d) {
                    for (const Qt::Key touche : {Qt::Key_Up, Qt::Key_Down})   // another subject by mistake, taken back
                        QTest::keyClick(d->focusWidget(), touche);
                    if (changee)
                        Choisir(d, "CbSalle1", "Amphi");
                    QTest::keyClick(d->focusWidget(), Qt::Key_Return);
                });
            QCOMPARE(a_valider, changee);
            QCOMPARE(edition.Changed(), changee);
        }
    }

    // RT2 is in the Amphi with Khelifi from 11:15 on, in the next row.
    void Les_Listes_Suivent_L_Horaire()
    {
        poste->Poser("RT2", "Lundi3", Seance_De("Chimie", "Amphi", "Khelifi", "11:15"));
        Ouvrir();
        Choisir(dialogue.get(), "CbMat", "Analyse");
        Pas("UpDown1", Qt::Key_Up);
        QVERIFY(!Offre_T_Il("CbEns1", "Khelifi") && !Offre_T_Il("XCbSalle1", "Amphi"));
        Pas("UpDown2", Qt::Key_Up);
        QVERIFY(Offre_T_Il("CbSalle1", "Amphi"));
        Choisir(dialogue.get(), "CbEns1", "Khelifi");

        Taper_Debut("11:00");
        QVERIFY(!Offre_T_Il("CbSalle1", "Amphi"));
        QVERIFY(Message([&] { Cliquer("KiflaXP1"); }).contains("Khelifi"));
        QVERIFY(dialogue->isVisible());
        Taper_Debut("09:00");
        Cliquer("KiflaXP1");
        QCOMPARE(Saisie().Horaire(), (Creneau{540, 95}));
        QCOMPARE(Saisie().Matiere() + Saisie().Enseignant(), "AnalyseKhelifi");
    }

    // Neither by a step nor by a stretched cell does a class run into its next session.
    void La_Classe_N_Est_Qu_A_Un_Endroit()
    {
        poste->Poser("GL2", "Lundi3", Seance_De("Chimie", "Amphi", "Khelifi", "11:15"));
        poste->Poser("GL3", "Lundi1", Seance_De("Chimie", "", "", "08:00", 180));
        Ouvrir();
        QVERIFY(Message([&] { Pas("UpDown2", Qt::Key_Down); }).contains("GL2"));
        Cliquer("Chk_Com");
        Cliquer("Cmd1");
        QCOMPARE(Trouver<QListWidget>("List1")->count(), 1);   // RT2

        poste->semaine[{1, 2}].Duree = 120;
        Ouvrir();
        QCOMPARE(Trouver<QLineEdit>("Text1")->text(), "120");
        QVERIFY(!Offre_T_Il("CbSalle1", "Amphi"));
        Choisir(dialogue.get(), "CbMat", "Analyse");
        QVERIFY(Message([&] { Cliquer("KiflaXP1"); }).contains("GL2"));
    }

    // GL3 is ticked in the open list, and then …
    void Les_Classes_Cochees_Ne_Comptent_Qu_Avec_Valider()
    {
        const auto saisir = [&](const char* matiere, const std::function<void(QWidget*)>& suite) {
            poste->vues.Afficher_Emploi(demande.vue, {}, poste->grille, poste->semaine);
            Edition edition(poste->contexte, poste->conflits, demande.vue, poste->grille, poste->semaine);
            Dans(
                "XSaisie", [&] { XSaisie::Ouvrir(poste->contexte, *offre, edition, demande, poste->semaine, nullptr); },
                [&](QWidget* d) {
                    Choisir(d, "CbMat", matiere);
                    ::Cliquer(d, "Chk_Com");
                    ::Cliquer(d, "Cmd1");
                    Controle<QListWidget>(d, "List1")->item(0)->setCheckState(Qt::Checked);
                    suite(d);
                });
            QStringList prevu;
            for (const auto& [cle, ecriture] : poste->semaine.a_ecrire)
                prevu << cle.classe;
            return prevu.join(' ') + (poste->semaine[{1, 2}].seine.Est_Commune() ? " common" : "");
        };
        const auto cliquer = [](const QStringList& boutons) {
            return [boutons](QWidget* d) {
                for (const QString& bouton : boutons)
                    ::Cliquer(d, bouton);
            };
        };
        QCOMPARE(saisir("Analyse", cliquer({"KiflaXP1"})), "GL2 GL3 common");
        QCOMPARE(saisir("Analyse", cliquer({"Chk_Com", "KiflaXP1"})), "GL2");
        const auto sans_matiere = [](QWidget* d) {
            QCOMPARE(Message([&] { ::Cliquer(d, "KiflaXP1"); }), "Choisissez la matière, ou pressez « Effacer »");
            static_cast<QDialog*>(d)->reject();
        };
        QCOMPARE(saisir("", sans_matiere), "");
        const auto prise_entre_temps = [&](QWidget* d) {
            poste->Poser("GL3", "Lundi2", Seance_De("Chimie", "", "", "09:45"));
            QVERIFY(Message([&] { ::Cliquer(d, "KiflaXP1"); }).contains("GL3"));
            static_cast<QDialog*>(d)->reject();
        };
        QCOMPARE(saisir("Analyse", prise_entre_temps), "");
    }

    // In the grid and in the floating cell: neither the steps of the arrows nor the room that was chosen before them.
    void Annuler_Ne_Garde_Rien()
    {
        poste->Poser("GL2", "Lundi2", Seance_De("Analyse", "Labo 1", "Khelifi", "09:45"));
        poste->vues.Afficher_Emploi(demande.vue, {}, poste->grille, poste->semaine);
        poste->semaine.SeanceTmp = poste->semaine[{1, 2}];
        const Semaine avant = poste->semaine;
        Edition edition(poste->contexte, poste->conflits, demande.vue, poste->grille, poste->semaine);
        for (const std::optional<Position>& place : {demande.position, std::optional<Position>()}) {
            demande.position = place;
            Dans(
                "XSaisie", [&] { QVERIFY(!XSaisie::Ouvrir(poste->contexte, *offre, edition, demande, poste->semaine, nullptr)); },
                [](QWidget* d) {
                    Choisir(d, "CbSalle1", "Amphi");
                    for (const char* fleches : {"UpDown1", "UpDown2"})
                        QTest::keyClick(Controle(d, fleches), Qt::Key_Up);
                    ::Cliquer(d, "KiflaXp2");
                });
            QVERIFY(!edition.Changed());
            QCOMPARE(poste->semaine[(Position{1, 2})], avant[(Position{1, 2})]);
            QCOMPARE(poste->semaine.SeanceTmp, avant.SeanceTmp);
        }
    }

    void Une_Proposition_Pour_Une_Classe()
    {
        demande.vue = {Vue::Enseignant, "Khelifi"};
        demande.vue.Chk_Propos = true;
        poste->Poser("RT2", "Lundi2", Seance_De("Chimie", "Amphi", "", "09:45"));   // busy then
        Ouvrir();
        QVERIFY(!Trouver<QWidget>("CbEns1")->isVisible());
        QCOMPARE(Trouver<QComboBox>("Cb_liste_Classe")->count(), 3);
        Taper("CbMat", "ana");
        Taper("Cb_liste_Classe", "gl3");
        Cliquer("KiflaXP1");
        QCOMPARE(Saisie().Nom_Classe(), "GL3");
        QCOMPARE(dialogue->Resultat().Enseignant, "GL3");
    }

    // 200 in the hall of week A, 24 in the laboratory of week B; the class has 30 pupils.
    void Les_Places_Sont_Celles_De_La_Semaine_Montree()
    {
        poste->semaine[{1, 2}].seine = Seance_De("10/20", {{"Analyse", "Amphi", ""}, {"Chimie", "Labo 1", ""}}, "09:45");
        Ouvrir();
        QCOMPARE(Trouver<QLabel>("Lab_Cap")->text(), "200");
        QVERIFY(!Trouver<QLabel>("Lab_Depassement")->isVisible());
        Trouver<QTabWidget>("SSTab1")->setCurrentIndex(1);
        QCOMPARE(Trouver<QLabel>("Lab_Cap")->text(), "24");
        QTRY_VERIFY(Trouver<QLabel>("Lab_Depassement")->isVisible());
        Choisir(dialogue.get(), "Combo20", "Deux Groupes");   // half of the class
        QVERIFY(!Trouver<QLabel>("Lab_Depassement")->isVisible());
        Choisir(dialogue.get(), "CbSalle1B", "Amphi");
        QCOMPARE(Trouver<QLabel>("Lab_Cap")->text(), "200");
    }

    void La_Molette_Ne_Partage_Pas_La_Classe()
    {
        Ouvrir();
        auto* choix = Trouver<QComboBox>("Combo1");
        QWheelEvent roue({5, 5}, choix->mapToGlobal(QPointF(5, 5)), {}, {0, -120}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
        QApplication::sendEvent(choix, &roue);
        QCOMPARE(choix->currentIndex(), 0);
    }

    void Seance_Commune()
    {
        const Seine anglais = Seance_De("Analyse", "Labo 1", "Khelifi", "09:45");
        poste->semaine[{1, 2}].seine = anglais;
        poste->semaine[{1, 2}].seine.Set_Seine(Seine::Commune, "True");
        poste->Poser("GL2", "Lundi2", anglais);
        poste->Poser("GL3", "Lundi2", anglais);
        Ouvrir();
        QCOMPARE(Trouver<QToolButton>("Label24")->text(), "2");
        QCOMPARE(Trouver<QLabel>("Lb_cap_Classe")->text(), "55");
        QTRY_VERIFY(Trouver<QLabel>("Lab_Depassement")->isVisible());   // 24 places
        Pas("UpDown1", Qt::Key_Up);
        QCOMPARE(Trouver<QLineEdit>("Text1")->text(), "95");

        Cliquer("Cmd1");
        auto* liste = Trouver<QListWidget>("List1");
        QCOMPARE(liste->item(0)->text(), "GL3");
        QCOMPARE(liste->item(1)->text(), "RT2");
        liste->item(1)->setCheckState(Qt::Checked);
        Cliquer("Cmd2");
        Cliquer("Chk_Com");
        QVERIFY(Trouver<QCheckBox>("Chk_Com")->isChecked());   // while others share it
        Cliquer("KiflaXP1");
        QCOMPARE(dialogue->Communes(), (QStringList{"GL3", "RT2"}));
        QCOMPARE(Saisie()[Seine::Commune], "True");
        QVERIFY(dialogue->Partantes().isEmpty());

        Ouvrir();
        Trouver<QListWidget>("List1")->item(0)->setCheckState(Qt::Unchecked);
        QVERIFY(Message([&] { Cliquer("KiflaXP1"); }, QMessageBox::No).contains("GL3"));
        QVERIFY(dialogue->isVisible());
        Message([&] { Cliquer("KiflaXP1"); }, QMessageBox::Yes);
        QCOMPARE(dialogue->Partantes(), QStringList("GL3"));
    }

    // "GL6 D" has another session, and isn't offered. "GL3" is a whole name.
    void Une_Classe_Se_Tape_Avec_Ses_Blancs()
    {
        poste->Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL3 B'), ('GL6 A'), ('GL6 D'), ('GL6 E')");
        poste->Poser("GL6 D", "Lundi2", Seance_De("Chimie", "", "", "09:45"));
        Ouvrir();
        Cliquer("Chk_Com");
        Cliquer("Cmd1");
        QTest::keyClicks(Trouver<QListWidget>("List1"), "gl6 d gl6 e gl3 ");
        Cliquer("Cmd2");
        QCOMPARE(dialogue->Communes(), (QStringList{"GL3", "GL6 E"}));
    }

    // A common session was dropped on a free place of the shown week: its make-up session is for the same classes.
    void Rattrapage_D_Une_Seance_Commune()
    {
        demande.vue.Mode_Rattrapage = demande.Nouveau_Rattrapage = true;
        for (int jour = 0; jour < 6; ++jour)
            poste->semaine.dates[size_t(jour)] = QDate(2026, 10, 5).addDays(jour);
        Cellule& cellule = poste->semaine[{1, 2}];
        cellule.seine = Seance_De("Analyse", "Labo 1", "Khelifi", "09:45");
        cellule.seine.Set_Seine(Seine::Commune, "True");
        cellule.RattrapageL = true;
        for (const char* classe : {"GL2", "GL3"})
            poste->semaine.a_ecrire[{Ecriture::Ratrap, classe, 1, {1, 2}, poste->semaine.dates[0]}].seine = cellule.seine;
        Ouvrir();
        Cliquer("KiflaXP1");
        QCOMPARE(dialogue->Communes(), QStringList{"GL3"});
        QCOMPARE(Saisie().Salle(), "Labo 1");

        Ouvrir();
        Trouver<QListWidget>("List1")->item(0)->setCheckState(Qt::Unchecked);
        Message([&] { Cliquer("KiflaXP1"); }, QMessageBox::Yes);
        QCOMPARE(dialogue->Partantes(), QStringList("GL3"));
    }

    // A make-up session takes place once: what the tab in front says holds. What week B leaves open stays as it was.
    void Rattrapage_D_Une_Seule_Semaine()
    {
        demande.vue.Mode_Rattrapage = demande.Nouveau_Rattrapage = true;
        for (const auto& [matiere, salle, apres] : std::initializer_list<std::tuple<const char*, const char*, const char*>>{
                 {"Chimie", "", "Chimie//"}, {"", "Amphi", "Analyse/Amphi/Khelifi"}, {"", "", "Analyse/Labo 1/Khelifi"}}) {
            poste->semaine[{1, 2}].seine = Seance_De("Analyse", "Labo 1", "Khelifi", "09:45");
            Ouvrir();
            Cliquer("Semaine");
            Trouver<QTabWidget>("SSTab1")->setCurrentIndex(1);
            Choisir(dialogue.get(), "CbMatB", matiere);
            Choisir(dialogue.get(), "CbSalle1B", salle);
            Cliquer("KiflaXP1");
            QCOMPARE(QStringList({Saisie().Matiere(), Saisie().Salle(), Saisie().Enseignant()}).join('/'), apres);
            QCOMPARE(Saisie().Forme().code, CodeSemaine::Entiere);
        }
    }

    void Rattrapage_De_La_Semaine_Montree()
    {
        demande.vue.Mode_Rattrapage = true;
        poste->Ecrire("UPDATE `Tranche` SET `Debut`='2026-09-28', `Fin`='2027-01-30' WHERE `Ident`=1");
        for (const auto& [lundi, enseignant] : {std::pair(QDate(2026, 9, 28), "Khelifi"), {QDate(2026, 10, 5), "N'Diaye"}}) {
            for (int jour = 0; jour < 6; ++jour)
                poste->semaine.dates[size_t(jour)] = lundi.addDays(jour);
            poste->semaine[{1, 2}].seine = Seance_De("10/20", {{"Analyse", "Amphi", "Khelifi"}, {"Chimie", "Labo 1", "N'Diaye"}}, "09:45");
            Ouvrir();
            Cliquer("KiflaXP1");
            QCOMPARE(Saisie().Enseignant(), enseignant);
        }
        // It has nothing in week B: that of week A is made up there.
        poste->semaine[{1, 2}].seine = Seance_De("10/20", {{"Analyse", "Amphi", "Khelifi"}}, "09:45");
        Ouvrir();
        QCOMPARE(Trouver<QTabWidget>("SSTab1")->currentIndex(), 0);

        // The groups of the other week are not its own.
        poste->semaine[{1, 2}].seine
            = Seance_De("11/12/21/22", {{"Analyse", "", "Khelifi"}, {"", "", ""}, {"", "", ""}, {"Chimie", "", ""}}, "09:45");
        Ouvrir();
        Choisir(dialogue.get(), "Combo1", "Toute la Classe");
        Cliquer("KiflaXP1");
        QCOMPARE(Saisie()[Seine::Code], "00");
    }

    void Criteres_A_La_Place_De_La_Page()
    {
        Ouvrir();
        const QSize taille = dialogue->size();
        Taper("CbMat", "chi");
        Taper("CbEns1", "khe");
        Cliquer("Frame1");
        QVERIFY(!Trouver<QWidget>("Picture1")->isVisible());
        Cliquer("Option2");
        Ecrire(Trouver<QComboBox>("Natu")->lineEdit(), "vac");
        Cliquer("Command15");
        QCOMPARE(Trouver<QToolButton>("Nb")->text(), "1");
        QCOMPARE(dialogue->focusWidget(), Trouver<QWidget>("CbEns1"));
        QCOMPARE(Trouver<QComboBox>("CbMat")->currentText() + Trouver<QComboBox>("CbEns1")->currentText(), "ChimieKhelifi");
        QCOMPARE(dialogue->size(), taille);
        Cliquer("Frame1");
        QTest::keyClick(dialogue->focusWidget(), Qt::Key_Escape);
        QVERIFY(dialogue->isVisible() && Trouver<QWidget>("Picture1")->isVisible());
        Cliquer("KiflaXp2");
        QCOMPARE(dialogue->result(), int(QDialog::Rejected));
        QCOMPARE(dialogue->Resultat(), (poste->semaine[{1, 2}]));
    }

    // A typed basket is in no list. Who opens the criteria again and confirms them keeps it.
    void Les_Criteres_Reviennent_Comme_Ils_Etaient()
    {
        poste->Ecrire("UPDATE `Matière` SET `Panier`='P1' WHERE `Nom`='Chimie'");
        Ouvrir();
        poste->contexte.reglages.Ecrire(Cles::Select_Ens_Dep, "INF");   // in another window, and stays
        const auto criteres = [&] {
            QStringList coches;
            for (const char* boite : {"M_Ch_Dep", "M_Ch_Cla", "M_Ch_Per", "M_Ch_Pan"})
                if (Trouver<QCheckBox>(boite)->isChecked())
                    coches << boite;
            return coches.join(' ') + ": " + Trouver<QComboBox>("M_Cb_Per")->currentText() + ' '
                + Trouver<QComboBox>("M_Cb_Pan")->currentText();
        };
        Cliquer("Label44");
        Cliquer("Option6");
        Trouver<QComboBox>("S_Cb_Cap")->setFocus();
        QTest::keyClicks(dialogue->focusWidget(), "20");   // the list has 200
        Cliquer("Command18");
        QCOMPARE(offre->choix.Salle_Cap, "20");
        QCOMPARE(poste->contexte.reglages.Lire(Cles::Select_Salle_Cap), "20");
        QCOMPARE(poste->contexte.reglages.Lire(Cles::Select_Ens_Dep), "INF");
        Cliquer("Label3");
        Cliquer("Option4");
        Ecrire(Trouver<QComboBox>("M_Cb_Per")->lineEdit(), "1");
        Ecrire(Trouver<QComboBox>("M_Cb_Pan")->lineEdit(), "P1");
        Cliquer("Command16");
        QCOMPARE(Trouver<QToolButton>("NM")->text(), "1");

        Ouvrir();
        Cliquer("Label3");
        QCOMPARE(criteres(), "M_Ch_Cla M_Ch_Per M_Ch_Pan: 1 P1");   // the category is that of the shown class
        Ecrire(Trouver<QComboBox>("M_Cb_Pan")->lineEdit(), "P2");
        Cliquer("Command17");
        Cliquer("Label3");
        Cliquer("Command16");
        QCOMPARE(offre->choix.Mat_Pan, "P1");
        QCOMPARE(Trouver<QToolButton>("NM")->text(), "1");
    }
};

ESSAI(TestXSaisie)
#include "test_xsaisie.moc"
