#include "platform/Courrier.h"
#include "tests/Essai.h"
#include "tests/Messagerie.h"

#include <QDir>
#include <QTemporaryDir>

class TestCourrier : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        for (const char* nom : {"ecole", "autre"})
            Messagerie::Certifier(Chemin(nom));
    }

    void Envoie_Une_Page_Et_Un_Fichier()
    {
        Messagerie serveur(Chemin("ecole"));
        Fichiers::Ecrire(Chemin("page.html"),
            "<meta charset='utf-8'><p>Voici l'été</p><IMG SRC=\"Lettres &amp; Arts.png\"><img src='http://x/y.png'><img src=logo.gif>");
        Fichiers::Ecrire(Chemin("logo.gif"), "sceau");
        Fichiers::Ecrire(Chemin("lettres & arts.png"), "dessin");
        Fichiers::Ecrire(Chemin("Emploi Zoé.pdf"), QByteArray(3000, 'z'));
        const QString objet = "Emploi du Temps : 12/12/2026 à 10:00, Zoé\r\nBcc: tous@ailleurs.tn";
        const QString echec = Envoyer(serveur, "ecole.pem",
            {"etudes@ecole.tn", "zoe@ecole.tn; Ali Ben Salah <ali@ecole.tn>", objet, "non lu", Chemin("page.html"),
                Chemin("Emploi Zoé.pdf")});
        QCOMPARE(echec, "");
        QVERIFY(serveur.recu.contains("AUTH PLAIN\r\n" + QByteArray("\0etudes@ecole.tn\0s\xc3\xa9same", 24).toBase64()));
        QVERIFY(serveur.recu.contains("RCPT TO:<zoe@ecole.tn>") && serveur.recu.contains("RCPT TO:<ali@ecole.tn>"));
        const QByteArray& m = serveur.message;
        QVERIFY(m.contains("To: zoe@ecole.tn, ali@ecole.tn\r\n"));
        QVERIFY(!m.contains("\nBcc:"));
        QByteArray lu;
        for (const QByteArray& mot : m.mid(m.indexOf("Subject: ") + 9).split('\n')) {
            const QList<QByteArray> parties = mot.trimmed().split('?');
            if (parties.size() != 5)
                break;
            lu += QByteArray::fromBase64(parties[3]);
        }
        QCOMPARE(QString::fromUtf8(lu), objet.simplified());
        QVERIFY(m.contains("Voici l'=C3=A9t=C3=A9"));
        QVERIFY(m.contains("multipart/related") && m.contains("Content-ID: <0.") && m.contains(QByteArray("dessin").toBase64()));
        QVERIFY(m.contains("Content-ID: <1.") && m.contains(QByteArray("sceau").toBase64()));
        QVERIFY(QByteArray(m).replace("=\r\n", "").contains("<IMG SRC=3D\"cid:0."));
        QVERIFY(m.contains("attachment; filename*=UTF-8''Emploi%20Zo%C3%A9.pdf"));
        QVERIFY(QByteArray(m).replace("\r\n", "").contains(QByteArray(3000, 'z').toBase64()));
    }

    void Emporte_Le_Fichier_Tel_Qu_Il_Etait_Au_Depart()
    {
        Messagerie serveur(Chemin("ecole"));
        std::optional<QString> echec;
        Fichiers::Ecrire(Chemin("Zoé.pdf"), "premiere semaine");
        Courrier::Envoyer({"localhost", serveur.serverPort(), "etudes@ecole.tn", "sésame", {}, Chemin("ecole.pem")},
            {"etudes@ecole.tn", "zoe@ecole.tn", "objet", "texte", "", Chemin("Zoé.pdf")}, this,
            [&](const auto& issue) { echec = issue.echec; });
        Fichiers::Ecrire(Chemin("Zoé.pdf"), "deuxieme semaine");   // the server has not answered yet
        QTRY_COMPARE_WITH_TIMEOUT(echec, QString(""), 15000);
        QVERIFY(serveur.message.contains(QByteArray("premiere semaine").toBase64()));
        QVERIFY(serveur.message.contains("Content-Type: application/pdf"));
    }

    void Lit_Les_Pages_Comme_Un_Navigateur()
    {
        for (const QByteArray page : {"l\x92\xE9t\xE9", "<meta charset='iso-8859-1'>l\x92\xE9t\xE9", "<meta charset='utf-8'>l’été"}) {
            Fichiers::Ecrire(Chemin("page.html"), page);
            QCOMPARE(Courrier::Lire_Html(Chemin("page.html")).section('>', -1), "l’été");
        }
    }

    void N_Emporte_Que_Des_Images()
    {
        Messagerie serveur(Chemin("ecole"));
        QVERIFY(QDir().mkpath(Chemin("pages")));
        for (const char* nom : {"pages/Brox.mdb", "secret.key"})
            Fichiers::Ecrire(Chemin(nom), "confidentiel");
        Fichiers::Ecrire(
            Chemin("pages/page.html"), "<img src='brox.mdb'><img src='../secret.key'><img src='" + Chemin("secret.key").toUtf8() + "'>");
        QCOMPARE(Envoyer(serveur, "ecole.pem", {"etudes@ecole.tn", "zoe@ecole.tn", "objet", "", Chemin("pages/page.html"), ""}), "");
        QVERIFY(serveur.message.contains("brox.mdb"));
        QVERIFY(!serveur.message.contains(QByteArray("confidentiel").toBase64()));
    }

    // Neither the password nor the mail reaches a server that cannot prove who it is.
    void Se_Mefie_data()
    {
        QTest::addColumn<bool>("chiffre");
        QTest::addColumn<QString>("autorites");
        QTest::addColumn<QString>("piece_jointe");
        // clang-format off
        QTest::newRow("unknown certificate") << true << "autre.pem" << "";
        QTest::newRow("no TLS") << false << "ecole.pem" << "";
        QTest::newRow("missing attachment") << true << "ecole.pem" << "absent.pdf";
        // clang-format on
    }

    void Se_Mefie()
    {
        QFETCH(bool, chiffre);
        QFETCH(QString, autorites);
        QFETCH(QString, piece_jointe);
        Messagerie serveur(Chemin("ecole"), chiffre);
        QVERIFY(!Envoyer(serveur, autorites, {"etudes@ecole.tn", "zoe@ecole.tn", "objet", "texte", "", piece_jointe}).isEmpty());
        QVERIFY(!serveur.recu.contains("AUTH") && serveur.message.isEmpty());
    }

    // A relay of the school may know no TLS, or have a certificate of its own making. It gets the mail, unless a password would
    // travel with it.
    void Ecrit_A_Un_Relais_data()
    {
        QTest::addColumn<bool>("chiffre");
        QTest::newRow("no TLS") << false;
        QTest::newRow("unknown certificate") << true;
    }

    void Ecrit_A_Un_Relais()
    {
        QFETCH(bool, chiffre);
        for (const QString mot_de_passe : {"", "sésame"}) {
            Messagerie relais(Chemin("ecole"), chiffre);
            std::optional<QString> echec;
            Courrier::Envoyer({"localhost", relais.serverPort(), "etudes@ecole.tn", mot_de_passe, {}, {}, true},
                {"etudes@ecole.tn", "zoe@ecole.tn", "objet", "texte", "", ""}, this, [&](const auto& issue) { echec = issue.echec; });
            QTRY_VERIFY_WITH_TIMEOUT(echec.has_value(), 15000);
            QCOMPARE(echec->isEmpty(), mot_de_passe.isEmpty());
            QCOMPARE(relais.message.isEmpty(), !mot_de_passe.isEmpty());
            QVERIFY(!relais.recu.contains("AUTH"));
        }
    }

    // The server's words reach the user; a bad address does not keep the mail from a good one; a busy server is asked again.
    void Dit_Ce_Que_Le_Serveur_Refuse()
    {
        Messagerie serveur(Chemin("ecole"));
        serveur.inconnu = "zoe@ecole.tn";
        Courriel courriel{"Scolarité <etudes@ecole.tn>", "zoe@ecole.tn", "objet", "texte", "", ""};
        QCOMPARE(Envoyer(serveur, "ecole.pem", courriel), "Le serveur de courrier refuse le message : zoe@ecole.tn (550 inconnu)");
        courriel.copie = "ali@ecole.tn";
        QCOMPARE(
            Envoyer(serveur, "ecole.pem", courriel), "Le courrier est parti, mais pas à toutes les adresses : zoe@ecole.tn (550 inconnu)");
        QVERIFY(serveur.message.contains("Cc: ali@ecole.tn") && serveur.message.contains("?= <etudes@ecole.tn>\r\n"));
        QVERIFY(serveur.recu.contains("MAIL FROM:<etudes@ecole.tn>"));

        courriel.a = "ali@ecole.tn";
        serveur.occupee = 1;
        QCOMPARE(Envoyer(serveur, "ecole.pem", courriel), "");
        QCOMPARE(attentes, QStringList("450 4.7.1 trop de courrier"));
        serveur.occupee = 9;
        QCOMPARE(Envoyer(serveur, "ecole.pem", courriel), "Le serveur de courrier refuse le message : 450 4.7.1 trop de courrier");
        QCOMPARE(serveur.occupee, 7);

        serveur.occupee = 0;
        serveur.raccroche = true;
        QVERIFY(Envoyer(serveur, "ecole.pem", courriel).contains("qui est peut-être parti"));
        courriel.copie = serveur.inconnu;   // asked again for her, he could get it twice
        serveur.refus = "450 4.2.1 plus tard";
        serveur.recu.clear();
        QVERIFY(Envoyer(serveur, "ecole.pem", courriel).contains("zoe@ecole.tn (450 4.2.1 plus tard)"));
        QCOMPARE(serveur.recu.count("DATA"), 1);

        serveur.ferme = true;
        QCOMPARE(Envoyer(serveur, "ecole.pem", courriel),
            "Le serveur de courrier refuse le compte ou le mot de passe : etudes@ecole.tn (535 5.7.8 mot de passe d'application exigé)");
    }

    // Whoever waits for a silent server is told, and can stop.
    void Se_Lasse_D_Un_Serveur_Muet()
    {
        QTcpServer muet;   // takes the call, and says nothing
        QVERIFY(muet.listen(QHostAddress::LocalHost));
        std::optional<QString> echec;
        QStringList dites;
        const auto patienter = [&](const QString& raison) {
            dites << raison;
            return false;
        };
        Courrier::Envoyer(
            {"localhost", muet.serverPort(), {}, {}, {}, {}}, {"etudes@ecole.tn", "zoe@ecole.tn", "objet", "texte", "", ""}, this,
            [&](const auto& issue) { echec = issue.echec; }, patienter);
        QTRY_VERIFY_WITH_TIMEOUT(echec.has_value(), 15'000);
        QCOMPARE(*echec, "Le serveur de courrier ne répond pas : localhost:" + QString::number(muet.serverPort()));
        QCOMPARE(dites, QStringList(""));
    }

private:
    QString Chemin(const QString& nom) const { return dossier.path() + '/' + nom; }

    QString Envoyer(const Messagerie& serveur, const QString& autorites, const Courriel& courriel)
    {
        QString echec = "en route";
        ServeurCourrier acces{"localhost", serveur.serverPort(), "etudes@ecole.tn", "sésame", {}, Chemin(autorites)};
        acces.attentes = {1};
        attentes.clear();
        const auto patienter = [&](const QString& raison) {
            attentes << raison;
            return true;
        };
        Courrier::Envoyer(
            acces, courriel, this, [&](const auto& issue) { echec = issue.echec; }, patienter);
        (void)QTest::qWaitFor([&] { return echec != "en route"; }, 15000);
        return echec;
    }

    QTemporaryDir dossier;
    QStringList attentes;   // what the server said when it put the last message off
};

ESSAI(TestCourrier)
#include "test_courrier.moc"
