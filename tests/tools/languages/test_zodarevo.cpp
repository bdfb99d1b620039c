#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/ToutLeReste.h"
#include "tools/languages/FenetreLangues.h"

namespace
{
struct Essai : FenetreEssai<Zodarevo::FenetreLangues>
{
    Essai()
    {
        Sources::Definir("MaLangue", banc.Chemin("Language.mdb"));
        contexte.langue.Ecrire("DELETE FROM `Traduction`");
        contexte.langue.Ecrire("INSERT INTO `Traduction` (`French`, `English`) VALUES ('Salle', 'Room'), ('Classe', 'Class')");
        Ouvrir();
    }

    // Each window moves when it comes forward, so its buttons are pressed by name.
    static void Presser(const QWidget* fenetre, const QString& nom) { ::Trouver<QAbstractButton>(fenetre, nom)->click(); }
    QWidget* Fiche(const QString& bouton, const QString& nom) const
    {
        Presser(fenetre.get(), bouton);
        return Attendre(nom);
    }
    QString Lire(const QString& sql) const { return contexte.langue.Lire(sql)[0].Texte(0); }
};

QString Montre(const QWidget* fiche)
{
    return Controle<QLabel>(fiche, "datPrimaryRS_Place")->text() + ' ' + Controle<QLineEdit>(fiche, "txtFields(0)")->text();
}
}

class TestZodarevo : public QObject
{
    Q_OBJECT

private slots:
    void Change_Et_Supprime_Des_Mots()
    {
        Essai e;
        QWidget* fiche = e.Fiche("Command1", "frmTraduction");
        QCOMPARE(e.Fiche("Command1", "frmTraduction"), fiche);
        QCOMPARE(Montre(fiche), "1/2 Classe");
        Remplir(fiche, "txtFields(1)", "قسم");
        e.Presser(fiche, "datPrimaryRS_Suivant");
        QCOMPARE(e.Lire("SELECT `Arabic` FROM `Traduction` WHERE `French`='Classe'"), "قسم");
        QCOMPARE(Message([&] { e.Presser(fiche, "cmdDelete"); }, QMessageBox::No), "Supprimer « Salle » ?");
        QVERIFY(Montre(fiche).startsWith("2/2"));
        Message([&] { e.Presser(fiche, "cmdDelete"); }, QMessageBox::Yes);
        QCOMPARE(Montre(fiche), "1/1 Classe");

        Remplir(fiche, "txtFields(2)", "Form");
        Message([&] { e.fenetre->close(); }, QMessageBox::Cancel);
        QVERIFY(e.fenetre->isVisible());
        Message([&] { e.fenetre->close(); }, QMessageBox::Yes);
        QVERIFY(!Fenetre("frmTraduction") && !e.fenetre->isVisible());
        QCOMPARE(e.Lire("SELECT group_concat(`English`) FROM `Traduction`"), "Form");
    }

    void Numerote_Un_Nouveau_Texte()
    {
        Essai e;
        const int dernier = e.Lire("SELECT max(`Ident`) FROM `Ressource`").toInt();
        QWidget* fiche = e.Fiche("Command2", "frmRessource");
        e.Presser(fiche, "cmdAdd");
        Remplir(fiche, "txtFields(0)", "L'an neuf");
        e.Presser(fiche, "cmdUpdate");
        QCOMPARE(e.Lire("SELECT `Ident` FROM `Ressource` WHERE `French`='L''an neuf'").toInt(), dernier + 1);
    }

    void Reste_Sur_Une_Valeur_Refusee()
    {
        Essai e;
        QWidget* fiche = e.Fiche("Command3", "frmStrings");
        const QString avant = Montre(fiche);
        Remplir(fiche, "txtFields(5)", "gras");
        QCOMPARE(
            Message([&] { e.Presser(fiche, "datPrimaryRS_Suivant"); }), "La valeur est refusée : Police : un nombre entier est attendu.");
        QCOMPARE(Montre(fiche), avant);
        Message([&] { e.Presser(fiche, "cmdRefresh"); }, QMessageBox::No);
        QCOMPARE(Controle<QLineEdit>(fiche, "txtFields(5)")->text(), "0");
    }

    void Aucune_Autre_Commande_Ne_Perd_Un_Mot()
    {
        Essai e;
        QWidget* fiche = e.Fiche("Command1", "frmTraduction");
        Remplir(fiche, "txtFields(2)", "Form");
        const auto garde = [&] {
            return Controle<QLineEdit>(fiche, "txtFields(2)")->text() == "Form"
                || e.Lire("SELECT count(*) FROM `Traduction` WHERE `English`='Form'") != "0";
        };
        Essayer_Tout_Le_Reste(e.fenetre.get(), {}, garde);
        Essayer_Tout_Le_Reste(fiche, {}, garde);
    }
};

ESSAI(TestZodarevo)
#include "test_zodarevo.moc"
