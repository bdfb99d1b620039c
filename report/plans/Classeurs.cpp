#include "report/plans/Classeurs.h"

#include "common/output/Entete.h"
#include "common/output/Modeles.h"
#include "common/output/NomsFichiers.h"
#include "common/run/Cles.h"
#include "common/run/Droits.h"
#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/school/PlansEtudes.h"
#include "controls/output/Sortie.h"
#include "platform/Fichiers.h"
#include "platform/Inventaire.h"
#include "platform/Traduction.h"
#include "report/lists/Recherches.h"
#include "report/main/Vocabulaire.h"
#include "report/plans/Plans.h"

#include <QDateTime>
#include <QDir>

namespace Rapports
{
namespace
{
// Where the list of students stands in a template, and how many rows it has there.
struct Liste
{
    int premiere, places;
};
constexpr Liste liste_notes{14, 30}, liste_presence{15, 30};
constexpr int premiere_seance = 4;   // its column on an attendance sheet

// One workbook to be made.
struct Feuille
{
    QString classe, nom;
    std::function<Classeur()> remplir;
};

// Each class has its own sheets, whatever the chooser groups.
Generales Sans_Groupes(Generales generales)
{
    generales.Grouper = generales.Gr_Classe = false;
    return generales;
}

// The sheets of a run. One that somebody has filled in stays, beside the new one.
class Feuilles
{
public:
    Feuilles(const Contexte& contexte, const QString& racine) : contexte(contexte), racine(racine), faites(racine + "/.feuilles.sha256") {}

    QString Enregistrer(const Classeur& classeur, const QString& dossier, const QString& nom)
    {
        const QString fin = '.' + Modeles::Extension(contexte, "xls"), chemin = dossier + '/' + nom + fin;
        if (Fichiers::Existe(chemin) && Inventaire::Calculer(chemin) != faites.Somme(Relatif(chemin))) {
            const QString garde = QFileInfo(chemin).lastModified().toString(" (dd-MM-yyyy hh'h'mm'm'ss)");
            if (!QFile::rename(chemin, dossier + '/' + nom + garde + fin))
                throw Erreur(Traduit("La feuille remplie n'a pas pu être gardée : %1").arg(chemin));
            ++gardees;
        }
        const QString faite = Modeles::Enregistrer(classeur, contexte, dossier, nom);
        faites.Noter(Relatif(faite), Inventaire::Calculer(faite));
        faites.Enregistrer();   // at once: the run may fail
        return faite;
    }

    int gardees = 0;

private:
    QString Relatif(const QString& chemin) const { return QDir(racine).relativeFilePath(chemin); }

    const Contexte& contexte;
    const QString racine;
    Inventaire faites;
};

Tirage Tirer(const Contexte& contexte, const std::vector<Feuille>& feuilles, Destination destination, const Suivi& suivi)
{
    Tirage tirage;
    if (feuilles.empty())
        return tirage;
    const QString reglee = contexte.reglages.Lire(Cles::Chemin77), racine = reglee.isEmpty() ? Fichiers::Chemin("Data") : reglee;
    QStringList classes = Remplir_Classes(contexte, {});
    for (const Feuille& feuille : feuilles)
        classes << feuille.classe;
    const Sortie sortie(contexte, destination == Destination::PDF);
    const auto bureautique = Classeur::Garder_Ouvert();
    Feuilles sur_disque(contexte, racine);
    for (const Feuille& feuille : feuilles) {
        const QString dossier = racine + '/' + Nom_Distinct(feuille.classe, classes, Nettoyer_Nom_Fichier);
        tirage.arrete = suivi && !suivi(tirage.faits + 1, int(feuilles.size()), dossier + '/' + feuille.nom);
        if (tirage.arrete)
            break;
        const Classeur classeur = feuille.remplir();
        const QString fichier = destination == Destination::Classeur
            ? sur_disque.Enregistrer(classeur, dossier, feuille.nom)
            : sortie.Emettre(classeur, dossier, feuille.nom, feuille.classe + " - " + feuille.nom);
        if (!fichier.isEmpty())
            tirage.fichiers << fichier;
        ++tirage.faits;
        tirage.gardees = sur_disque.gardees;
    }
    return tirage;
}

void Entete_Etablissement(Classeur& classeur, const Contexte& contexte)
{
    const Entete entete = Entete::Lire(contexte);
    classeur.Ecrire("C1", Classeur::Lignes{{entete.Universite}, {entete.Etablissement}});
}

Classeur::Lignes Classe_Et_Categorie(const Contexte& contexte, const QString& classe)
{
    const QString categorie = contexte.noms.Categorie_Classe(classe);
    return {{contexte.noms.Traduire_Nom(classe, Noms::Classe)},
        {categorie.isEmpty() ? QString() : contexte.noms.Traduire_Nom(categorie, Noms::Categorie)}};
}

// A large class gets more rows, which look like the others. Long names, from this column on, take two lines.
void Ecrire_Etudiants(Classeur& classeur, const Liste& liste, const Classeur::Lignes& etudiants, int noms)
{
    if (etudiants.empty())
        return;
    const int derniere = liste.premiere + liste.places - 1;
    classeur.Inserer_Lignes(
        Cellules::Nom(derniere, 1) + ':' + Cellules::Nom(derniere, int(etudiants[0].size())), int(etudiants.size()) - liste.places);
    classeur.Ecrire(Cellules::Nom(liste.premiere, 1), etudiants);
    for (int ligne = liste.premiere; const QVariantList& etudiant : etudiants) {
        for (int colonne = noms; colonne <= int(etudiant.size()); ++colonne)
            classeur.Ecrire_Dans(Cellules::Nom(ligne, colonne), etudiant[colonne - 1].toString(), {});
        ++ligne;
    }
}

QString Libelle_Tranche(const Contexte& contexte, int numero)
{
    const Langue langue = Modeles::Langue_Page(contexte);
    if (numero != 0)
        return Calendrier::Nom_Tranche(contexte.base, numero, langue);
    return langue == Langue::Arabe ? Traduit("Toute l'Année") : QStringLiteral("Toute l'Année");
}

Classeur Remplir_Notes(const Contexte& contexte, int tranche, const QString& classe, const QString& matiere, const QString& enseignant)
{
    Classeur classeur = Modeles::Ouvrir("Notes_Mat", contexte, Classeur::Place{.haut = 15, .largeur = 100, .hauteur = 60});
    Entete_Etablissement(classeur, contexte);
    const int annee = contexte.etablissement.Annee_Scolaire;
    classeur.Ecrire("J6", Classeur::Lignes{{QStringLiteral(" %1/%2").arg(annee).arg(annee + 1)}, {Libelle_Tranche(contexte, tranche)}});
    Classeur::Lignes tete = Classe_Et_Categorie(contexte, classe);
    tete.push_back({contexte.noms.Traduire_Nom(matiere, Noms::Matiere)});
    tete.push_back({Coefficient_Matiere(contexte.base, matiere, classe, tranche)});
    classeur.Ecrire("C7", tete);
    classeur.Ecrire("I9", enseignant);

    Classeur::Lignes etudiants;
    for (const Etudiant& etudiant : Remplir_Etudiants(contexte, classe.trimmed()))
        etudiants.push_back({int(etudiants.size()) + 1, etudiant.Ident, etudiant.Nom_Entier()});
    Ecrire_Etudiants(classeur, liste_notes, etudiants, 3);
    return classeur;
}

// One column of an attendance sheet.
struct Seance
{
    QString horaire, matiere, enseignant;
};

QString Plage_Enseignant(int seance)
{
    return "Enseignant" + QString::number(seance);
}

// The template names the teacher's cell of each of its columns. One that names none fails when it is filled.
size_t Seances_Par_Feuille(const Contexte& contexte)
{
    const Classeur modele = Modeles::Ouvrir("Presence", contexte);
    int seances = 1;
    while (modele.Nomme(Plage_Enseignant(seances + 1)))
        ++seances;
    return size_t(seances);
}

Classeur Remplir_Presence(const Contexte& contexte, const QDate& jour, const QString& classe, const std::vector<Seance>& seances)
{
    Classeur classeur = Modeles::Ouvrir("Presence", contexte, Classeur::Place{.largeur = 115, .hauteur = 60});
    Entete_Etablissement(classeur, contexte);
    classeur.Ecrire("B6", Texte_Date(jour));
    classeur.Ecrire("B11", Classe_Et_Categorie(contexte, classe));
    Classeur::Lignes entetes(2);
    for (const Seance& seance : seances) {
        entetes[0] << seance.horaire;
        entetes[1] << contexte.noms.Traduire_Nom(seance.matiere, Noms::Matiere);
        classeur.Ecrire(Plage_Enseignant(int(entetes[0].size())), seance.enseignant);
    }
    classeur.Ecrire(Cellules::Nom(7, premiere_seance), entetes);

    const bool cartes = Droits::Voit_Les_Etudiants(contexte);
    Classeur::Lignes etudiants;
    for (const Etudiant& etudiant : Remplir_Etudiants(contexte, classe.trimmed()))
        etudiants.push_back({cartes ? etudiant.CIN_Passeport : QString(), etudiant.Nom, etudiant.Prenom});
    Ecrire_Etudiants(classeur, liste_presence, etudiants, 2);
    return classeur;
}

// Some columns of a plan, each row once.
Rangees Extraire(const Rangees& plan, const QStringList& colonnes)
{
    Rangees extrait{colonnes};
    for (size_t i = 0; i < plan.lignes.size(); ++i) {
        QVariantList& ligne = extrait.lignes.emplace_back();
        for (const QString& colonne : colonnes)
            ligne << plan.Valeur(i, colonne);
    }
    extrait.Distinguer();
    return extrait;
}
}

Tirage Notes_Classe(const Contexte& contexte, const Generales& generales, const QString& classe, const QDate& jour, Destination destination,
    const Suivi& suivi)
{
    const ChoixSemaine semaine{.lesquelles = ChoixSemaine::De_Classe, .nom = classe, .rattrapages = jour};
    Rangees cours = Extraire(Plan_Total(contexte, Sans_Groupes(generales), semaine), {"Matiere", "Enseignant"});
    cours.Trier(cours.colonnes);
    const QStringList matieres = cours.Textes("Matiere"), enseignants = cours.Textes("Enseignant");

    // Neither two subjects of one Arabic name nor the teachers of one subject may replace each other's sheet.
    const auto montree = [&](const QString& matiere) {
        const QString nom = contexte.noms.Traduire_Nom(matiere, Noms::Matiere);
        const auto partage
            = [&](const QString& autre) { return autre != matiere && contexte.noms.Traduire_Nom(autre, Noms::Matiere) == nom; };
        return std::ranges::any_of(matieres, partage) ? matiere : nom;
    };
    QStringList noms;
    for (qsizetype i = 0; i < matieres.size(); ++i) {
        noms << montree(matieres[i]);
        if (matieres.count(matieres[i]) > 1 && !enseignants[i].isEmpty())
            noms[i] += " - " + QString(enseignants[i]).replace('/', ", ");
    }

    std::vector<Feuille> feuilles;
    for (qsizetype i = 0; i < noms.size(); ++i)
        feuilles.push_back({classe, Nom_Distinct(noms[i], noms, Nettoyer_Nom_Fichier),
            [&, i] { return Remplir_Notes(contexte, generales.Tranche_Choisie, classe, matieres[i], enseignants[i]); }});
    return Tirer(contexte, feuilles, destination, suivi);
}

Tirage Feuille_Presence(
    const Contexte& contexte, const Generales& generales, const QDate& jour, Destination destination, const Suivi& suivi)
{
    Rangees plan
        = Extraire(Plan_Du_Jour(contexte, Sans_Groupes(generales), {.jour = jour}), {"Classe", "Horaire", "Matiere", "Enseignant", "Jour"});
    if (plan.lignes.empty())
        return {};
    plan.Trier({"Classe", "Horaire"});
    QHash<QString, std::vector<Seance>> par_classe;
    for (size_t i = 0; i < plan.lignes.size(); ++i)
        par_classe[Base::Plier(plan.Valeur(i, "Classe").toString())].push_back({
            .horaire = plan.Valeur(i, "Horaire").toString(),
            .matiere = plan.Valeur(i, "Matiere").toString(),
            .enseignant = plan.Valeur(i, "Enseignant").toString(),
        });

    // A day that has more sessions than the template has columns goes on in "Lundi (2)".
    const auto bureautique = Classeur::Garder_Ouvert();
    const size_t colonnes = Seances_Par_Feuille(contexte);
    const QString nom_jour = plan.Valeur(0, "Jour").toString();
    std::vector<Feuille> feuilles;
    for (const QString& classe : Noms_Distincts(plan.Textes("Classe"))) {
        const std::vector<Seance>& seances = par_classe[Base::Plier(classe)];
        for (size_t debut = 0; debut < seances.size(); debut += colonnes) {
            const std::vector<Seance> part(seances.data() + debut, seances.data() + std::min(seances.size(), debut + colonnes));
            feuilles.push_back({classe, debut == 0 ? nom_jour : QStringLiteral("%1 (%2)").arg(nom_jour).arg(debut / colonnes + 1),
                [&, classe, part] { return Remplir_Presence(contexte, jour, classe, part); }});
        }
    }
    return Tirer(contexte, feuilles, destination, suivi);
}
}
