#include "tests/school/Serveur.h"

#include "common/run/Cles.h"
#include "common/tables/Schema.h"
#include "platform/Fichiers.h"
#include "platform/Outil.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QProcess>
#include <QTcpServer>
#include <QTemporaryDir>
#include <QTest>
#include <QThread>

#include <csignal>

#include <sys/prctl.h>
#include <unistd.h>

namespace
{
const QString programme = QStringLiteral("/usr/sbin/mariadbd");
const QString login = QStringLiteral("bureau"), mot_de_passe = QStringLiteral("s3cret;x=1");
constexpr int attente_ms = 60000;

class Processus
{
public:
    Processus()
    {
        // It must not outlive a test that crashes.
        serveur.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
        serveur.setProcessChannelMode(QProcess::MergedChannels);
        Creer_Compte();
        // Another test may take the free port before the server does.
        for (int essai = 0; essai < 5; ++essai)
            if (Demarrer())
                return;
        Echouer();
    }
    ~Processus()
    {
        serveur.kill();
        serveur.waitForFinished();
    }

    AccesServeur Nouvelle_Base()
    {
        const QString nom = QStringLiteral("ecole%1").arg(++bases);
        Base::Serveur(Acces(temoin)).Ecrire("CREATE DATABASE " + nom);
        return Acces(nom);
    }

private:
    AccesServeur Acces(const QString& base) const { return {"127.0.0.1", base, login, mot_de_passe, port}; }

    QStringList Options() const
    {
        QStringList options{"--no-defaults", "--datadir=" + dossier.path(), "--tmpdir=" + dossier.path(), "--innodb-log-file-size=4M",
            "--innodb-buffer-pool-size=32M", "--innodb-file-per-table=0", "--innodb-flush-method=nosync", "--debug-no-sync"};
        if (geteuid() == 0)
            options << "--user=root";
        return options;
    }

    // The account may only come over TLS: what works here works on servers that demand it.
    void Creer_Compte()
    {
        Lancer_Outil("openssl",
            {"req", "-x509", "-newkey", "ec", "-pkeyopt", "ec_paramgen_curve:prime256v1", "-nodes", "-subj", "/CN=localhost", "-keyout",
                dossier.filePath("cle.pem"), "-out", dossier.filePath("certificat.pem")});
        serveur.start(programme, Options() << "--bootstrap");
        const QString tables = QStringLiteral("/usr/share/mariadb/mariadb_system_tables.sql");   // since Debian 13
        serveur.write("CREATE DATABASE mysql;\nUSE mysql;\n"
            + Fichiers::Lire(QFile::exists(tables) ? tables : "/usr/share/mysql/mysql_system_tables.sql"));
        serveur.write(QStringLiteral("FLUSH PRIVILEGES;\nGRANT ALL ON *.* TO %1@'%' IDENTIFIED BY '%2' REQUIRE SSL;\nCREATE DATABASE %3;\n")
                          .arg(login, mot_de_passe, temoin)
                          .toUtf8());
        serveur.closeWriteChannel();
        if (!serveur.waitForFinished(attente_ms) || serveur.exitCode() != 0)
            Echouer();
    }

    bool Demarrer()
    {
        QTcpServer libre;
        libre.listen(QHostAddress::LocalHost);
        port = libre.serverPort();
        libre.close();
        serveur.start(programme,
            Options() << "--socket=" + dossier.filePath("socket") << "--bind-address=127.0.0.1"
                      << "--skip-name-resolve"
                      << "--ssl-cert=" + dossier.filePath("certificat.pem") << "--ssl-key=" + dossier.filePath("cle.pem")
                      << "--log-warnings=0" << QStringLiteral("--port=%1").arg(port));
        for (const QDeadlineTimer limite(attente_ms); !limite.hasExpired() && !serveur.waitForFinished(20);) {
            try {
                return Base::Serveur(Acces(temoin)).Ouverte();
            } catch (const Erreur&) {
            }
        }
        return false;
    }

    [[noreturn]] void Echouer() { throw Erreur(programme + " does not start: " + serveur.errorString() + '\n' + serveur.readAll()); }

    QTemporaryDir dossier;
    const QString temoin = QStringLiteral("essai%1").arg(getpid());   // a database that no other test's server has
    QProcess serveur;
    int port = 0, bases = 0;
};

void Copier_Table(const Base& fichier, Base& serveur, Schema::Table table)
{
    table.lignes.clear();
    Schema::Creer_Table(serveur, table);
    const Lignes lignes = fichier.Lire("SELECT * FROM " + Base::Nom(table.nom) + " ORDER BY rowid");
    std::vector<QVariantList> valeurs;
    for (const Ligne& ligne : lignes)
        valeurs.push_back(ligne.Valeurs());
    serveur.Ecrire_Tout(Base::Insertion(table.nom, lignes.Colonnes()), valeurs);
}
}

void Serveur::Les_Deux_Bases()
{
    QTest::addColumn<bool>("sur_serveur");
    QTest::newRow("file") << false;
    QTest::newRow("server") << true;
}

bool Serveur::Selon_Le_Cas(Base& base)
{
    if (!QByteArray(QTest::currentDataTag()).endsWith("server"))
        return false;
    base = Base::Serveur(Recevoir(base));
    return true;
}

AccesServeur Serveur::Recevoir(const Base& fichier)
{
    const AccesServeur acces = Base_Vide();
    Base serveur = Base::Serveur(acces);
    for (const QString& table : fichier.Tables())
        Copier_Table(fichier, serveur, Schema::Trouver(table));
    Designer(acces);
    return acces;
}

AccesServeur Serveur::Base_Vide()
{
    static Processus processus;
    return processus.Nouvelle_Base();
}

void Serveur::Designer(const AccesServeur& acces)
{
    QDir().mkpath(Fichiers::Chemin("app_data"));
    Fichiers::Ecrire(Fichiers::Chemin("app_data/SaBrox.php"),
        QStringLiteral("<?php\n$host='%1';\n$login='%2';\n$mot_de_passe='%3';\n$Base='%4';\n$port='%5';\n?>\n")
            .arg(acces.hote, acces.login, acces.mot_de_passe, acces.base, QString::number(acces.port))
            .toUtf8());
    Reglages().Ecrire(Cles::Mysql, true);
}
