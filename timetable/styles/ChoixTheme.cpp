#include "timetable/styles/ChoixTheme.h"

#include "common/look/TitreApparence.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"

#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QToolButton>

ChoixTheme::ChoixTheme(const QStringList& noms)
    : choix_theme(Nomme<QComboBox>("List2")), precedent(Bouton_Plat("ImgG", "gauche", "Thème Précédent", 14)),
      suivant(Bouton_Plat("ImgD", "droite", "Thème Suivant", 14))
{
    setObjectName("Picture11");
    Apparence::Hauteur_Champs(this, 20);
    for (const QString& nom : noms)
        choix_theme->addItem(Titre_Apparence(nom), nom);
    choix_theme->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);   // a long name doesn't widen the panel
    setFocusProxy(choix_theme);
    connect(choix_theme, &QComboBox::currentIndexChanged, this, [this] {
        Permettre();
        emit Choisi(choix_theme->currentData().toString());
    });
    connect(precedent, &QToolButton::clicked, this, [this] { Avancer(-1); });
    connect(suivant, &QToolButton::clicked, this, [this] { Avancer(1); });

    auto* ligne = new QHBoxLayout(this);
    ligne->setContentsMargins(0, 0, 4, 0);   // clear of the window's "?"
    ligne->setSpacing(0);
    ligne->addWidget(Apparence::Etiquette("Lab_Theme", "Thème :", choix_theme));
    ligne->addSpacing(Apparence::Pas);
    ligne->addWidget(choix_theme, 1);
    for (QToolButton* fleche : {precedent, suivant}) {
        fleche->setFixedWidth(18);
        ligne->addWidget(fleche);
    }
}

bool ChoixTheme::Montrer(const QString& nom)
{
    const QSignalBlocker silence(choix_theme);
    choix_theme->setCurrentIndex(choix_theme->findData(nom));
    Permettre();
    return choix_theme->currentIndex() >= 0;
}

void ChoixTheme::Avancer(int pas)
{
    choix_theme->setCurrentIndex(choix_theme->currentIndex() + pas);
}

void ChoixTheme::Permettre()
{
    precedent->setEnabled(choix_theme->currentIndex() > 0);
    suivant->setEnabled(choix_theme->currentIndex() < choix_theme->count() - 1);
}
