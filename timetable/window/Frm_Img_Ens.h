#pragma once

#include "platform/Reglages.h"

#include <QPixmap>
#include <QWidget>

// A small window beside the timetable with the picture of one teacher's week. It comes back where it was left.
class Frm_Img_Ens : public QWidget
{
    Q_OBJECT

public:
    explicit Frm_Img_Ens(Reglages& reglages, QWidget* dessous = nullptr);   // it stays above the window `dessous`
    ~Frm_Img_Ens() override;

    void Montrer(const QString& enseignant, const QPixmap& emploi);
    void Copier() const;   // to the clipboard

    QSize sizeHint() const override { return {511, 204}; }

protected:
    void paintEvent(QPaintEvent*) override;
    void closeEvent(QCloseEvent* evenement) override;

private:
    Reglages& reglages;
    QPixmap Img_Reference;
    QPoint place;   // where it was last stored, in twips
};
