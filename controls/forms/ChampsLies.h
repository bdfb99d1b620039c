#pragma once

#include "common/tables/TableLiee.h"

#include <QObject>

#include <functional>

class Navigateur;
class QComboBox;
class QLineEdit;
class QWidget;

// The fields of a window bound to the current row of a table, with a navigator when there is a row to choose.
class Fiche : public QObject
{
    Q_OBJECT

public:
    Fiche(Base& base, const QString& table, QWidget* fenetre, Navigateur* navigateur = nullptr, const QString& tri = {});

    // No more can be typed than the column holds. `sinon` stands in where the row holds nothing.
    void Lier(QLineEdit* champ, const QString& colonne, const QString& sinon = {});
    void Lier(QComboBox* liste, const QString& colonne);
    static void Offrir(QComboBox* liste, const QStringList& textes);   // its entries; what it shows stays

    const TableLiee& Table() const { return table; }
    QString Texte(const QString& colonne) const { return table.Texte(colonne); }
    void Poser(const QString& colonne, const QString& texte);   // as if it were typed

    // These lists name records of this one. They are stored before a rename or a deletion changes their rows, and read after it.
    void Entrainer(std::vector<Fiche*> listes) { entrainees = std::move(listes); }

    // As the table's own; the fields follow.
    void Relire();
    void Ecrire();
    void Aller(int rang);
    void Ajouter();
    void Supprimer();
    void Commencer();   // the keyboard goes to the field that names the row

    // Writes several of them in one transaction. When that fails, all that waited waits again.
    static void Ensemble(Base& base, const QList<Fiche*>& fiches, const std::function<void()>& ecrire);

signals:
    void Changee();                                                // another row, or other rows
    void Tapee();                                                  // another text in the current row
    void Stockee(const QString& ancien, const QString& nouveau);   // names of the row that was written; "" before it was new, or once gone

private:
    void Saisir(const QString& colonne, const QString& texte);
    void Faire(const std::function<void()>& acte, bool entraine);
    void Quitter(const std::function<void()>& acte);   // one that stores the current row first
    void Montrer();

    TableLiee table;
    Navigateur* navigateur;
    QWidget* fenetre;
    std::vector<std::function<void()>> champs;   // each shows its column
    QHash<QString, QWidget*> controles;          // by column
    bool refusee = false;                        // the last act was
    std::vector<Fiche*> entrainees;
};

// A field as its label calls it: the column's own name is French, and several lists have a "Nom".
QString Nom_Du_Champ(const QWidget* controle, const QString& colonne);
