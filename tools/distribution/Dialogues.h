#pragma once

#include "common/run/Contexte.h"
#include "tools/distribution/Enseignants.h"

class QWidget;

// What both windows say and ask.
namespace Distribution
{
void Afficher_Etablissement(QWidget* fenetre, const Contexte& contexte);   // after its title

// Before marks that wait would be lost: offers to store them. False: stay.
bool Quitter_Les_Marques(QWidget* fenetre, bool en_attente, const std::function<void()>& enregistrer);

// The names on the clipboard; nothing when there are none, which the user is told.
std::optional<NomsColles> Lire_Noms_Colles(QWidget* fenetre);
// A new name reaches every table, and what lies on the clipboard is easily forgotten.
bool Confirmer_Renommages(QWidget* fenetre, const Base& base, const std::vector<Renommage>& renommages);
// Those who do not exist yet would be made.
bool Confirmer_Specialistes(QWidget* fenetre, const Base& base, const QStringList& noms, const QString& matiere);
bool Confirmer_Effacement(QWidget* fenetre, const Base& base, size_t lignes);   // of the marks of so many teachers
bool Confirmer_Annulation(QWidget* fenetre);                                    // of all marks that wait
void Dire_Collage(QWidget* fenetre, const QStringList& remarques);              // once it is done
}
