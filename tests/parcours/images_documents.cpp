// What the windows print "en Fichier" for a school that has lived its year, to look at:
// tests/ecran build/bin/images_documents <French | Arabic | English> <folder> [part…] [difficile]
// "difficile" takes a school whose names and days are long, "lycee" one with three terms whose week begins on Saturday. The parts are named
// at the end. images_pages and images_rapports draw the weeks and the reports.

#include "common/run/Cles.h"
#include "controls/look/Apparence.h"
#include "exam/main/TablesExamens.h"
#include "exam/window/Examen2.h"
#include "report/chooser/Repartiteur.h"
#include "tests/Gestes.h"
#include "tests/Modeles.h"
#include "tests/convocation/Courriers.h"
#include "tests/report/viewer/AnneeVecue.h"
#include "tests/school/Difficile.h"
#include "tests/school/Epreuves.h"
#include "timetable/loads/TirageCharges.h"
#include "timetable/window/Emploi2.h"
#include "tools/grades/Frm_SN.h"
#include "tools/groups/FenetreGroupes.h"
#include "tools/leave/FenetreConges.h"
#include "tools/occupation/FenetreOccupation.h"

#include <QDirIterator>

#include <cstdio>

namespace
{
// From Saturday to Thursday, in three terms.
void Faire_Un_Lycee(Base& base)
{
    Chomer_Le_Vendredi(base, true);
    Faire_Des_Trimestres(base);
}

struct Atelier : AnneeVecue
{
    Atelier(const QString& langue, bool difficile, bool lycee)
        : AnneeVecue(Langue_De(langue), {.classes = difficile ? 16 : 8},
            lycee           ? Faire_Un_Lycee
                : difficile ? Rendre_Difficile
                            : nullptr)
    {
        contexte.reglages.Ecrire(Cles::Langue, langue);
        contexte.reglages.Ecrire(Remise::Choix_Fichier, true);
        Vodura::Mettre_A_Jour_Examen(contexte.base);
        Examiner_Ecole(contexte.base);
        Installer_Modeles();
        Courriers::Installer();
        QFile::copy(Banc::Suite() + "Appreciations.txt", Chemin("Appreciations.txt"));
        QFile::link(Banc::Suite() + "Styles", Chemin("Styles"));
    }
};

void Montrer(QWidget& fenetre)
{
    fenetre.show();
    (void)QTest::qWaitForWindowActive(&fenetre);
    QTest::qWait(200);
}

// Whatever covers them.
void Presser(QWidget& fenetre, std::initializer_list<const char*> boutons)
{
    for (const char* nom : boutons) {
        Controle<QAbstractButton>(&fenetre, nom)->click();
        QTest::qWait(100);
    }
}

void Choisir_Rang(QWidget& fenetre, const char* nom, int rang)
{
    auto* liste = Controle<QComboBox>(&fenetre, nom);
    liste->setCurrentIndex(rang);
    emit liste->activated(rang);
    QTest::qWait(100);
}

// A class, a room and a teacher; his convocation; the lists of duties, findings and rooms, and the calendar of a day.
void Imprimer_Examens(Contexte& contexte)
{
    Vodura::Examen2 fenetre(contexte);
    Montrer(fenetre);
    for (const auto& [genre, nom] : {std::pair{Vue::Classe, "GL1 A"}, {Vue::Salle, "Labo 2"}, {Vue::Enseignant, "Haddad"}}) {
        fenetre.Choisir(genre, nom);
        Presser(fenetre, {"KiFlaXP3"});
    }
    Presser(fenetre, {"KiFlaXP10", "Statis", "KiFlaXP6", "KiFlaXP4", "KiFlaXP5", "KiFlaXP4", "Chk_excell", "KiFlaXP7", "KiFlaXP4"});
}

// Shift+F10: the week of every class, teacher and room.
void Tout_Imprimer(Contexte& contexte)
{
    Emploi2 fenetre(contexte, false);
    Montrer(fenetre);
    Presser(fenetre, {"Opt_File"});
    for (const Vue::Genre genre : {Vue::Classe, Vue::Enseignant, Vue::Salle}) {
        fenetre.Choisir(genre);
        QTest::keyClick(fenetre.windowHandle(), Qt::Key_F10, Qt::ShiftModifier);
    }
}

// The exam week of a class and of a teacher, as the main program shows them.
void Imprimer_Semaine_Examens(Contexte& contexte)
{
    Emploi2 fenetre(contexte, false);
    Montrer(fenetre);
    Presser(fenetre, {"Opt_File", "Chk_Exam", "KiFlaXP3"});
    fenetre.Choisir(Vue::Enseignant);
    Presser(fenetre, {"KiFlaXP3"});
}

// The notes of a class and of a teacher, the summaries of a week, optional courses, the questionnaire: as lists and as letters.
void Imprimer_Notes(Contexte& contexte)
{
    contexte.base.Ecrire("UPDATE `TypeSeance` SET `NomCourt`='OpTD' WHERE `Ref`=8");
    contexte.base.Ecrire("UPDATE `Emplois` SET `TypeS1`=8 WHERE rowid % 5 = 0");   // optional courses
    Emploi2 fenetre(contexte, true);
    Montrer(fenetre);
    fenetre.Choisir_Semaine({2026, 11, 2});
    Choisir_Rang(fenetre, "CbNotes", 2);
    Presser(fenetre, {"KiFlaXP4", "KiFlaXP11"});
    for (const auto touche : {Qt::ControlModifier, Qt::ShiftModifier}) {
        QTest::mouseClick(Controle(&fenetre, "KiFlaXP10"), Qt::LeftButton, touche);
        Presser(fenetre, {"KiFlaXP4", "KiFlaXP11"});
    }
    Presser(fenetre, {"Image11", "KiFlaXP4", "KiFlaXP15", "KiFlaXP4"});
    Controle(&fenetre, "Frame5")->hide();
    fenetre.Choisir(Vue::Enseignant);
    Choisir_Rang(fenetre, "Combo2", 4);
    Choisir_Rang(fenetre, "CbNotes", 3);
    Presser(fenetre, {"KiFlaXP4", "KiFlaXP11"});
}

// The verification, all loads and a day's rooms, as the statistics list them; the last as a workbook too.
void Imprimer_Statistiques(Contexte& contexte)
{
    Emploi2 fenetre(contexte, false);
    Montrer(fenetre);
    Presser(fenetre, {"Statis", "KiFlaXP5", "KiFlaXP4", "KiFlaXP6", "KiFlaXP4", "KiFlaXP7", "KiFlaXP4", "KiFlaXP8"});
}

// The load document, its workbook and the fee memo of the year.
void Imprimer_Charges(Contexte& contexte)
{
    Charges charges(contexte);
    for (const std::optional<Intervalle>& bilan : {std::optional<Intervalle>(), std::optional(Intervalle{{2026, 9, 14}, {2027, 6, 5}})})
        TirageCharges(contexte, charges, {.bilan = bilan, .details = true, .pdf = true}).Tirer("Haddad");
}

// The marks sheet and the report card, as they open.
void Imprimer_Bulletins(Contexte& contexte)
{
    Notes::Frm_SN fenetre(contexte);
    Montrer(fenetre);
    Presser(fenetre, {"Opt_File", "Command2", "Command4", "Command3"});
    Presser(*Attendre("Frm_Bul"), {"Command1", "Command2"});
}

template <typename Fenetre>
void Imprimer_Feuille(Contexte& contexte, std::initializer_list<const char*> boutons)
{
    Fenetre fenetre(contexte);
    Montrer(fenetre);
    Controle<QAbstractButton>(&fenetre, "Opt_File")->setChecked(true);
    Presser(fenetre, boutons);
}

// The sheets that teachers fill.
void Tirer_Feuilles(const Atelier& atelier)
{
    for (const Rapports::Code code : {Rapports::Code::Notes_Classe, Rapports::Code::Feuille_Presence}) {
        Rapports::Demande demande = atelier.Demande(code);
        demande.periode.debut = QDate(2026, 11, 3);
        demande.generales.Tranche_Choisie = 1;
        Rapports::Tirer_Classeurs(atelier.contexte, demande);
    }
}

void Ramasser(const QDir& donnees, const QString& dossier)
{
    QDir().mkpath(dossier);
    QDirIterator fichiers(donnees.path(), {"*.pdf", "*.xls*", "*.doc*"}, QDir::Files, QDirIterator::Subdirectories);
    while (fichiers.hasNext()) {
        const QString fichier = fichiers.next();
        Fichiers::Ecrire(dossier + '/' + donnees.relativeFilePath(fichier).replace('/', '_'), Fichiers::Lire(fichier));
    }
}
}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    QStringList mots = application.arguments().mid(1);
    const bool difficile = mots.removeOne("difficile"), lycee = mots.removeOne("lycee");
    if (mots.size() < 2)
        return std::fputs("images_documents <French | Arabic | English> <folder> [part…]\n", stderr), 2;
    Atelier atelier(mots[0], difficile, lycee);
    Contexte& contexte = atelier.contexte;
    Appliquer_Apparence(application, contexte.textes.langue);
    const Reponses reponses(QMessageBox::Yes);
    const std::pair<const char*, std::function<void()>> parties[] = {
        {"examens", [&] { Imprimer_Examens(contexte); }},
        {"semaines", [&] { Tout_Imprimer(contexte); }},
        {"semaine_examens", [&] { Imprimer_Semaine_Examens(contexte); }},
        {"notes", [&] { Imprimer_Notes(contexte); }},
        {"statistiques", [&] { Imprimer_Statistiques(contexte); }},
        {"charges", [&] { Imprimer_Charges(contexte); }},
        {"bulletins", [&] { Imprimer_Bulletins(contexte); }},
        {"feuilles", [&] { Tirer_Feuilles(atelier); }},
        {"groupes", [&] { Imprimer_Feuille<Quindor::FenetreGroupes>(contexte, {"Command1"}); }},
        {"groupes_complets",
            [&] {
                Imprimer_Feuille<Quindor::FenetreGroupes>(contexte, {"XOpEns", "XOplSal", "Command1"});
            }},
        {"groupes_gris",
            [&] {
                Imprimer_Feuille<Quindor::FenetreGroupes>(contexte, {"Colorer", "Command1"});
            }},
        {"salles_grises",
            [&] {
                Imprimer_Feuille<Zedara::FenetreOccupation>(contexte, {"Colorer", "Command1"});
            }},
        {"groupes_examens",
            [&] {
                Imprimer_Feuille<Quindor::FenetreGroupes>(contexte, {"OpExam", "XOpEns", "XOplSal", "Command1"});
            }},
        {"salles", [&] { Imprimer_Feuille<Zedara::FenetreOccupation>(contexte, {"Command1"}); }},
        {"salles_dimanche",   // of a school that teaches then
            [&] {
                Zedara::FenetreOccupation fenetre(contexte);
                Montrer(fenetre);
                Controle<QAbstractButton>(&fenetre, "Opt_File")->setChecked(true);
                Controle<QComboBox>(&fenetre, "CbJour")->setCurrentIndex(1);
                Presser(fenetre, {"Command1"});
            }},
        {"salles_marquees",
            [&] {
                Imprimer_Feuille<Zedara::FenetreOccupation>(contexte, {"Check2", "Opt_Cap", "Chk_Type", "Chk_Compt", "OptA", "Command1"});
            }},
        {"salles_examens",
            [&] {
                Imprimer_Feuille<Zedara::FenetreOccupation>(contexte, {"OpExam", "xOpExam", "Command1"});
            }},
        {"conges", [&] { Imprimer_Feuille<Conges::FenetreConges>(contexte, {"Command3"}); }},
    };
    for (const auto& [nom, faire] : parties)
        if (mots.size() == 2 || mots.mid(2).contains(nom))
            faire();
    QTest::qWait(8000);   // the letter program writes by itself
    std::fputs(qPrintable(reponses.dites.join('\n') + '\n'), stderr);
    Ramasser(atelier.Chemin("Data"), mots[1]);
}
