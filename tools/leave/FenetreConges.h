#pragma once

#include "tools/leave/DessinMois.h"

#include <QWidget>

class KiFlaXP;
class QCheckBox;
class QDateEdit;
class QLabel;

namespace Conges
{
class Moi;

// "Dido": the year as twelve strips, on which the user names the days of leave and places the school-start day.
class FenetreConges : public QWidget
{
    Q_OBJECT

public:
    explicit FenetreConges(Contexte& contexte);

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    QLayout* Construire_Tete();
    QLayout* Construire_Bandes();
    QLayout* Construire_Commandes();
    void Afficher_Annee();
    void Configurer_Mois(const Aspect& nouveau);
    void Placer_Rentree();
    void Deposer(const QPoint& ecran);
    void Nommer(Moi& bande, const QDate& date);
    void Set_Caption(Moi& bande, const QString& texte, const QDate& date);
    void Marquer_Modifie();
    bool Sauvegarder();
    void Annuler();
    void Imprimer();
    void Colorier();

    Contexte& contexte;
    PlanConges plan;
    Aspect aspect;
    std::array<Moi*, 12> bandes;
    std::array<QLabel*, 12> noms_des_mois;
    QLabel *titre_annee, *couleur_conge;
    QCheckBox* en_fichier;
    QDateEdit* premier_mois;
    KiFlaXP *annuler, *valider;
};
}
