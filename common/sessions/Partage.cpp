#include "common/sessions/Partage.h"

#include <algorithm>

std::vector<Seine::Bloc> Partage::Parties(const Seine& seine)
{
    std::vector<Seine::Bloc> parties;
    for (const Partie& partie : seine.Forme().Parties())
        if (!seine.Matiere(partie.bloc).trimmed().isEmpty())
            parties.push_back(seine.Lire_Bloc(partie.bloc));
    return parties;
}

bool Partage::Sans_Enseignant(const Seine::Bloc& partie)
{
    return std::ranges::all_of(partie.enseignants, [](const QString& nom) { return nom.trimmed().isEmpty(); });
}

bool Partage::Meme_Enseignant(const Seine::Bloc& a, const Seine::Bloc& b)
{
    return std::ranges::any_of(a.enseignants, [&](const QString& nom) {
        return !nom.trimmed().isEmpty()
            && std::ranges::any_of(b.enseignants, [&](const QString& autre) { return Base::Egaux(nom.trimmed(), autre.trimmed()); });
    });
}

// Blanks at the ends of a name make no other subject or room. A blank alone stands for the subject of a first part that is free.
bool Partage::Meme_Cours(const Seine::Bloc& a, const Seine::Bloc& b, bool communes)
{
    const QString ici = a.salle.trimmed(), la = b.salle.trimmed();
    if (!Base::Egaux(a.matiere.trimmed(), b.matiere.trimmed()))
        return false;
    if (!ici.isEmpty() && !la.isEmpty())
        return Base::Egaux(ici, la);
    return communes || (ici == la && (Meme_Enseignant(a, b) || (Sans_Enseignant(a) && Sans_Enseignant(b))));
}

bool Partage::Est_Montre(const Vue& vue, const Seine& seine, int bloc)
{
    return vue.genre == Vue::Enseignant ? seine.Enseignant_Du_Bloc(bloc, vue.nom)
                                        : vue.genre != Vue::Salle || Base::Egaux(seine.Salle(bloc), vue.nom);
}

Partage::Semaines Partage::Semaines_De(const Seine& seine, const Seine::Bloc& cherchee)
{
    int semaines = Aucune;
    for (const Partie& partie : seine.Forme().Parties())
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

// Short sessions may follow each other in one row of the grid. Without a room only what is marked as common is one.
bool Seine::Partage(const Seine& autre) const
{
    const std::optional<Creneau> ici = Horaire(), la = autre.Horaire();
    const bool communes = Est_Commune() && autre.Est_Commune();
    return (!ici || !la || ici->debut == la->debut) && std::ranges::any_of(Partage::Parties(*this), [&](const Bloc& partie) {
        return (communes || !partie.salle.isEmpty()) && (Partage::Semaines_De(*this, partie) & Partage::Semaines_De(autre, partie));
    });
}
