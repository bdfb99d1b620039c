#pragma once

#include "common/look/Couleurs.h"
#include "controls/forms/CelluleOuverte.h"
#include "controls/forms/Tableau.h"

#include <QHeaderView>

// What a Tableau is made of. Nothing else includes this.

class QLineEdit;

class ModeleTableau : public QAbstractTableModel
{
public:
    using QAbstractTableModel::QAbstractTableModel;

    int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : int(lignes.size()); }
    int columnCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : int(colonnes.size()); }
    QVariant data(const QModelIndex& index, int role) const override;
    QVariant headerData(int section, Qt::Orientation sens, int role) const override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;

    void Remplacer(const std::function<void()>& changer);   // any change of `colonnes` or `lignes`
    void Ajouter(const QStringList& ligne);
    void Supprimer(int ligne);
    void Poser(const QModelIndex& index, const QString& texte);

    std::vector<Tableau::Colonne> colonnes;
    std::vector<QStringList> lignes;
    std::function<Tableau::Teinte(int, int)> teinte;
    std::function<bool(int, int)> permise;
    QString nom_saisie = QStringLiteral("Saisie");
    QRgb fond_saisie = Couleurs::Saisie;

private:
    void Completer(QStringList& ligne) const;
};

// The line of titles.
class TitresTableau : public QHeaderView
{
public:
    TitresTableau(const ModeleTableau& modele, QWidget* parent) : QHeaderView(Qt::Horizontal, parent), modele(modele) {}

    int Largeur(const Tableau::Colonne& colonne) const;   // that shows its title whole
    void Mesurer();                                       // after a change of columns: takes the height that their titles need
    void Poser_Hauteur(int pixels);
    int Debord() const { return debord; }   // how far slanted titles reach past the last column

    bool monochromes = false;

protected:
    void paintSection(QPainter* peintre, const QRect& place, int colonne) const override;
    void paintEvent(QPaintEvent* evenement) override;

private:
    void Dessiner_Titre(QPainter& peintre, int colonne) const;   // a slanted one

    const ModeleTableau& modele;
    int debord = 0;
};

// Draws a cell and gives it its editor.
class CelluleTableau : public CelluleReprise
{
public:
    explicit CelluleTableau(Tableau& tableau) : CelluleReprise(&tableau), tableau(tableau) {}

    void paint(QPainter* peintre, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    bool helpEvent(QHelpEvent* aide, QAbstractItemView* vue, const QStyleOptionViewItem& option, const QModelIndex& index) override;
    QWidget* createEditor(QWidget* parent, const QStyleOptionViewItem&, const QModelIndex& index) const override;
    void setEditorData(QWidget* editeur, const QModelIndex& index) const override;
    void setModelData(QWidget* editeur, QAbstractItemModel*, const QModelIndex& index) const override;
    void updateEditorGeometry(QWidget* editeur, const QStyleOptionViewItem& option, const QModelIndex&) const override;

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    bool Secret(const QModelIndex& index) const;
    const Tableau::Colonne& Colonne(const QModelIndex& index) const { return tableau.Colonnes()[size_t(index.column())]; }
    QWidget* Creer_Liste(QWidget* parent, const QModelIndex& index) const;
    void Confirmer(QWidget* editeur) const;

    Tableau& tableau;
};

QLineEdit* Champ_De(QWidget* editeur);   // null where nothing can be typed

// Runs code of the window from inside a Qt handler. Its failure is shown once the handler is over: a message box would take the focus
// from an editor that is being opened or closed. Gives whether all went well.
bool Proteger_Saisie(QWidget* tableau, const std::function<void()>& travail);
