#include "tools/grades/Choix.h"

#include "common/school/Calendrier.h"
#include "platform/Fichiers.h"
#include "platform/TexteLibre.h"
#include "platform/Traduction.h"

#include <QRegularExpression>

namespace Notes
{
std::vector<Periode> Lire_Periodes(const Contexte& contexte)
{
    std::vector<Periode> periodes;
    for (const Calendrier::Tranche& tranche : Calendrier::Tranches(contexte.base))
        periodes.push_back({.numero = tranche.Ident, .nom = tranche.Nom_Montre(contexte.textes.Mode_Arabe())});
    return periodes;
}

QStringList Lire_Classes(const Base& base, const QString& departement)
{
    QStringList classes;
    for (const Ligne ligne : base.Lire("SELECT `Nom` FROM `Classe` WHERE `Département`=? ORDER BY `Nom`", {departement}))
        classes << ligne.Texte("Nom");
    return classes;
}

std::vector<Cours> Lire_Matieres(const Base& base, const QString& classe, const Periode& periode)
{
    std::vector<Cours> cours;
    for (const char* colonnes : {"`Matière`, `Enseignant1`", "`MatièreB`, `Enseignant1B`"}) {
        const QString sql = QString("SELECT DISTINCT %1 FROM `Emplois` WHERE `Tranche`=? AND `Classe`=? ORDER BY %1").arg(colonnes);
        for (const Ligne ligne : base.Lire(sql, {periode.numero, classe}))
            if (!ligne.Texte(0).trimmed().isEmpty())
                cours.push_back({.matiere = ligne.Texte(0), .enseignant = ligne.Texte(1)});
    }
    return cours;
}

std::vector<Etudiant> Lire_Etudiants(const Base& base, const QString& classe)
{
    std::vector<Etudiant> etudiants;
    for (const Ligne ligne : base.Lire("SELECT `Ident`, `Nom`, `Prénom` FROM `Etudiant` WHERE `Classe`=? ORDER BY `Ident`", {classe}))
        etudiants.push_back({.code = ligne.Entier("Ident"), .nom = QString(ligne.Texte("Nom") + ' ' + ligne.Texte("Prénom")).trimmed()});
    return etudiants;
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
