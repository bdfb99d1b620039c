#include "common/look/DispositionSeance.h"
#include "tests/Essai.h"

namespace
{
constexpr QSizeF seance_90(1920, 1070);

// Subject, room and teacher of each block: "M0", "S0", "E0" … "E5".
Cellule Cellule_De(const char* code, int duree = 90)
{
    Cellule c;
    c.seine.Set_Seine(Seine::Code, code);
    c.seine.Set_Seine(Seine::Classe, "GL2");
    for (int bloc = 0; bloc < 6; ++bloc)
        for (const auto& [rang, lettre] : {std::pair(1, "M%1"), {2, "S%1"}, {3, "E%1"}})
            c.seine.Set_Seine(5 * bloc + rang, QString::fromLatin1(lettre).arg(bloc));
    c.Matiere = "M0";
    c.XType = 1;
    c.Debut = 510;
    c.Duree = duree;
    return c;
}

// The shown lines of each part: "M0 E0 S0|M3 E3 S3".
QString Lire_Parties(const DispositionSeance& d)
{
    QStringList parties;
    for (size_t k = 0; k < 4; ++k)
        if (d.lignes[3 * k].montre)
            parties << QString(d.lignes[3 * k].texte + ' ' + d.lignes[3 * k + 1].texte + ' ' + d.lignes[3 * k + 2].texte).trimmed();
    return parties.join('|');
}

QList<double> Hauts(const DispositionSeance& d)
{
    QList<double> hauts;
    for (const DispositionSeance::Texte& ligne : d.lignes)
        if (ligne.montre)
            hauts << ligne.haut;
    return hauts;
}
}

class TestDisposition : public QObject
{
    Q_OBJECT

private slots:
    // In each quarter: above at the left and at the right, then below.
    void Dit_La_Partie_Sous_Un_Point()
    {
        const auto blocs = [](const Cellule& cellule, bool superposees) {
            AffichageSeance affichage;
            affichage.Semaines_Superposees = affichage.Mode_Horizontal = superposees;
            QString texte;
            for (const QPointF& point : {QPointF(0.2, 0.2), {0.8, 0.2}, {0.2, 0.8}, {0.8, 0.8}})
                texte += QString::number(Bloc_Sous(cellule, affichage, point));
            return texte;
        };
        const std::tuple<const char*, const char*, const char*> cas[] = {{"00", "0000", "0000"}, {"10/20", "0303", "0033"},
            {"01/02", "0011", "0011"}, {"01/02/03", "0022", "0022"}, {"11/12/21/22", "0314", "0134"}, {"11/12/21/22Z", "0314", "0134"}};
        for (const auto& [code, cote_a_cote, superposees] : cas) {
            QCOMPARE(blocs(Cellule_De(code), false), cote_a_cote);
            QCOMPARE(blocs(Cellule_De(code), true), superposees);
        }
        // What both groups of a week have stands there once.
        Cellule ensemble = Cellule_De("11/12/21/22");
        ensemble.seine.Poser_Matiere(1, "M0");
        QCOMPARE(blocs(ensemble, false), "0304");
        Cellule troisieme = Cellule_De("11/12/13/21/22/23");
        for (const int bloc : {0, 1})
            troisieme.seine.Poser_Matiere(bloc, {});
        QCOMPARE(blocs(troisieme, false), "2324");
        Cellule jointe = Cellule_De("11/12/21/22Z");
        jointe.seine.Poser_Matiere(1, {});
        QCOMPARE(blocs(jointe, false), "0304");
    }

    void Montre_Les_Parties_De_Chaque_Vue_data()
    {
        QTest::addColumn<QString>("code");
        QTest::addColumn<int>("vue");
        QTest::addColumn<QString>("nom");
        QTest::addColumn<QString>("attendu");
        const int classe = Vue::Classe, enseignant = Vue::Enseignant, salle = Vue::Salle, matiere = Vue::Matiere;
        const std::tuple<const char*, int, const char*, const char*> cas[] = {
            {"", classe, "GL2", "M0 E0 S0"},
            {"00", matiere, "M0", "M0 E0 S0"},
            {"01/02", matiere, "M0", "|"},
            {"10/20", classe, "GL2", "M0 E0 S0|M3 E3 S3"},
            {"01/02", classe, "GL2", "M0 E0 S0|M1 E1 S1"},
            {"01/02/03", classe, "GL2", "M0 E0 S0|M1 E1 S1|M2 E2 S2"},
            {"11/12/21/22", classe, "GL2", "M0 E0 S0|M1 E1 S1|M3 E3 S3|M4 E4 S4"},
            {"11/12/13/21/22/23", classe, "GL2", "M0 E0 S0|M1 E1 S1|M3 E3 S3|M4 E4 S4"},
            {"11/12/21/22Z", classe, "GL2", "M0 E0 S0|M1 E1 S1|M3 E3 S3|M4 E4 S4"},
            {"00", enseignant, "E9", "M0 GL2 S0"},
            {"01/02", enseignant, "E1", "|M1 GL2 S1"},
            {"11/12/21/22", enseignant, "E1", "|M1 GL2 S1|"},
            {"11/12/21/22", salle, "S4", "||M4 E4 GL2"},
            {"11/12/13/21/22/23", enseignant, "E5", "||M5 GL2 S5"},
            {"10/20", salle, "S3", "|M3 E3 GL2"},
            {"10/20", salle, "s3", "|M3 E3 GL2"},
            {"inconnu", classe, "GL2", ""},
        };
        for (const auto& [code, vue, nom, attendu] : cas)
            QTest::addRow("%s %d %s", code, vue, nom) << code << vue << nom << attendu;
    }

    void Montre_Les_Parties_De_Chaque_Vue()
    {
        QFETCH(QString, code);
        QFETCH(int, vue);
        QFETCH(QString, nom);
        AffichageSeance affichage;
        affichage.vue = {Vue::Genre(vue), nom};
        QTEST(Lire_Parties(Disposer(Cellule_De(code.toUtf8()), affichage, seance_90)), "attendu");
    }

    void Joint_Des_Seances()
    {
        Cellule c = Cellule_De("01/02");
        c.Groupe = true;
        c.Classes_Jointes = {"GL2", "MP1/ MP2"};
        AffichageSeance affichage;
        affichage.vue = {Vue::Enseignant, "E9"};
        QCOMPARE(Lire_Parties(Disposer(c, affichage, seance_90)), "M0 GL2 S0|M1 MP1/ MP2 S1");

        c.seine.Set_Seine(4, "F");
        c.seine.Set_Seine(5, "G");
        affichage.vue = {Vue::Classe, "GL2"};
        affichage.Salles = false;
        const DispositionSeance d = Disposer(c, affichage, seance_90);
        QCOMPARE(d.lignes[1].texte, "E0/F/G");
        QVERIFY(!d.lignes[2].montre && d.lignes[1].montre);
    }

    void Pose_Les_Lignes_data()
    {
        QTest::addColumn<QString>("code");
        QTest::addColumn<int>("duree");
        QTest::addColumn<double>("hauteur");
        QTest::addColumn<QList<double>>("attendu");
        using Hauts = QList<double>;
        QTest::newRow("00") << "00" << 90 << 1070. << Hauts{134, 402, 670};
        QTest::newRow("00, half to even") << "00" << 90 << 1060. << Hauts{132, 396, 660};
        QTest::newRow("00, short") << "00" << 45 << 545. << Hauts{0, 204, 340};
        QTest::newRow("01/02") << "01/02" << 90 << 1070. << Hauts{67, 201, 335, 536, 670, 804};
        QTest::newRow("01/02, 60 minutes") << "01/02" << 60 << 720. << Hauts{0, 120, 240, 360, 480, 600};
        QTest::newRow("10/20, short") << "10/20" << 45 << 545. << Hauts{0, 204, 340, 68, 204, 340};
        QTest::newRow("01/02/03") << "01/02/03" << 90 << 900. << Hauts{0, 100, 200, 300, 400, 500, 600, 700, 800};
        QTest::newRow("4 parts") << "11/12/21/22" << 90 << 1070. << Hauts{67, 201, 335, 536, 670, 804, 67, 201, 335, 536, 670, 804};
        QTest::newRow("merged") << "11/12/21/22Z" << 90 << 1070. << Hauts{67, 201, 335, 536, 670, 804, 134, 268, 402, 536, 670, 804};
    }

    void Pose_Les_Lignes()
    {
        QFETCH(QString, code);
        QFETCH(int, duree);
        QFETCH(double, hauteur);
        QTEST(Hauts(Disposer(Cellule_De(code.toUtf8(), duree), {}, {1920, hauteur})), "attendu");
    }

    void Reunit_Les_Groupes_Egaux()
    {
        Cellule c = Cellule_De("11/12/13/21/22/23");
        c.seine.Set_Seine(21, "M3");   // week B: groups 1 and 2 have the same subject, the third another
        const DispositionSeance d = Disposer(c, {}, seance_90);
        QCOMPARE(Lire_Parties(d), "M0 E0 S0|M1 E1 S1|M3 E3 S3");
        QCOMPARE(d.lignes[7].haut, 1070 / 2. - 80);
        QVERIFY(d.trait.right() <= 960 && d.second_trait.left() >= 960);   // each week has its own rule
        QVERIFY(d.second_trait.center().y() > d.lignes[8].haut + d.pas);   // below the lines, never through them
    }

    // Nothing leaves the cell, no line lies on another, whatever the code, the arrangement, the length and the language.
    void Garde_Tout_Dans_La_Cellule()
    {
        for (const FormeSemaine& forme : formes_semaine)
            for (const bool superpose : {false, true})
                for (const auto& [horizontal, langue] :
                    {std::pair{false, Langue::Francais}, {true, Langue::Francais}, {false, Langue::Arabe}, {true, Langue::Arabe}})
                    for (const int duree : {30, 45, 60, 90, 180, 240}) {
                        AffichageSeance affichage;
                        affichage.Semaines_Superposees = superpose;
                        affichage.Mode_Horizontal = horizontal;
                        affichage.langue = langue;
                        const QSizeF taille = horizontal ? QSizeF(duree * 1920 / 90 + 15, 1070) : QSizeF(1920, duree * 1050 / 90 + 20);
                        const QString texte = QString::fromUtf16(forme.texte);
                        const DispositionSeance d = Disposer(Cellule_De(texte.toUtf8(), duree), affichage, taille);
                        const QByteArray cas
                            = QStringLiteral("%1, %2 min, %3 %4").arg(texte).arg(duree).arg(superpose).arg(horizontal).toUtf8();
                        for (size_t i = 0; i < 12; ++i) {
                            const DispositionSeance::Texte& a = d.lignes[i];
                            if (!a.montre)
                                continue;
                            QVERIFY2(a.gauche >= 0 && a.gauche + a.largeur <= taille.width(), cas);
                            QVERIFY2(a.haut >= -10 && a.haut + d.pas * 0.8 <= taille.height(), cas);
                            for (size_t j = 0; j < i; ++j) {
                                const DispositionSeance::Texte& b = d.lignes[j];
                                const bool cote_a_cote = a.gauche >= b.gauche + b.largeur || b.gauche >= a.gauche + a.largeur;
                                QVERIFY2(!b.montre || cote_a_cote || std::abs(a.haut - b.haut) >= d.pas * 0.8, cas);
                            }
                        }
                    }
    }

    // The tags of the weeks stand at the left edge, in Arabic at the right one. What both groups do is written once, from edge to edge.
    void Ecrit_A_Cote_Des_Semaines()
    {
        for (const Langue langue : {Langue::Francais, Langue::Arabe})
            for (const bool pareils : {false, true}) {
                AffichageSeance affichage;
                affichage.langue = langue;
                affichage.Semaines_Superposees = true;
                affichage.Heure = false;
                Cellule c = Cellule_De("11/12/21/22");
                if (pareils)
                    c.seine.Poser_Bloc(1, c.seine.Lire_Bloc(0));
                const DispositionSeance d = Disposer(c, affichage, seance_90);
                for (const DispositionSeance::Texte& ligne : d.lignes)
                    for (const QRectF& semaine : {d.semaine_a, d.semaine_b})
                        QVERIFY(!ligne.montre || !semaine.intersects({ligne.gauche, ligne.haut, ligne.largeur, d.pas * 0.8}));
            }
    }

    void Place_Les_Heures()
    {
        AffichageSeance affichage;
        const Cellule c = Cellule_De("00");
        DispositionSeance d = Disposer(c, affichage, seance_90);
        QCOMPARE(d.debut.texte + d.duree.texte + d.fin.texte, "08:309010:00");
        QVERIFY(d.debut.haut < d.fin.haut && d.debut.gauche == d.fin.gauche && d.duree.gauche > 960);

        affichage.Mode_Horizontal = true;
        d = Disposer(c, affichage, seance_90);
        QVERIFY(d.debut.haut == d.fin.haut && d.debut.gauche < d.fin.gauche && d.duree.gauche < 960 && d.duree.haut > 535);
        affichage.langue = Langue::Arabe;
        d = Disposer(c, affichage, seance_90);
        QVERIFY(d.debut.haut == d.fin.haut && d.debut.gauche > d.fin.gauche);

        // A recorded presence has its sign there, uncalled: no name of the first week lies below it.
        Cellule pointee = Cellule_De("10/20");
        pointee.Presence = true;
        d = Disposer(pointee, {}, seance_90);
        QVERIFY(d.lignes[0].gauche >= d.debut.gauche + 12 * 15 && d.lignes[1].gauche < d.lignes[0].gauche);
    }

    // Whoever knows his week or his group by its side finds it there on every sheet.
    void Semaines_Et_Groupes_Gardent_Leur_Cote_En_Arabe()
    {
        AffichageSeance affichage;
        affichage.langue = Langue::Arabe;
        const DispositionSeance d = Disposer(Cellule_De("10/20"), affichage, seance_90);
        QVERIFY(d.semaine_a.left() < d.semaine_b.left() && d.lignes[0].gauche < d.lignes[3].gauche && d.type.left() < d.type_b.left());

        affichage.Mode_Horizontal = true;   // the weeks of a merged cell lie above one another, its groups side by side
        const DispositionSeance fusionnee = Disposer(Cellule_De("11/12/21/22Z", 180), affichage, {3855, 1070});
        QVERIFY(fusionnee.lignes[0].gauche < fusionnee.lignes[3].gauche);
    }

    void Une_Semaine_Libre_N_A_Pas_De_Type()
    {
        for (const int libre : {0, 3}) {
            Cellule c = Cellule_De("10/20");
            c.seine.Poser_Bloc(libre, {.matiere = " "});
            c.seine.Poser_Commune(true);
            const DispositionSeance d = Disposer(c, {}, seance_90);
            QCOMPARE(d.type.isNull(), libre == 0);
            QCOMPARE(d.type_b.isNull(), libre == 3);
            QCOMPARE(d.commune.left() > 960, libre == 0);   // beside the type that is left
        }
    }

    void Etire_Une_Seance()
    {
        for (const auto& [etendue, minutes] : {std::pair(700, 60), {1050, 90}, {1, 0}, {1070, 90}, {1100, 95}})
            QCOMPARE(Duree_Etiree(etendue, 1050), minutes);
    }
};

ESSAI(TestDisposition)
#include "test_disposition.moc"
