#pragma once

#include "timetable/loads/Charges.h"
#include "timetable/printing/ChargeImprimee.h"

#include <QObject>

class CadreCharge;
class PanneauPedagogie;
class Pupitre;

// The room of the timetable window that shows a teacher's loads beside his week, and keeps his row of `Charges` true.
class ActesCharges : public QObject
{
public:
    explicit ActesCharges(Pupitre& pupitre);

    ChargeImprimee Charge_Imprimee(const QString& enseignant, int tranche);

private:
    void Afficher_Charges();
    void Enregistrer(const ChargesEnseignant& enseignant);
    ChargesEnseignant Calculer(const QString& enseignant, int tranche);
    int Periode(int tranche) const { return toute_annee ? Charge::Annee : tranche; }

    Pupitre& pupitre;
    Contexte& contexte;
    Charges charges;
    bool toute_annee = true;
    CadreCharge* cadre;
    PanneauPedagogie* pedagogie;
    bool echec_dit = false;
};
