#pragma once

#include "tools/grades/Bulletin.h"
#include "tools/grades/Impression.h"

#include <QWidget>

#include <functional>
#include <set>

class KiFlaXP;
class QCheckBox;
class QComboBox;
class QLabel;
class QPlainTextEdit;
class Tableau;

namespace Notes
{
class ChoixClasse;

// The report card of one student. It only reads marks.
class Frm_Bul : public QWidget
{
public:
    // `aspect` stays that of `saisie`, the entry window. `regler` offers to save the marks that wait there: false when they come first.
    Frm_Bul(Contexte& contexte, const Aspect& aspect, const QWidget& saisie, std::function<bool()> regler);

    void Afficher_Bulletin();                // as it is stored now
    void Suivre(const ChoixClasse& autre);   // the class and period of the entry window

    bool Peut_Finir();   // the program: asks when something that the council says was not printed

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    // What the class council says of a student in a period.
    struct Conseil
    {
        QString texte = {}, etudiant = {};
        bool imprime = false;
    };
    Conseil& Conseil_Montre() { return conseils[{bulletin.etudiant.code, bulletin.periode.numero}]; }

    QWidget* Construire_Bulletin();
    QLayout* Construire_Resultats();
    void Charger_Etudiants();
    void Relire_Classe();
    void Choisir_Etudiant(int rang);
    void Montrer();
    bool Est_Complet();
    void Exporter();
    void Imprimer();

    Contexte& contexte;
    const Aspect& aspect;
    const QWidget& saisie;
    std::function<bool()> regler;
    std::vector<Etudiant> etudiants;
    Bulletin bulletin;
    std::map<std::pair<int, int>, Conseil> conseils;   // by student and period, as long as the program runs
    std::set<QString> acceptees;                       // what he prints all the same, in the words of the question

    ChoixClasse* choix = nullptr;
    QComboBox *choix_etudiant = nullptr, *choix_code = nullptr;
    QLabel *intitule = nullptr, *moyenne_generale = nullptr, *classement_general = nullptr;
    Tableau* matieres_notees = nullptr;
    QPlainTextEdit* avis_du_conseil = nullptr;
    QCheckBox* en_fichier = nullptr;
    KiFlaXP *exporter = nullptr, *imprimer = nullptr;
};
}
