#include "exam/assignment/Placement.h"

#include "exam/editing/Occupation.h"
#include "exam/editing/Responsables.h"
#include "platform/Traduction.h"

#include <QSet>

#include <algorithm>

namespace Vodura
{
namespace
{
constexpr int surveillances_par_jour = 2;
}

// Of the rows that a cell stands for, the one that it shows.
std::optional<Examen> Placement::Examen_De(const Position& place) const
{
    const std::vector<Examen> examens = emploi.Examens_De(place);
    return examens.empty() || examens.front().seine.Vide() ? std::nullopt : std::optional(examens.front());
}

QStringList Placement::Lister_Matieres(bool annuel, bool seconde_session) const
{
    QStringList matieres = Matieres_Enseignees(base, emploi.vue.nom, annuel ? 0 : emploi.vue.tranche);
    std::vector<Examen> examens = emploi.brouillon.Examens();
    if (!seconde_session)
        std::ranges::copy(Examens::Lire(base, emploi.vue.tranche, Autre_Semaine(emploi.Semn())), std::back_inserter(examens));
    for (const Examen& examen : examens)
        if (Base::Egaux(examen.seine.Nom_Classe(), emploi.vue.nom.trimmed()))
            matieres.removeIf([&](const QString& matiere) { return Base::Egaux(matiere, examen.seine.Matiere()); });
    return matieres;
}

// Those of a shared exam go on serving the other classes.
Seine Placement::Reste(const Position& place) const
{
    if (const auto efface = effaces.find(place); efface != effaces.end())
        return efface->second;
    const std::vector<Examen> examens = emploi.Examens_De(place);
    return examens.empty() || examens.front().seine.Est_Commune() ? Seine() : examens.front().seine;
}

QString Placement::Dire(const Examen& examen) const
{
    const Position& place = examen.position;
    return Traduire_Jour(place.Jour(), contexte.textes.langue) + ' ' + QString::number(place.rangee) + " : "
        + contexte.noms.Traduire_Nom(examen.seine.Matiere(), Noms::Matiere);
}

BilanPlacement Placement::Placer_Matieres(QStringList& matieres, bool annuel)
{
    BilanPlacement bilan;
    Occupation occupation(contexte, emploi);
    QStringList responsables;
    for (const QString& matiere : matieres)
        responsables << Enseignants_Matiere(base, matiere, emploi.vue.nom, annuel ? 0 : emploi.vue.tranche);
    const auto composer = [&](const Position& place, qsizetype rang) {
        Examen examen{place, Reste(place)};
        Seine& seine = examen.seine;
        seine.Poser_Forme(CodeSemaine::Entiere);
        seine.Poser_Classe(emploi.vue.nom);
        seine.Poser_Matiere(0, matieres[rang]);
        seine.Poser_Horaire(seine.Horaire().value_or(emploi.grille.Rangee(place.rangee)));
        seine.Poser_Commune(false);
        Separer_Responsables(seine, responsables[rang]);
        Liberer(examen, occupation);
        return examen;
    };

    std::vector<Position> places;   // where the class is free
    for (const Position& place : matieres.isEmpty() ? std::vector<Position>() : emploi.Places()) {
        const bool ferie = !emploi.semaine.feries[size_t(emploi.semaine.Colonne(place.jour))].isEmpty();
        if (ferie || Examen_De(place))
            continue;
        Examen prise{place, {}};
        prise.seine.Poser_Classe(emploi.vue.nom);
        prise.seine.Poser_Matiere(0, matieres[0]);
        prise.seine.Poser_Horaire(*composer(place, 0).seine.Horaire());
        if (occupation.Pris(Semestre::Classe, emploi.vue.nom, prise))   // it still sits a long one
            continue;
        occupation.Ajouter(prise);
        places.push_back(place);
    }

    // Each place in turn takes the first subject whose teachers, who answer for it, are free then; if only subjects that are placed
    // already fit, one of these makes way where it finds another place.
    const size_t nombre = size_t(matieres.size()), aucune = places.size();
    std::vector<std::vector<bool>> convient(places.size());
    for (size_t place = 0; place < places.size(); ++place)
        for (size_t rang = 0; rang < nombre; ++rang)
            convient[place].push_back(occupation.Empechements(composer(places[place], qsizetype(rang))).isEmpty());
    std::vector<size_t> tenues(nombre, aucune);
    std::vector<bool> vues;
    const std::function<bool(size_t)> prendre = [&](size_t place) {
        for (const bool libre : {true, false})
            for (size_t rang = 0; rang < nombre; ++rang)
                if (convient[place][rang] && !vues[rang] && (tenues[rang] == aucune || !libre)) {
                    vues[rang] = true;
                    if (tenues[rang] == aucune || prendre(tenues[rang])) {
                        tenues[rang] = place;
                        return true;
                    }
                }
        return false;
    };
    std::vector<size_t> restent;
    for (size_t place = 0; place < places.size(); ++place) {
        vues.assign(nombre, false);
        if (!prendre(place))
            restent.push_back(place);
    }
    for (size_t rang = 0, reste = 0; rang < nombre; ++rang) {
        if (tenues[rang] == aucune && reste < restent.size())
            tenues[rang] = restent[reste++];
        if (tenues[rang] == aucune) {
            bilan.restent << matieres[qsizetype(rang)];
            continue;
        }
        const Examen examen = composer(places[tenues[rang]], qsizetype(rang));
        bilan.remarques += occupation.Empechements(examen);
        emploi.brouillon.Poser(examen, true);
        effaces.erase(examen.position);
        ++bilan.faits;
    }
    matieres = bilan.restent;
    return bilan;
}

// Another exam may have taken them meanwhile, or they refuse this session by now.
void Placement::Liberer(Examen& examen, const Occupation& occupation)
{
    for (int rang = 0; rang < 3; ++rang)
        if (const QString nom = examen.seine.Enseignant(0, rang);
            occupation.Pris(Semestre::Enseignant, nom, examen) || occupation.Repond_Ailleurs(nom, examen) || occupation.Refuse(nom, examen))
            examen.seine.Poser_Enseignant(0, rang, {});
    for (int rang = 0; rang < Examen::salles; ++rang)
        if (occupation.Pris(Semestre::Salle, examen.Salle(rang), examen))
            examen.Poser_Salle(rang, {});
}

int Placement::Effacer_Matieres()
{
    int otes = 0;
    for (const Position& place : emploi.Places())
        for (const Examen& examen : emploi.Examens_De(place)) {
            if (!examen.seine.Est_Commune())
                effaces[place] = examen.seine;
            emploi.brouillon.Oter(examen);
            ++otes;
        }
    if (otes > 0)
        emploi.brouillon.En_Bloc();
    return otes;
}

void Placement::Changer(const Examen& examen, const std::function<void(Examen&)>& changer)
{
    std::vector<Examen> ensemble = emploi.Compagnes(examen);
    ensemble.insert(ensemble.begin(), examen);
    for (const Examen& avant : ensemble) {
        Examen apres = avant;
        changer(apres);
        emploi.brouillon.Modifier(avant, apres.seine);
    }
}

BilanPlacement Placement::Affecter_Surveillants(std::vector<Surveillant>& surveillants, size_t premier)
{
    std::vector<Examen> attendent;
    for (const Position& place : emploi.Places())
        if (const auto examen = Examen_De(place); examen && examen->seine.Enseignant().isEmpty())
            attendent.push_back(*examen);

    const size_t nombre = attendent.size();
    Occupation occupation(contexte, emploi);
    const auto pris = [&](const QString& nom, const Examen& examen) {   // by this exam, too: as its second supervisor
        return examen.Nomme(Semestre::Enseignant, nom) || occupation.Pris(Semestre::Enseignant, nom, examen);
    };
    for (size_t rang = premier; rang < surveillants.size(); ++rang) {
        auto& [nom, compte] = surveillants[rang];
        std::map<int, int> par_jour;
        for (auto examen = attendent.begin(); examen != attendent.end() && compte < 0;) {
            int& du_jour = par_jour[examen->position.jour];
            if (du_jour == surveillances_par_jour || occupation.Refuse(nom, *examen) || pris(nom, *examen)
                || occupation.Repond_Ailleurs(nom, *examen)) {
                ++examen;
                continue;
            }
            Changer(*examen, [&](Examen& pourvu) {
                if (pourvu.seine.Enseignant().isEmpty() && !pris(nom, pourvu))   // in a room apart
                    pourvu.seine.Poser_Enseignant(0, 0, nom);
                occupation.Ajouter(pourvu);
            });
            examen = attendent.erase(examen);
            ++compte;
            ++du_jour;
        }
    }
    BilanPlacement bilan{int(nombre - attendent.size()), {}};
    for (const Examen& examen : attendent)
        bilan.restent << Dire(examen);
    return bilan;
}

QStringList Placement::Filtrer_Salles_Libres(QStringList salles) const
{
    const Occupation occupation(contexte, emploi);
    QSet<QString> occupees;
    for (int jour = 1; jour <= 7; ++jour)
        occupees += occupation.Pris(Semestre::Salle, {jour, {0, Creneau::minuit}, 0, emploi.Date(emploi.Semn(), jour)});
    salles.removeIf([&](const QString& salle) { return occupees.contains(Base::Plier(salle)); });
    return salles;
}

BilanPlacement Placement::Affecter_Salle(const QString& salle)
{
    BilanPlacement bilan;
    Occupation occupation(contexte, emploi);
    for (const Position& place : emploi.Places()) {
        const auto examen = Examen_De(place);
        if (!examen || !examen->Salle(0).isEmpty())
            continue;
        if (salle.isEmpty() || examen->Occupe_Salle(salle) || occupation.Pris(Semestre::Salle, salle, *examen)) {
            bilan.restent << Dire(*examen);
            continue;
        }
        Changer(*examen, [&](Examen& pourvu) {
            if (pourvu.Salle(0).isEmpty() && !pourvu.Occupe_Salle(salle))
                pourvu.Poser_Salle(0, salle);
            occupation.Ajouter(pourvu);
        });
        if (!occupation.Salle_Trop_Petite(*Examen_De(place)).isEmpty())
            bilan.remarques << Dire(*examen);
        ++bilan.faits;
    }
    if (!bilan.remarques.isEmpty())   // the notice lists those that still lack a room before them
        bilan.remarques.prepend(Traduit("Salle trop petite :"));
    return bilan;
}
}
