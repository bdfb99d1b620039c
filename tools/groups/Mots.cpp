#include "tools/groups/Mots.h"

namespace Quindor
{
const Mots& Mots::De(Langue langue)
{
    static const Mots francais{
        .jours = {"Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi", "Dimanche"},
        .du = "Du : ",
        .au = "Au : ",
        .titre = "Enseignement de :",
        .enseignements = "Enseignements de :",
        .examens = "Examens de :",
        .legende = "| sépare les groupes ; = sépare la semaine A de la semaine B",
        .responsables = "Enseignants : les responsables des examens",
        .surveillants = "Enseignants : les surveillants",
        .en_avance = "en rouge : commence avant la fin de la séance précédente",
        .sans_classe = "Aucune classe n'est de cette catégorie : elle se choisit dans la fiche de la classe.",
    };
    static const Mots anglais{
        .jours = {"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"},
        .du = "From: ",
        .au = "To: ",
        .titre = "Lessons of:",
        .enseignements = "Lessons of:",
        .examens = "Exams of:",
        .legende = "| parts the groups; = parts week A from week B",
        .responsables = "Teachers: those in charge of the exams",
        .surveillants = "Teachers: the invigilators",
        .en_avance = "red: begins before the end of the session before it",
        .sans_classe = "No class is of this category: it is chosen in the record of the class.",
    };
    static const Mots arabes{
        .jours = {
            "الإثــــنـــيــن",
            "الــثـــلاثــــاء",
            "الأربـــعــــــاء",
            "الــخـــمــيــس",
            "الــجــمـــعــة",
            "الــســبــــــت",
            "الأحــــــــــــد",
        },
        .du = "من ",
        .au = "إلى ",
        .titre = "تـــدريـــس ",
        .enseignements = "تـــدريـــس :",
        .examens = "امتــحــانــات :",
        .legende = "العلامة | تفصل بين الأفواج؛ والعلامة = تفصل الأسبوع أ عن الأسبوع ب",
        .responsables = "المدرسون: المسؤولون عن الامتحانات",
        .surveillants = "المدرسون: المراقبون",
        .en_avance = "بالأحمر: تبدأ قبل نهاية الحصة السابقة",
        .sans_classe = "لا يوجد قسم من هذا الصنف: يُختار الصنف في بطاقة القسم.",
    };
    return *ParLangue(&francais, &arabes, &anglais)[langue];
}
}
