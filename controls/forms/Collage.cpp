#include "controls/forms/Collage.h"

#include <QRegularExpression>

std::vector<QStringList> Collage::Lire(const QString& texte, const QString& separateurs)
{
    QStringList lignes = QString(texte).replace("\r\n", "\n").replace('\r', '\n').split('\n');
    if (lignes.last().isEmpty())
        lignes.removeLast();
    std::vector<QStringList> lues;
    for (QString& ligne : lignes) {
        for (const QChar separateur : separateurs)
            ligne.replace(separateur, '\n');
        lues.push_back(ligne.split('\n'));
    }
    return lues;
}

QString Collage::Ecrire(const std::vector<QStringList>& lignes)
{
    static const QRegularExpression coupure(QStringLiteral("[\t\r\n]+"));
    QString texte;
    for (const QStringList& ligne : lignes) {
        for (QString cellule : ligne)
            texte += cellule.replace(coupure, " ") + '\t';
        texte += "\r\n";
    }
    return texte;
}
