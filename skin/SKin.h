#pragma once

#include <QImage>
#include <QObject>
#include <QPalette>
#include <QWidget>

class Fen;

// The skin of one window. A window makes one when skins are on; properties only store, the look changes at W_Demmarrer.
class SKin : public QObject
{
    Q_OBJECT

public:
    explicit SKin(QWidget* fenetre);
    ~SKin() override;

    void W_Demmarrer();   // puts the skin on, or applies the present settings again
    void Terminer();   // takes it off: the window looks as before
    void Load_File(const QString& fichier);   // settings of a skin file

    float Hue = 0, Saturation = 0;
    bool Coulorise = false;
    int Red = 100, Green = 100, Blue = 100;   // percent
    QImage Picture;
    bool EnableControls = true;   // the window's controls take the colours, too

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    void Colorer();

    QWidget* fenetre;
    Fen* cadre = nullptr;
    QImage image;   // as it is shown, coloured
    QPalette palette;   // of the window without its skin
    QPalette coloree;
    bool en_cours = false;
};
