#pragma once

#include <QString>

// The programs of the suite: the file of each one in the program folder, and the names by which others find a window.
namespace Suite
{
inline const QString Examens = QStringLiteral("Vodura");
inline const QString Rapports = QStringLiteral("Vizorud");
inline const QString Convocations = QStringLiteral("Zazaduvizad");
inline const QString Plan_Etudes = QStringLiteral("Etudes");
inline const QString Plan_Conges = QStringLiteral("plan");
inline const QString Occupation_Salles = QStringLiteral("Zedara");
inline const QString Fiches_Groupes = QStringLiteral("Quindor");
inline const QString Importation = QStringLiteral("Ravuvede");
inline const QString Createur_Styles = QStringLiteral("Styles/Plavorinde");
inline const QString Repartition_Pedagogique = QStringLiteral("Dravonelquist");
inline const QString Saisie_Notes = QStringLiteral("Vasket");
inline const QString Journees_Pedagogiques = QStringLiteral("Falmekorind");
inline const QString Courrier = QStringLiteral("Ostrevy");
inline const QString Assistant = QStringLiteral("Assistant");   // does not come with the suite

inline const QString Fenetre_Plan_Conges = QStringLiteral("Dido");
inline const QString Fenetre_Plan_Etudes = QStringLiteral("FrEtud");
}
