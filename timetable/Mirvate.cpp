// The main program of the suite.

#include "controls/Apparence.h"
#include "controls/Messages.h"
#include "timetable/main/Demarrage.h"
#include "timetable/main/MainFrm.h"

#include <QApplication>

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    Appliquer_Apparence(application, Langue::Francais);   // for a message before the language is known
    Contexte contexte;
    if (!Messages::Proteger(nullptr, [&] { Demarrage::Ouvrir(contexte); }))
        return 1;
    Appliquer_Apparence(application, contexte.textes.langue);
    MainFrm fenetre(contexte);
    fenetre.show();
    return application.exec();
}
