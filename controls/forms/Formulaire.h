#pragma once

#include <QGroupBox>
#include <QLineEdit>

class Fiche;
class KiFlaXP;
class QComboBox;
class QGridLayout;
class QHBoxLayout;
class QLabel;
class QVBoxLayout;

// The parts that the windows with many fields are put together from.
namespace Cadres
{
inline constexpr int ecart_colonnes = 6;   // the five columns of the parameters fit on a screen of 1366

QLabel* Entete(const QString& nom);                            // the heading of a whole window
QGroupBox* Groupe(const QString& nom, const QString& titre);   // with a vertical layout
QVBoxLayout* Contenu(QGroupBox* groupe);

// A field of this width, 0 for the width that there is, and for so many characters. Arabic ones write from the right.
QLineEdit* Champ(const QString& nom, int largeur = 0, int longueur = 32767);
QLineEdit* Champ_Arabe(const QString& nom, int longueur = 32767);

KiFlaXP* Bouton(const QString& nom, const QString& texte, const QString& icone = {});   // a small one, beside fields

// Labels in one column, fields in the other. The label is named after its field: "Lbl_Text2".
class Formulaire
{
public:
    explicit Formulaire(QVBoxLayout* parent, Fiche* fiche = nullptr);
    void Ajouter(const QString& texte, QWidget* champ, const QList<QWidget*>& suite = {});
    // The field edits this column.
    void Ajouter(const QString& texte, QLineEdit* champ, const char* colonne, const QList<QWidget*>& suite = {});
    void Ajouter(const QString& texte, QComboBox* liste, const char* colonne, const QList<QWidget*>& suite = {});

private:
    QGridLayout* grille;
    Fiche* fiche;
};

// Controls side by side from the start of a line; those of `fin` stand at its other end.
QHBoxLayout* Rang(const QList<QWidget*>& debut, const QList<QWidget*>& fin = {});
QWidget* Rangee(const QList<QWidget*>& parties);   // side by side, from the start
QWidget* Filet();                                  // a hairline
}
