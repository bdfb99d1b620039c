#include "timetable/exams/PanneauExamens.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "timetable/window/PanneauChoix.h"
#include "timetable/window/Pupitre.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QRadioButton>

namespace
{
// In the order of SemaineExamen.
constexpr const char16_t* semaines[] = {u"Sem.1 d'Examens", u"Sem.2 d'Examens", u"Sem.1 de Contrôle", u"Sem.2 de Contrôle"};
}

PanneauExamens::PanneauExamens(Pupitre& pupitre) : pupitre(pupitre), Chk_Exam(Nomme<QCheckBox>("Chk_Exam", "Examens"))
{
    Chk_Exam->setFocusPolicy(Qt::TabFocus);
    QPalette rouge;
    for (const QPalette::ColorGroup etat : {QPalette::Active, QPalette::Inactive})
        rouge.setColor(etat, QPalette::WindowText, Couleurs::Refus);
    Chk_Exam->setPalette(rouge);
    FrameSem = Construire_Semaine();
    pupitre.choix.Ajouter_Periode(Chk_Exam, FrameSem);
    FrameSem->hide();

    Relier(Chk_Exam, &QCheckBox::toggled, &pupitre.fenetre, [this] { Montrer(); });
    Relier(Combo15, &QComboBox::currentIndexChanged, &pupitre.fenetre, [this] { Montrer(); });
    Relier(OpResp, &QRadioButton::toggled, &pupitre.fenetre, [this] { Montrer(); });
}

QWidget* PanneauExamens::Construire_Semaine()
{
    Combo15 = Nomme<QComboBox>("Combo15");
    for (const char16_t* semaine : semaines)
        Combo15->addItem(Traduit(QString::fromUtf16(semaine)));
    Semn = Nomme<QLabel>("Semn", "1");
    Semn->setForegroundRole(Apparence::Role_Marine);
    auto* OpSurveillant = Nomme<QRadioButton>("OpSurveillant", "Surveillant");
    OpResp = Nomme<QRadioButton>("OpResp", "Responsable");

    auto* cadre = Nomme<QWidget>("FrameSem");
    auto* lignes = new QVBoxLayout(cadre);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(2);
    auto* semaine = new QHBoxLayout;
    semaine->setSpacing(Apparence::Pas);
    semaine->addWidget(Combo15, 1);
    semaine->addWidget(Semn);
    lignes->addLayout(semaine);
    auto* roles = new QHBoxLayout;
    roles->setSpacing(0);
    for (QRadioButton* role : {OpSurveillant, OpResp}) {
        role->setFont(Apparence::Police(11));   // both fit into one line
        roles->addWidget(role);
    }
    lignes->addLayout(roles);
    OpSurveillant->setChecked(true);
    return cadre;
}

void PanneauExamens::Montrer()
{
    const bool examens = Chk_Exam->isChecked();
    const int semaine = Combo15->currentIndex() + 1;
    Semn->setNum(semaine);
    FrameSem->setVisible(examens);
    emit pupitre.Choisir_Examens(examens ? semaine : 0, OpResp->isChecked());
}
