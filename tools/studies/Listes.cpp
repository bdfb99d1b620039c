#include "tools/studies/Listes.h"

#include "common/school/Alphabet.h"
#include "platform/Traduction.h"
#include "tools/studies/Cellules.h"

#include <QCollator>

namespace Etudes
{
namespace
{
const QStringList rien{QString()};

QStringList Valeurs(const Base& base, const QString& requete, const QVariantList& parametres = {})
{
    QStringList valeurs;
    for (const Ligne& ligne : base.Lire(requete, parametres))
        if (!ligne.Texte(0).isEmpty())
            valeurs << ligne.Texte(0);
    return valeurs;
}

// The starts of Monday's rows, then every half hour of the day.
QStringList Debuts(const Base& base)
{
    QStringList debuts = rien;
    for (int rangee = 1; rangee <= 10; ++rangee)
        for (const QString& heure :
            Valeurs(base, "SELECT `Horaire1` FROM `Seances` WHERE `Seance`=? LIMIT 1", {"Lundi" + QString::number(rangee)}))
            debuts << Heure_Texte(heure);
    debuts << rien;
    for (int minutes = 8 * 60; minutes <= 18 * 60; minutes += 30)
        debuts << Texte_Minutes(minutes);
    return debuts;
}

QStringList Remplir_Types(const TypesSeance& types)
{
    QStringList noms;
    for (int type = 1; type <= types.Nombre_Lus(); ++type)
        if (!types[type].nom.isEmpty())
            noms << types[type].nom;
    return noms;
}

// The speciality of a teacher's record counts too: it is shown among the ten, but nothing copies it there.
QStringList Specialistes(const Base& base, const QString& matiere)
{
    QStringList noms;
    if (matiere.isEmpty())
        return noms;
    for (const Specialites& ligne : Specialites::Lire(base))
        if (std::ranges::any_of(ligne.Matieres, [&](const QString& sienne) { return Base::Egaux(sienne, matiere); }))
            noms << ligne.Nom;
    noms << Valeurs(base, "SELECT `Nom` FROM `Enseignant` WHERE `Spécialité`=? ORDER BY `Nom`", {matiere});
    noms.removeDuplicates();
    return noms;
}
}

QStringList Noms_De(const Base& base, const QString& table)
{
    QStringList noms = Valeurs(base, "SELECT DISTINCT `Nom` FROM " + Base::Nom(table));
    std::ranges::sort(noms, QCollator{QLocale(QLocale::French)});
    return noms;
}

NomTape Completer_Nom(const Contexte& contexte, const QString& tape, const Domaine& domaine, Noms::Genre genre)
{
    constexpr int cites = 6;
    const QString net = tape.trimmed();
    QStringList trouves = domaine.Possibles(net);
    if (net.isEmpty() || domaine.Vide() || trouves.size() == 1)
        return {trouves.value(0, net)};
    if (trouves.isEmpty())
        return {net, Traduit("aucune fiche ne porte ce nom.")};
    std::ranges::sort(trouves, Dictionnaire());
    NomsArabes noms;
    noms.Lire(contexte);
    const QString liste = noms.Montrer(trouves.mid(0, cites), genre).join(", ") + (trouves.size() > cites ? ", …" : "");
    return {net, Traduit("plusieurs noms commencent ainsi : %1").arg(liste)};
}

QStringList Classes_De(const Base& base, const QString& categorie)
{
    return categorie.isEmpty() ? QStringList()
                               : Valeurs(base, "SELECT `Nom` FROM `Classe` WHERE `Categorie`=? ORDER BY rowid", {categorie});
}

QStringList Remplir_Liste_Edition(const Base& base, int colonne, const TypesSeance& types, const std::optional<QString>& specialite)
{
    const QStringList& mots = Forme_De(colonne).mots;
    switch (colonne) {
    case Col::Tranche: return QStringList{"0"} + Valeurs(base, "SELECT `Ident` FROM `Tranche` ORDER BY `Ident`");
    case Col::Categorie: return Noms_De(base, "CatClasse");
    case Col::Type: return Remplir_Types(types);
    case Col::Module: return Noms_De(base, "Matière");
    case Col::NombreSS: return {"1", "2", "3"};
    case Col::TSemaine:
    case Col::Groupes:
    case Col::Communs: return mots;
    case Col::Heures: return {"0", "7", "10", "14", "15", "20", "28", "30", "45"};
    case Col::Debut: return Debuts(base);
    case Col::Duree: return {"", "60", "90", "120", "150", "180", "240"};
    case Col::PrefJ:
    case Col::PrefDJ: return rien + mots;
    case Col::Salle: return rien + Noms_De(base, "Salle");
    default: return rien + (specialite ? Specialistes(base, *specialite) : Noms_De(base, "Enseignant"));
    }
}
}
