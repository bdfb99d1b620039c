// The main program of the suite.

#include "controls/Messages.h"
#include "timetable/main/Demarrage.h"
#include "timetable/main/MainFrm.h"

#include <QApplication>

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    Contexte contexte;
    if (!Messages::Proteger(nullptr, [&] { Demarrage::Ouvrir(contexte); }))
        return 1;
    MainFrm fenetre(contexte);
    fenetre.show();
    return application.exec();
}
