#include "timetable/printing/ClasseurEmploi.h"

#include "common/look/Couleurs.h"
#include "common/output/Modeles.h"
#include "common/sessions/SeancesDonnees.h"
#include "platform/Traduction.h"
#include "timetable/printing/BlocsClasseur.h"

#include <set>

namespace
{
constexpr int feuille_modele = 1;
constexpr int image_commune = 20;
constexpr double largeur_marque = 6;   // points: of the signs in a corner of a block
constexpr QRgb gris_noir_blanc = qRgb(200, 200, 200), fond_vide = qRgb(0xF4, 0xF6, 0xF9), bord_bloc = Couleurs::Doux;
const Classeur::Place place_logo{.cellule = "A5", .gauche = 10, .largeur = 110, .hauteur = 50};

// The cells that the two templates keep for what stands around the grid.
struct Gabarit
{
    const char* modele;
    const char *titre, *annonce, *detail, *periode, *debut, *fin, *note;
    const char *modele_pied, *pied, *modele_cadre, *cadre;   // a teacher's blocks: in the sheet of models, on the page
    std::array<const char*, 4> signatures;
    int Lignes_Signatures;            // the first of two
    double Hauteur_Signee, Hauteur;   // points that the paper leaves for the grid, with these two rows and without
    std::array<const char*, 6> jours;
    std::array<const char*, 11> legendes;
};
// clang-format off
constexpr Gabarit vertical{"Emploi_Excel", "F3", "F1", "C9", "K1", "K9", "K10", "B94",
    "A86:L87", "A89", "A79:C85", "K2",
    {"A89", "D89", "G89", "J89"}, 89, 555, 605,
    {"B11:C11", "D11:E11", "F11:G11", "H11:I11", "J11:K11", "L11:M11"},
    {"B92", "D92", "F92", "H92", "J92", "L92", "B93", "D93", "F93", "H93", "J93"}};
constexpr Gabarit horizontal{"Emploi_Excelh", "AG2", "AV1", "N8", "CQ1", "BW2", "BW3", "C53",
    "A38:DF39", "A49", "CA31:DC37", "CP2",
    {"B49", "AC49", "BD49", "CE49"}, 49, 400, 430,
    {"A12:A17", "A18:A23", "A24:A29", "A30:A35", "A36:A41", "A42:A47"},
    {"C52", "M52", "W52", "AG52", "AQ52", "BA52", "BK52", "BU52", "CE52", "CO52", "CY52"}};
// clang-format on
// In the order of TextesPage::charge. The vertical template alone has this box.
constexpr const char* case_annee = "M5";
constexpr const char* cases_charge[] = {"K2", "K3", "K4", "K5", "L5", "K6", "L6", case_annee, "M6", "K7", "K8"};

class Remplissage
{
public:
    Remplissage(Classeur& classeur, const Gabarit& gabarit, const Textes& textes, const AffichageSeance& affichage)
        : classeur(classeur), gabarit(gabarit), textes(textes), affichage(affichage)
    {
    }

    void Ecrire_Entete(const Entete& entete, const TextesPage& page)
    {
        classeur.Ecrire("A1", Classeur::Lignes{{entete.Ministere}, {entete.Universite}, {entete.Etablissement}, {page.institution.last()}});
        classeur.Ecrire(gabarit.titre, page.titre);
        classeur.Ecrire(gabarit.annonce, page.annonce);
        classeur.Ecrire(gabarit.periode, (page.annee + (affichage.Mode_Horizontal ? ' ' : '\n') + page.periode).trimmed());
        if (!page.validite.isEmpty()) {
            classeur.Ecrire(gabarit.debut, page.validite.first());
            classeur.Ecrire(gabarit.fin, page.validite.last());
        }
    }

    void Ecrire_Enseignant(const TextesPage& page)
    {
        classeur.Ecrire(gabarit.detail, page.detail);
        classeur.Copier(feuille_modele, gabarit.modele_pied, gabarit.pied);
        for (size_t i = 0; i < gabarit.signatures.size(); ++i)
            classeur.Ecrire(gabarit.signatures[i], page.signatures.value(qsizetype(i)));
        if (affichage.Mode_Horizontal || !page.charge.isEmpty())
            classeur.Copier(feuille_modele, gabarit.modele_cadre, gabarit.cadre);
        if (affichage.Mode_Horizontal)
            return;
        for (qsizetype i = 0; i < std::min(page.charge.size(), qsizetype(std::size(cases_charge))); ++i)
            classeur.Ecrire(cases_charge[i], QString(page.charge[i]).replace(" / ", "/"));
        classeur.Ecrire(case_annee, Traduit("Année"));   // under "Charge effectuée", and narrow
    }

    // The week may begin on any day, and in the attendance mode it has dates.
    void Ecrire_Jours(const Semaine& semaine)
    {
        for (size_t colonne = 0; colonne < gabarit.jours.size(); ++colonne) {
            const QString jour = Traduire_Jour(Position{semaine.Jour(int(colonne)), 1}.Jour(), textes.langue);
            const QString date = semaine.dates[colonne].toString("dd/MM");
            const QString &ferie = semaine.feries[colonne], texte = (jour + ' ' + date + ' ' + ferie).simplified();
            if (ferie.isEmpty())
                classeur.Ecrire(gabarit.jours[colonne], texte);
            else   // two lines, and smaller
                classeur.Ecrire_Dans(gabarit.jours[colonne], texte, {});
        }
    }

    void Ecrire_Seances(const std::vector<BlocClasseur>& blocs)
    {
        Regler_Lignes(blocs);   // first: pictures do not follow their rows
        for (const BlocClasseur& bloc : blocs)
            Ecrire_Bloc(bloc);
        size_t rang = 0;
        for (const int image : images) {
            const TypeSeance& type = affichage.types[image];
            const QString nom = type.libelle.isEmpty() ? type.nom : type.libelle;
            classeur.Ecrire(gabarit.legendes[rang], image == image_commune ? Traduit("Séance commune") : nom);
            Poser_Image(image, gabarit.legendes[rang++]);
        }
        if (std::ranges::any_of(blocs, [](const BlocClasseur& bloc) { return bloc.cellule->seine.Forme().nombre > 1; }))
            classeur.Ecrire(
                gabarit.note, Traduit("Séance partagée : la semaine A puis la semaine B côte à côte, les groupes l'un sous l'autre"));
        else if (std::ranges::any_of(blocs, [](const BlocClasseur& bloc) { return bloc.cellule->Alternee; }))
            classeur.Ecrire(gabarit.note, Traduit("A, B : une semaine sur deux"));
    }

private:
    // High enough for every text, and all on one page: the office would shrink a larger sheet, and its letters.
    void Regler_Lignes(const std::vector<BlocClasseur>& blocs)
    {
        const bool signee = affichage.vue.genre == Vue::Enseignant;
        if (!signee)
            classeur.Masquer_Lignes(gabarit.Lignes_Signatures, gabarit.Lignes_Signatures + 1);
        const auto [haut, bas] = affichage.Mode_Horizontal ? std::pair(12, 47) : Masquer_Heures_Libres(blocs);
        std::vector<std::pair<QString, QString>> textes;
        for (const BlocClasseur& bloc : blocs)
            for (const auto& [place, texte, role] : bloc.textes)
                textes.emplace_back(Cellules::Nom(place), texte);
        classeur.Partager_Hauteur(haut, bas, signee ? gabarit.Hauteur_Signee : gabarit.Hauteur, textes);
    }

    // The page keeps 08:00 to 16:00, and whole hours around the blocks. Returns its first and last row.
    std::pair<int, int> Masquer_Heures_Libres(const std::vector<BlocClasseur>& blocs)
    {
        constexpr int lignes_heure = 6;
        int haut = ligne_huit_heures, heures = 8;
        for (const BlocClasseur& bloc : blocs) {
            haut = std::min(haut, bloc.Zone_Destination.top());
            heures = std::max(heures, (bloc.Zone_Destination.bottom() - ligne_huit_heures) / lignes_heure + 1);
        }
        const int bas = std::min(ligne_huit_heures + heures * lignes_heure, derniere_ligne_heures);
        classeur.Masquer_Lignes(premiere_ligne_heures, haut - 1);
        classeur.Masquer_Lignes(bas + 1, derniere_ligne_heures);
        return {haut, bas};
    }

    void Ecrire_Bloc(const BlocClasseur& bloc)
    {
        const Cellule& cellule = *bloc.cellule;
        const QString zone = Cellules::Nom(bloc.Zone_Destination);
        const auto fond_de = [&](int type) {
            return affichage.Noir_Blanc ? gris_noir_blanc : cellule.Vide() ? fond_vide : Couleurs::Palir(affichage.types[type].couleur2);
        };
        const bool semaine_a = Premier_Bloc(cellule.seine, affichage.vue) < Seine::premier_bloc_B;   // if it is free, it has no colour
        const QRgb fond = fond_de(semaine_a ? cellule.XType : 0), fond_B = fond_de(cellule.seine.Type_Semaine_B());
        if (!bloc.Zone_Modele.isEmpty())
            classeur.Copier(feuille_modele, bloc.Zone_Modele, zone);
        for (const QRect& cadre : bloc.cadres)
            classeur.Encadrer(Cellules::Nom(cadre), bord_bloc);
        classeur.Colorer(zone, fond);
        if (!bloc.Zone_Semaine_B.isEmpty() && fond_B != fond)
            classeur.Colorer(Cellules::Nom(bloc.Zone_Semaine_B), fond_B);
        if (cellule.Vide())
            return;
        const bool entiere = cellule.seine.Forme().code == CodeSemaine::Entiere;
        const bool commune = affichage.Commune && cellule.seine.Est_Commune();
        for (const auto& [place, texte, role] : bloc.textes) {
            const QString premiere = Cellules::Nom(place.top(), place.left());
            const int marques = (affichage.Type && premiere == bloc.Cellule_Type) + (commune && premiere == bloc.Cellule_Commune);
            Classeur::Police police{.gras = entiere && role == BlocClasseur::Texte::Salle,
                .italique = entiere && role == BlocClasseur::Texte::Enseignant,
                .marge = marques * largeur_marque};
            if (!affichage.Noir_Blanc)
                police.couleur = Couleurs::Lisible(role == BlocClasseur::Texte::Heures ? bord_bloc : affichage.style.Couleurs_Lab[role],
                    bloc.Zone_Semaine_B.contains(place) ? fond_B : fond);
            classeur.Ecrire_Dans(Cellules::Nom(place), texte, police);
        }
        if (affichage.Type && cellule.XType >= 1 && cellule.XType <= TypesSeance::nombre && Poser_Image(cellule.XType, bloc.Cellule_Type))
            images.insert(cellule.XType);
        const bool a_cote = affichage.Type && bloc.Cellule_Commune == bloc.Cellule_Type;
        if (commune && Poser_Image(image_commune, bloc.Cellule_Commune, a_cote ? largeur_marque : 0))
            images.insert(image_commune);
    }

    // A school may have taken a picture out of its template.
    bool Poser_Image(int numero, const QString& cellule, double a_cote = 0)
    {
        return classeur.Copier_Image(feuille_modele, "Image " + QString::number(numero), cellule, a_cote);
    }

    Classeur& classeur;
    const Gabarit& gabarit;
    const Textes& textes;
    const AffichageSeance& affichage;
    std::set<int> images;   // that the legend must tell
};
}

Classeur Exporter_Emploi_Excel(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge)
{
    AffichageSeance affichage = mise.seances;
    affichage.vue = emploi.vue;
    affichage.Mode_Horizontal = emploi.grille.Mode_Horizontal;
    const Gabarit& gabarit = affichage.Mode_Horizontal ? horizontal : vertical;
    const TextesPage page = Lire_Textes_Page(contexte, entete, emploi, mise, charge);

    Classeur classeur = Modeles::Ouvrir(gabarit.modele, contexte, place_logo);
    Remplissage remplissage(classeur, gabarit, contexte.textes, affichage);
    remplissage.Ecrire_Entete(entete, page);
    if (emploi.vue.genre == Vue::Enseignant)
        remplissage.Ecrire_Enseignant(page);
    remplissage.Ecrire_Jours(emploi.semaine);
    remplissage.Ecrire_Seances(Placer_Blocs(emploi.semaine, affichage));
    classeur.Supprimer_Feuille(feuille_modele);
    return classeur;
}
