#pragma once

#include "common/sessions/Temps.h"
#include "platform/Base.h"

#include <QHash>

enum class Numerote : int;   // its names: Numerotes.h

// Interface words, captions and numbered texts in the language of the interface.
class Textes
{
public:
    // A caption for one control of a window. `index` is the place in an array of controls, "" for a single one.
    struct Legende
    {
        QString controle, index, texte;
        int fonte = 0;   // 1, 2, 3: the Arabic font of 12, 16, 10 points

        QString Nom() const { return index.isEmpty() ? controle : controle + '(' + index + ')'; }   // its objectName
    };

    void Charger(const Base& base_langue);   // the word table and the numbered texts

    Langue langue = Langue::Francais;
    bool Mode_Arabe() const { return langue == Langue::Arabe; }
    bool eleves = false;   // a lycée has pupils where a faculty has students, in the same texts

    QString Traduire_Mot(const QString& mot) const;   // null when the word table lacks it, in French too
    QString Traductions(const QString& mot) const;    // a line for each language; null likewise
    QString Texte(Numerote ident) const;              // "" when the language file lacks it
    std::vector<Legende> Feuille(const Base& base_langue, const QString& feuille) const;

    QString Dire(const QString& texte) const;   // an Arabic text as this school says it

private:
    QHash<QString, ParLangue<QString>> mots;
    QHash<int, ParLangue<QString>> numerotes;
};
