#include "common/run/Suite.h"
#include "tests/Essai.h"
#include "tests/school/Annee.h"
#include "tests/school/Ecole.h"
#include "tests/school/Epreuves.h"
#include "tests/suite/Installee.h"

#include <QDirIterator>

namespace
{
struct Programme
{
    QString fichier, fenetre;
    bool lit_l_emploi = true;
};

const std::vector<Programme> programmes = {
    {"Mirvate", "MainFrm"},
    {Suite::Examens, "Examen2"},
    {Suite::Rapports, "Choix"},
    {Suite::Convocations, "Convo"},
    {Suite::Plan_Etudes, "FrEtud"},
    {Suite::Repartition_Pedagogique, "FrRepart"},
    {Suite::Occupation_Salles, "Zedara"},
    {Suite::Fiches_Groupes, "Quindor"},
    {Suite::Importation, "Importation"},
    {Suite::Plan_Conges, "Dido"},
    {Suite::Saisie_Notes, "Frm_SN"},
    {Suite::Journees_Pedagogiques, "Falmekorind"},
    {"Ramadan", "FrRam"},
    {Suite::Courrier, "Ostrevy"},
    {Suite::Createur_Styles, "Plavorinde", false},
    {"Zodarevo", "Zodarevo", false},
    {"Veriruruv", "Veriruruv", false},
};
const QString secret = "Éclair 7";

void Remplir(const Installee& suite)
{
    Base base = Base::Fichier(suite.Chemin("Brox.mdb"));
    Ecole().Remplir(base);
    Vivre_Une_Annee(base);
    Examiner_Ecole(base);
}

// Its window comes without a word, whole, and closes without a question. IMAGES names a folder for a picture of each.
void Visiter(const EnMarche& programme, const QString& fenetre, const QString& image = {})
{
    if (programme.Premiere_Fenetre() == "frmLogin")
        programme.Se_Connecter("Administrateur", secret);
    if (programme.Premiere_Fenetre() == "Message")
        QFAIL(qUtf8Printable(fenetre + ": " + programme.Lire("Message")));
    const QStringList defauts = programme.Defauts(fenetre);
    if (const QString images = qEnvironmentVariable("IMAGES"); !images.isEmpty() && !image.isEmpty())
        programme.Photographier(fenetre, images + '/' + image + ".png");
    programme.Fermer(fenetre);
    QVERIFY2(programme.Fin() == 0, qPrintable(fenetre));
    QVERIFY2(defauts.isEmpty(), qUtf8Printable(fenetre + ": " + defauts.join(", ")));
}
}

class TestTousLesProgrammes : public QObject
{
    Q_OBJECT

private slots:
    void Aucun_N_Est_Oublie()
    {
        const Installee suite;
        QStringList installes, essayes;
        for (QDirIterator fichiers(suite.Chemin({}), QDir::Files | QDir::Executable, QDirIterator::Subdirectories); fichiers.hasNext();)
            installes << QDir(suite.Chemin({})).relativeFilePath(fichiers.next());
        for (const Programme& programme : programmes)
            essayes << programme.fichier;
        installes.sort();
        essayes.sort();
        QCOMPARE(essayes, installes);
    }

    void Chacun_S_Ouvre_Et_Se_Ferme_data()
    {
        QTest::addColumn<QString>("langue");
        QTest::addColumn<bool>("pleine");
        const QString langue = qEnvironmentVariable("LANGUE", "French");   // CMakeLists.txt runs the others beside it
        for (const bool pleine : {false, true})
            QTest::addRow("%s-%s", qPrintable(langue), pleine ? "full" : "empty") << langue << pleine;
    }
    void Chacun_S_Ouvre_Et_Se_Ferme()
    {
        QFETCH(QString, langue);
        QFETCH(bool, pleine);
        Installee suite;
        Reglages().Ecrire(Cles::Langue, langue);
        suite.Donner_Mot_De_Passe(secret);
        if (pleine)
            Remplir(suite);
        for (const Programme& programme : programmes)
            Visiter(suite.Lancer(programme.fichier), programme.fenetre, QTest::currentDataTag() + ('-' + programme.fenetre));
    }

    void Chacun_Dit_Que_La_Base_Manque_data()
    {
        QTest::addColumn<QByteArray>("contenu");
        QTest::newRow("missing") << QByteArray();
        QTest::newRow("damaged") << QByteArray("SQLite format 3", 16) + QByteArray(5000, 'x');
    }
    void Chacun_Dit_Que_La_Base_Manque()
    {
        QFETCH(QByteArray, contenu);
        Installee suite;
        Visiter(suite.Lancer("Ramadan"), "FrRam");   // the first run defines the data source
        const QString base = suite.Chemin("Brox.mdb");
        contenu.isEmpty() ? void(QFile::remove(base)) : Fichiers::Ecrire(base, contenu);
        for (const Programme& programme : programmes) {
            const EnMarche lance = suite.Lancer(programme.fichier);
            if (!programme.lit_l_emploi) {
                Visiter(lance, programme.fenetre);
                continue;
            }
            const QString message = lance.Repondre();
            QVERIFY2(message.startsWith("Assurez vous que la", Qt::CaseInsensitive), qUtf8Printable(programme.fichier + ": " + message));
            const bool reste = programme.fichier == "Mirvate";   // it can open another timetable
            if (reste)
                lance.Fermer(programme.fenetre);
            QVERIFY2(lance.Fin() == (reste ? 0 : 1), qPrintable(programme.fichier));
            QCOMPARE(QFile::exists(base) ? Fichiers::Lire(base) : QByteArray(), contenu);
        }
    }
};

ESSAI(TestTousLesProgrammes)
#include "test_tous_les_programmes.moc"
