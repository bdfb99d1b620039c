#pragma once

#include "platform/Base.h"

// Carries a new name, or the end of a record, into every column that Liens declares. Case counts only
// where nothing else tells two records apart. Tables and columns that a file lacks are passed over.
// TableLue does it with each write, after the record itself and in the same transaction.
namespace Propagation
{
// The values of one record; a column that it lacks reads as "".
class Enregistrement
{
public:
    void Poser(const QString& colonne, const QString& texte) { textes.insert(Base::Plier(colonne), texte); }
    QString operator[](const QString& colonne) const { return textes.value(Base::Plier(colonne)); }
    bool Vide() const { return textes.isEmpty(); }

private:
    QHash<QString, QString> textes;
};

// While other records keep the old name, the new one goes only where none of them can be meant.
// Throws ErreurChamp when it is too long for a column that it must go into.
void Propager_Nom(Base& base, const QString& table, const Enregistrement& avant, const Enregistrement& apres);
// The name under which the record would share its sessions or its people with another one, else "". Ask before the record is written.
QString Fusion(const Base& base, const QString& table, const Enregistrement& avant, const Enregistrement& apres);

// Nothing changes while another record has the same name.
void Supprimer_Cascade(Base& base, const QString& table, const Enregistrement& supprime);

// How many rows of other tables name a record, by what becomes of them when it is deleted.
struct Suites
{
    int supprimees = 0, effacees = 0, gardees = 0;
    int notes = 0;     // a student's marks: they go by his number, which nobody gets a second time
    int perdues = 0;   // those that change, and the sessions that keep a name of nobody

    int Changees() const { return supprimees + effacees; }
    // Nobody enters them anew in a minute, nor marks from memory: they are worth a copy of the file.
    bool Nombreuses() const { return perdues > 10 || notes > 0; }
};
Suites Compter(const Base& base, const QString& table, const Enregistrement& enregistrement);

// Empties a table, after a safety copy. Only what is part of its records goes with them: the timetable stays, for those imported anew.
void Vider(Base& base, const QString& table);
}
