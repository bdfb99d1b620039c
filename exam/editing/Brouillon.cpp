#include "exam/editing/Brouillon.h"

#include "common/tables/FichiersBase.h"
#include "exam/editing/TableExamens.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace Vodura
{
namespace
{
Empreinte Marque(const Base& base)
{
    return base.Marque({"EXAMEN"});
}

bool Est_A(const Examen& examen, const QString& classe, const Position& position)
{
    return examen.position == position && Base::Egaux(examen.seine.Nom_Classe(), classe);
}

// Those who watch an exam and those who answer for it alike.
QStringList Noms_De(const Examen& examen, Semestre::Qui qui)
{
    return examen.Noms(qui) + examen.Noms(qui, true);
}
}

bool Brouillon::Place::operator<(const Place& autre) const
{
    return position != autre.position ? position < autre.position : Base::Plier(classe) < Base::Plier(autre.classe);
}

void Brouillon::Ouvrir(const Base& base, int nouvelle_tranche, SemaineExamen nouvelle_semaine)
{
    Abandonner();
    if (nouvelle_tranche != tranche || nouvelle_semaine != semaine) {
        tranche = nouvelle_tranche;
        semaine = nouvelle_semaine;
        lus = std::make_shared<std::vector<Examen>>();
        marque = {};
    }
    Relire(base);
}

void Brouillon::Relire(const Base& base)
{
    repertoire.Relever(base);
    const Empreinte actuelle = Marque(base);
    if (actuelle == marque)
        return;
    lus = std::make_shared<std::vector<Examen>>(::Examens::Lire(base, tranche, semaine));
    marque = actuelle;
    prevus.reset();
}

int Brouillon::Nombre_En_Attente() const
{
    std::set<Position> places;
    for (const auto& [place, ecriture] : a_ecrire)
        places.insert(place.position);
    return int(places.size());
}

void Brouillon::Abandonner()
{
    a_ecrire.clear();
    proposes.clear();
    en_bloc = false;
    prevus.reset();
}

const std::vector<Examen>& Brouillon::Examens() const
{
    if (a_ecrire.empty())
        return *lus;
    if (!prevus) {
        std::vector<Examen> examens = *lus;
        std::erase_if(examens, [&](const Examen& examen) { return a_ecrire.contains({examen.seine.Nom_Classe(), examen.position}); });
        for (const auto& [place, ecriture] : a_ecrire)
            for (const Seine& seine : ecriture.apres)
                if (seine != Seine())
                    examens.push_back({place.position, seine});
        prevus = std::make_shared<const std::vector<Examen>>(std::move(examens));
    }
    return *prevus;
}

std::vector<Examen> Brouillon::Examens(const Position& position) const
{
    std::vector<Examen> examens;
    std::ranges::copy_if(Examens(), std::back_inserter(examens), [&](const Examen& examen) { return examen.position == position; });
    return examens;
}

std::optional<Examen> Brouillon::Trouver(const QString& classe, const Position& position) const
{
    for (const Seine& seine : Ecriture_De({classe, position}).apres)
        if (seine != Seine())
            return Examen{position, seine};
    return {};
}

Brouillon::Ecriture Brouillon::Ecriture_De(const Place& place) const
{
    if (const auto attendue = a_ecrire.find(place); attendue != a_ecrire.end())
        return attendue->second;
    std::vector<Seine> lignes;
    for (const Examen& examen : *lus)
        if (Est_A(examen, place.classe, place.position))
            lignes.push_back(examen.seine);
    return {lignes, lignes};
}

// A place that is as it was read has nothing pending.
void Brouillon::Retenir(const Place& place, const Ecriture& ecriture)
{
    if (ecriture.apres == ecriture.avant || (ecriture.avant.empty() && ecriture.apres == std::vector{Seine()}))
        a_ecrire.erase(place);
    else
        a_ecrire[place] = ecriture;
    prevus.reset();
}

void Brouillon::Poser(const Examen& examen, bool propose)
{
    if (examen.seine.Vide() || examen.seine.Nom_Classe().trimmed().isEmpty() || !examen.position.Valide())
        throw Erreur(Traduit("Un examen doit avoir une classe et une matière."));
    const Place place{examen.seine.Nom_Classe(), examen.position};
    Ecriture ecriture = Ecriture_De(place);
    if (ecriture.apres.empty())
        ecriture.apres.emplace_back();
    const auto vivante = std::ranges::find_if(ecriture.apres, [](const Seine& seine) { return seine != Seine(); });
    (vivante == ecriture.apres.end() ? ecriture.apres.front() : *vivante) = ::Examens::Comme_Lu(examen, semaine);
    Retenir(place, ecriture);
    if (propose)
        proposes.insert(place);
    else
        proposes.erase(place);
}

void Brouillon::Modifier(const Examen& examen, const Seine& seine)
{
    const Place place{examen.seine.Nom_Classe(), examen.position};
    Ecriture ecriture = Ecriture_De(place);
    const auto ligne = std::ranges::find(ecriture.apres, examen.seine);
    if (ligne == ecriture.apres.end())
        throw Erreur(Traduit("Cet examen n'est plus à cette place."));
    Examen modifie{examen.position, seine};
    modifie.seine.Poser_Classe(place.classe);
    *ligne = seine.Vide() ? Seine() : ::Examens::Comme_Lu(modifie, semaine);
    if (seine.Vide())
        proposes.erase(place);
    Retenir(place, ecriture);
}

void Brouillon::Oter(const Examen& examen)
{
    Modifier(examen, {});
}

std::vector<Brouillon::Change> Brouillon::Changes() const
{
    std::vector<Change> changes;
    for (const auto& [place, ecriture] : a_ecrire)
        for (size_t rang = 0; rang < ecriture.apres.size(); ++rang) {
            const Seine avant = rang < ecriture.avant.size() ? ecriture.avant[rang] : Seine();
            if (ecriture.apres[rang] != avant && !ecriture.apres[rang].Vide())
                changes.push_back({{place.position, avant}, {place.position, ecriture.apres[rang]}});
        }
    return changes;
}

void Brouillon::Enregistrer(Contexte& contexte, const std::function<void()>& aussi)
{
    if (en_bloc && std::ranges::any_of(a_ecrire, [](const auto& ecriture) { return !ecriture.second.avant.empty(); }))
        FichiersBase::Copier_Securite(contexte.base, FichiersBase::Courant);
    if (En_Attente() || aussi)
        Ecrire(contexte, a_ecrire, aussi);
    Abandonner();
}

bool Brouillon::Enregistrer_Aussitot(Contexte& contexte, const std::vector<Examen>& examens, const std::function<void()>& aussi)
{
    Brouillon seul = *this;
    seul.Abandonner();
    Ecritures ecritures;
    for (const Examen& examen : examens) {
        const Place place{examen.seine.Nom_Classe(), examen.position};
        if (!examen.seine.Vide())
            seul.Poser(examen);
        else if (const std::optional<Examen> stocke = seul.Trouver(place.classe, place.position))
            seul.Oter(*stocke);
        else
            continue;
        ecritures[place] = seul.Ecriture_De(place);
    }
    if (ecritures.empty())
        return false;
    Ecrire(contexte, ecritures, aussi);
    for (const auto& [place, ecriture] : ecritures) {
        a_ecrire.erase(place);
        proposes.erase(place);
    }
    return true;
}

// A name that was renamed or deleted, and that these rows would bring back; "" when there is none. One that stored exams still bear
// stops nothing: they could never be moved again.
QString Brouillon::Nom_Disparu(const Base& base, const std::vector<Seine>& lignes) const
{
    for (const Seine& seine : lignes)
        for (const Semestre::Qui qui : {Semestre::Classe, Semestre::Matiere, Semestre::Salle, Semestre::Enseignant})
            for (const QString& nom : Noms_De({{}, seine}, qui)) {
                const auto le_porte = [&](const Examen& examen) { return Noms_De(examen, qui).contains(nom); };
                if (repertoire.Disparu(qui, nom) && std::ranges::none_of(::Examens::Lire(base, tranche, semaine), le_porte))
                    return nom;
            }
    return {};
}

void Brouillon::Ecrire(Contexte& contexte, const Ecritures& ecritures, const std::function<void()>& aussi)
{
    Base& base = contexte.base;
    TableExamens table(base, tranche, semaine);
    std::vector<Examen> ecrits;
    Empreinte avant, apres;
    base.Transaction([&] {
        avant = Marque(base);
        repertoire.Relever(base);
        QStringList obstacles;
        for (const auto& [place, ecriture] : ecritures) {
            const QString lieu = Dire_Place(contexte, place.classe, place.position);
            if (table.Lire(place.classe, place.position) != ecriture.avant)
                obstacles << Dire_Place_Modifiee(lieu);
            else if (const QString nom = Nom_Disparu(base, ecriture.apres); !nom.isEmpty())
                obstacles << Dire_Nom_Disparu(lieu, nom);
        }
        if (!obstacles.isEmpty())
            Refuser_Sauvegarde(obstacles);
        if (aussi)   // first: what it asks about the stored exams has not to be read again
            aussi();

        for (const auto& [place, ecriture] : ecritures) {
            try {
                table.Ecrire(place.classe, place.position, ecriture.avant, ecriture.apres);
            } catch (const Erreur& erreur) {
                throw Erreur(Dire_Place(contexte, place.classe, place.position) + '\n' + erreur.Texte());
            }
            for (const Seine& seine : table.Lire(place.classe, place.position))
                ecrits.push_back({place.position, seine});
        }
        apres = Marque(base);
    });

    // The rows at hand follow without being read again. If another station wrote before, the old mark stays and tells so.
    if (lus.use_count() > 1)
        lus = std::make_shared<std::vector<Examen>>(*lus);
    std::erase_if(*lus, [&](const Examen& examen) { return ecritures.contains({examen.seine.Nom_Classe(), examen.position}); });
    lus->insert(lus->end(), ecrits.begin(), ecrits.end());
    if (avant == marque)
        marque = apres;
    prevus.reset();
}
}
