#include "common/school/Annuaire.h"

#include "common/run/Lettres.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <algorithm>
#include <cmath>

namespace
{
// Blanks in these texts do not count.
double Lire_Nombre(QString texte)
{
    texte.remove(' ');
    const QString tape = Nombres::Tape(texte);
    return Nombres::Valeur(tape.count('.') > 1 ? texte : tape);   // "1;1;0" holds no decimals
}

double Tiers(double valeur)
{
    return valeur == 0.66 ? 2.0 / 3 : valeur == 0.33 ? 1.0 / 3 : valeur;
}

QHash<QString, FicheEnseignant> Lire_Enseignants(const Base& base)
{
    QHash<QString, FicheEnseignant> fiches;
    for (const Ligne& l : base.Lire("SELECT `Nom`, `Situa`, `Grade`, `Nature`, `Département`, `Spécialité`, `Prénom`, `Etabli_Attache`, "
                                    "`Nom_Ar`, `Prénom_Ar`, `Email`, `Groupe_Ped`, `Zone` FROM `Enseignant`"))
        fiches[Base::Plier(l.Texte("Nom").trimmed())] = {
            .Situa = l.Texte("Situa"),
            .Grade = l.Texte("Grade"),
            .Nature = Statut_Enseignant(l.Texte("Nature")),
            .Departement = l.Texte("Département"),
            .Specialite = l.Texte("Spécialité"),
            .Prenom = l.Texte("Prénom"),
            .Etablissement_Attache = l.Texte("Etabli_Attache"),
            .Nom_Ar = l.Texte("Nom_Ar"),
            .Prenom_Ar = l.Texte("Prénom_Ar"),
            .Email = l.Texte("Email"),
            .Groupe_Ped = l.Nulle("Groupe_Ped") ? 1 : l.Entier("Groupe_Ped"),
            .Zone = std::clamp(Nombres::Arrondir(l.Reel("Zone")), 1, 3),
        };
    return fiches;
}

QHash<QString, FicheGrade> Lire_Grades(const Base& base)
{
    QHash<QString, FicheGrade> fiches;
    for (const Ligne& l : base.Lire("SELECT `Titre`, `TitreL`, `Vers`, `ChargeH`, `Conversion`, `TauxHC`, `TauxHTD`, `TauxHTP`, `Type1`, "
                                    "`Type2`, `Type3`, `Type4`, `Type5`, `Type6`, `Type7`, `Type8`, `Type9`, `Type10` FROM `Grade`")) {
        FicheGrade grade{
            .Titre_Long = l.Texte("TitreL"),
            .Vers = l.Texte("Vers"),
            .Charge_Due = l.Reel("ChargeH"),
            .Conversion = l.Texte("Conversion"),
            .Types = {},
            .Taux_HC = l.Reel("TauxHC"),
            .Taux_HTD = l.Reel("TauxHTD"),
            .Taux_HTP = l.Reel("TauxHTP"),
        };
        for (size_t type = 1; type < grade.Types.size(); ++type)
            grade.Types[type] = l.Texte("Type" + QString::number(type));
        fiches.insert(Base::Plier(l.Texte("Titre")), grade);
    }
    return fiches;
}

template <typename T>
std::optional<T> Chercher(const QHash<QString, T>& fiches, const QString& nom)
{
    const auto fiche = fiches.constFind(Base::Plier(nom.trimmed()));
    if (fiche == fiches.constEnd())
        return {};
    return *fiche;
}
}

Repartition Repartition::Lire(const QString& texte)
{
    return {Lire_Nombre(texte.section('/', 0, 0)), Lire_Nombre(texte.section('/', 1, 1)), Lire_Nombre(texte.section('/', 2, 2))};
}

Repartition Repartition::Lire_Avec_Tiers(const QString& texte)
{
    const Repartition lue = Lire(texte);
    return {Tiers(lue.C), Tiers(lue.TD), Tiers(lue.TP)};
}

QString FicheGrade::Texte_Charge_Due(double due) const
{
    const QString charge = Nombres::Texte(due);
    return Vers == "1" ? charge + " / 0 / 0" : Vers == "2" ? "0 / " + charge + " / 0" : charge;
}

QHash<QString, int> Nombres_Par_Nom(const Base& base, const QString& sql)
{
    QHash<QString, int> nombres;
    for (const Ligne& ligne : base.Lire(sql))
        nombres[Base::Plier(ligne.Texte(0))] += ligne.Entier(1);
    return nombres;
}

std::optional<FicheEnseignant> Annuaire::Enseignant(const QString& nom) const
{
    return Chercher(enseignants.Lire(base, {"Enseignant"}, [&] { return Lire_Enseignants(base); }), nom);
}

void Annuaire::Exiger_Enseignant(const QString& nom) const
{
    if (!Enseignant(nom))
        throw Erreur(Traduit("Rien n'est enregistré : l'enseignant « %1 » a été renommé ou supprimé.").arg(nom));
}

QString Sans_Titre(const QString& nom)
{
    static const QStringList universitaires{"Dr", "Pr", "د", "الدكتور", "الدكتورة", "الأستاذ", "الأستاذة"};
    const QString premier = Lettres(nom.section(' ', 0, 0));
    const auto egal = [&](const QString& titre) { return Lettres(titre) == premier || Lettres(titre) + '.' == premier; };
    const bool titre
        = std::ranges::any_of(mots_civilite, [&](const auto& mot) { return egal(mot.first); }) || std::ranges::any_of(universitaires, egal);
    const QString seul = nom.section(' ', 1);
    return titre && std::ranges::any_of(seul, [](QChar c) { return c.isLetter(); }) ? seul : nom;   // "Pr 1" has no name yet
}

QString Statut_Enseignant(const QString& texte)
{
    for (const QString& statut : statuts_enseignant)
        if (Base::Egaux(statut, texte.trimmed()))
            return statut;
    for (const auto& [mot, statut] : mots_statut)
        if (Base::Egaux(mot, texte.trimmed()))
            return statut;
    return texte;
}

QString Sans_Initiale(const QString& nom)
{
    return nom.endsWith('.') && nom.contains(' ') ? nom.left(nom.lastIndexOf(' ')) : nom;
}

QStringList Noms_Entiers(const QString& nom, const QString& prenom)
{
    if (prenom.isEmpty())
        return {nom};
    const QString famille = Sans_Initiale(nom);
    return {nom, famille + ' ' + prenom, prenom + ' ' + famille};
}

std::optional<FicheGrade> Annuaire::Grade(const QString& titre) const
{
    return Chercher(grades.Lire(base, {"Grade"}, [&] { return Lire_Grades(base); }), titre);
}

QString Annuaire::Obtenir_Titre_Grade(const QString& titre) const
{
    const std::optional<FicheGrade> grade = Grade(titre);
    return grade ? grade->Titre_Long : QString();
}

QString Annuaire::Nom_Vers(const std::optional<FicheGrade>& grade) const
{
    if (!grade || grade->Vers.isEmpty())
        throw Erreur(QStringLiteral("Enseignant sans Grade?"));
    const Lignes lignes = base.Lire("SELECT `NomCourt` FROM `TypeSeance` WHERE `Ref`=? ORDER BY rowid", {Nombres::Entier(grade->Vers)});
    return lignes.Vide() ? QStringLiteral("Enseignement") : lignes[0].Texte(0);
}
