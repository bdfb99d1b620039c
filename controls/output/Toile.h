#pragma once

#include "platform/Page.h"

#include <QAbstractScrollArea>

// Shows a drawing that was made for the screen on a Page: always as wide as this widget, without a sheet around it.
// Its head stays, and the rest scrolls under it. Places are in twips, as the drawing has them.
class Toile : public QAbstractScrollArea
{
    Q_OBJECT

public:
    // `largeur` is that of every drawing that it will show.
    Toile(const QString& nom, int largeur);

    // Fills a window that is as large as the screen, under the controls that choose what is drawn.
    void Occuper(QWidget* fenetre, QLayout* choix);

    void Montrer(Page page, int hauteur, int tete = 0);
    int Hauteur_Visible() const;
    QPoint Sur_Ecran(const QPoint& twips) const;   // in the viewport

    std::function<QString(const QPoint& twips)> bulle;   // the tooltip of a place, as plain text

signals:
    void Cliquee(const QPoint& twips, Qt::KeyboardModifiers touches);
    void Redimensionnee();

protected:
    bool viewportEvent(QEvent* evenement) override;
    void paintEvent(QPaintEvent* evenement) override;
    void resizeEvent(QResizeEvent* evenement) override;
    void mouseReleaseEvent(QMouseEvent* evenement) override;

private:
    int En_Pixels(int twips) const;
    QPoint En_Twips(QPoint point) const;

    Page page;
    int largeur, hauteur = 0, tete = 0;
    QImage image;   // the whole drawing, so that scrolling only copies; null until it is painted
};
