#include "report/main/Vocabulaire.h"

#include <QLocale>

namespace Rapports
{
namespace
{
struct Traductions
{
    Mot mot;
    const char *francais, *arabe;
};

// Titles are made by joining these, so their blanks count.
constexpr Traductions mots[] = {
    {Mot::Liste_Enseignants, "Liste des Enseignants ", "قائمة الأساتذة"},
    {Mot::Liste_Permanents, "Liste des Enseignants Permanents ", "قائمة الأساتذة القارين"},
    {Mot::Liste_Vacataires, "Liste des Enseignants Vacataires ", "قائمة الأساتذة العرضيين"},
    {Mot::Liste_Contractuels, "Liste des Enseignants Contractuels ", "قائمة الأساتذة المتعاقدين"},
    {Mot::Actifs, " Actifs", " مشتغلين"},
    {Mot::Enseignant_De, " : ", " : "},
    {Mot::De_Grade, " ", " بدرجة "},
    {Mot::Feminin, "Féminin", "أنثى"},
    {Mot::Masculin, "Masculin", "ذكر"},
    {Mot::Liste_Classes, "Liste des Classes", "قائمة الأقسام"},
    {Mot::Liste_Salles, "Liste des Salles", "قائمة القاعات"},
    {Mot::Liste_Matieres, "Liste des Matières ", "قائمة المواد"},
    {Mot::Enseignees, " Enseignées", " المدَرسة"},
    {Mot::Enseignees_Par, " Enseignées par ", " المدَرسة من طرف "},
    {Mot::Enseignees_A, " Enseignées à : ", "المدرسة  لـــ : "},
    {Mot::Non, " Non ", "الغيـر "},
    {Mot::Affectees, " Affectées ", " المسندة"},
    {Mot::Non_Affectees, " Non Affectées ", " الغير مسندة"},
    {Mot::Distribuees, " Distribuées ", " الموزعة"},
    {Mot::Du_Departement, " du Département ", " من قسم "},
    {Mot::Charge_Individuelle, "Charge Individuelle ", "كلفة فردية "},
    {Mot::Absences, "Absences ", "غيابات "},
    {Mot::Rattrapages, "Rattrapages ", " تعويضات "},
    {Mot::DS, "DS ", " فروض "},
    {Mot::De_La_Classe, "de la Classe", " قسم "},
    {Mot::De_L_Enseignant, "de l'Enseignant(e)", " أستاذ "},
    {Mot::Absence_De, "Absence de:", "غيابات :"},
    {Mot::Tous_Enseignants, "Tous les Enseignants", "كل الأساتذة"},
    {Mot::Toutes_Classes, "Toutes les Classes", "كل الأقسام"},
    {Mot::Groupe_De_Classes, "Groupe de Classes", "مجموع أقسام"},
    {Mot::Classe, "Classe", "القسم"},
    {Mot::Annee_Universitaire, "Année Universitaire ", "السنة الجامعية "},
    {Mot::Periode, "Période ", "المدة الزمنية "},
    {Mot::Page, "Page", "الصفحة "},
    {Mot::Aucune_Ligne, "Aucune ligne ne répond à ces choix.", "لا يوجد أي سطر يوافق هذه الاختيارات."},
    {Mot::Colonnes_Classes, "   |<     Classes          |< Type Séance ", "|<        الأقسام          |<   نوع الحصة    "},
    {Mot::Heures, "Heures", "ساعات"},
    {Mot::Seances, "Séances", "حصص"},
    {Mot::Total_Brut, " Total Montant Brut  : ", " المبلغ الخام : "},
    {Mot::Total_Retenu, "   Total Retenu Source  : ", "   الأداءات :  "},
    {Mot::Total_Net, "   Total Montant Net à payer : ", "   المبلغ الصافي : "},
    {Mot::Monnaie, " DT", " د ت "},
};
static_assert(std::size(mots) == size_t(Mot::Monnaie) + 1, "every word has its line");
}

QString Vocabulaire(const Contexte& contexte, Mot mot)
{
    const Traductions& textes = *std::ranges::find(mots, mot, &Traductions::mot);
    return En_Langue(contexte, textes.francais, textes.arabe);
}

QString Nom_Du_Jour(const QDate& jour, Langue langue)
{
    return Traduire_Jour(QLocale(QLocale::French).dayName(jour.dayOfWeek()), langue).toUpper();
}
}
