#pragma once

#include "common/run/Contexte.h"

#include <QPointer>
#include <QWidget>

namespace Zodarevo
{
struct Forme;

// Three buttons, one for each table of the language file.
class FenetreLangues : public QWidget
{
public:
    explicit FenetreLangues(Contexte& contexte);
    ~FenetreLangues() override;

protected:
    void changeEvent(QEvent* evenement) override;
    void closeEvent(QCloseEvent* evenement) override;

private:
    void Montrer(const Forme& forme);

    Contexte& contexte;
    std::map<const Forme*, QPointer<QWidget>> fiches;
};
}
