#include "report/lists/Matieres.h"

#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "report/lists/Lecture.h"

namespace Rapports
{
namespace
{
// The places of the columns of `mamat` and `mamat2`.
enum Mamat { Nom, Classe, Type, Nature, Duree, Enseignant, Salle };

// What the timetable teaches, group after group. A first group that is the same in two semesters has a row for each. Of one teacher:
// his subjects, with class and type alone.
Rangees Construire_Mamat(Lecture& lecture, Condition condition, int type, const QString& enseignant = {})
{
    const std::vector<SeanceLue> seances
        = lecture.Seances(Lecture::Emplois, condition.Choisie("Tranche", lecture.generales.Tranche_Choisie));
    Rangees mamat = Rangees::Vides("mamat");
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        Rangees groupe{mamat.colonnes + QStringList{"Tranche"}};
        for (const SeanceLue& seance : seances) {
            const Seine& seine = seance.seine;
            if (!seance.A_Matiere(bloc) || (type != 0 && Type_Du_Bloc(seine, bloc) != type))
                continue;
            if (enseignant.isEmpty())
                groupe.Ajouter({seine.Matiere(bloc), seine.Nom_Classe(), seance.Type(bloc), seine[Seine::Code], {}, seine.Enseignant(bloc),
                    seine.Salle(bloc), bloc == 0 ? seance.tranche : 0});
            else if (seine.Enseignant_Du_Bloc(bloc, enseignant))
                groupe.Ajouter({seine.Matiere(bloc), seine.Nom_Classe(), seance.Type(bloc)});
        }
        groupe.Distinguer();
        groupe.Trier(mamat.colonnes);
        for (QVariantList& ligne : groupe.lignes)
            mamat.Ajouter(std::move(ligne));
    }
    return mamat;
}

// With "Gr. Classe" the category stands in the place of the class.
Rangees Regroupement_Classe(Lecture& lecture, Rangees mamat)
{
    if (lecture.generales.Par_Categorie)
        for (QVariantList& ligne : mamat.lignes)
            ligne[Classe] = lecture.Categorie_Classe(ligne[Classe].toString());
    return mamat;
}

// Keeps the rows whose subject belongs to a department, when one is told.
void Garder_Departement(const Lecture& lecture, Rangees& mamat, const std::optional<QString>& departement)
{
    if (departement)
        mamat.Garder("Nom", Noms_Plies(lecture.Colonne("Matière", "Nom", Condition().Egale("Département", departement))));
}

Rangees Construire_Une_Colonne(const Lecture& lecture, const Rangees& mamat, bool non_enseignees)
{
    const std::optional<QString>& departement = lecture.generales.departement;
    QStringList noms = mamat.Textes("Nom");
    Rangees liste = Rangees::Vides("Une_Colonne");
    if (non_enseignees) {
        const QSet<QString> enseignees = Noms_Plies(noms);
        noms = lecture.Colonne("Matière", "Nom", Condition().Egale("Département", departement));
        noms.removeIf([&](const QString& nom) { return enseignees.contains(Base::Plier(nom)); });
        if (departement)
            liste.colonnes << "Département";
    }
    for (const QString& nom : Noms_Distincts(noms))
        liste.Ajouter({nom, departement.value_or(QString())});
    return liste;
}

// The subjects that are taught or not, with a teacher or without.
Rangees Matieres_Enseignees(Lecture& lecture, const ChoixMatieres& choix)
{
    Rangees mamat = Construire_Mamat(lecture, {}, choix.type);
    Garder_Departement(lecture, mamat, lecture.generales.departement);
    const bool non_affectees = choix.lesquelles == ChoixMatieres::Non_Affectees;
    if (choix.Une_Colonne())
        return Construire_Une_Colonne(lecture, mamat, non_affectees || choix.lesquelles == ChoixMatieres::Non_Enseignees);
    if (choix.lesquelles != ChoixMatieres::Enseignees)
        std::erase_if(mamat.lignes, [&](const QVariantList& ligne) { return ligne[Enseignant].toString().isEmpty() != non_affectees; });
    return Regroupement_Classe(lecture, std::move(mamat));
}

// How the timetable spreads each subject of a list over the classes of a category, or over the categories of a department.
class Distribution
{
public:
    Distribution(Lecture& lecture, const ChoixMatieres& choix) : lecture(lecture), choix(choix), type(QString::number(choix.type_distribue))
    {
    }

    Rangees Construire_Mamat2()
    {
        Rangees mamat
            = Construire_Mamat(lecture, choix.selon_departement ? Condition() : Condition().De_Classes("Categorie", choix.nom), choix.type);
        const QStringList matieres = Construire_Une_Colonne2(mamat);
        std::erase_if(mamat.lignes, [&](const QVariantList& ligne) { return ligne[Type].toString() != type; });
        Garder_Departement(lecture, mamat, choix.selon_departement);
        QHash<QString, std::vector<QVariantList>> par_matiere;
        for (QVariantList& ligne : mamat.lignes) {
            const QString matiere = Base::Plier(ligne[Nom].toString());
            par_matiere[matiere].push_back(std::move(ligne));
        }

        for (const QString& matiere : matieres) {
            const Rangees seances{mamat2.colonnes, par_matiere.value(Base::Plier(matiere))};
            mamat2.Ajouter({matiere});
            const QString derniere = Ajouter_Seances(seances);
            if (choix.source != ChoixMatieres::Table_Matieres)
                continue;
            if (const QString fin = choix.selon_departement ? derniere : choix.nom + "__"; Cours() && !fin.isEmpty())
                mamat2.Ajouter({QString(""), fin, type});
            for (const QString& classe : Manquantes(matiere, seances))
                mamat2.Ajouter({QString(""), classe, type});
        }
        return mamat2;
    }

private:
    bool Cours() const { return choix.type_distribue == 1; }

    // The rows of `Matière` that belong to the chosen semester.
    Condition De_La_Periode() const
    {
        const int tranche = lecture.generales.Tranche_Choisie;
        return tranche == 0 ? Condition() : Condition().Egale("Période", QString::number(tranche));
    }

    QStringList Construire_Une_Colonne2(Rangees mamat) const
    {
        const Generales& generales = lecture.generales;
        if (choix.source == ChoixMatieres::Plan_Etudes) {
            Condition modules = Condition().Egale("Catégorie", choix.nom).Egale("Type", QVariant(choix.type_distribue));
            if (generales.Tranche_Choisie != 0)
                modules.Et("`Tranche` IN (?, 0)", {generales.Tranche_Choisie});
            return Noms_Distincts(lecture.Colonne("Pl_Etude", "Module", modules));
        }
        if (choix.source == ChoixMatieres::Table_Matieres) {
            // An imported subject may have no type: it is a lecture then.
            Condition matieres = De_La_Periode().Et("coalesce(`Type`, 1)=?", {choix.type_distribue});
            if (choix.selon_departement)
                matieres.Egale("Département", choix.selon_departement);
            else
                matieres.Egale("Catégorie", choix.nom).Egale("Département", generales.departement);
            return Noms_Distincts(lecture.Colonne("Matière", "Nom", matieres));
        }
        if (!choix.selon_departement) {
            std::erase_if(mamat.lignes, [&](const QVariantList& ligne) { return ligne[Type].toString() != type; });
            Garder_Departement(lecture, mamat, generales.departement);
        }
        return Noms_Distincts(mamat.Textes("Nom"));
    }

    // A lecture stands once, under its category; rows that differ by their room alone are one. Gives the class of the last.
    QString Ajouter_Seances(Rangees seances)
    {
        for (QVariantList& ligne : seances.lignes) {
            ligne[Nom] = QString("");
            if (Cours())
                ligne[Classe] = lecture.Categorie_Classe(ligne[Classe].toString());
        }
        seances.Trier(seances.colonnes);
        const auto doubles = std::ranges::unique(seances.lignes, {}, [](const QVariantList& ligne) { return ligne.first(Salle); });
        mamat2.lignes.insert(mamat2.lignes.end(), seances.lignes.begin(), doubles.begin());
        return doubles.begin() == seances.lignes.begin() ? QString() : mamat2.lignes.back()[Classe].toString();
    }

    // The classes of the category, or the categories that the department gives the subject, in which no such session is held.
    QStringList Manquantes(const QString& matiere, const Rangees& seances)
    {
        if (Cours() && !choix.selon_departement)
            return {};
        QStringList servies = seances.Textes("Classe"), attendues;
        if (choix.selon_departement) {
            for (QString& classe : servies)
                classe = lecture.Categorie_Classe(classe);
            attendues = lecture.Colonne(
                "Matière", "Catégorie", De_La_Periode().Egale("Département", choix.selon_departement).Egale("Nom", matiere));
        } else {
            attendues = lecture.Colonne("Classe", "Nom", Condition().Egale("Categorie", choix.nom));
        }
        attendues.removeIf([plies = Noms_Plies(servies)](const QString& nom) { return plies.contains(Base::Plier(nom)); });
        return Noms_Distincts(attendues);
    }

    Lecture& lecture;
    const ChoixMatieres& choix;
    const QString type;   // as `mamat` holds it
    Rangees mamat2 = Rangees::Vides("mamat2");
};

// Under the name of each day, the classes that have the subject in each of its rows. These lines begin with the day's number of sessions.
Rangees Construire_Unemat(const Lecture& lecture, const QString& matiere)
{
    const std::vector<SeanceLue> seances = lecture.Seances(
        Lecture::Emplois, Condition().Parmi(Colonnes_Matieres(), matiere).Choisie("Tranche", lecture.generales.Tranche_Choisie));
    Rangees unemat = Rangees::Vides("unemat");
    Semaine semaine;
    semaine.Premier = Horaires::Premiere_Colonne(lecture.contexte.etablissement.Premier_Jour);
    for (int colonne = 0; colonne < Semaine::jours; ++colonne) {
        const int jour = semaine.Jour(colonne);
        std::map<int, QStringList> classes;   // by row of the day
        int nombre = 0;
        for (const SeanceLue& seance : seances)
            if (const Position position = Position::De_Code(seance.code); position.jour == jour && position.Valide()) {
                classes[position.rangee] << seance.seine.Nom_Classe();
                ++nombre;
            }
        const QString nom = Position{jour, 1}.Jour();
        unemat.Ajouter({Traduire_Jour(nom, lecture.contexte.textes.langue)});
        const size_t premiere = unemat.lignes.size();
        for (auto& [rangee, noms] : classes) {
            Trier_Noms(noms);
            for (size_t i = 0; i < size_t(noms.size()); ++i) {
                if (premiere + i == unemat.lignes.size())
                    unemat.Ajouter({QString::number(nombre)});
                unemat.lignes[premiere + i][rangee] = noms[qsizetype(i)];
            }
        }
    }
    return unemat;
}
}

Rangees Liste_Matieres(const Contexte& contexte, const Generales& generales, const ChoixMatieres& choix)
{
    Lecture lecture(contexte, generales);
    Rangees liste;
    switch (choix.lesquelles) {
    case ChoixMatieres::Toutes:
        liste = Rangees::Lire(contexte.base, "Matière", Condition().Egale("Département", generales.departement), {"Nom"});
        return choix.Une_Colonne() ? Construire_Une_Colonne(lecture, liste, false) : liste;
    case ChoixMatieres::Distribuees: return Distribution(lecture, choix).Construire_Mamat2();
    case ChoixMatieres::Une_Matiere: return Construire_Unemat(lecture, choix.nom);
    case ChoixMatieres::De_Categorie:
        liste = Regroupement_Classe(lecture, Construire_Mamat(lecture, Condition().De_Classes("Categorie", choix.nom), choix.type));
        break;
    case ChoixMatieres::De_Classe:
        liste = Construire_Mamat(lecture,
            choix.nom.isEmpty() ? Condition().De_Classes("Département", generales.departement) : Condition().Egale("Classe", choix.nom),
            choix.type);
        break;
    case ChoixMatieres::D_Enseignant:
        liste = Construire_Mamat(lecture, Condition().Parmi(ColonnesSeance::Enseignants(), choix.nom), choix.type, choix.nom);
        break;
    default: liste = Matieres_Enseignees(lecture, choix);
    }
    if (choix.Noms_Seuls && choix.Avec_Classes()) {   // class and type stay beside the name
        liste.fermees = {Nature, Duree, Enseignant, Salle};
        for (QVariantList& ligne : liste.lignes)
            ligne[Nature] = ligne[Enseignant] = ligne[Salle] = {};
    }
    if (generales.Grouper) {
        liste.Distinguer();
        liste.Trier(liste.colonnes);   // else the subjects of second groups would begin the alphabet again
    }
    return liste;
}
}
