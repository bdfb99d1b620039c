#include "common/output/Tableur.h"

#include "common/run/Cles.h"
#include "common/sessions/Temps.h"
#include "platform/Classeur.h"
#include "platform/Fichiers.h"

#include <QFileInfo>

QString Texte_Vers_Excel(const QString& texte, const QString& classeur, const Reglages& reglages)
{
    const bool seul = !texte.contains('/') && !texte.contains('\\');
    const QString chemin = reglages.Lire(Cles::Office2007) ? classeur + 'x' : classeur;
    Classeur c = Classeur::De_Texte(seul ? Fichiers::Trouver(texte) : texte, Langue_De(reglages.Lire(Cles::Langue)) == Langue::Francais);
    c.Ajuster_Largeurs();
    c.Enregistrer(chemin);
    return chemin;
}

QString Classeur_Voisin(const QString& texte, const Reglages& reglages)
{
    const QString fin = reglages.Lire(Cles::Office2007) ? ".xlsx" : ".xls", sienne = QFileInfo(texte).suffix();
    const bool garde = sienne.isEmpty() || texte.endsWith(fin, Qt::CaseInsensitive);
    return (garde ? texte : texte.chopped(sienne.size() + 1)) + fin;
}
