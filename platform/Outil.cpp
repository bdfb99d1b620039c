#include "platform/Outil.h"

#include <QProcess>

QByteArray Lancer_Outil(const QString& outil, const QStringList& arguments, const QByteArray& entree)
{
    constexpr int patience = 60'000;   // milliseconds
    QProcessEnvironment milieu = QProcessEnvironment::systemEnvironment();
    milieu.insert("LC_ALL", "C.UTF-8");
    QProcess processus;
    processus.setProcessEnvironment(milieu);
    processus.start(outil, arguments);
    if (processus.waitForStarted()) {
        processus.write(entree);
        processus.closeWriteChannel();
    }
    if (processus.waitForFinished(patience) && processus.exitStatus() == QProcess::NormalExit && processus.exitCode() == 0)
        return processus.readAllStandardOutput();
    const QString plainte = QString::fromUtf8(processus.readAllStandardError()).trimmed();
    throw Erreur(plainte.isEmpty() ? outil + " : " + processus.errorString() : plainte);
}
