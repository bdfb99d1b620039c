#pragma once

#include "common/run/Contexte.h"

#include <functional>

class QWidget;

// One piece of work for every entry of a list: printing all classes, mailing all teachers. The next entry starts when the last is
// done. An entry that throws is noted and the run goes on; a stop takes effect between two entries.
namespace Serie
{
using Travail = std::function<void(const QString& nom)>;

struct Bilan
{
    struct Echec
    {
        QString nom, raison;
    };
    int reussis = 0;
    std::vector<Echec> echecs;
    bool arretee = false;   // entries were left undone
    QString suivant;        // … from this one on
    QString annonce = {};   // of the printer that has got the documents, if any

    bool Complet() const { return !arretee && echecs.empty(); }
};

// With the progress window under `titre`; at the end the failures are listed in a box.
Bilan Pour_Chacun(const Contexte& contexte, QWidget* fenetre, const QString& titre, const QStringList& noms, const Travail& travail);

// For a window that shows the progress and has a stop button itself. Before each entry `annoncer` is told its rank, from 1, then
// pending events run, and `arret` is asked. The window must keep other acts from starting meanwhile.
Bilan Derouler(const QStringList& noms, const Travail& travail, const std::function<void(int rang, const QString& nom)>& annoncer,
    const std::function<bool()>& arret);

// Runs `passe` over the entries, lists those that failed, and does these alone again while the user wants it. What is printed
// meanwhile is one job. Pour_Chacun does this itself.
Bilan Avec_Reprises(
    QWidget* fenetre, const QString& titre, const QStringList& noms, const std::function<Bilan(const QStringList& noms)>& passe);

// The box that lists the failures; nothing when there is none. True when they shall be tried again.
bool Dire_Echecs(QWidget* fenetre, const QString& titre, const Bilan& bilan);
// How many weeks were printed, and into which folder if any; after a stop, who was next. Nothing after failures, which were told.
void Dire_Imprimes(QWidget* fenetre, const Bilan& bilan, const QString& dossier);
}
