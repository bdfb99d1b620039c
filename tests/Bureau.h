#pragma once

#include "controls/look/Apparence.h"
#include "tests/Banc.h"
#include "tests/Gestes.h"
#include "timetable/main/MainFrm.h"

#include <QAction>

// The main program at one desk. Several of them share the timetable file.
class Bureau
{
public:
    explicit Bureau(const QString& ligne = {})
    {
        if (!Demarrer(contexte, MainFrm::demarrage, LigneCommande(ligne)))
            qFatal("the program does not start");
        principale = std::make_unique<MainFrm>(contexte, LigneCommande(ligne));
        principale->show();
        (void)QTest::qWaitForWindowActive(principale.get());
    }

    // A button of the bar, and the window that it opens.
    QWidget* Ouvrir(const QString& bouton, const QString& nom) const
    {
        principale->activateWindow();
        (void)QTest::qWaitForWindowActive(principale.get());
        Cliquer(principale.get(), bouton);
        return Attendre(nom);
    }
    void Menu(const QString& entree) const
    {
        auto* acte = principale->findChild<QAction*>(entree);
        if (!acte || !acte->isVisible() || !acte->isEnabled())
            qFatal("no entry %s", qPrintable(entree));
        acte->trigger();
    }

    Contexte contexte;
    std::unique_ptr<MainFrm> principale;
};
