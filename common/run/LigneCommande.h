#pragma once

#include "common/sessions/Temps.h"

#include <optional>
#include <vector>

// The command line of a program of the suite, as words and keys. Both are matched whole and without regard to case.
// What a key holds is data and never a command word: "Nom=Print Skin" asks for no printing, "Client Net" for no network.
class LigneCommande
{
public:
    explicit LigneCommande(const QString& texte = {});

    const QString& Texte() const { return texte; }

    // "NoSkin" is also found as "/NoSkin" and "-noskin". A word that is asked for with its slash must have it.
    bool Contient(const QString& mot) const;

    // What a key holds; nothing when the key is not there. "Nom=", "Enseignant=" and "Table=" hold the rest of the line,
    // "Path=" runs to a tab, "Client" holds the next word, and every other "Key=" ends at a blank.
    std::optional<QString> Apres(const QString& cle) const;

    std::optional<::Langue> Langue() const;   // "/French" wins over "/Arabic", and that over "/English"
    std::optional<bool> Skin() const;         // "NoSkin" wins over "Skin"

private:
    QString texte;
    std::vector<QString> mots;
    std::vector<std::pair<QString, QString>> valeurs;   // key and what it holds
};
