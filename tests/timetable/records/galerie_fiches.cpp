// A picture of an editor over a small school: galerie_fiches <French|Arabic|English> <caption or table> <picture.png> [grid]

#include "common/run/Cles.h"
#include "controls/look/Apparence.h"
#include "tests/Banc.h"
#include "tests/school/Ecole.h"
#include "timetable/records/EditeurFiche.h"
#include "timetable/records/EditeurTable.h"

#include <QApplication>
#include <QTimer>

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() < 4)
        return std::fputs("galerie_fiches <French|Arabic|English> <caption or table> <picture.png> [grid]\n", stderr), 2;
    Banc banc;
    Contexte contexte;
    contexte.reglages.Ecrire(Cles::Langue, arguments[1]);
    banc.Ouvrir(contexte);
    Ecole().Remplir(contexte.base);
    Appliquer_Apparence(application, contexte.textes.langue);
    std::unique_ptr<QWidget> fenetre;
    if (arguments.size() > 4)
        fenetre = std::make_unique<EditeurTable>(contexte, arguments[2]);
    else
        fenetre = std::make_unique<EditeurFiche>(contexte, arguments[2]);
    fenetre->resize(1366, 644);
    fenetre->show();
    QTimer::singleShot(500, [&] {
        fenetre->grab().save(arguments[3]);
        QApplication::quit();
    });
    return application.exec();
}
