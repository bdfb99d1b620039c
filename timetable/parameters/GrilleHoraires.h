#pragma once

#include "common/run/Contexte.h"
#include "common/school/Horaires.h"
#include "common/tables/TableLue.h"

#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>

class Fiche;
class KiFlaXP;

// How many sessions a day has, and from when to when they last.
class GrilleHoraires : public QGroupBox
{
    Q_OBJECT

public:
    // The counts, the standard length and the start of the afternoon belong to the institution.
    GrilleHoraires(Contexte& contexte, Fiche* etablissement);

    void Comprendre();   // a length and an hour as they were typed: "1h30", "14". Closing the window leaves the keyboard there
    int Duree_Seance() const;
    int Duree_Des_Lignes() const;   // of each row of the first scheme, in minutes; 0 when they differ, or another one is shown
    QString Debut_Apres_Midi() const;
    void Verifier_Horaires();   // throws at the first shown row that the grid could not use
    void Verifier_Apres_Midi() const;
    bool En_Saisie() const { return retouchee; }
    void Ecrire();   // the shown hours that were changed here; they wait until Lire_Horaires
    void Lire_Horaires();

private:
    struct Ligne
    {
        QLabel* titre;
        QLineEdit *champ_debut, *champ_fin;
        QLabel* tiret;

        QWidgetList Parties() const { return {titre, champ_debut, tiret, champ_fin}; }
    };
    QWidget* Nombres_Par_Jour();
    void Limiter(QLineEdit* champ, const QString& jour);
    void Montrer_Lignes();
    void Horaire_Suivant();
    std::vector<int> Ensemble() const;   // the schemes that have the hours of the shown one, itself first
    void Ecrire(int numero);
    void Verifier_Heure(QLineEdit* champ);

    Base& base;
    Fiche* etablissement;
    QLineEdit *nombre_lundi, *duree_seances, *apres_midi;
    int horaire = 1;   // number of the scheme that is shown
    KiFlaXP* choix_horaire;
    std::vector<Ligne> lignes;
    TableLue table;
    std::vector<Horaire> lus;   // what the shown scheme was
    bool retouchee = false;     // hours were typed and not stored
};
