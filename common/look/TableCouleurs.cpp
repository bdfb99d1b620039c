#include "common/look/TableCouleurs.h"

#include "platform/Erreur.h"
#include "platform/Fichiers.h"

#include <QRandomGenerator>

namespace
{
// A file of fields repeats its colours from the third on; one of numbers must tell them all.
bool Est_Entiere(const QString& chemin)
{
    const QByteArrayList lignes = Fichiers::Lire(chemin).trimmed().split('\n');
    return lignes.size() >= (lignes[0].contains('\t') ? 3 : Palette::nombre);
}
}

bool TableCouleurs::Charger_Palette(const QString& chemin)
{
    courante.clear();
    Palette palette;
    try {
        if (!Est_Entiere(chemin))
            return false;
        palette.Charger_Palette(chemin);
    } catch (const Erreur&) {
        return false;
    }
    for (int i = 0; i < Palette::nombre; ++i)
        Table_Couleurs[size_t(i)] = palette[i];
    courante = chemin;
    return true;
}

void TableCouleurs::Tirer()
{
    QRandomGenerator hasard(1);   // the same colours each time: sheets of two days hang side by side
    const auto part = [&] { return std::min(hasard.bounded(256) + (Pastel ? 175 : 0), 255); };
    if (courante.isEmpty())
        for (QRgb& couleur : Table_Couleurs)
            couleur = qRgb(part(), part(), part());
}

QString TableCouleurs::Nom_Palette() const
{
    return Fichiers::Nom_Fichier(courante);
}
