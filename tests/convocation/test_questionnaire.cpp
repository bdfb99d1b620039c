#include "common/run/Cles.h"
#include "common/sessions/Semestre.h"
#include "common/tables/TableLue.h"
#include "convocation/main/Convo.h"
#include "convocation/questionnaire/Fiches.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Imprimerie.h"
#include "tests/ToutLeReste.h"
#include "tests/convocation/Courriers.h"
#include "tests/school/Ecole.h"

#include <QCheckBox>
#include <QClipboard>
#include <QPlainTextEdit>

using namespace Convocation;

namespace
{
struct Essai : FenetreEssai<Convo>
{
    explicit Essai(const QString& modele = "Questionnaire.rtf")
    {
        Ecole{.classes = 2, .salles = 6, .enseignants = 6, .seances_par_classe = 6, .tranches = 1}.Remplir(contexte.base);
        Courriers::Installer();
        remise.modele = modele;
        Ouvrir(remise);
    }

    QWidget* Montrer(const QString& bouton) const
    {
        Cliquer(bouton);
        QWidget* saisies = Fenetre("FrmShow");
        (void)QTest::qWaitFor([&] { return Prete(saisies); });
        return saisies;
    }

    Remise remise{
        .destinataire = "GL1_A", .titre = "GL1 A", .lignes = QString("Analyse Droit ").repeated(4).split(' ', Qt::SkipEmptyParts)};
};

void Cocher(const QWidget* saisies, const QStringList& cases)
{
    for (const QString& nom : cases)
        Cliquer(saisies, nom);
}

void Tourner(const QWidget* saisies, int pages)
{
    for (int i = 0; i < std::abs(pages); ++i)
        Cliquer(saisies, pages < 0 ? "Page_Avant" : "Page_Apres");
}
}

class TestQuestionnaire : public QObject
{
    Q_OBJECT

private slots:
    void Une_Fiche_Se_Saisit_data()
    {
        QTest::addColumn<QString>("modele");
        QTest::newRow("français") << "Questionnaire.rtf";
        QTest::newRow("arabe, serré") << "Questionnaire2_ar.rtf";
    }
    void Une_Fiche_Se_Saisit()
    {
        QFETCH(QString, modele);
        Essai e(modele);
        QWidget* saisies = e.Montrer("Command7");
        QCOMPARE(Controle<QLineEdit>(saisies, "Text2")->text(), "0/3");
        QCOMPARE(Controle(saisies, "Check2(0)")->x() < Controle(saisies, "Check2(1)")->x(), !modele.contains("_ar"));
        Cocher(saisies, {"Check2(0)", "Check2(1)"});
        QVERIFY(!Controle(saisies, "Command1")->isEnabled() && !Controle(saisies, "CbEtudiant")->isEnabled());
        Cocher(saisies, {"Check2(6)", "ImgD"});
        const QString etudiant = Controle<QComboBox>(saisies, "CbEtudiant")->itemText(1);
        Tourner(saisies, 3);
        QVERIFY(!Controle(saisies, "Check2(0)")->isVisible());
        Cocher(saisies, {"Check5(3)"});
        Tourner(saisies, 1);
        Cocher(saisies, {"Check1(5)", "Check1(11)"});
        Ecrire(Trouver(saisies, "TxtS"), "Merci");
        Cliquer(saisies, "Command1");
        QCOMPARE(Avis(), "Fiche Enregistrée");
        QVERIFY(!Fenetre("FrmShow"));
        QCOMPARE(e.Compter("Quest1"), 1);
        QCOMPARE(e.Compter(
                     "Quest1", "`Classe`='GL1 A' AND `Mat2`='Droit' AND `Rep1`=-32766 AND `Rep2`=4 AND `xCheck`=2080 AND `Observ`='Merci'"),
            1);

        e.contexte.reglages.Ecrire(Cles::Tranche, 2);   // another program has closed on the next semester
        saisies = e.Montrer("Command7");
        const auto* restants = Controle<QComboBox>(saisies, "CbEtudiant");
        QVERIFY(restants->count() == 2 && restants->findText(etudiant) < 0);
        Base autre_poste = Base::Fichier(e.banc.Chemin("Brox.mdb"));
        Fiches(autre_poste, 1).Enregistrer("GL1 A", {restants->currentData().toInt()});
        Cocher(saisies, {"Check2(0)", "Check2(4)"});
        QVERIFY(Message([&] { Cliquer(saisies, "Command1"); }).endsWith("déjà une fiche ce semestre."));
        QVERIFY(e.Compter("Quest1") == 2 && Trouver<QCheckBox>(saisies, "Check2(4)")->isChecked());
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Fiche()
    {
        Essai e;
        QWidget* saisies = e.Montrer("Command7");
        Cocher(saisies, {"Check2(0)"});
        const auto presente = [&] { return Controle<QCheckBox>(saisies, "Check2(0)")->isChecked() || e.Compter("Quest1") > 0; };
        Essayer_Tout_Le_Reste(saisies, {"Check2(0)", "Check2(1)", "Check2(2)", "Check2(3)"}, presente);
        Essayer_Tout_Le_Reste(e.fenetre.get(), {}, presente);
    }

    void Chaque_Etudiant_D_Un_Nom_A_Sa_Fiche()
    {
        Essai e;
        e.contexte.base.Ecrire("UPDATE Etudiant SET Nom='Trabelsi', `Prénom`='Zoé'");
        e.contexte.base.Ecrire("UPDATE Etudiant SET `Prénom`='Amel' WHERE rowid IN (SELECT min(rowid) FROM Etudiant GROUP BY Classe)");
        Fiches fiches(e.contexte.base, 1);
        for (const char* classe : {"GL1 A", "GL1 B"})
            for (int reste = 3; reste > 0; --reste) {
                const std::vector<Fiches::Etudiant> etudiants = fiches.Etudiants_Sans_Fiche(classe);
                QCOMPARE(int(etudiants.size()), reste);
                QCOMPARE(etudiants[0].nom, reste == 3 ? "Trabelsi Amel" : "Trabelsi Zoé");
                QVERIFY(fiches.Enregistrer(classe, {etudiants[0].ident}) && !fiches.Enregistrer(classe, {etudiants[0].ident}));
                TableLue table(e.contexte.base, "Etudiant");   // his sheet stays his under another name
                table.Lire("Ident", QString::number(etudiants[0].ident));
                table.Enregistrer(0, {{table.Position("Nom"), "Ben Salah"}});
            }
        QCOMPARE(e.Compter("Quest1", "Etudiant='Ben Salah'"), 6);

        // During Ramadan they are those of the semester around it.
        e.contexte.base.Ecrire(
            "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', '2026-10-05', '2026-11-04')");
        QCOMPARE(Fiches(e.contexte.base, 3).Nbr_Fiches(), 6);

        // An older sheet knows the name alone.
        e.contexte.base.Ecrire("UPDATE `Quest1` SET `Ident`=NULL WHERE rowid=(SELECT min(rowid) FROM `Quest1`)");
        QVERIFY(fiches.Etudiants_Sans_Fiche("GL1 A").empty());

        QWidget* saisies = e.Montrer("Command7");   // one more on paper than the class has students
        Cocher(saisies, {"Check2(0)", "Check2(4)"});
        QVERIFY(Message([&] { Cliquer(saisies, "Command1"); }).endsWith("n'est sans fiche."));
    }

    void Une_Autre_Classe_A_Ses_Propres_Matieres()
    {
        Essai e;
        const QStringList matieres = Matieres_Questionnaire(Semestre(e.contexte.base, 1), "GL1 B");
        const QWidget* saisies = e.Montrer("Command7");
        Choisir(saisies, "CbClasse", "GL1 B");
        const QString lettre = e.Trouver<QTextEdit>("RichTextBox1")->toPlainText();
        QVERIFY(lettre.contains("Classe : GL1 B") && lettre.count(matieres.last()) == 4);
        QCOMPARE(e.Trouver<QComboBox>("CbClasse")->currentText(), "GL1 B");
        for (int i = 0; i < matieres.size(); ++i)
            Cocher(saisies, {QStringLiteral("Check2(%1)").arg(4 * i)});
        Cliquer(saisies, "Command1");
        QCOMPARE(Fiches(e.contexte.base, 1).De("GL1 B")[0].Texte("Mat" + QString::number(matieres.size())), matieres.last());
    }

    void Les_Statistiques_Se_Lisent_Et_S_Impriment()
    {
        const Imprimerie imprimerie;
        imprimerie.Ajouter("couloir", true);
        Essai e;
        Fiches fiches(e.contexte.base, 1);
        char nom = 'a';
        for (const Fiches::Etudiant& etudiant : fiches.Etudiants_Sans_Fiche("GL1 A")) {
            fiches.Enregistrer("GL1 A",
                {etudiant.ident, {"Analyse", "Droit"}, {Fiche::Cases{0, nom == 'a', nom != 'a', 0}}, {0, 1}, QString("Avis ") + nom});
            ++nom;
        }
        QWidget *saisies = e.Montrer("Stat"), *graphiques = Fenetre("FrmGr");
        QVERIFY(graphiques && QTest::qWaitFor([&] { return Prete(graphiques); }) && !saisies->findChild<QCheckBox*>());
        const auto page = [&](int travail) {
            Cliquer(saisies, "Img_Pr");
            return Courriers::Texte_Pdf(imprimerie.Document(travail));
        };
        const QString premiere = page(1);
        QVERIFY2(premiere.contains("Analyse 0 1 2 0") && !premiere.contains("Cochez"), qPrintable(premiere));
        Cliquer(graphiques, "OpPer");
        QVERIFY(page(2).contains("Analyse 0% 33% 66% 0%"));
        Tourner(saisies, 4);
        const QString generale = page(3);
        for (const char* texte : {"0% 100% 0% 0%", "Avis c", "Statistiques relatives à la Classe : GL1 A", "Page: 5"})
            QVERIFY2(generale.contains(texte), qPrintable(generale));
        QVERIFY(QGuiApplication::clipboard()->text() == e.remise.Texte() && !QGuiApplication::clipboard()->image().isNull());

        Cliquer(graphiques, "Image1");
        QVERIFY(Courriers::Texte_Pdf(imprimerie.Document(4)).startsWith("Statistiques Sur Questionnaire du:\nGL1 A"));
        e.Trouver<QCheckBox>("Opt_File")->click();
        Cliquer(graphiques, "Image1");
        QVERIFY(QFile::exists(e.banc.Chemin("Data/Tmp/GL1 A Graphique 5.pdf")));
        QTest::mouseDClick(graphiques->windowHandle(), Qt::LeftButton, {}, graphiques->rect().center());
        graphiques->close();
        Tourner(saisies, -1);
        saisies->close();
        QCOMPARE(e.contexte.reglages.Lire(u"Settings", u"Modele_Graph"), "2");
    }

    void Seul_Le_Personnel_Voit_Les_Reponses()
    {
        Essai e;
        e.contexte.Installation_Locale = false;
        for (const auto& [qui, offertes] : {std::pair{Utilisateur{"Haddad", Utilisateur::Normal, 4, {}}, false},
                 {{"Ali", Utilisateur::Etudiant, 4, "GL1 A"}, false}, {{"Zoé", Utilisateur::Etendu, 3, {}}, true}}) {
            e.contexte.Connecter(qui);
            e.Ouvrir(e.remise);
            for (const char* bouton : {"Command7", "Stat", "CbClasse"})
                QCOMPARE(e.Trouver(bouton)->isVisible(), offertes);
        }
    }

    void Le_Titre_Suit_La_Langue()
    {
        Essai e("Questionnaire_ar.rtf");
        e.contexte.textes.langue = Langue::Arabe;
        e.contexte.base.Ecrire("UPDATE `Classe` SET `Nom_Ar`='القسم الثاني' WHERE `Nom`='GL1 B'");
        const QWidget* saisies = e.Montrer("Command7");
        Choisir(saisies, "CbClasse", "القسم الثاني");
        QCOMPARE(e.Trouver<QLabel>("Lab_Qui_Court")->text(), "القسم الثاني");
        QVERIFY(e.Trouver<QTextEdit>("RichTextBox1")->toPlainText().contains("القسم: القسم الثاني"));
    }
};

ESSAI(TestQuestionnaire)
#include "test_questionnaire.moc"
