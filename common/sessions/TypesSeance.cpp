#include "common/sessions/TypesSeance.h"

#include "common/look/Couleurs.h"
#include "platform/Traduction.h"

namespace
{
constexpr QRgb couleurs[] = {qRgb(0, 0, 0), qRgb(255, 5, 0), qRgb(0, 255, 0), qRgb(125, 125, 125), qRgb(0, 0, 255), qRgb(25, 126, 0),
    qRgb(125, 226, 100), qRgb(125, 126, 100), qRgb(125, 126, 80), qRgb(125, 126, 50), qRgb(50, 126, 0)};
constexpr QRgb couleurs2[] = {qRgb(125, 125, 125), qRgb(255, 141, 138), qRgb(164, 255, 164), qRgb(185, 185, 185), qRgb(255, 204, 255),
    qRgb(179, 179, 255), qRgb(241, 250, 180), qRgb(191, 255, 251), qRgb(186, 187, 149), qRgb(181, 184, 75), qRgb(77, 191, 0)};
}

TypesSeance::TypesSeance()
{
    for (size_t i = 0; i < types.size(); ++i) {
        types[i].couleur = couleurs[i];
        types[i].couleur2 = couleurs2[i];
    }
}

TypesSeance TypesSeance::Lire(const Base& base)
{
    TypesSeance resultat;
    // The first row of a number counts.
    const Lignes lignes
        = base.Lire(QStringLiteral("SELECT * FROM `TypeSeance` WHERE `Ref` BETWEEN 1 AND %1 ORDER BY rowid DESC").arg(nombre));
    const QString seconde = QStringLiteral("Couleur2");
    for (const Ligne& ligne : lignes) {
        const int numero = ligne.Entier(QStringLiteral("Ref"));
        resultat.lus = std::max(resultat.lus, numero);
        TypeSeance& type = resultat.types[size_t(numero)];
        type.nom = ligne.Texte(QStringLiteral("NomCourt"));
        type.libelle = ligne.Texte(QStringLiteral("Libellelong"));
        type.coefficient = ligne.Reel(QStringLiteral("coefficient"));
        if (!ligne.Nulle(QStringLiteral("Couleur")))
            type.couleur = Couleurs::De_Valeur(ligne.Entier(QStringLiteral("Couleur")));
        if (!ligne.Nulle(seconde))
            type.couleur2 = Couleurs::De_Valeur(ligne.Entier(seconde));
    }
    return resultat;
}

int TypesSeance::Numero(const QString& nom) const
{
    int tape = 0;   // "tp" is TP, unless another one is called so
    for (int i = lus; i >= 1 && !nom.isEmpty(); --i)
        if (types[size_t(i)].nom == nom)
            return i;
        else if (Base::Egaux(types[size_t(i)].nom, nom))
            tape = i;
    return tape;
}

TypesSeance TypesSeance::Traduits() const
{
    TypesSeance traduits = *this;
    for (TypeSeance& type : traduits.types) {
        type.nom = Traduit(type.nom);
        type.libelle = Traduit(type.libelle);
    }
    return traduits;
}
