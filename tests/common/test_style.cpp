#include "common/look/StyleSeance.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

class TestStyle : public QObject
{
    Q_OBJECT

private slots:
    void Garde_Les_Couleurs_Choisies()
    {
        Banc banc;
        Reglages reglages;
        StyleSeance choisi;
        choisi.nom = "Pastels";
        choisi.Couleurs_Lab = {qRgb(1, 2, 3), qRgb(255, 255, 255), qRgb(0, 0, 255)};
        choisi.Sauver_Couleurs(reglages);
        QCOMPARE(reglages.Lire(u"Settings", u"CouleurM"), "197121");   // 1 + 2 * 256 + 3 * 65536
        reglages.Ecrire(u"Settings", u"CouleurE", "rouge");

        StyleSeance relu;
        relu.nom = "Pastels";
        relu.Couleurs_Lab.fill(qRgb(9, 9, 9));   // what the user has not chosen stays the style's
        relu.Charger_Couleurs(reglages);
        for (const size_t debut : {0, 3, 6, 9, 12})
            QVERIFY((std::array{relu.Couleurs_Lab[debut], relu.Couleurs_Lab[debut + 1], relu.Couleurs_Lab[debut + 2]})
                == (std::array{qRgb(1, 2, 3), qRgb(9, 9, 9), qRgb(0, 0, 255)}));
        StyleSeance defaut = StyleSeance::Defaut();
        defaut.Charger_Couleurs(reglages);
        QCOMPARE(defaut.Couleurs_Lab[9], StyleSeance::Defaut().Couleurs_Lab[9]);
    }
};

ESSAI(TestStyle)
#include "test_style.moc"
