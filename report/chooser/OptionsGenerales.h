#pragma once

#include "report/main/Demande.h"

#include <QWidget>

class QCheckBox;
class QComboBox;

namespace Rapports
{
// The options that stand beside every report: what it covers, how its pages look, where they go.
class OptionsGenerales : public QWidget
{
    Q_OBJECT

public:
    explicit OptionsGenerales(Contexte& contexte);

    void Lire(Demande& demande) const;

    void Commencer(bool un_semestre);      // another report: what the last one covered is no choice of this one
    void Suivre_Date(const QDate& jour);   // to its semester, if it has one
    void Relire_Sortie();                  // the box for PDF files, which the viewer has too
    void Enregistrer();                    // the settings that were changed

signals:
    void Departement_Change();
    void Tranche_Changee();

private:
    void Remplir_Listes();

    Contexte& contexte;
    QCheckBox *toute_l_annee, *du_departement, *par_groupe_de_classes, *grouper_seances;
    QCheckBox *logo_republique, *par_defaut, *entete_francais, *entete_arabe, *double_hauteur;
    QCheckBox *impression_automatique, *en_pdf;
    QComboBox *choix_semestre, *choix_departement;
    bool double_initial;
    int semestre_initial;
};
}
