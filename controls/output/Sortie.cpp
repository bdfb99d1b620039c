#include "controls/output/Sortie.h"

#include "common/output/NomsFichiers.h"
#include "platform/Imprimantes.h"

namespace
{
// By the number of the setting Type_Fichier. Its last value, "Default", and any other mean PDF.
constexpr const char* extensions[] = {"pdf", "png", "jpg", "bmp", "pcx", "tif", "ps", "eps"};
}

Sortie::Sortie(const Contexte& contexte, bool en_fichier, int type_fichier)
    : contexte(contexte), en_fichier(en_fichier), type_fichier(type_fichier)
{
}

QString Sortie::Extension() const
{
    return extensions[type_fichier >= 0 && type_fichier < std::ssize(extensions) ? type_fichier : 0];
}

QString Sortie::Emettre(const Page& page, const QString& dossier, const QString& nom, const QString& titre) const
{
    if (!en_fichier)
        return Emettre_Pdf(page.En_Pdf(nom), dossier, nom, titre);
    const QString chemin = Preparer_Fichier(contexte.textes, dossier, nom, Extension());
    page.Enregistrer(chemin);
    return chemin;
}

QString Sortie::Emettre_Pdf(const QByteArray& pdf, const QString& dossier, const QString& nom, const QString& titre) const
{
    if (!en_fichier) {
        Envoyer(pdf, titre.isEmpty() ? nom : titre);
        return {};
    }
    const QString chemin = Preparer_Fichier(contexte.textes, dossier, nom, Extension());
    Page::Enregistrer_Pdf(pdf, chemin);
    return chemin;
}

void Sortie::Imprimer(const Contexte& contexte, const Page& page, const QString& titre)
{
    Sortie(contexte).Envoyer(page.En_Pdf(titre), titre);
}

void Sortie::Envoyer(const QByteArray& pdf, const QString& titre) const
{
    const Textes& textes = contexte.textes;
    const QString choisie = contexte.Imprimante.isEmpty() ? contexte.reglages.Lire(Imprimantes::Choisie) : contexte.Imprimante;
    if (imprimante.isEmpty())
        imprimante = Imprimantes::Trouver(choisie);
    if (imprimante.isEmpty())
        throw Erreur(choisie.isEmpty() ? textes.Traduire_Mot("Aucune imprimante n'est installée")
                                       : textes.Traduire_Mot("Imprimante absente") + " : " + choisie);
    try {
        Imprimantes::Imprimer(pdf, imprimante, titre);
    } catch (const Erreur& erreur) {
        throw Erreur(
            QStringLiteral("%1 : %2 (%3)").arg(textes.Traduire_Mot("L'imprimante refuse le document"), imprimante, erreur.Texte()));
    }
}
