#include "controls/Seance.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPainter>

Seance::Seance(QWidget* parent) : QWidget(parent)
{
    setFocusPolicy(Qt::ClickFocus);
}

void Seance::Montrer(const Cellule& nouvelle)
{
    if (nouvelle == cellule)
        return;
    cellule = nouvelle;
    update();
}

void Seance::Regler(const AffichageSeance& nouveau)
{
    affichage = nouveau;
    Placer(place);
    update();
}

void Seance::Placer(const QRect& twips)
{
    place = twips;
    const auto pixels = [this](int valeur) { return qRound(valeur / affichage.twips_par_pixel); };
    const QPoint coin(pixels(place.x()), pixels(place.y()));
    setGeometry(QRect(coin, QPoint(pixels(place.x() + place.width()) - 1, pixels(place.y() + place.height()) - 1)));
}

void Seance::Selectionner(bool oui)
{
    etat.selectionnee = oui;
    update();
}

void Seance::Marquer(Icone icone)
{
    etat.icone = icone;
    update();
}

void Seance::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    Peindre(peintre, rect(), cellule, affichage, etat);
}

void Seance::mousePressEvent(QMouseEvent* evenement)
{
    depart = evenement->position().toPoint();
    geste = evenement->button() == Qt::LeftButton ? Clic : Aucun;
    emit Pressee(evenement->button(), evenement->modifiers());
}

void Seance::mouseMoveEvent(QMouseEvent* evenement)
{
    const QPoint ecran = evenement->globalPosition().toPoint();
    if (geste == Clic && (evenement->position().toPoint() - depart).manhattanLength() >= QApplication::startDragDistance()) {
        geste = Glissement;
        etat.glissee = true;
        update();
        emit Glissement_Commence(mapToGlobal(depart));
    }
    if (geste == Glissement)
        emit Glissee(ecran);
}

void Seance::mouseReleaseEvent(QMouseEvent* evenement)
{
    const Geste fini = std::exchange(geste, Aucun);
    if (fini == Glissement) {
        etat.glissee = false;
        update();
        emit Deposee(evenement->globalPosition().toPoint());
    }
    if (fini == Clic && rect().contains(evenement->position().toPoint()))
        Cliquer(evenement->position().toPoint());
}

void Seance::Cliquer(QPoint)
{
    if (!cellule.Groupe && !affichage.vue.Mode_Rattrapage)
        emit Demandee(Saisie);
}

void Seance::keyPressEvent(QKeyEvent* evenement)
{
    if (evenement->key() == Qt::Key_Escape && geste == Glissement) {
        geste = Aucun;
        etat.glissee = false;
        update();
        emit Glissement_Abandonne();
        return;
    }
    QWidget::keyPressEvent(evenement);
}

void Seance::focusInEvent(QFocusEvent*)
{
    etat.focus = true;
    update();
}

void Seance::focusOutEvent(QFocusEvent*)
{
    etat.focus = false;
    update();
}
