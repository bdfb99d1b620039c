#include "timetable/loads/Honoraires.h"

#include "common/output/Entete.h"
#include "common/output/Modeles.h"
#include "common/run/Cles.h"
#include "common/school/Calendrier.h"
#include "platform/Traduction.h"
#include "timetable/loads/FicheImprimee.h"
#include "timetable/loads/TextesCharge.h"

#include <algorithm>

namespace
{
constexpr int premiere_ligne = 10;
constexpr int places_releve = 3;
constexpr int sous_les_taux = 3;        // rows down to the signatures, where the printed part ends
constexpr int seances_avec_somme = 3;   // the amounts never stand on a page without a session

const Classeur::Place place_logo{.cellule = "B1", .gauche = 10, .largeur = 72, .hauteur = 60};

struct Variante
{
    const char* modele;
    int places;   // for sessions
    int ligne_taux;
};
constexpr Variante courte{"Memoire_Honoraire", 28, 46}, longue{"Memoire_HonoraireD", 101, 119};

// The grade's rate is that of a weekly hour over the year.
QVariantList Taux_Horaires(const Contexte& contexte, const DossierCharge& dossier, const FicheImprimee& fiche)
{
    const FicheGrade& grade = dossier.grade;
    const int par_periode = contexte.reglages.Lire(Cles::Nbr_Semaines);
    const int semaines = par_periode * Calendrier::Periodes_De_L_Annee(Calendrier::Tranches(contexte.base), par_periode);
    const double annuels[] = {grade.Taux_HC, grade.Taux_HTD, grade.Taux_HTP};
    QVariantList taux;
    for (size_t genre = 0; genre < fiche.taux.size(); ++genre)
        taux << (fiche.taux[genre].isValid() || semaines <= 0 ? fiche.taux[genre] : QVariant(annuels[genre] / semaines));
    return taux;
}

std::optional<QRgb> Couleur(SeanceTenue::Marque marque)
{
    switch (marque) {
    case SeanceTenue::Absent:
    case SeanceTenue::Classe_Absente: return qRgb(255, 196, 136);
    case SeanceTenue::Rattrapage: return qRgb(200, 200, 200);
    case SeanceTenue::Rattrapage_Sans_Classe: return qRgb(247, 235, 155);
    default: return {};
    }
}

// By date, whether planned or made up.
void Ecrire_Seances(Classeur& classeur, Releve releve, const Contexte& contexte)
{
    std::ranges::stable_sort(releve, {}, [](const SeanceTenue& s) { return std::pair(s.date, s.horaire.debut); });
    const Libelles libelles(contexte);
    Classeur::Lignes lignes;
    for (const SeanceTenue& s : releve) {
        if (const std::optional<QRgb> couleur = Couleur(s.marque))
            classeur.Colorer(QStringLiteral("C%1:L%1").arg(premiere_ligne + lignes.size()), *couleur);
        lignes.push_back({s.date, s.Matiere(contexte.noms), Ecourter_Classes(s.Classe(libelles)), Texte_Minutes(s.horaire.debut),
            Texte_Minutes(s.horaire.fin()), s.Heures(), s.conversion.C, s.conversion.TD, s.conversion.TP, Traduit(s.Texte_Marque())});
    }
    classeur.Ecrire(QStringLiteral("C%1").arg(premiere_ligne), lignes);
}

// What the memo and the statement begin with.
void Ecrire_Tete(Classeur& classeur, const Contexte& contexte, const FicheImprimee& fiche, const std::optional<Intervalle>& dates)
{
    const Entete entete = Entete::Lire(contexte);
    classeur.Ecrire("D1", Classeur::Lignes{{entete.Universite}, {entete.Etablissement}});
    classeur.Ecrire("D5", fiche.titres.Titre);
    if (dates) {
        classeur.Ecrire("D4", Calendrier::Date_Longue(dates->debut, contexte.textes.langue));
        classeur.Ecrire("F4", Calendrier::Date_Longue(dates->fin, contexte.textes.langue));
    }
}
}

Classeur Generer_Releve(const Contexte& contexte, const QString& enseignant, const Releve& releve, const Intervalle& dates)
{
    Classeur classeur = Modeles::Ouvrir("Releve_Seances", contexte, place_logo);
    const FicheImprimee fiche = FicheImprimee::Lire(contexte, enseignant);
    Ecrire_Tete(classeur, contexte, fiche, dates);
    classeur.Ecrire("D6", fiche.titres.Detail);
    classeur.Inserer_Lignes("C11:L11", int(releve.size()) - places_releve);
    Ecrire_Seances(classeur, releve, contexte);
    return classeur;
}

Repartition Taux_Payes(const Contexte& contexte, const DossierCharge& dossier)
{
    const QVariantList taux = Taux_Horaires(contexte, dossier, FicheImprimee::Lire(contexte, dossier.nom));
    return {taux[0].toDouble(), taux[1].toDouble(), taux[2].toDouble()};
}

Classeur Generer_Memoire_Honoraire(
    const Contexte& contexte, const DossierCharge& dossier, const Releve& releve, const std::optional<Intervalle>& dates)
{
    const FicheImprimee fiche = FicheImprimee::Lire(contexte, dossier.nom);
    const int nombre = int(releve.size());
    const Variante variante = nombre <= courte.places ? courte : longue;
    Classeur classeur = Modeles::Ouvrir(variante.modele, contexte, place_logo);
    Ecrire_Tete(classeur, contexte, fiche, dates);
    classeur.Ecrire("F6", fiche.titres.Detail);
    classeur.Ecrire("F5", fiche.Cin);
    classeur.Ecrire("H5", fiche.Tel);
    const QVariantList taux = Taux_Horaires(contexte, dossier, fiche);
    classeur.Ecrire(QStringLiteral("D%1").arg(variante.ligne_taux), Classeur::Lignes{taux});

    // A statement that is longer still would run over the rates and out of the sums: rows are added inside their range.
    classeur.Inserer_Lignes("C12:L12", nombre - variante.places);
    if (nombre > courte.places && nombre < variante.places)
        classeur.Masquer_Lignes(premiere_ligne + nombre, premiere_ligne + variante.places - 1);
    Ecrire_Seances(classeur, releve, contexte);
    if (nombre > courte.places)
        classeur.Garder_Ensemble(
            premiere_ligne + nombre - seances_avec_somme, variante.ligne_taux + std::max(0, nombre - variante.places) + sous_les_taux);
    return classeur;
}
