#pragma once

#include "timetable/proposals/Propositions.h"

#include <QObject>

class Pupitre;
class QCheckBox;
class TableauDido;

// The room of the timetable window that plans: the boxes "Plan d'Etudes" and "Propositions", the lines of the plan, the batch.
class ActesPropositions : public QObject
{
public:
    explicit ActesPropositions(Pupitre& pupitre);

    void Generer_Propositions();   // after a question, proposes and stores for every name of the list

private:
    void Choisir_Dido(bool oui);
    QString Conseil_Sans_Plan() const;   // for who is shown
    void Choisir_Propositions(bool oui);
    void Proposer();
    void Permettre();
    void Titre_Presse(Qt::KeyboardModifiers touches);

    Pupitre& pupitre;
    Contexte& contexte;
    EmploiMontre& emploi;
    Propositions propositions;
    QCheckBox *avec_plan, *avec_propositions;
    TableauDido* table_plan;
};
