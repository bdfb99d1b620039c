#pragma once

#include "common/run/Contexte.h"
#include "common/run/LigneCommande.h"
#include "platform/Reglages.h"

#include <QStringList>

class Semestre;

// What a program hands to the letter program: the lines of a report, and what is to be made of them. The lines travel as one
// text that begins with "Séance=", the rest on the command line.
struct Remise
{
    static constexpr Cle<int> Taille_Tableau{u"Taille_Tableau", 10};   // lines of the notes in one letter
    static constexpr Cle<bool> Choix_Fichier{u"En_Fichier", false};    // "en Fichier" beside "Imprimer", as it was chosen last

    QString dossier = {};                   // for the file that is written
    QString destinataire = {};              // names that file. One word: its blanks arrive as "_"
    QString modele = {};                    // "Notes.rtf"; "" for the letter program's own
    QString titre = {};                     // may hold a line break
    std::optional<QString> courriel = {};   // the letter is mailed to this address
    bool en_fichier = false;
    bool voir = false;        // it is shown before it leaves
    bool imprimer = false;    // at once; else it waits to be changed
    QString filigrane = {};   // behind the letter in its file
    QStringList lignes = {};

    QString Nom_Destinataire(const Contexte& contexte) const;   // of the teacher or the class, as the interface calls it
    QString Ligne_Commande() const;
    QString Texte() const;

    // Gives it to the letter program. The text goes to the clipboard, beside a picture that is there, and to that one program in
    // private. A letter that is printed at once is waited for: the answer tells where it has gone, or an Erreur why it has not left.
    // "" for one that was opened to be changed; with `attendre` its user has closed it by then, and "" says that it has not left.
    QString Envoyer(const Contexte& contexte, bool attendre = false) const;

    // For the letter program. Its private text comes first: by now the clipboard may hold the lines of somebody else.
    static Remise Recevoir(const LigneCommande& ligne);
    static constexpr const char* retour = "Retour";   // the word of the command line that says that somebody waits for the answer
    static Remise Lire(const LigneCommande& ligne, const QString& texte);   // a text that is no hand-off gives no lines

    bool operator==(const Remise&) const = default;
};

// The subjects of a questionnaire: what the class is taught, in all groups and weeks, each once and in alphabetical order.
QStringList Matieres_Questionnaire(const Semestre& semestre, const QString& classe);
