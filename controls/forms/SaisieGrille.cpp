#include "controls/forms/SaisieGrille.h"

#include "controls/forms/CelluleOuverte.h"
#include "controls/windows/Messages.h"

bool Valider_Saisie(QTableView* grille, TableGrille& modele, const QStringList& fusions)
{
    if (!Fermer_Cellule(grille))
        return false;
    try {
        modele.Valider(fusions);
        return true;
    } catch (const ErreurFusion& fusion) {
        grille->setCurrentIndex(modele.Refusee());
        return Confirmer_Fusion(grille, fusion) && Valider_Saisie(grille, modele, fusions + QStringList{fusion.nom});
    } catch (const Erreur&) {
        Revenir_Au_Refus(grille, modele.Refusee());
        throw;
    }
}

bool Confirmer_Fusion(QWidget* fenetre, const ErreurFusion& fusion)
{
    return Messages::Demander(fenetre->window(),
        Traduit("« %1 » existe déjà. Les séances des deux ne pourront plus être distinguées. Continuer ?").arg(fusion.nom) + '\n'
            + Traduit("L'emploi d'avant reste dans « Backup »."));
}
