#include "platform/Nombres.h"

#include "platform/Traduction.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <numeric>

int Nombres::Arrondir(double valeur)
{
    return std::isnan(valeur) ? 0 : static_cast<int>(std::clamp<double>(std::nearbyint(valeur), INT_MIN, INT_MAX));
}

double Nombres::Valeur(const QString& texte)
{
    // Most stored numbers are a few digits, and reading decimals is slow.
    if (texte.size() <= 6 && std::ranges::all_of(texte, [](QChar c) { return c >= '0' && c <= '9'; }))
        return std::accumulate(texte.begin(), texte.end(), 0, [](int somme, QChar c) { return 10 * somme + (c.unicode() - '0'); });
    const QString t = texte.trimmed();
    qsizetype fin = 0;
    bool virgule = false;
    if (fin < t.size() && (t[fin] == '-' || t[fin] == '+'))
        ++fin;
    for (; fin < t.size(); ++fin) {
        const QChar c = t[fin];
        if ((c == '.' || c == ',') && !virgule)
            virgule = true;
        else if (c < '0' || c > '9')
            break;
    }
    return fin == 0 ? 0 : t.left(fin).replace(',', '.').toDouble();
}

QString Nombres::Tape(QString texte)
{
    // What these keys give in an Arabic layout, and in a French one with Shift held or let go too soon. Not "'": the key of 4 gives it,
    // too.
    static constexpr QStringView signes = u"\u0629\u0648\u0632?;";
    bool apres_chiffre = false;   // elsewhere a letter is one of a word
    for (QChar& signe : texte) {
        const bool chiffre = signe.isDigit();
        if (chiffre)
            signe = QChar(u'0' + signe.digitValue());
        else if (QStringView(u",\u060C\u066B").contains(signe) || (apres_chiffre && signes.contains(signe)))
            signe = u'.';
        apres_chiffre = chiffre;
    }
    return texte;
}

int Nombres::Entier(const QString& texte)
{
    return Arrondir(Valeur(texte));
}

QString Nombres::Texte(double valeur)
{
    if (std::abs(valeur) < 1e6 && valeur == std::trunc(valeur))
        return QString::number(int(valeur));
    if (std::abs(valeur) >= 1e4 || valeur * 1000 != std::trunc(valeur * 1000))
        return QString::number(valeur, 'g', 7);
    // Most hours and fees: the same, and much faster.
    const int milliemes = int(std::abs(valeur) * 1000), reste = milliemes % 1000;
    QString texte = (valeur < 0 ? "-" : "") + QString::number(milliemes / 1000) + '.';
    for (const int chiffre : {reste / 100, reste / 10 % 10, reste % 10})
        texte += QChar('0' + chiffre);
    while (texte.endsWith('0'))
        texte.chop(1);
    return texte;
}

QString Nombres::Montrer(double valeur)
{
    return Montrer(Texte(valeur));
}

QString Nombres::Montrer(QString nombre)
{
    const QString signe = Traduit(",");
    return nombre.replace(signe == "," ? '.' : ',', signe);
}

double Nombres::Simple(double valeur)
{
    // What Texte writes of most hours and fees, without the way through a text; no -0.
    const double milliemes = std::abs(valeur) < 1e4 ? valeur * 1000 : std::round(valeur * 1000);
    return milliemes == std::trunc(milliemes) ? milliemes / 1000 + 0.0 : Texte(valeur).toDouble();
}

bool Nombres::Vrai(const QString& texte)
{
    const QString t = texte.trimmed();
    return t.compare(u"True", Qt::CaseInsensitive) == 0 || t.compare(u"Vrai", Qt::CaseInsensitive) == 0 || Valeur(t) != 0;
}
