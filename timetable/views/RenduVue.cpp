#include "timetable/views/RenduVue.h"

#include "common/school/Refus.h"
#include "platform/Nombres.h"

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

constexpr int minuit = 24 * 60;

// Blocks that several rows of one place are joined in: groups 1 and 2, every week or week A, then week B.
constexpr int blocs_joints[] = {0, 1, 3, 4};
}

void RenduVue::Vider_Semaine()
{
    semaine.Lue = true;
    semaine.lues.clear();
    semaine.a_ecrire.clear();
    semaine.icones = {};
    for (int colonne = 0; colonne < Semaine::jours; ++colonne) {
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee) {
            Cellule cellule;
            cellule.seine.Poser_Forme(CodeSemaine::Entiere);
            cellule.Debut = grille.Rangee(rangee).debut;
            cellule.Duree = grille.Rangee(rangee).duree;
            semaine.cellules[size_t(colonne)][size_t(rangee) - 1] = cellule;
        }
    }
}

void RenduVue::Fixer_Type(Cellule& cellule, int numero) const
{
    if (numero < 0 || numero > TypesSeance::nombre)
        return;
    cellule.XType = numero;
    cellule.Nom_Type = contexte.textes.Traduire_Mot(types[numero].nom);
    cellule.XCouleur = types[numero].couleur;
}

void RenduVue::Fixer_Type_B(Cellule& cellule, int numero) const
{
    if (numero >= 0 && numero <= TypesSeance::nombre)
        cellule.YCouleur = types[numero].couleur;
}

// A session as stored. Without a start or a length it keeps those of its row; at midnight it ends.
void RenduVue::Charger(Cellule& cellule, const Seine& seine, int rangee, Noms::Genre genre) const
{
    cellule = {};
    cellule.seine = seine;
    cellule.Debut = Minutes(seine[Seine::Debut]).value_or(grille.Rangee(rangee).debut);
    const int duree = Nombres::Entier(seine[Seine::Duree]);
    cellule.Duree = duree > 0 ? std::min(duree, std::max(minuit - cellule.Debut, 1)) : grille.Rangee(rangee).duree;
    // A blank subject keeps the cell from counting as empty while another part is filled.
    if (seine.Vide() && !seine.Enseignants().isEmpty())
        cellule.seine.Poser_Matiere(0, QStringLiteral(" "));
    Fixer_Type(cellule, seine.Numero_Type());
    Fixer_Type_B(cellule, seine.Numero_Type_B());

    const QString classe = contexte.noms.Traduire_Nom(seine.Nom_Classe(), genre);
    cellule.Matiere = cellule.seine.Matiere();
    cellule.Enseignant = vue.genre == Vue::Classe ? seine.Texte_Enseignants(0) : vue.genre == Vue::Enseignant ? classe : seine.Enseignant();
    cellule.Salle = vue.genre == Vue::Salle ? classe : seine.Salle();
}

Cellule RenduVue::Cellule_De(const Seine& seine, int rangee) const
{
    Cellule cellule;
    Charger(cellule, seine, rangee, Noms::Classe);
    return cellule;
}

void RenduVue::Afficher_Seance_Classe(const Position& position, const std::vector<Seine>& seances)
{
    semaine[position] = Cellule_De(seances[0], position.rangee);
}

// The first session of a place. False when there is nothing to join: it stands alone, or this is the spare cell of its day,
// taken by a session of an earlier row.
bool RenduVue::Charger_Premiere(const Position& position, const std::vector<Seine>& seances)
{
    Cellule& cellule = semaine[position];
    if (!cellule.Vide())
        return false;
    Charger(cellule, seances[0], position.rangee, Noms::Classe);
    return cellule.Groupe = seances.size() > 1;
}

void RenduVue::Afficher_Seance_Enseignant(const Position& position, const std::vector<Seine>& seances)
{
    if (!Charger_Premiere(position, seances))
        return;
    if (!contexte.noms.Grouper && !Memes_Debuts(seances))
        Montrer_A_Part(position, seances[1]);
    else
        Grouper_Enseignant(semaine[position], seances);
}

void RenduVue::Afficher_Seance_Salle(const Position& position, const std::vector<Seine>& seances)
{
    if (!Charger_Premiere(position, seances))
        return;
    if (!Memes_Debuts(seances))
        Montrer_A_Part(position, seances[1]);
    else
        Grouper_Salle(semaine[position], seances);
}

// Who is taught the subject there: the first class, in the line of the subject, with dots when there are more.
void RenduVue::Afficher_Seance_Matiere(const Position& position, const std::vector<Seine>& seances)
{
    Cellule& cellule = semaine[position];
    Charger(cellule, seances[0], position.rangee, Noms::Classe);
    cellule.Matiere = contexte.noms.Traduire_Nom(seances[0].Nom_Classe(), Noms::Classe);
    cellule.seine.Poser_Matiere(0, seances.size() > 1 ? cellule.Matiere + "..." : cellule.Matiere);
    cellule.seine.Poser_Forme(CodeSemaine::Entiere);
    cellule.Zcouleur = contexte.palette[libelles.Ident_Matiere(vue.nom)];
}

// A second session that starts at another time stands in the spare cell past the last row of its day, when there is one.
void RenduVue::Montrer_A_Part(const Position& position, const Seine& seine)
{
    const Position libre{position.jour, semaine.Nb_Seances[size_t(semaine.Colonne(position.jour))] + 1};
    if (libre.rangee > Semaine::rangees || !semaine[libre].Vide())
        return;
    Charger(semaine[libre], seine, position.rangee, Noms::Categorie);
    semaine[libre].Groupe = true;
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

void RenduVue::Grouper_Enseignant(Cellule& cellule, const std::vector<Seine>& seances) const
{
    Etendre(cellule, seances);
    Seine& seine = cellule.seine;
    const QString code = Code_Courant(seances);
    if (code == "10/20")
        Fixer_Type_B(cellule, seances.back().Numero_Type_B());

    QString matieres[4], classes[4];
    for (const Seine& s : seances) {
        const QString classe = contexte.noms.Traduire_Nom(s.Nom_Classe(), Noms::Categorie);
        for (int partie = 0; partie < 4; ++partie) {
            const int bloc = blocs_joints[partie];
            if (s.Matiere(bloc).trimmed().isEmpty() || !s.Enseignant_Du_Bloc(bloc, vue.nom))
                continue;
            matieres[partie] = Ajouter_Nom(matieres[partie], s.Matiere(bloc));
            classes[partie] = libelles.Ajouter_Classe(classes[partie], classe);
            if (partie == 0 || partie == 2)
                seine.Poser_Salle(bloc, s.Salle(bloc));
            if (partie == 0)
                cellule.Salle = s.Salle(bloc);
        }
    }

    QString toutes = classes[0];
    if (::Forme(code).nombre >= 4 && code != "11/12/21/22Z") {
        // Each part names the teacher, so that the cell shows just those that are his; the classes stand together.
        for (int partie = 1; partie < 4; ++partie)
            if (!toutes.contains(classes[partie]))
                toutes = toutes.trimmed().isEmpty() ? classes[partie] : toutes + '/' + classes[partie];
        for (QString& classe : classes)
            if (!classe.isEmpty())
                classe = vue.nom;
    } else if (toutes.isEmpty()) {
        toutes = classes[1];
    }
    // A blank subject keeps the cell from counting as empty while another part is filled.
    for (int partie = 0; partie < 2; ++partie)
        if (matieres[partie].isEmpty())
            matieres[partie] = ' ';

    seine.Poser_Classe(toutes);
    for (int partie = 0; partie < 4; ++partie) {
        seine.Poser_Matiere(blocs_joints[partie], matieres[partie]);
        seine.Poser_Enseignant(blocs_joints[partie], 0, classes[partie]);
    }
    if (classes[0].isEmpty())
        seine.Poser_Salle(0, {});
    seine.Poser_Enseignant(1, 1, vue.nom);
    cellule.Matiere = matieres[0];
    cellule.Enseignant = classes[0];
    if (code != "01/02")
        seine.Poser_Forme(::Forme(code).code);
}

void RenduVue::Grouper_Salle(Cellule& cellule, const std::vector<Seine>& seances) const
{
    Etendre(cellule, seances);
    Seine& seine = cellule.seine;
    QString matieres[4], enseignants[4], classes[4];
    for (const Seine& s : seances) {
        const QString classe = contexte.noms.Traduire_Nom(s.Nom_Classe(), Noms::Categorie);
        for (int partie = 0; partie < 4; ++partie) {
            const int bloc = blocs_joints[partie];
            if (s.Matiere(bloc).trimmed().isEmpty() || !Base::Egaux(s.Salle(bloc), vue.nom))
                continue;
            matieres[partie] = Ajouter_Nom(matieres[partie], s.Matiere(bloc));
            for (int rang = 0; rang < 3; ++rang)
                enseignants[partie] = Ajouter_Nom(enseignants[partie], s.Enseignant(bloc, rang));
            classes[partie] = libelles.Ajouter_Classe(classes[partie], classe);
            if (partie == 0 || partie == 2)
                seine.Poser_Salle(bloc, s.Salle(bloc));
        }
    }
    if (matieres[0].isEmpty())
        matieres[0] = ' ';
    seine.Poser_Classe(classes[0]);
    for (int partie = 0; partie < 4; ++partie) {
        seine.Poser_Matiere(blocs_joints[partie], matieres[partie]);
        seine.Poser_Enseignant(blocs_joints[partie], 0, enseignants[partie]);
    }
    cellule.Matiere = matieres[0];
    cellule.Enseignant = enseignants[0];
    cellule.Salle = classes[0];
    cellule.Seconde_Classe = classes[2];
    seine.Poser_Forme(::Forme(Code_Courant(seances)).code);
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
        Charger(cellule, seances[0]->seine, position.rangee, plusieurs ? Noms::Categorie : Noms::Classe);
        cellule.Groupe = plusieurs;
        cellule.RattrapageL = true;
        cellule.Controlc = cellule.Reserve = seances[0]->Controlc;
    }
}

void RenduVue::Colorer_Matieres()
{
    const auto couleur = [&](const QString& matiere) { return contexte.palette[libelles.Ident_Matiere(matiere)]; };
    for (auto& jour : semaine.cellules) {
        for (Cellule& cellule : jour) {
            if (cellule.Vide())
                continue;
            cellule.Zcouleur = couleur(cellule.Matiere);
            // The second part is the second group, or week B.
            if (vue.genre == Vue::Classe)
                cellule.ZZcouleur = couleur(cellule.seine.Matiere(cellule.seine.Matiere(1).isEmpty() ? 3 : 1));
        }
    }
}
