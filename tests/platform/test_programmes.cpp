#include "platform/Programmes.h"
#include "tests/Banc.h"

#include <QGuiApplication>
#include <QRasterWindow>
#include <QTest>
#include <QTimer>

namespace
{
const QString nom = QStringLiteral("FrEtud");
constexpr QRect place{0, 47, 600, 691};

// Its user answers "Annuler" when it is to close for the first time.
class Occupee : public QRasterWindow
{
    bool event(QEvent* evenement) override
    {
        if (evenement->type() != QEvent::Close || !std::exchange(en_attente, false))
            return QRasterWindow::event(evenement);
        QTest::qWait(700);   // he thinks about it
        evenement->ignore();
        return true;
    }
    bool en_attente = true;
};

// This same executable, started as another program of the suite: it writes down what it was told and shows a window.
int Etre_Autre_Programme()
{
    Occupee fenetre;
    fenetre.setObjectName(nom + "Window");
    const QString etat
        = QString("%1|%2|%3|").arg(Programmes::Seule_Instance()).arg(Programmes::Billet_Recu()).arg(Programmes::Texte_Remis())
        + Programmes::Ligne_Commande();
    Programmes::Ouvrir_Canal([] { return true; });
    fenetre.show();
    QObject::connect(&fenetre, &QWindow::heightChanged, [&] {
        if (fenetre.frameGeometry() != place)
            return;
        Fichiers::Ecrire(Fichiers::Chemin("place"), {});
        fenetre.showMinimized();
        QObject::connect(&fenetre, &QWindow::windowStateChanged, [](Qt::WindowState forme) {
            if (forme == Qt::WindowNoState)
                Fichiers::Ecrire(Fichiers::Chemin("levee"), {});
        });
    });
    QTimer::singleShot(20000, [] { QCoreApplication::exit(); });   // should the test fail; quit() would ask its user
    Fichiers::Ecrire(Fichiers::Chemin("etat"), etat.toUtf8());
    return QGuiApplication::exec();
}

QByteArray Attendre(const QString& nom)
{
    const QString chemin = Fichiers::Chemin(nom);
    (void)QTest::qWaitFor([&] { return QFile::exists(chemin); }, 10000);
    const QByteArray contenu = Fichiers::Lire(chemin);
    QFile::remove(chemin);
    return contenu;
}
}

class TestProgrammes : public QObject
{
    Q_OBJECT

private slots:
    void Parle_A_Un_Autre_Programme()
    {
        Banc banc;
        QVERIFY(QFile::link(QCoreApplication::applicationFilePath(), banc.Chemin("Etudes")));
        QVERIFY(!Programmes::Demarrer("Absent", {}, {}));
        QVERIFY(!Programmes::Fenetre_Existe(nom));

        const QString ligne = "Séance=  l'été\tA\r\nB \"$HOME\" N_P 0";
        QVERIFY(Programmes::Demarrer("etudes", ligne, "billet", "pour Zoé"));
        QCOMPARE(Attendre("etat"), "1|billet|pour Zoé|" + ligne.toUtf8());
        QVERIFY(Programmes::Placer_Fenetre(nom, place));
        QTRY_VERIFY(QFile::exists(banc.Chemin("place")));
        // A second one: it sees that it is not alone, and nobody vouches for its rights. The first one, minimised by now, shows itself.
        QVERIFY(Programmes::Demarrer("Etudes", ligne, {}));
        QCOMPARE(Attendre("etat"), "0|||" + ligne.toUtf8());
        QTRY_VERIFY(QFile::exists(banc.Chemin("levee")));

        QVERIFY(!Programmes::Fenetre_Existe("Dido"));
        QVERIFY(!Programmes::Quitter_Emploi());   // one of the two stays
        QVERIFY(Programmes::Fenetre_Existe(nom));
        QTRY_VERIFY(Programmes::Quitter_Emploi());
        QVERIFY(!Programmes::Fenetre_Existe(nom));
    }

    // Else it stays behind the window that waits for it.
    void Qui_Revient_Retrouve_Le_Programme_Attendu()
    {
        Banc banc;
        QVERIFY(QFile::link(QCoreApplication::applicationFilePath(), banc.Chemin("Etudes")));
        QRasterWindow ici;
        bool levee = false;
        QTimer::singleShot(0, [&] {
            Attendre("etat");
            Programmes::Placer_Fenetre(nom, place);
            Attendre("place");
            ici.show();
            ici.requestActivate();
            levee = QTest::qWaitFor([&] { return QFile::exists(banc.Chemin("levee")); }, 10000);
            while (Programmes::Fenetre_Existe(nom))
                Programmes::Quitter_Emploi();
        });
        Programmes::Executer("Etudes", {}, {});
        QVERIFY(levee);
    }
};

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    if (QString::fromLocal8Bit(argv[0]).endsWith("/Etudes"))
        return Etre_Autre_Programme();
    TestProgrammes essai;
    return QTest::qExec(&essai, argc, argv);
}
#include "test_programmes.moc"
