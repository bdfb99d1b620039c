#pragma once

#include <QGroupBox>
#include <QLineEdit>

class KiFlaXP;
class QGridLayout;
class QVBoxLayout;

// The parts that the windows of this room are put together from.
namespace Cadres
{
inline constexpr int ecart_colonnes = 6; // all five fit on a screen of 1366

QGroupBox* Groupe(const QString& nom, const QString& titre); // with a vertical layout
QVBoxLayout* Contenu(QGroupBox* groupe);

// A field of so many digits or letters; 0 takes the width that there is. Arabic ones write from the right.
QLineEdit* Champ(const QString& nom, int largeur = 0);
QLineEdit* Champ_Arabe(const QString& nom);

KiFlaXP* Bouton(const QString& nom, const QString& texte, const QString& icone = {}); // a small one, beside fields

// Labels in one column, fields in the other. The label is named after its field: "Lbl_Text2".
class Formulaire
{
public:
    explicit Formulaire(QVBoxLayout* parent);
    void Ajouter(const QString& texte, QWidget* champ, const QList<QWidget*>& suite = {});

private:
    QGridLayout* grille;
};

QWidget* Rangee(const QList<QWidget*>& parties); // side by side, from the start
QWidget* Filet(); // a hairline
}
