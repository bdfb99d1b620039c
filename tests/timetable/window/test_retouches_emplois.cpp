#include "common/look/Palette.h"
#include "common/run/Cles.h"
#include "common/school/Tranches.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/ToutLeReste.h"
#include "tests/timetable/window/FenetreEmplois.h"
#include "timetable/window/ActesSeances.h"

#include <QToolTip>

class TestRetouchesEmplois : public QObject
{
    Q_OBJECT

private slots:
    // Edits are neither overwritten nor lost unasked.
    void Retient_Ce_Qui_N_Est_Pas_Enregistre()
    {
        FenetreEmplois poste;
        const QString classe = poste.Texte("Label4");
        poste.fenetre->fLock();
        QVERIFY(poste.fenetre->windowTitle().endsWith('*'));
        for (const char* nom : {"Classe", "Combo2", "Combo3", "ElemDep", "TSeance", "ChK_C", "Command2"})
            QVERIFY2(!poste.Trouver(nom)->isEnabled(), nom);
        poste.fenetre->Choisir(Vue::Enseignant, "L'Hermite");
        poste.fenetre->Raf_Memoire();
        QCOMPARE(poste.Texte("Label4"), classe);

        Message([&] { QVERIFY(!poste.fenetre->close()); }, QMessageBox::Cancel);
        QVERIFY(poste.fenetre->isVisible() && poste.fenetre->Changed());

        poste.contexte.base.Ecrire("UPDATE `Classe` SET `Capacite`=77");
        poste.Cliquer("KiFlaXP1");
        QVERIFY(!poste.fenetre->Changed() && poste.Trouver("Combo2")->isEnabled());
        QVERIFY(poste.Texte("Cap").endsWith("/77"));   // what was missed under the lock
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Seance_Deplacee()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { Poser(contexte); });
        poste.Glisser("Seance1(0)", "Seance3(1)");
        QVERIFY(poste.fenetre->Changed());
        Essayer_Tout_Le_Reste(poste.fenetre.get(), {"Valider", "KiFlaXP1"},
            [&] { return poste.fenetre->Changed() || poste.Compter("Emplois", "`Seance`='Mercredi2'") == 1; });
    }

    // From the grid down the panel, then along the bar, and back.
    void Tab_Suit_Ce_Que_L_On_Voit()
    {
        for (const bool rattrapages : {false, true}) {
            FenetreEmplois poste(rattrapages);
            const QWidget* grille = poste.fenetre->focusWidget();
            QRect avant;
            QStringList vus;
            while (vus.size() < 60) {
                QTest::keyClick(poste.fenetre->focusWidget(), Qt::Key_Tab);
                const QWidget* ici = poste.fenetre->focusWidget();
                if (ici == grille)
                    break;
                vus << ici->objectName();
                const QRect place(ici->mapTo(poste.fenetre.get(), QPoint()), ici->size());
                const bool apres = place.top() > avant.center().y() || (place.bottom() > avant.top() && place.left() > avant.left());
                QVERIFY2(apres, qPrintable(vus.join(' ')));
                avant = place;
            }
            QVERIFY2(vus.size() < 60 && vus.contains("Combo2") && vus.contains("Combo3"), qPrintable(vus.join(' ')));
        }
    }

    // Who stores or drops the week by keyboard goes on in the grid: the next Enter would print.
    void Le_Clavier_Revient_A_La_Seance_Encadree()
    {
        for (const char* bouton : {"Valider", "KiFlaXP1"}) {
            FenetreEmplois poste(false, [](Contexte& contexte) { Poser(contexte); });
            for (const Qt::Key touche : {Qt::Key_Down, Qt::Key_Tab, Qt::Key_Backtab})
                QTest::keyClick(poste.fenetre->focusWidget(), touche);
            QCOMPARE(poste.fenetre->focusWidget()->objectName(), "Seance1(1)");   // which bears the frame
            poste.fenetre->fLock();
            poste.Trouver(bouton)->setFocus(Qt::TabFocusReason);
            QTest::keyClick(poste.Trouver(bouton), Qt::Key_Space);
            QVERIFY(!poste.fenetre->Changed());
            QCOMPARE(poste.fenetre->focusWidget()->objectName(), "Seance1(1)");
        }
    }

    // Both would count the length of the one that was there.
    void Joindre_Des_Durees_Differentes_Se_Demande()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            contexte.base.Ecrire("DELETE FROM `Emplois`");
            for (const auto& [place, heure, duree] : {std::tuple{"Lundi1", "08:00", 60}, {"Mercredi1", "08:00", 90}})
                Poser(contexte.base, "GL1 A", place, Seance_De("10/20", {{"Analyse", "", ""}}, heure, duree));
        });
        const auto joindre = [&](QMessageBox::StandardButton reponse) {
            return Message([&] { ::Glisser(poste.fenetre.get(), "Seance1(0)", "Seance3(0)", Qt::ShiftModifier); }, reponse);
        };
        QVERIFY(joindre(QMessageBox::No).startsWith("La séance de 60 minutes en comptera 90"));
        QVERIFY(!poste.fenetre->Changed());
        joindre(QMessageBox::Yes);
        QVERIFY(poste.fenetre->Changed() && (poste.fenetre->Montre().semaine[{1, 1}].Vide()));
        poste.Cliquer("Valider");   // what floats beside it has a place: nothing more is asked
        QCOMPARE(poste.Compter("Emplois", "`Seance`='Mercredi1' AND `Durée`=90"), 1);
        QCOMPARE(poste.Compter("Emplois"), 1);
    }

    // A session is moved with a hand that is not exact, stored, moved again and taken back.
    void Deplace_Une_Seance()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { Poser(contexte); });
        const auto stockee = [&] { return poste.contexte.base.Lire("SELECT `Seance` FROM `Emplois`")[0].Texte(0); };

        poste.fenetre->Montre().semaine[{1, 1}].Duree = 180;   // it runs over two rows
        poste.Glisser("Seance1(0)", "Seance3(1)");
        QVERIFY(!poste.Trouver("Seance3(2)")->isVisible() && poste.Trouver("Seance1(1)")->isVisible());
        QCOMPARE(poste.Matiere("Seance3(1)"), "Analyse");
        QCOMPARE(poste.Matiere("Seance1(0)"), "");
        QVERIFY(poste.fenetre->Changed());
        QCOMPARE(stockee(), "Lundi1");
        poste.Cliquer("Valider");
        QVERIFY(!poste.fenetre->Changed());
        QCOMPARE(stockee(), "Mercredi2");

        poste.Glisser("Seance3(1)", "Seance5(4)");
        poste.Cliquer("KiFlaXP1");
        QCOMPARE(poste.Matiere("Seance3(1)"), "Analyse");
        QCOMPARE(stockee(), "Mercredi2");

        const Reponses reponses;
        poste.Glisser("Seance3(1)", "Seance5(4)");
        poste.Glisser("Seance5(4)", "Seance3(1)");
        poste.Cliquer("KiFlaXP1");
        QCOMPARE(reponses.dites, QStringList());   // nothing is given up
        QVERIFY(!poste.fenetre->Changed());

        poste.Glisser("Seance3(1)", "Seance3(1)");   // picked up
        QVERIFY(poste.Trouver("SeanceTmp")->isVisible());
        poste.Cliquer("Salle");
        QVERIFY(!poste.Trouver("SeanceTmp")->isVisible());
    }

    // A save that fails says so; lock and edits stay, and the next one stores them.
    void Un_Enregistrement_Impossible_Ne_Perd_Rien()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { Poser(contexte); });
        poste.contexte.base.Ecrire("CREATE TEMP TRIGGER plein BEFORE INSERT ON `Emplois` BEGIN SELECT RAISE(ABORT, 'disque plein'); END");
        poste.Glisser("Seance1(0)", "Seance3(1)");
        const QString message = Message([&] { poste.Cliquer("Valider"); });
        QVERIFY2(message.contains("disque plein"), qPrintable(message));
        QVERIFY(poste.fenetre->Changed());
        QCOMPARE(poste.Matiere("Seance3(1)"), "Analyse");
        poste.contexte.base.Ecrire("DROP TRIGGER plein");
        poste.Cliquer("Valider");
        QVERIFY(!poste.fenetre->Changed());
        QCOMPARE(poste.contexte.base.Lire("SELECT `Seance` FROM `Emplois`")[0].Texte(0), "Mercredi2");
    }

    // Another station takes the teacher, too, while the question is open: it comes again.
    void Une_Question_Ouverte_Ne_Cache_Personne()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { Poser(contexte); });
        poste.Glisser("Seance1(0)", "Seance3(1)");
        const Seine deplacee = poste.fenetre->Montre().semaine[{3, 2}].seine;
        const auto prendre = [&](const char* classe) {
            ::Poser(poste.contexte.base, classe, "Mercredi2", Seance_De("Droit", "", deplacee.Enseignant(), deplacee[Seine::Debut]));
        };
        prendre("P1");
        QTimer autre_poste;
        connect(&autre_poste, &QTimer::timeout, [&] {
            if (!QApplication::activeModalWidget())
                return;
            autre_poste.stop();
            prendre("P2");
        });
        autre_poste.start(5);
        const QStringList questions = Message([&] { poste.Cliquer("Valider"); }, QMessageBox::Yes).split("Ces séances feraient");
        QCOMPARE(questions.size(), 3);
        QVERIFY(!questions[1].contains("P2") && questions[2].contains("P1") && questions[2].contains("P2"));
        QVERIFY(!poste.fenetre->Changed());
    }

    // Left without an answer, a make-up session that was made just now goes away again, and only it.
    void Abandonne_Un_Rattrapage()
    {
        FenetreEmplois poste(true, [](Contexte& contexte) { Poser(contexte); });
        const auto repondre = [](const char* nom, const std::function<void()>& acte) {
            Dans("XSaisie", acte, [nom](QWidget* saisie) { Cliquer(saisie, nom); });
        };
        for (const char* nom : {"KiflaXp2", "KiflaXP3"}) {   // "Annuler", "Effacer"
            repondre(nom, [&] { poste.Glisser("Seance1(0)", "Seance2(3)"); });
            QCOMPARE(poste.Matiere("Seance2(3)"), "");
            QVERIFY(!poste.fenetre->Changed());
        }

        repondre("KiflaXP1", [&] { poste.Glisser("Seance1(0)", "Seance3(1)"); });
        QVERIFY(poste.fenetre->Changed());
        QVERIFY(QTest::qWaitForWindowActive(poste.fenetre.get()));   // again, after the dialog: else it sees no key
        poste.Cliquer("Seance1(0)");
        repondre(
            "KiflaXp2", [&] { QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key_X, Qt::ControlModifier); });   // a supervised test
        QVERIFY(!poste.Trouver<Seance>("Seance1(0)")->Montree().RattrapageL);
        QCOMPARE(poste.Matiere("Seance1(0)"), "Analyse");
        poste.Cliquer("Valider");
        const Lignes rattrapages = poste.contexte.base.Lire("SELECT `Seance` FROM `Ratrap`");
        QCOMPARE(rattrapages.Nombre(), 1);
        QCOMPARE(rattrapages[0].Texte(0), "Mercredi2");

        // Deleted, it takes the absence with it that was recorded for it.
        const Semaine& semaine = poste.fenetre->Montre().semaine;
        poste.contexte.base.Ecrire(ColonnesSeance::Insertion("Abscence", {"DateX"}),
            ColonnesSeance::Valeurs(semaine[{3, 2}].seine, "GL1 A", {3, 2}, 1) + QVariantList{semaine.dates[2]});
        poste.Cliquer("Seance3(1)");
        poste.fenetre->Rendre_Style();   // the session stays the chosen one
        poste.contexte.base.Ecrire("CREATE TEMP TRIGGER plein BEFORE DELETE ON `Abscence` BEGIN SELECT RAISE(ABORT, 'plein'); END");
        Message([&] { QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key_Delete); });
        QCOMPARE(Compter(poste.contexte.base, "`Ratrap`"), 1);   // both go, or neither
        poste.contexte.base.Ecrire("DROP TRIGGER plein");
        poste.Cliquer("Valider");
        for (const char* table : {"Ratrap", "Abscence"})
            QVERIFY2(poste.contexte.base.Lire("SELECT 1 FROM " + Base::Nom(table)).Vide(), table);
    }

    // A click on a free place, a subject and a teacher: the session stands there and is stored.
    void Saisit_Une_Seance()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { contexte.base.Ecrire("DELETE FROM `Emplois`"); });
        Dans(
            "XSaisie", [&] { poste.Cliquer("Seance2(2)"); },
            [](QWidget* dialogue) {
                for (const auto& [liste, texte] : {std::pair{"CbMat", "Analyse"}, {"CbEns1", "L'Hermite"}})
                    dialogue->findChild<QComboBox*>(liste)->setCurrentText(texte);
                Cliquer(dialogue, "KiflaXP1");
            });
        QCOMPARE(poste.Trouver<Seance>("Seance2(2)")->Montree().Matiere, "Analyse");
        QVERIFY(poste.fenetre->Changed());
        poste.Cliquer("Valider");
        const Lignes lignes = poste.contexte.base.Lire("SELECT `Seance`, `Matière`, `Enseignant1`, `Debut` FROM `Emplois`");
        QCOMPARE(lignes.Nombre(), 1);
        QCOMPARE(lignes[0].Texte(0) + lignes[0].Texte(1) + lignes[0].Texte(2) + lignes[0].Texte(3), "Mardi3AnalyseL'Hermite11:30");
    }

    // What is typed there corrects the session of week B, or adds one in week A.
    void Un_Clic_Ouvre_La_Semaine_Cliquee()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            contexte.base.Ecrire("DELETE FROM `Emplois`");
            Poser(contexte.base, "GL1 A", "Lundi1", Seance_De("10/20", {{" ", "", ""}, {"Analyse", "", ""}}, "08:00"));
        });
        poste.fenetre->Choisir(Vue::Classe, "GL1 A");
        auto* seance = poste.Trouver<Seance>("Seance1(0)");
        const auto ouvrir = [&](int attendue, const std::function<void()>& acte) {
            Dans("XSaisie", acte, [&](QWidget* saisie) {
                QCOMPARE(Controle<QTabWidget>(saisie, "SSTab1")->currentIndex(), attendue);
                saisie->close();
            });
        };
        ouvrir(1, [&] { Cliquer(seance, {seance->width() * 3 / 4, seance->height() / 2}); });
        ouvrir(0, [&] { Cliquer(seance, {seance->width() / 4, seance->height() / 2}); });
        ouvrir(1, [&] { QTest::keyClick(seance, Qt::Key_Return); });   // a key means what is there
    }

    // While its length is held down, a session shows where it is in the way.
    void Indique_Les_Places()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { contexte.reglages.Ecrire(Cles::Montrer_Heure, 1); });
        const auto conflits = [&] {
            const auto seances = poste.fenetre->findChildren<Seance*>();
            return std::count_if(seances.begin(), seances.end(), [](const Seance* s) { return s->Etat().icone == Icone::Conflit; });
        };
        auto* seance = poste.Trouver<Seance>("Seance1(1)");
        const QPoint duree(seance->width() - 12, 8);
        QTest::mousePress(seance, Qt::LeftButton, {}, duree);
        QVERIFY(conflits() > 0);
        QTest::mouseRelease(seance, Qt::LeftButton, {}, duree);
        QCOMPARE(conflits(), 0);
    }

    void Marque_Les_Refus_D_Un_Enseignant()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { contexte.base.Ecrire("DELETE FROM `Refus`"); });
        QVERIFY(!poste.Trouver("Img_Ref(1)")->isVisible());
        poste.Cliquer("Enseignant");
        const QString nom = poste.fenetre->Montre().vue.nom;
        poste.Cliquer("Img_Ref(1)");    // Monday, second row
        poste.Cliquer("Img_Ref(20)");   // Wednesday, first row
        poste.Cliquer("Img_Ref(20)");
        QVERIFY(poste.fenetre->Changed());
        QVERIFY(!poste.Trouver("Image1")->isEnabled());   // refusals are not stored as wishes
        poste.Cliquer("Valider");
        const Lignes lignes = poste.contexte.base.Lire("SELECT `Nom`, `Lundi`, `Mercredi` FROM `Refus`");
        QCOMPARE(lignes.Nombre(), 1);
        QCOMPARE(lignes[0].Texte(0), nom);
        QCOMPARE(lignes[0].Entier(1), 2);
        QCOMPARE(lignes[0].Entier(2), 0);
    }

    void Marque_Un_Dimanche()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            for (const char* table : {"Emplois", "Refus", "Refus_Ped"})
                contexte.base.Ecrire("DELETE FROM " + Base::Nom(table));
            contexte.base.Ecrire("UPDATE `Etablissement` SET `FirstDay`=1");
            contexte.Relire_Etablissement();
        });
        poste.Cliquer("Enseignant");
        poste.Cliquer("Img_Ref(1)");
        poste.Cliquer("Img_Ref(10)");
        poste.Cliquer("Valider");
        poste.fenetre->Raf_Memoire();
        const Semaine& semaine = poste.fenetre->Montre().semaine;
        QCOMPARE(semaine.Marque({7, 2}), Icone::Refus);
        QCOMPARE(semaine.Marque({1, 1}), Icone::Refus);
    }

    void Sans_Cases_Vides_Les_Marques_Restent()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            Poser(contexte);
            contexte.base.Ecrire("DELETE FROM `Refus`");
            contexte.reglages.Ecrire(Cles::Montrer_Vide, 0);
        });
        poste.fenetre->Choisir(Vue::Enseignant, "L'Hermite");
        auto* libre = poste.Trouver<Seance>("Seance1(1)");
        QWidget* fond = libre->parentWidget();
        const auto image = [&] { return fond->grab(libre->geometry()).toImage(); };
        const QImage nue = image();
        poste.Cliquer("Img_Ref(1)");
        poste.Cliquer("Valider");
        QVERIFY(libre->isHidden() && image() != nue);

        // A click calls the cell up for good; a right double click leaves it where it was.
        const QRect place = libre->geometry();
        QTest::mouseClick(fond, Qt::LeftButton, {}, place.center());
        poste.fenetre->Raf_Memoire();
        QVERIFY(libre->isVisible() && libre->Montree().Visible);
        QTest::mouseDClick(
            poste.fenetre->windowHandle(), Qt::RightButton, {}, fond->mapTo(&*poste.fenetre, place.center() + QPoint(400, 0)));
        QCOMPARE(libre->geometry(), place);
    }

    // What can't be stored is refused when it is begun.
    void Une_Vue_Qui_N_Est_Pas_Stockee_Refuse_Tout()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { Poser(contexte); });
        const QString raison = "La Modification n'est possible que sur les Classes";
        for (const auto& [genre, nom] : {std::pair(Vue::Enseignant, "L'Hermite"), {Vue::Salle, "S 1"}, {Vue::Matiere, "Analyse"}}) {
            poste.fenetre->Choisir(genre);
            poste.fenetre->Choisir_Nom(nom);
            QVERIFY(!poste.Matiere("Seance1(0)").isEmpty());
            const Semaine avant = poste.fenetre->Montre().semaine;
            const std::function<void()> gestes[] = {
                [&] { poste.Glisser("Seance1(0)", "Seance3(1)"); },
                [&] { poste.Cliquer("Seance1(0)"); },
                [&] { QTest::keyClick(poste.Trouver("Seance1(0)"), Qt::Key_Plus); },
                [&] { poste.fenetre->Actes().Aligner(0, true); },
            };
            for (const auto& geste : gestes) {
                QToolTip::hideText();
                geste();
                QCOMPARE(QToolTip::text(), raison);
            }
            QCOMPARE(Message([&] { poste.fenetre->Actes().Effacer_Totalite_Classe(); }), raison);
            QCOMPARE(Message([&] { poste.fenetre->Actes().Paste_Copie(); }), raison);
            QVERIFY(!poste.fenetre->Changed() && poste.fenetre->Montre().semaine.cellules == avant.cellules);
        }
    }

    // A session that had to make way floats until it has a place, or until the user says that it may go.
    void Une_Seance_Delogee_N_Est_Pas_Perdue()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            Poser(contexte);
            Poser(contexte.base, "GL1 A", "Lundi2", Seance_De("01/02", {{"Chimie", "S 2", "Haddad"}, {"Optique", "S 4", "Mrad"}}, "09:45"));
            Poser(contexte.base, "GL1 A", "Lundi3", Seance_De("Droit", "S 3", "Jaziri", "11:30"));
        });
        const auto stockees = [&] { return Compter(poste.contexte.base, "`Emplois`"); };
        poste.Glisser("Seance1(0)", "Seance1(1)");
        QCOMPARE(poste.Matiere("SeanceTmp"), "Chimie");
        QVERIFY(Message([&] { poste.Cliquer("Valider"); }, QMessageBox::No).contains("« Chimie/Optique »"));
        QVERIFY(poste.fenetre->Changed());
        QCOMPARE(stockees(), 3);

        Message([&] { poste.Glisser("Seance1(1)", "Seance1(2)"); }, QMessageBox::No);   // a second one would have to float
        QCOMPARE(poste.Matiere("Seance1(2)") + poste.Matiere("SeanceTmp"), "DroitChimie");
        poste.Glisser("Seance1(1)", "Seance3(1)");   // onto a free place
        QCOMPARE(poste.Matiere("SeanceTmp"), "Chimie");
        Message([&] { poste.Cliquer("KiFlaXP1"); }, QMessageBox::No);   // two changes
        QCOMPARE(poste.Matiere("Seance3(1)"), "Analyse");

        poste.Glisser("SeanceTmp", "Seance4(1)");
        poste.Cliquer("Valider");
        QVERIFY(!poste.fenetre->Changed());
        QCOMPARE(stockees(), 3);

        poste.Glisser("Seance4(1)", "Seance3(1)");
        Message([&] { poste.Cliquer("Valider"); }, QMessageBox::Yes);
        QCOMPARE(stockees(), 2);
    }

    // Of a joined session only the week that has lost its place floats, and the question names it.
    void Une_Semaine_Delogee_Attend_Seule()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            contexte.base.Ecrire("DELETE FROM `Emplois`");
            Poser(contexte.base, "GL1 A", "Lundi1", Seance_De("10/20", {{"Droit", "S 3", ""}}, "08:00"));
            Poser(contexte.base, "GL1 A", "Mercredi1", Seance_De("10/20", {{"Chimie", "S 2", ""}, {"Analyse", "S 1", ""}}, "08:00"));
        });
        ::Glisser(poste.fenetre.get(), "Seance1(0)", "Seance3(0)", Qt::ShiftModifier);
        QVERIFY(Message([&] { poste.Cliquer("Valider"); }, QMessageBox::No).contains("Analyse"));
        poste.Glisser("SeanceTmp", "Seance4(0)");
        poste.Cliquer("Valider");
        QCOMPARE(poste.Compter("Emplois", "`Seance`='Mercredi1' AND `Matière`='Chimie' AND `MatièreB`='Droit'"), 1);
        QCOMPARE(poste.Compter("Emplois", "`Seance`='Jeudi1' AND trim(`Matière`)='' AND `MatièreB`='Analyse'"), 1);
    }

    // A lesson of every week would meet a make-up session on one date: the user decides.
    void Un_Rattrapage_A_Venir_Est_Nomme_Avant_L_Enregistrement()
    {
        const QDate mercredi = Debut_Semaine(QDate::currentDate(), 0).addDays(9);
        FenetreEmplois poste(false, [&](Contexte& contexte) {
            Poser(contexte);   // Analyse, on Monday
            Dater(contexte.base);
            const Seine seine = Seance_De("Chimie", "S 2", "L'Hermite", "10:00");
            contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                ColonnesSeance::Valeurs(seine, "GL1 B", Position::De_Code("Mercredi2"), 1) << mercredi);
        });
        const auto au_mercredi = [&] { return Compter(poste.contexte.base, "`Emplois` WHERE `Seance`='Mercredi2'"); };
        poste.Glisser("Seance1(0)", "Seance3(1)");
        const QString question = Message([&] { poste.Cliquer("Valider"); }, QMessageBox::No);
        QVERIFY2(question.contains("GL1 B, Mercredi " + mercredi.toString("dd/MM/yyyy") + ", 10:00 - 11:30"), qPrintable(question));
        QVERIFY(poste.fenetre->Changed());
        QCOMPARE(au_mercredi(), 0);
        Message([&] { poste.Cliquer("Valider"); }, QMessageBox::Yes);
        QVERIFY(!poste.fenetre->Changed());
        QCOMPARE(au_mercredi(), 1);
    }

    // Presences keep the length by which they are paid. Was the timetable wrong, or does the session change from now on?
    void Demande_Si_Les_Presences_Suivent()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            Poser(contexte);
            contexte.base.Ecrire("UPDATE `Emplois` SET `TypeS1`=1");
            contexte.base.Ecrire("DELETE FROM `Présence`");
            // Held when the session was shorter; as it is; with a class that he has in the other week; with one that is not told.
            for (const auto& [jour, duree, classe] : {std::tuple(5, 60, "GL1 A"), {12, 90, "GL1 A"}, {19, 90, "GL2 A"}, {26, 90, ""}})
                contexte.base.Ecrire(
                    "INSERT INTO `Présence` (`Nom`, `Tranche`, `Seance`, `Jour`, `Debut`, `Durée`, `Classe`, `Matière`, `TypeS`) "
                    "VALUES ('L''Hermite', 1, 'Lundi1', ?, '08:00', ?, ?, 'Analyse', 1)",
                    {QDate(2026, 10, jour), duree, classe});
        });
        const auto durees = [&] {
            QStringList toutes;
            for (const Ligne& presence : poste.contexte.base.Lire("SELECT `Durée` FROM `Présence` ORDER BY `Jour`"))
                toutes << presence.Texte(0);
            return toutes.join(' ');
        };
        const auto allonger = [&](QMessageBox::StandardButton reponse) {
            QTest::keyClick(poste.Trouver("Seance1(0)"), Qt::Key_Equal);
            return Message([&] { poste.Cliquer("Valider"); }, reponse);
        };
        QVERIFY(allonger(QMessageBox::Yes).contains("Lundi, séance 1 (présences : 2)"));
        QCOMPARE(durees(), "60 120 90 120");
        allonger(QMessageBox::Cancel);
        QVERIFY(poste.fenetre->Changed());   // nothing is stored
        allonger(QMessageBox::No);
        QCOMPARE(durees(), "60 120 90 120");
        QVERIFY(!poste.fenetre->Changed());
    }

    // Ramadan and the parts of a cut semester are copies: what is changed in one of them would end with it.
    void Propose_Un_Changement_Pour_L_Autre_Periode()
    {
        struct Cas
        {
            int montree;
            const char* nom;
            int debut, fin;
            const char *matiere_la, *question, *avis;
        };
        for (const Cas& cas :
            {Cas{1, "Ramadan", -20, 5, "Analyse", "« Ramadan »", ""}, {3, "Ramadan", -20, 5, "Analyse", "« Semestre 1 »", ""},
                {1, "Ramadan", -20, -1, "Analyse", "", ""}, {3, "Ramadan", -20, 30, "Analyse", "", ""},   // no day of the semester is left
                {1, "Avril", 30, 60, "Analyse", "« Avril »", ""}, {3, "Avril", 30, 60, "Analyse", "", ""},
                {1, "Ramadan", -20, 5, "Droit", "", "« Ramadan »"}}) {
            const int autre = 4 - cas.montree;
            FenetreEmplois poste(false, [&](Contexte& contexte) {
                Poser(contexte);
                Poser(contexte.base, "GL1 B", "Mercredi2", Seance_De("Chimie", "S 2", "Haddad", "09:45"));
                Dater(contexte.base);
                contexte.base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`, `Semestre`) VALUES (3, ?, ?, ?, 1)",
                    {cas.nom, QDate::currentDate().addDays(cas.debut), QDate::currentDate().addDays(cas.fin)});
                Tranches::Dupliquer_Sub_Semestre(contexte.base, 1, 3);
                contexte.base.Ecrire("UPDATE `Emplois` SET `Durée`=60 WHERE `Tranche`=3");
                contexte.base.Ecrire("UPDATE `Emplois` SET `Matière`=? WHERE `Tranche`=? AND `Seance`='Lundi1'", {cas.matiere_la, autre});
                contexte.reglages.Ecrire(Cles::Tranche, cas.montree);
            });
            poste.Glisser("Seance1(0)", "Seance3(1)");
            const Reponses reponses(QMessageBox::Yes);
            poste.Cliquer("Valider");
            Laisser_Finir();
            QVERIFY(!poste.fenetre->Changed());
            QCOMPARE(reponses.dites.size(), *cas.question ? 1 : 0);
            const QString dit = reponses.dites.join(' ');
            QVERIFY2(dit.contains(cas.question) && !dit.contains('\n'), qPrintable(dit));   // nothing speaks against it
            QVERIFY2(Avis().contains(cas.avis) && Avis().contains("n'est pas fait") == (*cas.avis != 0), qPrintable(Avis()));
            const auto la = [&](const char* place) {
                return poste.Compter("Emplois",
                    QString("`Classe`='GL1 A' AND `Seance`='%1' AND `Tranche`=%2 AND `Durée`=%3")
                        .arg(place)
                        .arg(autre)
                        .arg(autre == 3 ? 60 : 90));
            };
            QCOMPARE(la("Mercredi2"), *cas.question ? 1 : 0);
            QCOMPARE(la("Lundi1"), *cas.question ? 0 : 1);
        }
    }

    // A notice would go with the program.
    void Qui_Part_Apprend_Que_L_Autre_Periode_Differe()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            Poser(contexte);
            Dater(contexte.base);
            contexte.base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', ?, ?)",
                {QDate::currentDate(), QDate::currentDate().addDays(9)});
            Poser(contexte.base, "GL1 A", "Lundi1", Seance_De("Droit", "S 1", "L'Hermite", "08:00"), 3);
        });
        poste.Glisser("Seance1(0)", "Seance3(1)");
        const QString dit = Message([&] { QVERIFY(poste.fenetre->close()); }, QMessageBox::Yes);
        QVERIFY2(dit.contains("n'est pas fait dans « Ramadan »"), qPrintable(dit));
    }

    void Dit_Combien_De_Cases_Changent_Dans_L_Autre_Periode()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            Poser(contexte);
            for (const char* place : {"Mardi2", "Mercredi2"})
                Poser(contexte.base, "GL1 A", place, Seance_De("Chimie", "S 2", "Haddad", "09:45"));
            Dater(contexte.base);
            contexte.base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', ?, ?)",
                {QDate::currentDate(), QDate::currentDate().addDays(9)});
            Tranches::Dupliquer_Sub_Semestre(contexte.base, 1, 3);
        });
        poste.fenetre->Actes().Effacer_Totalite_Classe();
        const QString dit = Message([&] { poste.Cliquer("Valider"); }, QMessageBox::No);
        QVERIFY2(dit.contains("« Ramadan »") && dit.contains("changent : 3"), qPrintable(dit));
    }

    // Those of the semester are paid by its length, whichever period the user has before him.
    void Les_Presences_De_L_Autre_Periode_Suivent()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            const QDate jour = QDate::currentDate();
            Poser(contexte);
            Dater(contexte.base);
            contexte.base.Ecrire("UPDATE `Emplois` SET `TypeS1`=1");
            contexte.base.Ecrire(
                "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', ?, ?)", {jour, jour.addDays(9)});
            Tranches::Dupliquer_Sub_Semestre(contexte.base, 1, 3);
            contexte.base.Ecrire("DELETE FROM `Présence`");
            contexte.base.Ecrire("INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`, `Debut`, `Durée`, `Classe`, `Matière`, `TypeS`) "
                                 "VALUES ('L''Hermite', 'Lundi1', ?, '08:00', 90, 'GL1 A', 'Analyse', 1)",
                {jour.addDays(-13 - jour.dayOfWeek())});
            contexte.reglages.Ecrire(Cles::Tranche, 3);
        });
        QTest::keyClick(poste.Trouver("Seance1(0)"), Qt::Key_Equal);
        const QString dit = Message([&] { poste.Cliquer("Valider"); }, QMessageBox::Yes);
        QVERIFY2(dit.contains("« Semestre 1 »") && dit.contains("présences : 1"), qPrintable(dit));
        QCOMPARE(poste.Compter("Présence", "`Durée`=120"), 1);
        QCOMPARE(poste.Compter("Emplois", "`Durée`=120"), 2);
    }

    // While the question is open, another station changes that period: the user learns it, and what he has stored here stays.
    void L_Autre_Periode_A_Change_Pendant_La_Question()
    {
        FenetreEmplois poste(false, [&](Contexte& contexte) {
            Poser(contexte);
            Poser(contexte.base, "GL1 B", "Mercredi2", Seance_De("Chimie", "S 2", "L'Hermite", "09:45"));
            Dater(contexte.base);
            contexte.base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', ?, ?)",
                {QDate::currentDate(), QDate::currentDate().addDays(9)});
            Tranches::Dupliquer_Sub_Semestre(contexte.base, 1, 3);
            contexte.base.Ecrire("DELETE FROM `Emplois` WHERE `Tranche`=1 AND `Classe`='GL1 B'");
        });
        poste.Glisser("Seance1(0)", "Seance3(1)");
        QTimer autre_poste;
        connect(&autre_poste, &QTimer::timeout, [&] {
            if (!QApplication::activeModalWidget())
                return;
            autre_poste.stop();
            poste.contexte.base.Ecrire("UPDATE `Emplois` SET `Salle`='S 9' WHERE `Tranche`=3 AND `Classe`='GL1 A'");
        });
        autre_poste.start(5);
        const QString dit = Message([&] { poste.Cliquer("Valider"); }, QMessageBox::Yes);
        QVERIFY2(dit.contains("GL1 B") && dit.contains("n'est pas fait dans « Ramadan » :") && dit.contains("un autre poste")
                && !dit.contains("Rien n'a été enregistré"),
            qPrintable(dit));
        QVERIFY(!poste.fenetre->Changed());
        QCOMPARE(poste.Compter("Emplois", "`Classe`='GL1 A' AND `Seance`='Mercredi2' AND `Tranche`=1"), 1);
        QCOMPARE(poste.Compter("Emplois", "`Classe`='GL1 A' AND `Seance`='Lundi1' AND `Tranche`=3"), 1);
    }

    // What was held on Wednesday stays what it was.
    void Echanger_Deux_Seances_Laisse_Leurs_Presences()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            Poser(contexte);
            Poser(contexte.base, "GL1 A", "Mercredi1", Seance_De("Analyse", "S 1", "L'Hermite", "08:00"));
            contexte.base.Ecrire("UPDATE `Emplois` SET `TypeS1`=CASE `Seance` WHEN 'Lundi1' THEN 1 ELSE 2 END");
            contexte.base.Ecrire("DELETE FROM `Présence`");
            contexte.base.Ecrire(
                "INSERT INTO `Présence` (`Nom`, `Tranche`, `Seance`, `Jour`, `Debut`, `Durée`, `Classe`, `Matière`, `TypeS`) "
                "VALUES ('L''Hermite', 1, 'Mercredi1', '2026-10-07', '08:00', 90, 'GL1 A', 'Analyse', 2)");
        });
        const Reponses reponses(QMessageBox::Yes);
        poste.Glisser("Seance1(0)", "Seance3(0)");
        poste.Glisser("SeanceTmp", "Seance1(0)");
        poste.Cliquer("Valider");
        Laisser_Finir();
        QCOMPARE(reponses.dites, QStringList());
        QCOMPARE(poste.Compter("Emplois", "`Seance`='Mercredi1' AND `TypeS1`=1"), 1);
        QCOMPARE(poste.Compter("Présence", "`TypeS`=2"), 1);
    }

    // Whatever else can be pressed or chosen in the window while an edit waits: the edit is still there afterwards.
    void Aucune_Autre_Commande_Ne_Perd_Une_Retouche()
    {
        QTimer refus;   // of every dialog and menu that opens
        connect(&refus, &QTimer::timeout, [] {
            if (QWidget* ouvert = QApplication::activePopupWidget())
                ouvert->close();
            else if (QWidget* dialogue = QApplication::activeModalWidget())
                dialogue->close();
        });
        for (const bool rattrapages : {false, true}) {
            refus.stop();
            FenetreEmplois poste(rattrapages, [](Contexte& contexte) { Poser(contexte); });
            poste.contexte.utilisateur = {"Bureau", Utilisateur::Etendu, 5, {}};   // or the reports would ask for a login
            const Semaine& semaine = poste.fenetre->Montre().semaine;
            if (rattrapages)
                Dans(
                    "XSaisie", [&] { poste.Glisser("Seance1(0)", "Seance3(1)"); }, [](QWidget* saisie) { Cliquer(saisie, "KiflaXP1"); });
            else
                poste.Glisser("Seance1(0)", "Seance3(1)");
            refus.start(10);
            const size_t attendues = semaine.a_ecrire.size();
            QVERIFY(attendues > 0);
            const auto verifier = [&](const QString& acte) {
                QVERIFY2(poste.fenetre->Changed() && semaine.a_ecrire.size() == attendues, qPrintable(acte));
                QCOMPARE((semaine[Position{3, 2}].Matiere), "Analyse");
            };
            for (QAbstractButton* bouton : poste.fenetre->findChildren<QAbstractButton*>()) {
                const QString nom = bouton->objectName();
                if (!bouton->isVisible() || !bouton->isEnabled() || nom == "Valider" || nom == "KiFlaXP1")
                    continue;
                bouton->click();
                verifier(nom);
            }
            for (QComboBox* liste : poste.fenetre->findChildren<QComboBox*>()) {
                if (!liste->isVisible() || !liste->isEnabled())
                    continue;
                liste->setCurrentIndex((liste->currentIndex() + 1) % std::max(1, liste->count()));
                verifier(liste->objectName());
            }
            for (int touche = Qt::Key_F1; touche <= Qt::Key_F12; ++touche)
                for (const Qt::KeyboardModifiers avec : {Qt::NoModifier, Qt::ShiftModifier, Qt::ControlModifier}) {
                    QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key(touche), avec);
                    verifier(QKeySequence(touche | int(avec)).toString());
                }
        }
    }

    void Toute_Retouche_Peut_S_Annuler()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { Poser(contexte); });
        // Sessions past the last row of their day go, too.
        const Base& base = poste.contexte.base;
        Poser(poste.contexte.base, "GL1 A", "Samedi9", Seance_De("Droit", "S 3", "Jaziri", "18:00"));
        poste.fenetre->Raf_Memoire();
        poste.Trouver("Frame5")->show();
        poste.fenetre->Actes().Effacer_Totalite_Classe();
        QVERIFY(poste.Trouver("Frame5")->isHidden());   // the user sees what is gone
        poste.Cliquer("KiFlaXP1");
        QCOMPARE(poste.Matiere("Seance1(0)"), "Analyse");
        poste.fenetre->Actes().Effacer_Totalite_Classe();
        poste.Cliquer("Valider");
        QCOMPARE(Compter(base, "`Emplois`"), 0);
        Poser(poste.contexte);
        poste.fenetre->Raf_Memoire();

        // An empty cell displaces a session; another style keeps this edit.
        poste.Glisser("Seance2(0)", "Seance1(0)");
        const QImage avant = poste.Trouver("SeanceTmp")->grab().toImage();
        poste.contexte.reglages.Ecrire(Cles::Styles, QString("Simple"));
        poste.fenetre->Rendre_Style();
        QVERIFY(poste.fenetre->Changed() && poste.Matiere("Seance1(0)").isEmpty());
        QCOMPARE(poste.Matiere("SeanceTmp"), "Analyse");
        QVERIFY(poste.Trouver("SeanceTmp")->grab().toImage() != avant);
        poste.Cliquer("KiFlaXP1");
    }

    // A teacher marks his week on his own station while the office has it open.
    void Garde_Les_Refus_D_Un_Autre_Poste()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            contexte.base.Ecrire("DELETE FROM `Refus`");
            contexte.base.Ecrire("DELETE FROM `Refus_Ped`");
            contexte.base.Ecrire("INSERT INTO `Refus` (`Nom`, `Tranche`, `Lundi`) VALUES (\"L'Hermite\", 1, 1)");
        });
        poste.fenetre->Choisir(Vue::Enseignant, "L'Hermite");
        poste.Cliquer("Img_Ref(11)");
        poste.contexte.base.Ecrire("UPDATE `Refus` SET `Lundi`=2, `Mardi`=4");
        poste.Cliquer("Valider");
        const Ligne refus = poste.contexte.base.Lire("SELECT `Lundi`, `Mardi` FROM `Refus`")[0];
        QCOMPARE(refus.Entier(0), 2);
        QCOMPARE(refus.Entier(1), 4 + 2);

        poste.Cliquer("Img_Ref(12)");
        poste.contexte.base.Ecrire("UPDATE `Enseignant` SET `Nom`='Hermite' WHERE `Nom`='L''Hermite'");
        QVERIFY(Message([&] { poste.Cliquer("Valider"); }).contains("renommé ou supprimé"));
        QVERIFY(poste.fenetre->Changed());
        poste.Cliquer("KiFlaXP1");
        const auto* noms = poste.Trouver<QComboBox>("Combo2");
        QVERIFY(noms->findText("Hermite") >= 0 && noms->findText("L'Hermite") < 0);
    }

    // What waits for "Valider" has the colour of its subject, like what is stored.
    void Colore_Ce_Qui_Est_Colle()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            Poser(contexte);
            contexte.reglages.Ecrire(Cles::ConCordanceC, true);
            contexte.palette.Charger_Palette(QCoreApplication::applicationDirPath() + "/../suite/Styles/Pastels.mpl");
        });
        const auto couleur = [&] { return poste.Trouver<Seance>("Seance1(0)")->Montree().Zcouleur; };
        const QRgb stockee = couleur();
        QVERIFY(stockee & 0xffffff);
        poste.fenetre->Actes().Get_Copie();
        poste.fenetre->Choisir(Vue::Classe, "GL1 B");
        poste.fenetre->Actes().Paste_Copie();
        QCOMPARE(couleur(), stockee);
        poste.Cliquer("KiFlaXP1");
    }

    void Une_Seance_Collee_Est_Celle_De_La_Classe_Montree()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { Poser(contexte); });
        poste.fenetre->Actes().Get_Copie();
        poste.fenetre->Choisir(Vue::Classe, "GL1 B");
        poste.fenetre->Actes().Paste_Copie();
        QString classe;
        Dans(
            "XSaisie",
            [&] {
                Cliquer(poste.Trouver<Seance>("Seance1(0)"), {25, 8});
            },
            [&](QWidget* saisie) {
                classe = Controle<QComboBox>(saisie, "CbCl2")->currentText();
                Cliquer(saisie, "KiflaXp2");
            });
        QCOMPARE(classe, "GL1 B");
        poste.Cliquer("KiFlaXP1");
    }

    // What is pasted over a make-up session replaces that one, not the weekly session which it hides.
    void Un_Rattrapage_Colle_Reste_Un_Rattrapage()
    {
        FenetreEmplois poste(true, [](Contexte& contexte) { Poser(contexte); });
        const Base& base = poste.contexte.base;
        poste.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX", "ControlC"}),
            ColonnesSeance::Valeurs(Seance_De("Droit", "S 2", "L'Hermite", "08:00"), "GL1 A", {1, 1}, poste.fenetre->Montre().vue.tranche)
                + QVariantList{poste.fenetre->Montre().semaine.dates[0], 1});
        poste.fenetre->Raf_Memoire();
        QCOMPARE(poste.Matiere("Seance1(0)"), "Droit");
        poste.fenetre->Actes().Get_Copie();
        // The other sessions of this dated week are those of every week.
        Message([&] { poste.fenetre->Actes().Effacer_Totalite_Classe(); }, QMessageBox::No);
        QVERIFY(!poste.fenetre->Changed());
        Message([&] { poste.fenetre->Actes().Paste_Copie(); }, QMessageBox::Yes);
        poste.Cliquer("Valider");
        QCOMPARE(base.Lire("SELECT `Matière` FROM `Emplois`")[0].Texte(0), "Analyse");
        QCOMPARE(base.Lire("SELECT `Matière` || `Salle` || `ControlC` FROM `Ratrap`")[0].Texte(0), "Droit1");
    }
};

ESSAI(TestRetouchesEmplois)
#include "test_retouches_emplois.moc"
