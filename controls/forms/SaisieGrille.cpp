#include "controls/forms/SaisieGrille.h"

#include "controls/forms/CelluleOuverte.h"
#include "controls/windows/Messages.h"

#include <QHeaderView>
#include <QKeyEvent>

namespace
{
constexpr int hauteur_ligne = 26, largeur_numeros = 38;
}

GrilleTable::GrilleTable(TableGrille& modele)
{
    setObjectName("grdDataGrid");
    setModel(&modele);
    setAlternatingRowColors(true);
    setWordWrap(false);
    setTabKeyNavigation(false);
    horizontalHeader()->setHighlightSections(false);
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setDefaultSectionSize(hauteur_ligne);
    verticalHeader()->setMinimumWidth(largeur_numeros);
    verticalHeader()->setDefaultAlignment(Qt::AlignCenter);
}

QModelIndex GrilleTable::moveCursor(CursorAction mouvement, Qt::KeyboardModifiers touches)
{
    if (mouvement == MoveNext || mouvement == MovePrevious)
        return Case_Suivante(currentIndex(), mouvement == MoveNext ? 1 : -1);
    return QTableView::moveCursor(mouvement, touches);
}

// A box to tick needs no editor: Tab goes on from there, too.
void GrilleTable::currentChanged(const QModelIndex& courante, const QModelIndex& quittee)
{
    setTabKeyNavigation(courante.flags() & Qt::ItemIsUserCheckable);
    QTableView::currentChanged(courante, quittee);
}

void GrilleTable::keyPressEvent(QKeyEvent* evenement)
{
    const int touche = evenement->key();
    const bool entree = touche == Qt::Key_Return || touche == Qt::Key_Enter;
    const bool remplace = touche == Qt::Key_Delete || touche == Qt::Key_Backspace || evenement->matches(QKeySequence::Paste);
    if ((!remplace && !entree) || state() == EditingState || !(currentIndex().flags() & Qt::ItemIsEditable))
        QTableView::keyPressEvent(evenement);
    else
        edit(currentIndex(), remplace ? AnyKeyPressed : EditKeyPressed, evenement);   // the field gets the key, too, with its text selected
}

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
    return Messages::Demander(
        fenetre->window(), fusion.Texte() + '\n' + Traduit("L'emploi d'avant reste dans « Backup ».") + ' ' + Traduit("Continuer ?"));
}
