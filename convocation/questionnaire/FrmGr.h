#pragma once

#include "common/run/Contexte.h"
#include "convocation/questionnaire/Graphe.h"

#include <QWidget>

class QRadioButton;

namespace Convocation
{
// The chart's own window. It shows the chart of its owner, and tells him what the user asks for. Closing it only hides it.
class FrmGr : public QWidget
{
    Q_OBJECT

public:
    FrmGr(const Contexte& contexte, const Graphe& graphe, QWidget* proprietaire);

    bool En_Pourcentage() const;
    void Remplir_Graphe();            // the chart has changed
    QImage Copy_To_Picture() const;   // as the window shows it

signals:
    void Representation_Changee();
    void Autre_Modele_Demande();
    void Impression_Demandee();

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    const Graphe& graphe;
    QWidget* dessin;
    QRadioButton* en_pourcentage;
};
}
