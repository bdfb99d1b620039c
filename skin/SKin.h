#pragma once

#include <QImage>
#include <QObject>
#include <QPalette>
#include <QPointer>
#include <QWidget>

class Fen;
class Setting2;
struct ReglagesSkin;

// The skin of one window. A window makes one when skins are on; properties only store, the look changes at W_Demmarrer.
class SKin : public QObject
{
    Q_OBJECT

public:
    explicit SKin(QWidget* fenetre);
    ~SKin() override;

    void W_Demmarrer();   // puts the skin on, or applies the present settings again; what the user saved for this window wins
    void Terminer();      // takes it off: the window looks as before
    void Load_File(const QString& fichier);   // settings of a skin file
    void Appliquer_Skin();                    // as W_Demmarrer, with the properties as they are
    void Montrer_Fen_Run();                   // the user's settings

    float Hue = 0, Saturation = 0;
    bool Coulorise = false, adRGB = false;   // the picture takes that hue; its red, green and blue grow, too
    int Red = 0, Green = 0, Blue = 0;        // percent
    QImage Picture;                          // null: the suite's own
    QString Nom_Fichier_Modele;              // the file of a picture that the user chose
    bool EnableBackColor = true;             // the window's ground takes the colours
    bool EnableControls = true;              // the window's controls take the colours, too
    bool ToolBox = true;                     // the frame has the button that opens the skin's settings

    ReglagesSkin Reglages() const;
    void Regler(const ReglagesSkin& reglages);   // all but the picture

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
