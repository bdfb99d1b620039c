#include "tests/Essai.h"
#include "tests/school/Ecole.h"
#include "tests/school/Epreuves.h"
#include "tests/school/Poste.h"
#include "tests/school/Serveur.h"
#include "timetable/views/Constats.h"
#include "tools/occupation/Absences.h"
#include "tools/occupation/Dessin.h"

using namespace Zedara;

namespace
{
const QDate mercredi(2026, 10, 14), lundi(2026, 10, 12);

// Three rooms, looked at on a Wednesday.
struct Essai : PosteSeul
{
    Essai()
    {
        Ecrire("INSERT INTO `Salle` (`Nom`, `Places`, `Zone`, `Département`) VALUES ('S1', 30, 1, 'INF'), ('S2', 40, 2, NULL), "
               "('S3', NULL, 3, 'GC')");
        Ecrire("INSERT INTO `Classe` (`Nom`, `Capacite`) VALUES ('G1', 20), ('G2', 25)");
    }

    PeriodeMontree Periode(std::optional<SemaineExamen> examens = {}) const
    {
        return PeriodeMontree::Lire(contexte, {1, "S", {}, {2026, 9, 14}, {2027, 1, 4}}, examens);
    }
    std::vector<Case> Cases(size_t salle) { return occupation.Composer().rangees.at(salle).cases; }
    // Of every room; the boxes of one are parted by "+".
    QStringList Textes()
    {
        QStringList textes;
        for (const Rangee& rangee : occupation.Composer().rangees) {
            QStringList boites;
            for (const Case& une : rangee.cases)
                boites << une.Texte_Case;
            textes << boites.join('+');
        }
        return textes;
    }
    QStringList Totaux()
    {
        QStringList totaux;
        for (const Total& total : occupation.Composer().totaux)
            totaux << total.Texte();
        return totaux;
    }
    void Cliquer(size_t salle, bool classes, bool etudiants)
    {
        const Planche planche = occupation.Composer();
        Absences(contexte, planche).Clic_Absence(planche.rangees.at(salle).cases.at(0), classes, etudiants);
    }
    // Whether the main program marks the first session of that Monday.
    bool Marquee(Vue::Genre genre, const QString& nom)
    {
        const Vue vue{genre, nom, 1, true};
        Calendrier::Afficher_Dates(contexte.base, lundi, semaine);
        semaine[{1, 1}].Matiere = "Analyse";
        Constats::Lire(contexte.base, semaine).Marquer(*contexte.semestres.Lire(contexte.base, 1), vue, semaine);
        return semaine.Marque({1, 1}) == Icone::Absence;
    }

    Occupation occupation{contexte, Periode(), mercredi};
};

template <typename F>
bool Refuse(F acte)
{
    try {
        acte();
    } catch (const Erreur&) {
        return true;
    }
    return false;
}
}

class TestOccupationSalles : public QObject
{
    Q_OBJECT

private slots:
    void Chaque_Seance_Est_Dans_Sa_Salle_data() { Serveur::Les_Deux_Bases(); }
    void Chaque_Seance_Est_Dans_Sa_Salle()
    {
        PosteSeul poste;
        Base& base = poste.contexte.base;
        Ecole().Remplir(base);
        Examiner_Ecole(base);
        const auto stockees = [&](const QString& table, const QStringList& colonnes, const QString& condition) {
            std::set<QString> cles;
            for (const QString& colonne : colonnes)
                for (const Ligne& l : base.Lire(QStringLiteral("SELECT `%1`, `Classe`, `Seance`, `Debut` FROM %2 WHERE `%1`<>'' AND %3")
                                                    .arg(colonne, table, condition)))
                    cles.insert(QStringList{l.Texte(0), l.Texte(1), l.Texte(2), Texte_Minutes(*Minutes(l.Texte(3)))}.join('|'));
            return cles;
        };
        const auto seances = stockees("Emplois", ColonnesSeance::Salles(), "`Tranche`=2");
        const auto examens = stockees("EXAMEN", {"Salle", "Salle2", "Salle3", "Salle4"}, "`Tranche`=2 AND `Semaine`=1");
        QVERIFY(seances.size() > 150 && examens.size() > 30);
        Serveur::Selon_Le_Cas(base);

        const auto montrees = [&](std::optional<SemaineExamen> semaine) {
            Occupation occupation(poste.contexte, PeriodeMontree::Lire(poste.contexte, Calendrier::Tranches(base).at(1), semaine));
            occupation.Poser_Lignes(29);
            std::set<QString> cles;
            for (int jour = 1; jour <= 6; ++jour) {
                occupation.Choisir_Jour(jour);
                for (const Rangee& rangee : occupation.Composer().rangees)
                    for (const Case& une : rangee.cases)
                        for (const Occupant& o : une.occupants)
                            cles.insert(QStringList{
                                rangee.nom, o.classe, Position{jour, une.Rang_Seance() + 1}.Code(), Texte_Minutes(o.horaire.debut)}
                                            .join('|'));
            }
            return cles;
        };
        QVERIFY(montrees({}) == seances);
        QVERIFY(montrees(SemaineExamen::Examen1) == examens);
    }

    void Dit_Ce_Qui_Occupe_Une_Salle_data()
    {
        using Parties = std::vector<QStringList>;
        QTest::addColumn<QString>("code");
        QTest::addColumn<Parties>("parties");
        QTest::addColumn<int>("semaine");
        QTest::addColumn<QStringList>("textes");
        const Parties alternee{{"M1", "S1", "T1"}, {"M2", "S1", "T2"}}, trois{{"M1", "S1", "T1"}, {"M2", "S2", "T2"}, {"M3", "S3", "T3"}};
        const Parties quatre{{"M1", "S1", "T1"}, {"M2", "S2", "T2"}, {"M3", "S3", "T3"}, {"M4", "S1", "T4"}};
        QTest::newRow("every week, in week B") << "00" << Parties{{"M1", "s1", "T1"}} << 2 << QStringList{"G1 T1 [M1]", "", ""};
        QTest::newRow("both weeks") << "10/20" << alternee << 0 << QStringList{"G1 T1 [M1] =   T2 [M2]", "", ""};
        QTest::newRow("week A") << "10/20" << alternee << 1 << QStringList{"G1 T1 [M1]", "", ""};
        QTest::newRow("three groups, in week B") << "01/02/03" << trois << 2 << QStringList{"G1 T1 [M1]", "G1  T2 [M2]", "G1  T3 [M3]"};
        QTest::newRow("groups of week A") << "11/12/21/22" << quatre << 1 << QStringList{"G1 T1 [M1]", "G1  T2 [M2]", ""};
        QTest::newRow("groups of week B") << "11/12/21/22" << quatre << 2 << QStringList{"G1  T4 [M4]", "", "G1  T3 [M3]"};
    }
    void Dit_Ce_Qui_Occupe_Une_Salle()
    {
        QFETCH(QString, code);
        QFETCH(std::vector<QStringList>, parties);
        QFETCH(int, semaine);
        QFETCH(QStringList, textes);
        Essai e;
        e.Poser("G1", "Lundi1", Seance_De(code, parties, "08:00"));
        e.occupation.Poser_Lignes(20);
        e.occupation.details.semaine = semaine;
        QCOMPARE(e.Textes(), textes);
    }

    void Nomme_Toutes_Les_Classes()
    {
        Essai e;
        e.occupation.Poser_Lignes(20);
        e.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('MP1A', 'MP1'), ('MP1B', 'MP1'), ('MP1C', 'MP1')");
        for (const auto& [classe, textes] :
            {std::pair{"MP1A", "MP1A T1 [Analyse]"}, {"MP1B", "MP1A/ B T1 [Analyse]"}, {"MP1C", "MP1 T1 [Analyse]"}}) {
            e.Poser(classe, "Lundi1", Seance_De("Analyse", "S1", "T1", "08:00"));
            QCOMPARE(e.Textes()[0], textes);
        }
        e.Poser("G1", "Lundi2", Seance_De("10/20", {{"Analyse", "S1", "T1"}, {"Droit", "S2", "T1"}}, "09:45"));
        e.Poser("G2", "Lundi2", Seance_De("10/20", {{"Sport", "S2", "T3"}, {"Droit", "S1", "T2"}}, "09:45"));
        QCOMPARE(e.Textes()[0], "MP1 T1 [Analyse]+G1 T1 [Analyse] = G2  T2 [Droit]");
        QCOMPARE(e.Textes()[1], "G2 T3 [Sport] = G1  T1 [Droit]");
        e.Ecrire("UPDATE `Classe` SET `Capacite`=20");
        QCOMPARE(e.Cases(1)[0].Effectif_Case, 20);   // they are never there together
        e.Poser("G1", "Lundi3", Seance_De("Analyse", "S3", "T1", "11:30"));
        e.Poser("G2", "Lundi3", Seance_De("10/20", {{"Droit", "S2", "T2"}, {"Droit", "S3", "T2"}}, "11:30"));
        QCOMPARE(e.Textes()[2], "G1 T1 [Analyse] / G2  T2 [Droit]");   // these are, in week B
    }

    void Suit_Les_Details_Et_La_Matiere()
    {
        Essai e;
        e.Poser("G1", "Lundi1", Seance_De("Analyse", "S1", "T1", "08:00"));
        e.Poser("G2", "Lundi1", Seance_De("Analyse 2", "S2", "T2", "08:00"));
        QCOMPARE(e.Textes()[0], "G1\r\n T1\r\n [Analyse]\r\n");
        e.occupation.details = {.enseignant = false, .matiere = false, .selon_matiere = "Analyse"};
        QCOMPARE(e.Textes(), QStringList({"G1\r\n\r\n", "", ""}));
        e.occupation.details = {false, false, false};
        QCOMPARE(e.Cases(1).size(), 1u);   // a room in use never looks free

        Poser_Examen(e.contexte.base, {"G1", "Lundi2", "Ancien", {"S2"}});
        e.Ecrire("UPDATE `EXAMEN` SET `Matière`=NULL");   // the subject was deleted
        Poser_Examen(e.contexte.base, {"G2", "Lundi2", "Droit", {"S1", "S2"}, {"T1", "T2"}, {"R1", "R2", "R3\\R4"}});
        e.Ecrire("UPDATE `Classe` SET `Capacite`=60");
        e.occupation.Choisir_Periode(e.Periode(SemaineExamen::Examen1));
        e.occupation.details = {.responsable = true};
        QCOMPARE(e.Textes()[1], "G2\r\n T1/T2 R1/R2/R3/R4\r\n [Droit]\r\n");
        QVERIFY(!e.Cases(0)[0].Depasse());   // 60 candidates in 30 and 40 seats
    }

    void Signale_Les_Salles_Partagees_Et_Trop_Petites()
    {
        Essai e;
        e.Poser("G1", "Lundi1", Seance_De("10/20", {{"Analyse", "S1", "T1"}, {"Droit", "S3", "T3"}}, "08:00"));
        e.Poser("G2", "Lundi1", Seance_De("Analyse", "S1", "T2", "08:00"));
        e.Poser("G1", "Lundi2", Seance_De("Sport", "S2", "T1", "09:45", 45));
        e.Poser("G2", "Lundi2", Seance_De("Sport", "S2", "T1", "10:30", 45));
        const Case partagee = e.Cases(0).at(0);
        QCOMPARE(partagee.Detail_Case, "G1\tT1\r\nG2\tT2");
        QVERIFY(partagee.Sessions_Case() == 2 && partagee.Effectif_Case == 45 && partagee.Depasse());
        QVERIFY(e.Cases(1).size() == 2 && !e.Cases(1)[0].Alerte());
        QVERIFY(!e.Cases(2).at(0).Alerte());   // nobody knows its seats
        e.occupation.details.semaine = 2;
        QVERIFY(!e.Cases(0).at(0).Alerte());
    }

    void Montre_Les_Rattrapages_De_La_Date()
    {
        Essai e;
        e.Poser("G1", "Lundi1", Seance_De("Analyse", "S1", "T1", "08:00"));
        for (const auto& [salle, date] : {std::pair{"S1", lundi}, {"S2", lundi}, {"S3", lundi.addDays(7)}})
            e.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                ColonnesSeance::Valeurs(Seance_De("Droit", salle, "T2", "08:00"), salle, {1, 1}, 1) << date);
        QVERIFY(e.Cases(1).empty());
        e.occupation.rattrapages = true;
        QVERIFY(e.Cases(0).size() == 1 && !e.Cases(0)[0].rattrapage && e.Cases(1).at(0).rattrapage && e.Cases(2).empty());
        // A lesson that was missed has left its room, and one of weeks B isn't there.
        e.contexte.base.Ecrire(ColonnesSeance::Insertion("Abscence", {"DateX"}),
            ColonnesSeance::Valeurs(Seance_De("Analyse", "S1", "T1", "08:00"), "G1", {1, 1}, 1) << lundi);
        e.Poser("G2", "Lundi1", Seance_De("10/20", {{" ", "", ""}, {"Analyse", "S2", "T3"}}, "08:00"));
        for (const size_t salle : {0, 1})
            QVERIFY(e.Cases(salle).size() == 1 && e.Cases(salle)[0].rattrapage);
        PeriodeMontree second = e.occupation.Periode();
        second.tranche.Ident = 2;
        e.occupation.Choisir_Periode(second);   // that week is not one of the second semester
        QVERIFY(e.Cases(1).empty());
    }

    void Une_Date_Dit_Son_Conge()
    {
        Essai e;
        e.Ecrire("UPDATE `Conges` SET `Nom`='Fête' WHERE `Jour`='12/10'");
        QCOMPARE(Titre(e.contexte, e.occupation.Composer(), {.date = true}), "Occupation des Salles du Lundi 12/10/26 - Congé");
    }

    // On its date alone, and all of it: the room of a group that it leaves out is free, and so is the hour that it has left.
    void Un_Rattrapage_Prend_La_Place_D_Une_Lecon()
    {
        Essai e;
        e.occupation.Poser_Lignes(20);
        e.occupation.rattrapages = true;
        e.Poser("G1", "Lundi1", Seance_De("01/02", {{"Analyse", "S1", "T1"}, {"Droit", "S2", "T2"}}, "08:00"));
        const auto rattraper = [&](const Seine& seine) {
            e.Ecrire("DELETE FROM `Ratrap`");
            e.contexte.base.Ecrire(
                ColonnesSeance::Insertion("Ratrap", {"DateX"}), ColonnesSeance::Valeurs(seine, "g1", {1, 1}, 1) << lundi);
            return e.Textes();
        };
        QCOMPARE(rattraper(Seance_De("01/02", {{"Analyse", "S1", "T3"}}, "08:00")), (QStringList{"g1 T3 [Analyse]", "", ""}));
        QCOMPARE(rattraper(Seance_De("Sport", "S3", "T3", "10:00")), (QStringList{"", "", "g1 T3 [Sport]"}));
        e.occupation.Choisir_Date(lundi.addDays(7));
        QCOMPARE(e.Textes(), (QStringList{"G1 T1 [Analyse]", "G1  T2 [Droit]", ""}));
    }

    void Ramadan_A_Ses_Seances()
    {
        Essai e;
        e.Poser("G1", "Mercredi1", Seance_De("Analyse", "S1", "T1", "08:00"));
        ::Poser(e.contexte.base, "G1", "Mercredi1", Seance_De("Analyse", "S2", "T1", "10:00"), 9);
        e.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (9, 'Ramadan', '2026-10-14', '2026-11-10')");
        e.occupation.Choisir_Date(mercredi);
        QVERIFY(e.Cases(0).empty() && e.Cases(1).size() == 1);
        QCOMPARE(e.occupation.Composer().periode.au, QDate(2026, 11, 10));
        e.occupation.Choisir_Date(mercredi.addDays(-7));
        QVERIFY(e.Cases(0).size() == 1 && e.Cases(1).empty());
    }

    void Compte_Chaque_Page_Une_Fois()
    {
        Essai e;
        Seine a_deux = Seance_De("Analyse", "S1", "T1", "08:00", 180);
        a_deux.Poser_Enseignant(0, 1, "T2");
        e.Poser("G1", "Lundi1", a_deux);
        e.Poser("G2", "Lundi1", Seance_De("Droit", "S2", "T3", "08:00"));
        e.occupation.Poser_Lignes(0);
        e.occupation.Comptage_Actif = true;
        QCOMPARE(e.Totaux(), QStringList({"30", "30"}));
        QCOMPARE(e.Totaux(), QStringList({"30", "30"}));
        e.occupation.Tourner(1);
        e.occupation.details = {.classe = false, .matiere = false};
        QCOMPARE(e.Totaux(), QStringList({"70/3", "30/0"}));
        e.occupation.Choisir_Jour(1);
        QCOMPARE(e.Totaux(), QStringList({"40/1"}));
        e.Poser("G1", "Mardi1", Seance_De("Analyse", "S2", "T1", "08:00", 240));
        e.occupation.Choisir_Jour(2);
        QCOMPARE(e.Totaux(), QStringList({"40/1", "40/0", "40/0"}));
        e.Ecrire("UPDATE `Seances` SET `Horaire1`='07h00', `Horaire2`='07h45' WHERE `Seance`='Lundi4'");   // a later row, an earlier hour
        QCOMPARE(e.Totaux(), QStringList({"40/1", "40/0", "40/0"}));
    }

    void Filtre_Et_Feuillette()
    {
        Essai e;
        const auto salles = [&](const FiltreSalles& filtre) {
            e.occupation.Filtrer(filtre);
            QString noms;
            for (const Rangee& rangee : e.occupation.Composer().rangees)
                noms += rangee.nom;
            return noms;
        };
        QCOMPARE(salles({0, "INF"}), "S1");
        QCOMPARE(salles({0, "INF", true}), "S1S2");
        QCOMPARE(salles({9}), "");
        e.occupation.Poser_Lignes(0);
        QCOMPARE(salles({3, "INF"}), "S1");
        e.occupation.Tourner(1);
        QCOMPARE(salles({3, "INF"}), "S3");
        QCOMPARE(salles({2}), "S2");
        QCOMPARE(e.occupation.Pages().Total_L_P, 0);

        for (const auto& [nombre, pages] : {std::pair{0, 1}, {20, 1}, {21, 2}, {40, 2}, {41, 3}})
            QCOMPARE(Pagination{nombre}.Pages(), pages);
    }

    void Le_Jour_Et_La_Date_Vont_Ensemble()
    {
        Essai e;
        QCOMPARE(e.occupation.Date(), lundi);
        e.occupation.Suivre(lundi.addDays(7));   // the program was left open over the weekend
        QCOMPARE(e.occupation.Date(), lundi.addDays(7));
        e.occupation.Suivre(mercredi);
        e.occupation.Choisir_Date({2026, 10, 25});   // a Sunday
        for (const int semaines : {3, 0})            // another week than the present one was chosen
            e.occupation.Suivre(mercredi.addDays(7 * semaines));
        e.occupation.Choisir_Jour(3);
        QCOMPARE(e.occupation.Date(), QDate(2026, 10, 21));
        e.occupation.Choisir_Periode(e.Periode(SemaineExamen::Examen2));   // the semester ends on a Monday
        QCOMPARE(e.occupation.Date(), QDate(2027, 1, 20));
        e.occupation.Choisir_Periode({e.Periode().tranche, SemaineExamen::Examen1, {2027, 1, 7}});   // from a Thursday on
        QCOMPARE(e.occupation.Date(), QDate(2027, 1, 13));
        e.occupation.Choisir_Periode(e.Periode());
        QCOMPARE(e.occupation.Date(), lundi);
        e.contexte.etablissement.Premier_Jour = 7;   // this week has begun on Saturday
        e.occupation.Choisir_Jour(6);
        QCOMPARE(e.occupation.Date(), lundi.addDays(-2));
    }

    void L_Emploi_Voit_Les_Absences_data() { Serveur::Les_Deux_Bases(); }
    void L_Emploi_Voit_Les_Absences()
    {
        Essai e;
        const QString longue = "Génie d'été 2026 B";
        e.Poser("G1", "Lundi1", Seance_De("01/02", {{"Analyse", "S1", "T1"}, {"Droit", "S2", "T2"}}, "08:30"));
        e.Poser(longue, "Lundi1", Seance_De("Analyse", "S1", "T1", "08:30"));
        Serveur::Selon_Le_Cas(e.contexte.base);
        const auto compter = [&](const QString& quoi) { return Compter(e.contexte.base, quoi); };

        e.Cliquer(0, true, true);
        QVERIFY(e.Marquee(Vue::Classe, "G1") && e.Marquee(Vue::Classe, longue) && e.Marquee(Vue::Salle, "S1"));
        QVERIFY(e.Marquee(Vue::Enseignant, "T1") && !e.Marquee(Vue::Enseignant, "T2"));
        QCOMPARE(compter("Abscence WHERE `Choix`=1 AND `DateX`='2026-10-12' AND `Debut`='08:30' AND `Durée`=90 AND `TypeS3B`=11"), 2);
        QCOMPARE(compter("Etud_Abs WHERE `Nom`=`Classe` AND `HeureF`='10:00' AND `Ident` IN ('G1', 'Génie d''été 202')"), 2);
        e.Cliquer(0, true, true);
        QCOMPARE(compter("Abscence") + compter("Etud_Abs"), 0);

        e.Cliquer(1, true, false);   // the second group, with its own teacher
        QVERIFY(e.Marquee(Vue::Enseignant, "T2") && !e.Marquee(Vue::Enseignant, "T1"));
        QVERIFY(e.Cases(1)[0].occupants[0].Enseignant_Absent() && e.Cases(0)[0].Absentes(&Occupant::Enseignant_Absent).isEmpty());
        e.Cliquer(0, true, false);   // the first group joins the record of its class
        QVERIFY(e.Marquee(Vue::Enseignant, "T2") && e.Marquee(Vue::Enseignant, "T1"));
        QVERIFY(compter("Abscence WHERE `Classe`='G1'") == 1 && compter("Abscence WHERE `Choix`=3 AND `Durée`=90") == 1);
        e.Cliquer(1, true, false);
        QVERIFY(e.Marquee(Vue::Enseignant, "T1") && !e.Marquee(Vue::Enseignant, "T2"));
        QCOMPARE(compter("Abscence WHERE `Choix`=1"), 2);

        e.contexte.base.Ecrire("DELETE FROM `Abscence` WHERE `Classe`<>'G1'");
        e.Cliquer(0, true, false);   // what is shown is taken back, and nothing else noted
        QCOMPARE(compter("Abscence"), 0);
    }

    void Deux_Programmes_Notent_La_Meme_Seance()
    {
        Essai e;
        Seine entiere = Seance_De("01/02", {{"Analyse", "S1", "T1"}, {"Droit", "S2", "T2"}}, "08:30");
        entiere.Poser_Enseignant(0, 1, "T3");
        e.Poser("G1", "Lundi1", entiere);
        e.Cliquer(0, true, false);   // T1
        const SeancePointee seance{"G1", "Droit", {1, 1}, lundi, {510, 90}, 1};
        for (const auto& [bloc, nom] : {std::pair(1, "T2"), {0, "T3"}}) {   // the attendance mode had not seen it yet
            Seine absente = entiere;
            absente.Poser_Bloc(1 - bloc, {});
            absente.Poser_Bloc(bloc, {entiere.Matiere(bloc), entiere.Salle(bloc), {nom}});
            QVERIFY(Pointages(e.contexte.base, 0).Noter_Absence(seance, absente, 1 << bloc));
        }
        QCOMPARE(e.Cases(0)[0].occupants[0].Absents().size(), 2);
        e.Cliquer(0, true, false);
        QCOMPARE(e.Cases(0)[0].occupants[0].Absents(), QStringList());
        QCOMPARE(e.Cases(1)[0].occupants[0].Absents(), QStringList("T2"));
    }

    void Un_Surveillant_Est_Absent_D_Un_Examen()
    {
        Essai e;
        Poser_Examen(e.contexte.base, {"G1", "Lundi2", "Droit", {"S1"}, {"T1", "T2"}, {"R1"}});
        e.occupation.Choisir_Periode(e.Periode(SemaineExamen::Examen1));
        e.Cliquer(0, true, false);
        QCOMPARE(Compter(e.contexte.base, "Abscence WHERE `Enseignant1`='T1'"), 1);
        QVERIFY(e.Cases(0)[0].occupants[0].Enseignant_Absent());
    }

    void Le_Remplacant_N_Est_Pas_L_Absent()
    {
        Essai e;
        e.Poser("G1", "Lundi1", Seance_De("Analyse", "S1", "T1", "08:00"));
        e.Cliquer(0, true, false);
        e.contexte.base.Ecrire("UPDATE `Abscence` SET `Enseignant1`='T2'");   // of the lesson that this one has replaced
        QVERIFY(!e.Cases(0)[0].occupants[0].Enseignant_Absent());
        for (const int absents : {2, 1}) {
            e.Cliquer(0, true, false);
            QCOMPARE(Compter(e.contexte.base, "Abscence"), absents);
        }
        QCOMPARE(Compter(e.contexte.base, "Abscence WHERE `Enseignant1`='T2'"), 1);
    }

    void Respecte_Les_Droits_Et_Les_Autres_Postes()
    {
        Essai e;
        e.Poser("G1", "Lundi1", Seance_De("Analyse", "S1", "T1", "08:00"));
        const auto notees = [&] { return Compter(e.contexte.base, "Abscence") + Compter(e.contexte.base, "Etud_Abs"); };
        const SeancePointee seance{"G1", "Analyse", {1, 1}, lundi, {480, 90}, 1};
        Pointages(e.contexte.base, 0).Set_Presence({seance}, "T1", true);
        QVERIFY(Refuse([&] { e.Cliquer(0, true, true); }));
        QCOMPARE(notees(), 0);
        Pointages(e.contexte.base, 0).Set_Presence({seance}, "T1", false);

        const Planche ancienne = e.occupation.Composer();
        e.Cliquer(0, true, true);
        Absences(e.contexte, ancienne).Clic_Absence(ancienne.rangees[0].cases[0], true, true);
        QCOMPARE(notees(), 2);
        const Planche montree = e.occupation.Composer();
        e.contexte.base.Ecrire("UPDATE `Abscence` SET `Enseignant2`='T2'");   // of whom this user knows nothing
        QVERIFY(Refuse([&] { Absences(e.contexte, montree).Clic_Absence(montree.rangees[0].cases[0], true, true); }));
        QCOMPARE(notees(), 2);

        e.contexte.Connecter({"agent", Utilisateur::Etendu, 3, {}});
        QVERIFY(Refuse([&] { e.Cliquer(0, true, false); }) && Refuse([&] { e.Cliquer(0, false, true); }));
        e.occupation.Choisir_Date(lundi.addDays(7));
        e.Cliquer(0, true, false);
        e.contexte.Connecter({"invité", Utilisateur::Etendu, 4, {}});
        QVERIFY(Refuse([&] { e.Cliquer(0, false, true); }));
        QCOMPARE(notees(), 3);
    }

    void Tout_Tient_Sur_La_Feuille()
    {
        Essai e;
        for (int i = 4; i < 30; ++i)
            e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES (?, 10)", {QStringLiteral("A%1").arg(i)});
        e.Poser("G1", "Lundi1", Seance_De("Analyse", "A10", "T1", "07:15"));
        e.Poser("G1", "Lundi9", Seance_De("Analyse", "A29", "T1", "19:30", 45));
        const Planche planche = e.occupation.Composer();
        Page page(Page::Paysage);
        const std::vector<Zone> zones = Dessiner(page, e.contexte, planche, {}, Mesures::Mesures_Imprimante());
        QCOMPARE(zones.size(), 2u);
        for (const Zone& zone : zones)
            QVERIFY(QRect(1000, 0, page.ScaleWidth() - 1500, page.ScaleHeight()).contains(zone.boite));
        QVERIFY(std::abs(zones[0].boite.width() - 2 * zones[1].boite.width()) <= 2);
    }
};

ESSAI(TestOccupationSalles)
#include "test_occupation_salles.moc"
