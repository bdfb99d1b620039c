#include "common/look/Couleurs.h"
#include "controls/look/Apparence.h"
#include "platform/Fichiers.h"
#include "tests/Essai.h"
#include "timetable/styles/Themes.h"

class TestThemes : public QObject
{
    Q_OBJECT

private slots:
    void Lit_Un_Theme_data()
    {
        QTest::addColumn<QString>("valeurs");
        QTest::addColumn<QList<int>>("curseurs");
        QTest::newRow("lightness is not used") << "= 0;= 0;= 255;= 200;= 200;= 255" << QList{333, 100, 333, 100};
        QTest::newRow("grey") << "= 90;= 90;= 90;= 0;= 255;= 0" << QList{0, 0, 167, 100};
        QTest::newRow("no blank, no sign") << "=120;= 20;= 20;255;= 0;= 255" << QList{0, 0, 333, 100};
        QTest::newRow("out of range") << "= 99999999999;= 255;= 0;= 255;= 300;= -1" << QList{167, 100, 83, 100};
        QTest::newRow("short record") << "= 255" << QList{0, 100, 0, 0};
    }
    void Lit_Un_Theme()
    {
        QFETCH(QString, valeurs);
        QFETCH(QList<int>, curseurs);
        const Themes themes("Mer\r\tr = 1\r\n\nMer\r\n\tx " + valeurs.replace(';', "\r\n\tx ") + "\r\n");
        QCOMPARE(themes.Noms(), (QStringList{"Mer", "", "Mer"}));
        const auto [fond, stick] = themes.Trouver("Mer");
        QCOMPARE((QList{fond.Hue, fond.Saturation, stick.Hue, stick.Saturation}), curseurs);
        QCOMPARE(themes.Trouver("mer").fond.Saturation, 0);
    }

    void Les_Themes_Livres_Se_Lisent()
    {
        const Themes themes(Fichiers::Lire_Texte(QCoreApplication::applicationDirPath() + "/../suite/Color_Themes.txt"));
        QVERIFY(themes.Noms().size() > 5 && themes.Noms().first() == Themes::Defaut);
        for (const QString& nom : themes.Noms().mid(1)) {
            const auto [fond, stick] = themes.Trouver(nom);
            StyleFenetre style;
            style.Appliquer_Teinte(stick, style.Apercu(stick));
            QVERIFY2(Couleurs::Contraste(qRgb(255, 255, 255), style.Bandeau().pixel(400, 2)) >= 4.5, qPrintable(nom));
            QVERIFY2(Couleurs::Contraste(Couleurs::Doux, fond.Teinter_Couleur(Couleurs::Toile)) >= 4.5, qPrintable(nom));
            QVERIFY2(Couleurs::Contraste(Couleurs::Doux_Absences, fond.Teinter_Couleur(Couleurs::Gris_Absences)) >= 4.5, qPrintable(nom));
        }
    }

    void Les_Gains_S_Ajoutent_Et_Tout_Se_Rend()
    {
        StyleFenetre style;
        const Teinte teinte{.Hue = 550, .Saturation = 60, .Vert = 5};
        const auto vert = [&] { return qGreen(style.Seances().ImageRat.pixel(50, 50)); };
        style.Appliquer_Teinte(teinte, style.Apercu(teinte));
        const QImage face = style.Seances().ImageNor;
        QVERIFY(qRed(face.pixel(50, 50)) > qBlue(face.pixel(50, 50)));   // between magenta and red
        const int avant = vert();
        style.Appliquer_Teinte(teinte, {});
        QVERIFY(vert() > avant);
        QCOMPARE(style.Seances().ImageNor, face);

        style.Restaurer_Images();
        QCOMPARE(style.Seances().ImageRat, StyleSeance::Defaut().ImageRat);
        QVERIFY(style.Bandeau().isNull());
    }
};

ESSAI(TestThemes)
#include "test_themes.moc"
