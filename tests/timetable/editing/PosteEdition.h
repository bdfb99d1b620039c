#pragma once

#include "tests/school/Poste.h"
#include "timetable/editing/Edition.h"

// A workstation that edits the timetable of a class.
struct PosteEdition : Poste
{
    using Poste::Poste;

    void Montrer(const QString& classe)
    {
        vue.nom = classe;
        vues.Afficher_Emploi(vue, {}, grille, semaine);
        conflits.repertoire.Relever(contexte.base);
    }

    // The attendance mode, in the week of 21 September 2026; Montrer fills it.
    void Dater()
    {
        vue.Mode_Rattrapage = true;
        for (int jour = 0; jour < Semaine::jours; ++jour)
            semaine.dates[size_t(jour)] = QDate(2026, 9, 21).addDays(jour);
    }

    void Poser(const QString& classe, const char* place, const QStringList& partie, bool commune = false)
    {
        Seine seine = Seance_De("00", {partie}, Texte_Minutes(grille.Rangee(Position::De_Code(place).rangee).debut));
        seine.Set_Seine(Seine::Type, "1");
        seine.Set_Seine(Seine::Commune, commune ? "True" : "False");
        Poste::Poser(classe, place, seine);
    }

    Depot Deposer(const char* source, const char* cible, bool fusionner = false, bool insiste = false)
    {
        return edition.Deposer_Seance(Position::De_Code(source), Position::De_Code(cible), fusionner, insiste);
    }

    // "Valider" in the entry dialog, with these classes ticked and those unticked; `matiere` replaces the subject, "" erases the session.
    QString Saisir(
        const char* place, const QStringList& communes, const std::optional<QString>& matiere = {}, const QStringList& quittent = {})
    {
        const Position position = Position::De_Code(place);
        Cellule cellule = semaine[position];
        cellule.Matiere = matiere.value_or(cellule.Matiere);
        cellule.seine.Poser_Matiere(0, cellule.Matiere);
        cellule.seine.Poser_Horaire(cellule.Horaire());
        cellule.seine.Poser_Commune(!communes.isEmpty());
        return edition.Saisir(position, cellule.Vide() ? edition.Cellule_Vide(position) : cellule, communes, quittent);
    }

    // Why the edits could not be stored; "" when they were.
    QString Valider()
    {
        try {
            edition.Valider();
            return {};
        } catch (const Erreur& erreur) {
            return erreur.Texte();
        }
    }

    // "GL2 Lundi1 Analyse", in order.
    QStringList Stockees() const
    {
        QStringList lignes;
        for (const Ligne& l : contexte.base.Lire("SELECT `Classe`, `Seance`, `Matière` FROM `Emplois` ORDER BY `Classe`, `Seance`"))
            lignes << l.Texte(0) + ' ' + l.Texte(1) + ' ' + l.Texte(2);
        return lignes;
    }

    Vue vue{Vue::Classe, "GL2"};
    Edition edition{contexte, conflits, vue, grille, semaine};
};
