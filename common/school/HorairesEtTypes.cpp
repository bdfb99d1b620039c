#include "common/school/HorairesEtTypes.h"

#include "common/look/Couleurs.h"
#include "common/sessions/Temps.h"
#include "platform/Nombres.h"

namespace
{
QString Code(int jour, size_t ligne)
{
    return Position{jour, int(ligne) + 1}.Code();
}
}

void Seances::Enregistrer_Types_Seances(Base& base, const std::vector<TypeSeance>& types)
{
    base.Transaction([&] {
        const Lignes rangs = base.Lire(QStringLiteral("SELECT rowid FROM `TypeSeance` ORDER BY `Ref`, rowid LIMIT 10"));
        const bool seconde = base.Colonne_Existe(QStringLiteral("TypeSeance"), QStringLiteral("Couleur2"));   // an older file lacks it
        std::vector<QVariantList> anciennes, nouvelles;
        for (int t = 0; t < int(types.size()); ++t) {
            const TypeSeance& type = types[size_t(t)];
            QVariantList valeurs{t + 1, type.nom, type.libelle, Couleurs::Valeur(type.couleur), Nombres::Simple(type.coefficient)};
            if (seconde)
                valeurs << Couleurs::Valeur(type.couleur2);
            if (t < rangs.Nombre())
                anciennes.push_back(valeurs << rangs[t].Valeur(0));
            else
                nouvelles.push_back(valeurs);
        }
        QStringList colonnes{"Ref", "NomCourt", "Libellelong", "Couleur", "coefficient"};
        if (seconde)
            colonnes << "Couleur2";
        base.Ecrire_Tout(Base::Modification("TypeSeance", colonnes), anciennes);
        base.Ecrire_Tout(Base::Insertion("TypeSeance", colonnes), nouvelles);
    });
}

void Seances::Lire_Horaires(const Base& base, int jour, std::vector<Horaire>& horaires)
{
    QHash<QString, Horaire> lus;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT `Seance`, `Horaire1`, `Horaire2` FROM `Seances`")))
        lus[ligne.Texte(0)] = {ligne.Texte(1), ligne.Texte(2)};
    for (size_t l = 0; l < horaires.size(); ++l)
        horaires[l] = lus.value(Code(jour, l), horaires[l]);
}

void Seances::Enregistrer_Horaires(Base& base, int jour, const std::vector<Horaire>& horaires)
{
    base.Transaction([&] {
        for (size_t l = 0; l < horaires.size(); ++l) {
            const QVariantList valeurs{horaires[l].debut, horaires[l].fin, Code(jour, l)};
            if (base.Ecrire(QStringLiteral("UPDATE `Seances` SET `Horaire1`=?, `Horaire2`=? WHERE `Seance`=?"), valeurs) == 0)
                base.Ecrire(QStringLiteral("INSERT INTO `Seances` (`Horaire1`, `Horaire2`, `Seance`) VALUES (?, ?, ?)"), valeurs);
        }
    });
}

bool Seances::Verifier_Heure(const QString& texte)
{
    return Minutes(texte) && texte.size() > 2 && texte[2] == 'h';
}
