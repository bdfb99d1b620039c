#include "common/output/Modeles.h"
#include "common/run/Cles.h"
#include "platform/Abreviation.h"
#include "platform/Outil.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Modeles.h"
#include "tests/school/Ecole.h"
#include "tests/timetable/printing/Vitrine.h"
#include "timetable/printing/BlocsClasseur.h"
#include "timetable/printing/ClasseurEmploi.h"

namespace
{
void Mettre(Semaine& semaine, int jour, int rangee, const QString& code, const QString& debut, int duree)
{
    std::vector<QStringList> parties;
    for (int i = 1; i <= Forme(code).nombre; ++i)
        parties.push_back({QString("m%1").arg(i), QString("s%1").arg(i), QString("e%1").arg(i)});
    Cellule& cellule = semaine.cellules[size_t(jour - 1)][size_t(rangee)];
    cellule.seine = Seance_De(code, parties, qPrintable(debut), duree);
    cellule.Matiere = "m1";
    cellule.Debut = *Minutes(debut);
    cellule.Duree = duree;
    cellule.Visible = true;
}

Semaine Sans_Cellules()
{
    Semaine semaine;
    for (auto& jour : semaine.cellules)
        for (Cellule& cellule : jour)
            cellule.Visible = false;
    return semaine;
}

QString Tout_Le_Texte(const Classeur& classeur)
{
    QString texte;
    for (const QVariantList& ligne : classeur.Lire())
        for (const QVariant& valeur : ligne)
            texte += valeur.toString() + '\n';
    return texte;
}
}

class TestClasseurEmploi : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        banc.Ouvrir(contexte);
        Installer_Modeles();
        Ecole{.classes = 2, .salles = 6, .enseignants = 5, .seances_par_classe = 4, .tranches = 1}.Remplir(contexte.base);
        noms = Remplir_Vitrine(contexte.base, "GL1 A");
        contexte.Relire_Etablissement();
        QImage logo(61, 30, QImage::Format_RGB32);
        logo.fill(Qt::blue);
        QVERIFY(logo.save(banc.Chemin("logo.bmp")));
        bureautique = Classeur::Garder_Ouvert();
    }
    void cleanupTestCase() { bureautique.reset(); }

    void Place_Un_Bloc()
    {
        // clang-format off
        const std::tuple<bool, int, const char*, const char*, int, const char*> cas[] = {
            // across, day, code, start, minutes; then model, destination, the two marks, and where the texts begin
            {false, 1, "00",    "08:30", 60,  "A1:B6 B19:C24 B19 B19 B19 B21 B23"},
            {false, 1, "01/02", "08:30", 90,  "D10:E18 B19:C27 B19 B19 B19 B20 B22 B23 B25 B26"},
            {false, 2, "10/20", "10:00", 120, "G20:H31 D28:E39 D28 E28 D28 D32 D36 E28 E32 E36"},
            {false, 6, "10/20", "14:00", 180, "G34:H51 L52:M69 L52 M52 L52 L58 L65 M52 M58 M65"},
            {false, 3, "00",    "08:15", 240, "A54:B77 F19:G42 F19 F19 F19 F26 F33 F42"},
            {false, 1, "00",    "07:30", 90,  "A10:B18 B13:C21 B13 B13 B13 B16 B19"},
            {true,  3, "00",    "10:00", 60,  "D1:K6 W24:AD29 W24 W24 W24 W26 W28"},
            {true,  1, "10/20", "08:30", 90,  "O15:AA20 H12:T17 H12 O12 H12 H14 H16 O12 O14 O16"},
        };
        // clang-format on
        for (const auto& [horizontal, jour, code, debut, duree, attendu] : cas) {
            Semaine semaine = Sans_Cellules();
            Mettre(semaine, jour, 0, code, debut, duree);
            AffichageSeance affichage;
            affichage.Mode_Horizontal = horizontal;
            affichage.Heure = false;
            const BlocClasseur bloc = Placer_Blocs(semaine, affichage).at(0);
            QStringList places{bloc.Zone_Modele, Cellules::Nom(bloc.Zone_Destination), bloc.Cellule_Type, bloc.Cellule_Commune};
            for (const BlocClasseur::Texte& texte : bloc.textes)
                places << Cellules::Nom(texte.zone.top(), texte.zone.left());
            QCOMPARE(places.join(' '), attendu);
        }
    }

    void Un_Texte_Long_Prend_La_Place_Des_Autres()
    {
        Semaine semaine = Sans_Cellules();
        Mettre(semaine, 1, 0, "00", "08:30", 60);
        semaine.cellules[0][0].seine.Poser_Enseignant(0, 0, QString("GL1 A/ ").repeated(15));
        const auto hauteurs = [&](const AffichageSeance& affichage) {
            QList<int> hauteurs;
            const std::vector<BlocClasseur> blocs = Placer_Blocs(semaine, affichage);
            for (const BlocClasseur::Texte& texte : blocs.at(0).textes)
                hauteurs << texte.zone.height();
            return hauteurs;
        };
        AffichageSeance affichage;
        affichage.Heure = false;
        QCOMPARE(hauteurs(affichage), QList({1, 4, 1}));

        Mettre(semaine, 1, 0, "01/02/03", "08:30", 60);   // the only group of a teacher
        affichage.vue.genre = Vue::Enseignant;
        affichage.vue.nom = "e2";
        QCOMPARE(hauteurs(affichage), QList({1, 2}));   // subject and room; the other groups keep one row each
    }

    // Ten sessions in a row, of every code and length, from before dawn or into the night.
    void Rien_Ne_Se_Couvre_Ni_Ne_Manque()
    {
        for (const bool horizontal : {false, true}) {
            for (const FormeSemaine& forme : formes_semaine) {
                Semaine semaine = Sans_Cellules();
                const std::pair<int, int> jours[] = {{360, 30}, {480, 45}, {495, 90}, {1140, 25}, {300, 100}, {485, 55}};
                for (int jour = 1; const auto& [debut, duree] : jours) {
                    for (int rangee = 0; rangee < Semaine::rangees; ++rangee)
                        Mettre(semaine, jour, rangee, QString::fromUtf16(forme.texte), Texte_Minutes(debut + rangee * duree), duree);
                    ++jour;
                }
                AffichageSeance affichage;
                affichage.Mode_Horizontal = horizontal;
                const QRect grille = horizontal ? QRect(QPoint(2, 12), QPoint(122, 47)) : QRect(QPoint(2, 12), QPoint(13, 88));
                const std::vector<BlocClasseur> blocs = Placer_Blocs(semaine, affichage);
                QCOMPARE(blocs.size(), 60u);
                QRegion pris, ecrit;
                for (const BlocClasseur& bloc : blocs) {
                    QVERIFY(grille.contains(bloc.Zone_Destination) && !pris.intersects(bloc.Zone_Destination));
                    pris += bloc.Zone_Destination;
                    QString dit;
                    for (const BlocClasseur::Texte& texte : bloc.textes) {
                        QVERIFY(!texte.zone.isEmpty() && bloc.Zone_Destination.contains(texte.zone) && !ecrit.intersects(texte.zone));
                        ecrit += texte.zone;
                        dit += texte.texte;
                    }
                    QCOMPARE(dit.count(QRegularExpression("[mes]\\d")), 3 * forme.nombre);
                    if (bloc.cellule->Duree < 50)
                        QVERIFY(dit.contains(Texte_Minutes(bloc.cellule->Debut)));
                }
            }
        }
    }

    void Se_Relit_data()
    {
        QTest::addColumn<bool>("recent");
        QTest::addColumn<bool>("horizontal");
        QTest::addColumn<bool>("arabe");
        QTest::newRow("xls") << false << false << false;
        QTest::newRow("xlsx, across") << true << true << false;
        QTest::newRow("xlsx, Arabic") << true << false << true;
        QTest::newRow("xls, across, Arabic") << false << true << true;
    }

    void Se_Relit()
    {
        QFETCH(bool, recent);
        QFETCH(bool, horizontal);
        QFETCH(bool, arabe);
        contexte.reglages.Ecrire(Cles::Office2007, recent);
        contexte.textes.langue = arabe ? Langue::Arabe : Langue::Francais;
        Classeur relu(Modeles::Enregistrer(Exporter(Vue::Classe, "GL1 A", horizontal), contexte, banc.Chemin("x"), "GL1_A"));
        const QString texte = Tout_Le_Texte(relu).remove(QChar(0x200E));   // behind an Arabic abbreviation
        for (const QString& nom : noms) {                                  // a long one may be cut
            bool dit = texte.contains(nom);
            for (int lettres = lettres_au_moins; lettres <= lettres_entieres; ++lettres)
                dit = dit || texte.contains(Abreger(nom, lettres));
            QVERIFY2(dit, qPrintable(nom));
        }
        QCOMPARE(Valeur(relu, "A3"), Entete::Lire(contexte).Etablissement);
        QVERIFY(Valeur(relu, horizontal ? "AG2" : "F3").contains(contexte.noms.Traduire_Nom("GL1 A", Noms::Classe)));
        QCOMPARE(Valeur(relu, horizontal ? "C12" : "B16"), "Analyse");
        QVERIFY(relu.Fond(horizontal ? "C12" : "B16") != relu.Fond(horizontal ? "C18" : "D16"));   // two types
        QVERIFY(Valeur(relu, horizontal ? "B49" : "A89").isEmpty());

        const QByteArray pdf = relu.En_Pdf();
        QVERIFY(QString::fromUtf8(Lancer_Outil("pdfinfo", {"-"}, pdf)).simplified().contains("Pages: 1 "));
        // No letters under six points: 18 in a picture three times as large, 17 where the paper takes off a hundredth.
        relu.Enregistrer(banc.Chemin("x.pdf"));
        const QString polices = QString::fromUtf8(Lancer_Outil("pdftohtml", {"-xml", "-i", "-stdout", "-zoom", "3", banc.Chemin("x.pdf")}));
        QVERIFY(polices.contains("<fontspec "));
        QVERIFY(!polices.contains(QRegularExpression("<fontspec id=\"\\d+\" size=\"(\\d|1[0-6])\"")));
        const QByteArray images = Lancer_Outil("pdfimages", {"-list", "-"}, pdf);
        QVERIFY(images.contains(" 61 "));
        QCOMPARE(QString::fromUtf8(images).count(QRegularExpression("(?m)^ +1 +\\d+ image ")),
            1 + 21 + 2 + 6);   // logo, types, common sessions, legend
        QVERIFY_THROWS_EXCEPTION(Erreur, relu.Choisir_Feuille(1));
    }

    void Une_Semaine_Libre_N_A_Pas_La_Couleur_De_L_Autre()
    {
        Seine seine = Seance_De("10/20", {{" ", "", ""}, {"Droit", "S 9", "Mrad"}}, "08:00");
        seine.Poser_Type_B(2);
        Poser(contexte.base, "GL9", "Lundi1", seine);
        const Classeur classeur = Exporter(Vue::Classe, "GL9", false);
        QVERIFY(Valeur(classeur, "C16") == "Droit" && classeur.Fond("B16") != classeur.Fond("C16"));
        const QString images = QString::fromUtf8(Lancer_Outil("pdfimages", {"-list", "-"}, classeur.En_Pdf()));
        QCOMPARE(images.count(QRegularExpression("(?m)^ +1 +\\d+ image ")), 3);   // logo, its type, legend
    }

    void Enseignant_En_Noir_Et_Blanc()
    {
        contexte.textes.langue = Langue::Francais;
        mise.seances.Noir_Blanc = true;
        mise.Dates_Visibles = false;
        const Classeur classeur = Exporter(Vue::Enseignant, "Haddad", false);
        for (const auto& [cellule, heures] : {std::pair{"K3", "11"}, {"K6", "12"}, {"L6", "13"}, {"M6", "14"}, {"K8", "15"}})
            QVERIFY2(Valeur(classeur, cellule).contains(heures), cellule);
        QVERIFY(!Valeur(classeur, "J89").isEmpty() && Valeur(classeur, "K9").isEmpty());
        QCOMPARE(classeur.Fond("D16"), qRgb(200, 200, 200));
        const QString texte = Tout_Le_Texte(classeur);
        QVERIFY(texte.contains("Chimie") && texte.contains("GL1 A") && !texte.contains("Analyse"));   // his own groups
    }

private:
    Classeur Exporter(Vue::Genre genre, const QString& nom, bool horizontal)
    {
        EmploiMontre emploi(contexte, false);
        emploi.grille.Mode_Horizontal = horizontal;
        emploi.Choisir_Tranche(0);
        emploi.vue.genre = genre;
        emploi.vue.nom = nom;
        emploi.Afficher_Emploi({});
        const ChargeImprimee charge{"0 / 11 / 0", "0 / 12 / 0", "0 / 13 / 0", "0 / 14 / 0", "0 / 15 / 0"};
        return Exporter_Emploi_Excel(contexte, Entete::Lire(contexte), emploi, mise, charge);
    }
    static QString Valeur(const Classeur& classeur, const QString& cellule) { return classeur.Lire(cellule)[0][0].toString(); }

    Banc banc;
    Contexte contexte;
    MiseEnPage mise;
    QStringList noms;
    std::shared_ptr<void> bureautique;
};

ESSAI(TestClasseurEmploi)
#include "test_classeur_emploi.moc"
