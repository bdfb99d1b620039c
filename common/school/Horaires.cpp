#include "common/school/Horaires.h"

#include "common/sessions/Temps.h"

namespace
{
constexpr int lundi = 1, samedi = 6;

// By Horaires::Semaines.
constexpr const char* tables_nombres[] = {"Etablissement", "Heure_Exam", "Heure_Dev"};
constexpr const char* tables_heures[] = {"Seances", "Seances_Exam", "Seances_Dev"};

QString Table(const Base& base, const char* const (&tables)[3], Horaires::Semaines semaines)
{
    const QString table = QLatin1String(tables[semaines]);
    const bool remplie = semaines == Horaires::Ordinaires || !base.Lire("SELECT 1 FROM " + Base::Nom(table) + " LIMIT 1").Vide();
    return Base::Nom(remplie ? table : QLatin1String(tables[Horaires::Ordinaires]));
}

// One row, or none: how many sessions the days have, from Monday to Saturday.
Lignes Lire_Nombres(const Base& base, Horaires::Semaines semaines)
{
    return base.Lire("SELECT `Lundi`, `Mardi`, `Mercredi`, `Jeudi`, `Vendredi`, `Samedi` FROM " + Table(base, tables_nombres, semaines)
        + " ORDER BY rowid LIMIT 1");
}

// Hours of a day in the order of its rows. A row without hours leaves no gap.
std::vector<Creneau> Lire_Jour(const Base& base, const QString& table, const QString& jour, int nombre)
{
    std::vector<std::optional<Creneau>> rangees(static_cast<size_t>(Semaine::rangees));
    for (const Ligne ligne :
        base.Lire("SELECT `Seance`, `Horaire1`, `Horaire2` FROM " + table + " WHERE `Seance` LIKE ? ORDER BY rowid", {jour + '%'})) {
        const Position place = Position::De_Code(ligne.Texte(0));
        const auto debut = Minutes(ligne.Texte(1)), fin = Minutes(ligne.Texte(2));
        if (place.Valide() && place.Jour() == jour && debut && fin && *fin > *debut && !rangees[size_t(place.rangee - 1)])
            rangees[size_t(place.rangee - 1)] = Creneau::Entre(*debut, *fin);
    }
    std::vector<Creneau> heures;
    for (int r = 0; r < nombre; ++r)
        if (rangees[size_t(r)])
            heures.push_back(*rangees[size_t(r)]);
    return heures;
}

// Where a row stands when nobody has told its hours: at the end of the last one, or where the afternoon begins, if it would run into that.
Creneau Rangee_Suivante(const Creneau& derniere, const std::optional<int>& apres_midi, int duree)
{
    const int libre = derniere.fin();
    return {apres_midi && libre < *apres_midi && *apres_midi < libre + duree ? *apres_midi : libre, duree};
}

QString Code(int jour, size_t ligne)
{
    return Position{jour, int(ligne) + 1}.Code();
}
}

void Seances::Lire_Horaires(const Base& base, int jour, std::vector<Horaire>& horaires)
{
    QHash<QString, Horaire> lus;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT `Seance`, `Horaire1`, `Horaire2` FROM `Seances`")))
        lus[ligne.Texte(0)] = {ligne.Texte(1), ligne.Texte(2)};
    for (size_t l = 0; l < horaires.size(); ++l)
        horaires[l] = lus.value(Code(jour, l), horaires[l]);
}

void Seances::Enregistrer_Horaires(Base& base, int jour, const std::vector<Horaire>& horaires)
{
    base.Transaction([&] {
        for (size_t l = 0; l < horaires.size(); ++l) {
            const QVariantList valeurs{horaires[l].debut, horaires[l].fin, Code(jour, l)};
            if (base.Ecrire(QStringLiteral("UPDATE `Seances` SET `Horaire1`=?, `Horaire2`=? WHERE `Seance`=?"), valeurs) == 0)
                base.Ecrire(QStringLiteral("INSERT INTO `Seances` (`Horaire1`, `Horaire2`, `Seance`) VALUES (?, ?, ?)"), valeurs);
        }
    });
}

int Seances::Horaire_Du_Semestre(int tranche)
{
    return tranche >= lundi && tranche <= samedi ? tranche : lundi;
}

QString Seances::Heure_Ecrite(const QString& tapee)
{
    const std::optional<int> minutes = Minutes(tapee);
    return minutes ? Texte_Heure(*minutes) : tapee;
}

int Horaires::Premiere_Colonne(int premier_jour)
{
    return premier_jour <= 0 || premier_jour > 7 ? lundi : premier_jour == 1 ? 7 : premier_jour - 1;
}

int Horaires::Jour_Absent(int premier_jour)
{
    Semaine semaine;
    semaine.Premier = Premiere_Colonne(premier_jour);
    return semaine.Jour(Semaine::jours);
}

void Horaires::Charger_Grille(const Base& base, Semaine& semaine, Semaines semaines)
{
    const Lignes lignes = Lire_Nombres(base, semaines);
    if (lignes.Vide())
        return;
    for (int c = 0; c < Semaine::jours; ++c) {
        const int jour = semaine.Jour(c);
        const int cache = semaine.Jour(Semaine::jours);
        semaine.Nb_Seances[size_t(c)] = std::clamp(lignes[0].Entier((jour <= samedi ? jour : cache) - 1), 0, Semaine::rangees);
    }
}

void Horaires::Charger_Horaires(
    const Base& base, const Semaine& semaine, int horaire, const QString& debut_apres_midi, Grille& grille, Semaines semaines)
{
    const QString table = Table(base, tables_heures, semaines);
    const int nombre = semaine.Nb_Lignes();
    // The parameters show as many rows of hours as Monday has sessions: nobody has seen those that are stored past them.
    const Lignes du_lundi = Lire_Nombres(base, semaines);
    const int donnees = du_lundi.Vide() ? 0 : std::min(nombre, du_lundi[0].Entier(0));
    grille.lignes = Lire_Jour(base, table, Position{Seances::Horaire_Du_Semestre(horaire), 1}.Jour(), donnees);
    if (int(grille.lignes.size()) < donnees) {
        const std::vector<Creneau> heures = Lire_Jour(base, table, Position{lundi, 1}.Jour(), donnees);
        for (size_t r = grille.lignes.size(); r < heures.size(); ++r)
            if (grille.lignes.empty() || heures[r].debut >= grille.lignes.back().fin())
                grille.lignes.push_back(heures[r]);
    }
    const auto reprise = Minutes(debut_apres_midi);
    while (int(grille.lignes.size()) < nombre)
        grille.lignes.push_back(
            Rangee_Suivante(grille.lignes.empty() ? Creneau{8 * 60, 0} : grille.lignes.back(), reprise, grille.Duree_Seance));

    grille.Ligne_Apres_Midi = nombre == 4 ? 2 : 3;
    for (size_t r = 0; r < grille.lignes.size(); ++r)
        if (reprise && grille.lignes[r].debut == *reprise)
            grille.Ligne_Apres_Midi = int(r);
}
