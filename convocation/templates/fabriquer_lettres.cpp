// Makes the letter templates: fabriquer_lettres <folder of the sources> <folder of the suite>

#include "convocation/rtf/Rtf.h"
#include "data/modeles/fabrique/Source.h"
#include "platform/Fichiers.h"
#include "platform/Twips.h"

#include <QDir>

#include <cstdio>

using namespace Convocation;

namespace
{
int En_Twips(double millimetres)
{
    return qRound(millimetres * Twips::par_pouce / 25.4);
}

// The looks of data/modeles/README.md, as far as a line has been read.
struct Allure
{
    explicit Allure(bool arabe) : arabe(arabe)
    {
        aspect.demi_points = 20;
        format.de_droite = arabe;
        format.alignement = arabe ? Alignement::Droite : Alignement::Gauche;
    }

    void Prendre(const QString& mot)
    {
        using enum Alignement;
        const QString nom = mot.section('=', 0, 0), valeur = mot.section('=', 1);
        const QColor couleur('#' + valeur.section('/', 0, 0));
        const Trait trait{valeur.contains('/') ? qRound(20 * valeur.section('/', 1).toDouble()) : 15, couleur};
        // clang-format off
        if (nom == "gras" || nom == "maigre")  aspect.gras = nom == "gras";
        else if (nom == "italique")            aspect.italique = true;
        else if (nom == "taille")              aspect.demi_points = qRound(2 * valeur.toDouble());
        else if (nom == "couleur")             aspect.couleur = couleur;
        else if (nom == "debut")               format.alignement = arabe ? Droite : Gauche;
        else if (nom == "bout")                format.alignement = arabe ? Gauche : Droite;
        else if (nom == "centre")              format.alignement = Centre;
        else if (nom == "chiffres")            format.de_droite = false;
        else if (nom == "espace")              format.avant = En_Twips(valeur.toDouble());
        else if (nom == "suivi")               format.apres = En_Twips(valeur.toDouble());
        else if (nom == "fond")                cellule.fond = couleur;
        else if (nom == "dessus")              cellule.aplomb = Cellule::Dessus;
        else if (nom == "grille")              cellule.traits.fill(trait);
        else if (nom == "bas")                 cellule.traits[Cellule::Bas] = trait;
        else if (nom == "sur")                 colonnes = valeur.toInt();
        else if (nom == "hauteur")             rangee.hauteur = En_Twips(valeur.toDouble());
        else if (nom == "repeter")             rangee.entete = true;
        else throw Erreur("unknown look: " + mot);
        // clang-format on
    }

    bool arabe;
    Aspect aspect;
    Format format;
    Cellule cellule{.marge = 80, .aplomb = Cellule::Milieu};
    Rangee rangee;
    int colonnes = 1;
};

class Redacteur
{
public:
    explicit Redacteur(bool arabe) : arabe(arabe) {}

    void Executer(const Ordre& ordre)
    {
        if (ordre[0] == "texte")
            Ajouter(Texte(ordre));
        else if (ordre[0] == "rang")
            Ajouter(Rang(ordre));
        else if (ordre[0] == "tableau")
            Ouvrir_Tableau(ordre);
        else if (ordre[0] == "saut")
            saut = true;
        else
            throw Erreur("unknown order: " + ordre[0]);
    }

    Lettre lettre;

private:
    void Ajouter(Bloc bloc)
    {
        Paragraphes(bloc).front()->format.saut = std::exchange(saut, false);
        lettre.push_back(std::move(bloc));
    }

    Paragraphe Texte(const Ordre& ordre) const
    {
        Allure allure(arabe);
        Paragraphe paragraphe;
        for (size_t i = 1; i < ordre.mots.size(); ++i)
            ordre.mots[i].cite ? paragraphe.Ajouter(ordre[i], allure.aspect) : allure.Prendre(ordre[i]);
        paragraphe.format = allure.format;
        paragraphe.marque = allure.aspect;
        return paragraphe;
    }

    void Ouvrir_Tableau(const Ordre& ordre)
    {
        a_rebours = ordre[1] == "a_rebours";
        largeurs.clear();
        for (size_t i = 1 + a_rebours; i < ordre.mots.size(); ++i)
            largeurs << En_Twips(ordre.Nombre(i));
    }

    Rangee Rang(const Ordre& ordre) const
    {
        Allure allure(arabe);
        std::vector<Cellule> cellules;   // `fin` holds the width until their order is settled
        qsizetype colonne = 0;
        for (size_t i = 1; i < ordre.mots.size(); ++i) {
            if (!ordre.mots[i].cite) {
                allure.Prendre(ordre[i]);
                continue;
            }
            Cellule& cellule = cellules.emplace_back(allure.cellule);
            for (int reste = std::exchange(allure.colonnes, 1); reste > 0; --reste)
                cellule.fin += largeurs.value(colonne++);
            cellule.paragraphes.push_back({.format = allure.format, .marque = allure.aspect});
            cellule.paragraphes.back().Ajouter(ordre[i], allure.aspect);
        }
        if (colonne == 0 || colonne != largeurs.size())
            throw Erreur("the row does not fill the columns of its table");
        if (arabe && a_rebours)
            std::ranges::reverse(cellules);
        for (size_t i = 1; i < cellules.size(); ++i)
            cellules[i].fin += cellules[i - 1].fin;
        allure.rangee.de_droite = arabe && !a_rebours;
        allure.rangee.cellules = std::move(cellules);
        return allure.rangee;
    }

    bool arabe, saut = false, a_rebours = false;
    QList<int> largeurs;
};

void Fabriquer(const QString& chemin, const std::vector<Ordre>& ordres, bool arabe)
{
    Redacteur redacteur(arabe);
    Suivre(ordres, [&](const Ordre& ordre) { redacteur.Executer(ordre); });
    Fichiers::Ecrire(chemin + (arabe ? "_ar.rtf" : ".rtf"), Rtf::Ecrire(redacteur.lettre));
}
}

int main(int argc, char** argv)
{
    if (argc != 3) {
        std::fputs("fabriquer_lettres <sources> <suite>\n", stderr);
        return 2;
    }
    try {
        const QDir sources(QFile::decodeName(argv[1])), suite(QFile::decodeName(argv[2]));
        suite.mkpath(".");
        for (const QFileInfo& fichier : sources.entryInfoList({"*.lettre"}, QDir::Files)) {
            const Source source(sources.filePath("papier.styles"), fichier.filePath());
            const bool bilingue = Fichiers::Lire(fichier.filePath()).contains(" | ");   // the letterhead always is
            for (const QString& variante : source.Variantes())
                for (const bool arabe : {false, true})
                    if (bilingue || !arabe)
                        Fabriquer(suite.filePath(fichier.completeBaseName() + variante), source.Derouler(variante, arabe), arabe);
        }
    } catch (const Erreur& erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
