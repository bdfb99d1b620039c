#include "tools/occupation/Absences.h"

#include "common/run/Numerotes.h"
#include "common/school/Repertoire.h"
#include "platform/Traduction.h"

namespace Zedara
{
namespace
{

// Only the part that is held in this room, with its first teacher.
Seine Part_Absente(const Occupant& occupant, const QString& salle)
{
    const int bloc = occupant.blocs.front();
    Seine absente;
    absente.Poser_Bloc(bloc, {occupant.Matiere_Case(), salle, {occupant.Enseignant_Case()}});
    absente.Poser_Horaire(occupant.horaire);
    absente.Poser_Commune(occupant.seine.Est_Commune());
    if (occupant.examen)
        return absente;
    absente.Poser_Forme(occupant.seine.Forme().code);
    absente.Poser_Type(occupant.seine.Numero_Type());
    if (occupant.En_Semaine_B())
        absente.Poser_Type_B(occupant.Type_Case());
    return absente;
}
}

Absences::Absences(Contexte& contexte, const Planche& planche)
    : contexte(contexte), pointages(contexte.base, contexte.utilisateur.Niveau()), date(planche.date),
      tranche(planche.periode.tranche.Ident)
{
}

void Absences::Verifier_Droit() const
{
    if (!contexte.Peut_Saisir(true) || !contexte.utilisateur.Pointe())
        throw Erreur(Traduit("Votre privilège ne permet pas de noter absences et présences : voyez l'administrateur."));
}

void Absences::Clic_Absence(const Case& une, bool classes, bool etudiants)
{
    Verifier_Droit();
    contexte.base.Transaction([&] {
        const bool retirer_classes = une.Est_Notee(&Occupant::Enseignant_Absent);
        const bool retirer_etudiants = une.Est_Notee(&Occupant::absence_etudiants);
        if (((classes && retirer_classes) || (etudiants && retirer_etudiants)) && !contexte.utilisateur.Corrige())
            throw Erreur(contexte.textes.Texte(Numerote::Retrait_Interdit));
        for (const Occupant& occupant : une.occupants) {
            if (etudiants && !retirer_etudiants)
                pointages.Noter_Classe_Entiere(Seance(occupant));
            else if (etudiants && occupant.absence_etudiants)
                pointages.Oublier_Classe_Entiere(Seance(occupant));
            if (classes && !retirer_classes)
                Noter_Absence_Classe(occupant, une.salle);
            else if (classes && occupant.Enseignant_Absent())
                Oublier_Absence_Classe(occupant);
        }
    });
}

SeancePointee Absences::Seance(const Occupant& occupant) const
{
    return {occupant.classe, occupant.Matiere_Case(), occupant.position, date, occupant.horaire, tranche};
}

void Absences::Noter_Absence_Classe(const Occupant& occupant, const QString& salle)
{
    if (!pointages.Noter_Absence_Groupe(Seance(occupant), occupant.seine, Part_Absente(occupant, salle), occupant.blocs.front()))
        throw Erreur(Traduit("La présence de %1 est notée pour cette séance : il ne peut pas être absent.")
                         .arg(contexte.noms.Nom_Enseignant(occupant.Enseignant_Case())));
}

// Only of those that the user has seen.
void Absences::Oublier_Absence_Classe(const Occupant& occupant)
{
    const SeancePointee seance = Seance(occupant);
    const Seine notee = pointages.Lire_Absence(seance, occupant.seine).value_or(Seine());
    for (const int bloc : occupant.blocs)
        for (const QString& nom : notee.Lire_Bloc(bloc).enseignants)
            if (!nom.isEmpty() && !Contient(occupant.Absents(), nom))
                throw Erreur(Dire_Place_Modifiee(Dire_Place(contexte, occupant.classe, occupant.position)));
    pointages.Oublier_Absence_Groupes(seance, occupant.seine, occupant.blocs);
}
}
