#pragma once

#include "timetable/records/Fiches.h"

#include <QWidget>

class QCheckBox;
class QComboBox;
class QLabel;
class QLineEdit;

// The control for one column of a record: a text box, a list to pick from, or a check box.
class ChampFiche : public QWidget
{
    Q_OBJECT

public:
    // `nom` is the control's objectName.
    ChampFiche(const QString& nom, const Colonne& colonne, const Choix* choix);

    void Lister(const std::vector<Entree>& entrees);   // Montrer then chooses one
    void Montrer(const QString& texte, bool mot_de_passe_pose = false);
    void Verrouiller(bool verrou);
    void Refuser();   // marks the value and takes the user there
    QString Texte() const;
    QWidget* Controle() const;

signals:
    void Saisi(const QString& texte);   // what the column is to hold

private:
    void Placer(QWidget* controle, int largeur);
    void Changer(const QString& texte);
    void Expliquer();

    const Choix* choix;
    std::vector<Entree> entrees;
    QLineEdit* boite = nullptr;
    QComboBox* liste = nullptr;
    QCheckBox* coche = nullptr;
    QLabel* sens = nullptr;   // what a picked code stands for
};
