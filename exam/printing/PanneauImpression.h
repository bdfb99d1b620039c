#pragma once

#include "common/run/Contexte.h"

#include <QWidget>

class QCheckBox;
class QRadioButton;

namespace Vodura
{
// The choices beside "Imprimer": where pages, lists and convocations go.
class PanneauImpression : public QWidget
{
public:
    explicit PanneauImpression(Contexte& contexte);

    bool En_Fichier() const;
    bool Avec_Mail() const;
    bool Avec_Bmp() const;

private:
    QRadioButton* en_fichier;
    QCheckBox *par_courriel, *en_image;
};
}
