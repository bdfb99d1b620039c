#include "common/run/Billet.h"
#include "common/run/Suite.h"
#include "platform/Programmes.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

#include <QDir>
#include <QProcess>

namespace
{
constexpr int patience_ms = 20000;

// A program folder with the real exam program in it.
struct Installee : Banc
{
    Installee() { QFile::link(Banc::Suite() + Suite::Examens, Chemin(Suite::Examens)); }
};

bool Fermer(const QString& titre)
{
    return QTest::qWaitFor([&] { return Programmes::Fenetre_Existe(titre); }, patience_ms)
        && QTest::qWaitFor([&] { return !Programmes::Fermer_Fenetre(titre); }, patience_ms);
}
}

class TestVodura : public QObject
{
    Q_OBJECT

private slots:
    void Les_Mots_De_La_Ligne_Ne_Donnent_Aucun_Droit()
    {
        Installee suite;
        QProcess processus;
        processus.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        processus.start(suite.Chemin(Suite::Examens), {"Net", "1"});
        QVERIFY(Fermer("frmLogin"));
        QVERIFY(processus.state() == QProcess::NotRunning || processus.waitForFinished(patience_ms));
        QVERIFY(!QDir(suite.Chemin("Data/Brox/P1/Examens")).exists());
    }

    void Un_Billet_Ouvre_La_Fenetre_Avec_Ses_Dossiers()
    {
        Installee suite;
        Contexte appelant;
        appelant.Ouvrir_Base("MonBrox");
        appelant.Connecter({"Zoé", Utilisateur::Etendu, 2, {}});
        QVERIFY(Programmes::Demarrer(Suite::Examens, "Net 1", Billet::Emettre(appelant)));
        QVERIFY(Fermer("Examen2"));
        for (const char* dossier : {"Tmp/Dido", "Classes", "Enseignants", "Salles", "Convocations"})
            QVERIFY2(QDir(suite.Chemin("Data/Brox/P1/Examens")).exists(dossier), dossier);
    }
};

ESSAI(TestVodura)
#include "test_vodura.moc"
