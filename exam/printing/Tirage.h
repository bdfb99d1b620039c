#pragma once

#include "controls/output/Sortie.h"
#include "exam/window/ExamensMontres.h"
#include "platform/Courrier.h"

namespace Vodura
{
inline constexpr const char* mots_vues[] = {"Classes", "Enseignants", "Salles"};   // by Vue::Genre

// Where the pages of one command go: to the printer, or as PDF into the exam folder of their view, each under a name of its own.
class Tirage
{
public:
    Tirage(const Contexte& contexte, const ExamensMontres& emploi, bool en_fichier);

    const Sortie sortie;

    const QString& Dossier() const { return dossier; }
    QString Emettre(const Page& page, const QString& nom) const;   // gives the file written, "" on paper
    // The picture of the screen goes beside it, as JPEG and on request as a bitmap too.
    void Garder_Image(const QImage& image, const QString& nom, bool bmp) const;
    // The message that brings a teacher his page. Throws Erreur when his record holds no address.
    Courriel Courriel_Examens(const QString& enseignant, const QString& fichier) const;

private:
    QString Nom_Fichier(const QString& nom) const;

    const Contexte& contexte;
    QString dossier;
    QStringList tous;   // every name of the kind: two that clean alike must not share a file
};
}
