#pragma once

#include "platform/Erreur.h"

#include <QImage>

#include <memory>

// A word-processor document, made from a template by filling its bookmarks. The office suite runs unseen, as for a Classeur.
// A failure throws Erreur.
class Document
{
public:
    explicit Document(const QString& modele);   // which itself stays as it is
    ~Document();
    Document(Document&&) noexcept;

    // The text takes the place and the look of what the bookmark encloses. A bookmark that the template lacks is an Erreur.
    void Remplir(const QString& signet, const QString& texte);
    bool Contient(const QString& signet) const;
    // Takes out the table row that holds this bookmark, and those below it; the whole table when it is the first.
    void Couper_Tableau(const QString& signet);
    // Takes the place of the first picture, in its own proportions and no larger. A null one only takes that picture out.
    void Remplacer_Image(const QImage& image);

    // Writes beside an older file, then takes its place. The ending tells the format: ".doc", ".docx", ".dot", ".dotx" or ".pdf".
    void Enregistrer(const QString& chemin) const;

private:
    struct Etat;
    std::unique_ptr<Etat> etat;
};
