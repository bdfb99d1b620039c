#include "timetable/printing/BlocsClasseur.h"

#include "common/look/DispositionSeance.h"
#include "platform/Cellules.h"

#include <cmath>

namespace
{
using Texte = BlocClasseur::Texte;

constexpr int huit_heures = 8 * 60;
constexpr int lignes_jour = 6, premiere_ligne_jours = 12;   // of the horizontal sheet
constexpr int ecart_tolere = 10;                            // minutes that a block may be off without saying its time

// The time axis of a sheet, in its rows or columns.
struct Axe
{
    int minutes;   // of one
    int origine;   // 08:00
    int premiere, derniere;
    int plus_court;   // of a session
};
constexpr Axe axe_vertical{10, ligne_huit_heures, premiere_ligne_heures, derniere_ligne_heures, 3}, axe_horizontal{6, 3, 2, 122, 5};

struct ClasseDuree
{
    int Longueur_Bloc;   // half hours
    int Pas_Libelles, Pas_Libelles_Horizontal;
    int ligne_modele, colonne_modele;   // where its models begin in the vertical template, in the horizontal one
};
constexpr ClasseDuree classes_duree[] = {{2, 2, 5, 1, 4}, {3, 3, 8, 10, 15}, {4, 4, 12, 20, 31}, {6, 6, 12, 34, 52}, {8, 7, 13, 54, 83}};

// The templates have models for 60, 90, 120, 180 and 240 minutes. Only a session of just 90 takes the second.
const ClasseDuree& Classe_Duree(int minutes)
{
    if (minutes == 90)
        return classes_duree[1];
    if (minutes <= 100 || minutes == 130)
        return classes_duree[0];
    if (minutes < 130)
        return classes_duree[2];
    return classes_duree[minutes <= 200 ? 3 : 4];
}

// Which of the four models of a length serves a code; -1 for three groups, which have none.
int Rang_Modele(CodeSemaine code)
{
    switch (code) {
    case CodeSemaine::Entiere: return 0;
    case CodeSemaine::Deux_Groupes: return 1;
    case CodeSemaine::Semaines_AB: return 2;
    case CodeSemaine::AB_Deux_Groupes:
    case CodeSemaine::Fusionnee: return 3;
    default: return -1;
    }
}

// Rows that a text takes in its smallest letters, in a place as wide as `largeur` millimetres.
int Rangees(const QString& texte, double largeur, double hauteur)
{
    constexpr double lettre = 1.25, ligne = 2.6;   // millimetres
    const auto par_ligne = std::max<qsizetype>(1, qsizetype((largeur - 1) / lettre));
    qsizetype lignes = 0, pris = par_ligne;
    for (const QString& mot : texte.split(' ', Qt::SkipEmptyParts)) {
        pris += 1 + mot.size();
        if (pris > par_ligne) {
            ++lignes;
            pris = mot.size();
        }
    }
    return int(std::ceil(double(lignes) * ligne / hauteur));
}

// A cell on the time axis of its day.
struct Place
{
    const Cellule* cellule;
    int debut, longueur;
};

class Feuille
{
public:
    explicit Feuille(const AffichageSeance& affichage)
        : affichage(affichage), horizontale(affichage.Mode_Horizontal), axe(horizontale ? axe_horizontal : axe_vertical)
    {
    }

    Place Placer(const Cellule& cellule) const { return {&cellule, Position_Depart(cellule.Debut), Longueur(cellule)}; }

    // Short sessions, and those before and after the hours of the sheet, make room for one another.
    void Serrer(std::vector<Place>& places) const
    {
        std::ranges::stable_sort(places, {}, [](const Place& place) { return place.cellule->Debut; });
        int libre = axe.premiere;
        for (Place& place : places)
            libre = (place.debut = std::max(place.debut, libre)) + axe.plus_court;
        int suivante = axe.derniere + 1;
        for (auto place = places.rbegin(); place != places.rend(); ++place) {
            place->debut = std::min(place->debut, suivante - axe.plus_court);
            place->longueur = std::min(place->longueur, suivante - place->debut);
            suivante = place->debut;
        }
    }

    QRect Zone_Destination(int jour, const Place& place) const
    {
        const int debut = std::max(place.debut, axe.premiere), fin = std::min(place.debut + place.longueur, axe.derniere + 1);
        const int longueur = std::max(0, fin - debut);
        return horizontale ? QRect(debut, premiere_ligne_jours + lignes_jour * jour, longueur, lignes_jour)
                           : QRect(2 + 2 * jour, debut, 2, longueur);
    }

    BlocClasseur Ecrire_Seance_Excel(int jour, const Place& place) const
    {
        const Cellule& cellule = *place.cellule;
        BlocClasseur bloc;
        bloc.cellule = &cellule;
        const QRect zone = bloc.Zone_Destination = Zone_Destination(jour, place);
        if (place.longueur == Longueur(cellule))
            bloc.Zone_Modele = Zone_Modele(cellule, zone.size());
        bloc.Cellule_Type = Cellules::Nom(zone.top(), zone.left());
        const FormeSemaine& forme = cellule.seine.Forme();
        for (int rang = 0; rang < forme.nombre; ++rang)
            Ecrire_Partie(bloc, rang);
        const QRect& semaine_b = bloc.Zone_Semaine_B;
        bloc.Cellule_Commune = semaine_b.isEmpty() ? bloc.Cellule_Type : Cellules::Nom(semaine_b.top(), semaine_b.left());
        Ecrire_Heures(bloc, place);
        std::erase_if(bloc.textes, [](const Texte& texte) { return texte.texte.isEmpty(); });
        return bloc;
    }

private:
    int Position_Depart(int debut) const
    {
        const int minutes = debut - huit_heures;
        return axe.origine + int(std::floor(double(minutes + (horizontale ? 0 : 5)) / axe.minutes)) + (minutes % 2 != 0);
    }

    // Across, two columns part a block from the next.
    int Longueur(const Cellule& cellule) const
    {
        return Classe_Duree(cellule.Duree).Longueur_Bloc * 30 / axe.minutes - (horizontale ? 2 : 0);
    }

    QString Zone_Modele(const Cellule& cellule, const QSize& taille) const
    {
        const ClasseDuree& classe = Classe_Duree(cellule.Duree);
        const int rang = Rang_Modele(cellule.seine.Forme().code);
        if (rang < 0)
            return {};
        return Cellules::Nom(
            {horizontale ? QPoint(classe.colonne_modele, 1 + 7 * rang) : QPoint(1 + 3 * rang, classe.ligne_modele), taille});
    }

    // The row at which a line of a week begins in a model; its groups count on, three lines each.
    int Ligne_Modele(const Cellule& cellule, int ligne, bool semaine_b) const
    {
        const ClasseDuree& classe = Classe_Duree(cellule.Duree);
        const int modele = Rang_Modele(cellule.seine.Forme().code), L = classe.Longueur_Bloc;
        const bool groupes = modele % 2;
        if (horizontale)
            return groupes ? ligne : 2 * ligne;
        if (modele == 0)
            return ligne * classe.Pas_Libelles;
        const bool plus_bas = L == 6 && (ligne == 2 || ligne == 4) && (semaine_b || !groupes);
        return (groupes ? ligne * L / 2 : ligne * L) + plus_bas;
    }

    QStringList Textes_De(const Cellule& cellule, const Partie& partie) const
    {
        const LignesPartie lignes = Lire_Partie(cellule, affichage, partie.bloc);
        return {affichage.Matieres ? lignes.matiere : QString(), affichage.Enseignants ? lignes.enseignant : QString(),
            affichage.Salles ? lignes.salle : QString()};
    }

    // Where the groups of a week begin in a block without a model, and where the last one ends. Those that a teacher or a room does not
    // have keep one row. Empty when all are alike.
    std::vector<int> Bornes_Groupes(const Cellule& cellule, int semaine, int hauteur) const
    {
        std::vector<bool> vides;
        for (const Partie& partie : cellule.seine.Forme().Parties())
            if (partie.semaine == semaine)
                vides.push_back(Textes_De(cellule, partie).join("").trimmed().isEmpty());
        const auto creux = int(std::ranges::count(vides, true)), pleins = int(vides.size()) - creux;
        if (creux == 0 || pleins == 0 || hauteur < creux + 3 * pleins)
            return {};
        std::vector<int> bornes{0};
        for (int passes = 0, remplis = 0; const bool vide : vides) {
            ++(vide ? passes : remplis);
            bornes.push_back(passes + (hauteur - creux) * remplis / pleins);
        }
        return bornes;
    }

    // A long text takes rows that the two others can spare.
    void Partager(std::array<QRect, 3>& places, const QStringList& textes) const
    {
        const QSizeF case_(horizontale ? QSizeF(2.2, 3.9) : QSizeF(16, 3.4));
        std::array<int, 3> besoins{};
        for (size_t i = 0; i < 3; ++i)
            besoins[i] = std::max(1, Rangees(textes[qsizetype(i)], places[i].width() * case_.width(), case_.height()));
        const auto long_ = size_t(std::ranges::max_element(besoins) - besoins.begin());
        const int hauteur = places[2].bottom() - places[0].top() + 1;
        const int reste = hauteur - (besoins[0] + besoins[1] + besoins[2] - besoins[long_]);
        if (besoins[long_] <= places[long_].height() || reste <= places[long_].height())
            return;
        besoins[long_] = reste;
        for (int haut = places[0].top(); const size_t i : {0, 1, 2}) {
            places[i] = QRect(places[i].left(), haut, places[i].width(), besoins[i]);
            haut += besoins[i];
        }
    }

    // Weeks stand side by side, their groups one above the other.
    void Ecrire_Partie(BlocClasseur& bloc, int rang) const
    {
        const Cellule& cellule = *bloc.cellule;
        const FormeSemaine& forme = cellule.seine.Forme();
        const Partie& partie = forme.parties[size_t(rang)];
        const int groupes = partie.semaine ? forme.nombre / 2 : forme.nombre, groupe = rang % groupes;
        const bool libre = bloc.Zone_Modele.isEmpty();
        QRect volet = bloc.Zone_Destination;
        const int largeur_a = horizontale && !libre ? Classe_Duree(cellule.Duree).Pas_Libelles_Horizontal - 1 : volet.width() / 2;
        if (partie.semaine == 1) {
            volet.setWidth(largeur_a);
        } else if (partie.semaine == 2) {
            volet.setLeft(volet.left() + largeur_a);
            bloc.Zone_Semaine_B = volet;
        }
        const int premiere = 3 * groupe;
        const std::vector<int> bornes = libre ? Bornes_Groupes(cellule, partie.semaine, volet.height()) : std::vector<int>();
        const auto haut = [&](int ligne) {
            if (!bornes.empty()) {
                const int debut = bornes[size_t(groupe)];
                return debut + (bornes[size_t(groupe) + 1] - debut) * (ligne - premiere) / 3;
            }
            return libre || ligne == 3 * groupes ? volet.height() * ligne / (3 * groupes)
                                                 : Ligne_Modele(cellule, ligne, partie.semaine == 2);
        };
        const auto zone = [&](int de, int a) { return QRect(volet.left(), volet.top() + haut(de), volet.width(), haut(a) - haut(de)); };
        const QRect tout = zone(premiere, premiere + 3);
        if (libre)
            bloc.cadres.push_back(tout);

        const QStringList textes = Textes_De(cellule, partie);
        if (tout.height() >= 3) {
            std::array<QRect, 3> places{zone(premiere, premiere + 1), zone(premiere + 1, premiere + 2), zone(premiere + 2, premiere + 3)};
            Partager(places, textes);
            for (int ligne = 0; ligne < 3; ++ligne)
                bloc.textes.push_back({places[size_t(ligne)], textes[ligne], Texte::Role(ligne)});
            return;
        }
        // With fewer rows than lines, the last row takes those that are left.
        for (int ligne = 0; ligne < tout.height(); ++ligne) {
            QStringList pris = textes.mid(ligne, ligne == tout.height() - 1 ? -1 : 1);
            pris.removeIf([](const QString& texte) { return texte.trimmed().isEmpty(); });
            bloc.textes.push_back({{tout.left(), tout.top() + ligne, tout.width(), 1}, pris.join(" · "), Texte::Role(ligne)});
        }
    }

    // In the last row when the texts can spare it; else behind the last text, and only when the grid would mislead.
    void Ecrire_Heures(BlocClasseur& bloc, const Place& place) const
    {
        const Creneau vrai = bloc.cellule->Horaire();
        const Creneau dessine{
            huit_heures + (place.debut - axe.origine) * axe.minutes, (place.longueur + (horizontale ? 2 : 0)) * axe.minutes};
        const bool fidele = std::abs(dessine.debut - vrai.debut) < ecart_tolere && std::abs(dessine.fin() - vrai.fin()) < ecart_tolere;
        if (fidele && !affichage.Heure)
            return;
        const QString heures = Texte_Minutes(vrai.debut) + '-' + Texte_Minutes(vrai.fin());
        const QRect& zone = bloc.Zone_Destination;
        const auto en_bas = [&](const Texte& texte) { return texte.zone.top() == zone.bottom(); };
        if (std::ranges::none_of(bloc.textes, en_bas)) {
            for (Texte& texte : bloc.textes)
                texte.zone.setBottom(std::min(texte.zone.bottom(), zone.bottom() - 1));
            bloc.textes.push_back({{zone.bottomLeft(), zone.bottomRight()}, heures, Texte::Heures});
        } else if (!fidele) {
            QString& dernier = bloc.textes.back().texte;
            dernier = (dernier + ' ' + heures).trimmed();
        }
    }

    const AffichageSeance& affichage;
    bool horizontale;
    const Axe& axe;
};
}

std::vector<BlocClasseur> Placer_Blocs(const Semaine& semaine, const AffichageSeance& affichage)
{
    const Feuille feuille(affichage);
    std::vector<BlocClasseur> vides, seances;
    for (int jour = 0; jour < Semaine::jours; ++jour) {
        std::vector<Place> places;
        for (int rangee = 0; rangee < Semaine::rangees; ++rangee) {
            const Cellule& cellule = semaine.cellules[size_t(jour)][size_t(rangee)];
            if (!cellule.Visible)
                continue;
            const Place place = feuille.Placer(cellule);
            if (!cellule.Vide()) {
                places.push_back(place);
            } else if (const QRect zone = feuille.Zone_Destination(jour, place); !zone.isEmpty()) {
                vides.emplace_back().cellule = &cellule;
                vides.back().Zone_Destination = zone;
            }
        }
        feuille.Serrer(places);
        for (const Place& place : places)
            seances.push_back(feuille.Ecrire_Seance_Excel(jour, place));
    }
    vides.insert(vides.end(), seances.begin(), seances.end());
    return vides;
}
