#pragma once

#include <QListView>
#include <QStringListModel>

#include <functional>

// The lines of a report on screen. What tabs divide stands in columns, each as wide as its texts; they mirror in Arabic.
class VueRapport : public QListView
{
    Q_OBJECT

public:
    VueRapport();

    QStringList Lignes() const { return modele.stringList(); }
    void Montrer(const QStringList& lignes);
    void Ajouter(const QStringList& lignes);   // and the last one comes into sight
    void Aller_A(int rang);                    // chosen, and at the top

    std::function<bool(const QString&)> grasse;

private:
    class Peintre;

    void Mesurer(const QStringList& lignes);

    QStringListModel modele;
    std::vector<int> largeurs;   // of the columns, pixels
    int plus_longue = 0;         // of the lines that stand outside the columns
};
