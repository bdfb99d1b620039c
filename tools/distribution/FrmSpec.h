#pragma once

#include "common/run/Contexte.h"
#include "tools/distribution/Competences.h"

#include <QDialog>

class QCheckBox;

namespace Distribution
{
class GrilleMarques;

// The specialities window: all teachers against all subjects.
class FrmSpec : public QDialog
{
public:
    explicit FrmSpec(Contexte& contexte, QWidget* parent = nullptr);

    void reject() override;   // every way of closing

private:
    QWidget* Construire_Grille();
    QLayout* Construire_Entete();
    QLayout* Construire_Commandes();

    void Charger(bool principales_seules);
    void Afficher_Specialites();
    QStringList Marques_De(size_t rang) const;

    bool Quitter_Les_Marques();
    void Choisir_Mode(bool principales_seules);
    void Basculer(int ligne, int colonne);
    void Effacer_Ligne();
    void Enregistrer();
    void Coller_Noms();

    Contexte& contexte;
    Competences competences;
    const QString Texte_Principale;
    GrilleMarques* grille = nullptr;
    QCheckBox* specialites_principales = nullptr;
};
}
