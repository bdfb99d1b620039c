// The main program of the suite.

#include "controls/Apparence.h"
#include "timetable/main/MainFrm.h"

#include <QApplication>

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    Appliquer_Apparence(application, Langue::Francais);
    Contexte contexte;
    MainFrm fenetre(contexte, Commande::Lire(application.arguments().mid(1).join(' ')));
    if (!fenetre.Form_Load())
        return 0;
    fenetre.show();
    return application.exec();
}
