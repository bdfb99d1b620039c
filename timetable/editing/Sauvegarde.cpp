#include "timetable/editing/Sauvegarde.h"

#include <QRegularExpression>

namespace
{
const char* Nom_Table(Ecriture::Table table)
{
    return table == Ecriture::Ratrap ? "Ratrap" : table == Ecriture::Propositions ? "Propositions" : "Emplois";
}

// Several apostrophes in a row come from texts that were quoted for a query once.
QVariant Dedoubler_Apostrophes(const QVariant& valeur)
{
    static const QRegularExpression plusieurs(QStringLiteral("'{2,}"));
    return valeur.typeId() == QMetaType::QString ? QVariant(valeur.toString().replace(plusieurs, QStringLiteral("'"))) : valeur;
}

// One table of sessions: finds the row of a place and writes it. An older file lacks some columns.
class Ecrivain
{
public:
    Ecrivain(Base& base, Ecriture::Table table)
        : base(base), table(QString::fromUtf8(Nom_Table(table))), avec_date(table == Ecriture::Ratrap),
          lues(ColonnesSeance::Liste(base, this->table))
    {
        const std::vector<Colonne> colonnes = base.Colonnes(this->table);
        for (const ColonnesSeance::Colonne& colonne : ColonnesSeance::colonnes) {
            const QString nom = QString::fromUtf16(colonne.nom);
            presentes.push_back(std::any_of(colonnes.begin(), colonnes.end(), [&](const Colonne& c) { return c.nom == nom; }));
            if (presentes.back())
                noms << Base::Nom(nom);
        }
        if (avec_date)
            noms << "`DateX`"
                 << "`ControlC`";
    }

    // The first row of this place counts: its number stands after the session.
    std::optional<Ligne> Trouver(const Ecriture::Cle& cle) const
    {
        QString condition = QStringLiteral("`Tranche`=? AND `Classe`=? AND `Seance`=?");
        QVariantList valeurs{cle.tranche, cle.classe, cle.position.Code()};
        if (avec_date) {
            condition += " AND `DateX`=?";
            valeurs << cle.date;
        }
        const Lignes lignes = base.Lire(
            QStringLiteral("SELECT %1, rowid FROM %2 WHERE %3 ORDER BY rowid LIMIT 1").arg(lues, Base::Nom(table), condition), valeurs);
        return lignes.Vide() ? std::nullopt : std::optional(lignes[0]);
    }

    void Ecrire(const Ecriture::Cle& cle, const Ecriture& ecriture, const std::optional<Ligne>& ligne)
    {
        const QVariant rang = ligne ? ligne->Valeur(int(ColonnesSeance::colonnes.size())) : QVariant();
        if (!ecriture.seine) {
            if (ligne)
                base.Ecrire(QStringLiteral("DELETE FROM %1 WHERE rowid=?").arg(Base::Nom(table)), {rang});
            return;
        }
        QVariantList valeurs;
        const QVariantList toutes = ColonnesSeance::Valeurs(*ecriture.seine, cle.classe, cle.position, cle.tranche);
        for (size_t i = 0; i < presentes.size(); ++i)
            if (presentes[i])
                valeurs << (ColonnesSeance::colonnes[i].index == Seine::Classe ? toutes[qsizetype(i)]
                                                                               : Dedoubler_Apostrophes(toutes[qsizetype(i)]));
        if (avec_date)
            valeurs << cle.date << (ecriture.Controlc ? 1 : 0);
        if (ligne) {
            base.Ecrire(QStringLiteral("UPDATE %1 SET %2=? WHERE rowid=?").arg(Base::Nom(table), noms.join("=?, ")), valeurs << rang);
            return;
        }
        const QString places = QStringLiteral("?") + QStringLiteral(", ?").repeated(int(noms.size()) - 1);
        base.Ecrire(QStringLiteral("INSERT INTO %1 (%2) VALUES (%3)").arg(Base::Nom(table), noms.join(", "), places), valeurs);
    }

private:
    Base& base;
    const QString table;
    const bool avec_date;
    const QString lues;
    std::vector<bool> presentes;
    QStringList noms;
};

void Verifier_Autre_Classe(const Ecriture::Cle& cle, const Ecriture& ecriture, const std::optional<Ligne>& ligne)
{
    if (ecriture.avant != (ligne ? std::optional(ColonnesSeance::Lire(*ligne)) : std::nullopt))
        throw Erreur(QStringLiteral("La séance %1 de la classe %2 a été modifiée entre-temps sur un autre poste.")
                         .arg(cle.position.Code(), cle.classe));
}
}

void Enregistrer(Base& base, const Semaine& semaine, const QString& classe_montree)
{
    if (semaine.a_ecrire.empty())
        return;
    base.Transaction([&] {
        std::map<Ecriture::Table, Ecrivain> ecrivains;
        for (const auto& [cle, ecriture] : semaine.a_ecrire) {
            Ecrivain& ecrivain = ecrivains.try_emplace(cle.table, base, cle.table).first->second;
            const std::optional<Ligne> ligne = ecrivain.Trouver(cle);
            if (!Base::Egaux(cle.classe, classe_montree))
                Verifier_Autre_Classe(cle, ecriture, ligne);
            ecrivain.Ecrire(cle, ecriture, ligne);
        }
    });
}
