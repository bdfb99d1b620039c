#include "timetable/editing/AutrePeriode.h"

#include "common/sessions/Partage.h"

#include <algorithm>

namespace
{
// What a place stores, but for its hours; empty without a session.
QVariantList Contenu(std::optional<Seine> seine, const Ecriture::Cle& cle)
{
    if (seine)
        seine->Poser_Horaire({});
    return seine ? ColonnesSeance::Valeurs(*seine, cle.classe, cle.position, cle.tranche) : QVariantList();
}

bool Pareilles(const std::optional<Seine>& a, const std::optional<Seine>& b, const Ecriture::Cle& cle)
{
    return Contenu(a, cle) == Contenu(b, cle) && (!a || a->Horaire() == b->Horaire());
}

// What is stored of the shown period, for another one.
class Passage
{
public:
    Passage(Conflits& conflits, const Semaine& semaine, int ici, int la)
        : conflits(conflits), semaine(semaine), vue_ici{Vue::Classe, {}, ici}, vue_la{Vue::Classe, {}, la},
          ici(conflits.Ouvrir(vue_ici, {})), la(conflits.Ouvrir(vue_la, {}))
    {
        const Semestre &d_ici = *this->ici.Seances().Stockees(), &de_la = *this->la.Seances().Stockees();
        for (const Semestre::Seance& seance : d_ici.Seances())
            if (const int ligne = de_la.Trouver(seance.classe, seance.position); ligne >= 0 && seance.horaire && de_la[ligne].horaire)
                horaires.emplace_back(*seance.horaire, *de_la[ligne].horaire);
    }

    std::optional<std::map<Ecriture::Cle, Ecriture>> Faire() const
    {
        Semaine reportee;
        for (const auto& [cle, ecriture] : semaine.a_ecrire) {
            if (cle.table != Ecriture::Emplois || cle.tranche != vue_ici.tranche || Pareilles(ecriture.avant, ecriture.seine, cle))
                continue;
            const std::optional<Seine> avant = la.Stockee(cle);
            std::optional<Seine> apres = ecriture.seine;
            if (apres && apres->Horaire()) {
                const std::optional<Creneau> horaire = Heures_La(cle, ecriture);
                if (!horaire)
                    return {};
                apres->Poser_Horaire(*horaire);
            }
            if (Pareilles(avant, apres, cle))   // it is so already
                continue;
            if (Contenu(avant, cle) != Contenu(ecriture.avant, cle) || (apres && Vient_D_Ailleurs(cle, *apres)))
                return {};
            reportee.a_ecrire[{cle.table, cle.classe, vue_la.tranche, cle.position, {}}]
                = {.seine = apres, .avant = avant, .verifiee = la.Seances().Stockees(), .rejointes = ecriture.rejointes};
        }
        return Memes_Classes(reportee) ? std::optional(reportee.a_ecrire) : std::nullopt;
    }

private:
    // What has left a place here may stand in another one there: the class would have it twice.
    bool Vient_D_Ailleurs(const Ecriture::Cle& cle, const Seine& arrivee) const
    {
        const auto tient = [](const std::optional<Seine>& seance, const QString& matiere) {
            return seance && std::ranges::any_of(Partage::Parties(*seance), [&](const Seine::Bloc& partie) {
                return Base::Egaux(partie.matiere, matiere);
            });
        };
        return std::ranges::any_of(semaine.a_ecrire, [&](const auto& attente) {
            const auto& [place, autre] = attente;
            return place.table == cle.table && place.tranche == cle.tranche && Base::Egaux(place.classe, cle.classe)
                && Contenu(la.Stockee(place), place) != Contenu(autre.avant, place)
                && std::ranges::any_of(Partage::Parties(arrivee),
                    [&](const Seine::Bloc& partie) { return tient(autre.avant, partie.matiere) && !tient(autre.seine, partie.matiere); });
        });
    }

    // Ramadan has hours of its own. A place keeps the start that it has there, and a session its length, wherever it goes.
    std::optional<Creneau> Heures_La(const Ecriture::Cle& cle, const Ecriture& ecriture) const
    {
        const Creneau horaire = *ecriture.seine->Horaire();
        const auto chercher = [&](const auto& attente, int Creneau::*heure) {
            const std::optional<Creneau> avant = attente.second.avant.value_or(Seine()).Horaire(),
                                         sienne = la.Stockee(attente.first).value_or(Seine()).Horaire();
            return avant && sienne && (*avant).*heure == horaire.*heure ? std::optional((*sienne).*heure)
                                                                        : Comme_Les_Autres(heure, horaire.*heure);
        };
        const auto ici = semaine.a_ecrire.find(cle);
        const auto venue = std::ranges::find_if(semaine.a_ecrire, [&](const auto& attente) {
            const auto& [place, autre] = attente;
            return place.tranche == cle.tranche && Base::Egaux(place.classe, cle.classe)
                && Contenu(autre.avant, cle) == Contenu(ecriture.seine, cle);
        });
        const std::optional<int> debut = chercher(*ici, &Creneau::debut),
                                 duree = chercher(venue == semaine.a_ecrire.end() ? *ici : *venue, &Creneau::duree);
        return debut && duree ? std::optional(Creneau{*debut, *duree}) : std::nullopt;
    }

    // What most sessions have there that have this start, or length, here; a single one may have been changed by itself. What they don't
    // tell stays as it is where most others do.
    std::optional<int> Comme_Les_Autres(int Creneau::*heure, int valeur) const
    {
        std::map<int, int> nombres;
        int pareilles = 0;
        for (const auto& [ici, la] : horaires) {
            nombres[la.*heure] += ici.*heure == valeur;
            pareilles += ici.*heure == la.*heure ? 1 : -1;
        }
        const auto frequente = std::ranges::max_element(nombres, {}, [](const auto& paire) { return paire.second; });
        if (frequente != nombres.end() && frequente->second > 1)
            return frequente->first;
        return pareilles > 0 ? std::optional(valeur) : std::nullopt;
    }

    // A common session is a row of each class. It goes along with all of them or not at all: nobody would see that one stays behind.
    bool Memes_Classes(const Semaine& reportee) const
    {
        const Verification ici_apres = conflits.Ouvrir(vue_ici, semaine), la_apres = conflits.Ouvrir(vue_la, reportee);
        return std::ranges::all_of(reportee.a_ecrire, [&](const auto& attente) {
            const auto& [cle, ecriture] = attente;
            const Ecriture& origine = semaine.a_ecrire.at({cle.table, cle.classe, vue_ici.tranche, cle.position, {}});
            return (!ecriture.avant || ici.Tenantes(cle.position, *origine.avant) == la.Tenantes(cle.position, *ecriture.avant))
                && (!ecriture.seine
                    || ici_apres.Tenantes(cle.position, *origine.seine) == la_apres.Tenantes(cle.position, *ecriture.seine));
        });
    }

    Conflits& conflits;
    const Semaine& semaine;
    const Vue vue_ici, vue_la;
    const Verification ici, la;                          // as they are stored
    std::vector<std::pair<Creneau, Creneau>> horaires;   // of the sessions that both periods have: here and there
};

// Whether a change of the shown period would be undone on some day to come, which belongs to the other.
bool Reste_A_Venir(const std::vector<Calendrier::Tranche>& tranches, const Calendrier::Tranche& montree, const Calendrier::Tranche& autre)
{
    if (montree.Ident == autre.Ident || !Calendrier::Meme_Semestre(tranches, montree.Ident, autre.Ident))
        return false;
    for (QDate jour = std::max({QDate::currentDate(), montree.Debut, autre.Debut}); jour <= autre.Fin; jour = jour.addDays(1))
        if (Calendrier::Periode_De(tranches, jour, 0) == autre.Ident)
            return true;
    return false;
}
}

std::vector<Report> Reporter(Contexte& contexte, Conflits& conflits, const Semaine& semaine)
{
    std::vector<Report> reports;
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    for (const Calendrier::Tranche& montree : tranches) {   // a dated week may have two
        const auto sienne
            = [&](const auto& attente) { return attente.first.table == Ecriture::Emplois && attente.first.tranche == montree.Ident; };
        if (std::ranges::none_of(semaine.a_ecrire, sienne))
            continue;
        for (const Calendrier::Tranche& autre : tranches)
            if (Reste_A_Venir(tranches, montree, autre) && !contexte.semestres.Lire(contexte.base, autre.Ident)->Seances().empty())
                if (const auto ecritures = Passage(conflits, semaine, montree.Ident, autre.Ident).Faire();
                    !ecritures || !ecritures->empty())
                    reports.push_back({autre.Ident, ecritures});
    }
    return reports;
}
