#include "platform/Nombres.h"

#include <algorithm>
#include <climits>
#include <cmath>

int Nombres::Arrondir(double valeur)
{
    return std::isnan(valeur) ? 0 : static_cast<int>(std::clamp<double>(std::nearbyint(valeur), INT_MIN, INT_MAX));
}

double Nombres::Valeur(const QString& texte)
{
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
    return t.left(fin).replace(',', '.').toDouble();
}

int Nombres::Entier(const QString& texte)
{
    return Arrondir(Valeur(texte));
}

QString Nombres::Texte(double valeur)
{
    return QString::number(valeur, 'g', 7);
}

double Nombres::Simple(double valeur)
{
    return Texte(valeur).toDouble();
}

bool Nombres::Vrai(const QString& texte)
{
    const QString t = texte.trimmed();
    return t.compare(u"True", Qt::CaseInsensitive) == 0 || t.compare(u"Vrai", Qt::CaseInsensitive) == 0 || Valeur(t) != 0;
}
