#include "tests/DisquePlein.h"
#include "tests/Essai.h"
#include "tests/tools/designer/Atelier.h"
#include "timetable/styles/StyleFenetre.h"
#include "tools/designer/DossierStyle.h"
#include "tools/designer/GIF.h"

#include <QRandomGenerator>

using namespace Createur;
using namespace FichierStyle;

namespace
{
QImage Pixels(const QImage& image)
{
    return image.convertToFormat(QImage::Format_ARGB32_Premultiplied);
}

// A green skin, twenty different colours, hatches, a ground.
Dessin Dessin_Complet()
{
    Dessin dessin;
    dessin.transparente = qRgb(0, 0, 0);
    dessin.peau.Coulorise = true;
    dessin.peau.Hue = 2.25;
    dessin.peau.Saturation = 0.5;
    dessin.peau.Red = -12;
    dessin[Enfoncee].cochee = false;   // keeps its black frame, on the transparent colour black
    dessin.Copier_Titre();
    dessin.Dupliquer();
    dessin[Enfoncee].cochee = true;
    dessin.Rafraichir_Traits();
    dessin.ecran.motif = 7;
    for (size_t i = 0; i < dessin.couleurs.size(); ++i)
        dessin.couleurs[i] = qRgb(10 * int(i) + 1, 77, 200 - int(i));
    dessin.fond = QImage(8, 8, QImage::Format_RGB32);
    dessin.fond.fill(qRgb(1, 2, 3));
    dessin.Modif = true;
    return dessin;
}

void Enregistrer(const DossierStyle& style, const Dessin& dessin)
{
    style.Enregistrer_Style(dessin, DossierStyle::Construire_Texte_Style(dessin));
}
}

class TestDessin : public QObject
{
    Q_OBJECT

private slots:
    void Revient_Tel_Quel_data()
    {
        QTest::addColumn<bool>("plusieurs");
        QTest::addColumn<bool>("gif");
        for (const bool plusieurs : {true, false})
            for (const bool gif : {false, true})
                QTest::addRow("%s %s", plusieurs ? "files" : "one file", gif ? "GIF" : "BMP") << plusieurs << gif;
    }

    void Revient_Tel_Quel()
    {
        QFETCH(bool, plusieurs);
        QFETCH(bool, gif);
        const Banc banc;
        Livrer_Styles(banc);
        Dessin dessin = Dessin_Complet();
        dessin.Plusieurs_Fichiers = plusieurs;
        dessin.Transp = gif;
        const DossierStyle style("Mon style");
        Enregistrer(style, dessin);
        QCOMPARE(Fichiers::Lire(banc.Chemin("Styles/Mon style1.bmp")).left(2), gif ? "GI" : "BM");

        Dessin relu;
        DossierStyle("Arrondi").Charger_Style(relu);   // leaves nothing behind
        style.Charger_Style(relu);
        for (const Element element : elements)
            QCOMPARE(Pixels(relu.Image(element)), Pixels(dessin.Image(element)));
        QCOMPARE(relu.couleurs, dessin.couleurs);
        relu.transparente = dessin.transparente;
        const auto enregistre = Etat_Des_Styles(banc);
        Enregistrer(style, relu);
        QCOMPARE(Etat_Des_Styles(banc), enregistre);

        StyleFenetre emploi;
        emploi.Rendre_Style("Mon style");
        QCOMPARE(emploi.Seances().Couleurs_Lab, dessin.couleurs);
        QCOMPARE(Pixels(emploi.Seances().ImageEnf), Pixels(dessin.Image(Enfoncee)));
        QCOMPARE(Pixels(emploi.Seances().ImageRat), Pixels(dessin.Image(Rattrapage)));
        QCOMPARE(Pixels(emploi.Papier().fond_rattrapage), Pixels(dessin.Image(Rattrapage_Papier)));
        QCOMPARE(Pixels(emploi.Papier().trait), Pixels(dessin.Image(Trait_H_Papier)));
    }

    void Ne_Noircit_Pas_Un_Fond_Transparent()
    {
        const Banc banc;
        QImage logo(2, 1, QImage::Format_ARGB32);
        logo.setPixel(0, 0, qRgba(0, 0, 0, 0));
        logo.setPixel(1, 0, qRgb(1, 2, 3));
        Dessin dessin, relu;
        dessin.Poser_Fond(logo);
        Enregistrer(DossierStyle("Logo"), dessin);
        DossierStyle("Logo").Charger_Style(relu);
        QCOMPARE(relu.fond.pixel(0, 0), dessin.transparente);
        QCOMPARE(relu.fond.pixel(1, 0), qRgb(1, 2, 3));
    }

    void Laisse_L_Ancien_Style_Entier()
    {
        const Banc banc;
        Livrer_Styles(banc);
        const auto avant = Etat_Des_Styles(banc);
        {
            const DisquePlein plein(100000);   // the cells fit, the combined picture does not
            QVERIFY_THROWS_EXCEPTION(Erreur, Enregistrer(DossierStyle("Arrondi"), Dessin_Complet()));
        }
        QCOMPARE(Etat_Des_Styles(banc), avant);
    }

    void Ne_Sort_Pas_De_Ses_Fichiers()
    {
        const Banc banc;
        Livrer_Styles(banc);
        for (const char* nom : {"../../Bleu", "/tmp/Bleu.QZV", "..\\Bleu.qzv"})
            QCOMPARE(DossierStyle(nom).Nom_Style, "Bleu");
        QVERIFY(DossierStyle("UNTITLED").Sans_Nom() && DossierStyle("../").Sans_Nom() && !DossierStyle("Untitled 2").Sans_Nom());

        const Dessin avec_fond = Dessin_Complet();
        Enregistrer(DossierStyle("Bleu2"), avec_fond);
        const std::pair<const char*, const char*> cas[]
            = {{"Arrondi1", "Arrondi1.bmp"}, {"skin", "skin.bmp"}, {"Bleu", "Bleu2.bmp"}, {"Bleu2", ""}, {"Bleu3", ""}};
        for (const auto& [nom, pris] : cas)
            QCOMPARE(DossierStyle(nom).Fichier_Pris(avec_fond), pris);
    }

    // Noise in long rows fills the table of codes again and again.
    void Ecrit_Des_Gif_Que_Qt_Relit()
    {
        constexpr QRgb cle = qRgb(1, 2, 3);
        QRandomGenerator hasard;
        for (const int largeur : {1, 1500}) {
            QImage image(largeur, 9, QImage::Format_RGB32);
            for (int y = 0; y < image.height(); ++y)
                for (int x = 0; x < largeur; ++x)
                    image.setPixel(x, y, y == 4 ? qRgb(0, 0, 0) : qRgb(2 * hasard.bounded(y < 4 ? 100 : 3), 7, 9));
            image.setPixel(0, 0, cle);
            QCOMPARE(QImage::fromData(GIF::SaveGIF(image)).convertToFormat(QImage::Format_RGB32), image);
            QCOMPARE(Pixels(QImage::fromData(GIF::SaveGIF(image, cle))), StyleSeance::Detourer(image));
        }
    }
};

ESSAI(TestDessin)
#include "test_dessin.moc"
