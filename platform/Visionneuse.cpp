#include "platform/Visionneuse.h"

#include "platform/Erreur.h"
#include "platform/ProfilBureautique.h"

#include <QDir>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>

#include <csignal>
#include <unistd.h>

namespace
{
// The packages for servers bring the same starter, but none of the plug-ins that draw on a screen.
QString Suite_A_Fenetres()
{
    const QFileInfo lanceur(QFileInfo(QStandardPaths::findExecutable("soffice")).canonicalFilePath());
    return lanceur.exists() && !lanceur.dir().entryList({"libvclplug_*"}).isEmpty() ? lanceur.filePath() : QString();
}
}

Visionneuse::Visionneuse() = default;

Visionneuse::~Visionneuse()
{
    constexpr int patience = 3000;   // milliseconds
    for (const auto& lance : lances) {
        const auto groupe = pid_t(lance->processId());
        if (groupe <= 0)
            continue;
        ::kill(-groupe, SIGTERM);
        if (!lance->waitForFinished(patience))
            ::kill(-groupe, SIGKILL);
    }
}

bool Visionneuse::Montrer(const QString& fichier, Module module)
{
    if (QFile essai(fichier); !essai.open(QIODevice::ReadOnly))
        throw Erreur(QStringLiteral("%1 : %2").arg(fichier, essai.errorString()));
    const QString lanceur = Suite_A_Fenetres();
    if (lanceur.isEmpty())
        return false;
    if (!profil)
        profil = std::make_unique<QTemporaryDir>();

    auto lance = std::make_unique<QProcess>();
    lance->setStandardOutputFile(QProcess::nullDevice());
    lance->setStandardErrorFile(QProcess::nullDevice());
    lance->setChildProcessModifier([] { ::setsid(); });   // the starter has children: they end together
    lance->start(lanceur,
        Profil_Bureautique(profil->path())
            + QStringList{"--norestore", module == Tableur ? "--calc" : "--writer", "--view", QFileInfo(fichier).absoluteFilePath()});
    if (!lance->waitForStarted())
        return false;
    lances.push_back(std::move(lance));
    return true;
}
