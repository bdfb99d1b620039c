#pragma once

#include "common/run/Contexte.h"
#include "tools/pedagogy/Journees.h"

#include <QWidget>

class QFrame;
class QListWidget;
class Tableau;

namespace Pedagogie
{
// The program's one window: a row for each subject, a column for each day.
class FenetreJournees : public QWidget
{
public:
    explicit FenetreJournees(Contexte& contexte);

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    void Construire_Grille();
    void Construire_Liste();
    void Charger_Lignes();
    void Basculer(int ligne, int jour);
    bool Enregistrer();     // false when the user was told why not
    bool Ouvrir_Groupe();   // of the current cell; false when that is no marked day
    void Remplir_Enseignants(const Matiere& matiere);
    void Confirmer_Groupe();

    Contexte& contexte;
    Journees journees;
    Tableau* grille = nullptr;
    QFrame* choix_groupe = nullptr;   // the list of teachers with its button, over the grid
    QListWidget* liste_enseignants = nullptr;
    size_t ligne_du_groupe = 0;
    int Groupe_Courant = 1;
};
}
