#pragma once

#include "common/look/Couleurs.h"
#include "common/sessions/Temps.h"

#include <QColor>
#include <QFont>
#include <QIcon>
#include <QPalette>

class QApplication;
class QLabel;
class QWidget;

// The look of the suite: its palette, fonts, icons, and the style that draws every standard control.
// A control's own ground and text colour are set through its palette (Base and Text for fields and lists, Window and
// WindowText for the rest): the style follows them.

// To be called before the first window, and again when the language of the interface changes: direction, fonts, date and
// number words, and the texts of the standard buttons follow it.
void Appliquer_Apparence(QApplication& application, Langue langue);

namespace Apparence
{
// An icon of controls/icones by its name. Arrows swap in Arabic; disabled ones are grey; over a selection they are white.
QIcon Icone(const QString& nom);

// Palette roles that follow the attendance mode: label->setForegroundRole(Apparence::Role_Doux).
inline constexpr QPalette::ColorRole Role_Surface = QPalette::Midlight;
inline constexpr QPalette::ColorRole Role_Filet = QPalette::Mid;
inline constexpr QPalette::ColorRole Role_Bord = QPalette::Dark;
inline constexpr QPalette::ColorRole Role_Doux = QPalette::Shadow;
inline constexpr QPalette::ColorRole Role_Marine = QPalette::Link;

// Steps between controls, pixels
inline constexpr int Pas = 4, Ecart = 8, Marge = 16;

QFont Police(int pixels = 12, QFont::Weight graisse = QFont::Normal);
QFont Police_Arabe(int points);   // bold; 10, 12, 16 and 20 points are in use

// A colour of its own for a part of a control.
void Colorer(QWidget* controle, QPalette::ColorRole role, const QColor& couleur);

// The grey ground of the attendance mode, for a window or a part of one. Fields, lists and tables stay white.
void Fond_Gris(QWidget* partie, bool gris);

// Puts a window at a point of the screen, and wholly onto the screen.
void Placer(QWidget* fenetre, const QPoint& ecran);

// Fields, lists and spin boxes in this part are as high as told; 26 where nothing is told.
void Hauteur_Champs(QWidget* partie, int pixels);

// The mark of a session type in a legend.
QPixmap Pastille(QRgb couleur);

// A field's label: soft, ends at its field. `nom` becomes the objectName.
QLabel* Etiquette(const QString& nom, const QString& texte, QWidget* champ = nullptr);
// A heading inside a window or panel: bold, dark blue.
QLabel* Titre(const QString& nom, const QString& texte);
}
