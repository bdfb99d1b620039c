#include "tests/Bureau.h"
#include "tests/Essai.h"
#include "tests/convocation/Courriers.h"
#include "tests/exam/FenetreExamens.h"

#include <QCalendarWidget>

namespace
{
constexpr int patience_ms = 60000;

// Subject and hours of each place that holds something, by the name of its cell.
QMap<QString, QString> Montres(const QWidget* fenetre)
{
    QMap<QString, QString> montres;
    for (const Seance* seance : fenetre->findChildren<Seance*>()) {
        if (const Cellule& cellule = seance->Montree(); seance->isVisible() && !cellule.Vide()) {
            QStringList mots{Texte_Minutes(cellule.Debut), QString::number(cellule.Duree)};
            for (size_t ligne = 0; ligne < 3; ++ligne)
                mots << seance->Disposition().lignes[ligne].texte;
            montres[seance->objectName()] = mots.join(' ');
        }
    }
    return montres;
}

// A PDF comes to be, and says all this. Its reader loses narrow blanks.
void Verifier_Pdf(const QString& chemin, const QStringList& attendus)
{
    QTRY_VERIFY2_WITH_TIMEOUT(QFile::exists(chemin), qPrintable(chemin), patience_ms);
    const QString texte = Courriers::Texte_Pdf(Fichiers::Lire(chemin));
    for (QString attendu : attendus)
        QVERIFY2(QString(texte).remove(' ').contains(attendu.remove(' ')), qPrintable(attendu + " is not in:\n" + texte));
}
}

// The study office prepares an exam week, from its dates to a supervisor's letter; the main program then shows it.
class TestSessionExamens : public QObject
{
    Q_OBJECT

    std::unique_ptr<FenetreExamens> e;
    QString matiere, surveillant;   // of the first exam of GL1 A
    QMap<QString, QString> semaine;

    // Buttons that fold a part of the panel move the others.
    void Presser(std::initializer_list<const char*> boutons) const
    {
        for (const char* bouton : boutons) {
            e->Cliquer(bouton);
            QTest::qWait(50);
        }
    }
    QString Sortie(const QString& fichier) const { return e->banc.Chemin("Data/Brox/P1/Examens/" + fichier); }

    void Dater()
    {
        Dans(
            "XDateExamen", [&] { e->Cliquer("Label8"); },
            [](QWidget* dialogue) {
                Trouver<QCalendarWidget>(dialogue, "MonthView1")->setSelectedDate({2083, 1, 4});
                Cliquer(dialogue, "CmdOK");
            });
        Attendre("Examen2");
        QCOMPARE(e->Trouver<QLabel>("Label10")->text(), "09 janvier 2083");
    }

    // The program places the subjects of the first class, and gives them supervisors and a room.
    void Affecter()
    {
        Presser({"Image7", "Command1"});
        const int matieres = e->Trouver<QComboBox>("CbMat")->count();
        QVERIFY(matieres > 3);
        Presser({"Command2", "Command3", "Command5", "Command7"});
        e->Choisir("Cb_Salle", "S 2");
        Presser({"Command6", "Image8"});
        QCOMPARE(e->Compter("EXAMEN"), 0);
        Presser({"Valider"});
        QCOMPARE(e->Compter("EXAMEN"), matieres);
        QCOMPARE(e->Compter("EXAMEN", "`Classe`='GL1 A' AND `Salle`='S 2' AND `Enseignant1`<>'' AND `Resp1`<>''"), matieres);
        const Seine& premier = e->Case("Lundi1")->Montree().seine;
        matiere = premier.Matiere();
        surveillant = premier.Enseignant();
    }

    // The second class gets an exam by hand, in the same room, and cannot move it to where that room is taken.
    void Saisir()
    {
        e->Choisir("Combo2", "GL1 B");
        Dans(
            "XSaisie2", [&] { e->Cliquer_Case("Samedi3"); },
            [](QWidget* dialogue) {
                Choisir(dialogue, "CbMat", Controle<QComboBox>(dialogue, "CbMat")->itemText(1));
                Choisir(dialogue, "CbEns1", "Mrad");
                Choisir(dialogue, "CbSalle1", "S 2");
                Cliquer(dialogue, "KiflaXP1");
            });
        Attendre("Examen2");
        const QString refus = Message([&] { e->Glisser("Samedi3", "Lundi1"); });
        QVERIFY2(refus.contains("S 2") && refus.contains("GL1 A"), qPrintable(refus));
        Attendre("Examen2");
        e->Glisser("Samedi3", "Samedi2");
        Presser({"Valider"});
        QCOMPARE(e->Compter("EXAMEN", "`Classe`='GL1 B'"), 1);
        QCOMPARE(e->Compter("EXAMEN", "`Classe`='GL1 B' AND `Seance`='Samedi2' AND `Debut`='09:45' AND `Enseignant1`='Mrad'"), 1);
    }

    void Imprimer()
    {
        e->Choisir("Combo2", "GL1 A");
        semaine = Montres(e->fenetre.get());
        Presser({"Opt_File", "KiFlaXP3"});
        Verifier_Pdf(Sortie("Classes/GL1 A.pdf"), {"GL1 A", "04 janvier 2083", matiere, surveillant, "S 2"});
    }

    void Convoquer()
    {
        Presser({"Enseignant"});
        e->Choisir("Combo2", "Mrad");
        Presser({"KiFlaXP10"});
        Verifier_Pdf(Sortie("Convocations/Mrad.pdf"), {"Mrad", "Surveillance Samedi 09/01/2083 09:45 GL1 B", "S 2"});
    }

    void Consulter()
    {
        QVERIFY(e->fenetre->close());
        const Bureau bureau;
        QWidget* emplois = bureau.Ouvrir("KiFlaXP6", "Emploi2");
        Choisir(emplois, "Combo2", "GL1 A");
        Cliquer(emplois, "Chk_Exam");
        QCOMPARE(Montres(emplois), semaine);
        QCOMPARE(Trouver<QLabel>(emplois, "Label8")->text(), "04 janvier 2083");
    }

private slots:
    void Des_Dates_A_La_Convocation()
    {
        e = std::make_unique<FenetreExamens>();
        Courriers::Installer();
        e->Ouvrir();
        using T = TestSessionExamens;
        for (const auto etape : {&T::Dater, &T::Affecter, &T::Saisir, &T::Imprimer, &T::Convoquer, &T::Consulter}) {
            (this->*etape)();
            if (QTest::currentTestFailed())
                return;
        }
    }

    void cleanup() { e.reset(); }
};

ESSAI(TestSessionExamens)
#include "test_session_examens.moc"
