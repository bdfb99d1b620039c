#include "exam/entry/OffreSaisie.h"

#include "common/school/Disponibilites.h"
#include "exam/editing/Occupation.h"
#include "exam/editing/Responsables.h"

#include <algorithm>

namespace Vodura
{
namespace
{
QStringList Noms_De(const Base& base, const char* table, const char* ordre)
{
    QStringList noms;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT `Nom` FROM `%1` ORDER BY %2").arg(QString::fromUtf8(table), ordre)))
        if (!ligne.Texte(0).trimmed().isEmpty())
            noms << ligne.Texte(0);
    noms.removeDuplicates();
    return noms;
}

// Gives how many went.
int Oter(QStringList& noms, const QSet<QString>& plies)
{
    return int(noms.removeIf([&](const QString& nom) { return plies.contains(Base::Plier(nom.trimmed())); }));
}
}

OffreSaisie::OffreSaisie(Contexte& contexte, const ExamensMontres& emploi, const std::optional<Position>& place, bool RefEns)
    : contexte(contexte), emploi(emploi), place(place.value_or(Position())), RefEns(RefEns)
{
}

OffreSaisie::Listes OffreSaisie::Remplir_Listes(const Options& options, const Creneau& horaire) const
{
    const Base& base = contexte.base;
    Listes listes;
    if (options.commune)
        listes.matieres = Noms_De(base, "Matière", "rowid");
    else if (emploi.vue.genre == Vue::Classe)   // a teacher and a room have no subjects until a class is chosen
        listes.matieres = Matieres_De(emploi.vue.nom, options);
    listes.enseignants = Noms_De(base, "Enseignant", "`Nom`");
    listes.salles = Noms_De(base, "Salle", "`Nom`");
    listes.classes = Noms_De(base, "Classe", "rowid");
    if (options.commune)
        return listes;

    listes.Nb = int(listes.enseignants.size());
    listes.NS = int(listes.salles.size());
    if (RefEns) {
        const auto refus = Masques::Lire_Tous(base, "Refus", emploi.vue.tranche, emploi.semaine.Jour(Semaine::jours));
        listes.enseignants.removeIf([&](const QString& nom) { return refus.value(Base::Plier(nom.trimmed())).Contient(place); });
    }
    // The edited exam counts too: the boxes show its people and rooms whatever is offered.
    const Occupation occupation(contexte, emploi);
    const Moment quand{place.jour, horaire, 0, emploi.Date(emploi.Semn(), place.jour)};
    *listes.Nb -= Oter(listes.enseignants, occupation.Pris(Semestre::Enseignant, quand));
    *listes.NS -= Oter(listes.salles, occupation.Pris(Semestre::Salle, quand));
    return listes;
}

QStringList OffreSaisie::Matieres_De(const QString& classe, const Options& options) const
{
    return Matieres_Enseignees(contexte.base, classe, options.annuel || options.commune ? 0 : emploi.vue.tranche);
}

// An exam that is entered among a teacher's responsibilities names him, or it would leave his grid at once.
QString OffreSaisie::Responsables_De(const QString& matiere, const QString& classe, const Options& options) const
{
    const Vue& vue = emploi.vue;
    const QString lui = vue.nom.trimmed();
    QStringList noms
        = Enseignants_Matiere(contexte.base, matiere, vue.genre == Vue::Classe ? vue.nom : classe, options.annuel ? 0 : vue.tranche)
              .split('\\', Qt::SkipEmptyParts);
    if (vue.genre == Vue::Enseignant && vue.OpResp && !matiere.isEmpty() && !noms.contains(lui, Qt::CaseInsensitive))
        noms << lui;
    return noms.join('\\');
}

QStringList OffreSaisie::Classes_Seance() const
{
    QStringList classes;
    for (const Examen& examen : emploi.brouillon.Examens(place))
        classes << examen.seine.Nom_Classe();
    return classes;
}

ChargeEnseignant::Depassement OffreSaisie::Charge_Depassee(const QString& enseignant) const
{
    if (enseignant.isEmpty())
        return ChargeEnseignant::Aucun;
    return ChargeEnseignant(contexte, emploi.Types()).Depasse_Charge(enseignant, emploi.vue.tranche);
}
}
