#pragma once

#include <QRect>
#include <QString>

#include <functional>

// The programs of the suite among themselves: starting one, and reaching the windows of those that run.
// "Running" means for this user and in this program folder.
namespace Programmes
{
// Starts a program of the program folder and does not wait for it. False when it cannot be started.
// `ligne` arrives as it stands, line breaks and doubled blanks included: it is one argument and meets no shell.
// `billet` tells who has logged in (Billet::Emettre), so that nobody is asked twice; it serves for this one start, with this line.
// `remise` is a text for this program alone. What the clipboard hands over goes here too: another text may be there by then.
bool Demarrer(const QString& programme, const QString& ligne, const QString& billet, const QString& remise = {});
// The same for a caller that has nothing else to do about it: throws Erreur, which tells the user that the program is not installed.
void Exiger(const QString& programme, const QString& ligne, const QString& billet, const QString& remise = {});

// Starts it and waits for its end; windows go on being painted, and take no input. Gives what it has written. Throws Erreur with that
// text when it has failed.
QString Executer(const QString& programme, const QString& ligne, const QString& billet, const QString& remise = {});

// For the program that was started:
QString Ligne_Commande();   // what follows its name, as one text
QString Billet_Recu();      // "" when no program of the suite has given us one
QString Texte_Remis();      // the text for us alone, "" when there is none

// False when this program runs already: it comes to the front. The first one to ask holds the place until it ends.
bool Seule_Instance();

// Lets the other programs find our windows from now on. Once, after the application object is made.
// `sur_emploi`: whether this program works on the timetable that the main one has opened, and goes with it (Quitter_Emploi).
void Ouvrir_Canal(const std::function<bool()>& sur_emploi = [] { return false; });

// Visible windows of the other programs, by their objectName, whatever the language of their titles. False when there is none.
bool Fenetre_Existe(const QString& nom);
bool Placer_Fenetre(const QString& nom, const QRect& cadre);   // pixels of the screen, its frame included
bool Fermer_Fenetre(const QString& nom);                       // asks it to close; it may still ask its user

// Before another timetable is opened: the other programs settle their unsaved work and close. False when one of them stays.
bool Quitter_Emploi();
}
