#pragma once

#include "common/sessions/TypesSeance.h"
#include "common/tables/TableLue.h"

#include <QGroupBox>

class QLineEdit;
class Pastille;

// The ten session types: two colours, short and long name, coefficient.
class GrilleTypes : public QGroupBox
{
    Q_OBJECT

public:
    explicit GrilleTypes(Base& base);

    bool En_Saisie() const { return !saisies.empty(); }
    void Ecrire();   // the values that were changed here; they wait until Relire
    void Relire();

private:
    struct Ligne
    {
        TypeSeance type;
        Pastille* pastille;
        QLineEdit *champ_nom, *champ_libelle, *champ_coefficient;
    };
    bool eventFilter(QObject* objet, QEvent* evenement) override;
    void Colorer(const Ligne& ligne);
    void Choisir_Couleur(int rang, QRgb TypeSeance::*couleur, const QString& colonne);
    void Saisir(int rang, const QString& colonne, const QString& texte);
    TableLue::Saisie Entiere(int rang) const;

    Base& base;
    TableLue table;
    std::map<int, TableLue::Saisie> saisies;   // by type, from 0
    std::vector<Ligne> lignes;
};
