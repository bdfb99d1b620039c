#pragma once

#include <QMimeData>
#include <QPlainTextEdit>
#include <QTextEdit>

// A text of several lines. It takes nothing from an empty clipboard: Qt 6.4 would ask for the first of no formats, and end the program.
template <typename Boite>
class SansCollageVide : public Boite
{
public:
    using Boite::Boite;

protected:
    void insertFromMimeData(const QMimeData* contenu) override
    {
        if (contenu && !contenu->formats().isEmpty())
            Boite::insertFromMimeData(contenu);
    }
};

using TexteLong = SansCollageVide<QPlainTextEdit>;
using TexteMisEnForme = SansCollageVide<QTextEdit>;
