#pragma once

#include "common/run/Cles.h"
#include "common/run/Contexte.h"
#include "controls/forms/Formulaire.h"

#include <QWidget>

#include <functional>

class Fiche;
class GrilleHoraires;
class GrilleTypes;
class ListesReference;
class QAbstractButton;
class QComboBox;
class QLineEdit;

// The parameters window: institution, reference lists, session types, hours, settings.
class FenetreParametres : public QWidget
{
    Q_OBJECT

public:
    explicit FenetreParametres(Contexte& contexte);

signals:
    void Enregistre();   // "Valider" has stored everything

private:
    QWidget* Institution();
    QComboBox* Types_Etablissement();
    QWidget* Titres();
    QWidget* Ministere();
    QWidget* Taux();
    QWidget* Options();
    QWidget* Mail();
    void Construire();

    // Shows a setting in a control; "Valider" stores it.
    void Ajouter(Cadres::Formulaire& fiche, const QString& texte, QLineEdit* champ, const Cles::Texte& cle);
    void Lier(QLineEdit* champ, const Cles::Texte& cle);
    void Lier(QLineEdit* champ, const Cle<int>& cle);
    void Lier(QAbstractButton* choix, const Cle<bool>& cle, bool aussitot = false);   // whether a click stores it
    void Lier(const QLineEdit* champ, const char16_t* section, const char16_t* nom, const std::function<void()>& ecrire);

    bool En_Saisie() const;
    QDate Rentree() const;
    void Verifier() const;   // throws at the first value that could not be used
    void Valider();
    void Ecrire_Reglages();
    void Retenir_Reglages();
    void Retenir_Ligne(const Fiche* fiche, const QString& ancien, const QString& nouveau);
    QString Dire_Stockees() const;   // "" while nothing is stored but by "Valider"
    void Annoncer_Jour_Absent(int jour);
    void Creer_Semaines();

    Contexte& contexte;
    Fiche *etablissement, *rentree;
    ListesReference* listes;
    GrilleTypes* types;
    GrilleHoraires* horaires;
    QLineEdit *jour_rentree, *annee_emploi, *premier_jour, *nombre_semaines;
    struct Reglage
    {
        std::function<QString()> montre;
        std::function<void()> ecrire;
        QString lu = {};   // as it is stored
        std::function<void(const QString& lu)> verifier = {};
    };
    std::vector<Reglage> reglages;
    std::vector<std::pair<QAbstractButton*, bool>> immediats;   // options that a click stores, and how they were at "Valider"
    struct Stockee
    {
        const Fiche* fiche;
        QString avant, nom;   // at "Valider", or when the window opened, and now; "" when the row wasn't there, or is gone
    };
    std::vector<Stockee> stockees;   // rows that were stored when they were left
};
