#include "common/school/LegendesFiche.h"

#include "common/school/Annuaire.h"
#include "platform/Traduction.h"

#include <QRegularExpression>

LegendesFiche::LegendesFiche(const Contexte& contexte, const QString& fenetre)
{
    if (!contexte.langue.Ouverte())
        return;
    for (const Textes::Legende& legende : contexte.textes.Feuille(contexte.langue, fenetre))
        legendes.insert(legende.Nom().toCaseFolded(), legende.texte.trimmed());
}

// "YEnseignant2B", the second teacher of the third group in week B, is named after "Enseignant".
QString LegendesFiche::De_Famille(const QString& colonne) const
{
    static const QRegularExpression membre(QStringLiteral("^([xy]?)(.*?)(\\d*)(b?)$"));
    const QRegularExpressionMatch m = membre.match(colonne.toCaseFolded());
    QString titre = legendes.value(m.captured(2));
    if (titre.isEmpty())
        return {};
    if (!m.captured(3).isEmpty())
        titre += ' ' + m.captured(3);
    if (!m.captured(1).isEmpty())
        titre = Traduit("%1, groupe %2").arg(titre).arg(m.captured(1) == "x" ? 2 : 3);
    return m.captured(4).isEmpty() ? titre : Traduit("%1, semaine B").arg(titre);
}

QString LegendesFiche::operator()(const QString& nom, const QString& francais) const
{
    if (const auto legende = legendes.constFind(nom.toCaseFolded()); legende != legendes.constEnd())
        return *legende;
    const QString famille = francais.isEmpty() ? De_Famille(nom) : QString();
    return !famille.isEmpty() ? famille : Traduit(francais.isEmpty() ? nom : francais);
}

QString LegendesFiche::De_Colonne(const QString& table, const QString& colonne) const
{
    const QString sienne = legendes.value((table + '.' + colonne).toCaseFolded());
    return sienne.isEmpty() ? (*this)(colonne) : sienne;
}

void LegendesFiche::Intituler(TableGrille& grille) const
{
    for (int c = 0; c < grille.columnCount(); ++c) {
        const Colonne& colonne = grille.Colonnes()[size_t(c)];
        const QString& nom = colonne.nom;
        const bool code = nom == "Ident" && colonne.type == "TEXT";                         // "INF" is no number
        const QString bulle = Bulle(nom), stocke = Traduit("Dans la base : %1").arg(nom);   // for who writes commands
        grille.Intituler(c, code ? (*this)("Code") : De_Colonne(grille.Nom_Table(), nom), bulle.isEmpty() ? stocke : bulle + '\n' + stocke);
    }
}

QString Nom_Statut(const QString& statut)
{
    const QString mot = Traduit(statut);
    return mot == statut && statuts_enseignant.contains(statut) ? statut.left(1) + statut.mid(1).toLower() : mot;
}

QString Nom_Grade(const QString& abrege_et_long, bool arabe)
{
    const qsizetype fin = abrege_et_long.startsWith('(') ? abrege_et_long.indexOf(") ") : -1;
    if (abrege_et_long.startsWith("()"))   // of a teacher who has none
        return {};
    const QString titre = abrege_et_long.mid(fin + 2);
    return fin < 0 || titre.isEmpty() ? abrege_et_long : (arabe ? QString() : abrege_et_long.left(fin + 2)) + Traduit(titre);
}
