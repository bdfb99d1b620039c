// The main program of the suite.

#include "controls/look/Apparence.h"
#include "platform/Programmes.h"
#include "timetable/main/MainFrm.h"

#include <QApplication>

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    if (!Programmes::Seule_Instance())
        return 0;
    Programmes::Ouvrir_Canal();
    Appliquer_Apparence(application, Langue::Francais);
    application.setWindowIcon(Apparence::Icone("emplois"));
    Contexte contexte;
    MainFrm fenetre(contexte, Commande::Lire(Programmes::Ligne_Commande()));
    if (!fenetre.Form_Load())
        return 0;
    fenetre.show();
    return application.exec();
}
