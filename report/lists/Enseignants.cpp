#include "report/lists/Enseignants.h"

#include "report/lists/Lecture.h"

namespace Rapports
{
namespace
{
Rangees Filtre_Enseignants(const Contexte& contexte, const Generales& generales, const ChoixEnseignants& choix)
{
    Condition condition
        = Condition().Egale("Département", generales.departement).Choisie("Nature", choix.statut).Choisie("Grade", choix.grade);
    if (choix.masculin)
        condition.Et(*choix.masculin ? "`Situa`='Mr'" : "`Situa`<>'Mr'");
    return Rangees::Lire(contexte.base, "Enseignant", condition, {"Nom"});
}

// Of a common session the category, while classes are grouped.
QString Classe_De(Lecture& lecture, const Seine& seine)
{
    return seine.Est_Commune() ? lecture.Categorie_Groupe(seine.Nom_Classe()) : seine.Nom_Classe();
}

// Every teacher of a subject.
Rangees Construire_Maens(Lecture& lecture, const ChoixEnseignants& choix)
{
    Rangees maens2 = Rangees::Vides("maens2");
    const Condition seances = Condition().Parmi(Colonnes_Matieres(), choix.nom).Choisie("Tranche", lecture.generales.Tranche_Choisie);
    for (const SeanceLue& seance : lecture.Seances(Lecture::Emplois, seances)) {
        const Seine& seine = seance.seine;
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            for (int rang = 0; rang < 3; ++rang)
                if (Base::Egaux(seine.Matiere(bloc), choix.nom) && !seine.Enseignant(bloc, rang).isEmpty())
                    maens2.Ajouter({seine.Enseignant(bloc, rang), Classe_De(lecture, seine), seance.Type(bloc)});
    }
    if (choix.Seances_Groupees)
        maens2.Distinguer();
    return maens2;
}

// The first teacher of each group, in the sessions of a category or of a class.
Rangees Construire_Maens2(Lecture& lecture, const ChoixEnseignants& choix)
{
    const bool categorie = choix.lesquels == ChoixEnseignants::De_Categorie;
    Condition seances = Condition().Choisie("Tranche", lecture.generales.Tranche_Choisie);
    if (categorie)
        seances.De_Classes("Categorie", choix.nom.trimmed());
    else
        seances.Choisie("Classe", choix.nom);

    Rangees maens2 = Rangees::Vides("maens2");
    for (const SeanceLue& seance : lecture.Seances(Lecture::Emplois, seances)) {
        const Seine& seine = seance.seine;
        const bool commune = seine.Est_Commune();
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (seine.Enseignant(bloc).isEmpty())
                continue;
            if (categorie)
                maens2.Ajouter({seine.Enseignant(bloc), Classe_De(lecture, seine), seance.Type(bloc), seine.Matiere(bloc),
                    seine.Salle(bloc), seance.code, commune});
            else
                maens2.Ajouter({seine.Enseignant(bloc), seine.Nom_Classe(), seance.Type(bloc), seine.Matiere(bloc), {}, {}, commune});
        }
    }
    return maens2;
}

Rangees Joindre(const Rangees& enseignants, const Rangees& maens2)
{
    QHash<QString, std::vector<const QVariantList*>> par_nom;
    for (const QVariantList& ligne : maens2.lignes)
        par_nom[Base::Plier(ligne.first().toString())].push_back(&ligne);

    Rangees jointes{enseignants.colonnes + maens2.colonnes};
    const int nom = enseignants.Colonne("Nom");
    for (const QVariantList& fiche : enseignants.lignes)
        for (const QVariantList* ligne : par_nom.value(Base::Plier(fiche[nom].toString())))
            jointes.lignes.push_back(fiche + *ligne);
    return jointes;
}
}

Rangees Liste_Enseignants(const Contexte& contexte, const Generales& generales, const ChoixEnseignants& choix)
{
    Rangees enseignants = Filtre_Enseignants(contexte, generales, choix);
    if (choix.lesquels == ChoixEnseignants::Tous)
        return enseignants;
    if (choix.lesquels == ChoixEnseignants::Actifs) {   // only part-time teachers come and go with the semesters
        enseignants.Garder("Nom", Construire_Xmatable(contexte, choix.statut == Statuts::Vacataire ? generales.Tranche_Choisie : 0));
        return enseignants;
    }

    Lecture lecture(contexte, generales);
    Rangees maens2 = choix.lesquels == ChoixEnseignants::De_Matiere ? Construire_Maens(lecture, choix) : Construire_Maens2(lecture, choix);
    if (!choix.Avec_Classes()) {
        enseignants.Garder("Nom", Noms_Plies(maens2.Textes("Nom")));
        return enseignants;
    }
    if (generales.Grouper)
        maens2.Distinguer();
    maens2.Trier({"Classe", "Type"});
    return Joindre(enseignants, maens2);
}

QSet<QString> Construire_Xmatable(const Contexte& contexte, int tranche)
{
    QSet<QString> noms;
    for (const Ligne& seance :
        Condition().Choisie("Tranche", tranche).Lire(contexte.base, Base::Liste(ColonnesSeance::Enseignants()), "Emplois"))
        for (const QVariant& nom : seance.Valeurs())
            noms.insert(Base::Plier(nom.toString()));
    noms.remove({});   // of the places without a teacher
    return noms;
}
}
