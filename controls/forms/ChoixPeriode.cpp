#include "controls/forms/ChoixPeriode.h"

#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "platform/Nombres.h"

#include <QComboBox>
#include <QHBoxLayout>
#include <QRadioButton>

#include <algorithm>
#include <span>

namespace
{
// By SemaineExamen. Few schools have the last one: it is offered to who comes from there.
constexpr ParLangue<const char16_t*> semaines[] = {
    {u"1ère Sem. d'Examens", u"أول أسبوع للامتحانات", u"Exam week 1"},
    {u"2ème Sem. d'Examens", u"ثاني أسبوع للامتحانات", u"Exam week 2"},
    {u"Sem. de Contrôle", u"أسبوع الفحص", u"Test week"},
    {u"2ème Sem. de Contrôle", u"ثاني أسبوع للفحص", u"Test week 2"},
};
}

ChoixPeriode::ChoixPeriode(const Contexte& contexte)
    : contexte(contexte), tranches(Calendrier::Tranches(contexte.base)), semestre(Nomme<QComboBox>("CbTranche")),
      semaine_examens(Nomme<QComboBox>("Combo10")), examens(Nomme<QRadioButton>("OpExam"))
{
    const int enregistree = contexte.reglages.Lire(Cles::Tranche);
    for (const Calendrier::Tranche& tranche : tranches) {
        semestre->addItem(tranche.Nom_Montre(contexte.textes.langue));
        if (tranche.Ident == enregistree)
            semestre->setCurrentIndex(semestre->count() - 1);
    }
    for (const auto& noms : std::span(semaines).first(3))
        semaine_examens->addItem(QString::fromUtf16(noms[contexte.textes.langue]));
    auto* OpEns = Nomme<QRadioButton>("OpEns");
    OpEns->setChecked(true);

    auto* rang = new QHBoxLayout(this);
    rang->setContentsMargins({});
    for (QWidget* controle : std::initializer_list<QWidget*>{semestre, OpEns, examens, semaine_examens})
        rang->addWidget(controle);
    Garder_Place(semaine_examens);
    semaine_examens->hide();

    connect(examens, &QRadioButton::toggled, semaine_examens, &QWidget::setVisible);
    connect(examens, &QRadioButton::toggled, this, &ChoixPeriode::Changee);
    for (const QComboBox* liste : {semestre, semaine_examens})
        connect(liste, &QComboBox::currentIndexChanged, this, &ChoixPeriode::Changee);
}

void ChoixPeriode::Suivre(const LigneCommande& ligne)
{
    const int semaine = Nombres::Entier(ligne.Apres("Examens=").value_or(QString()));
    if (semaine < 1)
        return;
    const auto voulue
        = std::ranges::find(tranches, Nombres::Entier(ligne.Apres("Semestre=").value_or(QString())), &Calendrier::Tranche::Ident);
    if (voulue != tranches.end())
        semestre->setCurrentIndex(int(voulue - tranches.begin()));
    if (semaine > semaine_examens->count())
        semaine_examens->addItem(QString::fromUtf16(std::end(semaines)[-1][contexte.textes.langue]));
    semaine_examens->setCurrentIndex(std::min(semaine, semaine_examens->count()) - 1);
    examens->setChecked(true);
}

void ChoixPeriode::Suivre(const QDate& date)
{
    const int premier_jour = contexte.etablissement.Premier_Jour;
    if (examens->isChecked() || tranches.empty()
        || Calendrier::Compte_Dans(tranches, tranches[size_t(semestre->currentIndex())].Ident, date, premier_jour))
        return;
    const auto sienne = std::ranges::find(tranches, Calendrier::Periode_De(tranches, date, premier_jour), &Calendrier::Tranche::Ident);
    if (sienne != tranches.end())
        semestre->setCurrentIndex(int(sienne - tranches.begin()));
}

QString ChoixPeriode::Nom_Tirage(const QString& titre, int page) const
{
    QStringList parties{titre, semestre->currentText()};
    if (examens->isChecked())
        parties << semaine_examens->currentText();
    if (page > 1)
        parties << QString::number(page);
    return parties.join(" - ");
}

PeriodeMontree ChoixPeriode::Periode() const
{
    const Calendrier::Tranche tranche = tranches.empty() ? Calendrier::Tranche() : tranches[size_t(semestre->currentIndex())];
    const auto semaine = examens->isChecked() ? std::optional(SemaineExamen(semaine_examens->currentIndex() + 1)) : std::nullopt;
    return PeriodeMontree::Lire(contexte, tranche, semaine);
}
