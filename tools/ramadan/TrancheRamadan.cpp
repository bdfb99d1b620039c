#include "tools/ramadan/TrancheRamadan.h"

#include "common/school/Calendrier.h"
#include "common/school/Tranches.h"
#include "common/sessions/Seine.h"
#include "common/sessions/Semaine.h"
#include "common/tables/FichiersBase.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

namespace Ramadan
{
namespace
{
Lignes Valeurs(const Base& base, const QString& colonne, int tranche)
{
    return base.Lire(
        QStringLiteral("SELECT %1 FROM `Emplois` WHERE `Tranche`=? AND %1 <> '' GROUP BY %1 ORDER BY %1").arg(Base::Nom(colonne)),
        {tranche});
}

const QString ses_seances = QStringLiteral("FROM `Emplois` WHERE `Tranche` IN (SELECT `Ident` FROM `Tranche` WHERE `Tranche`=?)");

// Sessions and marks may be left under a number that no semester has any more: they must not join the new one.
int Numero_Libre(const Base& base)
{
    return 1
        + base.Lire("SELECT max(n) FROM (SELECT `Ident` AS n FROM `Tranche` UNION SELECT `Tranche` FROM `Emplois`"
                    " UNION SELECT `Ident` FROM `Notes`) t")[0]
              .Entier(0);
}

// What a query gives for a column: the new value where the table tells one, else the old one.
template <typename T>
QString Convertie(const QString& colonne, const std::map<T, T>& table, QVariantList& valeurs)
{
    if (table.empty())
        return colonne;
    for (const auto& [ancienne, nouvelle] : table)
        valeurs << ancienne << nouvelle;
    return QStringLiteral("CASE %1%2 ELSE %1 END").arg(colonne, QStringLiteral(" WHEN ? THEN ?").repeated(qsizetype(table.size())));
}

void Copier_Seances(Base& base, const Demande& demande, int numero)
{
    QStringList lues;
    QVariantList valeurs;
    for (const ColonnesSeance::Colonne& colonne : ColonnesSeance::colonnes) {
        const QString nom = QString::fromUtf16(colonne.nom);
        if (nom == "Tranche") {
            lues << "?";
            valeurs << numero;
        } else if (nom == "Durée") {
            lues << Convertie(Base::Nom(nom), demande.durees, valeurs);
        } else if (nom == "Debut") {
            lues << Convertie(Base::Nom(nom), demande.debuts, valeurs);
        } else {
            lues << Base::Nom(nom);
        }
    }
    base.Ecrire(QStringLiteral("INSERT INTO `Emplois` (%1) SELECT %2 FROM `Emplois` WHERE `Tranche`=? ORDER BY rowid")
                    .arg(ColonnesSeance::Liste(), lues.join(", ")),
        valeurs << demande.source);
}

void Verifier(const Base& base, const Demande& demande)
{
    if (Chercher(base))
        throw Erreur(Traduit("Le semestre %1 existe déjà.").arg(Tranches::ramadan));
    if (!demande.periode.debut.isValid() || !demande.periode.fin.isValid())
        throw Erreur(Traduit("Écrivez les dates de début et de fin sous la forme jj/mm/aaaa."));
    if (demande.periode.fin < demande.periode.debut)
        throw Erreur(Traduit("La date de fin précède celle du début."));
    if (base.Lire("SELECT 1 FROM `Tranche` WHERE `Ident`=?", {demande.source}).Vide())
        throw Erreur(Traduit("« %1 » n'est pas un numéro de semestre.").arg(demande.source));
    for (const auto& [debut, fin] : demande.horaires)
        if (!Minutes(debut) || !Minutes(fin) || Minutes(fin) <= Minutes(debut))
            throw Erreur(Traduit("De %1 à %2 : une séance doit finir après son début.").arg(debut, fin));
    // The dates that the window proposes are those of today, while the office may be making next year.
    const auto la_touche = [&](const Calendrier::Tranche& tranche) {
        return !tranche.Debut.isValid() || !tranche.Fin.isValid()
            || (tranche.Debut <= demande.periode.fin && demande.periode.debut <= tranche.Fin);
    };
    if (std::ranges::none_of(Calendrier::Tranches(base), la_touche))
        throw Erreur(Traduit("Ces dates ne sont dans aucun semestre."));
}
}

std::optional<Periode> Chercher(const Base& base)
{
    const Lignes lignes = base.Lire("SELECT `Debut`, `Fin` FROM `Tranche` WHERE `Tranche`=? ORDER BY rowid", {Tranches::ramadan});
    return lignes.Vide() ? std::nullopt : std::optional(Periode{lignes[0].Date("Debut"), lignes[0].Date("Fin")});
}

int Source_Proposee(const Base& base, int courante)
{
    const Lignes tranches = base.Lire("SELECT `Ident` FROM `Tranche` ORDER BY `Ident`<>?, `Ident`", {courante});
    return tranches.Vide() ? courante : tranches[0].Entier(0);
}

QStringList Charger_Durees(const Base& base, int tranche)
{
    QStringList durees;
    for (const Ligne& ligne : Valeurs(base, "Durée", tranche))
        durees << QString::number(Nombres::Arrondir(ligne.Reel(0)));
    durees.removeDuplicates();
    return durees;
}

QStringList Charger_Debuts(const Base& base, int tranche)
{
    QStringList debuts;
    for (const Ligne& ligne : Valeurs(base, "Debut", tranche))
        debuts << ligne.Texte(0);
    return debuts;
}

std::vector<Horaire> Charger_Horaires_Defaut(const Base& base, int tranche)
{
    std::vector<Horaire> horaires(Semaine::rangees), siens = horaires;
    Seances::Lire_Horaires(base, 1, horaires);
    Seances::Lire_Horaires(base, Seances::Horaire_Du_Semestre(tranche), siens);
    for (size_t r = 0; r < siens.size(); ++r)
        if (!siens[r].debut.isEmpty())
            horaires[r] = siens[r];
    std::erase_if(horaires, [](const Horaire& horaire) { return horaire.debut.isEmpty() && horaire.fin.isEmpty(); });
    return horaires;
}

int Construire(Base& base, const Demande& demande)
{
    int numero = 0;
    base.Transaction([&] {
        Verifier(base, demande);
        numero = Numero_Libre(base);
        base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`, `Tranche_Ar`) VALUES (?, ?, ?, ?, ?)",
            {numero, Tranches::ramadan, demande.periode.debut, demande.periode.fin, QStringLiteral("رمضان")});
        if (numero <= tranches_a_horaires)
            Seances::Enregistrer_Horaires(base, numero, demande.horaires);
        Copier_Seances(base, demande, numero);
        Tranches::Reprendre_Refus(base, demande.source, numero);
    });
    return numero;
}

int Compter_Seances(const Base& base)
{
    return base.Lire("SELECT count(*) " + ses_seances, {Tranches::ramadan})[0].Entier(0);
}

void Detruire(Base& base)
{
    FichiersBase::Copier_Securite(base);
    base.Transaction([&] {
        for (const Calendrier::Tranche& tranche : Calendrier::Tranches(base)) {
            if (!tranche.Est_Ramadan())
                continue;
            for (const char* table : {"Emplois", "Propositions", "Refus", "Souhaits"})
                base.Ecrire(QStringLiteral("DELETE FROM `%1` WHERE `Tranche`=?").arg(table), {tranche.Ident});
            base.Ecrire("DELETE FROM `Tranche` WHERE `Ident`=?", {tranche.Ident});
        }
    });
}
}
