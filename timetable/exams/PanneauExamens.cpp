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

PanneauExamens::PanneauExamens(Pupitre& pupitre) : pupitre(pupitre), avec_examens(Nomme<QCheckBox>("Chk_Exam", "Examens"))
{
    avec_examens->setFocusPolicy(Qt::TabFocus);
    QPalette rouge;
    for (const QPalette::ColorGroup etat : {QPalette::Active, QPalette::Inactive})
        rouge.setColor(etat, QPalette::WindowText, Couleurs::Refus);
    avec_examens->setPalette(rouge);
    cadre_semaine = Construire_Semaine();
    pupitre.choix.Ajouter_Periode(avec_examens, cadre_semaine);
    cadre_semaine->hide();

    Relier(avec_examens, &QCheckBox::toggled, &pupitre.fenetre, [this] { Montrer(); });
    Relier(choix_semaine, &QComboBox::currentIndexChanged, &pupitre.fenetre, [this] { Montrer(); });
    Relier(par_responsable, &QRadioButton::toggled, &pupitre.fenetre, [this] { Montrer(); });
}

QWidget* PanneauExamens::Construire_Semaine()
{
    choix_semaine = Nomme<QComboBox>("Combo15");
    for (const char16_t* semaine : semaines)
        choix_semaine->addItem(Traduit(QString::fromUtf16(semaine)));
    numero_semaine = Nomme<QLabel>("Semn", "1");
    numero_semaine->setForegroundRole(Apparence::Role_Marine);
    auto* par_surveillant = Nomme<QRadioButton>("OpSurveillant", "Surveillant");
    par_responsable = Nomme<QRadioButton>("OpResp", "Responsable");

    auto* cadre = Nomme<QWidget>("FrameSem");
    auto* lignes = new QVBoxLayout(cadre);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(2);
    auto* semaine = new QHBoxLayout;
    semaine->setSpacing(Apparence::Pas);
    semaine->addWidget(choix_semaine, 1);
    semaine->addWidget(numero_semaine);
    lignes->addLayout(semaine);
    auto* roles = new QHBoxLayout;
    roles->setSpacing(0);
    for (QRadioButton* role : {par_surveillant, par_responsable}) {
        role->setFont(Apparence::Police(11));   // both fit into one line
        roles->addWidget(role);
    }
    lignes->addLayout(roles);
    par_surveillant->setChecked(true);
    return cadre;
}

void PanneauExamens::Montrer()
{
    const bool examens = avec_examens->isChecked();
    const int semaine = choix_semaine->currentIndex() + 1;
    numero_semaine->setNum(semaine);
    cadre_semaine->setVisible(examens);
    emit pupitre.Choisir_Examens(examens ? semaine : 0, par_responsable->isChecked());
}
