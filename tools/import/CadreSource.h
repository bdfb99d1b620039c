#pragma once

#include "common/run/Contexte.h"
#include "tools/import/Listes.h"
#include "tools/import/Source.h"

#include <QGroupBox>
#include <QSet>

#include <map>

class QMenu;
class Tableau;

namespace Import
{
// The source grid with its editing menu, under the strip of the reference lists. It widens to hold the longest row.
class CadreSource : public QGroupBox
{
    Q_OBJECT

public:
    explicit CadreSource(Contexte& contexte);

    void Montrer_Apercu(const Rangees& lignes);   // of a file: they replace all rows
    void Ajouter(const Rangees& lignes);
    void Finir_Saisie();
    void Rendre_Importee() { changements_importes = changements; }   // the next list that is pasted takes the place of these rows

    // `sans_entete` leaves out the first line of a previewed file, if it is still there.
    Rangees Lignes(bool sans_entete) const;
    std::vector<QStringList> Cellules() const;
    int Nb_Lignes() const;
    int Changements() const { return changements; }                              // by the user, so far
    bool Retouchee() const { return changements != changements_a_la_lecture; }   // it is no longer the preview as it was read

    int Verifier_Conformite(bool guillemets);   // marks the cells that are not in the list of their column, and counts them
    void Masquer(int colonne);                  // it holds passwords; -1 for none
    void Poser_Largeur(int colonne, int pixels);

signals:
    void Liste_Posee();
    void Enregistrement_Demande();

private:
    struct Liste
    {
        QString nom;
        QStringList entrees;
        QStringList avant = {}, apres = {};   // the column, before and after the last choice
    };
    // As it was drawn: it may end above or before its start.
    struct Selection
    {
        QPoint debut, fin;
    };

    void Construire_Menus();
    void Ouvrir_Menu(const QPoint& ecran);
    void Proposer_Listes(int colonne);
    void Remplir_Liste(int colonne, const ListeReference& liste);
    void Aligner_Colonnes();
    void Elargir(int champs);

    Selection Choix() const;
    QStringList Colonne(int colonne) const;
    void Poser_Colonne(int colonne, const QStringList& textes);
    void Poser(int ligne, int colonne, const QString& texte);

    void Coller_Lignes();
    void Coller_Depuis_Ici();
    void Supprimer_Tout();
    void Supprimer_Ligne();
    void Supprimer_Selection();
    void Ouvrir_Remplacer();

    Contexte& contexte;
    Tableau *grille_listes, *grille_lignes;
    QMenu *menu_coller = nullptr, *menu_liste = nullptr;
    std::map<int, Liste> listes;            // by column
    std::vector<QSet<int>> non_conformes;   // the columns of each row, as of the last check
    int colonne_du_menu = 0, colonne_secrete = -1;
    int changements = 0, changements_a_la_lecture = 0, changements_importes = -1;
    bool avec_entete = false;
    bool numerotee = false;   // the first column holds the numbers of the rows; else fields, which a number would be imported with
};
}
