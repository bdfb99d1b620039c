#pragma once

#include "tools/grades/Frm_Bul.h"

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

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    // Frm_SNConstruction.cpp
    void Construire();
    void Construire_Grille();
    QLayout* Construire_Ponderation();
    QLayout* Construire_Commandes();
    QAbstractButton* Case_Couleur(const QString& nom, QColor Aspect::*couleur);
    void Colorer_Grille();

    QString Chercher_Appreciation(const QString& montree) const;   // as it is stored
    void Charger_Matieres();
    void Vider_Notes();
    void Choisir_Matiere();
    void Changer_Coefficient(int pas);
    void Reclasser();
    void Annuler();

    void Montrer();            // all that the sheet holds
    void Montrer_Cellules();   // … without leaving the current cell
    void Montrer_Etat();

    void Saisir(int ligne, int colonne);
    void Valider_Note(int ligne, int colonne);
    bool En_Attente() const { return touchee && fiche.A_Valider(); }
    bool Enregistrer_Notes();

    void Imprimer();
    void Exporter();
    void Ouvrir_Bulletin();

    Contexte& contexte;
    std::vector<Cours> matieres;   // of Cb_Matiere
    QStringList appreciations;     // as they are stored
    Fiche fiche;
    Aspect aspect;
    bool touchee = false;                // by the user, since the marks were read or stored
    std::unique_ptr<Frm_Bul> bulletin;   // a window of its own, which outlives the closing of this one

    ChoixClasse* choix = nullptr;
    QComboBox *Cb_Matiere = nullptr, *Cb_Enseignant1 = nullptr;
    QLabel *CoefG = nullptr, *Labc = nullptr, *Lab_Etat = nullptr;
    QCheckBox* Opt_File = nullptr;
    QAbstractButton *ImgG = nullptr, *ImgD = nullptr;
    Bande* SuPer = nullptr;
    Tableau* Grid1 = nullptr;
    KiFlaXP *Command1 = nullptr, *Command2 = nullptr, *Command4 = nullptr, *CmdVal = nullptr, *CmdAn = nullptr;
};
}
