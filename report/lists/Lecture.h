#pragma once

#include "common/school/Calendrier.h"
#include "common/sessions/SeancesDonnees.h"
#include "report/lists/Options.h"
#include "report/lists/Rangees.h"

#include <unordered_map>

namespace Rapports
{
// A row of `Emplois`, `Abscence` or `Ratrap`.
struct SeanceLue
{
    Seine seine;
    QString code;   // "Lundi3"
    int tranche = 0;
    QDate date = {};                     // of an absence or a make-up session
    int Choix = 1;                       // of an absence: bit k is set when it concerns block k
    std::optional<bool> ControlC = {};   // of a make-up session: it is a supervised test
    bool non_tenue = false;              // nobody is recorded absent, but the session was marked as not held: its teachers may have come

    // A blank stands for no subject in the first block only.
    bool A_Matiere(int bloc) const { return !seine.Matiere(bloc).isEmpty() && (bloc > 0 || seine.Matiere() != u" "); }
    QString Horaire() const;                              // "08:30 - 10:00"; the start alone when the end cannot be told
    unsigned Blocs_De(const QString& enseignant) const;   // a bit for each block that he has
    // That of the block's week, as the reports' tables hold it.
    QString Type(int bloc) const { return QString::number(Type_Du_Bloc(seine, bloc)); }
};

// What one report reads: sessions with one statement, and each name once however many rows show it.
class Lecture
{
public:
    enum Table { Emplois, Abscence, Ratrap };

    Lecture(const Contexte& contexte, const Generales& generales) : contexte(contexte), generales(generales) {}

    std::vector<SeanceLue> Seances(Table table, const Condition& condition) const;   // in stored order
    // That of what was recorded on a date; outside all periods, the number that stands beside it.
    int Periode_Notee(const std::vector<Calendrier::Tranche>& tranches, const QDate& date, int stockee) const;
    QStringList Colonne(const QString& table, const QString& colonne, const Condition& condition = {}) const;

    // In the Arabic interface the Arabic name, where there is one.
    const QString& Traduire_Nom(const QString& nom, Noms::Genre genre);
    const QString& Nom_Classe(const QString& classe);         // the same; it may be a category
    const QString& Titre(const QString& enseignant);          // "Mme", in the language of the interface
    const QString& Categorie_Classe(const QString& classe);   // "" for a class without one, the name itself for an unknown class
    // The category for a lecture (type 1) while lectures are grouped, else the class.
    QString Categorie_Groupe(const QString& classe, int type = 1);

    const Contexte& contexte;
    const Generales generales;

private:
    using Connus = std::unordered_map<QString, QString>;
    std::map<Noms::Genre, Connus> traduits;
    Connus titres, categories;
};

QStringList Colonnes_Matieres();   // the six subject columns of a session
}
