#include "tests/Essai.h"
#include "timetable/main/Lien.h"

#include <QSignalSpy>

class TestLien : public QObject
{
    Q_OBJECT

private slots:
    void Annonce_Un_Enregistrement()
    {
        Lien serveur, client, tardif;
        serveur.Rafraichir_Les_Bases();   // nobody there: lost, no failure
        serveur.Demarrer_Serveur(0);
        QCOMPARE(serveur.Couleur(), QColor(125, 0, 0));
        const quint16 port = serveur.Port();
        client.Connecter_Client("127.0.0.1", port);
        QTRY_COMPARE(client.etat(), Lien::Etat::Connecte);
        QTRY_COMPARE(serveur.etat(), Lien::Etat::Accepte);

        tardif.Connecter_Client("127.0.0.1", port);   // who came first, and may have crashed, does not bar the place
        QTRY_COMPARE(tardif.etat(), Lien::Etat::Connecte);

        QSignalSpy annonce(&client, &Lien::Annonce), recharge(&client, &Lien::A_Recharger), retour(&serveur, &Lien::Annonce);
        serveur.Rafraichir_Les_Bases();
        client.Rafraichir_Les_Bases();
        QTRY_COMPARE(annonce.size(), 1);
        QTRY_COMPARE(retour.size(), 1);
        QTest::qWait(1000);
        serveur.Rafraichir_Les_Bases();   // joins the reload that is due
        QVERIFY(recharge.isEmpty());
        QTRY_COMPARE(recharge.size(), 1);

        client.Fermer();
        QTRY_COMPARE(client.etat(), Lien::Etat::Rompu_Client);
        QCOMPARE(serveur.etat(), Lien::Etat::Accepte);
        tardif.Fermer();
        QTRY_COMPARE(serveur.Couleur(), QColor(125, 0, 0));
        QCOMPARE(serveur.etat(), Lien::Etat::Rompu_Serveur);
        serveur.Rafraichir_Les_Bases();

        Lien suivant;
        suivant.Connecter_Client("127.0.0.1", port);
        QTRY_COMPARE(suivant.etat(), Lien::Etat::Connecte);
    }

    // A peer of another make: seven plain bytes, case counts.
    void Parle_En_Clair()
    {
        Lien serveur;
        serveur.Demarrer_Serveur(0);
        QSignalSpy annonce(&serveur, &Lien::Annonce);
        QTcpSocket pair;
        pair.connectToHost("127.0.0.1", serveur.Port());
        QTRY_COMPARE(serveur.etat(), Lien::Etat::Accepte);
        pair.write("refresh");
        QTest::qWait(100);
        QVERIFY(annonce.isEmpty());
        pair.write("xRefreshx");
        QTRY_COMPARE(annonce.size(), 1);
        serveur.Rafraichir_Les_Bases();
        QTRY_COMPARE(pair.bytesAvailable(), 7);
        QCOMPARE(pair.readAll(), "Refresh");
    }
};

ESSAI(TestLien)
#include "test_lien.moc"
