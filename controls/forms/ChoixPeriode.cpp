#include "controls/forms/ChoixPeriode.h"

#include "common/run/Cles.h"
#include "controls/forms/Controles.h"

#include <QComboBox>
#include <QHBoxLayout>
#include <QRadioButton>

namespace
{
// By SemaineExamen.
constexpr ParLangue<const char16_t*> semaines[] = {
    {u"1ère Sem. d'Examens", u"أول أسبوع للامتحانات", u"Exam week 1"},
    {u"2ème Sem. d'Examens", u"ثاني أسبوع للامتحانات", u"Exam week 2"},
    {u"Sem. de Contrôle", u"أسبوع الفحص", u"Test week"},
};
}

ChoixPeriode::ChoixPeriode(const Contexte& contexte)
    : contexte(contexte), tranches(Calendrier::Tranches(contexte.base)), CbTranche(Nomme<QComboBox>("CbTranche")),
      Combo10(Nomme<QComboBox>("Combo10")), OpExam(Nomme<QRadioButton>("OpExam"))
{
    const int enregistree = contexte.reglages.Lire(Cles::Tranche);
    for (const Calendrier::Tranche& tranche : tranches) {
        CbTranche->addItem(tranche.Nom_Montre(contexte.textes.langue));
        if (tranche.Ident == enregistree)
            CbTranche->setCurrentIndex(CbTranche->count() - 1);
    }
    for (const auto& noms : semaines)
        Combo10->addItem(QString::fromUtf16(noms[contexte.textes.langue]));
    auto* OpEns = Nomme<QRadioButton>("OpEns");
    OpEns->setChecked(true);

    auto* rang = new QHBoxLayout(this);
    rang->setContentsMargins({});
    for (QWidget* controle : std::initializer_list<QWidget*>{CbTranche, OpEns, OpExam, Combo10})
        rang->addWidget(controle);
    Garder_Place(Combo10);
    Combo10->hide();

    connect(OpExam, &QRadioButton::toggled, Combo10, &QWidget::setVisible);
    connect(OpExam, &QRadioButton::toggled, this, &ChoixPeriode::Changee);
    for (const QComboBox* liste : {CbTranche, Combo10})
        connect(liste, &QComboBox::currentIndexChanged, this, &ChoixPeriode::Changee);
}

QString ChoixPeriode::Nom_Tirage(const QString& titre, int page) const
{
    QStringList parties{titre, CbTranche->currentText()};
    if (OpExam->isChecked())
        parties << Combo10->currentText();
    if (page > 1)
        parties << QString::number(page);
    return parties.join(" - ");
}

PeriodeMontree ChoixPeriode::Periode() const
{
    const Calendrier::Tranche tranche = tranches.empty() ? Calendrier::Tranche() : tranches[size_t(CbTranche->currentIndex())];
    const auto semaine = OpExam->isChecked() ? std::optional(SemaineExamen(Combo10->currentIndex() + 1)) : std::nullopt;
    return PeriodeMontree::Lire(contexte, tranche, semaine);
}
