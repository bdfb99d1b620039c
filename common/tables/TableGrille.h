#pragma once

#include "common/tables/TableLue.h"

#include <QAbstractTableModel>

// A whole table for a grid: the rows as they were read, edits that wait for Valider, and an empty line for a new row.
class TableGrille : public QAbstractTableModel
{
    Q_OBJECT

public:
    TableGrille(Base& base, const QString& table, const QString& tri = {});

    void Lire();                          // edits that wait are given up
    void Trier(const QString& colonne);   // reads again, in that order from now on
    const QString& Tri() const { return tri; }
    int Nombre() const { return table.Nombre(); }   // stored rows
    const QString& Nom_Table() const { return table.Nom(); }
    const std::vector<Colonne>& Colonnes() const { return table.Colonnes(); }
    bool En_Saisie() const { return !saisies.empty(); }
    // What the heading of a column says, and its tooltip; without them it says how the column is stored.
    void Intituler(int colonne, const QString& titre, const QString& bulle) { titres[colonne] = {titre, bulle}; }

    void Fermer_Secrets() { secrets_fermes = true; }   // passwords can't be typed

    void Valider(const QStringList& fusions = {});   // everything that waits, or nothing; `fusions` as for TableLue
    void Supprimer(int ligne);
    QString Nom_De(int ligne) const { return ligne < table.Nombre() ? table.Nom_De(ligne) : QString(); }   // both as for TableLue
    QString Suites(int ligne) const { return ligne < table.Nombre() ? table.Suites(ligne) : QString(); }
    const QModelIndex& Refusee() const { return refusee; }   // the last cell that was refused

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;
    bool setData(const QModelIndex& index, const QVariant& valeur, int role = Qt::EditRole) override;
    QVariant headerData(int section, Qt::Orientation sens, int role = Qt::DisplayRole) const override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;

signals:
    void Valeur_Refusee(const QString& raison);

private:
    QString Texte(int ligne, int colonne) const;

    Base& base;
    TableLue table;
    QString tri;
    int nouvelles = 0;                         // lines after the stored ones
    std::map<int, TableLue::Saisie> saisies;   // by line
    struct Titre
    {
        QString texte, bulle;
    };
    QHash<int, Titre> titres;
    QModelIndex refusee;
    bool secrets_fermes = false;
};
