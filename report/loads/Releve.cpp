#include "report/loads/Releve.h"

#include "common/school/Libelles.h"

#include <deque>

namespace Rapports
{
namespace
{
// Sets of blocks, a bit for each.
constexpr unsigned premier_groupe = 1, semaine_A = 7;

QString Cle_Seance(int tranche, bool commune, const QString& classe, const QString& matiere, const QString& enseignant)
{
    return Base::Plier(QStringList{QString::number(tranche), QString::number(commune), classe, matiere, enseignant}.join('\t'));
}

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
}

std::vector<Paire> Associer_Rattrapages(const std::vector<Constat>& constats)
{
    std::vector<Paire> paires;
    QHash<QString, std::deque<size_t>> ouvertes;
    for (const Constat& constat : constats) {
        if (constat.genre == Constat::Devoir)
            continue;
        std::deque<size_t>& attente = ouvertes[constat.matiere + '\t' + constat.autre];
        if (constat.genre == Constat::Absence) {
            attente.push_back(paires.size());
            paires.push_back({.absence = &constat});
        } else if (attente.empty()) {
            paires.push_back({.rattrapage = &constat});
        } else {
            paires[attente.front()].rattrapage = &constat;
            attente.pop_front();
        }
    }
    return paires;
}

Releve::Releve(Lecture& lecture, const ChoixAbsences& choix, bool comme_prevu) : lecture(lecture), choix(choix), comme_prevu(comme_prevu)
{
    if (choix.Absences)
        absences = Lire(Lecture::Abscence);
    if (choix.Rattrapages || choix.DS)
        rattrapages = Lire(Lecture::Ratrap);
}

void Releve::Noter_Service(ClassesParPlace& classes, const Service& service, const QDate& date)
{
    for (const QString& enseignant : service.enseignants)
        classes[{service.tranche, service.place, date, Base::Plier(enseignant)}] << service.classe;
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
    Table table{lecture.Seances(quelle, Condition_Nom().Et("`DateX` BETWEEN ? AND ?", {choix.periode.debut, choix.periode.fin})), {}, {}};
    for (size_t rang = 0; rang < table.seances.size(); ++rang) {
        const Seine& seine = table.seances[rang].seine;
        for (const QString& nom : choix.qui == ChoixAbsences::Classes ? QStringList{seine.Nom_Classe()} : seine.Enseignants())
            if (std::vector<size_t>& rangs = table.par_nom[Base::Plier(nom)]; rangs.empty() || rangs.back() != rang)
                rangs.push_back(rang);
    }
    for (std::vector<size_t>& rangs : table.par_nom)
        std::ranges::stable_sort(
            rangs, {}, [&](size_t rang) { return std::tie(table.seances[rang].date, table.seances[rang].seine[Seine::Debut]); });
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
            Constat constat = de_classe ? Ligne_Classe(genre, seance, bloc) : Ligne_Enseignant(genre, seance, bloc, nom);
            // A common session is stored once for each of its classes.
            if (!lecture.generales.Grouper || constats.empty() || !Meme_Seance(constats.back(), constat))
                constats.push_back(std::move(constat));
        }
    };

    for (const size_t rang : absences.par_nom.value(Base::Plier(nom))) {
        const SeanceLue& seance = absences.seances[rang];
        noter(Constat::Absence, seance, de_classe ? Groupes_Manques(seance) : Blocs_Manques(seance, nom));
    }
    for (const size_t rang : rattrapages.par_nom.value(Base::Plier(nom))) {
        const SeanceLue& seance = rattrapages.seances[rang];
        const unsigned groupes = seance.seine[Seine::Code] == u"00" ? premier_groupe : semaine_A;
        if (const std::optional<Constat::Genre> genre = Genre_Rattrapage(seance))
            noter(*genre, seance, de_classe ? groupes : Bloc_Rattrape(seance, nom));
    }
    return constats;
}

Constat Releve::Ligne_Classe(Constat::Genre genre, const SeanceLue& seance, int bloc)
{
    const QString& enseignant = seance.seine.Enseignant(bloc);
    return {
        .genre = genre,
        .seance = &seance,
        .horaire = seance.Horaire(),
        .matiere = seance.seine.Matiere(bloc),
        .salle = lecture.Traduire_Nom(seance.seine.Salle(bloc), Noms::Salle),
        .autre = lecture.Titre(enseignant) + ' ' + lecture.Traduire_Nom(enseignant, Noms::Enseignant),
    };
}

Constat Releve::Ligne_Enseignant(Constat::Genre genre, const SeanceLue& seance, int bloc, const QString& nom)
{
    const QString classes = Classe_Ligne(genre, seance, comme_prevu ? nom : seance.seine.Enseignant(bloc));
    return {
        .genre = genre,
        .seance = &seance,
        .horaire = seance.Horaire(),
        .matiere = seance.seine.Matiere(bloc),
        .salle = lecture.Traduire_Nom(seance.seine.Salle(bloc), Noms::Salle),
        .autre = classes.isEmpty() ? lecture.Nom_Classe(seance.seine.Nom_Classe()) : classes,
    };
}

// "" stands for the class of the row.
QString Releve::Classe_Ligne(Constat::Genre genre, const SeanceLue& seance, const QString& enseignant)
{
    if (!comme_prevu && !seance.seine.Est_Commune())
        return {};
    if (!comme_prevu && !lecture.generales.Grouper)
        return lecture.Nom_Classe(lecture.Categorie_Groupe(seance.seine.Nom_Classe()));
    const QStringList notees = Classes_Notees(genre == Constat::Absence ? absences : rattrapages, seance, enseignant);
    if (genre == Constat::Absence) {
        // An absence is often stored for one of the classes only. But another session may have taken the place of the missed one.
        const QStringList prevues = Classes_Prevues(seance.tranche, Place_Actuelle(seance, enseignant), enseignant);
        if (Noms_Plies(prevues).contains(Noms_Plies(notees)))
            return Joindre(prevues);
    }
    return Joindre(notees);
}

// Those of the rows that tell of the same session on the same day.
QStringList Releve::Classes_Notees(Table& table, const SeanceLue& seance, const QString& enseignant)
{
    if (!table.classes) {
        table.classes.emplace();
        for (const SeanceLue& autre : table.seances)
            Noter_Service(*table.classes, {autre.tranche, autre.seine[Seine::Debut], autre.seine.Nom_Classe(), autre.seine.Enseignants()},
                autre.date);
    }
    return table.classes->value({seance.tranche, seance.seine[Seine::Debut], seance.date, Base::Plier(enseignant)});
}

void Releve::Lire_Emplois()
{
    if (classes_emplois)
        return;
    classes_emplois.emplace();
    for (const Service& service : lecture.Services(Condition_Nom())) {
        Noter_Service(*classes_emplois, service);
        for (const QString& nom : service.enseignants)
            places[Cle_Seance(service.tranche, service.commune, service.classe, service.matiere, nom)] << service.place;
    }
}

// A session that was missed may have moved since, first of all within its row.
QString Releve::Place_Actuelle(const SeanceLue& absence, const QString& enseignant)
{
    Lire_Emplois();
    const Seine& seine = absence.seine;
    const QStringList siennes
        = places.value(Cle_Seance(absence.tranche, seine.Est_Commune(), seine.Nom_Classe(), seine.Matiere(), enseignant));
    for (const QString& voulue : {absence.Place(), absence.code + ' '})
        for (const QString& place : siennes)
            if (place.startsWith(voulue))
                return place;
    return siennes.value(0, absence.Place());
}

QStringList Releve::Classes_Prevues(int tranche, const QString& place, const QString& enseignant)
{
    Lire_Emplois();
    return classes_emplois->value({tranche, place, {}, Base::Plier(enseignant)});
}

QString Releve::Joindre(const QStringList& classes)
{
    if (classes.size() <= 1)
        return lecture.Nom_Classe(classes.value(0));
    const auto categorie = [this](const QString& classe) { return lecture.Categorie_Groupe(classe); };
    QString jointes;
    for (const QString& classe : Noms_Distincts(classes))
        jointes = Libelles::Ajouter_Classe(jointes, lecture.Nom_Classe(classe), lecture.generales.Grouper, categorie);
    return jointes;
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
