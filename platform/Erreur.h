#pragma once

#include <QString>

#include <stdexcept>

// A failure that the user must hear of. Thrown below the window, shown by the window.
class Erreur : public std::runtime_error
{
public:
    explicit Erreur(const QString& texte) : std::runtime_error(texte.toStdString()) {}
    QString Texte() const { return QString::fromUtf8(what()); }
};
