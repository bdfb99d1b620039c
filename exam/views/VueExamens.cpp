#include "exam/views/VueExamens.h"

#include "common/sessions/Temps.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace Vodura
{
namespace
{

QStringList Salles(const Examen& examen)
{
    QStringList salles;
    for (int rang = 0; rang < Examen::salles; ++rang)
        salles << examen.Salle(rang);
    return salles;
}
}

std::optional<int> Type_Matiere(const Base& base, const QString& matiere)
{
    if (matiere.trimmed().isEmpty())
        return {};
    const Lignes lignes = base.Lire("SELECT `Type` FROM `Matière` WHERE `Nom`=? ORDER BY rowid LIMIT 1", {matiere.trimmed()});
    if (lignes.Vide())
        return {};
    const int type = Nombres::Entier(lignes[0].Texte(0));
    return type >= 0 && type <= TypesSeance::nombre ? type : 0;
}

bool VueExamens::Concerne(const Examen& examen) const
{
    const QString nom = vue.nom.trimmed();
    if (nom.isEmpty())
        return false;
    if (vue.genre == Vue::Enseignant)
        return vue.OpResp ? examen.A_Pour_Responsable(nom) : examen.Surveille_Par(nom);
    if (vue.genre == Vue::Salle)
        return examen.Occupe_Salle(nom);
    return Base::Egaux(examen.seine.Nom_Classe(), nom);
}

std::map<Position, std::vector<Examen>> VueExamens::Par_Place(const std::vector<Examen>& examens) const
{
    std::map<Position, std::vector<Examen>> places;
    for (const Examen& examen : examens)
        if (Concerne(examen))
            places[examen.position].push_back(examen);
    for (auto& [place, trouves] : places)
        std::ranges::stable_sort(
            trouves, {}, [](const Examen& examen) { return std::pair(examen.seine.Vide(), Base::Plier(examen.seine.Nom_Classe())); });
    return places;
}

void VueExamens::Afficher_Examens(const std::vector<Examen>& examens, Semaine& semaine) const
{
    auto places = Par_Place(examens);
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee) {
            const Position place{semaine.Jour(colonne), rangee};
            semaine[place] = Cellule_De(rangee, places[place]);
        }
    semaine.icones = {};
}

Cellule VueExamens::Cellule_De(int rangee, const std::vector<Examen>& examens) const
{
    Cellule cellule = Cellule::Libre(grille.Rangee(rangee));
    if (examens.empty())
        return cellule;

    cellule.seine = examens[0].seine;
    cellule.seine.Poser_Forme(CodeSemaine::Entiere);
    if (vue.genre == Vue::Enseignant)
        Afficher_Examen_Enseignant(examens, cellule);
    else if (vue.genre == Vue::Salle)
        Afficher_Examen_Salle(examens, cellule);
    else
        Afficher_Examen_Classe(examens[0], cellule);

    if (!cellule.Vide()) {
        const Creneau horaire = Examens::Horaire({{0, rangee}, cellule.seine}, grille);
        cellule.Debut = horaire.debut;
        cellule.Duree = horaire.duree;
    }
    return cellule;
}

void VueExamens::Afficher_Examen_Classe(const Examen& examen, Cellule& cellule) const
{
    cellule.Matiere = Joindre({examen.seine.Matiere()}, Noms::Matiere);
    cellule.Enseignant = Texte_Enseignants(examen);
    cellule.Salle = Joindre(Salles(examen), Noms::Salle);
}

void VueExamens::Afficher_Examen_Enseignant(const std::vector<Examen>& examens, Cellule& cellule) const
{
    QStringList matieres;
    for (const Examen& examen : examens)
        matieres << examen.seine.Matiere();
    cellule.Matiere = Joindre(matieres, Noms::Matiere);
    cellule.Enseignant = Texte_Classes(examens);
    cellule.Salle = Joindre({examens[0].Salle(0)}, Noms::Salle);
    cellule.XType = Type_Matiere(contexte.base, matieres[0]).value_or(0);
    cellule.XCouleur = types[cellule.XType].couleur;
    cellule.Nom_Type = Traduit(types[cellule.XType].nom);
}

void VueExamens::Afficher_Examen_Salle(const std::vector<Examen>& examens, Cellule& cellule) const
{
    cellule.Matiere = Joindre({examens[0].seine.Matiere()}, Noms::Matiere);
    cellule.Enseignant = Texte_Enseignants(examens[0]);
    cellule.Salle = Texte_Classes(examens);
}

QString VueExamens::Texte_Enseignants(const Examen& examen) const
{
    const Seine& seine = examen.seine;
    const QStringList surveillants{seine.Enseignant(0, 0), seine.Enseignant(0, 1), seine.Enseignant(0, 2)};
    return Joindre(vue.OpResp ? seine.Responsables() : surveillants, Noms::Enseignant);
}

QString VueExamens::Texte_Classes(const std::vector<Examen>& examens) const
{
    QStringList classes;
    for (const Examen& examen : examens)
        classes << examen.seine.Nom_Classe();
    return Joindre(classes, Noms::Classe);
}

QString VueExamens::Joindre(const QStringList& noms, Noms::Genre genre) const
{
    QStringList montres;
    for (const QString& nom : noms)
        if (!nom.isEmpty())
            montres << contexte.noms.Traduire_Nom(nom, genre);
    return montres.join('/');
}
}
