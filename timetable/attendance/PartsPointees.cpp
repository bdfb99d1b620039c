#include "timetable/attendance/PartsPointees.h"

#include "common/sessions/Engagement.h"
#include "common/sessions/SeancesDonnees.h"

#include <algorithm>
#include <bit>

namespace
{
int Bloc_Choisi(const PartAbsente& part)
{
    return std::countr_zero(unsigned(part.Choix_Abs));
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

// Whether somebody was marked present with a class of this session, where the timetable no longer has him with it.
bool A_Quitte(const Semestre& semestre, const Ligne& presence, const SeancePointee& donnee)
{
    const QStringList classes = presence.Texte("Classe").split('\\');
    const Position position = Position::De_Code(presence.Texte("Seance"));
    const std::optional<Creneau> horaire = Horaire_Note(presence);
    const auto y_est = [&](int rang) {
        return semestre[rang].position == position && Contient(classes, semestre[rang].classe)
            && (!horaire || !semestre[rang].horaire || horaire->Chevauche(*semestre[rang].horaire));
    };
    return std::ranges::any_of(donnee.classe.split('\\'), [&](const QString& classe) { return Contient(classes, classe); })
        && std::ranges::none_of(semestre.De(Semestre::Enseignant, presence.Texte("Nom")), y_est);
}
}

QuestionsPart QuestionsPart::Absence(const Seine& seance)
{
    return {seance.Forme().parties[0].semaine != 0, seance.Forme().nombre > 1};
}

QuestionsPart QuestionsPart::Presence(const Seine& seance)
{
    return {seance.Forme().parties[0].semaine != 0, seance.Forme().parties[0].groupe != 0};
}

PartAbsente Part_Choisie(int semaine, int groupe)
{
    const int decalage = semaine == 2 ? 3 : 0;
    return {semaine == 2 ? 2 : 1, (groupe == 0 ? 7 : 1 << std::max(0, groupe - 1)) << decalage};
}

std::optional<PartAbsente> Part_Concernee(const Seine& seance, const Vue& vue, int semaine)
{
    const auto enseignants = [&](int bloc) { return seance.Lire_Bloc(bloc).enseignants; };
    for (const int tenue : {semaine, 3 - semaine}) {   // it may have been held in the other week
        std::vector<int> siens;
        for (const Partie& partie : Parties_Du_Code(seance))
            if (Se_Tient(seance.Forme(), partie.bloc, tenue) && Bloc_Concerne(seance, partie.bloc, vue))
                siens.push_back(partie.bloc);
        const bool partagee
            = vue.genre == Vue::Salle && std::ranges::any_of(siens, [&](int bloc) { return enseignants(bloc) != enseignants(siens[0]); });
        if (partagee)
            return {};
        if (!siens.empty())
            return PartAbsente{siens[0] < Seine::premier_bloc_B ? 1 : 2, 1 << siens[0]};
    }
    return {};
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
        return une.Partage(autre);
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
    return seance.Matiere(Bloc_Choisi(part));
}

QString Personne_Presente(const Seine& seance, const Vue& vue, const PartAbsente& part)
{
    return vue.genre == Vue::Enseignant ? vue.nom.trimmed() : seance.Enseignant(Bloc_Choisi(part));
}

SeancePointee Seance_Donnee(const SeancePointee& ou, const Semestre& semestre, const QString& enseignant, int semaine)
{
    SeancePointee donnee = ou;
    QStringList classes;
    for (const int rang : semestre.De(Semestre::Enseignant, enseignant)) {
        if (semestre[rang].position != ou.position || semestre[rang].horaire != ou.horaire)
            continue;
        const Seine seine = semestre.Lire(rang);
        const int dans_la_semaine = Bloc_Donne(seine, enseignant, semaine),
                  bloc = dans_la_semaine < 0 ? Bloc_Donne(seine, enseignant, 3 - semaine) : dans_la_semaine;
        if (bloc < 0)
            continue;
        if (classes.isEmpty()) {
            donnee.matiere = seine.Matiere(bloc);
            donnee.salle = seine.Salle(bloc);
            donnee.type = Type_Du_Bloc(seine, bloc);
        }
        classes << semestre[rang].classe;
    }
    if (!classes.isEmpty())
        donnee.classe = classes.join('\\');
    return donnee;
}

std::optional<Ligne> Deja_Tenue(
    const Base& base, const Semestre& semestre, const SeancePointee& donnee, const QString& enseignant, const Semaine& semaine)
{
    for (const Ligne& presence :
        base.Lire("SELECT `Nom`, `Seance`, `Jour`, `Debut`, `Durée`, `Classe` FROM `Présence` WHERE `Jour` BETWEEN ? AND ? "
                  "AND ((`Nom`=? AND `Matière`=? AND `TypeS`=?) OR (`Nom`<>? AND `Jour`=? AND `Seance`=?))",
            {semaine.dates.front(), semaine.dates.back(), enseignant, donnee.matiere, donnee.type, enseignant, donnee.jour,
                donnee.position.Code()}))
        if ((Base::Egaux(presence.Texte("Nom"), enseignant) || donnee.Se_Tient_A(Horaire_Note(presence)))
            && A_Quitte(semestre, presence, donnee))
            return presence;
    return {};
}

SalleVide Salle_Absente(const Seine& seance, const Vue& vue, const PartAbsente& part)
{
    const Seine::Bloc bloc = seance.Lire_Bloc(Bloc_Choisi(part));
    SalleVide vide{vue.genre == Vue::Salle ? vue.nom.trimmed() : bloc.salle, {vue.nom.trimmed()}};
    if (vue.genre != Vue::Enseignant)
        std::ranges::copy(bloc.enseignants, vide.enseignants.begin());
    return vide;
}
