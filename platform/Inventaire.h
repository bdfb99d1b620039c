#pragma once

#include <QMap>
#include <QString>

// Tells which files the user has changed since a program made them, by the sums that they had then. Comparing with a new one could
// not tell: two workbooks of the same content differ in their bytes.
class Inventaire
{
public:
    // `fichier` keeps the sums, in the form of sha256sum. While there is none, `ancien` is read.
    explicit Inventaire(const QString& fichier, const QString& ancien = {});

    static QString Calculer(const QString& chemin);   // of a file that exists; throws Erreur

    QString Somme(const QString& nom) const { return sommes.value(nom); }   // "" for one that was not noted
    void Noter(const QString& nom, const QString& somme);
    void Enregistrer() const;   // when something was noted

private:
    const QString fichier;
    QMap<QString, QString> sommes;
    bool change = false;
};
