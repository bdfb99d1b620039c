#pragma once

#include "common/run/Frappe.h"

#include <QAbstractSpinBox>
#include <QComboBox>

#include <functional>

class QStringListModel;

// How a stored name is shown. What a list holds, and tells when it is asked, stays the stored one.
using NomMontre = std::function<QString(const QString& stocke)>;
void Montrer_Par(QAbstractItemView* liste, const NomMontre& montre);

// What an editable list tells, whose entries hold stored names as their data: that of the entry which is shown, or the text that was typed.
QString Choisi_Ou_Tape(const QComboBox* liste);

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

    void Montrer_Par(const NomMontre& montre);
    // Nobody is chosen by letters that lead to none of the names. `dire` tells why one isn't offered; without it the list keeps its choice.
    void Expliquer_Absents(const Frappe::DireAbsent& dire) { dire_absent = dire; }
    Frappe::Liste Noms_Offerts();   // as they are shown

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    void showPopup() override;

protected:
    void keyPressEvent(QKeyEvent* evenement) override;
    void initStyleOption(QStyleOptionComboBox* option) const override;

private:
    void Preparer_Vue();
    void Ranger();
    QString Montre(const QString& nom) const;

    QStringListModel* noms;
    NomMontre montre;
    Frappe::DireAbsent dire_absent;
    bool vue_prete = false;
    bool ordonnee = false;   // in the order of the names as they are shown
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
