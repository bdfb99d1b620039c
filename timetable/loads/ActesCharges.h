#pragma once

#include "timetable/loads/CommandesCharges.h"
#include "timetable/printing/ChargeImprimee.h"

#include <QObject>

class CadreCharge;
class PanneauPedagogie;
class Pupitre;

// The room of the timetable window that shows a teacher's loads beside his week. It stores nothing: looking changes no figure.
class ActesCharges : public QObject
{
public:
    ActesCharges(Pupitre& pupitre, std::function<bool()> en_fichier);   // whether timetables are printed into files

    ChargeImprimee Charge_Imprimee(const QString& enseignant, int tranche);
    QString Manques(const QStringList& enseignants) { return charges.Manques(enseignants, Charge::Annee); }

private:
    void Afficher_Charges();
    ChargesEnseignant Calculer(const QString& enseignant, int tranche);
    int Periode(int tranche) const { return commandes.Toute_Annee() ? Charge::Annee : tranche; }

    Pupitre& pupitre;
    Contexte& contexte;
    Charges charges;
    CommandesCharges commandes;
    CadreCharge* cadre;
    PanneauPedagogie* pedagogie;
    QString montre;   // whose loads were shown last
};
