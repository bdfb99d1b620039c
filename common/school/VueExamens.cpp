#include "common/school/VueExamens.h"

#include "common/sessions/Temps.h"

#include <algorithm>

namespace
{
// Each name once: classes that sit one exam have its subject and its room in common.
QString Joindre(QStringList noms)
{
    noms.removeAll(QString());
    noms.removeDuplicates();
    return noms.join('/');
}
}

std::map<Position, std::vector<Examen>> VueExamens::Par_Place(const std::vector<Examen>& examens) const
{
    std::map<Position, std::vector<Examen>> places;
    for (const Examen& examen : examens)
        if (examen.Nomme(Semestre::Qui(vue.genre), vue.nom, vue.OpResp))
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

    std::vector<Examen> tenus = examens;
    std::erase_if(tenus, [](const Examen& examen) { return examen.seine.Vide(); });
    if (tenus.empty())
        return cellule;
    const auto debut = [&](const Examen& examen) { return Examens::Horaire({{0, rangee}, examen.seine}, grille).debut; };
    const bool ensemble = std::ranges::all_of(tenus, [&](const Examen& examen) { return debut(examen) == debut(tenus[0]); });
    QStringList classes, matieres, enseignants, salles;
    for (const Examen& examen : tenus) {
        const QString heure = ensemble ? QString() : ' ' + Texte_Minutes(debut(examen));
        classes << Nommer(examen.seine.Nom_Classe(), Noms::Classe);
        matieres << (vue.genre == Vue::Matiere ? classes.last() : Nommer(examen.seine.Matiere(), Noms::Matiere)) + heure;
        for (const QString& nom : examen.Noms(Semestre::Enseignant, vue.OpResp))
            enseignants << Nommer(nom, Noms::Enseignant);
        for (const QString& nom : examen.Noms(Semestre::Salle))
            salles << Nommer(nom, Noms::Salle);
    }
    cellule.Matiere = Joindre(matieres);
    cellule.Enseignant = Joindre(vue.genre == Vue::Enseignant ? classes : enseignants);
    cellule.Salle = Joindre(vue.genre == Vue::Salle ? classes : salles);

    const Creneau horaire = Examens::Horaire({{0, rangee}, cellule.seine}, grille);
    cellule.Debut = horaire.debut;
    cellule.Duree = horaire.duree;
    return cellule;
}

QString VueExamens::Nommer(const QString& nom, Noms::Genre genre) const
{
    return genre == Noms::Enseignant ? contexte.noms.Nom_Enseignant(nom) : contexte.noms.Traduire_Nom(nom, genre);
}
