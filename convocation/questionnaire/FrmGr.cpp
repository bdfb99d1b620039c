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
    : QWidget(proprietaire, Qt::Window), graphe(graphe), dessin(Nomme<QWidget>("MS1")), en_pourcentage(Nomme<QRadioButton>("OpPer"))
{
    dessin->setMinimumSize(440, 260);
    dessin->installEventFilter(this);
    auto* OptNbre = Nomme<QRadioButton>("OptNbre");
    OptNbre->setChecked(true);
    QToolButton* Image1 = Bouton_Icone("Image1", "imprimer");
    auto* Frame1 = Nomme<QLabel>("Frame1");
    auto* choix = new QHBoxLayout;
    for (QWidget* controle : std::initializer_list<QWidget*>{Frame1, OptNbre, en_pourcentage})
        choix->addWidget(controle);
    choix->addStretch();
    choix->addWidget(Image1);
    auto* tout = new QVBoxLayout(this);
    tout->addLayout(choix);
    tout->addWidget(dessin, 1);

    connect(en_pourcentage, &QRadioButton::toggled, this, &FrmGr::Representation_Changee);
    connect(Image1, &QToolButton::clicked, this, &FrmGr::Impression_Demandee);
    OptNbre->setFocus();
    resize(699, 420);
    Preparer(this, contexte, "FrmGr");
}

bool FrmGr::En_Pourcentage() const
{
    return en_pourcentage->isChecked();
}

void FrmGr::Remplir_Graphe()
{
    dessin->update();
}

QImage FrmGr::Copy_To_Picture() const
{
    return dessin->grab().toImage();
}

bool FrmGr::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet == dessin && evenement->type() == QEvent::Paint) {
        QPainter peintre(dessin);
        graphe.Dessiner(peintre, dessin->rect());
    } else if (objet == dessin && evenement->type() == QEvent::MouseButtonDblClick) {
        emit Autre_Modele_Demande();
    }
    return QWidget::eventFilter(objet, evenement);
}
}
