#include "convocation/main/Tirage.h"
#include "convocation/rtf/Composition.h"
#include "tests/Essai.h"
#include "tests/convocation/Exemples.h"

#include <QTextTable>

using namespace Convocation;

namespace
{
const Paragraphe& Alinea(const Lettre& lettre, size_t rang)
{
    return std::get<Paragraphe>(lettre.at(rang));
}

// What Exemples::Rtf_Varie holds.
void Verifier(const Lettre& lettre)
{
    QCOMPARE(Texte_De(lettre), "Été {5 €} fin\nمرحبا [Date]\n\nhaut|large\u2028deux\n|a ❒|b\n\nun|deux\nx\ty\u2028z2\uFFFC");
    const Paragraphe &titre = Alinea(lettre, 0), &arabe = Alinea(lettre, 1), &fin = Alinea(lettre, 7);
    QVERIFY((titre.format == Format{.alignement = Alignement::Centre, .avant = 120, .apres = 60}));
    QVERIFY((titre.morceaux[0].aspect == Aspect{.demi_points = 32, .gras = true, .couleur = QColor(0, 60, 115)}));
    QVERIFY(titre.morceaux[1].aspect.italique && titre.morceaux[1].aspect.souligne && !titre.morceaux[1].aspect.gras);
    QVERIFY((arabe.format == Format{.alignement = Alignement::Droite, .de_droite = true, .droite = 300}));
    QVERIFY((arabe.morceaux[0].aspect == Aspect{.police = "Simplified Arabic", .demi_points = 28, .gras = true}));
    QVERIFY(
        (fin.format == Format{.saut = true, .gauche = 720, .alinea = -360, .interligne = 360, .taquets = {{5000, Alignement::Droite}}}));
    QCOMPARE(fin.morceaux[1].aspect.niveau, Aspect::Exposant);
    QCOMPARE(fin.morceaux[2].objet->taille, QSize(1200, 600));
    QCOMPARE(fin.morceaux[2].objet->Image().pixelColor(1, 1), QColor(Qt::red));

    const Rangee &tete = std::get<Rangee>(lettre[3]), &corps = std::get<Rangee>(lettre[4]), &inverse = std::get<Rangee>(lettre[6]);
    QVERIFY(tete.entete && tete.hauteur == 500 && !corps.entete && corps.cellules[0].prolonge);
    QVERIFY((tete.cellules[0].traits[Convocation::Cellule::Haut] == Trait{30, QColor(0, 60, 115)})
        && tete.cellules[0].traits[Convocation::Cellule::Bas].epaisseur == 0);
    QVERIFY(tete.cellules[0].fond == QColor(232, 236, 242) && tete.cellules[1].aplomb == Convocation::Cellule::Milieu);
    QVERIFY(tete.cellules[1].fin == 6000 && corps.cellules[1].fin == 4000 && corps.cellules[1].marge == 70);
    QVERIFY(inverse.de_droite && inverse.debut == 200 && inverse.cellules[0].fin == 1500);
    QCOMPARE(inverse.cellules[0].traits[Convocation::Cellule::Debut].epaisseur, 15);
}
}

class TestRtf : public QObject
{
    Q_OBJECT

private slots:
    void Rien_Ne_Se_Perd_Du_Fichier_A_L_Ecran_Et_Retour()
    {
        const Lettre lue = Rtf::Lire(Exemples::Rtf_Varie());
        Verifier(lue);
        Verifier(Rtf::Lire(Rtf::Ecrire(lue)));
        const auto document = Composer(lue);
        Verifier(Relever(*document));

        const auto* inverse = qobject_cast<QTextTable*>(document->rootFrame()->childFrames().at(1));
        QCOMPARE(inverse->cellAt(0, 0).firstCursorPosition().block().text(), "deux");
        QCOMPARE(Imprimer_RTF(lue).Nombre(), 2);
    }

    void Lit_Le_Texte_data()
    {
        QTest::addColumn<QByteArray>("rtf");
        QTest::addColumn<QString>("texte");
        const auto cas
            = [](const char* nom, const char* rtf, const char* texte) { QTest::newRow(nom) << QByteArray(rtf) << QString(texte); };
        cas("page du document", R"(\ansicpg1256 \'d3\'e1\'c7\'e3)", "سلام");
        cas("deux octets", R"({\fonttbl{\f0\fcharset128 M;}}\f0\'82\'a0)", "あ");
        cas("substituts", R"(\u1587?{\uc2\u1604\'e1\'e1}\u-10179?\u-8704?\uc0\u233 t)", "سل😀ét");
        cas("inconnus", R"(a\Cell b{\*\inconnu c{\pict d}}{\v e}{\field{\*\fldinst PAGE}{\fldrslt 3}})", "ab3");
        cas("binaire", R"(a{\*\x\bin3 }}}}b)", "ab");
        cas("forme après le texte", R"(\intbl a\cell b\cell{\trowd\cellx900\clmrg\cellx1800\cellx2700\row}\pard c)", "a|\nc");
        cas("rangée sans fin", R"(\trowd\cellx900\intbl a\cell b\cell\pard c\par)", "a|b\nc");
        cas("table dans une table", R"(\intbl\itap2 a\nestcell b\nestcell{\*\nesttableprops\nestrow}{\nonesttables\par}\cell\row)",
            "a\tb\t");
        cas("nombres énormes", R"(\fs99999999999999999999\li-99999999999\cf77\f-3 a\u-560?\bin-5 b)", "ab");
    }
    void Lit_Le_Texte()
    {
        QFETCH(QByteArray, rtf);
        QTEST(Texte_De(Rtf::Lire("{\\rtf1 " + rtf + '}')), "texte");
    }

    void Lit_Les_Images_Des_Petits_Editeurs()
    {
        const QByteArray bitmap = Exemples::Chiffres_Image("bmp", 14);
        const QByteArray ordre = QByteArray(18, 0).toHex() + "52000000430f" + QByteArray(22, 0).toHex() + bitmap;
        const Lettre lettre
            = Rtf::Lire("{\\rtf1{\\pict\\dibitmap0\\picw8\\pich4 " + bitmap + "}{\\pict\\wmetafile8\\picw2540 " + ordre + "}}");
        QCOMPARE(Alinea(lettre, 0).morceaux.size(), 2);
        for (const Morceau& morceau : Alinea(lettre, 0).morceaux)
            QCOMPARE(morceau.objet->Image().pixelColor(7, 3), QColor(Qt::red));
        QCOMPARE(Alinea(lettre, 0).morceaux[1].objet->taille.width(), 1440);
    }

    // A word processor may store no colour with Arabic text: its titles on a dark ground come back without their white.
    void Sans_Couleur_Un_Titre_Reste_Lisible()
    {
        const Lettre lettre = Rtf::Lire(R"({\rtf1{\colortbl;\red192\green0\blue0;\red232\green236\blue242;}
\trowd\clcbpat1\cellx2000\clcbpat2\cellx4000\pard\intbl a{\cf2 b}{\highlight2 d}\cell c\cell\row})");
        const auto couleur = [&](size_t cellule, size_t morceau) {
            return std::get<Rangee>(lettre[0]).cellules[cellule].paragraphes[0].morceaux.at(morceau).aspect.couleur;
        };
        QCOMPARE(couleur(0, 0), QColor(Qt::white));
        QCOMPARE(couleur(0, 1), QColor(232, 236, 242));
        QVERIFY(!couleur(0, 2).isValid() && !couleur(1, 0).isValid());   // on a light ground
    }

    void Un_Fichier_Incorpore_Reste_Dans_La_Lettre()
    {
        const auto document = Composer({Paragraphe()});
        QTextCursor curseur(document.get());
        Inserer(curseur, Objet::De_Fichier("plan.txt", "le {plan}"));
        const Lettre relue = Rtf::Lire(Rtf::Ecrire(Relever(*document)));
        const Objet& objet = *Alinea(relue, 0).morceaux.at(0).objet;
        QVERIFY(objet.classe == "Package" && objet.contenu.contains("le {plan}") && !objet.Image().isNull());
    }

    void Une_Image_Large_A_Son_Paragraphe()
    {
        const auto document = Composer(Rtf::Lire("{\\rtf1\\pagebb ab}"));
        QTextCursor curseur(document.get());
        curseur.setPosition(1);
        Inserer(curseur, Objet::De_Image(Exemples::Image(), {10'000, 5000}));
        const Lettre lettre = Relever(*document);
        QCOMPARE(Texte_De(lettre), "a\n\uFFFC\nb");
        QVERIFY(Alinea(lettre, 0).format.saut && !Alinea(lettre, 1).format.saut && !Alinea(lettre, 2).format.saut);
    }

    void Refuse_Clairement_data()
    {
        QTest::addColumn<QByteArray>("octets");
        QTest::addColumn<QString>("raison");
        QTest::newRow("vide") << QByteArray() << "pas un fichier RTF";
        QTest::newRow("archive") << QByteArray("PK\3\4") << "pas un fichier RTF";
        QTest::newRow("coupé") << Exemples::Rtf_Varie().left(400) << "incomplet";
        QTest::newRow("binaire sans fin") << QByteArray("{\\rtf1\\bin2000000000 a}") << "incomplet";
        QTest::newRow("profond") << "{\\rtf1" + QByteArray(10'000, '{') + QByteArray(10'001, '}') << "trop complexe";
        QTest::newRow("large") << "{\\rtf1" + QByteArray("\\cell").repeated(5000) + "\\row}"
                               << "trop complexe";
        QTest::newRow("long") << "{\\rtf1" + QByteArray("\\par").repeated(100'000) + '}' << "trop grand";
        QTest::newRow("paragraphe sans fin") << "{\\rtf1 " + QByteArray(100'000, 'a') + '}' << "trop grand";
        QTest::newRow("pages") << "{\\rtf1" + QByteArray("a\\page ").repeated(600) + '}' << "trop grand";
    }
    void Refuse_Clairement()
    {
        QFETCH(QByteArray, octets);
        QFETCH(QString, raison);
        try {
            Imprimer_RTF(Rtf::Lire(octets));
            QFAIL("accepted");
        } catch (const Erreur& erreur) {
            QVERIFY2(erreur.Texte().contains(raison), erreur.what());
        }
    }
};

ESSAI(TestRtf)
#include "test_rtf.moc"
