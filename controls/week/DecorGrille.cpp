#include "controls/week/DecorGrille.h"

#include "common/school/Calendrier.h"

#include <QPainter>

namespace
{
constexpr QRgb rouge_aujourdhui = 0xffA80000, vert_date = 0xff004D1F;
constexpr int pixels_date = 12;

// What a line of dots repeats, one pixel thick: one dot every `pas` pixels.
QPixmap Pointiller(QRgb couleur, int pas)
{
    QImage motif(64 * pas, 1, QImage::Format_ARGB32_Premultiplied);   // long ones are quicker to repeat
    motif.fill(Qt::transparent);
    for (int x = 0; x < motif.width(); x += pas)
        motif.setPixel(x, 0, QColor(couleur).rgb());
    return QPixmap::fromImage(motif);
}

QFont Police(const QFont& base, int pixels)
{
    QFont police = base;
    police.setPixelSize(pixels);
    police.setBold(true);
    return police;
}

// Text turned by a quarter, read upwards, in Arabic downwards.
void Ecrire_Tourne(QPainter& peintre, const QRect& place, const QString& texte, bool arabe)
{
    peintre.save();
    peintre.translate(place.center() + QPoint(1, 1));
    peintre.rotate(arabe ? 90 : -90);
    const QRect couche(-place.height() / 2, -place.width() / 2, place.height(), place.width());
    peintre.drawText(couche, Qt::AlignCenter, texte);
    peintre.restore();
}

// The colour of a date. It is asked at each painting: a window may stay open overnight.
QColor Marquer_Aujourdhui(const QDate& date)
{
    return date == QDate::currentDate() ? rouge_aujourdhui : vert_date;
}
}

void Cadre::Titrer(const Semaine& semaine)
{
    for (int c = 0; c < Semaine::jours; ++c) {
        const QDate date = semaine.dates[size_t(c)];
        jours[size_t(c)] = {Traduire_Jour(Position{semaine.Jour(c), 1}.Jour(), decor.langue),
            date.isValid() ? Calendrier::Date_Jour(date, decor.langue) : QString(), date};
    }
}

QPoint Cadre::Pixels(const QPoint& twips, const QPoint& origine) const
{
    return {mesures.Pixels(twips.x() - origine.x()), mesures.Pixels(twips.y() - origine.y())};
}

QRect Cadre::Pixels(const QRect& twips, const QPoint& origine) const
{
    const QPoint fin = twips.topLeft() + QPoint(twips.width(), twips.height());
    return {Pixels(twips.topLeft(), origine), Pixels(fin, origine) - QPoint(1, 1)};
}

void Cadre::Peindre_Bandeau(QPainter& peintre, const QPoint& origine, int pixels) const
{
    const QRectF place = Pixels(plan.Bandeau(), origine);
    const bool arabe = decor.langue == Langue::Arabe;
    Bandeau bandeau = decor.bandeau;
    bandeau.Font = Police(bandeau.Font, pixels);
    for (int c = 0; c < Semaine::jours; ++c) {
        const QRectF jour = Pixels(plan.Jour(c), origine);
        const qreal centre = !Horizontal() ? jour.center().x() - place.left()
            : arabe                        ? jour.center().y() - place.top()
                                           : place.bottom() - jour.center().y();
        const QString& nom = jours[size_t(c)].nom;   // beside a row there is place for "Mer."; Arabic names are short enough
        bandeau.titres.push_back({Horizontal() && !arabe ? nom.left(3) + '.' : nom, centre});
    }
    if (!Horizontal())
        return bandeau.Peindre(peintre, place);
    // Read upwards, in Arabic downwards.
    peintre.save();
    peintre.translate(arabe ? place.topRight() : place.bottomLeft());
    peintre.rotate(arabe ? 90 : -90);
    bandeau.Peindre(peintre, QRectF(0, 0, place.height(), place.width()));
    peintre.restore();
}

EnteteJours::EnteteJours(const Cadre& cadre, QWidget* parent) : QWidget(parent), cadre(cadre) {}

void EnteteJours::Disposer()
{
    const QPoint origine = cadre.Origine_Entete();
    const int largeur = cadre.mesures.Pixels(cadre.plan.Taille().width());
    if (cadre.Horizontal()) {
        resize(largeur, cadre.mesures.Pixels(cadre.Origine_Corps().y() - origine.y()));
        clearMask();
        return;
    }
    const QRect bandeau = cadre.Pixels(cadre.plan.Bandeau(), origine);
    const bool dates = !cadre.jours[0].date.isEmpty();
    resize(largeur, bandeau.height() + (dates ? pixels_date : 0));
    setMask(QRegion(bandeau).united(dates ? QRect(bandeau.left(), bandeau.bottom(), bandeau.width(), pixels_date + 1) : QRect()));
    update();
}

void EnteteJours::paintEvent(QPaintEvent*)
{
    if (cadre.Horizontal())
        return;
    QPainter peintre(this);
    const QPoint origine = cadre.Origine_Entete();
    const QRect bandeau = cadre.Pixels(cadre.plan.Bandeau(), origine);
    if (height() > bandeau.height())
        peintre.fillRect(rect(), palette().window());
    const bool arabe = cadre.decor.langue == Langue::Arabe;
    cadre.Peindre_Bandeau(peintre, origine, arabe ? 17 : 16);
    for (int c = 0; c < Semaine::jours; ++c) {
        const Cadre::Jour& jour = cadre.jours[size_t(c)];
        if (jour.date.isEmpty())
            break;
        const QRect colonne = cadre.Pixels(cadre.plan.Jour(c), origine);
        peintre.setFont(Police(font(), 11));
        peintre.setPen(Marquer_Aujourdhui(jour.quand));
        const int haut = bandeau.bottom() + (arabe ? 0 : 1);   // Arabic letters have dots far below the line
        const QRect place(colonne.left() + 4, haut, colonne.width() - 8, pixels_date);
        peintre.drawText(
            place, int(Qt::AlignVCenter | Qt::AlignAbsolute) | (arabe ? Qt::AlignRight : Qt::AlignLeft) | Qt::TextDontClip, jour.date);
        peintre.fillRect(
            cadre.Pixels(cadre.plan.Jour(c).topLeft() - QPoint(50, 0), origine).x(), bandeau.bottom(), 1, pixels_date + 1, Qt::black);
    }
}

FondGrille::FondGrille(const Cadre& cadre, QWidget* parent) : QWidget(parent), cadre(cadre) {}

void FondGrille::Disposer()
{
    const QSize twips = cadre.plan.Taille();
    resize(cadre.mesures.Pixels(twips.width()), cadre.mesures.Pixels(twips.height() - cadre.Origine_Corps().y()) + 8);
    traits = cadre.decor.Grille ? Traits::Dessiner_Grille(cadre.plan, cadre.decor.Style_Grille) : Traits();
    update();
}

void FondGrille::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    const QPoint origine = cadre.Origine_Corps();
    peintre.setRenderHint(QPainter::SmoothPixmapTransform);
    peintre.drawImage(rect(), cadre.decor.fond);
    if (!traits.Pause.isEmpty())
        cadre.decor.bandeau.Peindre(peintre, cadre.Pixels(traits.Pause, origine));
    const QPixmap heures = Pointiller(cadre.decor.Couleur_Grille_H, 2), quarts = Pointiller(cadre.decor.Couleur_Grille_M, 4);
    for (const Traits::Trait& trait : traits.traits) {
        const QRect mince(cadre.Pixels(trait.ligne.p1(), origine), cadre.Pixels(trait.ligne.p2(), origine));
        if (trait.genre == Traits::Jour)
            peintre.fillRect(mince, Qt::black);
        else
            peintre.drawTiledPixmap(mince, trait.genre == Traits::Heure ? heures : quarts);
    }
    if (!cadre.Horizontal())
        return;

    const bool arabe = cadre.decor.langue == Langue::Arabe;
    const QRect bandeau = cadre.Pixels(cadre.plan.Bandeau(), origine);
    cadre.Peindre_Bandeau(peintre, origine, 14);
    for (int c = 0; c < Semaine::jours; ++c) {
        const Cadre::Jour& jour = cadre.jours[size_t(c)];
        const QRect rangee = cadre.Pixels(cadre.plan.Jour(c), origine);
        peintre.setFont(Police(font(), 11));
        peintre.setPen(Marquer_Aujourdhui(jour.quand));
        const int x = arabe ? bandeau.left() - 16 : bandeau.right() + 1;
        const QString date = jour.date.size() > 6 ? jour.date.left(7) + '.' : jour.date;   // "14 sept."
        Ecrire_Tourne(peintre, QRect(x, rangee.top(), 16, rangee.height()), date, arabe);
    }
}
