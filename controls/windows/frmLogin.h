#pragma once

#include "common/run/Connexion.h"
#include "common/run/Contexte.h"

#include <QDialog>

class QComboBox;
class QLabel;
class QLineEdit;
class QTabWidget;
class KiFlaXP;

// The login window of every program that has one: name and password against the timetable file, and a page to change it.
// After a login `Contexte::utilisateur` tells who works here.
class frmLogin : public QDialog
{
    Q_OBJECT

public:
    enum Motif {
        Entree,           // the program begins with it: closing it gives up
        Demarrage,        // the main window waits for it: any user
        Administration,   // something protected was asked for: Connexion::Administrateur only
    };

    frmLogin(Contexte& contexte, Motif motif, QWidget* parent = nullptr,
        const std::vector<Utilisateur::Domaine>& domaines = {Utilisateur::Normal, Utilisateur::Etendu, Utilisateur::Etudiant});

    // What only an administrator may do: true when one works here, after a login when it must be.
    static bool Autoriser(Contexte& contexte, QWidget* fenetre);

    void Proposer_Domaine(Utilisateur::Domaine domaine) { propose = domaine; }   // in place of that of the last login

    void done(int resultat) override;
    void setVisible(bool visible) override;

signals:
    void Connecte();
    void Renonce();
    void Essais_Epuises();   // the program ends

protected:
    void closeEvent(QCloseEvent* evenement) override;
    void showEvent(QShowEvent* evenement) override;
    void reject() override;   // Escape goes back to the first page

private:
    QWidget* Page_Connexion();
    QWidget* Page_Changement();
    void Ouvrir_Session();
    void Changer_Mot_De_Passe();
    void Conclure(const std::optional<Utilisateur>& utilisateur, const QLineEdit* nom, QLineEdit* a_reprendre);
    void Retenir(const QString& nom);
    void Renoncer();
    void Proposer_Premier();
    Utilisateur::Domaine Domaine() const;

    Contexte& contexte;
    Motif motif;
    Connexion connexion;
    Utilisateur::Domaine propose = Utilisateur::Aucun;
    bool terminee = false;
    QComboBox* choix_domaine;
    QTabWidget* pages;
    QLineEdit *nom_utilisateur, *mot_de_passe, *nom_du_changement, *ancien_mot, *nouveau_mot, *confirmation;
    KiFlaXP *connecter, *annuler, *changer, *revenir;
    QWidget* refus;
    QLabel *reste, *premier;
};
