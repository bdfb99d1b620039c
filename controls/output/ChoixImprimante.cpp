#include "controls/output/ChoixImprimante.h"

#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "platform/Imprimantes.h"
#include "platform/Traduction.h"

#include <QComboBox>
#include <QDialog>
#include <QDialogButtonBox>
#include <QFormLayout>

void Choisir_Imprimante(Contexte& contexte, QWidget* fenetre, const QString& titre, QPageLayout::Orientation* orientation)
{
    const QStringList noms = Imprimantes::Noms();
    if (noms.isEmpty())
        return Messages::Avertir(fenetre, Traduit("Aucune imprimante n'est installée."));
    QDialog dialogue(fenetre);
    dialogue.setObjectName("Choix_Imprimante");
    dialogue.setWindowTitle(titre);
    QComboBox imprimante, sens;
    imprimante.addItems(noms);
    imprimante.setCurrentText(Imprimantes::Trouver(contexte.reglages.Lire(Imprimantes::Choisie)));
    sens.addItems({Traduit("Portrait"), Traduit("Paysage")});
    QDialogButtonBox boutons(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    QObject::connect(&boutons, &QDialogButtonBox::accepted, &dialogue, &QDialog::accept);
    QObject::connect(&boutons, &QDialogButtonBox::rejected, &dialogue, &QDialog::reject);
    auto* lignes = new QFormLayout(&dialogue);
    lignes->addRow(Traduit("%1 :").arg(Traduit("Imprimante")), &imprimante);
    if (orientation) {
        sens.setCurrentIndex(*orientation);
        lignes->addRow(Traduit("%1 :").arg(Traduit("Orientation")), &sens);
    }
    lignes->addRow(&boutons);
    if (dialogue.exec() != QDialog::Accepted)
        return;
    contexte.reglages.Ecrire(Imprimantes::Choisie, imprimante.currentText());
    if (orientation)
        *orientation = QPageLayout::Orientation(sens.currentIndex());
}
