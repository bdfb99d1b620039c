#pragma once

#include "controls/forms/ListeChoix.h"
#include "timetable/records/Fiches.h"

#include <QWidget>

class QComboBox;
class QToolButton;

// What stands beside the fields of a record: the names to search in, the photo, the department filter, copy and paste.
class CoteFiche : public QWidget
{
    Q_OBJECT

public:
    // `montre` tells how a record is called in the language of the window; none: as it is stored.
    CoteFiche(const Fiches& fiches, const NomMontre& montre);

    void Lister_Departements(const QStringList& departements);
    QString Departement() const;   // "" for all
    void Montrer_Departement(const QString& departement);

    void Montrer(const std::map<int, QString>& noms, int rang);   // as Fiches::Noms gives them
    void Montrer_Photo(const QString& fichier);                   // "" shows a silhouette
    void Ouvrir(bool parcours);                                   // another record can be chosen

    QSize sizeHint() const override;

signals:
    void Fiche_Choisie(int rang);
    void Departement_Choisi();
    void Photo_Demandee();
    void Copie_Demandee();
    void Collage_Demande();

private:
    void Placer_Recherche();
    void Placer_Photo();
    void Placer_Departement();
    void Placer_Presse_Papiers();

    QComboBox *choix_nom = nullptr, *choix_departement = nullptr;
    QToolButton* bouton_photo = nullptr;
    const NomMontre montre;
    std::map<int, QString> noms_listes;
};
