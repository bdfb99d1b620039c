#include "common/school/PlansEtudes.h"

#include "common/school/Calendrier.h"
#include "common/sessions/Position.h"
#include "common/sessions/Temps.h"

#include <algorithm>

namespace
{
QStringList Numerotees(const char* prefixe, int nombre)
{
    QStringList noms;
    for (int n = 1; n <= nombre; ++n)
        noms << QString::fromUtf8(prefixe) + QString::number(n);
    return noms;
}

Lignes Lire_Table(const Base& base, const QString& table, const QStringList& colonnes)
{
    return base.Lire("SELECT " + Base::Liste(colonnes) + " FROM " + Base::Nom(table) + " ORDER BY rowid");
}

template <size_t N>
std::array<QString, N> Lire_Serie(const Ligne& ligne, const QString& premiere)
{
    std::array<QString, N> textes;
    int colonne = ligne.Position(premiere);
    for (QString& texte : textes)
        texte = ligne.Texte(colonne++);
    return textes;
}

template <size_t N>
QVariantList Serie(const std::array<QString, N>& textes)
{
    return QVariantList(textes.begin(), textes.end());
}

// An empty place is stored as an empty text.
QVariantList Sans_Nuls(QVariantList valeurs)
{
    for (QVariant& valeur : valeurs)
        if (valeur.typeId() == QMetaType::QString && valeur.toString().isEmpty())
            valeur = QStringLiteral("");
    return valeurs;
}
}

const QStringList& LigneEtude::Colonnes()
{
    static const QStringList colonnes = QStringList{"Tranche", "Catégorie", "Type", "Module", "NombreSS", "TSemaine", "Groupes", "Communs",
                                            "Heures", "Début", "Durée", "PrefJ", "PrefDJ", "Salle", "Enseignant"}
        + Numerotees("Enseignant", 9) + QStringList{"Regime_Ex"};
    return colonnes;
}

std::vector<LigneEtude> LigneEtude::Lire(const Base& base)
{
    const auto en_minutes = [](const QString& duree) {   // an older plan may have "1h30"
        const std::optional<int> minutes = Minutes_Duree(duree);
        return minutes ? QString::number(*minutes) : duree;
    };
    const auto en_jour = [](const QString& texte) {   // an imported plan may have "LUNDI"
        const auto jour = std::ranges::find_if(
            jours_francais, [&](const char16_t* nom) { return Base::Egaux(texte.trimmed(), QString::fromUtf16(nom)); });
        return jour == jours_francais.end() ? texte : QString::fromUtf16(*jour);
    };
    std::vector<LigneEtude> lignes;
    for (const Ligne& l : Lire_Table(base, table, QStringList{"Ident"} + Colonnes()))
        lignes.push_back({
            .Ident = l.Entier("Ident"),
            .Tranche = l.Entier("Tranche"),
            .Categorie = l.Texte("Catégorie"),
            .Type = l.Entier("Type"),
            .Module = l.Texte("Module"),
            .NombreSS = l.Entier("NombreSS"),
            .TSemaine = l.Vrai("TSemaine"),
            .Groupes = l.Vrai("Groupes"),
            .Communs = l.Vrai("Communs"),
            .Heures = l.Nulle("Heures") ? std::nullopt : std::optional(l.Reel("Heures")),
            .Debut = l.Texte("Début"),
            .Duree = en_minutes(l.Texte("Durée")),
            .PrefJ = en_jour(l.Texte("PrefJ")),
            .PrefDJ = l.Texte("PrefDJ"),
            .Salle = l.Texte("Salle"),
            .Enseignants = Lire_Serie<10>(l, "Enseignant"),
            .Regime_Ex = l.Texte("Regime_Ex"),
        });
    return lignes;
}

QVariantList LigneEtude::Valeurs() const
{
    return Sans_Nuls(QVariantList{Tranche, Categorie, Type, Module, NombreSS, TSemaine, Groupes, Communs,
                         Heures ? QVariant(*Heures) : QVariant(), Debut, Duree, PrefJ, PrefDJ, Salle}
        + Serie(Enseignants) + QVariantList{Regime_Ex});
}

QStringList LigneEtude::Nommes() const
{
    QStringList noms(Enseignants.begin(), Enseignants.end());
    noms.removeAll(QString());
    return noms;
}

const QStringList& Specialites::Colonnes()
{
    static const QStringList colonnes = QStringList{"Nom"} + Numerotees("Spe", 10);
    return colonnes;
}

std::vector<Specialites> Specialites::Lire(const Base& base)
{
    std::vector<Specialites> lignes;
    for (const Ligne& l : Lire_Table(base, table, Colonnes()))
        lignes.push_back({.Nom = l.Texte("Nom"), .Matieres = Lire_Serie<10>(l, "Spe1")});
    return lignes;
}

QVariantList Specialites::Valeurs() const
{
    return Sans_Nuls(QVariantList{Nom} + Serie(Matieres));
}

const QStringList& Affectation::Colonnes()
{
    static const QStringList colonnes = QStringList{"Nom", "Matière"} + Numerotees("Aff", 20);
    return colonnes;
}

std::vector<Affectation> Affectation::Lire(const Base& base)
{
    std::vector<Affectation> lignes;
    for (const Ligne& l : Lire_Table(base, table, Colonnes()))
        lignes.push_back({.Nom = l.Texte("Nom"), .Matiere = l.Texte("Matière"), .Classes = Lire_Serie<20>(l, "Aff1")});
    return lignes;
}

QVariantList Affectation::Valeurs() const
{
    return Sans_Nuls(QVariantList{Nom, Matiere} + Serie(Classes));
}

QVariant Coefficient_Matiere(const Base& base, const QString& matiere, const QString& classe, int periode)
{
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
    const int semestre = Calendrier::Semestre_Du_Plan(tranches, periode);
    QStringList siennes{"''", "'0'", QString("'%1'").arg(semestre)};   // the whole year, the semester, its parts; 0 has them all
    for (const Calendrier::Tranche& t : tranches)
        if (semestre == 0 || Calendrier::Semestre_Entier(tranches, Calendrier::Semestre_Autour(tranches, t.Ident)) == semestre)
            siennes << QString("'%1'").arg(t.Ident);
    // 0 to 2: the class's own, its category's, everybody's; 3 and 4 are for others.
    const Lignes fiches = base.Lire(
        "SELECT `Coefficient`, CASE WHEN `Classe`=? THEN 0 "
        "WHEN `Catégorie`=(SELECT max(`Categorie`) FROM `Classe` WHERE `Nom`=?) THEN CASE WHEN coalesce(`Classe`, '')='' THEN 1 ELSE 3 END "
        "WHEN coalesce(`Classe`, '')='' AND coalesce(`Catégorie`, '')='' THEN 2 ELSE 4 END AS `Rang` FROM `Matière` WHERE `Nom`=? "
        "ORDER BY CASE WHEN `Rang`<3 THEN 0 ELSE `Rang` END, CASE WHEN `Coefficient`>0 THEN 0 ELSE 1 END, "
        "CASE WHEN coalesce(`Période`, '') IN ("
            + siennes.join(", ") + ") THEN 0 ELSE 1 END, `Rang`, CASE WHEN `Période`=? THEN 0 ELSE 1 END, `Ident` LIMIT 1",
        {classe, classe, matiere, QString::number(semestre)});
    return fiches.Vide() ? QVariant() : fiches[0].Valeur(0);
}

std::optional<int> Minutes_Duree(const QString& texte)
{
    bool nombre = false;
    const int minutes = texte.trimmed().toInt(&nombre);
    return !nombre ? Minutes(texte) : minutes >= 0 ? std::optional(minutes) : std::nullopt;
}

std::optional<int> Duree_Tapee(const QString& texte)
{
    return texte.trimmed().toInt() < 10 ? Minutes(texte) : Minutes_Duree(texte);   // nobody means less than ten minutes
}

PlansEtudes::PlansEtudes(const Base& base)
{
    QSet<QString> presents;
    for (const Ligne& l : base.Lire("SELECT `Nom` FROM `Enseignant`"))
        presents.insert(Base::Plier(l.Texte(0).trimmed()));
    const auto parti = [&](const QString& nom) { return !presents.contains(Base::Plier(nom.trimmed())); };
    for (LigneEtude& ligne : LigneEtude::Lire(base)) {
        std::fill(std::ranges::remove_if(ligne.Enseignants, parti).begin(), ligne.Enseignants.end(), QString());
        plans[Base::Plier(ligne.Categorie)].push_back(std::move(ligne));
    }

    for (const Affectation& affectation : Affectation::Lire(base)) {
        if (parti(affectation.Nom))
            continue;
        affectations[Base::Plier(affectation.Nom)].push_back(affectation);
        QStringList classes;
        for (const QString& classe : affectation.Classes)
            classes << Base::Plier(classe);
        classes.removeDuplicates();
        classes.removeAll(QString());
        for (const QString& classe : classes)
            affectes[{Base::Plier(affectation.Matiere), classe}] << affectation.Nom;
    }
}

std::vector<LigneEtude> PlansEtudes::Plan(const QString& categorie, int periode) const
{
    if (categorie.trimmed().isEmpty())
        return {};
    std::vector<LigneEtude> lignes = plans.value(Base::Plier(categorie.trimmed()));
    std::erase_if(lignes, [&](const LigneEtude& ligne) { return !ligne.Vaut_Pour(periode); });
    return lignes;
}

QStringList PlansEtudes::Enseignants_Du_Plan(const QString& categorie, int periode, const QString& matiere) const
{
    for (const LigneEtude& ligne : Plan(categorie, periode))
        if (Base::Egaux(ligne.Module, matiere))
            return ligne.Nommes();
    return {};
}

QStringList PlansEtudes::Affectes(const QString& matiere, const QString& classe) const
{
    return affectes.value({Base::Plier(matiere), Base::Plier(classe.trimmed())});
}

std::vector<Affectation> PlansEtudes::Affectations(const QString& enseignant) const
{
    return affectations.value(Base::Plier(enseignant.trimmed()));
}
