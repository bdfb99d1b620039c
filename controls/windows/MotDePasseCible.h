#pragma once

#include <QStringList>

#include <optional>

class QWidget;

// What must be shown to another timetable before these tables of it are replaced: "" when it asks for nothing, nothing when the
// user gives up.
std::optional<QString> Mot_De_Passe_De(QWidget* fenetre, const QString& cible, const QStringList& tables);

QString Mot_De_Passe_Courrier(const QString& compte);   // for Demander_Mot_De_Passe
