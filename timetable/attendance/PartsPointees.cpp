#include "timetable/attendance/PartsPointees.h"

#include "common/sessions/Moment.h"
#include "common/sessions/Partage.h"
#include "common/sessions/SeancesDonnees.h"

#include <algorithm>

namespace
{
bool Bloc_Libre(const Seine::Bloc& bloc)
{
    return bloc.matiere.trimmed().isEmpty() && bloc.salle.isEmpty() && Partage::Sans_Enseignant(bloc);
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

int Choix_Absence(const std::vector<int>& blocs)
{
    return blocs.size() == 1 ? 1 << blocs[0] : blocs[0] < Seine::premier_bloc_B ? 7 : 56;
}

std::vector<int> Blocs_Tenus(const Seine& seance, const Vue& vue, int semaine)
{
    std::vector<int> blocs;
    for (const Partie& partie : seance.Forme().Parties())
        if (Se_Tient(seance.Forme(), partie.bloc, semaine) && !Bloc_Libre(seance.Lire_Bloc(partie.bloc))
            && Partage::Est_Montre(vue, seance, partie.bloc))
            blocs.push_back(partie.bloc);
    const auto avec_les_memes = [&](int bloc) { return seance.Lire_Bloc(bloc).enseignants == seance.Lire_Bloc(blocs[0]).enseignants; };
    if (vue.genre == Vue::Enseignant || (vue.genre == Vue::Salle && std::ranges::all_of(blocs, avec_les_memes)))
        blocs.resize(std::min(blocs.size(), size_t(1)));
    return blocs;
}

QStringList Enseignants_De(const Seine& seance, const std::vector<int>& blocs)
{
    QStringList noms;
    for (const int bloc : blocs)
        for (const QString& nom : seance.Lire_Bloc(bloc).enseignants)
            if (!nom.isEmpty() && !Contient(noms, nom))
                noms << nom;
    return noms;
}

Seine Restreindre_Seance(const Seine& seance, const std::vector<int>& blocs, const QStringList& absents)
{
    Seine reduite = seance;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        Seine::Bloc contenu = std::ranges::count(blocs, bloc) > 0 ? seance.Lire_Bloc(bloc) : Seine::Bloc{};
        if (!absents.isEmpty())   // they move up in their groups
            std::ranges::fill(
                std::ranges::remove_if(contenu.enseignants, [&](const QString& nom) { return !Contient(absents, nom); }), QString());
        reduite.Poser_Bloc(bloc, contenu);
    }
    return reduite;
}

Seine Reunir(const std::vector<SeanceDeDate>& seances, const Vue& vue)
{
    Seine reunie = seances.at(0).seine;
    for (const SeanceDeDate& seance : seances) {
        if (seance.seine.Forme().nombre > reunie.Forme().nombre)
            reunie.Poser_Forme(seance.seine.Forme().code);
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (vue.genre == Vue::Classe || !Partage::Est_Montre(vue, seance.seine, bloc))
                continue;
            if (!Partage::Est_Montre(vue, reunie, bloc))
                reunie.Poser_Bloc(bloc, {});
            Pointages::Joindre(reunie, bloc, seance.seine.Lire_Bloc(bloc));
        }
    }
    return reunie;
}

Tenue Tenue::De(std::vector<SeanceDeDate> seances, const Vue& vue, int semaine)
{
    std::erase_if(seances, [&](const SeanceDeDate& seance) { return Blocs_Tenus(seance.seine, vue, semaine).empty(); });
    const Seine seine = seances.empty() ? Seine() : De_La_Semaine(Reunir(seances, vue), semaine);
    return {semaine, seances, seine, Blocs_Tenus(seine, vue, semaine)};
}

std::vector<Tenue> Semaines_Possibles(
    const std::vector<SeanceDeDate>& seances, const Vue& vue, int semaine, const Constats::Marques* marques)
{
    const Tenue sienne = Tenue::De(seances, vue, semaine), autre = Tenue::De(seances, vue, 3 - semaine);
    if (sienne.blocs.empty() || autre.blocs.empty())
        return {sienne.blocs.empty() ? autre : sienne};
    const auto notee = [&](const Tenue& tenue) {
        int ici = 0;
        bool ailleurs = false;   // who has swapped weeks with a colleague is with another class
        QStringList noms = tenue.seine.Enseignants() + tenue.seine.Salles();
        noms.removeDuplicates();
        for (const QString& nom : noms)
            for (const Constats::Marque& marque : marques->values({Base::Plier(nom), seances[0].position.Code()}))
                marque.seance.classes.contains(Base::Plier(seances[0].classe)) ? ++ici : ailleurs = true;
        return ici ? 1 + ici : int(ailleurs);
    };
    if (marques)
        return {notee(autre) > notee(sienne) ? autre : sienne};
    const auto enseignement = [](const Seine::Bloc& partie) { return std::pair(partie.matiere, partie.enseignants); };
    if (vue.genre != Vue::Classe
        || std::ranges::is_permutation(Partage::Parties(sienne.seine), Partage::Parties(autre.seine), {}, enseignement, enseignement))
        return {sienne};
    return {sienne, autre};
}

std::vector<Cible> Cible::Separer(const Vue& vue) const
{
    std::vector<Cible> separees;
    for (const SeanceDeDate& seance : seances) {
        const Creneau horaire = seance.seine.Horaire().value_or(ou.horaire);
        auto sienne = std::ranges::find(separees, horaire, [](const Cible& une) { return une.ou.horaire; });
        if (sienne == separees.end()) {
            sienne = separees.insert(sienne, *this);
            sienne->seances.clear();
            sienne->ou.classe = seance.classe;
            sienne->ou.horaire = horaire;
        }
        sienne->seances.push_back(seance);
    }
    for (Cible& une : separees)
        static_cast<Tenue&>(une) = Tenue::De(une.seances, vue, semaine);
    return separees;
}

std::vector<Attendu> Attendus(const Cible& cible, const Vue& vue, const Semestre& semestre, const Pointages& pointages)
{
    std::vector<Attendu> eux;
    const std::vector<Cible> separees = cible.Separer(vue);
    for (const QString& nom : Enseignants_De(cible.seine, cible.blocs)) {
        Attendu lui{nom, true};
        for (const Cible& une : separees) {
            if (!une.seine.Nomme_Enseignant(nom))
                continue;
            lui.moments.push_back(cible.cellule.RattrapageL ? une.ou : Seance_Donnee(une.ou, semestre, nom, cible.semaine));
            if (cible.cellule.RattrapageL)
                lui.moments.back().matiere.clear();   // a make-up session is stored for its date
            lui.absent &= pointages.Enseignant_Absent(nom, une.ou);
            lui.present |= pointages.Presence_Existe(nom, une.ou);
            for (const int bloc : une.blocs)
                lui.non_tenue |= une.seine.Enseignant_Du_Bloc(bloc, nom)
                    && pointages.Absence_Globale_Existe(une.ou, Salle_Absente(une.seine, vue, bloc));
        }
        eux.push_back(lui);
    }
    return eux;
}

SeancePointee Seance_Donnee(const SeancePointee& ou, const Semestre& semestre, const QString& enseignant, int semaine)
{
    SeancePointee donnee = ou;
    QStringList classes;
    for (const int rang : semestre.De(Semestre::Enseignant, enseignant)) {
        if (semestre[rang].position != ou.position || semestre[rang].horaire != ou.horaire)
            continue;
        const Seine seine = semestre.Lire(rang);
        const int bloc = Bloc_Donne(seine, enseignant, semaine);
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

SalleVide Salle_Absente(const Seine& seance, const Vue& vue, int bloc)
{
    const Seine::Bloc contenu = seance.Lire_Bloc(bloc);
    SalleVide vide{vue.genre == Vue::Salle ? vue.nom.trimmed() : contenu.salle, contenu.enseignants};
    // The first one finds the mark in his week, even when the session has left it.
    if (vue.genre == Vue::Enseignant)
        std::ranges::stable_partition(vide.enseignants, [&](const QString& nom) { return Base::Egaux(nom, vue.nom); });
    return vide;
}
