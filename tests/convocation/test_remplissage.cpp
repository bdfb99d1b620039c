#include "common/school/Etablissement.h"
#include "convocation/filling/Remplissage.h"
#include "convocation/rtf/Rtf.h"
#include "tests/Essai.h"

#include <QRegularExpression>

using namespace Convocation;

namespace
{
// A line is a paragraph, or a row when "|" parts its cells.
Lettre Modele(const QString& texte)
{
    const auto paragraphe = [](const QString& ligne) {
        Paragraphe fait;
        fait.Ajouter(ligne, {});
        return fait;
    };
    Lettre lettre;
    for (const QString& ligne : texte.split('\n')) {
        Rangee rangee;
        for (const QString& cellule : ligne.split('|'))
            rangee.cellules.push_back({.fin = 1000 * int(rangee.cellules.size() + 1), .paragraphes = {paragraphe(cellule)}});
        lettre.push_back(rangee.cellules.size() > 1 ? Bloc(rangee) : Bloc(paragraphe(ligne)));
    }
    return lettre;
}

// "~" stands for the six blanks of a marker, "¶" for a line break.
QString Remplie(const QString& modele, const Donnees& donnees)
{
    const Lettre relue = Rtf::Lire(Rtf::Ecrire(Remplir_Modele(Modele(modele), donnees).lettre));
    return Texte_De(relue).replace(QRegularExpression(" {6}(?! )"), "~").replace(QChar::LineSeparator, "¶");
}
}

class TestRemplissage : public QObject
{
    Q_OBJECT

private slots:
    void Ecrit_Les_Lignes_data()
    {
        QTest::addColumn<QString>("modele");
        QTest::addColumn<QString>("lignes");
        QTest::addColumn<QString>("lettre");
        const auto cas = [](const char* nom, const char* modele, const char* lignes, const char* lettre) {
            QTest::newRow(nom) << QString(modele) << QString(lignes) << QString(lettre);
        };
        cas("en-tête", "[etablissement] [Enseignant] [Date] [Enseignant] x[Date]", "", "ISI¶ M. Ali¶(Info) hier [Enseignant] x[Date]");
        cas("table", "5 € [DTab]\n[Séance]||\n[FTab]", "a\t b \tc;d;\t\tf\tg", "5 € ~\na|b|c\nd||\n||f\tg\n~");
        cas("lignes égales", "[Dtab]\n[Séance]|", "a;a;a", "~\na|\na|\na|");
        cas("sans ligne", "[DTab]\n[Séance]|x\n[Absence][Remplacement]", "", "~\n|x\n");
        cas("sans marque", "rien [DTab]", "a;b", "rien ~");
        cas("marques dans la rangée", "[DTab] [Séance]|[FTab]", "a;b;c", " ~a|\n b|\n c|~");
        cas("moitié au pair, reste à la fin", "[DTab]\n[Séance]|\n[DTab]\n[Séance]|", "1;2;3;4;5", "~\n1|\n2|\n~\n3|\n4|\n5|");
        cas("texte courant", "> [Séance]\t\t.\n[Séance]\n[Séance]!", "A\t\tC;D\tE", "> A\t  ~\tC¶.\nD\tE¶\n!");
        cas("valeurs inertes", "[Séance]|\n[Séance]|[Date]", "}{\\par [Séance]\t[FTab];[Comt]", "}{\\par [Séance]|[FTab]\n[Comt]|hier");
        cas("notes en table", "[Absence]||\n[Remplacement]||",
            "Absence   \t1\t\tGL;غياب \t2\tS1\tGL;Devoir Surveillé \t3\tS2\tGL;تدارك \t4\tAmphithéâtre\tGL",
            "1||GL\n2|S1|GL\n3|S2|GL – Devoir Surveillé\n4|Amphithéâtre|GL");
        cas("notes en texte", "[Absence]\t\n[Remplacement]\t\t\t\t",
            "Absence \t \tUne matière au nom vraiment très long\tS1;Remplacement \t04/01/2027\t08:30\tAlgorithmique\tAmphithéâtre\tGL1 A et GL1 B",
            "Une matière au nom vraiment tr\tS1¶\n04/01/2027\t08:30\tAlgorithmi\tAmphith\tGL1 A et GL1 B¶");
    }
    void Ecrit_Les_Lignes()
    {
        QFETCH(QString, modele);
        QFETCH(QString, lignes);
        const Donnees donnees{.etablissement = "ISI",
            .Nom_Complet = "M. Ali\r\n(Info)",
            .date = "hier",
            .lignes = lignes.split(';', Qt::SkipEmptyParts),
            .mots_absence = {"Absence", "غياب"},
            .mots_remplacement = {"Remplacement", "تدارك"}};
        QTEST(Remplie(modele, donnees), "lettre");
    }

    void Un_Jour_A_Autant_De_Rangees_Que_L_Etablissement()
    {
        const QString jour = "[Séance]|\nA|[Séance]\nB|[Séance]\nC|[Séance]\nD|[Séance]\nE|[Séance]\nF [Dup]|[Séance]";
        const auto bilan = [&](int seances, const QString& lignes) {
            return Remplie(jour + '\n' + jour + '\n' + jour, {.lignes = lignes.split(' '), .seances_par_jour = seances}).replace('\n', ' ');
        };
        QCOMPARE(bilan(2, "lu 1 2 ma 3 4"), "lu| A|1 B|2 ma| A|3 B|4");
        QCOMPARE(bilan(8, "lu 1 2 3 4 5 6 7 8 ma 1"), "lu| A|1 B|2 C|3 D|4 E|5 F ~|6 Septième|7 Huitième|8 ma| A|1");
        QCOMPARE(Remplie("Lundi|Mardi|Mercredi|Jeudi|Vendredi|Samedi\n[Dup]", {.premier_jour = 6}),
            "Samedi|Dimanche|Lundi|Mardi|Mercredi|Jeudi\n~");
    }

    void Coupe_Le_Nom_De_L_Etablissement()
    {
        const QString a(19, 'a'), b(31, 'b');
        QCOMPARE(En_Deux_Lignes(a + ' ' + b.chopped(1)).second, "");
        QCOMPARE(En_Deux_Lignes(a + ' ' + b), std::pair(a, b));
        QCOMPARE(En_Deux_Lignes(a + b + "cd"), std::pair(a + b, QString("cd")));
    }

    void Date_La_Lettre()
    {
        QCOMPARE(Texte_Date({2027, 3, 5}, false), "05 mars 2027");
        QCOMPARE(Texte_Date({2027, 3, 5}, true), "05/03/2027");
    }

    void Un_Champ_Inconnu_Est_Dit()
    {
        const Lettre modele = Modele("[enseignant] [Séance] [Page] [1]\n[Seance]|[LOGO]\n[Nom du chef] [Seance]");
        QCOMPARE(Champs_Inconnus(modele), QStringList({"[Seance]", "[LOGO]", "[Nom du chef]"}));
    }

    void Un_Champ_Des_Lignes_Perdu_Se_Remarque()
    {
        for (const char* perdu : {"[Enseignant]\n[Seance]|", "[Enseignant]\nle[Séance]|", "[Enseignant] [DTab]\n|[FTab]", "[ABSENCE]s"})
            QVERIFY2(Perd_Les_Lignes(Modele(perdu)), perdu);
        for (const char* entier :
            {"[Seance]|[Séance]", "[dtab] [absence]", "Cher [Enseignant], votre séance du [Date] [LOGO] [Nom du chef]"})
            QVERIFY2(!Perd_Les_Lignes(Modele(entier)), entier);
    }

    void Un_Nom_Ou_Un_Titre_Ne_Commande_Rien()
    {
        const Remise remise = Remise::Lire(LigneCommande("Path=/a b\t Ens=Ben PDF Print  File=Notes.rtf   Nom=Print View Ens=x Nom=y"), {});
        QVERIFY((remise == Remise{"/a b", "Ben_PDF_Print", "Notes.rtf", "Print View Ens=x Nom=y"}));
        QVERIFY(Remise::Lire(LigneCommande(" Ens=Ben Ali  View Print Nom=x"), {}).imprimer);
    }
};

ESSAI(TestRemplissage)
#include "test_remplissage.moc"
