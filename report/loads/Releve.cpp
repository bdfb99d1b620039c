#include "report/loads/Releve.h"

#include "common/school/Pointages.h"

namespace Rapports
{
namespace
{
// Sets of blocks, a bit for each.
constexpr unsigned premier_groupe = 1, semaine_A = 7;

// An absence of "the whole class" names only the teachers who were away: the groups of the others had their session.
unsigned Groupes_Manques(const SeanceLue& absence)
{
    unsigned nommes = 0;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        for (int rang = 0; rang < 3; ++rang)
            if (!absence.seine.Enseignant(bloc, rang).isEmpty())
                nommes |= 1u << bloc;
    const unsigned notes = unsigned(absence.Choix);
    return nommes & notes ? nommes & notes : notes;
}

unsigned Premier(unsigned blocs)
{
    return blocs & -blocs;
}

// When several groups missed their session, each teacher missed his own: once, however many he had together. Merged sessions were
// once recorded whole, as their first group.
unsigned Blocs_Manques(const SeanceLue& absence, const QString& enseignant)
{
    const unsigned siens = absence.Blocs_De(enseignant), notes = unsigned(absence.Choix);
    if (siens & notes)
        return Premier(siens & notes);
    return absence.seine.Forme().code == CodeSemaine::Fusionnee ? Premier(siens) : notes;
}

// A make-up session is one line of a teacher: the first group that he takes.
unsigned Bloc_Rattrape(const SeanceLue& rattrapage, const QString& enseignant)
{
    const unsigned siens = rattrapage.Blocs_De(enseignant);
    return siens ? Premier(siens) : premier_groupe;
}

bool Meme_Seance(const Constat& a, const Constat& b)
{
    return a.genre == b.genre && a.seance->date == b.seance->date && a.horaire == b.horaire && a.matiere == b.matiere && a.salle == b.salle;
}

// Those of the rows that tell of the same session. What was recorded on a date is known by its start: several sessions may stand in one
// row of the grid.
QStringList Classes(const std::vector<const SeanceLue*>& seances, const SeanceLue& voulue)
{
    QStringList classes;
    for (const SeanceLue* seance : seances)
        if (seance->tranche == voulue.tranche && seance->seine[Seine::Debut] == voulue.seine[Seine::Debut]
            && (seance->date.isValid() ? seance->date == voulue.date : seance->code == voulue.code))
            classes << seance->seine.Nom_Classe();
    return classes;
}
}

const std::vector<const SeanceLue*>& Releve::Table::De(const QString& nom) const
{
    static const std::vector<const SeanceLue*> aucune;
    const auto siennes = par_nom.find(Base::Plier(nom));
    return siennes == par_nom.end() ? aucune : *siennes;
}

std::vector<Rattrapee<Constat>> Associer_Rattrapages(const std::vector<Constat>& constats)
{
    std::vector<const Constat*> associes;
    for (const Constat& constat : constats)
        if (constat.genre != Constat::Devoir)
            associes.push_back(&constat);
    return ::Associer_Rattrapages(
        associes, [](const Constat& constat) { return constat.matiere + '\t' + constat.autre; },
        [](const Constat& constat) { return std::pair(constat.seance->date, constat.horaire); });
}

Releve::Releve(Lecture& lecture, const ChoixAbsences& choix, bool comme_prevu) : lecture(lecture), choix(choix), comme_prevu(comme_prevu)
{
    if (choix.Absences)
        absences = Lire(Lecture::Abscence);
    if (choix.Rattrapages || choix.DS)
        rattrapages = Lire(Lecture::Ratrap);
}

// For one name only its rows are read.
Condition Releve::Condition_Nom() const
{
    if (choix.noms.size() != 1)
        return {};
    return Condition().Parmi(
        choix.qui == ChoixAbsences::Classes ? QStringList{"Classe"} : ColonnesSeance::Enseignants(), choix.noms.first());
}

Releve::Table Releve::Lire(Lecture::Table quelle) const
{
    Condition condition = Condition_Nom();
    if (quelle != Lecture::Emplois)
        condition.Et("`DateX` BETWEEN ? AND ?", {choix.periode.debut, choix.periode.fin});
    Table table{lecture.Seances(quelle, condition), {}};
    const QString enseignant = choix.qui == ChoixAbsences::Enseignants && choix.noms.size() == 1 ? choix.noms.first() : QString();
    if (quelle == Lecture::Abscence)
        for (const auto& [ou, seine] : Pointages::Non_Tenues(lecture.contexte, choix.periode.debut, choix.periode.fin, enseignant))
            table.seances.push_back({.seine = seine,
                .code = ou.position.Code(),
                .tranche = ou.tranche,
                .date = ou.jour,
                .Choix = Pointages::Blocs_Absents(seine),
                .non_tenue = true});
    for (const SeanceLue& seance : table.seances)
        for (const QString& nom : choix.qui == ChoixAbsences::Classes ? QStringList{seance.seine.Nom_Classe()} : seance.seine.Enseignants())
            if (std::vector<const SeanceLue*>& siennes = table.par_nom[Base::Plier(nom)]; siennes.empty() || siennes.back() != &seance)
                siennes.push_back(&seance);
    for (std::vector<const SeanceLue*>& siennes : table.par_nom)
        std::ranges::stable_sort(siennes, {}, [](const SeanceLue* seance) { return std::tie(seance->date, seance->seine[Seine::Debut]); });
    return table;
}

// Without "DS" a teacher's tests count as make-up sessions, and those of a class are left out.
std::optional<Constat::Genre> Releve::Genre_Rattrapage(const SeanceLue& seance) const
{
    if (choix.DS && seance.ControlC == true)
        return Constat::Devoir;
    if (choix.Rattrapages && (choix.qui == ChoixAbsences::Enseignants || seance.ControlC == false))
        return Constat::Remplacement;
    return {};
}

std::vector<Constat> Releve::Lister(const QString& nom)
{
    const bool de_classe = choix.qui == ChoixAbsences::Classes;
    std::vector<Constat> constats;
    const auto noter = [&](Constat::Genre genre, const SeanceLue& seance, unsigned blocs) {
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (!(blocs & 1u << bloc) || !seance.A_Matiere(bloc))
                continue;
            Constat constat = Ligne(genre, seance, bloc, nom);
            // A common session is stored once for each of its classes.
            if ((!comme_prevu && !lecture.generales.Grouper) || constats.empty() || !Meme_Seance(constats.back(), constat))
                constats.push_back(std::move(constat));
        }
    };

    for (const SeanceLue* seance : absences.De(nom))
        noter(Constat::Absence, *seance, de_classe ? Groupes_Manques(*seance) : Blocs_Manques(*seance, nom));
    for (const SeanceLue* seance : rattrapages.De(nom)) {
        const unsigned groupes = seance->seine[Seine::Code] == u"00" ? premier_groupe : semaine_A;
        if (const std::optional<Constat::Genre> genre = Genre_Rattrapage(*seance))
            noter(*genre, *seance, de_classe ? groupes : Bloc_Rattrape(*seance, nom));
    }
    return constats;
}

Constat Releve::Ligne(Constat::Genre genre, const SeanceLue& seance, int bloc, const QString& nom)
{
    const Seine& seine = seance.seine;
    const QString& enseignant = seine.Enseignant(bloc);
    QString autre = choix.qui == ChoixAbsences::Classes
        ? lecture.Titre(enseignant) + ' ' + lecture.Traduire_Nom(enseignant, Noms::Enseignant)
        : Classe_Ligne(genre, seance, comme_prevu ? nom : enseignant);
    if (autre.isEmpty())
        autre = lecture.Nom_Classe(seine.Nom_Classe());
    return {genre, &seance, seance.Horaire(), seine.Matiere(bloc), lecture.Traduire_Nom(seine.Salle(bloc), Noms::Salle), autre};
}

// "" stands for the class of the row.
QString Releve::Classe_Ligne(Constat::Genre genre, const SeanceLue& seance, const QString& enseignant)
{
    if (!comme_prevu && !seance.seine.Est_Commune())
        return {};
    if (!comme_prevu && !lecture.generales.Grouper)
        return lecture.Nom_Classe(lecture.Categorie_Groupe(seance.seine.Nom_Classe()));
    const QStringList notees = Classes_Notees(genre, seance, enseignant);
    if (genre == Constat::Absence) {
        // An absence is often stored for one of the classes only. But another session may have taken the place of the missed one.
        const QStringList prevues = Classes_Prevues(Place_Actuelle(seance, enseignant), enseignant);
        const auto prevue = [&](const QString& notee) {
            return std::ranges::any_of(prevues, [&](const QString& classe) { return Base::Egaux(classe, notee); });
        };
        if (std::ranges::all_of(notees, prevue))
            return Joindre(prevues);
    }
    return Joindre(notees);
}

const std::vector<const SeanceLue*>& Releve::Emplois_De(const QString& enseignant)
{
    if (!emplois)
        emplois = Lire(Lecture::Emplois);
    return emplois->De(enseignant);
}

// A session that was missed may have moved since, first of all within its row.
const SeanceLue& Releve::Place_Actuelle(const SeanceLue& absence, const QString& enseignant)
{
    const SeanceLue* actuelle = nullptr;
    std::pair<bool, bool> meilleure;
    for (const SeanceLue* seance : Emplois_De(enseignant)) {
        const Seine &ici = seance->seine, &manquee = absence.seine;
        if (seance->tranche != absence.tranche || !Base::Egaux(ici.Nom_Classe(), manquee.Nom_Classe())
            || !Base::Egaux(ici.Matiere(), manquee.Matiere()) || ici.Est_Commune() != manquee.Est_Commune())
            continue;
        const bool meme_rangee = seance->code == absence.code;
        const std::pair place(meme_rangee, meme_rangee && ici[Seine::Debut] == manquee[Seine::Debut]);
        if (!actuelle || place > meilleure) {
            actuelle = seance;
            meilleure = place;
        }
    }
    return actuelle ? *actuelle : absence;
}

QStringList Releve::Classes_Prevues(const SeanceLue& seance, const QString& enseignant)
{
    return Classes(Emplois_De(enseignant), seance);
}

QStringList Releve::Classes_Notees(Constat::Genre genre, const SeanceLue& seance, const QString& enseignant) const
{
    return Classes((genre == Constat::Absence ? absences : rattrapages).De(enseignant), seance);
}

QString Releve::Joindre(const QStringList& classes)
{
    if (classes.size() <= 1)
        return lecture.Nom_Classe(classes.value(0));
    QStringList noms = Noms_Distincts(classes);
    if (lecture.generales.Grouper || lecture.generales.Gr_Classe)
        return libelles.Reunir_Classes(noms, false);
    for (QString& nom : noms)
        nom = lecture.Nom_Classe(nom);
    return noms.join("/ ");
}

bool Releve::Parcourir(const Suivi& suivi, const std::function<void(const QString& nom)>& travail) const
{
    const int total = int(choix.noms.size());
    const auto genre = choix.qui == ChoixAbsences::Enseignants ? Noms::Enseignant : Noms::Classe;
    for (int rang = 1; rang <= total; ++rang) {
        if (suivi && !suivi(rang, total, lecture.Traduire_Nom(choix.noms[rang - 1], genre)))
            return false;
        travail(choix.noms[rang - 1]);
    }
    return true;
}
}
