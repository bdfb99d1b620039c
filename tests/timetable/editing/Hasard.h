#pragma once

#include "tests/timetable/editing/PosteEdition.h"
#include "common/sessions/Partage.h"
#include "timetable/entry/OffreSaisie.h"

#include <random>

// Planners who move, merge, enter, erase and store at random, in a school so small that they keep meeting. Each session has a subject
// of its own, and each planner counts what his acts should give to each class or take from it: a save does just that, or nothing.
class Hasard
{
public:
    Hasard(unsigned graine, int postes) : des(graine)
    {
        for (int i = 0; i < postes; ++i)
            planificateurs.push_back(std::make_unique<Planificateur>(banc));
        Base& base = planificateurs[0]->contexte.base;
        base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('A'), ('B'), ('C'), ('D')");
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('E1'), ('E2'), ('E3'), ('E4'), ('E5')");
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('S1'), ('S2'), ('S3'), ('S4'), ('S5')");
        for (const auto& p : planificateurs) {
            p->contexte.base.Ecrire("PRAGMA synchronous=OFF");
            Recommencer(*p);
        }
    }

    // One act of one planner; tells what went wrong.
    QString Agir()
    {
        const int qui = Tirer(int(planificateurs.size())), acte = Tirer(20);
        Planificateur& p = *planificateurs[size_t(qui)];
        journal << QStringLiteral("%1 on %2:").arg(qui).arg(p.vue.nom);
        if (acte < 8)
            Deplacer(p, acte < 3);
        else if (acte < 14)
            Saisir(p, false);
        else if (acte < 17)
            Saisir(p, true);
        else
            return Valider(p);
        return {};
    }

    QStringList journal;

private:
    using Comptes = std::map<std::pair<QString, QString>, int>;   // by class and subject

    struct Planificateur : PosteEdition
    {
        using PosteEdition::PosteEdition;
        OffreSaisie offre{contexte, conflits};
        Comptes voulu;
    };

    int Tirer(int nombre) { return int(des() % unsigned(nombre)); }
    Position Place() { return {1 + Tirer(3), 1 + Tirer(4)}; }

    static void Compter(Comptes& comptes, const QString& classe, const Seine& seine, int combien)
    {
        for (const Seine::Bloc& partie : Partage::Parties(seine))
            if ((comptes[{classe, partie.matiere}] += combien) == 0)
                comptes.erase({classe, partie.matiere});
    }

    void Recommencer(Planificateur& p)
    {
        p.voulu.clear();
        p.semaine.SeanceTmp = {};
        p.Montrer(QString(QChar('A' + Tirer(4))));
    }

    // Other classes keep what they have, wherever it goes.
    void Deplacer(Planificateur& p, bool fusionner)
    {
        const std::optional<Position> source = p.semaine.SeanceTmp.Vide() ? std::optional(Place()) : std::nullopt;
        const Position cible = Place();
        if (source == cible || (source && p.semaine[*source].Vide()))
            return;
        const Seine deplacee = source ? p.semaine[*source].seine : Seine(), chassee = p.semaine[cible].seine;
        const bool placee = p.edition.Deposer_Seance(source, cible, fusionner).suite == Depot::Placee;
        if (!placee || fusionner || Tirer(2))
            p.semaine.SeanceTmp = {};
        if (!placee)
            return;
        journal.last()
            += QStringLiteral(" %1 to %2%3").arg(source ? source->Code() : "floating", cible.Code(), fusionner ? ", merged" : "");
        Compter(p.voulu, p.vue.nom, deplacee, -1);
        Compter(p.voulu, p.vue.nom, chassee, -1);
        Compter(p.voulu, p.vue.nom, p.semaine[cible].seine, 1);
    }

    // As the dialog does it: names from its lists, classes ticked and unticked, a new length checked.
    void Saisir(Planificateur& p, bool effacer)
    {
        const Position place = Place();
        p.semaine.Montrer_Cellules(true);
        const Cellule avant = p.semaine[place];
        DemandeSaisie demande;
        demande.vue = p.vue;
        demande.position = place;
        Saisie saisie = Saisie::Lire(avant.seine, avant.Horaire());
        saisie.classe = p.vue.nom;
        if (Tirer(5) == 0)
            saisie.duree = 270 - saisie.duree;
        const Offre offre = p.offre.Chercher(demande, p.semaine, 0, false, Creneau{avant.Debut, saisie.duree});
        if (!avant.Visible || (avant.Vide() && (effacer || offre.salles.isEmpty() || offre.enseignants.isEmpty())))
            return;
        if (avant.Vide()) {
            saisie.parties[0] = {QStringLiteral("M%1").arg(journal.size()), offre.salles.first(), {offre.enseignants.first()}};
            saisie.toutes = Tirer(3) == 0;
        }

        const ClassesCommunes classes = p.offre.Chercher_Communes(demande, p.semaine, saisie);
        const QStringList tenantes = avant.seine.Est_Commune() ? classes.partagent : QStringList();
        QStringList cochees = tenantes;
        cochees.removeIf([&](const QString&) { return Tirer(3) == 0; });
        for (const QString& classe : classes.libres)
            if (!effacer && classe != p.vue.nom && (avant.Vide() || avant.seine.Est_Commune()) && Tirer(3) == 0
                && !A_Deja(p, classe, avant.seine))
                cochees << classe;
        saisie.commune = !cochees.isEmpty();
        const Cellule apres = effacer ? p.edition.Cellule_Vide(place) : Ecrire_Seance(avant, saisie, Vue::Classe, false, p.offre.Types());
        const Verification verification = p.conflits.Ouvrir(p.vue, p.semaine);
        if (!effacer && verification.Verifier_Placement(verification.Preparer_Saisie(place, avant, apres, cochees)))
            return;

        journal.last() += QStringLiteral(" %1 '%2' %3 min for %4").arg(place.Code(), apres.Matiere).arg(apres.Duree).arg(cochees.join(' '));
        p.edition.Saisir(place, apres, cochees);
        for (const QString& classe : cochees + QStringList{p.vue.nom}) {
            Compter(p.voulu, classe, avant.seine, classe == p.vue.nom || tenantes.contains(classe) ? -1 : 0);
            Compter(p.voulu, classe, apres.seine, 1);
        }
        // An unticked class keeps what it has stored, and no more.
        for (const QString& classe : tenantes)
            if (!cochees.contains(classe) && p.voulu.contains({classe, Partage::Parties(avant.seine).front().matiere}))
                Compter(p.voulu, classe, avant.seine, -1);
    }

    // Stored or wanted: the counts could not tell the two sessions apart.
    static bool A_Deja(Planificateur& p, const QString& classe, const Seine& seine)
    {
        const Comptes stockes = Stockes(p);
        return std::ranges::any_of(Partage::Parties(seine), [&](const Seine::Bloc& partie) {
            return stockes.contains({classe, partie.matiere}) || p.voulu.contains({classe, partie.matiere});
        });
    }

    static Comptes Stockes(Planificateur& p)
    {
        const auto semestre = p.contexte.semestres.Lire(p.contexte.base, 1);
        Comptes comptes;
        for (int ligne = 0; ligne < int(semestre->Seances().size()); ++ligne)
            Compter(comptes, (*semestre)[ligne].classe, semestre->Lire(ligne), 1);
        return comptes;
    }

    QString Valider(Planificateur& p)
    {
        Comptes attendus = Stockes(p);
        const QString refus = p.Valider();
        journal.last() += refus.isEmpty() ? " stored" : ' ' + refus.section('\n', 0, 0);
        if (!refus.isEmpty() && planificateurs.size() == 1)
            return "refused, although nobody else works";
        for (const auto& [quoi, combien] : refus.isEmpty() ? p.voulu : Comptes())
            if ((attendus[quoi] += combien) == 0)
                attendus.erase(quoi);
        Comptes ecarts = Stockes(p);
        for (const auto& [quoi, combien] : attendus)
            ecarts[quoi] -= combien;
        for (const auto& [quoi, ecart] : ecarts)
            if (ecart != 0)
                return QStringLiteral("%1 has %2 %3 times too often").arg(quoi.first, quoi.second).arg(ecart);
        const QString faute = Examiner(*p.contexte.semestres.Lire(p.contexte.base, 1), Semestre(p.contexte.base, 1));
        Recommencer(p);
        return faute;
    }

    // Two stations may give one teacher or room to two classes at the same moment: the total verification finds that.
    QString Examiner(const Semestre& suivi, const Semestre& relu) const
    {
        if (suivi.Seances().size() != relu.Seances().size())
            return "the index has not followed";
        for (int a = 0; a < int(relu.Seances().size()); ++a) {
            const Seine seine = relu.Lire(a);
            if (suivi.Lire(a) != seine || suivi.De(Semestre::Salle, seine.Salle()) != relu.De(Semestre::Salle, seine.Salle()))
                return "the index has not followed";
            for (int b = 0; b < a; ++b) {
                if (relu[a].position.jour != relu[b].position.jour || !relu[a].horaire->Chevauche(*relu[b].horaire))
                    continue;
                const bool ensemble = relu[a].position == relu[b].position;
                if (relu[a].classe == relu[b].classe || (planificateurs.size() == 1 && Se_Genent(seine, relu.Lire(b), ensemble)))
                    return QStringLiteral("%1 %2 meets %3 %4")
                        .arg(relu[a].classe, relu[a].position.Code(), relu[b].classe, relu[b].position.Code());
            }
        }
        return {};
    }

    // A teacher or a room in two sessions, or one session in different weeks for two classes.
    static bool Se_Genent(const Seine& a, const Seine& b, bool meme_place)
    {
        for (const Seine::Bloc& x : Partage::Parties(a))
            for (const Seine::Bloc& y : Partage::Parties(b)) {
                const bool memes = x.enseignants[0] == y.enseignants[0] || (!x.salle.isEmpty() && x.salle == y.salle);
                const bool commune = meme_place && x.matiere == y.matiere;
                if (commune ? x == y && Partage::Semaines_De(a, x) != Partage::Semaines_De(b, y)
                            : memes && (Partage::Semaines_De(a, x) & Partage::Semaines_De(b, y)))
                    return true;
            }
        return false;
    }

    std::mt19937 des;
    Banc banc;
    std::vector<std::unique_ptr<Planificateur>> planificateurs;
};
