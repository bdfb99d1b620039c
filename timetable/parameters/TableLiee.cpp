#include "timetable/parameters/TableLiee.h"

#include "platform/Nombres.h"

namespace
{
const QString forme_date = QStringLiteral("dd/MM/yyyy");

bool Est_Texte(const Colonne& colonne)
{
    return colonne.type == "TEXT";
}

QString Montrer(const Colonne& colonne, const Ligne& ligne, int position)
{
    return colonne.type == "DATE" ? ligne.Date(position).toString(forme_date) : ligne.Texte(position);
}

// What a column stores for a text. Empty numbers and dates are null.
QVariant Valeur(const Colonne& colonne, const QString& texte)
{
    if (Est_Texte(colonne))
        return texte;
    const QString saisie = texte.trimmed();
    if (saisie.isEmpty())
        return {};
    if (colonne.type == "DATE") {
        const QDate date = QDate::fromString(saisie, QStringLiteral("d/M/yyyy"));
        if (!date.isValid())
            throw Erreur(QStringLiteral("« %1 » n'est pas une date (jj/mm/aaaa).").arg(texte));
        return date;
    }
    bool lu = false;
    const double nombre = QString(saisie).replace(',', '.').toDouble(&lu);
    if (!lu)
        throw Erreur(QStringLiteral("« %1 » n'est pas un nombre.").arg(texte));
    return colonne.type == "SINGLE" || colonne.type == "DOUBLE" ? QVariant(Nombres::Simple(nombre)) : QVariant(Nombres::Arrondir(nombre));
}
}

TableLiee::TableLiee(Base& base, const QString& table) : base(base), table(table), colonnes(base.Colonnes(table))
{
    Relire();
}

void TableLiee::Relire()
{
    const QVariant courante = rang < 0 ? QVariant() : Courante().ident;
    QStringList noms{QStringLiteral("rowid")};
    for (const Colonne& colonne : colonnes)
        noms << Base::Nom(colonne.nom);
    lignes.clear();
    int trouvee = -1;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT %1 FROM %2 ORDER BY rowid").arg(noms.join(','), Base::Nom(table)))) {
        Rangee rangee{ligne.Valeur(0), {}, {}, {}};
        for (int c = 0; c < int(colonnes.size()); ++c) {
            rangee.valeurs << ligne.Valeur(c + 1);
            rangee.lus << Montrer(colonnes[size_t(c)], ligne, c + 1);
        }
        rangee.textes = rangee.lus;
        if (rangee.ident == courante)
            trouvee = Nombre();
        lignes.push_back(rangee);
    }
    rang = trouvee >= 0 ? trouvee : std::min(std::max(rang, 0), Nombre() - 1);
}

size_t TableLiee::Indice(const QString& colonne) const
{
    for (size_t c = 0; c < colonnes.size(); ++c)
        if (colonnes[c].nom.compare(colonne, Qt::CaseInsensitive) == 0)
            return c;
    throw Erreur(QStringLiteral("Colonne inconnue : %1.%2").arg(table, colonne));
}

QString TableLiee::Texte(int ligne, const QString& colonne) const
{
    return lignes[size_t(ligne)].textes[qsizetype(Indice(colonne))];
}

QStringList TableLiee::Textes(const QString& colonne) const
{
    QStringList textes;
    for (const Rangee& rangee : lignes)
        textes << rangee.textes[qsizetype(Indice(colonne))];
    return textes;
}

bool TableLiee::Contient(const QString& colonne) const
{
    return std::any_of(
        colonnes.begin(), colonnes.end(), [&](const Colonne& c) { return c.nom.compare(colonne, Qt::CaseInsensitive) == 0; });
}

int TableLiee::Taille(const QString& colonne) const
{
    const Colonne& c = colonnes[Indice(colonne)];
    return c.type == "DATE" ? int(forme_date.size()) : c.taille;
}

void TableLiee::Changer(const QString& colonne, const QString& texte)
{
    if (rang >= 0)
        Courante().textes[qsizetype(Indice(colonne))] = texte;
}

// The row as it was read: its number alone may have passed to another one.
QString TableLiee::Condition(const Rangee& rangee, QVariantList& valeurs) const
{
    QString condition = QStringLiteral(" WHERE rowid=?");
    valeurs << rangee.ident;
    for (size_t c = 0; c < colonnes.size(); ++c) {
        condition += QStringLiteral(" AND %1 IS ?").arg(Base::Nom(colonnes[c].nom));
        valeurs << rangee.valeurs[qsizetype(c)];
    }
    return condition;
}

void TableLiee::Ecrire()
{
    if (rang < 0)
        return;
    Rangee& rangee = Courante();
    QStringList noms;
    QVariantList valeurs;
    for (size_t c = 0; c < colonnes.size(); ++c) {
        const qsizetype i = qsizetype(c);
        if (rangee.textes[i] == rangee.lus[i])
            continue;
        noms << Base::Nom(colonnes[c].nom);
        valeurs << Valeur(colonnes[c], rangee.textes[i]);
    }
    if (rangee.ident.isNull()) {
        if (noms.isEmpty()) {
            lignes.pop_back();
            rang = Nombre() - 1;
            return;
        }
        base.Ecrire(QStringLiteral("INSERT INTO %1 (%2) VALUES (%3)")
                        .arg(Base::Nom(table), noms.join(','), QStringList(noms.size(), "?").join(',')),
            valeurs);
        rangee.ident = base.Dernier_Ident();
    } else if (!noms.isEmpty()) {
        const QString condition = Condition(rangee, valeurs);
        if (base.Ecrire(QStringLiteral("UPDATE %1 SET %2=?%3").arg(Base::Nom(table), noms.join("=?,"), condition), valeurs) == 0) {
            Relire();
            throw Erreur(QStringLiteral("Cette ligne a été changée par un autre poste entre-temps : elle est relue."));
        }
    } else {
        return;
    }
    Relire();
}

void TableLiee::Aller(int ligne)
{
    Ecrire();
    rang = std::min(std::max(ligne, 0), Nombre() - 1);
}

void TableLiee::Ajouter()
{
    Ecrire();
    const QStringList vides(qsizetype(colonnes.size()));
    lignes.push_back({{}, {}, vides, vides});
    rang = Nombre() - 1;
}

void TableLiee::Supprimer()
{
    if (rang < 0)
        return;
    const Rangee& rangee = Courante();
    if (!rangee.ident.isNull()) {
        QVariantList valeurs;
        const QString condition = Condition(rangee, valeurs);
        const int supprimees = base.Ecrire(QStringLiteral("DELETE FROM %1%2").arg(Base::Nom(table), condition), valeurs);
        Relire();
        if (supprimees == 0)
            throw Erreur(QStringLiteral("Cette ligne a été changée par un autre poste entre-temps : elle est relue."));
        return;
    }
    lignes.pop_back();
    rang = Nombre() - 1;
}
