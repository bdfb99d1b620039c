#include "common/look/Couleurs.h"
#include "common/sessions/TypesSeance.h"
#include "tests/Essai.h"

#include "tests/Banc.h"

class TestTypesSeance : public QObject
{
    Q_OBJECT

private slots:
    void Un_Type_Est_Son_Numero()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        const TypesSeance types = TypesSeance::Lire(base);
        QCOMPARE(types.Nombre_Lus(), 10);
        QCOMPARE(types[2].nom, "TD");
        QCOMPARE(types[1].couleur, qRgb(255, 5, 0));
        QCOMPARE(types.Numero("TP"), 3);
        QCOMPARE(types.Numero("tp"), 3);
        QCOMPARE(types.Numero(""), 0);
        QCOMPARE(types[11].couleur, types[0].couleur);

        base.Ecrire("DELETE FROM `TypeSeance` WHERE `Ref`=4");
        QCOMPARE(TypesSeance::Lire(base)[4].nom + TypesSeance::Lire(base)[5].nom, "CI");
        base.Ecrire("DELETE FROM `TypeSeance` WHERE `Ref`>2");
        base.Ecrire("UPDATE `TypeSeance` SET `Couleur`=NULL, `Couleur2`=256 WHERE `Ref`=2");
        const TypesSeance moins = TypesSeance::Lire(base);
        QCOMPARE(moins.Nombre_Lus(), 2);
        QCOMPARE(moins[2].couleur, TypesSeance()[2].couleur);
        QCOMPARE(moins[2].couleur2, qRgb(0, 1, 0));
        QCOMPARE(moins[5].couleur, TypesSeance()[5].couleur);
    }

    void Rend_Les_Textes_Lisibles()
    {
        const QRgb clair = qRgb(0xFF, 0xE3, 0xDF), sombre = qRgb(60, 60, 60);
        for (const QRgb texte : {qRgb(255, 255, 255), qRgb(0, 255, 0), qRgb(0, 0, 255), qRgb(255, 0, 0), qRgb(128, 128, 128)})
            for (const QRgb fond : {clair, sombre, qRgb(0xC8, 0xC8, 0xC8), qRgb(115, 115, 115)})
                QVERIFY(Couleurs::Contraste(Couleurs::Lisible(texte, fond), fond) >= 4.5);
        QCOMPARE(Couleurs::Lisible(qRgb(0, 0, 255), clair), qRgb(0, 0, 255));
        QCOMPARE(Couleurs::Lisible(qRgb(255, 255, 255), clair), qRgb(0x10, 0x18, 0x22));
    }
};

ESSAI(TestTypesSeance)
#include "test_types_seance.moc"
