#pragma once

#include <QAbstractSpinBox>
#include <QComboBox>

class QStringListModel;

// A drop-down list of names with an empty first line, quick to fill with hundreds of them.
class ListeChoix : public QComboBox
{
    Q_OBJECT

public:
    explicit ListeChoix(const QString& nom);

    void Remplir(const QStringList& noms);
    int Nombre() const { return count() - 1; }   // names offered

    // Shows a value, which joins the list when it was left out. Tells nobody.
    void Choisir_Valeur(const QString& texte);

    // Ground of the list; an invalid colour is the usual one. `alerte` puts a warning sign before the name.
    void Colorer(const QColor& fond, bool alerte = false);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    void showPopup() override;

protected:
    void initStyleOption(QStyleOptionComboBox* option) const override;

private:
    QStringListModel* noms;
    bool sens_gardes = false;
    bool alerte = false;
};

// Two arrows beside a field that only they change.
class UpDown : public QAbstractSpinBox
{
    Q_OBJECT

public:
    explicit UpDown(const QString& nom);

signals:
    void Pas(int pas);   // up is positive

protected:
    void stepBy(int pas) override { emit Pas(pas); }
    StepEnabled stepEnabled() const override { return StepUpEnabled | StepDownEnabled; }
};
