#include "exam/main/XDateExamen.h"

#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Mois.h"
#include "exam/window/ExamensMontres.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"

#include <QAbstractItemView>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QShortcut>

namespace Vodura
{
XDateExamen::XDateExamen(const Contexte& contexte, const DatesExamens& dates, SemaineExamen montree,
    std::function<void(const DatesExamens&)> enregistrer, QWidget* parent)
    : QDialog(parent), Dates(dates)
{
    setWindowTitle("Dates des Examens");
    auto* Label1 = Nomme<QLabel>("Label1", "Semaine:");
    Apparence::Colorer(Label1, QPalette::WindowText, Qt::white);
    auto* CbSem = Nomme<QComboBox>("CbSem");
    CbSem->addItems(Noms_Semaines());
    CbSem->setCurrentIndex(int(montree) - 1);
    constexpr int lundi = 0;
    auto* MonthView1 = Nomme<Mois>("MonthView1", lundi, Mois::Depuis_Le_Jour);
    MonthView1->setMinimumSize(280, 220);
    MonthView1->setSelectedDate(Dates[montree]);
    connect(CbSem, &QComboBox::currentIndexChanged, this, [=, this](int rang) { MonthView1->setSelectedDate(Dates.debuts[size_t(rang)]); });
    const auto retenir = [=, this] { Dates.debuts[size_t(CbSem->currentIndex())] = MonthView1->selectedDate(); };
    connect(MonthView1, &Mois::selectionChanged, this, retenir);
    connect(MonthView1, &Mois::clicked, this, retenir);   // for a week without a date, the day that is marked already

    auto* CmdOK = new KiFlaXP("CmdOK", "OK", "valider");
    CmdOK->Confirmer();
    Relier(CmdOK, &KiFlaXP::clicked, this, [this, &textes = contexte.textes, dates, enregistrer = std::move(enregistrer)] {
        const QString ensemble = Dire_Ensemble(dates);
        if (!ensemble.isEmpty() && !Messages::Demander(this, ensemble + '\n' + Traduit("Faut-il le faire quand même ?")))
            return;
        enregistrer(Dates);
        accept();
    });
    // The days keep Enter for themselves, and tell of it as of a double click, which must not close: there are four weeks to choose.
    auto* entree = new QShortcut(MonthView1->findChild<QAbstractItemView*>());
    entree->setKeys({Qt::Key_Return, Qt::Key_Enter});
    entree->setContext(Qt::WidgetShortcut);
    connect(entree, &QShortcut::activated, CmdOK, &KiFlaXP::click);
    auto* CmdCancel = new KiFlaXP("CmdCancel", "Annuler", "annuler");
    connect(CmdCancel, &KiFlaXP::clicked, this, &QDialog::reject);

    auto* semaine = new QHBoxLayout;
    semaine->addWidget(Label1);
    semaine->addWidget(CbSem, 1);
    auto* boutons = new QHBoxLayout;
    boutons->addWidget(CmdOK);
    boutons->addWidget(CmdCancel);
    auto* fond = new QWidget;   // stays black inside a skin's frame
    fond->setAutoFillBackground(true);
    Apparence::Colorer(fond, QPalette::Window, Mois::noir);
    auto* tout = new QVBoxLayout(fond);
    tout->setContentsMargins(Apparence::Marge, Apparence::Marge, Apparence::Marge, Apparence::Marge);
    tout->addLayout(semaine);
    tout->addWidget(MonthView1);
    tout->addLayout(boutons);
    auto* cadre = new QVBoxLayout(this);
    cadre->setContentsMargins(0, 0, 0, 0);
    cadre->setSizeConstraint(QLayout::SetFixedSize);
    cadre->addWidget(fond);
    Preparer(this, contexte, "XDateExamen", {}, false);
    MonthView1->setFocus();
}

QString XDateExamen::Dire_Ensemble(const DatesExamens& avant) const
{
    const QStringList noms = Noms_Semaines();
    for (size_t une = 0; une < Dates.debuts.size(); ++une)
        for (size_t autre = une + 1; autre < Dates.debuts.size(); ++autre)
            if (Examens::Meme_Semaine(Dates.debuts[une], Dates.debuts[autre])
                && (Dates.debuts[une] != avant.debuts[une] || Dates.debuts[autre] != avant.debuts[autre]))
                return Traduit("Ces deux semaines auraient des jours communs : %1 et %2").arg(noms[int(une)], noms[int(autre)]);
    return {};
}
}
