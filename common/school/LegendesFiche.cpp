#include "common/school/LegendesFiche.h"

LegendesFiche::LegendesFiche(const Contexte& contexte) : textes(contexte.textes)
{
    if (!contexte.langue.Ouverte())
        return;
    for (const Textes::Legende& legende : textes.Feuille(contexte.langue, "XEnseignant"))
        legendes.insert(legende.Nom(), legende.texte);
}

QString LegendesFiche::operator()(const QString& nom, const QString& francais) const
{
    const auto legende = legendes.constFind(nom);
    return legende != legendes.constEnd() ? *legende : textes.Traduire_Mot(francais.isEmpty() ? nom : francais);
}
