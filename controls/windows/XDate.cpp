#include "controls/windows/XDate.h"

#include "common/school/Etablissement.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Mois.h"
#include "controls/windows/Traduction.h"

#include <QBoxLayout>

XDate::XDate(const Contexte& contexte, const QDate& date_semaine, QWidget* parent) : QDialog(parent, Qt::Dialog), date(date_semaine)
{
    setObjectName("XDate");
    setWindowTitle("Semaine Actuelle");
    const int premier_jour = contexte.etablissement.Premier_Jour;
    calendrier = new Mois(premier_jour, Mois::Semaine_Du_Jour);
    calendrier->setObjectName("MonthView1");
    calendrier->setMinimumSize(280, 220);
    if (date_semaine.isValid())
        calendrier->setSelectedDate(date_semaine);
    connect(calendrier, &QCalendarWidget::selectionChanged, this,
        [this, premier_jour] { date = Debut_Semaine(calendrier->selectedDate(), premier_jour); });
    connect(calendrier, &QCalendarWidget::activated, this, &QDialog::accept);

    auto* ok = new KiFlaXP("CmdOK", "OK", "valider");
    ok->Confirmer();
    connect(ok, &KiFlaXP::clicked, this, &QDialog::accept);
    auto* annuler = new KiFlaXP("CmdCancel", "Annuler", "annuler");
    connect(annuler, &KiFlaXP::clicked, this, &QDialog::reject);

    auto* tout = new QVBoxLayout(this);
    tout->setContentsMargins(8, 8, 8, 8);
    tout->setSizeConstraint(QLayout::SetFixedSize);
    tout->addWidget(calendrier);
    auto* boutons = new QHBoxLayout;
    boutons->addWidget(ok);
    boutons->addWidget(annuler);
    tout->addLayout(boutons);

    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Window, QColor(Mois::noir));
    setPalette(couleurs);
    Strings::Traduire_Feuille(contexte, this);
    calendrier->setFocus();
}
