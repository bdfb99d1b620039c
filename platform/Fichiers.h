#pragma once

#include <QString>
#include <QStringList>

class QImage;

// The program folder and the files in it. Names are looked up without regard to case.
namespace Fichiers
{
// The folder that holds programs, databases, styles, templates and Data/.
// MIRVATE_DOSSIER names another one.
QString Dossier_Programme();

// The path of an existing file or folder below the program folder ("Styles/Default.QZV"), or "" when there is none.
// Backslashes count as slashes.
QString Trouver(const QString& chemin);

// As Trouver, below any folder.
QString Trouver_Dans(const QString& dossier, const QString& chemin);

// A new file of the program folder: its path, whether it exists or not.
QString Chemin(const QString& nom);
// As Trouver; when there is no such file, as Chemin.
QString Situer(const QString& nom);

// Whether a path leads to a file or folder.
bool Existe(const QString& chemin);

// Whether a file is missing or open in any program, be it for reading.
bool Occupe(const QString& chemin);

// "Pastels" for ".../Styles/Pastels.mpl": without folder and the last four characters. A shorter name gives the whole path.
QString Nom_Fichier(const QString& chemin);

// Writes beside the old file, then renames: a reader finds the old content or the new one. Throws Erreur.
void Ecrire(const QString& chemin, const QByteArray& contenu);

// The same for a picture, as "BMP", or as "JPEG" of the best quality.
void Ecrire_Image(const QString& chemin, const QImage& image, const char* format);

// A text for other programs: Windows-1252 when every character fits, else UTF-8 with its mark.
void Ecrire_Texte(const QString& chemin, const QString& texte);

// A text that Ecrire_Texte or another program wrote. Throws Erreur.
QString Lire_Texte(const QString& chemin);

// The bytes of such a text, and back.
QByteArray Encoder(const QString& texte);
QString Decoder(const QByteArray& octets);

// The whole content. Throws Erreur.
QByteArray Lire(const QString& chemin);
}
