#include "timetable/loads/Pedagogie.h"

#include "common/sessions/TypesSeance.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

namespace
{
const QString choisis = QStringLiteral("`Pédagogie` WHERE `Enseignant` = ? AND `TypeS` = ? AND `Tranche` IN (0, ?)");

QVariantList Valeurs(const Pedagogie::Choix& choix)
{
    return {choix.enseignant.trimmed(), choix.type, choix.tranche};
}

Supplement Lire_Supplement(const Ligne& ligne)
{
    return {
        .type = ligne.Entier("TypeS"),
        .tranche = ligne.Entier("Tranche"),
        .charge = ligne.Reel("Charge"),
        .classe = ligne.Nulle("Classe") ? QStringLiteral("Rien") : ligne.Texte("Classe"),
        .titre = ligne.Texte("Titre"),
        .coordi1 = ligne.Texte("Coordi1"),
        .coordi2 = ligne.Texte("Coordi2"),
    };
}

// A text that is bound as NULL would come back as the class "Rien".
QString Non_Nul(const QString& texte)
{
    return texte.isNull() ? QStringLiteral("") : texte;
}
}

QHash<QString, Supplements> Pedagogie::Lire_Tout(const Base& base)
{
    QHash<QString, Supplements> tous;
    for (const Ligne& ligne : base.Lire("SELECT * FROM `Pédagogie` WHERE `TypeS` BETWEEN 1 AND ? ORDER BY rowid", {TypesSeance::nombre}))
        tous[Base::Plier(ligne.Texte("Enseignant").trimmed())].push_back(Lire_Supplement(ligne));
    return tous;
}

Supplements Pedagogie::Lire(const Base& base, const Choix& choix)
{
    Supplements lus;
    for (const Ligne& ligne : base.Lire("SELECT * FROM " + choisis + " ORDER BY rowid", Valeurs(choix))) {
        lus.push_back(Lire_Supplement(ligne));
        lus.back().classe = ligne.Texte("Classe");
    }
    return lus;
}

void Pedagogie::Enregistrer_Pedagogie(Base& base, const Choix& choix, const Supplements& lus, const Supplements& nouveaux)
{
    std::vector<QVariantList> lignes;
    for (const Supplement& s : nouveaux)
        lignes.push_back({choix.enseignant.trimmed(), s.tranche, Nombres::Simple(s.charge), choix.type, s.coordi1, s.coordi2, s.titre,
            Non_Nul(s.classe)});
    base.Transaction([&] {
        if (Lire(base, choix) != lus)
            throw Erreur(Traduit("Un autre poste a modifié ces charges. Rien n'est enregistré : « Annuler » montre les siennes."));
        base.Ecrire("DELETE FROM " + choisis, Valeurs(choix));
        base.Ecrire_Tout("INSERT INTO `Pédagogie` (`Enseignant`, `Tranche`, `Charge`, `TypeS`, `Coordi1`, `Coordi2`, `Titre`, `Classe`) "
                         "VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
            lignes);
    });
}
