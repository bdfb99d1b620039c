#include "controls/windows/Attente.h"

#include "controls/forms/CelluleOuverte.h"
#include "controls/forms/Tableau.h"
#include "controls/windows/Messages.h"

#include <QEvent>

namespace
{
QList<Attente*> toutes;
}

Attente::Attente(QWidget* fenetre, Travail travail) : QObject(fenetre), fenetre(fenetre), travail(std::move(travail))
{
    toutes << this;
    fenetre->installEventFilter(this);
}

Attente::~Attente()
{
    toutes.removeOne(this);
}

bool Attente::Peut_Quitter()
{
    if (travail.grille && !Fermer_Cellule(travail.grille))
        return false;
    for (Tableau* tableau : fenetre->findChildren<Tableau*>())
        tableau->Suspendre();
    if (travail.finir && !travail.finir())
        return false;
    if (!travail.present())
        return true;
    // The user must see what the question is about.
    fenetre->setWindowState(fenetre->windowState() & ~Qt::WindowMinimized);
    fenetre->raise();
    const QString garde = travail.mise_en_garde ? travail.mise_en_garde() : QString();
    return Messages::Peut_Quitter(
        fenetre, travail.enregistrer, travail.question, travail.titre, garde, travail.prudente && !garde.isEmpty());
}

bool Attente::Regler()
{
    if (!Peut_Quitter())
        return false;
    if (travail.abandonner && travail.present())
        Messages::Proteger(fenetre, travail.abandonner);
    return true;
}

bool Attente::Tout_Regler()
{
    const QList<Attente*> demandees = toutes;   // a save may close a window
    return std::ranges::all_of(demandees, [](Attente* attente) { return !toutes.contains(attente) || attente->Regler(); });
}

bool Attente::eventFilter(QObject*, QEvent* evenement)
{
    if (evenement->type() != QEvent::Close || accorde)
        return false;
    if (!Peut_Quitter()) {
        evenement->ignore();
        return true;
    }
    // With Alt + F4, a menu bar joins the filters again during the question, and Qt then hands the same event here twice.
    accorde = true;
    QMetaObject::invokeMethod(
        this, [this] { accorde = false; }, Qt::QueuedConnection);
    return false;
}
