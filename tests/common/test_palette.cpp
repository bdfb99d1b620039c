#include "common/look/Palette.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

#include <QDir>

class TestPalette : public QObject
{
    Q_OBJECT

private:
    QStringList Ecrire(const Banc& banc, const QStringList& lignes)
    {
        Fichiers::Ecrire(banc.Chemin("p.mpl"), (lignes.join("\r\n") + "\r\n").toUtf8());
        return lignes;
    }

private slots:
    void Lit_Les_Deux_Formats()
    {
        Banc banc;
        Palette palette;
        QStringList champs;
        for (int i = 0; i < 100; ++i)
            champs << QStringLiteral("%1\tnom\t%1\t%2\t999").arg(i).arg(2 * i);
        Ecrire(banc, champs);
        palette.Charger_Palette(banc.Chemin("p.mpl"));
        QCOMPARE(palette[1], qRgb(1, 2, 255));
        QCOMPARE(palette[99], qRgb(99, 198, 255));
        QCOMPARE(palette[100], palette[2]);   // a short file is repeated from its third colour on
        QCOMPARE(palette[198], palette[2]);
        QCOMPARE(palette[255], palette[59]);

        // A file of numbers that ends early keeps the rest of the former colours.
        Ecrire(banc, {"255", " 65280 vert", "rien"});
        palette.Charger_Palette(banc.Chemin("p.mpl"));
        QCOMPARE(palette[0], qRgb(255, 0, 0));
        QCOMPARE(palette[1], qRgb(0, 255, 0));
        QCOMPARE(palette[2], qRgb(0, 0, 0));
        QCOMPARE(palette[3], qRgb(3, 6, 255));

        // One that comes back to its first colour repeats what lies between.
        QStringList numeros;
        for (int i = 0; i < 256; ++i)
            numeros << QString::number(i == 5 ? 1 : i + 1);
        Ecrire(banc, numeros);
        palette.Charger_Palette(banc.Chemin("p.mpl"));
        QCOMPARE(palette[4], qRgb(5, 0, 0));
        QCOMPARE(palette[5], qRgb(3, 0, 0));
        QCOMPARE(palette[7], qRgb(5, 0, 0));
        QCOMPARE(palette[8], qRgb(3, 0, 0));
    }

    void Liste_Les_Fichiers()
    {
        Banc banc;
        QCOMPARE(Palette::Lister_Palettes(), QStringList());
        QDir(banc.Chemin("")).mkpath("styles");
        for (const char* nom : {"Pastels.mpl", "Vives.MPL", "Bleu.qzv", "lisez.txt"})
            Fichiers::Ecrire(banc.Chemin("styles/") + nom, {});
        QCOMPARE(Palette::Lister_Palettes(), QStringList{"Pastels"});
        QCOMPARE(Palette::Lister_Styles(), QStringList{"Bleu"});
    }
};

ESSAI(TestPalette)
#include "test_palette.moc"
