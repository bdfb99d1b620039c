#include "common/run/Suite.h"
#include "tests/Essai.h"
#include "tests/school/Annee.h"
#include "tests/school/Ecole.h"
#include "tests/school/Epreuves.h"
#include "tests/suite/Installee.h"
#include "timetable/main/Barre.h"

#include <QDir>

namespace
{
constexpr int patience_ms = 10000;   // for what comes after the click is over
const QString secret = "Éclair 7";

// These are not pressed here.
const QStringList a_part = {
    "MainFrm/Assistant",   // it does not come with the suite
    "MainFrm/Exit",        // it is pressed last
    // Captions: the file and the year.
    "MainFrm/NomBase",
    "MainFrm/Emp_An",
    // They wait for the office suite: test_cadre_charge presses them.
    "Emploi2/Frame5/KiFlaXP6",
    "Emploi2/Frame5/KiFlaXP8",
    "Emploi2/Frame5/KiFlaXP16",
    // They need a typed line: test_cadre_charge too.
    "Emploi2/Pict_Grid/Command7",
    "Emploi2/Pict_Grid/Command8",
};

// These have nothing to work on until another one was pressed.
const QMap<QString, QString> prealables = {
    {"MainFrm/Copier", "MainFrm/KiFlaXP6"},
    {"MainFrm/Coller", "MainFrm/KiFlaXP6"},
    {"MainFrm/Effacer", "MainFrm/KiFlaXP6"},
    {"Emploi2/PictCmd/Imupa", "Emploi2/Imgdob"},
    {"Emploi2/PictCmd/ImgRaz", "Emploi2/ImgEx"},
    {"Emploi2/PictCmd/Image4", "Emploi2/Image2"},
};

// These answer with a message, of which some words. From any other command a message is a failure.
const QMap<QString, QString> reponses = {
    {"MainFrm/Barre/Label2", "Exporter la Base"},
    {"MainFrm/Effacer_Base", "Vouloir Vider"},
    {"MainFrm/Backup", "Opération Réussie"},
    {"MainFrm/Compact", "Opération Réussie"},
    {"MainFrm/Status", "la Base est Mise à Jour"},
    {"MainFrm/Chx_Printer", "Aucune imprimante"},
    {"MainFrm/Liberer", "Libérer Les Enseignants"},
    {"MainFrm/Liberer_Salles", "Libérer Les Salles"},
    {"Emploi2/KiFlaXP3", "Aucune imprimante"},
    {"Emploi2/Frame5/KiFlaXP11", "Aucune imprimante"},   // in weeks in which the class has an absence or a make-up session
    {"Emploi2/Frame5/KiFlaXP15", "Aucune imprimante"},
};

// The program that a command starts, and the window that it opens.
const QMap<QString, QStringList> departs = {
    {"MainFrm/Barre/KiFlaXP7", {Suite::Examens, "Examen2"}},
    {"MainFrm/Barre/KiFlaXP10", {Suite::Rapports, "Choix"}},
    {"MainFrm/Barre/KiFlaXP14", {Suite::Plan_Etudes, "FrEtud"}},
    {"MainFrm/Barre/KiFlaXP17", {Suite::Plan_Etudes, "FrmSpecialite"}},
    {"MainFrm/Aff_Groupe", {Suite::Fiches_Groupes, "Quindor"}},
    {"MainFrm/Occupation", {Suite::Occupation_Salles, "Zedara"}},
    {"MainFrm/Dido_Cong", {Suite::Plan_Conges, "Dido"}},
    {"MainFrm/Plavorindes", {Suite::Createur_Styles, "Plavorinde"}},
    {"MainFrm/eMail", {Suite::Courrier, "Ostrevy"}},
    {"MainFrm/JPd", {Suite::Journees_Pedagogiques, "Falmekorind"}},
    {"MainFrm/RepPed", {Suite::Repartition_Pedagogique, "FrRepart"}},
    {"MainFrm/sNote", {Suite::Saisie_Notes, "Frm_SN"}},
    {"Emploi2/Frame5/KiFlaXP9", {Suite::Occupation_Salles, "Zedara"}},
};

// Presses each button and menu entry of a window, those too that another one brings into sight. Each must start a program, open a
// window, say what it should, write a file or change what is shown. Of a box in the timetable window only its tick is asked: many are
// options that a button reads later.
class Visite
{
public:
    Visite(Installee& suite, const EnMarche& programme, const QString& fenetre) : suite(suite), programme(programme), fenetre(fenetre) {}

    // `retour` brings the window back to how it was at first.
    void Parcourir(std::function<void()> retour)
    {
        revenir = std::move(retour);
        revenir();
        Explorer({});
    }

    QStringList pressees, impasses;

private:
    struct Etat
    {
        QStringList aspect, fenetres, fichiers;
        bool operator==(const Etat&) const = default;
    };

    Etat Regarder() const
    {
        Etat etat{programme.Aspect(fenetre), programme.Fenetres(), {}};
        etat.fenetres.sort();
        for (const char* dossier : {"", "reglages"})
            for (const QFileInfo& fichier : QDir(suite.Chemin(dossier)).entryInfoList(QDir::Files))
                etat.fichiers << fichier.fileName() + fichier.lastModified().toString(Qt::ISODateWithMs);
        return etat;
    }

    void Ecouter(const EnMarche& qui, const QString& commande)
    {
        if (!qui.Fenetres().contains("Message"))
            return;
        if (const QString message = qui.Lire("Message"); !reponses.contains(commande) || !message.contains(reponses[commande]))
            impasses << commande + " says: " + message;
    }

    void Suivre_Depart(const QString& commande)
    {
        const QString fichier = departs[commande][0], attendue = departs[commande][1];
        const EnMarche venu = suite.Attendre(fichier);
        if (venu.Premiere_Fenetre() == "frmLogin")
            venu.Se_Connecter("Administrateur", secret);
        const QString ouverte = venu.Premiere_Fenetre();
        const QStringList defauts = ouverte == attendue ? venu.Defauts(ouverte) : QStringList(venu.Lire(ouverte));
        Ecouter(venu, commande);
        venu.Fermer(ouverte);
        if (venu.Fin() != 0 || !defauts.isEmpty())
            impasses << commande + " starts " + fichier + ", which fails: " + defauts.join(", ");
    }

    void Presser(const QString& commande)
    {
        if (prealables.contains(commande))
            programme.Cliquer(prealables[commande]);
        programme.Approcher(commande);
        const Etat avant = Regarder();
        programme.Cliquer(commande);
        pressees << commande;
        if (departs.contains(commande))
            Suivre_Depart(commande);
        else if (!QTest::qWaitFor([&] { return Regarder() != avant; }, patience_ms))
            impasses << commande + " does nothing";
        Ecouter(programme, commande);
        programme.Ranger({"MainFrm", fenetre});
    }

    // `chemin` is what was pressed to come here.
    void Explorer(const QStringList& chemin)
    {
        QStringList nouvelles = programme.Commandes(fenetre);
        nouvelles.removeIf([this](const QString& commande) { return vues.contains(commande); });
        vues << nouvelles;
        for (const QString& commande : nouvelles) {
            if (commande != nouvelles.first()) {
                revenir();
                for (const QString& pas : chemin) {
                    programme.Cliquer(pas);
                    programme.Ranger({"MainFrm", fenetre});
                }
            }
            Presser(commande);
            Explorer(chemin + QStringList(commande));
        }
    }

    Installee& suite;
    const EnMarche& programme;
    const QString fenetre;
    std::function<void()> revenir;
    QStringList vues = a_part;
};

// What the bar and its menus hold, but for those that have one of these reserves.
QStringList Attendues(unsigned exclues)
{
    QStringList commandes;
    for (const BoutonBarre& bouton : boutons_barre)
        if (!(bouton.reserve & exclues))
            commandes << QStringLiteral("MainFrm/Barre/") + bouton.nom;
    for (const EntreeMenu& entree : entrees_menu)
        if (*entree.nom && !entree.sous_menu && !(entree.reserve & exclues))
            commandes << QStringLiteral("MainFrm/") + entree.nom;
    return commandes;
}
}

// CMakeLists.txt names each slot: they run side by side.
class TestCommandes : public QObject
{
    Q_OBJECT

    EnMarche Demarrer(int genre, bool partage)
    {
        Base::Fichier(suite.Chemin("Brox.mdb")).Ecrire("UPDATE `Etablissement` SET `Type_Etab` = ?", {genre});
        Reglages().Effacer_Tout();
        EnMarche programme = suite.Lancer("Mirvate", partage ? "Net" : "/P");
        programme.Se_Connecter("Administrateur", secret);
        return programme;
    }

    Installee suite;

private slots:
    void initTestCase()
    {
        Base base = Base::Fichier(suite.Chemin("Brox.mdb"));
        Ecole().Remplir(base);
        Vivre_Une_Annee(base);
        Examiner_Ecole(base);
        suite.Donner_Mot_De_Passe(secret);
        // Nothing reaches the printer or the PDF reader of this machine.
        qputenv("CUPS_SERVER", suite.Chemin("sans-imprimante").toUtf8());
        QFile::remove(suite.Chemin("notice.pdf"));
    }

    void La_Barre_data()
    {
        QTest::addColumn<int>("genre");
        QTest::addColumn<bool>("partage");
        QTest::addColumn<QString>("offerte");
        QTest::addColumn<QString>("refusee");
        QTest::newRow("faculty") << 0 << false << "MainFrm/Barre/KiFlaXP8"
                                 << "MainFrm/sNote";
        QTest::newRow("school") << 2 << false << "MainFrm/sNote"
                                << "MainFrm/Barre/KiFlaXP8";
        QTest::newRow("faculty-share") << 0 << true << "MainFrm/Barre/KiFlaXP10"
                                       << "MainFrm/Effacer_Base";
        QTest::newRow("school-share") << 2 << true << "MainFrm/sNote"
                                      << "MainFrm/Effacer_Base";
    }
    void La_Barre()
    {
        QFETCH(int, genre);
        QFETCH(bool, partage);
        QFETCH(QString, offerte);
        QFETCH(QString, refusee);
        const EnMarche programme = Demarrer(genre, partage);
        Visite visite(suite, programme, "MainFrm");
        visite.Parcourir([&] {
            if (programme.Commandes("MainFrm").contains("MainFrm/Barre/Label2"))
                programme.Cliquer("MainFrm/Image1");   // the list of tables closes
            if (programme.Commandes("MainFrm").contains("MainFrm/Barre/Image_Left"))
                programme.Cliquer("MainFrm/Image_Left");
        });
        QVERIFY2(visite.impasses.isEmpty(), qUtf8Printable(visite.impasses.join('\n')));
        QVERIFY(visite.pressees.contains(offerte) && !visite.pressees.contains(refusee));
        for (const QString& commande : Attendues(partage ? Editeurs : genre == 0 ? Scolaire : Superieur))
            QVERIFY2(visite.pressees.contains(commande) || a_part.contains(commande), qPrintable(commande + " is never offered"));
        programme.Cliquer("MainFrm/Exit");
        QCOMPARE(programme.Fin(), 0);
    }

    // The timetable window, and then what the attendance window has more.
    void La_Semaine()
    {
        const EnMarche programme = Demarrer(0, false);
        Visite visite(suite, programme, "Emploi2");
        for (const char* bouton : {"MainFrm/KiFlaXP6", "MainFrm/KiFlaXP12"})
            visite.Parcourir([&] {
                programme.Ranger({"MainFrm"});
                Reglages().Effacer_Tout();
                programme.Cliquer(bouton);
            });
        QVERIFY2(visite.impasses.isEmpty(), qUtf8Printable(visite.impasses.join('\n')));
        for (const char* lointaine : {"Emploi2/Valider", "Emploi2/Frame5/Chk_TCL", "Emploi2/Frame10/Command5"})
            QVERIFY2(visite.pressees.contains(lointaine), lointaine);
    }
};

ESSAI(TestCommandes)
#include "test_commandes.moc"
