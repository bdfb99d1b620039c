#pragma once

class QString;

// Tells the user that the database keeps his program waiting. The program itself cannot: it is busy waiting. So it is started once
// more, for a small window that goes when the wait is over.
class AttenteBase
{
public:
    // Held while a database is at work. Nothing happens for the first moment.
    AttenteBase();
    ~AttenteBase();
    AttenteBase(const AttenteBase&) = delete;
    AttenteBase& operator=(const AttenteBase&) = delete;

    // From now on waits are told, in these words.
    static void Annoncer(const QString& texte);

    // What the second program has to show, "" in any other; it ends when its standard input does.
    static QString Texte_Recu();
};
