#pragma once

#include "common/run/Contexte.h"
#include "platform/Traduction.h"

// The words of titles and pages. Reports are French or Arabic: the English interface has the French ones.
namespace Rapports
{
enum class Mot {
    Liste_Enseignants,
    Liste_Permanents,
    Liste_Vacataires,
    Liste_Contractuels,
    Actifs,
    Enseignant_De,
    De_Grade,
    Feminin,
    Masculin,
    Liste_Classes,
    Liste_Salles,
    Liste_Matieres,
    Enseignees,
    Enseignees_Par,
    Enseignees_A,
    Non,
    Affectees,
    Non_Affectees,
    Distribuees,
    Du_Departement,
    Charge_Individuelle,
    Absences,
    Rattrapages,
    DS,
    De_La_Classe,
    De_L_Enseignant,
    Absence_De,
    Tous_Enseignants,
    Toutes_Classes,
    Groupe_De_Classes,
    Classe,
    Annee_Universitaire,
    Periode,
    Page,
    Aucune_Ligne,
    Colonnes_Classes,
    Heures,
    Seances,
    Total_Brut,
    Total_Retenu,
    Total_Net,
    Monnaie,
};

QString Vocabulaire(const Contexte& contexte, Mot mot);

// One of two texts, by the language of the reports.
inline QString En_Langue(const Contexte& contexte, const char* francais, const char* arabe)
{
    return QString::fromUtf8(contexte.textes.Mode_Arabe() ? arabe : francais);
}

// A word of the word table, for the page of a report.
inline QString Mot_Rapport(const Contexte& contexte, const QString& mot)
{
    return contexte.textes.Mode_Arabe() ? Traduit(mot) : mot;
}

inline QString Texte_Date(const QDate& jour)
{
    return jour.toString(u"dd/MM/yyyy");
}

QString Nom_Du_Jour(const QDate& jour, Langue langue);   // "LUNDI"
}
