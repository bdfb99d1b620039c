#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "skin/ImageSkin.h"
#include "skin/PeintureCadre.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

// What a window's skin is made of: its settings file, its picture and the painted frame.
class test_skin : public QObject
{
    Q_OBJECT

    Banc banc;

    // A picture of flat colours: each piece of the frame can be told from the others.
    static QImage Image()
    {
        QImage image(ImageSkin::taille, QImage::Format_RGB32);
        image.fill(qRgb(40, 60, 100));
        for (const auto& [point, couleur] :
            {std::pair(ImageSkin::point_fond, qRgb(200, 210, 220)), {ImageSkin::point_transparent, qRgb(255, 0, 255)},
                {ImageSkin::point_corps, qRgb(1, 2, 3)}, {ImageSkin::point_texte, qRgb(255, 255, 129)}})
            image.setPixel(point, couleur);
        for (const QPoint coin : {QPoint(0, 14), {1, 14}, {0, 15}, {58, 14}, {158, 48}, {206, 48}, {205, 48}})
            image.setPixel(coin, qRgb(255, 0, 255));
        for (int x = 0; x < 13; ++x)
            for (int y = 0; y < 13; ++y) {
                image.setPixel(x, y, qRgb(1, 0, 0));   // close: at rest, hovered
                image.setPixel(14 + x, y, qRgb(2, 0, 0));
                image.setPixel(56 + x, y, qRgb(3, 0, 0));        // restore, hovered
                image.setPixel(84 + x, y, qRgb(4, 0, 0));        // maximise
                image.setPixel(60 + x, 14 + y, qRgb(5, 0, 0));   // minimise, pressed
            }
        return image;
    }

private slots:
    void Sur_Un_Partage_Chacun_A_Les_Siens()
    {
        const auto rendre = qScopeGuard([avant = qgetenv("XDG_CONFIG_HOME")] { qputenv("XDG_CONFIG_HOME", avant); });
        qputenv("XDG_CONFIG_HOME", banc.Chemin("amel").toUtf8());
        ReglagesSkin().Ecrire(ReglagesSkin::GetNom("MainFrm", true));
        QCOMPARE(ReglagesSkin::Nom("MainFrm", true), banc.Chemin("amel/mirvate/Skin/MainFrm.txt"));
        QCOMPARE(ReglagesSkin::Nom("MainFrm", false), QString());
        qputenv("XDG_CONFIG_HOME", banc.Chemin("sami").toUtf8());
        QCOMPARE(ReglagesSkin::Nom("MainFrm", true), QString());
    }

    void Reglages()
    {
        const QString chemin = ReglagesSkin::GetNom("../Emploi2");
        QCOMPARE(chemin, banc.Chemin("Emploi2.txt"));
        QCOMPARE(ReglagesSkin::Nom("Emploi2"), QString());
        ReglagesSkin ecrits;
        ecrits.Hue = 5.5;
        ecrits.Saturation = 0.25;
        ecrits.Coulorise = ecrits.EnableControls = true;
        ecrits.Red = 10;
        ecrits.Blue = 30;
        ecrits.Picture = "/tmp/صورة é.bmp";
        ecrits.Ecrire(chemin);
        ReglagesSkin lus;
        lus.Lire(ReglagesSkin::Nom("Emploi2"));
        QCOMPARE(FichierStyle::Texte_Peau(lus), FichierStyle::Texte_Peau(ecrits));
        QCOMPARE(lus.Hue, 5.5);
        QCOMPARE(lus.Picture, ecrits.Picture);

        const auto rendre = qScopeGuard([avant = QLocale()] { QLocale::setDefault(avant); });
        QLocale::setDefault(QLocale(QLocale::Arabic, QLocale::Tunisia));
        ecrits.Hue = -0.35;
        ecrits.Ecrire(chemin);
        lus.Lire(chemin);
        QCOMPARE(lus.Hue, -0.35);
    }

    void Reglages_Douteux()
    {
        const QString chemin = banc.Chemin("x.txt");
        const QByteArray debut
            = "Hue = 0,5\r\nSaturation = 7\r\nadRGB = False\r\nCoulorise = 1\r\nEnableControls = True\r\nEnableBackColor = True\r\n";
        const struct
        {
            QByteArray suite;
            bool accepte;
            int Red, Green;
        } cas[]
            = {{"Red = 12.5\r\nGreen = abc\r\nBlue = 3\r\nPicture = \r\n", true, 12, 0}, {"Red = 40000\r\nGreen = 1\r\n", false, 77, 77},
                {"Red = 12.7\r\nGreen = 2\r\nBlue = 3\r\n", false, 13, 2}, {"", false, 77, 77}};
        for (const auto& [suite, accepte, Red, Green] : cas) {
            Fichiers::Ecrire(chemin, debut + suite);
            ReglagesSkin lus;
            lus.Red = lus.Green = 77;
            bool lu = true;
            try {
                lus.Lire(chemin);
            } catch (const Erreur&) {
                lu = false;
            }
            QCOMPARE(lu, accepte);
            QCOMPARE(lus.Hue, 0.5);
            QCOMPARE(lus.Saturation, 1);
            QVERIFY(lus.Coulorise);
            QCOMPARE(lus.Red, Red);
            QCOMPARE(lus.Green, Green);
        }
        Fichiers::Ecrire(chemin, "Hue = nan\r\n");
        QVERIFY_EXCEPTION_THROWN(ReglagesSkin().Lire(chemin), Erreur);
        QVERIFY_EXCEPTION_THROWN(ImageSkin::Lire(chemin), Erreur);
    }

    void Couleurs()
    {
        const ImageSkin::Teintes teintes = ImageSkin::Lire_Couleurs_Skin(ImageSkin::Raffiner(Image(), {}));
        QCOMPARE(teintes.Back_Color, qRgb(200, 210, 220));
        QCOMPARE(teintes.Body_Color, qRgb(1, 2, 3));
        QCOMPARE(teintes.Gray_Text, qRgb(128, 128, 64));   // halves go to the even neighbour
        QCOMPARE(teintes.menu_systeme, qRgb(32, 48, 80));
        QCOMPARE(teintes.barre_menu, qRgb(36, 54, 90));
        QCOMPARE(teintes.survol_menu, qRgb(100, 150, 250));

        ReglagesSkin reglages;
        reglages.adRGB = true;
        reglages.Saturation = 1;
        reglages.Red = 100;
        QCOMPARE(ImageSkin::Raffiner(Image(), reglages).pixel(30, 20), qRgb(40, 60, 100));   // nothing without Coulorise
        reglages.Coulorise = true;
        QCOMPARE(ImageSkin::Raffiner(Image(), reglages).pixel(30, 20), qRgb(255, 0, 0));
        QCOMPARE(ImageSkin::Raffiner(QImage(3, 3, QImage::Format_RGB32), reglages).size(), ImageSkin::taille);
    }

    void Cadre()
    {
        CadreSkin cadre;
        cadre.image = ImageSkin::Raffiner(Image(), {});
        cadre.taille = {200, 100};
        cadre.menus = QStringList{"&Fichier", "Edition"};
        const auto pixel = [&](int x, int y) { return cadre.Peindre().pixel(x, y); };
        QCOMPARE(pixel(1, 0), 0u);
        QCOMPARE(pixel(2, 0), qRgb(40, 60, 100));
        QCOMPARE(pixel(199, 0), 0u);
        QCOMPARE(pixel(0, 99), 0u);
        QCOMPARE(pixel(100, 60), 0u);   // the content is not the frame's
        QCOMPARE(pixel(180, 10), qRgb(1, 0, 0));
        QCOMPARE(pixel(165, 10), qRgb(4, 0, 0));
        const QRegion region = cadre.Construire_Region();
        for (const auto& [point, dedans] : {std::pair(QPoint(1, 0), false), {QPoint(2, 0), true}, {QPoint(0, 1), false},
                 {QPoint(0, 2), true}, {QPoint(199, 0), false}, {QPoint(198, 99), false}, {QPoint(197, 99), true}, {QPoint(0, 99), false}})
            QCOMPARE(region.contains(point), dedans);

        cadre.survole = CadreSkin::Fermer;
        cadre.enfonce = CadreSkin::Reduire;
        QCOMPARE(pixel(180, 10), qRgb(2, 0, 0));
        QCOMPARE(pixel(151, 10), qRgb(5, 0, 0));
        cadre.survole = CadreSkin::Agrandir;
        cadre.maximise = true;
        QCOMPARE(pixel(165, 10), qRgb(3, 0, 0));
        QCOMPARE(qAlpha(pixel(0, 0)), 255);
        QCOMPARE(cadre.Construire_Region(), QRegion(0, 0, 200, 100));

        QCOMPARE(cadre.Bouton_A({180, 10}), CadreSkin::Fermer);
        QCOMPARE(cadre.Element_Menu(cadre.Place_Menu(1).center()), 1);
        cadre.droite_a_gauche = true;
        QCOMPARE(cadre.Bouton_A({19, 10}), CadreSkin::Fermer);
        QCOMPARE(cadre.Place_Menu(0).right(), 144);
        cadre.fermable = false;
        QCOMPARE(cadre.Bouton_A({19, 10}), CadreSkin::Aucun);
        QCOMPARE(cadre.Element_Menu({19, 10}), -1);
    }

    void Cadre_Sans_Barre_Ou_Sans_Bords()
    {
        CadreSkin sans_barre;
        sans_barre.image = ImageSkin::Raffiner(Image(), {});
        sans_barre.taille = {200, 100};
        CadreSkin sans_bords = sans_barre;
        sans_barre.barre = false;
        QCOMPARE(sans_barre.Peindre().pixel(100, 4), qRgb(40, 60, 100));   // a border on top
        QCOMPARE(sans_barre.Peindre().pixel(100, 15), 0u);
        QCOMPARE(sans_barre.Bouton_A({180, 10}), CadreSkin::Aucun);
        QVERIFY(sans_barre.Construire_Region().contains(QPoint(0, 0)) && !sans_barre.Construire_Region().contains(QPoint(0, 99)));
        sans_bords.MenuBorder = true;
        QCOMPARE(sans_bords.Peindre().pixel(100, 15), qRgb(40, 60, 100));
        QCOMPARE(sans_bords.Peindre().pixel(4, 60), 0u);
        QVERIFY(!sans_bords.Construire_Region().contains(QPoint(0, 0)) && sans_bords.Construire_Region().contains(QPoint(0, 99)));
    }

    void Refuse_Une_Image_Trop_Petite()
    {
        const QTemporaryDir dossier;
        QVERIFY(Image().copy(0, 0, 207, 51).save(dossier.filePath("petite.bmp")));
        QVERIFY_THROWS_EXCEPTION(Erreur, ImageSkin::Lire(dossier.filePath("petite.bmp")));
    }
};

ESSAI(test_skin)
#include "test_skin.moc"
