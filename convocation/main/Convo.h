#pragma once

#include "controls/windows/FichiersLus.h"
#include "convocation/filling/Remplissage.h"

#include <QPointer>
#include <QWidget>

#include <functional>

class KiFlaXP;
class QComboBox;
class QLabel;
class QLineEdit;
class QTextEdit;

namespace Convocation
{
class FrmShow;

// The window of the letter program: the filled letter, to be changed and printed, or its bare template, which never leaves it.
class Convo : public QWidget
{
    Q_OBJECT

public:
    Convo(Contexte& contexte, const Remise& recue);

    std::function<void(const QString& ou)> Partie;   // told each time that the letter is printed, saved or mailed

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    QLayout* Construire_Commandes();
    QLayout* Construire_Etat();
    void Offrir_Questionnaire();
    void Oter_Tabulations();

    void Remplir(const Remise& nouvelle);
    void Montrer(const Lettre& lettre);
    void Offrir_Impression();
    void Afficher_Position();
    void Cibler_Imprimante();
    void Imprimer();

    void Modifier_Modele();
    bool Sauvegarder_Modele();
    bool Peut_Laisser();   // what is shown; false: the user stays with his changes

    void Inserer_A_La_Marque(const QString& marque, const std::shared_ptr<const Objet>& objet);
    void Inserer_Logo();
    void Inserer_Emploi();
    void Inserer_Fichier();

    void Montrer_Classe();
    bool Choisir_Classe(QString nouvelle);   // false: the user stays with his template
    void Ouvrir_Questionnaire(bool Mode_Stat);

    Contexte& contexte;
    Remise remise;
    QString classe;   // whose questionnaire this is; "" until one is known
    LettreRemplie remplie;
    const int Taille_Tableau;
    const int tranche;   // that of the questionnaire: the other programs may store another one while its sheets are entered
    bool modele_montre = false;
    FichiersLus fichier_modele;                            // of the template that is shown
    enum { Aucun, En_Cours, Puis_Fermer } envoi = Aucun;   // of a mail

    QTextEdit* feuille = nullptr;
    KiFlaXP *imprimer = nullptr, *enregistrer = nullptr, *saisir_questionnaire = nullptr, *montrer_statistiques = nullptr;
    QComboBox* choix_classe = nullptr;
    QLineEdit* lignes_tableau = nullptr;
    QLabel *nom_destinataire = nullptr, *etat_position = nullptr;
    QPointer<FrmShow> saisies;
};
}
