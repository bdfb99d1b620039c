#include "common/look/XRGB.h"
#include "controls/look/TexteTourne.h"
#include "common/output/SeanceImprimee.h"
#include "controls/week/Bandeau.h"
#include "tests/Essai.h"

#include <QBitmap>
#include <QPainter>

// Colours of bitmaps: exact values, because styles and stored pictures are compared with them.
class test_couleurs_images : public QObject
{
    Q_OBJECT

private slots:
    void Conversions()
    {
        const struct
        {
            QRgb couleur;
            float degres, saturation;
        } vers[] = {{qRgb(255, 0, 0), 0, 1}, {qRgb(0, 255, 0), 120, 1}, {qRgb(0, 0, 255), 240, 1}, {qRgb(255, 0, 255), 300, 1},
            {qRgb(128, 128, 128), 0, 0}};
        for (const auto& cas : vers) {
            const XRGB::HLS hls = XRGB::RGB_Vers_HLS(cas.couleur);
            QCOMPARE(hls.Degres(), cas.degres);
            QCOMPARE(hls.saturation, cas.saturation);
        }
        QCOMPARE(XRGB::HLS_Vers_RGB({2, 1, 0.5f}), qRgb(0, 255, 0));
        QCOMPARE(XRGB::HLS_Vers_RGB({5.5f, 1, 0.5f}), qRgb(255, 0, 255));
        QCOMPARE(XRGB::HLS_Vers_RGB({-0.5f, 1, 0.5f}), qRgb(255, 0, 128));
        QCOMPARE(XRGB::HLS_Vers_RGB({3, 0, 0.2f}), qRgb(51, 51, 51));
    }

    void Image_Teintee()
    {
        QImage image(3, 1, QImage::Format_ARGB32);
        image.setPixel(0, 0, qRgb(100, 100, 100));
        image.setPixel(1, 0, qRgb(0, 0, 0));
        image.setPixel(2, 0, qRgba(255, 0, 255, 0));
        QImage ajustee = image;
        XRGB::Coloriser_Image(image, 0, 1);
        QCOMPARE(image.pixel(0, 0), qRgb(200, 0, 0));
        QCOMPARE(image.pixel(1, 0), qRgb(0, 0, 0));
        QCOMPARE(qAlpha(image.pixel(2, 0)), 0);
        ajustee.setPixel(1, 0, qRgb(1, 3, 250));
        XRGB::Ajuster_RGB(ajustee, 0.5f, 0.5f, 0.5f);
        QCOMPARE(ajustee.pixel(1, 0), qRgb(2, 4, 255));   // halves go to the even neighbour
    }

    // A style's picture: its key colour is left out, its ends keep their size.
    void Image_Du_Bandeau()
    {
        QImage image(200, 4, QImage::Format_RGB32);
        image.fill(Qt::green);
        for (int y = 0; y < 4; ++y)
            for (int x = 0; x < 67; ++x)
                image.setPixelColor(x, y, Qt::red);
        image.setPixelColor(0, 0, Qt::magenta);
        Bandeau bandeau;
        bandeau.Regler_Image(image);
        QImage ecran(600, 4, QImage::Format_RGB32);
        ecran.fill(Qt::white);
        QPainter peintre(&ecran);
        bandeau.Peindre(peintre, ecran.rect());
        QCOMPARE(ecran.pixelColor(0, 0), QColor(Qt::white));
        QCOMPARE(ecran.pixelColor(60, 2), QColor(Qt::red));
        QCOMPARE(ecran.pixelColor(75, 2), QColor(Qt::green));
        QCOMPARE(ecran.pixelColor(599, 2), QColor(Qt::green));
    }

    // Dark grey on dark blue is what a new style of the designer has.
    void Les_Jours_Se_Lisent_Sur_Tout_Bandeau()
    {
        const QColor marine(0, 60, 115), gris(64, 64, 64), pale(230, 230, 230), blanc(Qt::white);
        for (const auto& [fond, voulue, ecrite] :
            {std::tuple(marine, gris, blanc), {QColor(), gris, blanc}, {pale, gris, gris}, {pale, blanc, QColor(0x10, 0x18, 0x22)}}) {
            Bandeau bandeau;
            if (fond.isValid()) {
                QImage image(200, 30, QImage::Format_RGB32);
                image.fill(fond);
                image.setPixelColor(0, 0, Qt::magenta);
                bandeau.Regler_Image(image);
            }
            bandeau.ForeColor = voulue;
            bandeau.Font.setPixelSize(28);
            bandeau.titres = {{"Lundi", 100}};
            QImage ecran(200, 30, QImage::Format_RGB32);
            ecran.fill(Qt::magenta);
            QPainter peintre(&ecran);
            bandeau.Peindre(peintre, ecran.rect());
            QVERIFY(!QRegion(QBitmap::fromImage(ecran.createMaskFromColor(ecrite.rgb()))).isEmpty());
        }
    }

    // A style's printed cell, dark above and pale below: each black line stands out from its own ground, and the
    // one that crosses the edge stands on a pale plate.
    void Chaque_Ligne_Imprimee_Se_Lit()
    {
        StylePapier papier;
        papier.fond_seance = QImage(148, 79, QImage::Format_RGB32);
        papier.fond_seance.fill(Qt::white);
        QPainter(&papier.fond_seance).fillRect(0, 0, 148, 39, Qt::black);
        AffichageSeance affichage;
        affichage.style.Couleurs_Lab.fill(qRgb(0, 0, 0));
        Cellule cellule;
        cellule.Visible = true;
        cellule.Matiere = "Chimie";
        cellule.seine.Poser_Matiere(0, cellule.Matiere);
        cellule.seine.Poser_Enseignant(0, 0, "Haddad");
        cellule.seine.Poser_Salle(0, "Labo");
        Page page;
        SeanceImprimee(page, affichage, papier).Imprimer_Seance({0, 0, 148 * 15, 79 * 15}, cellule);
        QImage feuille(1200, 800, QImage::Format_RGB32);
        feuille.fill(Qt::white);
        QPainter peintre(&feuille);
        page.Dessiner(0, peintre, 288);   // 5 twips a dot
        const auto montre = [&](const QRect& zone, QRgb encre) {
            const QImage partie = feuille.copy(zone.translated(Page::Marge / 5, Page::Marge / 5));
            return !QRegion(QBitmap::fromImage(partie.createMaskFromColor(encre))).isEmpty();
        };
        QVERIFY(montre({30, 10, 380, 70}, qRgb(255, 255, 255)));
        QVERIFY(montre({30, 108, 380, 6}, qRgb(255, 255, 255)) && montre({30, 120, 380, 6}, qRgb(0, 0, 0)));
        QVERIFY(montre({30, 140, 380, 80}, qRgb(0, 0, 0)));
    }

    void Texte_Tourne()
    {
        const auto etendue = [](int angle) {
            QImage ecran(200, 200, QImage::Format_Mono);
            ecran.fill(1);
            QPainter peintre(&ecran);
            Rotor::Draw(peintre, {100, 100}, angle, "Lundi");
            peintre.end();
            return QRegion(QBitmap::fromImage(ecran)).boundingRect();
        };
        // The point is the upper left corner of the line before it is turned.
        QVERIFY(QRect(100, 100, 100, 40).contains(etendue(0)));
        QVERIFY(QRect(100, 0, 40, 101).contains(etendue(90)));
        QVERIFY(QRect(60, 100, 41, 100).contains(etendue(-90)));
        QVERIFY(etendue(90).height() > 2 * etendue(90).width());

        QFont police;
        police.setPointSizeF(8.25);
        QImage ecran(1, 1, QImage::Format_RGB32);
        ecran.setDotsPerMeterY(3780);   // 96 dots an inch
        QCOMPARE(Rotor::Remplir_Police(police, &ecran).pixelSize(), 11);
    }
};

ESSAI(test_couleurs_images)
#include "test_couleurs_images.moc"
