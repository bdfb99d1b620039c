#include "common/output/Envoi.h"
#include "common/output/Tableur.h"
#include "common/run/Cles.h"
#include "platform/Classeur.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

class TestEnvois : public QObject
{
    Q_OBJECT

private slots:
    void Dit_Comment_Va_Le_Courrier()
    {
        Banc banc;
        Reglages reglages;
        reglages.Ecrire(Cles::Mail_Port, "1");   // nobody answers there
        QStringList dits;
        bool fini = false, reussi = true;
        const auto dire = [&](const QString& texte) { dits << texte; };
        Envoyer_Mail(reglages, {"", " ", "objet", "texte", "", ""}, this, dire);
        QVERIFY(dits.isEmpty());
        Envoyer_Mail(reglages, {"", "zoe@ecole.tn", "objet", "texte", "", ""}, this, dire, [&](bool bien) { fini = true, reussi = bien; });
        QCOMPARE(dits, QStringList("Mail en cours d'Envoi"));
        QTRY_VERIFY(fini);
        QVERIFY(!reussi);
        QCOMPARE(dits.size(), 2);
        QVERIFY(!dits[1].isEmpty() && dits[1] != "Courrier envoyé");
    }

    void Fait_Un_Classeur_D_Un_Texte()
    {
        Banc banc;
        Reglages reglages;
        Fichiers::Ecrire(banc.Chemin("Charges.txt"), "Nom\tCharge\r\nZoé\t7,5\r\n");
        QCOMPARE(Texte_Vers_Excel("charges.txt", banc.Chemin("Charges.xls"), reglages), banc.Chemin("Charges.xlsx"));
        reglages.Ecrire(Cles::Office2007, false);
        QCOMPARE(Texte_Vers_Excel(banc.Chemin("Charges.txt"), banc.Chemin("Charges.xls"), reglages), banc.Chemin("Charges.xls"));
        QVERIFY(Fichiers::Lire(banc.Chemin("Charges.xlsx")).startsWith("PK"));
        QVERIFY(Fichiers::Lire(banc.Chemin("Charges.xls")).startsWith("\xd0\xcf\x11\xe0"));
        QCOMPARE(Classeur(banc.Chemin("Charges.xls")).Lire(), (Classeur::Lignes{{"Nom", "Charge"}, {"Zoé", 7.5}}));
        QVERIFY_THROWS_EXCEPTION(Erreur, Texte_Vers_Excel("absent.txt", banc.Chemin("Charges.xls"), reglages));
        QVERIFY(QFile::exists(banc.Chemin("Charges.xls")));
    }
};

ESSAI(TestEnvois)
#include "test_envois.moc"
