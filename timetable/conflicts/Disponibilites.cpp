#include "timetable/conflicts/Disponibilites.h"

namespace
{
const QString jours_masques = QStringLiteral("`Lundi`, `Mardi`, `Mercredi`, `Jeudi`, `Vendredi`, `Samedi`");

QHash<QString, Masques> Lire_Masques(const Lignes& lignes)
{
    QHash<QString, Masques> masques;
    for (const Ligne& ligne : lignes) {
        const QString nom = Base::Plier(ligne.Texte(0));
        if (masques.contains(nom))
            continue;
        Masques& lus = masques[nom];
        for (int jour = 1; jour <= 6; ++jour)
            lus.jours[size_t(jour)] = ligne.Entier(jour);
    }
    return masques;
}
}

void Masques::Mettre(const Position& p, bool oui)
{
    const int bit = 1 << (p.rangee - 1);
    int& masque = jours.at(size_t(p.jour));
    masque = oui ? masque | bit : masque & ~bit;
}

Disponibilites::Disponibilites(const Base& base, int tranche)
    : refus(Lire_Masques(base.Lire("SELECT `Nom`, " + jours_masques + " FROM `Refus` WHERE `Tranche`=? ORDER BY rowid", {tranche}))),
      souhaits(Lire_Masques(base.Lire("SELECT `Nom`, " + jours_masques + " FROM `Souhaits` WHERE `Tranche`=? ORDER BY rowid", {tranche}))),
      jours_ped(Lire_Masques(base.Lire("SELECT `Nom`, " + jours_masques + " FROM `Refus_Ped` ORDER BY rowid")))
{
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Spécialité`, `Groupe_Ped` FROM `Enseignant`"))
        enseignants.insert(Base::Plier(ligne.Texte(0)), {ligne.Texte(1), ligne.Nulle(2) ? 1 : ligne.Entier(2)});

    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Spe1`, `Spe2`, `Spe3`, `Spe4`, `Spe5`, `Spe6`, `Spe7`, `Spe8`, `Spe9`, `Spe10` FROM `Specialités` ORDER BY rowid")) {
        const QString nom = ligne.Texte(0), cle = Base::Plier(nom);
        if (!premieres_specialites.contains(cle))
            premieres_specialites.insert(cle, ligne.Texte(1));
        for (int s = 1; s <= 10; ++s) {
            if (ligne.Texte(s).isEmpty())
                continue;
            QStringList& noms = specialistes[Base::Plier(ligne.Texte(s))];
            if (noms.isEmpty() || noms.last() != nom)
                noms << nom;
        }
    }

    for (const Ligne& ligne : base.Lire("SELECT `Enseignant1`, `Seance` FROM `Propositions` WHERE `Tranche`=? AND `Enseignant1`<>''", {tranche}))
        propositions.insert({Base::Plier(ligne.Texte(0)), ligne.Texte(1)});
}

bool Disponibilites::Est_Propose(const QString& enseignant, const Position& position) const
{
    return propositions.contains({Base::Plier(enseignant), position.Code()});
}

Masques Disponibilites::Jour_Ped(const QString& enseignant) const
{
    const Masques tous = Jours_Ped_Matiere(Obtenir_Specialite(enseignant));
    const int rang = enseignants.value(Base::Plier(enseignant)).groupe == 2 ? 2 : 1;
    Masques garde;
    int vus = 0;
    for (size_t jour = 1; jour <= 6; ++jour)
        if (tous.jours[jour] != 0 && ++vus == rang)
            garde.jours[jour] = tous.jours[jour];
    return garde;
}

QString Disponibilites::Obtenir_Specialite(const QString& enseignant) const
{
    const QString specialite = Specialite_Enseignant(enseignant);
    return specialite.isEmpty() ? premieres_specialites.value(Base::Plier(enseignant)) : specialite;
}

std::shared_ptr<const Disponibilites> DisponibilitesFraiches::Lire(const Base& base, int tranche)
{
    return fraiches[tranche].Lire(base, {"Refus", "Souhaits", "Refus_Ped", "Enseignant", "Specialités", "Propositions"},
                                  [&] { return std::make_shared<const Disponibilites>(base, tranche); });
}
