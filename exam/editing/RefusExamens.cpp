#include "exam/editing/RefusExamens.h"

namespace Vodura::RefusExamens
{
namespace
{
// The first row counts; its number stands after the six days.
Lignes Ligne_De(const Base& base, const QString& enseignant, int tranche)
{
    return base.Lire("SELECT " + Masques::Colonnes() + ", rowid FROM `Refus_Ex` WHERE `Nom`=? AND `Tranche`=? ORDER BY rowid LIMIT 1",
        {enseignant.trimmed(), tranche});
}

Masques Masques_De(const Lignes& ligne, int jour_absent)
{
    return ligne.Vide() ? Masques() : Masques::Lire(ligne[0], 0, jour_absent);
}
}

Masques Lire(const Base& base, const QString& enseignant, int tranche, int jour_absent)
{
    return enseignant.trimmed().isEmpty() ? Masques() : Masques_De(Ligne_De(base, enseignant, tranche), jour_absent);
}

QHash<QString, Masques> Lire_Tous(const Base& base, int tranche, int jour_absent)
{
    QHash<QString, Masques> refus;
    for (const Ligne& ligne :
        base.Lire("SELECT " + Masques::Colonnes() + ", `Nom` FROM `Refus_Ex` WHERE `Tranche`=? ORDER BY rowid DESC", {tranche}))
        refus.insert(Base::Plier(ligne.Texte(Semaine::jours).trimmed()), Masques::Lire(ligne, 0, jour_absent));
    return refus;
}

Masques Appliquer(Masques masques, const Changements& changements)
{
    for (const auto& [place, refusee] : changements)
        masques.Mettre(place, refusee);
    return masques;
}

void Ecrire_Refus(Base& base, const QString& enseignant, int tranche, int jour_absent, const Changements& changements)
{
    base.Transaction([&] {
        const Lignes ligne = Ligne_De(base, enseignant, tranche);
        const Masques lus = Masques_De(ligne, jour_absent), masques = Appliquer(lus, changements);
        QVariantList valeurs = masques.Valeurs(jour_absent);
        if (ligne.Vide())
            base.Ecrire("INSERT INTO `Refus_Ex` (" + Masques::Colonnes() + ", `Nom`, `Tranche`) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                valeurs << enseignant.trimmed() << tranche);
        else if (masques != lus)
            base.Ecrire("UPDATE `Refus_Ex` SET `Lundi`=?, `Mardi`=?, `Mercredi`=?, `Jeudi`=?, `Vendredi`=?, `Samedi`=? WHERE rowid=?",
                valeurs << ligne[0].Valeur(Semaine::jours));
    });
}
}
