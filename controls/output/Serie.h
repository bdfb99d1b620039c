#pragma once

#include "common/school/Repertoire.h"
#include "controls/forms/ListeChoix.h"

#include <QObject>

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
    bool arretee = false;    // entries were left undone
    QString suivant;         // … from this one on
    NomMontre nommer = {};   // what the interface calls an entry
    QString annonce = {};    // of the printer that has got the documents, if any

    bool Complet() const { return !arretee && echecs.empty(); }
    QString Montrer(const QString& nom) const { return nommer ? nommer(nom) : nom; }
    QString Dire_Arret() const;   // and who was next
};

// The names of classes, teachers …
NomMontre Noms_De(const Contexte& contexte, Semestre::Qui qui);

// With the progress window under `titre`; at the end the failures are listed in a box.
Bilan Pour_Chacun(
    const Contexte& contexte, QWidget* fenetre, const QString& titre, Semestre::Qui qui, const QStringList& noms, const Travail& travail);

// For a window that shows the progress and has a stop button itself: events run during its work, so it keeps other acts from starting,
// and closing waits for the end of the entry on its way.
class Tache : public QObject
{
public:
    // `regler` locks and opens the controls: it is called when Occupee or Arret_Demande has changed.
    Tache(QWidget* fenetre, std::function<void()> regler);

    void Faire(const std::function<void()>& travail);
    // Before each entry `annoncer` is told its rank, from 1, and pending events run.
    Bilan Derouler(const NomMontre& nommer, const QStringList& noms, const Travail& travail,
        const std::function<void(int rang, const QString& nom)>& annoncer);
    bool Continuer();   // pending events run; false once the work shall stop
    void Arreter();
    void Rester() { a_fermer = false; }   // what became of the work must be seen first

    bool Occupee() const { return occupee; }
    bool Arret_Demande() const { return arret; }

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    QWidget* const fenetre;
    const std::function<void()> regler;
    bool occupee = false, arret = false, a_fermer = false;
};

// Runs `passe` over the entries, lists those that failed, and does these alone again while the user wants it. What is printed
// meanwhile is one job. Pour_Chacun does this itself.
Bilan Avec_Reprises(
    QWidget* fenetre, const QString& titre, const QStringList& noms, const std::function<Bilan(const QStringList& noms)>& passe);

// The box that lists the failures; nothing when there is none. True when they shall be tried again.
bool Dire_Echecs(QWidget* fenetre, const QString& titre, const Bilan& bilan);
// How many weeks were printed, and into which folder if any; after a stop, who was next. Nothing after failures, which were told.
void Dire_Imprimes(QWidget* fenetre, const Bilan& bilan, const QString& dossier);
}
