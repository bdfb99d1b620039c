#include "controls/output/Toile.h"

#include "controls/look/Apparence.h"

#include <QBoxLayout>
#include <QHelpEvent>
#include <QPainter>
#include <QScreen>
#include <QScrollBar>
#include <QToolTip>

Toile::Toile(const QString& nom, int largeur) : largeur(largeur)
{
    setObjectName(nom);
    setFrameShape(QFrame::NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    verticalScrollBar()->setSingleStep(24);
    viewport()->setAttribute(Qt::WA_OpaquePaintEvent);
}

void Toile::Occuper(QWidget* fenetre, QLayout* choix)
{
    choix->setContentsMargins(Apparence::Ecart, Apparence::Pas, Apparence::Ecart, Apparence::Pas);
    auto* tout = new QVBoxLayout(fenetre);
    tout->setContentsMargins({});
    tout->setSpacing(0);
    tout->addLayout(choix);
    tout->addWidget(this, 1);
    setMinimumHeight(400);
    fenetre->resize(fenetre->screen()->availableSize() - QSize(Apparence::Marge, 3 * Apparence::Marge));   // less its frame
}

void Toile::Montrer(Page nouvelle, int nouvelle_hauteur, int nouvelle_tete)
{
    page = std::move(nouvelle);
    hauteur = nouvelle_hauteur;
    tete = nouvelle_tete;
    image = {};
    verticalScrollBar()->setRange(0, std::max(0, En_Pixels(hauteur) - viewport()->height()));
    verticalScrollBar()->setPageStep(viewport()->height() - En_Pixels(tete));
    viewport()->update();
}

int Toile::Hauteur_Visible() const
{
    return viewport()->height() * largeur / std::max(1, viewport()->width());
}

int Toile::En_Pixels(int twips) const
{
    return qRound(double(twips) * viewport()->width() / largeur);
}

QPoint Toile::Sur_Ecran(const QPoint& twips) const
{
    return {En_Pixels(twips.x()), En_Pixels(twips.y()) - (twips.y() < tete ? 0 : verticalScrollBar()->value())};
}

QPoint Toile::En_Twips(QPoint point) const
{
    if (point.y() >= En_Pixels(tete))
        point.ry() += verticalScrollBar()->value();
    return point * (double(largeur) / viewport()->width());
}

bool Toile::viewportEvent(QEvent* evenement)
{
    if (evenement->type() != QEvent::ToolTip || !bulle)
        return QAbstractScrollArea::viewportEvent(evenement);
    const auto* aide = static_cast<QHelpEvent*>(evenement);
    const QString texte = bulle(En_Twips(aide->pos()));
    QToolTip::showText(aide->globalPos(), texte.isEmpty() ? texte : "<p style='white-space:pre'>" + texte.toHtmlEscaped(), viewport());
    return true;
}

void Toile::paintEvent(QPaintEvent*)
{
    const qreal densite = devicePixelRatioF();
    if (image.isNull()) {
        image = QImage(QSize(viewport()->width(), std::max(viewport()->height(), En_Pixels(hauteur))) * densite, QImage::Format_RGB32);
        image.setDevicePixelRatio(densite);
        image.fill(Qt::white);
        QPainter peintre(&image);
        const double echelle = double(viewport()->width()) / largeur;
        peintre.translate(-Page::Marge * echelle, -Page::Marge * echelle);
        page.Dessiner(0, peintre, 1440 * echelle);
    }
    QPainter peintre(viewport());
    peintre.drawImage(0, -verticalScrollBar()->value(), image);
    peintre.setClipRect(0, 0, viewport()->width(), En_Pixels(tete));
    peintre.drawImage(0, 0, image);
}

void Toile::resizeEvent(QResizeEvent*)
{
    image = {};
    emit Redimensionnee();
}

void Toile::mouseReleaseEvent(QMouseEvent* evenement)
{
    if (evenement->button() == Qt::LeftButton)
        emit Cliquee(En_Twips(evenement->pos()), evenement->modifiers());
}
