#pragma once

#include "controls/forms/ListeChoix.h"
#include "timetable/entry/OffreSaisie.h"

#include <QWidget>

#include <span>

class QCheckBox;
class QGridLayout;
class QToolButton;

// The page of one group in one week: subject, room and teachers.
class PagePartie : public QWidget
{
    Q_OBJECT

public:
    enum Liste { Matieres, Salles, Enseignants };

    explicit PagePartie(int bloc);

    void Remplir(const Offre& offre);
    const Offre& Offerte() const { return offerte; }
    void Montrer(const Seine::Bloc& partie);
    Seine::Bloc Lire() const;
    // Gives all pages the columns and rows of the largest, once they have their captions: no field moves when another tab is chosen.
    static void Aligner(std::span<PagePartie* const> toutes);
    void Interdire_Enseignants();   // in views that show another name in their place

    ListeChoix *matiere, *salle;
    std::array<ListeChoix*, 3> enseignants;
    QToolButton* autres_enseignants;   // lets the second and the third one be chosen

    // First page only: openers of the criteria, the specialists of the subject.
    std::array<QToolButton*, 3> ouvreurs{};
    QCheckBox* avec_specialistes = nullptr;
    ListeChoix* choix_specialiste = nullptr;
    // Counts beside the lists, on the first page of a week
    QToolButton *nombre_matieres = nullptr, *nombre_salles = nullptr, *nombre_enseignants = nullptr;

signals:
    void Matiere_Choisie();
    void Salle_Choisie();
    void Enseignant_Choisi(int rang);
    void Copie_Demandee();   // "Dup"

private:
    void Completer_Premiere(QGridLayout* grille);
    QWidget* Etiquette(Liste liste);
    QToolButton* Nombre(const char* nom);
    void Permettre_Autres(bool oui);

    int bloc;
    Offre offerte;
    bool autres = false;
};
