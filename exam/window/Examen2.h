#pragma once

#include "exam/window/Pupitre.h"

#include <QWidget>

class Attente;

namespace Vodura
{
class Affectation;
class Impression;
class Statistiques;

// The exam window. It joins the grid, the panels and the rooms that do the work: one method for each act, called by the user's
// controls and by code alike. Nothing else can be shown while edits wait.
class Examen2 : public QWidget
{
    Q_OBJECT

public:
    explicit Examen2(Contexte& contexte);
    ~Examen2() override;

    void Choisir(Vue::Genre genre, const QString& nom = {});   // the name shown last where none is told
    void Choisir_Nom(const QString& nom);
    void Choisir_Tranche(int rang);
    void Choisir_Semaine(SemaineExamen semaine);   // asks what becomes of the edits
    void Choisir_Role(bool OpResp);

    void Afficher_Examens();   // from the stored exams, unless there are edits to store
    void Montrer_Semaine();    // as it stands, edits included
    void Annuler();            // the edits

    Pupitre& Bureau() { return pupitre; }

protected:
    void showEvent(QShowEvent* evenement) override;
    void closeEvent(QCloseEvent* evenement) override;
    void changeEvent(QEvent* evenement) override;
    void keyPressEvent(QKeyEvent* evenement) override;
    void mousePressEvent(QMouseEvent* evenement) override;
    void contextMenuEvent(QContextMenuEvent* evenement) override;

private:
    void Construire();
    QWidget* Construire_Enseigne();
    void Ouvrir_Pieces();
    void Relier_Pupitre();
    void Relier_Commandes();
    void Lire(bool autres_noms);
    void Renoncer();   // the next reading drops the edits
    void Positionner_Grille();
    void Peindre(Semaine& semaine);
    void Montrer_Titres();
    void Afficher_Dates();
    void Ouvrir_Dates(const QPoint& ecran);
    void Verrouiller(bool oui);

    Contexte& contexte;
    Pupitre pupitre;
    ExamensMontres& emploi = pupitre.emploi;
    Affichage& affichage = pupitre.affichage;
    const Affichage affichage_lu = affichage;
    std::array<QString, 4> montres;   // of each kind, the name shown last
    Empreinte lue;                    // of the timetable file, when the user last came back
    QWidget* filet_verrou;
    Attente* attente;   // asks what becomes of the edits

    // The rooms
    std::unique_ptr<class ActesExamens> actes;
    std::unique_ptr<Affectation> affectation;
    std::unique_ptr<Impression> impression;
    std::unique_ptr<Statistiques> statistiques;
};
}
