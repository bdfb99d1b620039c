#include "tools/import/Frmremplace.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Traduction.h"

#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>

namespace Import
{
Frmremplace::Frmremplace(const Contexte& contexte, QWidget* parent, QStringList colonne)
    : QDialog(parent), Combo1(Nomme<QComboBox>("Combo1")), Text1(Nomme<QLineEdit>("Text1"))
{
    setObjectName("Frmremplace");
    colonne.removeAll(QString());
    Combo1->setEditable(true);
    Combo1->setInsertPolicy(QComboBox::NoInsert);
    Combo1->setCompleter(nullptr);   // it would change the letter case of what is typed
    Combo1->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    Combo1->setMinimumWidth(240);
    Combo1->addItems(colonne);

    auto* Command1 = new KiFlaXP("Command1", {}, "valider");
    auto* Command2 = new KiFlaXP("Command2", {}, "annuler");
    connect(Command1, &KiFlaXP::clicked, this, &QDialog::accept);
    connect(Command2, &KiFlaXP::clicked, this, &QDialog::reject);

    auto* grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    grille->addWidget(Apparence::Etiquette("Label1", {}, Combo1), 0, 0);
    grille->addWidget(Combo1, 0, 1, 1, 2);
    grille->addWidget(Apparence::Etiquette("Label2", {}, Text1), 1, 0);
    grille->addWidget(Text1, 1, 1, 1, 2);
    grille->addWidget(Command1, 2, 1);
    grille->addWidget(Command2, 2, 2);
    Command1->Confirmer();
    Strings::Traduire_Feuille(contexte, this);
}

QString Frmremplace::Cherche() const
{
    return Combo1->currentText();
}

QString Frmremplace::Remplacant() const
{
    return Text1->text();
}
}
