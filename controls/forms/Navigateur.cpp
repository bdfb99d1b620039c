#include "controls/forms/Navigateur.h"

#include "controls/look/Apparence.h"
#include "controls/forms/Controles.h"

#include <QFrame>
#include <QHBoxLayout>
#include <QLabel>
#include <QToolButton>

Navigateur::Navigateur(const QString& nom, const QString& entite)
{
    auto* cadre = new QFrame;
    cadre->setFrameShape(QFrame::StyledPanel);
    cadre->setBackgroundRole(QPalette::Base);
    cadre->setAutoFillBackground(true);
    auto* texte = Nomme<QLabel>(nom, entite);
    place = Nomme<QLabel>(nom + "_Place");
    QFont gras = font();
    gras.setWeight(QFont::DemiBold);
    for (QLabel* etiquette : {texte, place})
        etiquette->setFont(gras);
    auto* milieu = new QHBoxLayout(cadre);
    milieu->setContentsMargins(1, 0, 1, 0);
    milieu->setSpacing(Apparence::Pas);
    milieu->addStretch();
    milieu->addWidget(texte);
    milieu->addWidget(place);
    milieu->addStretch();

    auto* ligne = Sans_Marges<QHBoxLayout>(this, Apparence::Pas - 1);
    static const char* const icones[] = {"premier", "gauche", "droite", "dernier"};
    static const char* const noms[] = {"_Premier", "_Precedent", "_Suivant", "_Dernier"};
    for (int b = 0; b < 4; ++b) {
        boutons[b] = Bouton_Icone(nom + noms[b], icones[b]);
        boutons[b]->setFixedSize(22, 23);
        if (b == 2)
            ligne->addWidget(cadre, 1);
        ligne->addWidget(boutons[b]);
        connect(boutons[b], &QToolButton::clicked, this, [this, b] {
            const int rangs[] = {0, rang - 1, rang + 1, nombre - 1};
            emit Choisie(rangs[b]);
        });
    }
    cadre->setFixedHeight(23);
}

void Navigateur::Montrer(int nouveau, int total)
{
    rang = nouveau;
    nombre = total;
    place->setText(QStringLiteral("%1/%2").arg(rang + 1).arg(nombre));
    for (int b = 0; b < 4; ++b)
        boutons[b]->setEnabled(b < 2 ? rang > 0 : rang + 1 < nombre);
}
