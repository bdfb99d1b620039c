#include "exam/editing/Edition.h"

#include "common/school/Refus.h"
#include "exam/editing/CopieExamens.h"
#include "exam/editing/Occupation.h"
#include "exam/editing/Responsables.h"
#include "exam/editing/TableExamens.h"

namespace Vodura
{
void Edition::Recommencer()
{
    durees_vides.clear();
    refus_changes.clear();
    refus_lus = {};
    if (emploi.vue.genre == Vue::Enseignant)
        refus_lus = RefusExamens::Lire(contexte.base, Nom(), emploi.vue.tranche, emploi.semaine.Jour(Semaine::jours));
}

void Edition::Decorer()
{
    Marquer_Refus();
    for (const Position& place : emploi.Places()) {
        Cellule& cellule = emploi.semaine[place];
        if (cellule.Vide() && durees_vides.contains(place))
            cellule.Duree = durees_vides.at(place);
        if (const int type = cellule.seine.Numero_Type(); type != 0) {
            cellule.XType = type;
            cellule.XCouleur = emploi.Types()[type].couleur;
            cellule.Nom_Type = emploi.Types()[type].nom;
        }
    }
}

void Edition::Marquer_Refus()
{
    Refus::Marquer(emploi.semaine, Refus_Montres(), Icone::Refus);
}

std::optional<Examen> Edition::Examen_De(const Cible& cible) const
{
    if (!cible)
        return emploi.semaine.SeanceTmp.Vide() ? std::nullopt : std::optional(Examen{{}, emploi.semaine.SeanceTmp.seine});
    const std::vector<Examen> examens = emploi.Examens_De(*cible);
    return examens.empty() ? std::nullopt : std::optional(examens.front());
}

Creneau Edition::Rangee(const Cible& cible) const
{
    Creneau horaire = emploi.grille.Rangee(cible ? cible->rangee : 1);
    if (cible && durees_vides.contains(*cible))
        horaire.duree = durees_vides.at(*cible);
    return horaire;
}

void Edition::Afficher_Memoire(const std::optional<Examen>& examen)
{
    emploi.semaine.SeanceTmp = examen && !examen->seine.Vide() ? emploi.Cellule_De(*examen) : Cellule();
}

Effet Edition::Saisir(const Cible& cible, const Seine& seine)
{
    if (!contexte.Locale)
        return {};
    if (cible)
        return Remplacer(*cible, seine);
    Afficher_Memoire(Examen{{1, 1}, seine});
    return {true};
}

// A class never gets a second exam at a position, and never loses one that the cell does not show.
Effet Edition::Remplacer(const Position& place, const Seine& seine)
{
    Brouillon& brouillon = emploi.brouillon;
    const std::optional<Examen> montre = Examen_De(place);
    if (seine.Vide()) {
        if (montre)
            brouillon.Oter(*montre);
        return {true};
    }

    const QString classe = emploi.vue.genre == Vue::Classe ? Nom() : seine.Nom_Classe().trimmed();
    if (classe.isEmpty())
        return {false, contexte.textes.Traduire_Mot("Choisissez d'abord une classe")};
    const bool meme_classe = montre && Base::Egaux(montre->seine.Nom_Classe(), classe);
    if (!meme_classe && brouillon.Trouver(classe, place))
        return {false, Classe_Occupee(contexte.textes, classe)};

    Examen examen{place, seine};
    examen.seine.Poser_Classe(classe);
    if (seine[Seine::Debut].trimmed().isEmpty())
        examen.seine.Poser_Debut(Rangee(place).debut);
    if (seine[Seine::Duree].isEmpty())
        examen.seine.Poser_Duree(Rangee(place).duree);
    durees_vides.erase(place);
    if (meme_classe) {
        brouillon.Modifier(*montre, examen.seine);
        return {true};
    }
    if (montre)
        brouillon.Oter(*montre);
    brouillon.Poser(examen);
    return {true};
}

Effet Edition::Changer_Duree(const Position& place, int minutes)
{
    if (!contexte.Locale || minutes <= 0)
        return {};
    std::optional<Examen> examen = Examen_De(place);
    if (!examen || examen->seine.Vide()) {   // one whose subject was deleted keeps its row
        durees_vides[place] = minutes;
        return {};
    }
    examen->seine.Poser_Duree(minutes);
    return Remplacer(place, examen->seine);
}

// An exam that was copied from another class, teacher or room becomes one of the shown one.
Seine Edition::Adapter(const Seine& seine) const
{
    const Vue& vue = emploi.vue;
    Examen examen{{}, seine};
    if (vue.genre == Vue::Classe) {
        examen.seine.Poser_Classe(Nom());
        return examen.seine;
    }
    const bool sien = vue.genre == Vue::Salle ? examen.Occupe_Salle(Nom())
        : vue.OpResp                          ? examen.A_Pour_Responsable(Nom())
                                              : examen.Surveille_Par(Nom());
    if (sien)
        return seine;
    for (int rang = 1; rang < Examen::salles; ++rang)
        examen.Poser_Salle(rang, {});
    if (vue.genre == Vue::Salle) {
        examen.Poser_Salle(0, Nom());
        return examen.seine;
    }
    examen.seine.Poser_Bloc(0, {seine.Matiere(), seine.Salle(), {Nom()}});
    if (vue.OpResp)
        Separer_Responsables(examen.seine, Avec_Responsable(Joindre_Responsables(seine), Nom()));
    return examen.seine;
}

// A moved exam starts when the cell that takes it does. In the oldest files its length and shared mark stay behind too.
Seine Edition::Copier_Seance(const Seine& source, const Position& arrivee) const
{
    const Seine ancienne = Examen_De(arrivee).value_or(Examen()).seine;
    Seine copie = Adapter(source);
    for (int index = contexte.etablissement.Bornes_Seance().Nbr_Seine_Copie + 1; index < Seine::nombre; ++index)
        copie.Set_Seine(index, ancienne[index]);
    return copie;
}

Effet Edition::Deplacer(const Cible& depart, const Position& arrivee)
{
    if (!contexte.Locale)
        return {};
    const auto montre = [this](const Cible& cible) {   // one whose subject was deleted is not seen, and keeps its row
        const std::optional<Examen> examen = Examen_De(cible);
        return examen && !examen->seine.Vide() ? examen : std::nullopt;
    };
    const std::optional<Examen> source = montre(depart), delogee = montre(arrivee);
    if (depart == arrivee) {
        if (source)   // a click that slips on an empty cell must not lose the exam that floats
            Afficher_Memoire(source);
        return {};
    }
    if (!source && !delogee)
        return {};

    Brouillon& brouillon = emploi.brouillon;
    const Examen arrivant{arrivee, source ? Copier_Seance(source->seine, arrivee) : Seine()};
    if (source)
        if (const std::optional<QString> conflit = Verifier_Deplacement(contexte, brouillon, emploi.vue, arrivant))
            return {false, *conflit};
    const auto marque = [&](const std::optional<Examen>& e) { return e && brouillon.Est_Propose(e->seine.Nom_Classe(), e->position); };
    const bool propose = source && (marque(source) || marque(delogee));
    if (const Effet effet = Remplacer(arrivee, arrivant.seine); !effet.modifie)
        return effet;
    if (propose)
        brouillon.Proposer(arrivant.seine.Nom_Classe(), arrivee);
    if (depart && source)
        brouillon.Oter(*source);
    Afficher_Memoire(delogee);
    return {true};
}

Effet Edition::Basculer_Refus(const Position& place)
{
    const Utilisateur& qui = contexte.utilisateur;
    const bool permis = contexte.Locale || qui.Priviligie() || (!qui.Est_Etudiant() && Base::Egaux(qui.User.trimmed(), Nom()));
    if (emploi.vue.genre != Vue::Enseignant || Nom().isEmpty() || !permis)
        return {};
    const bool refusee = Refus_Montres().Contient(place);
    refus_changes[place] = !refusee;
    return {true};
}

// Exams past their day's last session are shown, so they go too.
Effet Edition::Effacer_Totalite_Classe()
{
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee)
            Vider_Cellule(Position{emploi.semaine.Jour(colonne), rangee});
    return {contexte.Locale};
}

QString Edition::Get_Copie() const
{
    std::vector<Examen> cellules;
    for (const Position& place : emploi.Places())
        cellules.push_back(Examen_De(place).value_or(Examen{place, {}}));
    return CopieExamens::Ecrire(cellules, emploi.Semn(), contexte.etablissement.Bornes_Seance().Nbr_Seine);
}

Effet Edition::Paste_Copie(const QString& copie)
{
    const auto cellules = CopieExamens::Lire(copie, emploi.Places(), contexte.etablissement.Bornes_Seance().Nbr_Seine);
    if (!cellules)
        return {false, contexte.textes.Traduire_Mot("Erreur de Lecture")};
    const Brouillon avant = emploi.brouillon;
    for (const Examen& cellule : *cellules)
        if (const Effet effet = Saisir(cellule.position, Adapter(cellule.seine)); !effet.modifie) {
            emploi.brouillon = avant;
            return effet;
        }
    return {true};
}

bool Edition::Dupliquer_Seance(const Position& place, const QString& classe)
{
    const Seine seine = Examen_De(place).value_or(Examen()).seine;
    return contexte.Locale && emploi.brouillon.Enregistrer_Aussitot(contexte, classe.trimmed(), place, seine);
}

void Edition::Vider_Session_Actuelle()
{
    if (!contexte.Locale)
        return;
    TableExamens(contexte.base, emploi.vue.tranche, emploi.Semn()).Vider();
    emploi.brouillon.Abandonner();
    emploi.brouillon.Relire(contexte.base);
}

void Edition::Enregistrer_Refus()
{
    if (emploi.vue.genre != Vue::Enseignant || Nom().isEmpty())
        return;
    if (!emploi.brouillon.Disparu(Semestre::Enseignant, Nom()))
        RefusExamens::Ecrire_Refus(contexte.base, Nom(), emploi.vue.tranche, emploi.semaine.Jour(Semaine::jours), refus_changes);
    else if (!refus_changes.empty())
        throw Erreur(contexte.textes.Traduire_Mot("Rien n'est enregistré : « %1 » a été renommé ou supprimé entre-temps.").arg(Nom()));
}

void Edition::Enregistrer()
{
    if (!contexte.Locale)
        emploi.brouillon.Abandonner();
    emploi.brouillon.Enregistrer(contexte, [this] { Enregistrer_Refus(); });
    refus_lus = Refus_Montres();
    refus_changes.clear();
}
}
