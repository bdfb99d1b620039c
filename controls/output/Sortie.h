#pragma once

#include "common/run/Cles.h"
#include "common/run/Contexte.h"
#include "platform/Page.h"

#include <QTemporaryDir>

// No printer has taken the document. The text advises a PDF file, so the box for it, whatever its name, must be in sight.
class PasImprime : public Erreur
{
public:
    explicit PasImprime(const QString& cause);
};

// Where documents go: to the printer chosen for this run, or into files. When Emettre returns, the job is queued or the file is
// whole; every failure throws Erreur and leaves an older file as it was.
//
//     const Sortie sortie(contexte, en_fichier->isChecked(), contexte.reglages.Lire(Cles::Type_Fichier));
//     const QString fichier = sortie.Emettre(page, dossier, Nom_Distinct(nom, tous), nom);
class Sortie
{
public:
    // `type_fichier` is the setting Type_Fichier, for the programs that follow it; the others write PDF.
    explicit Sortie(const Contexte& contexte, bool en_fichier = false, int type_fichier = 0);

    bool Mode_PDF() const { return en_fichier; }
    QString Extension() const;   // "pdf", "png" …

    // Gives the file written, `dossier`/`nom` with the ending of its format, or "" on paper. The folder is made when it is missing.
    // `titre` names the job in the printer's queue; `nom` does when there is none.
    QString Emettre(const Page& page, const QString& dossier, const QString& nom, const QString& titre = {}) const;

    // The same for a Classeur, or whatever else has En_Pdf(). A template, so that only its callers link the office suite.
    template <typename Document>
    QString Emettre(const Document& document, const QString& dossier, const QString& nom, const QString& titre = {}) const
    {
        return Emettre_Pdf(document.En_Pdf(), dossier, nom, titre);
    }
    QString Emettre_Pdf(const QByteArray& pdf, const QString& dossier, const QString& nom, const QString& titre = {}) const;

    // What the user is told then: where the file lies, or which printer has the document, and whether it stands still.
    QString Annonce(const QString& fichier) const;

    // For single pages without a place of their own: a file goes to the reports. Gives the announcement.
    static QString Imprimer(const Contexte& contexte, const Page& page, const QString& titre, bool en_fichier = false);

private:
    void Envoyer(const QByteArray& pdf, const QString& titre) const;

    const Contexte& contexte;
    bool en_fichier;
    int type_fichier;
    mutable QString imprimante;   // looked up once for a batch: asking the network takes its time
};

// While it lives, whatever is printed is gathered, and becomes one job: a print server keeps only some hundred of them.
class LotImprime
{
public:
    LotImprime();
    ~LotImprime();
    LotImprime(const LotImprime&) = delete;
    LotImprime& operator=(const LotImprime&) = delete;

    void Ajouter(const QByteArray& pdf, const QString& vers);
    // Gives the announcement, "" when nothing was printed. Throws Erreur when the printer refuses.
    QString Remettre(const QString& titre) const;

private:
    QTemporaryDir dossier;
    QStringList fichiers;
    QString imprimante;
};
