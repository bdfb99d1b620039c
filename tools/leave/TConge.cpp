#include "tools/leave/TConge.h"

#include "common/school/Calendrier.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "tools/leave/PlanConges.h"

#include <QApplication>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>

namespace Conges
{
namespace
{
constexpr int role_ferie = Qt::UserRole + 1;   // Qt::UserRole holds the name that is stored
}

TConge::TConge(Contexte& contexte, const QDate& date, const QString& Fete, QWidget* parent)
    : QDialog(parent), contexte(contexte), choix_conge(Nomme<QComboBox>("Combo1")), nouveau_nom(Nomme<QLineEdit>("Text1")),
      est_conge(Nomme<QRadioButton>("Option1")), est_ferie(Nomme<QRadioButton>("Option2")), annuler(new KiFlaXP("KiFlaXP2", {}, "annuler")),
      ajouter(new KiFlaXP("KiFlaXP4", {}, "ajouter"))
{
    Construire(date);
    choix_conge->addItem(Montrer_Conge(non_precise), QString::fromUtf8(non_precise));
    for (const TypeConge& type : Charger_Types(contexte.base)) {
        choix_conge->addItem(type.Nom, type.Nom);
        choix_conge->setItemData(choix_conge->count() - 1, type.Ferie, role_ferie);
    }
    annuler->setEnabled(!Fete.isEmpty());
    connect(choix_conge, &QComboBox::currentIndexChanged, this, [this] {
        annuler->setEnabled(true);
        Montrer_Genre();
    });
    if (!Fete.isEmpty())
        Prendre_Type(Fete, false);
    Choisir_Mode(false);
    Preparer_Dialogue(this, contexte, "TConge");
}

void TConge::Construire(const QDate& date)
{
    auto* Label1 = Nomme<QLabel>("Label1", Calendrier::Date_Longue(date, contexte.textes.langue));
    Label1->setFont(Apparence::Police(14, QFont::Bold));
    Apparence::Colorer(Label1, QPalette::WindowText, QColor(Couleurs::Refus));
    nouveau_nom->setMaxLength(PlanConges::longueur_nom);
    auto *KiFlaXP1 = new KiFlaXP("KiFlaXP1", {}, "valider"), *KiFlaXP3 = new KiFlaXP("KiFlaXP3", {}, "fermer");
    KiFlaXP1->Confirmer();
    ajouter->setMinimumWidth(112);   // for both its captions

    auto* grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    auto* tete = new QHBoxLayout;
    tete->addWidget(Apparence::Etiquette("Label2", {}));
    tete->addWidget(Label1, 1);
    grille->addLayout(tete, 0, 0, 1, 3);
    grille->addWidget(choix_conge, 1, 0, 1, 2);
    grille->addWidget(nouveau_nom, 1, 0, 1, 2);
    grille->addWidget(ajouter, 1, 2);
    grille->addWidget(est_conge, 2, 0);
    grille->addWidget(est_ferie, 2, 1);
    for (int colonne = 0; KiFlaXP * bouton : {KiFlaXP1, annuler, KiFlaXP3}) {
        grille->setColumnMinimumWidth(colonne, 112);
        grille->addWidget(bouton, 3, colonne++);
    }

    Relier(ajouter, &KiFlaXP::clicked, this, [this] {
        if (Mode_Nouveau)
            Valider_Nouveau();
        else
            Choisir_Mode(true);
    });
    Relier(KiFlaXP1, &KiFlaXP::clicked, this, [this] {
        if (!Mode_Nouveau || Valider_Nouveau())
            accept();
    });
    connect(annuler, &KiFlaXP::clicked, this, [this] {
        QApplication::beep();
        reject();
    });
    connect(KiFlaXP3, &KiFlaXP::clicked, this, &QDialog::reject);
}

QString TConge::Texte() const
{
    return choix_conge->currentData().toString();
}

// Selects a name. One that is new joins the list, which keeps it also when it cannot be stored.
void TConge::Prendre_Type(const QString& nom, bool ferie)
{
    for (int rang = 0; rang < choix_conge->count(); ++rang)
        if (Base::Egaux(choix_conge->itemData(rang).toString(), nom))
            return choix_conge->setCurrentIndex(rang);
    choix_conge->addItem(nom, nom);
    choix_conge->setItemData(choix_conge->count() - 1, ferie, role_ferie);
    choix_conge->setCurrentIndex(choix_conge->count() - 1);
    Messages::Proteger(isVisible() ? this : parentWidget(), [&] { Ajouter_Type(contexte.base, {nom, ferie}); });
}

void TConge::Choisir_Mode(bool nouveau)
{
    Mode_Nouveau = nouveau;
    ajouter->setText(nouveau ? Traduit("Validation") : Traduit("Nouveau"));
    choix_conge->setVisible(!nouveau);
    nouveau_nom->setVisible(nouveau);
    nouveau_nom->clear();
    est_conge->setEnabled(nouveau);
    est_ferie->setEnabled(nouveau);
    Montrer_Genre();
    (nouveau ? static_cast<QWidget*>(nouveau_nom) : choix_conge)->setFocus();
}

// False when nothing was typed; the list is back all the same.
bool TConge::Valider_Nouveau()
{
    const QString nom = nouveau_nom->text().trimmed();
    if (!nom.isEmpty())
        Prendre_Type(nom, est_ferie->isChecked());
    Choisir_Mode(false);
    return !nom.isEmpty();
}

void TConge::Montrer_Genre()
{
    (!Mode_Nouveau && choix_conge->currentData(role_ferie).toBool() ? est_ferie : est_conge)->setChecked(true);
}
}
