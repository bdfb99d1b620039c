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
        for (const char* langue : {"French", "Arabic", "English"})
            for (const bool pleine : {false, true})
                QTest::addRow("%s-%s", langue, pleine ? "full" : "empty") << langue << pleine;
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

    // The bar offers some programs to faculties only, and others to schools.
    void La_Barre_Mene_A_Chacun()
    {
        using Departs = std::vector<std::pair<const char*, QString>>;
        const Departs faculte = {{"KiFlaXP7", Suite::Examens}, {"KiFlaXP10", Suite::Rapports}, {"KiFlaXP14", Suite::Plan_Etudes},
            {"Aff_Groupe", Suite::Fiches_Groupes}, {"Occupation", Suite::Occupation_Salles}, {"Dido_Cong", Suite::Plan_Conges},
            {"Plavorindes", Suite::Createur_Styles}, {"eMail", Suite::Courrier}};
        const Departs ecole
            = {{"JPd", Suite::Journees_Pedagogiques}, {"RepPed", Suite::Repartition_Pedagogique}, {"sNote", Suite::Saisie_Notes}};
        Installee suite;
        suite.Donner_Mot_De_Passe(secret);
        Remplir(suite);
        for (const auto& [genre, departs] : {std::pair(0, faculte), std::pair(2, ecole)}) {
            Base::Fichier(suite.Chemin("Brox.mdb")).Ecrire("UPDATE `Etablissement` SET `Type_Etab` = ?", {genre});
            const EnMarche barre = suite.Lancer("Mirvate");
            for (const auto& [commande, fichier] : departs) {
                barre.Cliquer(QStringLiteral("MainFrm/") + commande);
                Visiter(suite.Attendre(fichier), std::ranges::find(programmes, fichier, &Programme::fichier)->fenetre);
            }
            barre.Cliquer("MainFrm/Exit");
            QCOMPARE(barre.Fin(), 0);
        }
    }
};

ESSAI(TestTousLesProgrammes)
#include "test_tous_les_programmes.moc"
