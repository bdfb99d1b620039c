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

QString Tenir_Points(QString texte)
{
    static const QRegularExpression abrege(QStringLiteral("(\\p{Latin}\\.)"));
    return texte.replace(abrege, QStringLiteral("\\1\u200E"));
}
