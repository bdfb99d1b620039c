#include "common/run/Droits.h"

#include "common/run/Installation.h"
#include "platform/Traduction.h"

namespace
{
bool Dirige(const Utilisateur& qui)   // "Administrateur" and "Directeur"
{
    return qui.Priviligie() && qui.Niveau_Privilege <= 1;
}
}

bool Droits::Peut_Ecrire(const Contexte& contexte)
{
    const Utilisateur& qui = contexte.utilisateur;
    return contexte.Locale || qui.domaine == Utilisateur::Normal || qui.Enregistre();
}

void Droits::Exiger_Ecriture(const Contexte& contexte)
{
    if (!Peut_Ecrire(contexte))
        throw Erreur(Traduit("Un invité regarde seulement : il ne change et n'envoie rien."));
}

bool Droits::Change_Le_Dossier(const Contexte& contexte)
{
    return contexte.Locale || (contexte.utilisateur.Enregistre() && Installation::Est_Sien(contexte.base.Chemin()));
}

void Droits::Exiger_Le_Dossier(const Contexte& contexte)
{
    Exiger_Ecriture(contexte);
    if (!Change_Le_Dossier(contexte))
        throw Erreur(Traduit("Ce fichier sert à tous : seul le personnel connecté dans l'emploi du dossier du programme le change."));
}

bool Droits::Administre(const Contexte& contexte)
{
    return contexte.utilisateur.domaine == Utilisateur::Aucun ? contexte.Locale : contexte.utilisateur.Est_Administrateur();
}

bool Droits::Voit_Les_Charges(const Contexte& contexte)
{
    return Dirige(contexte.utilisateur);
}

bool Droits::Voit_Le_Prive(const Contexte& contexte, const QString& enseignant)
{
    const Utilisateur& qui = contexte.utilisateur;
    if (qui.domaine == Utilisateur::Aucun)
        return contexte.Locale;
    return Dirige(qui) || (qui.domaine == Utilisateur::Normal && Base::Egaux(enseignant, qui.User));
}

bool Droits::Voit_Les_Etudiants(const Contexte& contexte)
{
    return Voit_Le_Prive(contexte) || contexte.utilisateur.Enregistre();
}

const QStringList Droits::colonnes_privees = {"CIN", "CIN_Passeport", "Banque", "Agence", "RIB", "Adresse", "TauxHC", "TauxHTD", "TauxHTP"};

bool Droits::Voit_La_Table(const Contexte& contexte, const QString& table)
{
    const auto parmi = [&](const QStringList& tables) { return tables.contains(table, Qt::CaseInsensitive); };
    if (parmi({"Etudiant", "Etud_Abs", "Quest1"}))
        return Voit_Les_Etudiants(contexte);
    const bool privee = parmi({"Charges", "Grade"}) || contexte.base.Colonne_Existe(table, "motpasse");   // people have a password
    return !privee || Voit_Le_Prive(contexte);
}

namespace
{
bool Est_Protegee(const Base& base)
{
    return base.Lire(base.Sur_Serveur() ? "SELECT @@session.tx_read_only" : "PRAGMA query_only")[0].Vrai(0);
}

void Fixer(Base& base, bool oui)
{
    if (!base.Ouverte() || Est_Protegee(base) == oui)
        return;
    if (base.Sur_Serveur())
        base.Ecrire(oui ? "SET SESSION TRANSACTION READ ONLY" : "SET SESSION TRANSACTION READ WRITE");
    else
        base.Ecrire(oui ? "PRAGMA query_only=1" : "PRAGMA query_only=0");
}

// A file that can only be read, some of whose tables stand beside it (Schema::Suppleer).
bool Est_Supplee(const Base& base)
{
    return base.Ouverte() && !base.Sur_Serveur() && !base.Lire("SELECT 1 FROM sqlite_temp_master WHERE `name`='Lecture_Seule'").Vide();
}
}

void Droits::Proteger(Base& base, bool oui)
{
    Fixer(base, oui || Est_Supplee(base));
}

void Droits::D_Office(Base& base, const std::function<void()>& travail)
{
    const bool protegee = Est_Protegee(base);
    Fixer(base, false);
    try {
        travail();
    } catch (...) {   // no guard: over a broken link this may fail too
        Proteger(base, protegee);
        throw;
    }
    Proteger(base, protegee);
}

void Droits::Garder_Un_Administrateur(Base& base, const QString& table, const std::function<void()>& travail)
{
    const auto administree = [&] {
        return Base::Egaux(table, "Privileges") && base.Colonne_Existe(table, "Privilège")
            && !base.Lire("SELECT 1 FROM `Privileges` WHERE `Privilège`=0 AND `motpasse`<>'' LIMIT 1").Vide();
    };
    base.Transaction([&] {
        const bool avant = administree();
        travail();
        if (avant && !administree())
            throw Erreur(Traduit("Il faut qu'un administrateur reste, avec son mot de passe."));
    });
}
