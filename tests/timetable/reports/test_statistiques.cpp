#include "common/output/Remise.h"
#include "common/run/Cles.h"
#include "common/run/Suite.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Imprimerie.h"
#include "tests/Seances.h"
#include "tests/school/Annee.h"
#include "tests/school/Ecole.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/window/Emploi2.h"

#include <QClipboard>
#include <QDialog>

namespace
{
// Without a password yet, the login opens on the page that sets one.
void Renoncer(QWidget* connexion)
{
    Cliquer(connexion, "Command2");
    Cliquer(connexion, "cmdCancel");
}

struct Essai : FenetreEssai<Emploi2>
{
    Essai()
    {
        Ecole{.classes = 3, .salles = 6, .enseignants = 5, .seances_par_classe = 14, .tranches = 1}.Remplir(contexte.base);
        Vivre_Une_Annee(contexte.base);
    }

    void Ouvrir_Absences()
    {
        Ouvrir(true);
        fenetre->Choisir_Semaine({2026, 11, 2});
    }
    void Administrer() { contexte.Connecter({"Administrateur", Utilisateur::Etendu, 0, {}}); }
    PanneauStatistiques& Panneau() const { return *Trouver<PanneauStatistiques>("Frame5"); }
    void Installer_Lettres() const
    {
        QFile::link(QCoreApplication::applicationDirPath() + "/lecteur_remise", banc.Chemin(::Suite::Convocations));
    }
    // Presses a button, and gives what the letter program got.
    Remise Remettre(const QString& bouton)
    {
        const QString chemin = banc.Chemin("remise");
        QFile::remove(chemin);
        Cliquer(bouton);
        (void)QTest::qWaitFor([&] { return QFile::exists(chemin); }, 20'000);
        const QString recu = QString::fromUtf8(Fichiers::Lire(chemin));
        ligne = recu.section(QChar::Null, 0, 0);
        return Remise::Lire(LigneCommande(ligne), recu.section(QChar::Null, 1));
    }

    QString ligne;
};
}

class TestStatistiques : public QObject
{
    Q_OBJECT

private slots:
    void Sans_Connexion_Le_Panneau_S_Ouvre_Sans_Les_Charges()
    {
        Essai e;
        e.Ouvrir(false);
        QVERIFY(!e.Panneau().isVisible() && !e.fenetre->findChild<QWidget*>("KiFlaXP10"));
        Dans(
            "frmLogin", [&] { e.Cliquer("Statis"); }, Renoncer);
        QVERIFY(e.Panneau().isVisible() && !e.Panneau().Droit_Charges());
        // Tab comes first to the choices over the list, which were added last.
        QStringList atteints;
        while (!atteints.contains("TAnnée") && atteints.size() < 40) {
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
            atteints << QApplication::focusWidget()->objectName();
        }
        QVERIFY2(atteints.size() < 4, qPrintable(atteints.join(' ')));
        for (const auto& [niveau, droit] : {std::pair{1, true}, {2, false}}) {
            e.contexte.Connecter({"Quelqu'un", Utilisateur::Etendu, niveau, {}});
            QCOMPARE(e.Panneau().Droit_Charges(), droit);
        }
    }

    void Un_Enseignant_Ou_Un_Etudiant_Du_Reseau_N_A_Que_Ses_Notes()
    {
        for (const Utilisateur& qui : {Utilisateur{"Haddad", Utilisateur::Normal, 4, {}}, {"Ali", Utilisateur::Etudiant, 4, "GL1 B"}}) {
            Essai e;
            e.contexte.Installation_Locale = false;
            e.contexte.Connecter(qui);
            e.Ouvrir_Absences();
            bool charges_ecrites = false;
            connect(&e.Panneau(), &PanneauStatistiques::Avant_Export, [&] { charges_ecrites = true; });
            e.Cliquer("KiFlaXP10");
            QVERIFY(e.Panneau().Lignes()[0].contains(qui.Est_Etudiant() ? qui.Classe : qui.User));
            for (const char* nom : {"Statis", "KiFlaXP5", "KiFlaXP6", "KiFlaXP16", "KiFlaXP7", "KiFlaXP9"})
                QVERIFY2(!e.Trouver(nom)->isEnabled(), nom);
            e.Cliquer("KiFlaXP8");
            QVERIFY(!charges_ecrites && !e.Panneau().Droit_Charges());
            QCOMPARE(Contenu::Lire_Charges()[0], e.Panneau().Lignes()[0]);
        }
    }

    void L_Occupation_S_Imprime_Et_S_Exporte()
    {
        const Imprimerie imprimerie;
        Essai e;
        Poser(e.contexte.base, "GL1 A", "Mardi8", Seance_De("Analyse", "S 1", "Haddad", "19:00"));   // Tuesday was longer once
        e.Administrer();
        e.Ouvrir(false);
        e.Cliquer("Statis");
        e.Cliquer("KiFlaXP8");
        QCOMPARE(e.Trouver<QLabel>("Message")->text(), "La liste est vide");
        QVERIFY(!QFile::exists(e.banc.Chemin("Contenu.txt")));

        e.Cliquer("KiFlaXP7");
        QTest::qWait(50);   // its choosers take their places
        e.Choisir("Combo6", "Mardi");
        QVERIFY(e.Panneau().Lignes().filter("Séance").last().startsWith("Séance 8"));
        e.Cliquer("S_Unic");
        e.Choisir("Combo9", "2");
        const QStringList lignes = e.Panneau().Lignes();
        QVERIFY(lignes.size() > 2 && lignes.filter("Séance").size() == 1 && lignes[1].startsWith("Séance 2"));

        QVERIFY(Message([&] { e.Cliquer("KiFlaXP4"); }).startsWith("Erreur d'Impression"));
        QVERIFY(e.Trouver("Opt_File")->isVisible());   // which the message advises
        imprimerie.Ajouter("couloir", true);
        e.Cliquer("KiFlaXP4");
        QVERIFY(imprimerie.Texte(1).contains("Séance 2, "));   // it is not the list of the day
        QVERIFY(imprimerie.Texte(1).contains("Occupation des Salles : Mardi") && imprimerie.Texte(1).contains(lignes[2].section('\t', -1)));

        e.Cliquer("KiFlaXP8");
        QCOMPARE(Fichiers::Lire_Texte(e.banc.Chemin("Contenu.txt")), lignes.join("\r\n") + "\r\n\r\n");
        QVERIFY(QFile::exists(e.banc.Chemin("Contenu.xlsx")));
        QCOMPARE(e.Trouver<QLabel>("Message")->text(), "Fichier 'Contenu.txt, Contenu.xlsx' Enregistré");
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP9"); }).contains("n'est pas installé"));
    }

    void Les_Notes_Partent_Page_Par_Page()
    {
        Essai e;
        e.Ouvrir_Absences();
        e.Choisir("CbNotes", "Semestre");
        const QStringList notes = e.Panneau().Lignes();
        QVERIFY(notes[0].endsWith("14 septembre 2026 au: 30 janvier 2027"));
        QVERIFY(notes.size() > 12 && notes.size() <= 22);
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP11"); }).contains("n'est pas installé"));
        QVERIFY(e.Trouver("Opt_File")->isVisible());
        QCOMPARE(e.Panneau().Lignes(), notes);

        e.Installer_Lettres();
        e.fenetre->Choisir(Vue::Classe, "GL1 B");   // the list still tells of GL1 A
        QStringList parties = e.Remettre("KiFlaXP11").lignes;
        QCOMPARE(parties.size(), 10);
        QVERIFY(!parties.filter("Absence").isEmpty() && !parties.filter("Remplacement").isEmpty());
        QCOMPARE(e.ligne,
            "Retour Path=" + e.contexte.dossiers.Chemin_Notes_Classes
                + "/2026-09-14 2027-01-30\t Ens=GL1_A  File=Notes.rtf  Print Nom=GL1 A");
        QCOMPARE(QApplication::clipboard()->text(), "Séance=" + parties.join("\r\n") + "\r\n");
        QVERIFY(!QApplication::clipboard()->image().isNull());
        QVERIFY(e.Trouver<QLabel>("Message")->text().startsWith("Il reste des lignes"));
        QVERIFY(e.Trouver<QLabel>("Label6")->text().endsWith("2027 (2)"));   // printed now, it has a file of its own
        parties += e.Remettre("KiFlaXP11").lignes;
        QCOMPARE(e.Trouver<QLabel>("Message")->text(), "");
        QStringList toutes_les_notes = notes.mid(2);
        toutes_les_notes.replaceInStrings(QRegularExpression("\\t \\(([^\\t]*) \\)"), "\t\\1");   // a letter has a column for the room
        parties.sort();
        toutes_les_notes.sort();
        QCOMPARE(parties, toutes_les_notes);
        e.Cliquer("KiFlaXP11");
        QCOMPARE(e.Trouver<QLabel>("Message")->text(), "Il ne reste aucune ligne à envoyer");
        e.Cliquer("KiFlaXP4");
        QCOMPARE(e.Trouver<QLabel>("Message")->text(), "La liste est vide");

        e.Cliquer("Chk_TCL");
        QVERIFY(e.Panneau().Lignes().size() > notes.size());
        e.Cliquer("DColonne");
        e.Cliquer("Chk_Modif");
        const Remise toutes = e.Remettre("KiFlaXP11");
        QVERIFY(toutes.modele == "Notes2.rtf" && toutes.titre == "Toutes les Classes " && !toutes.imprimer);
        QVERIFY(toutes.destinataire == "Toutes_les_Classes");   // or its file would replace the letter to GL1 A
        QCOMPARE(toutes.lignes[0].count('\t'), 7);
        QCOMPARE(e.Remettre("KiFlaXP11").destinataire, "Toutes_les_Classes_(2)");   // its window may choose "en Fichier"
    }

    void Generer_Montre_Ce_Qu_Un_Autre_Poste_A_Change()
    {
        Essai e;
        e.Ouvrir_Absences();
        const auto avant = e.fenetre->Montre().semaine.cellules;
        Base("DSN=MonBrox").Ecrire("DELETE FROM `Emplois`");
        e.Cliquer("KiFlaXP10");
        QVERIFY(e.fenetre->Montre().semaine.cellules != avant);
    }

    void Les_Notes_D_Un_Enseignant_Vont_A_Son_Adresse()
    {
        Essai e;
        e.Installer_Lettres();
        e.Ouvrir_Absences();
        e.fenetre->Choisir(Vue::Enseignant, "Ben Amor");
        e.Cliquer("Image7");
        QTest::qWait(150);
        for (const char* nom : {"Opt_File", "Chk_Mail", "KiFlaXP10"})
            e.Cliquer(nom);
        Remise remise;
        for (const auto& [periode, dossier] : {std::pair("Semestre", "2026-09-14 2027-01-30"), {"Année", "2026-09-01 2027-07-15"}}) {
            e.Choisir("CbNotes", periode);
            remise = e.Remettre("KiFlaXP11");
            QCOMPARE(remise.dossier, e.contexte.dossiers.Chemin_Notes_Enseignants + '/' + dossier);   // none replaces another's letter
        }
        QVERIFY(remise.en_fichier && remise.modele == "Abscence.rtf");
        QCOMPARE(remise.courriel.value_or(QString()), "enseignant1@ecole.example");
        QCOMPARE(remise.titre, "Mr Ben Amor Amel");

        // Each page of one list has a file of its own.
        e.contexte.reglages.Ecrire(Remise::Taille_Tableau, 1);
        for (int liste = 0; liste < 2; ++liste) {
            e.Cliquer("KiFlaXP10");
            for (const char* fichier : {"Ben_Amor", "Ben_Amor_(2)"})
                QCOMPARE(e.Remettre("KiFlaXP11").destinataire, fichier);
        }
    }

    void Maj_Et_Ctrl_Donnent_Les_Bilans()
    {
        Essai e;
        e.Installer_Lettres();
        e.Ouvrir_Absences();
        const int rangees = e.fenetre->Montre().semaine.Nb_Lignes();
        Cliquer(e.fenetre.get(), "KiFlaXP10", Qt::ShiftModifier | Qt::ControlModifier);
        QCOMPARE(e.Compter("Taux_Abs_Ens"), 6 * rangees);
        const Remise presences = e.Remettre("KiFlaXP11");
        QVERIFY(presences.modele == "Bilan_Abs_Ens.rtf" && presences.titre.startsWith("Présences Du : 02 novembre"));
        QCOMPARE(presences.lignes.size(), 6 * (1 + rangees));

        e.contexte.textes.langue = Langue::Anglais;   // whose letters are French
        Cliquer(e.fenetre.get(), "KiFlaXP10", Qt::ControlModifier);
        const Remise absences = e.Remettre("KiFlaXP11");
        QCOMPARE(absences.lignes.mid(0, 2), (QStringList{"GL1", "9"}));
        QVERIFY(absences.lignes[2].startsWith("Séance 1") && absences.titre.startsWith("Absences des Etudiants Du : 02 novembre"));
        e.contexte.textes.langue = Langue::Francais;
        e.Cliquer("KiflaXp2");
        e.fenetre->Choisir(Vue::Salle);
        e.Cliquer("KiFlaXP10");
        QVERIFY(!e.Panneau().isVisible());
    }

    void Le_Questionnaire_Demande_Un_Privilege()
    {
        Essai e;
        e.Installer_Lettres();
        e.contexte.reglages.Ecrire(Cles::Tranche, 2);
        e.Ouvrir_Absences();
        e.Cliquer("KiFlaXP10");
        Dans(
            "frmLogin", [&] { e.Cliquer("KiFlaXP15"); }, Renoncer);
        QVERIFY(e.Panneau().Genre() == Rapport::Notes);
        e.Administrer();
        const Remise remise = e.Remettre("KiFlaXP15");
        const QStringList matieres = e.Panneau().Lignes();
        QVERIFY(matieres.size() > 3 && remise.modele == "Questionnaire.rtf");
        QCOMPARE(remise.lignes, matieres + matieres + matieres + matieres);

        QCOMPARE(e.contexte.reglages.Lire(Cles::Tranche), 1);   // for the letter program
        e.fenetre->Choisir_Tranche(1);
        e.fenetre->close();
        QCOMPARE(e.contexte.reglages.Lire(Cles::Tranche), 2);
    }
};

ESSAI(TestStatistiques)
#include "test_statistiques.moc"
