#pragma once

#include "common/run/Contexte.h"

#include <QWidget>

class Attente;
class Fiche;
class QLineEdit;

namespace Zodarevo
{
// What tells the three record forms apart.
struct Forme
{
    enum Place { En_Haut, Au_Centre, En_Bas };
    struct Champ
    {
        int indice;
        QString colonne;
    };
    static constexpr Qt::WindowFlags cadre_fixe = Qt::Window | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowCloseButtonHint;

    QString nom, table, tri;
    std::vector<Champ> champs;
    Place place;
};

// One table of the language file, a record at a time.
class FicheTextes : public QWidget
{
public:
    FicheTextes(const Contexte& contexte, const Forme& forme);

protected:
    void changeEvent(QEvent* evenement) override;

private:
    void Construire();

    const Forme& forme;
    Base base;
    Fiche* fiche;
    Attente* attente = nullptr;
    QLineEdit* premier = nullptr;
};
}
