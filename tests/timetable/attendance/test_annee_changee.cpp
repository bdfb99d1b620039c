#include "common/run/Cles.h"
#include "common/school/Pointages.h"
#include "common/school/Tranches.h"
#include "tests/Essai.h"
#include "tests/school/Poste.h"
#include "timetable/attendance/RetardEnseignant.h"
#include "timetable/loads/Charges.h"
#include "timetable/loads/Releve.h"
#include "timetable/views/Constats.h"
#include "timetable/window/EmploiMontre.h"
#include "tools/ramadan/TrancheRamadan.h"

namespace
{
const Position mardi{2, 1}, mercredi{3, 3};
const QDate absence(2026, 12, 8), presence(2026, 12, 15), non_tenue(2026, 12, 22), rattrapage(2026, 12, 23);

// Amri teaches GL1 on Mondays and Tuesdays. What becomes of three of his Tuesdays is noted, and a make-up session is fixed.
struct Annee : PosteSeul
{
    Annee(int premier_jour)
    {
        contexte.etablissement.Premier_Jour = premier_jour;
        for (const int tranche : {1, 2})
            for (const char* place : {"Lundi1", "Mardi1"})
                ::Poser(contexte.base, "GL1", place, analyse, tranche);
        const Seine remplacante = Seance_De("Analyse", "S1", "Amri", "11:30");
        contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX", "ControlC"}),
            ColonnesSeance::Valeurs(remplacante, "GL1", mercredi, 1) << rattrapage << 0);
        Basculer();
    }

    // What a click on Tuesday's session is about, with the hours that it has now.
    SeancePointee Le(const QDate& jour)
    {
        const EmploiMontre emploi = Montrer(jour, Vue::Classe, "GL1");
        const auto rangees
            = Constats::Lire(contexte.base, emploi.semaine)
                  .Rangees(*contexte.semestres.Lire(contexte.base, emploi.vue), {{"GL1", mardi, emploi.semaine[mardi].seine}});
        return {"GL1", "Analyse", mardi, jour, emploi.semaine[mardi].Horaire(), 1, "S1", 1, rangees};
    }

    // Notes the three marks, or takes them back. Gives how many stand afterwards.
    int Basculer()
    {
        Pointages pointages(contexte.base, 0);
        const bool notee = pointages.Enseignant_Absent("Amri", Le(absence));
        notee ? pointages.Oublier_Absences(Le(absence), {"GL1"}, {Pointages::Abscence})
              : void(pointages.Noter_Absence(Le(absence), analyse, 1));
        return pointages.Enseignant_Absent("Amri", Le(absence)) + pointages.Set_Presence({Le(presence)}, "Amri", !notee)
            + pointages.Set_Absence_Globale({{Le(non_tenue), {"S1", {"Amri"}}}}, !notee);
    }

    // What the window shows in the week of a date.
    EmploiMontre Montrer(const QDate& jour, Vue::Genre genre, const QString& nom)
    {
        EmploiMontre emploi(contexte, true);
        emploi.vue.genre = genre;
        emploi.vue.nom = nom;
        emploi.Choisir_Tranche(0);
        emploi.Choisir_Semaine(jour);
        emploi.Afficher_Emploi({});
        return emploi;
    }

    // On the dates that were marked: the hours that the teacher is paid.
    QString Payees()
    {
        Charges charges(contexte);
        QStringList heures;
        for (const SeanceTenue& seance : Releves(contexte, {absence, rattrapage}, Charge::Annee).Etablir(charges.Dossier("Amri")))
            if (seance.date.dayOfWeek() != 1)
                heures << seance.date.toString("dd ") + QString::number(seance.Heures()) + seance.Texte_Marque();
        return heures.join(", ");
    }

    const Seine analyse = [] {
        Seine seance = Seance_De("Analyse", "S1", "Amri", "08:00");
        seance.Poser_Type(1);
        return seance;
    }();
};
}

// What has a date is found by it, whatever becomes of the semesters.
class TestAnneeChangee : public QObject
{
    Q_OBJECT

private slots:
    void Ce_Qui_A_Une_Date_La_Garde_data()
    {
        QTest::addColumn<int>("premier_jour");
        QTest::newRow("weeks from Monday") << 0;
        QTest::newRow("from Saturday") << 7;
        QTest::newRow("from Sunday") << 1;
    }
    void Ce_Qui_A_Une_Date_La_Garde()
    {
        QFETCH(int, premier_jour);
        Annee a(premier_jour);
        Base& base = a.contexte.base;
        const QString payees = a.Payees();
        QVERIFY2(payees.contains("23 1.5"), qPrintable(payees));
        const Ramadan::Demande ramadan{.periode = {absence, {2027, 1, 6}}, .debuts = {{"08:00", "10:00"}}};
        const std::pair<const char*, std::function<void()>> changements[] = {
            {"nothing", [] {}},
            {"Ramadan begins on a Tuesday", [&] { Ramadan::Construire(base, ramadan); }},
            {"Ramadan is removed", [&] { Ramadan::Detruire(base); }},
            {"the semester is cut on a Tuesday",
                [&] {
                    base.Ecrire("UPDATE `Tranche` SET `Fin`='2026-12-14' WHERE `Ident`=1");
                    base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'S3', '2026-12-15', '2027-01-30')");
                    Tranches::Dupliquer_Sub_Semestre(base, 1, 3);
                }},
            {"its end is corrected", [&] { base.Ecrire("UPDATE `Tranche` SET `Fin`='2026-12-22' WHERE `Ident`=1"); }},
        };
        for (const auto& [changement, faire] : changements) {
            faire();
            QCOMPARE(a.Montrer(absence, Vue::Classe, "GL1").semaine.Marque(mardi), Icone::Absence);
            QVERIFY2(a.Montrer(presence, Vue::Enseignant, "Amri").semaine[mardi].Presence, changement);
            QVERIFY2(a.Montrer(non_tenue, Vue::Salle, "S1").semaine[mardi].Absence_Globale, changement);
            const EmploiMontre semaine = a.Montrer(rattrapage, Vue::Classe, "GL2");
            QVERIFY2(a.Montrer(rattrapage, Vue::Classe, "GL1").semaine[mercredi].RattrapageL, changement);
            QCOMPARE(a.Payees(), payees);
            QCOMPARE(a.Basculer(), 0);
            QCOMPARE(a.Basculer(), 3);

            // Nobody else gets the teacher of the make-up session.
            const Placement placement{.seine = Seance_De("Droit", "S2", "Amri", "11:30"), .position = mercredi, .creneau = {690, 90}};
            QCOMPARE(a.conflits.Ouvrir(semaine.vue, semaine.semaine).Prise_Par(Semestre::Enseignant, "Amri", placement), "GL1");
        }
    }

    // He has two short lessons in one row, and all is noted at the second. In Ramadan the first one has the hours that it had.
    void Une_Marque_Reste_A_Sa_Seance()
    {
        Annee a(0);
        Base& base = a.contexte.base;
        a.contexte.reglages.Ecrire(Cles::Presence_Reelle, false);
        a.contexte.reglages.Ecrire(Cles::Absence_Globale_Reelle, true);
        for (const char* table : {"Abscence", "AbsenceG", "Présence"})
            base.Ecrire("DELETE FROM " + Base::Nom(table));
        base.Ecrire("UPDATE `Emplois` SET `Durée`=45 WHERE `Seance`='Mardi1'");
        const Seine seconde = Seance_De("Droit", "S1", "Amri", "08:45", 45);
        ::Poser(base, "GL2", "Mardi1", seconde);
        const auto le = [&](const QDate& jour) { return SeancePointee{"GL2", "Droit", mardi, jour, *seconde.Horaire()}; };
        Pointages pointages(base, 0);
        pointages.Noter_Absence(le(absence), seconde, 1);
        pointages.Set_Presence({le(presence)}, "Amri", true);
        RetardEnseignant{15, 0}.Enregistrer(base, "Amri", le(presence));
        pointages.Set_Absence_Globale({{le(non_tenue), {"S1", {"Amri"}}}}, true);

        const Ramadan::Demande ramadan{.periode = {absence, {2027, 1, 6}}, .debuts = {{"08:00", "08:45"}, {"08:45", "09:30"}}};
        const std::function<void()> changements[] = {[] {}, [&] { Ramadan::Construire(base, ramadan); }, [&] { Ramadan::Detruire(base); }};
        for (const auto& changer : changements) {
            changer();
            QCOMPARE(a.Payees(), "08 0.75, 08 0Absent, 15 0.75, 15 0.5, 22 0.75, 22 0Absence Col.R, 23 1.5Rattrapage");
            for (const auto& [classe, notee] : {std::pair("GL1", false), {"GL2", true}}) {
                QCOMPARE(a.Montrer(presence, Vue::Classe, classe).semaine[mardi].Presence, notee);
                QCOMPARE(a.Montrer(non_tenue, Vue::Classe, classe).semaine[mardi].Absence_Globale, notee);
            }
        }
    }

    void Un_Groupe_Sans_Enseignant_Ne_Touche_Pas_L_Autre()
    {
        Annee a(0);
        ::Poser(a.contexte.base, "GL2", "Mercredi1", Seance_De("01/02", {{"Analyse", "S1", "Amri"}, {"Droit", "S2", "Baya"}}, "08:00"));
        const Position place{3, 1};
        Pointages(a.contexte.base, 0).Set_Absence_Globale({{{"GL2", "Droit", place, rattrapage, {480, 90}}, {"S2", {"Baya"}}}}, true);
        QVERIFY(a.Montrer(rattrapage, Vue::Enseignant, "Baya").semaine[place].Absence_Globale);
        QVERIFY(!a.Montrer(rattrapage, Vue::Enseignant, "Amri").semaine[place].Absence_Globale);
    }

    void La_Semaine_Presente_Passe_Avec_Le_Jour()
    {
        Annee a(0);
        EmploiMontre emploi(a.contexte, true);
        const QDate jour = QDate::currentDate();
        emploi.Choisir_Semaine(jour);
        QVERIFY(!emploi.Est_Passee(jour));
        QVERIFY(emploi.Est_Passee(jour.addDays(7)));
        QVERIFY(!emploi.Est_Passee(jour.addDays(14)));   // the user has stayed in an earlier week
    }

    void La_Semaine_Presente_Est_La_Meme_Sur_Chaque_Poste()
    {
        Annee a(0);
        const QDate jour = QDate::currentDate(), lundi = Debut_Semaine(jour, 0), mercredi = lundi.addDays(2);
        for (const auto& [tranche, debut, fin] :
            {std::tuple(1, lundi.addDays(-7 * 15), mercredi), {2, mercredi.addDays(1), lundi.addDays(90)}})
            a.contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`=?, `Fin`=? WHERE `Ident`=?", {debut, fin, tranche});
        for (const int semaine_vue : {-7, 7}) {
            EmploiMontre emploi(a.contexte, true);
            emploi.Choisir_Semaine(jour.addDays(semaine_vue));
            emploi.Choisir_Semaine(jour);
            QCOMPARE(emploi.Texte_Semaine(), "16 B · 1 A");
            QCOMPARE(emploi.vue.tranche, jour <= mercredi ? 1 : 2);
        }
    }

    void Chaque_Jour_A_Les_Seances_De_Sa_Periode()
    {
        Annee a(1);
        Ramadan::Construire(a.contexte.base, {.periode = {absence, {2027, 1, 6}}, .debuts = {{"08:00", "10:00"}}});
        const EmploiMontre emploi = a.Montrer(absence, Vue::Classe, "GL1");
        QCOMPARE(emploi.semaine[Position(1, 1)].Debut, 480);
        QCOMPARE(emploi.semaine[mardi].Debut, 600);
        const Placement placement{.seine = Seance_De("Droit", "S2", "Amri", "10:00"), .position = {2, 2}, .creneau = {600, 90}};
        Vue vue = emploi.vue;
        vue.nom = "GL2";
        QCOMPARE(a.conflits.Ouvrir(vue, emploi.semaine).Prise_Par(Semestre::Enseignant, "Amri", placement), "GL1");
    }

    // The semester ends in its week B, and the next one begins on Wednesday with its week A.
    void Chaque_Jour_A_Sa_Semaine_A_Ou_B()
    {
        Annee a(0);
        Base& base = a.contexte.base;
        base.Ecrire("UPDATE `Tranche` SET `Fin`='2026-12-15' WHERE `Ident`=1");
        base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'S3', '2026-12-16', '2027-01-30')");
        const Seine alternee = Seance_De("10/20", {{"Droit", "S2", "Baya"}, {"Chimie", "S3", "Chebbi"}}, "08:00");
        for (const auto& [place, tranche] : {std::pair("Lundi1", 1), {"Jeudi1", 3}})
            ::Poser(base, "GL2", place, alternee, tranche);
        const EmploiMontre emploi = a.Montrer(presence, Vue::Classe, "GL1");
        const Verification verification = a.conflits.Ouvrir(emploi.vue, emploi.semaine);
        Placement placement{.seine = Seance_De("Droit", "S4", "Baya", "08:00"), .position = {1, 1}, .creneau = {480, 90}};
        placement.seine.Poser_Enseignant(0, 1, "Chebbi");
        for (const auto& [jour, pris, libre] : {std::tuple(1, "Chebbi", "Baya"), {4, "Baya", "Chebbi"}}) {
            placement.position = {jour, 1};
            QCOMPARE(verification.Prise_Par(Semestre::Enseignant, pris, placement), "GL2");
            QCOMPARE(verification.Prise_Par(Semestre::Enseignant, libre, placement), "");
        }
    }
};

ESSAI(TestAnneeChangee)
#include "test_annee_changee.moc"
