// Draws the session entry dialog as it opens in a school: image_saisie <French|Arabic|English> <picture.png> [controls to click…]

#include "common/run/Cles.h"
#include "controls/look/Apparence.h"
#include "tests/school/Ecole.h"
#include "tests/school/Poste.h"
#include "timetable/entry/XSaisie.h"

#include <QAbstractButton>
#include <QApplication>
#include <QTimer>

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    Banc banc;
    Reglages().Ecrire(Cles::Langue, arguments.value(1, "French"));
    Poste poste(banc);
    auto& [contexte, vues, conflits, grille, semaine] = poste;
    Appliquer_Apparence(application, contexte.textes.langue);
    Ecole().Remplir(contexte.base);

    DemandeSaisie demande;
    demande.vue = {Vue::Classe, contexte.semestres.Lire(contexte.base, 1)->Seances().front().classe};
    demande.grille = grille;
    vues.Afficher_Emploi(demande.vue, {}, grille, semaine);
    // A session with groups shows most.
    for (int jour = 1; jour <= 6 && !demande.position; ++jour)
        for (int rangee = 1; rangee <= 5 && !demande.position; ++rangee)
            if (semaine[{jour, rangee}].seine.Forme().code == CodeSemaine::Deux_Groupes)
                demande.position = Position{jour, rangee};

    OffreSaisie offre(contexte, conflits);
    XSaisie dialogue(contexte, offre, demande, semaine);
    dialogue.show();
    for (const QString& nom : arguments.mid(3))
        dialogue.findChild<QAbstractButton*>(nom)->click();
    QTimer::singleShot(500, [&] {
        dialogue.grab().save(arguments.value(2, "saisie.png"));
        application.quit();
    });
    return application.exec();
}
