#pragma once

#include <QStringList>

// Tells the user that the database keeps his program waiting. The program itself cannot: it is busy waiting. So it is started once
// more, for a small window that goes when the wait is over, or when its button is pressed: then the wait is broken off.
class AttenteBase
{
public:
    // Held while a database is at work, which may be a server at the end of `prise`, a socket. Nothing happens for the first moment.
    explicit AttenteBase(int prise = -1);
    ~AttenteBase();
    AttenteBase(const AttenteBase&) = delete;
    AttenteBase& operator=(const AttenteBase&) = delete;

    // From now on waits are told, in these words, with this caption of the button.
    static void Annoncer(const QString& texte, const QString& bouton);
    // The same in other words, where they are told at all. Without a second line no button breaks them off. Gives the words until now.
    static QString Dire(const QString& texte);
    // How long another station is waited for, in milliseconds.
    static inline int patience = 20'000;
    // The user has pressed it during this wait. A server is left by itself.
    static bool Abandonnee();

    // What the second program has to show, text and caption, nothing in any other; it ends when its standard input has something to read.
    static QStringList Textes_Recus();
};
