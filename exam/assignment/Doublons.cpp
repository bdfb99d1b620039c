#include "exam/assignment/Doublons.h"

#include <algorithm>

namespace Vodura
{
Doublons Doublons::Chercher(const Contexte& contexte, const ExamensMontres& emploi)
{
    const bool salle = emploi.vue.genre == Vue::Salle;
    Doublons doublons{emploi.semaine};
    for (const Position& place : emploi.Places()) {
        std::vector<Examen> examens = emploi.Examens_De(place);
        if (salle)   // the further rooms of an exam may be shared
            std::erase_if(examens, [&](const Examen& examen) { return !Base::Egaux(examen.Salle(0), emploi.vue.nom.trimmed()); });
        QStringList classes;
        for (const Examen& examen : examens)
            classes << contexte.noms.Traduire_Nom(examen.seine.Nom_Classe(), Noms::Classe);
        const bool conflit = examens.size() > 1 && std::ranges::none_of(examens, [](const Examen& e) { return e.seine.Est_Commune(); });
        doublons.conflits += conflit;

        Cellule& cellule = doublons.semaine[place];
        if (examens.empty())
            cellule.Matiere.clear();
        else if (salle)
            cellule.Matiere = QString::number(examens.size());
        cellule.Enseignant = classes.join(", ");
        cellule.Salle = conflit ? contexte.textes.Traduire_Mot("Attention") : QString();
        cellule.XType = 0;
        doublons.semaine.Marque(place) = conflit ? Icone::Conflit : emploi.semaine.Marque(place);
    }
    return doublons;
}
}
