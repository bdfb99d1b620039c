#include "tests/Essai.h"
#include "timetable/styles/StyleFenetre.h"

#include "tests/Banc.h"

class TestStyles : public QObject
{
    Q_OBJECT

private slots:
    void Lit_Les_Drapeaux()
    {
        FichierStyle::Drapeaux drapeaux{};
        drapeaux[FichierStyle::Titre] = 1;
        FichierStyle::Lire(
            "Hue = 0\r\nStyle1 = 12 ; commentaire\r\nStyle2 =12\r\nStyle3 =1\nStyle4 = x\r\nstyle5 = 1\r\n Style6 = 1\r\nMultiple Files = 2\r\nPict_Back = 1",
            drapeaux);
        QCOMPARE(drapeaux, (FichierStyle::Drapeaux{0, 1, 2, 0, 0, 0, 0, 0, 0, 0, 2, 1, 1, 0}));

        const QList<QByteArray> texte = FichierStyle::Texte(drapeaux).split('\n');
        QCOMPARE(texte.size(), 25);
        QCOMPARE(texte[0], "Hue = 0\r");
        QCOMPARE(texte[17],
            "Style4 = 0 ; Etiquette S\xe9"
            "ance  Ecran S\xe9lectionn\xe9"
            "e\r");
        FichierStyle::Drapeaux relus{};
        FichierStyle::Lire(FichierStyle::Texte(drapeaux), relus);
        QCOMPARE(relus, drapeaux);
    }

    // The shipped styles give the same, taken from their own files and from the combined picture.
    void Rend_Un_Style()
    {
        Banc banc;
        QVERIFY(QDir().mkpath(banc.Chemin("Styles")));
        for (const QFileInfo& fichier : QDir(Banc::Suite() + "Styles").entryInfoList({"Arrondi*"}))
            QFile::copy(fichier.filePath(), banc.Chemin("Styles/" + fichier.fileName()));
        StyleFenetre fichiers;
        fichiers.Rendre_Style("Arrondi");
        const StyleSeance& style = fichiers.Seances();
        QCOMPARE(style.ImageNor.size(), QSize(128, 70));
        QCOMPARE(qAlpha(style.ImageNor.pixel(0, 0)), 0);
        QCOMPARE(qAlpha(style.ImageNor.pixel(50, 50)), 255);
        QCOMPARE(style.Couleurs_Lab[1], qRgb(0, 255, 0));
        QVERIFY(!fichiers.Bandeau().isNull() && fichiers.Image_Fond().isNull());

        const QString qzv = banc.Chemin("Styles/Arrondi.qzv");
        Fichiers::Ecrire(qzv, Fichiers::Lire(qzv).replace("Multiple Files = 1", "Multiple Files = 0"));
        StyleFenetre commune;
        commune.Rendre_Style("Arrondi");
        QCOMPARE(commune.Seances().ImageNor, style.ImageNor);
        QCOMPARE(commune.Seances().ImageRat, style.ImageRat);
        QCOMPARE(commune.Papier().trait, fichiers.Papier().trait);
        QCOMPARE(commune.Seances().Couleurs_Lab, style.Couleurs_Lab);
        QCOMPARE(commune.Bandeau().size(), QSize(800, 30));

        // Tinting again starts from the style's own pictures.
        const Teinte teinte{200, 80, 50, 0, 0};
        fichiers.Preparer_Fonds(teinte, false);
        const QImage dido = fichiers.Seances().ImageDido;
        QVERIFY(dido != style.ImageNor);
        fichiers.Preparer_Fonds(teinte, false);
        QCOMPARE(fichiers.Seances().ImageDido, dido);

        Fichiers::Ecrire(qzv, "Pict_Back = 1\r\n");
        QFile::copy(banc.Chemin("Styles/Arrondi1.bmp"), banc.Chemin("Styles/Arrondi.bmp"));
        fichiers.Rendre_Style("Arrondi");
        QCOMPARE(fichiers.Image_Fond().size(), QSize(128, 70));

        fichiers.Rendre_Style("Default");
        QVERIFY(fichiers.Image_Fond().isNull());
        QCOMPARE(fichiers.Seances().ImageNor, StyleSeance::Defaut().ImageNor);
        fichiers.Rendre_Style("Absent");   // a style without files changes no picture
        QCOMPARE(fichiers.Seances().ImageNor, StyleSeance::Defaut().ImageNor);
    }
};

ESSAI(TestStyles)
#include "test_styles.moc"
