#pragma once

#include "platform/Base.h"
#include "platform/Reglages.h"

// Version of a timetable file or of the suite.
struct Version
{
    int Major = 1, Minor = 0, version = 0;
    QString Texte() const { return QStringLiteral("%1.%2.%3").arg(Major).arg(Minor).arg(version); }
    auto operator<=>(const Version&) const = default;
};

inline constexpr Version version_suite{3, 5, 7};

// The institution as its record tells it; settings stand in for what an old record lacks.
struct Etablissement
{
    QString Universite, Nom, Universite_Ar, Nom_Ar;
    int Annee_Scolaire = 0;   // first year of the school year
    Version version_base;
    int Duree_Seance = 90;        // standard session, minutes
    QString Debut_Apres_Midi;     // "14h00"
    int Type_Etablissement = 0;   // below 2: higher education
    int Premier_Jour = 0;         // 0 and 2 Monday, 1 Sunday, … 7 Saturday

    // Throws Erreur when the record cannot be read. One without names or year is taken, so that it can be mended: the year is the present
    // one.
    static Etablissement Lire(Base& base, const Reglages& reglages);

    // A school that has typed its name in one language has it on all pages.
    const QString& Nom_Montre(bool arabe) const
    {
        const QString &sien = arabe ? Nom_Ar : Nom, &autre = arabe ? Nom : Nom_Ar;
        return sien.trimmed().isEmpty() ? autre : sien;
    }
    bool Est_Superieur() const { return Type_Etablissement < 2; }
    QString Annee_Universitaire() const { return QStringLiteral("%1-%2").arg(Annee_Scolaire).arg(Annee_Scolaire + 1); }
};
