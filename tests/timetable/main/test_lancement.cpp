#include "common/run/Suite.h"
#include "platform/Programmes.h"
#include "tests/Banc.h"
#include "timetable/main/Lancement.h"

#include <QGuiApplication>
#include <QRasterWindow>
#include <QTest>

namespace
{
// This same executable, started as the leave plan.
int Etre_Plan_Conges()
{
    QFile departs(Fichiers::Chemin("departs"));
    if (departs.open(QIODevice::Append))
        departs.write("+");
    departs.close();
    if (!Programmes::Seule_Instance())
        return 0;
    QRasterWindow fenetre;
    fenetre.setObjectName(Suite::Fenetre_Plan_Conges + "Window");
    QObject::connect(&fenetre, &QWindow::heightChanged, [&] {
        if (fenetre.frameGeometry() == QRect(0, 47, 600, 691))
            Fichiers::Ecrire(Fichiers::Chemin("ancree"), {});
    });
    Programmes::Ouvrir_Canal();
    fenetre.show();
    QTimer::singleShot(20000, qApp, &QCoreApplication::quit);   // should the test fail
    return QGuiApplication::exec();
}

const Lancement& De(const QString& commande)
{
    return *std::ranges::find_if(Lancement::Tous(), [&](const Lancement& lancement) { return commande == lancement.commande; });
}
}

class TestLancement : public QObject
{
    Q_OBJECT

private slots:
    void Dit_Aux_Programmes_Ce_Qu_Il_Faut_data()
    {
        QTest::addColumn<QString>("commande");
        QTest::addColumn<EtatLancement>("etat");
        QTest::addColumn<QString>("programme");
        QTest::addColumn<QString>("ligne");
        const Utilisateur chef{"Zoé", Utilisateur::Etendu, 1, {}}, agent{"Ali Ben", Utilisateur::Normal, 4, {}};
        // clang-format off
        QTest::newRow("no skin, Arabic") << "Aff_Groupe" << EtatLancement{Langue::Arabe, false, {}, true, {}} << "Quindor" << " /NoSkin /Arabic";
        QTest::newRow("skin") << "Aff_Groupe" << EtatLancement{Langue::Francais, true, {}, true, {}} << "Quindor" << " /French";
        QTest::newRow("nobody logged in") << "KiFlaXP10" << EtatLancement{} << "Vizorud" << "/NoSkin /French  N_P 0";
        QTest::newRow("privileged") << "KiFlaXP10" << EtatLancement{Langue::Francais, true, {}, false, chef} << "Vizorud" << " /French Etendu N_P 1";
        QTest::newRow("exams, local") << "KiFlaXP7" << EtatLancement{Langue::Francais, true, {}, true, chef} << "Vodura" << "";
        QTest::newRow("exams, privileged") << "KiFlaXP7" << EtatLancement{Langue::Francais, true, {}, false, chef} << "Vodura" << "Net 1";
        QTest::newRow("exams, agent") << "KiFlaXP7" << EtatLancement{Langue::Francais, true, {}, false, agent} << "Vodura" << "Net Ali Ben";
        QTest::newRow("assignments") << "KiFlaXP17" << EtatLancement{} << "Etudes" << "Enseignant=";
        QTest::newRow("styles") << "Plavorindes" << EtatLancement{Langue::Francais, true, "Clair", true, {}} << "Styles/Plavorinde" << "Clair";
        // clang-format on
    }

    void Dit_Aux_Programmes_Ce_Qu_Il_Faut()
    {
        QFETCH(QString, commande);
        QFETCH(EtatLancement, etat);
        const Lancement& lancement = De(commande);
        QTEST(lancement.programme, "programme");
        QTEST(lancement.ligne(etat), "ligne");
    }

    void Ancre_Le_Plan_Des_Conges()
    {
        Banc banc;
        QCOMPARE(Ancrage::Place({5, 27, 1019, 741}, 73), QRect(5, 74, 1019, 694));
        bool ancree = false;
        Ancrage ancrage([] { return QRect(0, 47, 600, 691); }, [&] { ancree = true; });
        const Lancement plan = De("Dido_Cong");
        QVERIFY(!plan.Lancer({}));   // it is not there; the search goes on
        ancrage.Demarrer();
        QTest::qWait(1200);
        QVERIFY(ancrage.Cherche());

        QVERIFY(QFile::link(QCoreApplication::applicationFilePath(), banc.Chemin(Suite::Plan_Conges)));
        plan.Lancer({});
        QTRY_VERIFY(ancree);
        QTRY_VERIFY(QFile::exists(banc.Chemin("ancree")));
        QVERIFY(!ancrage.Cherche());
        plan.Lancer({});   // it runs already: this start brings it to the front, and ends
        QTRY_COMPARE(Fichiers::Lire(banc.Chemin("departs")), "++");
        QVERIFY(Programmes::Fermer_Fenetre(Suite::Fenetre_Plan_Conges));
        QTRY_VERIFY(!Programmes::Fenetre_Existe(Suite::Fenetre_Plan_Conges));
    }
};

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    if (QString::fromLocal8Bit(argv[0]).endsWith("/plan"))
        return Etre_Plan_Conges();
    TestLancement essai;
    return QTest::qExec(&essai, argc, argv);
}
#include "test_lancement.moc"
