#pragma once

#include "convocation/rtf/Lettre.h"

// The bracketed words of a template: finding them, writing in their place, and repeating the rows that hold them.
namespace Convocation
{
namespace Marque
{
inline const QString Etablissement = QStringLiteral("[ETABLISSEMENT]");
inline const QString Enseignant = QStringLiteral("[Enseignant]");
inline const QString Date = QStringLiteral("[Date]");
inline const QString Seance = QStringLiteral("[Séance]");
inline const QString Absence = QStringLiteral("[Absence]");
inline const QString Remplacement = QStringLiteral("[Remplacement]");
inline const QString Dup = QStringLiteral("[Dup]");   // in the sixth session row of a day
inline const QString Debut_Tableau = QStringLiteral("[DTab]");
inline const QString Fin_Tableau = QStringLiteral("[FTab]");
inline const QString Commentaire = QStringLiteral("[Comt]");
inline const QString Emplois = QStringLiteral("[Emplois]");
inline const QString Logo = QStringLiteral("[LOGO]");
}

// Where some characters stand. Outside a table `cellule` and `paragraphe` are 0.
struct Place
{
    size_t bloc = 0, cellule = 0, paragraphe = 0;
    qsizetype debut = 0, longueur = 0;

    Paragraphe& Dans(Lettre& lettre) const;
    auto operator<=>(const Place&) const = default;
};

// Whole words without regard to case, from `depart` on: -1 when there is none. Brackets are not part of a word.
qsizetype Chercher_Mot(const QString& texte, const QString& mot, qsizetype depart = 0);
// Every occurrence, in reading order. What has been filled in is not searched.
std::vector<Place> Chercher(const Lettre& lettre, const QString& mot);
std::vector<Place> Chercher(const Bloc& bloc, const QString& mot);   // as if it were the first block

// Line ends in the value become line breaks; nothing else in it has a meaning.
void Ecrire_Valeur(Lettre& lettre, const Place& place, const QString& valeur);
// The first column takes the place; each further one lands behind the next separator of the template: in a table a tab or the
// end of a cell, in running text one character.
void Ecrire_Colonnes(Lettre& lettre, Place place, const QStringList& colonnes);

void Remplacer_Partout(Lettre& lettre, const QString& marque, const QString& texte);

// Repeats a row, or a paragraph, this many more times. Table markers in it still open and close the whole.
void Ajouter_Ligne_Tableau(Lettre& lettre, size_t bloc, size_t nombre);
// A new session row behind this one, of its shape, with `libelle` where this one has its own label.
void Inserer_Ligne_Apres(Lettre& lettre, size_t bloc, const QString& libelle);
}
