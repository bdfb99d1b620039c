#pragma once

#include "tools/groups/Dessin.h"

#include <QWidget>

class ChoixPalette;
class ChoixPeriode;
class QCheckBox;
class QLabel;
class QLayout;
class Toile;

namespace Quindor
{
// The program's one window: the choices, and under them the sheet.
class FenetreGroupes : public QWidget
{
public:
    explicit FenetreGroupes(Contexte& contexte);

    const Zones& Dessinees() const { return zones; }

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    QLayout* Construire_Choix();
    QLayout* Construire_Options();

    Aspect Aspect_Choisi() const;
    void Choisir_Periode();
    void Afficher_Feuille();
    void Peindre();
    void Colorer_Jour(const QPoint& point);
    void Imprimer();

    Contexte& contexte;
    ChoixPeriode* periode;
    ChoixPalette* palette;
    Toile* toile;
    Feuilles feuilles;
    Entete entete;
    QString titre;
    std::optional<Feuille> feuille;   // as it was drawn last
    Zones zones;

    QCheckBox *montrer_matieres = nullptr, *montrer_enseignants = nullptr, *montrer_salles = nullptr, *montrer_surveillants = nullptr;
    QCheckBox *colorer = nullptr, *lignes_verticales = nullptr, *lignes_horizontales = nullptr, *en_fichier = nullptr;
    QLabel* numero_page = nullptr;
};
}
