#include "exam/printing/Tirage.h"

#include "common/output/Tirages.h"
#include "common/output/NomsFichiers.h"
#include "common/school/Listes.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QDateTime>

namespace Vodura
{
Tirage::Tirage(const Contexte& contexte, const ExamensMontres& emploi, bool en_fichier)
    : sortie(contexte, en_fichier), contexte(contexte),
      dossier(emploi.dossier + '/' + mots_vues[emploi.vue.genre] + emploi.Dossier_Semaine() + emploi.vue.Dossier_Role()),
      tous(Listes::Tous(contexte, emploi.vue.genre, {}))
{
}

QString Tirage::Nom_Fichier(const QString& nom) const
{
    return Nom_Distinct(nom, tous, Corriger_Nom_Examen);
}

QString Tirage::Emettre(const Page& page, const QString& nom) const
{
    return sortie.Emettre(page, dossier, Nom_Fichier(nom), Traduit("%1 : %2").arg(Traduit("Examens"), nom));
}

void Tirage::Garder_Image(const QImage& image, const QString& nom, bool bmp) const
{
    Garder_Capture(image, dossier, Nom_Fichier(nom), bmp);
}

Courriel Tirage::Courriel_Examens(const QString& enseignant, const QString& fichier) const
{
    Courriel courriel = Courriel_Pour(contexte, enseignant, fichier);
    courriel.objet = Traduit("%1 : %2").arg(Traduit("Examens"), QDateTime::currentDateTime().toString("dd/MM/yyyy HH:mm"));
    courriel.html = Traduit("Voici le calendrier de vos examens.");
    courriel.page = Fichiers::Trouver("Examen_Ens.html");
    return courriel;
}
}
