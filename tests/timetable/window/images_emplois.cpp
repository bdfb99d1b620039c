// Pictures of the timetable window, to look at:
// tests/ecran --taille 1366x768 images_emplois image.png [anglais|arabe] [horizontal] [rattrapages] [enseignant|salle|matiere] [maximise]
// [longs] [courtes|quatre|vide] [message] [hors] [examens] [annee] [plan [lignes]] [+control to click, maj+control, ctrl+control …]

#include "common/run/Cles.h"
#include "controls/look/Apparence.h"
#include "tests/Banc.h"
#include "tests/Gestes.h"
#include "tests/school/Annee.h"
#include "tests/school/Ecole.h"
#include "timetable/window/Emploi2.h"

#include <QAbstractButton>
#include <QApplication>
#include <QInputDialog>
#include <QLabel>
#include <QTest>
#include <QTimer>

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
    (mots.contains("plan") ? Ecole().A_Planifier() : Ecole()).Remplir(contexte.base);
    contexte.base.Ecrire("UPDATE `Conges` SET `Nom`='Fête' WHERE `Jour`=strftime('%d/%m', 'now', 'weekday 0', '-3 days')");
    if (mots.contains("annee"))
        Vivre_Une_Annee(contexte.base);
    if (mots.contains("courtes")) {   // ten rows of 50 minutes
        contexte.base.Ecrire(
            "UPDATE `Etablissement` SET `Lundi`=10, `Mardi`=10, `Mercredi`=10, `Jeudi`=10, `Vendredi`=10, `Samedi`=5, `Durée`=50, `SAM`='13h00'");
        contexte.base.Ecrire("DELETE FROM `Seances`");
        for (const char* jour : {"Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi"})
            for (int rang = 1, debut = 8 * 60; rang <= 10; ++rang, debut = rang == 6 ? 13 * 60 : debut + 55)
                contexte.base.Ecrire(
                    "INSERT INTO `Seances` VALUES (?, ?, ?)", {jour + QString::number(rang), Texte_Heure(debut), Texte_Heure(debut + 50)});
        contexte.base.Ecrire("UPDATE `Emplois` SET `Durée`=50, `Debut`=''");
    }
    if (mots.contains("quatre"))
        contexte.base.Ecrire("UPDATE `Etablissement` SET `Lundi`=4, `Mardi`=4, `Mercredi`=4, `Jeudi`=4, `Vendredi`=4, `Samedi`=2");
    if (mots.contains("hors")) {   // sessions before the first row and after the last
        contexte.base.Ecrire("UPDATE `Emplois` SET `Debut`='07:00' WHERE `Seance` LIKE '%di1' AND rowid % 2");
        contexte.base.Ecrire("UPDATE `Emplois` SET `Debut`='17:00' WHERE `Seance` LIKE '%5'");
    }
    if (mots.contains("vide"))
        for (const char* table : {"Emplois", "Classe", "Enseignant", "Salle", "Matière", "Tranche"})
            contexte.base.Ecrire("DELETE FROM " + Base::Nom(table));
    if (mots.contains("examens"))
        contexte.base.Ecrire("INSERT INTO `EXAMEN` (`Classe`, `Seance`, `Tranche`, `Semaine`, `Matière`, `Salle`, `Enseignant1`, `Resp1`) "
                             "SELECT `Classe`, `Seance`, `Tranche`, 1, `Matière`, `Salle`, `Enseignant1`, 'Haddad' FROM `Emplois` "
                             "WHERE rowid % 3 = 0");
    contexte.Relire_Etablissement();
    if (mots.contains("longs")) {   // names as long as their columns allow
        for (const char* changement :
            {"UPDATE `Emplois` SET `Matière`='Mathématiques Appl.I' WHERE rowid % 2",
                "UPDATE `Emplois` SET `Enseignant1`='Ben Abdallah Mohamed' WHERE rowid % 2",
                "UPDATE `Emplois` SET `Salle`='Laboratoire Chimie 2' WHERE rowid % 3",
                "UPDATE `Emplois` SET `Classe`='Licence Appliquée 2B' WHERE `Classe`='GL1 A'",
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
        fenetre.Choisir(Vue::Classe, "Licence Appliquée 2B");
    if (mots.contains("enseignant"))
        fenetre.Choisir(Vue::Enseignant);
    if (mots.contains("salle"))
        fenetre.Choisir(Vue::Salle);
    if (mots.contains("matiere"))
        fenetre.Choisir(Vue::Matiere);
    if (mots.contains("plan")) {
        contexte.base.Ecrire("UPDATE `Pl_Etude` SET `NombreSS`=8 WHERE `Module`='Analyse'");   // more than a week takes
        if (mots.contains("enseignant"))
            fenetre.findChild<QAbstractButton*>("Image1")->click();   // the wishes
        fenetre.findChild<QAbstractButton*>("Chk_Dido")->click();
    }
    if (mots.contains("lignes"))
        QTest::keyClick(fenetre.windowHandle(), Qt::Key_G, Qt::AltModifier);
    if (mots.contains("message")) {
        QTimer::singleShot(100, [] {
            auto* question = qobject_cast<QInputDialog*>(QApplication::activeModalWidget());
            question->setTextValue("Visite du centre de calcul : vendredi 16 octobre");
            question->accept();
        });
        QTest::mouseClick(fenetre.findChild<QLabel*>("Lab_Ram"), Qt::LeftButton);
    }
    contexte.Connecter({"Administrateur", Utilisateur::Etendu, 0, {}});
    for (const QString& mot : mots.filter("+")) {
        const auto touches = mot.startsWith("maj+") ? Qt::ShiftModifier : mot.startsWith("ctrl+") ? Qt::ControlModifier : Qt::NoModifier;
        if (touches)
            Cliquer(&fenetre, mot.section('+', 1), touches);
        else
            Controle<QAbstractButton>(&fenetre, mot.mid(1))->click();
    }
    QTest::qWait(200);
    return fenetre.grab().save(mots.value(0)) ? 0 : 1;
}
