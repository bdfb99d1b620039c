#include "tools/languages/FenetreLangues.h"

#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "program/Fenetre.h"
#include "tools/languages/FicheTextes.h"

#include <QBoxLayout>
#include <QCloseEvent>
#include <QScreen>

namespace Zodarevo
{
namespace
{
const Forme traduction{"frmTraduction", "Traduction", "French", {{0, "French"}, {1, "Arabic"}, {2, "English"}}, Forme::En_Haut};
const Forme ressource{"frmRessource", "Ressource", "", {{0, "French"}, {2, "English"}, {3, "Arabic"}}, Forme::Au_Centre};
const Forme legendes{"frmStrings", "Strings", "ControlName",
    {{0, "ControlName"}, {1, "Value"}, {2, "Lang"}, {3, "Form"}, {4, "Index"}, {5, "Fonte"}, {6, "Posix"}, {7, "Posiy"}}, Forme::En_Bas};
}

FenetreLangues::FenetreLangues(Contexte& contexte) : QWidget(nullptr, Forme::cadre_fixe), contexte(contexte)
{
    auto* colonne = new QVBoxLayout(this);
    colonne->setSizeConstraint(QLayout::SetFixedSize);
    const auto bouton = [&](const char* nom, QPointer<QWidget>* fiche, const Forme* forme) {
        auto* commande = new KiFlaXP(nom);
        commande->setMinimumSize(180, 36);
        Relier(commande, &KiFlaXP::clicked, this, [=, this] { Montrer(*fiche, *forme); });
        colonne->addWidget(commande);
    };
    bouton("Command1", &frmTraduction, &traduction);
    bouton("Command2", &frmRessource, &ressource);
    bouton("Command3", &frmStrings, &legendes);
    Preparer(this, contexte, "Zodarevo");
}

FenetreLangues::~FenetreLangues()
{
    for (QWidget* fiche : {frmRessource, frmTraduction, frmStrings})
        delete fiche;
}

void FenetreLangues::Montrer(QPointer<QWidget>& fiche, const Forme& forme)
{
    if (!fiche || !fiche->isVisible())   // a closed one is on its way out
        fiche = new FicheTextes(contexte, forme);
    Mettre_Devant(fiche);
}

void FenetreLangues::changeEvent(QEvent* evenement)
{
    if (evenement->type() == QEvent::ActivationChange && isActiveWindow())
        move(screen()->availableGeometry().topLeft());
    QWidget::changeEvent(evenement);
}

void FenetreLangues::closeEvent(QCloseEvent* evenement)
{
    for (const QPointer<QWidget>& fiche : {frmRessource, frmTraduction, frmStrings})
        if (fiche && !fiche->close())
            return evenement->ignore();
}
}
