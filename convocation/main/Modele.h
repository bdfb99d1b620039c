#pragma once

#include "convocation/filling/Remplissage.h"

// The files of the program folder that letters are made of. Every failure throws Erreur.
namespace Convocation
{
// Of the template that a hand-off names, whether it exists or not. A name cannot lead out of the program folder.
QString Chemin_Modele(const Remise& remise);
bool Est_Questionnaire(const Remise& remise);

Lettre Charger_Modele(const Remise& remise);
void Enregistrer_Modele(const Remise& remise, const Lettre& modele);
// Whose letter it is, as the interface calls him. A questionnaire is handed over with the name under which its answers are kept.
QString Titre_Montre(const Contexte& contexte, const Remise& remise);
LettreRemplie Faire_Lettre(const Contexte& contexte, const Remise& remise);

// The institution's logo at the size of its frame; without one, the picture that LogoBis.bmp holds. Null when there is neither.
std::shared_ptr<const Objet> Objet_Logo(const Contexte& contexte);
std::shared_ptr<const Objet> Objet_Fichier(const QString& chemin);
}
