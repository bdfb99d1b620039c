#pragma once

#include "common/run/Contexte.h"
#include "common/school/ChargeEnseignant.h"
#include "common/sessions/Vue.h"

class ListeChoix;
class QAbstractButton;
class QListWidget;
class QWidget;

// What the dialog that enters a session and the one that enters an exam do alike.
namespace DialogueSeance
{
QString Titre(const Textes& textes, Vue::Genre genre);

// Shows names in the language of the interface.
void Montrer_Noms(const Contexte& contexte, const std::vector<ListeChoix*>& listes, Noms::Genre genre);
void Montrer_Classes(const Contexte& contexte, const std::vector<ListeChoix*>& listes, QListWidget* a_cocher);

// The list of a teacher who is over his load turns orange for the semester, red for the year; its hint says so. What his record lacks
// stands beside it at once: a box would take the keys of somebody who is typing a name.
void Marquer_Enseignant(const Contexte& contexte, ListeChoix* liste, ChargeEnseignant::Depassement depassement);

// Tab leads from the first teacher to the button that opens the lists of the others: who types a name there means the second one.
void Taper_Le_Suivant(QAbstractButton* ouvreur, ListeChoix* deuxieme);

// Why a name that exists isn't in its list: who or what is taken, or else the criteria.
QString Dire_Absent(const Contexte& contexte, Noms::Genre genre, const QString& nom, bool pris);
// Whether letters have left a list empty: says why once more and goes there, or the teacher of a session would vanish unseen. Who confirms
// again leaves it empty.
bool Reste_Vide(QWidget* dialogue);

// Once the dialog has its size. One that would not fit to the right of the pointer begins in the middle of the screen.
void Placer_Au_Pointeur(QWidget* dialogue);
}
