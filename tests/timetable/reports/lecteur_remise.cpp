// Receives a hand-off as the letter program does, and writes it into "remise": its command line, a NUL, its text.

#include "common/output/Remise.h"
#include "platform/Fichiers.h"
#include "platform/Programmes.h"

#include <QCoreApplication>

int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    const Remise remise = Remise::Recevoir(LigneCommande(Programmes::Ligne_Commande()));
    Fichiers::Ecrire(Fichiers::Chemin("remise"), (Programmes::Ligne_Commande() + QChar::Null + remise.Texte()).toUtf8());
}
