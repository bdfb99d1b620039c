#pragma once

#include <QPushButton>

// The suite's push button: a picture and a caption. Any mouse button presses it.
class KiFlaXP : public QPushButton
{
    Q_OBJECT

public:
    // `icone` is a name of controls/icones, or "" for a caption alone.
    explicit KiFlaXP(const QString& nom, const QString& texte = {}, const QString& icone = {}, QWidget* parent = nullptr);

    // The answer that Enter gives in its window; its caption is bold.
    void Confirmer();

    // Caption colour under the pointer and while pressed; an invalid one changes nothing.
    QColor ForeColorOver, ForeColorON;

protected:
    void initStyleOption(QStyleOptionButton* option) const override;
    void mousePressEvent(QMouseEvent* evenement) override;
    void mouseReleaseEvent(QMouseEvent* evenement) override;
    void showEvent(QShowEvent* evenement) override;
};

// On a button whose picture tells that it confirms, changes, deletes, imports, prints or mails, the second click of a double click does
// nothing: it would print or send everything twice, or change or delete what has come into the place of the first.
void Compter_Un_Clic(QAbstractButton* bouton, const QString& icone);
