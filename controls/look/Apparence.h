#pragma once

#include "common/sessions/Temps.h"

#include <QColor>
#include <QFont>
#include <QIcon>
#include <QPalette>

class QApplication;
class QLabel;
class QWidget;

// The look of the suite: colours, fonts, icons, and the style that draws every standard control.
// A control's own ground and text colour are set through its palette (Base and Text for fields and lists, Window and
// WindowText for the rest): the style follows them.

// To be called before the first window, and again when the language of the interface changes: direction, fonts, date and
// number words, and the texts of the standard buttons follow it.
void Appliquer_Apparence(QApplication& application, Langue langue);

namespace Couleurs
{
inline constexpr QRgb Toile = 0xffE8ECF2;     // ground of windows
inline constexpr QRgb Surface = 0xffF8FAFC;   // ground of dialogs, group boxes, menus, the bottom bar
inline constexpr QRgb Encre = 0xff101822;     // text
inline constexpr QRgb Doux = 0xff46535F;      // field labels, counts
inline constexpr QRgb Marine = 0xff003C73;    // headings, icons, ticks
inline constexpr QRgb Eteint = 0xff66727F;    // disabled text
inline constexpr QRgb Champ_Eteint = 0xffEEF1F5;
inline constexpr QRgb Bord = 0xff8794A6;    // edge of fields
inline constexpr QRgb Filet = 0xffC2CAD6;   // hairlines
inline constexpr QRgb Focus = 0xffBDD7F7;
inline constexpr QRgb Attention = 0xffE79600;   // unsaved, warning; never text
inline constexpr QRgb Refus = 0xffB3261E;
inline constexpr QRgb Souhait = 0xff00695C;
inline constexpr QRgb Conflit = 0xff2B3440;
inline constexpr QRgb Absence = 0xff6B2C91;
inline constexpr QRgb Gris_Absences = 0xffB4B4B4;   // ground of the attendance mode
inline constexpr QRgb Doux_Absences = 0xff323C47;   // soft text on it

// Grounds under white text
inline constexpr QRgb Fond_Rouge = 0xffB3261E;
inline constexpr QRgb Fond_Orange = 0xff9A4A00;
inline constexpr QRgb Fond_Vert = 0xff1B6E38;
}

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
