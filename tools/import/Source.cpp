#include "tools/import/Source.h"

#include "common/sessions/Temps.h"
#include "common/tables/TableLue.h"

#include <QFileInfo>
#include <QLocale>
#include <QRegularExpression>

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

// The month that a word means in one of our languages, also cut short; 0 if it is none, or may be two.
int Mois(const QString& mot)
{
    QSet<int> possibles;
    for (int mois = 1; mois <= 12; ++mois)
        for (const Langue langue : {Langue::Francais, Langue::Arabe, Langue::Anglais})
            if (Racine(Traduire_Mois(QLocale(QLocale::French).standaloneMonthName(mois), langue)).startsWith(Racine(mot)))
                possibles.insert(mois);
    return possibles.size() == 1 ? *possibles.begin() : 0;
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
    // Lists have marks for the order of Arabic signs or the end of a line, which nobody types who looks for a card or a name. Two of them
    // shape letters.
    const auto invisible
        = [](QChar signe) { return signe.category() == QChar::Other_Format && signe != QChar(0x200C) && signe != QChar(0x200D); };
    const QString texte = QString(brut).replace("\r\n", "\n").replace('\r', '\n').removeIf(invisible);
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
    static constexpr std::pair<QChar, QChar> paires[]{{u'"', u'"'}, {u'\'', u'\''}, {u'«', u'»'}, {u'“', u'”'}};
    const QString nette = valeur.trimmed();
    if (nette.size() < 2 || std::ranges::count(paires, std::pair(nette.front(), nette.back())) == 0)
        return valeur;
    QString dedans = nette.mid(1, nette.size() - 2);
    return nette.front() == '"' ? dedans.replace("\"\"", "\"") : dedans;
}

QDate Date_Ecrite(const QString& texte, bool mois_d_abord)
{
    static const QRegularExpression nombre("^\\d{5}$"),
        date("^(\\p{L}+\\.?,? )?(?<a>\\d{1,4})(er)?[ ./-]+(?<mois>\\d{1,2}|\\p{L}{3,})\\.?[ ./-]+(?<b>\\d{1,4})( 0?0:00(:00)?)?$");
    const QString nette = Champs::En_Chiffres(texte.simplified());
    if (nette.contains(nombre))
        return QDate(1899, 12, 30).addDays(nette.toInt());
    const QRegularExpressionMatch trouvee = date.match(nette);
    if (!trouvee.hasMatch())
        return {};
    QString jour = trouvee.captured("a"), an = trouvee.captured("b"), mois = trouvee.captured("mois");
    if (jour.size() == 4)
        std::swap(jour, an);
    else if (mois_d_abord && mois[0].isDigit())
        std::swap(jour, mois);
    int annee = an.toInt();
    if (an.size() == 2)   // next year's too, but no birthday of the next century
        annee += annee > QDate::currentDate().year() % 100 + 10 ? 1900 : 2000;
    return annee < 1900 ? QDate() : QDate(annee, mois[0].isDigit() ? mois.toInt() : Mois(mois), jour.toInt());
}

bool Mois_D_Abord(const QStringList& dates)
{
    static const QRegularExpression chiffres("^(\\d{1,2})[./-](\\d{1,2})[./-]\\d{2,4}\\b");
    int lues = 0, anglaises = 0;
    for (const QString& date : dates)
        if (const QRegularExpressionMatch trouvee = chiffres.match(Champs::En_Chiffres(date.simplified())); trouvee.hasMatch()) {
            if (trouvee.captured(1).toInt() > 12)
                return false;
            ++lues;
            anglaises += trouvee.captured(2).toInt() > 12;
        }
    return 3 * anglaises > lues;   // one alone is a slip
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
