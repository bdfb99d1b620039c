#include "timetable/views/RenduVue.h"

#include "common/school/Refus.h"
#include "common/sessions/Moment.h"
#include "common/sessions/Partage.h"
#include "common/sessions/SeancesDonnees.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace
{
// The part of the week code that says most: the last one that is not "00".
QString Code_Courant(const std::vector<Seine>& seances)
{
    QString code = QStringLiteral("00");
    for (const Seine& seine : seances)
        if (seine[Seine::Code] != "00")
            code = seine[Seine::Code];
    return code;
}

bool Memes_Debuts(const std::vector<Seine>& seances)
{
    return std::all_of(seances.begin(), seances.end(), [&](const Seine& s) { return s[Seine::Debut] == seances[0][Seine::Debut]; });
}

constexpr int vers_semaine_b = Seine::premier_bloc_B;   // from a block of week A to the same group in week B

// The one week in which the session has this subject, 1 for A and 2 for B; 0 when it has it in both.
size_t Semaine_Seule(const Seine& seine, const QString& matiere)
{
    std::array<bool, 3> tenue{};
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        for (const int semaine : {1, 2})
            tenue[size_t(semaine)] |= Base::Egaux(seine.Matiere(bloc), matiere) && Se_Tient(seine.Forme(), bloc, semaine);
    return tenue[1] == tenue[2] ? 0 : tenue[1] ? 1 : 2;
}

void Fixer_Type(Cellule& cellule, int numero)
{
    if (numero >= 0 && numero <= TypesSeance::nombre)
        cellule.XType = numero;
}

// What the sessions of one place bring to one block of their joined cell.
struct BlocJoint
{
    QStringList matieres, salles, enseignants, classes;
};
using BlocsJoints = std::array<BlocJoint, Seine::blocs>;

void Noter(QStringList& noms, const QString& nom)
{
    if (!nom.trimmed().isEmpty() && !noms.contains(nom))
        noms << nom;
}

// The parts of a session that the teacher gives, or that the room holds.
std::vector<Partie> Parties_De(const Vue& vue, const Seine& seine)
{
    std::vector<Partie> parties(seine.Forme().Parties().begin(), seine.Forme().Parties().end());
    std::erase_if(parties, [&](const Partie& partie) {
        return seine.Matiere(partie.bloc).trimmed().isEmpty() || !Partage::Est_Montre(vue, seine, partie.bloc);
    });
    return parties;
}

// Beside sessions that alternate, those of every week stand in both weeks.
BlocsJoints Reunir(const Vue& vue, const std::vector<Seine>& seances, bool deux_semaines)
{
    BlocsJoints blocs;
    for (const Seine& seine : seances) {
        for (const Partie& partie : Parties_De(vue, seine)) {
            const int dernier = partie.bloc + (deux_semaines && partie.semaine == 0 ? vers_semaine_b : 0);
            for (int rang = partie.bloc; rang <= dernier; rang += vers_semaine_b) {
                BlocJoint& bloc = blocs[size_t(rang)];
                Noter(bloc.matieres, seine.Matiere(partie.bloc));
                Noter(bloc.salles, seine.Salle(partie.bloc));
                Noter(bloc.classes, seine.Nom_Classe());
                for (const QString& enseignant : seine.Lire_Bloc(partie.bloc).enseignants)
                    Noter(bloc.enseignants, enseignant);
            }
        }
    }
    return blocs;
}

// The wanted layout if it has a place for every filled block, else the simplest that has.
CodeSemaine Forme_Suffisante(const FormeSemaine& voulue, const BlocsJoints& blocs, bool deux_semaines)
{
    const auto rempli = [](const BlocJoint& bloc) { return !bloc.matieres.isEmpty(); };
    const auto suffit = [&](const FormeSemaine& forme) {
        const auto montres
            = std::ranges::count_if(forme.Parties(), [&](const Partie& partie) { return rempli(blocs[size_t(partie.bloc)]); });
        return (forme.parties[0].semaine != 0) == deux_semaines && montres == std::ranges::count_if(blocs, rempli);
    };
    return suffit(voulue) ? voulue.code : std::ranges::find_if(formes_semaine, suffit)->code;
}
}

void RenduVue::Vider_Semaine()
{
    semaine.Lue = true;
    semaine.lues.clear();
    semaine.a_ecrire.clear();
    semaine.icones = {};
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee)
            semaine[{semaine.Jour(colonne), rangee}] = Cellule::Libre(grille.Rangee(rangee));
}

// A session as stored. Without a start or a length it keeps those of its row; at midnight it ends.
Cellule RenduVue::Cellule_De(const Seine& seine, int rangee) const
{
    Cellule cellule;
    cellule.seine = seine;
    cellule.Debut = Minutes(seine[Seine::Debut]).value_or(grille.Rangee(rangee).debut);
    const int duree = Nombres::Entier(seine[Seine::Duree]);
    cellule.Duree = duree > 0 ? std::min(duree, std::max(Creneau::minuit - cellule.Debut, 1)) : grille.Rangee(rangee).duree;
    // A blank subject keeps the cell from counting as empty while another part is filled.
    if (seine.Vide() && (!seine.Enseignants().isEmpty() || !Partage::Parties(seine).empty()))
        cellule.seine.Poser_Matiere(0, QStringLiteral(" "));
    Fixer_Type(cellule, Type_Du_Bloc(seine, Premier_Bloc(seine, vue)));

    const QString classe = contexte.noms.Traduire_Nom(seine.Nom_Classe(), Noms::Classe);
    cellule.Matiere = cellule.seine.Matiere();
    cellule.Enseignant = vue.genre == Vue::Classe ? seine.Texte_Enseignants(0) : vue.genre == Vue::Enseignant ? classe : seine.Enseignant();
    cellule.Salle = vue.genre == Vue::Salle ? classe : seine.Salle();
    return cellule;
}

void RenduVue::Afficher_Seance_Classe(const Position& position, const std::vector<Seine>& seances)
{
    semaine[position] = Cellule_De(seances[0], position.rangee);
}

// The first session of a place. False when there is nothing to join: it stands alone.
bool RenduVue::Charger_Premiere(const Position& position, const std::vector<Seine>& seances)
{
    Cellule& cellule = semaine[position];
    cellule = Cellule_De(seances[0], position.rangee);
    cellule.Groupe = seances.size() > 1;
    return cellule.Groupe;
}

void RenduVue::Afficher_Seance_Enseignant(const Position& position, const std::vector<Seine>& seances)
{
    if (!Charger_Premiere(position, seances))
        return;
    if (contexte.noms.Grouper || !Montrer_A_Part(position, seances))
        Grouper(semaine[position], seances);
    else if (vue.Enseignant_Modifiable())   // the cell holds the first row as it is stored
        semaine[position].Groupe = false;
}

void RenduVue::Afficher_Seance_Salle(const Position& position, const std::vector<Seine>& seances)
{
    if (Charger_Premiere(position, seances) && !Montrer_A_Part(position, seances))
        Grouper(semaine[position], seances);
}

// Who is taught the subject there: the classes, in the line of the subject, and the teachers and rooms of the parts that have it.
// Those of every week come first, then those of week A and of week B.
void RenduVue::Afficher_Seance_Matiere(const Position& position, const std::vector<Seine>& seances)
{
    const auto semaine_seule = [this](const Seine& seine) { return Semaine_Seule(seine, vue.nom); };
    std::vector<Seine> triees = seances;
    std::ranges::stable_sort(triees, {}, semaine_seule);
    std::array<QStringList, 3> classes;
    QStringList textes, enseignants, salles;
    for (const Seine& seine : triees) {
        classes[semaine_seule(seine)] << seine.Nom_Classe();
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (!Base::Egaux(seine.Matiere(bloc), vue.nom))
                continue;
            Noter(salles, seine.Salle(bloc));
            for (const QString& enseignant : seine.Lire_Bloc(bloc).enseignants)
                Noter(enseignants, enseignant);
        }
    }
    const bool arabe = contexte.textes.Mode_Arabe();
    const QString precisions[] = {{}, arabe ? " (أ)" : " (A)", arabe ? " (ب)" : " (B)"};
    for (size_t i = 0; i < classes.size(); ++i)
        if (!classes[i].isEmpty()) {   // each name has its week: in "GL1/ RT1 (A)", GL1 comes every week
            QString reunies = libelles.Reunir_Classes(classes[i], contexte.noms.Grouper && classes[i].size() > 1);
            textes << reunies.replace("/ ", precisions[i] + "/ ") + precisions[i];
        }
    Cellule& cellule = semaine[position];
    cellule = Cellule_De(seances[0], position.rangee);
    if (seances.size() > 1)
        Etendre(cellule, seances);
    cellule.Alternee = classes[0].size() < qsizetype(seances.size());
    cellule.Matiere = textes.join("/ ");
    cellule.Enseignant = Lister(enseignants, Noms::Enseignant);
    cellule.Salle = Lister(salles, Noms::Salle);
    cellule.seine.Poser_Bloc(0, {.matiere = cellule.Matiere, .salle = cellule.Salle, .enseignants = {cellule.Enseignant}});
    cellule.seine.Poser_Forme(CodeSemaine::Entiere);
    cellule.Zcouleur = libelles.Couleur_Matiere(vue.nom);
}

// A second session that starts at another time stands in the spare cell past the last row of its day. False when that cell would
// not do to show them all.
bool RenduVue::Montrer_A_Part(const Position& position, const std::vector<Seine>& seances)
{
    const Position libre{position.jour, semaine.Nb_Seances[size_t(semaine.Colonne(position.jour))] + 1};
    if (seances.size() != 2 || Memes_Debuts(seances) || libre.rangee > Semaine::rangees || !semaine[libre].Vide())
        return false;
    semaine[libre] = Cellule_De(seances[1], position.rangee);
    semaine[libre].Groupe = true;
    return true;
}

// The cell runs from the first start to the last end.
void RenduVue::Etendre(Cellule& cellule, const std::vector<Seine>& seances) const
{
    int debut = cellule.Debut, fin = cellule.Horaire().fin();
    for (const Seine& seine : seances) {
        if (const std::optional<Creneau> horaire = seine.Horaire()) {
            debut = std::min(debut, horaire->debut);
            fin = std::max(fin, horaire->fin());
        }
    }
    cellule.Debut = debut;
    cellule.Duree = fin - debut;
    cellule.seine.Poser_Debut(debut);
}

// Each week has the type of a session that takes place in it.
void RenduVue::Grouper_Types(Cellule& cellule, const std::vector<Seine>& seances) const
{
    for (auto seine = seances.rbegin(); seine != seances.rend(); ++seine) {
        for (const Partie& partie : Parties_De(vue, *seine)) {
            if (partie.semaine != 2)
                Fixer_Type(cellule, seine->Numero_Type());
            if (partie.semaine != 1)
                cellule.seine.Poser_Type_B(partie.semaine == 2 ? seine->Type_Semaine_B() : seine->Numero_Type());
        }
    }
}

// A single name is translated when it is shown; a list cannot be.
QString RenduVue::Lister(QStringList noms, Noms::Genre genre) const
{
    if (noms.size() > 1)
        for (QString& nom : noms)
            nom = contexte.noms.Traduire_Nom(nom, genre);
    return noms.join("/ ");
}

// The sessions of a teacher or a room in one cell: every block lists what they have there, and nothing of anybody else.
void RenduVue::Grouper(Cellule& cellule, const std::vector<Seine>& seances) const
{
    const bool deux_semaines = std::ranges::any_of(seances, [](const Seine& seine) { return seine.Forme().parties[0].semaine != 0; });
    const BlocsJoints blocs = Reunir(vue, seances, deux_semaines);
    Etendre(cellule, seances);
    Grouper_Types(cellule, seances);

    Seine& seine = cellule.seine;
    seine.Poser_Forme(Forme_Suffisante(::Forme(Code_Courant(seances)), blocs, deux_semaines));
    QString premieres;
    for (int rang = 0; rang < Seine::blocs; ++rang) {
        const BlocJoint& bloc = blocs[size_t(rang)];
        const QString classes = libelles.Reunir_Classes(bloc.classes, contexte.noms.Grouper);
        cellule.Classes_Jointes << classes;
        premieres = premieres.isEmpty() ? classes : premieres;
        seine.Poser_Bloc(rang, {});
        seine.Poser_Matiere(rang, Lister(bloc.matieres, Noms::Matiere));
        seine.Poser_Salle(rang, Lister(bloc.salles, Noms::Salle));
        if (!classes.isEmpty())
            seine.Poser_Enseignant(rang, 0, vue.genre == Vue::Salle ? Lister(bloc.enseignants, Noms::Enseignant) : vue.nom);
    }
    if (seine.Vide())   // a blank subject keeps the cell from counting as empty while another part is filled
        seine.Poser_Matiere(0, QStringLiteral(" "));
    seine.Poser_Classe(premieres);
    cellule.Matiere = seine.Matiere();
    cellule.Enseignant = vue.genre == Vue::Salle ? seine.Enseignant() : cellule.Classes_Jointes[0];
    cellule.Salle = vue.genre == Vue::Salle ? cellule.Classes_Jointes[0] : seine.Salle();
}

void RenduVue::Marquer_Enseignant(const Disponibilites& disponibilites)
{
    if (!vue.Mode_Rattrapage && options.Mode_Refus)
        Refus::Marquer(semaine, disponibilites.Refus(vue.nom), Icone::Refus);
    else if (!vue.Mode_Rattrapage)
        Refus::Marquer(semaine, disponibilites.Souhaits(vue.nom), Icone::Souhait);
    Refus::Marquer(semaine, disponibilites.Jour_Ped(vue.nom), Icone::Journee_Ped);
}

void RenduVue::Marquer_Reservees(const Semestre& semestre)
{
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (Cellule& cellule : semaine.cellules[size_t(colonne)])
            cellule.Reserve
                = !cellule.Vide() && !semestre.Occupations(Semestre::Enseignant, vue.nom, semaine.Jour(colonne), cellule.Horaire()).empty();
}

void RenduVue::Montrer_Rattrapages(const Constats& constats)
{
    // The first make-up session of a place takes it; more of them are one grouped cell.
    std::map<Position, std::vector<const SeanceDeDate*>> rattrapages;
    for (const SeanceDeDate& rattrapage : constats.rattrapages)
        if (Concerne(vue, rattrapage))
            rattrapages[rattrapage.position].push_back(&rattrapage);
    for (const auto& [position, seances] : rattrapages) {
        Cellule& cellule = semaine[position];
        const bool plusieurs = vue.genre != Vue::Classe && seances.size() > 1;
        cellule = Cellule_De(seances[0]->seine, position.rangee);
        cellule.Groupe = plusieurs;
        if (plusieurs) {
            std::vector<Seine> jointes;
            for (const SeanceDeDate* seance : seances)
                jointes.push_back(seance->seine);
            Grouper(cellule, jointes);
        }
        cellule.RattrapageL = true;
        cellule.Controlc = cellule.Reserve = seances[0]->Controlc;
    }
    // Lessons that go on beside them stand in free cells of their day, those of one start together.
    std::map<std::pair<Position, int>, std::vector<Seine>> restantes;
    for (const auto& [cle, seine] : semaine.lues) {
        const std::optional<Creneau> horaire = seine.Horaire();
        const auto couvre = [&](const SeanceDeDate* autre) {   // once it is marked, the lesson of its own class is read, too
            return autre->Chevauche(cle.position.jour, *horaire) || Base::Egaux(autre->classe, cle.classe);
        };
        if (vue.genre != Vue::Classe && horaire && rattrapages.contains(cle.position)
            && std::ranges::none_of(rattrapages[cle.position], couvre))
            restantes[{cle.position, horaire->debut}].push_back(seine);
    }
    for (const auto& [place, seances] : restantes) {
        const auto montree = [&](const Cellule& autre) { return !autre.Vide() && autre.Debut == place.second; };
        auto& jour = semaine.cellules[size_t(semaine.Colonne(place.first.jour))];
        const auto libre = std::find_if(jour.rbegin(), jour.rend(), [](const Cellule& autre) { return autre.Vide(); });
        if (libre == jour.rend() || std::ranges::any_of(jour, montree))
            continue;
        *libre = Cellule_De(seances[0], place.first.rangee);
        libre->Groupe = true;
        if (seances.size() > 1)
            Grouper(*libre, seances);
    }
}

void RenduVue::Colorer_Matieres()
{
    for (auto& jour : semaine.cellules) {
        for (Cellule& cellule : jour) {
            if (cellule.Vide())
                continue;
            cellule.Zcouleur = libelles.Couleur_Matiere(cellule.seine.Matiere(Premier_Bloc(cellule.seine, vue)));
            // The second part is the second group, or week B with either group.
            cellule.ZZcouleur = 0;
            for (const int bloc : {1, 3, 4})
                if (cellule.ZZcouleur == 0 && vue.genre == Vue::Classe)
                    cellule.ZZcouleur = libelles.Couleur_Matiere(cellule.seine.Matiere(bloc));
        }
    }
}
