#include "convocation/filling/Remplissage.h"

#include "common/school/Etablissement.h"
#include "common/sessions/Position.h"
#include "platform/Nombres.h"

#include <QRegularExpression>

#include <set>

namespace Convocation
{
namespace
{
constexpr int rangees_du_modele = 6;   // session rows of a day, in a template with [Dup]
const QString marque_effacee(6, ' ');

// In running text a field that is too long would push the others off their tab stops. A cell wraps its text instead.
constexpr int largeur_absence = 30;
constexpr int Largeurs_Colonnes[] = {10, 5, 10, 7, 10, 10, 10, 10, 10, 0, 0};

// One line of a report, as each kind of place takes it.
struct LigneEcrite
{
    QStringList en_cellules, en_texte;
};

QStringList Colonnes(const QString& ligne)
{
    QStringList colonnes = ligne.split('\t');
    for (QString& colonne : colonnes)
        colonne = colonne.trimmed();
    return colonnes;
}

std::vector<size_t> Blocs_De(const Lettre& lettre, const QString& marque)
{
    std::vector<size_t> blocs;
    for (const Place& place : Chercher(lettre, marque))
        blocs.push_back(place.bloc);
    return blocs;
}

bool Est_Rangee_De_Seance(const Bloc& bloc)
{
    return std::holds_alternative<Rangee>(bloc) && !Chercher(bloc, Marque::Seance).empty();
}

// The tables share the lines evenly. The last one grows first, so that the places of the others stay true.
void Agrandir_Tableaux(Lettre& lettre, qsizetype lignes)
{
    const std::vector<Place> debuts = Chercher(lettre, Marque::Debut_Tableau), seances = Chercher(lettre, Marque::Seance);
    const int Nbr_Lignes = debuts.empty() ? 0 : Nombres::Arrondir(double(lignes) / double(debuts.size()));
    for (auto debut = debuts.rbegin(); debut != debuts.rend() && Nbr_Lignes > 1; ++debut) {
        const auto seance = std::ranges::lower_bound(seances, *debut);
        if (seance != seances.end() && (debut == debuts.rbegin() || *seance < debut[-1]))
            Ajouter_Ligne_Tableau(lettre, seance->bloc, size_t(Nbr_Lignes) - 1);
    }
}

// Gives each day as many session rows as the report has lines for it: the lines are placed by counting.
void Dupliquer_Seances(Lettre& lettre, const Donnees& donnees)
{
    const QStringList Rangs = donnees.Arabe ? QStringList{"السابعة", "الثامنة", "التاسعة", "العاشرة"}
                                            : QStringList{"Septième", "Huitième", "Neuvième", "Dixième"};
    std::vector<size_t> sixiemes = Blocs_De(lettre, Marque::Dup);
    sixiemes.erase(std::unique(sixiemes.begin(), sixiemes.end()), sixiemes.end());
    for (auto sixieme = sixiemes.rbegin(); sixieme != sixiemes.rend(); ++sixieme) {
        if (*sixieme >= lettre.size() || Chercher(lettre[*sixieme], Marque::Dup).empty())
            continue;   // it went with the rows of the next one
        for (int k = donnees.seances_par_jour - rangees_du_modele - 1; k >= 0; --k)
            Inserer_Ligne_Apres(lettre, *sixieme, Rangs.value(k, "  .....  "));
        const auto fin = lettre.begin() + qsizetype(*sixieme) + 1;
        const int de_trop = rangees_du_modele - donnees.seances_par_jour;
        if (de_trop > 0 && *sixieme + 1 >= rangees_du_modele && std::all_of(fin - rangees_du_modele, fin, Est_Rangee_De_Seance))
            lettre.erase(fin - de_trop, fin);
    }
}

// Arabic names of days are spelled with any of three alefs: a template need not agree with the suite.
std::vector<Place> Chercher_Jour(const Lettre& lettre, const QString& nom)
{
    for (const QChar alef : {u'إ', u'أ', u'ا'})
        if (std::vector<Place> places = Chercher(lettre, QString(nom).replace(u'إ', alef)); !places.empty())
            return places;
    return {};
}

// The figures of a week come in the order of the institution's days; a template heads them Monday to Saturday.
void Nommer_Jours(Lettre& lettre, const Donnees& donnees)
{
    constexpr int lundi = 1;
    if (donnees.premier_jour == lundi)
        return;
    const auto nom = [&](int jour) { return Traduire_Jour(Position{jour, 1}.Jour(), donnees.Arabe ? Langue::Arabe : Langue::Francais); };
    std::vector<Place> titres;
    for (int jour = 1; jour <= 6; ++jour) {
        const std::vector<Place> places = Chercher_Jour(lettre, nom(jour));
        if (places.size() != 1 || (jour > 1 && places[0].bloc != titres[0].bloc) || !std::holds_alternative<Rangee>(lettre[places[0].bloc]))
            return;
        titres.push_back(places[0]);
    }
    for (int colonne = 0; colonne < 6; ++colonne)
        Ecrire_Valeur(lettre, titres[size_t(colonne)], nom((donnees.premier_jour - 1 + colonne) % 7 + 1));
}

// A summary has rows for its longest page; those that no line reaches are left out.
void Oter_Rangees_Vides(Lettre& lettre, size_t lignes)
{
    const std::vector<Place> places = Chercher(lettre, Marque::Seance);
    for (size_t i = places.size(); i-- > lignes;)
        if ((i == 0 || places[i - 1].bloc != places[i].bloc) && std::holds_alternative<Rangee>(lettre[places[i].bloc]))
            lettre.erase(lettre.begin() + qsizetype(places[i].bloc));
}

// In a paragraph that runs from the right, the full stop at the end of a Latin name would move before it.
void Garder_Points(QStringList& colonnes)
{
    constexpr QChar de_gauche_a_droite(0x200E);
    for (QString& colonne : colonnes)
        if (colonne.size() > 1 && colonne.back() == '.' && colonne[colonne.size() - 2].script() == QChar::Script_Latin)
            colonne += de_gauche_a_droite;
}

// Gives the places that were written.
std::vector<Place> Ecrire_Lignes(Lettre& lettre, const QString& marque, const std::vector<LigneEcrite>& lignes)
{
    std::vector<Place> places = Chercher(lettre, marque);
    if (!places.empty() && places.size() < lignes.size()) {
        const size_t dernier = places.back().bloc, par_bloc = Chercher(lettre[dernier], marque).size();
        Ajouter_Ligne_Tableau(lettre, dernier, (lignes.size() - places.size() + par_bloc - 1) / par_bloc);
        places = Chercher(lettre, marque);
    }
    for (size_t i = places.size(); i-- > 0;) {
        const bool en_table = std::holds_alternative<Rangee>(lettre[places[i].bloc]);
        QStringList colonnes = i >= lignes.size() ? QStringList() : en_table ? lignes[i].en_cellules : lignes[i].en_texte;
        if (Paragraphes(lettre[places[i].bloc])[0]->format.de_droite)
            Garder_Points(colonnes);
        if (!en_table && !colonnes.isEmpty())
            colonnes.last() += '\n';   // in a table the row ends the line
        Ecrire_Colonnes(lettre, places[i], colonnes);
    }
    places.resize(std::min(places.size(), lignes.size()));
    return places;
}

// The body, each header and each footer has a first one of its own.
void Remplir_Premiere(Lettre& lettre, const QString& marque, const QString& valeur)
{
    std::set<Zone> servies;
    for (const Place& place : Chercher(lettre, marque))
        if (servies.insert(Zone_De(lettre[place.bloc])).second)
            Ecrire_Valeur(lettre, place, valeur);
}

std::vector<Place> Remplir_Seances(Lettre& lettre, const Donnees& donnees)
{
    std::vector<LigneEcrite> lignes;
    for (const QString& ligne : donnees.lignes) {
        QStringList colonnes = Colonnes(ligne);
        lignes.push_back({colonnes, {}});
        std::ranges::replace(colonnes, QString(), QString(8, ' '));
        lignes.back().en_texte = colonnes;
    }
    return Ecrire_Lignes(lettre, Marque::Seance, lignes);
}

void Remplir_Absences(Lettre& lettre, const Donnees& donnees)
{
    std::vector<LigneEcrite> lignes;
    for (const QString& ligne : donnees.lignes) {
        QStringList colonnes = Colonnes(ligne), coupees;
        if (donnees.mots_remplacement.contains(colonnes[0]) || donnees.mots_devoir.contains(colonnes[0]))
            continue;
        if (donnees.mots_absence.contains(colonnes[0]))
            colonnes.removeFirst();
        for (const QString& colonne : colonnes)
            if (!colonne.isEmpty())
                coupees << colonne.left(largeur_absence);
        lignes.push_back({colonnes, coupees});
    }
    Ecrire_Lignes(lettre, Marque::Absence, lignes);
}

// The last field is never cut.
QStringList Ecrire_Remplacement(QStringList champs)
{
    for (qsizetype k = 0; k < std::min<qsizetype>(champs.size() - 1, std::ssize(Largeurs_Colonnes)); ++k)
        champs[k].truncate(Largeurs_Colonnes[k]);
    return champs;
}

// A supervised test is stored with the make-up sessions, and is listed with them under its own name.
void Remplir_Remplacements(Lettre& lettre, const Donnees& donnees)
{
    std::vector<LigneEcrite> lignes;
    for (QString ligne : donnees.lignes) {
        const QString genre = ligne.section('\t', 0, 0).trimmed();
        if (donnees.mots_devoir.contains(genre))
            ligne = ligne.trimmed() + " – " + genre;
        else if (!donnees.mots_remplacement.contains(genre))
            continue;
        lignes.push_back({Colonnes(ligne).mid(1), Ecrire_Remplacement(ligne.split('\t').mid(1))});
    }
    Ecrire_Lignes(lettre, Marque::Remplacement, lignes);
}

std::optional<Place> Masquer_Commentaire(Lettre& lettre)
{
    const std::vector<Place> places = Chercher(lettre, Marque::Commentaire);
    if (places.empty())
        return {};
    Ecrire_Valeur(lettre, places.front(), marque_effacee);
    return places.front();
}
}

LettreRemplie Remplir_Modele(Lettre modele, const Donnees& donnees)
{
    LettreRemplie remplie{std::move(modele)};
    Lettre& lettre = remplie.lettre;
    Agrandir_Tableaux(lettre, donnees.lignes.size());
    if (!Chercher(lettre, Marque::Dup).empty()) {
        Dupliquer_Seances(lettre, donnees);
        Oter_Rangees_Vides(lettre, size_t(donnees.lignes.size()));
        Nommer_Jours(lettre, donnees);
        Remplacer_Partout(lettre, Marque::Dup, marque_effacee);
    }

    const auto [debut, suite] = En_Deux_Lignes(donnees.etablissement);
    Remplir_Premiere(lettre, Marque::Etablissement, debut + '\n' + suite);
    Remplir_Premiere(lettre, Marque::Enseignant, donnees.Nom_Complet);
    Remplir_Premiere(lettre, Marque::Date, donnees.date);
    Remplir_Absences(lettre, donnees);
    Remplir_Remplacements(lettre, donnees);
    remplie.seances = Remplir_Seances(lettre, donnees);   // the last to add rows: its places stay true

    remplie.Debuts_Tableaux = Blocs_De(lettre, Marque::Debut_Tableau);
    remplie.Debuts_Pages = Blocs_De(lettre, Marque::Fin_Tableau);
    Remplacer_Partout(lettre, Marque::Debut_Tableau, marque_effacee);
    Remplacer_Partout(lettre, Marque::Fin_Tableau, marque_effacee);
    remplie.Position_Commentaire = Masquer_Commentaire(lettre);
    return remplie;
}

bool Est_Un_Modele(const Lettre& lettre)
{
    const auto tient = [&](const QString& mot) { return !Chercher(lettre, mot).empty(); };
    return tient("Enseignant") && (tient("Séance") || tient(Marque::Absence) || tient(Marque::Remplacement));
}

bool Perd_Les_Lignes(const Lettre& modele)
{
    static const QRegularExpression trace(
        R"(\[\s*(s.{1,2}ance|absence|remplacement|dtab|ftab|dup))", QRegularExpression::CaseInsensitiveOption);
    return trace.match(Texte_De(modele)).hasMatch()
        && std::ranges::all_of(std::initializer_list<QString>{Marque::Seance, Marque::Absence, Marque::Remplacement},
            [&](const QString& marque) { return Chercher(modele, marque).empty(); });
}

QStringList Champs_Inconnus(const Lettre& lettre)
{
    static const QRegularExpression champ(R"(\[\p{L}[^\[\]]*\])");
    static const QStringList connus{Marque::Etablissement, Marque::Enseignant, Marque::Date, Marque::Seance, Marque::Absence,
        Marque::Remplacement, Marque::Dup, Marque::Debut_Tableau, Marque::Fin_Tableau, Marque::Commentaire, champ_page, champ_pages};
    QStringList inconnus;
    for (const QRegularExpressionMatch& trouve : champ.globalMatch(Texte_De(lettre)))
        if (!connus.contains(trouve.captured(), Qt::CaseInsensitive))
            inconnus << trouve.captured();
    inconnus.removeDuplicates();
    return inconnus;
}
}
