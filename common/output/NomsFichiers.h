#pragma once

#include <QDate>
#include <QStringList>

// File and folder names made of the names of classes, teachers, rooms and subjects. Each program has its own rule, which the
// files that schools already have follow. Whatever the rule, the result is one name that cannot lead out of its folder.
// A file replaces the one of its name. Its folder therefore tells what the name doesn't: the month of a memo, the week of a page.

// The folder of what is about these days: "2026-12" for a month, "2026-12-07" for the week that begins then, else both dates.
QString Nom_Dates(const QDate& debut, const QDate& fin);

QString Corriger_Nom_Fichier(const QString& nom);   // main and mail programs: "\", "/", blank and "." become "_"
QString Corriger_Nom_Examen(const QString& nom);    // exam program, load documents: only "\" and "/" do
QString Corriger_Nom_Lettre(const QString& nom);    // letter program: "\", "/" and blank do
QString Nettoyer_Nom_Fichier(const QString& nom);   // report and grade workbooks: trimmed, without '|<>?[]:* and "/" becomes "_"

// The least that any name needs: "/" and control characters become "_", and so do "", "." and "..". One that no folder would take is cut,
// and gets a mark of its own.
QString Nom_Sur(const QString& nom);

// The file name of one entry of a list. When another entry cleans to the same ("2A/B" and "2A.B"; letter case aside, for folders
// on a Windows server), each gets a mark of its own name behind it, "2A_B~3f9c1e", so that none replaces another's file or is sent
// another's. Who writes and who looks for the file must give the same list: all of that kind, not a filtered part.
QString Nom_Distinct(const QString& nom, const QStringList& tous, QString (*regle)(const QString&) = Corriger_Nom_Fichier);

// The path `dossier`/`nom`.`extension` of a file about to be written; the folder is made. Throws Erreur when it cannot be.
QString Preparer_Fichier(const QString& dossier, const QString& nom, const QString& extension);
