#pragma once

#include "common/run/Contexte.h"
#include "common/tables/TableGrille.h"

#include <QWidget>

class Attente;
class BarreEnregistrements;
class QTableView;

namespace Veriruruv
{
// Every row of one table of any database file, in a grid. Passwords are neither shown nor set here.
class frmData : public QWidget
{
public:
    frmData(const Contexte& contexte, const QString& fichier, const QString& table);

    QString Fichier() const { return base.Chemin(); }
    QString Table() const { return Nom_Table; }

private:
    void Construire_Grille();
    void Situer();
    void Aller(int ligne);
    bool Autoriser();
    bool Valider();
    void Supprimer();
    void Actualiser();

    const QString Nom_Table;
    Base base;
    TableGrille modele;
    bool autorise = false;   // the users of the file may be changed
    Attente* attente;
    QTableView* grdDataGrid;
    BarreEnregistrements* barre;
};
}
