#include "tools/import/Source.h"

#include "common/tables/TableLue.h"

#include <QFileInfo>

namespace Import
{
namespace
{
// Where the field that begins at `debut` ends.
qsizetype Fin_Du_Champ(const QString& texte, qsizetype debut, const QString& fins)
{
    const auto finit = [&](qsizetype n) { return n >= texte.size() || fins.contains(texte[n]); };
    if (debut < texte.size() && texte[debut] == '"') {
        qsizetype fermant = texte.indexOf('"', debut + 1);
        while (fermant >= 0 && !finit(fermant + 1) && texte[fermant + 1] == '"')
            fermant = texte.indexOf('"', fermant + 2);
        if (fermant >= 0 && finit(fermant + 1))
            return fermant + 1;
    }
    while (!finit(debut))
        ++debut;
    return debut;
}
}

Sorte Sorte_De(const QString& fichier)
{
    const QString fin = QFileInfo(fichier).suffix().toLower();
    if (fin == "xlsx" || fin == "xls" || fin == "ods")
        return Sorte::Classeur;
    return fin == "docx" || fin == "doc" || fin == "odt" ? Sorte::Document : Sorte::Texte;
}

Rangees Decouper(const QString& brut, const QString& separateurs)
{
    const QString texte = QString(brut).replace("\r\n", "\n").replace('\r', '\n');
    const QString fins = separateurs + '\n';
    Rangees rangees;
    for (qsizetype debut = 0; debut < texte.size();) {
        Rangee& rangee = rangees.emplace_back(Rangee{int(rangees.size()) + 1, {}});
        for (bool finie = false; !finie;) {
            const qsizetype fin = Fin_Du_Champ(texte, debut, fins);
            rangee.champs << texte.mid(debut, fin - debut).replace('\n', ' ');
            finie = fin >= texte.size() || texte[fin] == '\n';
            debut = fin + 1;
        }
    }
    return rangees;
}

QString Soustraire_Guillemets(const QString& valeur)
{
    static const QStringList paires{"\"\"", "''", "«»", "“”"};
    const QString nette = valeur.trimmed();
    if (nette.size() < 2 || !paires.contains(QString(nette.front()) + nette.back()))
        return valeur;
    QString dedans = nette.mid(1, nette.size() - 2);
    return nette.front() == '"' ? dedans.replace("\"\"", "\"") : dedans;
}

QString Racine(const QString& nom)
{
    QString lettres = Champs::En_Chiffres(nom.normalized(QString::NormalizationForm_KD)), racine;
    lettres.remove(u'\u0640').replace(u'\u0649', u'\u064A').replace(u'\u0629', u'\u0647');   // a stretched letter; "سلمى", "فاطمة"
    for (const QChar c : lettres)
        if (c.isLetterOrNumber() || c == '+' || c == '#')
            racine += c.toCaseFolded();
    while (racine.size() > 1 && racine.startsWith('0'))   // a spreadsheet takes the number of a card for an amount
        racine.remove(0, 1);
    return racine;
}

QStringList Uniformiser(QStringList colonne)
{
    for (qsizetype n = 1; n < colonne.size(); ++n)
        if (colonne[n].isEmpty())
            colonne[n] = colonne[n - 1];
    return colonne;
}

QStringList Remplacer(QStringList colonne, const QString& cherche, const QString& remplacant)
{
    std::ranges::replace(colonne, cherche, remplacant);
    return colonne;
}
}
