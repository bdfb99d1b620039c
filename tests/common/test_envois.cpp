#include "common/output/Envoi.h"
#include "common/output/Tableur.h"
#include "common/run/Cles.h"
#include "platform/Classeur.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Messagerie.h"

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

    // A server that takes mail only from who has logged in says so in words of its maker's.
    void Un_Mot_De_Passe_Se_Demande_Quand_Il_Aide()
    {
        const Banc banc;
        Messagerie::Certifier(banc.Chemin("ecole"));
        Messagerie serveur(banc.Chemin("ecole"));
        Reglages reglages;
        reglages.Ecrire(Cles::Mail_Port, QString::number(serveur.serverPort()));
        reglages.Ecrire(Mail_Autorite, banc.Chemin("ecole.pem"));
        const auto sans = qScopeGuard([] { Demander_Mot_De_Passe = {}; });
        const std::pair<const char*, bool> refus[] = {
            {"554 5.7.1 <zoe@ailleurs.tn>: Relay access denied", true},
            {"454 4.7.1 <zoe@ailleurs.tn>: Relay access denied", true},
            {"554 5.7.1 <poste[192.0.2.7]>: Client host rejected: Access denied", true},
            {"553 5.7.1 <etudes@ecole.tn>: Sender address rejected: not logged in", true},
            {"550 relay not permitted", true},
            {"550 5.1.2 Relay not allowed.", true},
            {"550-Please turn on SMTP Authentication\r\n550 in your mail client", true},
            {"550 5.7.54 SMTP; Unable to relay recipient in non-accepted domain", true},
            {"550 5.7.60 SMTP; Client does not have permissions to send as this sender", true},
            {"550 5.7.57 SMTP; Client not authenticated to send mail", true},
            {"550 5.1.1 <zoe@ailleurs.tn>: User unknown in relay recipient table", false},
            {"550 5.4.1 Recipient address rejected: Access denied", false},
            {"552 5.2.2 Mailbox full", false},
            {"554 5.7.1 Rejected as spam by relay.ecole.tn", false},
            {"450 4.7.1 Client host rejected: cannot find your hostname", false},
        };
        for (const auto& [mots, aide] : refus)
            for (const char* connu : {"", "sésame"}) {
                Garder_Mot_De_Passe(reglages, connu, reglages.Lire(Cles::Mail_From), reglages.Lire(Cles::Mail_Smtp));
                serveur.inconnu = "zoe@ailleurs.tn";
                serveur.refus = mots;
                int demandes = 0;
                Demander_Mot_De_Passe = [&](const QString&) {
                    ++demandes;
                    serveur.inconnu.clear();
                    return "sésame";
                };
                bool parti = false;
                try {
                    parti = Envoyer_Mail_Et_Attendre(reglages,
                        {.de = {}, .a = "zoe@ailleurs.tn", .objet = {}, .html = {}, .page = {}, .piece_jointe = {}}, Liaison::Chiffree, {},
                        [] { return true; });
                } catch (const Erreur&) {
                }
                QVERIFY2(parti == (aide && !*connu) && demandes == parti, mots);
            }

        // The first mail of a batch may have a bad address: the password is good for the others.
        Garder_Mot_De_Passe(reglages, {}, {}, {});
        serveur.exige = true;
        serveur.inconnu = "zoe@ecole.tn";
        serveur.refus = "550 5.1.1 inconnu";
        int demandes = 0;
        Demander_Mot_De_Passe = [&](const QString&) { return ++demandes, "sésame"; };
        for (const char* a : {"zoe@ecole.tn", "ali@ecole.tn"}) {
            serveur.recu.clear();
            const Courriel courriel{.de = {}, .a = a, .objet = {}, .html = {}, .page = {}, .piece_jointe = {}};
            if (a == serveur.inconnu)
                QVERIFY_THROWS_EXCEPTION(Erreur, Envoyer_Mail_Et_Attendre(reglages, courriel));
            else
                QVERIFY(Envoyer_Mail_Et_Attendre(reglages, courriel));
        }
        QCOMPARE(demandes, 1);

        // Who has given none isn't asked again: he is told where it belongs.
        Garder_Mot_De_Passe(reglages, {}, {}, {});
        serveur.recu.clear();
        Demander_Mot_De_Passe = [](const QString&) { return QString(); };
        QString dit;
        const Courriel courriel{.de = {}, .a = serveur.inconnu, .objet = {}, .html = {}, .page = {}, .piece_jointe = {}};
        QVERIFY_THROWS_EXCEPTION(
            Erreur, Envoyer_Mail_Et_Attendre(reglages, courriel, Liaison::Chiffree, [&](const QString& texte) { dit = texte; }));
        QVERIFY2(dit.contains("cadre « Mail »"), qPrintable(dit));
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
