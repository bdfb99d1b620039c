#pragma once

#include "common/sessions/Vue.h"
#include "exam/window/Affichage.h"

#include <QCheckBox>

namespace Vodura
{
// Panel section "Affichage": what the cells and the grid show. Its boxes set the values of the Affichage that it is made with.
class PanneauAffichage : public QWidget
{
    Q_OBJECT

public:
    explicit PanneauAffichage(Affichage& affichage);

    void Montrer_Genre(Vue::Genre genre);             // only a teacher has marks, and his view opens with them
    void Regler(bool Affichage::*valeur, bool oui);   // as a click on its box does
    void Verrouiller(bool verrou);

signals:
    void Change();
    void Titre_Change();

private:
    QCheckBox* Boite(const char* nom) const { return findChild<QCheckBox*>(nom); }

    Affichage& affichage;
};
}
