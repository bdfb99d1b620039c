// Pictures of the timetable window, to look at:
// tests/ecran --taille 1366x768 images_emplois image.png [anglais|arabe] [horizontal] [rattrapages] [enseignant|salle|matiere] [maximise] [longs]

#include "controls/Apparence.h"
#include "tests/Banc.h"
#include "tests/school/Ecole.h"
#include "timetable/window/Emploi2.h"

#include <QApplication>
#include <QComboBox>
#include <QTest>

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    Banc banc;
    const QStringList mots = application.arguments().mid(1);
    const Langue langue = mots.contains("arabe") ? Langue::Arabe : mots.contains("anglais") ? Langue::Anglais : Langue::Francais;
    Contexte contexte;
    contexte.reglages.Ecrire(Cles::Langue, Mot_Langue(langue));
    contexte.reglages.Ecrire(Cles::Horizontal, mots.contains("horizontal"));
    contexte.reglages.Ecrire(Cles::Montrer_Heure, 1);
    banc.Ouvrir(contexte);
    Ecole().Remplir(contexte.base);
    contexte.base.Ecrire("UPDATE `Conges` SET `Nom`='Fête' WHERE `Jour`=strftime('%d/%m', 'now', 'weekday 0', '-3 days')");
    if (mots.contains("longs")) {   // names as long as their columns allow
        for (const char* changement : {"UPDATE `Emplois` SET `Matière`='Mathématiques Appl.I' WHERE rowid % 2", "UPDATE `Emplois` SET `Enseignant1`='Ben Abdallah Mohamed' WHERE rowid % 2",
                 "UPDATE `Emplois` SET `Salle`='Laboratoire Chimie 2' WHERE rowid % 3", "UPDATE `Emplois` SET `Classe`='Licence Appliquée 2B' WHERE `Classe`='GL1 A'",
                 "UPDATE `Classe` SET `Nom`='Licence Appliquée 2B', `LibelléLong_Ar`='الإجازة التطبيقية في تكنولوجيات الإعلامية والاتصال - السنة الثانية ب' WHERE `Nom`='GL1 A'"})
            contexte.base.Ecrire(changement);
    }
    Appliquer_Apparence(application, langue);

    Emploi2 fenetre(contexte, mots.contains("rattrapages"));
    fenetre.move(0, 95);
    fenetre.resize(fenetre.width(), fenetre.height() - 95);
    if (mots.contains("maximise"))
        fenetre.showMaximized();
    else
        fenetre.show();
    (void)QTest::qWaitForWindowActive(&fenetre);
    if (mots.contains("longs"))
        fenetre.Choisir_Classe("Licence Appliquée 2B");
    if (mots.contains("enseignant"))
        fenetre.Choisir_Genre(Vue::Enseignant);
    if (mots.contains("salle"))
        fenetre.Choisir_Genre(Vue::Salle);
    if (mots.contains("matiere"))
        fenetre.Choisir_Genre(Vue::Matiere);
    QTest::qWait(200);
    return fenetre.grab().save(mots.value(0)) ? 0 : 1;
}
