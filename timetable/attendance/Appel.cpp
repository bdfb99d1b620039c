#include "timetable/attendance/Appel.h"

#include "common/school/Pointages.h"

#include <QSet>

#include <algorithm>

namespace
{
const QString cle = QStringLiteral("`Jour`=? AND `HeureD`=? AND `HeureF`=?");

QVariantList Valeurs_Cle(const SeancePointee& seance)
{
    return {seance.jour, seance.Debut(), seance.Fin()};
}
}

QString Appel::Texte(const Eleve& eleve, bool avec_numero) const
{
    const auto entier = [](const Eleve& un) { return (un.nom + ' ' + un.prenom).trimmed(); };
    const QString nom = entier(eleve);
    if (avec_numero)
        return eleve.ident + " : " + nom;
    const auto homonymes = std::ranges::count_if(eleves, [&](const Eleve& autre) { return Base::Egaux(entier(autre), nom); });
    return homonymes > 1 ? QStringLiteral("%1 (…%2)").arg(nom, eleve.ident.right(3)) : nom;
}

Appel Appel::Lire(const Base& base, const SeancePointee& seance)
{
    QHash<QString, bool> absents;   // and whether they are excused
    for (const Ligne& ligne : base.Lire("SELECT `Ident`, `Excusé` FROM `Etud_Abs` WHERE " + cle, Valeurs_Cle(seance)))
        absents.insert(ligne.Texte(0), ligne.Vrai(1));

    Appel appel{seance, {}};
    for (const Ligne& ligne :
        base.Lire("SELECT `CIN_Passeport`, `Nom`, `Prénom` FROM `Etudiant` WHERE `Classe`=? ORDER BY `Nom`, `Prénom`", {seance.classe})) {
        const QString ident = ligne.Texte(0);
        const bool absent = absents.contains(ident);
        appel.eleves.push_back({ident, ligne.Texte(1), ligne.Texte(2), absent, absents.value(ident), absent, absents.value(ident)});
    }
    return appel;
}

void Appel::Enregistrer_Absences(Base& base, bool corriger) const
{
    base.Transaction([&] {
        QSet<QString> notes;
        for (const Ligne& ligne : base.Lire("SELECT `Ident` FROM `Etud_Abs` WHERE " + cle, Valeurs_Cle(seance)))
            notes << ligne.Texte(0);
        for (const Eleve& eleve : eleves) {
            const QVariantList une = QVariantList{eleve.ident} + Valeurs_Cle(seance);
            if (eleve.connu && !eleve.absent && corriger)
                base.Ecrire("DELETE FROM `Etud_Abs` WHERE `Ident`=? AND " + cle, une);
            if (!eleve.connu && eleve.absent && !notes.contains(eleve.ident))
                Pointages(base, 0).Noter_Etudiant(seance, eleve.ident, eleve.nom, eleve.prenom);
            if (eleve.absent && eleve.excuse != eleve.excuse_connue && corriger)
                base.Ecrire("UPDATE `Etud_Abs` SET `Excusé`=? WHERE `Ident`=? AND " + cle, QVariantList{eleve.excuse} + une);
        }
    });
}
