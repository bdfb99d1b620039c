#include "platform/Abreviation.h"

#include <QRegularExpression>

QString Abreger(const QString& texte, int lettres)
{
    static const QRegularExpression mot(R"((\p{L}[\p{L}\p{M}]*)\.?)");
    static const QString voyelles = QStringLiteral("aàâeéèêëiîïoôuùûüy");
    QString court;
    qsizetype fait = 0;
    for (const QRegularExpressionMatch& trouve : mot.globalMatch(texte)) {
        if (trouve.capturedLength(1) < lettres + 2)
            continue;
        QString debut = trouve.captured(1).left(lettres);
        while (debut.size() > 2 && voyelles.contains(debut.back(), Qt::CaseInsensitive))
            debut.chop(1);
        court += texte.mid(fait, trouve.capturedStart() - fait) + debut + '.';
        fait = trouve.capturedEnd();
    }
    return court + texte.mid(fait);
}

QStringList Abreger_Dans_L_Ordre(const QStringList& textes, const std::function<bool(const QStringList&)>& tiennent)
{
    QStringList dits = textes;
    // The longest form of one text that fits beside the others; its shortest when none does.
    const auto ajuster = [&](qsizetype rang) {
        for (int lettres = lettres_entieres + 1; lettres >= lettres_au_moins; --lettres) {
            const QString forme = lettres > lettres_entieres ? textes[rang] : Abreger(textes[rang], lettres);
            if (forme == dits[rang] && lettres <= lettres_entieres)
                continue;
            dits[rang] = forme;
            if (tiennent(dits))
                return true;
        }
        return false;
    };
    qsizetype rang = 0;
    while (rang < textes.size() && !ajuster(rang))
        ++rang;
    if (rang < textes.size())
        while (--rang >= 0)   // what was cut in vain
            ajuster(rang);
    return dits;
}

QString Tenir_Points(QString texte)
{
    static const QRegularExpression abrege(QStringLiteral("(\\p{Latin}[ \u00A0\u202F]?[.!?])"));
    return texte.replace(abrege, QStringLiteral("\\1\u200E"));
}
