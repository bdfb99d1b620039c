#include "report/viewer/Disposition.h"

#include "common/school/CalculCharges.h"
#include "report/main/Vocabulaire.h"

#include <QLocale>

#include <cmath>

// Columns of stored tables are named; those of work tables are given by their position in data/tables.txt.
namespace Rapports
{
namespace
{
using enum Conversion;

struct Texte
{
    const char *francais, *arabe;
};

// clang-format off
namespace Formats
{
constexpr Texte Tous_Enseignants = {
    " N°   |Ident.  |Civilité |              Nom                             |              Prénom              | Grade   |    Statut      | Département",
    "      رقم      | تشخيص |  وضع |   اللقب                          |        الاسم           |             الدرجة             |     الحالة      |<   القسم           "};
constexpr Texte Enseignants_Statut = {
    " N°   | Identification |  Civilité |           Nom                          |           Prénom           | Grade   |  Département",
    "      رقم      | تشخيص |  وضع |               اللقب                          |                           الاسم           |             الدرجة           |<    القسم            "};
constexpr Texte Classes = {
    " N°   |^ Année |              Nom                       |^ Groupes   | Département   |           Catégorie      |  Chaire",
    "       الرقم    |      السنة      |     الاسم                       | عدد المجموعات   |         القسم           |           الصنف                    |            الاختصاص                     "};
constexpr Texte Matieres = {
    "    N°   | Identifiant |        Nom                    |          Classe          | Département  | Libellé Long         ",
    "       الرقم      |<     التشخيص   |<                     الاسم                     |<    القسم            |<   مجموعة أقسام        |   الاسم الطويل       "};
constexpr Texte Matieres_Distribuees = {
    "               Nom                     |          Enseignant                  |        Salle       ",
    "                     الاسم                     |<             الأستاذ            |<   القاعة        "};
constexpr Texte Matieres_Enseignees = {
    "   N°    |        Nom                    |          Enseignant  |        Salle       ",
    "       الرقم      |<                     الاسم                     |<  الأستاذ            |<   القاعة        "};
constexpr Texte Une_Matiere = {
    "Nombre       | Séance1    |  Séance2    |  Séance3       |   Séance4   |   Séance5   |  Séance6    |  Séance7    |   Séance8      |  Séance9      |  Séance10     ",
    "العدد         | حصة 1     | حصة 2     | حصة 3     | حصة 4     | حصة 5     | حصة 6     | حصة 7     | حصة 8     | حصة 9     | حصة 10     "};
constexpr Texte Noms_Seuls = {
    " N°    |<        Nom                        ",
    " الرقم    |<        الاسم                        "};
constexpr Texte Salles = {
    " N°   | Identifiant |Nom                              |^ Places   | Nature   ",
    "       الرقم      |     التشخيص   |           الاسم             |          عدد المقاعد     |   النوع                       "};
constexpr Texte Charges = {
    "  N°  |>Civilité |^          Nom                        |<     Grade          |<Statut           |<   C    |<  TD    |<  TP    |^  Due   |<  C    |<  TD    |<  TP    |<   Montant Brut  |< Retenue |< Montant Net",
    "      الرقم   |>الهوية |^          الاسم                        |<     الدرجة          |<الوضعية           |<   د    |<  أم    |<  أت    |^  المطلوبة |<  د    |<  أم   |<  أت  |<   المبلغ الخام  |< الأداءات |< المبلغ الصافي "};
constexpr Texte Charges_Vacataires = {
    "^N°   |>Civilité |^        Nom                                    |<                Grade                  |<             Etablissement                          |^ Zone |<  C    |<  TD    |<  TP    |< Montant Brut    |< Retenue |< Montant Net",
    "           الرقم   |>الهوية |^          الاسم                        |<          الدرجة               |<                            المؤسسة                    |<  المنطقة    |<   د    |<  أم   |<  أت  |<   المبلغ الخام  |< الأداءات |< المبلغ الصافي  "};
constexpr Texte Charges_Permanents = {
    "^N°   |>Civilité |^        Nom                                  |<      Grade              |<C  |<TD   |<TP  |<Due    |<  C    |<  TD    |<  TP    |< Montant Brut  |< Retenue     |< Montant Net   ",
    "           الرقم   |>الهوية |^          الاسم                        |<                    الدرجة               |<   د    |<  أم    |<  أت    |^  المطلوبة |<  د    |<  أم   |<  أت  |<       المبلغ الخام  |< الأداءات |< المبلغ الصافي  "};
constexpr Texte Charges_Contractuels = {
    "^N°   |>Civilité |^        Nom                                         |<   Grade          |<C           |<TD        |<TP    |<C      |<TD      |<TP      |< Montant Brut  |< Retenue |< Montant Net",
    "           الرقم   |>الهوية |^          الاسم                        |<                                الدرجة          |<   د    |<  أم    |<  أت     |<  د    |<  أم   |<  أت  |<       المبلغ  الخام  |< الأداءات |< المبلغ الصافي     "};
constexpr Texte Une_Charge = {
    " N°   |Période    |<    Séance          |<                                 Classe            |< Nature                 |<  Matière          ",
    "      رقم      |<        المدة الزمنية    |<        الحصة    |<      القسم         |<     النوع           |<             المادة             "};
constexpr Texte Absences_Classe = {
    " N°   |<Nature                   |<    Date         |<Heure            |< Matière                       |<  Salle              |< Enseignant          ",
    "      رقم      |<           النوع |<       تاريخ         |<   الساعة            |<                 المادة          |<      القاعة            |<    الأستاذ       "};
constexpr Texte Absences_Classe_Suite = {
    "|<    Classe        |< Durée |< Spécialité  |< Niveau |<Groupe  ",
    "|<    القسم        |< المدة |< الاختصاص  |< المستوى |<المجموعات  "};
constexpr Texte Absences_Enseignant = {
    " N°   |<Nature                |<    Date         |<Heure            |< Matière                              |<  Salle              |<    Classe/Catégorie ",
    "      رقم      |<           النوع                      |<       تاريخ         |<   الساعة            |<                 المادة          |<      القاعة            |<    القسم       "};
constexpr Texte Absences_Enseignant_Suite = {
    "|<    Enseignant    |< Durée |< Spécialité  |< Niveau |<Groupe    ",
    "|<    الأستاذ    |< المدة |< الاختصاص  |< المستوى |<المجموعات    "};
constexpr Texte Absences_Enseignant_Fin = {
    "|<  Panier  ",
    ""};
constexpr Texte Paires_Classe = {
    " N°   |<    Date        |<      Heure      |<      Matière / Classe        |<  Salle    |<        Enseignant                  |<    Date     |<     Heure     |<   Salle |< Classe  ",
    "      رقم      |<       تاريخ      |<   الساعة |<                     المادة                  |<   القاعة   |<         الأستاذ                         |<  تاريخ       |<ساعة  |<    قاعة"};
constexpr Texte Paires_Enseignant = {
    " N°   |<    Date        |<  Heure          |<    Matière                    |<  Salle        |<        Classe/Catégorie      |<    Date       |<     Heure     |<   Salle  |< Enseignant ",
    "      رقم      |<       تاريخ         |<   الساعة            |<                 المادة          |<      القاعة      |<    القسم      |<  تاريخ                 |<ساعة     |<    قاعة"};
constexpr Texte Plan_Jour = {
    "   N°  |     Enseignant                |^ Horaire          |Matière               |Classe                     |Salle                          | Retard         | Signature Entrée           |  Sortie Avancée  |  Signature Sortie              | Observation",
    "      رقم      |<           الساعة |<               الاسم                       |<         المادة            |<            القاعة       |<      القسم            |<   غ أ          |<   غ ف         |<        ملاحظة "};
constexpr Texte Plan_Total = {
    " N° |<    Jour     |<     Horaire     |<      Enseignant                 |<        Matière                   |<    Nature               |<     Salle     |<  Classe      ",
    "      رقم      |<     اليوم    |<           الساعة    |<               الاسم                       |<             المادة            |<        النوع              |<        القاعة      |<   القسم "};
constexpr Texte Etudiants = {
    " N° |<Ident     |Civilité |<   Nom                  |<     Prénom             |<   CIN           |  Tel         | Adresse          |Email   ",
    " الرقم  | المعرف  |  رمز    |      اللقب   |<  الاسم          |<   المعرف الوحيد   |  الهاتف     | العنوان          |< البريد الإلكتروني   "};
constexpr Texte Absents = {
    "   N°     |^   Jour          |           Nom         |<   Prénom   |Début|Fin|^           Matière            |^      Enseignant |<Classe       ",
    "  رقم |            اليوم   |      اللقب   |الاسم        | البداية  |  النهاية |      المادة      |    الأستاذ   |< القسم   "};
constexpr Texte Absents_Suite = {
    "|< Durée |< Spécialité|< Niveau |<Groupe",
    ""};
constexpr Texte Absents_Fin = {
    "|<Excusé|<  Panier |<Type|<Catégorie|<Sous-Catégorie ",
    ""};
constexpr Texte Absents_Classe = {
    "^ N°   |^      Jour     |             Nom   |<          Prénom |^Début|^Fin|^        Matière             |^       Enseignant     |Excusé|< Panier     |<Type|<Catégorie|<Sous-Catégorie",
    "  رقم |            اليوم   |      اللقب   |الاسم        | البداية  |  النهاية |      المادة      |    الأستاذ   |< اعتذار   |< السلة  |<  النوع"};
constexpr Texte Un_Absent = {
    " N° |^     Jour       |^ Début   |^  Fin  |^           Matière        |^                     Motif     |Excusé " "|< Panier        |<Type|<Catégorie|<Sous-Catégorie",
    "  رقم |            اليوم   | البداية  |  النهاية |      المادة      |    السبب   |< اعتذار   " "|<  السلة  |<  النوع "};
constexpr Texte Realisation = {
    "  N°  |  Enseignant   | Classe   |  Matière  ",
    "  الرقم  |  الأستاذ   | القسم   |  المادة  "};
constexpr Texte Realisation_Fin = {
    "|Total Prévu|Total Réalisé|^ Taux Réal. %|H. Manquées|H. Rattrapées|^Taux Total % ",
    "|المبرمج|المنجز|^ نسبة الإنجاز %|س. الغياب|س. التعويض|^النسبة الجملية % "};
}

namespace Bandes
{
constexpr Texte Charges = {"Charge Effectuée        Charge    Charge Supplémentaire", "الكلفة الفعلية              الكلفة           الكلفة الإضافية"};
constexpr Texte Vacataires = {"Charge Supplémentaire", "الكلفة الإضافية"};
constexpr Texte Contractuels = {"Charge Effectuée        Charge Supplémentaire", "الكلفة الفعلية              الكلفة الإضافية"};
constexpr Texte Paires = {"Absences        Rattrapages/Remplacements", "غيابات        تعويضات"};
constexpr Texte Visa_Du_Jour = {"Date de Vérification        Observation        Signature", "تاريخ التثبت        ملاحظة        الإمضاء"};
}
// clang-format on

// The first fields, in their order.
std::vector<Donnee> Premiers(qsizetype nombre)
{
    std::vector<Donnee> donnees;
    for (int champ = 0; champ < nombre; ++champ)
        donnees.push_back({champ});
    return donnees;
}

void Ajouter(Disposition& disposition, const QString& format, const std::vector<Donnee>& donnees)
{
    disposition.Format_Grille += format;
    disposition.donnees.insert(disposition.donnees.end(), donnees.begin(), donnees.end());
}

// How a column that holds names is shown on an Arabic page.
Conversion Nom_En_Arabe(const QString& colonne)
{
    static const QHash<QString, Conversion> conversions{
        {"Classe", Classe_Arabe}, {"Categorie", Classe_Arabe}, {"Catégorie", Classe_Arabe}, {"Salle", Salle_Arabe}};
    return colonne.startsWith("Seance") && colonne.size() > 6 ? Classe_Arabe : conversions.value(colonne, Aucune);
}

// One method a family of reports.
struct Maquettes
{
    const Contexte& contexte;
    const Rapport& rapport;
    int tranche;
    const Demande& demande = rapport.demande;
    const bool arabe = contexte.textes.Mode_Arabe();

    QString T(const Texte& texte) const { return En_Langue(contexte, texte.francais, texte.arabe); }
    int Champ(const QString& colonne) const { return rapport.rangees.Colonne_Exigee(colonne); }
    std::vector<int> Champs(const QStringList& colonnes) const
    {
        std::vector<int> champs;
        std::ranges::transform(colonnes, std::back_inserter(champs), [this](const QString& colonne) { return Champ(colonne); });
        return champs;
    }
    Donnee D(const char* colonne, Conversion conversion = Aucune, int decimales = 0) const
    {
        return {Champ(QString::fromUtf8(colonne)), conversion, decimales};
    }
    Donnee En_Arabe(int champ, Conversion conversion) const { return {champ, arabe ? conversion : Aucune}; }
    Donnee En_Arabe(const char* colonne, Conversion conversion) const { return D(colonne, arabe ? conversion : Aucune); }
    Donnee Nom() const { return arabe ? D("Nom_Ar", Sinon_Nom) : D("Nom"); }

    Disposition Des_Enseignants() const
    {
        const bool tous = demande.code == Code::Tous_Enseignants;
        Disposition d{T(tous ? Formats::Tous_Enseignants : Formats::Enseignants_Statut),
            {D("Ident"), En_Arabe("Situa", Traduction), En_Arabe("Nom", Nom_Arabe), En_Arabe("Prénom", Prenom_Arabe),
                En_Arabe("Grade", Grade)}};
        if (tous)
            d.donnees.push_back(D("Nature", Statut));
        if (demande.generales.departement)
            d.Format_Grille = d.Format_Grille.section('|', 0, -2);
        else
            d.donnees.push_back(En_Arabe("Département", Departement));
        return d;
    }

    Disposition Des_Matieres() const
    {
        const ChoixMatieres& choix = demande.matieres;
        const auto matiere = [&] { return En_Arabe("Nom", Matiere_Arabe); };
        const auto avec_enseignant = [&](const Texte& format, bool tete) {
            return Disposition{T(format), {matiere(), En_Arabe("Enseignant", Nom_Arabe), D("Salle")}, tete};
        };
        if (choix.Une_Colonne())
            return {T(Formats::Noms_Seuls), {matiere()}};
        switch (choix.lesquelles) {
        case ChoixMatieres::Toutes:
            return {T(Formats::Matieres),
                {D("Ident"), Nom(), D("Classe"), En_Arabe("Département", Departement), D(arabe ? "Libellélong_Ar" : "Libellélong")}};
        case ChoixMatieres::Distribuees: return avec_enseignant(Formats::Matieres_Distribuees, false);
        case ChoixMatieres::Une_Matiere: return {T(Formats::Une_Matiere), Premiers(11), false};
        default: return avec_enseignant(Formats::Matieres_Enseignees, true);
        }
    }

    // After the name stands what the status has of hours done, due and extra.
    Disposition Des_Charges(
        const Texte& format, const Texte& bande, const std::vector<Donnee>& avant, std::vector<std::vector<int>> heures) const
    {
        Disposition d{T(format),
            {En_Arabe("Situa", Traduction), demande.code == Code::Charges ? Nom() : En_Arabe("Nom", Nom_Arabe),
                En_Arabe("GradeL", Grade_Prefixe)}};
        Ajouter(d, {}, avant);
        for (const std::vector<int>& champs : heures)
            for (const int champ : champs)
                d.donnees.push_back({champ});
        Ajouter(d, {}, {D("Somme", Aucune, 3), D("Retenue_15", Aucune, 3), D("Montant_Net", Aucune, 3)});
        d.Super = T(bande);
        d.sous_bande = std::move(heures);
        d.note = Total_Charges();
        return d;
    }

    QString Total_Charges() const
    {
        if (rapport.rangees.lignes.empty())
            return {};
        constexpr double retenue_source = 0.15;
        double brut = 0;
        for (size_t ligne = 0; ligne < rapport.rangees.lignes.size(); ++ligne)
            brut += rapport.rangees.Valeur(ligne, "Somme").toDouble();
        const double retenue = std::round(brut * retenue_source * 1000) / 1000;
        const auto montant = [&](Mot mot, double valeur) {
            return Vocabulaire(contexte, mot) + QLocale().toString(valeur, 'f', 3) + Vocabulaire(contexte, Mot::Monnaie);
        };
        return montant(Mot::Total_Brut, brut) + montant(Mot::Total_Retenu, retenue) + montant(Mot::Total_Net, brut - retenue);
    }

    Disposition Des_Charges() const
    {
        const bool semestre = tranche >= 1 && tranche <= 4;
        const QString fin = semestre ? QString::number(tranche) : QString(), debut = semestre ? "Charge" : "ChargeT";
        const std::vector<int> faites = Champs({debut + 'C' + fin, debut + "TD" + fin, debut + "TP" + fin}), due = Champs({"ChargeDue"}),
                               en_plus = Champs({"ChargeSupC", "ChargeSupTD", "ChargeSupTP"});
        switch (demande.code) {
        case Code::Charges_Vacataires:
            return Des_Charges(
                Formats::Charges_Vacataires, Bandes::Vacataires, {D("Etabli_Attach"), D("Zone")}, {semestre ? faites : en_plus});
        case Code::Charges_Permanents: return Des_Charges(Formats::Charges_Permanents, Bandes::Charges, {}, {faites, due, en_plus});
        case Code::Charges_Contractuels: return Des_Charges(Formats::Charges_Contractuels, Bandes::Contractuels, {}, {faites, en_plus});
        default: return Des_Charges(Formats::Charges, Bandes::Charges, {D("Statut", Statut)}, {faites, due, en_plus});
        }
    }

    // Field 6 is the class, 7 the minutes.
    Disposition Des_Absences_Classe() const
    {
        Disposition d{T(Formats::Absences_Classe), Premiers(6)};
        if (!demande.Condense)
            Ajouter(d, T(Formats::Absences_Classe_Suite), {En_Arabe(6, Classe_Arabe), {7, Minutes_En_Heures}, {8}, {9}, {10}});
        return d;
    }

    // Field 3 is the subject, 5 the class, 7 the minutes.
    Disposition Des_Absences_Enseignant() const
    {
        Disposition d{T(Formats::Absences_Enseignant), Premiers(6)};
        if (!demande.Condense)
            Ajouter(d, T(Formats::Absences_Enseignant_Suite),
                {En_Arabe(6, Nom_Arabe), {7, Minutes_En_Heures}, {5, Chaire_Classe}, {5, Annee_Classe}, {5, NGroupe_Classe}});
        Ajouter(d, T(Formats::Absences_Enseignant_Fin), {{3, Panier}});
        return d;
    }

    Disposition Des_Paires(const Texte& format) const
    {
        return {T(format), Premiers(9), true, T(Bandes::Paires), {{0, 1, 2, 3, 4}, {5, 6, 7, 8}}};
    }

    // The headings after these are for the pen.
    Disposition Du_Jour() const
    {
        Disposition d{T(Formats::Plan_Jour), {D("Enseignant"), D("Horaire"), D("Matiere"), D("Classe"), D("Salle")}};
        if (arabe)
            d.donnees = {D("Horaire"), D("Enseignant"), D("Matiere", Matiere_Arabe), D("Salle"), D("Classe")};
        d.note = T(Bandes::Visa_Du_Jour);
        return d;
    }

    Disposition Des_Absents() const
    {
        const Donnee matiere = En_Arabe("Matière", Matiere_Arabe), debut = D("HeureD", Heure), heure_fin = D("HeureF", Heure);
        const std::vector<Donnee> fin
            = {D("Excusé"), D("Matière", Panier), D("Seance", Type_Seance), D("Matière", Categorie), D("Matière", Sous_Categorie)};
        if (demande.code == Code::Absences_Etudiant) {
            Disposition d{T(Formats::Un_Absent), {D("Jour"), debut, heure_fin, matiere, D("Motif")}};
            Ajouter(d, {}, fin);
            return d;
        }
        const bool toutes = demande.nom.isEmpty();
        Disposition d{T(toutes ? Formats::Absents : Formats::Absents_Classe),
            {D("Jour"), D("Nom"), D("Prénom"), debut, heure_fin, matiere, D("Seance", Enseignants)}};
        if (toutes)
            d.donnees.push_back(D("Classe"));
        if (toutes && !demande.Condense)
            Ajouter(d, T(Formats::Absents_Suite),
                {D("HeureF", Duree), D("Classe", Chaire_Classe), D("Classe", Annee_Classe), D("Classe", NGroupe_Classe)});
        Ajouter(d, toutes ? T(Formats::Absents_Fin) : QString(), fin);
        if (toutes && demande.generales.Grouper)
            d.champ_groupe = Champ("Classe");
        return d;
    }

    // Nom, a column for each subject, Total, Autorisations
    QString Format_Bilan() const
    {
        QStringList titres = rapport.rangees.colonnes;
        if (demande.bilan.Noms_Matieres)
            for (qsizetype m = 0; m < rapport.Matieres_Bilan.size(); ++m)
                titres[m + 1] = QString(rapport.Matieres_Bilan[m]).replace('|', '/');
        if (arabe) {
            titres.first() = QStringLiteral("الاسم");
            titres[titres.size() - 2] = QStringLiteral("المجموع");
            titres.last() = QStringLiteral("الترخيص");
        }
        return T({"N°   |", "الرقم   |"}) + titres.first() + QString(22, ' ') + "|^" + titres.mid(1, titres.size() - 2).join("|^") + "   | "
            + titres.last();
    }

    Disposition Du_Bilan() const
    {
        const bool heures = CalculCharges::Lire(contexte.base, contexte.reglages).En_Heures;
        return {
            Format_Bilan(), Premiers(rapport.rangees.colonnes.size()), true, Vocabulaire(contexte, heures ? Mot::Heures : Mot::Seances)};
    }

    Disposition De_Tous_Les_Champs() const
    {
        Disposition d{QStringLiteral("N° "), {}};
        for (const int champ : Champs_Offerts(rapport.rangees))
            Ajouter(d, "|  " + rapport.rangees.colonnes[champ] + "  ", {{champ}});
        return d;
    }

    Disposition Du_Rapport() const
    {
        switch (demande.code) {
        case Code::Tous_Enseignants:
        case Code::Permanents:
        case Code::Vacataires:
        case Code::Contractuels: return Des_Enseignants();
        case Code::Classes:
            return {
                T(Formats::Classes), {D("Année"), Nom(), D("NGroupe"), En_Arabe("Département", Departement), D("Categorie"), D("Chaire")}};
        case Code::Matieres: return Des_Matieres();
        case Code::Salles: return {T(Formats::Salles), {D("Ident"), Nom(), D("Places"), D("Nature", Nature_Salle)}};
        case Code::Charges:
        case Code::Charges_Vacataires:
        case Code::Charges_Permanents:
        case Code::Charges_Contractuels: return Des_Charges();
        case Code::Charge_Enseignant:
        case Code::Charge_Vacataire:
        case Code::Charge_Permanent:
        case Code::Charge_Contractuel: return {T(Formats::Une_Charge), Premiers(5)};
        case Code::Absences_Classe: return Des_Absences_Classe();
        case Code::Absences_Enseignant: return Des_Absences_Enseignant();
        case Code::Paires_Classe: return Des_Paires(Formats::Paires_Classe);
        case Code::Paires_Enseignant: return Des_Paires(Formats::Paires_Enseignant);
        case Code::Plan_Jour: return Du_Jour();
        case Code::Plan_Total:
            return {T(Formats::Plan_Total),
                {D("Jour"), D("Horaire"), D("Enseignant"), D("Matiere", arabe ? Matiere_Arabe : Libelle_Long), D("Nature"), D("Salle"),
                    D("Classe")}};
        case Code::Etudiants:
            return {T(Formats::Etudiants),
                {D("Ident"), En_Arabe("Situa", Traduction), D("Nom"), D("Prénom"), D("CIN_Passeport"), D("Tél"), D("Adresse"), D("Email")}};
        case Code::Absences_Etudiants:
        case Code::Absences_Etudiant: return Des_Absents();
        case Code::Bilan_Etudiants: return Du_Bilan();
        case Code::Bilan_Enseignant:
            return {T(Formats::Realisation) + rapport.Entete_Taux + T(Formats::Realisation_Fin), Premiers(rapport.rangees.colonnes.size())};
        case Code::Notes_Classe:
        case Code::Feuille_Presence: break;
        }
        return De_Tous_Les_Champs();
    }
};
}

Donnee Disposition::Donnee_De(int champ) const
{
    const auto sienne = std::ranges::find_if(donnees, [&](const Donnee& d) { return d.champ == champ && d.conversion < Chaire_Classe; });
    return sienne == donnees.end() ? Donnee{champ} : *sienne;
}

Disposition Colonnes_Rapport(const Contexte& contexte, const Rapport& rapport)
{
    return Colonnes_Rapport(contexte, rapport, rapport.demande.generales.Tranche_Choisie);
}

Disposition Colonnes_Rapport(const Contexte& contexte, const Rapport& rapport, int tranche)
{
    const Maquettes maquettes{contexte, rapport, tranche};
    if (!rapport.demande.presentation.Par_Defaut)
        return maquettes.De_Tous_Les_Champs();
    Disposition disposition = maquettes.Du_Rapport();
    disposition.Enregistrable = rapport.demande.code <= Code::Charges_Contractuels || rapport.demande.code == Code::Plan_Jour;
    if (rapport.Avec_Classes)
        Ajouter(disposition, Vocabulaire(contexte, Mot::Colonnes_Classes),
            {{rapport.rangees.Colonne("Classe")}, {rapport.rangees.Colonne("Type"), Libelle_Type}});
    QStringList tetes = disposition.Format_Grille.split('|');
    for (size_t i = disposition.donnees.size(); i-- > 0;)
        if (rapport.rangees.fermees.contains(disposition.donnees[i].champ)) {
            tetes.remove(qsizetype(i) + disposition.Avec_Tete);
            disposition.donnees.erase(disposition.donnees.begin() + ptrdiff_t(i));
        }
    disposition.Format_Grille = tetes.join('|');
    if (maquettes.arabe)
        for (Donnee& donnee : disposition.donnees)
            if (donnee.conversion == Aucune)
                donnee.conversion = Nom_En_Arabe(rapport.rangees.colonnes.value(donnee.champ));
    return disposition;
}

std::vector<int> Champs_Offerts(const Rangees& rangees)
{
    std::vector<int> champs;
    for (int champ = 0; champ < rangees.colonnes.size(); ++champ)
        if (!Base::Egaux(rangees.colonnes[champ], "MotPasse") && !rangees.fermees.contains(champ))
            champs.push_back(champ);
    return champs;
}
}
