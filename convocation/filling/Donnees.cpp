#include "convocation/filling/Donnees.h"

#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "platform/Abreviation.h"
#include "platform/Traduction.h"

#include <QLocale>

namespace Convocation
{
namespace
{
constexpr qsizetype plus_longue_ligne = 50;

QStringList En_Toute_Langue(Textes textes, const QString& mot)
{
    QStringList mots;
    for (const Langue langue : {Langue::Francais, Langue::Arabe, Langue::Anglais}) {
        textes.langue = langue;
        mots << textes.Traduire_Mot(mot).trimmed();   // not Traduit, which speaks the language of the interface
    }
    return mots;
}
}

Donnees Donnees::Lire(const Contexte& contexte, const Remise& remise)
{
    const Etablissement& ecole = contexte.etablissement;
    const bool arabe = contexte.textes.Mode_Arabe();
    Semaine semaine;
    semaine.Premier = Horaires::Premiere_Colonne(ecole.Premier_Jour);
    Horaires::Charger_Grille(contexte.base, semaine);
    return {
        .etablissement = ecole.Nom_Montre(arabe),
        .Nom_Complet = remise.titre,
        .date = Texte_Date(QDate::currentDate(), arabe),
        .lignes = arabe ? Tenir_Points(remise.lignes.join('\n')).split('\n') : remise.lignes,
        .Arabe = arabe,
        .seances_par_jour = semaine.Nb_Lignes(),
        .premier_jour = semaine.Premier,
        .mots_absence = En_Toute_Langue(contexte.textes, "Absence "),
        .mots_remplacement = En_Toute_Langue(contexte.textes, "Remplacement "),
        .mots_devoir = En_Toute_Langue(contexte.textes, "Devoir Surveillé "),
    };
}

std::pair<QString, QString> En_Deux_Lignes(const QString& nom)
{
    if (nom.size() <= plus_longue_ligne)
        return {nom, {}};
    const qsizetype blanc = nom.left(plus_longue_ligne).lastIndexOf(' ');
    return blanc > 0 ? std::pair(nom.left(blanc), nom.mid(blanc + 1)) : std::pair(nom.left(plus_longue_ligne), nom.mid(plus_longue_ligne));
}

QString Texte_Date(const QDate& date, bool arabe)
{
    return arabe ? date.toString("dd/MM/yyyy") : QLocale(QLocale::French).toString(date, "dd MMMM yyyy");
}
}
