#include "common/school/Calendrier.h"
#include "skin/SKin.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Imprimerie.h"
#include "tests/ToutLeReste.h"
#include "tools/leave/FenetreConges.h"
#include "tools/leave/Moi.h"

#include <QSlider>

using namespace Conges;

namespace
{
// The year of the shipped timetable: from September 2026 on, whatever today is.
struct Essai : FenetreEssai<FenetreConges>
{
    Essai() { Ouvrir(); }

    Moi* Bande(int mois) const { return Trouver<Moi>(QStringLiteral("Moi%1").arg((mois + 3) % 12 + 1)); }
    QPoint Sur(int jour, int mois) const
    {
        return Sur_Fenetre(Bande(mois), Bande(mois)->Plan().Case(Aspect::Pieds, Bande(mois)->Montre().Colonne(jour)).center());
    }
    void Nommer(int jour, int mois, const std::function<void(QWidget*)>& travail) const
    {
        Dans(
            "TConge", [&] { QTest::mouseDClick(fenetre->windowHandle(), Qt::LeftButton, {}, Sur(jour, mois)); }, travail);
    }
    void Glisser_Rentree(const QPoint& but) const
    {
        QTest::mousePress(fenetre->windowHandle(), Qt::LeftButton, {}, Sur_Fenetre(Trouver("Image2"), {8, 8}));
        QTest::mouseRelease(fenetre->windowHandle(), Qt::LeftButton, {}, but);
    }
};

QString Stocke(const Base& base)
{
    QStringList textes{base.Lire("SELECT Jour FROM Rentree")[0].Texte(0)};
    for (const Ligne& ligne : base.Lire("SELECT Jour, Nom FROM Conges WHERE Nom <> '' OR Nom IS NULL ORDER BY rowid"))
        textes << ligne.Texte(0) + ' ' + ligne.Texte(1);
    return textes.join(", ");
}
}

class TestConges : public QObject
{
    Q_OBJECT

private slots:
    void Les_Mois_S_Alignent_Par_Semaines()
    {
        FenetreEssai<FenetreConges> e;
        PlanConges plan(e.contexte.base, {2026, 1, 1});
        for (const int jour : {1, 24, 25, 26, 30})
            plan.Set_Caption(jour == 1 ? "Fête" : "Printemps", {8, jour});
        plan.Set_Caption("Bissextile", {2, 29});
        const Annee annee = Disposer_Mois({2027, 3, 17}, plan);
        QCOMPARE(Titre_Annee(annee), "Année : 2027 - 2028");
        const Mois &aout = annee[5], &septembre = annee[6], &fevrier = annee[11];
        QCOMPARE(aout.Abreviation(Langue::Francais), "AOÛ");
        QCOMPARE((QList{aout.Jour_En(5), aout.Jour_En(6), aout.Jour_En(36)}), (QList{0, 1, 31}));   // it begins on a Sunday
        QCOMPARE(aout.Liste_Conges().join(' '), "01:Fête 24:Printemps 30:Printemps");
        QCOMPARE(fevrier.Liste_Conges(), QStringList{"29:Bissextile"});
        QCOMPARE(Mois({2027, 2, 1}, plan).Liste_Conges(), QStringList());

        const QDate rentree(2027, 9, 14);
        QCOMPARE((QList{Numero_Semaine(septembre, 0, rentree), Numero_Semaine(septembre, 13, rentree),
                     Numero_Semaine(septembre, 14, rentree), Numero_Semaine(fevrier, 1, rentree)}),
            (QList{51, 52, 1, 21}));
        for (const int largeur : {370, 1400}) {   // in the second, not all columns are equally wide
            const Bande arabe{{0, 0, largeur, 38}, Langue::Arabe};
            QCOMPARE(arabe.Colonne_Sous(arabe.Case(Aspect::Pieds, 2).left()), 2);
            QCOMPARE(arabe.Colonne_Sous(largeur - 1), 0);
        }
    }

    void Deux_Postes_Ne_S_Ecrasent_Pas_Sans_Le_Savoir()
    {
        FenetreEssai<FenetreConges> e;
        Base& base = e.contexte.base;
        base.Ecrire("UPDATE Rentree SET Jour = 'zz'");
        PlanConges un(base, {2026, 10, 5}), autre(base, {2026, 10, 5});
        QVERIFY(!un.Modifie());
        autre.Date_Rentree = {9, 21};
        autre.Set_Caption("Noël", {12, 25});
        autre.Set_Caption("An", {1, 1});
        QCOMPARE(autre.Sauver_Dido(), QStringList());

        un.Set_Caption("Hiver", {12, 24});
        un.Set_Caption("Hiver", {12, 25});
        QCOMPARE(un.Sauver_Dido(), QStringList{"25/12"});
        QCOMPARE(Stocke(base), "21/09, 01/01 An, 25/12 Noël");
        QVERIFY(un.Modifie());
        QCOMPARE(un.Sauver_Dido(), QStringList());
        QCOMPARE(Stocke(base), "21/09, 01/01 An, 24/12 Hiver, 25/12 Hiver");
        QVERIFY(!un.Modifie());
    }

    void Une_Annee_Se_Saisit_Et_Se_Voit_Dans_L_Emploi()
    {
        Essai e;
        QVERIFY(!e.Trouver("Command2")->isEnabled());
        e.Nommer(25, 12, [](QWidget* dialogue) {
            Cliquer(dialogue, "KiFlaXP4");
            Remplir(dialogue, "Text1", " Fête d'hiver ");
            Cliquer(dialogue, "KiFlaXP1");   // without "Validation"
        });
        e.Bande(12)->setFocus(Qt::TabFocusReason);
        for (int jour = 1; jour < 26; ++jour)
            QTest::keyClick(e.Bande(12), Qt::Key_Right);
        Dans(
            "TConge", [&] { QTest::keyClick(e.Bande(12), Qt::Key_Return); }, [](QWidget* dialogue) { Cliquer(dialogue, "KiFlaXP1"); });
        e.Nommer(28, 12, [](QWidget* dialogue) { Cliquer(dialogue, "KiFlaXP3"); });
        e.Glisser_Rentree(e.Sur(21, 9));
        e.Glisser_Rentree(e.Sur(0, 10));
        e.Cliquer("Command2");
        QCOMPARE(Stocke(e.contexte.base), "21/09, 25/12 Fête d'hiver, 26/12 Congé non precisé");
        QCOMPARE(e.Compter("TConges", "Nom = 'Fête d''hiver'"), 1);
        QCOMPARE(e.Bande(12)->Bulle(e.Bande(12)->mapFrom(e.fenetre.get(), e.Sur(25, 12))), "Fête d'hiver");
        QCOMPARE(e.Bande(10)->Bulle({1, 1}), "Semaine N° : 2");

        QTest::mouseClick(e.fenetre->windowHandle(), Qt::RightButton, {}, e.Sur(26, 12));
        QVERIFY(Message([&] { e.fenetre->close(); }, QMessageBox::Cancel).contains("plan des congés"));
        QVERIFY(e.fenetre->isVisible());
        Message([&] { e.fenetre->close(); }, QMessageBox::Yes);
        Semaine semaine;
        Calendrier::Afficher_Dates(e.contexte.base, {2026, 12, 21}, semaine);
        QCOMPARE(QStringList(semaine.feries.begin(), semaine.feries.end()).join('|'), "||||Fête d'hiver|");
    }

    void Un_Echec_Garde_Tout_En_Attente()
    {
        Essai e;
        e.contexte.base.Ecrire("CREATE TEMP TRIGGER refus BEFORE UPDATE ON Conges BEGIN SELECT RAISE(ABORT, 'non'); END");
        e.Glisser_Rentree(e.Sur(1, 10));
        e.Nommer(2, 11, [](QWidget* dialogue) { Cliquer(dialogue, "KiFlaXP1"); });
        QVERIFY(!Message([&] { e.Cliquer("Command2"); }).isEmpty());
        QCOMPARE(Stocke(e.contexte.base), "14/09");
        QVERIFY(e.Trouver("Command2")->isEnabled());
        Message([&] { e.Cliquer("Command1"); }, QMessageBox::Yes);
        QCOMPARE(e.Bande(9)->Montre().rentree, 14);
        QCOMPARE(e.Bande(11)->Montre().Liste_Conges(), QStringList());
    }

    void Imprime_Ce_Qui_Est_Montre()
    {
        const Imprimerie imprimerie;
        Essai e;
        QVERIFY(Message([&] { e.Cliquer("Command3"); }).contains("imprimante"));   // there is none yet
        imprimerie.Ajouter("Scolarite", true);
        e.Nommer(20, 3, [](QWidget* dialogue) { Cliquer(dialogue, "KiFlaXP1"); });
        e.Cliquer("Command3");
        const QString texte = imprimerie.Texte(1).simplified();
        for (const char* attendu : {"Année : 2026 - 2027", "DÉC", "20:Congé non précisé"})
            QVERIFY2(texte.contains(QString::fromUtf8(attendu)), attendu);
    }

    void Les_Couleurs_Enregistrees_Reviennent()
    {
        Essai e;
        e.contexte.skins.Skin_Actif = true;
        Dans(
            "FrmColorier", [&] { e.Cliquer("Command4"); },
            [](QWidget* dialogue) {
                QVERIFY(!Controle<SKin>(dialogue, "SKin1")->ToolBox);
                Cliquer(dialogue, "Check1");
                Trouver<QSlider>(dialogue, "Hue")->setValue(300);
                Trouver<QSlider>(dialogue, "Saturation")->setValue(80);
                Moi* echantillon = Trouver<Moi>(dialogue, "Picture3");
                Choisir_Couleur(Qt::magenta, [&] { Cliquer(echantillon, echantillon->Plan().Case(Aspect::Pieds, 1).center()); });
                Cliquer(dialogue, "Command4");
            });
        QCOMPARE(Reglages("RozeV").Lire(u"Couleurs", u"Dimanche"), "16711935");

        e.contexte.skins.Skin_Actif = false;
        e.Ouvrir();
        Dans(
            "FrmColorier", [&] { e.Cliquer("Command4"); }, [](QWidget* dialogue) { Cliquer(dialogue, "Command4"); });   // changes nothing
        const Aspect lu = Aspect::Lire_Couleurs();
        QCOMPARE(lu.couleurs[Aspect::Marque_Conge], qRgb(255, 0, 255));
        QCOMPARE(lu.images[Aspect::Entete], Aspect::Defaut().images[Aspect::Entete]);
        QCOMPARE(lu.images[Aspect::Pieds].pixelColor(5, 5).hue(), 120);
    }

    void Aucune_Autre_Commande_Ne_Perd_Un_Conge()
    {
        Essai e;
        e.Nommer(25, 12, [](QWidget* dialogue) {
            Cliquer(dialogue, "KiFlaXP4");
            Remplir(dialogue, "Text1", "Noël");
            Cliquer(dialogue, "KiFlaXP1");
        });
        Essayer_Tout_Le_Reste(
            e.fenetre.get(), {"Command2"}, [&] { return e.Trouver("Command2")->isEnabled() || e.Compter("Conges", "`Nom`='Noël'") > 0; });
    }
};

ESSAI(TestConges)
#include "test_conges.moc"
