#pragma once

#include "controls/output/Sortie.h"
#include "platform/Courrier.h"
#include "timetable/window/EmploiMontre.h"

class Classeur;

// Where the timetables of one command go: to the printer, or into the folder of their view, each under a name of its own.
class Tirage
{
public:
    // `emploi` tells the kind of timetable, the semester or the week, and the mode; its name does not count. A `brouillon` shows
    // sessions that are not stored.
    Tirage(Contexte& contexte, const EmploiMontre& emploi, bool en_fichier, bool brouillon = false);

    const Sortie sortie;

    const QString& Dossier() const { return dossier; }
    QString Nom_Fichier(const QString& nom) const;   // without its ending

    QString Emettre(const Page& page, const QString& nom) const;   // gives the file written, "" on paper
    // A workbook is saved in any case, and then printed or written like a page. Gives the path of the workbook.
    QString Emettre(const Classeur& classeur, const QString& nom) const;
    // The picture of the screen goes into the subfolder Images, as JPEG and on request as a bitmap too.
    void Garder_Image(const QImage& image, const QString& nom, bool bmp) const;

    // The message that brings a teacher his timetable. Throws Erreur when his record holds no address.
    Courriel Courriel_Emploi(const QString& enseignant, const QString& fichier) const;

private:
    QString Titre(const QString& nom) const;   // of a job

    void Noter(const QString& fichier, const QString& nom) const;

    const Contexte& contexte;
    std::shared_ptr<const Semestre> semestre;   // of a teacher's weekly timetable: its file tells of which sessions it was made
    QString dossier;
    QStringList tous;   // every name of the kind: two that clean alike must not share a file
};
