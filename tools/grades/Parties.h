#pragma once

#include "tools/grades/Calcul.h"
#include "tools/grades/Choix.h"

#include <QLabel>

class QCheckBox;
class QComboBox;
class QHBoxLayout;
class Tableau;

// The parts that the two windows are put together from.
namespace Notes
{
// The institution's names, a title and the logo. The window may add to its end.
QHBoxLayout* Ligne_Etablissement(const Contexte& contexte, QWidget* titre);

// Department, class and period, each under its label. The window adds its own lists.
class ChoixClasse : public QWidget
{
public:
    // `choisie` is called when the user has chosen another class or period; the first class and period are chosen to begin with.
    ChoixClasse(const Contexte& contexte, std::function<void()> choisie);

    QComboBox* Ajouter(const QString& nom, const QString& etiquette, int part);   // `part` of the width
    void Verrouiller(bool verrou);
    void Suivre(const ChoixClasse& autre);   // takes what is chosen there
    void Charger_Classes();                  // those of the department; the chosen one stays
    void Renommer(const QString& classe);    // the chosen one

    std::function<void(QWidget* liste)> apres = {};   // once the open lines of a list have closed, and it still has the keyboard

    QString Classe() const;            // "" when the department has none
    Periode Periode_Choisie() const;   // number 0 when there is none

private:
    const Contexte& contexte;
    std::vector<Periode> periodes;
    QComboBox *choix_departement, *choix_classe, *choix_periode;
};

// The band above a grid: its text in the middle, or the shares of a weighting set above the columns of marks.
class Bande : public QLabel
{
public:
    explicit Bande(Tableau* grille);
    void Montrer(const Poids& poids);

protected:
    void paintEvent(QPaintEvent* evenement) override;

private:
    Tableau* grille;
    QStringList parts;
};

inline constexpr Cle<bool> Notes_Fichier{u"Notes_Fichier", false};   // "en Fichier": both windows remember one choice
}
