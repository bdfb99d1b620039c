#include "tests/suite/Installee.h"

#include "common/run/Utilisateur.h"

#include <QCoreApplication>
#include <QDir>
#include <QTest>

#include <csignal>

namespace
{
// Enough for an office suite on a busy machine. Who writes a test sets IMPATIENT.
const int patience_ms = qEnvironmentVariableIsSet("IMPATIENT") ? 15000 : 90000;

// The guichet is named <program>.<process>.
pid_t Processus(const QString& guichet)
{
    return guichet.section('.', -1).toInt();
}
}

EnMarche::EnMarche(const QString& guichet, std::unique_ptr<QProcess> processus)
    : guichet(guichet), processus(std::move(processus)), lien(std::make_unique<QLocalSocket>())
{
    if (!QTest::qWaitFor([&] { return lien->connectToServer(guichet), lien->waitForConnected(); }, patience_ms))
        qFatal("%s does not answer", qPrintable(guichet));
}

EnMarche::~EnMarche()
{
    if (processus) {
        processus->kill();
        processus->waitForFinished();
    }
}

QVariant EnMarche::Demander(const QString& acte, const QString& chemin, const QVariantList& details) const
{
    QDataStream flux(lien.get());
    if (lien->state() == QLocalSocket::ConnectedState)
        flux << acte << chemin << details;
    QVariant reponse;
    const auto recue = [&] {
        flux.startTransaction();
        flux >> reponse;
        return flux.commitTransaction() || lien->state() != QLocalSocket::ConnectedState;
    };
    if (!QTest::qWaitFor(recue, patience_ms))   // the test's own servers go on answering
        qFatal("%s hangs at: %s %s", qPrintable(guichet), qPrintable(acte), qPrintable(chemin));
    return reponse;
}

QVariant EnMarche::Exiger(const QString& acte, const QString& chemin, const QVariantList& details) const
{
    QVariant reponse;
    const auto fait
        = [&] { return (reponse = Demander(acte, chemin, details)).isValid() || lien->state() != QLocalSocket::ConnectedState; };
    (void)QTest::qWaitFor(fait, patience_ms);
    if (!reponse.isValid())
        qFatal("%s cannot: %s %s %s\nIn sight: %s %s", qPrintable(QFileInfo(guichet).baseName()), qPrintable(acte), qUtf8Printable(chemin),
            qUtf8Printable(details.value(0).toString()), qPrintable(Fenetres().join(' ')),
            qUtf8Printable(Demander("lire", "Message", {}).toString()));
    return reponse;
}

QStringList EnMarche::Fenetres() const
{
    return Demander("fenetres", {}, {}).toStringList();
}

QString EnMarche::Premiere_Fenetre() const
{
    QStringList fenetres;
    (void)QTest::qWaitFor([&] { return !(fenetres = Fenetres()).isEmpty() || lien->state() != QLocalSocket::ConnectedState; }, patience_ms);
    return fenetres.contains("Message") ? "Message" : fenetres.value(0);
}

QString EnMarche::Lire(const QString& chemin) const
{
    return Exiger("lire", chemin).toString();
}

QVariant EnMarche::Lire(const QString& chemin, const char* propriete) const
{
    return Exiger("lire", chemin, {QByteArray(propriete)});
}

QString EnMarche::Bulle(const QString& chemin, const QPoint& point) const
{
    return Exiger("bulle", chemin, {point}).toString();
}

QStringList EnMarche::Defauts(const QString& fenetre) const
{
    return Exiger("defauts", fenetre).toStringList();
}

QStringList EnMarche::Commandes(const QString& fenetre) const
{
    return Exiger("commandes", fenetre).toStringList();
}

QStringList EnMarche::Aspect(const QString& fenetre) const
{
    return Exiger("aspect", fenetre).toStringList();
}

void EnMarche::Photographier(const QString& fenetre, const QString& fichier) const
{
    Exiger("image", fenetre, {fichier});
}

void EnMarche::Cliquer(const QString& chemin, const QVariant& place, Qt::KeyboardModifiers touches) const
{
    Exiger("cliquer", chemin, {place, int(touches)});
}

void EnMarche::Approcher(const QString& chemin) const
{
    Exiger("approcher", chemin);
}

void EnMarche::Double_Cliquer(const QString& chemin, const QVariant& place) const
{
    Exiger("double", chemin, {place});
}

void EnMarche::Glisser(const QString& seance, const QString& but) const
{
    Exiger("glisser", seance, {but});
}

void EnMarche::Presser(const QString& fenetre, Qt::Key touche, Qt::KeyboardModifiers touches) const
{
    Exiger("touche", fenetre, {int(touche), int(touches)});
}

void EnMarche::Remplir(const QString& chemin, const QString& texte) const
{
    Exiger("remplir", chemin, {texte});
}

void EnMarche::Taper(const QString& fenetre, const QString& texte) const
{
    Exiger("taper", fenetre, {texte});
}

void EnMarche::Choisir(const QString& chemin, const QString& entree) const
{
    Exiger("choisir", chemin, {entree});
}

QString EnMarche::Repondre(QMessageBox::StandardButton bouton) const
{
    const QString texte = Lire("Message");
    Exiger("repondre", "Message", {int(bouton)});
    return texte;
}

void EnMarche::Se_Connecter(const QString& nom, const QString& mot_de_passe) const
{
    Choisir("frmLogin/CmbDom", "Etendu");
    Remplir("frmLogin/txtUserName", nom);
    Remplir("frmLogin/txtPassword", mot_de_passe);
    Cliquer("frmLogin/cmdOK");
    (void)QTest::qWaitFor([this] { return !Fenetres().contains("frmLogin"); }, patience_ms);
}

void EnMarche::Fermer(const QString& fenetre) const
{
    Exiger("fermer", fenetre);
}

void EnMarche::Ranger(const QStringList& gardees) const
{
    Exiger("ranger", {}, {gardees});
}

int EnMarche::Fin() const
{
    if (!processus)   // a program that ends well takes its guichet away
        return QTest::qWaitFor([this] { return lien->state() != QLocalSocket::ConnectedState; }, patience_ms) && !QFile::exists(guichet)
            ? 0
            : -1;
    const bool fini = QTest::qWaitFor([this] { return processus->state() == QProcess::NotRunning; }, patience_ms);
    return fini && processus->exitStatus() == QProcess::NormalExit ? processus->exitCode() : -1;
}

Installee::Installee()
{
    const QString ici = QCoreApplication::applicationDirPath();
    for (const char* base : {"Brox.mdb", "Language.mdb"})
        QFile::remove(Chemin(base));
    QProcess installation;
    installation.start(ici + "/installer", {ici + "/../suite", Chemin({})});
    if (!installation.waitForFinished(patience_ms) || installation.exitCode() != 0)
        qFatal("the suite is not installed: %s", installation.readAllStandardError().constData());
    QDir().mkpath(Chemin("mains"));
    qputenv("MAINS", Chemin("mains").toUtf8());
    qputenv("QT_PLUGIN_PATH", (ici + "/greffons").toUtf8());
    qputenv("QT_QPA_GENERIC_PLUGINS", "main-invisible");
}

Installee::~Installee()
{
    qunsetenv("QT_QPA_GENERIC_PLUGINS");
    for (const QString& guichet : QDir(Chemin("mains")).entryList(QDir::System))
        if (QFile::symLinkTarget(QStringLiteral("/proc/%1/exe").arg(Processus(guichet))).startsWith(Chemin({})))
            ::kill(Processus(guichet), SIGKILL);
}

// The next one that this program opens.
QString Installee::Guichet(const QString& programme)
{
    QStringList nouveaux;
    const auto ouvert = [&] {
        nouveaux = QDir(Chemin("mains")).entryList({programme.section('/', -1) + ".*"}, QDir::System);
        nouveaux.removeIf([this](const QString& guichet) { return connus.contains(guichet); });
        return !nouveaux.isEmpty();
    };
    if (!QTest::qWaitFor(ouvert, patience_ms))
        qFatal("%s does not start", qPrintable(programme));
    connus << nouveaux.first();
    return Chemin("mains/" + nouveaux.first());
}

EnMarche Installee::Lancer(const QString& programme, const QString& ligne)
{
    auto processus = std::make_unique<QProcess>();
    processus->setProcessChannelMode(QProcess::ForwardedChannels);
    processus->start(Chemin(programme), ligne.split(' ', Qt::SkipEmptyParts));
    return {Guichet(programme), std::move(processus)};
}

EnMarche Installee::Attendre(const QString& programme)
{
    return {Guichet(programme), nullptr};
}

void Installee::Donner_Mot_De_Passe(const QString& mot_de_passe) const
{
    Base::Fichier(Chemin("Brox.mdb"))
        .Ecrire("UPDATE `Privileges` SET `motpasse` = ? WHERE `Nom` = 'Administrateur'", {MotDePasse::Hacher(mot_de_passe)});
}
