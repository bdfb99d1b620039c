#pragma once

#include "platform/Page.h"

#include <QPaintEngine>
#include <QPainter>

#include <cmath>

// What a page writes, and in letters of how many points.
inline std::vector<std::pair<QString, double>> Lettres(const Page& page)
{
    struct Moteur : QPaintEngine
    {
        Moteur() : QPaintEngine(AllFeatures) {}
        bool begin(QPaintDevice*) override { return true; }
        bool end() override { return true; }
        Type type() const override { return User; }
        void updateState(const QPaintEngineState&) override {}
        void drawPath(const QPainterPath&) override {}
        void drawPolygon(const QPointF*, int, PolygonDrawMode) override {}
        void drawPixmap(const QRectF&, const QPixmap&, const QRectF&) override {}
        void drawImage(const QRectF&, const QImage&, const QRectF&, Qt::ImageConversionFlags) override {}
        void drawTextItem(const QPointF&, const QTextItem& texte) override
        {
            const double echelle = std::sqrt(std::abs(painter()->combinedTransform().determinant()));
            textes.emplace_back(texte.text(), texte.font().pixelSize() * echelle);
        }
        std::vector<std::pair<QString, double>> textes;
    };
    struct Feuille : QPaintDevice
    {
        QPaintEngine* paintEngine() const override { return &moteur; }
        int metric(PaintDeviceMetric mesure) const override
        {
            const bool dpi = mesure == PdmDpiX || mesure == PdmDpiY || mesure == PdmPhysicalDpiX || mesure == PdmPhysicalDpiY;
            return dpi                                ? 72
                : mesure == PdmDevicePixelRatio       ? 1
                : mesure == PdmDevicePixelRatioScaled ? int(devicePixelRatioFScale())
                                                      : 1000;
        }
        mutable Moteur moteur;
    };
    Feuille feuille;
    for (int rang = 0; rang < page.Nombre(); ++rang) {
        QPainter peintre(&feuille);
        page.Dessiner(rang, peintre, 72);
    }
    return feuille.moteur.textes;
}
