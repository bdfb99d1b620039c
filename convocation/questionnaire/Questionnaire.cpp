#include "convocation/questionnaire/Questionnaire.h"

#include "convocation/rtf/Composition.h"

#include <QAbstractTextDocumentLayout>
#include <QTextBlock>

namespace Convocation
{
namespace
{
constexpr int marge_cote = 1000, marge_haute = 300;   // from the edge of the paper
constexpr int place_graphe = 6000, cote_case = 240;

// Tells where characters of a letter have come to lie, once it is laid out.
class Arpenteur
{
public:
    static void Marquer(Lettre& lettre)
    {
        for (int repere = 0; Bloc & bloc : lettre)
            for (Paragraphe* paragraphe : Paragraphes(bloc))
                paragraphe->repere = repere++;
    }

    Arpenteur(const QTextDocument& document, const QTransform& en_twips) : document(document), en_twips(en_twips)
    {
        for (QTextBlock bloc = document.begin(); bloc.isValid(); bloc = bloc.next())
            blocs.insert(bloc.userState(), bloc);
    }

    QRect Paragraphe_Entier(int repere) const { return en_twips.mapRect(Cadre(blocs.value(repere))).toRect(); }

    // A square about one character.
    QRect Autour(int repere, qsizetype position) const
    {
        const QTextBlock bloc = blocs.value(repere);
        const QPointF coin = Cadre(bloc).topLeft();
        const QTextLine ligne = bloc.isValid() ? bloc.layout()->lineForTextPosition(int(position)) : QTextLine();
        QRect carre(0, 0, cote_case, cote_case);
        if (ligne.isValid()) {
            const double x = (ligne.cursorToX(int(position)) + ligne.cursorToX(int(position), QTextLine::Trailing)) / 2;
            carre.moveCenter(en_twips.map(coin + QPointF(x, ligne.rect().center().y())).toPoint());
        }
        return carre;
    }

private:
    QRectF Cadre(const QTextBlock& bloc) const { return document.documentLayout()->blockBoundingRect(bloc); }

    const QTextDocument& document;
    QTransform en_twips;
    QHash<int, QTextBlock> blocs;
};

// The sign of a box, or the letter r alone behind a blank, which a symbol face shows as one.
void Chercher_Cases(const Paragraphe& paragraphe, Place place, std::vector<Place>& places)
{
    const QString texte = paragraphe.Texte();
    place.longueur = 1;
    for (place.debut = 0; place.debut < texte.size(); ++place.debut) {
        const bool lettre_r
            = place.debut > 0 && texte.mid(place.debut - 1, 2) == " r" && Chercher_Mot(texte, "r", place.debut) == place.debut;
        if (lettre_r || texte[place.debut] == case_vide)
            places.push_back(place);
    }
}
}

Questionnaire::Questionnaire(const QString& classe, const QStringList& lignes, LettreRemplie remplie)
    : classe(classe), matieres(lignes.mid(0, std::min<qsizetype>(lignes.size() / questions_par_matiere, plus_de_matieres))),
      remplie(std::move(remplie))
{
}

// A table that lacks its end marker ends where the next one begins, or with its last line.
std::pair<size_t, size_t> Questionnaire::Blocs_De(int page) const
{
    const auto fin_de = [&](size_t rang) {
        if (rang >= remplie.Debuts_Tableaux.size())
            return remplie.lettre.size();
        if (rang < remplie.Debuts_Pages.size())
            return remplie.Debuts_Pages[rang] + 1;
        if (rang + 1 < remplie.Debuts_Tableaux.size())
            return remplie.Debuts_Tableaux[rang + 1];
        return (remplie.seances.empty() ? remplie.Debuts_Tableaux[rang] : remplie.seances.back().bloc) + 1;
    };
    const size_t debut = page == 0 ? 0 : fin_de(size_t(page) - 1);
    return {debut, std::max(debut, fin_de(size_t(page)))};
}

std::vector<Place> Questionnaire::Reperer_Cases(int page) const
{
    const auto [debut, fin] = Blocs_De(page);
    if (page == Nbr_Tableaux())
        return Placer_Generales(debut, fin);
    return page < questions_par_matiere ? Placer_Cases_Reponses(debut, fin) : std::vector<Place>();
}

// In the row of each subject: the four cells from the column "Très Satisfait" on, or else those that follow the subject.
std::vector<Place> Questionnaire::Placer_Cases_Reponses(size_t debut, size_t fin) const
{
    const std::vector<Place> titres = Chercher(remplie.lettre, "Très Satisfait");
    const auto titre = std::ranges::find_if(titres, [&](const Place& p) { return p.bloc >= debut && p.bloc < fin && p.cellule > 0; });
    std::vector<Place> places;
    for (const Place& matiere : remplie.seances) {
        const auto* rangee = std::get_if<Rangee>(&remplie.lettre[matiere.bloc]);
        const size_t premiere = titre != titres.end() ? titre->cellule : matiere.cellule + 1;
        if (matiere.bloc < debut || matiere.bloc >= fin || !rangee || premiere + niveaux > rangee->cellules.size()
            || qsizetype(places.size()) == niveaux * matieres.size())
            continue;
        for (size_t c = premiere; c < premiere + niveaux; ++c)
            places.push_back({matiere.bloc, c, 0, 0, rangee->cellules[c].paragraphes.front().Texte().size()});
    }
    return places;
}

std::vector<Place> Questionnaire::Placer_Generales(size_t debut, size_t fin) const
{
    std::vector<Place> places;
    for (size_t bloc = debut; bloc < fin; ++bloc) {
        const auto* rangee = std::get_if<Rangee>(&remplie.lettre[bloc]);
        if (!rangee)
            Chercher_Cases(std::get<Paragraphe>(remplie.lettre[bloc]), {bloc}, places);
        for (size_t c = 0; rangee && c < rangee->cellules.size(); ++c)
            for (size_t p = 0; p < rangee->cellules[c].paragraphes.size(); ++p)
                Chercher_Cases(rangee->cellules[c].paragraphes[p], {bloc, c, p}, places);
    }
    places.resize(std::min<size_t>(places.size(), plus_de_cases_generales));
    return places;
}

Feuillet Questionnaire::FormPreviewPage(int page, const Statistiques* statistiques) const
{
    const auto [debut, fin] = Blocs_De(page);
    const std::vector<Place> cases = Reperer_Cases(page);
    std::optional<Place> remarque = remplie.Position_Commentaire;
    if (page != Nbr_Tableaux() || (remarque && remarque->bloc < debut))
        remarque.reset();

    Lettre lettre = remplie.lettre;
    Arpenteur::Marquer(lettre);
    std::map<Place, QString, std::greater<>> valeurs;   // the last one first, so that the places stay true
    for (qsizetype i = 0; const Place& place : cases)
        valeurs[place] = statistiques ? statistiques->textes.value(i++) : QString(QChar::Nbsp);
    if (statistiques && remarque)
        valeurs[*remarque] = statistiques->observations;
    for (const auto& [place, valeur] : valeurs)
        Ecrire_Valeur(lettre, place, valeur);
    Lettre partie;
    for (size_t bloc = debut; bloc < fin; ++bloc)
        if (const auto* ligne = std::get_if<Paragraphe>(&remplie.lettre[bloc]);
            !statistiques || !ligne || !ligne->Texte().contains("....."))
            partie.push_back(lettre[bloc]);   // over the sums of a class nobody writes his name
    const std::shared_ptr<QTextDocument> document = Composer(partie, Usage::Papier);
    document->setTextWidth(largeur_ligne / Twips_Par_Pixel());

    const QPoint coin(marge_cote - Page::Marge, marge_haute - Page::Marge);
    const double hauteur = hauteur_papier - 2 * marge_haute - (statistiques ? place_graphe : 0);
    const double pixel
        = std::min((largeur_papier - 2 * marge_cote) / document->textWidth(), hauteur / std::max(1.0, document->size().height()));
    const QTransform en_twips(pixel, 0, 0, pixel, coin.x(), coin.y());
    Feuillet feuillet{.page = Page(), .texte = en_twips.mapRect(QRectF({}, document->size())).toRect()};
    Imprimer_Plage(feuillet.page, document, {{}, document->size()}, coin, pixel / Twips_Par_Pixel());

    const Arpenteur arpenteur(*document, en_twips);
    for (const Place& place : cases) {
        const int repere = place.Dans(lettre).repere;
        const auto* rangee = std::get_if<Rangee>(&remplie.lettre[place.bloc]);
        const bool seule = page != Nbr_Tableaux() || (rangee && rangee->cellules[place.cellule].Texte().trimmed().size() == 1);
        QRect cadre = seule ? arpenteur.Paragraphe_Entier(repere) : arpenteur.Autour(repere, place.debut);
        const int manque = std::max(0, cote_case - cadre.height()) / 2;
        feuillet.cases.push_back(cadre.adjusted(0, -manque, 0, manque));
    }
    if (remarque)
        feuillet.Position_Remarque = arpenteur.Paragraphe_Entier(remarque->Dans(lettre).repere);
    return feuillet;
}
}
