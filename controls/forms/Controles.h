#pragma once

#include <QDate>
#include <QStringList>

#include <functional>
#include <utility>

class KiFlaXP;
class QColor;
class QComboBox;
class QDateEdit;
class QHBoxLayout;
class QIcon;
class QLabel;
class QLineEdit;
class QToolButton;
class QWidget;

// Small makers of the controls that every window needs. Labels and headings come from Apparence, push buttons are KiFlaXP.

// A new control under the name by which captions and tests find it: Nomme<QCheckBox>("Chk_Dep", texte).
template <typename Controle, typename... Arguments>
Controle* Nomme(const QString& nom, Arguments&&... arguments)
{
    auto* controle = new Controle(std::forward<Arguments>(arguments)...);
    controle->setObjectName(nom);
    return controle;
}

// The layout of a part that only holds others, without margins: auto* rangee = Sans_Marges<QHBoxLayout>(this, Apparence::Pas).
template <typename Disposition>
Disposition* Sans_Marges(QWidget* partie, int ecart)
{
    auto* disposition = new Disposition(partie);
    disposition->setContentsMargins({});
    disposition->setSpacing(ecart);
    return disposition;
}

// The name of one control of an array: "Label1(3)".
QString Nom_Element(const QString& tableau, qsizetype rang);

// A push button whose caption comes from the language file, with its handler. A failure is shown over `fenetre`.
KiFlaXP* Bouton_Relie(QWidget* fenetre, const QString& nom, const QString& icone, const std::function<void()>& acte);
// A button that shows an icon of controls/icones and no caption; its tooltip says what it does.
QToolButton* Bouton_Icone(const QString& nom, const QString& icone, const QString& bulle = {});
// The same without a frame, no higher than a line of text, and left out by Tab: for the headings of a panel.
QToolButton* Bouton_Plat(const QString& nom, const QString& icone, const QString& bulle, int cote = 16);

// The icon of a button that chooses this colour.
QIcon Carre_De_Couleur(const QColor& couleur);

// A date as day/month/year in every language, with a calendar that drops down.
QDateEdit* Champ_Date(const QString& nom, const QDate& date = QDate::currentDate());

// Tells whether the program works on a timetable file or on a server.
QLabel* Image_Base(bool serveur);

// Controls side by side; the one of rank `large` takes what room is left.
QHBoxLayout* Cote_A_Cote(std::initializer_list<QWidget*> controles, int large);

// Tells beside the field that a letter found no more room in it.
void Dire_Le_Plein(QLineEdit* champ);

// While the control is hidden its place stays free, so that nothing moves under the pointer.
void Garder_Place(QWidget* controle);

// Shows a window over the others and gives it the keyboard, also when it was minimised.
void Mettre_Devant(QWidget* fenetre);

// Replaces the entries of a list, without a signal. The list shows `choisi`; if that is not among the names, its first entry.
void Remplir(QComboBox* liste, const QStringList& noms, const QString& choisi = {});

// The wait cursor, for as long as this object lives: const Sablier sablier;
class Sablier
{
public:
    [[nodiscard]] Sablier();
    ~Sablier();
    Q_DISABLE_COPY_MOVE(Sablier)
};
