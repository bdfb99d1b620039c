#include "common/output/Tirages.h"

#include "common/output/NomsFichiers.h"
#include "common/school/Annuaire.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QFile>
#include <QImage>
#include <QRegularExpression>

void Garder_Capture(const QImage& image, const QString& dossier, const QString& nom, bool bmp)
{
    const auto chemin = [&](const char* extension) { return Preparer_Fichier(dossier, nom, extension); };
    Fichiers::Ecrire_Image(chemin("jpg"), image, "JPEG");
    if (bmp)
        Fichiers::Ecrire_Image(chemin("bmp"), image, "BMP");
    else
        QFile::remove(chemin("bmp"));   // it would show an older week
}

Courriel Courriel_Pour(const Contexte& contexte, const QString& enseignant, const QString& fichier)
{
    Courriel courriel;
    courriel.a = contexte.annuaire.Enseignant(enseignant).value_or(FicheEnseignant()).Email.trimmed();
    courriel.piece_jointe = fichier;
    if (courriel.a.isEmpty())
        throw Erreur(Traduit("Le fichier est écrit, mais n'est pas envoyé : la fiche de l'enseignant n'a pas d'adresse"));
    return courriel;
}

QString Montrer_Chemin(const QString& chemin)
{
    static const QRegularExpression arabe(R"(([^/.]*\p{Arabic}[^/.]*))");   // alone, or the names beside it would change places with it
    return QChar(0x202A) + QString(chemin).replace(arabe, QStringLiteral("\u2068\\1\u2069")) + QChar(0x202C);
}
