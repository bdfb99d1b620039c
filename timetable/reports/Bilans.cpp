#include "timetable/reports/Bilans.h"

#include "common/run/Numerotes.h"
#include "common/school/Annuaire.h"
#include "common/sessions/SeancesDonnees.h"
#include "platform/Traduction.h"
#include "timetable/conflicts/SeancesPrevues.h"
#include "timetable/loads/TextesCharge.h"

#include <QSet>

#include <cmath>

namespace
{
using Seines = std::vector<Seine>;

// What is held in one room is one session. Without a room, so is what the same teachers begin together.
QString Lieu(const Seine& seine, int bloc)
{
    const QString equipe = seine.Texte_Enseignants(bloc);
    const QString sans_salle = seine[Seine::Debut] + '\t' + (equipe.isEmpty() ? seine.Nom_Classe() + QString::number(bloc) : equipe);
    return Base::Plier(seine.Salle(bloc).isEmpty() ? sans_salle : seine.Salle(bloc));
}

int Compter_Seances(const Seines& seances)
{
    QSet<QString> lieux;
    for (const Seine& seine : seances)
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            // A blank stands in a free group; where the subject is still to be chosen, there is a teacher.
            if (!seine.Matiere(bloc).trimmed().isEmpty() || !seine.Texte_Enseignants(bloc).isEmpty())
                lieux.insert(Lieu(seine, bloc));
    return int(lieux.size());
}

QSet<QString> Enseignants(const Seines& seances)
{
    QSet<QString> noms;
    for (const Seine& seine : seances)
        for (const QString& nom : seine.Enseignants())
            noms.insert(Base::Plier(nom));
    return noms;
}

// The groups that had none of their teachers. Each of them may have been marked absent by himself.
int Compter_Seances_Absentes(const Seines& prevues, const Seines& absences)
{
    QSet<QString> manquees;
    for (const Seine& prevue : prevues) {
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            const auto manque = [&](const QString& nom) {
                return nom.isEmpty() || std::ranges::any_of(absences, [&](const Seine& absence) {
                    return Base::Egaux(absence.Nom_Classe(), prevue.Nom_Classe()) && absence.Enseignant_Du_Bloc(bloc, nom);
                });
            };
            if (!prevue.Texte_Enseignants(bloc).isEmpty() && std::ranges::all_of(prevue.Lire_Bloc(bloc).enseignants, manque))
                manquees.insert(Lieu(prevue, bloc));
        }
    }
    return int(manquees.size());
}

double Pour_Cent(int partie, int tout)
{
    return tout == 0 ? 100 : std::round(10000.0 * partie / tout) / 100;
}
}

QString Bilans::Titre(const Textes& textes, bool presences, const Semaine& semaine)
{
    const auto dater = [&](const QDate& date) { return PeriodeNotes::Montrer(date, textes.langue); };
    return Traduit(presences ? "Présences" : "Absences des Etudiants") + ' ' + Traduit("Du :").trimmed() + ' '
        + dater(semaine.dates.front()) + "   " + Traduit("Au :").trimmed() + ' ' + dater(semaine.dates.back());
}

double Bilans::Taux::Taux_Abs() const
{
    return Pour_Cent(Nb_Ens - Ens_Abs, Nb_Ens);
}

double Bilans::Taux::Taux_Sean() const
{
    return Pour_Cent(Sean_Ass, Nb_Sean);
}

std::vector<Bilans::Taux> Bilans::Compter_Presences(const Base& base, const Semestre& semestre, const Semaine& semaine,
    const std::array<int, 8>& alternances, const std::vector<SeanceNonTenue>& non_tenues)
{
    std::map<Position, Seines> prevues, absences;
    for (int i = 0; i < int(semestre.Seances().size()); ++i)
        prevues[semestre[i].position].push_back(
            De_La_Semaine(semestre.Lire(i), std::max(1, alternances[size_t(semestre[i].position.jour)])));
    for (const SeanceDeDate& absence : Absences_De_La_Semaine(base, semaine))
        absences[absence.position].push_back(absence.seine);
    std::map<Position, Seines> sans_seance = absences;
    for (const auto& [ou, seine] : non_tenues)
        if (semaine.Contient(ou.position) && semaine.Date(ou.position) == ou.jour)
            sans_seance[ou.position].push_back(seine);

    std::vector<Taux> tous;
    for (int colonne = 0; colonne < Semaine::jours; ++colonne) {
        for (int rangee = 1; rangee <= semaine.Nb_Lignes(); ++rangee) {
            Taux taux{semaine.dates[size_t(colonne)], {semaine.Jour(colonne), rangee}};
            const bool ferie = !semaine.feries[size_t(colonne)].isEmpty();
            const Seines seances = ferie ? Seines() : prevues[taux.place], &manquees = absences[taux.place];
            const QSet<QString> prevus = Enseignants(seances);
            taux.Nb_Ens = int(prevus.size());
            taux.Ens_Abs = int((Enseignants(manquees) & prevus).size());   // others missed a make-up session, which is not planned here
            taux.Nb_Sean = Compter_Seances(seances);
            taux.Sean_Ass = taux.Nb_Sean - Compter_Seances_Absentes(seances, sans_seance[taux.place]);
            tous.push_back(taux);
        }
    }
    return tous;
}

QStringList Bilans::Rapport_Presences(const Textes& textes, const Semaine& semaine, const std::vector<Taux>& tous)
{
    // The blanks keep each word over the first of its three columns.
    const QString colonnes = '\t' + Traduit("Enseignants") + "\t \t \t" + Traduit("Séances");
    QString sous_colonnes;
    for (const char* mot : {"Prévus", "Absents", "Présence", "Prévues", "Assurées", "Taux"})
        sous_colonnes += '\t' + Traduit(mot);
    // Letter templates are made for these blanks. Where nothing was planned there is no rate, rather than a perfect one.
    const auto chiffres = [&](int prevus, int comptes, double taux) {
        return QStringLiteral("\t   %1\t   %2\t   %3")
            .arg(prevus)
            .arg(comptes)
            .arg(prevus == 0 ? QStringLiteral("–") : Texte_Nombre(taux, textes.langue) + '%');
    };
    QStringList lignes{Titre(textes, true, semaine), colonnes, sous_colonnes};
    for (const Taux& taux : tous) {
        if (taux.place.rangee == 1)
            lignes << QString() << taux.jour.toString("dd/MM/yyyy");
        lignes << textes.Texte(Numerote::Seance) + QString::number(taux.place.rangee) + chiffres(taux.Nb_Ens, taux.Ens_Abs, taux.Taux_Abs())
                + chiffres(taux.Nb_Sean, taux.Sean_Ass, taux.Taux_Sean());
    }
    return lignes;
}

void Bilans::Enregistrer_Taux(Base& base, const std::vector<Taux>& tous)
{
    base.Transaction([&] {
        for (const Taux& taux : tous) {
            const QVariantList valeurs{
                taux.Nb_Ens, taux.Ens_Abs, taux.Taux_Abs(), taux.Nb_Sean, taux.Sean_Ass, taux.Taux_Sean(), taux.jour, taux.place.Code()};
            if (!base.Ecrire("UPDATE `Taux_Abs_Ens` SET `Nb_Ens`=?, `Ens_Abs`=?, `Taux_Abs`=?, `Nb_Sean`=?, `Sean_Ass`=?, `Taux_Sean`=? "
                             "WHERE `DateX`=? AND `Seance`=?",
                    valeurs))
                base.Ecrire("INSERT INTO `Taux_Abs_Ens` (`Nb_Ens`, `Ens_Abs`, `Taux_Abs`, `Nb_Sean`, `Sean_Ass`, `Taux_Sean`, `DateX`, "
                            "`Seance`) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                    valeurs);
        }
    });
}

QStringList Bilans::Bilan_Absences_Etudiants(const Contexte& contexte, const Semaine& semaine)
{
    const Base& base = contexte.base;
    QHash<QString, QString> categories;   // of each class, both folded
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Categorie` FROM `Classe`"))
        categories.insert(Base::Plier(ligne.Texte("Nom")), Base::Plier(ligne.Texte("Categorie")));
    const QHash<QString, int> effectifs = Nombres_Par_Nom(base, "SELECT `Classe`, count(*) FROM `Etudiant` GROUP BY `Classe`");
    QHash<QString, int> etudiants;   // of a category
    for (const auto& [classe, nombre] : effectifs.asKeyValueRange())
        etudiants[categories.value(classe)] += nombre;
    std::map<std::pair<QString, Position>, int> absents;
    for (const Ligne& ligne :
        base.Lire(
            "SELECT `Classe`, `Jour`, `Seance`, count(DISTINCT ifnull(`Ident`, `Ref`)) AS `Nombre`, sum(`Nom`=`Classe`) AS `Entiere` FROM `Etud_Abs` "
            "WHERE `Jour` BETWEEN ? AND ? GROUP BY `Classe`, `Jour`, `Seance`",
            {semaine.dates.front(), semaine.dates.back()}))
        if (const Position place = Position::De_Code(ligne.Texte("Seance"));
            semaine.Contient(place) && semaine.Date(place) == ligne.Date("Jour")) {
            const QString classe = Base::Plier(ligne.Texte("Classe"));
            absents[{categories.value(classe), place}] += ligne.Entier("Entiere") > 0 ? effectifs.value(classe) : ligne.Entier("Nombre");
        }

    QString jours;
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        jours += '\t' + Traduire_Jour(Position{semaine.Jour(colonne), 1}.Jour(), contexte.textes.langue);
    QStringList lignes{Titre(contexte.textes, false, semaine), QString(), jours, QString()};
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM `CatClasse` ORDER BY rowid")) {
        const QString categorie = Base::Plier(ligne.Texte("Nom"));
        lignes << contexte.noms.Traduire_Nom(ligne.Texte("Nom"), Noms::Categorie) << QString::number(etudiants.value(categorie));
        for (int rangee = 1; rangee <= semaine.Nb_Lignes(); ++rangee) {
            lignes << contexte.textes.Texte(Numerote::Seance) + QString::number(rangee);
            for (int colonne = 0; colonne < Semaine::jours; ++colonne)
                lignes.last() += '\t' + QString::number(absents[{categorie, {semaine.Jour(colonne), rangee}}]);
        }
    }
    return lignes;
}
