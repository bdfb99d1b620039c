#pragma once

#include "common/run/Contexte.h"

#include <QDialog>

class QComboBox;
class QLineEdit;

namespace Import
{
// Asks which value of a column shall be replaced, and by what.
class Frmremplace : public QDialog
{
public:
    Frmremplace(const Contexte& contexte, QWidget* parent, QStringList colonne);

    QString Cherche() const;
    QString Remplacant() const;

private:
    QComboBox* Combo1;
    QLineEdit* Text1;
};
}
