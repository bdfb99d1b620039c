#pragma once

#include "skin/ReglagesSkin.h"

#include <QImage>
#include <QObject>
#include <QPalette>
#include <QPointer>
#include <QWidget>

class Fen;
class Setting2;

// The skin of one window. A window makes one when skins are on; its settings may be changed at any time, the look changes at W_Demmarrer.
class SKin : public QObject
{
    Q_OBJECT

public:
    explicit SKin(QWidget* fenetre);
    ~SKin() override;

    void W_Demmarrer();   // puts the skin on, or applies the present settings again; what the user saved for this window wins
    void Terminer();      // takes it off: the window looks as before
    void Load_File(const QString& fichier);   // settings of a skin file
    void Appliquer_Skin();                    // as W_Demmarrer, with the settings as they are
    void Montrer_Fen_Run();                   // the user's settings

    ReglagesSkin reglages;   // the window's ground and its controls take the colours until somebody says otherwise
    QImage Picture;          // as its file has it; null: the suite's own
    bool ToolBox = true;     // the frame has the button that opens the skin's settings

signals:
    void Change();   // the user has given it other settings

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    void Colorer();

    QWidget* fenetre;
    Fen* cadre = nullptr;
    QPointer<Setting2> dialogue;
    QImage image;       // as it is shown, coloured
    QPalette palette;   // of the window without its skin
    QPalette coloree;
    bool en_cours = false;
};
