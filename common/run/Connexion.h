#pragma once

#include "common/run/Utilisateur.h"

#include <array>
#include <optional>

// A group of users: the word that settings and command lines use, and the table that holds them.
struct DomaineConnexion
{
    Utilisateur::Domaine domaine;
    const char16_t* mot;
    const char16_t* table;
    const char16_t* droit;   // column read with the password
};

inline constexpr std::array<DomaineConnexion, 3> domaines_connexion = {{
    {Utilisateur::Normal, u"Normal", u"Enseignant", u"Nom"},
    {Utilisateur::Etendu, u"Etendu", u"Privileges", u"Privilège"},
    {Utilisateur::Etudiant, u"Etudiant", u"Etudiant", u"Classe"},
}};

const DomaineConnexion& Domaine_Connexion(Utilisateur::Domaine domaine);
Utilisateur::Domaine Domaine_De(const QString& mot);   // Aucun for an unknown word

// The logins and password changes of one showing of the login window. Failures of both count together.
// A database that cannot be read throws Erreur: nobody gets in, and it is no wrong password.
class Connexion
{
public:
    explicit Connexion(Base& base, bool locale = false) : base(base), locale(locale) {}

    // Who that is, when name and password fit.
    std::optional<Utilisateur> Ouvrir(Utilisateur::Domaine domaine, const QString& nom, const QString& mot_de_passe);

    // The same with the old password; the new one is stored, without blanks at its ends. An empty one is an Erreur.
    std::optional<Utilisateur> Changer_Mot_De_Passe(
        Utilisateur::Domaine domaine, const QString& nom, const QString& ancien, const QString& nouveau);

    // On a new local installation "Administrateur" has no password yet: the first one is set without an old one.
    bool Premier_Mot_De_Passe(Utilisateur::Domaine domaine, const QString& nom) const;

    // Whose password opens what is protected: "Administrateur", or another one once that account is renamed or deleted.
    QString Administrateur() const;

    int Reste() const { return 3 - Nbr_Essai; }    // what the window announces: the tries after the next one
    bool Epuisee() const { return Reste() < 0; }   // the program ends

private:
    struct Compte
    {
        int ligne = 0;   // rowid, 0 while there is none
        QString stocke;
        Utilisateur utilisateur;
    };
    std::vector<Compte> Lire_Comptes(Utilisateur::Domaine domaine, const QString& nom) const;
    std::vector<Compte> Lire_Semblables(Utilisateur::Domaine domaine, const QString& nom) const;   // whose names have the same letters
    // Several students may bear one name: the password tells whose account it is. Erreur where it fits more than one.
    std::optional<Compte> Reconnaitre(
        Utilisateur::Domaine domaine, const QString& nom, const QString& mot_de_passe, bool* ancien = nullptr) const;
    void Ecrire_Mot_De_Passe(const Compte& compte, const QString& mot_de_passe);

    bool Est_Premier(const Compte& compte) const;

    Base& base;
    bool locale;
    int Nbr_Essai = 0;
};
