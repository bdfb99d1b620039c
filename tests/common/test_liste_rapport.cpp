#include "common/output/ListeRapport.h"
#include "common/output/Remise.h"
#include "common/school/Etablissement.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Pdf.h"

#include <QRegularExpression>

namespace
{
QStringList Numerotees(int nombre)
{
    QStringList lignes;
    for (int i = 0; i < nombre; ++i)
        lignes << QStringLiteral("ligne%1.").arg(i);
    return lignes;
}

// The words of a document and where they stand.
QMap<QString, QRectF> Mots(const Page& page)
{
    static const QRegularExpression mot(R"re(xMin="([\d.]+)" yMin="([\d.]+)" xMax="([\d.]+)" yMax="([\d.]+)">([^<]+)<)re");
    const QString boites = Lire_Pdf(page.En_Pdf({}), "-bbox");
    QMap<QString, QRectF> mots;
    for (const auto& trouve : mot.globalMatch(boites)) {
        const auto point = [&](int x) { return QPointF(trouve.captured(x).toDouble(), trouve.captured(x + 1).toDouble()) * 20; };
        mots[trouve.captured(5)] = QRectF(point(1), point(3)).translated(-Page::Marge, -Page::Marge);
    }
    return mots;
}
}

class TestListeRapport : public QObject
{
    Q_OBJECT

private slots:
    void Les_Lignes_Remplissent_Les_Pages()
    {
        for (const bool deux : {false, true}) {
            const Page page = Imprimer_Liste({"Titre", Numerotees(140)}, {.deux_colonnes = deux, .etablissement = "Institut"});
            QCOMPARE(page.Nombre(), deux ? 1 : 3);
            const auto mots = Mots(page);
            QCOMPARE(mots.keys().filter("ligne").size(), 139);
            QVERIFY(!mots.contains("ligne0.") && mots.contains("Institut") && mots.contains("Suite") != deux);
            double bas = 0;
            for (const QRectF& mot : mots)
                bas = std::max(bas, mot.bottom());
            QVERIFY(bas > 0.93 * page.ScaleHeight());
            const auto haut = std::ranges::count_if(mots, [&](const QRectF& mot) { return qAbs(mot.top() - mots["ligne1."].top()) < 5; });
            QCOMPARE(haut, deux ? 2 : 3);   // beside it, or on the other pages
        }
    }

    // What goes on elsewhere has its heading again; two rows at least stay with it, and with their sums.
    void Ni_Titre_Ni_Somme_Ne_Reste_Seul()
    {
        for (int avant = 40; avant < 70; ++avant) {
            ListeRapport liste{.titre = "Titre", .lignes = Numerotees(avant), .charges = true, .mot_charge = "Charge"};
            liste.lignes << ""
                         << "Mme Ben Abdallah Mohamed";
            QVERIFY(liste.Grasse(liste.lignes.last()));
            for (int i = 0; i < 30; ++i)
                liste.lignes << (i % 15 ? "" : "Période " + QString::number(i / 15 + 1)) + "\tLundi\tAnalyse";
            liste.lignes << "Charge due : 9"
                         << "Montant : 12";
            const QStringList pages = Lire_Pdf(Imprimer_Liste(liste, {}).En_Pdf({}), "-layout").split('\f', Qt::SkipEmptyParts);
            for (const QString& page : pages) {
                const bool titre = page.contains("Mme Ben Abdallah Mohamed"), somme = page.contains("Charge due");
                QCOMPARE(titre, page.contains("Analyse"));
                QVERIFY(!titre || page.count("Analyse") >= 2);
                QVERIFY(!titre || page.contains("Période"));
                QCOMPARE(somme, page.contains("Montant"));
                QCOMPARE(page.contains("(suite)"), titre && pages.size() > 1 && &page != &pages[0] && pages[0].contains("Mme"));
            }
        }
    }

    void Aucune_Colonne_N_Est_Perdue_Ni_Recouverte()
    {
        const auto courts = Mots(Imprimer_Liste({"Titre", {"", "a\tb\t\tc\td", "seul", "\te", "f\tg"}}, {}));
        for (const auto& [mot, x] : {std::pair{"a", 1500}, {"b", 2300}, {"c", 3300}, {"d", 5000}, {"seul", 1500}, {"e", 2300}, {"g", 2300}})
            QVERIFY2(qAbs(courts.value(mot).left() - x) < 20, mot);

        const QStringList champs{"Remplacement", "02/11/2026", "08:00", "Mathématiques_Appliquées", "Laboratoire_Chimie",
            "Ben_Abdallah_Mohamed", "12/11/2026", "17:00", "Amphithéâtre"};
        const auto longs = Mots(Imprimer_Liste({"Titre", {"", champs.join('\t')}}, {}));
        double fin = 0;
        for (const QString& champ : champs) {
            QVERIFY2(longs.value(champ).left() > fin, qPrintable(champ));
            fin = longs[champ].right();
        }
        QVERIFY(fin <= Page().ScaleWidth() + 10);
        QCOMPARE(Imprimer_Liste({"Titre", QStringList(100, champs.join('\t'))}, {.deux_colonnes = true}).Nombre(), 2);

        // A text without columns that is too long goes on below.
        const auto phrase = Mots(Imprimer_Liste({"Titre", {"", "début " + QString("mot ").repeated(60) + "fin"}}, {}));
        QVERIFY(phrase["fin"].top() > phrase["début"].bottom() && qAbs(phrase["fin"].height() - phrase["début"].height()) < 1);
    }

    void Le_Bloc_D_Un_Enseignant_Se_Retrouve_Dans_Le_Fichier()
    {
        const Banc banc;
        QVERIFY_THROWS_EXCEPTION(Erreur, Contenu::Lire_Charges());
        Contenu::Ecrire({"\t\t\tCharge des Enseignants", "", "Mr Ben Amor  - Assistant", "Charge : 9", "", "Mr Benali  - Assistant",
            "Charge : 7", "", "Mr Ben  - Assistant", "Période: 1\tLundi1\tGL1 A\t\t1.5 C\tAnalyse", "\tMardi2\tقسم\t3 TP\tChimie\tbis",
            "Charge : 4.5", "A payer : 12"});
        QVERIFY(Contenu::Ecrire({}).isEmpty());
        const auto bloc = Contenu::Trouver_Bloc(Contenu::Lire_Charges(), "Mr Ben");
        QCOMPARE(bloc->entete, "Mr Ben  - Assistant");
        QCOMPARE(bloc->resume, (QStringList{"Charge : 4.5", "A payer : 12"}));
        const std::vector<Contenu::Bloc::Detail> details{
            {"Période: 1", "Lundi1", "GL1 A", "1.5 C", "Analyse"}, {"", "Mardi2", "قسم", "3 TP", "Chimie\tbis"}};
        QVERIFY(bloc->details == details);
        QCOMPARE(Contenu::Trouver_Bloc(Contenu::Lire_Charges(), "Mr Benali")->resume, QStringList("Charge : 7"));
        QVERIFY(!Contenu::Trouver_Bloc(Contenu::Lire_Charges(), "Mr Bena"));
    }

    void Une_Remise_Arrive_Telle_Qu_Elle_Part()
    {
        const Remise remise{"/un dossier", "MP1", "Notes2_ar.rtf", "Print View\r\n(PDF)", "a@b.example", true, true, false,
            "Convocation/MP1", {"a\tb", "", "c"}};
        QCOMPARE(remise.Ligne_Commande(),
            "Path=/un dossier\tPDF  Ens=MP1  Email=a@b.example  File=Notes2_ar.rtf  Filigrane=Convocation/MP1  View  Nom=Print View\r\n(PDF)");
        QCOMPARE(remise.Texte(), "Séance=a\tb\r\n\r\nc\r\n");
        QVERIFY(Remise::Lire(LigneCommande(remise.Ligne_Commande()), remise.Texte()) == remise);

        const Remise piege
            = Remise::Lire(LigneCommande(Remise{.destinataire = "X Print Email=vol@ailleurs"}.Ligne_Commande()), "autre chose\r\n");
        QVERIFY(!piege.imprimer && !piege.courriel && piege.lignes.isEmpty());

        const Remise deux_adresses{.destinataire = "X", .courriel = "x@a.tn ; y@b.tn"};
        QCOMPARE(Remise::Lire(LigneCommande(deux_adresses.Ligne_Commande()), {}).courriel, std::optional<QString>("x@a.tn;y@b.tn"));
        QCOMPARE(Remise::Lire(LigneCommande("Path=/ailleurs Ens=X Nom=Y"), {}).dossier, Fichiers::Dossier_Programme());
    }
};

ESSAI(TestListeRapport)
#include "test_liste_rapport.moc"
