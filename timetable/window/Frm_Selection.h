#pragma once

#include "common/run/Contexte.h"
#include "timetable/window/FiltreEnseignants.h"

#include <QDialog>

class QCheckBox;
class QComboBox;

// "Etendre la Sélection": narrows the list of teachers by grade, status and the types of their sessions.
class Frm_Selection : public QDialog
{
    Q_OBJECT

public:
    // `depart` brings what the timetable window restricts itself: semester and department.
    Frm_Selection(const Contexte& contexte, const FiltreEnseignants& depart, QWidget* parent = nullptr);

    const QStringList& Enseignants() const { return noms; }   // found by "Valider"

private:
    QWidget* Types();
    QWidget* Cadre(const QString& nom, const QString& titre, QComboBox* choix);
    void Cocher(bool oui);
    void Valider();

    const Contexte& contexte;
    FiltreEnseignants filtre;
    QStringList noms;
    std::array<QCheckBox*, 10> types_voulus;
    QComboBox *choix_grade, *choix_statut;
};
