#pragma once

#include "common/run/Contexte.h"

#include <QHash>

// Both ways between the stored names and those that an Arabic window shows. A name that several records share is not used.
class NomsArabes
{
public:
    void Lire(const Contexte& contexte);
    QString Montrer(const QString& stocke, Noms::Genre genre) const;
    QStringList Montrer(QStringList stockes, Noms::Genre genre) const;
    QString Comprendre(const QString& montre, Noms::Genre genre) const;

private:
    std::map<Noms::Genre, QHash<QString, QString>> stockes, arabes;
};
