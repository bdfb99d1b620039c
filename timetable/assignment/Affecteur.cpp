#include "timetable/assignment/Affecteur.h"

#include "common/school/Annuaire.h"
#include "platform/Traduction.h"

#include <QCollator>

#include <algorithm>

namespace
{
// A blank subject stands for a first part that is free: the second group may have a session of its own.
int Part_Tenue(const Seine& seine)
{
    return seine.Matiere().trimmed().isEmpty() ? 1 : 0;
}

bool A_Completer(const Cellule& cellule)
{
    return !cellule.Groupe && !cellule.seine.Matiere(Part_Tenue(cellule.seine)).trimmed().isEmpty();
}

// Colleagues in the same group and those of the other groups are there at the same time; those of week B are not.
bool Enseigne_A_Cote(const Seine& seine, const QString& enseignant)
{
    return seine.Enseignant_Du_Bloc(0, enseignant) || seine.Enseignant_Du_Bloc(1, enseignant) || seine.Enseignant_Du_Bloc(2, enseignant);
}

bool Sert_A_Cote(const Seine& seine, const QString& salle)
{
    return Base::Egaux(seine.Salle(1), salle) || Base::Egaux(seine.Salle(2), salle);
}

bool Memes_Parties(const Seine& a, const Seine& b)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (a.Lire_Bloc(bloc) != b.Lire_Bloc(bloc))
            return false;
    return a.Forme().code == b.Forme().code && a.Horaire() == b.Horaire();
}
}

Placement Affecteur::Demande::Avec(const QString& enseignant, const QString& salle) const
{
    Placement placement{
        .seine = cellule.seine, .position = position, .creneau = cellule.Horaire(), .classes = communes, .origine = position};
    placement.seine.Poser_Enseignant(0, 0, enseignant);
    placement.seine.Poser_Salle(0, salle);
    return placement;
}

std::vector<Position> Affecteur::Places() const
{
    return semaine.Lue && !vue.Mode_Examen() ? semaine.Places() : std::vector<Position>();
}

Affecteur::Demande Affecteur::Demander(const Verification& verification, const Position& position) const
{
    const Cellule& cellule = semaine[position];
    Demande demande{position, cellule, vue.genre == Vue::Classe ? vue.nom : cellule.seine.Nom_Classe(), {}};
    if (vue.genre != Vue::Classe || !cellule.seine.Est_Commune())
        return demande;
    const SeancesPrevues& seances = verification.Seances();
    for (const SeancesPrevues::Prise& prise : seances.A_La_Place({}, position))
        if (const Seine autre = seances.Lire(prise);
            !Base::Egaux(prise.classe, vue.nom) && autre.Est_Commune() && Memes_Parties(autre, cellule.seine))
            demande.communes << prise.classe;
    return demande;
}

void Affecteur::Poser(const Demande& demande)
{
    if (demande.communes.isEmpty())
        edition.Modifier(demande.position, demande.cellule);
    else
        edition.Saisir(demande.position, demande.cellule, demande.communes);
}

QString Affecteur::Dire(const Demande& demande) const
{
    const Position& place = demande.position;
    return Traduire_Jour(place.Jour(), contexte.textes.langue) + ' ' + QString::number(place.rangee) + " : "
        + demande.cellule.seine.Matiere(Part_Tenue(demande.cellule.seine));
}

// The teachers that the plan names come first; all others in the order of the alphabet.
QStringList Affecteur::Charger_Enseignants_Matiere(const Verification& verification, const QString& matiere, bool Chk_Spec)
{
    const std::shared_ptr<const PlansEtudes> etudes = conflits.Plans();
    QStringList candidats = etudes->Affectes(matiere, vue.nom);
    if (!Chk_Spec)
        candidats << verification.Enseignants().Specialistes(matiere);
    static const QCollator alphabet{QLocale(QLocale::French)};
    std::stable_sort(candidats.begin(), candidats.end(), [](const QString& a, const QString& b) { return alphabet.compare(a, b) < 0; });
    if (Chk_Spec)
        return candidats;

    const QString categorie = contexte.noms.Categorie_Classe(vue.nom);
    return etudes->Enseignants_Du_Plan(categorie, conflits.Periode_Du_Plan(vue.tranche), matiere) + candidats;
}

QString Affecteur::Choisir_Enseignant(const Verification& verification, const Demande& demande, const CriteresEnseignants& criteres)
{
    const Seine& seine = demande.cellule.seine;
    const auto a_le_grade = [&](const QString& nom) {
        const std::optional<FicheEnseignant> fiche = contexte.annuaire.Enseignant(nom);
        return fiche && contexte.annuaire.Obtenir_Titre_Grade(fiche->Grade) == criteres.grade;
    };
    for (const QString& nom : Charger_Enseignants_Matiere(verification, seine.Matiere(Part_Tenue(seine)), criteres.Chk_Spec))
        if (!nom.trimmed().isEmpty() && !Enseigne_A_Cote(seine, nom)
            && verification.Verifier_Enseignant(nom, demande.Avec(nom, seine.Salle())).isEmpty()
            && (criteres.grade.isEmpty() || a_le_grade(nom)))
            return nom;
    return {};
}

BilanPlacement Affecteur::Affecter_Enseignants(const CriteresEnseignants& criteres)
{
    if (vue.genre != Vue::Classe)
        return {};
    const Verification verification = conflits.Ouvrir(vue, semaine, true);
    BilanPlacement bilan;
    for (const Position& position : Places()) {
        const int part = Part_Tenue(semaine[position].seine);
        if (!A_Completer(semaine[position]) || !semaine[position].seine.Enseignant(part).isEmpty())
            continue;
        Demande demande = Demander(verification, position);
        const QString enseignant = Choisir_Enseignant(verification, demande, criteres);
        if (enseignant.isEmpty()) {
            bilan.restent << Dire(demande);
            continue;
        }
        Cellule& cellule = demande.cellule;
        cellule.seine.Poser_Enseignant(part, 0, enseignant);
        cellule.Enseignant = cellule.seine.Texte_Enseignants(0);
        cellule.Dido = true;
        Poser(demande);
        ++bilan.faits;
    }
    if (!bilan.restent.isEmpty())
        bilan.remarques << (criteres.Chk_Spec ? Traduit("Pour prendre aussi un spécialiste, décochez « Ens. Affectés Uniqt ».")
                                              : Traduit("Donnez la matière à un enseignant libre à cette heure, ou déplacez la séance."));
    return bilan;
}

// The students that are recorded decide, not the capacity of their class.
QString Affecteur::Choisir_Salle(
    const Verification& verification, const Demande& demande, const TablesSaisie& lues, Salles& candidates) const
{
    QStringList attendues = QStringList(demande.classe) + demande.communes;
    const qsizetype presentes = attendues.size();
    const Seine& seine = demande.cellule.seine;
    // In a large school most rooms are taken: for a session of the whole class, of every week, that is told without a look at which part.
    const auto servie = [&](const QString& nom) {
        return seine.Forme().code == CodeSemaine::Entiere
            && !verification.Seances().Occupations({{Semestre::Salle, nom}}, demande.position.jour, demande.cellule.Horaire()).empty();
    };
    // An office that tells of no room how large it is gets rooms all the same.
    const bool places = std::ranges::any_of(lues.salles, [](const TablesSaisie::Salle& salle) { return salle.places > 0; });
    // Without a room the session may pass for a common one that its teacher gives elsewhere; with another room it no longer does.
    const auto libre = [&](const QString& nom) {
        const Placement placement = demande.Avec(seine.Enseignant(), nom);
        return verification.Prise_Par(Semestre::Salle, nom, placement).isEmpty()
            && std::ranges::all_of(seine.Enseignants(),
                [&](const QString& enseignant) { return verification.Prise_Par(Semestre::Enseignant, enseignant, placement).isEmpty(); });
    };
    const auto choisir = [&] {
        return std::ranges::find_if(candidates, [&, effectif = lues.Compter(attendues).etudiants](const TablesSaisie::Salle* salle) {
            return (!places || salle->places >= effectif) && !servie(salle->nom) && !Sert_A_Cote(seine, salle->nom) && libre(salle->nom);
        });
    };
    // A lecture that is proposed to a first class will be joined by the others of its category, as many as a room holds.
    if (const TablesSaisie::Classe* premiere = lues.Trouver_Classe(demande.classe);
        places && premiere && seine.Est_Commune() && presentes == 1)
        for (const TablesSaisie::Classe& autre : lues.classes)
            if (&autre != premiere && autre.etudiants > 0 && !premiere->categorie.isEmpty()
                && Base::Egaux(autre.categorie, premiere->categorie))
                attendues << autre.nom;
    auto choisie = choisir();
    for (; choisie == candidates.end() && attendues.size() > presentes; choisie = choisir())
        attendues.removeLast();
    if (choisie == candidates.end())
        return {};
    const QString nom = (*choisie)->nom;
    candidates.erase(choisie);
    return nom;
}

BilanPlacement Affecteur::Affecter_Salles(int zone, bool garder_amphis)
{
    const Verification verification = conflits.Ouvrir(vue, semaine, true);
    const std::shared_ptr<const TablesSaisie> lues = conflits.Tables();
    const Salles toutes = lues->Salles_A_Donner(zone);
    const Effectif classe = lues->Compter({vue.nom});
    const int presents = classe.etudiants > 0 ? classe.etudiants : classe.capacite;
    const int periode = conflits.Periode_Du_Plan(vue.tranche);
    garder_amphis = garder_amphis && presents > 0 && lues->Attend_Un_Amphi(periode);
    const QSet<const TablesSaisie::Salle*> nommees = lues->Salles_Du_Plan(periode);
    Salles candidates;
    BilanPlacement bilan;
    for (const Position& position : Places()) {
        if (position.rangee == 1)
            candidates = toutes;
        const int part = Part_Tenue(semaine[position].seine);
        if (const Cellule& cellule = semaine[position]; !cellule.Dido || !A_Completer(cellule) || !cellule.seine.Salle(part).isEmpty())
            continue;
        Demande demande = Demander(verification, position);
        // Not for a common lecture: before students are recorded it gets the first room, and a small one keeps its other classes out.
        const bool garder = garder_amphis && !demande.cellule.seine.Est_Commune();
        std::ranges::sort(candidates, {}, [&](const TablesSaisie::Salle* une) {   // then by the alphabet, as they are stored
            return std::tuple(garder && une->places >= 2 * presents ? une->places : 0, garder && nommees.contains(une), une);
        });
        const QString salle = Choisir_Salle(verification, demande, *lues, candidates);
        if (salle.isEmpty()) {
            bilan.restent << Dire(demande);
            continue;
        }
        demande.cellule.seine.Poser_Salle(part, salle);
        demande.cellule.Salle = salle;
        Poser(demande);
        ++bilan.faits;
    }
    if (bilan.faits > 0 && !bilan.restent.isEmpty())
        bilan.remarques << Traduit("Une salle n'est donnée qu'une fois par jour : pour la redonner, pressez de nouveau « Aff. Salles ».");
    return bilan;
}
