#pragma once

#include "common/run/Textes.h"

#include <QCoreApplication>
#include <QTranslator>

// While it lives, Traduit speaks the language of these texts.
class Traducteur : public QTranslator
{
public:
    explicit Traducteur(const Textes& textes) : textes(textes) { QCoreApplication::installTranslator(this); }

    bool isEmpty() const override { return false; }
    QString translate(const char* famille, const char* texte, const char*, int) const override
    {
        return qstrcmp(famille, "Mirvate") == 0 ? textes.Traduire_Mot(QString::fromUtf8(texte)) : QString();
    }

private:
    const Textes& textes;
};
