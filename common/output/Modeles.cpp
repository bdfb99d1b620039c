#include "common/output/Modeles.h"

#include "common/output/Entete.h"
#include "common/output/NomsFichiers.h"
#include "common/output/Tirages.h"
#include "common/run/Cles.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

namespace
{
QString Trouver(const Contexte& contexte, const QString& nom, const QString& ancienne)
{
    const QString fin = '.' + Modeles::Extension(contexte, ancienne);
    QString chemin = contexte.textes.Mode_Arabe() ? Fichiers::Trouver(nom + "_ar" + fin) : QString();
    if (chemin.isEmpty())
        chemin = Fichiers::Trouver(nom + fin);
    if (chemin.isEmpty())
        throw Erreur(Traduit("%1 : %2").arg(Traduit("Modèle absent"), Montrer_Chemin(Fichiers::Chemin(nom + fin))));
    return chemin;
}
}

QString Modeles::Extension(const Contexte& contexte, const QString& ancienne)
{
    return contexte.reglages.Lire(Cles::Office2007) ? ancienne + 'x' : ancienne;
}

Classeur Modeles::Ouvrir(const QString& nom, const Contexte& contexte, const std::optional<Classeur::Place>& logo)
{
    Classeur classeur(Trouver(contexte, nom, "xls"));
    if (const QImage image = logo ? Logo::Charger(contexte.Nom_Base).image : QImage(); !image.isNull())
        classeur.Placer_Image(image, *logo);
    return classeur;
}

Document Modeles::Ouvrir_Document(const QString& nom, const Contexte& contexte)
{
    Document document(Trouver(contexte, nom, "dot"));
    document.Remplacer_Image(Logo::Charger(contexte.Nom_Base).image);
    return document;
}

QString Modeles::Enregistrer(const Classeur& classeur, const Contexte& contexte, const QString& dossier, const QString& nom)
{
    const QString chemin = Preparer_Fichier(dossier, nom, Extension(contexte, "xls"));
    classeur.Enregistrer(chemin);
    return chemin;
}

QString Modeles::Enregistrer(const Document& document, const Contexte& contexte, const QString& dossier, const QString& nom)
{
    const QString chemin = Preparer_Fichier(dossier, nom, Extension(contexte, "doc"));
    document.Enregistrer(chemin);
    return chemin;
}
