#include "common/school/Listes.h"

#include "common/sessions/Semestre.h"

namespace
{
struct Table
{
    Noms::Genre genre;
    bool neutres, zones;
};

// In the order of Vue::Genre.
constexpr Table tables[] = {
    {Noms::Classe, false, false},
    {Noms::Enseignant, true, false},
    {Noms::Salle, true, true},
    {Noms::Matiere, false, false},
};

std::vector<Listes::Nom> Montrer(const Contexte& contexte, const QStringList& noms, Noms::Genre genre)
{
    std::vector<Listes::Nom> montres;
    for (const QString& nom : noms)
        montres.push_back({nom, contexte.noms.Nom_Offert(nom, genre)});
    Ranger_Par(montres, [](const Listes::Nom& nom) { return nom.montre; });
    // In an Arabic window the full stop at the end of a Latin name would move before it.
    constexpr QChar de_gauche_a_droite(0x200E);
    for (Listes::Nom& nom : montres)
        if (contexte.textes.Mode_Arabe() && !nom.montre.isEmpty() && !nom.montre.isRightToLeft() && nom.montre.back().isPunct())
            nom.montre += de_gauche_a_droite;
    return montres;
}

QStringList Lire_Noms(const Base& base, const Table& table, const Listes::Filtre& filtre)
{
    QStringList conditions;
    QVariantList valeurs;
    if (filtre.departement && &table != &tables[Vue::Matiere]) {
        conditions << "`Département` = ?";
        valeurs << filtre.departement->trimmed();
        if (table.neutres && filtre.neutres)
            conditions << "`Département` IS NULL"
                       << "`Département` = ''";
    }
    if (table.zones && filtre.zone > 0) {
        conditions << "`Zone` = ?";
        valeurs << filtre.zone;
    }
    const QString ou = conditions.isEmpty() ? QString() : " WHERE " + conditions.join(" OR ");
    QStringList noms;
    for (const Ligne ligne : base.Lire("SELECT DISTINCT `Nom` FROM " + Base::Nom(Noms::tables[table.genre]) + ou, valeurs))
        if (!ligne.Texte(0).trimmed().isEmpty())
            noms << ligne.Texte(0);
    return noms;
}

QStringList Classes_De(Contexte& contexte, const QString& enseignant, int tranche)
{
    QStringList classes;
    const auto semestre = contexte.semestres.Lire(contexte.base, tranche);
    for (int ligne : semestre->De(Semestre::Enseignant, enseignant))
        if (!classes.contains((*semestre)[ligne].classe, Qt::CaseInsensitive))
            classes << (*semestre)[ligne].classe;
    return classes;
}
}

bool Listes::Completes(const Contexte& contexte)
{
    // The exam view takes `Locale` away, but not the lists of an installation that asks for no login.
    const bool sans_connexion
        = contexte.Installation_Locale && !contexte.Connexion_Exigee && contexte.utilisateur.domaine == Utilisateur::Aucun;
    return contexte.Locale || contexte.utilisateur.Priviligie() || sans_connexion;
}

std::vector<Listes::Nom> Listes::Noms_Offerts(Contexte& contexte, Vue::Genre genre, const Filtre& filtre, int tranche)
{
    const Utilisateur& qui = contexte.utilisateur;
    const Table& table = tables[genre];
    if (Completes(contexte) || genre == Vue::Salle || genre == Vue::Matiere)
        return Montrer(contexte, Lire_Noms(contexte.base, table, filtre), table.genre);
    if (genre == Vue::Enseignant)
        return Montrer(contexte, {qui.User}, table.genre);
    return Montrer(contexte, qui.Est_Etudiant() ? QStringList{qui.Classe} : Classes_De(contexte, qui.User, tranche), table.genre);
}

QStringList Listes::Tous(const Contexte& contexte, Vue::Genre genre, const Filtre& filtre)
{
    QStringList noms;
    for (const Nom& nom : Montrer(contexte, Lire_Noms(contexte.base, tables[genre], filtre), tables[genre].genre))
        noms << nom.nom;
    return noms;
}

std::vector<Listes::Nom> Listes::Montres(const Contexte& contexte, const QStringList& noms, Vue::Genre genre)
{
    return Montrer(contexte, noms, tables[genre].genre);
}

std::vector<Listes::Nom> Listes::Departements(const Contexte& contexte)
{
    std::vector<Nom> departements;
    for (const Ligne ligne : contexte.base.Lire("SELECT `Ident`, `Nom`, `Nom_Ar` FROM `Département` ORDER BY `Ident`")) {
        const QString nom = contexte.textes.Mode_Arabe() && !ligne.Texte(2).isEmpty() ? ligne.Texte(2) : ligne.Texte(1);
        departements.push_back({ligne.Texte(0), nom.isEmpty() || nom == ligne.Texte(0) ? ligne.Texte(0) : ligne.Texte(0) + " - " + nom});
    }
    return departements;
}
