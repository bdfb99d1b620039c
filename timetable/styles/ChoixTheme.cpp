#include "timetable/styles/ChoixTheme.h"

#include "common/look/TitreApparence.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"

#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QToolButton>

ChoixTheme::ChoixTheme(const QStringList& noms)
    : List2(Nomme<QComboBox>("List2")), ImgG(Bouton_Plat("ImgG", "gauche", "Thème Précédent", 14)),
      ImgD(Bouton_Plat("ImgD", "droite", "Thème Suivant", 14))
{
    setObjectName("Picture11");
    Apparence::Hauteur_Champs(this, 20);
    for (const QString& nom : noms)
        List2->addItem(Titre_Apparence(nom), nom);
    List2->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);   // a long name doesn't widen the panel
    setFocusProxy(List2);
    connect(List2, &QComboBox::currentIndexChanged, this, [this] {
        Permettre();
        emit Choisi(List2->currentData().toString());
    });
    connect(ImgG, &QToolButton::clicked, this, [this] { Avancer(-1); });
    connect(ImgD, &QToolButton::clicked, this, [this] { Avancer(1); });

    auto* ligne = new QHBoxLayout(this);
    ligne->setContentsMargins(0, 0, 4, 0);   // clear of the window's "?"
    ligne->setSpacing(0);
    ligne->addWidget(Apparence::Etiquette("Lab_Theme", "Thème :", List2));
    ligne->addSpacing(Apparence::Pas);
    ligne->addWidget(List2, 1);
    for (QToolButton* fleche : {ImgG, ImgD}) {
        fleche->setFixedWidth(18);
        ligne->addWidget(fleche);
    }
}

bool ChoixTheme::Montrer(const QString& nom)
{
    const QSignalBlocker silence(List2);
    List2->setCurrentIndex(List2->findData(nom));
    Permettre();
    return List2->currentIndex() >= 0;
}

void ChoixTheme::Avancer(int pas)
{
    List2->setCurrentIndex(List2->currentIndex() + pas);
}

void ChoixTheme::Permettre()
{
    ImgG->setEnabled(List2->currentIndex() > 0);
    ImgD->setEnabled(List2->currentIndex() < List2->count() - 1);
}
