#pragma once

#include "common/run/Dossiers.h"
#include "common/run/Skins.h"
#include "common/run/Traducteur.h"
#include "common/run/Utilisateur.h"
#include "common/school/Noms.h"

#include <memory>

class Annuaire;
struct Etablissement;
class Palette;
class Semestres;

// What holds for the whole run of a program, handed down to every window: settings, databases, language, rights.
class Contexte
{
public:
    Contexte();
    ~Contexte();
    Contexte(const Contexte&) = delete;
    Contexte& operator=(const Contexte&) = delete;

private:
    struct Parties;
    std::unique_ptr<Parties> parties;   // those parts whose headers few need: who uses one includes it

public:
    Reglages reglages{QStringLiteral("Kestrav"), &base};
    Base base;          // the timetable file; windows share this one connection
    Base langue;        // the language file
    QString Nom_Base;   // data source of the timetable file, "MonBrox"
    Textes textes;
    Traducteur traducteur{textes};
    Noms noms{base, textes};
    Annuaire& annuaire;
    Etablissement& etablissement;
    Semestres& semestres;
    Palette& palette;   // colours of the subjects
    Utilisateur utilisateur;
    Dossiers dossiers;
    Skins skins;
    QString Imprimante;   // chosen for this run, "" for the system's own

    // A fresh context has no rights: the start of the program gives them.
    bool Installation_Locale = false;   // nobody else works with this file
    bool Connexion_Exigee = false;      // nothing may be done before a login
    bool Locale = false;                // who works here may change everything

    bool Connexion_Due() const { return Connexion_Exigee && utilisateur.domaine == Utilisateur::Aucun; }

    // On a network nobody changes the timetable itself; make-up sessions are entered by privileged users.
    bool Peut_Saisir(bool rattrapages) const { return Locale || (rattrapages && utilisateur.Enregistre()); }

    // Opens the timetable file of a data source and reads the institution. On failure everything stays as it was.
    void Ouvrir_Base(const QString& nom_base);
    // For programs that can work on a MariaDB server: the same with the server of the settings. False when they name none.
    bool Ouvrir_Serveur();
    // Somebody has logged in: earlier rights end.
    void Connecter(const Utilisateur& qui);
    // Reads the institution again, after it was edited.
    void Relire_Etablissement();
    // Opens the language file and loads its words, in the language of the settings.
    void Ouvrir_Langue(const QString& chemin);

    // "Mon" and the file's name without folder and extension.
    static QString Nom_Source(const QString& chemin);

private:
    Base fichier;   // beside a server: the timetable file, which holds the settings of the school

    void Adopter(Base nouvelle, const QString& nom_base);
};
