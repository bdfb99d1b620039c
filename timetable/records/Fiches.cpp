#include "timetable/records/Fiches.h"

#include "common/tables/FichiersBase.h"
#include "common/tables/Liens.h"

namespace
{
const QString colonne_departement = QStringLiteral("Département");
}

Fiches::Fiches(Base& base, const Reglages& reglages, const FormeFiche& forme)
    : base(base), reglages(reglages), forme(forme), table(base, forme.table)
{
}

void Fiches::Lire(const QString& departement)
{
    const qint64 montree = rang >= 0 && departement == this->departement ? table[rang].ident : 0;
    const QString nom = montree && !forme.cle.isEmpty() ? Repere(rang) : QString();
    const bool connue = Seule(nom) >= 0;
    this->departement = departement;
    table.Lire(departement.isEmpty() ? QString() : colonne_departement, departement);
    if (forme.table == "Etudiant")
        table.Trier("Prénom");
    table.Trier(forme.tri);
    Oublier();
    etat = Parcours;
    rang = connue ? Seule(nom) : -1;   // first by its name: an import that replaces a list numbers it anew
    if (rang < 0)
        rang = montree ? table.Trouver(montree) : Nombre() ? 0 : -1;
}

int Fiches::Seule(const QString& nom) const
{
    int trouvee = -1;
    for (int r = 0; r < Nombre() && !nom.isEmpty(); ++r)
        if (Repere(r) == nom && std::exchange(trouvee, r) >= 0)
            return -1;
    return trouvee;
}

std::map<int, QString> Fiches::Noms() const
{
    std::map<int, QString> noms;
    for (int r = 0; !forme.cle.isEmpty() && r < Nombre(); ++r) {
        const QString nom = forme.table == "Etudiant" ? table.Nom_De(r) : Repere(r);
        if (forme.table != "Matière" || noms.empty() || noms.rbegin()->second != nom)
            noms[r] = nom;
    }
    return noms;
}

// A family name may be that of thirty students.
QString Fiches::Repere(int numero) const
{
    const QString nom = table.Texte(numero, table.Position(forme.cle));
    return forme.table == "Etudiant" ? (nom + ' ' + table.Texte(numero, table.Position("Prénom"))).trimmed() : nom;
}

bool Fiches::Verrouillee(int colonne) const
{
    const Colonne& c = Colonnes()[size_t(colonne)];
    if (rang < 0 && etat != Ajout)
        return true;   // no record to type into
    return Champs::Automatique(c) || (etat == Parcours && forme.verrous.contains(c.nom))
        || (forme.suit_toujours && c.nom == colonne_departement && !Texte(forme.suit).isEmpty());
}

QString Fiches::Texte(int colonne) const
{
    for (const TableLue::Saisie* textes : {&saisie, &proposee})
        if (const auto sien = textes->find(colonne); sien != textes->end())
            return sien->second;
    return rang < 0 || colonne < 0 ? QString() : table.Montrer(rang, colonne);
}

bool Fiches::Mot_De_Passe_Pose(int colonne) const
{
    return rang >= 0 && Champs::Secret(Colonnes()[size_t(colonne)]) && table.Rempli(rang, colonne);
}

void Fiches::Saisir(int colonne, const QString& texte)
{
    const Colonne& c = Colonnes()[size_t(colonne)];
    if ((rang < 0 && etat != Ajout) || Champs::Automatique(c))
        return;
    const bool gardee = table.Est_Cle(colonne) || c.nom == forme.cle || forme.verrous.contains(c.nom);
    const bool entraine = c.nom == forme.suit && texte != Texte(colonne);
    saisie.erase(colonne);
    const bool vierge = rang < 0 && !proposee.contains(colonne);   // what is typed there and wiped out again still counts
    if (vierge || texte != Texte(colonne))
        saisie[colonne] = texte;
    if (etat == Parcours && gardee && saisie.contains(colonne)) {
        etat = Modification;
        ouverte_en_tapant = true;
    }
    if (!entraine)
        return;
    const int suite = table.Position(colonne_departement);
    if (texte.isEmpty())
        saisie.erase(suite);   // a class that is wiped out letter by letter has no word on the department
    else if (const QString trouve = Departement_De(texte); forme.suit_toujours || !trouve.isEmpty())
        Saisir(suite, trouve);
}

QString Fiches::Departement_De(const QString& nom) const
{
    const QString suivie = Liens::Nommee_Dans(forme.table, forme.suit).first->table;
    const Lignes lignes = base.Lire("SELECT `Département` FROM " + Base::Nom(suivie) + " WHERE `Nom`=?", {nom});
    return lignes.Vide() ? QString() : lignes[0].Texte(0);
}

bool Fiches::Reprendre(int colonne)
{
    if (!saisie.erase(colonne))
        return false;
    if (Colonnes()[size_t(colonne)].nom == forme.suit)
        saisie.erase(table.Position(colonne_departement));
    if (etat == Modification && ouverte_en_tapant && saisie.empty())
        etat = Parcours;
    return true;
}

bool Fiches::Aller(int vers)
{
    Quitter();
    const bool existe = vers >= 0 && vers < Nombre();
    if (etat == Parcours && existe)
        rang = vers;
    return existe || Nombre() == 0;
}

void Fiches::Quitter()
{
    if (etat != Parcours || saisie.empty())
        return;
    try {
        Ecrire();
    } catch (...) {
        etat = Modification;
        ouverte_en_tapant = true;
        throw;
    }
}

void Fiches::Ajouter()
{
    Quitter();
    quittee = rang;
    etat = Ajout;
    rang = -1;
    for (const Choix& choix : forme.choix) {
        if (choix.depart < 0)
            continue;
        const std::vector<Entree> entrees = Liste(choix);
        if (!entrees.empty())
            Saisir(table.Position(choix.colonne), entrees[std::min(size_t(choix.depart), entrees.size() - 1)].valeur);
    }
    for (const auto& [colonne, valeur] : forme.depart)
        Saisir(table.Position(colonne), valeur);
    proposee = std::exchange(saisie, {});
}

void Fiches::Modifier()
{
    if (rang < 0)
        return;
    etat = Modification;
    ouverte_en_tapant = false;
}

int Fiches::Nombre_Saisies() const
{
    return int(std::ranges::count_if(saisie, [this](const auto& tapee) { return !Verrouillee(tapee.first); }));
}

void Fiches::Annuler()
{
    Oublier();
    if (std::exchange(etat, Parcours) == Ajout)
        rang = std::max(quittee, Nombre() ? 0 : -1);
}

void Fiches::Valider(const QStringList& fusions)
{
    if (const int cle = table.Position(forme.cle); saisie.contains(cle))
        Saisir(cle, Texte(cle).trimmed());
    Ecrire(fusions);
    etat = Parcours;
}

void Fiches::Oublier()
{
    saisie.clear();
    proposee.clear();
}

void Fiches::Ecrire(const QStringList& fusions)
{
    if (rang >= 0 && saisie.empty())
        return;
    if (!fusions.isEmpty())
        FichiersBase::Copier_Securite(base);   // no new name parts the two again
    TableLue::Saisie textes = saisie;
    textes.insert(proposee.begin(), proposee.end());
    table.Poser(rang, table.Enregistrer(rang, textes, fusions));
    if (rang < 0)
        rang = table.Nombre() - 1;
    Oublier();
}

void Fiches::Supprimer()
{
    if (rang < 0)
        return;
    table.Supprimer(rang);
    rang = -1;
    Lire(departement);
}

void Fiches::Vider()
{
    Propagation::Vider(base, forme.table);
    Lire(departement);
}
