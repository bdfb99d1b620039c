#include "common/run/Cles.h"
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
    QStringList legende;   // of one of its buttons, in each of the `langues`
    bool lit_l_emploi = true;
};

const QStringList langues = {"French", "English", "Arabic"};
const std::vector<Programme> programmes = {
    {"Mirvate", "MainFrm", {"Salles", "Rooms", "القاعات"}},
    {Suite::Examens, "Examen2", {"Salle", "Room", "القاعة"}},
    {Suite::Rapports, "Choix", {"Sexe", "Sex", "الجنس"}},
    {Suite::Convocations, "Convo", {"Imprimer", "Print", "طباعة"}},
    {Suite::Plan_Etudes, "FrEtud", {"Supprimer", "Delete", "حذف"}},
    {Suite::Repartition_Pedagogique, "FrRepart", {"Ajout de Spécialistes", "Add specialists", "إضافة مختصين"}},
    {Suite::Occupation_Salles, "Zedara", {"Imprimer", "Print", "طباعة"}},
    {Suite::Fiches_Groupes, "Quindor", {"Imprimer", "Print", "طباعة"}},
    {Suite::Importation, "Importation", {"Lire Tout", "Read all", "قراءة الكل"}},
    {Suite::Plan_Conges, "Dido", {"Imprimer", "Print", "طباعة"}},
    {Suite::Saisie_Notes, "Frm_SN", {"Bulletin", "Report card", "بطاقة الأعداد"}},
    {Suite::Journees_Pedagogiques, "Falmekorind", {"Enregistrer", "Save", "تسجيل"}},
    {"Ramadan", "FrRam", {"Ajouter Tranche Ramadan", "Add the Ramadan semester", "إضافة فترة رمضان"}},
    {Suite::Courrier, "Ostrevy", {"Ouvrir", "Open", "فتح"}},
    {Suite::Createur_Styles, "Plavorinde", {"Icône", "Icon", "أيقونة"}, false},
    {"Zodarevo", "Zodarevo", {"Traduction", "Translation", "الترجمة"}, false},
    {"Veriruruv", "Veriruruv", {"Quitter", "Quit", "خروج"}, false},
};
const QString secret = "Éclair 7";

void Remplir(const Installee& suite)
{
    Base base = Base::Fichier(suite.Chemin("Brox.mdb"));
    Ecole().Remplir(base);
    Vivre_Une_Annee(base);
    Examiner_Ecole(base);
}

// Its window comes without a word, whole and in its language, opens the manual, and closes without a question.
// IMAGES names a folder for a picture of each.
void Visiter(const EnMarche& programme, const Programme& attendu, const QString& langue = "French", const QString& image = {})
{
    const QString& fenetre = attendu.fenetre;
    if (programme.Premiere_Fenetre() == "frmLogin")
        programme.Se_Connecter("Administrateur", secret);
    if (programme.Premiere_Fenetre() == "Message")
        QFAIL(qUtf8Printable(fenetre + ": " + programme.Lire("Message")));
    const QStringList defauts = programme.Defauts(fenetre);
    QStringList legendes;
    for (const QString& commande : programme.Commandes(fenetre))
        legendes << programme.Lire(commande).remove('&');
    if (const QString images = qEnvironmentVariable("IMAGES"); !images.isEmpty() && !image.isEmpty())
        programme.Photographier(fenetre, images + '/' + image + ".png");
    if (fenetre != "MainFrm") {   // whose bar has a button for it
        programme.Presser(fenetre, Qt::Key_F1, Qt::ShiftModifier);
        programme.Approcher("Manuel/Sommaire");
        programme.Fermer("Manuel");
    }
    programme.Fermer(fenetre);
    QVERIFY2(programme.Fin() == 0, qPrintable(fenetre));
    QVERIFY2(defauts.isEmpty(), qUtf8Printable(fenetre + ": " + defauts.join(", ")));
    QVERIFY2(legendes.contains(attendu.legende[langues.indexOf(langue)]), qUtf8Printable(fenetre + " says: " + legendes.join(", ")));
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
            Visiter(suite.Lancer(programme.fichier), programme, langue, QTest::currentDataTag() + ('-' + programme.fenetre));
    }

    // Started by hand on a share, none of them shows or changes anything unasked.
    void En_Reseau_Chacun_Demande_Qui_Est_La()
    {
        Installee suite;
        Visiter(suite.Lancer("Mirvate"), programmes.front());   // the first run defines the data source
        suite.Donner_Mot_De_Passe(secret);
        const auto partage = [&] { return Fichiers::Lire(suite.Chemin("Brox.mdb")) + Fichiers::Lire(suite.Chemin("Language.mdb")); };
        const QByteArray avant = partage();
        std::vector<std::pair<QString, QString>> lignes
            = {{Suite::Examens, "Net 1"}, {Suite::Rapports, "Net Etendu 0 N_P 0"}, {Suite::Plan_Etudes, "Net Enseignant=Haddad"},
                {Suite::Convocations, "Net View File=Questionnaire.rtf Ens=GL1_A"}, {Suite::Convocations, "Net Ens=GL1 A Print File=x.rtf"},
                {Suite::Plan_Conges, "Net Setup"}, {Suite::Createur_Styles, "Net Simple"}};
        for (const Programme& programme : programmes)
            lignes.emplace_back(programme.fichier, "Net");
        for (const auto& [programme, ligne] : lignes) {
            const EnMarche lance = suite.Lancer(programme, ligne);
            lance.Cliquer("frmLogin/cmdCancel");
            QVERIFY2(lance.Fin() == 0, qPrintable(programme + ' ' + ligne));
        }
        QVERIFY(partage() == avant);
    }

    // Nothing is asked twice, and who may only look can look at everything.
    void Une_Connexion_Suffit_Pour_La_Journee()
    {
        Installee suite;
        Remplir(suite);
        for (const auto& [nom, role] : {std::pair{"Zoé", 3}, {"Visiteur", 4}}) {
            Base::Fichier(suite.Chemin("Brox.mdb"))
                .Ecrire(
                    "INSERT INTO `Privileges` (`Nom`, `motpasse`, `Privilège`) VALUES (?, ?, ?)", {nom, MotDePasse::Hacher(secret), role});
            const EnMarche bureau = suite.Lancer("Mirvate", "Net");
            bureau.Se_Connecter(nom, secret);
            for (const char* bouton : {"MainFrm/Barre/KiFlaXP6", "MainFrm/Barre/KiFlaXP12"}) {
                bureau.Cliquer(bouton);
                bureau.Approcher("Emploi2/Combo2");
            }
            for (const auto& [commande, fichier, fenetre] :
                {std::tuple{"Barre/KiFlaXP7", Suite::Examens, "Examen2"}, {"Barre/KiFlaXP10", Suite::Rapports, "Choix"},
                    {"Occupation", Suite::Occupation_Salles, "Zedara"}, {"Aff_Groupe", Suite::Fiches_Groupes, "Quindor"},
                    {"Dido_Cong", Suite::Plan_Conges, "Dido"}, {"JPd", Suite::Journees_Pedagogiques, "Falmekorind"},
                    {"RepPed", Suite::Repartition_Pedagogique, "FrRepart"}, {"sNote", Suite::Saisie_Notes, "Frm_SN"}}) {
                bureau.Cliquer(QStringLiteral("MainFrm/") + commande);
                const EnMarche ouvert = suite.Attendre(fichier);
                QCOMPARE(ouvert.Premiere_Fenetre(), fenetre);
                ouvert.Fermer(fenetre);
                QCOMPARE(ouvert.Fin(), 0);
            }
        }

        for (const auto& [nom, refus] :
            {std::pair{"Visiteur", "Un invité regarde seulement"}, {"Zoé", "Sur un réseau, seul l'administrateur"}}) {
            const EnMarche copies = suite.Lancer("Veriruruv", "Net");
            copies.Se_Connecter(nom, secret);
            QVERIFY(copies.Repondre().startsWith(refus));
        }
    }

    void Chacun_Dit_Que_La_Base_Manque_data()
    {
        QTest::addColumn<QByteArray>("contenu");
        QTest::newRow("missing") << QByteArray();
        QTest::newRow("damaged") << QByteArray("SQLite format 3", 16) + QByteArray(5000, 'x');
        const QByteArray livree = Fichiers::Lire(Banc::Suite() + "Brox.mdb");
        QTest::newRow("cut short") << livree.left(livree.size() / 2);
    }
    void Chacun_Dit_Que_La_Base_Manque()
    {
        QFETCH(QByteArray, contenu);
        Installee suite;
        Visiter(suite.Lancer("Mirvate"), programmes.front());   // the first run defines the data source
        const QString base = suite.Chemin("Brox.mdb");
        contenu.isEmpty() ? void(QFile::remove(base)) : Fichiers::Ecrire(base, contenu);
        for (const Programme& programme : programmes) {
            const EnMarche lance = suite.Lancer(programme.fichier);
            if (!programme.lit_l_emploi) {
                Visiter(lance, programme);
                continue;
            }
            const QString message = lance.Repondre();
            QVERIFY2(
                message.startsWith("Assurez-vous que la") && message.contains(base), qUtf8Printable(programme.fichier + ": " + message));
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
