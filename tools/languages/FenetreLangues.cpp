#include "tools/languages/FenetreLangues.h"

#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "program/Fenetre.h"
#include "tools/languages/FicheTextes.h"

#include <QBoxLayout>
#include <QCloseEvent>
#include <QScreen>

namespace Zodarevo
{
namespace
{
const Forme formes[] = {
    {"frmTraduction", "Traduction", "French", {{0, "French"}, {1, "Arabic"}, {2, "English"}}, Forme::En_Haut},
    {"frmRessource", "Ressource", "", {{0, "French"}, {2, "English"}, {3, "Arabic"}}, Forme::Au_Centre},
    {"frmStrings", "Strings", "ControlName",
        {{0, "ControlName"}, {1, "Value"}, {2, "Lang"}, {3, "Form"}, {4, "Index"}, {5, "Fonte"}, {6, "Posix"}, {7, "Posiy"}},
        Forme::En_Bas},
};
}

FenetreLangues::FenetreLangues(Contexte& contexte) : QWidget(nullptr, Forme::cadre_fixe), contexte(contexte)
{
    auto* colonne = new QVBoxLayout(this);
    colonne->setSizeConstraint(QLayout::SetFixedSize);
    for (int numero = 1; const Forme& forme : formes) {
        KiFlaXP* commande = Bouton_Relie(this, "Command" + QString::number(numero++), {}, [this, &forme] { Montrer(forme); });
        commande->setMinimumSize(180, 36);
        colonne->addWidget(commande);
    }
    Preparer(this, contexte, "Zodarevo");
}

FenetreLangues::~FenetreLangues()
{
    for (const auto& [forme, fiche] : fiches)
        delete fiche;
}

void FenetreLangues::Montrer(const Forme& forme)
{
    QPointer<QWidget>& fiche = fiches[&forme];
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
    for (const auto& [forme, fiche] : fiches)
        if (fiche && !fiche->close())
            return evenement->ignore();
}
}
