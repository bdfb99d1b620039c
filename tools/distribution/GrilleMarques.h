#pragma once

#include "common/look/Palette.h"
#include "common/run/Contexte.h"
#include "tools/distribution/Enseignants.h"

#include <QWidget>

class Tableau;

namespace Distribution
{
// Teachers down, narrow columns with slanted titles across. A cell that holds a text is marked. The names never scroll out of sight.
class GrilleMarques : public QWidget
{
public:
    static inline const QString Coche = QStringLiteral("✓");

    explicit GrilleMarques(const Contexte& contexte);

    Tableau *const noms_enseignants, *const cases;

    void Accoler(Tableau* grille);   // after the marks, row by row
    void Dessiner_Titres(const Colonnes& colonnes);
    void Poser_Lignes(
        const std::vector<Enseignant>& enseignants, std::vector<QStringList> marques);   // the current cell stays with its teacher
    void Poser_Ligne(int ligne, const QStringList& marques);
    void Surligner_Ligne(int ligne);   // -1: none

private:
    const Contexte& contexte;
    const bool arabe;
    Palette Table_Couleurs;
    int Ligne_Active = -1;
};
}
