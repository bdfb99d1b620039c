#pragma once

#include "tools/grades/Frm_Bul.h"

#include <QPointer>

#include <memory>

class QAbstractButton;

namespace Notes
{
class Bande;

// The window in which marks are entered: a row for each student of a class, in one subject and period.
class Frm_SN : public QWidget
{
public:
    explicit Frm_SN(Contexte& contexte);
    ~Frm_SN() override;

protected:
    void closeEvent(QCloseEvent* evenement) override;
    void keyPressEvent(QKeyEvent* evenement) override;
    void mousePressEvent(QMouseEvent* evenement) override;
    bool focusNextPrevChild(bool suivant) override;

private:
    // Frm_SNConstruction.cpp
    void Construire();
    void Construire_Grille();
    void Relier_Au_Clavier(QAbstractButton* bouton);
    QLayout* Construire_Ponderation();
    QLayout* Construire_Commandes();
    QAbstractButton* Case_Couleur(const QString& nom, QColor Aspect::*couleur);
    void Colorer_Grille();

    void Aller_Aux_Notes(QWidget* liste);   // from a list above the grid
    void Verifier_Les_Choix();
    void Commencer();                                        // the subject was chosen
    QString Pourquoi_Fermee(int ligne, int colonne) const;   // "" for a cell that takes what is typed
    void Toucher() { touchee = true, feuille_laissee = bulletins_laisses = false; }

    QString Chercher_Appreciation(const QString& montree) const;   // as it is stored
    void Charger_Matieres();
    bool Quitter_Un_Ancien_Nom();   // says that the shown subject has gone, and shows another one
    bool Relire();                  // what other stations have stored, unless marks wait. False when the subject has gone
    void Vider_Notes();
    void Choisir_Matiere();
    void Changer_Coefficient(int pas);
    void Reclasser();
    void Annuler();

    void Montrer();            // all that the sheet holds
    void Montrer_Cellules();   // … without leaving the current cell
    void Montrer_Etat();

    void Saisir(int ligne, int colonne);
    void Refuser(int ligne, int colonne, const QString& texte);
    bool Refus_A_Dire() const;
    bool En_Attente() const;
    bool Enregistrer_Notes();
    bool Regler(bool& laisse);   // offers to save what waits, once: false when the user stays with it
    bool Dire_Enregistre(const Fiche::Bilan& bilan);

    void Imprimer();
    void Exporter();
    void Ouvrir_Bulletin();

    Contexte& contexte;
    std::vector<Cours> matieres;   // of choix_matiere
    QStringList appreciations;     // as they are stored
    Fiche fiche;
    Aspect aspect;
    bool touchee = false;                                      // by the user, since the marks were read or stored
    bool feuille_laissee = false, bulletins_laisses = false;   // … who didn't want to save it yet when he was asked before these
    std::map<std::pair<int, int>, QString> refusees;           // by student and column: what is no mark, until "Valider" has named it
    std::unique_ptr<Frm_Bul> bulletin;                         // a window of its own, which outlives the closing of this one

    int cliquee = -1;            // in a class that stands best first, the only row that takes marks: lists on paper go by names
    QString incompris;           // why a list above the grid has chosen nothing: no mark is taken until a cell is clicked once more
    QPointer<QWidget> quittee;   // the list from which the keyboard has come to the grid, until something is typed there
    ChoixClasse* choix = nullptr;
    QComboBox *choix_matiere = nullptr, *choix_enseignant = nullptr;
    QLabel *coefficient_general = nullptr, *ponderation = nullptr, *etat = nullptr;
    QCheckBox* en_fichier = nullptr;
    QAbstractButton *ponderation_precedente = nullptr, *ponderation_suivante = nullptr;
    Bande* bande_des_poids = nullptr;
    Tableau* grille = nullptr;
    KiFlaXP *reclasser = nullptr, *imprimer = nullptr, *exporter = nullptr, *valider = nullptr, *annuler = nullptr;
};
}
