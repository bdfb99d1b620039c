#include "timetable/parameters/Classes.h"

std::optional<Classes::Categorie> Classes::Lire_Categorie(const Base& base, const QString& nom)
{
    if (nom.trimmed().isEmpty())
        return {};
    const Lignes lignes
        = base.Lire(QStringLiteral("SELECT `Département`, `Chaire`, `Année` FROM `CatClasse` WHERE `Nom`=?"), {nom.trimmed()});
    if (lignes.Vide())
        return {};
    return Categorie{lignes[0].Texte(0), lignes[0].Texte(1), lignes[0].Texte(2)};
}

QString Classes::Nom_Suivant(const Base& base, const QString& categorie)
{
    const QString debut = categorie.trimmed();
    int numero = debut.isEmpty() ? 0 : base.Lire(QStringLiteral("SELECT count(*) FROM `Classe` WHERE `Categorie`=?"), {debut})[0].Entier(0);
    QString nom;
    do
        nom = debut + QStringLiteral("%1").arg(++numero, 2, 10, QChar('0'));
    while (!base.Lire(QStringLiteral("SELECT 1 FROM `Classe` WHERE `Nom`=?"), {nom}).Vide());
    return nom;
}
