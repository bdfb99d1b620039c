#pragma once

#include "exam/editing/Edition.h"
#include "exam/window/Pupitre.h"

class QAction;
class QMenu;

namespace Vodura
{
// The room that edits: takes the user's acts on the grid and in its popup menu to Edition, sets the lock, and saves.
class ActesExamens : public QObject
{
    Q_OBJECT

public:
    explicit ActesExamens(Pupitre& pupitre);

private:
    void Construire_Menu();
    void Offrir_Refus();
    void Faire(const std::function<Effet(bool insiste)>& edit);
    void Rafraichir();

    void Saisir(const Edition::Cible& cible);
    void Deplacer(const Edition::Cible& de, const Position& vers);
    void Copier();
    void Coller();
    void Vider_Session();
    bool Valider_Click();

    Pupitre& pupitre;
    Contexte& contexte;
    Edition edition;
    QMenu* menu = nullptr;
    QAction* coller = nullptr;
};
}
