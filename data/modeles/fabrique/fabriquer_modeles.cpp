// Makes the templates: fabriquer_modeles <folder of the sources> <work folder> <folder of the suite>

#include "data/modeles/fabrique/Fabrique.h"
#include "platform/Classeur.h"
#include "platform/Document.h"
#include "platform/Fichiers.h"

#include <QCoreApplication>
#include <QDir>

#include <cstdio>

namespace
{
class Atelier
{
public:
    Atelier(const QString& travail, const QString& suite) : travail(travail), suite(suite)
    {
        QDir().mkpath(travail);
        QDir().mkpath(suite);
    }

    void Fabriquer(const QString& nom, const Source& source)
    {
        for (const QString& variante : source.Variantes()) {
            Fabriquer(nom + variante, source.Derouler(variante, false), false);
            if (source.Bilingue())
                Fabriquer(nom + variante + "_ar", source.Derouler(variante, true), true);
        }
    }

private:
    // The XML of the last time tells whether anything would change. Files that are left alone keep their bytes, by which an
    // installation tells them from those that the school has edited.
    void Fabriquer(const QString& nom, const std::vector<Ordre>& ordres, bool arabe)
    {
        const bool document = !ordres.empty() && ordres.front()[0] == "document";
        const QByteArray xml = document ? Ecrire_Document(ordres, arabe) : Ecrire_Classeur(ordres, arabe);
        const QString fin = document ? ".fodt" : ".fods", fait = travail + '/' + nom + fin, essai = travail + "/en_cours" + fin;
        const QString ancien = suite + '/' + nom + (document ? ".dot" : ".xls"), recent = ancien + 'x';
        if (QFile::exists(ancien) && QFile::exists(recent) && QFile::exists(fait) && Fichiers::Lire(fait) == xml)
            return;
        if (!bureautique)
            bureautique = Classeur::Garder_Ouvert();
        QFile::remove(fait);
        Fichiers::Ecrire(essai, xml);
        const auto enregistrer = [&](const auto& ouvert) {
            ouvert.Enregistrer(ancien);
            ouvert.Enregistrer(recent);
        };
        document ? enregistrer(Document(essai)) : enregistrer(Classeur(essai));
        QFile::rename(essai, fait);
    }

    QString travail, suite;
    std::shared_ptr<void> bureautique;
};
}

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 4)
        return std::fputs("fabriquer_modeles <sources> <travail> <suite>\n", stderr), 2;
    try {
        const QDir sources(arguments[1]);
        Atelier atelier(arguments[2], arguments[3]);
        for (const QFileInfo& fichier : sources.entryInfoList({"*.modele"}, QDir::Files, QDir::Name))
            atelier.Fabriquer(fichier.completeBaseName(), Source(sources.filePath("maison.styles"), fichier.filePath()));
    } catch (const Erreur& erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
