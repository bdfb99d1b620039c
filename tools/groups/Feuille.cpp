#include "tools/groups/Feuille.h"

#include "common/school/Alphabet.h"
#include "common/sessions/Semestre.h"

namespace Quindor
{
namespace
{
// Minutes from the end of the session in the row before. After an empty row they count from 08:00.
int Ecart_Minutes(const std::map<Position, Seine>& semaine, const Position& position, const Creneau& horaire)
{
    if (position.rangee == 1)
        return 0;
    const auto avant = semaine.find({position.jour, position.rangee - 1});
    return horaire.debut - (avant == semaine.end() ? 8 * 60 : PeriodeMontree::Horaire(avant->second, avant->first).fin());
}

// Whether every class has a box, and all tell the same at the same time.
bool Lignes_Identiques(const std::vector<Boite>& boites, size_t classes)
{
    const auto pareille = [&](const Boite& boite) { return boite.texte == boites[0].texte && boite.horaire == boites[0].horaire; };
    return !boites.empty() && boites.size() == classes && std::ranges::all_of(boites, pareille);
}
}

void Feuilles::Choisir_Categorie(const QString& nom)
{
    categorie = nom;
    Debut_Page = 0;
}

bool Feuilles::Tourner(int sens)
{
    const int debut = Debut_Page + sens * Feuille::plus_de_classes;
    if (debut < 0 || debut >= Nombre_Classes)
        return false;
    Debut_Page = debut;
    return true;
}

// Of two rows at one place the first counts.
std::map<Position, Seine> Feuilles::Lire_Semaine(const PeriodeMontree& periode, const QString& classe)
{
    std::map<Position, Seine> semaine;
    if (periode.Mode_Examen()) {
        for (const Examen& examen : examens.De(contexte.base, periode))
            if (Base::Egaux(examen.seine.Nom_Classe(), classe))
                semaine.emplace(examen.position, examen.seine);
        return semaine;
    }
    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, periode.tranche.Ident);
    for (const int ligne : semestre->De(Semestre::Classe, classe))
        semaine.emplace((*semestre)[ligne].position, semestre->Lire(ligne));
    return semaine;
}

Feuille Feuilles::Composer(const PeriodeMontree& periode, const Details& details)
{
    std::vector<Classe> classes = Choisir_Classes(contexte.base, categorie);
    const auto montrer = [&](const Classe& classe) { return contexte.noms.Traduire_Nom(classe.nom, Noms::Classe); };
    if (std::ranges::any_of(classes, [&](const Classe& classe) { return montrer(classe) != classe.nom; }))
        for (Classe& classe : classes)   // Arabic names need not begin with that of the category
            classe.etiquette = montrer(classe);
    Ranger_Par(classes, montrer);
    Nombre_Classes = int(classes.size());
    Debut_Page = std::min(Debut_Page, (Pages() - 1) * Feuille::plus_de_classes);   // somebody may have deleted classes

    Feuille feuille{periode, contexte.noms.Traduire_Nom(categorie, Noms::Categorie), details};
    feuille.Lignes_Par_Page = std::min(Nombre_Classes, Feuille::plus_de_classes);
    feuille.classes.assign(classes.begin() + Debut_Page, classes.begin() + std::min(Nombre_Classes, Debut_Page + Feuille::plus_de_classes));

    Details abreges = details;
    abreges.noms_courts = true;
    Details minimaux = abreges;
    minimaux.enseignant = details.enseignant && details.Nombre() == 1;
    const auto colonne = [&](const Position& position) { return (position.jour - periode.premier_jour + 7) % 7; };
    std::map<Position, std::vector<Boite>> places;
    for (int ligne = 0; const Classe& classe : feuille.classes) {
        const std::map<Position, Seine> semaine = Lire_Semaine(periode, classe.nom);
        for (const auto& seance : semaine) {
            const Position& position = seance.first;
            const Seine& seine = seance.second;
            const auto dire
                = [&](const Details& voulus) { return Contenu_Case(contexte.noms, libelles, seine, voulus, periode.Mode_Examen()); };
            const QString texte = dire(details);
            const Creneau horaire = PeriodeMontree::Horaire(seine, position);
            if (position.Valide() && colonne(position) < Feuille::jours && !texte.isEmpty())
                places[position].push_back({
                    .ligne = ligne,
                    .horaire = horaire,
                    .texte = texte,
                    .en_avance = Ecart_Minutes(semaine, position, horaire) < 0,
                    .texte_court = dire(abreges),
                    .texte_minimal = dire(minimaux),
                });
        }
        ++ligne;
    }
    for (auto& [position, boites] : places) {
        if (Lignes_Identiques(boites, feuille.classes.size())) {
            boites[0].en_avance = std::ranges::any_of(boites, &Boite::en_avance);
            boites[0].commune = true;
            boites.erase(boites.begin() + 1, boites.end());
        }
        std::ranges::copy(boites, std::back_inserter(feuille.bandes[size_t(colonne(position))]));
    }
    return feuille;
}
}
