#include "controls/week/GrilleSemaine.h"
#include "tests/Essai.h"

#include <QHelpEvent>
#include <QPainter>
#include <QSignalSpy>
#include <QToolTip>

namespace
{
Cellule Analyse()
{
    Cellule c;
    c.seine.Set_Seine(Seine::Code, "00");
    c.seine.Set_Seine(1, "Analyse");
    c.Matiere = "Analyse";
    c.XType = 1;
    c.Debut = 480;
    return c;
}

QImage Peinte(const Cellule& cellule, const AffichageSeance& affichage)
{
    QImage image(128, 71, QImage::Format_RGB32);
    image.fill(Qt::black);
    QPainter peintre(&image);
    Peindre(peintre, image.rect(), cellule, affichage);
    return image;
}

AffichageSeance Absences(Vue::Genre genre = Vue::Classe)
{
    AffichageSeance affichage;
    affichage.vue.genre = genre;
    affichage.vue.Mode_Rattrapage = true;
    return affichage;
}
}

class TestSeance : public QObject
{
    Q_OBJECT

private slots:
    void init()
    {
        fenetre = std::make_unique<QWidget>();
        fenetre->resize(600, 400);
        seance = new Seance(fenetre.get());
        seance->Montrer(Analyse());
        seance->Placer({1500, 1500, 1920, 1070});
        fenetre->show();
        fenetre->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(fenetre.get()));
        demandes = std::make_unique<QSignalSpy>(seance, &Seance::Demandee);
    }

    void Decide_Ce_Que_Veut_Un_Clic_data()
    {
        QTest::addColumn<Cellule>("cellule");
        QTest::addColumn<AffichageSeance>("affichage");
        QTest::addColumn<Seance::Droits>("droits");
        QTest::addColumn<Seance::Touches>("touches");
        QTest::addColumn<int>("attendu");   // -1 for nothing

        using Touches = Seance::Touches;
        using Droits = Seance::Droits;
        constexpr Touches rien{}, tab{true}, alt{false, true}, ctrl{false, false, true}, maj{false, false, false, true},
            ctrl_maj{false, false, true, true};
        constexpr Droits tous{}, reseau{false, false, true}, privilegie{false, true, true}, directeur{true, true, false};
        Cellule groupee = Analyse(), presente = Analyse();
        groupee.Groupe = true;
        presente.Presence = true;
        AffichageSeance normal, enseignant;
        enseignant.vue.genre = Vue::Enseignant;
        const std::tuple<const char*, Cellule, AffichageSeance, Droits, Touches, int> cas[] = {
            {"entry dialog", Analyse(), normal, tous, rien, Seance::Saisie},
            {"grouped", groupee, normal, tous, rien, -1},
            {"network", Analyse(), normal, reseau, rien, -1},
            {"privileged without keys", Analyse(), normal, privilegie, rien, -1},
            {"privileged, teacher's week", Analyse(), normal, privilegie, alt, Seance::Emploi_Enseignant},
            {"teacher's week of an empty cell", Cellule(), normal, tous, alt, Seance::Saisie},
            {"teacher's week in the teacher view", Analyse(), enseignant, tous, alt, Seance::Saisie},
            {"teacher's week without the right", Analyse(), normal, directeur, alt, Seance::Saisie},
            {"attendance without keys", Analyse(), Absences(), tous, rien, -1},
            {"attendance in the room view", Analyse(), Absences(Vue::Salle), tous, ctrl, -1},
            {"make-up", Analyse(), Absences(), tous, tab, Seance::Rattrapage},
            {"roll call", Analyse(), Absences(), privilegie, ctrl, Seance::Absence_Etudiants},
            {"roll call without the right", Analyse(), Absences(), directeur, ctrl, -1},
            {"absence", Analyse(), Absences(), tous, maj, Seance::Absence_Enseignants},
            {"lateness", presente, Absences(), tous, ctrl_maj, Seance::Retard},
        };
        for (const auto& [nom, cellule, affichage, droits, touches, attendu] : cas)
            QTest::newRow(nom) << cellule << affichage << droits << touches << attendu;
    }

    void Decide_Ce_Que_Veut_Un_Clic()
    {
        QFETCH(Cellule, cellule);
        QFETCH(AffichageSeance, affichage);
        QFETCH(Seance::Droits, droits);
        QFETCH(Seance::Touches, touches);
        const auto demande = Seance::Decider_Clic(cellule, affichage, droits, touches);
        QTEST(demande ? int(*demande) : -1, "attendu");
    }

    void Se_Choisit_Et_S_Ouvre()
    {
        QSignalSpy pressee(seance, &Seance::Pressee);
        QTest::mouseClick(seance, Qt::LeftButton, {}, milieu);
        QCOMPARE(pressee.size(), 1);
        QCOMPARE(Demandes(), QList<int>{Seance::Saisie});
        QVERIFY(seance->Etat().focus);
        QTest::mouseClick(seance, Qt::RightButton, {}, milieu);
        QCOMPARE(pressee.size(), 2);
        QCOMPARE(demandes->size(), 1);
        QTest::mouseClick(seance, Qt::LeftButton, Qt::AltModifier, milieu);
        QTest::mouseClick(seance, Qt::MiddleButton, {}, milieu);
        QCOMPARE(Demandes(), (QList<int>{Seance::Saisie, Seance::Emploi_Enseignant, Seance::Emploi_Enseignant}));
    }

    void Se_Glisse()
    {
        QSignalSpy commence(seance, &Seance::Glissement_Commence), deposee(seance, &Seance::Deposee),
            abandon(seance, &Seance::Glissement_Abandonne);
        const QPoint but(250, 160);
        QTest::mousePress(seance, Qt::LeftButton, {}, milieu);
        Bouger(but);
        QVERIFY(seance->Etat().glissee);
        QTest::mouseRelease(seance, Qt::LeftButton, {}, but);
        QCOMPARE(commence.size(), 1);
        QCOMPARE(deposee.takeFirst()[0].toPoint(), seance->mapToGlobal(but));
        QVERIFY(!seance->Etat().glissee);

        QTest::mousePress(seance, Qt::LeftButton, {}, milieu);
        Bouger(but);
        QTest::keyClick(seance, Qt::Key_Escape);
        QTest::mouseRelease(seance, Qt::LeftButton, {}, but);
        QCOMPARE(abandon.size(), 1);
        QVERIFY(deposee.isEmpty() && demandes->isEmpty());
    }

    void S_Etire_Quand_Elle_Est_Vide()
    {
        QSignalSpy etiree(seance, &Seance::Duree_Choisie);
        for (const bool vide : {false, true}) {
            seance->Montrer(vide ? Cellule() : Analyse());
            seance->Selectionner(true);
            QTest::mousePress(seance, Qt::LeftButton, Qt::ShiftModifier, milieu);
            Bouger({30, 140}, Qt::ShiftModifier);
            QTest::mouseRelease(seance, Qt::LeftButton, Qt::ShiftModifier, {30, 140});
        }
        QCOMPARE(etiree.size(), 1);
        QCOMPARE(etiree[0][0].toInt(), 180);
        QCOMPARE(seance->height(), 140);
        QVERIFY(demandes->isEmpty());
    }

    void Change_De_Duree_Au_Clavier()
    {
        seance->setFocus();
        QSignalSpy duree(seance, &Seance::Duree_Choisie);
        for (const auto& [depart, touche, attendu] : {std::tuple(90, Qt::Key_Plus, 120), {240, Qt::Key_Equal, 60}, {60, Qt::Key_Minus, 240},
                 {225, Qt::Key_Plus, 60}, {45, Qt::Key_Minus, 240}}) {
            Cellule c = Analyse();
            c.Duree = depart;
            seance->Montrer(c);
            QTest::keyClick(seance, touche);
            QCOMPARE(duree.takeFirst()[0].toInt(), attendu);
        }
        QTest::keyClick(seance, Qt::Key_Plus, Qt::KeypadModifier);
        QTest::keyClick(seance, Qt::Key_6);   // the first sign of "6e A"
        QVERIFY(duree.isEmpty());
    }

    void Pointe_Par_Ses_Heures()
    {
        QSignalSpy pressee(seance, &Seance::Pressee), duree(seance, &Seance::Duree_Pressee), relachee(seance, &Seance::Duree_Relachee);
        QTest::mouseClick(seance, Qt::LeftButton, {}, debut);
        QVERIFY(demandes->isEmpty());

        seance->Regler(Absences());
        QTest::mouseClick(seance, Qt::LeftButton, {}, debut);
        QTest::mouseClick(seance, Qt::LeftButton, {}, fin);
        Cellule presente = Analyse();
        presente.Presence = true;
        seance->Montrer(presente);
        QTest::mouseClick(seance, Qt::LeftButton, {}, {40, 9});   // the end of its green plate
        QCOMPARE(Demandes(), (QList<int>{Seance::Presence, Seance::Absence_Globale, Seance::Presence}));
        seance->Regler(Seance::Droits{false, false, true});
        QTest::mouseClick(seance, Qt::LeftButton, {}, debut);
        QCOMPARE(demandes->size(), 3);

        QTest::mousePress(seance, Qt::LeftButton, Qt::ShiftModifier, longueur);
        QCOMPARE(duree.size(), 1);
        QVERIFY(relachee.isEmpty());
        QTest::mouseRelease(seance, Qt::LeftButton, {}, longueur);
        QCOMPARE(relachee.size(), 1);
        QVERIFY(pressee.isEmpty());
    }

    void Le_Carre_Commun_Ne_Depend_Pas_Du_Type()
    {
        Cellule commune = Analyse();
        commune.seine.Poser_Commune(true);
        AffichageSeance affichage;
        affichage.Type = false;
        affichage.Commune = true;
        QVERIFY(Peinte(commune, affichage) != Peinte(Analyse(), affichage));
    }

    // The cell has room for two groups a week.
    void La_Bulle_Dit_Tous_Les_Groupes()
    {
        Cellule cellule = Analyse();
        const auto bulle = [&](CodeSemaine code) {
            cellule.seine.Poser_Forme(code);
            seance->Montrer(cellule);
            const auto& ligne = seance->Disposition().lignes[0];
            const QPoint point = QPointF((ligne.gauche + ligne.largeur / 2) / 15, (ligne.haut + 60) / 15).toPoint();
            QHelpEvent aide(QEvent::ToolTip, point, seance->mapToGlobal(point));
            QCoreApplication::sendEvent(seance, &aide);
            return QToolTip::text();
        };
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            cellule.seine.Poser_Bloc(bloc, {.matiere = "M" + QString::number(bloc), .salle = "S 1", .enseignants = {}});
        const QString trois = bulle(CodeSemaine::AB_Trois_Groupes);
        QVERIFY2(trois.contains("A 3 : M2 – S 1\n") && trois.contains("B 3 : M5 – S 1"), qPrintable(trois));
        cellule.seine.Poser_Bloc(1, {.matiere = "M0", .salle = "S 2", .enseignants = {}});   // what both do is written once
        cellule.seine.Poser_Bloc(3, {.matiere = " ", .salle = {}, .enseignants = {}});       // as stored for a group without a lesson
        QCOMPARE(bulle(CodeSemaine::AB_Deux_Groupes), "A 1 : M0 – S 1\nA 2 : M0 – S 2\nB 2 : M4 – S 1");
    }

    void La_Bulle_D_Une_Absence_Est_A_Son_Groupe()
    {
        Cellule cellule = Analyse();
        cellule.seine.Poser_Forme(CodeSemaine::Deux_Groupes);
        cellule.seine.Poser_Bloc(1, {.matiere = "Chimie", .salle = "L 1", .enseignants = {"Zouari"}});
        cellule.Blocs_Absents = 2;
        seance->Montrer(cellule);
        seance->Marquer(Icone::Absence);
        seance->Conseiller({.seance = "Clic", .debut = {}, .fin = {}, .absence = "Absent : Zouari"});
        const QRectF marque = seance->Disposition().absences.at(0);
        for (const auto& [y, dite] : {std::pair(marque.center().y(), true), {marque.top() - 200, false}}) {
            const QPoint point = (QPointF(marque.center().x(), y) / 15).toPoint();
            QHelpEvent aide(QEvent::ToolTip, point, seance->mapToGlobal(point));
            QCoreApplication::sendEvent(seance, &aide);
            QCOMPARE(QToolTip::text() == "Absent : Zouari", dite);
        }
    }

    void Un_Nom_Entre_Sombre_Et_Clair_A_Une_Plaque()
    {
        AffichageSeance affichage;
        affichage.style = StyleSeance::Defaut();
        affichage.style.nom = "Bandes";
        affichage.style.ImageNor = QImage(128, 71, QImage::Format_ARGB32);
        affichage.style.ImageNor.fill(Qt::white);
        QPainter(&affichage.style.ImageNor).fillRect(0, 0, 64, 71, Qt::black);
        const auto clairs_a_gauche = [&](const QString& matiere) {
            Cellule cellule = Analyse();
            cellule.seine.Poser_Matiere(0, cellule.Matiere = matiere);
            const QImage image = Peinte(cellule, affichage);
            int clairs = 0;
            for (int y = 0; y < image.height(); ++y)
                clairs += qGray(image.pixel(60, y)) > 200;
            return clairs;
        };
        QCOMPARE(clairs_a_gauche(" "), 0);
        QVERIFY(clairs_a_gauche("Un                    nom") >= 8);   // where no letter stands
    }

    void Enchaine_Apres_Un_Rattrapage()
    {
        seance->Regler(Absences());
        connect(seance, &Seance::Demandee, this, [&](Seance::Demande demande) {
            if (demande == Seance::Rattrapage)   // the key is let go in the dialog
                QTest::keyRelease(fenetre.get(), Qt::Key_Tab, Qt::ControlModifier);
        });
        QTest::keyPress(fenetre.get(), Qt::Key_Tab);
        QTest::mouseClick(seance, Qt::LeftButton, Qt::ControlModifier, milieu);
        QCOMPARE(Demandes(), (QList<int>{Seance::Rattrapage, Seance::Absence_Etudiants}));
        QTest::mouseClick(seance, Qt::LeftButton, {}, milieu);
        QCOMPARE(demandes->size(), 2);
    }

    // It would cover the first hours of the picture.
    void Ne_Flotte_Pas_Sur_Une_Image_De_La_Semaine()
    {
        GrilleSemaine grille;
        grille.resize(600, 400);
        Semaine semaine;
        const auto peinte = [&] {
            grille.Montrer(semaine);
            return grille.grab().toImage();
        };
        const QImage sans = peinte();
        semaine.SeanceTmp = Analyse();
        QCOMPARE(peinte(), sans);
    }

private:
    QList<int> Demandes() const
    {
        QList<int> liste;
        for (const auto& arguments : *demandes)
            liste << arguments[0].toInt();
        return liste;
    }
    void Bouger(const QPoint& but, Qt::KeyboardModifiers touches = {})
    {
        QMouseEvent mouvement(QEvent::MouseMove, but, seance->mapToGlobal(but), Qt::NoButton, Qt::LeftButton, touches);
        QApplication::sendEvent(seance, &mouvement);
    }

    const QPoint milieu{64, 30}, debut{12, 9}, longueur{112, 9}, fin{12, 62};
    std::unique_ptr<QWidget> fenetre;
    Seance* seance = nullptr;
    std::unique_ptr<QSignalSpy> demandes;
};

ESSAI(TestSeance)
#include "test_seance.moc"
