#include "report/chooser/Repartiteur.h"

#include "common/run/Droits.h"
#include "common/school/Annuaire.h"
#include "common/school/Calendrier.h"
#include "common/sessions/Semestre.h"
#include "common/sessions/TypesSeance.h"
#include "platform/Traduction.h"
#include "report/chooser/Panneau.h"
#include "report/loads/Charges.h"
#include "report/loads/Realisation.h"
#include "report/main/Vocabulaire.h"

namespace Rapports
{
namespace
{
// Whether the report is the same with "Grouper" and without.
bool Degroupe(const Demande& demande)
{
    const ChoixMatieres::Lesquelles matieres = demande.matieres.lesquelles;
    return Fiche_De(demande.code).acces == Acces::Direction
        || (demande.code == Code::Matieres && (matieres == ChoixMatieres::Distribuees || matieres == ChoixMatieres::Une_Matiere));
}

// Fills one report: a method for each family of reports gives it its rows and its titles.
class Repartiteur
{
public:
    Repartiteur(const Contexte& contexte, const Demande& voulue, const Suivi& suivi) : contexte(contexte), suivi(suivi), rapport{voulue}
    {
        if (Degroupe(demande))
            generales.Grouper = false;
        // A report between two dates is not that of the semester which happens to be chosen.
        if (generales.Tranche_Choisie != 0)
            rapport.Texte_Periode = Entre_Deux_Dates()
                ? Texte_Dates()
                : Calendrier::Nom_Tranche(contexte.base, generales.Tranche_Choisie, contexte.textes.langue);
        rapport.Titre = fiche.Nom();
        rapport.Paysage = fiche.Offre(Option::Condense) && !demande.Condense;
    }

    std::optional<Rapport> Construire() &&
    {
        using enum Code;
        // clang-format off
        switch (demande.code) {
        case Tous_Enseignants: Des_Enseignants(Traduit("Liste des Enseignants")); break;
        case Permanents: Des_Enseignants(Traduit("Liste des Enseignants Permanents")); break;
        case Vacataires: Des_Enseignants(Traduit("Liste des Enseignants Vacataires")); break;
        case Contractuels: Des_Enseignants(Traduit("Liste des Enseignants Contractuels")); break;
        case Classes: D_Une_Table("Classe", Traduit("Liste des Classes") + Titre_Departement(), generales.departement); break;
        case Matieres: Des_Matieres(); break;
        case Salles: D_Une_Table("Salle", Traduit("Liste des Salles"), {}); break;
        case Charges: case Charges_Vacataires: case Charges_Permanents: case Charges_Contractuels: Des_Charges(); break;
        case Charge_Enseignant: case Charge_Vacataire: case Charge_Permanent: case Charge_Contractuel: D_Une_Charge(); break;
        case Absences_Classe: case Absences_Enseignant: Des_Absences(); break;
        case Paires_Classe: case Paires_Enseignant: Des_Paires(); break;
        case Plan_Jour: Du_Jour(); break;
        case Plan_Total: De_La_Semaine(); break;
        case Etudiants: Des_Etudiants(Liste_Etudiants(contexte, demande.nom)); break;
        case Absences_Etudiants:
            Des_Etudiants(Rapports::Absences_Etudiants(contexte, generales.departement, demande.nom, demande.periode)); break;
        case Absences_Etudiant: D_Un_Etudiant(); break;
        case Bilan_Etudiants: Du_Bilan(); break;
        case Bilan_Enseignant: De_La_Realisation(); break;
        case Notes_Classe: case Feuille_Presence: throw std::logic_error("a workbook is no report for the viewer");
        }
        // clang-format on
        if (arrete)
            return {};
        rapport.Titre = rapport.Titre.simplified();
        if (rapport.Titre_Fichier.isEmpty())
            rapport.Titre_Fichier = rapport.Titre;
        rapport.Sous_Titre = rapport.Sous_Titre.simplified();
        return std::move(rapport);
    }

private:
    QString Nommer(const QString& nom, Noms::Genre genre) const { return contexte.noms.Nom_Offert(nom, genre); }
    QString Nom_Classe(const QString& classe) const
    {
        return classe.isEmpty() ? Traduit("Toutes les Classes") : Nommer(classe, Noms::Classe);
    }

    // The reader has typed other dates than the kind of period gives: its name would not tell what is listed.
    bool Dates_Changees() const
    {
        return demande.periode != Dates_Periode(contexte, demande.sorte, demande.periode, demande.Numero_Tranche);
    }
    // The students' summary of a semester does not look at the dates.
    bool Entre_Deux_Dates() const
    {
        return fiche.Offre(Option::Dates)
            && (demande.sorte != SortePeriode::Semestre || (demande.code != Code::Bilan_Etudiants && Dates_Changees()));
    }
    QString Texte_Dates() const
    {
        const QStringList dates{Traduit("Du :"), Texte_Date(demande.periode.debut), Traduit("Au :"), Texte_Date(demande.periode.fin)};
        return dates.join(' ').simplified();
    }

    // " - Période Semaine : 28/12/2026 - 03/01/2027"
    QString Suite_Periode() const
    {
        return Dates_Changees() ? " - " + Traduit("Période %1").arg(Texte_Dates())
                                : Titre_Periode(contexte, demande.sorte, demande.periode, demande.tranche);
    }

    QString Titre_Departement() const
    {
        return generales.departement ? ' ' + Traduit("du Département %1").arg(Nom_Departement(contexte, *generales.departement))
                                     : QString();
    }

    QString Titre_Grade() const
    {
        return demande.grade.isEmpty() ? QString() : " - " + Traduit(contexte.annuaire.Obtenir_Titre_Grade(demande.grade));
    }

    // Lists and plans have their titles in capitals.
    void Titrer(const QString& titre)
    {
        rapport.Titre_Fichier = titre.simplified();
        rapport.Titre = titre.toUpper();
    }

    void Des_Enseignants(QString titre)
    {
        ChoixEnseignants choix = demande.enseignants;
        choix.statut = fiche.statut;
        choix.grade = demande.grade;
        rapport.rangees = Liste_Enseignants(contexte, generales, choix);
        rapport.Avec_Classes = choix.Avec_Classes();

        switch (choix.lesquels) {
        case ChoixEnseignants::Tous: break;
        case ChoixEnseignants::Actifs: titre = Traduit("%1 Actifs").arg(titre); break;
        case ChoixEnseignants::De_Categorie: titre = Traduit("%1 : %2").arg(titre, Nommer(choix.nom, Noms::Categorie)); break;
        case ChoixEnseignants::De_Classe: titre = Traduit("%1 : %2").arg(titre, Nom_Classe(choix.nom)); break;
        case ChoixEnseignants::De_Matiere: titre = Traduit("%1 : %2").arg(titre, Nommer(choix.nom, Noms::Matiere)); break;
        }
        titre += Titre_Grade();
        if (choix.masculin)
            titre += " - " + (*choix.masculin ? Traduit("Masculin") : Traduit("Féminin"));
        Titrer(titre + Titre_Departement());
    }

    void D_Une_Table(const QString& table, const QString& titre, const std::optional<QString>& departement)
    {
        rapport.rangees = Rangees::Lire(contexte.base, table, Condition().Egale("Département", departement), {"Nom"});
        Titrer(titre);
    }

    QString Titre_Matieres(const ChoixMatieres& choix) const
    {
        const TypesSeance types = TypesSeance::Lire(contexte.base).Traduits();
        const QString type = choix.type == 0 ? QString() : '(' + types[choix.type].nom + ')';
        switch (choix.lesquelles) {
        case ChoixMatieres::Toutes: return Traduit("Liste des Matières") + Titre_Departement();
        case ChoixMatieres::Une_Matiere: break;
        case ChoixMatieres::Enseignees: return Traduit("Liste des Matières %1 Enseignées").arg(type) + Titre_Departement();
        case ChoixMatieres::Non_Enseignees: return Traduit("Liste des Matières %1 Non Enseignées").arg(type) + Titre_Departement();
        case ChoixMatieres::Affectees: return Traduit("Liste des Matières %1 Affectées").arg(type) + Titre_Departement();
        case ChoixMatieres::Non_Affectees: return Traduit("Liste des Matières %1 Non Affectées").arg(type) + Titre_Departement();
        case ChoixMatieres::De_Categorie:
            return Traduit("Liste des Matières Enseignées à : %1").arg(Nommer(choix.nom, Noms::Categorie)) + ' ' + type;
        case ChoixMatieres::De_Classe:
            return Traduit("Liste des Matières Enseignées à : %1").arg(Nom_Classe(choix.nom)) + ' ' + type
                + (choix.nom.isEmpty() ? Titre_Departement() : QString());
        case ChoixMatieres::Distribuees:
            return Traduit("Liste des Matières (%1) Distribuées %2")
                       .arg(types[choix.type_distribue].libelle,
                           choix.selon_departement ? Nom_Departement(contexte, *choix.selon_departement)
                                                   : Nommer(choix.nom, Noms::Categorie))
                + (choix.selon_departement || choix.source == ChoixMatieres::Plan_Etudes ? QString() : Titre_Departement());
        case ChoixMatieres::D_Enseignant:
            return Traduit("Liste des Matières Enseignées par %1").arg(Nommer(choix.nom, Noms::Enseignant)) + ' ' + type;
        }
        return Traduit("Liste des Matières");
    }

    void Des_Matieres()
    {
        const ChoixMatieres& choix = demande.matieres;
        if (choix.lesquelles == ChoixMatieres::Distribuees) {
            generales.Gr_Classe = std::exchange(generales.Par_Categorie, false);
            rapport.Sous_Titre
                = QStringList{"", Traduit("Plan d'Etudes") + ' ' + Nommer(choix.nom, Noms::Categorie), Traduit("Matières")}[choix.source];
        }
        rapport.rangees = Liste_Matieres(contexte, generales, choix);
        rapport.Avec_Classes = choix.Avec_Classes();
        rapport.Intertitres = choix.lesquelles == ChoixMatieres::Distribuees || choix.lesquelles == ChoixMatieres::Une_Matiere;
        rapport.Numeroter_Lignes = !rapport.Intertitres;
        if (choix.lesquelles == ChoixMatieres::Une_Matiere)
            rapport.Sous_Titre = Nommer(choix.nom, Noms::Matiere);
        Titrer(Titre_Matieres(choix));
    }

    void Des_Charges()
    {
        rapport.rangees = Liste_Charges(contexte, generales, {fiche.statut, demande.grade, demande.Supplementaires});
        const QString choisie = rapport.Texte_Periode.isEmpty() ? Traduit("Toute l'Année") : rapport.Texte_Periode;
        if (const QString montants = Periodes_Calcul(contexte, rapport.rangees); !montants.isEmpty() && montants != choisie)
            rapport.Texte_Periode = Traduit("%1 · montants : %2").arg(choisie, montants);
        rapport.Calcul = Note_Calcul(contexte, rapport.rangees);
        if (const QStringList noms = Sans_Grade(contexte, rapport.rangees); !noms.isEmpty()) {
            rapport.Calcul += " - " + Traduit("Sans grade : %1").arg(noms.size());   // their names stand on the last page
            rapport.Note_Rapport = Traduit("Sans grade au moment du calcul, donc 0 heure : %1").arg(noms.join(", ")) + '\n'
                + Traduit("Donnez-leur un grade, puis refaites la liste des charges.");
        }
        if (rapport.rangees.lignes.empty() && contexte.base.Lire("SELECT 1 FROM `Charges` LIMIT 1").Vide())
            rapport.Note_Rapport = Note_Sans_Charge(Traduit("Aucune charge n'est calculée."));
        rapport.Paysage = true;
        const QString lesquelles = demande.Supplementaires ? " - " + Traduit("Ayant des Charges Supplémentaires") : QString();
        Titrer(rapport.Titre + lesquelles + Titre_Grade() + Titre_Departement());
    }

    void D_Une_Charge()
    {
        ChargeIndividuelle charge = Lire_Contenu(contexte, demande.nom);
        rapport.rangees = std::move(charge.rangees);
        rapport.Texte_Periode = charge.periode;   // for which the exported list was made, whichever is chosen here
        rapport.Titre = Traduit("Charge Individuelle");
        rapport.Sous_Titre = charge.Sous_Titre;
        rapport.Note_Rapport = charge.Note_Rapport;
    }

    // Whose absences are listed; the subtitle says so.
    ChoixAbsences Choisir_Absences()
    {
        QString qui = Nom_Classe(demande.nom);
        if (fiche.Par_Enseignant())
            qui = demande.nom.isEmpty() ? Traduit("Tous les Enseignants")
                                        : Traduit(contexte.noms.Titre(demande.nom)) + ' ' + Nommer(demande.nom, Noms::Enseignant);
        rapport.Sous_Titre = qui + Suite_Periode();

        QStringList noms;
        if (demande.nom.isEmpty())
            for (const Destinataire& entree : Entrees(contexte, demande))
                noms << entree.Nom;
        else
            noms << demande.nom;
        return {.qui = fiche.Par_Enseignant() ? ChoixAbsences::Enseignants : ChoixAbsences::Classes,
            .noms = noms,
            .Liste_Complete = demande.nom.isEmpty(),
            .periode = demande.periode,
            .Absences = demande.Absences,
            .Rattrapages = demande.Rattrapages,
            .DS = demande.DS,
            .Condense = demande.Condense};
    }

    void Prendre(std::optional<Rangees> rangees)
    {
        arrete = !rangees;
        if (rangees)
            rapport.rangees = std::move(*rangees);
    }

    void Titrer_Constats(bool absences, bool rattrapages, bool devoirs)
    {
        QStringList quoi;
        if (absences)
            quoi << Traduit("Absences");
        if (rattrapages)
            quoi << Traduit("Rattrapages");
        if (devoirs)
            quoi << Traduit("Devoirs Surveillés");
        const bool tous = demande.nom.isEmpty();
        const QString de_qui = fiche.Par_Enseignant() ? tous ? Traduit("%1 des Enseignants") : Traduit("%1 de l'Enseignant(e)")
            : tous ? Traduit("%1 des Classes")
                                                      : Traduit("%1 de la Classe");
        rapport.Titre = de_qui.arg(quoi.join(" / "));
        if (tous || fiche.Par_Enseignant())
            rapport.Titre += Titre_Departement();
    }

    void Des_Absences()
    {
        Prendre(Liste_Absences(contexte, generales, Choisir_Absences(), suivi));
        rapport.Intertitres = demande.Condense;
        Titrer_Constats(demande.Absences, demande.Rattrapages, demande.DS);
    }

    // Tests have no line there.
    void Des_Paires()
    {
        Prendre(Liste_Associee(contexte, generales, Choisir_Absences(), suivi));
        rapport.Intertitres = demande.nom.isEmpty();
        Titrer_Constats(true, true, false);
        rapport.Titre_Fichier = rapport.Titre + " 2C";   // the other list may be headed the same
    }

    void De_La_Realisation()
    {
        std::optional<Realisation> realisation = Calculer_Taux_Realisation(contexte, generales, Choisir_Absences(), suivi);
        arrete = !realisation;
        if (arrete)
            return;
        rapport.rangees = std::move(realisation->rangees);
        rapport.Entetes_Taux = realisation->Entetes_Taux;
        rapport.Note_Rapport = realisation->Note_Rapport;
        rapport.Titre += Titre_Departement();
        rapport.Paysage = true;
    }

    void Du_Jour()
    {
        ChoixJour choix = demande.jour;
        choix.jour = demande.periode.debut;
        rapport.rangees = Plan_Du_Jour(contexte, generales, choix);
        rapport.Sous_Titre = Nom_Du_Jour(choix.jour, contexte.textes.langue) + ' ' + Texte_Date(choix.jour);
        for (const Ligne& conge : contexte.base.Lire(
                 "SELECT `Nom` FROM `Conges` WHERE `Jour`=? AND `Nom` <> '' AND `Nom` <> 'Non'", {choix.jour.toString("dd/MM")}))
            rapport.Sous_Titre += ' ' + Calendrier::Mot_Conge(contexte.textes.langue) + ' ' + conge.Texte(0);
        if (choix.zone)
            rapport.Sous_Titre += " - " + Traduit("Zone %1").arg(*choix.zone);
        Titrer(rapport.Titre + Titre_Departement());
    }

    QString Sous_Titre_Semaine(const ChoixSemaine& choix) const
    {
        switch (choix.lesquelles) {
        case ChoixSemaine::Par_Classe: break;
        case ChoixSemaine::Par_Enseignant: return Traduit("Tous les Enseignants");
        case ChoixSemaine::De_Categorie:
            return QStringList{Traduit("Groupe de Classes"), Nommer(choix.nom, Noms::Categorie), Nommer(choix.matiere, Noms::Matiere),
                choix.type == 0 ? QString() : TypesSeance::Lire(contexte.base).Traduits()[choix.type].libelle}
                .join(' ');
        case ChoixSemaine::De_Classe: return Nom_Classe(choix.nom);
        }
        return Traduit("Toutes les Classes");
    }

    void De_La_Semaine()
    {
        rapport.rangees = Plan_Total(contexte, generales, demande.semaine);
        rapport.Sous_Titre = Sous_Titre_Semaine(demande.semaine);
        Titrer(rapport.Titre + (demande.semaine.lesquelles < ChoixSemaine::De_Categorie ? Titre_Departement() : QString()));
    }

    void Des_Etudiants(Rangees rangees)
    {
        rapport.rangees = std::move(rangees);
        rapport.Sous_Titre = Nom_Classe(demande.nom) + (fiche.Offre(Option::Dates) ? Suite_Periode() : QString());
        Titrer(rapport.Titre + (demande.nom.isEmpty() ? Titre_Departement() : QString()));
    }

    void D_Un_Etudiant()
    {
        const Etudiant& etudiant = demande.etudiant;
        if (etudiant.Nom.isEmpty())
            throw Erreur(Traduit("Cette classe n'a aucun étudiant à choisir."));
        rapport.rangees = Absences_Etudiant(contexte, demande.nom, etudiant, demande.periode);
        rapport.Titre = Traduit("Absence de:");
        rapport.Titre_Fichier = rapport.Titre + ' ' + Nom_Classe(demande.nom);   // another one may have a namesake
        rapport.Sous_Titre = etudiant.Nom_Entier() + Suite_Periode();
    }

    void Du_Bilan()
    {
        ChoixBilan choix = demande.bilan;
        choix.classe = demande.nom;
        if (Entre_Deux_Dates()) {
            choix.periode = demande.periode;
            rapport.Texte_Periode = Texte_Dates();
        }
        Bilan bilan = Bilan_Etudiants(contexte, generales, choix);
        rapport.rangees = std::move(bilan.rangees);
        for (const QString& matiere : bilan.Matieres_Bilan)
            rapport.Matieres_Bilan << contexte.noms.Traduire_Nom(matiere, Noms::Matiere);
        rapport.Paysage = choix.Noms_Matieres;   // a name over each column
        rapport.Note_Rapport = bilan.Note_Rapport;
        rapport.Sous_Titre = Nom_Classe(demande.nom);
    }

    const Contexte& contexte;
    const Suivi& suivi;
    Rapport rapport;
    const Demande& demande = rapport.demande;
    Generales& generales = rapport.demande.generales;
    const Fiche& fiche = Fiche_De(demande.code);
    bool arrete = false;
};

// The values go, not only their columns: the viewer offers every column, and exports what it holds.
void Cacher_Le_Prive(const Contexte& contexte, Code code, Rangees& rangees)
{
    QStringList colonnes = Droits::colonnes_privees;
    if (code == Code::Absences_Etudiants || code == Code::Absences_Etudiant)
        colonnes << "Ident";   // an absence names its student by his identity number
    std::vector<int> privees;
    for (const QString& colonne : std::as_const(colonnes))
        if (const int position = rangees.Colonne(colonne); position >= 0)
            privees.push_back(position);
    const bool enseignants = rangees.Colonne("CIN") >= 0;
    if (privees.empty() || (!enseignants && Droits::Voit_Les_Etudiants(contexte)))
        return;
    const int nom = enseignants ? rangees.Colonne("Nom") : -1;   // no student is the teacher of the same name
    bool rien = !Droits::Voit_Le_Prive(contexte);
    for (QVariantList& ligne : rangees.lignes) {
        if (Droits::Voit_Le_Prive(contexte, nom < 0 ? QString() : ligne[nom].toString())) {
            rien = false;
            continue;
        }
        for (const int colonne : privees)
            ligne[colonne] = {};
    }
    if (rien)
        rangees.fermees = {privees.begin(), privees.end()};
}

void Verifier_Demande(const Contexte& contexte, const Demande& demande)
{
    Verifier_Droit(contexte, demande.code);
    const Fiche& fiche = Fiche_De(demande.code);
    if ((fiche.liste == Liste::Classes || fiche.liste == Liste::Enseignants) && demande.nom.isEmpty())
        throw Erreur(Traduit("La liste est vide"));
    if (fiche.Offre(Option::Dates) && demande.periode.fin < demande.periode.debut)
        throw Erreur(Traduit("La période du rapport finit avant de commencer."));
}
}

std::optional<Rapport> Construire_Rapport(const Contexte& contexte, const Demande& demande, const Suivi& suivi)
{
    Verifier_Demande(contexte, demande);
    std::optional<Rapport> rapport = Repartiteur(contexte, demande, suivi).Construire();
    if (!rapport)
        return {};
    Cacher_Le_Prive(contexte, demande.code, rapport->rangees);
    if (demande.acheminement.De_La_Fiche)
        rapport->demande.acheminement.adresse = contexte.annuaire.Enseignant(demande.nom).value_or(FicheEnseignant()).Email;
    return rapport;
}

Tirage Tirer_Classeurs(const Contexte& contexte, const Demande& demande, const Suivi& suivi)
{
    Verifier_Demande(contexte, demande);
    Generales generales = demande.generales;
    generales.Grouper = false;
    const Acheminement& vers = demande.acheminement;
    const Destination destination = !vers.Auto_Impression ? Destination::Classeur
        : vers.En_PDF                                     ? Destination::PDF
                                                          : Destination::Imprimante;
    return demande.code == Code::Notes_Classe ? Notes_Classe(contexte, generales, demande.nom, demande.periode.debut, destination, suivi)
                                              : Feuille_Presence(contexte, generales, demande.periode.debut, destination, suivi);
}
}
