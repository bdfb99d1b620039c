#include "convocation/questionnaire/Matieres.h"

#include "common/sessions/Seine.h"
#include "common/sessions/Temps.h"
#include "common/tables/Schema.h"

namespace Convocation
{
namespace
{
// A row for each part of each session. The table is this run's own: another station's rows cannot get among them.
void Construire_DidoJour(Base& base, const QString& classe, int tranche)
{
    const QString sql = "SELECT " + ColonnesSeance::Liste() + " FROM `Emplois` WHERE `Classe`=? AND `Tranche`=? ORDER BY `Debut`";
    std::vector<QVariantList> parts;
    for (const Ligne& ligne : base.Lire(sql, {classe, tranche})) {
        const Seine seine = ColonnesSeance::Lire(ligne);
        const std::optional<Creneau> heures = seine.Horaire();
        const QString horaire = heures ? Texte_Minutes(heures->debut) + " - " + Texte_Minutes(heures->fin()) : QString();
        for (int bloc = 0; bloc < Seine::blocs && !seine.Matiere().trimmed().isEmpty(); ++bloc)
            if (!seine.Matiere(bloc).trimmed().isEmpty())
                parts.push_back(
                    {horaire, seine.Texte_Enseignants(bloc).replace('/', '\\'), seine.Matiere(bloc), QString(""), seine.Salle(bloc)});
    }
    Schema::Table_De_Travail(base, "planjour", std::move(parts));
}
}

QStringList Lister_Classes(const Base& base)
{
    QStringList classes;
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM `Classe` ORDER BY rowid"))
        classes << ligne.Texte("Nom");
    return classes;
}

QStringList Lister_Matieres_Classe(Base& base, const QString& classe, int tranche)
{
    Construire_DidoJour(base, classe, tranche);
    QStringList matieres;
    for (const Ligne& ligne : base.Lire("SELECT DISTINCT `Matiere` FROM `planjour`"))
        matieres << ligne.Texte("Matiere");
    std::ranges::sort(matieres, [](const QString& a, const QString& b) { return QString::localeAwareCompare(a, b) < 0; });
    return matieres;
}

QStringList Lire_Matieres(const QStringList& lignes)
{
    return lignes.mid(0, lignes.size() / questions_par_matiere);
}
}
