#pragma once

#include "common/school/JourTenu.h"
#include "common/sessions/TypesSeance.h"
#include "report/lists/Lecture.h"
#include "report/viewer/Disposition.h"

#include <map>

namespace Rapports
{
// The text of a value: a date as 05/10/2026, a null as one blank. Zero has no decimals.
QString Formater_Valeur(const QVariant& valeur, int decimales = 0);

// What cells show in place of the codes that rows hold. Each table is read once, when a cell first needs it.
class Conversions
{
public:
    Conversions(const Contexte& contexte, const Periode& dates)
        : contexte(contexte), dates(dates), arabe(contexte.textes.Mode_Arabe()), types(TypesSeance::Lire(contexte.base).Traduits())
    {
    }

    QVariant Valeur(const Rangees& rangees, size_t ligne, const Donnee& donnee) const;

private:
    struct Partie   // of a session: a teacher, and what he had the class for
    {
        QString enseignant;
        int type = 0;

        bool operator==(const Partie&) const = default;
    };

    // The column of the first row that has this key; null without one.
    QVariant Chercher(const char* table, const char* colonne_cle, const QVariant& cle, const char* colonne) const;
    std::vector<Partie> Parties_Manquees(const Rangees& absences, size_t ligne) const;   // of the session from which a student was absent
    void Lire_Seances() const;

    // The Arabic name on an Arabic page, where there is one.
    QVariant En_Arabe(const char* table, const QVariant& nom, const char* colonne_cle = "Nom") const;
    QString Nom_Place(const QString& code) const;
    QString Libelle_Nature(const QVariant& nature) const;
    QString Nom_Famille(const char* table, const char* colonne_cle, const QVariant& ident) const;   // of subjects
    QString Libelle_Panier(const QVariant& panier) const;

    const Contexte& contexte;
    const Periode dates;   // of the report
    const bool arabe;
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    TypesSeance types;                                                                                    // with their names on the page
    mutable std::map<std::pair<std::string_view, std::string_view>, QHash<QString, QVariant>> colonnes;   // by table and column
    mutable std::optional<QHash<std::pair<QString, QDate>, std::vector<SeanceLue>>> seances;              // by place and date
    mutable QHash<std::pair<QString, QDate>, std::vector<std::pair<QString, Partie>>> presences;          // the same, each with its subject
};
}
