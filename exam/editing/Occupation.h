#pragma once

#include "common/sessions/Moment.h"
#include "exam/window/ExamensMontres.h"

#include <deque>

namespace Vodura
{
// Which classes, supervisors and rooms the exams take on the days of the shown week, and when. Unsaved edits count as stored, and so do
// the exams of other weeks that stand on these days. The rows of one shared exam are one exam.
class Occupation
{
public:
    Occupation(const Contexte& contexte, const ExamensMontres& emploi);
    Occupation(const Occupation&) = delete;

    // The shown week is given one more, or lets go what a class has at a place.
    void Ajouter(const Examen& examen);
    void Oter(const QString& classe, const Position& place);

    // Another exam has this class, supervisor or room at the time of this one.
    bool Pris(Semestre::Qui qui, const QString& nom, const Examen& pour) const { return !Rivaux(qui, nom, pour).empty(); }
    QSet<QString> Pris(Semestre::Qui qui, const Moment& quand) const;   // all that are, by folded names

    QStringList Classes(const Examen& examen) const;   // its own, and those that share it

    // Whom and what an exam of the shown week shares with others at its time: a line each, with the class, the place and the hour.
    QStringList Conflits(const Examen& examen) const;
    QStringList Conflits(Semestre::Qui qui, const Examen& examen) const;
    QStringList Conflits(Semestre::Qui qui) const;   // all of the shown week, each pair of exams once

private:
    struct Prise
    {
        const Examen* examen;
        const ExamensMontres* semaine;   // that it stands in
        bool otee = false;

        Moment Quand() const { return semaine->Quand(*examen); }
    };
    using Rangs = QHash<QString, std::vector<size_t>>;

    void Retenir(const Examen& examen, const ExamensMontres& semaine);
    const Rangs& Par_Nom(Semestre::Qui qui) const;
    std::vector<const Prise*> Rivaux(Semestre::Qui qui, const QString& nom, const Examen& pour) const;
    QString Dire(Semestre::Qui qui, const QString& nom, const QString& rivale) const;
    QString Decrire(Semestre::Qui qui, const Prise& prise) const;   // without the room or the class that it is about

    const Contexte& contexte;
    const ExamensMontres& emploi;
    Brouillon brouillon;   // the shown week, as other stations have left it by now
    const std::vector<ExamensMontres> simultanees;
    std::deque<Examen> ajoutes;
    std::vector<Prise> prises;
    mutable std::map<Semestre::Qui, Rangs> par_nom;   // made when it is first asked: a list of who is free needs none
};
}
