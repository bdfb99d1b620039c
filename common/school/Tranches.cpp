#include "common/school/Tranches.h"

#include "common/school/Calendrier.h"
#include "common/school/Disponibilites.h"
#include "common/sessions/Seine.h"
#include "common/tables/FichiersBase.h"
#include "platform/Traduction.h"

namespace
{
constexpr const char* tables_renommees[]
    = {"Emplois", "Abscence", "AbsenceGlobale", "Ratrap", "Retard", "Souhaits", "Pl_Et_Prim", "Pl_Etude"};

void Vider(Base& base, int tranche)
{
    base.Ecrire(QStringLiteral("DELETE FROM `Emplois` WHERE `Tranche`=?"), {tranche});
}

// Those that follow one another, by their dates: the second part of one that was cut is stored behind the next one.
Lignes Successives(const Base& base)
{
    return base.Lire(QStringLiteral("SELECT rowid, `Debut`, `Fin` FROM `Tranche` WHERE `Tranche` IS NOT ? ORDER BY `Debut`, rowid"),
        {Tranches::ramadan});
}

// Of a semester that another one follows. One that is over before the summer isn't lengthened through it: its lessons would be paid until
// September. One that would end in winter still has the end that was proposed for it.
QDate Nouvelle_Fin(const QDate& fin, const QDate& suivant)
{
    const QDate mars(suivant.year(), 3, 1), aout(suivant.year(), 8, 1);
    return mars <= fin && fin < aout && aout <= suivant ? fin : suivant.addDays(-1);
}
}

int Tranches::Numero(const QString& texte)
{
    bool lu = false;
    const int numero = texte.trimmed().toInt(&lu);
    if (!lu || numero < 1 || numero > 32767)
        throw Erreur(texte.trimmed().isEmpty() ? Traduit("Donnez un numéro de semestre.")
                                               : Traduit("« %1 » n'est pas un numéro de semestre.").arg(texte));
    return numero;
}

void Tranches::Dupliquer_Sub_Semestre(Base& base, int source, int destination)
{
    if (source == destination)
        throw Erreur(Traduit("Les Tranches Doivent Etre Différentes"));
    FichiersBase::Copier_Securite(base);
    const QString colonnes = ColonnesSeance::Liste();
    base.Transaction([&] {
        Vider(base, destination);
        base.Ecrire(QStringLiteral("INSERT INTO `Emplois` (%1) SELECT %2 FROM `Emplois` WHERE `Tranche`=? ORDER BY rowid")
                        .arg(colonnes, QString(colonnes).replace("`Tranche`", "?")),
            {destination, source});
        if (Calendrier::Meme_Semestre(Calendrier::Tranches(base), source, destination))
            Reprendre_Refus(base, source, destination);
    });
}

void Tranches::Reprendre_Refus(Base& base, int source, int destination)
{
    const QString colonnes = "`Nom`, " + Masques::Colonnes();
    for (const char* table : {"Refus", "Souhaits"}) {
        base.Ecrire(QStringLiteral("DELETE FROM `%1` WHERE `Tranche`=? AND `Nom` IN (SELECT `Nom` FROM `%1` WHERE `Tranche`=?)").arg(table),
            {destination, source});
        base.Ecrire(
            QStringLiteral("INSERT INTO `%1` (%2, `Tranche`) SELECT %2, ? FROM `%1` WHERE `Tranche`=? ORDER BY rowid").arg(table, colonnes),
            {destination, source});
    }
}

void Tranches::Vider_Sub_Semestre(Base& base, int tranche)
{
    FichiersBase::Copier_Securite(base);
    Vider(base, tranche);
}

void Tranches::Supprimer_Tranche(Base& base, int tranche)
{
    FichiersBase::Copier_Securite(base);
    base.Transaction([&] {
        Vider(base, tranche);
        for (const Ligne semestre : base.Lire("SELECT `Semestre` FROM `Tranche` WHERE `Ident`=? AND `Semestre`>0", {tranche}))
            base.Ecrire("UPDATE `Tranche` SET `Semestre`=? WHERE `Semestre`=?", {semestre.Valeur(0), tranche});
        base.Ecrire(QStringLiteral("DELETE FROM `Tranche` WHERE `Ident`=?"), {tranche});
    });
}

void Tranches::Renommer_Sub_Semestre(Base& base, int ancienne, int nouvelle)
{
    if (ancienne == nouvelle)
        throw Erreur(Traduit("Les Tranches Doivent Etre Différentes"));
    const Lignes doubles = base.Lire("SELECT count(*) FROM `Emplois` a JOIN `Emplois` b ON a.`Classe`=b.`Classe` AND a.`Seance`=b.`Seance` "
                                     "WHERE a.`Tranche`=? AND b.`Tranche`=?",
        {ancienne, nouvelle});
    if (doubles[0].Entier(0) > 0)
        throw Erreur(Traduit("Le semestre %1 a déjà des séances aux mêmes places : %2. Videz-le d'abord.")
                         .arg(QString::number(nouvelle), doubles[0].Texte(0)));
    FichiersBase::Copier_Securite(base);
    base.Transaction([&] {
        for (const char* table : tables_renommees)
            base.Ecrire(QStringLiteral("UPDATE `%1` SET `Tranche`=? WHERE `Tranche`=?").arg(table), {nouvelle, ancienne});
    });
}

Tranches::Nouvelle Tranches::Proposer(const Base& base, const QDate& aujourdhui)
{
    QDate lundi = aujourdhui.addDays(1 - aujourdhui.dayOfWeek() % 7);   // on a Sunday the next day
    const Lignes avant = Successives(base);
    if (const int nombre = avant.Nombre(); nombre > 0 && lundi <= avant[nombre - 1].Date("Debut")) {
        const QDate fin = std::max(avant[nombre - 1].Date("Debut"), avant[nombre - 1].Date("Fin"));
        lundi = fin.addDays(8 - fin.dayOfWeek());
    }
    return {QStringLiteral("Future Tranche"), lundi, QDate(lundi.year(), 12, 31), QStringLiteral("سداسي قادم")};
}

void Tranches::Ajouter_Tranche(Base& base, int ident, const Nouvelle& tranche)
{
    if (!tranche.debut.isValid() || !tranche.fin.isValid() || tranche.fin < tranche.debut)
        throw Erreur(Traduit("Le semestre doit avoir un début et une fin."));
    base.Transaction([&] {
        if (!base.Lire(QStringLiteral("SELECT 1 FROM `Tranche` WHERE `Ident`=?"), {ident}).Vide())
            throw Erreur(Traduit("Le semestre %1 existe déjà.").arg(ident));
        const Lignes avant = Successives(base);
        if (const QDate precedent = avant.Vide() ? QDate() : avant[avant.Nombre() - 1].Date("Debut"); tranche.debut <= precedent)
            throw Erreur(Traduit("Le semestre doit commencer après le %1, début du précédent.").arg(precedent.toString("dd/MM/yyyy")));
        if (!avant.Vide())
            base.Ecrire(QStringLiteral("UPDATE `Tranche` SET `Tranche`=?, `Fin`=? WHERE rowid=?"),
                {QStringLiteral("%1 ème Tranche").arg(avant.Nombre()), Nouvelle_Fin(avant[avant.Nombre() - 1].Date("Fin"), tranche.debut),
                    avant[avant.Nombre() - 1].Valeur(0)});
        base.Ecrire(QStringLiteral(
                        "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`, `Tranche_Ar`, `Semestre`) VALUES (?, ?, ?, ?, ?, ?)"),
            {ident, tranche.nom, tranche.debut, tranche.fin, tranche.nom_arabe, tranche.semestre});
    });
}

void Tranches::Creer_Semaines(Base& base, const QDate& rentree, int nombre)
{
    if (!rentree.isValid())
        throw Erreur(Traduit("Le jour de la rentrée et l'année ne forment pas une date."));
    if (nombre < 1 || nombre > 53)
        throw Erreur(Traduit("Le nombre de semaines doit être entre 1 et 53."));
    const QDate debut = rentree.addDays(1 - rentree.dayOfWeek() % 7 - 7);
    std::vector<QVariantList> lignes;
    for (int i = 0; i < 2 * nombre; ++i) {
        const QDate lundi = debut.addDays(7 * i);
        lignes.push_back({i + 1, QStringLiteral("S%1_%2").arg(i / nombre + 1).arg(i % nombre + 1), lundi, lundi.addDays(6)});
    }
    FichiersBase::Copier_Securite(base);   // names, dates and parts of the semesters stand nowhere else
    base.Transaction([&] {
        base.Ecrire(QStringLiteral("DELETE FROM `Tranche`"));
        base.Ecrire_Tout(QStringLiteral("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (?, ?, ?, ?)"), lignes);
    });
}
