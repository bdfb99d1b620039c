#pragma once

#include "common/run/Contexte.h"
#include "tools/studies/Cellules.h"
#include "tools/studies/Listes.h"

#include <span>

namespace Etudes
{
// Which lines of the plans are shown.
struct Filtre
{
    bool tout = false;
    QString categorie = {};
    int periode = 0;   // number of a semester; 0: whatever their period

    bool Retient(const QString& sa_categorie, int sa_periode) const;
};

// The study plan in the grid: the lines as they were read, and what the user has made of them since.
class Dido
{
public:
    struct Rangee
    {
        Cellules cellules;
        std::optional<LigneEtude> lue = {};   // none: not stored yet
        Cellules montrees = {};               // when it was read or added, with the defaults
        std::map<int, QString> refus = {};    // by column, why the name that was typed there leads to no record

        bool Modifiee() const { return cellules != montrees; }
        bool En_Attente() const { return !lue || Modifiee(); }   // an added line that is still blank, too
        bool Retouchee(int colonne) const { return !lue || cellules[colonne] != montrees[colonne]; }
    };

    explicit Dido(Contexte& contexte);

    const TypesSeance& Types() const { return types; }
    const Filtre& Montre() const { return filtre; }
    const std::vector<Rangee>& Rangees() const { return rangees; }
    bool En_Attente() const { return std::ranges::any_of(rangees, &Rangee::En_Attente); }
    QString Defaut(size_t rang, int colonne) const;   // of a cell that waits to be stored
    QString Nom(size_t rang) const;                   // "Analyse TD (GL)"
    int De_L_Annee() const { return de_l_annee; }     // how many lines of the whole year hold in the period that is shown, too
    bool Perimee() const { return contexte.base.Marque({}) != lu; }   // somebody else may have changed the plans since
    int Retrouver(const Rangee& autrefois) const;   // where a row stands since the plan was read again; -1 when it is gone

    // These two drop what waits.
    void Charger_Dido(const Filtre& voulu);
    // `effacer`: the stored lines that are shown go when the new ones are stored.
    void Remplacer(const std::vector<Cellules>& nouvelles, bool effacer = false);

    // These change the grid only. Texts are those that the window shows, or that somebody types.
    // A typed name becomes that of its record; else the row can't be stored, and this tells why.
    QString Saisir(size_t rang, int colonne, const QString& texte);
    void Ajouter();
    // Gives the faults, each with its line of the text; such rows are added too.
    QStringList Coller(const QString& texte);
    QString Copier() const;

    struct Bilan
    {
        int enregistrees = 0;
        QStringList defauts = {};      // their rows stay in the grid, unstored
        QStringList sans_fiche = {};   // typed names that no subject, room or teacher has; stored all the same
    };
    // Stores the rows without a fault and reads the plan again. After an Erreur nothing is stored, and all still waits.
    Bilan Enregistrer();
    Bilan Remplir_Colonne(int colonne, const QString& texte);
    void Supprimer(size_t premiere, size_t nombre);   // at once; what waits in other rows goes on waiting

private:
    Domaine Domaine_De(int colonne) const { return {contexte.base, "Pl_Etude", LigneEtude::Colonnes().value(colonne - Col::Tranche)}; }
    QString Reconnaitre(int colonne, const Domaine& domaine, const QString& tape) const;
    NomTape Comprendre_Nom(int colonne, const QString& tape) const;
    Cellules Remplir_Defauts(Cellules cellules) const;
    QString Premier_Defaut(size_t rang) const;
    QStringList Sans_Fiche(const std::vector<Rangee*>& voulues) const;
    void Reprendre(Rangee& rangee, const std::optional<LigneEtude>& presente) const;
    void Ecrire(std::vector<Rangee*> voulues, std::span<Rangee> effacees);
    void Completer_Stockees();

    Contexte& contexte;
    TypesSeance types;
    int Nbr_Semaines;
    Filtre filtre;
    std::vector<Rangee> rangees;
    std::vector<Rangee> remplacees;   // they are still stored
    bool reconstruit = false;         // a plan that had lines: they go, or many come to them
    int de_l_annee = 0;
    Empreinte lu;
};
}
