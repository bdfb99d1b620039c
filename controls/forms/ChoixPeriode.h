#pragma once

#include "common/run/Contexte.h"
#include "common/run/LigneCommande.h"
#include "common/school/PeriodeMontree.h"

#include <QWidget>

class QComboBox;
class QRadioButton;

// The controls that choose what a sheet is about: the semester, teaching or exams, and the exam week. It begins with the teaching of
// the semester that the main program showed last. The window gives `OpEns` and `OpExam` their captions.
class ChoixPeriode : public QWidget
{
    Q_OBJECT

public:
    explicit ChoixPeriode(const Contexte& contexte);

    // "Semestre=2 Examens=1" chooses an exam week.
    void Suivre(const LigneCommande& ligne);
    void Suivre(const QDate& date);   // the semester that teaches then, unless the chosen one does or exams are shown
    PeriodeMontree Periode() const;
    // A printed sheet tells its semester, so that no file replaces that of another one; so does a later page.
    QString Nom_Tirage(const QString& titre, int page) const;

signals:
    void Changee();

private:
    const Contexte& contexte;
    std::vector<Calendrier::Tranche> tranches;
    QComboBox *semestre, *semaine_examens;
    QRadioButton* examens;
};
