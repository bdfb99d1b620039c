#include "exam/entry/Saisie.h"

#include "common/sessions/Temps.h"
#include "exam/editing/Responsables.h"
#include "platform/Nombres.h"

#include <algorithm>

namespace Vodura
{
Saisie Saisie::Charger_Seance(const Vue& vue, const Seine& seine, const Creneau& rangee)
{
    const Examen examen{{}, seine};
    Saisie saisie{
        .classe = seine.Nom_Classe(),
        .matiere = seine.Matiere(),
        .responsables = Joindre_Responsables(seine),
        .surveillants = seine.Lire_Bloc(0).enseignants,
        .salles = {vue.genre == Vue::Salle ? vue.nom.trimmed() : examen.Salle(0)},
        .duree = seine[Seine::Duree].isEmpty() ? QString::number(rangee.duree) : seine[Seine::Duree],
        .debut = seine[Seine::Debut].isEmpty() ? Texte_Minutes(rangee.debut) : seine[Seine::Debut],
        .commune = seine.Est_Commune(),
        .type = 0,
    };
    for (const int courte : {rangee.duree, Nombres::Entier(saisie.duree)})
        if (courte > 0)
            saisie.minimum = std::min(saisie.minimum, courte);
    if (vue.genre == Vue::Enseignant && seine.Nom_Classe().isEmpty())
        saisie.surveillants = {vue.nom.trimmed()};
    for (int rang = 1; vue.genre == Vue::Classe && rang < Examen::salles; ++rang)
        saisie.salles[size_t(rang)] = examen.Salle(rang);
    return saisie;
}

Seine Saisie::Construire_Seine(const Vue& vue, const Seine& ancienne) const
{
    Examen examen{{}, ancienne};
    Seine& seine = examen.seine;
    const bool nouveau = ancienne.Nom_Classe().isEmpty();   // an exam whose subject was deleted is not new
    seine.Poser_Forme(CodeSemaine::Entiere);
    if (const QString choisie = (vue.genre == Vue::Classe ? vue.nom : classe).trimmed(); !choisie.isEmpty())
        seine.Poser_Classe(choisie);
    seine.Poser_Matiere(0, matiere.trimmed());
    Separer_Responsables(seine, responsables);
    for (int rang = 0; rang < 3 && (nouveau || vue.genre != Vue::Enseignant); ++rang)
        seine.Poser_Enseignant(0, rang, surveillants[size_t(rang)].trimmed());
    const int salles_saisies = vue.genre == Vue::Classe ? Examen::salles : nouveau || vue.genre == Vue::Enseignant ? 1 : 0;
    for (int rang = 0; rang < salles_saisies; ++rang)
        examen.Poser_Salle(rang, salles[size_t(rang)].trimmed());
    seine.Set_Seine(Seine::Type, type == 0 ? QString() : QString::number(type));
    seine.Poser_Commune(commune);
    seine.Poser_Duree(Nombres::Entier(duree));
    const std::optional<int> minutes = Minutes(debut);   // "9h5" is stored as "09:05"
    seine.Set_Seine(Seine::Debut, minutes ? Texte_Minutes(*minutes) : QString());
    return seine;
}

bool Saisie::Manque_De_Matiere(const Vue& vue) const
{
    const auto choisi = [](const QString& nom) { return !nom.isEmpty(); };
    return matiere.isEmpty()
        && ((vue.genre != Vue::Classe && choisi(classe)) || (vue.genre != Vue::Enseignant && std::ranges::any_of(surveillants, choisi))
            || (vue.genre != Vue::Salle && std::ranges::any_of(salles, choisi)));
}

bool Saisie::Duree_Valable() const
{
    const double minutes = Nombres::Valeur(duree);
    return minutes >= minimum && minutes <= duree_maximum;
}

std::optional<Creneau> Saisie::Horaire() const
{
    const std::optional<int> minutes = Minutes(debut);
    return minutes && Duree_Valable() ? std::optional(Creneau{*minutes, Nombres::Entier(duree)}) : std::nullopt;
}

bool Saisie::Debut_Valable() const
{
    const std::optional<Creneau> horaire = Horaire();
    return horaire && horaire->fin() <= Creneau::minuit;
}

int Saisie::Duree_Apres(const QString& duree, int pas)
{
    const int minutes = Nombres::Arrondir(std::clamp<double>(Nombres::Valeur(duree), -duree_maximum, duree_maximum)) + 10 * pas;
    return pas > 0 ? std::min(minutes, 480) : std::max(minutes, 0);
}
}
