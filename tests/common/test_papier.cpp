#include "common/output/Entete.h"
#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

namespace
{
void Dessiner(const QString& chemin, const QSize& pixels)
{
    QImage image(pixels, QImage::Format_RGB32);
    image.fill(Qt::blue);
    QVERIFY(image.save(chemin, "BMP"));
}
}

class TestPapier : public QObject
{
    Q_OBJECT

private slots:
    void Prend_Le_Premier_Logo_Lisible()
    {
        Banc banc;
        QVERIFY(!Logo::Charger("MonBrox").Existe());
        QVERIFY(Logo::Charger("MonBrox").Dans({0, 0, 900, 900}).isEmpty());
        Dessiner(banc.Chemin("logo.bmp"), {60, 30});
        Fichiers::Ecrire(banc.Chemin("Brox.bmp"), "pas une image");
        QCOMPARE(Logo::Charger("MonBrox").Dans({0, 0, 2000, 2000}, Qt::AlignRight | Qt::AlignTop), QRect(1100, 0, 900, 450));

        Dessiner(banc.Chemin("BROX.JPG"), {2540, 1340});
        const Logo grand = Logo::Charger("MonBrox");
        QCOMPARE(grand.taille, QSize(1905, 1005));
        QVERIFY(grand.image.width() < 1000);
        QCOMPARE(grand.Dans({100, 100, 381, 1001}), QRect(100, 500, 381, 201));
    }

    void Parle_La_Langue_Demandee()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Etablissement& ecole = contexte.etablissement;
        ecole.Universite = "Université du Sud";
        ecole.Universite_Ar.clear();
        ecole.Nom_Ar = "المعهد";
        ecole.Annee_Scolaire = 2026;
        QCOMPARE(Entete::Lire(contexte).Annee, "Année Universitaire : 2026-2027");
        const Entete arabe = Entete::Lire(contexte, Langue::Arabe);
        QCOMPARE(arabe.Etablissement, "المعهد");
        QCOMPARE(arabe.Universite, "Université du Sud");
        ecole.Type_Etablissement = 2;
        QCOMPARE(Entete::Lire(contexte).Annee, "Année Scolaire : 2026-2027");
        QCOMPARE(Entete::Lire(contexte).Ministere, "");   // not that of the faculties
        contexte.reglages.Ecrire(Cles::Ministere, "Ministère de l'Education");
        QCOMPARE(Entete::Lire(contexte).Ministere, "Ministère de l'Education");
    }
};

ESSAI(TestPapier)
#include "test_papier.moc"
