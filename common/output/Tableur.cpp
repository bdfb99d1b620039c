#include "common/output/Tableur.h"

#include "platform/Classeur.h"
#include "platform/Fichiers.h"

QString Texte_Vers_Excel(const QString& texte, const QString& classeur, const Reglages& reglages)
{
    const bool seul = !texte.contains('/') && !texte.contains('\\');
    const QString chemin = reglages.Lire(Cles::Office2007) ? classeur + 'x' : classeur;
    Classeur c = Classeur::De_Texte(seul ? Fichiers::Trouver(texte) : texte);
    c.Ajuster_Largeurs();
    c.Enregistrer(chemin);
    return chemin;
}
