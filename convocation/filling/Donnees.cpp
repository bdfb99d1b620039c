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

Donnees Donnees::Lire(const Contexte& contexte, const Remise& remise, const QDate& aujourdhui)
{
    const Etablissement& ecole = contexte.etablissement;
    const bool arabe = contexte.textes.Mode_Arabe();
    Semaine semaine;
    semaine.Premier = Horaires::Premiere_Colonne(ecole.Premier_Jour);
    Horaires::Charger_Grille(contexte.base, semaine);
    return {
        .etablissement = ecole.Nom_Montre(arabe),
        .Nom_Complet = remise.titre,
        .date = Texte_Date(aujourdhui, arabe ? Langue::Arabe : Langue::Francais),
        .lignes = arabe ? Tenir_Points(remise.lignes.join('\n')).split('\n') : remise.lignes,
        .Arabe = arabe,
        .seances_par_jour = semaine.Nb_Lignes(),
        .premier_jour = semaine.Premier,
        .mots_absence = En_Toute_Langue(contexte.textes, "Absence "),
        .mots_remplacement = En_Toute_Langue(contexte.textes, "Remplacement "),
        .mots_devoir = En_Toute_Langue(contexte.textes, "Devoir Surveillé "),
    };
}

qsizetype Position_Coupure(const QString& nom)
{
    const qsizetype blanc = nom.left(plus_longue_ligne).lastIndexOf(' ');
    return blanc > 0 ? blanc + 1 : plus_longue_ligne;
}

std::pair<QString, QString> En_Deux_Lignes(const QString& nom)
{
    if (nom.size() <= plus_longue_ligne)
        return {nom, {}};
    const qsizetype coupure = Position_Coupure(nom);
    return {nom.left(nom[coupure - 1] == ' ' ? coupure - 1 : coupure), nom.mid(coupure)};
}

QString Charger_Mois(int mois, Langue langue)
{
    constexpr const char* noms[][3] = {
        // by Langue
        {"Janvier", "جانفي", "January"},
        {"Février", "فيفري", "February"},
        {"Mars", "مارس", "March"},
        {"Avril", "أفريل", "Aprill"},
        {"Mai", "ماي", "May"},
        {"Juin", "جوان", "June"},
        {"Juillet", "جويلية", "Juily"},
        {"Août", "أوت", "August"},
        {"septembre", "سبتمبر", "september"},
        {"Octobre", "أكتوبر", "October"},
        {"Novembre", "نوفمبر", "November"},
        {"Décembre", "ديسمبر", "December"},
    };
    return mois < 1 || mois > 12 ? QString() : QString::fromUtf8(noms[mois - 1][int(langue)]);
}

QString Texte_Date(const QDate& date, Langue langue)
{
    switch (langue) {
    case Langue::Anglais: return date.toString("dd ") + Charger_Mois(date.month(), langue) + date.toString(" yyyy");
    case Langue::Arabe: return date.toString("dd/MM/yyyy");
    case Langue::Francais: break;
    }
    return QLocale(QLocale::French).toString(date, "dd MMMM yyyy");
}
}
