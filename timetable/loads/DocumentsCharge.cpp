#include "timetable/loads/DocumentsCharge.h"

#include "common/output/Entete.h"
#include "common/output/Modeles.h"
#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "platform/Traduction.h"
#include "timetable/loads/FicheImprimee.h"
#include "timetable/loads/TextesCharge.h"

namespace
{
constexpr int places_classeur = 20;   // rows of sessions that the workbook's template has
constexpr int places_supplement = 5;
constexpr int type_MP = 4, type_PFE = 7;

// The table of sessions that both documents hold, and in words what does not belong there: other periods than the semesters.
struct Detail
{
    struct Rangee
    {
        QString classe, matiere;
        std::array<double, 6> heures;   // C, TD and TP of the first semester, then of the second
    };
    std::vector<Rangee> rangees;
    QString resume;
};

// Lectures, tutorials and practicals stand as they are given; other types as the grade converts them.
Repartition Heures_Detail(const DossierCharge& dossier, const SeanceComptee& seance)
{
    const QString& type = dossier.types[seance.type].nom;
    const Repartition directe{double(type == "C"), double(type == "TD"), double(type == "TP")};
    return Arrondir_Decimales((directe.Somme() != 0 ? directe : dossier.bareme.Conversion(seance.type)) * seance.heures);
}

Detail Detail_Charge(const Contexte& contexte, const DossierCharge& dossier, const Charge& charge, size_t places = SIZE_MAX)
{
    const TextesCharge textes(contexte);
    Detail detail;
    for (const SeanceComptee& seance : charge.seances) {
        if (seance.tranche > 2 || detail.rangees.size() == places)
            break;
        const Repartition h = Heures_Detail(dossier, seance), premier = h * (seance.tranche == 1), second = h * (seance.tranche == 2);
        detail.rangees.push_back(
            {textes.Classe(seance), textes.Matiere(seance), {premier.C, premier.TD, premier.TP, second.C, second.TD, second.TP}});
    }
    const QStringList reste = textes.Seances(dossier, charge).mid(qsizetype(detail.rangees.size())) + textes.Resume(dossier, charge);
    detail.resume = "\t\n\t" + reste.join("\n\t");
    return detail;
}

// "123" gives "1|2|3", as in the boxes of a bank's form. An Arabic paragraph would turn the separate digits round.
QString Separer_Caracteres(const QString& texte, Langue langue)
{
    const QString cases = texte.split(QString(), Qt::SkipEmptyParts).join('|');
    return langue == Langue::Arabe ? QChar(0x202D) + cases + QChar(0x202C) : cases;
}

QString Ecole(const Contexte& contexte)
{
    return contexte.etablissement.Nom_Montre(contexte.textes.Mode_Arabe());
}

// The loads that have a place in the documents, as the table `Charges` holds them.
struct Total
{
    int tranche;
    const char* signet;   // behind "C", "TD" and "TP"
    std::array<const char*, 3> cellules;
};
constexpr Total totaux[] = {
    {1, "1", {"Q38", "S38", "T38"}},
    {2, "2", {"V38", "X38", "Z38"}},
    {Charge::Annee, "", {"AB38", "AC38", "AD38"}},
};

template <typename F>
void Pour_Chaque_Total(const ChargesEnseignant& enseignant, F ecrire)
{
    for (const Total& total : totaux) {
        if (total.tranche != Charge::Annee && !enseignant.dossier.A_Semestre(total.tranche))
            continue;
        const Repartition h = Arrondir_Decimales(enseignant[total.tranche].effectuee);
        ecrire(QStringLiteral("C") + total.signet, total.cellules[0], h.C);
        ecrire(QStringLiteral("TD") + total.signet, total.cellules[1], h.TD);
        ecrire(QStringLiteral("TP") + total.signet, total.cellules[2], h.TP);
    }
}

// An item has the same place in both semesters. One that finds none is counted in the load all the same.
void Remplir_Supplements(Document& document, const Supplements& supplements)
{
    QHash<QString, int> places, nombres;
    for (const Supplement& supplement : supplements) {
        const QString groupe = supplement.type == type_MP ? "MP" : supplement.type == type_PFE ? "PFE" : "Div";
        const int place = ++places[groupe];
        for (const int semestre : {1, 2}) {
            if (place > places_supplement || !supplement.Vaut_En(semestre))
                continue;
            const QString debut = groupe + QString::number(semestre), fin = QString::number(place);
            document.Remplir(debut + "Cl" + fin, supplement.classe);
            document.Remplir(debut + "_T" + fin, supplement.titre);
            document.Remplir(debut + "_C" + fin, supplement.coordi1);
            document.Remplir(debut + "_TP" + fin, supplement.coordi2);
            nombres[debut] += !supplement.classe.isEmpty();
        }
    }
    for (const auto& [groupe, nombre] : {std::pair{"MP", "MINIP"}, {"PFE", "PFE"}, {"Div", ""}}) {
        if (!places.contains(groupe)) {
            if (document.Contient(groupe))
                document.Couper_Tableau(groupe);   // nothing was entered for it
        } else if (*nombre) {
            for (const char* semestre : {"1", "2"})
                document.Remplir(QString(nombre) + semestre, QString::number(nombres.value(QString(groupe) + semestre)));
        }
    }
}

// Bookmark of a row of sessions, from 1, and of a cell in it.
QString Signet_Detail(int rangee, int cellule = 0)
{
    return 'T' + QString::number(rangee) + QString::number(cellule);
}

size_t Places_Detail(const Document& document)
{
    int places = 0;
    while (document.Contient(Signet_Detail(places + 1)))
        ++places;
    return size_t(places);
}

void Remplir_Detail(Document& document, const Detail& detail, const TextesCharge& textes)
{
    int numero = 0;
    for (const Detail::Rangee& rangee : detail.rangees) {
        QStringList cases{rangee.classe, "02", rangee.matiere};
        for (const double heures : rangee.heures)
            cases << textes.Nombre(heures);
        ++numero;
        for (int c = 0; c < cases.size(); ++c)
            document.Remplir(Signet_Detail(numero, c), cases[c]);
    }
    if (const QString libre = Signet_Detail(numero + 1); document.Contient(libre))
        document.Couper_Tableau(libre);
    document.Remplir("Resumé", detail.resume);
}

void Ecrire_Detail(Classeur& classeur, const Detail& detail, int semaines)
{
    classeur.Inserer_Lignes("A34:N34", int(detail.rangees.size()) - places_classeur);
    Classeur::Lignes noms, nombres;
    for (const Detail::Rangee& rangee : detail.rangees) {
        noms.push_back({int(noms.size()) + 1, Ecourter_Classes(rangee.classe), rangee.matiere});
        nombres.push_back({semaines});
        for (const double heures : rangee.heures)
            nombres.back() << heures;
    }
    classeur.Ecrire("A15", noms);
    classeur.Ecrire("H15", nombres);
}
}

Document Generer_Charge_Word(const Contexte& contexte, const ChargesEnseignant& enseignant, int tranche)
{
    const DossierCharge& dossier = enseignant.dossier;
    const FicheImprimee fiche = FicheImprimee::Lire(contexte, dossier.nom);
    const TextesCharge textes(contexte);
    Document document = Modeles::Ouvrir_Document("CHARGE_PED", contexte);
    document.Remplir("Année", Ecole(contexte) + '\n' + contexte.etablissement.Annee_Universitaire());
    document.Remplir("S1", fiche.titres.Titre);
    if (document.Contient("Nom"))   // which older templates of a school lack
        document.Remplir("Nom", fiche.titres.Titre);
    document.Remplir("S2", Libelles(contexte).Nom_Departement(dossier.fiche.Departement));
    const QString grade = dossier.fiche.Grade.isEmpty() ? QString() : '(' + dossier.fiche.Grade + ") " + Traduit(dossier.grade.Titre_Long);
    document.Remplir("S3", QString(grade + "  " + Traduit(dossier.fiche.Nature).toLower()).trimmed());
    if (fiche.Banque.isValid())
        document.Remplir("Banque", fiche.Banque.toString());
    if (fiche.RIB.isValid())
        document.Remplir("Rib", Separer_Caracteres(fiche.RIB.toString(), contexte.textes.langue));
    Pour_Chaque_Total(
        enseignant, [&](const QString& signet, const char*, double heures) { document.Remplir(signet, textes.Nombre(heures)); });
    Remplir_Supplements(document, enseignant[tranche].supplements);
    Remplir_Detail(document, Detail_Charge(contexte, dossier, enseignant[tranche], Places_Detail(document)), textes);
    return document;
}

Classeur Generer_Charge_Excel(const Contexte& contexte, const ChargesEnseignant& enseignant, int tranche, bool avec_resume)
{
    const Textes& textes = contexte.textes;
    const DossierCharge& dossier = enseignant.dossier;
    const FicheImprimee fiche = FicheImprimee::Lire(contexte, dossier.nom);
    const bool sans_departement = contexte.etablissement.Est_Superieur() && !fiche.Departement.isValid();   // a lycée has none
    if (sans_departement || !fiche.Grade.isValid())
        throw FicheIncomplete(Traduit("Pas de classeur : la fiche de l'enseignant n'a pas de département ou pas de grade"));

    Classeur classeur = Modeles::Ouvrir("CHARGE-pedagogique", contexte);
    const QString ecole = Ecole(contexte);
    const auto statut = [&](const char* nature) { return dossier.fiche.Nature == nature ? QVariant("x") : QVariant(); };
    const std::pair<const char*, QVariant> cellules[] = {
        {"E2", (ecole.isEmpty() ? ecole : ecole + "  ·  ") + Entete::Texte_Annee(contexte, textes.langue)},
        {"D4", fiche.titres.Titre},
        {"D5", Libelles(contexte).Nom_Departement(dossier.fiche.Departement)},
        {"B6", Traduit(dossier.grade.Titre_Long)},
        {"J5", fiche.Email},
        {"K7", fiche.Agence},
        {"J4", fiche.Tel},
        {"I6", statut("PERmanent")},
        {"L6", statut("CONtractuel")},
        {"N6", statut("VACataire")},
        {"C7", fiche.Banque},
        {"C9", fiche.RIB.isValid() ? QVariant(Separer_Caracteres(fiche.RIB.toString(), contexte.textes.langue)) : QVariant()},
    };
    for (const auto& [cellule, valeur] : cellules)
        if (valeur.isValid())
            classeur.Ecrire(cellule, valeur);
    Pour_Chaque_Total(enseignant, [&](const QString&, const char* cellule, double heures) { classeur.Ecrire(cellule, heures); });

    const Detail detail = Detail_Charge(contexte, dossier, enseignant[tranche]);
    Ecrire_Detail(classeur, detail, contexte.reglages.Lire(Cles::Nbr_Semaines));
    if (avec_resume) {
        classeur.Ecrire("X2", Traduit("Détails"));
        classeur.Colorer("X3", qRgb(225, 225, 225));
        QStringList lignes = detail.resume.split('\n');   // without the tabs, for which the box is too narrow
        for (QString& ligne : lignes)
            ligne = ligne.simplified();
        classeur.Ecrire("X3", lignes.join('\n').trimmed());
    }
    return classeur;
}
