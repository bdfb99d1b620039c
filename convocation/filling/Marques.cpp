#include "convocation/filling/Marques.h"

namespace Convocation
{
namespace
{
constexpr QChar masque = QChar::Null;

// The template's own text; what has been filled in only takes its room.
QString Texte_Du_Modele(const Paragraphe& paragraphe)
{
    QString texte;
    for (const Morceau& morceau : paragraphe.morceaux)
        texte += morceau.valeur ? QString(morceau.texte.size(), masque) : morceau.texte;
    return texte;
}

void Chercher(const Paragraphe& paragraphe, const QString& mot, Place place, std::vector<Place>& places)
{
    const QString texte = Texte_Du_Modele(paragraphe);
    place.longueur = mot.size();
    for (place.debut = Chercher_Mot(texte, mot); place.debut >= 0; place.debut = Chercher_Mot(texte, mot, place.debut + mot.size()))
        places.push_back(place);
}

void Chercher(const Bloc& bloc, const QString& mot, size_t rang, std::vector<Place>& places)
{
    const auto* rangee = std::get_if<Rangee>(&bloc);
    if (!rangee)
        return Chercher(std::get<Paragraphe>(bloc), mot, Place{rang}, places);
    for (size_t c = 0; c < rangee->cellules.size(); ++c)
        for (size_t p = 0; p < rangee->cellules[c].paragraphes.size(); ++p)
            Chercher(rangee->cellules[c].paragraphes[p], mot, {rang, c, p}, places);
}

Bloc Sans(const Bloc& bloc, std::initializer_list<QString> marques)
{
    Lettre seul{bloc};
    for (const QString& marque : marques)
        Remplacer_Partout(seul, marque, {});
    return seul.front();
}

QString En_Valeur(QString valeur)
{
    valeur.replace("\r\n", "\n").replace('\n', QChar::LineSeparator);
    return valeur.removeIf([](QChar c) {
        return (c.unicode() < ' ' && c != '\t') || c == QChar::ParagraphSeparator || c == QChar::ObjectReplacementCharacter
            || c.isNonCharacter();
    });
}

// Moves the place behind the next separator; false when the template has none left.
bool Avancer(Lettre& lettre, Place& place)
{
    const QString texte = Texte_Du_Modele(place.Dans(lettre));
    const auto* rangee = std::get_if<Rangee>(&lettre[place.bloc]);
    if (!rangee) {
        const bool separe = place.debut < texte.size() && texte[place.debut] != masque && texte[place.debut] != '[';
        place.debut += separe;
        return separe;
    }
    if (const qsizetype tabulation = texte.indexOf('\t', place.debut); tabulation >= 0)
        place.debut = tabulation + 1;
    else if (place.cellule + 1 < rangee->cellules.size())
        place = {place.bloc, place.cellule + 1};
    else
        return false;
    return true;
}
}

Paragraphe& Place::Dans(Lettre& lettre) const
{
    auto* rangee = std::get_if<Rangee>(&lettre[bloc]);
    return rangee ? rangee->cellules[cellule].paragraphes[paragraphe] : std::get<Paragraphe>(lettre[bloc]);
}

qsizetype Chercher_Mot(const QString& texte, const QString& mot, qsizetype depart)
{
    const auto lettre_en = [&](qsizetype place) { return place >= 0 && place < texte.size() && texte[place].isLetterOrNumber(); };
    qsizetype place = texte.indexOf(mot, depart, Qt::CaseInsensitive);
    while (place >= 0 && (lettre_en(place - 1) || lettre_en(place + mot.size())))
        place = texte.indexOf(mot, place + 1, Qt::CaseInsensitive);
    return place;
}

std::vector<Place> Chercher(const Lettre& lettre, const QString& mot)
{
    std::vector<Place> places;
    for (size_t rang = 0; rang < lettre.size(); ++rang)
        Chercher(lettre[rang], mot, rang, places);
    return places;
}

std::vector<Place> Chercher(const Bloc& bloc, const QString& mot)
{
    std::vector<Place> places;
    Chercher(bloc, mot, 0, places);
    return places;
}

void Ecrire_Valeur(Lettre& lettre, const Place& place, const QString& valeur)
{
    place.Dans(lettre).Remplacer(place.debut, place.longueur, En_Valeur(valeur), true);
}

void Ecrire_Colonnes(Lettre& lettre, Place place, const QStringList& colonnes)
{
    if (colonnes.isEmpty())
        return Ecrire_Valeur(lettre, place, {});
    for (qsizetype i = 0; i < colonnes.size(); ++i) {
        QString valeur = En_Valeur(colonnes[i]);
        if (i > 0 && !Avancer(lettre, place))
            valeur.prepend('\t');
        Ecrire_Valeur(lettre, place, valeur);
        place.debut += valeur.size();
        place.longueur = 0;
    }
}

// From the last one back, so that the places found stay true.
void Remplacer_Partout(Lettre& lettre, const QString& marque, const QString& texte)
{
    const std::vector<Place> places = Chercher(lettre, marque);
    for (auto place = places.rbegin(); place != places.rend(); ++place)
        place->Dans(lettre).Remplacer(place->debut, place->longueur, texte);
}

void Ajouter_Ligne_Tableau(Lettre& lettre, size_t bloc, size_t nombre)
{
    if (nombre == 0)
        return;
    Bloc derniere = Sans(lettre[bloc], {Marque::Debut_Tableau});
    Paragraphes(derniere).front()->format.saut = false;
    Lettre suite(nombre - 1, Sans(derniere, {Marque::Fin_Tableau}));
    suite.push_back(std::move(derniere));
    lettre[bloc] = Sans(lettre[bloc], {Marque::Fin_Tableau});
    lettre.insert(lettre.begin() + qsizetype(bloc) + 1, std::make_move_iterator(suite.begin()), std::make_move_iterator(suite.end()));
}

void Inserer_Ligne_Apres(Lettre& lettre, size_t bloc, const QString& libelle)
{
    Bloc nouvelle = Sans(lettre[bloc], {Marque::Dup, Marque::Debut_Tableau, Marque::Fin_Tableau});
    for (Paragraphe* paragraphe : Paragraphes(nouvelle)) {
        const QString texte = paragraphe->Texte();
        if (Chercher_Mot(texte, Marque::Seance) < 0 && std::ranges::any_of(texte, [](QChar c) { return c.isLetterOrNumber(); }))
            paragraphe->Remplacer(0, texte.size(), libelle);
    }
    lettre.insert(lettre.begin() + qsizetype(bloc) + 1, std::move(nouvelle));
}
}
