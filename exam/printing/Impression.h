#pragma once

#include <QImage>
#include <QObject>

class Contexte;
class KiFlaXP;

namespace Vodura
{
class PanneauImpression;
class Pupitre;
class Tirage;

// The room of the exam window that prints: the button "Imprimer", the choice of printer or file, and the batch over all names.
class Impression : public QObject
{
public:
    explicit Impression(Pupitre& pupitre);

    const PanneauImpression& Panneau() const { return *panneau; }   // lists and convocations follow it too

private:
    void Imprimer();
    void Imprimer_Totalite();   // after a question, every name of the list is shown and printed in turn
    QString Tirer(const Tirage& tirage) const;
    QImage Capturer_Fenetre() const;
    bool Avec_Mail() const;

    Pupitre& pupitre;
    Contexte& contexte;
    PanneauImpression* panneau;
};
}
