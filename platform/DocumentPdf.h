#pragma once

#include "platform/Page.h"

#include <QBuffer>
#include <QPainter>
#include <QPdfWriter>

// A PDF that is made a few sheets at a time, for a document so long that its maker shows how far he has come.
class DocumentPdf
{
public:
    explicit DocumentPdf(const QString& titre);

    void Ajouter(const Page& page);   // all its sheets; they lie as the first of the document does
    QByteArray Finir();

private:
    QBuffer octets;
    QPdfWriter pdf;
    QPainter peintre;
};
