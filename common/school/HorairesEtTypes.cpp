#include "common/school/HorairesEtTypes.h"

#include "common/sessions/Temps.h"

namespace
{
QString Code(int jour, size_t ligne)
{
    return Position{jour, int(ligne) + 1}.Code();
}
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

Creneau Seances::Rangee_Suivante(const Creneau& derniere, const std::optional<int>& apres_midi, int duree)
{
    const int libre = derniere.fin();
    return {apres_midi && libre < *apres_midi && *apres_midi < libre + duree ? *apres_midi : libre, duree};
}

int Seances::Horaire_Du_Semestre(int tranche)
{
    return tranche >= 1 && tranche <= 6 ? tranche : 1;
}

QString Seances::Heure_Ecrite(const QString& tapee)
{
    const std::optional<int> minutes = Minutes(tapee);
    return minutes ? Texte_Heure(*minutes) : tapee;
}
