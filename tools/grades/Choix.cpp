#include "tools/grades/Choix.h"

#include "common/school/Alphabet.h"
#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "platform/Fichiers.h"
#include "platform/TexteLibre.h"
#include "platform/Traduction.h"

#include <QRegularExpression>

#include <algorithm>

namespace Notes
{
std::vector<Periode> Lire_Periodes(const Contexte& contexte)
{
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    const auto est_partie = [&](const Calendrier::Tranche& tranche) {
        const int semestre = Calendrier::Semestre_Entier(tranches, tranche.Ident);
        return semestre != tranche.Ident && std::ranges::count(tranches, semestre, &Calendrier::Tranche::Ident) > 0;
    };
    std::vector<Periode> periodes;
    for (const Calendrier::Tranche& tranche : tranches)
        if (!(tranche.Est_Ramadan() || est_partie(tranche))
            || !contexte.base.Lire("SELECT 1 FROM `Notes` WHERE `Ident`=? LIMIT 1", {tranche.Ident}).Vide())
            periodes.push_back({.numero = tranche.Ident, .nom = tranche.Nom_Montre(contexte.textes.langue)});
    return periodes;
}

QStringList Lire_Classes(const Base& base, const QString& departement)
{
    const bool sans = departement.isEmpty();
    const QString voulues = sans ? "coalesce(`Département`, '') NOT IN (SELECT `Ident` FROM `Département`)" : "`Département`=?";
    QStringList classes;
    for (const Ligne ligne :
        base.Lire("SELECT `Nom` FROM `Classe` WHERE " + voulues + " ORDER BY `Nom`", QVariantList{departement}.mid(sans)))
        classes << ligne.Texte("Nom");
    return classes;
}

std::vector<Cours> Lire_Matieres(const Base& base, const QString& classe, const Periode& periode)
{
    std::vector<Cours> cours;
    if (classe.isEmpty())
        return cours;
    QStringList parties{QString::number(periode.numero)};
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
    for (const Calendrier::Tranche& tranche : tranches)
        if (Calendrier::Semestre_Entier(tranches, tranche.Ident) == periode.numero)
            parties << QString::number(tranche.Ident);
    for (const char* semaine : {"", "B"}) {
        QStringList groupes;
        QVariantList valeurs;
        for (const char* groupe : {"", "X", "Y"}) {
            groupes << QString("SELECT `%1Matière%2`, `%1Enseignant1%2` FROM `Emplois` WHERE `Tranche` IN (%3) AND `Classe`=?")
                           .arg(groupe, semaine, parties.join(", "));
            valeurs << classe;
        }
        for (const Ligne ligne : base.Lire(groupes.join(" UNION ") + " ORDER BY 1, 2", valeurs))
            if (const Cours lu{ligne.Texte(0), ligne.Texte(1)}; !lu.matiere.trimmed().isEmpty() && !std::ranges::count(cours, lu))
                cours.push_back(lu);
    }
    // A subject that ended with its last lesson still has marks to correct.
    for (const Ligne ligne : base.Lire("SELECT DISTINCT `Matiere` FROM `Notes` WHERE `Ident`=? AND `Id_Et` IN "
                                       "(SELECT `Ident` FROM `Etudiant` WHERE `Classe`=?) ORDER BY 1",
             {periode.numero, classe}))
        if (std::ranges::none_of(cours, [&](const Cours& autre) { return Base::Egaux(autre.matiere, ligne.Texte(0)); }))
            cours.push_back({.matiere = ligne.Texte(0), .enseignant = {}});
    return cours;
}

std::vector<Etudiant> Lire_Etudiants(const Base& base, const QString& classe)
{
    struct Inscrit
    {
        int code;
        QString nom, prenom;
    };
    std::vector<Inscrit> inscrits;
    if (!classe.isEmpty())
        for (const Ligne ligne : base.Lire("SELECT `Ident`, `Nom`, `Prénom` FROM `Etudiant` WHERE `Classe`=? ORDER BY `Ident`", {classe}))
            inscrits.push_back({ligne.Entier("Ident"), ligne.Texte("Nom"), ligne.Texte("Prénom")});
    // As on the sheets that teachers fill.
    std::ranges::stable_sort(inscrits, [ordre = Dictionnaire()](const Inscrit& a, const Inscrit& b) {
        const int noms = ordre.compare(a.nom, b.nom);
        return noms != 0 ? noms < 0 : ordre.compare(a.prenom, b.prenom) < 0;
    });
    std::vector<Etudiant> etudiants;
    for (const Inscrit& inscrit : inscrits)
        etudiants.push_back({.code = inscrit.code, .nom = QString(inscrit.nom + ' ' + inscrit.prenom).trimmed()});
    return etudiants;
}

QString Nom_Actuel(const Base& base, const QString& classe, const std::vector<Etudiant>& etudiants)
{
    if (etudiants.empty())
        return classe;
    QStringList codes;
    for (const Etudiant& etudiant : etudiants)
        codes << QString::number(etudiant.code);
    const Lignes ailleurs = base.Lire("SELECT `Classe` FROM `Etudiant` WHERE `Ident` IN (" + codes.join(", ")
            + ") AND NOT EXISTS (SELECT 1 FROM `Classe` WHERE `Nom`=?) GROUP BY `Classe` ORDER BY count(*) DESC LIMIT 1",
        {classe});
    return ailleurs.Vide() ? classe : ailleurs[0].Texte(0);
}

QStringList Lire_Appreciations()
{
    constexpr int longueur = 50;   // of `Apprecia`
    QStringList phrases;
    for (const QString& ligne : Lire_Texte_Libre(Fichiers::Situer("Appreciations.txt")).split(QRegularExpression("[\r\n]")))
        if (!ligne.trimmed().isEmpty())
            phrases << ligne.trimmed().left(longueur).trimmed();
    return phrases;
}

QString Texte_Appreciation(const QString& phrase)
{
    return phrase.isEmpty() ? phrase : Traduit(qUtf8Printable(phrase));
}

QString Annee_Scolaire(const Contexte& contexte)
{
    const int annee = contexte.etablissement.Annee_Scolaire;
    return QStringLiteral("%1/%2").arg(annee).arg(annee + 1);
}
}
