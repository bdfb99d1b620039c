#include "timetable/views/Constats.h"

#include <algorithm>

namespace
{
QSet<std::pair<QString, QString>> Lire_Constats(
    const Base& base, const Semaine& semaine, const QString& table, const QString& nom, int tranche)
{
    QSet<std::pair<QString, QString>> constats;
    const QString sql = QStringLiteral("SELECT %1, `Seance`, `Jour` FROM %2 WHERE `Tranche`=? AND `Jour` BETWEEN ? AND ?")
                            .arg(Base::Nom(nom), Base::Nom(table));
    for (const Ligne& ligne : base.Lire(sql, {tranche, semaine.dates.front(), semaine.dates.back()})) {
        const Position position = Position::De_Code(ligne.Texte(1));
        if (semaine.Contient(position) && semaine.dates[size_t(semaine.Colonne(position.jour))] == ligne.Date(2))
            constats.insert({Base::Plier(ligne.Texte(0)), position.Code()});
    }
    return constats;
}

std::vector<SeanceDeDate> Par_Classe(std::vector<SeanceDeDate> seances)
{
    std::stable_sort(seances.begin(), seances.end(),
        [](const SeanceDeDate& a, const SeanceDeDate& b) { return Base::Plier(a.classe) < Base::Plier(b.classe); });
    return seances;
}
}

Constats Constats::Lire(const Base& base, int tranche, const Semaine& semaine)
{
    return {Par_Classe(Absences_De_La_Semaine(base, tranche, semaine)), Par_Classe(Rattrapages_Prevus(base, tranche, semaine)),
        Lire_Constats(base, semaine, QStringLiteral("Présence"), "Nom", tranche),
        Lire_Constats(base, semaine, "AbsenceG", "Salle", tranche)};
}

bool Concerne(const Vue& vue, const SeanceDeDate& seance)
{
    if (vue.genre == Vue::Classe)
        return Base::Egaux(seance.classe, vue.nom);
    return vue.genre == Vue::Enseignant ? seance.seine.Nomme_Enseignant(vue.nom)
                                        : vue.genre == Vue::Salle && seance.seine.Nomme_Salle(vue.nom);
}
