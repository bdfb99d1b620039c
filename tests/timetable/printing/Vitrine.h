#pragma once

#include "tests/Seances.h"

// A class whose week holds every week code, short and long sessions, and names as long as their columns allow.
// Gives every name that its timetable must show. No two parts are alike.
inline QStringList Remplir_Vitrine(Base& base, const QString& classe)
{
    const std::vector<QStringList> parties = {{"Analyse", "Amphi 1", "Trabelsi"}, {"Chimie", "Labo 2", "Haddad"},
        {"Droit", "S 8", "Jaziri"}, {"Gestion", "S 14", "Mrad"}, {"Anglais", "Labo 3", "Gharbi"}, {"Réseaux", "S 12", "Mansour"}};
    const std::vector<QStringList> longues = {{"Mathématiques Appl.I", "Laboratoire Chimie 2", "Ben Abdallah Mohamed"},
        {"Systèmes Embarqués", "Atelier Mécanique", "Bouchoucha Abdelaziz"},
        {"Recherche Opér.", "Grand Amphithéâtre", "El Kefi Nour Elhouda"}, {"Génie Logiciel", "Salle Polyvalente", "Ben Romdhane Imen"},
        {"Culture d'Entreprise", "Labo Langues 1", "Chaabouni Walid"}, {"Thermodynamique", "Hall Technologique", "Abdelmoula Sonia"}};
    QStringList noms;
    int type = 0;
    const auto poser = [&](const char* place, const char* debut, int duree, const QString& code, const std::vector<QStringList>& source,
                           const std::map<int, QString>& cases = {}) {
        const std::vector<QStringList> prises(source.begin(), source.begin() + Forme(code).nombre);
        Seine seine = Seance_De(code, prises, debut, duree);
        seine.Set_Seine(Seine::Type, QString::number(1 + type++ % 5));
        for (const auto& [rang, texte] : cases)
            seine.Set_Seine(rang, texte);
        Poser(base, classe, place, seine);
        for (const QStringList& partie : prises)
            noms << partie;
    };
    base.Ecrire("DELETE FROM `Emplois` WHERE `Classe`=?", {classe});
    poser("Lundi1", "08:00", 90, "00", parties, {{Seine::Commune, "True"}});
    poser("Mardi1", "08:00", 90, "01/02", parties);
    poser("Mercredi1", "08:00", 90, "01/02/03", parties);
    poser("Jeudi1", "08:00", 90, "10/20", parties, {{Seine::Type_B, "2"}});
    poser("Vendredi1", "08:00", 90, "11/12/21/22", parties);
    poser("Samedi1", "08:00", 90, "11/12/13/21/22/23", parties);
    poser("Lundi2", "09:45", 90, "00", longues, {{4, "Bouchoucha Abdelaziz"}, {5, "El Kefi Nour Elhouda"}});
    poser("Mardi2", "09:45", 90, "01/02", longues);
    poser("Mercredi2", "09:45", 90, "01/02/03", longues);
    poser("Jeudi2", "09:45", 90, "10/20", longues, {{Seine::Commune, "True"}});
    poser("Vendredi2", "09:45", 90, "11/12/21/22", longues);
    poser("Samedi2", "09:45", 195, "11/12/13/21/22/23", longues);
    poser("Lundi3", "11:30", 30, "00", parties);
    poser("Mardi3", "11:30", 60, "01/02", parties);
    poser("Mercredi3", "11:30", 60, "01/02/03", parties);
    poser("Jeudi3", "11:30", 60, "10/20", parties);
    poser("Vendredi3", "11:30", 60, "00", longues);
    poser("Lundi4", "13:30", 180, "11/12/21/22Z", parties);
    poser("Mardi4", "13:30", 195, "00", parties, {{Seine::Type_Debut, "1"}, {Seine::Duree_Debut, "60"}});
    poser("Jeudi4", "13:30", 120, "01/02", parties);
    poser("Vendredi5", "15:15", 90, "11/12/21/22Z", parties);
    return noms;
}
