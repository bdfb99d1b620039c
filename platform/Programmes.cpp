#include "platform/Programmes.h"

#include "platform/Erreur.h"
#include "platform/Fichiers.h"

#include <QCryptographicHash>
#include <QDataStream>
#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QGuiApplication>
#include <QLocalServer>
#include <QLocalSocket>
#include <QLockFile>
#include <QProcess>
#include <QRandomGenerator>
#include <QStandardPaths>
#include <QWindow>

#include <unistd.h>

namespace
{
constexpr int attente_ms = 500;
constexpr int duree_billet_s = 60;
constexpr char cle_billet[] = "MIRVATE_BILLET", cle_reduite[] = "MIRVATE_REDUITE";

// Where the running programs of one program folder meet. Only this user can enter.
QString Rendez_Vous()
{
    const QByteArray marque = QCryptographicHash::hash(Fichiers::Dossier_Programme().toUtf8(), QCryptographicHash::Sha1).toHex().left(12);
    const QString dossier = QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/mirvate-" + QString::fromLatin1(marque);
    if (!QDir().mkpath(dossier) || !QFile::setPermissions(dossier, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner))
        throw Erreur(dossier);
    return dossier;
}

// A ticket is a private file that holds the vouched line. Whoever reads it first removes it.
QString Fichier_Billet(const QString& billet)
{
    return Rendez_Vous() + "/billet-" + billet;
}

QString Emettre_Billet(const QString& ligne)
{
    quint32 hasard[4];
    QRandomGenerator::system()->fillRange(hasard);
    const QString billet = QString::fromLatin1(QByteArray(reinterpret_cast<const char*>(hasard), sizeof hasard).toHex());
    Fichiers::Ecrire(Fichier_Billet(billet), ligne.toUtf8());
    return billet;
}

bool Prendre_Billet(const QString& billet)
{
    if (billet.isEmpty() || billet.contains('/'))
        return false;
    QFile fichier(Fichier_Billet(billet));
    const QDateTime emis = QFileInfo(fichier).lastModified();
    if (!fichier.open(QIODevice::ReadOnly))
        return false;
    const QByteArray ligne = fichier.readAll();
    return fichier.remove() && emis.secsTo(QDateTime::currentDateTime()) < duree_billet_s && ligne == Programmes::Ligne_Commande().toUtf8();
}

enum class Acte : quint8 { Chercher, Placer, Lever, Fermer };

bool Agir(Acte acte, const QString& titre, const QRect& cadre)
{
    for (QWindow* fenetre : QGuiApplication::topLevelWindows()) {
        if (!fenetre->isVisible() || fenetre->title() != titre)
            continue;
        switch (acte) {
        case Acte::Chercher:
            break;
        case Acte::Placer:
            fenetre->showNormal();
            fenetre->setGeometry(cadre.marginsRemoved(fenetre->frameMargins()));
            break;
        case Acte::Lever:
            if (fenetre->windowStates() & Qt::WindowMinimized)
                fenetre->showNormal();
            fenetre->raise();
            fenetre->requestActivate();
            break;
        case Acte::Fermer:   // after the answer: closing may open a question
            QMetaObject::invokeMethod(fenetre, &QWindow::close, Qt::QueuedConnection);
            break;
        }
        return true;
    }
    return false;
}

void Repondre(QLocalSocket* visiteur)
{
    QDataStream flux(visiteur);
    flux.startTransaction();
    quint8 acte;
    QString titre;
    QRect cadre;
    flux >> acte >> titre >> cadre;
    if (!flux.commitTransaction())
        return;
    flux << Agir(Acte(acte), titre, cadre);
    visiteur->flush();
}

bool Demander(Acte acte, const QString& titre, const QRect& cadre = {})
{
    const QString moi = QString::number(::getpid());
    const QDir rendez_vous(Rendez_Vous());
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
        flux << quint8(acte) << titre << cadre;
        bool trouvee = false;
        if (programme.waitForReadyRead(attente_ms))
            flux >> trouvee;
        if (trouvee)
            return true;
    }
    return false;
}
}

bool Programmes::Demarrer(const QString& programme, const QString& ligne, Ouverture ouverture, bool attestee)
{
    const QString chemin = Fichiers::Trouver(programme);
    if (chemin.isEmpty())
        return false;
    QProcessEnvironment environnement = QProcessEnvironment::systemEnvironment();
    environnement.remove(cle_billet);
    environnement.remove(cle_reduite);
    if (attestee)
        environnement.insert(cle_billet, Emettre_Billet(ligne));
    if (ouverture == Ouverture::Reduite)
        environnement.insert(cle_reduite, "1");
    QProcess depart;
    depart.setProgram(chemin);
    if (!ligne.isEmpty())
        depart.setArguments({ligne});
    depart.setProcessEnvironment(environnement);
    depart.setWorkingDirectory(Fichiers::Dossier_Programme());
    return depart.startDetached();
}

QString Programmes::Ligne_Commande()
{
    return QCoreApplication::arguments().mid(1).join(' ');
}

bool Programmes::Ligne_Attestee()
{
    static const bool attestee = Prendre_Billet(qEnvironmentVariable(cle_billet));
    return attestee;
}

bool Programmes::Demarree_Reduite()
{
    return qEnvironmentVariableIsSet(cle_reduite);
}

bool Programmes::Seule_Instance()
{
    static QLockFile place(Rendez_Vous() + '/' + QCoreApplication::applicationName() + ".lock");
    place.setStaleLockTime(0);   // held as long as its program lives
    return place.isLocked() || place.tryLock(0);
}

void Programmes::Ouvrir_Canal()
{
    auto* canal = new QLocalServer(qApp);
    canal->setSocketOptions(QLocalServer::UserAccessOption);
    const QString adresse = Rendez_Vous() + '/' + QString::number(::getpid());
    QLocalServer::removeServer(adresse);
    if (!canal->listen(adresse))
        throw Erreur(canal->errorString());
    QObject::connect(canal, &QLocalServer::newConnection, canal, [canal] {
        while (QLocalSocket* visiteur = canal->nextPendingConnection()) {
            QObject::connect(visiteur, &QLocalSocket::disconnected, visiteur, &QObject::deleteLater);
            QObject::connect(visiteur, &QLocalSocket::readyRead, visiteur, [visiteur] { Repondre(visiteur); });
        }
    });
}

bool Programmes::Fenetre_Existe(const QString& titre)
{
    return Demander(Acte::Chercher, titre);
}

bool Programmes::Placer_Fenetre(const QString& titre, const QRect& cadre)
{
    return Demander(Acte::Placer, titre, cadre);
}

bool Programmes::Lever_Fenetre(const QString& titre)
{
    return Demander(Acte::Lever, titre);
}

bool Programmes::Fermer_Fenetre(const QString& titre)
{
    return Demander(Acte::Fermer, titre);
}
