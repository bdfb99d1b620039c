#include "common/school/Examens.h"

#include <algorithm>

namespace
{
constexpr int case_salle2 = 15;

// The slots of a Seine that a column fills; -1 for none.
struct ColonneExamen
{
    const char16_t* nom;
    int index, second = -1;
};

constexpr ColonneExamen colonnes[] = {
    {u"Classe", Seine::Classe},
    {u"Matière", 1},
    {u"Salle", 2},
    {u"Enseignant1", 3},
    {u"Enseignant2", 4},
    {u"Enseignant3", 5},
    {u"Semaine", 6},
    {u"Durée", 7, Seine::Duree},
    {u"Commune", 8},
    {u"Debut", 9, Seine::Debut},
    {u"Resp1", 10},
    {u"Resp2", 11},
    {u"Resp3", 12},
    {u"Jour", 13},
    {u"TypeS3B", 14},
    {u"Salle2", case_salle2},
    {u"Salle3", case_salle2 + 1},
    {u"Salle4", case_salle2 + 2},
};

// The last columns were added with the years: an older file lacks them.
Examen Lire_Examen(const Lignes& lignes, const Ligne& ligne)
{
    Examen examen{Position::De_Code(ligne.Texte(QStringLiteral("Seance"))), {}};
    for (const ColonneExamen& colonne : colonnes) {
        const int rang = lignes.Position(QString::fromUtf16(colonne.nom));
        if (rang < 0)
            continue;
        examen.seine.Set_Seine(colonne.index, ligne.Texte(rang));
        if (colonne.second >= 0)
            examen.seine.Set_Seine(colonne.second, ligne.Texte(rang));
    }
    examen.seine.Poser_Commune(ligne.Vrai(QStringLiteral("Commune")));
    examen.seine.Poser_Forme(CodeSemaine::Entiere);
    return examen;
}

QDate Lundi_Suivant(const QDate& date)
{
    return date.addDays(8 - date.dayOfWeek());
}
}

const QString& Examen::Salle(int rang) const
{
    return rang == 0 ? seine.Salle() : seine[case_salle2 + rang - 1];
}

bool Examen::Surveille_Par(const QString& enseignant) const
{
    const auto surveillants = seine.Lire_Bloc(0).enseignants;
    return !enseignant.isEmpty() && std::ranges::any_of(surveillants, [&](const QString& nom) { return Base::Egaux(nom, enseignant); });
}

// The third place keeps all further names, joined.
bool Examen::A_Pour_Responsable(const QString& enseignant) const
{
    const QStringList noms = QStringList{seine.Responsable(0), seine.Responsable(1)} + seine.Responsable(2).split('\\');
    return !enseignant.isEmpty() && std::ranges::any_of(noms, [&](const QString& nom) { return Base::Egaux(nom, enseignant); });
}

std::vector<Examen> Examens::Lire(const Base& base, int tranche, SemaineExamen semaine)
{
    std::vector<Examen> examens;
    if (!base.Table_Existe("EXAMEN"))
        return examens;
    const Lignes lignes = base.Lire("SELECT * FROM `EXAMEN` WHERE `Tranche`=? AND `Semaine`=? ORDER BY rowid", {tranche, int(semaine)});
    for (const Ligne& ligne : lignes)
        examens.push_back(Lire_Examen(lignes, ligne));
    return examens;
}

DatesExamens Examens::Charger_Dates_Examen(const Base& base, const Calendrier::Tranche& tranche)
{
    using enum SemaineExamen;
    const QDate examens = Lundi_Suivant(tranche.Fin), controles = Lundi_Suivant(tranche.Debut.addDays(4 * 7));
    DatesExamens dates{{examens, examens.addDays(7), controles, controles}};
    if (!base.Table_Existe("Dat_Exam"))
        return dates;
    const Lignes lignes = base.Lire("SELECT * FROM `Dat_Exam` WHERE `Tranche`=? ORDER BY rowid LIMIT 1", {tranche.Ident});
    if (lignes.Vide())
        return dates;
    const auto lire = [&](const QString& colonne, const QDate& defaut) {
        const QDate date = lignes.Contient(colonne) ? lignes[0].Date(colonne) : QDate();
        return date.isValid() ? date : defaut;
    };
    dates[Examen1] = lire("Semaine1", dates[Examen1]);
    dates[Examen2] = lire("Semaine2", dates[Examen2]);
    dates[Controle1] = lire("Controle", dates[Controle1]);
    dates[Controle2] = lire("Controle2", dates[Controle1]);
    return dates;
}
