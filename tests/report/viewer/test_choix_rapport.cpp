#include "common/output/Remise.h"
#include "common/run/Cles.h"
#include "controls/look/Apparence.h"
#include "controls/output/Apercu.h"
#include "platform/Traduction.h"
#include "report/chooser/Choix.h"
#include "tests/Essai.h"
#include "tests/Gestes.h"
#include "tests/Imprimerie.h"
#include "tests/Interruption.h"
#include "tests/Messagerie.h"
#include "tests/ToutLeReste.h"
#include "tests/report/viewer/AnneeVecue.h"
#include "tests/Pdf.h"

#include <QCheckBox>
#include <QDateEdit>
#include <QDoubleSpinBox>
#include <QFileDialog>
#include <QScopeGuard>

using namespace Rapports;

namespace
{
// The chooser, open on a school that has lived its year.
struct Guichet : AnneeVecue
{
    explicit Guichet(const Utilisateur& qui = {"Administrateur", Utilisateur::Etendu, 0, {}})
    {
        contexte.Connecter(qui);
        contexte.base.Ecrire("UPDATE `Enseignant` SET `Email`='e' || `Ident` || '@ecole.test'");
        choix = std::make_unique<Choix>(contexte);
        Revenir();
    }

    void Revenir()
    {
        choix->show();
        choix->raise();
        choix->activateWindow();
        Attendre("Choix");
        (void)QTest::qWaitFor([&] { return Prete(choix.get()); });
    }
    void Rapport(Code code) { Choisir(choix.get(), "Combo1", Fiche_De(code).Nom()); }
    void Cocher(const QStringList& noms)
    {
        for (const QString& nom : noms)
            Cliquer(choix.get(), nom);
    }
    FrmData* Vue()
    {
        auto* vue = static_cast<FrmData*>(Attendre("FrmData"));
        (void)QTest::qWaitFor([&] { return Prete(vue); });
        return vue;
    }
    FrmData* Valider()
    {
        Cliquer(choix.get(), "Command1");
        return Vue();
    }

    // The lists and boxes of the option panel that can be seen.
    QString Options() const
    {
        QStringList noms;
        for (const QWidget* controle : Controle(choix.get(), "Options")->findChildren<QWidget*>())
            if (controle->isVisible()
                && (qobject_cast<const QComboBox*>(controle) || controle->inherits("QCheckBox") || controle->inherits("QDateEdit")))
                noms << controle->objectName();
        return noms.join(' ');
    }
    QString Dates() const
    {
        return Controle<QDateEdit>(choix.get(), "Text1")->text() + ' ' + Controle<QDateEdit>(choix.get(), "Text2")->text();
    }

    std::unique_ptr<Choix> choix;
};

void Cliquer_Page(FrmData* vue, const QPoint& twips, Qt::MouseButton bouton = Qt::LeftButton)
{
    const auto* apercu = Controle<Apercu>(vue, "Picture1");
    QTest::mouseClick(vue->windowHandle(), bouton, {}, Sur_Fenetre(apercu->viewport(), apercu->En_Pixels({twips, QSize(1, 1)}).topLeft()));
}

QString Cellule_De(const FrmData* vue, int numero, int colonne)
{
    return vue->Grille().Remplir_Grille(numero, numero + 1).at(0).at(colonne);
}

QString Piece_Jointe(const QByteArray& message)
{
    const qsizetype debut = message.indexOf("JVBER");   // "%PDF"
    const QByteArray pdf = QByteArray::fromBase64(message.mid(debut, message.indexOf("\r\n--", debut) - debut));
    return Lire_Pdf(pdf);
}
}

class test_choix_rapport : public QObject
{
    Q_OBJECT

private slots:
    void a_semester_is_known_by_its_number_not_by_its_place_or_label()
    {
        Guichet g;
        g.contexte.base.Ecrire("DELETE FROM `Tranche`");
        g.contexte.base.Ecrire_Tout("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (?, 'Semestre', ?, ?)",
            {{2, QDate(2026, 9, 14), QDate(2027, 1, 30)}, {3, QDate(2027, 2, 1), QDate(2027, 5, 29)},
                {4, QDate(2027, 5, 31), QDate(2027, 7, 3)}});
        g.contexte.reglages.Ecrire(Cles::Tranche, 3);
        g.choix = std::make_unique<Choix>(g.contexte);
        g.Revenir();
        g.Rapport(Code::Bilan_Etudiants);
        QCOMPARE(g.Dates(), "01/02/2027 29/05/2027");

        g.contexte.base.Ecrire("UPDATE `Tranche` SET `Tranche_Ar`='السداسي ' || `Ident`");
        g.contexte.textes.langue = Langue::Arabe;
        g.choix = std::make_unique<Choix>(g.contexte);
        g.Revenir();
        g.Rapport(Code::Paires_Classe);
        Choisir(g.choix.get(), "CbNotes", Traduit("Semestre"));
        const QString sous_titre = g.Valider()->Grille().Source().Sous_Titre;
        QVERIFY2(sous_titre.endsWith(": السداسي 3"), qPrintable(sous_titre));
    }

    void each_report_shows_its_own_options()
    {
        Guichet g;
        QWidget* choix = g.choix.get();
        const QSize taille = choix->size();
        QCOMPARE(g.Options(), "Combo4 Combo5 Check2 CheckG");
        Choisir(choix, "Combo4", "Classe");
        QCOMPARE(Trouver<QComboBox>(choix, "Combo11")->itemText(1), "GL1 A");

        g.Rapport(Code::Matieres);
        Choisir(choix, "Combo3", "Distribuées");
        QCOMPARE(g.Options(), "Combo3 Combo16 Combo11 Combo15 Combo8 Chk_MatOnly");
        QCOMPARE(Trouver<QComboBox>(choix, "Combo11")->itemText(0), "GL1");
        Choisir(choix, "Combo16", "Selon Département");
        QCOMPARE(g.Options(), "Combo3 Combo16 Cb_Dep2 Combo15 Combo8 Chk_MatOnly");
        g.Cocher({"OptEtude"});   // the study plan of a category
        QCOMPARE(g.Options(), "Combo3 Combo16 Combo11 Cb_Dep2 Combo15 Combo8 Chk_MatOnly");

        g.Rapport(Code::Absences_Enseignant);
        QCOMPARE(g.Options(), "Combo10 CbNotes Text1 Text2 Chk_Absence Chk_Ratrapage Chk_Ds Chk_Condense Chk_Tous ChK_Mail");
        const int tous = Trouver<QComboBox>(choix, "Combo10")->count();
        g.Cocher({"Chk_Dep"});
        QVERIFY(Trouver<QComboBox>(choix, "Combo10")->count() < tous);
        g.Cocher({"Chk_Dep"});
        Choisir(choix, "CbNotes", "Année");
        const int annee = g.contexte.etablissement.Annee_Scolaire;
        QCOMPARE(g.Dates(), QStringLiteral("01/09/%1 15/07/%2").arg(annee).arg(annee + 1));

        g.Rapport(Code::Plan_Total);
        QVERIFY(Controle(choix, "Combo9")->isVisible());
        Choisir(choix, "Combo10", "Groupe de Classes");
        QCOMPARE(g.Options(), "Combo10 Combo11 Combo4Bis Combo8 Chk_Ens");
        QCOMPARE(choix->size(), taille);
    }

    void each_report_begins_with_its_own_choices()
    {
        Guichet g;
        QWidget* choix = g.choix.get();
        const auto cochee = [&](const char* nom) { return Controle<QCheckBox>(choix, nom)->isChecked(); };
        const auto dates = [](const QDate& debut, const QDate& fin) { return debut.toString("dd/MM/yyyy ") + fin.toString("dd/MM/yyyy"); };
        Choisir(choix, "Combo5", "(A) Assistant");
        g.Rapport(Code::Bilan_Etudiants);
        Choisir(choix, "Combo9", "Semestre 2");
        g.Cocher({"Chk_Tous", "ChK_Mail"});
        QVERIFY(!cochee("Check1") && cochee("ChK_Mail"));
        g.Rapport(Code::Charges);   // with the amounts of the year
        QVERIFY(cochee("Check1"));
        QCOMPARE(Controle<QComboBox>(choix, "Combo5")->currentIndex(), 0);

        const QDate jour = QDate::currentDate(), lundi = jour.addDays(1 - jour.dayOfWeek()), premier = jour.addDays(1 - jour.day());
        g.Rapport(Code::Bilan_Enseignant);
        g.Rapport(Code::Absences_Enseignant);
        QVERIFY(!cochee("Chk_Tous") && !cochee("ChK_Mail"));
        QCOMPARE(g.Dates(), dates(lundi, lundi.addDays(6)));
        auto* debut = Trouver<QDateEdit>(choix, "Text1");
        Choisir(choix, "CbNotes", "Semestre");
        QTest::keyClick(debut, Qt::Key_Return);   // for the report: its first date is not typed by that
        g.Vue()->close();
        g.Revenir();
        Choisir(choix, "CbNotes", "Ce Jour");
        QCOMPARE(g.Dates(), dates(jour, jour));
        Choisir(choix, "CbNotes", "Mois");
        QCOMPARE(g.Dates(), dates(premier, premier.addMonths(1).addDays(-1)));
        debut->setFocus();
        debut->setSelectedSection(QDateTimeEdit::DaySection);
        QTest::keyClicks(debut, "07102026");
        Choisir(choix, "CbNotes", "Semaine");
        QCOMPARE(g.Dates(), "05/10/2026 11/10/2026");
        g.Rapport(Code::Paires_Classe);   // of the same week
        QCOMPARE(g.Dates(), "05/10/2026 11/10/2026");
        g.Rapport(Code::Bilan_Etudiants);
        g.Rapport(Code::Plan_Jour);
        QCOMPARE(debut->date(), jour);
        debut->setDate({2026, 10, 7});
        g.Rapport(Code::Feuille_Presence);   // of the same day
        QCOMPARE(debut->date(), QDate(2026, 10, 7));
    }

    // Its options are chosen afterwards: "C" alone is "Classes", which has others.
    void a_report_can_be_typed()
    {
        Appliquer_Apparence(*qApp, Langue::Francais);   // and the keys of its lists
        Guichet g;
        auto* rapport = Trouver<QComboBox>(g.choix.get(), "Combo1");
        auto* grade = Trouver<QComboBox>(g.choix.get(), "Combo5");
        g.Rapport(Code::Charges_Vacataires);
        Choisir(g.choix.get(), "Combo5", "(A) Assistant");
        rapport->setFocus();
        QTest::keyClicks(rapport, "charges des enseignants p");
        QTest::keyClick(rapport, Qt::Key_Tab);
        QCOMPARE(rapport->currentText() + ", " + grade->currentText(), "Charges des Enseignants Permanents, " + grade->itemText(0));
        QVERIFY(grade->hasFocus());
    }

    void a_day_has_the_lessons_of_its_own_semester()
    {
        Guichet g;
        g.Rapport(Code::Charge_Enseignant);
        g.Valider()->close();
        QVERIFY(Trouver<QCheckBox>(g.choix.get(), "Chk_Group")->isChecked());

        g.Revenir();
        g.Rapport(Code::Plan_Jour);
        const QDate debut = Dates_Tranche(g.contexte, 2)->debut;
        const auto semestre = [&] { return Trouver<QComboBox>(g.choix.get(), "Combo9")->currentData().toInt(); };
        for (const auto& [jour, numero] : {std::pair(debut.addDays(8), 2), std::pair(debut.addDays(-50), 1)}) {
            auto* date = Trouver<QDateEdit>(g.choix.get(), "Text1");
            date->setFocus();
            date->setSelectedSection(QDateTimeEdit::DaySection);
            QTest::keyClicks(date, jour.toString("ddMMyyyy"));
            QCOMPARE(date->date(), jour);
            QCOMPARE(semestre(), numero);
        }
        Choisir(g.choix.get(), "Combo9", "Semestre 2");
        QCOMPARE(Trouver<QDateEdit>(g.choix.get(), "Text1")->date(), debut);

        Choisir(g.choix.get(), "Combo9", "Semestre 1");
        g.contexte.etablissement.Premier_Jour = 7;   // Saturday is of the first, and Sunday of neither
        g.contexte.base.Ecrire("UPDATE `Tranche` SET `Fin`='2027-01-30' WHERE `Ident`=1");
        g.contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`='2027-02-01' WHERE `Ident`=2");
        Choisir(g.choix.get(), "Combo9", "Semestre 2");
        QCOMPARE(Trouver<QDateEdit>(g.choix.get(), "Text1")->date(), QDate(2027, 2, 1));
        QCOMPARE(semestre(), 2);
    }

    void a_teacher_has_sixteen_reports_and_an_agent_no_loads()
    {
        {
            Guichet g({"Ayari", Utilisateur::Normal, 4, {}});
            QCOMPARE(Controle<QComboBox>(g.choix.get(), "Combo1")->count(), 16);
            g.Rapport(Code::Plan_Jour);
            QCOMPARE(g.Valider()->Grille().Source().Titre, "PLAN DU JOUR");
        }
        Guichet g({"Agent", Utilisateur::Etendu, 3, {}});
        g.Rapport(Code::Charge_Enseignant);
        g.Cocher({"Chk_Tous", "Chk_Auto", "Chk_PDF"});
        QCOMPARE(Message([&] { g.Cocher({"Command1"}); }), "Pas Assez de Privilèges!");
        QVERIFY(!Fenetre("FrmData") && !Fichiers::Existe(g.Chemin("Data/Tmp")));
    }

    void a_report_is_read_sorted_rearranged_and_replaced()
    {
        Guichet g;
        FrmData* vue = g.Valider();
        Cliquer(vue, "Image6");
        QCOMPARE(Controle<QLabel>(vue, "Text1")->text(), "2/2");

        g.Revenir();
        g.Rapport(Code::Vacataires);
        g.contexte.base.Ecrire("UPDATE `Etablissement` SET `Nom`='Institut Avicenne'");   // in the main program
        vue = g.Valider();
        QCOMPARE(vue->Grille().Etablissement(), "Institut Avicenne");
        QCOMPARE(vue->Grille().Nbr_Lignes(), 6);
        const QPoint premiere = vue->Pages().Place_Grille().topLeft() + QPoint(1000, 200);   // of the identifiers
        Dans(
            "Question", [&] { Cliquer_Page(vue, premiere, Qt::RightButton); },
            [](QWidget* question) {
                Cliquer(question, "Check1");
                Cliquer(question, "Command1");
            });
        QCOMPARE(vue->Grille().Nbr_Lignes(), 6);
        QCOMPARE(Cellule_De(vue, 1, 1) + ' ' + Cellule_De(vue, 6, 1), "4 24");

        const auto choisir = [&](const QStringList& boutons) {
            g.Vue();
            Dans(
                "Selection", [&] { Cliquer_Page(vue, vue->Pages().Place_Titres().center()); },
                [&](QWidget* selection) {
                    QTest::keyClick(selection->focusWidget(), Qt::Key_Return);   // nothing is chosen yet
                    QVERIFY(selection->isVisible());
                    for (const QString& bouton : boutons)
                        Cliquer(selection, bouton);
                });
        };
        choisir({"Droite", "Command2"});
        QCOMPARE(vue->Grille().Colonnes().size(), 7u);
        choisir({"Droite", "Droite", "Up", "Command1"});
        QCOMPARE(vue->Grille().Remplir_Grille(1, 2).at(0), (QStringList{"1", "N'Diaye", "4"}));
    }

    void only_the_administrator_keeps_his_headings_data()
    {
        QTest::addColumn<QString>("qui");
        QTest::newRow("administrator") << "Administrateur";
        QTest::newRow("another") << "Directeur";
    }
    void only_the_administrator_keeps_his_headings()
    {
        QFETCH(QString, qui);
        Guichet g({qui, Utilisateur::Etendu, 0, {}});
        FrmData* vue = g.Valider();
        Cliquer_Page(vue, vue->Pages().Place_Super().center());
        Remplir(vue, "Text2", "Rent");
        Interrompre(vue);
        Ecrire(QApplication::focusWidget(), "rée");
        if (qui == "Administrateur")
            Cliquer(vue, "LignesV");   // the field is left: it keeps what was typed
        else
            QTest::keyClick(Trouver(vue, "Text2"), Qt::Key_Return);
        QCOMPARE(vue->Grille().Mise().Super, "Rentrée");

        const Reponses oui(QMessageBox::Yes);
        vue->close();
        g.Revenir();
        QCOMPARE(g.Valider()->Grille().Mise().Super == "Rentrée", qui == "Administrateur");
        QCOMPARE(oui.dites.size(), qui == "Administrateur" ? 1 : 0);
    }

    void what_was_only_looked_at_is_not_offered_to_be_kept()
    {
        Guichet g;
        FrmData* vue = g.Valider();
        Cliquer_Page(vue, vue->Pages().Place_Super().center());
        QTest::keyClick(Trouver(vue, "Text2"), Qt::Key_Return);
        Choisir_Couleur(QColor(Lire_Teintes().entetes), [&] { Cliquer(vue, "Picture8"); });
        const Reponses boites(QMessageBox::Cancel);
        vue->close();
        QCOMPARE(boites.dites, QStringList());
    }

    void a_hidden_column_waits_until_its_reader_has_decided()
    {
        Guichet g;
        FrmData* vue = g.Valider();
        const auto titre = [](const FrmData* v) { return v->Grille().Colonnes()[1].titre; };
        const QString avant = titre(vue);
        const QPoint premiere = vue->Pages().Place_Grille().topLeft() + QPoint(1000, 200);
        const auto cacher = [&](Qt::Key touche) {
            Dans(
                "Question", [&] { Cliquer_Page(vue, premiere, Qt::RightButton); },
                [&](QWidget* question) {
                    Cliquer(question, "Check3");
                    QTest::keyClick(question, touche);
                });
            return titre(vue);
        };
        QCOMPARE(cacher(Qt::Key_Escape), avant);
        const QString apres = cacher(Qt::Key_Return);
        QVERIFY(apres != avant);
        Essayer_Tout_Le_Reste(vue, {}, [&] { return vue->isVisible() && titre(vue) == apres; });
        Message([&] { vue->close(); }, QMessageBox::Yes);
        g.Revenir();
        QCOMPARE(titre(g.Valider()), apres);
    }

    void the_shown_page_or_all_are_printed_and_a_cancelled_export_writes_nothing()
    {
        const Imprimerie imprimerie;
        imprimerie.Ajouter("bureau", true);
        Guichet g;
        FrmData* vue = g.Valider();
        Cliquer(vue, "Image5");
        Cliquer(vue, "Command1");
        Cliquer(vue, "Command2");
        QCOMPARE(imprimerie.Travaux("bureau"), 2);
        QVERIFY(imprimerie.Texte(1).contains("Page 2/2") && !imprimerie.Texte(1).contains("Page 1/2"));
        QVERIFY(imprimerie.Texte(2).contains("Page 2/2") && imprimerie.Texte(2).contains("Page 1/2"));
        for (const char* bouton : {"Opt_File", "Command2", "Command1", "Opt_File"})   // one page does not take the place of all
            Cliquer(vue, bouton);
        QCOMPARE(
            QDir(g.Chemin("Data/Tmp")).entryList({"*.pdf"}).join(", "), "Liste des Enseignants - Page 2_2.pdf, Liste des Enseignants.pdf");

        Dans(
            "CDlg1", [&] { Cliquer(vue, "EXporter"); }, [](QWidget* dialogue) { dialogue->close(); });
        QVERIFY(!Fichiers::Existe(g.Chemin("Rapports.txt")));

        // Whoever names the workbook gets one, and the text beside it.
        const Reponses boites(QMessageBox::Ok);
        Dans(
            "CDlg1", [&] { Cliquer(vue, "EXporter"); },
            [&](QWidget* dialogue) {
                Remplir(dialogue, "fileNameEdit", g.Chemin("Liste.xlsx"));
                QTest::keyClick(Trouver(dialogue, "fileNameEdit"), Qt::Key_Return);
            });
        QTRY_VERIFY(Fichiers::Existe(g.Chemin("Liste.xlsx")));
        QVERIFY(Fichiers::Lire(g.Chemin("Liste.xlsx")).startsWith("PK") && Fichiers::Lire(g.Chemin("Liste.txt")).startsWith("N"));
    }

    void a_workbook_that_was_worked_in_is_not_replaced_unasked()
    {
        Guichet g;
        const FrmData* vue = g.Valider();
        const auto exporter = [&] {
            const Reponses oui(QMessageBox::Yes);
            Dans(
                "CDlg1", [&] { Cliquer(vue, "EXporter"); },
                [&](QWidget* dialogue) { QTest::keyClick(Trouver(dialogue, "fileNameEdit"), Qt::Key_Return); });
            return oui.dites;
        };
        QCOMPARE(exporter().size(), 0);
        QCOMPARE(exporter().size(), 1);   // about the text
        QFile classeur(g.Chemin("Rapports.xlsx"));
        const QDateTime apres = QFileInfo(g.Chemin("Rapports.txt")).lastModified().addSecs(60);
        QVERIFY(classeur.open(QIODevice::ReadWrite) && classeur.setFileTime(apres, QFile::FileModificationTime));
        QCOMPARE(exporter().size(), 2);
    }

    void each_teacher_is_mailed_his_own_report_once()
    {
        Guichet g;
        Messagerie::Certifier(g.Chemin("serveur"));
        qputenv("SSL_CERT_FILE", g.Chemin("serveur.pem").toUtf8());
        const auto remettre = qScopeGuard([] { qunsetenv("SSL_CERT_FILE"); });
        Messagerie messagerie(g.Chemin("serveur"));
        g.contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(messagerie.serverPort()));
        g.contexte.base.Ecrire("UPDATE `Enseignant` SET `Email`=NULL WHERE `Nom`='Sassi'");

        g.Rapport(Code::Charge_Vacataire);
        Choisir(g.choix.get(), "Combo10", "Keller");
        g.Cocher({"Chk_Tous", "ChK_Mail", "Chk_Auto"});
        Remplir(g.choix.get(), "Adresse", "keller@maison.test");
        QVERIFY(Message([&] { g.Cocher({"Command1"}); }, QMessageBox::No).endsWith("Nombre : 6") && messagerie.recu.isEmpty());
        const QString echecs = Message([&] { g.Cocher({"Command1"}); }, QMessageBox::Yes);
        QVERIFY2(echecs.contains("1 sur 6") && echecs.contains("Sassi\nPas d'adresse"), qPrintable(echecs));

        QCOMPARE(messagerie.recu.count("RCPT"), 5);
        QCOMPARE(messagerie.recu.indexOf("RCPT"), messagerie.recu.indexOf("RCPT TO:<keller@maison.test>"));
        QVERIFY(messagerie.boites.value("keller@maison.test").contains("Charge Individuelle"));   // and no new timetable
        for (const Destinataire& enseignant : Remplir_Enseignants(g.contexte, Statuts::Vacataire, {}))
            if (!enseignant.Email.isEmpty())
                QVERIFY(Piece_Jointe(messagerie.boites.value(enseignant.Nom == "Keller" ? "keller@maison.test" : enseignant.Email.toUtf8()))
                            .contains(enseignant.Nom + " - "));
        QCOMPARE(QDir(g.Chemin("Data/Tmp")).entryList({"*.pdf"}).size(), 6);

        // Without the list of loads there is nothing to send.
        QVERIFY(QFile::remove(g.Chemin(Contenu::Charges)) && QFile::remove(g.Chemin(Contenu::Nom)));
        g.Revenir();
        QVERIFY(Message([&] { g.Cocher({"Command1"}); }, QMessageBox::Yes).contains("6 sur 6"));
        QCOMPARE(messagerie.recu.count("RCPT"), 5);

        // Nor to print: six pages would say the same.
        g.Revenir();
        g.Cocher({"ChK_Mail"});
        QCOMPARE(Message([&] { g.Cocher({"Command1"}); }, QMessageBox::No), "Imprimer les rapports ? Nombre : 6");
        const QString rien = Message([&] { g.Cocher({"Command1"}); }, QMessageBox::Yes);
        QVERIFY2(rien.contains("6 sur 6") && rien.contains("Dressez la liste des charges"), qPrintable(rien));
    }

    void reports_that_were_refused_are_sent_again_and_no_others()
    {
        Guichet g;
        Messagerie::Certifier(g.Chemin("serveur"));
        qputenv("SSL_CERT_FILE", g.Chemin("serveur.pem").toUtf8());
        const auto remettre = qScopeGuard([] { qunsetenv("SSL_CERT_FILE"); });
        Messagerie messagerie(g.Chemin("serveur"));
        messagerie.inconnu = "keller@ecole.test";
        g.contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(messagerie.serverPort()));
        g.contexte.base.Ecrire("UPDATE `Enseignant` SET `Email`=CASE `Nom` WHEN 'Keller' THEN 'keller@ecole.test' END "
                               "WHERE `Nom` IN ('Keller', 'Sassi')");

        QStringList boites;
        const PriseClavier clavier;
        QTimer guet;
        guet.callOnTimeout([&] {
            auto* boite = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
            if (!clavier.Est_A(boite))
                return;
            boites << boite->text();
            QAbstractButton* oui = boite->button(QMessageBox::Yes);
            Cliquer(oui ? oui : boites.size() < 4 ? boite->buttons().constLast() : boite->buttons().constFirst(), {8, 8});
            if (!oui)   // the server has learnt the address meanwhile
                messagerie.inconnu.clear();
        });
        guet.start(20);
        g.Rapport(Code::Charge_Vacataire);
        g.Cocher({"Chk_Tous", "ChK_Mail", "Chk_Auto", "Command1"});
        QCOMPARE(boites.size(), 4);
        QVERIFY2(boites[1].contains("2 sur 6") && boites[2].contains("1 sur 6") && boites[3].contains("1 sur 6\n\nSassi"),
            qPrintable(boites.join('\n')));
        QCOMPARE(messagerie.recu.count("RCPT"), 6);
        QCOMPARE(messagerie.recu.count("RCPT TO:<keller@ecole.test>"), 2);
        QCOMPARE(Controle<QLabel>(g.choix.get(), "Label10")->text().section('\n', 0, 0), "Rapports envoyés : 5");
    }

    void a_record_that_was_corrected_meanwhile_has_the_right_address()
    {
        Guichet g;
        Messagerie::Certifier(g.Chemin("serveur"));
        qputenv("SSL_CERT_FILE", g.Chemin("serveur.pem").toUtf8());
        const auto remettre = qScopeGuard([] { qunsetenv("SSL_CERT_FILE"); });
        Messagerie messagerie(g.Chemin("serveur"));
        messagerie.inconnu = "faux@ecole.test";
        g.contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(messagerie.serverPort()));
        const auto corriger = [&](const char* nom, const char* adresses) {
            g.contexte.base.Ecrire("UPDATE `Enseignant` SET `Email`=? WHERE `Nom`=?", {adresses, nom});
        };
        const auto recus = [&](const QByteArray& qui) { return messagerie.recu.count("RCPT TO:<" + qui + "@ecole.test>"); };
        g.Rapport(Code::Charge_Vacataire);
        Choisir(g.choix.get(), "Combo10", "Keller");
        g.Cocher({"ChK_Mail", "Chk_Auto"});
        corriger("Keller", "neuf@ecole.test");
        const auto* ok = Controle(g.choix.get(), "Command1");
        QTest::mouseDClick(g.choix->windowHandle(), Qt::LeftButton, {}, Sur_Fenetre(ok, {8, 8}));   // and it leaves once
        QCOMPARE(messagerie.recu.count("RCPT"), 1);
        QCOMPARE(recus("neuf"), 1);

        corriger("Keller", "neuf@ecole.test; faux@ecole.test");
        corriger("Sassi", "");
        messagerie.recu.clear();
        const PriseClavier clavier;
        QTimer guet;
        guet.callOnTimeout([&] {
            auto* boite = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
            if (!clavier.Est_A(boite))
                return;
            QAbstractButton* oui = boite->button(QMessageBox::Yes);
            corriger("Keller", oui ? "neuf@ecole.test; faux@ecole.test" : "neuf@ecole.test; juste@ecole.test");
            corriger("Sassi", oui ? "" : "sassi@ecole.test");
            Cliquer(oui ? oui : boite->buttons().constLast(), {8, 8});   // those that failed once more
        });
        guet.start(20);
        g.Cocher({"Chk_Tous", "Command1"});
        QCOMPARE(Controle<QLabel>(g.choix.get(), "Label10")->text().section('\n', 0, 0), "Rapports envoyés : 6");
        for (const char* une_fois : {"faux", "juste", "sassi"})
            QCOMPARE(recus(une_fois), 1);

        guet.stop();
        g.contexte.base.Ecrire("UPDATE `Enseignant` SET `Nom`='Kellermann' WHERE `Nom`='Keller'");
        QCOMPARE(Message([&] { g.Cocher({"Command1"}); }), "Keller n'est plus dans la liste : choisissez de nouveau.");
    }

    void a_report_that_stands_open_prints_what_was_corrected_meanwhile()
    {
        Guichet g;
        g.Rapport(Code::Salles);
        const FrmData* vue = g.Valider();
        const QString premiere = Cellule_De(vue, 1, 2), derniere = Cellule_De(vue, vue->Grille().Nbr_Lignes(), 2);
        g.contexte.base.Ecrire("UPDATE `Salle` SET `Nom`='Zzz' WHERE `Nom`=?", {premiere});
        Cliquer(vue, "Opt_File");
        Cliquer(vue, "Command2");
        const QString papier = Lire_Pdf(Fichiers::Lire(g.Chemin("Data/Tmp/Liste des Salles.pdf")));
        QVERIFY2(papier.contains("Zzz") && papier.contains(derniere) && !papier.contains(premiere + ' '), qPrintable(papier));
    }

    void a_report_for_other_dates_has_its_own_file()
    {
        Guichet g;
        g.contexte.reglages.Ecrire(Remise::Choix_Fichier, true);
        for (const char* periode : {"Semestre", "Année"}) {
            g.Rapport(Code::Absences_Enseignant);
            Choisir(g.choix.get(), "Combo10", "Keller");
            Choisir(g.choix.get(), "CbNotes", periode);
            FrmData* vue = g.Valider();
            Cliquer(vue, "Command2");
            vue->close();
            g.Revenir();
        }
        const QStringList fichiers = QDir(g.Chemin("Data/Tmp")).entryList({"*Keller*.pdf"});
        QVERIFY2(fichiers.size() == 2, qPrintable(fichiers.join('\n')));
    }

    void lists_of_one_report_have_their_own_files()
    {
        Guichet g;
        g.contexte.reglages.Ecrire(Remise::Choix_Fichier, true);
        const auto imprimer = [&](Code code, const QStringList& cases, const QString& grade = {}) {
            g.Rapport(code);
            if (!grade.isEmpty())
                Choisir(g.choix.get(), "Combo5", grade);
            g.Cocher(cases);
            FrmData* vue = g.Valider();
            Cliquer(vue, "Command2");
            vue->close();
            g.Revenir();
            g.Cocher(cases);
        };
        imprimer(Code::Charges, {});
        imprimer(Code::Charges, {"Check1"});   // a semester
        imprimer(Code::Charges, {"ChK_Pos"});
        imprimer(Code::Charges, {}, "(A) Assistant");
        const QStringList charges = QDir(g.Chemin("Data/Tmp")).entryList({"Charges*.pdf"});
        QVERIFY2(charges.size() == 4, qPrintable(charges.join('\n')));
        QVERIFY(Lire_Fichier_Pdf(g.Chemin("Data/Tmp/" + charges[0])).contains("ASSISTANT"));
        QVERIFY(Lire_Fichier_Pdf(g.Chemin("Data/Tmp/" + charges[1])).contains("AYANT DES CHARGES"));

        imprimer(Code::Absences_Enseignant, {"Chk_Absence"});
        imprimer(Code::Absences_Enseignant, {"Chk_Ratrapage"});
        imprimer(Code::Absences_Enseignant, {"Chk_Ds"});
        imprimer(Code::Paires_Enseignant, {});   // headed as the one before
        const QStringList toutes = QDir(g.Chemin("Data/Tmp")).entryList({"*.pdf"});
        QVERIFY2(toutes.size() == 8, qPrintable(toutes.join('\n')));
    }

    void two_classes_of_one_arabic_name_are_told_apart_also_by_their_files()
    {
        Guichet g;
        g.contexte.base.Ecrire("UPDATE `Classe` SET `Nom_Ar`='قسم'");
        g.contexte.textes.langue = Langue::Arabe;
        g.contexte.reglages.Ecrire(Remise::Choix_Fichier, true);
        g.choix = std::make_unique<Choix>(g.contexte);
        for (const char* classe : {"GL1 A", "GL1 B"}) {
            g.Revenir();
            g.Rapport(Code::Etudiants);
            Choisir(g.choix.get(), "Combo10", QStringLiteral("قسم – %1\u200E").arg(classe));
            FrmData* vue = g.Valider();
            Cliquer(vue, "Command2");
            vue->close();
        }
        QCOMPARE(QDir(g.Chemin("Data/Tmp")).entryList({"*.pdf"}).size(), 2);
    }

    void a_load_that_stands_open_prints_the_list_exported_meanwhile()
    {
        Guichet g;
        g.Rapport(Code::Charge_Enseignant);
        Choisir(g.choix.get(), "Combo10", "Keller");
        const FrmData* vue = g.Valider();
        const QString matiere = Cellule_De(vue, 1, 5);
        QString liste = Fichiers::Lire_Texte(g.Chemin(Contenu::Charges));
        QVERIFY(!matiere.isEmpty() && liste.contains(matiere));
        Fichiers::Ecrire_Texte(g.Chemin(Contenu::Charges), liste.replace(matiere, "Zzz"));
        Cliquer(vue, "Opt_File");
        Cliquer(vue, "Command2");
        const QStringList fichiers = QDir(g.Chemin("Data/Tmp")).entryList({"*Keller.pdf"});
        QCOMPARE(fichiers.size(), 1);
        const QString papier = Lire_Pdf(Fichiers::Lire(g.Chemin("Data/Tmp/" + fichiers[0])));
        QVERIFY2(papier.contains("Zzz") && !papier.contains(matiere), qPrintable(papier));
        // The list of a semester leaves the sheet of the year.
        Fichiers::Ecrire_Texte(g.Chemin(Contenu::Charges), liste.insert(liste.indexOf('\r'), "\tSemestre 1"));
        Cliquer(vue, "Command2");
        QCOMPARE(QDir(g.Chemin("Data/Tmp")).entryList({"*Keller*.pdf"}).join(", "),
            fichiers[0].chopped(4) + " - Semestre 1.pdf, " + fichiers[0]);
    }

    void a_mail_that_fails_is_told_even_after_its_report_was_closed()
    {
        Guichet g;
        g.contexte.reglages.Ecrire(Cles::Mail_Smtp, "127.0.0.1");
        g.contexte.reglages.Ecrire(Cles::Mail_Port, "1");
        g.Rapport(Code::Charge_Vacataire);
        g.Cocher({"ChK_Mail"});
        FrmData* vue = g.Valider();
        const Reponses boites(QMessageBox::Ok);
        Controle<QAbstractButton>(vue, "Command1")->click();
        vue->close();
        QTRY_COMPARE(boites.dites.size(), 1);
        QVERIFY2(boites.dites.first().startsWith("Courrier pour e"), qPrintable(boites.dites.first()));
    }

    void paper_or_file_is_one_choice_for_both_windows()
    {
        Guichet g;
        g.Cocher({"Chk_PDF"});
        FrmData* vue = g.Valider();
        QVERIFY(Controle<QCheckBox>(vue, "Opt_File")->isChecked());
        Cliquer(vue, "Opt_File");
        vue->close();
        g.Revenir();
        QTRY_VERIFY(!Controle<QCheckBox>(g.choix.get(), "Chk_PDF")->isChecked());
    }

    void a_run_through_the_viewer_goes_on_until_it_is_stopped()
    {
        Guichet g;
        g.Rapport(Code::Bilan_Etudiants);
        Choisir(g.choix.get(), "Combo10", "GL1 C");
        g.Cocher({"Chk_Tous", "Chk_Double"});
        const auto montree
            = [] { return Fenetre("FrmData") ? static_cast<FrmData*>(Fenetre("FrmData"))->Grille().Source().Sous_Titre : QString(); };
        g.Valider();
        QCOMPARE(montree(), "GL1 C");
        Fenetre("FrmData")->close();
        QTRY_COMPARE(montree(), "GL1 A");
        QVERIFY(!Controle(g.choix.get(), "Command1")->isEnabled());

        g.Vue();
        g.Revenir();
        g.Cocher({"CmdAnnuler"});
        QCOMPARE(Controle<QLabel>(g.choix.get(), "Label10")->text(), "");
        Fenetre("FrmData")->close();
        QCoreApplication::processEvents();
        QCOMPARE(montree(), QString());
        g.Cocher({"Cmd_Quit"});
        QCOMPARE(g.contexte.reglages.Lire(u"Settings", u"Ecriture_DoubleH"), "0");
    }

    void weeks_and_limit_are_those_of_the_school_until_others_are_typed()
    {
        Guichet g;
        g.contexte.reglages.Ecrire(Cles::Taux_PM, "33,333");
        for (const auto& [limite, lue] : {std::pair("4", 4.), {"12.5", 12.5}, {"12,5", 12.5}, {"12ز5", 12.5}}) {   // whatever the keyboard
            g.choix = std::make_unique<Choix>(g.contexte);
            g.Revenir();
            g.Rapport(Code::Bilan_Etudiants);
            auto* semaines = Trouver<QSpinBox>(g.choix.get(), "Nbr_SemT2");
            auto* champ = Trouver<QDoubleSpinBox>(g.choix.get(), "Taux_PMT2");
            QCOMPARE(semaines->value(), 14);
            QCOMPARE(champ->value(), 33.33);
            semaines->selectAll();
            Ecrire(semaines, "5");
            champ->selectAll();
            Ecrire(champ, limite);
            QCOMPARE(champ->value(), lue);
            g.choix->close();
        }
        // Another station changes the rate while the window is open: the old one would be taken for a number of sessions.
        g.choix = std::make_unique<Choix>(g.contexte);
        g.Revenir();
        g.contexte.reglages.Ecrire(Cles::Taux_PM, "25");
        g.contexte.reglages.Ecrire(Cles::Nbr_Semaines, 16);
        g.Rapport(Code::Bilan_Etudiants);
        g.Valider();
        QCOMPARE(Trouver<QDoubleSpinBox>(g.choix.get(), "Taux_PMT2")->value(), 25);
        QCOMPARE(Trouver<QSpinBox>(g.choix.get(), "Nbr_SemT2")->value(), 16);
    }
};

ESSAI(test_choix_rapport)
#include "test_choix_rapport.moc"
