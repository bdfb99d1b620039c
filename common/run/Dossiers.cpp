#include "common/run/Dossiers.h"

#include "common/run/Cles.h"
#include "platform/EcritureSure.h"
#include "platform/Erreur.h"
#include "platform/Fichiers.h"

#include <QFileInfo>

QString Dossiers::Situer_Periode(const QString& nom_base, int tranche)
{
    return Fichiers::Dossier_Programme() + "/Data/" + nom_base.mid(3) + "/P" + QString::number(tranche == 0 ? 1 : tranche);
}

Dossiers Dossiers::Creer_Chemin(const QString& nom_base, int tranche, bool rattrapages, Reglages& reglages)
{
    const QString programme = Fichiers::Dossier_Programme();
    const auto faire = [](const QString& chemin) {
        EcritureSure::Faire_Dossier(chemin);
        return chemin;
    };
    Dossiers d;
    d.Chemin_Periode = faire(Situer_Periode(nom_base, tranche));
    d.Chemin_Donnees = QFileInfo(d.Chemin_Periode).path();
    const QString mode = faire(d.Chemin_Periode + (rattrapages ? "/Rattrapages" : "/Emplois"));
    faire(mode + "/Tmp");
    d.Chemin_Classes = faire(mode + "/Classes");
    d.Chemin_Enseignants = faire(mode + "/Enseignants");
    d.Chemin_Salles = faire(mode + "/Salles");
    for (const QString& chemin : {d.Chemin_Classes, d.Chemin_Enseignants, d.Chemin_Salles})
        faire(chemin + "/Images");
    d.Chemin_Backup = faire(programme + "/Backup");
    d.Chemin_Presences = faire(d.Chemin_Donnees + "/Presences");
    d.Chemin_Notes_Classes = faire(mode + "/Notes/Classes");
    d.Chemin_Notes_Enseignants = faire(mode + "/Notes/Enseignants");
    d.Chemin_Charges = faire(mode + "/Charges");
    d.Chemin_Excel = faire(d.Chemin_Charges + "/Excel");
    d.Chemin_Photos_Enseignants = faire(programme + "/Photos/Enseignants");
    d.Chemin_Photos_Etudiants = faire(programme + "/Photos/Etudiants");

    try {
        reglages.Ecrire(Cles::Chemin7, d.Chemin_Notes_Classes);
        reglages.Ecrire(Cles::Chemin77, d.Chemin_Presences);
        reglages.Ecrire(Cles::Chemin11, d.Chemin_Photos_Enseignants);
        reglages.Ecrire(Cles::Chemin12, d.Chemin_Photos_Etudiants);
    } catch (const Erreur&) {
        // These four only tell other programs the way. A timetable is shown and printed without them.
    }
    return d;
}
