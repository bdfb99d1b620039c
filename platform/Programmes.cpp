#include "platform/Programmes.h"

#include "platform/Fichiers.h"
#include "platform/Erreur.h"
#include "platform/Traduction.h"

#include <QCryptographicHash>
#include <QDataStream>
#include <QDateTime>
#include <QDir>
#include <QEventLoop>
#include <QFile>
#include <QGuiApplication>
#include <QLocalServer>
#include <QLocalSocket>
#include <QLockFile>
#include <QPointer>
#include <QProcess>
#include <QRandomGenerator>
#include <QScopeGuard>
#include <QStandardPaths>
#include <QThread>
#include <QTimer>
#include <QWindow>

#include <optional>
#include <unistd.h>

namespace
{
constexpr int attente_ms = 500;
constexpr int reflexion_ms = 30'000;   // of a user who is asked whether to save
constexpr int duree_depot_s = 60;
constexpr int duree_appel_s = 5;   // later its user types elsewhere
constexpr int regard_ms = 4000;    // of a user who comes back to the program that waits, to stop it or to look something up
constexpr char cle_billet[] = "MIRVATE_BILLET", cle_remise[] = "MIRVATE_REMISE";

// Where the running programs of one program folder meet. Only this user can enter.
// "" when the machine has no such place: the programs run all the same, each for itself.
QString Rendez_Vous()
{
    const QByteArray marque = QCryptographicHash::hash(Fichiers::Dossier_Programme().toUtf8(), QCryptographicHash::Sha1).toHex().left(12);
    const QString dossier = QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/mirvate-" + QString::fromLatin1(marque);
    const bool prive = QDir().mkpath(dossier) && QFile::setPermissions(dossier, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    return prive ? dossier : QString();
}

// A text for one program that is about to start lies in a private file, whose name its environment tells.
// Whoever reads it first removes it.
QString Deposer(const QString& texte)
{
    const QString dossier = Rendez_Vous();
    if (dossier.isEmpty())
        return {};
    quint32 hasard[4];
    QRandomGenerator::system()->fillRange(hasard);
    const QString nom = QString::fromLatin1(QByteArray(reinterpret_cast<const char*>(hasard), sizeof hasard).toHex());
    Fichiers::Ecrire(dossier + "/depot-" + nom, QByteArray::number(QDateTime::currentSecsSinceEpoch()) + '\n' + texte.toUtf8());
    return nom;
}

std::optional<QString> Retirer(const char* cle)
{
    const QString nom = qEnvironmentVariable(cle);
    if (nom.isEmpty() || nom.contains('/'))
        return {};
    QFile fichier(Rendez_Vous() + "/depot-" + nom);
    if (!fichier.open(QIODevice::ReadOnly))
        return {};
    const qint64 depose = fichier.readLine().trimmed().toLongLong();
    const QString texte = QString::fromUtf8(fichier.readAll());
    if (!fichier.remove() || QDateTime::currentSecsSinceEpoch() - depose > duree_depot_s)
        return {};
    return texte;
}

enum class Acte : quint8 { Chercher, Placer, Fermer, Quitter, Lever };

// The newest window first. True when one stays, as all do while the user is in the middle of something.
bool Rester()
{
    const QWindowList fenetres = QGuiApplication::topLevelWindows();
    const std::vector<QPointer<QWindow>> ouvertes(fenetres.rbegin(), fenetres.rend());   // one may take others along
    return QGuiApplication::modalWindow() || QThread::currentThread()->loopLevel() > 1
        || std::ranges::any_of(ouvertes, [](const auto& fenetre) { return fenetre && fenetre->isVisible() && !fenetre->close(); });
}

// Qt calls the window of the widget "Dido" "DidoWindow".
bool Agir(Acte acte, const QString& nom, const QRect& cadre)
{
    for (QWindow* fenetre : QGuiApplication::topLevelWindows()) {
        if (!fenetre->isVisible() || fenetre->objectName() != nom + "Window")
            continue;
        if (acte == Acte::Placer) {
            fenetre->showNormal();
            fenetre->setGeometry(cadre.marginsRemoved(fenetre->frameMargins()));
        }
        // After the answer, for closing may open a question. Not queued to the window: that of a widget hands calls on to the widget.
        if (acte == Acte::Fermer)
            QTimer::singleShot(0, qApp, [fenetre = QPointer(fenetre)] {
                if (fenetre)
                    fenetre->close();
            });
        return true;
    }
    return false;
}

// What was minimised beside other windows stays so. A desktop that lets no program come to the front tells its user that it waits.
void Lever()
{
    std::vector<QWindow*> fenetres;
    for (QWindow* fenetre : QGuiApplication::topLevelWindows())
        if (fenetre->isVisible() && (fenetre->type() == Qt::Window || fenetre->type() == Qt::Dialog))
            fenetres.push_back(fenetre);
    const auto reduite = [](const QWindow* fenetre) { return bool(fenetre->windowStates() & Qt::WindowMinimized); };
    if (!std::ranges::all_of(fenetres, reduite))
        std::erase_if(fenetres, reduite);
    for (QWindow* fenetre : fenetres) {   // the newest above
        fenetre->setWindowStates(fenetre->windowStates() & ~Qt::WindowMinimized);
        fenetre->raise();
    }
    if (!fenetres.empty())
        fenetres.back()->requestActivate();   // Qt hands it on to the dialog that bars it
}

void Repondre(QLocalSocket* visiteur, const std::function<bool()>& sur_emploi)
{
    QDataStream flux(visiteur);
    flux.startTransaction();
    quint8 acte;
    QString nom;
    QRect cadre;
    flux >> acte >> nom >> cadre;
    if (!flux.commitTransaction())
        return;
    if (Acte(acte) == Acte::Lever) {   // nobody waits for an answer; `nom` tells when it was asked
        if (QDateTime::currentSecsSinceEpoch() - nom.toLongLong() <= duree_appel_s)
            Lever();
        return;
    }
    bool reponse = true;
    const auto repondre = qScopeGuard([&, present = QPointer(visiteur)] {   // whatever happens: it waits
        if (present) {
            flux << reponse;
            visiteur->flush();
        }
    });
    reponse = Acte(acte) == Acte::Quitter ? sur_emploi() && Rester() : Agir(Acte(acte), nom, cadre);
}

bool Demander(Acte acte, const QString& nom, const QRect& cadre = {})
{
    const QString moi = QString::number(::getpid());
    const QString dossier = Rendez_Vous();
    if (dossier.isEmpty())
        return false;
    const QDir rendez_vous(dossier);
    for (const QString& numero : rendez_vous.entryList(QDir::System)) {
        if (numero == moi)
            continue;
        QLocalSocket programme;
        programme.connectToServer(rendez_vous.filePath(numero));
        if (!programme.waitForConnected(attente_ms)) {
            if (programme.error() == QLocalSocket::ConnectionRefusedError)   // it has crashed
                QFile::remove(rendez_vous.filePath(numero));
            continue;
        }
        QDataStream flux(&programme);
        flux << quint8(acte) << nom << cadre;
        const QDeadlineTimer patience(acte == Acte::Quitter ? reflexion_ms : 0);
        const int pas_ms = acte == Acte::Quitter ? 20 : attente_ms;   // other programs may ask us meanwhile
        while (!programme.bytesAvailable() && !programme.waitForReadyRead(pas_ms) && !patience.hasExpired()
            && programme.state() == QLocalSocket::ConnectedState)
            QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
        bool trouvee = acte == Acte::Quitter && programme.state() == QLocalSocket::ConnectedState;   // it may hang
        if (programme.bytesAvailable())
            flux >> trouvee;
        if (trouvee)
            return true;
    }
    return false;
}

// Brings another program to the front, as soon as it has time for it.
void Appeler(qint64 numero)
{
    QLocalSocket programme;
    programme.connectToServer(Rendez_Vous() + '/' + QString::number(numero));
    if (!programme.waitForConnected(attente_ms))
        return;
    QDataStream flux(&programme);
    flux << quint8(Acte::Lever) << QString::number(QDateTime::currentSecsSinceEpoch()) << QRect();
    programme.waitForBytesWritten(attente_ms);
}

bool Preparer(QProcess& depart, const QString& programme, const QString& ligne, const QString& billet, const QString& remise)
{
    // Where the program folder lies on a share, the programs run from a folder of the station: they outlive a link that breaks.
    const QString ici = qEnvironmentVariable("MIRVATE_PROGRAMMES");
    const QString local = ici.isEmpty() ? QString() : Fichiers::Trouver_Dans(ici, programme);
    const QString chemin = local.isEmpty() ? Fichiers::Trouver(programme) : local;
    if (chemin.isEmpty())
        return false;
    QProcessEnvironment environnement = QProcessEnvironment::systemEnvironment();
    for (const char* cle : {cle_billet, cle_remise})
        environnement.remove(cle);
    if (!billet.isEmpty())
        environnement.insert(cle_billet, Deposer(ligne + QChar::Null + billet));
    if (!remise.isEmpty())
        environnement.insert(cle_remise, Deposer(remise));
    depart.setProgram(chemin);
    if (!ligne.isEmpty())
        depart.setArguments({ligne});
    depart.setProcessEnvironment(environnement);
    depart.setWorkingDirectory(Fichiers::Dossier_Programme());
    return true;
}

// While it lives, what is typed and clicked is dropped: kept for later, it would begin the same work again. A window that asks something,
// or shows the progress of a batch, is heard.
class Sourdine : public QObject
{
public:
    Sourdine() { qApp->installEventFilter(this); }

private:
    bool eventFilter(QObject* objet, QEvent* evenement) override
    {
        // A notice can't be closed by the desktop: it goes away by itself, which Qt tells in the same way.
        const auto* fenetre = qobject_cast<const QWindow*>(objet);
        const bool du_bureau = evenement->type() == QEvent::Close && fenetre && !(fenetre->flags() & Qt::WindowTransparentForInput);
        return (evenement->isInputEvent() || evenement->type() == QEvent::Shortcut || du_bureau) && !QGuiApplication::modalWindow();
    }
};

Erreur Absence(const QString& programme)
{
    return Erreur(Traduit("Le programme « %1 » n'est pas installé.").arg(programme));
}
}

bool Programmes::Demarrer(const QString& programme, const QString& ligne, const QString& billet, const QString& remise)
{
    QProcess depart;
    return Preparer(depart, programme, ligne, billet, remise) && depart.startDetached();
}

void Programmes::Exiger(const QString& programme, const QString& ligne, const QString& billet, const QString& remise)
{
    if (!Demarrer(programme, ligne, billet, remise))
        throw Absence(programme);
}

QString Programmes::Executer(const QString& programme, const QString& ligne, const QString& billet, const QString& remise)
{
    QProcess travail;
    if (!Preparer(travail, programme, ligne, billet, remise))
        throw Absence(programme);
    travail.setStandardErrorFile(QProcess::nullDevice());
    QEventLoop attente;
    QObject::connect(&travail, &QProcess::finished, &attente, &QEventLoop::quit);
    // A click on this one brings it before the window that it waits for, which nobody would look for there.
    QTimer regard;
    regard.setSingleShot(true);
    QObject::connect(&regard, &QTimer::timeout, [&travail] { Appeler(travail.processId()); });
    if (const auto* application = qobject_cast<QGuiApplication*>(qApp))
        QObject::connect(application, &QGuiApplication::applicationStateChanged, &regard,
            [&regard](Qt::ApplicationState etat) { etat == Qt::ApplicationActive ? regard.start(regard_ms) : regard.stop(); });
    travail.start();
    if (!travail.waitForStarted())
        throw Absence(programme);
    if (const Sourdine sourdine; travail.state() != QProcess::NotRunning)
        attente.exec();
    const QString dit = QString::fromUtf8(travail.readAllStandardOutput()).trimmed();
    if (travail.exitStatus() != QProcess::NormalExit || travail.exitCode() != 0)
        throw Erreur(dit.isEmpty() ? Traduit("Le programme « %1 » s'est arrêté sans rien faire.").arg(programme) : dit);
    return dit;
}

QString Programmes::Ligne_Commande()
{
    return QCoreApplication::arguments().mid(1).join(' ');
}

QString Programmes::Billet_Recu()
{
    static const QString depot = Retirer(cle_billet).value_or(QString());
    return depot.section(QChar::Null, 0, 0) == Ligne_Commande() ? depot.section(QChar::Null, 1) : QString();
}

QString Programmes::Texte_Remis()
{
    static const QString texte = Retirer(cle_remise).value_or(QString());
    return texte;
}

bool Programmes::Seule_Instance()
{
    if (Rendez_Vous().isEmpty())
        return true;
    static QLockFile place(Rendez_Vous() + '/' + QCoreApplication::applicationName() + ".lock");
    place.setStaleLockTime(0);   // held as long as its program lives
    const bool seule = place.isLocked() || place.tryLock(0) || place.error() != QLockFile::LockFailedError;
    if (qint64 premiere; !seule && place.getLockInfo(&premiere, nullptr, nullptr))
        Appeler(premiere);   // who starts it again from the menu doesn't see it behind other windows
    return seule;
}

void Programmes::Ouvrir_Canal(const std::function<bool()>& sur_emploi)
{
    if (Rendez_Vous().isEmpty())
        return;
    auto* canal = new QLocalServer(qApp);
    canal->setSocketOptions(QLocalServer::UserAccessOption);
    const QString adresse = Rendez_Vous() + '/' + QString::number(::getpid());
    QLocalServer::removeServer(adresse);
    canal->listen(adresse);
    QObject::connect(canal, &QLocalServer::newConnection, canal, [canal, sur_emploi] {
        while (QLocalSocket* visiteur = canal->nextPendingConnection()) {
            QObject::connect(visiteur, &QLocalSocket::disconnected, visiteur, &QObject::deleteLater);
            QObject::connect(visiteur, &QLocalSocket::readyRead, visiteur, [=] { Repondre(visiteur, sur_emploi); });
        }
    });
}

bool Programmes::Fenetre_Existe(const QString& nom)
{
    return Demander(Acte::Chercher, nom);
}

bool Programmes::Placer_Fenetre(const QString& nom, const QRect& cadre)
{
    return Demander(Acte::Placer, nom, cadre);
}

bool Programmes::Fermer_Fenetre(const QString& nom)
{
    return Demander(Acte::Fermer, nom);
}

bool Programmes::Quitter_Emploi()
{
    return !Demander(Acte::Quitter, {});
}
