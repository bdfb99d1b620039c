#include "common/school/Disponibilites.h"

#include "common/school/PlansEtudes.h"

QString Masques::Colonnes()
{
    return QStringLiteral("`Lundi`, `Mardi`, `Mercredi`, `Jeudi`, `Vendredi`, `Samedi`");
}

Masques Masques::Lire(const Ligne& ligne, int premiere_colonne, int jour_absent)
{
    Masques masques;
    for (int jour = 1; jour < dimanche; ++jour)
        masques.jours[size_t(jour)] = ligne.Entier(premiere_colonne + jour - 1);
    masques.jours[dimanche] = masques.jours[size_t(jour_absent)];
    return masques;
}

QVariantList Masques::Valeurs(int jour_absent) const
{
    QVariantList valeurs;
    for (int jour = 1; jour < dimanche; ++jour)
        valeurs << jours[size_t(jour == jour_absent ? dimanche : jour)];
    return valeurs;
}

QHash<QString, Masques> Masques::Lire_Tous(const Base& base, const QString& table, std::optional<int> tranche, int jour_absent)
{
    const QString tous = "SELECT `Nom`, " + Colonnes() + " FROM " + Base::Nom(table);
    QHash<QString, Masques> masques;
    for (const Ligne& ligne :
        tranche ? base.Lire(tous + " WHERE `Tranche`=? ORDER BY rowid DESC", {*tranche}) : base.Lire(tous + " ORDER BY rowid DESC"))
        masques.insert(Base::Plier(ligne.Texte(0)), Lire(ligne, 1, jour_absent));
    return masques;
}

bool Masques::Marques(const Base& base, const QString& table)
{
    for (const Ligne& ligne : base.Lire("SELECT " + Colonnes() + " FROM " + Base::Nom(table)))
        if (Lire(ligne, 0) != Masques())
            return true;
    return false;
}

void Masques::Changer(Base& base, const QString& table, const QString& enseignant, int tranche, int jour_absent,
    const std::function<Masques(const Masques&)>& changer)
{
    const QVariantList lui{enseignant.trimmed(), tranche};
    base.Transaction([&] {
        const Lignes lignes
            = base.Lire("SELECT " + Colonnes() + " FROM " + Base::Nom(table) + " WHERE `Nom`=? AND `Tranche`=? ORDER BY rowid", lui);
        const Masques lus = lignes.Vide() ? Masques() : Lire(lignes[0], 0, jour_absent), masques = changer(lus);
        const QVariantList valeurs = masques.Valeurs(jour_absent) + lui;
        if (lignes.Vide())
            base.Ecrire("INSERT INTO " + Base::Nom(table) + " (" + Colonnes() + ", `Nom`, `Tranche`) VALUES (?,?,?,?,?,?,?,?)", valeurs);
        else if (masques != lus)
            base.Ecrire("UPDATE " + Base::Nom(table)
                    + " SET `Lundi`=?, `Mardi`=?, `Mercredi`=?, `Jeudi`=?, `Vendredi`=?, `Samedi`=? WHERE `Nom`=? AND `Tranche`=?",
                valeurs);
    });
}

void Masques::Mettre(const Position& p, bool oui)
{
    const int bit = 1 << (p.rangee - 1);
    int& masque = jours.at(size_t(p.jour));
    masque = oui ? masque | bit : masque & ~bit;
}

Disponibilites::Disponibilites(const Base& base, int tranche, int jour_absent)
    : refus(Masques::Lire_Tous(base, "Refus", tranche, jour_absent)), souhaits(Masques::Lire_Tous(base, "Souhaits", tranche, jour_absent)),
      jours_ped(Masques::Lire_Tous(base, "Refus_Ped", {}, jour_absent)), jour_absent(jour_absent)
{
    const auto ajouter_specialiste = [this](const QString& matiere, const QString& nom) {
        if (QStringList& noms = specialistes[Base::Plier(matiere)]; !matiere.isEmpty() && !noms.contains(nom, Qt::CaseInsensitive))
            noms << nom;
    };
    for (const auto& [nom, matieres] : Specialites::Lire(base)) {
        const QString cle = Base::Plier(nom);
        if (!premieres_specialites.contains(cle))
            premieres_specialites.insert(cle, matieres[0]);
        for (const QString& matiere : matieres)
            ajouter_specialiste(matiere, nom);
    }
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Spécialité`, `Groupe_Ped` FROM `Enseignant`")) {
        enseignants.insert(Base::Plier(ligne.Texte(0)), {ligne.Texte(1), ligne.Nulle(2) ? 1 : ligne.Entier(2)});
        ajouter_specialiste(ligne.Texte(1), ligne.Texte(0).trimmed());   // nothing copies it to the list of specialities
    }

    for (const Ligne& ligne :
        base.Lire("SELECT `Enseignant1`, `Seance` FROM `Propositions` WHERE `Tranche`=? AND `Enseignant1`<>''", {tranche}))
        propositions.insert({Base::Plier(ligne.Texte(0)), ligne.Texte(1)});

    for (const auto& [enseignant, code] : propositions)
        exprimes << enseignant;
    for (const auto& [enseignant, masques] : souhaits.asKeyValueRange())
        if (masques != Masques())
            exprimes << enseignant;
}

bool Disponibilites::Est_Propose(const QString& enseignant, const Position& position) const
{
    return propositions.contains({Base::Plier(enseignant), position.Code()});
}

bool Disponibilites::Accepte(const QString& enseignant, const Position& position) const
{
    return exprimes.contains(Base::Plier(enseignant)) ? Souhaits(enseignant).Contient(position) || Est_Propose(enseignant, position)
                                                      : !Refus(enseignant).Contient(position);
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
    if (vus == 1)   // no choice: it is for both groups
        return tous;
    garde.jours[Masques::dimanche] = garde.jours[size_t(jour_absent)];
    return garde;
}

QString Disponibilites::Obtenir_Specialite(const QString& enseignant) const
{
    const QString specialite = Specialite_Enseignant(enseignant);
    return specialite.isEmpty() ? premieres_specialites.value(Base::Plier(enseignant)) : specialite;
}

std::shared_ptr<const Disponibilites> DisponibilitesFraiches::Lire(const Base& base, int tranche, int jour_absent)
{
    return fraiches[tranche].Lire(base, {"Refus", "Souhaits", "Refus_Ped", "Enseignant", "Specialités", "Propositions"},
        [&] { return std::make_shared<const Disponibilites>(base, tranche, jour_absent); });
}
