#pragma once

#include "common/school/LegendesFiche.h"
#include "tools/import/Cible.h"

#include <QGroupBox>

class QLayout;
class Tableau;

namespace Import
{
// The columns of the table: their defaults above the titles, their source numbers below, then the rows to import.
class CadreDestination : public QGroupBox
{
    Q_OBJECT

public:
    explicit CadreDestination(QLayout* commandes);

    // Both drop the numbers, the defaults and the rows, which were meant for other columns.
    void Poser_Titres(const QStringList& titres);   // of no table: nothing can be typed
    void Poser_Champs(const Cible& cible, const LegendesFiche& legendes);

    Liaisons Lire_Liaisons();     // ends what is being typed
    void Oublier_Valeurs();       // the defaults
    int Source_Secrete() const;   // the source field that feeds the passwords, 0 for none
    void Montrer(const Rangees& rangees);
    int Largeur(int colonne) const;

signals:
    void Liaison_Changee();
    void Valeur_Donnee(int colonne, const QString& valeur);   // to all rows

private:
    void Poser_Colonnes(const QStringList& titres, bool ouvertes);

    Tableau *grille_defauts, *grille_numeros;
    int colonne_secrete = -1, compteur = -1;
};
}
