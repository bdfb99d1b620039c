#pragma once

#include "tools/designer/Dessin.h"

namespace Createur
{
// The files of one style, in the folder Styles.
class DossierStyle
{
public:
    // From a name or the path of a style file. Its folder plays no part: no name leads out of Styles.
    explicit DossierStyle(const QString& nom);

    QString Nom_Style;
    bool Sans_Nom() const;   // it cannot be saved under this name
    bool Existe() const;

    static QString Dossier();
    QImage Lire_Image(const QString& suite) const;   // "x": the combined picture; "": the ground. Null when there is none

    // What the files do not tell stays as it is in the drawing; the text colours come back to their defaults.
    void Charger_Style(Dessin& dessin) const;

    // A file that the save would write although it is part of another style, "" for none: the ground of "Bleu1" is a picture of "Bleu".
    QString Fichier_Pris(const Dessin& dessin) const;
    static QString Construire_Texte_Style(const Dessin& dessin);
    // All files or none. Throws Erreur.
    void Enregistrer_Style(const Dessin& dessin, const QString& texte) const;

    bool Est_Enregistre(Element element) const;   // in a picture of its own
    void Supprimer_Fichier(Element element) const;
    QStringList Images() const;       // the stored files, but for the strip and the ground
    QStringList Essentiels() const;   // those that every save writes

private:
    QString Chemin(const QString& fin) const;
    void Lire_Options_Style(Dessin& dessin) const;
};

inline const QString sans_nom = QStringLiteral("Untitled");

}
