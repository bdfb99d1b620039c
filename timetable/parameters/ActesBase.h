#pragma once

#include "common/run/Contexte.h"

class QWidget;

// What the menus "Emplois" and "Edition" do to the timetable file: each act asks, works and tells how it went.
// They are named like their menu entries. The caller closes the windows that work with the timetable first.
namespace ActesBase
{
// "" when the dialog was left
QString Choisir_Emploi(QWidget* fenetre);
QString Nommer_Emploi(QWidget* fenetre);
// True when another timetable is open now.
bool Open(QWidget* fenetre, Contexte& contexte, const QString& chemin);
bool Nouveau(QWidget* fenetre, Contexte& contexte, const QString& chemin);   // a copy of the open one

void Sauvegarder(QWidget* fenetre, Contexte& contexte);
void Effacer_Base(QWidget* fenetre, Contexte& contexte);
void Backup(QWidget* fenetre, Contexte& contexte);
void Compact(QWidget* fenetre, Contexte& contexte);
void Status(QWidget* fenetre, Contexte& contexte);   // brings an older file up to date
void Dup_Sem(QWidget* fenetre, Contexte& contexte);
void Vid_Sem(QWidget* fenetre, Contexte& contexte);
void Liberer(QWidget* fenetre, Contexte& contexte);
void Liberer_Salles(QWidget* fenetre, Contexte& contexte);

// Export of one table from its editor to a text, a workbook or another timetable file. It is called by the editor's caption;
// its rows come in the order of the column `tri`.
void Exportation(QWidget* fenetre, Contexte& contexte, const QString& table, const QString& tri);
// "EXP": these tables to another timetable file.
void Exporter_Tables(QWidget* fenetre, Contexte& contexte, const QStringList& tables);
}
