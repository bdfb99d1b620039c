#pragma once

#include "exam/reports/Convocations.h"

namespace Vodura
{
// The room of the exam window that reports: the button "Statistiques", the lists of its panel, and with them the convocations.
// All of them tell what is stored.
class Statistiques : public QObject
{
public:
    Statistiques(Pupitre& pupitre, const PanneauImpression& impression);

private:
    void Ouvrir();
    void Verifier();
    void Lister_Charges();
    void Chercher_Enseignant();
    void Lister_Occupation(bool classeur);
    void Lister_Jour_Choisi();
    void Lancer_Planning();
    void Rappeler_Attente();

    Pupitre& pupitre;
    Contexte& contexte;
    PanneauStatistiques* panneau;
    PanneauConvocations* choix;
    Convocations convocations;
    QList<int> titres;   // where the heading of each teacher of choix_enseignant stands in the list of loads
};
}
