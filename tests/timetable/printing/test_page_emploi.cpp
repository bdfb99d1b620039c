#include "common/look/Palette.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Lettres.h"
#include "tests/school/Difficile.h"
#include "tests/school/Ecole.h"
#include "tests/timetable/printing/Vitrine.h"
#include "timetable/printing/TextesPage.h"
#include "common/output/PlanImprime.h"
#include "common/output/TexteImprime.h"
#include "common/run/Cles.h"
#include "tests/Pdf.h"

#include <QRegularExpression>

namespace
{
// A small school, and what a reader finds on its pages.
struct Atelier : Banc
{
    explicit Atelier(const QString& langue = "French", int classes_difficiles = 0)
    {
        contexte.reglages.Ecrire(Cles::Langue, langue);
        Ouvrir(contexte);
        Ecole{.classes = classes_difficiles ? classes_difficiles : Ecole().classes, .tranches = 1}.Remplir(contexte.base);
        if (classes_difficiles)
            Rendre_Difficile(contexte.base);
        noms = Remplir_Vitrine(contexte.base, "GL1 A");
        emploi.emplace(contexte, false);
        emploi->Choisir_Tranche(0);
        mise.seances.noms = &contexte.noms;
        mise.seances.langue = contexte.textes.langue;
        mise.seances.types = emploi->vues.Types().Traduits();
    }

    void Composer(Vue::Genre genre, const QString& nom, const std::optional<ChargeImprimee>& charge = {})
    {
        emploi->vue.genre = genre;
        emploi->vue.nom = nom;
        emploi->Afficher_Emploi({});
        page = Imprimer_Emploi(contexte, Entete::Lire(contexte), *emploi, mise, charge);
    }
    void Imprimer(Vue::Genre genre, const QString& nom, const std::optional<ChargeImprimee>& charge = {})
    {
        Composer(genre, nom, charge);
        page.Enregistrer(Chemin("page.pdf"));
    }

    QString Lire(const QString& facon) const { return Lire_Fichier_Pdf(Chemin("page.pdf"), facon); }
    // In the order of printing; an ellipsis reads as three dots.
    QString Texte() const { return Lire("-raw").normalized(QString::NormalizationForm_KC).simplified(); }

    // With their places on the sheet, in points.
    std::vector<std::pair<QString, QRectF>> Mots() const
    {
        static const QRegularExpression forme(R"#(xMin="(.*?)" yMin="(.*?)" xMax="(.*?)" yMax="(.*?)">(.*?)</word>)#");
        std::vector<std::pair<QString, QRectF>> mots;
        for (const QRegularExpressionMatch& mot : forme.globalMatch(Lire("-bbox"))) {
            const auto nombre = [&](int rang) { return mot.captured(rang).toDouble(); };
            mots.emplace_back(mot.captured(5), QRectF(QPointF(nombre(1), nombre(2)), QPointF(nombre(3), nombre(4))));
        }
        return mots;
    }

    Contexte contexte;
    QStringList noms;
    std::optional<EmploiMontre> emploi;
    MiseEnPage mise;
    Page page;
};

Cellule Session(int debut, int duree)
{
    Cellule cellule;
    cellule.Matiere = "Analyse";
    cellule.Debut = debut;
    cellule.Duree = duree;
    return cellule;
}

const QRect feuille(200, 1700, 16000, 9000);
}

class TestPageEmploi : public QObject
{
    Q_OBJECT

private slots:
    void Rien_Ne_Manque_Et_Rien_Ne_Se_Couvre_data()
    {
        QTest::addColumn<bool>("horizontal");
        QTest::addColumn<bool>("heures");
        QTest::addColumn<bool>("ecole");
        QTest::addColumn<int>("taille");
        // clang-format off
        QTest::newRow("vertical")                   << false << false << false << 8;
        QTest::newRow("horizontal, times")          << true  << true  << false << 8;
        QTest::newRow("school, times, large font")  << false << true  << true  << 14;
        QTest::newRow("school, horizontal, small")  << true  << false << true  << 2;
        // clang-format on
    }

    void Rien_Ne_Manque_Et_Rien_Ne_Se_Couvre()
    {
        QFETCH(bool, horizontal);
        QFETCH(bool, heures);
        QFETCH(bool, ecole);
        QFETCH(int, taille);
        Atelier a;
        a.emploi->grille.Mode_Horizontal = horizontal;
        a.mise.seances.Heure = heures;
        a.mise.seances.Semaines_Superposees = ecole;
        a.mise.seances.Taille_Fonte = taille;
        a.mise.message = "Visite du centre";
        a.Imprimer(Vue::Classe, "GL1 A");

        const QString texte = a.Texte().remove(' ');
        for (const QString& nom : a.noms)
            QVERIFY2(texte.count(QString(nom).remove(' ')) >= a.noms.count(nom), qPrintable(nom));
        QVERIFY(!texte.contains("..."));
        const auto mots = a.Mots();
        QVERIFY(mots.size() > 200);
        const auto lettres = [](const QRectF& r) { return r.adjusted(0.3, r.height() / 4, -0.3, -r.height() / 4); };
        for (size_t i = 0; i < mots.size(); ++i) {
            QVERIFY2(QRectF(12, 12, 818, 573).contains(mots[i].second), qPrintable(mots[i].first));
            for (size_t j = 0; j < i; ++j)
                QVERIFY2(!lettres(mots[i].second).intersects(lettres(mots[j].second)), qPrintable(mots[i].first + ' ' + mots[j].first));
        }
        QVERIFY(QFileInfo(a.Chemin("page.pdf")).size() < 300'000);
    }

    // Who can't read the room goes to the wrong door.
    void La_Salle_Cede_En_Dernier()
    {
        for (const int largeur : {1200, 1000, 850}) {
            Page page;
            Imprimer_Texte_Cellule(page, {500, 500, largeur, 300},
                {{{"Systèmes d'exploitation", Qt::black}, {"N'Diaye Mohamed", Qt::black}, {"Labo 4", Qt::black}}}, {}, false);
            const Banc banc;
            page.Enregistrer(banc.Chemin("x.pdf"));
            const QString texte = Lire_Fichier_Pdf(banc.Chemin("x.pdf")).simplified();
            QVERIFY2(texte.contains("Labo 4") && !texte.contains("Mohamed"), qPrintable(texte));
        }
    }

    // On screen and on paper. The places are shares of the cell.
    void Une_Absence_Se_Marque_A_Sa_Partie()
    {
        const QRectF haut(0, 0, 1, 0.5), bas(0, 0.5, 1, 0.5), tiers(0, 0, 1, 0.4), dernier_tiers(0, 0.6, 1, 0.4), semaine_b(0.5, 0, 0.5, 1);
        const struct
        {
            const char* code;
            int blocs;
            bool superposees;
            QList<QRectF> places;
        } cas[] = {{"00", 1, false, {{0, 0, 0.5, 1}}}, {"01/02", 1, false, {haut}}, {"01/02", 2, false, {bas}}, {"01/02", 2, true, {bas}},
            {"01/02", 3, false, {{0, 0, 0.5, 1}}}, {"01/02/03", 5, false, {tiers, dernier_tiers}}, {"10/20", 1, false, {{0, 0, 0.5, 1}}},
            {"10/20", 8, false, {semaine_b}}, {"10/20", 8, true, {bas}}, {"11/12/21/22", 2, false, {{0, 0.5, 0.5, 0.5}}},
            {"11/12/21/22", 8, false, {{0.5, 0, 0.5, 0.5}}}, {"11/12/21/22", 24, false, {semaine_b}},
            {"11/12/13/21/22/23", 56, false, {semaine_b}}, {"11/12/21/22Z", 16, false, {{0.5, 0.5, 0.5, 0.5}}}};
        for (const auto& c : cas) {
            const QString essai = QStringLiteral("%1 %2 %3").arg(c.code).arg(c.blocs).arg(c.superposees);
            Cellule cellule = Session(480, 90);
            cellule.seine.Set_Seine(Seine::Code, c.code);
            for (int bloc = 0; bloc < Seine::blocs; ++bloc)
                cellule.seine.Poser_Bloc(bloc, {QStringLiteral("M%1").arg(bloc), "S", {QStringLiteral("E%1").arg(bloc)}});
            cellule.Blocs_Absents = c.blocs;
            AffichageSeance affichage;
            affichage.Semaines_Superposees = c.superposees;

            const QRect cadre(1000, 1000, 2400, 1200);
            for (const QSize& taille : {cadre.size(), QSize(2400, 600)}) {   // the second in a day of ten sessions
                const DispositionSeance d = Disposer(cellule, affichage, taille);
                QVERIFY2(d.absences.size() == size_t(c.places.size()), qPrintable(essai));
                for (qsizetype i = 0; i < c.places.size(); ++i) {
                    const QPointF centre = d.absences[size_t(i)].center();
                    QVERIFY2(c.places[i].contains({centre.x() / taille.width(), centre.y() / taille.height()}), qPrintable(essai));
                }
            }
            Page page;
            const StylePapier papier;
            SeanceImprimee(page, affichage, papier).Imprimer_Seance(cadre, cellule, Icone::Absence);
            QImage image(500, 500, QImage::Format_RGB32);   // ten twips to a pixel
            image.fill(Qt::white);
            QPainter peintre(&image);
            page.Dessiner(0, peintre, 144);
            const auto marques = [&](const QRectF& place) {
                int pixels = 0;
                for (int y = 0; y < int(place.height() * 120); ++y)
                    for (int x = 0; x < int(place.width() * 240); ++x)
                        pixels += image.pixel(124 + x + int(place.x() * 240), 124 + y + int(place.y() * 120)) == Couleurs::Absence;
                return pixels;
            };
            int marquees = 0;
            for (const QRectF& place : c.places) {
                QVERIFY2(marques(place) > 50, qPrintable(essai));
                marquees += marques(place);
            }
            QVERIFY2(marquees == marques({0, 0, 1, 1}), qPrintable(essai));
        }
    }

    // In its cell and in the legend, also where refusals and wishes are left out.
    void Une_Seance_Non_Tenue_Se_Marque()
    {
        Atelier a;
        a.mise.Marques = false;
        a.Composer(Vue::Classe, "GL1 A");
        a.emploi->semaine[{2, 1}].Absence_Globale = true;
        a.page = Imprimer_Emploi(a.contexte, Entete::Lire(a.contexte), *a.emploi, a.mise, {});
        a.page.Enregistrer(a.Chemin("page.pdf"));
        QVERIFY(a.Texte().contains("Non tenue"));
        QImage image(1684, 1000, QImage::Format_RGB32);   // the page without its foot
        QPainter peintre(&image);
        a.page.Dessiner(0, peintre, 144);
        int jaunes = 0;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                jaunes += image.pixel(x, y) == qRgb(0xFF, 0xFF, 0);
        QVERIFY(jaunes > 50);
    }

    void Un_Groupe_Seul_N_A_Que_Sa_Moitie()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.palette.Charger_Palette(Banc::Suite() + "Styles/Pastels.mpl");
        const Libelles libelles(contexte);
        AffichageSeance affichage;
        affichage.Semaines_Superposees = affichage.Concordance_Couleurs = true;
        Cellule cellule = Session(480, 90);
        cellule.seine = Seance_De("01/02", {{" ", "", ""}, {"Chimie", "", ""}}, "08:00");
        cellule.XType = 1;
        cellule.Zcouleur = libelles.Couleur_Matiere("Chimie");
        Page page;
        const StylePapier papier;
        SeanceImprimee(page, affichage, papier, &libelles).Imprimer_Seance({1000, 1000, 2400, 1200}, cellule);
        QImage image(500, 500, QImage::Format_RGB32);
        QPainter peintre(&image);
        page.Dessiner(0, peintre, 144);
        QVERIFY(image.pixel(150, 140) != image.pixel(330, 200));   // above and below the diagonal
    }

    // Long names, eight sessions a day, three groups in two weeks, a lecture of fifteen classes.
    void Toute_Page_Se_Lit_Sur_Un_Mur_data()
    {
        QTest::addColumn<QString>("langue");
        QTest::addColumn<bool>("horizontal");
        QTest::newRow("French") << "French" << false;
        QTest::newRow("Arabic, across") << "Arabic" << true;
        QTest::newRow("Arabic") << "Arabic" << false;
        QTest::newRow("English, across") << "English" << true;
    }

    void Toute_Page_Se_Lit_Sur_Un_Mur()
    {
        QFETCH(QString, langue);
        QFETCH(bool, horizontal);
        Atelier a(langue, 16);
        a.emploi->grille.Mode_Horizontal = horizontal;
        for (const auto& [genre, table] :
            {std::pair{Vue::Classe, "Classe"}, {Vue::Enseignant, "Enseignant"}, {Vue::Salle, "Salle"}, {Vue::Matiere, "Matière"}})
            for (const Ligne& ligne : a.contexte.base.Lire("SELECT `Nom` FROM " + Base::Nom(QString::fromUtf8(table)))) {
                a.Composer(genre, ligne.Texte(0));
                for (const auto& [texte, points] : Lettres(a.page))
                    QVERIFY2(points > 5.95 && !texte.contains(u'…'), qPrintable(ligne.Texte(0) + ": " + texte + QString::number(points)));
            }
    }

    // A lecture for fifteen classes names them all, in letters that can be read.
    void Un_Amphi_De_Quinze_Classes_Se_Lit()
    {
        Atelier a;
        a.contexte.base.Ecrire("DELETE FROM `Emplois`");
        for (int classe = 11; classe <= 25; ++classe)
            Poser(a.contexte.base, QStringLiteral("GI%1").arg(classe), "Mardi2", Seance_De("Analyse", "Amphi 1", "Haddad", "09:45"));
        for (const auto& [genre, nom] : {std::pair(Vue::Enseignant, "Haddad"), {Vue::Salle, "Amphi 1"}, {Vue::Matiere, "Analyse"}}) {
            a.Imprimer(genre, nom);
            const auto mots = a.Mots();
            for (int classe = 11; classe <= 25; ++classe) {
                const auto mot
                    = std::ranges::find_if(mots, [&](const auto& m) { return m.first.contains("GI" + QString::number(classe)); });
                QVERIFY2(mot != mots.end() && mot->second.height() > 6, qPrintable(a.Texte()));
            }
        }
    }

    void Dit_L_Entete_Et_Suit_Les_Boites()
    {
        Atelier a;
        a.mise.seances.Heure = true;
        a.mise.message = "Visite du centre";
        a.Imprimer(Vue::Classe, "GL1 A");
        for (const char* attendu : {"Direction des Etudes - Département: Informatique", "Année Universitaire : 2026-2027", "Semestre : 1",
                 "Emploi du Temps de: GL1 A", "Visite du centre", "valable du :", "Analyse mathématique", "08h00", "11:15"})
            QVERIFY2(a.Texte().contains(QString::fromUtf8(attendu)), attendu);
        QVERIFY(!a.Texte().contains("le Directeur"));

        a.mise.Dates_Visibles = a.mise.seances.Heure = a.mise.seances.Enseignants = false;
        a.Imprimer(Vue::Classe, "GL1 A");
        for (const char* absent : {"valable", "Trabelsi", "11:15"})
            QVERIFY2(!a.Texte().contains(absent), absent);
        QVERIFY(a.Texte().contains("Amphi 1"));

        a.emploi.emplace(a.contexte, true);   // a dated week says which half of a session is held
        a.emploi->Choisir_Tranche(0);
        a.Imprimer(Vue::Classe, "GL1 A");
        QVERIFY2(a.Texte().contains("Semaine 1 A"), qPrintable(a.Texte()));

        a.contexte.base.Ecrire("UPDATE `Tranche` SET `Fin`='2026-11-15' WHERE `Ident`=1");
        a.contexte.base.Ecrire(
            "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Fin d''automne', '2026-11-16', '2027-01-30')");
        a.emploi.emplace(a.contexte, false);
        a.emploi->Choisir_Tranche(2);
        a.Imprimer(Vue::Classe, "GL1 A");
        QVERIFY2(a.Texte().contains("Fin d'automne"), qPrintable(a.Texte()));
    }

    // A lycée has a record of mathematics for each of its sections.
    void Une_Matiere_A_Le_Libelle_De_La_Classe()
    {
        Atelier a;
        a.contexte.base.Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Classe`, `Catégorie`, `Libellélong`) VALUES ('Analyse', NULL, 'RT1', 'Calcul'), "
            "('Analyse', NULL, 'GL1', 'Intégrales'), ('Analyse', 'GL1 A', 'GL1', NULL)");
        a.Imprimer(Vue::Classe, "GL1 A");
        QVERIFY2(a.Texte().contains("Intégrales") && !a.Texte().contains("Analyse mathématique"), qPrintable(a.Texte()));
    }

    void Une_Seance_De_Semaine_B_A_Son_Type()
    {
        Atelier a;
        a.contexte.base.Ecrire("DELETE FROM `Emplois`");
        Seine seine = Seance_De("10/20", {{" ", "", ""}, {"Droit", "S 1", "Haddad"}}, "08:00");
        seine.Poser_Type_B(2);
        Poser(a.contexte.base, "GL1 A", "Mardi1", seine);
        for (const auto& [genre, nom] : {std::pair(Vue::Classe, "GL1 A"), {Vue::Enseignant, "Haddad"}, {Vue::Salle, "S 1"}}) {
            a.Imprimer(genre, nom);
            QVERIFY2(a.Texte().count("TD") == 2, qPrintable(a.Texte()));   // in the legend, too
        }
    }

    void Une_Seance_Decalee_Dit_Son_Heure()
    {
        Atelier a;
        a.contexte.base.Ecrire("DELETE FROM `Emplois`");
        Poser(a.contexte.base, "GL1 A", "Mardi1", Seance_De("Droit", "S 1", "Haddad", "08:00"));
        Poser(a.contexte.base, "GL1 A", "Mardi2", Seance_De("Analyse", "S 1", "Haddad", "09:55"));
        Poser(a.contexte.base, "GL1 A", "Mardi3", Seance_De("Logique", "S 1", "Haddad", "11:30", 60));
        a.mise.seances.Heure = false;
        a.Imprimer(Vue::Classe, "GL1 A");
        QVERIFY2(a.Texte().contains("09:55") && a.Texte().contains("12:30") && !a.Texte().contains("08:00"), qPrintable(a.Texte()));
    }

    void Un_Enseignant_Et_Une_Salle_N_Ont_Que_Leurs_Groupes()
    {
        Atelier a;
        a.contexte.base.Ecrire("DELETE FROM `Emplois` WHERE `Classe`<>'GL1 A' OR `Seance`<>'Samedi1'");
        a.Imprimer(Vue::Enseignant, "Mansour");   // the third group of week B
        QVERIFY(a.Texte().contains("Réseaux GL1 A S 12") && !a.Texte().contains("Labo 2"));
        QVERIFY(a.Texte().contains("Enseignant : Chef du Département : Secrétaire Général : le Directeur :"));
        QVERIFY(!a.Texte().contains("Charge"));
        a.Imprimer(Vue::Salle, "S 8");
        QVERIFY(a.Texte().contains("Droit Jaziri GL1 A") && !a.Texte().contains("Chimie"));
    }

    void La_Charge_Suit_Les_Reglages()
    {
        Atelier a;
        const ChargeImprimee charge{"0 / 11 / 0", "3 / 7.5 / 1.5", "1 / 9 / 0", "2 / 8.25 / 0.75", "0 / 1.88 / 0", "4 / 5 / 6", false};
        a.Imprimer(Vue::Enseignant, "Haddad", charge);
        QVERIFY(a.Texte().contains("Charge effectuée C / TD / TP") && a.Texte().contains("2/8.25/0.75"));
        QVERIFY(a.Texte().contains("Supplémentaire Semestrielle C / TD / TP : 4 / 5 / 6"));
        QVERIFY(a.Texte().contains("Semestre 1 Semestre 2"));
        Faire_Des_Trimestres(a.contexte.base);
        a.emploi.emplace(a.contexte, false);
        a.emploi->Choisir_Tranche(0);
        a.Imprimer(Vue::Enseignant, "Haddad", charge);
        QVERIFY(a.Texte().contains("Trimestre 1 Trimestre 2") && !a.Texte().contains("Semestre 1"));
        a.contexte.reglages.Ecrire(Cles::TPVisible, false);
        a.Imprimer(Vue::Enseignant, "Haddad", charge);
        QVERIFY(a.Texte().contains("2/8.25") && !a.Texte().contains("0.75"));
        a.contexte.reglages.Ecrire(Cles::CVisible, false);
        a.Imprimer(Vue::Enseignant, "Haddad", charge);
        QVERIFY(!a.Texte().contains("8.25"));
    }

    void L_Arabe_Est_Du_Texte_Et_Part_De_La_Droite()
    {
        Atelier a("Arabic");
        a.Imprimer(Vue::Classe, "GL1 A");
        const QString lu = a.Lire("-layout");
        for (const char* mot : {"الطرابلسي", "السبت", "الجامعية"})
            QVERIFY2(lu.normalized(QString::NormalizationForm_KC).contains(QString::fromUtf8(mot)), mot);
        QVERIFY2(!lu.contains("الجامعية"), "the letters of the heading stand apart instead of being joined");
        const PlanImprime plan(a.emploi->grille, a.emploi->semaine, feuille, false);
        QVERIFY(plan.Jour(5).x() < plan.Jour(0).x() && plan.Jour(0).x() < plan.Regle().x());
    }

    void Le_Noir_Et_Blanc_N_A_Pas_De_Couleur()
    {
        Atelier a;
        QImage logo(60, 30, QImage::Format_RGB32);
        logo.fill(Qt::red);
        logo.save(a.Chemin("logo.bmp"));
        a.mise.seances.Semaines_Superposees = true;
        for (const bool noir_blanc : {false, true}) {
            a.mise.seances.Noir_Blanc = noir_blanc;
            a.Imprimer(Vue::Classe, "GL1 A");
            a.page.Enregistrer(a.Chemin("page.bmp"));
            QCOMPARE(QImage(a.Chemin("page.bmp")).allGray(), noir_blanc);
        }
    }

    void Le_Conge_Prend_La_Couleur_Choisie()
    {
        Atelier a;
        a.emploi->semaine.feries[2] = "Fête";
        const auto imprimer = [&](QRgb couleur, bool noir_blanc) {
            a.mise.Couleur_Conge = couleur;
            a.mise.seances.Noir_Blanc = noir_blanc;
            a.mise.Dates_Visibles = false;
            a.Imprimer(Vue::Classe, "GL1 A");
            a.page.Enregistrer(a.Chemin("page.bmp"));
            return QImage(a.Chemin("page.bmp"));
        };
        QVERIFY(imprimer(qRgb(255, 0, 0), false) != imprimer(qRgb(0, 0, 255), false));
        QVERIFY(imprimer(qRgb(255, 0, 0), true).allGray());
    }

    void Une_Longue_Journee_Tient_Sur_La_Feuille()
    {
        Grille grille;
        for (int rang = 0; rang < 9; ++rang)
            grille.lignes.push_back({480 + rang * 100, 90});
        Semaine semaine;
        semaine.cellules[0][0] = Session(420, 90);     // before the first row
        semaine.cellules[0][8] = Session(1280, 150);   // past the last one
        semaine.cellules[1][1] = Session(580, 90);
        semaine.cellules[1][9] = Session(600, 90);   // at the same time, in the spare cell
        for (int cas = 0; cas < 8; ++cas) {
            grille.Mode_Horizontal = cas & 1;
            grille.Mode_Arabe = cas & 2;
            grille.Espace_Fixe = cas & 4;
            const PlanImprime plan(grille, semaine, feuille, false);
            for (const QRect& cadre : {plan.Seance(0, 0), plan.Seance(0, 8), plan.Seance(1, 1), plan.Seance(1, 9)})
                QVERIFY(!cadre.isEmpty() && feuille.contains(cadre));
            QVERIFY(!plan.Seance(1, 1).intersects(plan.Seance(1, 9)));
        }
    }

    void L_Espace_Fixe_Resserre_Midi_Sauf_Pour_Une_Seance()
    {
        Grille grille;
        grille.lignes = {{480, 90}, {585, 60}, {840, 90}};
        grille.Ligne_Apres_Midi = 2;
        grille.Espace_Fixe = true;
        Semaine semaine;
        const PlanImprime plan(grille, semaine, feuille, false);
        const int rangee = plan.Position(570) - plan.Position(480);
        QCOMPARE(plan.Position(585), plan.Position(570));
        QCOMPARE(plan.Position(645) - plan.Position(585), rangee);
        QVERIFY(std::abs(plan.Position(840) - plan.Position(645) - rangee / 6) <= 1);

        semaine.cellules[0][1] = Session(700, 90);
        const PlanImprime occupe(grille, semaine, feuille, false);
        QVERIFY(std::abs(occupe.Seance(0, 1).height() - (occupe.Position(570) - occupe.Position(480))) <= 1);
    }
};

ESSAI(TestPageEmploi)
#include "test_page_emploi.moc"
