#pragma once

#include "tests/Banc.h"
#include "tests/Seances.h"
#include "timetable/conflicts/Conflits.h"
#include "timetable/views/Vues.h"

// A workstation on the timetable file of a test. Its rows start at 08:00, 09:45, 11:30, 13:30 and 15:15; Saturday has
// three. Several of them share the file.
struct Poste
{
    explicit Poste(const Banc& banc)
    {
        banc.Ouvrir(contexte);
        grille.lignes = {{480, 90}, {585, 90}, {690, 90}, {810, 90}, {915, 90}};
        semaine.Nb_Seances = {5, 5, 5, 5, 5, 3};
        for (auto& jour : semaine.cellules)
            for (size_t rang = 0; rang < grille.lignes.size(); ++rang)
                jour[rang].Debut = grille.lignes[rang].debut;
    }

    void Ecrire(const char* sql) { contexte.base.Ecrire(QString::fromUtf8(sql)); }
    void Poser(const QString& classe, const QString& place, const Seine& seine) { ::Poser(contexte.base, classe, place, seine); }

    Contexte contexte;
    Vues vues{contexte};
    Conflits conflits{contexte};
    Grille grille;
    Semaine semaine;
};

// The only one on a file of its own.
struct PosteSeul : Banc, Poste
{
    PosteSeul() : Poste(static_cast<const Banc&>(*this)) {}
};
