#include "timetable/window/Frm_Img_Ens.h"

#include "common/run/Cles.h"
#include "controls/windows/Messages.h"
#include "platform/Twips.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QPainter>
#include <QScreen>

Frm_Img_Ens::Frm_Img_Ens(Reglages& reglages, QWidget* dessous) : QWidget(dessous, Qt::Tool), reglages(reglages)
{
    setObjectName("Frm_Img_Ens");
    // Sized only while it opens, it would lose its frame's place: in the screen's corner its title bar would be out of reach.
    resize(sizeHint());
    place = {reglages.Lire(Cles::xFen), reglages.Lire(Cles::yFen)};
}

// It goes with the timetable window, and keeps its place then, too.
Frm_Img_Ens::~Frm_Img_Ens()
{
    if (isVisible())
        close();
}

void Frm_Img_Ens::Montrer(const QString& enseignant, const QPixmap& emploi)
{
    setWindowTitle(enseignant);
    Img_Reference = emploi;
    update();
    // A place on a screen that is no longer there would hide the window for good.
    if (!isVisible() && QGuiApplication::screenAt(place / Twips::par_pixel + QPoint(50, 10)))
        move(place / Twips::par_pixel);
    show();
}

void Frm_Img_Ens::Copier() const
{
    QGuiApplication::clipboard()->setPixmap(Img_Reference);
}

void Frm_Img_Ens::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peintre.setRenderHint(QPainter::SmoothPixmapTransform);
    peintre.drawPixmap(rect(), Img_Reference);
}

void Frm_Img_Ens::closeEvent(QCloseEvent* evenement)
{
    const QPoint ici = pos();
    Messages::Proteger(this, [&] {
        if (ici.x() != place.x() / Twips::par_pixel)
            reglages.Ecrire(Cles::xFen, ici.x() * Twips::par_pixel);
        if (ici.y() != place.y() / Twips::par_pixel)
            reglages.Ecrire(Cles::yFen, ici.y() * Twips::par_pixel);
    });
    place = ici * Twips::par_pixel;
    QWidget::closeEvent(evenement);
}
