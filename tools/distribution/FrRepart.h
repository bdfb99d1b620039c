#pragma once

#include "common/run/Contexte.h"
#include "tools/distribution/Partage.h"

#include <QWidget>

class QCheckBox;
class QComboBox;
class QLayout;
class Tableau;

namespace Distribution
{
class GrilleMarques;

// The distribution window: the teachers of a subject against its classes, with their hours.
class FrRepart : public QWidget
{
public:
    explicit FrRepart(Contexte& contexte);

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    QWidget* Construire_Grille();
    QLayout* Construire_Choix();
    QLayout* Construire_Commandes();

    void Choisir(const QString& matiere, int detail);
    void Charger(const Partage::Choix& choix);
    void Montrer_Choix();
    QString Conseil() const;
    void Montrer_Lignes();
    QStringList Marques_De(size_t rang) const;

    bool Exiger_Matiere();
    void Basculer(int ligne, int colonne);
    void Coller_Specialistes(bool remplacer);
    void Ouvrir_Specialites();

    Contexte& contexte;
    Partage partage;
    GrilleMarques* grille = nullptr;
    Tableau* heures = nullptr;                                     // assigned and due hours
    QComboBox *choix_matiere = nullptr, *choix_module = nullptr;   // the data of a subject's entry is its stored name
    QCheckBox* voir_toutes_les_classes = nullptr;
};
}
