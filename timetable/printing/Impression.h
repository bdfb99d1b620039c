#pragma once

#include "timetable/printing/TextesPage.h"

#include <QObject>

class KiFlaXP;
class PanneauImpression;
class Pupitre;
class Tirage;

// The room of the timetable window that prints: the button "Imprimer", its panel, the batch over all names, and the logo.
class Impression : public QObject
{
public:
    explicit Impression(Pupitre& pupitre);

    void Imprimer();            // the shown timetable
    void Imprimer_Totalite();   // after a question, that of every name in the list; the window goes on showing its own

    // What the panel "Impression :" says; letters follow it too.
    bool En_Fichier() const;
    bool Avec_Mail() const;

    // A teacher's load in a semester, for the box on his page. Without it no box is printed.
    std::function<std::optional<ChargeImprimee>(const QString& enseignant, int tranche)> charges;
    // What these boxes will lack, "" for nothing.
    std::function<QString(const QStringList& enseignants)> manques;

private:
    void Creer_Panneau();
    void Montrer_Panneau();
    void Permettre();
    MiseEnPage Mettre_En_Page();
    QString Manques() const;
    QString Tirer(const Tirage& tirage, const Entete& entete, const MiseEnPage& mise, const EmploiMontre& emploi);

    Pupitre& pupitre;
    Contexte& contexte;
    KiFlaXP* bouton_imprimer;
    PanneauImpression* panneau;
};
