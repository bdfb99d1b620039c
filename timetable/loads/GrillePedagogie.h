#pragma once

#include "common/school/NomsArabes.h"
#include "timetable/loads/Pedagogie.h"

#include <QFrame>

class Attente;
class QLabel;
class QValidator;
class Tableau;

// The grid in which a teacher's supplements of one type are edited. It lies over the timetable window.
class GrillePedagogie : public QFrame
{
    Q_OBJECT

public:
    GrillePedagogie(Contexte& contexte, QWidget* fenetre);

    // Shows what is stored. `enseignants` may share an item.
    void Ouvrir(const Pedagogie::Choix& nouveau, const QStringList& enseignants, const QColor& fond);
    const Pedagogie::Choix& Choix() const { return choix; }
    bool Regler();   // offers to store what was typed; false: stay
    void Ranger();   // hides it, unless something typed waits: the title tells whose it is

signals:
    void Enregistree();

private:
    void Poser_Colonnes(QStringList enseignants);
    void Remplir_Grille_Pedagogie();
    void Garder_Une_Ligne_Libre();
    void Effacer();
    void Valider();
    bool En_Attente() const;

    Contexte& contexte;
    Tableau* tableau;
    NomsArabes arabes;
    Pedagogie::Choix choix;
    Supplements lus;
    std::vector<QStringList> lignes_lues;
    QLabel* nom_enseignant;
    Attente* attente;
};
