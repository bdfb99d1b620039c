#include "tools/groups/Mots.h"

namespace Quindor
{
Langue Choisir_Langue(const QString& reglage, const QString& ligne)
{
    const bool arabe = (reglage == "Arabic" || ligne.contains("/Arabic")) && !ligne.contains("/French");
    return arabe ? Langue::Arabe : Langue::Francais;
}

const Mots& Mots::De(Langue langue)
{
    static const Mots francais{
        .jours = {"Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi"},
        .du = "Du : ",
        .au = "Au : ",
        .titre = "Enseignement de :",
        .enseignements = "Enseignements de :",
        .examens = "Examens de :",
        .mention = "Emplois du Temps des Groupes - Mirvate",
        .legende = "| sépare les groupes ; = sépare la semaine A de la semaine B",
        .sans_classe = "Aucune classe n'est de cette catégorie : elle se choisit dans la fiche de la classe.",
    };
    static const Mots arabes{
        .jours = {
            "الإثــــنـــيــن",
            "الــثـــلاثــــاء",
            "الإربـــعــــــاء",
            "الــخـــمــيــس",
            "الــجــمـــعــة",
            "الــســبــــــت",
        },
        .du = "من ",
        .au = "إلى ",
        .titre = "تـــدريـــس ",
        .enseignements = "تـــدريـــس :",
        .examens = "إمتــحــانــات :",
        .mention = "جداول أوقات المجموعات - Mirvate",
        .legende = "العلامة | تفصل بين الأفواج؛ والعلامة = تفصل الأسبوع أ عن الأسبوع ب",
        .sans_classe = "لا يوجد قسم من هذا الصنف: يُختار الصنف في بطاقة القسم.",
    };
    return langue == Langue::Arabe ? arabes : francais;
}
}
