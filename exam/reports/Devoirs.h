#pragma once

#include "common/run/Contexte.h"
#include "common/school/Annuaire.h"
#include "common/school/Examens.h"

namespace Vodura
{
// Which duties are listed, and what their lines tell.
struct ChoixDevoirs
{
    int tranche = 0;   // 0: the whole year
    bool Chk_Sur = true, Chk_Res = true;
    std::array<bool, 4> Chk_SS = {true, true, true, true};   // the four weeks; none ticked counts as all
    bool Chk_Classe = true, Chk_Matiere = true, Chk_indH = true, Chk_Salle = true;
    bool Chk_GR = false;   // the heading has a second line, with grade and status

    bool Toutes_Les_Semaines() const;
    QString Dossier() const;   // of their letters: "/Examens23/Surveillants"; "" for all of a semester
};

// What one teacher is summoned to.
struct Convocation
{
    QString nom;   // as stored
    QString Titre_Enseignant;
    QString courriel;
    QStringList lignes;    // by date and hour. Seven columns each: kind, day and date, start, class, subject, length, room
    QStringList marques;   // of a letter, see Devoirs::Marques
};

// The stored exam duties of all teachers, read once: the exams that they supervise and those that they answer for.
class Devoirs
{
public:
    enum Support { Liste, Lettre };   // letters are French or Arabic, also where the interface is English
    Devoirs(const Contexte& contexte, const ChoixDevoirs& choix, Support support = Liste);

    // A name without a record has no title, no grade and no address.
    Convocation Construire_Texte_Convocation(const QString& nom) const;

    // By folded name, a word for each duty, also for what is over: its date, then what changes with anything that is stored of it.
    static QHash<QString, QStringList> Marques(const Base& base, const ChoixDevoirs& choix);

private:
    void Lire(const QDate& premier);
    QString Titre(const QString& nom, const FicheEnseignant& fiche) const;

    const Contexte& contexte;
    Textes textes;
    ChoixDevoirs choix;
    QHash<QString, QStringList> devoirs, marques;   // by folded name
};

// The convocations of several teachers as one list, and as the file that is written with it.
struct ChargesExamens
{
    static inline const QString Fichier = QStringLiteral("ChargesEx.txt");

    QStringList liste;     // a title; then for each teacher an empty line, the heading and the duties
    QList<int> titres;     // where each heading stands in it
    QStringList fichier;   // heading and duties of those who have any

    static ChargesExamens Generer_Charges_Examens(const Textes& textes, const Devoirs& devoirs, const QStringList& enseignants);
    void Ecrire() const;   // into the program folder. Throws Erreur
};

// A duty that repeats the line before it in all but the room tells only that room.
QString Ligne_Suite(const QString& ligne, const QString& derniere);
}
