#include "common/output/Remise.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Seances.h"
#include "tests/school/Annee.h"
#include "tests/school/Ecole.h"
#include "timetable/reports/Bilans.h"
#include "timetable/reports/Lettres.h"
#include "timetable/reports/NotesAbsences.h"
#include "timetable/reports/Occupation.h"

namespace
{
const QDate lundi(2026, 11, 2);
const PeriodeNotes la_semaine{lundi, lundi.addDays(5)}, l_annee{{2026, 9, 1}, {2027, 7, 15}};

Seine Avec_Second(Seine seine, int bloc, const QString& enseignant)
{
    seine.Poser_Enseignant(bloc, 1, enseignant);
    return seine;
}

const Seine analyse = Seance_De("Analyse", "Amphi", "N'Diaye", "08:00");
const Seine groupes = Avec_Second(
    Seance_De("01/02/03", {{"Chimie", "L1", "Sassi"}, {"Physique", "L2", "Mrad"}, {"Droit", "L3", "Keller"}}, "09:45"), 1, "Ayari");
const Seine alternee = Seance_De("10/20", {{"Anglais", "S4", "Haddad"}, {"Gestion", "S5", "Zouari"}}, "08:00");

// Two classes of the category GL share a lecture on Monday at 08:00; RT1 has weeks A and B then. At 09:45 GL A is split in three.
struct Lycee : Banc
{
    Lycee()
    {
        Ouvrir(contexte);
        Ecrire(
            "INSERT INTO `CatClasse` (`Nom`, `Nom_Ar`, `Année`, `Département`) VALUES ('GL', 'برمجيات', 1, 'INF'), ('RT', '', 1, 'INF')");
        Ecrire(
            "INSERT INTO `Classe` (`Nom`, `Categorie`, `Année`, `Département`) VALUES ('GL A', 'GL', 1, 'INF'), ('GL B', 'GL', 1, 'INF'), "
            "('RT1', 'RT', 1, 'INF'), ('Libre', '', 1, 'INF')");
        Ecrire("INSERT INTO `Enseignant` (`Nom`, `Situa`, `Prénom`, `Nom_Ar`) VALUES ('N''Diaye', 'Mme', 'Awa', 'نداي')");
        Ecrire("INSERT INTO `Matière` (`Nom`, `Nom_Ar`) VALUES ('Analyse', 'التحليل')");
        Poser(contexte.base, "GL A", "Lundi1", analyse);
        Poser(contexte.base, "GL B", "Lundi1", analyse);
        Poser(contexte.base, "RT1", "Lundi1", alternee);
        Poser(contexte.base, "GL A", "Lundi2", groupes);
        Poser(contexte.base, "RT1", "Lundi2", analyse, 2);
        semaine.Nb_Seances = {2, 2, 2, 2, 2, 1};
        Calendrier::Afficher_Dates(contexte.base, lundi, semaine);
    }

    void Ecrire(const char* sql) { contexte.base.Ecrire(QString::fromUtf8(sql)); }
    void Noter(const char* table, const char* colonne, const QString& classe, const QDate& jour, int rangee, const Seine& seine,
        const QVariant& valeur)
    {
        contexte.base.Ecrire(ColonnesSeance::Insertion(table, {"DateX", colonne}),
            ColonnesSeance::Valeurs(seine, classe, {jour.dayOfWeek(), rangee}, 1) << jour << valeur);
    }
    void Absent(const QString& classe, const QDate& jour, int rangee, const Seine& seine, const QVariant& choix = 7)
    {
        Noter("Abscence", "Choix", classe, jour, rangee, seine, choix);
    }
    void Rattraper(const QString& classe, const QDate& jour, const Seine& seine, const QVariant& devoir = 0)
    {
        Noter("Ratrap", "ControlC", classe, jour, 2, seine, devoir);
    }
    Semestre Premier() const { return {contexte.base, 1}; }

    Contexte contexte;
    Semaine semaine;
};

// Tabs as "|", so that a difference can be read.
QStringList Lisibles(QStringList lignes, int depuis = 0)
{
    return lignes.replaceInStrings("\t", "|").mid(depuis);
}
}

class TestBilans : public QObject
{
    Q_OBJECT

private slots:
    void Les_Periodes()
    {
        const Calendrier::Tranche tranche{1, {}, {}, {2026, 9, 14}, {2027, 1, 30}};
        const QStringList attendues{"02 novembre 2026/07 novembre 2026", "01 novembre 2026/30 novembre 2026",
            "14 septembre 2026/30 janvier 2027", "01 septembre 2026/15 juillet 2027", "01 septembre 2000/15 juillet 2027"};
        for (int etendue = 0; etendue < attendues.size(); ++etendue) {
            const auto periode = PeriodeNotes::Periode_Notes(PeriodeNotes::Etendue(etendue), lundi, tranche, 2026);
            QCOMPARE(periode.Montrer(periode.premier, Langue::Francais) + '/' + periode.Montrer(periode.dernier, Langue::Francais),
                attendues[etendue]);
        }
        const QDate fin_d_annee(2026, 12, 28);   // today lies in the next month
        for (const auto& [aujourdhui, mois] : {std::pair(QDate(2027, 1, 2), 1), {QDate(2027, 1, 4), 12}})
            QCOMPARE(PeriodeNotes::Periode_Notes(PeriodeNotes::Un_Mois, fin_d_annee, tranche, 2026, aujourdhui).premier.month(), mois);
    }

    void Une_Classe_A_Une_Ligne_Par_Groupe_Absent()
    {
        Lycee l;
        l.Absent("GL A", lundi, 2, groupes, 6);
        l.Absent("GL A", lundi, 1, analyse, {});
        l.Absent("RT1", lundi.addDays(5), 1, alternee, 56);
        l.Absent("GL A", lundi.addDays(7), 1, analyse);
        l.Absent("GL A", lundi.addDays(-1), 1, analyse);
        l.Rattraper("GL A", lundi.addDays(1), groupes, {});
        l.Rattraper("RT1", lundi.addDays(2), alternee, -1);
        QCOMPARE(Lisibles(NotesAbsences{la_semaine}.Notes_Classe(l.contexte, "GL A")),
            (QStringList{
                "  Absences et Remplacements de la Classe GL A| du : 02 novembre 2026 au: 07 novembre 2026",
                "|Date|Heure|Matière|Salle|Enseignant",
                "Absence      |02/11/2026|08:00|Analyse|Amphi| N'Diaye  ",
                "Absence      |02/11/2026|09:45|Physique|L2| Mrad/ Ayari ",
                "Absence      |02/11/2026|09:45|Droit|L3| Keller  ",
                "Remplacement |03/11/2026|09:45|Chimie|L1| Sassi",
                "Remplacement |03/11/2026|09:45|Physique|L2| Mrad",
                "Remplacement |03/11/2026|09:45|Droit|L3| Keller",
            }));

        const QStringList toutes = Lisibles(NotesAbsences{.periode = la_semaine, .titres = true}.Notes_Classe(l.contexte, {}));
        QCOMPARE(toutes.size(), 10);
        QCOMPARE(toutes[2], "Absence      |02/11/2026|08:00|Analyse / GL A|Amphi|Mme N'Diaye  ");
        QCOMPARE(toutes[5], "Absence      |07/11/2026|08:00|Gestion / RT1|S5| Zouari  ");
        QCOMPARE(toutes[9], "Devoir Surveillé |04/11/2026|08:00|Anglais / RT1|S4| Haddad");

        l.contexte.textes.langue = Langue::Arabe;
        QCOMPARE(
            Lisibles(NotesAbsences{la_semaine}.Notes_Classe(l.contexte, "GL A"))[2], "غياب      |02/11/2026|08:00|التحليل|Amphi| نداي  ");
    }

    void Un_Enseignant_Groupe_A_Une_Ligne_Par_Seance()
    {
        Lycee l;
        for (const char* classe : {"GL A", "GL B"})
            l.Absent(classe, lundi, 1, analyse);
        l.Absent("GL A", lundi, 2, groupes);
        l.Absent("GL A", lundi, 4, Seance_De("Analyse", "S2", "N'Diaye", "14:00"));
        l.Rattraper("GL A", {2026, 11, 5}, analyse, 1);
        l.Rattraper("GL A", {2026, 12, 5}, analyse, 1);   // the same day of another month is another day
        const auto notes = [&](const QString& nom, bool grouper) {
            return Lisibles(NotesAbsences{.periode = l_annee, .grouper = grouper}.Notes_Enseignant(l.contexte, nom, nom), 2);
        };
        QCOMPARE(notes("N'Diaye", true),
            (QStringList{"Absence       |02/11/2026|08:00|Analyse|Amphi|GL A/ B", "Absence       |02/11/2026|14:00|Analyse|S2|GL A",
                "Devoir Surveillé |05/11/2026|08:00|Analyse|Amphi|GL A", "Devoir Surveillé |05/12/2026|08:00|Analyse|Amphi|GL A"}));
        QCOMPARE(notes("N'Diaye", false).size(), 5);
        l.Rattraper("GL A", {2026, 11, 3}, groupes);
        QCOMPARE(notes("ayari", false),
            (QStringList{"Absence       |02/11/2026|09:45|Physique|L2|GL A", "Remplacement |03/11/2026|09:45|Physique|L2|GL A"}));
        QVERIFY(notes("", false).isEmpty());

        Seine un_groupe = groupes;   // as the absence of the third group alone is stored
        un_groupe.Poser_Bloc(0, {});
        un_groupe.Poser_Bloc(1, {});
        l.Absent("GL A", lundi.addDays(7), 2, un_groupe, 4);
        QCOMPARE(notes("Keller", false)[1], "Absence       |09/11/2026|09:45|Droit|L3|GL A");
    }

    // As a click on the end of a session marks it, here for one group after the other.
    void Une_Seance_Non_Tenue_Est_Manquee()
    {
        Lycee l;
        Pointages pointages(l.contexte.base, 0);
        const SeancePointee ou{.classe = "GL A", .matiere = {}, .position = {1, 2}, .jour = lundi, .horaire = *groupes.Horaire()};
        const auto cliquer = [&](const SalleVide& vide, bool notee = true) {
            pointages.Set_Absence_Globale({{ou, vide}}, notee);
            const Seine partie = vide.Part_De(groupes);
            pointages.Nvalider_Abscence(ou, partie, false, notee, Pointages::Blocs_Absents(partie), Pointages::AbsenceGlobale);
        };
        const auto notes = [&] { return Lisibles(NotesAbsences{la_semaine}.Notes_Classe(l.contexte, "GL A"), 2).join(','); };
        const SalleVide physique{"L2", {"Mrad", "Ayari"}};
        cliquer(physique);
        QCOMPARE(notes(), "Absence      |02/11/2026|09:45|Physique|L2| Mrad/ Ayari – Non tenue");
        QCOMPARE(NotesAbsences{la_semaine}.Notes_Enseignant(l.contexte, "Ayari", "Ayari").size(), 3);
        QCOMPARE(NotesAbsences{la_semaine}.Notes_Enseignant(l.contexte, "Sassi", "Sassi").size(), 2);
        cliquer({"L3", {"Keller"}});
        cliquer(physique, false);   // taken back
        QCOMPARE(notes(), "Absence      |02/11/2026|09:45|Droit|L3| Keller – Non tenue");

        const auto taux = [&](const std::vector<SeanceNonTenue>& non_tenues) {
            return Bilans::Compter_Presences(l.contexte.base, l.Premier(), l.semaine, {0, 1}, non_tenues)[1];
        };
        const Bilans::Taux sans = taux({}), avec = taux(Pointages::Non_Tenues(l.contexte, lundi, lundi));
        QCOMPARE(avec.Sean_Ass, sans.Sean_Ass - 1);
        QCOMPARE(avec.Ens_Abs, 0);   // nobody says that he wasn't there

        // The lesson changes afterwards: what was noted stays about whom it was.
        pointages.Set_Absence_Globale({{ou, {"L3", {"Keller"}}}}, false);
        cliquer(physique);
        const QString alors = notes();
        for (const char* depuis : {"UPDATE `Emplois` SET `XEnseignant1`='Sassi' WHERE `XEnseignant1`='Mrad'",
                 "UPDATE `Emplois` SET `Classe`='GL B' WHERE `Classe`='GL A'", "DELETE FROM `Emplois`"}) {
            l.contexte.base.Ecrire(depuis);
            QCOMPARE(notes(), alors);
            QCOMPARE(Pointages::Non_Tenues(l.contexte, lundi, lundi).size(), size_t(1));
        }
        // Older versions copied the whole lesson. Another class shares this group: it was marked there.
        l.contexte.base.Ecrire("DELETE FROM `AbsenceGlobale`");
        l.contexte.base.Ecrire("UPDATE `AbsenceG` SET `Classe`='RT1'");
        l.Noter("AbsenceGlobale", "Choix", "GL A", lundi, 2, groupes, 1);
        const Seine partagee = physique.Part_De(groupes);
        l.Noter("AbsenceGlobale", "Choix", "RT1", lundi, 2, partagee, Pointages::Blocs_Absents(partagee));
        QCOMPARE(Pointages::Non_Tenues(l.contexte, lundi, lundi).size(), size_t(2));
        // Then a new group is marked; of an older copy only the week of its date counts.
        Poser(l.contexte.base, "GL A", "Lundi2", Seance_De("Chimie", "L9", "Chebbi", "09:45"));
        cliquer({"L9", {"Chebbi"}});
        const QString avec_chimie = alors + ",Absence      |02/11/2026|09:45|Chimie|L9| Chebbi – Non tenue";
        QCOMPARE(notes(), avec_chimie);
        l.contexte.base.Ecrire("DELETE FROM `AbsenceGlobale` WHERE `Enseignant1`='Chebbi'");
        l.Noter("AbsenceGlobale", "Choix", "GL A", lundi, 2,
            Seance_De("10/20", {{"Chimie", "L9", "Chebbi"}, {"Chimie", "L9", "Chebbi"}}, "09:45"), 1);
        QCOMPARE(notes(), avec_chimie);
    }

    void Un_Rattrapage_Rejoint_La_Premiere_Absence_Qui_L_Attend()
    {
        Lycee l;
        const Seine a_deux = Avec_Second(Seance_De("Droit", "S1", "Keller", "11:30"), 0, "Mrad");
        l.Absent("GL A", lundi, 1, analyse);
        l.Absent("GL A", lundi.addDays(7), 1, analyse);
        l.Absent("GL A", lundi.addDays(8), 1, a_deux);
        l.Rattraper("GL A", lundi.addDays(9), Seance_De("Analyse", "S9", "Sassi", "17:00"));
        l.Rattraper("GL A", lundi.addDays(10), Seance_De("Analyse", "S9", "N'Diaye", "17:00"));
        l.Rattraper("GL A", lundi.addDays(11), analyse, 1);
        l.Rattraper("GL A", lundi.addDays(12), a_deux);
        const Seine manquee = Seance_De("Chimie", "L2", "Ayari", "08:00");   // a make-up session doesn't make up for itself
        l.Absent("GL A", lundi.addDays(14), 2, manquee);
        l.Rattraper("GL A", lundi.addDays(14), manquee);
        QCOMPARE(Lisibles(NotesAbsences{.periode = l_annee, .deux_colonnes = true}.Notes_Classe(l.contexte, "GL A"), 2),
            (QStringList{
                "02/11/2026|08:00|Analyse|Amphi|N'Diaye|12/11/2026|17:00|S9",
                "09/11/2026|08:00|Analyse|Amphi|N'Diaye|........|........|........",
                "10/11/2026|11:30|Droit|S1|Keller/ Mrad|14/11/2026|11:30|S1",
                "16/11/2026|08:00|Chimie|L2|Ayari|........|........|........",
                "........|........|Analyse|........|Sassi|11/11/2026|17:00|S9",
                "........|........|Chimie|........|Ayari|16/11/2026|08:00|L2",
            }));

        // A shared lesson, missed on the week of its second class.
        Lycee partage;
        for (const char* classe : {"GL B", "GL A"})
            partage.Absent(classe, lundi, 1, analyse);
        partage.Rattraper("GL A", lundi.addDays(9), analyse);   // for one of them
        for (const char* classe : {"GL A", "GL B"})
            partage.Rattraper(classe, lundi.addDays(10), analyse);
        const NotesAbsences paires{.periode = l_annee, .deux_colonnes = true, .grouper = true};
        QCOMPARE(Lisibles(paires.Notes_Enseignant(partage.contexte, "N'Diaye", {}), 2),
            (QStringList{"02/11/2026|08:00|Analyse|Amphi|GL A/ B|12/11/2026|08:00|Amphi",
                "........|........|Analyse|........|GL A|11/11/2026|08:00|Amphi"}));
    }

    void Les_Taux_Comptent_Une_Salle_Une_Fois()
    {
        Lycee l;
        for (const char* classe : {"GL A", "GL B"})
            l.Absent(classe, lundi, 1, analyse);
        Seine un_des_deux = groupes;   // Mrad is away, Ayari holds the session
        un_des_deux.Poser_Bloc(0, {});
        un_des_deux.Poser_Enseignant(1, 1, {});
        un_des_deux.Poser_Bloc(2, {});
        l.Absent("GL A", lundi, 2, un_des_deux, 2);
        Seine second_groupe = Seance_De("01/02", {{"Droit", "S7", "Zouari"}, {"Gestion", "S8", "Haddad"}}, "09:45");
        Poser(l.contexte.base, "RT1", "Lundi2", second_groupe);
        second_groupe.Poser_Bloc(0, {});   // neither absence tells the room of a first group
        l.Absent("RT1", lundi, 2, second_groupe, 2);
        l.Absent("RT1", lundi.addDays(7), 1, alternee);
        l.Absent("RT1", lundi, 1, Seance_De("Droit", "S9", "Sassi", "08:00"));   // from a make-up session
        const auto compter = [&](bool paire) {
            return Bilans::Compter_Presences(l.contexte.base, l.Premier(), l.semaine, {0, paire ? 2 : 1, paire ? 2 : 1});
        };
        const QStringList lignes = Lisibles(Bilans::Rapport_Presences(l.contexte.textes, l.semaine, compter(false)));
        QCOMPARE(lignes.size(), 3 + 6 * (2 + 2));
        QCOMPARE(lignes[0], "Présences Du : 02 novembre 2026   Au : 07 novembre 2026");
        QCOMPARE(lignes.mid(3, 7),
            (QStringList{"", "02/11/2026", "Séance 1|   2|   1|   50%|   2|   1|   50%", "Séance 2|   6|   2|   66,67%|   5|   4|   80%",
                "", "03/11/2026", "Séance 1|   0|   0|   –|   0|   0|   –"}));

        Bilans::Enregistrer_Taux(l.contexte.base, compter(false));
        Bilans::Enregistrer_Taux(l.contexte.base, compter(true));   // week B stands in the place of week A, and the figures are replaced
        QCOMPARE(Compter(l.contexte.base, "Taux_Abs_Ens"), 12);
        Poser(l.contexte.base, "RT1", "Mardi1", Seance_De("10/20", {{"Anglais", "S4", "Haddad"}}, "08:00"));   // in week A alone
        for (const bool paire : {false, true})
            QCOMPARE(compter(paire)[2].Nb_Sean, paire ? 0 : 1);
        // One group is free; elsewhere the subject is still to be chosen, and the teacher is absent.
        const Seine sans_matiere = Seance_De(" ", "S1", "Sassi", "08:00");
        Poser(l.contexte.base, "RT1", "Mercredi1", Seance_De("01/02", {{" ", "", ""}, {"Droit", "S7", "Zouari"}}, "08:00"));
        Poser(l.contexte.base, "RT1", "Jeudi1", sans_matiere);
        l.Absent("RT1", lundi.addDays(3), 1, sans_matiere);
        QCOMPARE(compter(false)[4].Nb_Sean, 1);
        QVERIFY(compter(false)[6].Nb_Sean == 1 && compter(false)[6].Sean_Ass == 0);
        // The next semester begins on Tuesday.
        QCOMPARE(Bilans::Compter_Presences(l.contexte.base, l.Premier(), l.semaine, {0, 2, 1})[2].Nb_Sean, 1);
        l.semaine.feries[1] = "Fête";
        QCOMPARE(compter(false)[2].Nb_Sean, 0);
        l.semaine.feries[1].clear();
        QCOMPARE(Compter(l.contexte.base,
                     "Taux_Abs_Ens WHERE DateX='2026-11-02' AND Seance='Lundi1' AND Nb_Ens=2 AND Ens_Abs=1 AND Nb_Sean=2 AND Sean_Ass=1 "
                     "AND Taux_Abs=50"),
            1);
    }

    // GL A and GL B sit together with two teachers, each of whom was marked absent by himself.
    void Les_Taux_Sans_Salles()
    {
        Lycee l;
        l.Ecrire("DELETE FROM `Emplois`");
        const Seine commune = Avec_Second(Seance_De("Analyse", "", "Sassi", "08:00"), 0, "Mrad");
        for (const char* classe : {"GL A", "GL B"})
            Poser(l.contexte.base, classe, "Lundi1", commune);
        for (const char* classe : {"RT1", "Libre"})
            Poser(l.contexte.base, classe, "Lundi1", Seance_De("Droit", "", QStringLiteral("Prof ") + classe, "08:00"));
        for (const char* absent : {"Sassi", "Mrad"})
            l.Absent("GL A", lundi, 1, Seance_De("Analyse", "", absent, "08:00"));
        const Bilans::Taux taux = Bilans::Compter_Presences(l.contexte.base, l.Premier(), l.semaine, {})[0];
        QCOMPARE((QList{taux.Nb_Ens, taux.Ens_Abs, taux.Nb_Sean, taux.Sean_Ass}), (QList{4, 2, 3, 2}));
    }

    void Les_Etudiants_Se_Comptent_Par_Categorie()
    {
        Lycee l;
        l.Ecrire(
            "INSERT INTO `Etudiant` (`Nom`, `Classe`, `CIN_Passeport`) VALUES ('A', 'GL A', '1'), ('B', 'gl b', '2'), ('C', 'Libre', '3')");
        l.Ecrire(
            "INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `Seance`, `Tranche`) VALUES ('A', 'GL A', '2026-11-03', 'Mardi2', 1), "
            "('B', 'GL B', '2026-11-03', 'Mardi2', 1), ('A', 'GL A', '2026-11-07', 'Samedi1', 1), ('C', 'Libre', '2026-11-03', 'Mardi2', 1), "
            "('A', 'GL A', '2026-11-10', 'Mardi2', 1), ('A', 'GL A', '2026-11-03', 'Mardi1', 2)");
        l.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Classe`, `CIN_Passeport`) VALUES ('D', 'RT1', '4'), ('E', 'RT1', '5')");
        l.Ecrire("INSERT INTO `Etud_Abs` (`Nom`, `Classe`, `Jour`, `Seance`, `Tranche`) VALUES ('RT1', 'RT1', '2026-11-02', 'Lundi1', 1)");
        // A date tells its week, whatever period it was recorded in.
        const QStringList bilan = Bilans::Bilan_Absences_Etudiants(l.contexte, l.semaine);
        QVERIFY(bilan[0].endsWith("Du : 02 novembre 2026   Au : 07 novembre 2026"));
        QCOMPARE(Lisibles(bilan, 2),
            (QStringList{"|Lundi|Mardi|Mercredi|Jeudi|Vendredi|Samedi", "", "GL", "2", "Séance 1|0|1|0|0|0|1", "Séance 2|0|2|0|0|0|0", "RT",
                "2", "Séance 1|2|0|0|0|0|0", "Séance 2|0|0|0|0|0|0"}));

        const auto page
            = [&](bool presences, bool arabe) { return Lisibles(Lettres::Extraire_Page_Bilan(bilan, 2, presences, arabe).page); };
        QCOMPARE(page(false, false), Lisibles(bilan, 4));
        QCOMPARE(page(true, false).mid(0, 3), (QStringList{"GL", "2", "0|1|0|0|0|1"}));
        QCOMPARE(page(false, true).mid(0, 3), (QStringList{"GL", "2", "1|0|0|0|1|0"}));
        const Lettres::Extrait de_21 = Lettres::Extraire_Page_Bilan(bilan.mid(0, 4) + QStringList(21 * 4, "x"), 2, false, false);
        QCOMPARE(de_21.page.size(), 20 * 4);   // no category is cut in two
        QCOMPARE(de_21.reste, bilan.mid(0, 4) + QStringList(4, "x"));
    }

    void Une_Lettre_Dit_Absences_Et_Rattrapages()
    {
        const QStringList notes{"titre", "", "Absence\t1", "Absence\t2", "Absence\t3", "Absence\t4", "Remplacement\t5", "Devoir\t6"};
        const auto lettres = [&](int lignes) {
            QStringList toutes;
            for (Lettres::Extrait e = Lettres::Extraire_Page_Rapport(notes, lignes); !e.page.isEmpty();
                 e = Lettres::Extraire_Page_Rapport(e.reste, lignes))
                toutes << e.page.replaceInStrings(QRegularExpression("^.*\t"), "").join(' ');
            return toutes;
        };
        QCOMPARE(lettres(3), (QStringList{"1 2 5", "3 4 6"}));
        QCOMPARE(lettres(4), (QStringList{"1 2 5 6", "3 4"}));
        QCOMPARE(lettres(10), QStringList("1 2 3 4 5 6"));
    }

    void L_Occupation_D_Un_Jour()
    {
        Lycee l;
        Grille grille;
        grille.lignes = {{480, 90}, {585, 90}};
        l.Ecrire("UPDATE `Emplois` SET `Commune`=1 WHERE `Matière`='Analyse'");
        QCOMPARE(Lisibles(Occupation{.derniere = 2, .grouper = true}.Occupation_Salles(l.contexte, l.Premier(), grille)),
            (QStringList{"", "Séance 1|08:00 - 09:30", "GL|Amphi|Analyse||N'Diaye", "RT1|S4|Anglais||Haddad (Semaine A)",
                "RT1|S5|Gestion||Zouari (Semaine B)", "", "Séance 2|09:45 - 11:15", "GL A|L1|Chimie||Sassi", "GL A|L2|Physique||Mrad",
                "GL A|L2|Physique||Ayari", "GL A|L3|Droit||Keller"}));
        QCOMPARE(Lisibles(Occupation{}.Occupation_Salles(l.contexte, l.Premier(), grille))[3], "GL B|Amphi|Analyse||N'Diaye");

        // One class of the category is elsewhere, and the row says the hours of most sessions only.
        l.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('GL C', 'GL')");
        l.Ecrire("UPDATE `Emplois` SET `Debut`='08:10' WHERE `Matière`='Analyse'");
        QCOMPARE(Lisibles(Occupation{.grouper = true}.Occupation_Salles(l.contexte, l.Premier(), grille))[2],
            "GL A/ B|Amphi|Analyse||N'Diaye (08:10 - 09:40)");
        l.Ecrire("UPDATE `Emplois` SET `Durée`=120 WHERE `Matière`='Anglais'");   // still there in the second hour
        QVERIFY(Lisibles(Occupation{.premiere = 2, .derniere = 2}.Occupation_Salles(l.contexte, l.Premier(), grille))
                    .contains("RT1|S4|Anglais||Haddad (Semaine A, 08:00 - 10:00)"));
    }

    void Les_Options_Et_Les_Matieres()
    {
        Lycee l;
        l.Ecrire("UPDATE `TypeSeance` SET `NomCourt`='OpTD' WHERE `Ref`=8");
        Seine option = analyse;
        for (const auto& [type, classe] : {std::pair{8, "GL B"}, {8, "RT1"}, {7, "GL A"}}) {
            option.Poser_Type(type);
            Poser(l.contexte.base, classe, "Mardi1", option);
        }
        l.contexte.textes.langue = Langue::Anglais;   // the letter is French all the same
        QCOMPARE(Lisibles(Lettres::Cours_Optionnels(l.contexte, l.Premier(), "GL")),
            QStringList("Analyse|TD|Mme Awa N'Diaye|Mardi|08:00 09:30|Amphi"));
        QCOMPARE(Matieres_Questionnaire(l.Premier(), "GL A"), (QStringList{"Analyse", "Chimie", "Droit", "Physique"}));
        l.contexte.textes.langue = Langue::Arabe;
        QVERIFY(Lettres::Cours_Optionnels(l.contexte, l.Premier(), "GL")[0].startsWith("التحليل\t"));
    }

    void Une_Annee_Se_Retrouve_Dans_Les_Notes()
    {
        const Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Ecole().Remplir(contexte.base);
        Vivre_Une_Annee(contexte.base);
        const int absences = Compter(contexte.base, "Abscence"), rattrapages = Compter(contexte.base, "Ratrap");
        QVERIFY(rattrapages > 50 && absences > rattrapages && Compter(contexte.base, "Présence") > 20 * absences);
        QCOMPARE(NotesAbsences{l_annee}.Notes_Classe(contexte, {}).size(), 2 + absences + rattrapages);
        const QStringList paires = NotesAbsences{.periode = l_annee, .deux_colonnes = true}.Notes_Classe(contexte, {});
        QCOMPARE(paires.size(), 2 + absences);
        QCOMPARE(paires.filter("........").size(), absences - rattrapages);
    }
};

ESSAI(TestBilans)
#include "test_bilans.moc"
