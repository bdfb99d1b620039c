#include "common/output/Filigrane.h"

#include <QCryptographicHash>
#include <QFile>
#include <QRegularExpression>

#include <algorithm>

namespace
{
constexpr int plus_long = 1 << 14;
}

void Filigrane::Noter(const QString& fichier, const QString& mot)
{
    QFile pdf(fichier);
    if (!mot.isEmpty() && fichier.endsWith(".pdf", Qt::CaseInsensitive) && pdf.open(QIODevice::Append))
        pdf.write("\n%" + mot.toLatin1() + '\n');
}

QString Filigrane::Lire(const QString& fichier)
{
    QFile pdf(fichier);
    if (!pdf.open(QIODevice::ReadOnly))
        return {};
    pdf.seek(std::max<qint64>(0, pdf.size() - plus_long));
    static const QRegularExpression dernier(R"(%%EOF\s+%(\S+)\s*$)");
    return dernier.match(QString::fromLatin1(pdf.readAll())).captured(1);
}

QString Filigrane::De_L_Emploi(const Semestre& semestre, const QString& enseignant)
{
    QStringList seances;
    for (const int ligne : semestre.De(Semestre::Enseignant, enseignant)) {
        Seine seine = semestre.Lire(ligne);
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            if (!seine.Enseignant_Du_Bloc(bloc, enseignant))   // his week doesn't show what other groups have
                seine.Poser_Bloc(bloc, {});
        QStringList textes{semestre[ligne].classe, semestre[ligne].position.Code()};
        for (int texte = 0; texte < Seine::nombre; ++texte)
            textes << seine[texte];
        seances << textes.join('\t');
    }
    seances.sort();
    const QByteArray somme = QCryptographicHash::hash(seances.join('\n').toUtf8(), QCryptographicHash::Sha1).toHex();
    return QStringLiteral("Emploi/%1/%2").arg(semestre.Tranche()).arg(QString::fromLatin1(somme));
}
