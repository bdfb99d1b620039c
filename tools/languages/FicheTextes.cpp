#include "tools/languages/FicheTextes.h"

#include "controls/forms/BarreEnregistrements.h"
#include "controls/forms/ChampsLies.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "program/Fenetre.h"

#include <QEvent>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QScreen>

namespace Zodarevo
{
namespace
{
constexpr int largeur_champs = 600, marge_du_bas = 33;   // pixels
}

FicheTextes::FicheTextes(const Contexte& contexte, const Forme& forme)
    : QWidget(nullptr, Forme::cadre_fixe), forme(forme), base("PROVIDER=MSDASQL;dsn=MaLangue;uid=;pwd=;"),
      fiche(new Fiche(base, forme.table, this, nullptr, forme.tri))
{
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowTitle(forme.table);
    Construire();
    attente = new Attente(this,
        {.present = [this] { return fiche->Table().En_Saisie(); },
            .enregistrer =
                [this] {
                    fiche->Ecrire();
                    return true;
                },
            .abandonner = [this] { fiche->Relire(); }});
    Preparer(this, contexte, forme.nom);
    adjustSize();
    move(screen()->availableGeometry().center() - rect().center());
}

void FicheTextes::Construire()
{
    auto* grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    int rangee = 0;
    for (const auto& [indice, colonne] : forme.champs) {
        const QString nom = Nom_Element("txtFields", indice);
        QLineEdit* champ = colonne == "Arabic" ? Cadres::Champ_Arabe(nom) : Cadres::Champ(nom);
        champ->setMinimumWidth(largeur_champs);
        fiche->Lier(champ, colonne);
        grille->addWidget(Apparence::Etiquette(Nom_Element("lblLabels", indice), colonne + ':', champ), rangee, 0);
        grille->addWidget(champ, rangee++, 1);
        premier = premier ? premier : champ;
    }
    auto* barre = new BarreEnregistrements(this,
        {
            .ajouter =
                [this] {
                    fiche->Ajouter();
                    premier->setFocus();
                },
            .mettre_a_jour = [this] { fiche->Ecrire(); },
            .supprimer =
                [this] {
                    if (Confirmer_Suppression(this, premier->text().trimmed(), {}))
                        fiche->Supprimer();
                },
            .actualiser =
                [this] {
                    if (attente->Regler())
                        fiche->Relire();
                },
            .aller = [this](int rang) { fiche->Aller(rang); },
        });
    grille->setRowMinimumHeight(rangee, Apparence::Pas);
    grille->addWidget(barre, rangee + 1, 0, 1, 2);
    const auto situer = [=, this] { barre->Montrer(fiche->Table().Rang(), fiche->Table().Nombre()); };
    connect(fiche, &Fiche::Changee, this, situer);
    connect(fiche, &Fiche::Tapee, this, situer);
    situer();
}

// Each form has its own height on the screen, so that they can be open together.
void FicheTextes::changeEvent(QEvent* evenement)
{
    if (evenement->type() == QEvent::ActivationChange && isActiveWindow()) {
        const QRect ecran = screen()->availableGeometry();
        if (forme.place == Forme::En_Haut)
            move(x(), ecran.top());
        else if (forme.place == Forme::En_Bas)
            move(x(), ecran.bottom() + 1 - marge_du_bas - frameGeometry().height());
    }
    QWidget::changeEvent(evenement);
}
}
