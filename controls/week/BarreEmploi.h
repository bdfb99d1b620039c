#pragma once

#include "common/sessions/TypesSeance.h"

#include <QWidget>

class KiFlaXP;
class QHBoxLayout;
class QLabel;

// The bar under the grid: colours of the session types, and the buttons that store or drop what was changed.
class BarreEmploi : public QWidget
{
    Q_OBJECT

public:
    enum Place { Avant_Valider, Apres_Annuler };

    BarreEmploi();
    void Ajouter(KiFlaXP* bouton, Place place);
    void Ajouter_Cadre(QWidget* cadre);         // before the buttons
    void Ajouter_Enseigne(QWidget* enseigne);   // where reading starts

    void Montrer_Types(const TypesSeance& types);
    void Montrer_Duree(qint64 millisecondes);         // that the shown timetable took to load
    void Aligner(int debut);                          // the colours start below the days, so many pixels from the edge where reading starts
    void Verrouiller(bool verrou, QWidget* grille);   // there is something to store, or to drop; then the keys are the grid's again
    void Offrir_Valider(bool oui);                    // there is something to store, though the user has changed nothing

signals:
    void Valider();
    void Annuler();

protected:
    void paintEvent(QPaintEvent*) override;
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    QHBoxLayout *parties, *legende;
    QWidget *marge, *couleurs;
    QLabel* duree_chargement;
    KiFlaXP *valider, *annuler;
};
