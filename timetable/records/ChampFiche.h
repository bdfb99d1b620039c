#pragma once

#include "common/tables/Domaine.h"
#include "common/tables/Liens.h"
#include "timetable/records/Fiches.h"

#include <QWidget>

class QCheckBox;
class QComboBox;
class QLabel;
class QLineEdit;

// What stands for a password that shall go. An empty field leaves the password alone; blanks are stored as no value.
inline const QString Secret_Retire = QStringLiteral(" ");

// Makes a field one for a password: typed unseen, with a button "Retrait" at its end that takes the stored one away.
QAction* Saisir_Secret(QLineEdit* boite, std::function<void()> retirer);

// The control for one column of a record: a text box, a list to pick from, or a check box.
class ChampFiche : public QWidget
{
    Q_OBJECT

public:
    // `nom` is the control's objectName, `nommees` what the column names.
    ChampFiche(const QString& nom, const Colonne& colonne, const Choix* choix, const Liens::Cle* nommees);
    ~ChampFiche() override;

    void Lister(const std::vector<Entree>& entrees, const Domaine& domaine);   // Montrer then chooses one
    void Montrer(const QString& texte, bool mot_de_passe_pose = false);
    void Verrouiller(bool verrou);
    void Refuser();     // marks the value and takes the user there
    void Completer();   // what is typed in part into a list: the user goes on
    QWidget* Controle() const { return controle; }

signals:
    void Saisi(const QString& texte);   // what the column is to hold

private:
    void Construire_Boite(const Colonne& colonne);
    void Construire_Liste(const Colonne& colonne);
    void Placer(QWidget* nouveau, int largeur);
    void Changer(const QString& texte);
    void Poser(const Entree& entree);
    void Prendre(const Entree& entree);
    QList<Entree> Designees() const;   // by what is typed: a whole name, or else its beginning
    void Expliquer();
    QString Valeur(const QString& texte) const;

    const Choix* choix;
    const Liens::Cle* nommees;   // those with one name only are mere texts: a new one is as good
    std::vector<Entree> entrees;
    Domaine domaine;
    QWidget* controle = nullptr;   // one of the three below
    QLineEdit* boite = nullptr;
    QAction* retrait = nullptr;   // of a password
    QComboBox* liste = nullptr;
    QCheckBox* coche = nullptr;
    QString complete;         // the beginning that was last taken for a name
    QLabel* sens = nullptr;   // what a picked code stands for
};
