#include "common/school/Examens.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Seances.h"
#include "timetable/window/ActesSeances.h"
#include "timetable/window/Emploi2.h"

#include <QCheckBox>

namespace
{
// GL2 has Math on Monday; in the first exam week, Droit on Tuesday; in the first control week, Chimie.
// The subject of RT1's exam was deleted: it hides no other.
struct Consultant : FenetreEssai<Emploi2>
{
    explicit Consultant(bool rattrapages = false, bool examens = true)
    {
        Ecrire("DELETE FROM `Tranche`");
        Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (1, 'S1', '2026-09-14', '2027-01-04')");
        Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2')");
        Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Ali'), ('Badi'), ('Dora')");
        Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('S1'), ('S3')");
        Poser(contexte.base, "GL2", "Lundi1", Seance_De("Math", "S1", "Ali", "08:00"));
        if (examens)
            Planifier_Examens();
        Appliquer_Apparence(*qApp, contexte.textes.langue);
        Ouvrir(rattrapages);
    }

    void Planifier_Examens()
    {
        Ecrire(
            "INSERT INTO `EXAMEN` (`Classe`, `Seance`, `Tranche`, `Semaine`, `Matière`, `Salle`, `Salle3`, `Enseignant2`, `Resp1`, `Resp3`, "
            "`Debut`, `Durée`) VALUES ('RT1', 'Mardi1', 1, 1, NULL, 'S1', '', 'Ali', '', '', '08:30', 90), "
            "('GL2', 'Mardi1', 1, 1, 'Droit', 'S1', 'S3', 'Ali', 'Badi', 'Zied\\Dora', '08:30', 120), "
            "('RT2', 'Mardi1', 1, 1, 'Gestion', 'S1', '', 'Ali', '', '', '08:30', 120), "
            "('GL2', 'Jeudi2', 1, 3, 'Chimie', '', '', '', '', '', '', 60), ('GL2', 'Jeudi1', 2, 1, 'Autre', '', '', '', '', '', '', 60)");
        Ecrire("INSERT INTO `Dat_Exam` VALUES (1, '2026-12-28', '2027-01-04', '2026-11-02', NULL)");
        Ecrire("INSERT INTO `Conges` (`Jour`, `Nom`) VALUES ('31/12', 'Fête')");
        Ecrire("UPDATE `Heure_Dev` SET `Lundi`=2, `Mardi`=2, `Mercredi`=2, `Jeudi`=2, `Vendredi`=2, `Samedi`=1");
        Ecrire("UPDATE `Seances_Dev` SET `Horaire1`='10h00', `Horaire2`='11h00' WHERE `Seance`='Lundi2'");
    }

    void Ecrire(const char* sql) { contexte.base.Ecrire(QString::fromUtf8(sql)); }
    const EmploiMontre& Emploi() const { return fenetre->Montre(); }
    QString Texte(const char* nom) const { return Trouver<QLabel>(nom)->text(); }
    // Start, length and lines of every session on the screen.
    QString Montrees() const
    {
        QStringList montrees;
        for (const Seance* seance : fenetre->findChildren<Seance*>()) {
            if (!seance->isVisible() || seance->Montree().Vide())
                continue;
            QStringList mots{Texte_Minutes(seance->Montree().Debut), QString::number(seance->Montree().Duree)};
            for (size_t ligne = 0; ligne < 3; ++ligne)
                mots << seance->Disposition().lignes[ligne].texte;
            montrees << mots.join(' ').simplified();
        }
        return montrees.join(", ");
    }
};
}

class TestVueExamens : public QObject
{
    Q_OBJECT

private slots:
    void semaines_et_vues()
    {
        Consultant c;
        const auto ordinaires = c.Emploi().semaine.Nb_Seances;
        c.Cliquer("Chk_Exam");
        QCOMPARE(c.Texte("Label2"), "Examens de:");
        QCOMPARE(c.Texte("Label8") + c.Texte("Label10"), "28 décembre 202602 janvier 2027");
        QCOMPARE(c.Emploi().semaine.feries[3], "Fête");
        QCOMPARE(c.Montrees(), "08:30 120 Droit Ali S1/S3");
        c.Cliquer("Salle");   // with all that is there, as in the exam program
        QCOMPARE(c.Montrees(), "08:30 120 Droit/Gestion Ali GL2/RT2");
        c.Choisir("Combo2", "S3");
        QCOMPARE(c.Montrees(), "08:30 120 Droit Ali GL2");
        c.Cliquer("Enseignant");
        QCOMPARE(c.Montrees(), "08:30 120 Droit/Gestion GL2/RT2 S1/S3");
        c.contexte.base.Ecrire("UPDATE EXAMEN SET Debut='10:30' WHERE Classe='RT2'");
        c.Cliquer("OpResp");
        c.Cliquer("OpSurveillant");
        QCOMPARE(c.Montrees(), "08:30 120 Droit 08:30/Gestion 10:30 GL2/RT2 S1/S3");
        c.Cliquer("OpResp");
        QCOMPARE(c.Montrees(), "");
        c.Choisir("Combo2", "Dora");
        QCOMPARE(c.Montrees(), "08:30 120 Droit GL2 S1/S3");
        c.Cliquer("Classe");
        QCOMPARE(c.Montrees(), "08:30 120 Droit Badi/Zied/Dora S1/S3");

        c.Choisir("Combo15", "Sem.1 de Contrôle");
        QCOMPARE(c.Montrees(), "10:00 60 Chimie");
        QCOMPARE(c.Emploi().semaine.Nb_Lignes(), 2);
        c.Choisir("Combo15", "Sem.2 de Contrôle");
        QCOMPARE(c.Texte("Semn") + ' ' + c.Texte("Label8"), "4 09 novembre 2026");

        c.Cliquer("Chk_Exam");
        QCOMPARE(c.Texte("Label2") + c.Texte("Label8"), "Emploi du Temps de:14 septembre 2026");
        QCOMPARE(c.Montrees(), "08:00 90 Math Ali S1");
        QCOMPARE(c.Emploi().semaine.Nb_Seances, ordinaires);
        QVERIFY(!c.Emploi().Date_Semaine().isValid());
    }

    void un_fichier_sans_examens()
    {
        Consultant c(true, false);
        const Reponses reponses;
        c.Cliquer("Image2");
        const QDate semaine = c.Emploi().Date_Semaine();
        c.Cliquer("Chk_Exam");
        QCOMPARE(c.Montrees(), "");
        QCOMPARE(c.Emploi().Date_Semaine(), QDate(2027, 1, 11));   // the semester ends on a Monday
        c.Choisir("Combo15", "Sem.2 de Contrôle");
        QCOMPARE(c.Emploi().Date_Semaine(), QDate(2026, 10, 26));
        c.Cliquer("Chk_Exam");
        QCOMPARE(c.Emploi().Date_Semaine(), semaine);
        QCOMPARE(reponses.dites, QStringList());
    }

    void une_semaine_qui_commence_le_samedi()
    {
        Consultant c;
        c.contexte.etablissement.Premier_Jour = 7;
        c.Ouvrir(false);
        c.Cliquer("Chk_Exam");
        const Semaine& semaine = c.Emploi().semaine;
        QCOMPARE(semaine[Position::De_Code("Mardi1")].Matiere, "Droit");
        QCOMPARE(semaine.dates[size_t(semaine.Colonne(2))], QDate(2026, 12, 29));
        QCOMPARE(semaine.dates[0], QDate(2027, 1, 2));
    }

    void rien_ne_s_ecrit_data()
    {
        QTest::addColumn<bool>("rattrapages");
        QTest::newRow("timetable") << false;
        QTest::newRow("attendance") << true;
    }

    // An administrator keeps most rights on a network, so here the rights stop nothing.
    void rien_ne_s_ecrit()
    {
        QFETCH(bool, rattrapages);
        Consultant c(rattrapages);
        c.contexte.Connecter({"Administrateur", Utilisateur::Etendu, 0, {}});
        ActesSeances& actes = c.fenetre->Actes();
        actes.Get_Copie();
        c.Cliquer("Chk_Exam");
        const Semaine avant = c.Emploi().semaine;
        const auto ecritures = [&] { return c.contexte.base.Marque({"Emplois", "Ratrap", "Abscence", "Refus", "EXAMEN"}); };
        const Empreinte marque = ecritures();

        Seance* examen = c.Trouver<Seance>("Seance2(0)");
        Glisser(examen, {25, examen->height() / 2}, c.Trouver<Seance>("Seance4(0)"));
        for (const Qt::KeyboardModifier touche : {Qt::NoModifier, Qt::ShiftModifier, Qt::ControlModifier})
            Cliquer(examen, examen->rect().center(), touche);
        QTest::keyClick(c.fenetre->windowHandle(), Qt::Key_X, Qt::ControlModifier);
        QTest::keyClick(c.fenetre->windowHandle(), Qt::Key_Delete);
        actes.Aligner(0, true);
        for (const auto acte : {&ActesSeances::Paste_Copie, &ActesSeances::Effacer_Totalite_Classe})
            QVERIFY(Message([&] { (actes.*acte)(); }).startsWith("Les examens se consultent ici"));
        QVERIFY(c.Emploi().semaine.cellules == avant.cellules);
        c.Cliquer("Enseignant");
        QTest::keyClick(c.fenetre->windowHandle(), Qt::Key_Escape, Qt::ShiftModifier);
        QTest::keyClick(c.fenetre->windowHandle(), Qt::Key_Escape);
        QVERIFY(!c.fenetre->Changed());
        QVERIFY(actes.Valider());
        QVERIFY(ecritures() == marque);
    }

    // The exams of this window are no reason to shut the others.
    void les_droits_restent()
    {
        Consultant c;
        Glisser(c.fenetre.get(), "Seance1(0)", "Seance3(0)");
        QVERIFY(!c.Trouver("Chk_Exam")->isEnabled());
        c.Cliquer("KiFlaXP1");

        c.Cliquer("Chk_Exam");
        QVERIFY(c.contexte.Locale);
    }
};

ESSAI(TestVueExamens)
#include "test_vue_examens.moc"
