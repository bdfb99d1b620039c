#include "common/run/Cles.h"
#include "tests/Bureau.h"
#include "tests/Essai.h"
#include "tests/Legendes.h"
#include "tests/school/Ecole.h"

#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>

// Every window of the bar, in each language, on a small screen: below the bar, wholly on the screen, no caption cut off or forgotten.
class TestTour : public QObject
{
    Q_OBJECT

    struct Compteur : QObject
    {
        int evenements = 0;
        bool eventFilter(QObject*, QEvent*) override { return ++evenements, false; }
    };

private slots:
    // A program that nobody uses leaves the machine alone.
    void Se_Repose()
    {
        Banc banc;
        Bureau bureau;
        bureau.Menu("English");
        bureau.Ouvrir("KiFlaXP6", "Emploi2");
        Compteur compteur;
        qApp->installEventFilter(&compteur);
        const auto au_repos = [&] {   // a busy machine is still opening the window
            compteur.evenements = 0;
            QTest::qWait(300);
            return compteur.evenements < 20;
        };
        QVERIFY2(QTest::qWaitFor(au_repos, 10000), qPrintable(QString::number(compteur.evenements)));
    }

    void Tout_Tient_data()
    {
        QTest::addColumn<QString>("langue");
        for (const char* langue : {"French", "Arabic", "English"})
            QTest::newRow(langue) << langue;
    }
    void Tout_Tient()
    {
        QFETCH(QString, langue);
        Banc banc;
        Reponses reponses;
        Reglages().Ecrire(Cles::Langue, langue);
        {
            Base base("DSN=MonBrox");
            Ecole().Remplir(base);
        }
        Bureau bureau;
        bureau.contexte.utilisateur.User = "Administrateur";
        bureau.contexte.utilisateur.domaine = Utilisateur::Etendu;
        bureau.contexte.utilisateur.Niveau_Privilege = 0;
        QStringList fautes;
        const auto verifier = [&](const QString& nom, const QWidget* fenetre) {
            const QWidget* barre = bureau.principale.get();
            const QRect ecran = barre->screen()->availableGeometry().adjusted(-2, 0, 2, 0);   // edges
            const auto tient = [&] {
                return fenetre->frameGeometry().top() > barre->frameGeometry().bottom() && ecran.contains(fenetre->frameGeometry());
            };
            // It takes its place once the desktop has told what it puts around it.
            const bool trouvee = QTest::qWaitFor(tient, 5000);
            const QRect place = fenetre->frameGeometry();
            if (!trouvee)
                fautes << QStringLiteral("%1 %2,%3 %4x%5").arg(nom).arg(place.x()).arg(place.y()).arg(place.width()).arg(place.height());
            for (const QString& coupe : Coupes(fenetre))
                fautes << nom + ' ' + coupe;
            for (const QString& reste : langue == "Arabic" ? Restes(fenetre) : QStringList())
                fautes << nom + ' ' + reste;
            if (const QString images = qEnvironmentVariable("IMAGES"); !images.isEmpty())
                barre->screen()->grabWindow().save(images + '/' + langue + '_' + nom + ".png");
        };
        const auto ouvrir = [&](const char* bouton, const char* nom) {
            bureau.principale->activateWindow();
            Attendre("MainFrm")->findChild<QWidget*>(bouton)->setFocus(Qt::TabFocusReason);   // it comes into sight
            return bureau.Ouvrir(bouton, nom);
        };
        for (const auto& [bouton, nom] :
            {std::pair{"KiFlaXP1", "XEnseignant"}, {"KiFlaXP13", "XEnseignant"}, {"KiFlaXP3", "XEnseignant"}, {"KiFlaXP4", "XEnseignant"},
                {"KiFlaXP2", "XEnseignant"}, {"KiFlaXP15", "XEnseignant"}, {"KiFlaXP16", "XEnseignant"}, {"KiFlaXP9", "XEnseignant"},
                {"KiFlaXP8", "XEnseignant"}, {"KiFlaXP6", "Emploi2"}, {"KiFlaXP12", "Emploi2"}, {"KiFlaXP5", "Emploi"}}) {
            QWidget* fenetre = ouvrir(bouton, nom);
            QTest::qWait(50);
            verifier(bouton, fenetre);
            const auto* seance = fenetre->findChild<Seance*>("Seance1(0)");
            if (!seance)
                continue;
            // Six days beside the panel, and over it on the whole screen.
            const auto* grille = qobject_cast<QScrollArea*>(seance->parentWidget()->parentWidget()->parentWidget());
            QCOMPARE(grille->horizontalScrollBar()->maximum(), 0);
            fenetre->showMaximized();
            QTRY_COMPARE(grille->width(), fenetre->width());
            QCOMPARE(grille->horizontalScrollBar()->maximum(), 0);
        }
        bureau.Menu("ModeU");   // the same tables as lists
        for (const char* bouton : {"KiFlaXP1", "KiFlaXP4", "KiFlaXP8"}) {
            const QWidget* fenetre = ouvrir(bouton, "Enseignant");
            QTest::qWait(50);
            verifier(QString("Liste ") + bouton, fenetre);
        }
        Dans(
            "FrmDup", [&] { bureau.Menu("Dup_Sem"); },
            [&](QWidget* dialogue) {
                QTest::qWait(50);
                verifier("Dup_Sem", dialogue);
                dialogue->close();
            });
        QVERIFY2(fautes.isEmpty(), qPrintable('\n' + fautes.join('\n')));
        QCOMPARE(reponses.dites, QStringList());
    }
};

ESSAI(TestTour)
#include "test_tour.moc"
