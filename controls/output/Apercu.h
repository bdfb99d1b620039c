#pragma once

#include "platform/Page.h"

#include <QAbstractScrollArea>
#include <QPointer>

// One sheet of a Page on screen, so that screen and paper are one drawing. It fits the sheet or zooms it (Ctrl with the wheel, with
// + or with -), scrolls, and speaks in the twips that the page was drawn in. It is never mirrored: paper is not.
class Apercu : public QAbstractScrollArea
{
    Q_OBJECT

public:
    explicit Apercu(QWidget* parent = nullptr);

    void Montrer(Page page, int feuille = 0);   // the place scrolled to stays
    void Aller_A(int feuille);                  // its top comes into sight
    const Page& Document() const { return page; }
    int Feuille() const { return feuille; }

    void Zoomer(double facteur);   // 1 is the size of the paper; until then the sheet is as wide as the widget

    // Between the page's twips and the pixels of viewport().
    QPoint En_Twips(const QPoint& pixel) const;
    QRect En_Pixels(const QRect& twips) const;
    void Rendre_Visible(const QRect& twips);

    // Lays a control over a place of the sheet, where it stays through zoom and scrolling until it is deleted.
    void Poser(QWidget* controle, const QRect& twips);

    std::function<QString(const QPoint& twips)> bulle;             // the tool tip of a place; "" for none
    std::function<Qt::CursorShape(const QPoint& twips)> curseur;   // the pointer over a place

signals:
    void Clic(const QPoint& twips, Qt::MouseButton bouton);   // pressed and released without a drag
    void Double_Clic(const QPoint& twips);
    void Bout_Depasse(int sens);   // the wheel, PageUp or PageDown went on at the top (-1) or the bottom (+1) of the sheet

protected:
    bool viewportEvent(QEvent* evenement) override;
    void paintEvent(QPaintEvent*) override;
    void resizeEvent(QResizeEvent*) override { Disposer(); }
    void scrollContentsBy(int, int) override;
    void mousePressEvent(QMouseEvent* souris) override;
    void mouseMoveEvent(QMouseEvent* souris) override;
    void mouseReleaseEvent(QMouseEvent* souris) override;
    void mouseDoubleClickEvent(QMouseEvent* souris) override;
    void wheelEvent(QWheelEvent* roue) override;
    void keyPressEvent(QKeyEvent* touche) override;

private:
    struct Prise
    {
        QPoint pixel, twips;
        bool glissee = false;
    };

    double Pixels_Par_Twip() const;
    QRect Papier() const;   // the sheet, in pixels of the viewport
    bool Au_Bout(int sens) const;
    void Disposer();
    void Placer_Controles();

    Page page;
    int feuille = 0;
    bool a_la_largeur = true;
    double zoom = 1;
    QPixmap dessin;   // the sheet at the present zoom; null when it must be drawn again
    std::optional<Prise> prise;
    int roue_au_bout = 0;
    std::vector<std::pair<QPointer<QWidget>, QRect>> controles;
};
