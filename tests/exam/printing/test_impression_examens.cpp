#include "common/run/Cles.h"
#include "tests/Essai.h"
#include "tests/Imprimerie.h"
#include "tests/Messagerie.h"
#include "tests/exam/FenetreExamens.h"
#include "tests/exam/PetiteEcole.h"
#include "tests/Pdf.h"

#include <QCheckBox>
#include <QInputDialog>
#include <QRegularExpression>

namespace
{
struct Essai : FenetreExamens
{
    Essai()
    {
        Petite_Ecole(contexte.base);
        Poser({"1A", "Mardi2", "Analyse", {"S1", "S3"}, {"Haddad", "Mrad"}});
        Poser({"2B", "Samedi1", "Droit", {"S2"}, {"Zouari"}});
    }

    QDir Dossier(const QString& nom) const { return banc.Chemin("Data/Brox/P1/Examens/" + nom); }
    QString Texte(const QString& dossier, const QString& nom) const
    {
        return Lire_Fichier_Pdf(Dossier(dossier).filePath(nom + ".pdf")).simplified();
    }
};

QStringList Absents(const QString& texte, QStringList mots)
{
    mots.removeIf([&](const QString& mot) { return texte.contains(mot); });
    return mots;
}
}

class TestImpressionExamens : public QObject
{
    Q_OBJECT

private slots:
    void La_Page_Dit_Ce_Que_La_Fenetre_Montre()
    {
        Essai e;
        e.Ouvrir();
        e.Cliquer("Opt_File");
        e.Cliquer("KiFlaXP3");
        const QString classe = e.Texte("Classes", "1A");
        QCOMPARE(Absents(classe,
                     {"Epreuves de la Classe :", "Département: Informatique", "valable du : 04 janvier 2027", "au : 09 janvier 2027",
                         "Analyse réelle", "Haddad/Mrad", "S1/S3", "Samedi", "09h45"}),
            QStringList());
        QVERIFY(!classe.contains("Signature") && !classe.contains("Droit"));

        e.fenetre->Choisir(Vue::Enseignant, "Haddad");
        e.Cliquer("ChK_S");
        e.Cliquer("KiFlaXP3");
        const QString enseignant = e.Texte("Enseignants", "Haddad");
        QCOMPARE(Absents(enseignant, {"Surveillances de :", "Mme Haddad", "Assistant", "1A", "Enseignant :", "Directeur"}), QStringList());
        QVERIFY(!enseignant.contains("S1"));

        e.Cliquer("OpResp");
        e.Cliquer("KiFlaXP3");
        QVERIFY(e.Texte("Enseignants/Responsables", "Haddad")
                    .contains("Examens de: Mme Haddad"));   // "Surveillances" would call her to watch them
        e.Cliquer("OpSurveillant");
        e.fenetre->Choisir_Semaine(SemaineExamen::Examen2);
        e.Cliquer("KiFlaXP3");
        QCOMPARE(e.Texte("Enseignants", "Haddad"), enseignant);
        QVERIFY(!e.Texte("Enseignants/Examens2", "Haddad").contains("1A"));
    }

    void L_Ecole_Peut_Donner_Le_Fond_Des_Examens()
    {
        Essai e;
        e.Ouvrir();
        e.Cliquer("Opt_File");
        const QColor rose(255, 200, 220);
        const auto points_roses = [&] {
            e.Cliquer("KiFlaXP3");
            const QImage page = QImage::fromData(Lancer_Outil("pdftoppm", {"-r", "20", e.Dossier("Classes").filePath("1A.pdf")}));
            int nombre = 0;
            for (int y = 0; y < page.height(); ++y)
                for (int x = 0; x < page.width(); ++x) {
                    const QColor point = page.pixelColor(x, y);
                    nombre += point.red() > 245 && qAbs(point.green() - rose.green()) < 8 && qAbs(point.blue() - rose.blue()) < 8;
                }
            return nombre;
        };
        const int sans_image = points_roses();
        QImage fond(148, 79, QImage::Format_RGB32);
        fond.fill(rose);
        QVERIFY(fond.save(e.banc.Chemin("Plavorinde.bmp")));
        QVERIFY(points_roses() > sans_image + 200);
    }

    void La_Page_Suit_Le_Zoom_Et_La_Police()
    {
        Essai e;
        e.Ouvrir();
        e.fenetre->Choisir(Vue::Enseignant, "N'Diaye");   // without duties: only his title can bring the font
        e.Cliquer("Opt_File");
        const QString pdf = e.Dossier("Enseignants").filePath("N'Diaye.pdf");
        const auto bas_de_grille = [&](double zoom) {
            e.Bureau().affichage.Zoom = zoom;
            e.Cliquer("KiFlaXP3");
            const QString mots = Lire_Fichier_Pdf(pdf, "-bbox");
            return QRegularExpression(R"re(yMin="([\d.]+)".*>Directeur<)re").match(mots).captured(1).toDouble();
        };
        const double pleine_page = bas_de_grille(1);
        QVERIFY(pleine_page > 450);   // in points
        QVERIFY(bas_de_grille(0.5) < pleine_page - 150);
        QCOMPARE(bas_de_grille(5), pleine_page);

        const qsizetype polices = Lancer_Outil("pdffonts", {pdf}).count('\n');
        e.Bureau().affichage.Style_Fonte = "Courier New";
        e.Cliquer("KiFlaXP3");
        QCOMPARE(Lancer_Outil("pdffonts", {pdf}).count('\n'), polices + 1);
    }

    void Les_Fichiers_D_Un_Nom_Sont_Remplaces()
    {
        Essai e;
        e.Ouvrir();
        e.fenetre->Choisir_Nom("1A/G2");
        e.Cliquer("Opt_File");
        e.Cliquer("Chk_Bmp");
        e.Cliquer("KiFlaXP3");
        QCOMPARE(e.Dossier("Classes").entryList(QDir::Files), QStringList({"1A_G2.bmp", "1A_G2.jpg", "1A_G2.pdf"}));
        QVERIFY(QImage(e.Dossier("Classes").filePath("1A_G2.jpg")).height() > e.Bureau().grille.Taille().height());

        e.Poser({"1A/G2", "Lundi1", "Gestion"});   // by another station
        e.Cliquer("Chk_Bmp");
        e.Cliquer("KiFlaXP3");
        QCOMPARE(e.Dossier("Classes").entryList(QDir::Files), QStringList({"1A_G2.jpg", "1A_G2.pdf"}));
        QVERIFY(e.Texte("Classes", "1A_G2").contains("Gestion"));
    }

    void Imprimer_Garde_Ce_Qui_N_Est_Pas_Enregistre()
    {
        const Imprimerie imprimerie;
        Essai e;
        e.Ouvrir();
        Examen examen{Position::De_Code("Jeudi1"), Seance_De("Chimie", "S2", "Mrad", "08:00")};
        examen.seine.Poser_Classe("1A");
        e.Bureau().emploi.brouillon.Poser(examen, true);
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP3"); }).startsWith("Erreur d'Impression"));   // there is no printer yet
        imprimerie.Ajouter("bureau", true);
        e.Cliquer("KiFlaXP3");
        QVERIFY(imprimerie.Texte(1).contains("Chimie"));

        QVERIFY(Message([&] { e.Touche(Qt::Key_F10, Qt::ShiftModifier); }).startsWith("Validez ou annulez"));
        QVERIFY(e.Bureau().Changed());
        QCOMPARE(e.Lignes("Jeudi1"), "Chimie | Mrad | S2");
    }

    void La_Serie_A_Aussi_Qui_Vient_D_Un_Autre_Poste()
    {
        Essai e;
        e.Ouvrir();
        e.Cliquer("Opt_File");
        Dans(
            {}, [&] { e.Cliquer("Label4"); },
            [](QWidget* dialogue) {
                auto* question = qobject_cast<QInputDialog*>(dialogue);
                question->setTextValue("Rattrapage");
                question->accept();
            });
        Base("DSN=MonBrox").Ecrire("INSERT INTO `Classe` (`Nom`, `Département`) VALUES ('3C', 'INF')");
        (void)Message([&] { e.Touche(Qt::Key_F10, Qt::ShiftModifier); }, QMessageBox::Yes);
        QVERIFY(e.Dossier("Classes").exists("3C.pdf"));
        QVERIFY(e.Texte("Classes", "1A").contains("Classe : 1A"));   // and each page its own title
    }

    void La_Serie_Envoie_A_Chacun_Sa_Page()
    {
        Essai e;
        Messagerie::Certifier(e.banc.Chemin("ecole"));
        Messagerie messagerie(e.banc.Chemin("ecole"));
        qputenv("SSL_CERT_FILE", e.banc.Chemin("ecole.pem").toUtf8());
        e.contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(messagerie.serverPort()));
        e.contexte.reglages.Ecrire_Secret(Cles::Mail_Pw, "sésame");
        e.Ouvrir();
        e.fenetre->Choisir(Vue::Enseignant, "Zouari");
        e.Cliquer("Opt_File");
        e.Cliquer("Chk_Email");

        const QString dit = Message([&] { e.Touche(Qt::Key_F10, Qt::ShiftModifier); }, QMessageBox::Yes);
        QCOMPARE(Absents(dit, {"la Totalité des Enseignants ?", "Échecs : 1 sur 4", "Mrad", "pas d'adresse"}), QStringList());
        QCOMPARE(messagerie.boites.size(), 3);
        QVERIFY(messagerie.boites["amel@ecole.tn"].contains("Haddad.pdf") && messagerie.boites["rym@ecole.tn"].contains("Zouari.pdf"));
        QVERIFY(e.Texte("Enseignants", "Mrad").contains("Analyse") && !e.Texte("Enseignants", "Zouari").contains("Analyse"));
        QCOMPARE(e.Bureau().emploi.vue.nom, "Zouari");

        e.Cliquer("Opt_Pr");
        QVERIFY(!Controle<QCheckBox>(e.fenetre.get(), "Chk_Email")->isChecked());
    }
};

ESSAI(TestImpressionExamens)
#include "test_impression_examens.moc"
