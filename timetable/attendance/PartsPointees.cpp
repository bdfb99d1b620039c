#include "timetable/attendance/PartsPointees.h"

#include <algorithm>

namespace
{
// The block of the chosen part in a session of two weeks or two groups.
int Bloc_Choisi(const PartAbsente& part)
{
    return part.Choix_Sem == 2 ? 3 : part.Choix_Abs == 2 ? 1 : 0;
}

bool Bloc_Concerne(const Seine& seance, int bloc, const Vue& vue)
{
    Seine seul;
    seul.Poser_Bloc(0, seance.Lire_Bloc(bloc));
    return vue.genre == Vue::Salle ? seul.Nomme_Salle(vue.nom) : vue.genre == Vue::Enseignant && seul.Nomme_Enseignant(vue.nom);
}

void Ajouter_Enseignants(Seine::Bloc& bloc, const Seine::Bloc& autre)
{
    auto& noms = bloc.enseignants;
    for (const QString& nom : autre.enseignants)
        if (const auto libre = std::ranges::find(noms, QString()); libre != noms.end() && std::ranges::count(noms, nom) == 0)
            *libre = nom;
}
}

QuestionsPart QuestionsPart::Absence(const Seine& seance)
{
    switch (seance.Forme().code) {
    case CodeSemaine::Semaines_AB:
    case CodeSemaine::AB_Deux_Groupes:
    case CodeSemaine::AB_Trois_Groupes: return {true, true};
    case CodeSemaine::Deux_Groupes:
    case CodeSemaine::Trois_Groupes: return {false, true};
    case CodeSemaine::Entiere:
    case CodeSemaine::Fusionnee: break;
    }
    return {};
}

QuestionsPart QuestionsPart::Presence(const Seine& seance)
{
    const CodeSemaine code = seance.Forme().code;
    return {code == CodeSemaine::Semaines_AB, code == CodeSemaine::Deux_Groupes};
}

PartAbsente Part_Choisie(int semaine, int groupe)
{
    const int decalage = semaine == 2 ? 3 : 0;
    return {semaine == 2 ? 2 : 1, (groupe == 0 ? 7 : 1 << std::max(0, groupe - 1)) << decalage};
}

Seine Restreindre_Seance(const Seine& seance, const PartAbsente& part, const std::optional<PartAbsente::Enseignants>& absents)
{
    Seine reduite = absents ? part.Reduire(seance, *absents) : seance;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (!(part.Choix_Abs & 1 << bloc))
            reduite.Poser_Bloc(bloc, {});
    return reduite;
}

Seine Reunir(const std::vector<SeanceDeDate>& seances, const Vue& vue)
{
    Seine reunie = seances.at(0).seine;
    for (const SeanceDeDate& seance : seances) {
        if (seance.seine.Forme().nombre > reunie.Forme().nombre)
            reunie.Poser_Forme(seance.seine.Forme().code);
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (!Bloc_Concerne(seance.seine, bloc, vue))
                continue;
            Seine::Bloc contenu = (Bloc_Concerne(reunie, bloc, vue) ? reunie : seance.seine).Lire_Bloc(bloc);
            Ajouter_Enseignants(contenu, seance.seine.Lire_Bloc(bloc));
            reunie.Poser_Bloc(bloc, contenu);
        }
    }
    return reunie;
}

QStringList Classes_Absentes(const std::vector<SeanceDeDate>& absences, const Vue& vue, const Position& place)
{
    const auto ensemble = [](const Seine& une, const Seine& autre) {
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            if (!Base::Egaux(une.Matiere(bloc), autre.Matiere(bloc)) || !Base::Egaux(une.Salle(bloc), autre.Salle(bloc)))
                return false;
        return !une.Salles().isEmpty();
    };
    QStringList classes;
    for (const SeanceDeDate& montree : absences)
        if (montree.position == place && Concerne(vue, montree))
            for (const SeanceDeDate& autre : absences)
                if (&autre == &montree || (autre.position == place && ensemble(montree.seine, autre.seine)))
                    classes << autre.classe;
    classes.removeDuplicates();
    return classes;
}

QString Matiere_Choisie(const Seine& seance, const PartAbsente& part)
{
    // Where nothing is asked, the roll is that of the first part that takes place: the first group may be free.
    const QuestionsPart questions = QuestionsPart::Presence(seance);
    if (!questions.semaine && !questions.groupe)
        for (int rang = 0; rang < seance.Forme().nombre; ++rang)
            if (const QString& matiere = seance.Matiere(seance.Forme().parties[size_t(rang)].bloc); !matiere.trimmed().isEmpty())
                return matiere;
    return seance.Matiere(Bloc_Choisi(part));
}

QString Personne_Presente(const Seine& seance, const Vue& vue, const PartAbsente& part)
{
    return vue.genre == Vue::Enseignant && !Bloc_Choisi(part) ? vue.nom.trimmed() : seance.Enseignant(Bloc_Choisi(part));
}

SalleVide Salle_Absente(const Seine& seance, const Vue& vue, const PartAbsente& part)
{
    int bloc = vue.genre == Vue::Salle ? 0 : Bloc_Choisi(part);
    for (int autre = Seine::blocs - 1; vue.genre == Vue::Salle && autre >= 0; --autre)
        if (Bloc_Concerne(seance, autre, vue))
            bloc = autre;   // the first part that is held in the shown room
    SalleVide vide{vue.genre == Vue::Salle ? vue.nom.trimmed() : seance.Salle(bloc), {}};
    if (vue.genre == Vue::Enseignant && part.Choix_Sem == 1)
        vide.enseignants[0] = vue.nom.trimmed();
    else
        for (int rang = 0; rang < 3; ++rang)
            vide.enseignants[size_t(rang)] = seance.Enseignant(bloc, rang);
    return vide;
}
