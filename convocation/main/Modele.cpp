#include "convocation/main/Modele.h"

#include "common/output/Entete.h"
#include "common/output/Tirages.h"
#include "convocation/rtf/Rtf.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "platform/Twips.h"

#include <QFileInfo>

namespace Convocation
{
namespace
{
const QString logo_bis = QStringLiteral("LogoBis.bmp");

QString Fichier_Modele(const Remise& remise)
{
    return remise.modele.isEmpty() ? QStringLiteral("convocation.rtf") : remise.modele;
}

QByteArray Lire_Au_Plus(const QString& chemin, qsizetype taille)
{
    if (QFileInfo(chemin).size() > taille)
        throw Demesure();
    return Fichiers::Lire(chemin);
}

// A template keeps the sheet that its author has chosen in his word processor.
Rtf::Papier Papier_De(const QString& chemin)
{
    Rtf::Papier papier;
    try {
        Rtf::Lire(Lire_Au_Plus(chemin, Rtf::plus_gros_fichier), &papier);
    } catch (const Erreur&) {   // it has gone or been spoilt since it was opened, and is about to be replaced
    }
    return papier;
}

// A by-product: the letter gets its picture also where the program folder cannot be written.
void Garder_Logo_Bis(const QImage& image)
{
    try {
        Fichiers::Ecrire_Image(Fichiers::Situer(logo_bis), image, "BMP");
    } catch (const Erreur&) {
    }
}
}

QString Chemin_Modele(const Remise& remise)
{
    const QString nom = Fichier_Modele(remise).replace('\\', '/');
    if (nom.split('/').contains(".."))
        throw Erreur(Traduit("%1 : %2").arg(Traduit("Modèle absent"), nom));
    return Fichiers::Situer(nom);
}

bool Est_Questionnaire(const Remise& remise)
{
    return remise.modele.contains("question", Qt::CaseInsensitive);
}

Lettre Charger_Modele(const Remise& remise)
{
    const QString chemin = Chemin_Modele(remise);
    if (!QFileInfo(chemin).isFile())
        throw Erreur(Traduit("%1 : %2").arg(Traduit("Modèle absent"), Montrer_Chemin(chemin)));
    try {
        return Rtf::Lire(Lire_Au_Plus(chemin, Rtf::plus_gros_fichier));
    } catch (const Erreur& erreur) {
        throw Erreur(Traduit("%1 : %2").arg(erreur.Texte(), chemin));
    }
}

// A template that could not be opened again must not take the place of the one that can.
void Enregistrer_Modele(const Remise& remise, const Lettre& modele)
{
    const QByteArray octets = Rtf::Ecrire(modele, Papier_De(Chemin_Modele(remise)));
    Rtf::Lire(octets);
    Fichiers::Ecrire(Chemin_Modele(remise), octets);
}

QString Titre_Montre(const Contexte& contexte, const Remise& remise)
{
    return Est_Questionnaire(remise) ? contexte.noms.Traduire_Nom(remise.titre, Noms::Classe) : remise.titre;
}

LettreRemplie Faire_Lettre(const Contexte& contexte, const Remise& remise)
{
    Remise montree = remise;
    montree.titre = Titre_Montre(contexte, remise);
    if (Est_Questionnaire(remise))
        for (QString& matiere : montree.lignes)
            matiere = contexte.noms.Traduire_Nom(matiere, Noms::Matiere);
    return Remplir_Modele(Charger_Modele(remise), Donnees::Lire(contexte, montree));
}

std::shared_ptr<const Objet> Objet_Logo(const Contexte& contexte)
{
    const Logo logo = Logo::Charger(contexte.Nom_Base);
    if (!logo.Existe()) {
        const QImage ancien(Fichiers::Situer(logo_bis));
        return ancien.isNull() ? nullptr : Objet::De_Image(ancien);
    }
    const QSize taille = logo.Dans({{}, Logo::cadre}).size();
    Garder_Logo_Bis(logo.image.scaled(taille / Twips::par_pixel, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    return Objet::De_Image(logo.image, taille);
}

std::shared_ptr<const Objet> Objet_Fichier(const QString& chemin)
{
    const auto objet = Objet::De_Fichier(QFileInfo(chemin).fileName(), Lire_Au_Plus(chemin, Rtf::plus_gros_fichier / 4));
    if (const QString fin = chemin.right(3).toLower(); fin == "gif" || fin == "jpg") {
        if (!objet->contenu.isEmpty())
            throw Erreur(Traduit("%1 : %2").arg(Traduit("Cette image est illisible"), Montrer_Chemin(chemin)));
        Garder_Logo_Bis(objet->Image());
    }
    return objet;
}
}
