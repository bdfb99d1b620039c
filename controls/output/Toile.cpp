#include "controls/output/Toile.h"

#include "controls/look/Apparence.h"
#include "platform/Twips.h"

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
    choix->setContentsMargins(Apparence::Marge, Apparence::Pas, Apparence::Marge, Apparence::Pas);   // beside the window's "?"
    auto* tout = new QVBoxLayout(fenetre);
    tout->setContentsMargins({});
    tout->setSpacing(0);
    tout->addLayout(choix);
    tout->addWidget(this, 1);
    setMinimumHeight(400);
    fenetre->resize(fenetre->screen()->availableSize() - QSize(Apparence::Marge, 3 * Apparence::Marge));   // less its frame
}

void Toile::Montrer(Page nouvelle)
{
    page = std::move(nouvelle);
    viewport()->update();
}

int Toile::Defiler(int cache)
{
    verticalScrollBar()->setPageStep(viewport()->height() * 4 / 5);
    verticalScrollBar()->setRange(0, qRound(cache * Echelle()));
    return qRound(verticalScrollBar()->value() / Echelle());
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
    QPainter peintre(viewport());
    peintre.fillRect(viewport()->rect(), Qt::white);
    peintre.translate(-Page::Marge * Echelle(), -Page::Marge * Echelle());
    page.Dessiner(0, peintre, Twips::par_pouce * Echelle());
}

void Toile::mouseReleaseEvent(QMouseEvent* evenement)
{
    if (!std::exchange(double_clic, false) && evenement->button() == Qt::LeftButton)
        emit Cliquee(En_Twips(evenement->pos()), evenement->modifiers());
}
