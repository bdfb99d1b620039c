#include "timetable/entry/Saisie.h"

#include "common/sessions/SeancesDonnees.h"
#include "common/sessions/Temps.h"
#include "platform/Nombres.h"

#include <algorithm>
#include <ranges>

namespace
{
constexpr CodeSemaine codes[2][3] = {{CodeSemaine::Semaines_AB, CodeSemaine::AB_Deux_Groupes, CodeSemaine::AB_Trois_Groupes},
    {CodeSemaine::Entiere, CodeSemaine::Deux_Groupes, CodeSemaine::Trois_Groupes}};

void Placer(Cellule& cellule, const Saisie& saisie)
{
    cellule.Duree = saisie.duree;
    if (const std::optional<int> debut = Minutes(saisie.debut))
        cellule.Debut = *debut;
}
}

Seine::Bloc Reprendre(Seine::Bloc partie, const Seine::Bloc& autre)
{
    const auto reprendre = [](QString& texte, const QString& nouveau) {
        if (!nouveau.isEmpty())
            texte = nouveau;
    };
    reprendre(partie.matiere, autre.matiere);
    reprendre(partie.salle, autre.salle);
    for (size_t rang = 0; rang < 3; ++rang)
        reprendre(partie.enseignants[rang], autre.enseignants[rang]);
    return partie;
}

Saisie Saisie::Lire(const Seine& seine, const Creneau& rangee)
{
    Saisie saisie;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        Seine::Bloc& partie = saisie.parties[size_t(bloc)];
        partie = seine.Lire_Bloc(bloc);
        partie.matiere = partie.matiere.trimmed();
    }

    const FormeSemaine& forme = seine.Forme();
    saisie.toutes = forme.parties[0].semaine == 0;
    for (const Partie& partie : forme.Parties()) {
        int& groupes = partie.semaine == 2 ? saisie.groupes_B : saisie.groupes;
        groupes = std::max(groupes, partie.groupe);
    }
    saisie.fusionnee = forme.code == CodeSemaine::Fusionnee;

    const auto type = [](int numero) { return std::max(numero, 0); };
    saisie.Type_Seance = type(seine.Numero_Type());
    saisie.Type_SeanceB = type(seine.Numero_Type_B());
    saisie.Type_Mitige = type(seine.Numero_Type_Debut());
    saisie.minutes_mitige = seine.Minutes_Debut();
    saisie.duree = seine[Seine::Duree].isEmpty() ? rangee.duree : Nombres::Entier(seine[Seine::Duree]);
    saisie.debut = Texte_Minutes(Minutes(seine[Seine::Debut]).value_or(rangee.debut));
    saisie.classe = seine.Nom_Classe();
    saisie.commune = seine.Est_Commune();
    return saisie;
}

void Saisie::Garder_Semaine(bool seconde)
{
    toutes = true;
    fusionnee = false;
    if (!seconde)
        return;
    const auto semaine_b = parties.begin() + Seine::premier_bloc_B;
    if (std::all_of(semaine_b, semaine_b + groupes_B, [](const Seine::Bloc& partie) { return partie.matiere.isEmpty(); })) {
        parties[0] = Reprendre(parties[0], *semaine_b);   // without a subject it is no session of its own
        return;
    }
    std::copy(semaine_b, parties.end(), parties.begin());
    groupes = groupes_B;
    Type_Seance = Type_SeanceB != 0 ? Type_SeanceB : Type_Seance;
}

CodeSemaine Saisie::Code() const
{
    return fusionnee ? CodeSemaine::Fusionnee : codes[toutes][(toutes ? groupes : groupes_B) - 1];
}

Seine Saisie::Construire_Seine() const
{
    Seine seine;
    for (const auto& [semaine, groupe, bloc] : Forme(Code()).Parties()) {
        const Seine::Bloc& partie = parties[size_t(bloc)];
        seine.Poser_Matiere(bloc, partie.matiere.trimmed());
        seine.Poser_Salle(bloc, partie.salle.trimmed());
        for (int rang = 0; rang < 3; ++rang)
            seine.Poser_Enseignant(bloc, rang, partie.enseignants[size_t(rang)].trimmed());
    }
    seine.Poser_Forme(Code());
    return seine;
}

bool Saisie::Renomme(const Seine& seine) const
{
    const Seine entree = Construire_Seine();
    const auto autre = [](const QString& a, const QString& b) { return !Base::Egaux(a.trimmed(), b.trimmed()); };
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (autre(entree.Matiere(bloc), seine.Matiere(bloc)) || autre(entree.Salle(bloc), seine.Salle(bloc)))
            return true;
    return !classe.isEmpty() && autre(classe, seine.Nom_Classe());
}

std::optional<int> Saisie::Bloc_Sans_Matiere(const Seine& avant, bool proposition) const
{
    const FormeSemaine& forme = Forme(proposition ? CodeSemaine::Entiere : Code());
    bool vide = true;
    for (const auto& [semaine, groupe, bloc] : forme.Parties()) {
        const Seine::Bloc& partie = parties[size_t(bloc)];
        const bool nommee = !partie.matiere.trimmed().isEmpty();
        if (!nommee && partie != Seine::Bloc() && partie != avant.Lire_Bloc(bloc))
            return bloc;
        vide = vide && !nommee;
    }
    const bool saisie = !avant.Vide() || (proposition ? !classe.isEmpty() : commune);
    return vide && saisie ? std::optional(forme.parties[0].bloc) : std::nullopt;
}

Cellule Ecrire_Seance(const Cellule& avant, const Saisie& saisie, const Vue& vue)
{
    Cellule cellule = avant;
    cellule.XType = saisie.Type_Seance;
    const bool proposition = vue.Montre_Propositions();
    if (vue.genre != Vue::Classe && !proposition) {
        cellule.Matiere = avant.seine.Matiere();
        return cellule;
    }

    Seine seine = saisie.Construire_Seine();
    seine.Poser_Type(saisie.Type_Seance);
    seine.Poser_Duree(saisie.duree);
    seine.Set_Seine(Seine::Debut, saisie.debut);
    seine.Poser_Commune(saisie.commune && !proposition);
    if (proposition) {
        seine.Poser_Forme(CodeSemaine::Entiere);
        seine.Poser_Classe(saisie.classe);
        cellule.Enseignant = saisie.classe;
    } else {
        seine.Poser_Type_Debut(saisie.Type_Mitige, saisie.minutes_mitige);
        if (seine.Forme().parties[0].semaine != 0)   // the week B of groups has its own type, too: loads count by it
            seine.Poser_Type_B(saisie.Type_SeanceB);
        // A cell without a subject is deleted when it is stored: a blank keeps a session whose first group is free.
        const auto remplie = [&seine](int bloc) { return seine.Lire_Bloc(bloc) != Seine::Bloc(); };
        if (seine.Matiere().isEmpty() && std::ranges::any_of(std::views::iota(0, Seine::blocs), remplie)
            && saisie.Code() != CodeSemaine::Entiere)
            seine.Poser_Matiere(0, QStringLiteral(" "));
        if (seine.Vide()) {   // no subject, no session: only its hours stay
            seine = {};
            seine.Poser_Forme(CodeSemaine::Entiere);
        }
        cellule.XType = Type_Du_Bloc(seine, Premier_Bloc(seine));
        cellule.Enseignant = seine.Texte_Enseignants(0);
        cellule.Controlc = saisie.controle;
    }
    cellule.Matiere = seine.Matiere();
    cellule.Salle = seine.Salle();
    cellule.seine = seine;
    Placer(cellule, saisie);
    return cellule;
}
