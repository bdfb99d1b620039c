#include "timetable/attendance/ChoixAbsents.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Traduction.h"
#include "platform/Traduction.h"
#include "timetable/attendance/Bascule.h"
#include "timetable/attendance/FrappeNoms.h"

#include <QBoxLayout>
#include <QListWidget>

Abs_Ens::Abs_Ens(const Contexte& contexte, const QStringList& proposes, const QStringList& notes, QWidget* parent)
    : QDialog(parent), proposes(proposes)
{
    setObjectName("Abs_Ens");
    setWindowTitle("Abs. Enseignant");
    Apparence::Fond_Gris(this, true);
    liste_enseignants = Nomme<QListWidget>("List1");
    liste_enseignants->setItemDelegate(new Bascule(liste_enseignants));
    new FrappeNoms(liste_enseignants);
    for (const QString& enseignant : proposes) {
        auto* ligne = new QListWidgetItem(contexte.noms.Nom_Enseignant(enseignant), liste_enseignants);
        const bool note = notes.contains(enseignant);
        ligne->setCheckState(note ? Qt::Checked : Qt::Unchecked);
        if (note && !contexte.utilisateur.Corrige())
            ligne->setFlags(Qt::ItemIsSelectable);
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

QStringList Abs_Ens::Choisis() const
{
    QStringList choisis;
    for (int i = 0; i < liste_enseignants->count(); ++i)
        if (liste_enseignants->item(i)->checkState() == Qt::Checked)
            choisis << proposes[i];
    return choisis;
}

std::optional<QStringList> Abs_Ens::Demander(
    const Contexte& contexte, const QStringList& proposes, const QStringList& notes, bool presents, QWidget* parent)
{
    Abs_Ens fenetre(contexte, proposes, notes, parent);
    if (presents)
        fenetre.setWindowTitle(Traduit("Présences"));
    Apparence::Placer(&fenetre, QCursor::pos());
    if (fenetre.exec() != Accepted)
        return {};
    return fenetre.Choisis();
}
