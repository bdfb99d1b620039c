#include "timetable/attendance/ChoixAbsents.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Traduction.h"
#include "platform/Traduction.h"

#include <QBoxLayout>
#include <QListWidget>

Abs_Ens::Abs_Ens(const Contexte& contexte, const PartAbsente::Enseignants& proposes, QWidget* parent) : QDialog(parent), proposes(proposes)
{
    setObjectName("Abs_Ens");
    setWindowTitle("Abs. Enseignant");
    Apparence::Fond_Gris(this, true);
    liste_enseignants = Nomme<QListWidget>("List1");
    for (int i = 0; i < int(proposes.size()); ++i) {
        auto* ligne = new QListWidgetItem(contexte.noms.Nom_Enseignant(proposes[size_t(i)]), liste_enseignants);
        ligne->setCheckState(Qt::Unchecked);
        ligne->setHidden(proposes[size_t(i)].isEmpty());
    }
    liste_enseignants->setFixedSize(240, 23 * 6);
    auto* ok = new KiFlaXP("Command1", "Ok", "valider");
    ok->Confirmer();
    connect(ok, &KiFlaXP::clicked, this, &QDialog::accept);

    auto* tout = new QVBoxLayout(this);
    tout->addWidget(liste_enseignants);
    tout->addWidget(ok, 0, Qt::AlignTrailing);
    Strings::Traduire_Feuille(contexte, this);
    liste_enseignants->setFocus();
}

PartAbsente::Enseignants Abs_Ens::Choisis() const
{
    std::array<bool, PartAbsente::places> coches;
    for (int i = 0; i < PartAbsente::places; ++i)
        coches[size_t(i)] = liste_enseignants->item(i)->checkState() == Qt::Checked;
    return PartAbsente::Choisir(proposes, coches);
}

std::optional<PartAbsente::Enseignants> Abs_Ens::Demander(
    const Contexte& contexte, const PartAbsente::Enseignants& proposes, bool presents, QPoint ecran, QWidget* parent)
{
    Abs_Ens fenetre(contexte, proposes, parent);
    if (presents)
        fenetre.setWindowTitle(Traduit("Présence des enseignants"));
    Apparence::Placer(&fenetre, ecran);
    if (fenetre.exec() != Accepted)
        return {};
    return fenetre.Choisis();
}
