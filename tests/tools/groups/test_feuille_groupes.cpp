#include "common/school/Etablissement.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Lettres.h"
#include "tests/Seances.h"
#include "tests/school/Ecole.h"
#include "tests/school/Epreuves.h"
#include "tests/school/Serveur.h"
#include "tools/groups/Dessin.h"
#include "tools/groups/Mots.h"
#include "tests/Pdf.h"

#include <set>

using namespace Quindor;

namespace
{
constexpr Details tout{true, true, true};

QStringList Lundi(const Feuille& feuille)
{
    QStringList boites;
    for (const Boite& boite : feuille.bandes[0])
        boites << (boite.commune ? "all" : QString::number(boite.ligne)) + ' ' + Texte_Minutes(boite.horaire.debut) + ' ' + boite.texte
                + (boite.en_avance ? " red" : "");
    return boites;
}

struct Essai : Banc
{
    explicit Essai(const QStringList& classes = {})
    {
        Ouvrir(contexte);
        for (const QString& classe : classes)
            contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES (?)", {classe});
        feuilles.Choisir_Categorie("GC");
    }

    void Poser(const QString& classe, const QString& place, const QString& matiere, const QString& debut, int duree = 90)
    {
        ::Poser(contexte.base, classe, place, Seance_De(matiere, "S1", "T1", debut, duree));
    }
    Feuille Composer(const Details& details = {}, std::optional<SemaineExamen> examens = {})
    {
        return feuilles.Composer(PeriodeMontree::Lire(contexte, Calendrier::Tranches(contexte.base).at(0), examens), details);
    }

    Contexte contexte;
    Feuilles feuilles{contexte};
};
}

class TestFeuilleGroupes : public QObject
{
    Q_OBJECT

private slots:
    void Chaque_Seance_Est_Sur_Sa_Ligne_data() { Serveur::Les_Deux_Bases(); }
    void Chaque_Seance_Est_Sur_Sa_Ligne()
    {
        Essai e;
        Base& base = e.contexte.base;
        Ecole().Remplir(base);
        Examiner_Ecole(base);
        const auto cle = [](const QString& classe, int jour, const Creneau& horaire) {
            return QStringLiteral("%1|%2|%3|%4").arg(classe).arg(jour).arg(horaire.debut).arg(horaire.duree);
        };
        const auto stockees = [&](const QString& source) {
            std::set<QString> cles;
            for (const Ligne& l : base.Lire("SELECT `Classe`, `Seance`, `Debut`, `Durée` FROM " + source))
                cles.insert(cle(l.Texte(0), Position::De_Code(l.Texte(1)).jour, {*Minutes(l.Texte(2)), l.Entier(3)}));
            return cles;
        };
        const auto seances = stockees("`Emplois` WHERE `Tranche`=1"), examens = stockees("`EXAMEN` WHERE `Tranche`=1 AND `Semaine`=3");
        QVERIFY(seances.size() > 100 && examens.size() > 10);
        Serveur::Selon_Le_Cas(base);

        const auto montrees = [&](std::optional<SemaineExamen> semaine) {
            std::set<QString> cles;
            for (const QString& categorie : Lire_Categories(base)) {
                e.feuilles.Choisir_Categorie(categorie);
                const Feuille feuille = e.Composer(tout, semaine);
                for (int jour = 1; jour <= Feuille::jours; ++jour)
                    for (const Boite& boite : feuille.bandes[size_t(jour - 1)])
                        for (int ligne = 0; const Classe& classe : feuille.classes)
                            if (ligne++ == boite.ligne || boite.commune)
                                cles.insert(cle(classe.nom, jour, boite.horaire));
            }
            return cles;
        };
        QVERIFY(montrees({}) == seances);
        QVERIFY(montrees(SemaineExamen::Controle1) == examens);
    }

    void Une_Semaine_Du_Samedi_A_Son_Dimanche()
    {
        Essai e({"GC1"});
        e.contexte.etablissement.Premier_Jour = 7;
        e.Poser("GC1", "Samedi1", "Analyse", "08:00");
        e.Poser("GC1", "Dimanche1", "Algèbre", "08:00");
        const Feuille feuille = e.Composer(tout);
        QCOMPARE(feuille.bandes[0].size() + feuille.bandes[1].size(), 2u);
        QVERIFY(feuille.bandes[0][0].texte.contains("Analyse") && feuille.bandes[1][0].texte.contains("Algèbre"));
    }

    void Range_Les_Groupes_Par_Numero()
    {
        Essai e({"GC1", "GC10", "GC11", "GC2"});
        QStringList etiquettes;
        for (const Classe& classe : e.Composer().classes)
            etiquettes << classe.etiquette;
        QCOMPARE(etiquettes.join(' '), "1 2 10 11");
    }

    void Trouve_Les_Classes_D_Une_Categorie()
    {
        Essai e({"GC", "AGC1", "GE1", "gc9", "GC1", "GC2", "GC3", "GC4", "GC5", "GC6", "GC7"});
        e.contexte.base.Ecrire("UPDATE `Classe` SET `Categorie`='GC' WHERE `Nom`='AGC1'");   // its record tells it, not its name
        e.Poser("GC", "Lundi1", "Droit", "08:00");
        e.Poser("AGC1", "Lundi7", "Sport", "18:00");
        const Feuille premiere = e.Composer();
        QCOMPARE(premiere.classes.size(), 8u);
        QVERIFY(premiere.classes[0].etiquette == "AGC1" && premiere.classes[1].etiquette == "0" && premiere.classes[2].etiquette == "1");
        QCOMPARE(Lundi(premiere), QStringList({"1 08:00 Droit", "0 18:00 Sport"}));

        QVERIFY(!e.feuilles.Tourner(-1) && e.feuilles.Tourner(1) && !e.feuilles.Tourner(1));
        const Feuille seconde = e.Composer();
        QVERIFY(seconde.classes.size() == 1 && seconde.classes[0].nom == "GC7" && seconde.Lignes_Par_Page == 8);
        QVERIFY(seconde.bandes[0].empty());
        e.contexte.base.Ecrire("DELETE FROM `Classe` WHERE `Nom`='GC7'");
        QCOMPARE(e.Composer().classes.size(), 8u);
        QCOMPARE(Suffixe_Classe("GC1", "GC10"), "");
        QCOMPARE(Suffixe_Classe("GC1", "GC1 B"), " B");
    }

    void Redige_Une_Seance_data()
    {
        QTest::addColumn<QString>("code");
        QTest::addColumn<QString>("details");   // Subject, Teacher, Room, in Arabic; a figure: that part is free
        QTest::addColumn<QString>("texte");
        QTest::newRow("whole class") << "00"
                                     << "STR"
                                     << "Algèbre linéaire / T1 (S1)";
        QTest::newRow("no subject") << "00"
                                    << "T"
                                    << "T1";
        QTest::newRow("no subject, two groups") << "01/02"
                                                << "TR"
                                                << "T1 (S1) | T2 (S2)";
        QTest::newRow("rooms only") << "00"
                                    << "R"
                                    << "S1";
        QTest::newRow("three groups") << "01/02/03"
                                      << "SR"
                                      << "Algèbre linéaire (S1) | L'art (S2) | M3 (S3)";
        QTest::newRow("two weeks") << "10/20"
                                   << "STR"
                                   << "Algèbre linéaire / T1 (S1)\r\nL'art / T2 (S2)";
        QTest::newRow("weeks and groups") << "11/12/21/22"
                                          << "S"
                                          << "Algèbre linéaire | L'art\r\nM3 | M4";
        QTest::newRow("group 1 alone") << "01/02"
                                       << "STR2"
                                       << "Algèbre linéaire / T1 (S1) |";
        QTest::newRow("group 2 alone") << "01/02"
                                       << "S1"
                                       << "| L'art";
        QTest::newRow("group 1 of three") << "01/02/03"
                                          << "S23"
                                          << "Algèbre linéaire | |";
        QTest::newRow("week A alone") << "10/20"
                                      << "S2"
                                      << "Algèbre linéaire =";
        QTest::newRow("group 1 in week B alone") << "11/12/21/22"
                                                 << "S124"
                                                 << "= M3 |";
        QTest::newRow("Arabic, where it was entered") << "01/02"
                                                      << "STRA"
                                                      << "الجبر / حداد (قاعة 1) | L'art / T2 (S2)";
        QTest::newRow("Arabic name, where the long label has no Arabic") << "11/12/21/22"
                                                                         << "SA"
                                                                         << "الجبر | L'art\r\nالكيمياء | M4";
    }
    void Redige_Une_Seance()
    {
        QFETCH(QString, code);
        QFETCH(QString, details);
        QFETCH(QString, texte);
        Essai e;
        e.contexte.base.Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Libellélong`, `Libellélong_Ar`) VALUES ('ALG', 'Algèbre linéaire', 'الجبر'), ('L''art', '', NULL)");
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Nom_Ar`) VALUES ('M3', 'الكيمياء')");
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Nom_Ar`) VALUES ('T1', 'حداد'), ('T2', '')");
        e.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Nom_Ar`) VALUES ('S1', 'قاعة 1')");
        e.contexte.textes.langue = details.contains('A') ? Langue::Arabe : Langue::Francais;
        std::vector<QStringList> parties{{"ALG", "S1", "T1"}, {"L'art", "S2", "T2"}, {"M3", "S3", "T3"}, {"M4", "S4", "T4"}};
        parties.resize(size_t(Forme(code).nombre));
        for (size_t i = 0; i < parties.size(); ++i)
            if (details.contains(QString::number(i + 1)))
                parties[i] = {i == 0 ? " " : "", "", ""};   // as it is stored
        const Details voulus{details.contains('S'), details.contains('T'), details.contains('R')};
        QCOMPARE(Contenu_Case(e.contexte.noms, Libelles(e.contexte), Seance_De(code, parties, "08:00"), voulus, false), texte);
    }

    void Nomme_Responsables_Ou_Surveillants()
    {
        Essai e({"GC1"});
        Poser_Examen(e.contexte.base, {"GC1", "Mardi1", "Ancien", {"S3"}});
        e.contexte.base.Ecrire("UPDATE `EXAMEN` SET `Matière`=NULL");   // the subject was deleted
        Poser_Examen(e.contexte.base, {"GC1", "Mardi1", "Droit", {"S1", "S2"}, {"T1", "T2"}, {"R1", "R2", "R3\\R4"}});
        QCOMPARE(e.Composer(tout, SemaineExamen::Examen1).bandes[1].at(0).texte, "Droit / R1 / R2 / R3 / R4 (S1 / S2)");
        QCOMPARE(e.Composer({true, true, false, true}, SemaineExamen::Examen1).bandes[1].at(0).texte, "Droit / T1 / T2");
        QVERIFY(e.Composer(tout, SemaineExamen::Examen2).bandes[1].empty());
    }

    void Reunit_Ce_Qui_Est_Commun_Et_Signale_Ce_Qui_Se_Chevauche()
    {
        Essai e({"GC1", "GC2"});
        for (const char* classe : {"GC1", "GC2"})
            e.Poser(classe, "Lundi1", "Droit", "08:00", 120);
        e.Poser("GC2", "Lundi2", "Droit", "09:30");   // the first class has none here
        e.Poser("GC1", "Lundi3", "Sport", "11:00");
        e.Poser("GC2", "Lundi3", "Sport", "11:00", 60);
        const Feuille feuille = e.Composer();
        QCOMPARE(Lundi(feuille), QStringList({"all 08:00 Droit", "1 09:30 Droit red", "0 11:00 Sport", "1 11:00 Sport"}));

        Page page(Page::Paysage);
        const Zones zones = Dessiner(page, feuille, {}, Mesures::Mesures_Imprimante());
        QCOMPARE(zones.boites[0].first.height(), zones.PJour[0].height());
        QCOMPARE(zones.boites[1].first.width(), Frise::sur_papier);
        QVERIFY(zones.PJour[5].bottom() < page.ScaleHeight());
    }

    void Le_Papier_Garde_Les_Salles_D_Une_Case_Pleine()
    {
        Essai e({"GC1", "GC2", "GC3", "GC4", "GC5", "GC6", "GC7", "GC8"});
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Libellélong`) VALUES ('Algo', 'Algorithmique et structures de données')");
        const std::vector<QStringList> parties{{"Algo", "Labo 1", "Ben Amor Karim"}, {"Algo", "Labo 2", "Trabelsi Sami"},
            {"Algo", "Labo 3", "Mansour"}, {"Algo", "Labo 4", "Sassi"}};
        ::Poser(e.contexte.base, "GC1", "Lundi5", Seance_De("11/12/21/22", parties, "15:15"));
        const auto quatre = [](const QString& salle, const QString& enseignant, int duree) {
            std::vector<QStringList> groupes;
            for (const char* numero : {"1", "2", "3", "4"})
                groupes.push_back({"Thermo", salle + numero, enseignant});
            return Seance_De("11/12/21/22", groupes, "08:00", duree);
        };
        ::Poser(e.contexte.base, "GC2", "Mardi1", quatre("Amphi ", "Ben Abdallah Mohamed", 90));   // its words are cut
        ::Poser(e.contexte.base, "GC3", "Jeudi1", quatre("Hall ", "Bouraoui Mohamed", 45));        // only the rooms have room
        const Page page = Page_Imprimee(e.Composer(tout), {}, QDateTime({2026, 3, 5}, {14, 7, 9}));
        QCOMPARE(page.Nombre(), 3);   // two days each
        for (const auto& [mot, points] : Lettres(page))
            QVERIFY2(points > 5.95, qPrintable(mot));
        const QString texte = Lire_Pdf(page.En_Pdf({}));
        QVERIFY2(texte.contains("Labo 2") && texte.contains("Labo 4") && texte.contains("05/03/2026 14:07:09"), qPrintable(texte));
        QVERIFY2(texte.contains("Amphi 4") && texte.contains("Ben Abd.") && texte.contains("Hall 4") && !texte.contains(u'…'),
            qPrintable(texte));
    }

    void Date_La_Feuille_Dans_Sa_Langue()
    {
        QCOMPARE(TeteFrise::Date({2026, 12, 4}, Langue::Francais), "04/DÉCEMBRE/2026");
        QCOMPARE(TeteFrise::Date({2026, 12, 4}, Langue::Arabe), "04  ديسمبر  2026");
    }

    void Degrade_Le_Titre_D_Un_Jour()
    {
        const QRgb vert = qRgb(0, 97, 0), violet = qRgb(97, 0, 194);
        const QImage basse = Degrade(vert, violet, 97), haute = Degrade(vert, violet, 600);
        QVERIFY(basse.pixel(0, 96) == vert && basse.pixel(0, 95) == vert);
        QCOMPARE(basse.pixel(0, 0), qRgb(95, 2, 190));
        QVERIFY(haute.pixel(0, 596) == vert && haute.pixel(0, 595) != vert);
    }
};

ESSAI(TestFeuilleGroupes)
#include "test_feuille_groupes.moc"
