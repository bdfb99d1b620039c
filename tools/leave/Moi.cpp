#include "tools/leave/Moi.h"

#include "common/look/Couleurs.h"
#include "controls/look/Apparence.h"
#include "platform/Traduction.h"
#include "platform/Twips.h"

#include <QMouseEvent>
#include <QPainter>
#include <QToolTip>

namespace Conges
{
namespace
{
constexpr int points_par_pouce = 96;
}

Moi::Moi(const QString& nom, Langue langue, int colonnes) : langue(langue), colonnes(colonnes)
{
    setObjectName(nom);
    setMinimumSize(19 * colonnes, 34);
    setMaximumHeight(64);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
}

void Moi::Afficher_Mois(const Mois& nouveau, const QDate& date_rentree)
{
    mois = nouveau;
    choisi = std::min(choisi, mois.Nombre_Jours());
    const QDate aujourdhui = QDate::currentDate();
    mois.aujourdhui = mois.Value.addDays(aujourdhui.day() - 1) == aujourdhui ? aujourdhui.day() : 0;
    Set_Init2(mois.rentree, date_rentree);
}

void Moi::Configurer_Mois(const Aspect& nouveau)
{
    aspect = nouveau;
    update();
}

void Moi::Set_Vacc(int jour, const QString& texte)
{
    mois.Textes_Jours.at(size_t(jour)) = texte;
    mois.marques[size_t(jour)] = !texte.isEmpty();
    update();
}

void Moi::Set_Init2(int jour, const QDate& date_rentree)
{
    mois.rentree = jour;
    rentree = date_rentree;
    update();
}

int Moi::Numero_Sous(const QPoint& point) const
{
    return Plan().Rangee(Aspect::Pieds).contains(point) ? Jour_Sous(point.x()) : 0;
}

QString Moi::Bulle(const QPoint& point) const
{
    if (Plan().Rangee(Aspect::Entete).contains(point))
        return Traduit("Semaine N° : %1").arg(Numero_Semaine(mois, Plan().Colonne_Sous(point.x()), rentree));
    const int jour = Numero_Sous(point);
    const QString texte = Montrer_Conge(mois.Textes_Jours[size_t(jour)]);
    return jour == 0 || !texte.isEmpty() ? texte : ' ' + QString::number(jour);
}

bool Moi::event(QEvent* evenement)
{
    if (evenement->type() != QEvent::ToolTip)
        return QWidget::event(evenement);
    const auto* aide = static_cast<QHelpEvent*>(evenement);
    QToolTip::showText(aide->globalPos(), Bulle(aide->pos()), this, QRect(aide->pos(), QSize(1, 1)));
    return true;
}

void Moi::paintEvent(QPaintEvent*)
{
    Page page;
    page.encre.FontName = Apparence::Police().family();
    Dessiner_Mois(page, {QRect(QPoint(-Page::Marge, -Page::Marge), size() * Twips::par_pixel), langue, colonnes}, mois, aspect);
    QPainter peintre(this);
    peintre.save();
    page.Dessiner(0, peintre, points_par_pouce);
    peintre.restore();
    if (!hasFocus())
        return;
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(QPen(QColor(Couleurs::Focus), 3));
    peintre.drawRoundedRect(Plan().Case(Aspect::Pieds, mois.Colonne(choisi)).adjusted(1, 1, -2, -2), 4, 4);
}

void Moi::mousePressEvent(QMouseEvent* souris)
{
    const int jour = Numero_Sous(souris->pos());
    if (jour == 0)
        return;
    mois.marques[size_t(jour)] = souris->button() == Qt::LeftButton;
    update();
    if (souris->button() == Qt::RightButton)
        emit Efface(mois.Value.addDays(jour - 1));
}

void Moi::keyPressEvent(QKeyEvent* touche)
{
    const auto avancer = [this](int pas) {
        choisi = std::clamp(choisi + pas, 1, mois.Nombre_Jours());
        update();
    };
    const int droite = langue == Langue::Arabe ? -1 : 1;
    switch (touche->key()) {
    case Qt::Key_Right: return avancer(droite);
    case Qt::Key_Left: return avancer(-droite);
    case Qt::Key_Down: focusNextChild(); return;
    case Qt::Key_Up: focusPreviousChild(); return;
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space: emit Ouvert(mois.Value.addDays(choisi - 1)); return;
    case Qt::Key_Delete: emit Efface(mois.Value.addDays(choisi - 1)); return;
    default: QWidget::keyPressEvent(touche);
    }
}

void Moi::mouseDoubleClickEvent(QMouseEvent* souris)
{
    if (const int jour = Numero_Sous(souris->pos()); jour && souris->button() == Qt::LeftButton)
        emit Ouvert(mois.Value.addDays(jour - 1));
}
}
