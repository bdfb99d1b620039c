#pragma once

#include "convocation/questionnaire/PagesStatistiques.h"

#include <QWidget>

class Apercu;
class QCheckBox;
class QComboBox;
class QLabel;
class QLineEdit;
class QPlainTextEdit;
class QScrollBar;

namespace Convocation
{
class FrmGr;

// The questionnaire of a class, page by page: with boxes over it to type in one student's sheet, or with the figures of all sheets.
class FrmShow : public QWidget
{
    Q_OBJECT

public:
    // The sheets are those of one semester. `Texte_Transfert` is the hand-off text, which stays on the clipboard beside the chart.
    // `en_fichier` is the choice of the letter's window, which outlives this one.
    FrmShow(Contexte& contexte, int tranche, Questionnaire questionnaire, const QString& Texte_Transfert, bool Mode_Stat,
        const bool& en_fichier, QWidget* parent);

    const bool Mode_Stat;

    void Poser(Questionnaire questionnaire, const QString& Texte_Transfert);   // that of another class; the boxes begin empty
    void Ouvrir_Sur(const QWidget* fenetre);                                   // in its place, with the chart beside it

signals:
    void Classe_Choisie(const QString& classe);   // to be answered with Poser

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    using Boites = std::vector<QCheckBox*>;

    QLayout* Construire_Choix();
    QLayout* Construire_Pied();
    void Construire_Graphe();
    void Construire_Cases();
    Boites Faire_Boites(const QString& nom, int nombre);
    void Lister_Etudiants();

    void Tourner(int pages);
    Feuillet Faire_Statistiques();
    void Montrer_Page();
    void Cacher_Reponses();
    void Placer_Reponses(const Feuillet& feuillet);
    void Montrer_Tableau();
    void Imprimer_Page();
    void Imprimer(const Page& page, const char* quoi);

    Fiche Lire_Fiche() const;
    void Verifier_Fiche();
    bool Est_Commencee() const;   // a sheet that would be lost
    bool Enregistrer_Fiche();
    void Valider();

    Contexte& contexte;
    const bool& en_fichier;
    Questionnaire questionnaire;
    QString Texte_Transfert;
    Fiches fiches;
    const int Modele_Lu;
    Graphe graphe;
    int Page_Actuelle = 0;

    Apercu* apercu = nullptr;
    FrmGr* graphiques = nullptr;
    QComboBox *choix_classe = nullptr, *choix_etudiant = nullptr;
    QWidget *bouton_valider = nullptr, *precedent = nullptr, *suivant = nullptr;
    QLineEdit *compte_global = nullptr, *compte_classe = nullptr;
    QScrollBar* defilement = nullptr;
    QLabel *numero = nullptr, *conseil = nullptr;
    QPlainTextEdit* suggestions = nullptr;
    std::array<Boites, questions_par_matiere> blocs;
    Boites generales;
};
}
