// Pictures of the parameters window and of the semester dialog, to look at:
// tests/ecran --taille 1366x768 images_parametres image.png [anglais|arabe] [vide] [semestres]

#include "common/run/Cles.h"
#include "controls/look/Apparence.h"
#include "tests/Banc.h"
#include "tests/school/Ecole.h"
#include "timetable/parameters/FenetreParametres.h"
#include "timetable/parameters/FrmDup.h"

#include <QAbstractButton>
#include <QApplication>
#include <QTest>

int main(int argc, char** argv)
{
    Banc banc;
    QApplication application(argc, argv);
    const QStringList mots = application.arguments().mid(1);
    const Langue langue = mots.contains("arabe") ? Langue::Arabe : mots.contains("anglais") ? Langue::Anglais : Langue::Francais;
    Contexte contexte;
    contexte.reglages.Ecrire(Cles::Langue, Mot_Langue(langue));
    banc.Ouvrir(contexte);
    if (!mots.contains("vide"))
        Ecole().Remplir(contexte.base);
    Appliquer_Apparence(application, langue);

    std::unique_ptr<QWidget> ouverte;
    if (mots.contains("semestres"))
        ouverte = std::make_unique<FrmDup>(contexte, FrmDup::Dupliquer);
    else
        ouverte = std::make_unique<FenetreParametres>(contexte);
    QWidget& fenetre = *ouverte;
    if (!mots.contains("semestres"))
        fenetre.resize(1366, 643);
    fenetre.show();
    (void)QTest::qWaitForWindowActive(&fenetre);
    if (auto* dupliquer = fenetre.findChild<QAbstractButton*>("Command3"); mots.contains("semestres"))
        dupliquer->click();
    QTest::qWait(200);
    return fenetre.grab().save(mots.value(0)) ? 0 : 1;
}
