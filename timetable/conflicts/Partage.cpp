#include "timetable/conflicts/Partage.h"

#include "common/sessions/Engagement.h"

#include <algorithm>

namespace
{
// A blank stands for the subject of a first part that is free.
bool Meme_Cours(const Seine::Bloc& a, const Seine::Bloc& b)
{
    return Base::Egaux(a.matiere.trimmed(), b.matiere.trimmed()) && Base::Egaux(a.salle, b.salle);
}

}

std::vector<Seine::Bloc> Partage::Parties(const Seine& seine)
{
    std::vector<Seine::Bloc> parties;
    for (const Partie& partie : Parties_Du_Code(seine))
        if (!seine.Matiere(partie.bloc).trimmed().isEmpty())
            parties.push_back(seine.Lire_Bloc(partie.bloc));
    return parties;
}

Partage::Semaines Partage::Semaines_De(const Seine& seine, const Seine::Bloc& cherchee)
{
    int semaines = Aucune;
    for (const Partie& partie : Parties_Du_Code(seine))
        if (Meme_Cours(seine.Lire_Bloc(partie.bloc), cherchee))
            semaines |= partie.semaine == 0 ? Toutes : partie.semaine == 1 ? Semaine_A : Semaine_B;
    return Semaines(semaines);
}

bool Partage::Pareilles(const Seine& a, const Seine& b)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (!Meme_Cours(a.Lire_Bloc(bloc), b.Lire_Bloc(bloc)))
            return false;
    return !Parties(a).empty();
}

bool Partage::Ensemble(const Seine& a, const Seine& b)
{
    if (!a.Salle().isEmpty() && a.Partage(b))
        return true;
    return a.Est_Commune() && b.Est_Commune() && std::ranges::any_of(Parties(a), [&](const Seine::Bloc& partie) {
        return !partie.salle.isEmpty() && (Semaines_De(a, partie) & Semaines_De(b, partie));
    });
}
