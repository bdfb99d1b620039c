#include "platform/Fichiers.h"
#include "platform/Page.h"
#include "tests/DisquePlein.h"
#include "tests/Essai.h"
#include "tests/Pdf.h"

#include <QDir>
#include <QTemporaryDir>

class TestPage : public QObject
{
    Q_OBJECT

private slots:
    void Se_Lit_En_Pdf()
    {
        Page page(Page::Paysage);
        page.ScaleLeft = -300;
        page.encre.FontName = "Tahoma";
        page.encre.FontSize = 24;
        page.encre.FontBold = true;
        const QString titre = "Emploi du Temps de l'été";
        page.CurrentX = -300 + (page.ScaleWidth() - page.TextWidth(titre)) / 2;
        page.Imprimer(titre);
        QCOMPARE(page.CurrentX, -300);
        QCOMPARE(page.CurrentY, page.TextHeight());
        page.encre = {};
        page.Imprimer("جدول الحصص");
        page.encre.FillColor = QColor(255, 220, 180);
        page.Pave({0, 2000, 3000, 1500});
        page.encre.FillStyle = Qt::DiagCrossPattern;
        page.Polygone(QPolygon({{4000, 3500}, {7000, 3500}, {7000, 2000}}));
        QImage marque(32, 16, QImage::Format_ARGB32);
        marque.fill(Qt::transparent);
        marque.setPixelColor(8, 8, Qt::red);
        page.Image({500, 2200, 1000, 1000}, marque, {0, 0, 16, 16});
        page.CurrentX = 9000;
        page.CurrentY = 3500;
        page.Imprimer_Tourne("Lundi", 90);
        page.Imprimer_Dans({10000, 2000, 2000, 1500}, "un texte qui se plie", Qt::AlignCenter | Qt::TextWordWrap);
        page.Nouvelle_Page();
        page.Imprimer("Suite");
        Fichiers::Ecrire(Chemin("Zoé.pdf"), "ancien");
        page.Enregistrer(Chemin("Zoé.pdf"));

        const QStringList pages = Lire_Fichier_Pdf(Chemin("Zoé.pdf"), "-layout").split('\f');
        QCOMPARE(pages.size(), 3);   // the last one is what follows the end
        QVERIFY(pages[0].contains(titre) && pages[0].contains("Lundi") && pages[1].contains("Suite"));
        QVERIFY(pages[0].normalized(QString::NormalizationForm_KC).contains("جدول"));

        page.Enregistrer(Chemin("Zoé.png"));
        QVERIFY(QFile::exists(Chemin("Zoé-2.png")));
        const QImage image(Chemin("Zoé.png"));
        QCOMPARE(image.size(), QSize(1753, 1240));
        const auto couleur
            = [&](int x, int y) { return image.pixelColor((x + 300 + Page::Marge) * 150 / 1440, (y + Page::Marge) * 150 / 1440); };
        QCOMPARE(couleur(2900, 3400), QColor(255, 220, 180));
        QCOMPARE(couleur(600, 2300), QColor(255, 220, 180));   // through the picture's ground
        QVERIFY(couleur(1030, 2730).green() < 60);
    }

    void Les_Crochets_D_Une_Ligne_Arabe_Se_Tournent()
    {
        const auto s_ouvre = [this](const QString& texte) {
            Page page;
            page.encre.FontSize = 60;
            page.Imprimer_Dans({0, 0, 8000, 3000}, texte, Qt::AlignCenter);
            page.Enregistrer(Chemin("crochets.png"));
            const QImage image(Chemin("crochets.png"));
            // The middle of a bracket that opens to the right lies further left than its ends.
            int milieu = image.width(), bout = image.width(), haut = image.height(), bas = 0;
            for (int y = 0; y < image.height(); ++y)
                for (int x = 0; x < image.width(); ++x)
                    if (image.pixelColor(x, y).lightness() < 128) {
                        haut = std::min(haut, y);
                        bas = std::max(bas, y);
                        break;
                    }
            for (int x = image.width(); x-- > 0;) {
                if (image.pixelColor(x, (haut + bas) / 2).lightness() < 128)
                    milieu = x;
                if (image.pixelColor(x, haut + 1).lightness() < 128)
                    bout = x;
            }
            return milieu < bout;
        };
        QVERIFY(s_ouvre("(a)"));
        QVERIFY(s_ouvre(QChar(0x200F) + QStringLiteral("(a)")));
    }

    void Sait_Les_Autres_Formats()
    {
        Page page;
        page.encre.FillColor = QColor(200, 10, 20);
        page.Pave({1000, 1000, 3000, 3000});
        const std::pair<const char*, QByteArray> debuts[]
            = {{"jpg", "\xff\xd8"}, {"bmp", "BM"}, {"tif", "II*"}, {"ps", "%!PS-Adobe"}, {"eps", "%!PS-Adobe-3.0 EPSF"}};
        for (const auto& [fin, debut] : debuts) {
            page.Enregistrer(Chemin("page.") + fin);
            QVERIFY2(Fichiers::Lire(Chemin("page.") + fin).startsWith(debut), fin);
        }

        Page couchee(Page::Paysage);
        couchee.Pave({1000, 1000, 15000, 3000});
        couchee.Enregistrer(Chemin("couchee.eps"));
        QVERIFY(Fichiers::Lire(Chemin("couchee.eps")).contains("%%BoundingBox: 0 0 842 595"));

        page.Enregistrer(Chemin("page.pcx"));
        const QByteArray pcx = Fichiers::Lire(Chemin("page.pcx"));
        QByteArray plans;
        for (qsizetype i = 128; i < pcx.size(); ++i) {
            const int nombre = uchar(pcx[i]) >= 0xc0 ? uchar(pcx[i++]) & 63 : 1;
            plans += QByteArray(nombre, pcx[i]);
        }
        constexpr int largeur = 1240, hauteur = 1753;
        QCOMPARE(plans.size(), largeur * hauteur * 3);
        const auto octet = [&](int plan) { return int(uchar(plans[(300 * 3 + plan) * largeur + 300])); };
        QCOMPARE((std::array{octet(0), octet(1), octet(2)}), (std::array{200, 10, 20}));
    }

    void Ne_Laisse_Rien_D_Un_Echec()
    {
        Page page;
        page.Imprimer("x");
        QVERIFY_THROWS_EXCEPTION(Erreur, page.Enregistrer(Chemin("x.doc")));
        QVERIFY_THROWS_EXCEPTION(Erreur, page.Enregistrer(Chemin("absent/x.pdf")));
        QVERIFY(QDir(dossier.path()).entryList({"x*"}).isEmpty());

        // The converter works in the temporary folder, and says nothing when that is full.
        Fichiers::Ecrire(Chemin("page.ps"), "ancien");
        {
            const DisquePlein plein;
            QVERIFY_THROWS_EXCEPTION(Erreur, page.Enregistrer(Chemin("page.ps")));
        }
        QCOMPARE(Fichiers::Lire(Chemin("page.ps")), "ancien");
    }

private:
    QString Chemin(const QString& nom) const { return dossier.path() + '/' + nom; }

    QTemporaryDir dossier;
};

ESSAI(TestPage)
#include "test_page.moc"
