#include "common/tables/Propagation.h"
#include "controls/forms/Controles.h"
#include "controls/windows/Attente.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Interruption.h"
#include "tests/ToutLeReste.h"
#include "timetable/records/EditeurFiche.h"

#include <QAbstractItemView>
#include <QClipboard>
#include <QComboBox>
#include <QLabel>

class TestXEnseignant : public QObject
{
    Q_OBJECT

    struct Essai : FenetreEssai<EditeurFiche>
    {
        Essai() { contexte.base.Ecrire("INSERT INTO `Département` (`Ident`, `Nom`) VALUES ('INF', 'Informatique'), ('MEC', 'Mécanique')"); }
        QString Position() const { return Trouver<QLabel>("lblStatus")->text(); }
    };

private slots:
    void initTestCase() { Appliquer_Apparence(*qApp, Langue::Francais); }

    void Saisit_Un_Enseignant_Et_Le_Renomme()
    {
        Essai e;
        e.Ouvrir("Enseignants");
        QCOMPARE(e.Position(), "Enregistrement n° : 0 / 0");
        QVERIFY(!e.Trouver<QWidget>("cmdUpdate")->isVisible());
        e.Cliquer("cmdAdd");
        e.Taper("txtFields(1)", "Z'Ghal");
        e.Taper("txtFields(7)", "secret");
        auto* mettre_a_jour = e.Trouver<QWidget>("cmdUpdate");
        const QPoint gauche(mettre_a_jour->width() / 4, mettre_a_jour->height() / 2), place = Sur_Fenetre(mettre_a_jour, gauche);
        Cliquer(mettre_a_jour, gauche);
        // "Modifier" comes into its place: the second click of a double click doesn't change what the first has saved.
        QTRY_COMPARE(e.fenetre->childAt(place)->objectName(), "CmdEdit");
        for (const auto& [type, enfonces] :
            {std::pair(QEvent::MouseButtonDblClick, Qt::LeftButton), {QEvent::MouseButtonRelease, Qt::NoButton}}) {
            QMouseEvent clic(type, {5, 5}, e.fenetre->mapToGlobal(place), Qt::LeftButton, enfonces, {});
            QApplication::sendEvent(e.Trouver<QWidget>("CmdEdit"), &clic);
        }
        QCOMPARE(e.Trouver<QLineEdit>("txtFields(1)")->text(), "Z'Ghal");
        QVERIFY(e.Trouver<QLineEdit>("txtFields(1)")->isReadOnly());
        QCOMPARE(e.Trouver<QLineEdit>("txtFields(7)")->text(), "");
        QCOMPARE(e.Compter("Enseignant", "`Département`='INF' AND `Zone`=1"), 1);

        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Ali')");
        e.contexte.base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Enseignant2`) VALUES ('GL1', 'Lundi1', 'Z''Ghal')");
        e.Cliquer("cmdRefresh");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Down, Qt::ControlModifier);
        QCOMPARE(e.Position(), "Enregistrement n° : 2 / 2");
        QCOMPARE(e.Trouver<QComboBox>("List1")->currentText(), "Z'Ghal");
        e.Cliquer("CmdEdit");
        QTest::keyClicks(QApplication::focusWidget(), "ali");   // in the place of the old name
        QCOMPARE(Message([&] { e.Cliquer("cmdUpdate"); }), "Nom : « ali » existe déjà.");
        QCOMPARE(e.Trouver<QLineEdit>("txtFields(1)")->text(), "ali");
        QTRY_VERIFY(e.Trouver<QLineEdit>("txtFields(1)")->hasFocus());
        QCOMPARE(e.Compter("Emplois", "`Enseignant2`='Z''Ghal'"), 1);
        e.Taper("txtFields(1)", "Zouari");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        QCOMPARE(e.Compter("Emplois", "`Enseignant2`='Zouari'"), 1);

        // The letters of the buttons, shown or not: none of them ends up in the name.
        const auto presser = [](Qt::Key lettre) { QTest::keyClick(QApplication::focusWidget(), lettre, Qt::AltModifier); };
        for (const auto& [touche, nom] : {std::pair(Qt::Key_N, "Zouari"), {Qt::Key_M, "Zorgui"}, {Qt::Key_M, "Zouari"}}) {
            presser(Qt::Key_M);
            QTRY_VERIFY(!e.Trouver<QLineEdit>("txtFields(1)")->isReadOnly());
            QTest::keyClicks(QApplication::focusWidget(), touche == Qt::Key_N ? "Autre" : nom);
            presser(Qt::Key_A);   // "Ajouter" is hidden meanwhile
            presser(touche);
            QTRY_VERIFY(e.Trouver<QLineEdit>("txtFields(1)")->isReadOnly());
            QCOMPARE(e.Trouver<QLineEdit>("txtFields(1)")->text(), nom);
            QVERIFY(!qobject_cast<QAbstractButton*>(QApplication::focusWidget()));   // Enter would press it
            QCOMPARE(e.Compter("Emplois", QString("`Enseignant2`='%1'").arg(nom)), 1);
        }

        Champ(e.fenetre.get(), "Nature")->setFocus(Qt::TabFocusReason);
        QTest::keyClicks(QApplication::focusWidget(), "vac");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_R, Qt::AltModifier);   // as a click on the button
        QTRY_COMPARE(e.Compter("Enseignant", "`Nom`='Zouari' AND `Nature`='VACataire'"), 1);

        Champ(e.fenetre.get(), "Grade")->setFocus(Qt::TabFocusReason);
        for (const auto& [tape, sens] : {std::pair("x", "nom sans fiche"), {"assis", "Assistant"}}) {
            QTest::keyClicks(QApplication::focusWidget(), tape);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
            const auto dites = e.fenetre->findChildren<QLabel*>();
            QVERIFY2(std::ranges::any_of(dites, [&](const QLabel* dite) { return dite->text() == sens; }), tape);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Backtab);
        }

        auto* noms = e.Trouver<QComboBox>("List1");
        noms->setFocus();
        QTest::keyClick(noms, Qt::Key_A);
        QCOMPARE(e.Trouver<QLineEdit>("txtFields(1)")->text(), "Ali");
        const auto supprimer = [&] { e.Cliquer("cmdDelete"); };
        Message(supprimer, QMessageBox::No);
        QCOMPARE(e.Compter("Enseignant"), 2);
        Message(supprimer, QMessageBox::Yes);
        QCOMPARE(e.Compter("Enseignant"), 1);
    }

    void Aucune_Autre_Commande_Ne_Perd_Un_Champ()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Ali'), ('Eva')");
        e.Ouvrir("Enseignants");
        e.Cliquer("CmdEdit");
        e.Taper("txtFields(1)", "L'Hermite");
        e.Taper("txtFields(7)", "secret");
        Essayer_Tout_Le_Reste(e.fenetre.get(), {"cmdUpdate"}, [&] {
            return e.Trouver<QLineEdit>("txtFields(1)")->text() == "L'Hermite" || e.Compter("Enseignant", "`Nom`='L''Hermite'") == 1;
        });
    }

    void Une_Liste_Importee_Parait_Au_Retour()
    {
        Essai e;
        e.Ouvrir("Etudiants");
        Message([&] { e.Cliquer("KiFlaXP1"); });   // that program is not installed here
        QVERIFY(e.fenetre->isVisible());
        auto* prenom = e.Trouver<QLineEdit>("txtFields(3)");
        for (const auto& [nom, position] : {std::pair{"Ali", "1 / 1"}, {"Abid", "2 / 2"}}) {
            e.fenetre->showMinimized();
            QTRY_VERIFY(!QGuiApplication::focusWindow());
            Base("DSN=MonBrox").Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `CIN_Passeport`) VALUES (?, 'Eva', ?)", {nom, nom});
            e.fenetre->showNormal();
            e.fenetre->activateWindow();
            QTRY_COMPARE(e.Position(), "Enregistrement n° : " + QString(position));
            QCOMPARE(prenom->selectedText(), nom == QString("Ali") ? "" : "Eva");   // about to be pasted over
            prenom->setFocus();
            prenom->selectAll();
        }
    }

    // Every table of a new school can be filled by hand.
    void Commence_Une_Ecole()
    {
        Essai e;
        for (const FormeFiche& forme : FormesFiche::Toutes()) {
            e.Ouvrir(forme.legende);
            const int avant = e.Compter(forme.table);
            const std::vector<Colonne> colonnes = e.contexte.base.Colonnes(forme.table);
            e.Cliquer("cmdAdd");
            QVERIFY2(!qobject_cast<QLineEdit*>(QApplication::focusWidget())->isReadOnly(), qPrintable(forme.legende));
            for (int n = 0; n < int(colonnes.size()); ++n)
                if (colonnes[size_t(n)].obligatoire || colonnes[size_t(n)].nom == forme.cle)
                    e.Taper(QStringLiteral("txtFields(%1)").arg(n), "L'un");
            e.Cliquer("cmdUpdate");
            QVERIFY2(e.Compter(forme.table) == avant + 1, qPrintable(forme.legende));
            QVERIFY(e.fenetre->close());
        }
        QCOMPARE(e.Compter("Classe", "`Nom`='L''un'") + e.Compter("Salle", "`Nom`='L''un'"), 2);   // texts stay as typed
    }

    // Home and End belong to the text that is being typed; with Ctrl, and in a name that is locked, they go to another record.
    void Les_Touches_D_Un_Champ_Restent_Dans_Le_Champ()
    {
        Essai e;
        e.contexte.base.Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Prénom`, `Etabli_Attache`) VALUES ('Ali', 'Wafa', 'A'), ('Eva', 'Rym', 'A')");
        e.Ouvrir("Enseignants");
        const auto presser
            = [](Qt::Key touche, Qt::KeyboardModifiers avec = {}) { QTest::keyClick(QApplication::focusWidget(), touche, avec); };
        for (const auto& [champ, colonne] : {std::pair{"txtFields(3)", "Prénom"}, {"Combo4", "Etabli_Attache"}}) {
            e.Trouver(champ)->setFocus();
            presser(Qt::Key_End);
            QTest::keyClicks(QApplication::focusWidget(), " B");
            presser(Qt::Key_Home);
            QTest::keyClicks(QApplication::focusWidget(), "M");
            QCOMPARE(e.Position(), "Enregistrement n° : 1 / 2");
            presser(Qt::Key_End, Qt::ControlModifier);
            QCOMPARE(e.Position(), "Enregistrement n° : 2 / 2");
            presser(Qt::Key_Home, Qt::ControlModifier);
            QCOMPARE(e.Compter("Enseignant", Base::Nom(colonne) + " LIKE 'M% B'"), 1);
        }
        e.Trouver("txtFields(1)")->setFocus();
        presser(Qt::Key_End);
        QCOMPARE(e.Position(), "Enregistrement n° : 2 / 2");
    }

    // Esc stores nothing: first the field that is being typed gets its old value back, then those that were left, then the window closes.
    void Echap_Rend_L_Ancienne_Valeur()
    {
        Essai e;
        for (const char* fiche : {"`Classe` (`Nom`) VALUES ('GM1')", "`CatClasse` (`Nom`) VALUES ('GM')",
                 "`Pl_Et_Prim` (`Catégorie`, `Module`) VALUES ('GM', 'Lecture')",
                 "`Etudiant` (`Nom`, `Classe`, `CIN_Passeport`) VALUES ('Ali', 'GM1', '1')",
                 "`Enseignant` (`Nom`, `motpasse`) VALUES ('Eva', 'ouvert')",
                 "`Matière` (`Nom`, `Classe`, `Département`) VALUES ('Analyse', '', 'INF')", "`Salle` (`Nom`, `Places`) VALUES ('A1', 30)"})
            e.contexte.base.Ecrire(QStringLiteral("INSERT INTO ") + fiche);
        Base autre("DSN=MonBrox");
        const Empreinte avant = autre.Marque({});
        const auto presser = [](Qt::Key touche) { QTest::keyClick(QApplication::focusWidget(), touche); };
        for (const FormeFiche& forme : FormesFiche::Toutes()) {
            e.Ouvrir(forme.legende);
            const std::vector<Colonne> colonnes = e.contexte.base.Colonnes(forme.table);
            for (int n = 0; n < 2 * int(colonnes.size()); ++n) {   // twice: when it still has the focus, and when Tab has left it
                const Choix* choix = forme.Choix_De(colonnes[size_t(n / 2)].nom);
                auto* champ = e.Trouver(choix ? choix->controle : Nom_Element("txtFields", n / 2));
                auto* boite = qobject_cast<QLineEdit*>(champ);
                if (!champ->isEnabled() || (boite && boite->isReadOnly()))
                    continue;
                champ->setFocus();
                if (boite)
                    boite->selectAll();
                if (choix && choix->genre == Choix::Rang)
                    e.Choisir(choix->controle, "Chef");
                else
                    QTest::keyClicks(champ, choix && choix->genre == Choix::Coche ? " " : "?");
                if (n % 2)
                    presser(Qt::Key_Tab);
                presser(Qt::Key_Escape);
                QVERIFY2(e.fenetre->isVisible(), qPrintable(forme.legende + ' ' + champ->objectName()));
            }
            presser(Qt::Key_Escape);
            QVERIFY2(!e.fenetre->isVisible() && autre.Marque({}) == avant, qPrintable(forme.legende));
        }

        e.Ouvrir("Salles");
        e.Cliquer("CmdEdit");
        e.Taper("txtFields(2)", "45");
        e.Taper("txtFields(5)", "3");
        e.Taper("txtFields(1)", "B1");
        presser(Qt::Key_Escape);
        QCOMPARE(e.Trouver<QLineEdit>("txtFields(1)")->text(), "A1");
        Message([&] { presser(Qt::Key_Escape); }, QMessageBox::Cancel);   // two fields were typed and left
        e.Cliquer("cmdUpdate");
        QCOMPARE(e.Compter("Salle", "`Nom`='A1' AND `Places`=45 AND `Zone`=3"), 1);
    }

    // A misspelt class would hide the student from all lists; before the first class is entered there is none to misspell.
    void Un_Etudiant_A_Une_Classe_Qui_Existe()
    {
        Essai e;
        e.Ouvrir("Etudiants");
        const auto inscrire = [&](const char* numero, const QString& classe) {
            e.Cliquer("cmdAdd");
            e.Taper("txtFields(1)", "Khelifi");
            e.Taper("txtFields(3)", "Sonia");
            e.Taper("txtFields(8)", numero);
            auto* choix = e.Trouver<QComboBox>("Combo3");
            choix->setFocus();
            choix->lineEdit()->selectAll();
            QTest::keyClicks(choix, classe);
            QTRY_VERIFY(!QApplication::activePopupWidget());
        };
        inscrire("1", "1ere07");
        e.Cliquer("cmdUpdate");
        QCOMPARE(e.Compter("Etudiant", "`Classe`='1ere07'"), 1);
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('1re07')");
        e.Ouvrir("Etudiants");
        QCOMPARE(e.Trouver("Combo3")->palette().color(QPalette::Base), QColor(Couleurs::Refus_Pale));   // in no list of 1re07
        inscrire("2", "1re66");
        QVERIFY(Message([&] { e.Cliquer("cmdUpdate"); }).startsWith("Classe : « 1re66 » n'existe pas."));
        QTRY_VERIFY(e.Trouver("Combo3")->hasFocus());
        QTest::keyClicks(QApplication::focusWidget(), "1re07 ");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        QCOMPARE(e.Compter("Etudiant", "`Classe`='1re07'"), 1);
        e.Taper("txtFields(12)", "5, rue du Port");   // who is still in a class that has gone can be corrected
        e.Cliquer("cmdPrevious");
        QVERIFY(Message([&] { e.Cliquer("cmdDelete"); }, QMessageBox::No).startsWith("Supprimer « Khelifi Sonia, 1ere07 » ?"));
    }

    // Typed again, the beginning stays: a school may have it, too. Several names leave it as well.
    void Le_Debut_D_Un_Nom_De_Liste_Le_Donne()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Physique'), ('Chimie'), ('Chirurgie')");
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Ali'), ('Eva')");
        // The suggestions open and close with the keyboard, which the desktop takes and gives back in its own time.
        const auto taper = [&](QComboBox* liste, const char* texte) {
            QTest::keyClicks(liste, texte);
            Laisser_Finir();
            QTest::keyClick(e.fenetre->windowHandle(), Qt::Key_Tab);
            Laisser_Finir();
        };
        e.Ouvrir("Enseignants");
        auto* specialite = e.Trouver<QComboBox>("Combo8");
        for (const auto& [tape, pris] : {std::pair("phy", "Physique"), {"phy", "phy"}, {"chi", "chi"}, {"CHIM", "Chimie"}}) {
            specialite->setFocus();
            specialite->lineEdit()->selectAll();
            taper(specialite, tape);
            QCOMPARE(specialite->currentText(), pris);
            QCOMPARE(specialite->parentWidget()->findChild<QLabel*>()->isVisible(), QString("chi") == tape);   // nobody's name
        }
        specialite->setFocus();
        specialite->lineEdit()->selectAll();
        QTest::keyClicks(specialite, "phy");
        e.Cliquer("cmdNext");   // the keyboard stays in the field
        QCOMPARE(e.Compter("Enseignant", "`Spécialité`='Physique'"), 1);
        e.Cliquer("cmdPrevious");
        taper(specialite, "chim");   // in its place
        // Status and grade decide on pay; who isn't "Mr" is listed among the women.
        for (const auto& [champ, tape, pris] :
            {std::tuple("Combo2", "vac", "Vacataire"), {"ComboBox1", "pe", "PES"}, {"Combo1", "M", "Mr"}, {"Combo3", "mecani", "MEC"}}) {
            auto* choix = e.Trouver<QComboBox>(champ);
            choix->setFocus();
            taper(choix, tape);
            QCOMPARE(choix->currentText(), pris);
        }
        auto* nature = e.Trouver<QComboBox>("Combo2");
        nature->setFocus();
        QTest::keyClick(nature, Qt::Key_Down, Qt::AltModifier);
        QTRY_VERIFY(nature->view()->isVisible());
        QTest::keyClick(nature->view(), Qt::Key_Escape);
        QTRY_VERIFY(nature->hasFocus() && !nature->view()->isVisible());
        taper(nature, "vac");
        QCOMPARE(nature->currentText(), "Vacataire");
        const auto* sens = nature->parentWidget()->findChild<QLabel*>();
        nature->setFocus();
        nature->lineEdit()->selectAll();
        for (const auto& [lettres, dit] : {std::pair("vac", false), {"taire", true}}) {
            QTest::keyClicks(nature, lettres);
            QCOMPARE(sens->text() == "vaut « Permanent »", dit);
        }
        QCOMPARE(Message([&] { e.Cliquer("cmdNext"); }), "Nature : « vactaire » n'est pas dans la liste de la fiche.");
        QTRY_VERIFY(nature->hasFocus());
        taper(nature, "vac");
        QVERIFY(!sens->isVisible());
        e.Cliquer("cmdUpdate");
        QCOMPARE(e.Compter("Enseignant", "`Spécialité`='Chimie' AND `Nature`='VACataire' AND `Grade`='PES'"), 1);

        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A1')");
        e.Ouvrir("Salles");
        auto* type = e.Trouver<QComboBox>("ComboBox2");
        for (const auto& [tape, pris] : {std::pair("cours", "1"), {"tp", "3"}}) {   // not 5, "Cours Intégré"
            type->setFocus();
            type->lineEdit()->selectAll();
            taper(type, tape);
            QCOMPARE(type->currentText(), pris);
        }
    }

    // What is typed next belongs to the field that was clicked, and replaces what stood there; a second click is for one letter of it.
    void Un_Clic_Mene_A_Son_Champ()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Zone`) VALUES ('Ali', 1), ('Eva', 1)");
        e.contexte.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`, `Groupe`) VALUES ('Ali', '1', '2'), ('Eva', '2', '1')");
        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Nature`) VALUES ('A1', 1), ('B2', 1)");
        const auto cliquer = [&](const char* etiquette) {
            Laisser_Finir();
            QWidget* champ = Champ(e.fenetre.get(), etiquette);
            e.Cliquer(champ->objectName());
            return qobject_cast<QComboBox*>(champ);
        };
        e.Ouvrir("Enseignants");
        cliquer("Département");
        QTest::keyClicks(QApplication::focusWidget(), "in");
        // No hand is at the mouse before the desktop has shown them.
        QTRY_VERIFY(QGuiApplication::focusWindow() && QGuiApplication::focusWindow()->type() == Qt::Popup);
        cliquer("Tél");
        QTest::keyClicks(QApplication::focusWidget(), "71 222");
        const QComboBox* grade = cliquer("Grade");
        QTest::keyClicks(QApplication::focusWidget(), "p");   // PES = Professeur …
        QTRY_VERIFY(QApplication::activePopupWidget());
        for (const Qt::Key touche : {Qt::Key_Down, Qt::Key_Return})
            QTest::keyClick(QApplication::activePopupWidget(), touche);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_PageDown);   // at once: it stays with its record
        Laisser_Finir();
        QCOMPARE(grade->currentText(), "");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_PageUp);
        QCOMPARE(grade->lineEdit()->selectedText(), "PES");
        for (const auto& [table, champ, tape, stocke] :
            {std::tuple("Enseignants", "Zone", "2", "`Zone`=2 AND `Tél`='71 222' AND `Département`='INF'"),
                {"Etudiants", "Groupe", "1", "`Groupe`='1'"}, {"Salles", "Nature", "3", "`Nature`=3"}}) {
            if (e.fenetre->windowTitle() != table)
                e.Ouvrir(table);
            const QComboBox* liste = cliquer(champ);
            QTest::keyClicks(QApplication::focusWidget(), tape);
            QCOMPARE(liste->currentText(), tape);
            cliquer(champ);
            QVERIFY(!liste->lineEdit()->hasSelectedText());
            e.Cliquer("cmdNext");   // the keyboard stays in the field: this click is the first one in another value
            QTest::mouseClick(liste->lineEdit(), Qt::LeftButton);
            QCOMPARE(liste->lineEdit()->selectedText(), liste->currentText());   // at once: the next key may wait already
            QCOMPARE(e.Compter(FormesFiche::Chercher(table)->table, stocke), 1 + (QString(champ) == "Groupe"));
        }
        e.Cliquer("CmdEdit");
        cliquer("Nom");
        Cliquer(Controle(e.fenetre.get(), "List1"), {20, 10});   // greyed: the name that is typed there is for no field
        QTest::keyClicks(QApplication::focusWidget(), "A1");
        QCOMPARE(qobject_cast<QLineEdit*>(Champ(e.fenetre.get(), "Nom"))->text(), "B2");
    }

    // Also in a list that has nothing to show.
    void Qui_Est_Interrompu_Tape_La_Suite()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Physique')");
        e.contexte.base.Ecrire("DELETE FROM `ATTache`");
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Département`) VALUES ('Ali', 'INF')");
        e.Ouvrir("Enseignants");
        auto* departement = static_cast<QComboBox*>(Champ(e.fenetre.get(), "Département"));
        departement->setFocus(Qt::TabFocusReason);
        for (const char* lettres : {"in", "f", "ormatique"}) {   // its suggestions close at the value that the record has
            QTest::keyClicks(departement, lettres);
            Laisser_Finir();
        }
        QCOMPARE(departement->currentText(), "informatique");
        auto* attache = e.Trouver<QComboBox>("Combo4");
        QCOMPARE(attache->count(), 0);
        attache->setFocus();
        QTest::keyClick(attache, Qt::Key_Down, Qt::AltModifier);
        for (const auto& [champ, debut, suite] : {std::tuple<QWidget*, const char*, const char*>(attache, "Lycee ", "Carnot"),
                 {Champ(e.fenetre.get(), "Spécialité"), "Phy", "sique"}}) {
            champ->setFocus();
            QTest::keyClicks(champ, debut);
            Interrompre(e.fenetre.get());
            QTest::keyClicks(QApplication::focusWidget(), suite);
            QCOMPARE(static_cast<QComboBox*>(champ)->currentText(), QString(debut) + suite);
        }
    }

    // Alt + Down opens a list, and there the arrows choose an entry; the record stays.
    void Une_Liste_Ouverte_A_Ses_Touches()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Situa`) VALUES ('Ali', 'Mr'), ('Salah', 'Mr')");
        e.Ouvrir("Enseignants");
        auto* situa = e.Trouver<QComboBox>("Combo1");
        situa->setFocus();
        QTest::keyClick(situa, Qt::Key_Down, Qt::AltModifier);
        QTRY_VERIFY(situa->view()->isVisible());
        for (Qt::Key touche : {Qt::Key_Down, Qt::Key_Return})
            QTest::keyClick(e.fenetre->windowHandle(), touche);
        QCOMPARE(situa->currentText(), "Mme");
        QCOMPARE(e.Position(), "Enregistrement n° : 1 / 2");
    }

    // Neither opening nor looking through the records writes anything, lists under the keys and the wheel included.
    void Regarder_Ne_Change_Rien()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Privileges` (`Nom`, `Privilège`) VALUES ('Chef Inf', 2), ('Agent', 3)");
        Base autre("DSN=MonBrox");
        for (const FormeFiche& forme : FormesFiche::Toutes()) {
            const Empreinte avant = autre.Marque({});
            e.Ouvrir(forme.legende);
            for (const Choix& choix : forme.choix) {
                auto* liste = e.fenetre->findChild<QWidget*>(choix.controle);
                liste->setFocus();
                QTest::keyClick(liste, Qt::Key_Down);
                QTest::keyClick(liste, Qt::Key_Up);
            }
            QVERIFY(e.fenetre->close());
            QVERIFY2(autre.Marque({}) == avant, qPrintable(forme.legende));
        }
        e.Ouvrir("Privilèges");
        QCOMPARE(e.Trouver<QComboBox>("Combo7")->currentText(), "Administrateur");
        e.Cliquer("cmdNext");
        QCOMPARE(e.Trouver<QComboBox>("Combo7")->currentText(), "Agent");
    }

    void Une_Autre_Fenetre_Laisse_La_Saisie()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A1'), ('B2')");
        e.Ouvrir("Salles");
        QWidget autre;
        const auto aller_et_revenir = [&] {
            autre.show();
            autre.activateWindow();
            QVERIFY(QTest::qWaitForWindowActive(&autre));
            e.contexte.base.Ecrire("UPDATE `Salle` SET `Places`=50 WHERE `Nom`='A1'");
            e.fenetre->activateWindow();
            QVERIFY(QTest::qWaitForWindowActive(e.fenetre.get()));
            QTest::qWait(50);
        };
        aller_et_revenir();
        QCOMPARE(e.Trouver<QLineEdit>("txtFields(2)")->text(), "50");   // read again
        e.Cliquer("cmdLast");
        aller_et_revenir();
        QCOMPARE(e.Position(), "Enregistrement n° : 2 / 2");
        e.Cliquer("CmdEdit");
        e.Taper("txtFields(1)", "B3");
        aller_et_revenir();
        QCOMPARE(e.Trouver<QLineEdit>("txtFields(1)")->text(), "B3");
        e.Cliquer("cmdUpdate");
        QCOMPARE(e.Compter("Salle", "`Nom`='A1'") + e.Compter("Salle", "`Nom`='B3'"), 2);
    }

    // A command of the bar that exports, copies or clears works on the file.
    void Une_Commande_Sur_Le_Fichier_Trouve_Ce_Qui_Est_Tape()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A1')");
        e.Ouvrir("Salles");
        e.Taper("txtFields(2)", "40");
        QVERIFY(Attente::Tout_Regler());
        QCOMPARE(e.Compter("Salle", "`Places`=40"), 1);
        e.Taper("txtFields(2)", "quarante");
        QVERIFY(Message([] { QVERIFY(!Attente::Tout_Regler()); }).startsWith("Places"));
        QCOMPARE(e.Trouver<QLineEdit>("txtFields(2)")->text(), "quarante");
    }

    void Copie_Une_Fiche_Sans_Son_Mot_De_Passe()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `motpasse`, `Tél`) VALUES ('Ali', 'ouvert', '71 000 118')");
        e.Ouvrir("Enseignants");
        e.Cliquer("Image2");
        const QString copie = QApplication::clipboard()->text();
        QCOMPARE(copie.count("\r\n"), 30);
        QVERIFY(copie.startsWith("Ali\r\n") && !copie.contains("ouvert"));
        e.Cliquer("cmdAdd");
        e.Cliquer("Image3");
        e.Taper("txtFields(1)", "Salah");
        e.Cliquer("cmdUpdate");
        QCOMPARE(e.Compter("Enseignant", "`Tél`='71 000 118'"), 2);
        QCOMPARE(e.Compter("Enseignant", "`Nom`='Salah' AND `motpasse` IS NULL"), 1);

        // Pasted while browsing, another name waits for "Mettre à jour".
        QApplication::clipboard()->setText("Zouari\r\n");
        e.Cliquer("Image3");
        QVERIFY(e.Trouver("cmdUpdate")->isVisible());
        Message([&] { e.fenetre->close(); }, QMessageBox::Cancel);
        QVERIFY(e.fenetre->isVisible());
        Message([&] { e.fenetre->close(); }, QMessageBox::No);
        QCOMPARE(e.Compter("Enseignant", "`Nom`='Zouari'"), 0);
    }

    void Le_Cadre_D_Un_Skin_Ne_Vide_Pas_La_Table()
    {
        Essai e;
        QImage cadre(200, 200, QImage::Format_RGB32);
        cadre.fill(Qt::gray);
        e.contexte.skins = {true, true, CouleursSkin{.Picture = cadre}};
        e.Ouvrir("Salles");
        QVERIFY(e.fenetre->contentsRect() != e.fenetre->rect());
        QTRY_VERIFY(e.fenetre->contentsRect().contains(e.Trouver("Image1")->geometry()));
    }

    // Stored in other letters than the list has it, a value stays so while it is only passed.
    void Passer_Par_Une_Liste_Ne_Change_Rien()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Département`) VALUES ('GM1', 'MEC')");
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Classe`, `Département`) VALUES ('A', 'gm1', 'INF'), ('B', '', '')");
        e.Ouvrir("Matières");
        e.Trouver<QComboBox>("Combo3")->setFocus();
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
        e.Cliquer("cmdNext");
        QCOMPARE(e.Compter("Matière", "`Classe`='gm1' COLLATE BINARY AND `Département`='INF'"), 1);
    }

    void Le_Filtre_Dit_Ce_Qui_Est_Montre()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Département`) VALUES ('A1', 'INF'), ('B2', 'MEC')");
        e.Ouvrir("Salles");
        e.Taper("txtFields(2)", "beaucoup");
        Message([&] { e.Choisir("CbDep", "MEC"); });
        QCOMPARE(e.Trouver<QComboBox>("CbDep")->currentText(), "");
        e.Taper("txtFields(2)", "40");
        e.Cliquer("cmdUpdate");
        QCOMPARE(e.Position(), "Enregistrement n° : 1 / 2");
        e.Choisir("CbDep", "MEC");
        QCOMPARE(e.Position(), "Enregistrement n° : 1 / 1");
        QCOMPARE(e.Trouver<QComboBox>("CbDep")->currentText(), "MEC");
    }

    // The whole list, not the department that is shown; and marks don't find a student who is imported anew.
    void Vider_Dit_Ce_Qui_Part_Et_Le_Garde()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Département`) VALUES ('A1', 'INF'), ('B2', 'MEC')");
        e.Ouvrir("Salles");
        e.Choisir("CbDep", "MEC");
        Fichiers::Ecrire(e.banc.Chemin("Backup"), {});   // no place for the copy
        QVERIFY_THROWS_EXCEPTION(Erreur, Propagation::Vider(e.contexte.base, "Salle"));
        QCOMPARE(e.Compter("Salle"), 2);
        QFile::remove(e.banc.Chemin("Backup"));
        const auto vider = [&] { e.Cliquer("Image1"); };
        const QString question = Message(vider);
        QVERIFY2(question.contains("Fiches concernées : 2\n"), qPrintable(question));
        QCOMPARE(e.Compter("Salle"), 0);
        QCOMPARE(Compter(Base::Fichier(e.banc.Chemin("Backup/Brox_000.mdb")), "Salle"), 2);

        e.contexte.base.Ecrire("INSERT INTO `Etudiant` (`Ident`, `CIN_Passeport`, `Nom`) VALUES (7, '1', 'Ali')");
        e.contexte.base.Ecrire("INSERT INTO `Notes` (`Id_Et`) VALUES (7)");
        e.Ouvrir("Etudiants");
        QVERIFY(Message(vider, QMessageBox::Cancel).contains("notes"));
    }

    // Only codes are cut out of what is picked or typed.
    void Un_Nom_Garde_Son_Signe_Egal()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `ATTache` (`Etablissement`) VALUES ('ISET = Nabeul')");
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Ali'), ('Salah')");
        e.Ouvrir("Enseignants");
        for (const char* liste : {"Combo4", "ComboBox1"}) {
            auto* champ = e.Trouver<QComboBox>(liste);
            champ->setFocus();
            QTest::keyClicks(champ, champ->itemText(champ->count() > 1));
            QTRY_VERIFY(!QApplication::activePopupWidget());
        }
        e.Cliquer("cmdNext");
        QCOMPARE(e.Compter("Enseignant", "`Etabli_Attache`='ISET = Nabeul' AND `Grade`='A'"), 1);
    }

    // The class of a subject tells its department.
    void Une_Matiere_Suit_Sa_Classe()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Département`) VALUES ('GM1', 'MEC')");
        e.Ouvrir("Matières");
        e.Cliquer("cmdAdd");
        e.Taper("txtFields(1)", "Statique");
        auto* classe = e.Trouver<QComboBox>("Combo3");
        classe->setFocus();
        QTest::keyClicks(classe, "GM1");
        QTRY_VERIFY(!QApplication::activePopupWidget());   // nothing is left to suggest
        QCOMPARE(e.Trouver<QComboBox>("Combo6")->currentText(), "MEC");
        QVERIFY(!e.Trouver<QComboBox>("Combo6")->isEnabled());
        e.Cliquer("cmdUpdate");
        QCOMPARE(e.Compter("Matière", "`Département`='MEC' AND `Classe`='GM1' AND `Période`='0' AND `Type`=1"), 1);
        classe->setFocus();
        classe->lineEdit()->selectAll();
        QTest::keyClicks(classe, "GM2");
        QVERIFY(Message([&] { e.Cliquer("cmdRefresh"); }).startsWith("Classe : « GM2 » n'existe pas."));
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape);
        QCOMPARE(e.Trouver<QComboBox>("Combo6")->currentText(), "MEC");
    }
};

ESSAI(TestXEnseignant)
#include "test_xenseignant.moc"
