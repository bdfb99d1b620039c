#pragma once

#include "platform/Erreur.h"

#include <QStringList>

#include <functional>
#include <vector>

// One line of a template's source, after its loops, conditions, values and styles have been worked out.
struct Ordre
{
    struct Mot
    {
        QString texte;
        bool cite = false;   // it stood in quotes
    };

    std::vector<Mot> mots;
    QString lieu;   // "file:line"

    const QString& operator[](size_t rang) const;   // an Erreur when the line is shorter
    double Nombre(size_t rang) const;
    bool Dit(const QString& mot) const;
};

// The source of a template, as README.md describes it.
class Source
{
public:
    Source(const QString& styles, const QString& fichier);

    QStringList Variantes() const { return variantes; }   // "" for the name alone
    bool Bilingue() const;
    std::vector<Ordre> Derouler(const QString& variante, bool arabe) const;

    struct Ligne
    {
        QString texte, lieu;
    };

private:
    std::vector<Ligne> lignes;
    QStringList variantes{QString()};
};

// A failure is told with the place of the order that caused it.
void Suivre(const std::vector<Ordre>& ordres, const std::function<void(const Ordre&)>& executer);
