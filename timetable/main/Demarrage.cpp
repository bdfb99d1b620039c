#include "timetable/main/Demarrage.h"

#include "platform/Fichiers.h"

void Demarrage::Ouvrir(Contexte& contexte)
{
    contexte.Ouvrir_Langue(Fichiers::Chemin(QStringLiteral("Language.mdb")));
    const QString source = contexte.reglages.Lire(Cles::Base);
    if (Sources::Fichier(source).isEmpty())
        Sources::Definir(source, Fichiers::Chemin(QStringLiteral("Brox.mdb")));
    contexte.Ouvrir_Base(source);
}
