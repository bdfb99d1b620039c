#pragma once

#include <QStringList>

#include <functional>
#include <optional>

// What letters mean that are typed into a list of names: the name that begins with them; one letter again and again goes through its names.
// Who stopped typing goes on with his name, or else begins another one. Letters that begin no name lead to nobody, never to a neighbour.
class Frappe
{
public:
    static constexpr int arret = 1000, pause = 3000, oubli = 10000;   // milliseconds: a look at the keys, a real pause, another matter

    // Whether a name, as it is shown, is or begins with what was typed.
    using Convient = std::function<bool(const QString& nom)>;
    // Why a name that exists isn't offered; "" when none does.
    using DireAbsent = std::function<QString(const Convient& convient)>;

    struct Liste
    {
        QStringList noms;              // line by line; "" where nothing can be chosen
        int ici = -1;                  // the line on which it stands; -1 for none
        DireAbsent dire_absent = {};   // with it, the first line stands for nobody; without it the one before the letters does
    };

    struct Reponse
    {
        int ligne;
        QString explication = {};   // why it is nobody
    };

    // `depuis`: milliseconds since the last letter. No answer to a blank that is in no name: it opens the list.
    std::optional<Reponse> Taper(const Liste& liste, const QString& lettre, qint64 depuis);
    // Takes the last letter back; no answer when there is none.
    std::optional<Reponse> Effacer(const Liste& liste);
    // Whether a name goes on with a blank behind the letters that were understood, and they are no whole one.
    bool Attend_Un_Blanc(const Liste& liste) const;

private:
    Reponse Repondre(const Liste& liste);

    QString avant, tape;        // the letters before the last stop, and since
    bool apres_pause = false;   // no mere look at the keys
    bool seule = false;         // one letter behind those of nobody: the next one belongs to it, but for a real pause
    QString comprise;           // the whole that led to the answer
    int depart = -1;            // the line on which the list stood at that stop
    int origine = -1;           // and before the first letter of that whole
};
