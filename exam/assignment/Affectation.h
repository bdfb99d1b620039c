#pragma once

#include "exam/assignment/Placement.h"

#include <QObject>

class QAbstractButton;

namespace Vodura
{
class PanneauAffectation;
class Pupitre;

// The room of the exam window that fills the shown week by itself, and that checks a teacher's or a room's week.
// What it places wears the mark of a proposal, and waits for "Valider" like any other edit.
class Affectation : public QObject
{
public:
    explicit Affectation(Pupitre& pupitre);

private:
    void Offrir_Verification(const QString& nom, Vue::Genre genre);
    void Permettre();
    void Relire();
    void Montrer(const BilanPlacement& bilan, const char* phrase);   // what an act has done of what there was to do

    void Lister_Matieres();
    void Placer_Matieres();
    void Effacer_Matieres();
    void Changer_Coefficient();
    void Lister_Enseignants();
    void Affecter_Enseignants();
    void Recompter();
    void Montrer_Compte();
    void Lister_Salles();
    void Affecter_Salles();
    void Verifier(QAbstractButton& bouton);
    void Dire(const char* texte) const;

    Pupitre& pupitre;
    Contexte& contexte;
    PanneauAffectation* panneau;
    Placement placement;
    QStringList matieres;                    // of choix_matiere: they wait for a place
    std::vector<Surveillant> surveillants;   // of choix_enseignant
    std::pair<int, int> semaine;             // semester and week
    std::optional<bool> deux_sessions;       // what the user has answered since he chose this week
};
}
