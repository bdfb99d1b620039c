#include "exam/editing/TableExamens.h"

namespace Vodura
{
Lignes TableExamens::Lignes_De(const QString& classe, const Position& position) const
{
    return base.Lire(
        "SELECT rowid AS `Rang`, * FROM `EXAMEN` WHERE `Tranche`=? AND `Semaine`=? AND `Classe`=? AND `Seance`=? ORDER BY rowid",
        {tranche, int(semaine), classe, position.Code()});
}

std::vector<Seine> TableExamens::Lire(const QString& classe, const Position& position) const
{
    std::vector<Seine> seines;
    for (const Examen& examen : Examens::De_Lignes(Lignes_De(classe, position)))
        seines.push_back(examen.seine);
    return seines;
}

void TableExamens::Ecrire(const QString& classe, const Position& position, const std::vector<Seine>& avant, const std::vector<Seine>& apres)
{
    const QStringList colonnes = Examens::Colonnes();
    const Lignes lignes = Lignes_De(classe, position);
    for (size_t i = 0; i < apres.size(); ++i) {
        if (apres[i] == (i < avant.size() ? avant[i] : Seine()))
            continue;
        const QVariantList valeurs = Examens::Valeurs({position, apres[i]}, tranche, semaine);
        if (i >= avant.size()) {
            base.Ecrire(Base::Insertion("EXAMEN", colonnes), valeurs);
            continue;
        }
        const QVariantList rang{lignes[int(i)].Valeur("Rang")};
        if (apres[i].Vide())
            base.Ecrire("DELETE FROM `EXAMEN` WHERE rowid=?", rang);
        else
            base.Ecrire(Base::Modification("EXAMEN", colonnes), valeurs + rang);
    }
}

void TableExamens::Vider()
{
    base.Ecrire("DELETE FROM `EXAMEN` WHERE `Tranche`=? AND `Semaine`=?", {tranche, int(semaine)});
}
}
