#include "common/school/OccupationExamens.h"

#include "common/school/Annuaire.h"
#include "common/school/Anomalies.h"
#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "common/school/Listes.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace
{
constexpr Semestre::Qui genres[] = {Semestre::Classe, Semestre::Enseignant, Semestre::Salle};

QSet<QString> Plies(Semestre::Qui qui, const Examen& examen)
{
    QSet<QString> plies;
    for (const QString& nom : examen.Noms(qui))
        plies << Base::Plier(nom);
    return plies;
}

// Nobody watches both.
bool Salles_A_Part(const Examen& un, const Examen& autre)
{
    const QSet<QString> siennes = Plies(Semestre::Salle, un), autres = Plies(Semestre::Salle, autre);
    return !siennes.isEmpty() && !autres.isEmpty() && !siennes.intersects(autres);
}

// What classes sit twice in the weeks that count together, and what they are taught and don't sit: a line for each. Then those that sit
// nothing while others do.
QStringList Mal_Comptees(Contexte& contexte, int tranche)
{
    using enum SemaineExamen;
    std::map<QString, QStringList> doubles, manquantes;   // by class
    QStringList oubliees;
    const auto nommer = [&](const QString& nom) { return Nom_Montre(contexte, Semestre::Matiere, nom); };
    for (const SemaineExamen premiere : {Examen1, Controle1}) {
        QHash<QString, QSet<QString>> passees;   // the subjects of each class that sits any, folded
        for (const SemaineExamen semaine : {premiere, Autre_Semaine(premiere)})
            for (const auto& [place, seine] : Examens::Lire(contexte.base, tranche, semaine))
                if (seine.Vide())
                    continue;
                else if (QSet<QString>& siennes = passees[Base::Plier(seine.Nom_Classe())]; siennes.contains(Base::Plier(seine.Matiere())))
                    doubles[seine.Nom_Classe()] << nommer(seine.Matiere());
                else
                    siennes << Base::Plier(seine.Matiere());
        if (premiere != Examen1)   // not every subject has a test
            continue;
        const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, tranche);
        for (const QString& classe : passees.isEmpty() ? QStringList() : Listes::Tous(contexte, Vue::Classe, {}))
            if (!passees.contains(Base::Plier(classe))
                && (semestre->Seances().empty() || !semestre->De(Semestre::Classe, classe).empty()))   // it may be away this semester
                oubliees << Nom_Montre(contexte, Semestre::Classe, classe);
        for (int ligne = 0; ligne < int(semestre->Seances().size()); ++ligne) {
            const QString& classe = (*semestre)[ligne].classe;
            const auto siennes = passees.find(Base::Plier(classe));
            if (siennes == passees.end())
                continue;
            const Seine seance = semestre->Lire(ligne);
            for (int bloc = 0; bloc < Seine::blocs; ++bloc)
                if (const QString& matiere = seance.Matiere(bloc);
                    !matiere.trimmed().isEmpty() && !siennes->contains(Base::Plier(matiere))) {
                    *siennes << Base::Plier(matiere);
                    manquantes[classe] << nommer(matiere);
                }
        }
    }
    QStringList lignes;
    for (const auto& [phrase, trouvees] : {std::pair("Deux examens pour %1 : %2", doubles), {"Pas d'examen pour %1 : %2", manquantes}})
        for (const auto& [classe, matieres] : trouvees)
            lignes << Traduit(phrase).arg(Nom_Montre(contexte, Semestre::Classe, classe), matieres.join(", "));
    if (!oubliees.isEmpty())
        lignes << Traduit("Classes sans aucun examen : %1").arg(oubliees.join(", "));
    return lignes;
}
}

SessionExamens SessionExamens::Lire(const Contexte& contexte, const Calendrier::Tranche& tranche, SemaineExamen semaine)
{
    SessionExamens session{tranche.Ident, semaine, Examens::Charger_Dates_Examen(contexte.base, tranche)[semaine]};
    Semaine jours;
    Examens::Charger_Horaires(contexte.base, tranche.Ident, semaine, jours, session.grille);
    session.examens = Examens::Lire(contexte.base, tranche.Ident, semaine);
    std::erase_if(session.examens, [](const Examen& examen) { return examen.seine.Vide(); });
    return session;
}

std::vector<SessionExamens> SessionExamens::Simultanees(
    const Contexte& contexte, const QDate& debut, const std::pair<int, SemaineExamen>& sauf)
{
    std::vector<SessionExamens> sessions;
    for (const Calendrier::Tranche& tranche : Calendrier::Tranches(contexte.base)) {
        const DatesExamens dates = Examens::Charger_Dates_Examen(contexte.base, tranche);
        for (const SemaineExamen semaine : semaines_examens)
            if (std::pair(tranche.Ident, semaine) != sauf && Examens::Meme_Semaine(dates[semaine], debut))
                sessions.push_back(Lire(contexte, tranche, semaine));
    }
    return sessions;
}

std::vector<Engagement> SessionExamens::Engagements() const
{
    std::vector<Engagement> engagements;
    for (const Examen& examen : examens) {
        const Moment quand = Examens::Quand(examen, grille, debut);
        const QStringList salles = examen.Noms(Semestre::Salle);
        for (const QString& salle : salles.isEmpty() ? QStringList{QString()} : salles) {
            Seine seine;
            seine.Poser_Forme(CodeSemaine::Entiere);
            seine.Poser_Bloc(0, {examen.seine.Matiere(), salle, examen.seine.Lire_Bloc(0).enseignants});
            seine.Poser_Horaire(quand.horaire);
            engagements.push_back({examen.seine.Nom_Classe(), {quand.jour, 0}, quand.horaire, seine, 0, quand.date});
        }
    }
    return engagements;
}

OccupationExamens::OccupationExamens(const Contexte& contexte, const Montree& montree)
    : contexte(contexte), montree{montree.debut, montree.grille},
      refus(Masques::Lire_Tous(contexte.base, "Refus_Ex", montree.tranche, montree.jour_absent)),
      simultanees(SessionExamens::Simultanees(contexte, montree.debut, {montree.tranche, montree.semaine}))
{
    for (const SessionExamens& autre : simultanees) {
        const Cadre& cadre = cadres.emplace_back(Cadre{autre.debut, autre.grille});
        for (const Examen& examen : autre.examens)
            Retenir(examen, cadre);
    }
    Retenir_Rattrapages();
}

// Each part of one as an exam that nobody shares.
void OccupationExamens::Retenir_Rattrapages()
{
    const Cadre& cadre = cadres.emplace_back(montree);
    const int premier_jour = contexte.etablissement.Premier_Jour;
    for (const Engagement& rattrapage : SeancesDatees::Rattrapages(contexte.base, montree.debut, montree.debut.addDays(6), premier_jour))
        for (const Partie& partie : rattrapage.seine.Forme().Parties()) {
            const Seine::Bloc bloc = rattrapage.seine.Lire_Bloc(partie.bloc);
            if (!rattrapage.horaire || bloc.matiere.trimmed().isEmpty()
                || (partie.semaine && rattrapage.semaine && partie.semaine != rattrapage.semaine))
                continue;
            Examen& examen = ajoutes.emplace_back(Examen{{rattrapage.date.dayOfWeek(), 1}, {}});
            examen.seine.Poser_Classe(rattrapage.classe);
            examen.seine.Poser_Bloc(0, bloc);
            examen.seine.Poser_Horaire(*rattrapage.horaire);
            Retenir(examen, cadre);
        }
}

OccupationExamens::Defauts OccupationExamens::Verifier_Stockes(Contexte& contexte, int tranche)
{
    Defauts defauts;
    for (const Calendrier::Tranche& une : Calendrier::Tranches(contexte.base))
        for (const SemaineExamen semaine : semaines_examens) {
            if (une.Ident != tranche)
                continue;
            const SessionExamens session = SessionExamens::Lire(contexte, une, semaine);
            if (session.examens.empty())
                continue;
            const int absent = Horaires::Jour_Absent(contexte.etablissement.Premier_Jour);
            OccupationExamens occupation(contexte, {tranche, semaine, session.debut, session.grille, absent});
            occupation.Retenir(session.examens);
            for (const Semestre::Qui qui : genres)
                defauts.conflits += occupation.Conflits(qui);
            defauts.manques += occupation.Les_Jours_Feries();
            for (const Examen& examen : session.examens)
                defauts.manques += occupation.Empechements(examen, true) << occupation.Salle_Trop_Petite(examen);
            defauts.manques += occupation.Manques(Semestre::Enseignant, "Examen sans surveillant : %1");
            defauts.manques += occupation.Manques(Semestre::Salle, "Examen sans salle : %1");
        }
    defauts.manques += Mal_Comptees(contexte, tranche);   // last: a second sitting, or sport, may be meant
    defauts.manques.removeAll(QString());
    for (QStringList* lignes : {&defauts.conflits, &defauts.manques})   // of two weeks on the same days each tells the other's
        lignes->removeDuplicates();
    return defauts;
}

// The holiday may have been declared when the exams stood already.
QStringList OccupationExamens::Les_Jours_Feries() const
{
    std::array<bool, 8> feries{};
    for (const int premier : {1, 7}) {   // a grid has six days of the seven
        Semaine jours;
        jours.Premier = premier;
        Calendrier::Afficher_Dates(contexte.base, montree.debut, jours);
        for (int colonne = 0; colonne < Semaine::jours; ++colonne)
            feries[size_t(jours.Jour(colonne))] = !jours.feries[size_t(colonne)].isEmpty();
    }
    QStringList lignes;
    for (const Prise& prise : prises)
        if (prise.cadre == &montree && feries[size_t(prise.examen->position.jour)])
            lignes << Traduit("Examen un jour de congé : %1").arg(Decrire(Semestre::Enseignant, prise));
    return lignes;
}

QStringList OccupationExamens::Empechements(const Examen& examen, bool les_deux) const
{
    QStringList lignes;
    const auto dire = [&](const QString& nom, const std::vector<const Prise*>& autres) {
        for (const Prise* autre : autres) {
            QStringList examens{Decrire(Semestre::Enseignant, *autre)};
            if (les_deux)
                examens << Decrire(Semestre::Enseignant, {&examen, &montree});
            examens.sort();
            lignes << Traduit("%1 répond d'un examen au moment où il est pris ailleurs : %2")
                          .arg(contexte.noms.Traduire_Nom(nom, Noms::Enseignant), examens.join("  /  "));
        }
    };
    for (const QString& nom : examen.Noms(Semestre::Enseignant)) {
        dire(nom, Repondus_Ailleurs(nom, examen, true));
        if (Refuse(nom, examen))   // the same line whatever else changes there: who has insisted isn't asked again
            lignes << Anomalie{Anomalie::Place_Refusee, nom, {}, {}}.Texte(contexte, Dire(Quand({examen.position, {}}, montree)));
    }
    for (const QString& nom : examen.Noms(Semestre::Enseignant, true)) {
        dire(nom, Rivaux(Semestre::Enseignant, nom, examen));
        dire(nom, Repondus_Ailleurs(nom, examen, false));
    }
    lignes.removeDuplicates();
    return lignes;
}

// A shared exam has what the row of one of its classes names; in rooms apart each needs somebody.
QStringList OccupationExamens::Manques(Semestre::Qui qui, const char* phrase) const
{
    QStringList lignes;
    for (const Prise& prise : prises) {
        if (prise.cadre != &montree)
            continue;
        const auto pourvoit
            = [&](const Prise& autre) { return Partagent(qui, *prise.examen, autre) && !autre.examen->Noms(qui).isEmpty(); };
        const QStringList noms = prise.examen->Noms(qui);
        if (noms.isEmpty() && std::ranges::none_of(prises, pourvoit))
            lignes << Traduit(phrase).arg(Decrire(qui, prise));
        for (const QString& nom : noms)   // a room that is deleted leaves its exams; a teacher does not
            if (qui == Semestre::Enseignant && !contexte.annuaire.Enseignant(nom))
                lignes << Anomalie{Anomalie::Enseignant_Inconnu, nom, {}, {}}.Texte(contexte, Decrire(qui, prise));
    }
    return lignes;
}

void OccupationExamens::Retenir(const std::vector<Examen>& examens)
{
    for (const Examen& examen : examens)
        Retenir(examen, montree);
}

Moment OccupationExamens::Quand(const Examen& examen, const Cadre& cadre) const
{
    return Examens::Quand(examen, cadre.grille, cadre.debut);
}

void OccupationExamens::Ajouter(const Examen& examen)
{
    Retenir(ajoutes.emplace_back(examen), montree);
}

void OccupationExamens::Oter(const QString& classe, const Position& place)
{
    for (Prise& prise : prises)
        if (prise.cadre == &montree && prise.examen->position == place && prise.examen->Nomme(Semestre::Classe, classe))
            prise.otee = true;
}

// One whose subject was deleted keeps its row, but nobody sits it.
void OccupationExamens::Retenir(const Examen& examen, const Cadre& cadre)
{
    if (!examen.seine.Vide())
        prises.push_back({&examen, &cadre});
}

std::vector<const OccupationExamens::Prise*> OccupationExamens::Au_Moment(
    const Examen& pour, Semestre::Qui qui, const QString& nom, bool OpResp) const
{
    auto& [lues, rangs] = par_nom[{qui, OpResp}];
    for (; lues < prises.size(); ++lues)
        for (const QString& sien : prises[lues].examen->Noms(qui, OpResp))
            rangs[Base::Plier(sien)].push_back(lues);
    const Moment quand = Quand(pour, montree);
    std::vector<const Prise*> trouvees;
    for (const size_t rang : rangs.value(Base::Plier(nom.trimmed())))
        if (const Prise& prise = prises[rang]; !prise.otee && Quand(prise).Rencontre(quand))
            trouvees.push_back(&prise);
    return trouvees;
}

bool OccupationExamens::Partagent(Semestre::Qui qui, const Examen& examen, const Prise& prise) const
{
    return examen.seine.Est_Commune()   // or no moment is worked out
        && Examens::Ensemble(examen, Quand(examen, montree), *prise.examen, Quand(prise))
        && (qui != Semestre::Enseignant || !Salles_A_Part(examen, *prise.examen));
}

std::vector<const OccupationExamens::Prise*> OccupationExamens::Rivaux(Semestre::Qui qui, const QString& nom, const Examen& pour) const
{
    std::vector<const Prise*> rivaux = Au_Moment(pour, qui, nom);
    std::erase_if(rivaux, [&](const Prise* prise) { return *prise->examen == pour || Partagent(qui, pour, *prise); });
    return rivaux;
}

std::vector<const OccupationExamens::Prise*> OccupationExamens::Repondus_Ailleurs(
    const QString& enseignant, const Examen& pour, bool surveille) const
{
    std::vector<const Prise*> repondus = Au_Moment(pour, Semestre::Enseignant, enseignant, true);
    std::erase_if(repondus, [&](const Prise* prise) {
        const Seine& autre = prise->examen->seine;
        return surveille ? Base::Egaux(autre.Nom_Classe(), pour.seine.Nom_Classe()) || Partagent(Semestre::Enseignant, pour, *prise)
                         : Base::Egaux(autre.Matiere(), pour.seine.Matiere());
    });
    return repondus;
}

QSet<QString> OccupationExamens::Pris(Semestre::Qui qui, const Moment& quand) const
{
    QSet<QString> noms;
    for (const Prise& prise : prises)
        if (!prise.otee && prise.examen->position.jour == quand.jour && Quand(prise).Rencontre(quand))
            for (const QString& nom : prise.examen->Noms(qui))
                noms << Base::Plier(nom);
    return noms;
}

// Classes that share a room count together. Where seats or students are not told, nothing is known.
QString OccupationExamens::Salle_Trop_Petite(const Examen& examen) const
{
    if (!places) {
        places = Nombres_Par_Nom(contexte.base, "SELECT `Nom`, `Places` FROM `Salle`");
        effectifs = Nombres_Par_Nom(contexte.base,
            "SELECT `Nom`, coalesce(nullif((SELECT count(*) FROM `Etudiant` WHERE `Etudiant`.`Classe`=`Classe`.`Nom`), 0), `Capacite`) "
            "FROM `Classe`");
    }
    const QSet<QString> siennes = Plies(Semestre::Salle, examen);
    QSet<QString> salles;
    QMap<QString, QString> classes;   // as they are shown, by folded name
    const auto asseoir = [&](const Examen& autre) {
        salles += Plies(Semestre::Salle, autre);
        for (const QString& classe : autre.Noms(Semestre::Classe))
            classes.insert(Base::Plier(classe), contexte.noms.Traduire_Nom(classe, Noms::Classe));
    };
    asseoir(examen);
    for (const QString& salle : siennes)
        for (const Prise* prise : Au_Moment(examen, Semestre::Salle, salle))
            if (Partagent(Semestre::Salle, examen, *prise))
                asseoir(*prise->examen);
    int assises = 0, presents = 0;
    for (const QString& salle : salles)
        if (const int nombre = places->value(salle); nombre > 0)
            assises += nombre;
        else
            return {};
    for (const QString& classe : classes.keys())
        presents += effectifs.value(classe);
    return salles.isEmpty() || presents <= assises
        ? QString()
        : Traduit("Salle trop petite, %1 places pour %2 étudiants : %3")
              .arg(QString::number(assises), QString::number(presents),
                  (classes.values() << Decrire(Semestre::Classe, {&examen, &montree})).join(", "));
}

QStringList OccupationExamens::Conflits(const Examen& examen) const
{
    QStringList lignes;
    for (const Semestre::Qui qui : genres)
        lignes += Conflits(qui, examen);
    return lignes;
}

QStringList OccupationExamens::Conflits(Semestre::Qui qui, const Examen& examen) const
{
    QStringList lignes;
    for (const QString& nom : examen.seine.Vide() ? QStringList() : examen.Noms(qui))
        for (const Prise* rivale : Rivaux(qui, nom, examen))
            lignes << Dire(qui, nom, Decrire(qui, *rivale));
    return lignes;
}

QStringList OccupationExamens::Conflits(Semestre::Qui qui) const
{
    QStringList lignes;
    for (const Prise& prise : prises)
        for (const QString& nom : prise.cadre == &montree ? prise.examen->Noms(qui) : QStringList())
            for (const Prise* rivale : Rivaux(qui, nom, *prise.examen)) {
                QStringList deux{Decrire(qui, prise), Decrire(qui, *rivale)};
                deux.sort();
                lignes << Dire(qui, nom, deux.join("  /  "));
            }
    lignes.removeDuplicates();
    return lignes;
}

QString OccupationExamens::Decrire(Semestre::Qui qui, const Prise& prise) const
{
    const auto traduire = [this](const QString& nom, Noms::Genre genre) { return contexte.noms.Traduire_Nom(nom, genre); };
    const Examen& examen = *prise.examen;
    QStringList details;
    if (qui != Semestre::Classe)
        details << traduire(examen.seine.Nom_Classe(), Noms::Classe);
    details << traduire(examen.seine.Matiere(), Noms::Matiere);
    if (qui != Semestre::Salle && !examen.Salle(0).isEmpty())
        details << traduire(examen.Salle(0), Noms::Salle);
    return (details << Dire(Quand(prise))).join(", ");
}

QString OccupationExamens::Dire(const Moment& quand) const
{
    return Traduire_Jour(Position{quand.jour, 1}.Jour(), contexte.textes.langue) + ' ' + quand.date.toString("dd/MM/yyyy, ")
        + Texte_Minutes(quand.horaire.debut) + " - " + Texte_Minutes(quand.horaire.fin());
}

QString OccupationExamens::Dire(Semestre::Qui qui, const QString& nom, const QString& rivale) const
{
    switch (qui) {
    case Semestre::Enseignant:
        return Traduit("Enseignant %1 occupé par : %2").arg(contexte.noms.Traduire_Nom(nom, Noms::Enseignant), rivale);
    case Semestre::Salle: return Traduit("Salle %1 occupée par : %2").arg(contexte.noms.Traduire_Nom(nom, Noms::Salle), rivale);
    default: return Traduit("%1 : %2").arg(Traduit("Classe : %1 occupée").arg(contexte.noms.Traduire_Nom(nom, Noms::Classe)), rivale);
    }
}
