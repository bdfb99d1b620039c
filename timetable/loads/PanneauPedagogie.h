#pragma once

#include "timetable/loads/Charges.h"
#include "timetable/printing/ChargeImprimee.h"

#include <QWidget>

class GrillePedagogie;
class Pupitre;
class QComboBox;
class QLabel;
class QLineEdit;

// Panel section "Pédagogie :": the shown teacher's supplements, type by type. It opens the grid in which they are edited.
class PanneauPedagogie : public QWidget
{
public:
    explicit PanneauPedagogie(Pupitre& pupitre);

    void Afficher_Charge_Pedagogie(const DossierCharge& dossier, const ChargeImprimee& cadre);

protected:
    void hideEvent(QHideEvent* evenement) override;

private:
    void Construire();
    void Choisir_Type();
    void Ouvrir_Grille();
    Pedagogie::Choix Choix() const;

    Pupitre& pupitre;
    DossierCharge montre;
    GrillePedagogie* grille;
    QLineEdit* charge_du_type;
    QComboBox* choix_type;
    QLabel *equivalent, *titre_total, *total;
};
