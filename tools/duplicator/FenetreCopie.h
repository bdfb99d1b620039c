#pragma once

#include "common/run/Contexte.h"

#include <QPointer>
#include <QWidget>

class QComboBox;
class QLineEdit;

namespace Veriruruv
{
class frmData;

// The window that names a source file, one of its tables and a destination file.
class FenetreCopie : public QWidget
{
public:
    explicit FenetreCopie(Contexte& contexte);
    ~FenetreCopie() override;

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    QString Choisir_Fichier(bool existant);
    void Offrir_Tables(const QString& fichier);
    void Choisir_Source();
    void Suivre_Source_Tapee();
    void Choisir_Destination();
    bool Fermer_Grille_De(const QString& fichier);
    void Copier_Table();
    void Compacter_Source();
    void Montrer(const QString& fichier);
    void Operer(const QStringList& tables, const std::function<void(const QString& mot_de_passe)>& operation);

    Contexte& contexte;
    QString dernier_choisi;
    QLineEdit *champ_source, *champ_destination;
    QComboBox* choix_table;
    QPointer<frmData> grille;
};
}
