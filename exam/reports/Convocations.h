#pragma once

#include "common/output/Remise.h"
#include "exam/reports/Devoirs.h"

#include <QObject>

namespace Vodura
{
class PanneauConvocations;
class PanneauImpression;
class PanneauStatistiques;
class Pupitre;

// Hands the duties of the shown teacher, or of every teacher in turn, to the letter program, and adds them to the report list.
class Convocations : public QObject
{
public:
    Convocations(Pupitre& pupitre, PanneauConvocations& choix, PanneauStatistiques& rapports, const PanneauImpression& impression);

private:
    void Convoquer();
    void Convoquer_Tous(const Devoirs& devoirs);
    QString Dossier() const;
    QString Retirer_Anciennes() const;   // those that nobody has to obey any more. Gives what to tell of the letters that are there
    Remise Preparer(const Convocation& convocation, bool du_departement) const;

    Pupitre& pupitre;
    Contexte& contexte;
    PanneauConvocations& choix;
    PanneauStatistiques& rapports;
    const PanneauImpression& impression;
};
}
