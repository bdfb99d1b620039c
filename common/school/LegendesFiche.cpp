#include "common/school/LegendesFiche.h"

#include "platform/Traduction.h"

LegendesFiche::LegendesFiche(const Contexte& contexte)
{
    if (!contexte.langue.Ouverte())
        return;
    for (const Textes::Legende& legende : contexte.textes.Feuille(contexte.langue, "XEnseignant"))
        legendes.insert(legende.Nom(), legende.texte);
}

QString LegendesFiche::operator()(const QString& nom, const QString& francais) const
{
    const auto legende = legendes.constFind(nom);
    return legende != legendes.constEnd() ? *legende : Traduit(francais.isEmpty() ? nom : francais);
}
