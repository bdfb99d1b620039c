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
    : QDialog(parent), contexte(contexte), Combo1(Nomme<QComboBox>("Combo1")), Text1(Nomme<QLineEdit>("Text1")),
      Option1(Nomme<QRadioButton>("Option1")), Option2(Nomme<QRadioButton>("Option2")), KiFlaXP2(new KiFlaXP("KiFlaXP2", {}, "annuler")),
      KiFlaXP4(new KiFlaXP("KiFlaXP4", {}, "ajouter"))
{
    Construire(date);
    Combo1->addItem(Montrer_Conge(non_precise), QString::fromUtf8(non_precise));
    for (const TypeConge& type : Charger_Types(contexte.base)) {
        Combo1->addItem(type.Nom, type.Nom);
        Combo1->setItemData(Combo1->count() - 1, type.Ferie, role_ferie);
    }
    KiFlaXP2->setEnabled(!Fete.isEmpty());
    connect(Combo1, &QComboBox::currentIndexChanged, this, [this] {
        KiFlaXP2->setEnabled(true);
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
    Text1->setMaxLength(PlanConges::longueur_nom);
    auto *KiFlaXP1 = new KiFlaXP("KiFlaXP1", {}, "valider"), *KiFlaXP3 = new KiFlaXP("KiFlaXP3", {}, "fermer");
    KiFlaXP1->Confirmer();
    KiFlaXP4->setMinimumWidth(112);   // for both its captions

    auto* grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    auto* tete = new QHBoxLayout;
    tete->addWidget(Apparence::Etiquette("Label2", {}));
    tete->addWidget(Label1, 1);
    grille->addLayout(tete, 0, 0, 1, 3);
    grille->addWidget(Combo1, 1, 0, 1, 2);
    grille->addWidget(Text1, 1, 0, 1, 2);
    grille->addWidget(KiFlaXP4, 1, 2);
    grille->addWidget(Option1, 2, 0);
    grille->addWidget(Option2, 2, 1);
    for (int colonne = 0; KiFlaXP * bouton : {KiFlaXP1, KiFlaXP2, KiFlaXP3}) {
        grille->setColumnMinimumWidth(colonne, 112);
        grille->addWidget(bouton, 3, colonne++);
    }

    Relier(KiFlaXP4, &KiFlaXP::clicked, this, [this] {
        if (Mode_Nouveau)
            Valider_Nouveau();
        else
            Choisir_Mode(true);
    });
    Relier(KiFlaXP1, &KiFlaXP::clicked, this, [this] {
        if (!Mode_Nouveau || Valider_Nouveau())
            accept();
    });
    connect(KiFlaXP2, &KiFlaXP::clicked, this, [this] {
        QApplication::beep();
        reject();
    });
    connect(KiFlaXP3, &KiFlaXP::clicked, this, &QDialog::reject);
}

QString TConge::Texte() const
{
    return Combo1->currentData().toString();
}

// Selects a name. One that is new joins the list, which keeps it also when it cannot be stored.
void TConge::Prendre_Type(const QString& nom, bool ferie)
{
    for (int rang = 0; rang < Combo1->count(); ++rang)
        if (Base::Egaux(Combo1->itemData(rang).toString(), nom))
            return Combo1->setCurrentIndex(rang);
    Combo1->addItem(nom, nom);
    Combo1->setItemData(Combo1->count() - 1, ferie, role_ferie);
    Combo1->setCurrentIndex(Combo1->count() - 1);
    Messages::Proteger(isVisible() ? this : parentWidget(), [&] { Ajouter_Type(contexte.base, {nom, ferie}); });
}

void TConge::Choisir_Mode(bool nouveau)
{
    Mode_Nouveau = nouveau;
    KiFlaXP4->setText(nouveau ? Traduit("Validation") : Traduit("Nouveau"));
    Combo1->setVisible(!nouveau);
    Text1->setVisible(nouveau);
    Text1->clear();
    Option1->setEnabled(nouveau);
    Option2->setEnabled(nouveau);
    Montrer_Genre();
    (nouveau ? static_cast<QWidget*>(Text1) : Combo1)->setFocus();
}

// False when nothing was typed; the list is back all the same.
bool TConge::Valider_Nouveau()
{
    const QString nom = Text1->text().trimmed();
    if (!nom.isEmpty())
        Prendre_Type(nom, Option2->isChecked());
    Choisir_Mode(false);
    return !nom.isEmpty();
}

void TConge::Montrer_Genre()
{
    (!Mode_Nouveau && Combo1->currentData(role_ferie).toBool() ? Option2 : Option1)->setChecked(true);
}
}
