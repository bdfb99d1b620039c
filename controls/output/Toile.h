#pragma once

#include "platform/Page.h"

#include <QAbstractScrollArea>

// Shows a drawing that was made for the screen on a Page: always as wide as this widget, without a sheet around it.
// The drawing holds only what is in sight, and is asked for anew when that changes. Places are in twips, as the drawing has them.
class Toile : public QAbstractScrollArea
{
    Q_OBJECT

public:
    // `largeur` is that of every drawing that it will show.
    Toile(const QString& nom, int largeur);

    // Fills a window that is as large as the screen, under the controls that choose what is drawn.
    void Occuper(QWidget* fenetre, QLayout* choix);

    void Montrer(Page page);
    int Hauteur_Visible() const { return int(viewport()->height() / Echelle()); }
    // Lets the user scroll through so much more than is visible. Gives how far he has.
    int Defiler(int cache);
    QPoint Sur_Ecran(const QPoint& twips) const { return twips * Echelle(); }   // in the viewport

    std::function<QString(const QPoint& twips)> bulle;   // the tooltip of a place, as plain text

signals:
    // Once for a double click.
    void Cliquee(const QPoint& twips, Qt::KeyboardModifiers touches);
    void A_Redessiner();

protected:
    bool viewportEvent(QEvent* evenement) override;
    void paintEvent(QPaintEvent* evenement) override;
    void resizeEvent(QResizeEvent*) override { emit A_Redessiner(); }
    void scrollContentsBy(int, int) override { emit A_Redessiner(); }
    void mouseReleaseEvent(QMouseEvent* evenement) override;
    void mouseDoubleClickEvent(QMouseEvent*) override { double_clic = true; }

private:
    double Echelle() const { return double(std::max(1, viewport()->width())) / largeur; }   // pixels a twip
    QPoint En_Twips(const QPoint& point) const { return point / Echelle(); }

    Page page;
    int largeur;
    bool double_clic = false;   // its second release is yet to come
};
