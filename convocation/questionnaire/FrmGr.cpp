#include "convocation/questionnaire/FrmGr.h"

#include "controls/forms/Controles.h"
#include "program/Fenetre.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPainter>
#include <QRadioButton>
#include <QToolButton>

namespace Convocation
{
FrmGr::FrmGr(const Contexte& contexte, const Graphe& graphe, QWidget* proprietaire)
    : QWidget(proprietaire, Qt::Window), graphe(graphe), MS1(Nomme<QWidget>("MS1")), OpPer(Nomme<QRadioButton>("OpPer"))
{
    MS1->setMinimumSize(440, 260);
    MS1->installEventFilter(this);
    auto* OptNbre = Nomme<QRadioButton>("OptNbre");
    OptNbre->setChecked(true);
    QToolButton* Image1 = Bouton_Icone("Image1", "imprimer");
    auto* Frame1 = Nomme<QLabel>("Frame1");
    auto* choix = new QHBoxLayout;
    for (QWidget* controle : std::initializer_list<QWidget*>{Frame1, OptNbre, OpPer})
        choix->addWidget(controle);
    choix->addStretch();
    choix->addWidget(Image1);
    auto* tout = new QVBoxLayout(this);
    tout->addLayout(choix);
    tout->addWidget(MS1, 1);

    connect(OpPer, &QRadioButton::toggled, this, &FrmGr::Representation_Changee);
    connect(Image1, &QToolButton::clicked, this, &FrmGr::Impression_Demandee);
    OptNbre->setFocus();
    resize(699, 420);
    Preparer(this, contexte, "FrmGr");
}

bool FrmGr::En_Pourcentage() const
{
    return OpPer->isChecked();
}

void FrmGr::Remplir_Graphe()
{
    MS1->update();
}

QImage FrmGr::Copy_To_Picture() const
{
    return MS1->grab().toImage();
}

bool FrmGr::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet == MS1 && evenement->type() == QEvent::Paint) {
        QPainter peintre(MS1);
        graphe.Dessiner(peintre, MS1->rect());
    } else if (objet == MS1 && evenement->type() == QEvent::MouseButtonDblClick) {
        emit Autre_Modele_Demande();
    }
    return QWidget::eventFilter(objet, evenement);
}
}
