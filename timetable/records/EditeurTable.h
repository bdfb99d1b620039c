#pragma once

#include "common/run/Contexte.h"
#include "common/tables/TableGrille.h"

#include <QWidget>

class Attente;
class QLabel;
class QPlainTextEdit;
class QTableView;
struct FormeFiche;

// A whole table as a grid.
class EditeurTable : public QWidget
{
    Q_OBJECT

public:
    // `table` is the caption of a form ("Enseignants"), or any table of the timetable file.
    explicit EditeurTable(Contexte& contexte, const QString& table);

private:
    void Construire_Grille();
    QWidget* Construire_Commandes();
    QWidget* Construire_Types();
    void Regler_Largeurs();

    void Supprimer();
    void Actualiser();
    void Exporter();
    void Trier(int colonne);
    void Executer();
    void Vider();

    Contexte& contexte;
    const FormeFiche* forme;   // none for other tables
    const QString nom_table;
    TableGrille modele;
    Attente* attente = nullptr;
    QTableView* tableau = nullptr;
    QPlainTextEdit* requete = nullptr;
    QLabel* nombre_lignes = nullptr;
};
