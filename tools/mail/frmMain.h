#pragma once

#include "common/run/Contexte.h"
#include "controls/output/Serie.h"
#include "controls/windows/FichiersLus.h"
#include "tools/mail/Destinataires.h"

#include <QPageLayout>
#include <QWidget>

class QCheckBox;
class QComboBox;
class QLabel;
class QLineEdit;
class QMenuBar;
class QPushButton;
class Attente;

namespace Ostrevy
{
class Editeur;

// The window in which a message is written and sent.
class frmMain : public QWidget
{
public:
    explicit frmMain(Contexte& contexte);

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    using Acte = std::function<void()>;

    // frmMainConstruction.cpp
    void Construire();
    QMenuBar* Construire_Menus();
    QWidget* Construire_Edition();
    QWidget* Construire_Envoi();
    QWidget* Construire_Objet();
    QWidget* Construire_Etat();
    QWidget* Outil(const QString& nom, const QString& icone, const Acte& acte);

    void Charger_Departements();
    void Charger_Enseignants();
    bool Relire();   // what others have changed meanwhile; false once the chosen teacher has gone
    void Choisir_Enseignant(int rang);
    void Dater_Emploi();   // the attached one, where the teacher's week is another by now

    void Ouvrir();
    bool Enregistrer();
    bool Enregistrer_Sous();
    void Verifier_Page(const QString& chemin) const;
    void Imprimer();
    void Inserer_Image();
    void Joindre();
    void Aider(bool recherche);
    void Titrer();

    void Envoyer_Au_Choisi();
    void Envoyer_A_Un();
    void Envoyer_A_Tous();
    bool Confirmer_Envoi_A_Tous();
    void Rendre_Compte(const Serie::Bilan& bilan);
    void Pendant_Envoi(const Acte& travail);
    void Regler_Envoi();
    void Dire_Etat(const QString& texte);

    Contexte& contexte;
    Reglages propres{QStringLiteral("Ostrevy")};
    QString Nom_Html, Dossier_Enseignants;
    FichiersLus page;                        // under that name
    QString emploi_joint;                    // the timetable among the attached files, which are the user's otherwise
    std::vector<Destinataire> enseignants;   // as the two lists show them
    QStringList tous_les_noms;               // read with them, so that a busy database cannot break a run off
    Empreinte lus;
    QPageLayout::Orientation orientation = QPageLayout::Portrait;
    bool texte_parti = false, texte_servi = false;   // what the editor shows has reached somebody, and all whom it was for

    QMenuBar* menus;
    QWidget *barre_edition, *barre_envoi, *barre_objet, *barre_etat;
    QComboBox *choix_enseignant, *choix_adresse, *choix_departement;
    QCheckBox *joindre_emploi, *en_fichier;
    QLineEdit *fichiers_joints, *sujet;
    Editeur* message;
    Attente* attente;   // an edited text
    QLabel *age_emploi, *etat, *compte;
    QPushButton* arret;
    Serie::Tache envoi{this, [this] { Regler_Envoi(); }};
};
}
