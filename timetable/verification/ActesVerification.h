#pragma once

#include "common/sessions/Vue.h"

#include <QObject>

class Pupitre;
class QCheckBox;
class QToolButton;

// "Vérification Totale" in the statistics panel, and the two buttons "Vérifier".
class ActesVerification : public QObject
{
public:
    explicit ActesVerification(Pupitre& pupitre);

private:
    QToolButton* Ajouter_Bouton(const QString& nom, Vue::Genre genre);
    void Ajouter_Commande();
    void Verifier_Tout();
    void Verifier();
    void Permettre();

    Pupitre& pupitre;
    QToolButton *verifier_enseignants, *verifier_salles;
    QCheckBox* avec_correction;
};
