#include "controls/output/Serie.h"
#include "tests/school/Mesure.h"
#include "tests/timetable/proposals/PostePlan.h"
#include "timetable/assignment/Affecteur.h"

namespace
{
// All classes from an empty semester, proposed and stored under the progress window. Every teacher wishes every place:
// the plans are placed nearly whole, and so the most is written.
double Generer(Chantier& chantier)
{
    Contexte& contexte = chantier.contexte;
    Base& base = contexte.base;
    base.Ecrire("DELETE FROM Souhaits");
    base.Ecrire("INSERT INTO Souhaits (Nom, Tranche, Lundi, Mardi, Mercredi, Jeudi, Vendredi, Samedi) "
                "SELECT Nom, 1, 1023, 1023, 1023, 1023, 1023, 1023 FROM Enseignant");
    QStringList classes;
    for (const Ligne& ligne : base.Lire("SELECT Nom FROM Classe"))
        classes << ligne.Texte(0);

    const auto generer = [&] {
        PostePlan poste(contexte);
        EmploiMontre& emploi = poste.emploi;
        Affecteur affecteur(contexte, poste.conflits, emploi.vue, emploi.grille, emploi.semaine);
        int placees = 0;
        const Serie::Bilan bilan = Serie::Pour_Chacun(contexte, nullptr, {}, Semestre::Classe, classes, [&](const QString& nom) {
            placees += poste.propositions.Generer(emploi, nom, {}, [&] { affecteur.Affecter_Salles(); }).nouvelles;
        });
        if (!bilan.Complet() || placees < 10 * classes.size())
            throw Erreur(QStringLiteral("Only %1 sessions were placed").arg(placees));
    };
    return chantier.Rapport(
        generer, [&] { base.Ecrire("DELETE FROM Emplois WHERE Tranche = 1"); }, 3);
}

const Mesure ligne("proposals", Generer);
}
