#include "timetable/reports/NotesAbsences.h"

#include <deque>

namespace
{
// One line of the notes.
struct Note
{
    enum Genre { Absence, Remplacement, Devoir };

    Genre genre;
    QString date, debut, matiere, salle;
    QString qui;   // the teachers of a class, the class of a teacher
};

// A stored absence or make-up session.
struct Constat
{
    Note::Genre genre;
    QString classe, date;
    Seine seine;
    int parts;   // a bit for each block that it concerns
};

// Absences first. `condition` holds a "?" for each of the values.
void Parcourir(const Base& base, const PeriodeNotes& periode, const QString& condition, const QVariantList& valeurs,
    const std::function<void(const Constat&)>& noter)
{
    const int date = int(ColonnesSeance::colonnes.size()), detail = date + 1;
    for (const bool absences : {true, false}) {
        const QString table = absences ? "Abscence" : "Ratrap";
        const QString sql
            = QStringLiteral("SELECT %1, `DateX`, %2 FROM `%3` WHERE `DateX` BETWEEN ? AND ? AND (%4) "
                             "ORDER BY `DateX`, `Debut`, rowid")
                  .arg(ColonnesSeance::Liste(base, table), absences ? "coalesce(`Choix`, 1)" : "`ControlC`", table, condition);
        QDate jour;
        Constat constat{};
        for (const Ligne& ligne : base.Lire(sql, QVariantList{periode.premier, periode.dernier} + valeurs)) {
            if (const QDate lu = ligne.Date(date); std::exchange(jour, lu) != lu)
                constat.date = jour.toString("dd/MM/yyyy");
            constat.genre = absences ? Note::Absence : ligne.Vrai(detail) ? Note::Devoir : Note::Remplacement;
            constat.classe = ligne.Texte(0);
            constat.seine = ColonnesSeance::Lire(ligne);
            constat.parts = absences ? ligne.Entier(detail) : constat.seine.Forme().code == CodeSemaine::Entiere ? 0b1 : 0b111;
            noter(constat);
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

    // " Haddad\ Sassi ": a blank stands for a teacher who is not there.
    QString Enseignants(const Seine& seine, int bloc, int nombre)
    {
        QString tous = Enseignant(seine.Enseignant(bloc));
        for (int rang = 1; rang < nombre; ++rang) {
            const QString& nom = seine.Enseignant(bloc, rang);
            tous += nom.isEmpty() ? QStringLiteral(" ") : '\\' + Enseignant(nom);
        }
        return tous;
    }

private:
    QString Enseignant(const QString& nom)
    {
        QString& montre = enseignants[nom];
        if (montre.isEmpty()) {
            const QString titre = titres ? contexte.textes.Traduire_Mot(contexte.noms.Titre(nom)) : QString();
            montre = titre + ' ' + contexte.noms.Traduire_Nom(nom, Noms::Enseignant);
        }
        return montre;
    }

    const Contexte& contexte;
    const bool titres;
    QHash<QString, QString> matieres, enseignants;
};

// The letter program counts on the blanks after "Absence".
QStringList Une_Colonne(const Textes& textes, const std::vector<Note>& notes, int blancs)
{
    const QString mots[] = {textes.Traduire_Mot("Absence ") + QString(blancs, ' '), textes.Traduire_Mot("Remplacement "),
        textes.Traduire_Mot("Devoir Surveillé ")};
    QStringList lignes;
    for (const Note& note : notes)
        lignes << QStringList{mots[note.genre], note.date, note.debut, note.matiere, note.salle, note.qui}.join('\t');
    return lignes;
}

struct Paire
{
    const Note *absence, *remplacement;
};

// A make-up session stands beside the first absence of its subject and teacher that has none yet. It names one teacher only.
std::vector<Paire> Apparier_Remplacements(const std::vector<Note>& notes, bool grouper)
{
    std::vector<Paire> paires;
    QHash<QString, std::deque<size_t>> ouvertes;
    QString derniere;
    for (const Note& note : notes) {
        const QString seance = QStringList{QString::number(note.genre), note.date, note.debut, note.matiere, note.salle}.join('\t');
        const bool repetee = std::exchange(derniere, seance) == seance;
        if (note.genre == Note::Devoir || note.matiere.isEmpty() || (grouper && repetee))
            continue;
        std::deque<size_t>& attente = ouvertes[Base::Plier(note.matiere + '\t' + note.qui.section('\\', 0, 0).trimmed())];
        if (note.genre == Note::Absence) {
            attente.push_back(paires.size());
            paires.push_back({&note, nullptr});
        } else if (attente.empty()) {
            paires.push_back({nullptr, &note});
        } else {
            paires[attente.front()].remplacement = &note;
            attente.pop_front();
        }
    }
    return paires;
}

QStringList Deux_Colonnes(const std::vector<Note>& notes, bool grouper)
{
    constexpr int plus_longue_matiere = 30;
    const Note aucune{};
    QStringList lignes;
    for (const Paire& paire : Apparier_Remplacements(notes, grouper)) {
        const Note& absence = paire.absence ? *paire.absence : aucune;
        const Note& remplacement = paire.remplacement ? *paire.remplacement : aucune;
        const Note& seance = paire.absence ? absence : remplacement;
        QStringList champs{absence.date, absence.debut, seance.matiere.left(plus_longue_matiere), absence.salle, seance.qui.trimmed(),
            remplacement.date, remplacement.debut, remplacement.salle};
        std::ranges::replace(champs, QString(), QStringLiteral("........"));
        lignes << champs.join('\t');
    }
    return lignes;
}

QStringList Tete(const Textes& textes, const QString& qui, const PeriodeNotes& periode)
{
    const QString dates
        = textes.Traduire_Mot(" du : ") + periode.Premier(textes.langue) + textes.Traduire_Mot(" au: ") + periode.Dernier(textes.langue);
    return {"  " + textes.Traduire_Mot("Absences et Remplacements ") + qui + '\t' + dates, QString()};
}
}

QStringList NotesAbsences::Notes_Classe(const Contexte& contexte, const std::optional<QString>& classe) const
{
    NomsMontres noms(contexte, titres);
    std::vector<Note> notes;
    const auto noter = [&](const Constat& constat) {
        const Seine& seine = constat.seine;
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (!(constat.parts & 1 << bloc) || seine.Matiere(bloc).trimmed().isEmpty())
                continue;
            notes.push_back({
                .genre = constat.genre,
                .date = constat.date,
                .debut = seine[Seine::Debut],
                .matiere = noms.Matiere(seine.Matiere(bloc)) + (classe ? QString() : " / " + constat.classe),
                .salle = " (" + seine.Salle(bloc) + " ) ",
                .qui = noms.Enseignants(seine, bloc, constat.genre == Note::Absence ? 3 : 1),
            });
        }
    };
    Parcourir(contexte.base, periode, classe ? "`Classe`=?" : "1=1", classe ? QVariantList{*classe} : QVariantList(), noter);

    const Textes& textes = contexte.textes;
    const QString qui = classe ? textes.Traduire_Mot("de la Classe ") + contexte.noms.Traduire_Nom(*classe, Noms::Classe)
                               : ' ' + textes.Traduire_Mot("Toutes les Classes ");
    return Tete(textes, qui, periode) + (deux_colonnes ? Deux_Colonnes(notes, grouper) : Une_Colonne(textes, notes, 5));
}

QStringList NotesAbsences::Notes_Enseignant(const Contexte& contexte, const QString& enseignant, const QString& titre) const
{
    NomsMontres noms(contexte, titres);
    std::vector<Note> notes;
    const auto noter = [&](const Constat& constat) {
        if (grouper && !notes.empty() && notes.back().genre == constat.genre && notes.back().date == constat.date)
            return;
        const Seine& seine = constat.seine;
        notes.push_back({constat.genre, constat.date, seine[Seine::Debut], noms.Matiere(seine.Matiere()), seine.Salle(), constat.classe});
    };
    QStringList egalites;
    for (const QString& colonne : ColonnesSeance::Enseignants())
        egalites << Base::Nom(colonne) + "=?";
    if (!enseignant.isEmpty())   // "" stands in every column that is not used
        Parcourir(contexte.base, periode, egalites.join(" OR "), QVariantList(egalites.size(), enseignant), noter);

    const Textes& textes = contexte.textes;
    return Tete(textes, ' ' + titre, periode) + (deux_colonnes ? Deux_Colonnes(notes, grouper) : Une_Colonne(textes, notes, 6));
}
