#include "timetable/loads/Pedagogie.h"

#include "common/school/Calendrier.h"
#include "common/sessions/TypesSeance.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

namespace
{
// The whole semester first, then Ramadan in it and its other parts: a project that is entered in one of them goes on through all.
std::vector<int> Periodes(const std::vector<Calendrier::Tranche>& tranches, int numero)
{
    const int semestre = Calendrier::Semestre_Entier(tranches, Calendrier::Semestre_Autour(tranches, numero));
    std::vector<int> periodes{semestre};
    for (const Calendrier::Tranche& t : tranches)
        if (t.Ident != semestre && Calendrier::Meme_Semestre(tranches, t.Ident, semestre))
            periodes.push_back(t.Ident);
    return periodes;
}

QString Choisis(const Base& base, const Pedagogie::Choix& choix)
{
    QString numeros = "0";
    for (const int periode : Periodes(Calendrier::Tranches(base), choix.tranche))
        numeros += ", " + QString::number(periode);
    return "`Pédagogie` WHERE `Enseignant` = ? AND `TypeS` = ? AND `Tranche` IN (" + numeros + ')';
}

QVariantList Valeurs(const Pedagogie::Choix& choix)
{
    return {choix.enseignant.trimmed(), choix.type};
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
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
    QHash<QString, Supplements> tous;
    for (const Ligne& ligne : base.Lire("SELECT * FROM `Pédagogie` WHERE `TypeS` BETWEEN 1 AND ? ORDER BY rowid", {TypesSeance::nombre})) {
        Supplement supplement = Lire_Supplement(ligne);
        supplement.periodes = Periodes(tranches, supplement.tranche);
        tous[Base::Plier(ligne.Texte("Enseignant").trimmed())].push_back(supplement);
    }
    return tous;
}

Supplements Pedagogie::Lire(const Base& base, const Choix& choix)
{
    Supplements lus;
    for (const Ligne& ligne : base.Lire("SELECT * FROM " + Choisis(base, choix) + " ORDER BY rowid", Valeurs(choix))) {
        lus.push_back(Lire_Supplement(ligne));
        lus.back().classe = ligne.Texte("Classe");
    }
    return lus;
}

void Pedagogie::Enregistrer_Pedagogie(Base& base, const Choix& choix, const Supplements& lus, const Supplements& nouveaux)
{
    const int semestre = Periodes(Calendrier::Tranches(base), choix.tranche)[0];   // Ramadan may be deleted once it is over
    std::vector<QVariantList> lignes;
    for (const Supplement& s : nouveaux)
        lignes.push_back({choix.enseignant.trimmed(), s.tranche == 0 ? 0 : semestre, Nombres::Simple(s.charge), choix.type, s.coordi1,
            s.coordi2, s.titre, Non_Nul(s.classe)});
    base.Transaction([&] {
        if (Lire(base, choix) != lus)
            throw Erreur(Traduit("Un autre poste a modifié ces charges. Rien n'est enregistré : « Annuler » montre les siennes."));
        base.Ecrire("DELETE FROM " + Choisis(base, choix), Valeurs(choix));
        base.Ecrire_Tout("INSERT INTO `Pédagogie` (`Enseignant`, `Tranche`, `Charge`, `TypeS`, `Coordi1`, `Coordi2`, `Titre`, `Classe`) "
                         "VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
            lignes);
    });
}
