#pragma once

#include "exam/editing/Edition.h"
#include "exam/entry/Saisie.h"
#include "tests/Banc.h"
#include "tests/school/Epreuves.h"

// A station of the exam program without its window, on the file of a test. Several of them share the file.
struct PosteExamens
{
    explicit PosteExamens(const Banc& banc) : emploi(Ouvert(banc, contexte)) { Montrer(Vue::Classe, "A"); }

    void Montrer(Vue::Genre genre, const QString& nom, bool responsables = false)
    {
        emploi.vue.genre = genre;
        emploi.vue.nom = nom;
        emploi.vue.OpResp = responsables;
        emploi.Relire();
        edition.Recommencer();
    }

    // As in the dialog: the boxes show the cell, `changer` works on them, "Valider".
    Vodura::Effet Saisir(const QString& code, const std::function<void(Vodura::Saisie&)>& changer, bool insiste = false)
    {
        const Position place = Position::De_Code(code);
        const Seine ancienne = edition.Examen_De(place).value_or(Examen()).seine;
        Vodura::Saisie saisie = Vodura::Saisie::Charger_Seance(emploi.vue, ancienne, edition.Rangee(place));
        changer(saisie);
        return edition.Saisir(place, saisie.Construire_Seine(emploi.vue, ancienne), insiste);
    }

    // "" is the floating cell.
    Vodura::Effet Deplacer(const QString& de, const QString& vers)
    {
        return edition.Deplacer(de.isEmpty() ? std::nullopt : std::optional(Position::De_Code(de)), Position::De_Code(vers));
    }

    // What the save objects; "" when it has stored. Double bookings are accepted.
    QString Enregistrer()
    {
        try {
            for (QStringList pris; !(pris = edition.Enregistrer(pris)).isEmpty();)
                ;
            return {};
        } catch (const Erreur& erreur) {
            return erreur.Texte();
        }
    }

    Contexte contexte;
    Vodura::ExamensMontres emploi;
    Vodura::Edition edition{contexte, emploi};

private:
    static Contexte& Ouvert(const Banc& banc, Contexte& contexte)
    {
        banc.Ouvrir(contexte);
        return contexte;
    }
};

// The stored exams, a line each, in the order of classes and places: these columns with blanks between them, the empty ones left out.
inline QStringList Stockes(const Base& base, const QString& colonnes = "Classe, Seance, `Matière`")
{
    QStringList lignes;
    const Lignes lues = base.Lire("SELECT " + colonnes + " FROM EXAMEN ORDER BY Tranche, Semaine, Classe, TypeS3B, rowid");
    for (const Ligne& ligne : lues) {
        QStringList textes;
        for (int colonne = 0; colonne < lues.Colonnes().size(); ++colonne)
            textes << ligne.Texte(colonne);
        lignes << textes.join(' ').simplified();
    }
    return lignes;
}
