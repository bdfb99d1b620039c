#pragma once

#include "common/look/Couleurs.h"
#include "controls/forms/ListeTapee.h"

#include <QTableView>

#include <functional>
#include <optional>

class ModeleTableau;
class TitresTableau;

// The editable grid: rows of texts under a line of titles. Rows and columns count from 0; the titles are no row.
// It holds texts only. What a cell means (a mark, a key) lives in the window's model, which `Teinter` asks when a cell is drawn.
class Tableau : public QTableView
{
    Q_OBJECT

public:
    enum Saisie {
        Aucune,
        Libre,   // any text; with `choix`, from a list too
        Liste,   // one of `choix`
    };
    static constexpr int Reste = -1;   // as a width: what the other columns leave

    struct Colonne
    {
        QString titre = {};
        int largeur = 0;                               // pixels; 0 fits the title
        Qt::Alignment alignement = Qt::AlignLeading;   // mirrored in Arabic
        QColor couleur = {};                           // ground of the title
        Saisie saisie = Aucune;
        std::function<QStringList(int ligne)> choix = {};   // asked each time the editor opens
        // What a typed or pasted text is stored as; nothing refuses it.
        std::function<std::optional<QString>(int ligne, const QString& texte)> accepter = {};
        // Enter and Tab lead from it to the next such cell that is open, row after row, also behind a refusal. Tab in the others passes it.
        bool enchaine = false;
        bool incline = false;   // a narrow column: its title stands slanted above it, in `couleur` on a dark strip; upright in Arabic
    };

    // The text is made readable on its ground. Invalid colours leave the look of the suite.
    struct Teinte
    {
        QColor fond = {}, texte = {};
        bool secret = false;   // a password: dots stand for it, also while it is typed
    };

    explicit Tableau(const QString& nom, std::vector<Colonne> colonnes = {}, QWidget* parent = nullptr);

    // None of these tells `Modifiee`. New rows or columns drop what is being typed.
    void Poser_Colonnes(std::vector<Colonne> colonnes);   // the rows stay
    void Poser_Lignes(std::vector<QStringList> lignes);   // a short row ends in empty cells
    void Ajouter_Ligne(const QStringList& ligne = {});
    void Supprimer_Ligne(int ligne);
    void Poser(int ligne, int colonne, const QString& texte);   // outside the grid: nothing

    const std::vector<Colonne>& Colonnes() const;
    const std::vector<QStringList>& Lignes() const;   // each at least as long as there are columns
    int Nb_Lignes() const { return int(Lignes().size()); }
    int Nb_Colonnes() const { return int(Colonnes().size()); }
    QString Texte(int ligne, int colonne) const;   // outside the grid: ""

    void Teinter(std::function<Teinte(int ligne, int colonne)> teinte);
    void Redessiner() { viewport()->update(); }   // what `Teinter` answers has changed
    void Conseiller(const QString& texte);        // stands in the room below the rows: what to do first, or why
    void Colorer_Titres(const QColor& couleur);
    void Titres_Monochromes(bool blancs);                                  // slanted titles in white
    void Permettre(std::function<bool(int ligne, int colonne)> permise);   // closes single cells of columns that can be edited

    int Ligne_Courante() const { return currentIndex().row(); }   // −1 for none
    int Colonne_Courante() const { return currentIndex().column(); }
    QRect Selection() const;   // x columns, y rows, whichever way it was drawn; empty for none
    void Choisir(int ligne, int colonne);
    void Editer(int ligne, int colonne);                                    // as a double click, F2 or a typed letter does
    void Nommer_Saisie(const QString& nom, QRgb fond = Couleurs::Saisie);   // objectName and ground of its editor
    void Finir_Saisie();                                                    // as leaving the cell does: call it before storing or closing
    void Suspendre();   // … as a button does: only Down or Enter leads on from the text, and what is typed without it is refused
    bool En_Saisie() const { return state() == EditingState; }
    const ListeTapee& Liste_Tapee() const { return liste; }

    // Stays in line with another grid: above or below it (Qt::Horizontal: same widths, same scrolling), or beside it (titles as high).
    void Suivre(Tableau* guide, Qt::Orientation sens);

signals:
    void Saisie_Changee();                                        // an editor has opened or closed, whichever way
    void Modifiee(int ligne, int colonne);                        // by the user, to another text
    void Refusee(int ligne, int colonne, const QString& texte);   // by `accepter`: the cell is as it was
    void Fermee(int ligne, int colonne);                          // a key or a double click meant this cell, which `Permettre` keeps closed
    void Cliquee(int ligne, int colonne);
    void Activee(int ligne, int colonne);     // a double click or Enter, before an editor opens; Space where none does
    void Menu_Demande(const QPoint& ecran);   // the selection stays

protected:
    bool edit(const QModelIndex& index, EditTrigger cause, QEvent* evenement) override;
    void closeEditor(QWidget* editeur, QAbstractItemDelegate::EndEditHint suite) override;
    void currentChanged(const QModelIndex& courante, const QModelIndex& quittee) override;
    void focusInEvent(QFocusEvent* evenement) override;
    bool focusNextPrevChild(bool suivant) override;
    void mousePressEvent(QMouseEvent* evenement) override;
    void mouseDoubleClickEvent(QMouseEvent* evenement) override;
    void keyPressEvent(QKeyEvent* evenement) override;
    void contextMenuEvent(QContextMenuEvent* evenement) override;
    void scrollContentsBy(int dx, int dy) override;
    void updateGeometries() override;
    void paintEvent(QPaintEvent* evenement) override;

private:
    friend class CelluleTableau;

    std::optional<QString> Accepter(int ligne, int colonne, const QString& texte) const;
    bool Saisir(const QModelIndex& index, const QString& texte);   // false when refused
    void Activer(int ligne, int colonne);
    bool Dire_Fermee(int ligne, int colonne);   // false where nothing is ever typed
    bool Quitter_Saisie();                      // false when its text is refused
    void Descendre(QKeyEvent* touche);
    void Avancer(int pas);
    void Mener();   // on from a text, as Enter does
    bool Derniere() const { return Ligne_Courante() == Nb_Lignes() - 1; }

    ListeTapee liste;
    bool refusee = false;   // the last text, whose cell keeps the keyboard: who types on corrects it
    ModeleTableau* modele;
    TitresTableau* titres;
};
