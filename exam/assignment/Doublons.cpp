#include "exam/assignment/Doublons.h"

#include "exam/editing/Occupation.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace Vodura
{
Doublons Doublons::Chercher(const Contexte& contexte, const ExamensMontres& emploi)
{
    const bool salle = emploi.vue.genre == Vue::Salle;
    const Semestre::Qui qui = salle ? Semestre::Salle : Semestre::Enseignant;
    const QString nom = emploi.vue.nom.trimmed();
    const Occupation occupation(contexte, emploi);
    Doublons doublons{emploi.semaine};
    for (const Position& place : emploi.Places()) {
        const std::vector<Examen> examens = emploi.Examens_De(place);
        QStringList classes;
        for (const Examen& examen : examens)
            classes << contexte.noms.Traduire_Nom(examen.seine.Nom_Classe(), Noms::Classe);
        const bool conflit = std::ranges::any_of(examens, [&](const Examen& examen) {
            return occupation.Pris(qui, nom, examen) || (!salle && emploi.vue.OpResp && occupation.Repond_Ailleurs(nom, examen, false));
        });
        doublons.conflits += conflit;

        Cellule& cellule = doublons.semaine[place];
        if (examens.empty())
            cellule.Matiere.clear();
        else if (salle)
            cellule.Matiere = QString::number(examens.size());
        cellule.Enseignant = classes.join(", ");
        cellule.Salle = conflit ? Traduit("Attention") : QString();
        cellule.XType = 0;
        doublons.semaine.Marque(place) = conflit ? Icone::Conflit : emploi.semaine.Marque(place);
    }
    return doublons;
}
}
