#pragma once

#include "platform/Base.h"

// Passwords are stored as salted hashes only.
namespace MotDePasse
{
QString Hacher(const QString& mot_de_passe);
// Compares with what is stored. An old value in clear is accepted and told by `ancien`, so that the caller replaces it.
// An empty password, stored or given, never matches.
bool Verifier(const QString& mot_de_passe, const QString& stocke, bool* ancien = nullptr);
}

// Who works with this program, and what that person may do. Reset at every login and at every change of database.
struct Utilisateur
{
    enum Domaine { Aucun, Normal, Etendu, Etudiant };

    QString User;
    Domaine domaine = Aucun;
    int Niveau_Privilege = 4;   // 0 Administrateur, 1 Directeur, 2 Chef, 3 Agent, 4 Invité
    QString Classe;             // of a student

    bool Priviligie() const { return domaine == Etendu; }
    bool Enregistre() const { return Priviligie() && Niveau_Privilege < 4; }   // "Invité" only looks
    bool Est_Administrateur() const { return Priviligie() && Niveau_Privilege == 0; }
    int Niveau() const { return Priviligie() ? Niveau_Privilege : 0; }   // what restricts acts; 0 without an extended login
    bool Pointe() const { return Niveau() != 1 && Niveau() != 4; }       // may record absences and presences
    bool Corrige() const { return Niveau() == 0 || Niveau() == 2; }      // may take records back, and mark teachers' wishes
    bool Est_Etudiant() const { return domaine == Etudiant; }
    bool operator==(const Utilisateur&) const = default;
};
