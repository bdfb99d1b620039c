#include "tools/grades/Classeurs.h"

#include "common/output/Entete.h"
#include "common/output/Modeles.h"
#include "common/output/NomsFichiers.h"
#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "platform/Abreviation.h"
#include "platform/Traduction.h"

namespace Notes
{
namespace
{
constexpr int premiere_ligne = 15;
constexpr int places_fiche = 30;   // rows of students that the template has
constexpr double hauteur_logo = 44;

QString Pour_Le_Modele(const Contexte& contexte, const QString& francais)
{
    return contexte.textes.Mode_Arabe() && !francais.isEmpty() ? Tenir_Points(Traduit(francais)) : francais;
}

QString Periode_Du_Modele(const Contexte& contexte, const Periode& periode)
{
    return Calendrier::Nom_Tranche(contexte.base, periode.numero, Modeles::Langue_Page(contexte));
}

void Ecrire_Entete(Classeur& classeur, const Contexte& contexte, const QString& classe)
{
    const Entete entete = Entete::Lire(contexte);
    const Noms& noms = contexte.noms;
    classeur.Ecrire("C1", Classeur::Lignes{{QVariant()}, {entete.Etablissement}});
    // What stands over a school is no university, and is named "Commissariat régional…". A caption of its own stays.
    if (!contexte.etablissement.Est_Superieur() && QStringList{"Université", "الجامعة"}.contains(classeur.Lire("A6")[0][0].toString()))
        classeur.Ecrire("A6", QString());
    classeur.Ecrire("C6",
        Classeur::Lignes{{entete.Universite}, {noms.Traduire_Nom(noms.Categorie_Classe(classe), Noms::Categorie)},
            {noms.Traduire_Nom(classe, Noms::Classe)}});
}

// The names take two columns of the sheet: the second one, `sautee` (from 0), keeps what the template holds.
// A list longer than the template's gets more rows.
void Ecrire_Lignes(Classeur& classeur, const Classeur::Lignes& lignes, int places, int sautee)
{
    if (lignes.empty())
        return;
    const int derniere = premiere_ligne + places - 1;
    classeur.Inserer_Lignes(
        Cellules::Nom(derniere, 1) + ':' + Cellules::Nom(derniere, int(lignes.front().size()) + 1), int(lignes.size()) - places);
    Classeur::Lignes avant, apres;
    for (const QVariantList& ligne : lignes) {
        avant.push_back(ligne.mid(0, sautee));
        apres.push_back(ligne.mid(sautee));
    }
    classeur.Ecrire(Cellules::Nom(premiere_ligne, 1), avant);
    classeur.Ecrire(Cellules::Nom(premiere_ligne, sautee + 2), apres);
}

Classeur Remplir_Fiche(const Contexte& contexte, const Fiche& fiche)
{
    Classeur classeur = Modeles::Ouvrir("Fiche_Notes", contexte, Classeur::Place{.haut = 15, .largeur = 100, .hauteur = hauteur_logo});
    Ecrire_Entete(classeur, contexte, fiche.classe);
    const Poids& poids = fiche.Poids_Courant();
    const QString matiere = contexte.noms.Traduire_Nom(fiche.cours.matiere, Noms::Matiere);
    classeur.Ecrire("C3", matiere);
    classeur.Ecrire("C9", Classeur::Lignes{{matiere}, {poids.Coef}});
    classeur.Ecrire("L6", Classeur::Lignes{{Annee_Scolaire(contexte)}, {Periode_Du_Modele(contexte, fiche.periode)}});
    classeur.Ecrire("L9", contexte.noms.Nom_Enseignant(fiche.cours.enseignant));
    QVariantList parts;
    for (size_t e = 0; e < epreuves; ++e)
        parts << poids.Part(e);
    classeur.Ecrire("E13", Classeur::Lignes{parts});

    const std::vector<Note> moyennes = fiche.Moyennes();
    const std::vector<Rang> rangs = fiche.Rangs_Montres();
    Classeur::Lignes lignes;
    for (size_t n = 0; n < fiche.Eleves().size(); ++n) {
        const Fiche::Eleve& eleve = fiche.Eleves()[n];
        QVariantList ligne{int(n) + 1, eleve.etudiant.code, eleve.etudiant.nom};
        for (const Note& note : fiche.Marques_Montrees(n))
            ligne << Valeur_De(note);
        lignes.push_back(ligne << Valeur_De(moyennes[n]) << Valeur_Rang(rangs[n]) << Pour_Le_Modele(contexte, eleve.appreciation));
    }
    Ecrire_Lignes(classeur, lignes, places_fiche, Fiche::Test);
    return classeur;
}

// Sheets and cards have the same names in each semester. A server stands in for the timetable of the program folder.
QString Dossier_Notes(const Contexte& contexte, const Periode& periode)
{
    const QString emploi = contexte.base.Sur_Serveur() ? QStringLiteral("MonBrox") : contexte.Nom_Base;
    return Dossiers::Situer_Periode(emploi, periode.numero) + "/Emplois/Notes";
}

QString Dossier_Classe(const Contexte& contexte, const QString& racine, const QString& classe)
{
    QStringList classes;
    for (const Ligne ligne : contexte.base.Lire("SELECT `Nom` FROM `Classe`"))
        classes << ligne.Texte("Nom");
    return racine + '/' + Nom_Distinct(classe, classes, Nettoyer_Nom_Fichier);
}

// Namesakes of one class are told apart by their number, so that neither replaces the other's card.
QString Nom_Bulletin(const Base& base, const Bulletin& bulletin)
{
    const QString nom = Nettoyer_Nom_Fichier(bulletin.etudiant.nom);
    for (const Etudiant& autre : Lire_Etudiants(base, bulletin.classe))
        if (autre.code != bulletin.etudiant.code && Base::Egaux(Nettoyer_Nom_Fichier(autre.nom), nom))
            return QStringLiteral("%1 (%2)").arg(nom, QString::number(bulletin.etudiant.code));
    return nom;
}
}

Place Place_Fiche(const Contexte& contexte, const Fiche& fiche)
{
    QStringList matieres;
    for (const Cours& cours : Lire_Matieres(contexte.base, fiche.classe, fiche.periode))
        matieres << cours.matiere;
    return {Dossier_Classe(contexte, Dossier_Notes(contexte, fiche.periode) + "/Classes", fiche.classe),
        Nom_Distinct(fiche.cours.matiere, matieres, Nom_Sur)};
}

Place Place_Bulletin(const Contexte& contexte, const Bulletin& bulletin)
{
    return {Dossier_Classe(contexte, Dossier_Notes(contexte, bulletin.periode) + "/Etudiants", bulletin.classe),
        Nom_Bulletin(contexte.base, bulletin)};
}

QString Exporter_Fiche(const Contexte& contexte, const Fiche& fiche)
{
    const auto [dossier, nom] = Place_Fiche(contexte, fiche);
    return Modeles::Enregistrer(Remplir_Fiche(contexte, fiche), contexte, dossier, nom);
}

Classeur Remplir_Bulletin(const Contexte& contexte, const Bulletin& bulletin)
{
    Classeur classeur = Modeles::Ouvrir("BulletinSem", contexte, Classeur::Place{.haut = 14, .largeur = 115, .hauteur = hauteur_logo});
    Ecrire_Entete(classeur, contexte, bulletin.classe);
    classeur.Ecrire("B3", Pour_Le_Modele(contexte, "Bulletin de : %1").arg(bulletin.etudiant.nom));
    classeur.Ecrire("J6", Classeur::Lignes{{bulletin.etudiant.nom}, {bulletin.etudiant.code}});
    classeur.Ecrire("L9", Classeur::Lignes{{Annee_Scolaire(contexte)}, {Periode_Du_Modele(contexte, bulletin.periode)}});
    // A school's own template may do without these three.
    if (classeur.Nomme("Moyenne_Generale"))
        classeur.Ecrire("Moyenne_Generale", Valeur_De(bulletin.moyenne));
    if (classeur.Nomme("Classement_General"))
        classeur.Ecrire("Classement_General", Valeur_Rang(bulletin.rang));
    if (classeur.Nomme("Appreciation_Conseil"))
        classeur.Ecrire("Appreciation_Conseil", Pour_Le_Modele(contexte, bulletin.conseil));

    Classeur::Lignes lignes;
    for (const auto& [coefficient, releve, classe] : bulletin.resultats) {
        QVariantList ligne{coefficient, contexte.noms.Traduire_Nom(releve.Matiere, Noms::Matiere)};
        for (const Note& note : releve.marques)
            ligne << Valeur_De(note);
        ligne << Valeur_De(releve.Moy) << Valeur_Rang(releve.rang);
        for (const Note& note : classe)
            ligne << Valeur_De(note);
        lignes.push_back(ligne << Pour_Le_Modele(contexte, releve.Apprecia));
    }
    lignes.resize(std::max(lignes.size(), size_t(Bulletin::lignes_minimales)), QVariantList(Bulletin::Nb_Colonnes));
    Ecrire_Lignes(classeur, lignes, Bulletin::lignes_minimales, Bulletin::Test);
    return classeur;
}

QString Exporter_Bulletin(const Contexte& contexte, const Bulletin& bulletin)
{
    const auto [dossier, nom] = Place_Bulletin(contexte, bulletin);
    return Modeles::Enregistrer(Remplir_Bulletin(contexte, bulletin), contexte, dossier, nom);
}
}
