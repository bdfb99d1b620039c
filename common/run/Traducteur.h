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
    QString translate(const char* famille, const char* texte, const char* precision, int) const override
    {
        const QString mot = QString::fromUtf8(texte);
        return qstrcmp(famille, "Mirvate") != 0  ? QString()
            : qstrcmp(precision, "langues") == 0 ? textes.Traductions(mot)
                                                 : textes.Traduire_Mot(mot);
    }

private:
    const Textes& textes;
};
