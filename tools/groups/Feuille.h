#pragma once

#include "common/school/PeriodeMontree.h"
#include "tools/groups/Classes.h"
#include "tools/groups/Contenu.h"

namespace Quindor
{
// One session of a class, or of all classes of the page.
struct Boite
{
    int ligne;   // of the class, from 0
    Creneau horaire;
    QString texte;
    bool en_avance = false;       // it begins before the session of the row before has ended
    bool commune = false;         // it lies across all rows of its day
    QString texte_court = {};     // for where the long labels have no room
    QString texte_minimal = {};   // … nor the teachers
};

// One page of classes with their week, as values.
struct Feuille
{
    static constexpr int jours = 6, plus_de_classes = 8;

    PeriodeMontree periode;
    QString categorie;
    Details details;
    std::vector<Classe> classes = {};
    int Lignes_Par_Page = 0;                             // rows that a day has room for: a short last page keeps the rows of a full one
    std::array<std::vector<Boite>, jours> bandes = {};   // by day of the week; later boxes lie on earlier ones
};

// What the user has chosen to see, and the sheet that it gives.
class Feuilles
{
public:
    explicit Feuilles(Contexte& contexte) : contexte(contexte), libelles(contexte) {}

    void Choisir_Categorie(const QString& nom);
    bool Tourner(int sens);   // false at either end
    int Numero_Page() const { return Debut_Page / Feuille::plus_de_classes + 1; }
    int Pages() const { return std::max(0, Nombre_Classes - 1) / Feuille::plus_de_classes + 1; }

    Feuille Composer(const PeriodeMontree& periode, const Details& details);

private:
    std::map<Position, Seine> Lire_Semaine(const PeriodeMontree& periode, const QString& classe);

    Contexte& contexte;
    Libelles libelles;
    ExamensLus examens;
    QString categorie;
    int Debut_Page = 0, Nombre_Classes = 0;
};
}
