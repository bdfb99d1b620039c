#include "exam/reports/Devoirs.h"

#include "common/run/Numerotes.h"
#include "common/school/Libelles.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"

#include <algorithm>

namespace Vodura
{
namespace
{
// The columns of `selection`. The rows of a whole year are many: they are not looked up by name.
enum Champ { Tranche, Semn, Code, Debut, Classe, Matiere, Duree, Salle, Surveillant, Responsable = Surveillant + 3 };
constexpr auto selection = "SELECT `Tranche`, `Semaine`, `Seance`, `Debut`, `Classe`, `Matière`, `Durée`, `Salle`, "
                           "`Enseignant1`, `Enseignant2`, `Enseignant3`, `Resp1`, `Resp2`, `Resp3` FROM `EXAMEN` WHERE `Semaine` IN (%1)";

QString Condition_Semaines(const std::array<bool, 4>& cochees)
{
    QStringList numeros;
    for (size_t rang = 0; rang < cochees.size(); ++rang)
        if (cochees[rang] || std::ranges::count(cochees, true) == 0)
            numeros << QString::number(rang + 1);
    return numeros.join(", ");
}

struct Rangee
{
    int semaine;
    Position position;
    QString debut;
    int tranche;
    Ligne ligne;

    auto Ordre() const { return std::tie(semaine, position, debut, tranche); }
};

std::vector<Rangee> Lire_Rangees(const Base& base, const ChoixDevoirs& choix)
{
    const QString sql = QString::fromUtf8(selection).arg(Condition_Semaines(choix.Chk_SS));
    std::vector<Rangee> rangees;
    for (const Ligne& ligne :
        choix.tranche ? base.Lire(sql + " AND `Tranche`=? ORDER BY rowid", {choix.tranche}) : base.Lire(sql + " ORDER BY rowid"))
        rangees.push_back({ligne.Entier(Semn), Position::De_Code(ligne.Texte(Code)), ligne.Texte(Debut), ligne.Entier(Tranche), ligne});
    std::ranges::stable_sort(rangees, {}, &Rangee::Ordre);
    return rangees;
}

// The names in three columns, each once. The last responsible teachers share a column.
QStringList Nommes(const Ligne& ligne, int premiere)
{
    QStringList noms;
    for (int colonne = premiere; colonne < premiere + 3; ++colonne)
        for (const QString& nom : ligne.Texte(colonne).split('\\', Qt::SkipEmptyParts))
            if (!noms.contains(nom.trimmed()))
                noms << nom.trimmed();
    return noms;
}

// Each exam is dated in the weeks of its own semester.
class Almanach
{
public:
    explicit Almanach(const Contexte& contexte) : langue(contexte.textes.langue)
    {
        for (const Calendrier::Tranche& tranche : Calendrier::Tranches(contexte.base))
            dates[tranche.Ident] = Examens::Charger_Dates_Examen(contexte.base, tranche);
    }

    // No date is told rather than a false one.
    const QString& Jour(const Rangee& rangee)
    {
        const int jour = rangee.position.jour;
        const auto [texte, nouveau] = textes.try_emplace({rangee.tranche, rangee.semaine, jour});
        if (nouveau && jour) {
            const QDate date = Calendrier::Date_Du_Jour(dates[rangee.tranche][SemaineExamen(rangee.semaine)], jour);
            texte->second = Traduire_Jour(rangee.position.Jour(), langue) + "  " + date.toString("dd/MM/yyyy");
        }
        return texte->second;
    }

private:
    Langue langue;
    std::map<int, DatesExamens> dates;
    std::map<std::array<int, 3>, QString> textes;
};

QString Texte_Duree(const Textes& textes, double minutes)
{
    QString heures = Nombres::Texte(minutes / 60);
    if (textes.langue == Langue::Francais)
        heures.replace('.', ',');
    return textes.Traduire_Mot("%1 H").arg(heures);
}
}

Devoirs::Devoirs(const Contexte& contexte, const ChoixDevoirs& choix) : contexte(contexte), choix(choix)
{
    if (choix.Chk_Sur || choix.Chk_Res)
        Lire();
}

void Devoirs::Lire()
{
    const Textes& textes = contexte.textes;
    const QString surveillance = textes.Traduire_Mot("Surveillance"), responsabilite = textes.Traduire_Mot("Responsabilité");
    Almanach almanach(contexte);
    for (const Rangee& rangee : Lire_Rangees(contexte.base, choix)) {
        const Ligne& ligne = rangee.ligne;
        const auto nom = [&](Champ colonne, Noms::Genre genre) { return contexte.noms.Traduire_Nom(ligne.Texte(colonne), genre); };
        const QStringList champs{
            almanach.Jour(rangee),
            rangee.debut,
            choix.Chk_Classe ? nom(Classe, Noms::Classe) : QString(),
            choix.Chk_Matiere ? nom(Matiere, Noms::Matiere) : " ",
            choix.Chk_indH && !ligne.Nulle(Duree) ? Texte_Duree(textes, ligne.Reel(Duree)) : " ",
            choix.Chk_Salle ? nom(Salle, Noms::Salle) : ". ",
        };
        const QString colonnes = '\t' + champs.join('\t');
        for (const QString& enseignant : choix.Chk_Sur ? Nommes(ligne, Surveillant) : QStringList())
            surveillances[enseignant] << surveillance + colonnes;
        for (const QString& enseignant : choix.Chk_Res ? Nommes(ligne, Responsable) : QStringList())
            responsabilites[enseignant] << responsabilite + colonnes;
    }
}

QString Devoirs::Titre(const QString& nom, const FicheEnseignant& fiche) const
{
    const Textes& textes = contexte.textes;
    const bool arabe = textes.Mode_Arabe() && !fiche.Nom_Ar.isEmpty();
    const QString titre = textes.Traduire_Mot(fiche.Situa) + ' ' + Oter_Point_Final(arabe ? fiche.Nom_Ar : nom) + ' '
        + (arabe && !fiche.Prenom_Ar.isEmpty() ? fiche.Prenom_Ar : fiche.Prenom);
    if (!choix.Chk_GR)
        return titre;
    return titre + "\r\n (" + contexte.annuaire.Obtenir_Titre_Grade(fiche.Grade) + "   " + textes.Traduire_Mot(fiche.Nature).toLower()
        + "   )";
}

Convocation Devoirs::Construire_Texte_Convocation(const QString& nom) const
{
    const QString cle = nom.trimmed();
    const FicheEnseignant fiche = contexte.annuaire.Enseignant(cle).value_or(FicheEnseignant());
    return {
        .nom = cle,
        .Titre_Enseignant = Titre(cle, fiche),
        .courriel = fiche.Email.trimmed(),
        .lignes = surveillances.value(cle) + responsabilites.value(cle),
    };
}

ChargesExamens ChargesExamens::Generer_Charges_Examens(const Textes& textes, const Devoirs& devoirs, const QStringList& enseignants)
{
    ChargesExamens charges;
    charges.liste << "\t\t\t " + textes.Texte(Numerote::Titre_Charges);
    for (const QString& nom : enseignants) {
        const Convocation convocation = devoirs.Construire_Texte_Convocation(nom);
        charges.titres << int(charges.liste.size() + 1);
        charges.liste << QString() << convocation.Titre_Enseignant << convocation.lignes;
        if (!convocation.lignes.isEmpty())
            charges.fichier << convocation.Titre_Enseignant;
        for (qsizetype rang = 0; rang < convocation.lignes.size(); ++rang)
            charges.fichier << Ligne_Suite(convocation.lignes[rang], convocation.lignes.value(rang - 1));
    }
    return charges;
}

void ChargesExamens::Ecrire() const
{
    const QString ancien = Fichiers::Trouver(Fichier);
    Fichiers::Ecrire_Texte(
        ancien.isEmpty() ? Fichiers::Chemin(Fichier) : ancien, fichier.isEmpty() ? QString() : fichier.join("\r\n") + "\r\n");
}

QString Ligne_Suite(const QString& ligne, const QString& derniere)
{
    const qsizetype salle = ligne.lastIndexOf('\t') + 1;
    if (salle == 0 || !derniere.startsWith(QStringView(ligne).left(salle)))
        return ligne;
    return QString(salle, ' ') + '\\' + ligne.mid(salle);
}
}
