#pragma once

#include "common/run/Contexte.h"
#include "common/sessions/TypesSeance.h"

#include <QHash>

// What the lists of both windows offer. Each call reads the tables as they are now; names come in the order of the alphabet.
namespace Etudes
{
QStringList Noms_De(const Base& base, const QString& table);          // the column `Nom`, each once
QStringList Classes_De(const Base& base, const QString& categorie);   // in stored order

// Both ways between the stored names and those that an Arabic window shows. A name that several records share is not used.
class NomsMontres
{
public:
    void Lire(const Contexte& contexte);
    QString Montrer(const QString& stocke, Noms::Genre genre) const;
    QStringList Montrer(QStringList stockes, Noms::Genre genre) const;
    QString Comprendre(const QString& montre, Noms::Genre genre) const;

private:
    std::map<Noms::Genre, QHash<QString, QString>> stockes, arabes;
};

// The values that suit a column of the grid. With `specialite`, only the teachers who can teach that subject.
QStringList Remplir_Liste_Edition(const Base& base, int colonne, const TypesSeance& types, const std::optional<QString>& specialite);
}
