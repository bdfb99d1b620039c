#pragma once

#include <QString>

#include <memory>
#include <vector>

class QProcess;
class QTemporaryDir;

// Shows workbooks and documents in a window of the office suite, read-only, for the user to copy from. That office has a profile
// of its own and ends with this object: the windows that the user has opened himself are never touched.
class Visionneuse
{
public:
    enum Module { Tableur, Traitement_De_Texte };

    Visionneuse();
    ~Visionneuse();

    // False when no office suite is installed that can open a window. Throws Erreur when the file cannot be read.
    [[nodiscard]] bool Montrer(const QString& fichier, Module module);

private:
    std::unique_ptr<QTemporaryDir> profil;
    std::vector<std::unique_ptr<QProcess>> lances;
};
