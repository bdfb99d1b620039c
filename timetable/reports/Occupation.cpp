#include "timetable/reports/Occupation.h"

#include "common/output/ListeRapport.h"
#include "common/run/Numerotes.h"
#include "common/school/Libelles.h"
#include "common/sessions/Moment.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace
{
// What several classes attend together stands there once for each category.
struct Occupant
{
    QString categorie, lecon;
    QStringList classes;
};

// What the heading of the row doesn't tell: the week, and hours of its own. Marks keep an Arabic line from turning these round.
QString Precisions(const Seine& seine, int bloc, const Creneau& rangee, bool arabe)
{
    QStringList precisions;
    if (seine.Forme().parties[0].semaine != 0)
        precisions << (Se_Tient(seine.Forme(), bloc, 1) ? Traduit("Semaine A") : Traduit("Semaine B"));
    if (const std::optional<Creneau> horaire = seine.Horaire(); horaire && *horaire != rangee)
        precisions << Texte_Minutes(horaire->debut) + (arabe ? "\u200E - \u200E" : " - ") + Texte_Minutes(horaire->fin());
    return precisions.isEmpty() ? QString() : " (" + precisions.join(", ") + ')';
}

QStringList Lecons(const Contexte& contexte, const Seine& seine, const Creneau& rangee)
{
    const Noms& noms = contexte.noms;
    QStringList lecons;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        if (seine.Matiere(bloc).trimmed().isEmpty())
            continue;
        const QString matiere = noms.Traduire_Nom(seine.Matiere(bloc), Noms::Matiere);
        const QString precisions = Precisions(seine, bloc, rangee, contexte.textes.Mode_Arabe());
        const QString tete = '\t' + noms.Traduire_Nom(seine.Salle(bloc), Noms::Salle) + '\t' + matiere;
        for (int rang = 0; rang < 3; ++rang)
            if (const QString& enseignant = seine.Enseignant(bloc, rang); rang == 0 || !enseignant.isEmpty())
                lecons << tete + Aligner_Tab(noms.Traduire_Nom(enseignant, Noms::Enseignant) + precisions, matiere);
    }
    return lecons;
}
}

QString Occupation::Titre(const Textes& textes) const
{
    return textes.Texte(Numerote::Occupation_Du) + ' ' + Traduire_Jour(Position{jour, 1}.Jour(), textes.langue);
}

QStringList Occupation::Occupation_Salles(const Contexte& contexte, const Semestre& semestre, const Grille& grille) const
{
    const Noms& noms = contexte.noms;
    const Libelles libelles(contexte);
    QStringList lignes;
    for (int rangee = premiere; rangee <= derniere; ++rangee) {
        const Creneau horaire = grille.Rangee(rangee);
        const QString heures = Texte_Minutes(horaire.debut) + " - " + Texte_Minutes(horaire.fin());
        lignes << QString() << contexte.textes.Texte(Numerote::Rangee) + QString::number(rangee) + '\t' + heures;
        std::vector<Occupant> occupants;
        for (int i = 0; i < int(semestre.Seances().size()); ++i) {
            const Semestre::Seance& seance = semestre[i];
            const bool dure = seance.horaire && seance.horaire->Chevauche(horaire);   // from an earlier row on
            if (seance.position.jour != jour || !(seance.position.rangee == rangee || dure))
                continue;
            const Seine seine = semestre.Lire(i);
            const QString categorie = grouper && seine.Est_Commune() ? noms.Categorie_Classe(seance.classe) : QString();
            for (const QString& lecon : Lecons(contexte, seine, horaire)) {
                const auto la_meme = std::ranges::find_if(occupants, [&](const Occupant& autre) {
                    return autre.lecon == lecon && autre.categorie == categorie
                        && (!categorie.isEmpty() || autre.classes[0] == seance.classe);
                });
                if (la_meme == occupants.end())
                    occupants.push_back({categorie, lecon, {seance.classe}});
                else if (!la_meme->classes.contains(seance.classe))
                    la_meme->classes << seance.classe;
            }
        }
        for (const Occupant& occupant : occupants)
            lignes << libelles.Reunir_Classes(occupant.classes, !occupant.categorie.isEmpty()) + occupant.lecon;
    }
    return lignes;
}
