#pragma once

#include "timetable/window/Pupitre.h"

#include <QWidget>

class ActesNotes;
class ActesCharges;
class ActesCouleurs;
class ActesPointage;
class ActesPropositions;
class ActesSeances;
class ActesVerification;
class Frm_Img_Ens;
class Impression;
class PanneauAffectation;
class PanneauExamens;
class QGridLayout;
class Statistiques;
struct Disposition;

// The timetable window, in its normal or its attendance mode. It joins the grid, the panels and the rooms that do the work:
// one method for each act, called by the user's controls and by code alike.
class Emploi2 : public QWidget
{
    Q_OBJECT

public:
    Emploi2(Contexte& contexte, bool rattrapages);
    ~Emploi2() override;

    void Choisir(Vue::Genre genre, const QString& nom = {});   // the name shown last where none is told
    void Choisir_Nom(const QString& nom);
    void Choisir_Tranche(int rang);
    void Choisir_Semaine(const QDate& date);   // the one that holds the date

    void Afficher_Emploi();   // from the stored sessions, unless there are edits to store
    void Montrer_Semaine();   // as it stands, edits included
    void Rafraichir();        // after another window of the program was used
    void Rendre_Style();      // the one that the settings name; edits stay
    void Raf_Memoire();       // after another station has stored something

    void fLock() { pupitre.fLock(); }
    void funLock() { pupitre.funLock(); }
    bool Changed() const { return pupitre.Changed(); }

    EmploiMontre& Montre() { return emploi; }
    std::optional<QRgb> Couleur_Fond() const { return affichage.Couleur_Fond; }   // none while the ground is not tinted
    ActesSeances& Actes() { return *actes; }
    void Montrer_Emp_Ens(const QString& enseignant);   // a picture of this teacher's week, in a small window of its own

signals:
    void Enregistre();   // other stations should read again
    void Aide_Demandee();
    void Fond_Change();

protected:
    void showEvent(QShowEvent* evenement) override;
    void closeEvent(QCloseEvent* evenement) override;
    void changeEvent(QEvent* evenement) override;
    void keyPressEvent(QKeyEvent* evenement) override;

private:
    void Verrouiller(bool oui);
    void Construire();
    void Ouvrir_Pieces();
    void Relier_Pupitre();
    void Relier_Choix();
    void Relier_Affichage();
    void Lier_Touches();
    void Disposer();   // lays the grid out again, after hours, sizes or marks have changed
    void Heure_Pressee(int rangee, Qt::KeyboardModifiers touches);
    void Horaire_Suivant();   // the hours of the next day
    void Placer_Fenetre();
    void Disposer_Panneau();
    bool Passer_La_Semaine();   // left open over the weekend, it shows the new one and says so; false when there is none
    void Choisir_Examens(int Semn, bool OpResp);
    void Remplir_Noms(const QString& choisi);
    void Restreindre_Noms(const QStringList& noms);   // empty: all of them
    void Selectionner_Enseignants();
    void Changer_Periode(const std::function<void()>& travail);
    void Montrer_Periode();
    void Lire(const std::function<void()>& travail);
    void Titrer_Fenetre();
    void Verifier_Apres_Midi();
    Disposition Disposer_Vue(const Vue& vue);
    void Dessiner_Enseignant(const QString& enseignant);
    void Redessiner_Enseignant();

    Contexte& contexte;
    Pupitre pupitre;
    EmploiMontre& emploi = pupitre.emploi;
    Affichage& affichage = pupitre.affichage;
    const Affichage affichage_lu = affichage;
    std::array<QString, 4> montres;   // of each kind, the name shown last
    QStringList restreints;           // the only names that the list offers, unless empty
    Empreinte lue;                    // of the timetable file, when the shown week was

    GrilleSemaine* const grille = &pupitre.grille;
    PanneauChoix* const choix = &pupitre.choix;
    PanneauCommandes* const panneau = &pupitre.panneau;
    BarreEmploi* const barre = &pupitre.barre;
    TitreEmploi* const titre = &pupitre.titre;
    PanneauAffichage* const vues = &pupitre.vues;
    QGridLayout* parties;
    QWidget* filet_verrou;
    std::unique_ptr<Frm_Img_Ens> image;
    QString enseignant_dessine;

    // The rooms
    std::unique_ptr<ActesSeances> actes;
    std::unique_ptr<ActesPointage> pointage;
    std::unique_ptr<ActesPropositions> propositions;
    std::unique_ptr<Statistiques> statistiques;
    std::unique_ptr<ActesVerification> verification;
    std::unique_ptr<PanneauAffectation> affectation;
    std::unique_ptr<PanneauExamens> examens;
    std::unique_ptr<Impression> impression;
    std::unique_ptr<ActesCouleurs> couleurs;
    std::unique_ptr<ActesNotes> notes;
    std::unique_ptr<ActesCharges> charges;
};
