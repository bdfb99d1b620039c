#include "convocation/rtf/Lettre.h"

#include "platform/Traduction.h"

#include <QStringList>

namespace Convocation
{
namespace
{
// The rank of the run that begins at a position; one that lies across it is cut in two.
size_t Couper(std::vector<Morceau>& morceaux, qsizetype position)
{
    size_t rang = 0;
    for (; rang < morceaux.size() && position >= morceaux[rang].texte.size(); ++rang)
        position -= morceaux[rang].texte.size();
    if (rang == morceaux.size() || position == 0)
        return rang;
    Morceau suite = morceaux[rang];
    suite.texte.remove(0, position);
    morceaux[rang].texte.truncate(position);
    morceaux.insert(morceaux.begin() + qsizetype(++rang), std::move(suite));
    return rang;
}

template <typename P, typename B>
std::vector<P*> Rassembler(B& bloc)
{
    if (P* seul = std::get_if<Paragraphe>(&bloc))
        return {seul};
    std::vector<P*> tous;
    for (auto& cellule : std::get<Rangee>(bloc).cellules)
        for (P& paragraphe : cellule.paragraphes)
            tous.push_back(&paragraphe);
    return tous;
}
}

QString Paragraphe::Texte() const
{
    QString texte;
    for (const Morceau& morceau : morceaux)
        texte += morceau.texte;
    return texte;
}

void Paragraphe::Ajouter(const QString& texte, const Aspect& aspect)
{
    if (texte.isEmpty())
        return;
    if (!morceaux.empty() && !morceaux.back().objet && !morceaux.back().valeur && morceaux.back().aspect == aspect)
        morceaux.back().texte += texte;
    else
        morceaux.push_back({texte, aspect});
}

void Paragraphe::Remplacer(qsizetype debut, qsizetype longueur, const QString& texte, bool valeur)
{
    const size_t premier = Couper(morceaux, debut), apres = Couper(morceaux, debut + longueur);
    const Aspect aspect = morceaux.empty() ? marque : morceaux[premier == apres && premier > 0 ? premier - 1 : premier].aspect;
    const auto place = morceaux.erase(morceaux.begin() + qsizetype(premier), morceaux.begin() + qsizetype(apres));
    if (!texte.isEmpty())
        morceaux.insert(place, {.texte = texte, .aspect = aspect, .valeur = valeur});
    else if (morceaux.empty())
        marque = aspect;
}

QString Cellule::Texte() const
{
    QStringList lignes;
    for (const Paragraphe& paragraphe : paragraphes)
        lignes << paragraphe.Texte();
    return lignes.join(QChar::LineSeparator);
}

std::vector<const Paragraphe*> Paragraphes(const Bloc& bloc)
{
    return Rassembler<const Paragraphe>(bloc);
}

std::vector<Paragraphe*> Paragraphes(Bloc& bloc)
{
    return Rassembler<Paragraphe>(bloc);
}

Zone Zone_De(const Bloc& bloc)
{
    const auto* rangee = std::get_if<Rangee>(&bloc);
    return (rangee ? rangee->cellules.front().paragraphes.front() : std::get<Paragraphe>(bloc)).format.zone;
}

Lettre Extraire_Zone(const Lettre& lettre, Zone zone)
{
    Lettre blocs;
    std::ranges::copy_if(lettre, std::back_inserter(blocs), [zone](const Bloc& bloc) { return Zone_De(bloc) == zone; });
    return blocs;
}

QString Texte_De(const Lettre& lettre)
{
    QStringList lignes;
    for (const Bloc& bloc : lettre) {
        QStringList cellules;
        if (const auto* rangee = std::get_if<Rangee>(&bloc))
            for (const Cellule& cellule : rangee->cellules)
                cellules << cellule.Texte();
        else
            cellules << std::get<Paragraphe>(bloc).Texte();
        lignes << cellules.join('|');
    }
    return lignes.join('\n');
}

Erreur Demesure()
{
    return Erreur(Traduit("Le document est trop grand ou trop complexe"));
}
}
