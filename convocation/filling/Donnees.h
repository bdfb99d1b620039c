#pragma once

#include "common/output/Remise.h"
#include "common/run/Contexte.h"

namespace Convocation
{
// All that goes into a letter.
struct Donnees
{
    QString etablissement = {};   // its name, uncut
    QString Nom_Complet = {};
    QString date = {};
    QStringList lignes = {};   // columns parted by tabs
    bool Arabe = false;
    int seances_par_jour = 6;   // on the institution's longest day
    int premier_jour = 1;       // of its week: 1 Monday to 7 Sunday

    // The words that begin the lines of the notes, in every language that their writer may speak.
    QStringList mots_absence = {"Absence"}, mots_remplacement = {"Remplacement"}, mots_devoir = {"Devoir Surveillé"};

    static Donnees Lire(const Contexte& contexte, const Remise& remise);
};

// A name of more than 50 characters is parted at its last blank up to there, or else behind the 50th.
std::pair<QString, QString> En_Deux_Lignes(const QString& nom);
QString Texte_Date(const QDate& date, bool arabe);
}
