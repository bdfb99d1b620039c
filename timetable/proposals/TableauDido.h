#pragma once

#include "common/run/Contexte.h"
#include "controls/forms/Tableau.h"
#include "timetable/proposals/PlanDido.h"

// The lines of the loaded plan, laid over the foot of the week grid. It only shows.
class TableauDido : public Tableau
{
public:
    TableauDido(const Contexte& contexte, QWidget& fenetre, QWidget& grille);

    void Montrer(const PlanDido& plan, bool par_classe);   // `par_classe`: a teacher's plan, whose lines name their class
    void Basculer();

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    void Placer();
    QString Mot(const QString& francais) const { return mots.value(francais, francais); }

    const Noms& noms;
    const Langue langue;
    QWidget& grille;
    QHash<QString, QString> mots;
};
