#include "controls/output/Sortie.h"

#include "common/output/NomsFichiers.h"
#include "common/output/Tirages.h"
#include "platform/Fichiers.h"
#include "platform/Imprimantes.h"
#include "platform/Traduction.h"

#include <QDir>

namespace
{
// By the number of the setting Type_Fichier. Its last value, "Default", and any other mean PDF.
constexpr const char* extensions[] = {"pdf", "png", "jpg", "bmp", "pcx", "tif", "ps", "eps"};

LotImprime* lot = nullptr;   // that is being gathered

void Remettre_A(const QString& imprimante, const std::function<void()>& imprimer)
{
    try {
        imprimer();
    } catch (const Erreur& erreur) {
        throw PasImprime(QStringLiteral("%1 : %2 (%3)").arg(Traduit("L'imprimante refuse le document"), imprimante, erreur.Texte()));
    }
}

QString Annoncer_Imprimante(const QString& imprimante)
{
    const std::optional<QString> panne = Imprimantes::Panne(imprimante);
    if (!panne)
        return Traduit("%1 : %2").arg(Traduit("Envoyé à l'imprimante"), imprimante);
    return Traduit("L'imprimante %1 n'imprime pas pour le moment : le document attend dans sa file.").arg(imprimante)
        + (panne->isEmpty() ? QString() : '\n' + *panne);
}
}

PasImprime::PasImprime(const QString& cause) : Erreur(cause + '\n' + Traduit("Choisissez plutôt un fichier PDF.")) {}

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
    const QString chemin = Preparer_Fichier(dossier, nom, Extension());
    page.Enregistrer(chemin);
    return chemin;
}

QString Sortie::Emettre_Pdf(const QByteArray& pdf, const QString& dossier, const QString& nom, const QString& titre) const
{
    if (!en_fichier) {
        Envoyer(pdf, titre.isEmpty() ? nom : titre);
        return {};
    }
    const QString chemin = Preparer_Fichier(dossier, nom, Extension());
    Page::Enregistrer_Pdf(pdf, chemin);
    return chemin;
}

QString Sortie::Annonce(const QString& fichier) const
{
    if (fichier.isEmpty())
        return Annoncer_Imprimante(imprimante);
    const QString proche = QDir(Fichiers::Dossier_Programme()).relativeFilePath(fichier);
    return Traduit("Le fichier est enregistré :") + '\n' + Montrer_Chemin(proche.startsWith("..") ? fichier : proche);
}

QString Sortie::Imprimer(const Contexte& contexte, const Page& page, const QString& titre, bool en_fichier)
{
    const Sortie sortie(contexte, en_fichier);
    return sortie.Annonce(sortie.Emettre(page, Fichiers::Chemin("Data/Tmp"), Nettoyer_Nom_Fichier(titre), titre));
}

void Sortie::Envoyer(const QByteArray& pdf, const QString& titre) const
{
    const QString choisie = contexte.Imprimante.isEmpty() ? contexte.reglages.Lire(Imprimantes::Choisie) : contexte.Imprimante;
    if (imprimante.isEmpty())
        imprimante = Imprimantes::Trouver(choisie);
    if (imprimante.isEmpty())
        throw PasImprime(choisie.isEmpty() ? Traduit("Aucune imprimante n'est installée.")
                                           : Traduit("%1 : %2").arg(Traduit("Imprimante absente"), choisie));
    if (lot)
        return lot->Ajouter(pdf, imprimante);
    Remettre_A(imprimante, [&] { Imprimantes::Imprimer(pdf, imprimante, titre); });
}

LotImprime::LotImprime()
{
    lot = this;
}

LotImprime::~LotImprime()
{
    lot = nullptr;
}

void LotImprime::Ajouter(const QByteArray& pdf, const QString& vers)
{
    const QString fichier = dossier.filePath(QString::number(fichiers.size()) + ".pdf");
    Fichiers::Ecrire(fichier, pdf);   // a full disk fails one document, not the job
    fichiers << fichier;
    imprimante = vers;
}

QString LotImprime::Remettre(const QString& titre) const
{
    if (fichiers.isEmpty())
        return {};
    Remettre_A(imprimante, [&] { Imprimantes::Imprimer(fichiers, imprimante, titre); });
    return Annoncer_Imprimante(imprimante);
}
