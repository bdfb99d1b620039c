#include "timetable/attendance/Appel.h"

#include "common/school/Noms.h"
#include "common/school/Pointages.h"

#include <QHash>

#include <algorithm>

namespace
{
struct Notee
{
    QString classe, nom, prenom;   // where the student was then
    QVariantList refs = {};
    bool excusee = false;
    int effectif = 0;
};

// By student. The hours of the session may have changed since its roll was called: they decide only where an absence doesn't tell its place
// or its subject.
QHash<QString, Notee> Lire_Notees(const Base& base, const SeancePointee& seance)
{
    QHash<QString, Notee> notees;
    for (const Ligne& ligne :
        base.Lire(
            "SELECT `Ident`, `Classe`, `Nom`, `Prénom`, `Excusé`, `Ref`, `HeureD`, `HeureF`, `Effectif`, `Seance`, `Matière` FROM `Etud_Abs` "
            "WHERE `Jour`=?",
            {seance.jour})) {
        const QString place = ligne.Texte("Seance"), matiere = ligne.Texte("Matière");
        const int debut = Minutes(ligne.Texte("HeureD")).value_or(-1), fin = Minutes(ligne.Texte("HeureF")).value_or(debut);
        if (place.isEmpty() || matiere.isEmpty() ? !seance.horaire.Chevauche(Creneau::Entre(debut, fin))
                                                 : place != seance.position.Code() || !Base::Egaux(matiere, seance.matiere))
            continue;
        Notee& notee = notees[ligne.Texte("Ident")];
        notee.classe = ligne.Texte("Classe");
        notee.nom = ligne.Texte("Nom");
        notee.prenom = ligne.Texte("Prénom");
        notee.refs << ligne.Valeur("Ref");
        notee.excusee |= ligne.Vrai("Excusé");
        notee.effectif = ligne.Entier("Effectif");
    }
    return notees;
}

// The record of a class that has not come, which stands there under its own name.
QVariantList De_La_Classe(const QHash<QString, Notee>& notees, const SeancePointee& seance)
{
    for (const Notee& notee : notees)
        if (Base::Egaux(notee.classe, seance.classe) && Base::Egaux(notee.nom, notee.classe))
            return notee.refs;
    return {};
}
}

QString Appel::Texte(const Eleve& eleve, bool avec_numero) const
{
    const auto entier = [](const Eleve& un) { return (un.nom + ' ' + un.prenom).trimmed(); };
    const QString nom = entier(eleve);
    if (avec_numero)
        return eleve.ident + " : " + nom;
    const auto homonymes = std::ranges::count_if(eleves, [&](const Eleve& autre) { return Base::Egaux(entier(autre), nom); });
    return homonymes > 1 ? Noms::Avec_Carte(nom, eleve.ident) : nom;
}

Appel Appel::Lire(const Base& base, const SeancePointee& seance)
{
    QHash<QString, Notee> notees = Lire_Notees(base, seance);
    Appel appel{seance, {}};
    for (const Notee& notee : notees)
        if (Base::Egaux(notee.classe, seance.classe))
            appel.effectif = std::max(appel.effectif, notee.effectif);
    for (const Ligne& ligne :
        base.Lire("SELECT `CIN_Passeport`, `Nom`, `Prénom`, `Ident` FROM `Etudiant` WHERE `Classe`=? ORDER BY `Nom`, `Prénom`",
            {seance.classe})) {
        const QString ident = ligne.Texte(0);
        const bool absent = notees.contains(ident), excuse = notees.take(ident).excusee;
        appel.eleves.push_back({ident, ligne.Texte(1), ligne.Texte(2), absent, excuse, absent, excuse, ligne.Entier(3)});
    }
    if (appel.effectif == 0)
        appel.effectif = int(appel.eleves.size());
    appel.entiere = !De_La_Classe(notees, seance).isEmpty();
    if (appel.entiere)
        for (Eleve& eleve : appel.eleves)
            eleve.absent = eleve.connu = true;
    // Who has left the class since can still be excused.
    for (const auto& [ident, notee] : notees.asKeyValueRange())
        if (Base::Egaux(notee.classe, seance.classe) && !Base::Egaux(notee.nom, notee.classe))
            appel.eleves.push_back({ident, notee.nom, notee.prenom, true, notee.excusee, true, notee.excusee});
    return appel;
}

void Appel::Enregistrer_Absences(Base& base, bool corriger) const
{
    base.Transaction([&] {
        // Reports find an absence by the names in its student's record, which the office may have corrected since the sheet was read.
        std::vector<Eleve> actuels = eleves;
        for (Eleve& eleve : actuels)
            for (const Ligne& ligne : base.Lire("SELECT `CIN_Passeport`, `Nom`, `Prénom` FROM `Etudiant` WHERE `Ident`=?", {eleve.fiche}))
                std::tie(eleve.ident, eleve.nom, eleve.prenom) = std::tuple(ligne.Texte(0), ligne.Texte(1), ligne.Texte(2));
        QHash<QString, Notee> notees = Lire_Notees(base, seance);
        // Somebody was there after all, or is excused: each has a record of his own from now on.
        const auto a_part = [](const Eleve& eleve) { return !eleve.absent || eleve.excuse != eleve.excuse_connue; };
        const QVariantList de_la_classe = entiere && corriger ? De_La_Classe(notees, seance) : QVariantList();
        const bool separer = !de_la_classe.isEmpty() && std::ranges::any_of(eleves, a_part);
        for (const QVariant& ref : de_la_classe)
            if (separer)
                base.Ecrire("DELETE FROM `Etud_Abs` WHERE `Ref`=?", {ref});
        for (const Eleve& eleve : actuels)
            if ((!eleve.connu || separer) && eleve.absent && !notees.contains(eleve.ident))
                Pointages(base, 0).Noter_Etudiant(seance, eleve.ident, eleve.nom, eleve.prenom, effectif);
        if (!corriger)
            return;
        notees = Lire_Notees(base, seance);
        for (const Eleve& eleve : actuels)
            for (const QVariant& ref : notees.value(eleve.ident).refs)
                if (eleve.connu && !eleve.absent)
                    base.Ecrire("DELETE FROM `Etud_Abs` WHERE `Ref`=?", {ref});
                else if (eleve.absent && eleve.excuse != eleve.excuse_connue)
                    base.Ecrire("UPDATE `Etud_Abs` SET `Excusé`=? WHERE `Ref`=?", {eleve.excuse, ref});
    });
}
