#pragma once

#include "skin/PeintureCadre.h"

#include <QLabel>
#include <QMenuBar>
#include <QPointer>

// The frame of one skinned window: a part of the window that covers only its margins, and does there what the desktop's
// own frame did. The window's code doesn't see it: its content stands in the middle as before.
class Fen : public QWidget
{
    Q_OBJECT

public:
    Fen(QWidget* fenetre, const QImage& image, bool IsToolBox = true);   // the skin's picture, coloured
    void Regler_Image(const QImage& image);
    void Dettach();   // gives the window its own frame and place back

signals:
    void Reglages();   // the user wants the settings of the skin
    void Fin();        // the user wants no skin

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;
    bool event(QEvent* evenement) override;
    void paintEvent(QPaintEvent* evenement) override;
    void mousePressEvent(QMouseEvent* evenement) override;
    void mouseMoveEvent(QMouseEvent* evenement) override;
    void mouseReleaseEvent(QMouseEvent* evenement) override;
    void mouseDoubleClickEvent(QMouseEvent* evenement) override;
    void leaveEvent(QEvent* evenement) override;

private:
    // Sizes and place of the window, without what its layout asks for.
    struct Mesures
    {
        QSize minimum, maximum;
        QRect place;
    };

    void Attach();
    Mesures Mesurer() const;
    void Poser(const Mesures& mesures);
    void Encadrer(bool sans_bureau);
    QMargins Marges(const QSize& taille) const;
    void Disposer();
    void Rafraichir();
    void Survoler(const QPoint& point);
    bool Dimensionnable() const;
    Qt::Edges Bords_Sous(const QPoint& point) const;
    bool Sur_Titre(const QPoint& point) const;   // the title bar or the menu strip
    void Lire_Menu();
    void Colorer_Menus();
    void Ouvrir_Menu(int element);
    void Agir(CadreSkin::Bouton bouton);
    void Menu_Systeme(const QPoint& ecran);
    void Montrer_Bulle(const QPoint& ecran);

    QWidget* fenetre;
    QPointer<QMenuBar> barre;   // lies under the menu strip and goes on answering its keys
    QList<QAction*> entrees;    // of the strip
    CadreSkin cadre;
    QImage image;
    QLabel bulle;
    Mesures avant, posees;
    int titre_bureau = 0;   // height of the desktop's title bar
    QPalette couleurs_barre;
    QObject* touches;   // listens for the keys of the skin
    QPoint presse;
    bool glisse = false;
};
