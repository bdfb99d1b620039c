#pragma once

#include <QHash>
#include <QStringList>

class QWidget;

// Files that a window has opened and will write again. On a share another station may write them meanwhile.
class FichiersLus
{
public:
    void Relever(const QStringList& chemins);      // as they stand now: when they are opened, and after each save
    bool Peut_Remplacer(QWidget* fenetre) const;   // nobody else has written them since, or the user agrees to replace them

private:
    QHash<QString, QByteArray> contenus;   // "" for a file that is not there
};
