#include "controls/week/PeintureSeance.h"
#include "tests/Essai.h"

#include <QPainter>

namespace
{
constexpr QRgb toile = qRgb(1, 2, 3), rose = qRgb(255, 227, 223), vert = qRgb(211, 255, 223), gris = qRgb(200, 200, 200),
               fond = qRgb(0xD3, 0xD8, 0xDF), blanc = qRgb(255, 255, 255), noir = qRgb(0, 0, 0);

Cellule Seance_De(const char* code, int type = 1)
{
    Cellule c;
    c.seine.Set_Seine(Seine::Code, code);
    c.seine.Set_Seine(1, "A");
    c.Matiere = "A";
    c.XType = type;
    return c;
}

// Without texts, on a ground of its own: what is left is the face.
QImage Peindre_Face(const Cellule& cellule, AffichageSeance affichage, const EtatSeance& etat)
{
    affichage.Matieres = affichage.Enseignants = affichage.Salles = affichage.Heure = affichage.Type = affichage.Commune = false;
    QImage image(183, 71, QImage::Format_RGB32);
    image.fill(QColor(toile));
    QPainter peintre(&image);
    Peindre(peintre, {0, 0, 2740 / 15., 1070 / 15.}, cellule, affichage, etat);
    return image;
}
}

class TestPeinture : public QObject
{
    Q_OBJECT

private slots:
    // Wherever a black diagonal crosses a line of text, the text does not turn pale as if it stood on black.
    void Ne_Prend_Pas_Un_Trait_Pour_Le_Fond()
    {
        AffichageSeance affichage;
        affichage.style.nom = "Simple";
        affichage.Semaines_Superposees = true;
        affichage.Matieres = affichage.Enseignants = affichage.Heure = affichage.Type = false;
        Cellule cellule = Seance_De("01/02");
        cellule.Salle = "Amphi";
        cellule.seine.Poser_Salle(0, cellule.Salle);
        for (int hauteur = 60; hauteur < 100; ++hauteur) {
            QImage image(183, hauteur, QImage::Format_RGB32);
            QPainter peintre(&image);
            Peindre(peintre, image.rect(), cellule, affichage, {});
            int sombres = 0;
            for (int x = 0; x < image.width(); ++x)
                for (int y = 0; y < hauteur; ++y)
                    sombres += qRed(image.pixel(x, y)) < 110 && qBlue(image.pixel(x, y)) > 140;
            QVERIFY2(sombres > 0, qPrintable(QString::number(hauteur)));
        }
    }

    void La_Derniere_Salle_Reste_Entiere()
    {
        AffichageSeance affichage;
        affichage.Heure = affichage.Type = false;
        for (const auto& [code, dernier] : {std::pair("01/02", 1), {"01/02/03", 2}}) {
            Cellule cellule = Seance_De(code, 0);
            cellule.Duree = 60;
            cellule.seine.Poser_Salle(dernier, "Labo");
            for (int hauteur = 46; hauteur < 60; ++hauteur) {
                QImage image(183, hauteur, QImage::Format_RGB32);
                QPainter peintre(&image);
                Peindre(peintre, image.rect(), cellule, affichage, {});
                for (int x = 0; x < image.width(); ++x)   // the next cell covers the two lowest rows
                    QVERIFY2(qBlue(image.pixel(x, hauteur - 2)) - qRed(image.pixel(x, hauteur - 2)) < 50, code);
            }
        }
    }

    void Peint_Les_Faces_data()
    {
        QTest::addColumn<Cellule>("cellule");
        QTest::addColumn<AffichageSeance>("affichage");
        QTest::addColumn<EtatSeance>("etat");
        QTest::addColumn<std::vector<std::pair<QPoint, QRgb>>>("pixels");

        using Pixels = std::vector<std::pair<QPoint, QRgb>>;
        const AffichageSeance normal;
        const EtatSeance rien, choisie{true};
        const auto ajouter = [](const char* nom, const Cellule& c, const AffichageSeance& a, const EtatSeance& e, const Pixels& pixels) {
            QTest::newRow(nom) << c << a << e << pixels;
        };
        const auto avec = [](auto valeur, const auto& changer) { return changer(valeur), valeur; };

        ajouter("corner, edge, tint, foot", Seance_De("00"), normal, rien,
            {{{0, 0}, toile}, {{50, 0}, blanc}, {{50, 50}, rose}, {{50, 70}, qRgb(185, 55, 52)}});
        ajouter("empty", Seance_De("00", 0), normal, rien, {{{50, 50}, fond}});
        ajouter("selected", Seance_De("00"), normal, choisie, {{{50, 1}, noir}, {{50, 2}, blanc}, {{50, 3}, rose}});
        ajouter("not selected in the attendance mode", Seance_De("00"), avec(normal, [](auto& a) { a.vue.Mode_Rattrapage = true; }),
            choisie, {{{50, 1}, rose}});
        ajouter("group 2 below", Seance_De("01/02", 2), normal, rien, {{{20, 30}, vert}, {{20, 40}, gris}});
        ajouter("week B at the right", Seance_De("10/20"), normal, rien, {{{30, 60}, rose}, {{150, 60}, gris}});
        ajouter("stacked: week B below", Seance_De("10/20"), avec(normal, [](auto& a) { a.Semaines_Superposees = true; }), rien,
            {{{150, 20}, rose}, {{150, 60}, gris}});
        const Cellule semaine_b
            = avec(Seance_De("10/20"), [](Cellule& c) { c.seine.Poser_Matiere(0, " "), c.seine.Poser_Matiere(3, "B"); });
        ajouter("week B alone", semaine_b, normal, rien, {{{30, 60}, gris}, {{150, 60}, rose}});
        ajouter("stacked: week B alone", semaine_b, avec(normal, [](auto& a) { a.Semaines_Superposees = true; }), rien,
            {{{150, 20}, gris}, {{150, 60}, rose}});
        const Cellule semaine_b_de_groupes = avec(Seance_De("11/12/21/22"), [](Cellule& c) {
            c.seine.Poser_Matiere(0, " ");
            c.seine.Poser_Matiere(3, "B");
            c.seine.Poser_Matiere(4, "B");
        });
        ajouter("week B of groups alone", semaine_b_de_groupes, normal, rien, {{{30, 60}, gris}, {{150, 60}, rose}});
        ajouter("stacked: week B of groups alone", semaine_b_de_groupes, avec(normal, [](auto& a) { a.Semaines_Superposees = true; }), rien,
            {{{20, 20}, gris}, {{160, 20}, gris}, {{160, 60}, rose}});
        ajouter("stacked: group 2 below the diagonal", Seance_De("01/02"), avec(normal, [](auto& a) { a.Semaines_Superposees = true; }),
            rien, {{{20, 20}, rose}, {{160, 60}, gris}});
        ajouter("merged: shorter week B", Seance_De("11/12/21/22Z", 2), normal, rien,
            {{{20, 10}, vert}, {{120, 4}, blanc}, {{100, 20}, vert}, {{170, 50}, fond}, {{120, 67}, blanc}});
        ajouter("starts as another type",
            avec(Seance_De("00", 2),
                [](Cellule& c) {
                    c.seine.Set_Seine(Seine::Type_Debut, "1");
                    c.seine.Set_Seine(Seine::Duree_Debut, "30");
                }),
            normal, rien, {{{50, 20}, TypesSeance()[1].couleur2}, {{50, 26}, vert}});
        ajouter("black and white", Seance_De("01/02"), avec(normal, [](auto& a) { a.Noir_Blanc = true; }), rien,
            {{{20, 2}, qRgb(225, 225, 225)}, {{1, 60}, blanc}});
        ajouter("by subject", avec(Seance_De("00"), [](Cellule& c) { c.Zcouleur = qRgb(230, 220, 250); }),
            avec(normal, [](auto& a) { a.Concordance_Couleurs = true; }), rien, {{{50, 50}, qRgb(230, 220, 250)}});
        const Cellule groupe_2 = avec(Seance_De("01/02"), [](Cellule& c) {
            c.seine.Poser_Matiere(0, " ");
            c.seine.Poser_Matiere(1, "B");
            c.Zcouleur = c.ZZcouleur = qRgb(230, 220, 250);
        });
        for (const bool superposees : {false, true})
            ajouter(superposees ? "stacked: group 2 alone, by subject" : "group 2 alone, by subject", groupe_2,
                avec(normal, [&](auto& a) { a.Concordance_Couleurs = true, a.Semaines_Superposees = superposees; }), rien,
                {{{20, 20}, gris}, {{160, 60}, qRgb(230, 220, 250)}});
        ajouter("pictures as they are", Seance_De("01/02"), avec(normal, [](auto& a) { a.Rectangle_Transp = false; }), rien,
            {{{50, 20}, fond}, {{20, 60}, fond}});
        ajouter("hidden", avec(Seance_De("00"), [](Cellule& c) { c.Visible = false; }), normal, rien, {{{50, 50}, toile}});
    }

    void Peint_Les_Faces()
    {
        QFETCH(Cellule, cellule);
        QFETCH(AffichageSeance, affichage);
        QFETCH(EtatSeance, etat);
        using Pixels = std::vector<std::pair<QPoint, QRgb>>;
        QFETCH(Pixels, pixels);
        const QImage image = Peindre_Face(cellule, affichage, etat);
        for (const auto& [point, couleur] : pixels)
            QCOMPARE(QColor(image.pixel(point)).name() + QStringLiteral(" %1,%2").arg(point.x()).arg(point.y()),
                QColor(couleur).name() + QStringLiteral(" %1,%2").arg(point.x()).arg(point.y()));
    }
};

ESSAI(TestPeinture)
#include "test_peinture.moc"
