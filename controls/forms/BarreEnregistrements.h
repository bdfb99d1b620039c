#pragma once

#include <QWidget>

#include <functional>

// The foot of a window that edits a table directly: five buttons over the position "Record: 3/27".
class BarreEnregistrements : public QWidget
{
public:
    struct Actes
    {
        std::function<void()> ajouter, mettre_a_jour, supprimer, actualiser;
        std::function<void(int rang)> aller;
    };

    BarreEnregistrements(QWidget* fenetre, const Actes& actes);

    void Montrer(int rang, int nombre);   // rang from 0, -1 for none

    // The words for a failure that no button has caused.
    static QString Erreur_De_Donnees(const QString& raison);

private:
    class Navigateur* datPrimaryRS;
};
