#pragma once

#include "common/run/Contexte.h"

#include <QSet>

#include <array>
#include <vector>

// The buttons and menus of the main window as tables, and which of them can be used in which state.

// What a state changes on a button or an entry.
enum Reserve : unsigned {
    Toujours = 0,
    Editeurs = 1,     // enabled only for who may change the timetable
    Superieur = 2,    // shown in higher education
    Scolaire = 4,     // shown in schools
    Local = 8,        // shown where the timetable itself can be changed
    Personnel = 16,   // programs that look after their users' rights: the staff opens them on a network too
};

struct BoutonBarre
{
    const char* nom;
    const char16_t* legende;
    const char* icone;
    unsigned reserve;
};

inline constexpr std::array<BoutonBarre, 17> boutons_barre = {{
    {"KiFlaXP1", u"Enseignants", "enseignants", Editeurs},
    {"KiFlaXP13", u"Etudiants", "etudiants", Editeurs},
    {"KiFlaXP3", u"Salles", "salles", Editeurs},
    {"KiFlaXP4", u"Classes", "classes", Editeurs},
    {"KiFlaXP6", u"Emplois", "emplois", Toujours},
    {"KiFlaXP12", u"Rattrapage", "rattrapage", Toujours},
    {"KiFlaXP7", u"Examens", "examens", Toujours},
    {"KiFlaXP10", u"Rapports", "rapports", Editeurs | Personnel},
    {"KiFlaXP11", u"", "aide", Toujours},
    {"KiFlaXP17", u"Affectations", "affectations", Editeurs | Personnel | Superieur},
    {"KiFlaXP5", u"Paramètres", "parametres", Editeurs | Local},
    {"KiFlaXP2", u"Matières", "matieres", Editeurs | Local},
    {"KiFlaXP15", u"Catégories", "categories", Editeurs | Superieur},
    {"KiFlaXP14", u"Plan d'Etudes", "dido-etude", Editeurs | Personnel | Superieur},
    {"KiFlaXP16", u"Plan Primaire", "dido-etude", Editeurs | Superieur},
    {"KiFlaXP9", u"Privilèges", "privileges", Editeurs | Local},
    {"KiFlaXP8", u"Divers", "divers", Editeurs | Superieur},
}};

struct EntreeMenu
{
    const char* menu;   // the menu that holds it
    const char* nom;    // "" for a line between entries
    const char16_t* legende;
    unsigned reserve = Toujours;
    bool cochee = false;   // it shows a choice
    const char* touches = "";
    bool sous_menu = false;
};

extern const std::vector<EntreeMenu> entrees_menu;   // in the order in which they stand

// Which buttons and entries can be used, and which are seen.
class EtatBarre
{
public:
    EtatBarre() { Masquer(false); }

    void Masquer(bool quoi);    // gives or takes what changes the timetable
    void Masquer2(bool quoi);   // shows the buttons of higher education, or the entries of schools

    // Follows the rights of who works here. While a login is owed, or no timetable could be read, one can only
    // leave, read the help or open another timetable.
    void Suivre(const Contexte& contexte);

    bool Active(const QString& nom) const;
    bool Visible(const QString& nom) const { return !caches.contains(nom); }

private:
    static void Noter(QSet<QString>& noms, const QString& nom, bool present);

    QSet<QString> inactifs, caches;
    bool verrouillee = false;
};

// Which buttons of given widths the bar shows: whole ones only. A bar that is too short has two positions, its start and its end.
struct PositionBarre
{
    int premier = 0, dernier = -1;   // shown buttons
    bool fleche = false;             // there is another position

    static PositionBarre Calculer(const std::vector<int>& largeurs, int ecart, int place, int fleche, bool fin);
};
