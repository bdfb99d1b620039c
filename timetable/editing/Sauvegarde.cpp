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

// The columns of one table that a write fills, and their values. An older file lacks some.
class Ecrivain
{
public:
    Ecrivain(Base& base, Ecriture::Table table) : base(base), table(QString::fromUtf8(Nom_Table(table))), avec_date(table == Ecriture::Ratrap)
    {
        const std::vector<Colonne> colonnes = base.Colonnes(this->table);
        for (const ColonnesSeance::Colonne& colonne : ColonnesSeance::colonnes) {
            const QString nom = QString::fromUtf16(colonne.nom);
            presentes.push_back(std::any_of(colonnes.begin(), colonnes.end(), [&](const Colonne& c) { return c.nom == nom; }));
            if (!presentes.back())
                continue;
            noms << Base::Nom(nom);
            changements << Base::Nom(nom) + "=?";
        }
    }

    // The first row of this place counts.
    std::optional<qint64> Trouver(const Ecriture::Cle& cle) const
    {
        QString condition = QStringLiteral("`Tranche`=? AND `Classe`=? AND `Seance`=?");
        QVariantList valeurs{cle.tranche, cle.classe, cle.position.Code()};
        if (avec_date) {
            condition += " AND `DateX`=?";
            valeurs << cle.date;
        }
        const Lignes lignes = base.Lire(QStringLiteral("SELECT rowid FROM %1 WHERE %2 ORDER BY rowid LIMIT 1").arg(Base::Nom(table), condition), valeurs);
        return lignes.Vide() ? std::nullopt : std::optional(lignes[0].Valeur(0).toLongLong());
    }

    void Ecrire(const Ecriture::Cle& cle, const Ecriture& ecriture)
    {
        const std::optional<qint64> rang = Trouver(cle);
        if (!ecriture.seine) {
            if (rang)
                base.Ecrire(QStringLiteral("DELETE FROM %1 WHERE rowid=?").arg(Base::Nom(table)), {*rang});
            return;
        }
        QVariantList valeurs;
        const QVariantList toutes = ColonnesSeance::Valeurs(*ecriture.seine, cle.classe, cle.position, cle.tranche);
        for (qsizetype i = 0; i < toutes.size(); ++i)
            if (presentes[size_t(i)])
                valeurs << Dedoubler_Apostrophes(toutes[i]);
        if (rang) {
            base.Ecrire(QStringLiteral("UPDATE %1 SET %2 WHERE rowid=?").arg(Base::Nom(table), changements.join(", ")), valeurs << *rang);
            return;
        }
        QStringList colonnes = noms;
        if (avec_date) {
            colonnes << "`DateX`" << "`ControlC`";
            valeurs << cle.date << (ecriture.Controlc ? 1 : 0);
        }
        const QString places = QStringLiteral("?") + QStringLiteral(", ?").repeated(int(colonnes.size()) - 1);
        base.Ecrire(QStringLiteral("INSERT INTO %1 (%2) VALUES (%3)").arg(Base::Nom(table), colonnes.join(", "), places), valeurs);
    }

private:
    Base& base;
    const QString table;
    const bool avec_date;
    std::vector<bool> presentes;
    QStringList noms, changements;
};

void Verifier_Autre_Classe(const Base& base, const Ecriture::Cle& cle, const Semestre& depart)
{
    const Lignes lignes = base.Lire(QStringLiteral("SELECT %1 FROM `Emplois` WHERE `Tranche`=? AND `Classe`=? AND `Seance`=? ORDER BY rowid LIMIT 1")
                                        .arg(ColonnesSeance::Liste(base, QStringLiteral("Emplois"))),
        {cle.tranche, cle.classe, cle.position.Code()});
    const int avant = depart.Trouver(cle.classe, cle.position);
    const bool pareille = lignes.Vide() ? avant < 0 : avant >= 0 && depart.Lire(avant) == ColonnesSeance::Lire(lignes[0]);
    if (!pareille)
        throw Erreur(QStringLiteral("La séance %1 de la classe %2 a été modifiée entre-temps sur un autre poste.").arg(cle.position.Code(), cle.classe));
}
}

void Enregistrer(Base& base, const Semaine& semaine, const QString& classe_montree, const Semestre& depart)
{
    if (semaine.a_ecrire.empty())
        return;
    base.Transaction([&] {
        std::map<Ecriture::Table, Ecrivain> ecrivains;
        for (const auto& [cle, ecriture] : semaine.a_ecrire) {
            if (cle.table == Ecriture::Emplois && Base::Plier(cle.classe) != Base::Plier(classe_montree))
                Verifier_Autre_Classe(base, cle, depart);
            ecrivains.try_emplace(cle.table, base, cle.table).first->second.Ecrire(cle, ecriture);
        }
    });
}
