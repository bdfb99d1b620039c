#include "common/sessions/Engagement.h"

#include "common/sessions/Partage.h"

#include <algorithm>

namespace
{
bool Vide(const QString& nom)
{
    return nom.trimmed().isEmpty();
}

// Blanks at the ends of a name make no other room or teacher.
bool Meme_Nom(const QString& a, const QString& b)
{
    return Base::Egaux(a.trimmed(), b.trimmed());
}

// Also given by one of the same teachers. Of two common sessions one may not have got its own yet.
bool Meme_Enseignement(const Seine::Bloc& a, const Seine::Bloc& b, bool communes)
{
    return Partage::Meme_Cours(a, b, communes)
        && (Partage::Meme_Enseignant(a, b) || (communes && (Partage::Sans_Enseignant(a) || Partage::Sans_Enseignant(b))));
}

// Two classes have it in common, group by group: a teacher of two of its groups is not taken by another session.
bool Une_Seance(const Seine& a, const Seine& b)
{
    return a.Forme().code == b.Forme().code && std::ranges::all_of(a.Forme().Parties(), [&](const Partie& partie) {
        return Meme_Enseignement(a.Lire_Bloc(partie.bloc), b.Lire_Bloc(partie.bloc), true);
    });
}

bool Nomme(const Seine::Bloc& partie, Semestre::Qui qui, const QString& nom)
{
    if (qui == Semestre::Classe)
        return !Vide(partie.matiere) || !Vide(partie.salle) || !Partage::Sans_Enseignant(partie);
    if (qui == Semestre::Salle)
        return Meme_Nom(partie.salle, nom);
    return std::ranges::any_of(partie.enseignants, [&](const QString& enseignant) { return Meme_Nom(enseignant, nom); });
}

struct Prise
{
    Seine::Bloc partie;
    Moment moment;
};

// The parts that take somebody, but for those of the week in which a date does not lie.
std::vector<Prise> Prises(const Engagement& engagement, const Creneau& horaire, Semestre::Qui qui, const QString& nom)
{
    std::vector<Prise> prises;
    if (qui == Semestre::Classe && !Meme_Nom(engagement.classe, nom))
        return prises;
    for (const Partie& partie : engagement.seine.Forme().Parties()) {
        const Seine::Bloc bloc = engagement.seine.Lire_Bloc(partie.bloc);
        if ((!engagement.semaine || !partie.semaine || engagement.semaine == partie.semaine) && Nomme(bloc, qui, nom))
            prises.push_back(
                {bloc, {engagement.position.jour, horaire, engagement.semaine ? engagement.semaine : partie.semaine, engagement.date}});
    }
    return prises;
}
}

bool Engagement::Prend(Semestre::Qui qui, const QString& nom) const
{
    return !Prises(*this, {}, qui, nom).empty();
}

bool Engagement::Gene(const Engagement& autre, Semestre::Qui qui, const QString& nom) const
{
    const bool heures_connues = horaire && autre.horaire;
    if (!heures_connues && position != autre.position)
        return false;
    const Creneau ici = heures_connues ? *horaire : Creneau{}, la = heures_connues ? *autre.horaire : Creneau{};
    if (position.jour != autre.position.jour || !ici.Chevauche(la))
        return false;
    const bool communes = seine.Est_Commune() && autre.seine.Est_Commune();
    if (qui != Semestre::Classe && communes && ici.debut == la.debut && Une_Seance(seine, autre.seine))
        return false;
    const bool commune = qui != Semestre::Classe && (seine.Est_Commune() || autre.seine.Est_Commune()) && ici.debut == la.debut;
    for (const Prise& mienne : Prises(*this, ici, qui, nom))
        for (const Prise& sienne : Prises(autre, la, qui, nom))
            if (mienne.moment.Rencontre(sienne.moment) && !(commune && Meme_Enseignement(mienne.partie, sienne.partie, communes)))
                return true;
    return false;
}
