#include "exam/window/ExamensMontres.h"

#include "common/school/Annuaire.h"
#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "exam/main/HorairesExamens.h"
#include "platform/EcritureSure.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace Vodura
{
namespace
{
QVariantList Valeurs(const DatesExamens& dates, int tranche)
{
    return {dates.debuts[0], dates.debuts[1], dates.debuts[2], dates.debuts[3], tranche};
}

// A folder that cannot be made is skipped: who writes there hears of it.
QString Creer_Dossiers(const QString& nom_base, int tranche)
{
    const QString dossier = Dossiers::Situer_Periode(nom_base, tranche) + "/Examens";
    for (const char* sorte : {"Tmp/Dido", "Classes", "Enseignants", "Salles", "Convocations"})
        EcritureSure::Faire_Dossier(dossier + '/' + sorte);
    return dossier;
}

// Unless the semester has its row: another station may have been quicker.
void Ajouter_Dates(Base& base, const DatesExamens& dates, int tranche)
{
    base.Ecrire("INSERT INTO `Dat_Exam` (`Semaine1`, `Semaine2`, `Controle`, `Controle2`, `Tranche`) SELECT ?, ?, ?, ?, ?"
                " WHERE NOT EXISTS (SELECT 1 FROM `Dat_Exam` WHERE `Tranche`=?)",
        Valeurs(dates, tranche) << tranche);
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

QStringList Noms_Semaines()
{
    return {
        Traduit("1ère Sem. d'Examens"), Traduit("2ème Sem. d'Examens"), Traduit("1ère Sem. de Contrôle"), Traduit("2ème Sem. de Contrôle")};
}

ExamensMontres::ExamensMontres(Contexte& contexte)
    : contexte(contexte), tranches(Calendrier::Tranches(contexte.base)), types(TypesSeance::Lire(contexte.base))
{
    vue.Semn = int(SemaineExamen::Examen1);
    semaine.Premier = Horaires::Premiere_Colonne(contexte.etablissement.Premier_Jour);
    grille.Mode_Arabe = contexte.textes.Mode_Arabe();
    Choisir_Tranche(0);
}

void ExamensMontres::Choisir_Tranche(int nouveau)
{
    if (nouveau >= 0 && nouveau < int(tranches.size())) {
        rang = nouveau;
        vue.tranche = tranches[size_t(rang)].Ident;
    }
    dossier = Creer_Dossiers(contexte.Nom_Base, vue.tranche);
}

void ExamensMontres::Relire()
{
    brouillon.Ouvrir(contexte.base, vue.tranche, Semn());
    std::array<bool, 8> pris{};
    for (const Examen& examen : brouillon.Examens())
        pris[size_t(examen.position.jour)] |= !examen.seine.Vide();
    semaine.Premier = Examens::Premiere_Colonne(pris, contexte.etablissement.Premier_Jour);
    Examens::Charger_Horaires(contexte.base, vue.tranche, Semn(), semaine, grille);
    Charger_Dates();
    if (vue.genre == Vue::Enseignant)
        refus = Masques::Lire_Tous(contexte.base, "Refus_Ex", vue.tranche, semaine.Jour(Semaine::jours));
    semaine.Lue = true;
}

DatesExamens ExamensMontres::Dates_Stockees() const
{
    const std::vector<Calendrier::Tranche> presentes = Calendrier::Tranches(contexte.base);   // the window may have been open for days
    const auto sienne = std::ranges::find(presentes, vue.tranche, &Calendrier::Tranche::Ident);
    return Examens::Charger_Dates_Examen(
        contexte.base, sienne == presentes.end() ? Calendrier::Tranche{vue.tranche, {}, {}, {}, {}} : *sienne);
}

// The usual dates are stored when a semester is first looked at, so that they stay when its bounds move.
void ExamensMontres::Charger_Dates()
{
    dates = Dates_Stockees();
    Afficher_Dates();
    if (!dates[Semn()].isValid() || !contexte.base.Lire("SELECT 1 FROM `Dat_Exam` WHERE `Tranche`=?", {vue.tranche}).Vide())
        return;
    try {
        Ajouter_Dates(contexte.base, dates, vue.tranche);
    } catch (const ErreurBase&) {
        // Nobody asked for it, and every reader of a file that cannot be written computes the same dates.
    }
}

void ExamensMontres::Enregistrer_NDates(const DatesExamens& nouvelles)
{
    DatesExamens stockees;
    contexte.base.Transaction([&] {
        stockees = Dates_Stockees();
        bool devance = false;
        for (size_t s = 0; s < dates.debuts.size(); ++s) {
            if (nouvelles.debuts[s] == dates.debuts[s] || nouvelles.debuts[s] == stockees.debuts[s])
                continue;
            devance |= std::exchange(dates.debuts[s], stockees.debuts[s]) != stockees.debuts[s];
            stockees.debuts[s] = nouvelles.debuts[s];
        }
        if (devance)
            throw Erreur(Dire_Devance(Traduit("ces dates")));
        Ajouter_Dates(contexte.base, stockees, vue.tranche);
        contexte.base.Ecrire("UPDATE `Dat_Exam` SET `Semaine1`=?, `Semaine2`=?, `Controle`=?, `Controle2`=? WHERE `Tranche`=?",
            Valeurs(stockees, vue.tranche));
    });
    dates = stockees;
    Afficher_Dates();
}

std::vector<Examen> ExamensMontres::Compagnes(const Examen& examen) const
{
    const std::vector<Examen> joints = Examens_De(examen.position);   // in one cell, marked as shared or not
    std::vector<Examen> compagnes = brouillon.Examens(examen.position);
    std::erase_if(compagnes, [&](const Examen& autre) {
        return !Examens::Ensemble(autre, Quand(autre), examen, Quand(examen), std::ranges::count(joints, autre) > 0);
    });
    return compagnes;
}

void ExamensMontres::Afficher_Examens()
{
    Rendu(vue).Afficher_Examens(brouillon.Examens(), semaine);
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee) {
            const Position place{semaine.Jour(colonne), rangee};
            if (Cellule& cellule = semaine[place]; !cellule.Vide()) {
                cellule.Dido = brouillon.Est_Propose(cellule.seine.Nom_Classe(), place);
                Typer(cellule);
            }
        }
}

Cellule ExamensMontres::Cellule_De(const Examen& examen) const
{
    Cellule cellule = Rendu(vue).Cellule_De(std::max(1, examen.position.rangee), {examen});
    Typer(cellule);
    return cellule;
}

// A teacher's exams have the type of their subject.
void ExamensMontres::Typer(Cellule& cellule) const
{
    if (vue.genre == Vue::Enseignant)
        cellule.XType = Type_Matiere(contexte.base, cellule.seine.Matiere()).value_or(0);
}

QStringList ExamensMontres::Lister_Classes_Grille() const
{
    Vue sienne = vue;
    sienne.genre = Vue::Enseignant;
    sienne.nom = contexte.utilisateur.User;
    QStringList classes;
    for (const auto& [place, examens] : Rendu(sienne).Par_Place(brouillon.Examens()))
        for (const Examen& examen : examens)
            classes << examen.seine.Nom_Classe();
    classes.removeDuplicates();
    return classes;
}

std::vector<Listes::Nom> ExamensMontres::Noms_Offerts(const std::optional<QString>& departement) const
{
    if (Listes::Completes(contexte))
        return Listes::Noms_Offerts(contexte, vue.genre, {vue.genre == Vue::Salle ? std::nullopt : departement}, vue.tranche);
    if (contexte.utilisateur.Est_Etudiant())   // he has no duties, even if a teacher bears his name
        return vue.genre == Vue::Classe ? Listes::Montres(contexte, {contexte.utilisateur.Classe}, vue.genre) : std::vector<Listes::Nom>();
    switch (vue.genre) {
    case Vue::Enseignant: return Listes::Montres(contexte, {contexte.utilisateur.User}, vue.genre);
    case Vue::Classe: return Listes::Montres(contexte, Lister_Classes_Grille(), vue.genre);
    default: return {};
    }
}

Titres ExamensMontres::Lire_Titres(const Affichage& affichage) const
{
    const QString nom = vue.nom.trimmed();
    const Titres communs = Titres::Lire(contexte, Libelles(contexte), vue);
    Titres titres;
    titres.Titre = communs.Titre;
    titres.Email = communs.Email;
    titres.Annonce = vue.genre == Vue::Enseignant ? Traduit(vue.OpResp ? "Examens de:" : "Surveillances de :")
        : vue.genre == Vue::Salle                 ? Traduit("Examens à la Salle :")
                                                  : Traduit("Epreuves de la Classe :");
    if (vue.genre == Vue::Classe)
        titres.Titre = affichage.Montrer_Groupe ? contexte.noms.Traduire_Nom(contexte.noms.Categorie_Classe(nom), Noms::Categorie)
                                                : contexte.noms.Traduire_Nom(nom, Noms::Classe);
    if (const auto fiche = vue.genre == Vue::Enseignant ? contexte.annuaire.Enseignant(nom) : std::nullopt) {
        titres.Detail = Traduit(contexte.annuaire.Obtenir_Titre_Grade(fiche->Grade));
        if (!fiche->Nature.isEmpty())
            titres.Detail += " ( " + Traduit(fiche->Nature).toLower() + " )";
    }
    return titres;
}

AffichageSeance ExamensMontres::Seances(const Affichage& affichage) const
{
    AffichageSeance seances = affichage;
    seances.vue = vue;
    seances.Mode_Examen = seances.Epreuves = true;
    seances.langue = contexte.textes.langue;
    seances.types = types.Traduits();
    seances.Teinte = affichage.Type;
    return seances;
}
}
