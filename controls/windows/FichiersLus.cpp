#include "controls/windows/FichiersLus.h"

#include "common/output/Tirages.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

#include <QCryptographicHash>
#include <QFile>

namespace
{
QByteArray Somme_De(const QString& chemin)
{
    QFile fichier(chemin);
    QCryptographicHash somme(QCryptographicHash::Sha1);
    return fichier.open(QIODevice::ReadOnly) && somme.addData(&fichier) ? somme.result() : QByteArray();
}
}

void FichiersLus::Relever(const QStringList& chemins)
{
    contenus.clear();
    for (const QString& chemin : chemins)
        contenus.insert(chemin, Somme_De(chemin));
}

bool FichiersLus::Peut_Remplacer(QWidget* fenetre) const
{
    for (const auto& [chemin, lu] : contenus.asKeyValueRange())
        if (Somme_De(chemin) != lu)
            return Messages::Demander(
                fenetre, Traduit("Un autre poste a changé %1 depuis son ouverture. Faut-il le remplacer ?").arg(Montrer_Chemin(chemin)));
    return true;
}
