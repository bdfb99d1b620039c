#pragma once

#include "common/sessions/Temps.h"

#include <vector>

class QTextDocument;

// The user's manual: chapters in Markdown, "20-semaine.fr.md", from which the build makes a PDF for each language.
namespace Manuel
{
struct Chapitre
{
    QString sujet;   // from the name of its file, the same in every language: "semaine"
    QString titre, texte;
};

// In the order of their file names. Throws Erreur.
std::vector<Chapitre> Lire(const QString& dossier, Langue langue);

// Fills a document in the look of the suite, from the right in Arabic. A chapter begins a page.
void Composer(QTextDocument& document, const std::vector<Chapitre>& chapitres, Langue langue);

QString Fichier_Pdf(Langue langue);   // "notice.pdf", "notice_en.pdf", "notice_ar.pdf"
}
