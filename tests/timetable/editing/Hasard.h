#pragma once

#include "tests/timetable/editing/PosteEdition.h"
#include "common/school/Tranches.h"
#include "common/sessions/Partage.h"
#include "common/sessions/SeancesDonnees.h"
#include "timetable/attendance/PartsPointees.h"
#include "tests/school/EcoleEnMinutes.h"
#include "tests/school/Epreuves.h"
#include "timetable/editing/AutrePeriode.h"
#include "timetable/editing/Fusion.h"
#include "timetable/entry/OffreSaisie.h"

#include <QRegularExpression>

#include <random>

// Planners who move, merge, enter, erase, make up and store at random, in a school so small that they keep meeting. Each part of a session
// has a subject of its own, and each planner counts what his acts should give to each class or take from it, with its room, teachers and
// type: a save does just that, or nothing.
// While one has a question on his screen, the others go on. Whoever is in two places afterwards was named in a question that was answered
// with yes, and no question names anybody else.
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
        base.Ecrire("DELETE FROM `Tranche`");
        base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (1, 'S1', ?, ?)", {lundi, lundi.addDays(130)});
        base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`, `Semestre`) VALUES (2, 'S1 bis', ?, ?, 1)",
            {lundi.addDays(131), lundi.addDays(160)});
        base.Ecrire("INSERT INTO `Dat_Exam` (`Tranche`, `Semaine1`, `Semaine2`, `Controle`, `Controle2`) VALUES (1, ?, ?, ?, ?)",
            {lundi.addDays(7), lundi.addDays(98), lundi.addDays(105), lundi.addDays(112)});
        for (int numero = 1; numero <= 5; ++numero)   // make-up sessions may meet them
            Poser_Examen(base,
                {.classe = QString(QChar('A' + numero % 4)),
                    .place = Position{1 + numero % 3, 6}.Code(),
                    .matiere = QStringLiteral("X%1").arg(numero),
                    .salles = {QStringLiteral("S%1").arg(numero)},
                    .surveillants = {QStringLiteral("E%1").arg(numero)},
                    .debut = Texte_Minutes(480 + 60 * numero)});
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
        journal
            << QStringLiteral("%1 on %2:").arg(qui).arg(p.vue.nom + (p.vue.Mode_Rattrapage ? p.semaine.dates[0].toString(" dd/MM") : ""));
        if (!p.question.isEmpty() || acte >= 17)
            return Valider(p);
        if (p.vue.Mode_Rattrapage)
            Rattraper(p);
        else if (acte < 8)
            return Deplacer(p, acte < 3);
        else if (acte < 14)
            Saisir(p, false);
        else
            Saisir(p, true);
        return {};
    }

    QStringList journal;

private:
    using Comptes = std::map<std::pair<QString, QString>, int>;   // by class and part of a session

    struct Planificateur : PosteEdition
    {
        using PosteEdition::PosteEdition;
        OffreSaisie offre{contexte, conflits};
        Comptes voulu;
        QStringList question;   // "Valider" asks him about these
    };

    int Tirer(int nombre) { return int(des() % unsigned(nombre)); }
    Position Place() { return {1 + Tirer(3), 1 + Tirer(4)}; }

    static QStringList Parties(const Seine& seine)
    {
        QStringList parties;
        for (const Partie& partie : seine.Forme().Parties())
            if (!seine.Matiere(partie.bloc).trimmed().isEmpty())
                parties << QStringList{seine.Matiere(partie.bloc), seine.Salle(partie.bloc), seine.Texte_Enseignants(partie.bloc),
                    QString::number(Type_Du_Bloc(seine, partie.bloc))}
                               .join(' ');
        return parties;
    }

    static void Compter(Comptes& comptes, const QString& classe, const Seine& seine, int combien)
    {
        for (const QString& partie : Parties(seine))
            if ((comptes[{classe, partie}] += combien) == 0)
                comptes.erase({classe, partie});
    }

    void Recommencer(Planificateur& p)
    {
        p.voulu.clear();
        p.question.clear();
        p.semaine.SeanceTmp = {};
        p.semaine.dates = {};
        p.vue.Mode_Rattrapage = Tirer(3) == 0;
        if (p.vue.Mode_Rattrapage)
            Calendrier::Afficher_Dates(p.contexte.base, lundi.addDays(7 * Tirer(2)), p.semaine);
        p.Montrer(QString(QChar('A' + Tirer(4))));
    }

    // Other classes keep what they have, wherever it goes. What is joined is still there afterwards, or floats.
    QString Deplacer(Planificateur& p, bool fusionner)
    {
        std::optional<Position> source = p.semaine.SeanceTmp.Vide() ? std::optional(Place()) : std::nullopt;
        Position cible = Place();
        for (int essai = 0; source && fusionner && essai < 20 && !Fusionner(p.semaine[cible], p.semaine[*source], Vue::Classe); ++essai)
            source = Place(), cible = Place();
        if (source == cible || (source && p.semaine[*source].Vide()))
            return {};
        const Seine deplacee = source ? p.semaine[*source].seine : Seine(), chassee = p.semaine[cible].seine;
        const bool placee = p.edition.Deposer_Seance(source, cible, fusionner).suite == Depot::Placee, delogee = p.edition.Delogee();
        if (!placee || fusionner || Tirer(2))
            p.semaine.SeanceTmp = {};
        if (!placee)
            return {};
        journal.last()
            += QStringLiteral(" %1 to %2%3").arg(source ? source->Code() : "floating", cible.Code(), fusionner ? ", merged" : "");
        Compter(p.voulu, p.vue.nom, deplacee, -1);
        Compter(p.voulu, p.vue.nom, chassee, -1);
        Compter(p.voulu, p.vue.nom, p.semaine[cible].seine, 1);
        const QStringList presentes = Parties(p.semaine[cible].seine);
        for (const QString& partie : Parties(deplacee) + (delogee ? QStringList() : Parties(chassee)))
            if (!presentes.contains(partie))
                return "lost " + partie;
        return {};
    }

    // A session is made up elsewhere or where it stands, by whom the dialog offers; or what was made up is erased.
    void Rattraper(Planificateur& p)
    {
        const Semaine avant = p.semaine;
        const Position source = Place(), cible = Tirer(2) ? source : Place();
        if (avant[source].Vide())
            return;
        if (avant[source].RattrapageL && Tirer(2)) {
            journal.last() += " erases " + source.Code();
            return p.edition.Effacer(source, Tirer(2));
        }
        Depot depot{Depot::A_Saisir};
        if (source == cible)
            p.semaine[cible].RattrapageL = true;
        else
            depot = p.edition.Deposer_Seance(source, cible, false);
        if (depot.suite == Depot::En_Parties) {
            const int bloc = Seine::premier_bloc_B * Tirer(2), groupe = Tirer(3);
            depot
                = p.edition.Rattraper(source, cible, groupe == 0 ? std::vector{bloc, bloc + 1, bloc + 2} : std::vector{bloc + groupe - 1});
        }
        if (depot.suite != Depot::A_Saisir)
            return;
        const Cellule cellule = p.semaine[cible];
        DemandeSaisie demande;
        demande.vue = p.vue;
        demande.position = cible;
        const Offre offre = p.offre.Chercher(demande, p.semaine, 0, false, cellule.Horaire());
        Saisie saisie = Saisie::Lire(cellule.seine, cellule.Horaire());
        saisie.classe = p.vue.nom;
        saisie.Garder_Semaine(false);
        if (Tirer(3) && !offre.salles.isEmpty() && !offre.enseignants.isEmpty())
            saisie.parties[0] = {QStringLiteral("R%1").arg(journal.size()), offre.salles.last(), {offre.enseignants.last()}};
        saisie.commune = false;
        const Cellule apres = Ecrire_Seance(cellule, saisie, Vue());
        const Verification verification = p.conflits.Ouvrir(p.vue, p.semaine);
        if (verification.Verifier_Placement(verification.Preparer_Saisie(cible, cellule, apres, {}))) {
            p.semaine = avant;
            return;
        }
        p.edition.Saisir(cible, apres, {});
        journal.last() += QStringLiteral(" makes %1 up at %2, '%3' %4 %5")
                              .arg(source.Code(), cible.Code(), apres.Matiere, apres.seine.Salle(), apres.seine.Enseignant());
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
            saisie.Type_Seance = saisie.Type_SeanceB = 1 + Tirer(2);
            if (offre.enseignants.size() > 2)
                saisie.parties[0].enseignants[1] = offre.enseignants[1];
            if (Tirer(2)) {
                saisie.groupes = saisie.groupes_B = 2;
                if (Tirer(2) && offre.salles.size() > 1 && offre.enseignants.size() > 1)
                    saisie.parties[1] = {QStringLiteral("N%1").arg(journal.size()), offre.salles.last(), {offre.enseignants.last()}};
            }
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
        const Cellule apres = effacer ? p.edition.Cellule_Vide(place) : Ecrire_Seance(avant, saisie, Vue());
        const Verification verification = p.conflits.Ouvrir(p.vue, p.semaine);
        if (!effacer && verification.Verifier_Placement(verification.Preparer_Saisie(place, avant, apres, cochees)))
            return;

        journal.last() += QStringLiteral(" %1 '%2' %3 min for %4").arg(place.Code(), apres.Matiere).arg(apres.Duree).arg(cochees.join(' '));
        // After a merge another class attends a part of the session only.
        const auto sa_part = [&](const QString& classe, Seine seine) {
            const std::optional<Seine> sienne = tenantes.contains(classe) ? verification.Presente(classe, place) : std::nullopt;
            for (int bloc = 0; sienne && bloc < Seine::blocs; ++bloc)
                if (!Partage::Meme_Cours(sienne->Lire_Bloc(bloc), avant.seine.Lire_Bloc(bloc)))
                    seine.Poser_Bloc(bloc, {});
            return seine;
        };
        p.edition.Saisir(place, apres, cochees);
        for (const QString& classe : cochees + QStringList{p.vue.nom}) {
            Compter(p.voulu, classe, sa_part(classe, avant.seine), classe == p.vue.nom || tenantes.contains(classe) ? -1 : 0);
            Compter(p.voulu, classe, sa_part(classe, apres.seine), 1);
        }
        // An unticked class keeps what it has stored, and no more.
        for (const QString& classe : tenantes)
            if (const Seine sienne = sa_part(classe, avant.seine);
                !cochees.contains(classe) && p.voulu.contains({classe, Parties(sienne).value(0)}))
                Compter(p.voulu, classe, sienne, -1);
    }

    // Stored or wanted: the counts could not tell the two sessions apart.
    static bool A_Deja(Planificateur& p, const QString& classe, const Seine& seine)
    {
        const Comptes stockes = Stockes(p);
        return std::ranges::any_of(Parties(seine), [&](const QString& partie) {
            return stockes.contains({classe, partie}) || p.voulu.contains({classe, partie});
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

    using Rencontres = std::set<Ecole_En_Minutes::Rencontre>;

    // What the lines of a question and the count by minutes tell differently. Somebody may have made room since it was asked.
    static QString Comparer(const QStringList& lignes, const Rencontres& nouvelles, bool a_l_instant)
    {
        std::set<std::pair<QString, QString>> nommees, trouvees;   // who is taken, and the class that has him
        for (const QString& ligne : lignes)
            for (const QString& qui : ligne.section(" : ", 0, 0).split(", "))
                nommees.emplace(qui, ligne.section(" : ", 1).section(", ", 0, 0));
        for (const auto& [qui, jour, une, autre] : nouvelles) {
            const std::pair premiere(qui.mid(2), une.section(' ', 0, 0)), seconde(qui.mid(2), autre.section(' ', 0, 0));
            if (!nommees.contains(premiere) && !nommees.contains(seconde))
                return "not asked about " + QStringList{qui, jour, une, autre}.join(' ');
            trouvees.insert({premiere, seconde});
        }
        for (const auto& [qui, classe] : nommees)
            if (a_l_instant && !trouvees.contains({qui, classe}))
                return "asked for nothing about " + qui + " with " + classe;
        return {};
    }

    // "Valider" is pressed, or its question answered.
    QString Valider(Planificateur& p)
    {
        const QStringList admis = std::exchange(p.question, {});
        if (!admis.isEmpty() && Tirer(4) == 0) {
            journal.last() += " says no";
            return {};
        }
        // Nobody leaves a class with two lessons at once.
        static const QRegularExpression classe(QStringLiteral("\\b[A-D]\\b.* : [A-D], \\w+, "));
        if (!admis.filter(classe).isEmpty()) {
            journal.last() += " cancels";
            Recommencer(p);
            return {};
        }
        Comptes attendus = Stockes(p);
        const Rencontres avant = Ecole_En_Minutes(p.contexte.base).Rencontres();
        Rencontres nouvelles;
        const auto compter = [&] {
            nouvelles = Ecole_En_Minutes(p.contexte.base).Rencontres();
            std::erase_if(nouvelles, [&](Ecole_En_Minutes::Rencontre rencontre) {
                if (avant.contains(rencontre))
                    return true;
                const QDate date = QDate::fromString(rencontre[1], Qt::ISODate);   // or as the lessons of every week
                rencontre[1] = date.isValid() ? Rangees::jours[date.dayOfWeek()] : QString();
                return avant.contains(rencontre);
            });
        };
        QString refus;
        const std::vector<Report> reports = Reporter(p.contexte, p.conflits, p.semaine);
        try {
            p.question = p.edition.Valider(compter, admis);
        } catch (const Erreur& erreur) {
            refus = erreur.Texte();
        }
        if (!p.question.isEmpty()) {
            journal.last() += " asked about " + p.question.join("; ");
            const auto essayer = [&] {
                compter();
                throw Erreur("as if stored");
            };
            try {
                return "asked again about " + p.edition.Valider(essayer, p.question).join("; ");
            } catch (const Erreur&) {
                return Comparer(p.question, nouvelles, true);
            }
        }
        if (const QString faute = Comparer(admis, nouvelles, false); !faute.isEmpty())
            return faute;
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
        QString faute = Examiner(*p.contexte.semestres.Lire(p.contexte.base, 1), Semestre(p.contexte.base, 1));
        if (faute.isEmpty() && refus.isEmpty())
            faute = Reporter_Aussi(p, reports);
        Recommencer(p);
        return faute;
    }

    QString Reporter_Aussi(Planificateur& p, const std::vector<Report>& reports) const
    {
        const auto seances = [&](int tranche) {
            const auto semestre = p.contexte.semestres.Lire(p.contexte.base, tranche);
            std::map<std::pair<QString, QString>, Seine> toutes;
            for (int ligne = 0; ligne < int(semestre->Seances().size()); ++ligne)
                toutes[{(*semestre)[ligne].classe, (*semestre)[ligne].position.Code()}] = semestre->Lire(ligne);
            return toutes;
        };
        if (seances(2).empty()) {   // it gets its copy now
            Tranches::Dupliquer_Sub_Semestre(p.contexte.base, 1, 2);
            return {};
        }
        for (const auto& [tranche, ecritures] : reports) {
            if (!ecritures)
                return "the later part is taken for another timetable";
            const Vue vue{.nom = p.vue.nom, .tranche = tranche};
            Semaine semaine;
            semaine.a_ecrire = *ecritures;
            Edition(p.contexte, p.conflits, vue, p.grille, semaine).Valider();
        }
        return seances(1) == seances(2) ? "" : "the later part is no copy any more";
    }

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
                if (relu[a].classe == relu[b].classe || (ensemble && Se_Separent(seine, relu.Lire(b))))
                    return QStringLiteral("%1 %2 meets %3 %4")
                        .arg(relu[a].classe, relu[a].position.Code(), relu[b].classe, relu[b].position.Code());
            }
        }
        return {};
    }

    // One common session in different weeks for two classes.
    static bool Se_Separent(const Seine& a, const Seine& b)
    {
        return a.Est_Commune() && b.Est_Commune() && std::ranges::any_of(Partage::Parties(a), [&](const Seine::Bloc& partie) {
            return std::ranges::count(Partage::Parties(b), partie) > 0
                && Partage::Semaines_De(a, partie) != Partage::Semaines_De(b, partie);
        });
    }

    const QDate lundi = Debut_Semaine(QDate::currentDate(), 0).addDays(7);
    std::mt19937 des;
    Banc banc;
    std::vector<std::unique_ptr<Planificateur>> planificateurs;
};
