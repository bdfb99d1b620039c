#include "timetable/reports/NotesAbsences.h"

#include "common/school/Libelles.h"
#include "common/school/Pointages.h"
#include "common/school/Rattrapages.h"
#include "platform/Traduction.h"

namespace
{
// One line of the notes.
struct Note
{
    enum Genre { Absence, Remplacement, Devoir };

    Genre genre;
    QString date, debut, matiere, salle;
    QString qui;   // the teachers of a class, the classes of a teacher
    bool non_tenue = false;
};

// A stored absence or make-up session. A year holds thousands: only the columns that the notes tell of are read.
class Constat
{
public:
    static int Blocs(bool absence) { return absence ? Seine::blocs : 3; }   // a make-up session has no week B
    static int Enseignants(bool absence) { return absence ? 3 : 1; }        // and names the first teacher of each group

    static QString Colonnes(bool absence)
    {
        constexpr int premiere_matiere = 3;   // in a row of sessions
        QString noms = QStringLiteral("`DateX`, `Debut`, rowid, `Classe`, ")
            + (absence ? "0, coalesce(`Choix`, 1)" : "`ControlC`, CASE WHEN coalesce(`NewNature`, '') IN ('', '00') THEN 1 ELSE 7 END");
        for (int bloc = 0; bloc < Blocs(absence); ++bloc)
            for (int i = 0; i < colonnes_du_bloc; ++i)
                noms += ", "
                    + Base::Nom(QString::fromUtf16(ColonnesSeance::colonnes[size_t(premiere_matiere + colonnes_du_bloc * bloc + i)].nom));
        return noms;
    }

    Constat(const Ligne& ligne, bool absence)
        : absence(absence), ligne(ligne), jour(ligne.Date(DateX)), debut(ligne.Texte(Heure)), numero(ligne.Entier(Numero))
    {
    }

    // A session that was not held stands among those of absent teachers. Its own may have come: the notes say so.
    explicit Constat(const SeanceNonTenue& seance) : Constat(En_Ligne(seance), true) { non_tenue = true; }

    // By date and hour, then as they were stored.
    bool operator<(const Constat& autre) const { return std::tie(jour, debut, numero) < std::tie(autre.jour, autre.debut, autre.numero); }

    Note::Genre Genre() const { return absence ? Note::Absence : ligne.Vrai(Devoir) ? Note::Devoir : Note::Remplacement; }
    QDate Jour() const { return jour; }
    QString Debut() const { return debut; }
    QString Classe() const { return ligne.Texte(Nom_Classe); }
    bool Concerne(int bloc) const { return bloc < Blocs(absence) && ligne.Entier(Parts) & 1 << bloc && !Matiere(bloc).trimmed().isEmpty(); }
    QString Matiere(int bloc) const { return Du_Bloc(bloc, 0); }
    QString Salle(int bloc) const { return Du_Bloc(bloc, 1); }
    QString Enseignant(int bloc, int rang) const { return Du_Bloc(bloc, 2 + rang); }

    // The group of this teacher.
    int Bloc_De(const QString& enseignant) const
    {
        for (int bloc = 0; bloc < Blocs(absence); ++bloc)
            for (int rang = 0; rang < 3; ++rang)
                if (Base::Egaux(Enseignant(bloc, rang), enseignant))
                    return bloc;
        return 0;
    }

    bool absence, non_tenue = false;

private:
    enum Rang { DateX, Heure, Numero, Nom_Classe, Devoir, Parts, Premier_Bloc };   // as Colonnes lists them
    static constexpr int colonnes_du_bloc = 5;

    // As `Colonnes` reads it from `Abscence`.
    static Ligne En_Ligne(const SeanceNonTenue& seance)
    {
        const auto& [ou, seine] = seance;
        QVariantList valeurs{ou.jour, seine[Seine::Debut], 0, ou.classe, 0, Pointages::Blocs_Absents(seine)};
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            valeurs << seine.Matiere(bloc) << seine.Salle(bloc);
            for (int rang = 0; rang < 3; ++rang)
                valeurs << seine.Enseignant(bloc, rang);
        }
        const auto contenu = std::make_shared<ContenuLignes>();
        contenu->colonnes.resize(valeurs.size());
        contenu->valeurs.assign(valeurs.begin(), valeurs.end());
        contenu->nombre = 1;
        return {contenu, 0};
    }

    QString Du_Bloc(int bloc, int rang) const { return ligne.Texte(Premier_Bloc + bloc * colonnes_du_bloc + rang); }

    Ligne ligne;
    QDate jour;
    QString debut;
    int numero;
};

// Absences first, each with the text of its date. `condition` holds a "?" for each of the values; `concerne` tells the same of a session.
void Parcourir(const Contexte& contexte, const PeriodeNotes& periode, const QString& condition, const QVariantList& valeurs,
    const std::function<bool(const Seine&)>& concerne, const std::function<void(const Constat&, const QString& date)>& noter)
{
    QDate jour;
    QString date;
    for (const bool absences : {true, false}) {
        const QString sql = QStringLiteral("SELECT %1 FROM `%2` WHERE `DateX` BETWEEN ? AND ? AND (%3)")
                                .arg(Constat::Colonnes(absences), absences ? "Abscence" : "Ratrap", condition);
        std::vector<Constat> constats;
        for (const Ligne& ligne : contexte.base.Lire(sql, QVariantList{periode.premier, periode.dernier} + valeurs))
            constats.emplace_back(ligne, absences);
        if (absences)
            for (const SeanceNonTenue& seance : Pointages::Non_Tenues(contexte, periode.premier, periode.dernier))
                if (concerne(seance.seine))
                    constats.emplace_back(seance);
        std::sort(constats.begin(), constats.end());   // the database would copy each of these wide rows to sort them
        for (const Constat& constat : constats) {
            if (const QDate lu = constat.Jour(); std::exchange(jour, lu) != lu)
                date = jour.toString("dd/MM/yyyy");
            noter(constat, date);
        }
    }
}

// Names as the notes show them, each looked up once.
class NomsMontres
{
public:
    NomsMontres(const Contexte& contexte, bool titres) : contexte(contexte), titres(titres) {}

    QString Matiere(const QString& nom)
    {
        QString& montre = matieres[nom];
        return montre.isEmpty() ? montre = contexte.noms.Traduire_Nom(nom, Noms::Matiere) : montre;
    }

    QString Classe(const QString& nom) const { return contexte.noms.Traduire_Nom(nom, Noms::Classe); }

    // Without a room a blank, which keeps the column.
    QString Salle(const QString& nom) const { return nom.isEmpty() ? QStringLiteral(" ") : contexte.noms.Traduire_Nom(nom, Noms::Salle); }

    // " Haddad\ Sassi ": a blank stands for a teacher who is not there.
    QString Enseignants(const Constat& constat, int bloc)
    {
        QString tous = Enseignant(constat.Enseignant(bloc, 0));
        for (int rang = 1; rang < Constat::Enseignants(constat.absence); ++rang) {
            const QString nom = constat.Enseignant(bloc, rang);
            tous += nom.isEmpty() ? QStringLiteral(" ") : '\\' + Enseignant(nom);
        }
        return tous;
    }

private:
    QString Enseignant(const QString& nom)
    {
        QString& montre = enseignants[nom];
        if (montre.isEmpty()) {
            const QString titre = titres ? Traduit(contexte.noms.Titre(nom)) : QString();
            montre = titre + ' ' + contexte.noms.Traduire_Nom(nom, Noms::Enseignant);
        }
        return montre;
    }

    const Contexte& contexte;
    const bool titres;
    QHash<QString, QString> matieres, enseignants;
};

// Several teachers as they are read. In the notes a "\" parts them, since a name may hold a "/".
QString Qui(const Note& note)
{
    QString noms = QString(note.qui).replace('\\', '/');
    while (note.non_tenue && noms.endsWith(' '))
        noms.chop(1);
    return note.non_tenue ? noms + " – " + Traduit("Non tenue") : noms;
}

// The letter program counts on the blanks after "Absence".
QStringList Une_Colonne(const std::vector<Note>& notes, int blancs)
{
    const QString mots[] = {Traduit("Absence ") + QString(blancs, ' '), Traduit("Remplacement "), Traduit("Devoir Surveillé ")};
    QStringList lignes;
    for (const Note& note : notes)
        lignes << QStringList{mots[note.genre], note.date, note.debut, note.matiere, note.salle, Qui(note)}.join('\t');
    return lignes;
}

// A make-up session names one teacher only.
std::vector<Rattrapee<Note>> Associer(const std::vector<Note>& notes, bool grouper)
{
    std::vector<const Note*> associees;
    QString derniere;
    for (const Note& note : notes) {
        const QString seance = QStringList{QString::number(note.genre), note.date, note.debut, note.matiere, note.salle}.join('\t');
        const bool repetee = std::exchange(derniere, seance) == seance;
        if (note.genre != Note::Devoir && !note.matiere.isEmpty() && !(grouper && repetee))
            associees.push_back(&note);
    }
    return Associer_Rattrapages(
        associees, [](const Note& note) { return Base::Plier(note.matiere + '\t' + note.qui.section('\\', 0, 0).trimmed()); },
        [](const Note& note) { return std::pair(note.date, note.debut); });
}

QStringList Deux_Colonnes(const std::vector<Note>& notes, bool grouper)
{
    constexpr int plus_longue_matiere = 30;
    const Note aucune{};
    QStringList lignes;
    for (const Rattrapee<Note>& paire : Associer(notes, grouper)) {
        const Note& absence = paire.absence ? *paire.absence : aucune;
        const Note& remplacement = paire.rattrapage ? *paire.rattrapage : aucune;
        const Note& seance = paire.absence ? absence : remplacement;
        QStringList champs{absence.date, absence.debut, seance.matiere.left(plus_longue_matiere), absence.salle, Qui(seance).trimmed(),
            remplacement.date, remplacement.debut, remplacement.salle};
        std::ranges::replace(champs, QString(), QStringLiteral("........"));
        lignes << champs.join('\t');
    }
    return lignes;
}

// `autre`: what the last column tells beside a class or a teacher.
QStringList Tete(const Textes& textes, const QString& qui, const PeriodeNotes& periode, const char* autre, bool deux_colonnes)
{
    QString colonnes;
    for (const char* mot : {"Date", "Heure", "Matière", "Salle", autre})
        colonnes += '\t' + Traduit(mot);
    if (deux_colonnes)
        colonnes = colonnes.mid(1) + '\t' + Traduit("Remplacée le") + '\t' + Traduit("Heure") + '\t' + Traduit("Salle");
    const QString dates = Traduit(" du : ") + periode.Montrer(periode.premier, textes.langue) + Traduit(" au: ")
        + periode.Montrer(periode.dernier, textes.langue);
    return {"  " + Traduit("Absences et Remplacements ") + qui + '\t' + dates, colonnes};
}
}

QStringList NotesAbsences::Notes_Classe(const Contexte& contexte, const std::optional<QString>& classe) const
{
    NomsMontres noms(contexte, titres);
    std::vector<Note> notes;
    const auto noter = [&](const Constat& constat, const QString& date) {
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (!constat.Concerne(bloc))
                continue;
            notes.push_back({
                .genre = constat.Genre(),
                .date = date,
                .debut = constat.Debut(),
                .matiere = noms.Matiere(constat.Matiere(bloc)) + (classe ? QString() : " / " + noms.Classe(constat.Classe())),
                .salle = noms.Salle(constat.Salle(bloc)),
                .qui = noms.Enseignants(constat, bloc),
                .non_tenue = constat.non_tenue,
            });
        }
    };
    const auto de_la_classe = [&](const Seine& seine) { return !classe || Base::Egaux(seine.Nom_Classe(), *classe); };
    Parcourir(contexte, periode, classe ? "`Classe`=?" : "1=1", classe ? QVariantList{*classe} : QVariantList(), de_la_classe, noter);

    const Textes& textes = contexte.textes;
    const QString qui
        = classe ? Traduit("de la Classe ") + contexte.noms.Traduire_Nom(*classe, Noms::Classe) : ' ' + Traduit("Toutes les Classes ");
    return Tete(textes, qui, periode, "Enseignant", deux_colonnes)
        + (deux_colonnes ? Deux_Colonnes(notes, grouper) : Une_Colonne(notes, 5));
}

QStringList NotesAbsences::Notes_Enseignant(const Contexte& contexte, const QString& enseignant, const QString& titre) const
{
    NomsMontres noms(contexte, titres);
    std::vector<Note> notes;
    const auto noter = [&](const Constat& constat, const QString& date) {
        const int bloc = constat.Bloc_De(enseignant);
        const Note note{constat.Genre(), date, constat.Debut(), noms.Matiere(constat.Matiere(bloc)), noms.Salle(constat.Salle(bloc)),
            constat.Classe(), constat.non_tenue};
        // Of a session that several classes attend, one line.
        if (!grouper || notes.empty()
            || std::tie(notes.back().genre, notes.back().date, notes.back().debut, notes.back().matiere)
                != std::tie(note.genre, note.date, note.debut, note.matiere))
            notes.push_back(note);
        else
            notes.back().qui += '\\' + note.qui;
    };
    QStringList egalites;
    for (const QString& colonne : ColonnesSeance::Enseignants())
        egalites << Base::Nom(colonne) + "=?";
    if (!enseignant.isEmpty())   // "" stands in every column that is not used
        Parcourir(
            contexte, periode, egalites.join(" OR "), QVariantList(egalites.size(), enseignant),
            [&](const Seine& seine) { return seine.Nomme_Enseignant(enseignant); }, noter);
    const Libelles libelles(contexte);
    for (Note& note : notes) {
        QStringList classes = note.qui.split('\\');
        classes.sort();   // an absence begins with the class on whose week it was noted
        note.qui = libelles.Reunir_Classes(classes, false);
    }

    const Textes& textes = contexte.textes;
    return Tete(textes, ' ' + titre, periode, "Classe", deux_colonnes)
        + (deux_colonnes ? Deux_Colonnes(notes, grouper) : Une_Colonne(notes, 6));
}
